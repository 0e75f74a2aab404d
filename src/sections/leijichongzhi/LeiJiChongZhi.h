// The rewards for all that a player has recharged, and for what he recharged last week. LeiChongUI draws them.
#pragma once

#include "core/CoverableWin.h"
#include "core/TopBars.h"

namespace game {

class LeiJiChongZhi final : public CoverableWin
{
public:
    static constexpr auto NAME = "LeiJiChongZhi";
    static LeiJiChongZhi& instance() { return rt::singleton<LeiJiChongZhi>(); }
    // A tab; -1 is the first when something can be taken there, else the second.
    static rt::Value createParam(int showType = -1) { return rt::record({{"showType", showType}}); }
    static bool hasRwd() { return false; } // LeiChongUI::isAnyWaiting tells

    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::SHOW_AND_NO_SELETECT; }

private:
    friend LeiJiChongZhi& rt::singleton<LeiJiChongZhi>();
    LeiJiChongZhi() : CoverableWin(NAME) {}

    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void onData(const DataChange& change);
};

} // namespace game
