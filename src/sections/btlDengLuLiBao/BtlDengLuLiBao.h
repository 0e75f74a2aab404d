// A gift on each of a player's first nine days. Each is a mission, which the one button completes.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "core/CoverableWin.h"
#include "sections/pei/BannerWindow.h"

namespace game {

class BtlDengLuLiBao final : public CoverableWin
{
public:
    static constexpr auto NAME = "BtlDengLuLiBao";
    static BtlDengLuLiBao& instance() { return rt::singleton<BtlDengLuLiBao>(); }
    static rt::Value createParam() { return rt::record(); }

    enum MissionState
    {
        BTL_MISSION_COMPLETE, // today's is, and another day follows
        BTL_MISSION_RUNNING,
        BTL_NO_MISSION
    };
    static int getMissionState();
    static int getMissTimeLeft(); // to the last second before today's can be finished

    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend BtlDengLuLiBao& rt::singleton<BtlDengLuLiBao>();
    BtlDengLuLiBao() : CoverableWin(NAME, "dormantLastTime") {}

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void runCurModFun() override { refreshUi(); }
    void onData(const DataChange& change);
    void refreshUi();
    void addDayMarks();
    void onClaim(ButtonBase& button);

    rt::Ref<BannerWindow> window_;
};

} // namespace game
