#include "sections/stateYanShi/StateYanShi.h"

#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "component/battlePlayer/BattlePlayer.h"
#include "runtime/display/Quad.h"
#include "sections/rwdBox/RwdGetAnis.h"
#include "sections/stateYanShi/SMainMapUi.h"
#include "sections/stateYanShi/ani/SYanShiAni.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Action = DoStateModZLYanShiAction;
using rt::Value;

constexpr std::string_view mainMap = StateMod::STATE_MAIN_MAP;
constexpr StateRow states[]{
    {StateMod::STATE_NULL, "", true, false},
    {mainMap, "", false, false},
    {mainMap, StateYanShi::EXT_MAIN_MAP_WAIT_START, false, false},
    {mainMap, StateYanShi::EXT_MAIN_MAP_WAIT_USR_ACITON, false, true},
    {mainMap, StateYanShi::EXT_MAIN_MAP_WAIT_SRV_CMD, true, false},
    {mainMap, StateMod::EXT_MAIN_MAP_ANI_PLAYING, false, false},
};

// By the "actType" of a step.
using Done = const StepList::Done&;
constexpr Timeline (*stepLists[])(const Value& step, Done done){
    [](const Value& step, Done done) { return MsgAni::instance().getMsgBoxAniPms(rt::toText(step["msg"]), done); },
    [](const Value& step, Done done) { return MsgAni::instance().getTipMsgAniPms(rt::toText(step["msg"]), done); },
    [](const Value& step, Done done) { return RwdGetAnis::getRwdGetAnis(step["rwdArr"], step["title"], done); },
    [](const Value&, Done done) { return SYanShiAni::instance().getStartNewRndAniPms(1, done); },
    [](const Value&, Done done) { return SYanShiAni::instance().getCompleteAniPms(done); },
};

} // namespace

StateYanShi::StateYanShi() : Running(NAME) {}

StateYanShi::~StateYanShi() = default;

// --- Life

// The stamp tells a return to this opening from a new one.
bool StateYanShi::dormant(const rt::Key&) { return mark_.put(sectionSwitch()); }

void StateYanShi::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) resetCurModule();
}

void StateYanShi::initUiFun()
{
    StateMod::initUiFun();
    const auto back = keep(rt::make<rt::Quad>(modStageW(), UiBaseConfig::stageH(), 0x00FF00));
    bottomSprite()->addChild(back);
    TouchObjects::add(back.get(), NAME, "back", {0, 0, back->width(), back->height()});
    panel_ = keep(rt::make<SMainMapUi>(modStageW()));
}

void StateYanShi::disposeUiFun()
{
    BattlePlayer::clearPlayers(NAME);
    BattlePlayer::setGpPlayerEnable(NAME, true);
    SYanShiAni::instance().dispose();
    panel_ = nullptr;
    StateMod::disposeUiFun();
}

// --- Requests

void StateYanShi::ask(void (*send)())
{
    extState = EXT_MAIN_MAP_WAIT_SRV_CMD;
    send();
}

void StateYanShi::tryDoModStart() { ask(&Action::doModStart); }

void StateYanShi::tryDoSrvCmdTimeOutTest() { ask(&Action::doSrvCmdTimeOutTest); }

void StateYanShi::tryDoSrvCmdGoto1() { ask(&Action::goto1); }

void StateYanShi::tryDoSrvCmdGoBackTo0() { ask(&Action::goBackTo0); }

void StateYanShi::tryDoSrvCmdGoto2() { ask(&Action::goto2); }

// --- Its states

std::span<const StateRow> StateYanShi::STATES_CFG() const { return states; }

Value StateYanShi::modObj() const
{
    const Value main = mainBlock();
    return main.isRecord() ? main.ensure("stateModZL") : Value();
}

std::string_view StateYanShi::getExtStateFromModObj() const
{
    return modObj()["state"] == 1 ? EXT_MAIN_MAP_WAIT_USR_ACITON : EXT_MAIN_MAP_WAIT_START;
}

void StateYanShi::refreshUiGotoState()
{
    extState = getExtStateFromModObj();
    panel_->resetMainState();
    bottomSprite()->addChild(panel_);
}

void StateYanShi::reStartMainState(const std::string&)
{
    refreshUiGotoState();
    if (extState == EXT_MAIN_MAP_WAIT_START) tryDoModStart();
}

bool StateYanShi::isFrameRunEnable() const
{
    const bool isCurrent = Sections::nearActSection().get() == this;
    BattlePlayer::setGpPlayerEnable(NAME, isCurrent);
    return isCurrent;
}

void StateYanShi::playStepAni(const Value& step, const rt::Handler<void()>& complete)
{
    const auto type = std::size_t(rt::toInt(step["actType"].orElse(-1)));
    if (type >= std::size(stepLists)) return complete();
    BattlePlayer::getBattlePlayer(stepLists[type](step, complete), NAME);
}

void StateYanShi::aniPlayCompleteCallBack()
{
    BattlePlayer::clearPlayers(NAME);
    refreshUiGotoState();
}

} // namespace game
