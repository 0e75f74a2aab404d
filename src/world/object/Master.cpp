/*
 * Adds to a scene object what the steered fighter needs: zones and timers, a warning at low life,
 * limits on his movement, automatic fighting and an arrow that points the way. Update and
 * ProcessFrame run the base class first and do the extra work only for the fighter in charge.
 * ChangeMaster hands that charge, with its input, camera and counters, from one fighter to
 * another. The arrow is built at its first showing and swings at each step until it is hidden.
 */
#include "world/object/Master.h"

#include "runtime/scene/Fields.h"
#include "runtime/scene/Pools.h"
#include "world/camera/Camera.h"
#include "world/core/Fight.h"
#include "world/effect/HongXueManager.h"
#include "world/game/GameBase.h"
#include "world/input/HandleInputBase.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"

#include <numbers>

namespace game::world {

namespace {

constexpr double lowLife = 0.25, criticalLife = 0.1;
constexpr int steadySteps = 30; // after a blow has shaken him no other does, or a crowd would never let him strike
constexpr int teamMateOnSmallMap = 5;

constexpr auto guideArrowRole = "fighterg31081";
constexpr double guideArrowDistance = 100, guideArrowSwing = 30, guideArrowHeight = 20;
constexpr int guideArrowPeriod = 30;

} // namespace

const rt::ClassInfo& Master::classInfo()
{
    using Self = Master;
    using rt::scene::write;
    // autoFight and hongxue are written through their setters, so a change by name has the same
    // effects as a call.
    static const auto info = rt::describe<Self>("Master", SceneObject::classInfo())
                                 .property("activeMaster", &Self::activeMaster, write<&Self::activeMaster>)
                                 .property("autoFight", &Self::autoFight, &Self::setAutoFight)
                                 .property("tmpChar", &Self::tmpChar, write<&Self::tmpChar>)
                                 .property("hongxue", &Self::hongxue, &Self::setHongxue)
                                 .property("notHongXue", &Self::notHongXue, write<&Self::notHongXue>);
    return info;
}

Master::~Master() { Master::Release(0); }

void Master::Release(double resourceKeepTime)
{
    if (release_) return;
    // Hiding also ends the calls of swingGuideArrow, which uses guideArrow_ unchecked, so it must
    // come before the arrow is released.
    HideGuideArrow();
    if (guideArrow_) std::exchange(guideArrow_, nullptr)->Release(0);
    if (guideContain_) rt::scene::Pools::containers().giveBack(std::exchange(guideContain_, nullptr));
    if (isInControl()) dropZonesAndTimers();
    HongXueManager::instance().DelHongXueId(id);
    SceneObject::Release(resourceKeepTime);
}

int Master::Update()
{
    // This reference keeps the object alive to the end of the method, even if the update gives up
    // the last other one.
    const rt::Ref alive(this);
    // The base update also runs for a fighter who is not in charge; only zones and timers are left
    // out.
    if (!SceneObject::Update() || !activeMaster) return 0;
    checkZones();
    checkTimers();
    return 1;
}

int Master::ProcessFrame(int frame)
{
    // A result other than 0 from the base ends the frame here, before the props are checked.
    if (const int result = SceneObject::ProcessFrame(frame)) return result;
    if (isInControl() && isAlive()) Fight::CheckProp(*this);
    return 0;
}

// --- Who steers him

void Master::ChangeMaster(const rt::Ref<Master>& oldMaster, const rt::Ref<Master>& newMaster)
{
    // The copies hold both fighters even if the caller's references change during the exchange.
    const auto from = oldMaster, to = newMaster;
    if (!from || !to || from == to || from->totalData().isNothing() || to->totalData().isNothing()) return;
    from->motion.Stop();
    to->motion.Stop();
    to->record = std::exchange(from->record, 0);
    to->online = std::exchange(from->online, 0);
    from->setHongxue(0);
    from->activeMaster = 0;
    to->activeMaster = 1;
    InputBase::swap(*from, *to);

    const auto& scene = SceneManager::instance();
    const auto level = scene.currentGame;
    // The level is told twice: once while master is still the old fighter, and again after master
    // and the camera have moved to the new one.
    if (level) level->SetMasterForGame(false);
    master = to.get();
    if (scene.camera) scene.camera->setTarget(to);
    if (level) level->SetMasterForGame(true);

    // The old fighter's flag must be read before it is cleared below. The new one either goes on
    // fighting by himself or loses his character, so that only the input moves him.
    from->autoFight_ ? to->setAutoFight(true) : to->setCharacter(nullptr);
    from->setAutoFight(false);
    // tmpChar still names his own character, because setCharacter remembers only texts. With it he
    // acts by himself again.
    from->setCharacter(from->tmpChar);

    to->showMoveDir = std::exchange(from->showMoveDir, false);
    // The two exchange their ways of showing the bar.
    const int barMode = to->signs.showLifeMode();
    to->signs.setShowLifeMode(from->signs.showLifeMode());
    from->signs.setShowLifeMode(barMode);
    from->smallMapShowType = teamMateOnSmallMap;
    to->smallMapShowType = 0;
    for (const auto& fighter : {to, from})
        fighter->changeLife(0);
    // The event comes last, so its listeners find both fighters already changed over.
    if (level) level->dispatchEvent(WorldEvent::CHANGE_MASTER, rt::record({{"oldMaster", from}, {"newMaster", to}}));
}

void Master::setAutoFight(bool on)
{
    // Both the flag and the mind must agree before the call is skipped, so switching on is tried
    // again if the mind has no settings.
    if (autoFight_ == on && mind.charCfg.truthy() == on) return;
    autoFight_ = on;
    // Without settings for tmpChar the flag stays on, but the mind and the stick are untouched and
    // no event is sent.
    if (on && !monsterCharCfg[tmpChar].truthy()) return;
    mind.charCfg = on ? monsterCharCfg[tmpChar] : rt::Value();

    const auto stick = handleInput();
    if (on) {
        if (stick) stick->setJoystickEnabled(false);
        const auto range = Map::instance().GetRange();
        // Areas set before are kept; only without them does he get the whole map. The range is
        // flat, so its y and height become z and depth.
        if (mind.activeAreas.size() == 0)
            mind.activeAreas = rt::array(
                {rt::record({{"x", range.x}, {"z", range.y}, {"width", range.width}, {"depth", range.height}})});
    } else if (stick && stick->isActive()) {
        stick->setJoystickEnabled(true);
        stick->ClearButtonDown();
    }
    dispatchEvent(WorldEvent::AUTOFIGHTSTATE, rt::record({{"value", on}}));
}

void Master::setCharacter(const rt::Value& character)
{
    if (character.isText()) tmpChar = character.text();
    SceneObject::setCharacter(character);
}

// --- Wounds

void Master::setLife(double life)
{
    // With a maxLife of 1000, 251 gives 0, 250 gives 1, and 100 gives 2: a life exactly on a limit
    // counts as the worse state.
    if (isInControl()) setHongxue(life > maxLife() * lowLife ? 0 : life > maxLife() * criticalLife ? 1 : 2);
    SceneObject::setLife(life);
}

void Master::setHongxue(int danger)
{
    if (danger == hongxue_) return;
    // While notHongXue is set, every danger becomes 0, and the manager is told 0 as well.
    hongxue_ = notHongXue ? 0 : danger;
    HongXueManager::instance().SetHongXueId(id, hongxue_);
}

bool Master::CanReel() const { return SceneObject::CanReel() && SceneManager::instance().currentFrame >= steadyUntil_; }

// Shaken in frame 500, he stands firm through frame 529 and can be shaken again from 530.
void Master::OnReel() { steadyUntil_ = SceneManager::instance().currentFrame + steadySteps; }

rt::Ref<rt::scene::Method> Master::GetHitMethod() const
{
    return rt::make<rt::scene::ColorTransformMethod>(rt::scene::ColorTransform{.factors = {1, 0.2, 0.2, 1}});
}

// --- Where he may go

void Master::setX(double next)
{
    const auto& camera = SceneManager::instance().camera;
    // Only a step to the left that ends beyond the camera's left edge at his depth is refused. If
    // he is already beyond it, he can still walk back to the right.
    const bool retreats =
        xNoRetreat && camera && !totalData().isNothing() && next < x() && next < camera->leftEdgeAt(z());
    if (!retreats && !stopX) SceneObject::setX(next);
}

void Master::setZ(double next)
{
    // Unlike in setX the camera plays no part: with zNoRetreat any step to a smaller z is refused.
    if (!(zNoRetreat && next < z()) && !stopZ) SceneObject::setZ(next);
}

// --- The arrow

void Master::ShowGuideArrow()
{
    if (release_) return;
    if (!guideArrow_) {
        // The arrow stands 100 away from the centre of its own container, so turning the container
        // leads it round the fighter.
        shadowContain()->addChild(guideContain_ = rt::scene::Pools::containers().take());
        guideArrow_ = rt::make<DisplayObject>();
        guideArrow_->id = id + "guideArrow";
        guideArrow_->SetParentContain(guideContain_);
        guideArrow_->setScale(2, 1, 2);
        guideArrow_->moveTo({guideArrowDistance, guideArrowHeight, 0});
        guideArrow_->SetURL(SceneManager::GetResourcePath(SceneManager::OBJECTTYPE_ROLE, guideArrowRole));
    }
    guideContain_->setVisible(true);
    SceneManager::instance().eachStep(rt::handler(this, &Master::swingGuideArrow));
}

void Master::HideGuideArrow()
{
    if (guideContain_) guideContain_->setVisible(false);
    SceneManager::instance().removeEventListener(SceneManager::ENTER_FRAME,
                                                 rt::handler(this, &Master::swingGuideArrow));
}

void Master::SetGuideArrowAngle(double angle)
{
    // Before the first ShowGuideArrow there is no container, and the angle is not kept.
    if (guideContain_) guideContain_->setRotationY(angle);
}

void Master::swingGuideArrow() const
{
    // The cast keeps the fraction, which whole division would cut to 0. The arrow is at 100 when
    // the period begins, at 130 in step 15, and then comes back.
    const double phase = double(SceneManager::instance().currentFrame % guideArrowPeriod) / guideArrowPeriod;
    guideArrow_->setX(guideArrowDistance + guideArrowSwing * std::sin(std::numbers::pi * phase));
}

} // namespace game::world
