#include "core/StateMod.h"

#include "utils/data/ObjectUtils.h"

namespace game {

namespace {

constexpr int patience = 120; // frames

const rt::Key timeStamp{"timeStamp"}, lastTimeStamp{"lastTimeStamp"}, acts{"acts"}, actNum{"actNum"};

rt::Key numbered(std::string_view name, int index) { return rt::textOf(name, index); }

} // namespace

bool StateMod::isActEnable(std::optional<bool> StateRow::* action) const
{
    std::optional<bool> ofMainState, ofExtState;
    for (const StateRow& row : STATES_CFG()) {
        if (row.mainState != mainState) continue;
        if (row.extState.empty())
            ofMainState = row.*action;
        else if (row.extState == extState)
            ofExtState = row.*action;
    }
    return ofExtState.value_or(ofMainState.value_or(false));
}

// --- Life

void StateMod::initFun()
{
    ModWinBase::initFun();
    forgetStates();
}

void StateMod::disposeFun()
{
    act_ = {};
    isStepDone_ = false;
    ModWinBase::disposeFun();
    forgetStates();
}

void StateMod::forgetStates()
{
    mainState = STATE_NULL;
    extState = EXT_NULL_NULL;
    shown_ = never;
}

void StateMod::initEvtFun()
{
    ModWinBase::initEvtFun();
    eachFrame(rt::handler(this, &StateMod::onFrame));
}

// --- Each frame

void StateMod::onFrame()
{
    if (!isFrameRunEnable()) return;
    tryStopWaitSrvCmd();
    if (std::exchange(isStepDone_, false) && act_.isRecord()) tryPlayNextStep();
    lookAtRecord();
}

void StateMod::tryStopWaitSrvCmd()
{
    if (!isWaitingSrvCmd()) {
        waitedFrames_ = 0;
    } else if (++waitedFrames_ >= patience) {
        waitedFrames_ = 0;
        stopWaitingSrvCmd();
    }
}

bool StateMod::isUpToDate() const { return rt::toInt64(modObj()[timeStamp]) == shown_; }

void StateMod::lookAtRecord()
{
    const rt::Value record = modObj();
    if (!isDataUpdateEnable() || !record.isRecord()) return;
    if (!record.has(timeStamp)) record.set(timeStamp, 0);
    const std::int64_t version = rt::toInt64(record[timeStamp]);
    if (version == shown_) return;

    const bool follows = record.has(lastTimeStamp) && rt::toInt64(record[lastTimeStamp]) == shown_;
    shown_ = version;
    if (!follows) {
        clearMainState(mainState);
        mainState = getMainStateFromModObj();
        return reStartMainState(mainState);
    }
    const int count = rt::toInt(record[acts][actNum]);
    if (count) playAct(record[acts][numbered("act", count - 1)]);
}

// --- Acts

void StateMod::playAct(const rt::Value& act)
{
    extState = EXT_MAIN_MAP_ANI_PLAYING;
    act_ = ObjectUtils::deepCopy(act.orElse(rt::record())); // the server may write the next version meanwhile
    nextStep_ = 0;
    tryPlayNextStep();
}

void StateMod::tryPlayNextStep()
{
    const int count = rt::toInt(act_["stepNum"]);
    while (nextStep_ < count) {
        const rt::Value step = act_[numbered("step", nextStep_++)];
        if (!step.isUndefined()) return playStepAni(step, rt::handler(this, &StateMod::forceSetStepPlayComplete));
    }
    act_ = {};
    aniPlayCompleteCallBack();
}

} // namespace game
