// Changes the player's head. It shows one of four pickers, asks whether he will pay, and sends what he has chosen.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class HeadPicturePanel;

class ModifyPlayerHead final : public ModWinBase
{
public:
    static constexpr auto NAME = "ModifyPlayerHead";
    static ModifyPlayerHead& instance() { return rt::singleton<ModifyPlayerHead>(); }

    enum Type // of the parameter; any other counts as the camera
    {
        TYPE_LIST,
        TYPE_LIBRARY,
        TYPE_CAMERA
    };

    bool dormant(const rt::Key& nextSecName) override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    void showFun() override;
    void hideFun() override;

private:
    friend ModifyPlayerHead& rt::singleton<ModifyPlayerHead>();
    ModifyPlayerHead() : ModWinBase(NAME) {}

    void startPicker();
    void onIcon(int iconId);
    void onPicture(int state, const std::string& text);
    void askToPay(const rt::Handler<void()>& send);
    void closeSoon();
    void close();

    HeadPicturePanel* panel_ = nullptr;
    DelayCall::Key closeKey_ = 0;
};

} // namespace game
