#include "world/input/GameUserInputDeviceFight2D.h"

#include "runtime/value/Random.h"
#include "world/constant/DefResObj.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using Self = GameUserInputDeviceFight2D;

constexpr std::string_view remoteArr[] = {"attack0", "K0", "attack2", "attack3"};
constexpr std::pair<const char*, const char*> keyTables[] = {{"a", "a"}, {"K0", "K0"}, {"attack", "attack0"}};

constexpr auto stepAction = "step", greatBuffer = "war_0", lastOfShot = "_3";
constexpr int stepWindow = 300, secondStepUntil = 240, cycleSteps = 120, chargeSteps = 70;
constexpr double stepRadius = 220, aimRadius = 500, radiusAllRound = 450, shootingRadius = 1500, slope = 20;
constexpr int readying = 1, aiming = 2; // states of attack

} // namespace

void SkillDelayCheck::Reset(const rt::Handler<void()>& fun, int threshold, bool resetTime)
{
    fun_ = fun;
    threshold_ = threshold;
    if (resetTime) frame_ = SceneManager::instance().currentFrame;
    if (const auto fighter = target.lock())
        fighter->addEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &SkillDelayCheck::onActionChange));
}

void SkillDelayCheck::onActionChange(const rt::Event& event)
{
    const auto fighter = target.lock();
    if (event.data["oldAction"] == event.data["newAction"] || !fighter || !fighter->isSkillBreakOff()) return;
    Clear();
    if (SceneManager::instance().currentFrame - frame_ <= threshold_) fun_();
}

// --- Its life

Self::GameUserInputDeviceFight2D(const rt::Ref<rt::Sprite>& layer, Joystick::Mode mode)
    : GameUserInputDeviceUI(layer, mode)
{
    addEventListener(WorldEvent::COMBINE_KEY, rt::handler(this, &Self::onCombineKey));
    AddButton("a");
    AddButton("attack0");
    for (const auto& [id, key] : keyTables)
        AddKeyTable(
            rt::record({{"id", id}, {"keys", rt::array({rt::record({{"key", key}, {"event", BUTTON_STATUS_DOWN}})})}}));
}

void Self::Release()
{
    skillDelayCheck->Clear();
    GameUserInputDeviceUI::Release();
}

void Self::setTarget(const rt::Ref<SceneObject>& fighter)
{
    if (target()) target()->removeEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &Self::onActionChange));
    GameUserInputDeviceUI::setTarget(fighter);
    if (fighter) fighter->addEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &Self::onActionChange));
    skillDelayCheck->target = fighter;
}

void Self::Start()
{
    GameUserInputDeviceUI::Start();
    if (!visible()) return;
    rt::Input::instance().addEventListener(rt::Input::click, rt::handler(this, &Self::onClick));
    joystick.addEventListener(Joystick::CAN_ATTACK, rt::handler(this, &Self::onSecondFinger));
}

void Self::Stop()
{
    GameUserInputDeviceUI::Stop();
    rt::Input::instance().removeEventListener(rt::Input::click, rt::handler(this, &Self::onClick));
    joystick.removeEventListener(Joystick::CAN_ATTACK, rt::handler(this, &Self::onSecondFinger));
}

void Self::Update()
{
    if (isActive() && stepTimer_ > 0) --stepTimer_;
    GameUserInputDeviceUI::Update();
}

std::optional<rt::Rect> Self::getButtonArea(const std::string& id) const
{
    const auto button = GetButtonByName(id);
    return button ? std::optional(button->area()) : std::nullopt;
}

// --- Clicks

void Self::onClick(rt::Event& event)
{
    const auto& pointer = static_cast<rt::PointerEvent&>(event);
    if (!joystick.isExcluded(pointer.x, pointer.y)) ClickAttack();
}

// A held key goes on striking. Not for a fighter who charges his attacks, since there each press counts; unless a mind
// steers him.
void Self::onKey(const std::string&)
{
    if (const auto fighter = target(); fighter && (!fighter->canXuLi || fighter->mind.charCfg.truthy()))
        ClickAttack(true);
}

bool Self::acceptsInput() const
{
    const auto fighter = target();
    return fighter && fighter->currentData().truthy() && !fighter->interest &&
           !fighter->currentData()["no_input"].truthy();
}

bool Self::isRefused(bool must) const
{
    switch (clickattackstyle) {
    case ANY: return false;
    case AIMED: return !target()->AutoAim(AutoAimDis);
    case AIMED_FAR: return !target()->AutoAim(AutoAim1Dis);
    case NO_DRAG: return joystick.isDownMove;
    case NO_DRAG_END: return joystick.isDownMove && !must;
    }
    return false;
}

bool Self::ClickAttack(bool must)
{
    if (!acceptsInput() || isRefused(must)) return false;
    const auto fighter = target();
    extClickTime_ |= remote() == 0 && (fighter->isStanding() || fighter->isRunning());
    ++clickTimes;
    clickAngle = !isDown() || !issetclickAngle ? notGiven : targetEnemy() ? fighter->angle() : angle();
    if (!fighter->isBreakOff() || fighter->attacState != 0) return false;

    chooseAttack(*fighter);
    clickTimes = 0;
    return true;
}

