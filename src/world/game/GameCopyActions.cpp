// What the events of a level can do. An action names its object by "id"; without that object it does nothing.
#include "runtime/value/Random.h"
#include "world/camera/CameraFight.h"
#include "world/constant/DefResObj.h"
#include "world/core/Buffer.h"
#include "world/core/Fight.h"
#include "world/game/GameCopyBase.h"
#include "world/input/HandleInputTouch.h"
#include "world/lib/Collision.h"
#include "world/lib/MathFun.h"
#include "world/manager/ResourceManager.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/object/Master.h"
#include "world/utils/Config.h"

namespace game::world {

namespace {

using Action = const LevelAction&;
using rt::scene::Vec3;

constexpr auto roadBuffer = "GameCopyBase.ActionSetRoad";

double steps(double frames) { return frames * DefResObj::instance().frameRateScale; }

Vec3 offsetIn(Action a) { return {a.number("offsetX"), a.number("offsetY"), a.number("offsetZ")}; }

CameraFight::Framing framingIn(Action a)
{
    return {a.number("minDistance", 0), a.number("offsetY"), a.number("offsetSpeed"), a.number("angle", 0),
            a.number("offsetDis")};
}

// --- Of the level

void ActionReleaseResource(Action a)
{
    for (const auto& name : a["resource"].items())
        if (const auto path = a.level.config["monsters"][name]["url"]; path.truthy())
            ResourceManager::instance().TryPut(Config::pathOf(rt::toText(path), a.level.url));
}

void ActionAddMethod(Action a)
{
    if (const auto record = a.level.GetMonsterDataFromID(a.id()); record && a["method"] == "rimLightMethod")
        record->AddMethod(rt::make<rt::scene::RimLightMethod>(rt::toUint(a["color"]), a.number("strength", 0.4),
                                                              a.number("power", 2), a["blend"].orElse("mix").text()));
}

void ActionAddSceneArea(Action a)
{
    if (const auto zone = a.level.config["sceneArea"][a["id"]]; zone.truthy() && SceneObject::master.lock())
        Master::AddSceneArea(a.text("id"), steps(zone["time"].number()), zone);
}

void ActionAddStaticTime(Action a)
{
    if (const auto hero = rt::refCast<Master>(SceneObject::master.lock()))
        hero->AddStaticTime(a.text("id"), a.level.config["staticTime"][a["id"]]["time"].number());
}

void ActionSetButtonOK(Action a)
{
    if (const auto hero = SceneObject::master.lock(); hero && a["buttonID"] == "wushuang")
        hero->skills.AddWuShuangValue(hero->skills.wushuangMax());
}

void ActionSetCamera(Action a)
{
    auto& scene = SceneManager::instance();
    if (!a["camera"].isNothing())
        scene.SetCamera(a.text("camera"), a["config"].orElse(Map::instance().data()["camera"]));
    if (!scene.camera) return;
    if (const auto hero = SceneObject::master.lock()) scene.camera->setTarget(hero);
    scene.camera->snap(true);
}

void ActionSetCameraZ(Action a)
{
    if (const auto& camera = SceneManager::instance().camera)
        camera->SetCameraZMapInfo({a.number("minZ"), a.number("maxZ"), a.number("minPlayerZ"), a.number("maxPlayerZ")},
                                  a["speed"].orFalsy(30).number());
}

void setMasterSlideFun(Action a)
{
    if (const auto hero = SceneObject::master.lock(); hero && hero->handleInput() && !a["slide"].isNothing())
        hero->handleInput()->setSlide(a.flag("slide"));
}

void ActionSetAngleMode(Action a)
{
    if (const auto object = a.object()) object->angleMode = a.text("mode");
}

void ActionObjectPause(Action a)
{
    if (const auto object = a.object()) object->setPause(a.flag("pause"));
}

constexpr std::pair<const char*, void (*)(Action)> ofLevel[] = {
    {"win", [](Action a) { a.level.ActionGameWin(a.record); }},
    {"failed", [](Action a) { a.level.ActionGameFailed(a.record); }},
    {"quit", [](Action a) { a.level.ActionQuit(); }},
    {"setMap", [](Action a) { a.level.ActionSetMap(a); }},
    {"changeMusic", [](Action a) { Map::instance().PlayMusic(a["url"]); }},
    {"addEvent", [](Action a) { a.level.AddEvent(a["event"], a.level.GetRealID("self", a.env)); }},
    {"removeEvent", [](Action a) { a.level.RemoveEvent(a["eventID"]); }},
    {"showObject", [](Action a) { a.level.ShowObject(a.id(), a.record); }},
    {"removeObject", [](Action a) { a.level.RemoveObject(a.id(), false, a["keeptime"].orFalsy(300).number()); }},
    {"addprop", [](Action a) { a.level.ActionAddProp(a); }},
    {"releaseResource", &ActionReleaseResource},
    {"addMethod", &ActionAddMethod},
    {"addSceneLine", [](Action a) { a.level.ActionAddSceneLine(a); }},
    {"removeSceneLine", [](Action a) { a.level.ActionDelSceneLine(a); }},
    {"addSceneArea", &ActionAddSceneArea},
    {"removeSceneArea", [](Action a) { Master::DelSceneArea(a.text("id")); }},
    {"addStaticTime", &ActionAddStaticTime},
    {"removeStaticTime", [](Action a) { Master::DelStaticTime(a.text("id")); }},
    {"setRoad", [](Action a) { a.level.ActionSetRoad(a); }},
    {"jumpTo", [](Action a) { a.level.ActionJumpTo(a); }},
    {"setAngleMode", &ActionSetAngleMode},
    {"objectpause", &ActionObjectPause},
    {"setbuttonok", &ActionSetButtonOK},
    {"setCamera", &ActionSetCamera},
    {"cameraZ", &ActionSetCameraZ},
    {"setUserInput", [](Action a) { a.level.SetMasterInput(a.text("input")); }},
    {"setMasterSlide", &setMasterSlideFun}};

// --- Of one fighter

void ActionForceAngle(Action a, SceneObject& fighter)
{
    if (fighter.angleMode == DisplayObject::ANGLE_MODE_1D) fighter.forceAngle = a.number("angle", 0);
}

void ActionPlayAction(Action a, SceneObject& fighter)
{
    if (!fighter.HasAction(a.text("action")) || rt::random() > a.number("random", 1)) return;
    fighter.PlayAction(a.text("action"), {.angle = a.number("angle")});
    if (!a["inputEnabled"].isNothing()) fighter.setInputEnabled(a.flag("inputEnabled"));
}

void ActionJumpHor(Action a, SceneObject& fighter)
{
    fighter.motion.JumpHor(a.number("speedX", 0), a.number("speedZ", 0), a.number("acceleration", 0));
}

void ActionJumpVec(Action a, SceneObject& fighter)
{
    fighter.motion.JumpVec(
        {.speed = a.number("speed", 0), .weight = a.number("weight"), .stayTime = a.number("stayTime", 0)});
}

// By points, by a share of what he has, or by a share of all of it. The dying get up with what they are given.
void ActionLifeChange(Action a, SceneObject& fighter)
{
    const double units[] = {1, fighter.life(), fighter.maxLife()};
    for (int type = 0; type < int(std::size(units)); ++type) {
        if (a["lifeType"] != type) continue;
        const double change = a.level.paramLife = a.number("param", 0) * units[type];
        if (change > 0 && !fighter.isAlive())
            fighter.Relife(change / fighter.maxLife());
        else
            fighter.changeLife(change);
    }
}

void ActionAddBuffer(Action a, SceneObject& fighter)
{
    if (const auto config = Fight::instance().bufferConfig[a["bufferID"]]; config.truthy())
        fighter.buffs.AddBuffer(Fight::CreateOneBuff(config, rt::Ref(&fighter), config["action"]));
}

constexpr std::pair<const char*, void (*)(Action, SceneObject&)> ofFighter[] = {
    {"forceAngle", &ActionForceAngle},
    {"playAction", &ActionPlayAction},
    {"jumpHor", &ActionJumpHor},
    {"jumpVec", &ActionJumpVec},
    {"lifechange", &ActionLifeChange},
    {"addbuffer", &ActionAddBuffer},
    {"deletebuffer", [](Action a, SceneObject& fighter) { fighter.buffs.DelBuffer(a.text("bufferID"), true); }}};

// --- Of the fight camera; with another one they do nothing

void ActionCameraLineTarget(Action a, CameraFight& camera)
{
    if (!a.fighter()) return;
    camera.SetOnlineMode(a.fighter(), framingIn(a));
    if (const auto hero = SceneObject::master.lock(); hero && hero->handleInput())
        hero->handleInput()->setTargetEnemy(a.fighter());
}

void ActionCameraVerticalTarget(Action a, CameraFight& camera)
{
    if (a.fighter()) camera.SetFightMode(a.fighter(), framingIn(a));
}

constexpr std::pair<const char*, void (*)(Action, CameraFight&)> ofCamera[] = {
    {"cameraFightOffset", [](Action a, CameraFight& camera) { camera.SetOffset({offsetIn(a), a.number("speed")}); }},
    {"cameraLineTarget", &ActionCameraLineTarget},
    {"cameraVerticalTarget", &ActionCameraVerticalTarget},
    {"cameradymictarget", [](Action a, CameraFight& camera) { camera.SetDynamic(framingIn(a)); }},
    {"cameraFirstPerson",
     [](Action a, CameraFight& camera) { camera.SetFirstPersonMode(offsetIn(a), a.number("speed")); }},
    {"setDistanceAdd",
     [](Action a, CameraFight& camera) { camera.SetDistanceAdd(a.number("distanceAdd"), a.number("angleAdd")); }},
    {"setCameraOffsetYAngle", [](Action a, CameraFight& camera) { camera.SetCameraOffsetYAngle(a.number("yAngle")); }},
    {"camerafightlookatoffset",
     [](Action a, CameraFight& camera) { camera.LookAtOffset = rt::toInt(a["lookAtOffset"]); }}};

// --- Of the controls. Who has played the level before ("everIn") gets neither tips nor what is marked "guide".

void ActionDisableButton(Action a, HandleInputTouch& input)
{
    input.DisableButton(a.text("buttonID"), true);
    if (a["buttonID"] == SceneObject::SKILL3) input.DisableButton(SceneObject::SKILL4, true);
}

void ActionShowButtonTip(Action a, HandleInputTouch& input)
{
    input.ShowButtonTip({a.text("buttonID"), a.flag("autoRemove"), rt::toInt(a["typeTip"])}, a.flag("buttonOkShow"));
}

void ActionHideButtonTip(Action a, HandleInputTouch& input)
{
    if (input.buttonTipID() == a.text("buttonID")) input.HideButtonTip();
}

struct ControlAction
{
    const char* name;
    void (*fun)(Action, HandleInputTouch&);
    bool isTip = false;
};

constexpr ControlAction ofControls[] = {
    {"joystickTip",
     [](Action a, HandleInputTouch& input) { input.ShowJoystickTip(a.number("angle"), a.flag("autoRemove")); }, true},
    {"removeJoystickTip", [](Action, HandleInputTouch& input) { input.HideJoystickTip(); }, true},
    {"buttonTip", &ActionShowButtonTip, true},
    {"removeButtonTip", &ActionHideButtonTip, true},
    {"enablebutton", [](Action a, HandleInputTouch& input) { input.EnableButton(a.text("buttonID")); }},
    {"disablebutton", &ActionDisableButton},
    {"changeButtonXY", [](Action a, HandleInputTouch& input) { input.ChangeButtonXY(a.record); }}};

} // namespace

std::string LevelAction::id(const char* key) const { return level.GetRealID(record[key], env); }

rt::Ref<DisplayObject> LevelAction::object(const char* key) const
{
    return SceneManager::instance().GetObject(id(key));
}

rt::Ref<SceneObject> LevelAction::fighter(const char* key) const { return rt::refCast<SceneObject>(object(key)); }

rt::Ref<HandleInputTouch> GameCopyBase::controls()
{
    const auto hero = SceneObject::master.lock();
    return hero ? rt::refCast<HandleInputTouch>(hero->input()) : nullptr;
}

void GameCopyBase::registerActions()
{
    for (const auto& row : ofLevel)
        SetActionFun(row.first, row.second);
    for (const auto& row : ofFighter)
        SetActionFun(row.first, [&row](Action a) {
            if (const auto fighter = a.fighter()) row.second(a, *fighter);
        });
    for (const auto& row : ofCamera)
        SetActionFun(row.first, [&row](Action a) {
            if (const auto camera = rt::refCast<CameraFight>(SceneManager::instance().camera)) row.second(a, *camera);
        });
    for (const auto& row : ofControls)
        SetActionFun(row.name, [&row](Action a) {
            const bool isKnown = (row.isTip || a.flag("guide")) && a.level.otherData()["everIn"].truthy();
            if (controls() && !isKnown) row.fun(a, *controls());
        });
}

// --- Errands: meanwhile a fighter has no mind of his own, and as a rule cannot be struck

void GameCopyBase::ActionSetRoad(Action a)
{
    const auto fighter = a.fighter();
    if (!fighter) return;
    endErrand(*fighter);
    errands_[fighter->id] = {fighter->isBeAttackedOrg, fighter->motion.ignoreMapHeight, a.record};
    fighter->hold(SceneObject::ON_ERRAND);

    const double more = a.number("speedScale", 1) - 1;
    const double pace = fighter->motion.speed() / fighter->motion.maxSpeed() * fighter->attributes.maxSpeedOrg() * more;
    const auto faster = rt::record({{"attri", "maxSpeed"}, {"op", "*"}, {"value", more}});
    fighter->setBeAttacked(rt::toInt(a["isBeAttacked"]));
    fighter->buffs.AddBuffer(
        rt::record({{"id", roadBuffer}, {"mode", 1}, {"target", "attack"}, {"action", rt::array({faster})}}));
    fighter->motion.ignoreMapHeight |= a.flag("ignoreMapHeight");
    fighter->motion.setSpeed(pace > 0 ? pace
                                      : fighter->motion.maxSpeed()); // the buff above has set the speed to the top
    errands_[fighter->id].pace = rt::finiteOr(fighter->motion.speed() / fighter->motion.maxSpeed(), 1);
    fighter->aiValid = 0;

    Road road{.action = a["action"].orElse(Actions::ACTION_MOVE).text(),
              .cameraControl = false,
              .inputControl = false,
              .stayTime = rt::toInt(steps(a.number("stay", 0)))};
    for (const auto& point : a["road"].items())
        road.points.push_back({Collision::pointOf(point), point["forceAction"].orElse(road.points.empty()).truthy(),
                               rt::toNumber(point["actionAngle"]), rt::toInt(point["forceFrame"].orElse(-2))});
    fighter->addEventListener(WorldEvent::ROAD_MOVE_STOP, rt::handler(this, &GameCopyBase::OnActionMoveOver));
    fighter->journey.SetRoad(std::move(road));
}

std::string GameCopyBase::ActionJumpTo(Action a)
{
    const auto& scene = SceneManager::instance();
    const auto id = scene.GetObject(a.text("id")) ? a.text("id") : ShowObject(a.text("id"));
    const auto fighter = scene.GetFighter(id);
    if (!fighter) return id;
    endErrand(*fighter);
    errands_[id] = {fighter->isBeAttackedOrg, false, a.record};
    fighter->hold(SceneObject::ON_ERRAND);
    fighter->setBeAttacked(0);
    fighter->aiValid = 0;
    fighter->motion.ignoreMapHeight = true;

    const double time = std::max(steps(a.number("time", 1)), 1.0), gravity = a.number("acceleration", 0);
    const Vec3 goal(a.number("destX", 0) + (a.flag("xOnPlayer") ? masterPlace().x : 0), 0,
                    a.number("destZ", 0) + (a.flag("zOnPlayer") ? masterPlace().z : 0));
    fighter->PlayAction(a["action"].orElse(Actions::ACTION_JUMP).text(),
                        {.angle = MathFun::bearing(fighter->position(), goal)});
    if (gravity != 0) fighter->motion.JumpVec({.speed = -time * gravity, .weight = gravity});
    fighter->motion.setSpeed(MathFun::groundDistance(fighter->position(), goal) / time);
    errands_[id].pace = rt::finiteOr(fighter->motion.speed() / fighter->motion.maxSpeed(), 1);
    fighter->addEventListener(WorldEvent::ROAD_MOVE_STOP, rt::handler(this, &GameCopyBase::OnActionMoveOver));
    fighter->journey.MoveToAI(goal, {.action = Actions::ACTION_RUN});
    return id;
}

void GameCopyBase::OnActionMoveOver(const rt::Event& event)
{
    auto& fighter = dynamic_cast<SceneObject&>(*event.target);
    if (!fighter.journey.isRoadBroken()) endErrand(fighter);
}

// A buff, a talk, an enemy's grip or a fall interrupts a fighter on his errand. This sends him on.
void GameCopyBase::goOnWithErrands()
{
    for (const auto& [id, errand] : std::map(errands_)) {
        const auto fighter = SceneManager::instance().GetFighter(id);
        if (!fighter || !fighter->isAlive()) continue;
        if (!fighter->journey.isRoadBroken()) continue;
        fighter->motion.setSpeed(errand.pace * fighter->motion.maxSpeed());
        fighter->journey.ResumeRoad();
    }
}

void GameCopyBase::endErrand(SceneObject& fighter)
{
    const auto ended = errands_.extract(fighter.id);
    if (!ended) return;
    const auto& [isBeAttacked, ignoreMapHeight, action, pace] = ended.mapped();
    fighter.setBeAttacked(isBeAttacked);
    fighter.motion.ignoreMapHeight = ignoreMapHeight;
    fighter.aiValid = 1;
    fighter.buffs.DelBuffer(roadBuffer);

    const bool wasJump = action["type"] == "jumpTo";
    fighter.motion.setSpeed(wasJump ? fighter.motion.maxSpeed() : 0);
    if (wasJump && action["stopInput"].truthy()) fighter.setInputEnabled(false);
    fighter.hold(SceneObject::ON_ERRAND, false);
    DoActionArr(action["overAction"], rt::record({{"id", fighter.id}}));
}

} // namespace game::world
