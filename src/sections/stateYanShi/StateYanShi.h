// The example of a window that the server drives through acts: see core/StateMod.h. No other screen leads here.
#pragma once

#include "core/ResumeMark.h"
#include "core/RunningWin.h"
#include "core/StateMod.h"

namespace game {

class SMainMapUi;

class StateYanShi final : public Running<StateMod>
{
public:
    static constexpr auto NAME = "StateYanShi";
    static constexpr std::string_view EXT_MAIN_MAP_WAIT_START = "ext_mainMap_waitStart",
                                      EXT_MAIN_MAP_WAIT_USR_ACITON = "ext_mainMap_waitUsrAction",
                                      EXT_MAIN_MAP_WAIT_SRV_CMD = "ext_mainMap_waitSrvCmd";
    static StateYanShi& instance() { return rt::singleton<StateYanShi>(); }
    static rt::Value createParam() { return rt::record(); }

    ~StateYanShi() override;
    bool dormant(const rt::Key& nextSecName) override;
    rt::Value modObj() const override;
    const rt::Ref<SMainMapUi>& panel() const { return panel_; }

    // --- What its panel offers
    void tryDoModStart();
    void tryDoSrvCmdTimeOutTest();
    void tryDoSrvCmdGoto1();
    void tryDoSrvCmdGoBackTo0();
    void tryDoSrvCmdGoto2();

protected:
    void doSecAutoStart() override;
    void doSecAutoStop() override { release(); }
    void initUiFun() override;
    void disposeUiFun() override;

    std::span<const StateRow> STATES_CFG() const override;
    std::string getMainStateFromModObj() const override { return std::string(STATE_MAIN_MAP); }
    void reStartMainState(const std::string& mainState) override;
    bool isFrameRunEnable() const override;
    void playStepAni(const rt::Value& step, const rt::Handler<void()>& complete) override;
    void aniPlayCompleteCallBack() override;
    bool isWaitingSrvCmd() const override { return extState == EXT_MAIN_MAP_WAIT_SRV_CMD; }
    void stopWaitingSrvCmd() override { refreshUiGotoState(); }

private:
    friend StateYanShi& rt::singleton<StateYanShi>();
    StateYanShi();

    std::string_view getExtStateFromModObj() const;
    void refreshUiGotoState();
    void ask(void (*send)());

    rt::Ref<SMainMapUi> panel_; // of its one main state
    ResumeMark mark_;
};

} // namespace game
