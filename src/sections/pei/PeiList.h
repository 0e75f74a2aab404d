// The screen to which everything leads that sends the player to recharge. PeiUI draws it.
#pragma once

#include "core/CoverableWin.h"
#include "core/TopBars.h"

namespace game {

class PeiList final : public CoverableWin
{
public:
    static constexpr auto NAME = "PayList";
    static PeiList& instance() { return rt::singleton<PeiList>(); }

    enum ShowType
    {
        CATALOGUE,
        VIP_LEVELS
    };
    static rt::Value createParam(int showType = CATALOGUE) { return rt::record({{"showType", showType}}); }

    static int firstWaitingGift(); // the VIP level; 0 when none waits
    static bool hasVipRwd() { return firstWaitingGift() > 0; }

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }
    bool clipRectRightSide() const override { return true; }
    bool dormant(const rt::Key& nextSecName) override;

private:
    friend PeiList& rt::singleton<PeiList>();
    PeiList() : CoverableWin(NAME) {}

    void initUiFun() override;
    void runCurModFun() override;
    void doSecAutoStart() override;
    void disposeEvtFun() override;
};

} // namespace game
