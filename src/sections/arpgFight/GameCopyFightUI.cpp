#include "sections/arpgFight/GameCopyFightUI.h"

#include "basic/usrdtsystem/rules/LevelFoes.h"
#include "core/Sections.h"
#include "runtime/scene/Methods.h"
#include "sections/arpgFight/ARPGFight.h"
#include "sections/arpgFight/HeroInput.h"
#include "sections/arpgFight/LevelHud.h"
#include "sections/arpgFight/LevelLook.h"
#include "sections/arpgFight/LevelPanels.h"
#include "utils/ApplicationState.h"
#include "utils/Notice.h"
#include "utils/sound/SoundManager.h"
#include "world/World.h"
#include "world/camera/CameraFight.h"
#include "world/effect/EffectManager.h"
#include "world/effect/FlySoulManager.h"
#include "world/effect/HitTxtChangeManager.h"
#include "world/effect/ObjectAttri.h"
#include "world/effect/TimeEffects.h"
#include "world/effect/TimedEffects.h"
#include "world/game/GameWorld.h"
#include "world/game/LevelShell.h"
#include "world/lib/Collision.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/map/Map.h"
#include "world/object/Master.h"
#include "world/object/Monster.h"
#include "world/object/PropObject.h"

namespace game {

using namespace world;

namespace {

using Action = const LevelAction&;
using Self = GameCopyFightUI;

constexpr auto byPlayer = "player"; // a reason for a pause
constexpr int stepsUntilResult = 24, titleSteps = 45, barSteps = 40;
constexpr double farBehind = 3500, nearGoal = 300, elbowRoom = 90, stepAside = 12;

// A tall stage shows little to the sides, so there the camera sees more, and from higher up.
constexpr double tallFieldOfView = 66, tallHeight = 1.7, tallDistance = 1.15;

SceneManager& scene() { return SceneManager::instance(); }

// One that the player is here to beat.
bool isFoe(const SceneObject& fighter)
{
    return dynamic_cast<const Monster*>(&fighter) && fighter.isAttack && !fighter.isOnMastersSide() &&
           !fighter.riding.canRide();
}

// On the object of its "id", else at its x, y and z.
void playAsEffect(Action a, const char* kind, std::vector<rt::Ref<IEffect>>* instances = nullptr)
{
    const auto entry = rt::deepCopy(a.record);
    entry.set("id", kind);
    entry.erase("delay"); // it has waited already
    const auto object = instances ? nullptr : a.object();
    EffectManager::Play(rt::array({entry}),
                        {.effectPos = object ? object->position() : rt::scene::Vec3(), .instances = instances}, object);
}

void ActionCameraSetNear(Action a)
{
    if (scene().camera) scene().camera->SetNearLen(a.number("near"));
}

void ActionSetLastLookAt(Action a)
{
    if (scene().camera) scene().camera->setTarget(a.object() ? a.object() : SceneObject::master.lock());
}

void ActionCameraCallMethod(Action a)
{
    const auto camera = scene().camera;
    const rt::Key method(a.text("method"));
    if (!camera) return;
    if (!camera->info().hasMethod(method)) return camera->ScriptCallFunction(a.text("method"), a["param"]);
    rt::Arguments arguments;
    for (const auto& argument : a["param"].items())
        arguments.push_back(argument);
    camera->call(method, arguments);
}

void ActionSetAttackDistance(Action a)
{
    if (const auto fighter = a.fighter()) fighter->mind.guardDis = a.number("distance", fighter->mind.guardDis);
}

} // namespace

// --- Its life

Self::GameCopyFightUI(const rt::Ref<Config>& reader, const rt::Value& other) : GameCopyBase(reader, other)
{
    const auto own = [this](void (Self::*handler)(Action)) {
        return [this, handler](Action a) { (this->*handler)(a); };
    };
    const std::pair<const char*, std::function<void(Action)>> actions[] = {
        {"script", own(&Self::ActionScript)},                            // id; lines: {who, text, look: an object's id}
        {"playparticle", [](Action a) { playAsEffect(a, "particle"); }}, // as in a list of effects
        {"playsound", [](Action a) { playAsEffect(a, "sound"); }},
        {"backMapPlayEffect", own(&Self::ActionShowMapEffect)}, // the same, until it is hidden by its "id"
        {"backMapHideEffect", own(&Self::ActionHideMapEffect)},
        {"changeObjectAttri", own(&Self::ActionChangeObjectAttri)}, // id, attri, value, speed, eventID
        {"attackBack", [](Action a) { GameWorld::AttackBack(a.flag("value")); }},
        {"setAttackDistance", &ActionSetAttackDistance}, // id, distance: from which he comes for the hero
        {"cameraSetNear", &ActionCameraSetNear},         // near
        {"setLastLookAt", &ActionSetLastLookAt},         // id: whom the camera follows, else the hero
        {"cameraCallMethod", &ActionCameraCallMethod},   // method, param: a list
        {"addTitles", own(&Self::ActionAddTitles)},      // text, time
        {"showTitlesEffect", own(&Self::ActionAddTitles)},
        {"showTimer", own(&Self::ActionShowTimer)}, // time, in steps
        {"hideTimer", own(&Self::ActionHideTimer)},
        {"addTime", own(&Self::ActionAddTime)}}; // time, and eventID: the timers that get it too
    for (const auto& [type, fun] : actions)
        SetActionFun(type, fun);

    HitTxtChangeManager::instance().Init();
    ApplicationState::addHandler(rt::handler(this, &Self::MenuBarHandler));
    Notice::addEventListener(NAME, ARPGFight::EVENT_BACK_KEY, rt::handler(this, &Self::onEscape));
    Notice::addEventListener(NAME, Sections::SECTIONS_CHANGED, rt::handler(this, &Self::onSectionsChanged));
}

Self::~GameCopyFightUI() = default;

bool Self::InitUI()
{
    fitCamera();
    hud_ = rt::make<LevelHud>(maData["name"].text(), maData["headPic"].text());
    contain->addChild(hud_);
    growFighters();
    return true;
}

void Self::growFighters()
{
    const auto heroIn = [](const rt::Value& record) {
        return rules::LevelHero{record["attack"].number(), record["defence"].number(), record["life"].number()};
    };
    const auto hero = heroIn(maData), measure = heroIn(config["measure"]);
    const auto foes = rules::foeGrowth(hero, measure), friends = rules::friendGrowth(hero, measure);
    for (const auto& kind : config["monsters"].items()) {
        if (kind["type"] == "Prop") continue;
        const auto& growth = kind["groupID"] == "monster" ? foes : friends;
        for (const auto& [key, factor] :
             {std::pair{"life", growth.toughness}, {"defence", growth.toughness}, {"attack", growth.attack}})
            if (kind[key].isNumber()) kind.set(key, std::round(kind[key].number() * factor));
    }
    hud_->showFoes(foes.toughness);
}

void Self::InitFinish()
{
    lastStep_ = scene().playedTime();
    GameCopyBase::InitFinish();
    showState();
}

int Self::Release()
{
    setPanel(nullptr);
    if (talk_) std::exchange(talk_, nullptr)->dispose();
    FlySoulManager::instance().Release();
    HitTxtChangeManager::instance().Release();
    return GameCopyBase::Release();
}

rt::Ref<InputBase> Self::makeMasterInput(const std::string& inputName)
{
    if (inputName != "GameUserInputDeviceFight2D") return GameCopyBase::makeMasterInput(inputName);
    const auto input = rt::make<HeroInput>(contain);
    input->setAlpha(inputButtonAlpha());
    input->addEventListener(HeroInput::PAUSE, rt::handler(this, &Self::pause));
    return input;
}

// --- In each step

void Self::OnEnterFrame()
{
    const double now = scene().playedTime(), passed = now - std::exchange(lastStep_, now);
    if (isInScript) holdShownTimers(passed), putOff(passed);
    std::erase_if(deadlines_, [now](double end) { return end <= now; });
    GameCopyBase::OnEnterFrame();
    FlySoulManager::instance().FrameCashFlySoul();
    fitCamera();
    keepAlliesOff();
    showState();
}

// Minds that are after the same enemy choose the same place, and one would stand inside the other.
void Self::keepAlliesOff()
{
    const auto hero = SceneObject::master.lock();
    if (!hero || !hero->valid()) return;
    for (const auto& ally : scene().fighters()) {
        if (ally == hero || !rt::refCast<Master>(ally) || !ally->isOnMastersSide() || !ally->isAlive()) continue;
        const double apart = MathFun::groundDistance(hero->position(), ally->position());
        if (apart >= elbowRoom || ally->horse()) continue;
        const auto aside = MathFun::ahead(apart > 1 ? MathFun::bearing(hero->position(), ally->position()) : 90,
                                          std::min(elbowRoom - apart, stepAside));
        const auto place = ally->position() + aside;
        if (Map::instance().IsArrived(place, ally->position(), ally->id).can) ally->motion.shiftTo(place);
    }
}

void Self::putOff(double ms)
{
    for (double& end : deadlines_)
        end += ms;
}

void Self::showState()
{
    const auto hero = rt::refCast<Master>(SceneObject::master.lock());
    if (!hero || !hero->valid() || gameOver) return;
    const int combo = (hero->horse() ? *hero->horse() : *hero).tally.comboHit(); // a horse strikes for its rider
    maxCombo_ = std::max(maxCombo_, combo);
    contain->addChild(hud_); // above the bars that have come since
    hud_->step({.hero = *hero,
                .controls = controls().get(),
                .boss = boss_.lock().get(),
                .kills = killNum_,
                .combo = combo,
                .msLeft = deadlines_.empty() ? std::nullopt
                                             : std::optional(std::ranges::min(deadlines_) - scene().playedTime()),
                .goal = nextGoal(*hero),
                .isAutoFight = hero->autoFight()});
}

// The nearest enemy, else the next point of the way; none while an enemy is in sight.
std::optional<rt::scene::Vec3> Self::nextGoal(const SceneObject& hero) const
{
    std::optional<Vec3> goal;
    for (const auto& foe : scene().fighters()) {
        if (!isFoe(*foe) || !foe->isAlive()) continue;
        if (foe->isInFrustum()) return {};
        if (!goal || MathFun::groundDistance2(hero.position(), foe->position()) <
                         MathFun::groundDistance2(hero.position(), *goal))
            goal = foe->position();
    }
    const double closedAt = scene().camera ? scene().camera->maxRangeX : notGiven;
    for (const auto& point : targetPointArr.items())
        if (const double x = point["x"].number(); !goal && x > hero.x() + nearGoal && !(x > closedAt))
            goal = Collision::pointOf(point);
    return goal;
}

// --- The camera

void Self::fitCamera()
{
    const auto camera = scene().camera;
    if (!camera || std::exchange(fitted_, camera).lock() == camera || LevelLook::isWide()) return;
    camera->camera3D().lens()->setFieldOfView(tallFieldOfView);
    if (const auto fight = rt::refCast<CameraFight>(camera)) {
        auto& offset = fight->offset;
        offset.now = offset.goal = {offset.now.x, offset.now.y * tallHeight, offset.now.z * tallDistance};
    }
}

void Self::frameBoss() const
{
    const auto camera = rt::refCast<CameraFight>(scene().camera);
    if (!camera) return;
    const auto boss = boss_.lock();
    boss ? camera->SetBossMode(boss, {.maxOffset = 1.25, .lookYScale = 0, .lookXZScale = 0.25})
         : camera->SetFightMode(nullptr, {});
}

// --- Its objects

rt::Ref<DisplayObject> Self::makeObject(const rt::Value& kind) const
{
    return kind["type"] == "Prop" ? rt::make<PropObject>() : GameCopyBase::makeObject(kind);
}

void Self::OnCreate(const rt::Event& event)
{
    const rt::Ref fighter(dynamic_cast<SceneObject*>(event.target));
    GameCopyBase::OnCreate(event);
    if (!fighter || !fighter->valid()) return;
    fighter->set("showLifeTime", barSteps);

    if (rt::refCast<PropObject>(fighter))
        fighter->addEventListener(WorldEvent::CATCH, rt::handler(this, [this](rt::Event& caught) {
                                      OnPropCatch(caught);
                                      RemoveObject(dynamic_cast<DisplayObject&>(*caught.target).id, true);
                                  }));
    if (const auto boss = rt::refCast<Monster>(fighter); boss && boss->isBoss) {
        boss_ = boss;
        frameBoss();
        SoundManager::instance().PlaySound("level_gong");
    }
}

void Self::OnHited(const rt::Event& event)
{
    const rt::Ref struck(dynamic_cast<SceneObject*>(event.target));
    hud_->addDamage(*struck, rt::toInt(event.data["life"]), event.data["isCrit"].truthy());
    if (struck->human()) struck->signs.SetShowLife(false); // a horse loses next to nothing
    GameCopyBase::OnHited(event);
}

void Self::OnSetDie(const rt::Event& event)
{
    const rt::Ref falling(dynamic_cast<SceneObject*>(event.target));
    if (isFoe(*falling) && falling->dieNowUpLife == 0 && !gameOver) {
        score = ++killNum_;
        AddCensusIdBySCE(*falling);
    }
    if (falling == boss_.lock()) {
        boss_ = {};
        frameBoss();
        rt::make<TimeSlow>(5, 6);
        rt::make<RGBChange>(falling, 6, rt::scene::ColorTransform{.offsets = {140, 110, 60, 0}});
    }
    GameCopyBase::OnSetDie(event);
}

void Self::OnDie(const rt::Event& event)
{
    const bool isHero = dynamic_cast<SceneObject*>(event.target) == SceneObject::master.lock().get();
    if (isHero && isMasterDieFailed) ActionGameFailed(); // while what is read back of him is still there
    GameCopyBase::OnDie(event);
}

void Self::AddOneScene(int section)
{
    const auto lists = config["gameLevel"]["section"];
    const auto hero = SceneObject::master.lock();
    if (lists.size() == 0 || !hero || section <= lastSection_) return;
    lastSection_ = section;
    for (const auto& fighter : scene().fighters())
        if (isFoe(*fighter) && !fighter->isBoss && fighter->x() < hero->x() - farBehind)
            RemoveObject(fighter->id, true);

    const auto actions = rt::deepCopy(lists[std::min(sectionsFilled_++, lists.size() - 1)]);
    const double middle = section * Map::instance().data()["terrian"]["repeat"]["offsetX"].number();
    for (const auto& action : actions.items())
        action.set("x", action["x"].number() + middle);
    DoActionArr(actions, envOf({}));
}

void Self::ActionSetMapOK(const rt::Value& action)
{
    fitCamera();
    GameCopyBase::ActionSetMapOK(action);
    LevelShell::hideProgress({});
}

// --- Talk. Meanwhile nobody fights, and each time that is shown stands.

void Self::ActionScript(Action action)
{
    if (gameOver) return;
    if (talk_) onLine({});
    const auto band = rt::make<TalkBand>(action["lines"], rt::handler(this, &Self::onLine));
    talk_ = band;
    script_ = rt::record({{"id", action["id"]}});
    isInScript = true;
    HideUI();
    stillMinds();
    bottomLayer->addChild(band);
    scene().dispatchEvent(WorldEvent::SCRIPT_START, script_);
    band->next();
}

void Self::onLine(const rt::Value& line)
{
    const rt::Ref<DisplayObject> speaker = scene().GetObject(line["look"].text()), hero = SceneObject::master.lock();
    if (const auto& camera = scene().camera; camera && camera->target() != (speaker ? speaker : hero))
        camera->setTarget(speaker ? speaker : hero);
    if (line.truthy()) return;

    std::exchange(talk_, nullptr)->dispose();
    isInScript = false;
    if (gameOver) return;
    ShowUI();
    GameWorld::instance().Continue();
    if (const auto& music = Map::instance().backMusic(); music.truthy()) SoundManager::instance().PlayBgm(music);
    scene().dispatchEvent(WorldEvent::SCRIPT_OVER, script_);
    if (std::exchange(waitsForStory_, false)) dispatchEvent(WorldEvent::GAME_READY);
}

void Self::stillMinds() const
{
    GameWorld::instance().Stop();
    for (const auto& fighter : scene().fighters())
        if (const auto input = fighter->handleInput(); input && fighter->isAlive()) input->ClearButtonDown();
}

// --- Its other actions

void Self::ActionChangeObjectAttri(Action a)
{
    const auto object = a.object();
    if (!object) return;
    const auto over = [this, id = a["eventID"]] {
        const auto env = envOf({});
        env.set("eventID", id);
        RaiseEvent("changeObjectAttriOver", env);
    };
    if (!a.flag("speed")) return object->set(a.text("attri"), a["value"]), over();
    rt::make<ObjectAttri>(object, a.text("attri"), AttriTween{.max = a.number("value"), .speed = a.number("speed")})
        ->addEventListener(WorldEvent::OBJECT_ATTRI, rt::handler(this, over));
}

void Self::ActionAddTitles(Action a) { hud_->showTitle(a.text("text"), rt::toInt(a.number("time", titleSteps))); }

void Self::ActionShowTimer(Action a)
{
    deadlines_.push_back(scene().playedTime() + a.number("time", 0) * DefResObj::standPeriod);
}

void Self::ActionAddTime(Action a)
{
    const double ms = a.number("time", 0) * DefResObj::standPeriod;
    AddTime(a["eventID"], ms);
    putOff(ms);
}

void Self::ActionShowMapEffect(Action a) { playAsEffect(a, "particle", &mapEffects_[a.text("id")]); }

void Self::ActionHideMapEffect(Action a)
{
    for (const auto& effect : std::exchange(mapEffects_[a.text("id")], {}))
        effect->Release();
}

// --- The pause

void Self::onEscape()
{
    if (gameOver && panel_) return ActionQuit();
    isPaused_ ? goOn() : pause();
}

// Under a box he could not defend himself.
void Self::onSectionsChanged()
{
    const auto top = Sections::nearActSection();
    if (top && top->name() != ARPGFight::NAME && Sections::getSectionFromSecList(ARPGFight::NAME)) pause();
}

void Self::DeActivateHandle()
{
    GameCopyBase::DeActivateHandle();
    pause();
}

void Self::pause()
{
    if (!initOk() || gameOver || std::exchange(isPaused_, true)) return;
    if (const auto hero = SceneObject::master.lock()) hero->hold(SceneObject::IN_PAUSE);
    scene().Hold(byPlayer);
    setPanel(rt::make<PausePanel>(rt::handler(this, &Self::goOn), rt::handler(this, &Self::giveUp)));
}

void Self::goOn()
{
    if (!std::exchange(isPaused_, false)) return;
    setPanel(nullptr);
    scene().Unhold(byPlayer);
    if (const auto hero = SceneObject::master.lock()) hero->hold(SceneObject::IN_PAUSE, false);
}

void Self::giveUp()
{
    goOn();
    ActionGameFailed();
}

void Self::setPanel(const rt::Ref<LevelOverlay>& panel)
{
    if (const auto last = std::exchange(panel_, panel)) last->dispose();
    if (panel) bottomLayer->addChild(panel);
}

// --- Its end

void Self::OnGameOver(rt::Event& event)
{
    const bool wasOver = gameOver;
    GameCopyBase::OnGameOver(event);
    if (wasOver) return;
    endTime_ = scene().playedTime();
    deadlines_.clear();
    if (talk_) onLine({});
    stillMinds();
    if (const auto hero = SceneObject::master.lock()) hero->setBeAttacked(0);
    DelayExec::DelayCall(win ? stepsUntilResult : 1, rt::handler(this, [this] {
                             setPanel(
                                 rt::make<ResultPanel>(GetFightResult(), rt::handler(this, [this] { ActionQuit(); })));
                         }));
}

double Self::playedTime() const { return initOk() ? endTime_.value_or(scene().playedTime()) - startTime : 0; }

rt::Value Self::GetFightResult()
{
    return rt::record(
        {{"win", win}, {"killNum", killNum_}, {"maxCombo", maxCombo_}, {"time", rt::toInt(playedTime() / 1000)}});
}

void Self::ActionQuit(const std::string& type, const rt::Value& cach)
{
    RaiseEvent("quit", envOf({}));
    GameCopyBase::ActionQuit(type, cach);
}

} // namespace game
