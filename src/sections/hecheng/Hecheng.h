// The forge: the window of an event, {genId, missId}, which shows the recipes and opens the work bench of each.
#pragma once

#include "core/AtvModWinBase.h"

namespace game {

class Hecheng final : public AtvModWinBase
{
public:
    static constexpr auto NAME = "Hecheng";
    static Hecheng& instance() { return rt::singleton<Hecheng>(); }

    bool dormant(const rt::Key& nextSecName) override;
    std::string getTimeOpenStr(const rt::Key& genId, const rt::Key& missId) const override;

private:
    friend Hecheng& rt::singleton<Hecheng>();
    Hecheng() : AtvModWinBase(NAME) {}

    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void clickCloseBtnEvt(ButtonBase& button) override;

    void showPage(int uiType);
    void onRecipe(const rt::Value& recipe);
};

} // namespace game
