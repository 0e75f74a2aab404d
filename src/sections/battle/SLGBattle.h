// The window on which a battle of a biography is played. Each frame it holds the battle's record against the version
// that it shows, and hands what is new to the states (state/). Whoever leads here clears the stage first:
//
//     Sections::disposeSectionList(false);
//     Sections::show(SLGBattle::NAME, NAME, SLGBattle::createParam(batId));
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "basic/usrdtsystem/battle/Battle.h"
#include "core/CoverableWin.h"

namespace game {

class SLGBattle final : public CoverableWin
{
public:
    static constexpr auto NAME = "SLGBattle";
    static SLGBattle& instance() { return rt::singleton<SLGBattle>(); }

    static rt::Value createParam(const rt::Key& battleId) { return rt::record({{"battleId", battleId}}); }
    static void hideProcessBar();

    const rt::Ref<Battle>& battle() const { return battle_; } // none while the window is closed
    rt::Value batObj() const { return battle_ ? battle_->batObj() : nullptr; }
    std::string curCtrlMaster() const;
    bool isBattleModActive() const;
    std::string_view mainState, extState; // of SLGState

    // --- What a record says
    static std::string_view getMainStateFromBatObj(const rt::Value& batObj);
    static std::string_view getExtStateFromBatObj(const rt::Value& batObj);
    static rt::Key getRndNextSltCity(const rt::Value& batObj); // by chance, one that has yet to act; or none
    rt::Key getCityChiefGenKey(const rt::Value& batObj, const rt::Key& cityKey) const; // or none
    rt::Value getCityChiefGenObj(const rt::Value& batObj, const rt::Key& cityKey) const;
    bool isCityRndComplete(const rt::Value& batObj, const rt::Key& cityKey) const;

    void showFinalWindow();
    void closeCurWindow();
    void sleepToFighting();

    bool tryDoEscapeEvtFun() override;
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend SLGBattle& rt::singleton<SLGBattle>();
    SLGBattle() : CoverableWin(NAME) {}

    void doSecAutoStart() override;
    void showFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;
    void showLayers(bool areShown) const;

    void onFrame();
    void rfDataFrameEvtFun();
    void aiFrameEvtFun() const;
    void onButton(ButtonBase& button);
    void onLeaveAnswered(const std::string& tag, int option);

    rt::Ref<Battle> battle_;
    double timeStamp_ = 0; // of the version that is shown
    bool ftSleeping_ = false;
    DelayCall::Key progressKey_ = 0;
};

} // namespace game
