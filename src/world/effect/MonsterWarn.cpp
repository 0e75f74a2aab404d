#include "world/effect/MonsterWarn.h"

#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/HeadDisplay.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr int musicFade = 10, lastPulseTurn = 5;
constexpr double pulseSpeed = 0.05;

struct Music // of the present map
{
    rt::Value normal, fight;
    std::set<const MonsterWarn*> awake;
};

} // namespace

void MonsterWarn::ShowMonsterLife(double distance)
{
    if (distance < monster_.mind.warnDis) return stayAlert();
    pulseTurns_ = 0;
    if (!isAlert_) return;
    if (distance < monster_.mind.attackDis) return blink();
    setAlert(false);
    monster_.signs.SetShowLife(false);
}

void MonsterWarn::Release()
{
    setAlert(false);
    endLife();
}

void MonsterWarn::stayAlert()
{
    setAlert(true);
    const auto& picture = monster_.signs.head().showLifeOther;
    if (!monster_.signs.showLife()) {
        monster_.signs.SetShowLife(true);
    } else if (picture && pulseTurns_ == 0 && !pulseDelayID_) {
        picture->setAlpha(0);
        pulseDelayID_ = DelayExec::DelayCall(1, rt::handler(this, &MonsterWarn::pulse));
    }
}

void MonsterWarn::setAlert(bool isAlert)
{
    if (std::exchange(isAlert_, isAlert) == isAlert) return;
    changeMusic(isAlert);
    wakeGangs(isAlert ? 1 : -1);
}

void MonsterWarn::wakeGangs(int change) const
{
    if (monster_.mind.comGangArr.size() == 0) return;
    for (const auto& other : SceneManager::instance().fighters())
        if (!other->mind.sGangId.empty() && monster_.mind.comGangArr.indexOf(other->mind.sGangId) >= 0)
            other->mind.countWoken(change);
}

// --- Music

void MonsterWarn::SetFightMusic(const rt::Value& normal, const rt::Value& fight)
{
    rt::singleton<Music>() = {normal, fight, {}};
}

// More than one ask for nothing, so that what the level has chosen meanwhile plays on.
void MonsterWarn::changeMusic(bool isAlert) const
{
    auto& [normal, fight, awake] = rt::singleton<Music>();
    if (!normal.truthy() || !fight.truthy()) return;
    const bool counts = isAlert ? awake.insert(this).second : awake.erase(this) > 0; // not if he woke on another map
    if (counts && awake.size() <= 1) Map::instance().PlayMusic(awake.empty() ? normal : fight, musicFade);
}

// --- The picture beside the bar

void MonsterWarn::blink()
{
    const auto& picture = monster_.signs.head().showLifeOther;
    if (!picture) return;
    DelayExec::DeleteDelayAction(std::exchange(pulseDelayID_, 0));
    picture->setScaleX(1);
    picture->setScaleY(1);
    picture->setAlpha(picture->alpha() == 1 ? 0 : 1);
}

void MonsterWarn::pulse()
{
    pulseDelayID_ = 0;
    const auto& picture = monster_.signs.head().showLifeOther;
    if (!picture) return;
    if (const double alpha = picture->alpha(); alpha < pulseSpeed / 2 || alpha > 1 - pulseSpeed / 2) {
        pulseStep_ = alpha < 0.5 ? pulseSpeed : -pulseSpeed;
        ++pulseTurns_;
    }
    picture->setAlpha(pulseTurns_ == lastPulseTurn ? 1 : std::clamp(picture->alpha() + pulseStep_, 0.0, 1.0));
    picture->setScaleX(picture->scaleX() + pulseStep_);
    picture->setScaleY(picture->scaleY() + pulseStep_);
    if (pulseTurns_ != lastPulseTurn) pulseDelayID_ = DelayExec::DelayCall(1, rt::handler(this, &MonsterWarn::pulse));
}

} // namespace game::world
