// The base of windows that follow a state machine which the game server drives through one record of the player's data:
//
//     {timeStamp, lastTimeStamp, acts: {actNum, act0: {stepNum, step0: {...}, step1: ...}, ...}}
//
// Each frame the window looks at the record. A version that follows the one it shows is played: the latest act, step by
// step. Any other new version builds the main state anew.
#pragma once

#include "core/ModWinBase.h"

namespace game {

// What is allowed in a state. A row with an extra state says only what differs there from its main state.
struct StateRow
{
    std::string_view mainState, extState;
    std::optional<bool> dataUpdate;    // new versions are taken in
    std::optional<bool> usrCtrlAction; // the player may act
};

class StateMod : public ModWinBase
{
public:
    static constexpr std::string_view STATE_NULL = "state_null", EXT_NULL_NULL = "ext_null_null"; // before the start
    static constexpr std::string_view STATE_MAIN_MAP = "state_mainMap";
    static constexpr std::string_view EXT_MAIN_MAP_ANI_PLAYING = "ext_mainMap_anyPlaying";

    std::string mainState{STATE_NULL}, extState{EXT_NULL_NULL};

    bool isDataUpdateEnable() const { return isActEnable(&StateRow::dataUpdate); }
    bool isUsrActionEnable() const { return isActEnable(&StateRow::usrCtrlAction); }

protected:
    using ModWinBase::ModWinBase;

    // --- What the window is made of
    virtual std::span<const StateRow> STATES_CFG() const = 0;
    virtual rt::Value modObj() const = 0; // the record; nothing happens while there is none
    virtual std::string getMainStateFromModObj() const = 0;
    virtual void clearMainState(const std::string& /*mainState*/) {}
    virtual void reStartMainState(const std::string& /*mainState*/) {} // also sets the extra state
    virtual bool isFrameRunEnable() const { return true; }

    // --- Acts
    virtual void playStepAni(const rt::Value& step, const rt::Handler<void()>& complete) = 0;
    virtual void aniPlayCompleteCallBack() {} // after the last step; sets the extra state
    void playAct(const rt::Value& act);

    // --- Waiting for an answer to what the player did, 120 frames at most
    virtual bool isWaitingSrvCmd() const { return false; }
    virtual void stopWaitingSrvCmd() {} // it did not come
    bool isUpToDate() const;            // false: a version has come while none was taken in

    void initFun() override;
    void disposeFun() override;
    void initEvtFun() override;

private:
    bool isActEnable(std::optional<bool> StateRow::* action) const;
    void forgetStates();
    void onFrame();
    void tryStopWaitSrvCmd();
    void lookAtRecord();
    void forceSetStepPlayComplete() { isStepDone_ = true; }
    void tryPlayNextStep();

    static constexpr std::int64_t never = -1;
    std::int64_t shown_ = never; // the version
    rt::Value act_;              // being played
    int nextStep_ = 0;
    bool isStepDone_ = false;
    int waitedFrames_ = 0;
};

} // namespace game
