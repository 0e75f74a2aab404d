// Shows one team of a battle: its leader and up to four more, with their wounds.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "core/CoverableWin.h"

namespace game {

class GensFtTeamDetail final : public CoverablePopWin
{
public:
    static constexpr auto NAME = "SLGFtTeamDetail";
    static constexpr int TYPE_JUST_SHOW = 0;
    static GensFtTeamDetail& instance() { return rt::singleton<GensFtTeamDetail>(); }

    using Gen = const rt::Ref<General>&; // or none
    static rt::Value createFtTeamJustShow(Gen starGen, Gen mem0, Gen mem1, Gen mem2, Gen mem3,
                                          const std::string& title = "");

    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend GensFtTeamDetail& rt::singleton<GensFtTeamDetail>();
    GensFtTeamDetail() : CoverablePopWin(NAME) {}

    void runCurModFun() override;
    void stopCurModFun() override { giveBackAll("def"); }
};

} // namespace game
