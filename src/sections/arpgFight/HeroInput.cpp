#include "sections/arpgFight/HeroInput.h"

#include "sections/arpgFight/LevelLook.h"
#include "world/input/controlDevice/ControlDevice.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/Master.h"

namespace game {

using namespace world;

namespace {

struct Control
{
    const char *id, *device;
    const char *normal, *down, *charging;
    double right, edge; // of its middle: from the right of the stage, and from its bottom or, below 0, its top
};

constexpr Control controls[] = {
    {"attack", ControlDevice::X, "level_attack0", "level_attack1", "", 116, 116},
    {"jump", ControlDevice::A, "level_jump0", "level_jump1", "", 270, 72},
    {"K0", ControlDevice::B, "level_skill0", "level_skill0", "level_skill2", 238, 214},
    {"K_special", ControlDevice::Y, "level_special0", "level_special0", "level_special2", 96, 280},
    {HeroInput::AUTO, ControlDevice::LEFT_SHOULDER, "level_auto0", "level_auto1", "", 130, -50},
    {HeroInput::PAUSE, ControlDevice::START, "level_pause0", "level_pause1", "", 50, -50}};

constexpr std::string_view keys[] = {"attack", "jump", "K0", "K_special", "rush", HeroInput::AUTO, HeroInput::PAUSE};
constexpr double mountingReach = 130, besideHorse = 115;
constexpr int shortestStick = 2, keySteps = 5;

// Off the horse in which he would stand, to the side where there is room.
void stepClear(SceneObject& hero)
{
    const auto from = hero.position();
    for (const double side : {90, -90}) {
        const auto place = from + MathFun::ahead(hero.actionAngle() + side, besideHorse);
        if (Map::instance().IsArrived(place, from, hero.id).can) return hero.SetPosition(place, false, true);
    }
}

// A rider's skill is his horse's, and must not cut off the one that it is at.
bool isFreeFor(const std::string& key, const SceneObject& hero)
{
    if (!SceneObject::isIn(SceneObject::SKILLACTIONS, key)) return hero.isBreakOff();
    return hero.isSkillBreakOff() && (!hero.horse() || hero.horse()->isSkillBreakOff());
}

} // namespace

HeroInput::HeroInput(const rt::Ref<rt::Sprite>& layer) : GameUserInputDeviceFight2D(layer)
{
    clickattackstyle = NO_DRAG_END;
    moves_->Stop();
    joystick.ChangeOrgRadius(shortestStick);
    joystick.setScale(LevelLook::px(1));
    joystick.addEventListener(Joystick::RUSH, rt::handler(this, &HeroInput::onFlick));

    std::vector<ButtonRow> rows;
    for (const auto& control : controls)
        rows.push_back({control.id, {control.normal, control.down, control.charging}, control.device});
    InitButton(rows);
    rows.push_back({"rush", {}, ControlDevice::RIGHT_SHOULDER});
    SetButtonMap(rows);
    InitKeyTable(rt::array());
    AddKeyButtons(keys);

    for (const auto& control : controls) {
        const auto button = GetButtonByName(control.id);
        const double scale = LevelLook::px(1), half = button->area().width * scale / 2;
        const double y = control.edge < 0 ? -control.edge * scale : LevelLook::height() - control.edge * scale;
        placeButton(*button, LevelLook::width() - control.right * scale - half, y - half, scale);
        button->isBig = true;
    }
}

void HeroInput::Release()
{
    GameUserInputDeviceFight2D::Release();
    moves_->Release();
}

void HeroInput::setTarget(const rt::Ref<SceneObject>& hero)
{
    GameUserInputDeviceFight2D::setTarget(hero);
    moves_->setTarget(hero);
}

void HeroInput::Update()
{
    const auto hero = target();
    if (!hero || !isActive()) return;
    moves_->Update();
    showGauge("K0", hero->skills.skillBufferNow(), hero->skills.skillBufferMax());
    showGauge("K_special", hero->skills.wushuangValue(), hero->skills.wushuangMax());
    if (clickTimes > 0 && hero->isBreakOff() && !isAutoFight()) ClickAttack(true);
    if (keptSteps_ > 0 && --keptSteps_ >= 0 && isFreeFor(keptKey_, *hero)) onKey(std::exchange(keptKey_, {}));
    mountNearHorse(*hero);
    watchGuidedSkill(*hero);
    GameUserInputDeviceFight2D::Update();
}

// --- Blows. A press during one is kept for the next, and of a flurry one more.

bool HeroInput::ClickAttack(bool must)
{
    const bool hasBegun = GameUserInputDeviceFight2D::ClickAttack(must);
    if (hasBegun) forgetClicks(); // else the first press would count twice
    return hasBegun;
}

void HeroInput::ClearValueByName(const rt::Value& condition)
{
    const int left = std::clamp(clickTimes - 1, 0, 1);
    GameUserInputDeviceFight2D::ClearValueByName(condition);
    if (condition["attri"] == "attack") clickTimes = left;
}

// --- Keys

void HeroInput::onKey(const std::string& key)
{
    const auto hero = rt::refCast<Master>(target());
    keptSteps_ = 0;
    if (!hero) return;
    if (key == PAUSE) return dispatchEvent(PAUSE);
    if (key == AUTO) return hero->setAutoFight(!hero->autoFight());
    if (key == "attack") return void(ClickAttack(true));
    if (key == "rush") return dash(isDown() ? angle() : notGiven);
    if (key == buttonTipID() && SceneObject::isIn(SceneObject::SKILLACTIONS, key)) guidedSkill_ = key;

    if (key == "jump" && hero->horse()) {
        if (isAutoFight()) return;
        leftHorse_ = hero->horse();
        hero->riding.setHorse(nullptr);
        stepClear(*hero);
    }
    if (isFreeFor(key, *hero)) {
        const auto before = hero->action();
        moves_->dispatchEvent(WorldEvent::COMBINE_KEY, key);
        if (hero->action() != before) forgetClicks();
    } else if (!(key == "jump" && hero->motion.IsJumping()) && !isAutoFight()) {
        keptKey_ = key, keptSteps_ = keySteps;
    }
}

void HeroInput::onFlick(const rt::Event& event)
{
    if (isActive()) dash(worldAngle(event.data.number()));
}

void HeroInput::dash(double towards)
{
    const auto hero = target();
    if (hero->isRushing()) return;
    moves_->dispatchEvent(WorldEvent::COMBINE_KEY, "rush");
    if (!hero->isRushing()) return;
    hero->turnTo(towards);
    forgetClicks();
}

// --- In each step

// It pulses only when its last rise was by 1, and wine fills it at once.
void HeroInput::showGauge(const char* id, double now, double most) const
{
    const auto button = GetButtonByName(id);
    const int amount = rt::toInt(now), full = rt::toInt(most);
    if (button->bufferMax() != full) button->setBufferMax(full);
    if (amount >= full && !button->IsReady()) button->setBufferNow(full - 1);
    if (button->bufferNow() != amount) button->setBufferNow(amount);
}

void HeroInput::watchGuidedSkill(const SceneObject& hero)
{
    const auto& player = hero.horse() ? *hero.horse() : hero;
    const bool plays = !guidedSkill_.empty() && player.action() == guidedSkill_;
    if (!std::exchange(isInGuidedSkill_, plays) || plays) return;
    guidedSkill_.clear();
    dispatchEvent(WorldEvent::GUIDE_PLAY_SKILL_OVER);
}

void HeroInput::mountNearHorse(SceneObject& hero)
{
    if (hero.horse() || !hero.isAlive()) return;
    for (const auto& horse : SceneManager::instance().fighters()) {
        if (!horse->riding.canBeRide() || !horse->isAlive()) continue;
        const bool isNear = MathFun::groundDistance(hero.position(), horse->position()) < mountingReach;
        if (horse == leftHorse_.lock()) {
            if (!isNear) leftHorse_ = {};
        } else if (isNear && (hero.isRunning() || hero.isStanding())) {
            return hero.riding.setHorse(horse);
        }
    }
}

} // namespace game
