// The settings: volumes, the size of texts, what the map shows, reminders by text message, the language, and the way
// out of the game. No other screen covers it but those that it opens itself.
#pragma once

#include "component/AutoTypeSet.h"
#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

class ButtonBase;
class OptionButtonQMR;

class GameSetting final : public ModWinBase
{
public:
    static constexpr auto NAME = "GameSetting";
    static GameSetting& instance() { return rt::singleton<GameSetting>(); }

    static bool getMapTexiaoDefault();
    void sendMsgTipOptFun(bool isOn);
    void tryExchangeGameLanguage();

    bool dormant(const rt::Key&) override { return false; }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH_AND_HEAD; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void hideFun() override;
    void disposeUiFun() override;

private:
    friend GameSetting& rt::singleton<GameSetting>();
    GameSetting();
    ~GameSetting() override;

    struct Scale;
    struct Switch;
    static const Scale scales[];
    static const Switch switches[];

    void addScale(AutoTypeSet& rows, const Scale& scale);
    void addOthers(AutoTypeSet& rows);
    void makeSwitch(const Switch& row);
    rt::Ref<rt::Node2D> makePencil();
    void addFootnote(AutoTypeSet& rows);
    void openFrame(const rt::Ref<rt::Sprite>& sheet, double height);

    void refreshMsgTip();
    void onButton(ButtonBase& button);
    void store() const;
    static void close();

    std::unordered_map<rt::Key, rt::Ref<OptionButtonQMR>> boxes_; // of the switches, by the keys of their texts
    bool isTextSizeChanged_ = false;
};

} // namespace game