void Self::chooseAttack(SceneObject& fighter)
{
    if (findsStep(fighter)) {
        if (Attack(false, stepAction) && remote() == 0 && stepTimer_ <= 0) stepTimer_ = stepWindow;
        return;
    }
    const auto ahead = remote() == 0 ? fighter.AutoAim(aimRadius) : nullptr;
    if (ahead && ahead->isBoss && fighter.buffs.HasBuffer(greatBuffer)) return void(Attack(false, "large_attack0", 1));
    if (!ahead && !isDown())
        remote() == 0 ? fighter.AutoAim(radiusAllRound, 180) : fighter.AutoAim1(shootingRadius, 180);
    Attack(false, GetNowAttactAction());
}

bool Self::findsStep(SceneObject& fighter) const
{
    if (!fighter.HasAction(stepAction) || fighter.buffs.HasBuffer(greatBuffer)) return false;
    if (remote() == 0 && stepTimer_ > 0 && stepTimer_ < secondStepUntil) return false;
    const auto aimed = fighter.AutoAim(stepRadius);
    return aimed && aimed->stepState != 0;
}

bool Self::Attack(bool force, const std::string& action, int frame)
{
    const auto fighter = target();
    const bool isSkill =
        SceneObject::isIn(SceneObject::SKILLACTIONS, action) || SceneObject::isIn(SceneObject::RUSHACTIONS, action);
    if (!fighter || (!force && !isSkill && !fighter->isBreakOff())) return false;
    if (!force && isSkill) extClickTime_ = false;

    fighter->grip.Drop();
    clickTimes = 0;
    fighter->PlayAction(action, {.beginFrame = frame, .forcePlay = force, .times = ActionPlay::ONCE});
    if (!fighter->playerControlMove()) fighter->motion.Stop(false);
    return true;
}

void Self::forgetClicks()
{
    extClickTime_ = false;
    clickTimes = 0;
    clickAngle = notGiven;
}

rt::Value Self::GetValueByName(const rt::Value& condition)
{
    if (condition["attri"] == "attack") return int(extClickTime_ || clickTimes > 0);
    return GameUserInputDeviceUI::GetValueByName(condition);
}

void Self::ClearValueByName(const rt::Value& condition)
{
    if (condition["attri"] == "attack") forgetClicks();
}

// --- The attacks of one who shoots. Kinds 1 and 3 take theirs in turn; kind 2 keeps to one, until he has rested.

int Self::remote() const { return target() ? std::max(target()->remote, 0) : 0; }

int Self::attackValidLen() const { return remote() == 1 ? 4 : std::clamp(remote(), 1, 4); }

std::string Self::GetNowAttactAction() const
{
    return std::string(remoteArr[target() && target()->horse() ? 0 : newAttackIndex % attackValidLen()]);
}

void Self::onActionChange(const rt::Event& event)
{
    const auto before = event.data["oldAction"].text(), now = event.data["newAction"].text();
    if (before == now || remote() == 0) return;
    const bool isWholeShot = SceneObject::isIn(remoteArr, now) && before.find(lastOfShot) == before.npos &&
                             !target()->HasAction(now + lastOfShot);
    if (isWholeShot || now.find(lastOfShot) != now.npos)
        ReadyPlayNextAction();
    else if (!continueId_ && target()->attacState != 0)
        continueId_ = DelayExec::DelayCall(chargeSteps * DefResObj::instance().frameRateScale,
                                           rt::handler(this, &Self::DoXuLiAttack));
}

void Self::ReadyPlayNextAction()
{
    DelayExec::DeleteDelayAction(resetId_);
    if (remote() != 2) ++newAttackIndex;
    resetId_ = DelayExec::DelayCall(cycleSteps, rt::handler(this, &Self::resetCycle));
}

void Self::resetCycle()
{
    const bool isBusy = target() && target()->attacState != 0;
    resetId_ = isBusy ? DelayExec::DelayCall(cycleSteps, rt::handler(this, &Self::resetCycle)) : 0;
    if (!isBusy && remote() == 2) newAttackIndex = rt::randomIndex(attackValidLen());
}

void Self::DoXuLiAttack()
{
    continueId_ = 0;
    const auto fighter = target();
    if (!fighter) return;
    if (fighter->attacState == readying) return void(fighter->PlayAction(Actions::ACTION_READY));
    if (fighter->attacState != aiming) return void(ClickAttack(true));

    const auto level = GetNowAttactAction() + SceneObject::ATTACKCONTIUEADD;
    const int height = fighter->remoteEnemyY();
    const auto aimed = level + (height > slope ? "up" : height < -slope ? "down" : "");
    Attack(true, fighter->HasAction(aimed) ? aimed : level);
    ReadyPlayNextAction();
}

} // namespace game::world
