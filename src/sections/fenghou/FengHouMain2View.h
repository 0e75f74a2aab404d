// The ennoblement war from its first battle day on: the player against his next opponent, and the standings. One button
// fights, revives a beaten team, or leads to the prize.
#pragma once

#include "sections/fenghou/view/FengHouViews.h"
#include "sections/yanwutai/SidePanel.h"

namespace game {

class QmButton;

class FengHouMain2View final : public SidePanel
{
public:
    static constexpr auto NAME = "FengHouMain2View";
    static FengHouMain2View& instance() { return rt::singleton<FengHouMain2View>(); }
    static rt::Value createParam() { return rt::record(); }

    // --- Of the player's own record
    static int getRounds();
    static double getFightPowerScale();
    static int getRoundIndex();
    static bool isRewardedFun(); // this week
    static bool isAlive();

private:
    friend FengHouMain2View& rt::singleton<FengHouMain2View>();
    FengHouMain2View() : SidePanel(NAME, WEALTH) {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    void addWarPage(double top);
    void selectTab(int index);
    void onNotice(const std::string& notice);
    void refreshSides();
    void refreshStandings();
    void startFight();
    static int opponentIndex(); // -1 without opponents
    static void onButton();

    struct Page
    {
        rt::Ref<rt::Sprite> all;
        rt::Ref<FengHouContent2View> rounds;
        rt::Ref<FengHouZhanLiView> own, other;
        rt::Ref<QmButton> button;
    } page_;
    int tab_ = 0;
    rt::Value standings_;
    DelayCall::Key retry_ = 0;
};

} // namespace game
