// A level from its making, over the start of play and its end, to its release.
#include "world/game/GameCopyBase.h"

#include "runtime/scene/Fields.h"
#include "runtime/scene/View.h"
#include "runtime/value/Random.h"
#include "utils/Log.h"
#include "world/camera/Camera.h"
#include "world/game/GameWorld.h"
#include "world/input/GameUserAiInput.h"
#include "world/input/GameUserInputDeviceFight2D.h"
#include "world/map/Map.h"
#include "world/object/Master.h"
#include "world/utils/LoadTextures.h"

namespace game::world {

namespace {

constexpr int gameOverPriority = 1000, levelWithRandomFacing = 10;
constexpr auto inBackground = "background", changingMap = "setMap"; // reasons for a pause

} // namespace

const rt::ClassInfo& GameCopyBase::classInfo()
{
    using Self = GameCopyBase;
    using rt::scene::write;
    static const auto info = rt::describe<Self>("GameCopyBase", GameBase::classInfo())
                                 .property("win", &Self::win)
                                 .property("score", &Self::score, write<&Self::score>)
                                 .property("exp", &Self::exp, write<&Self::exp>)
                                 .property("teamNum", &Self::teamNum)
                                 .property("startTime", &Self::startTime)
                                 .property("paramLife", &Self::paramLife)
                                 .property("maData", &Self::maData)
                                 .property("isInScript", &Self::isInScript)
                                 .property("isMasterDieFailed", &Self::isMasterDieFailed)
                                 .property("monsterCensusObj", &Self::monsterCensusObj)
                                 .property("minMonsterLife", &Self::minMonsterLife)
                                 .property("maxMonsterLife", &Self::maxMonsterLife)
                                 .property("maxMonsterAttack", &Self::maxMonsterAttack)
                                 .property("minMonsterLifeUiNum", &Self::minMonsterLifeUiNum)
                                 .property("maxMonsterLifeChaUiNum", &Self::maxMonsterLifeChaUiNum)
                                 .property("skillAckFactor", &Self::skillAckFactor)
                                 .property("yuanZhuAckFactor", &Self::yuanZhuAckFactor)
                                 .property("wuShuangAckFactor", &Self::wuShuangAckFactor)
                                 .method("DoActionArr", &Self::DoActionArr)
                                 .method("AddEvent", &Self::AddEvent)
                                 .method("RemoveEvent", &Self::RemoveEvent)
                                 .method("ShowObject", &Self::ShowObject)
                                 .method("ActiveMaster", &Self::ActiveMaster)
                                 .method("addToMontserData", &Self::addToMontserData)
                                 .method("AddResourceCache", &Self::AddResourceCache)
                                 .method("DelResourceCache", &Self::DelResourceCache)
                                 .method("HideGameObj", &Self::HideGameObj)
                                 .method("ShowGameObj", &Self::ShowGameObj)
                                 .method("ActionGameWin", &Self::ActionGameWin)
                                 .method("ActionGameFailed", &Self::ActionGameFailed)
                                 .forScripts();
    return info;
}

GameCopyBase::GameCopyBase(const rt::Ref<Config>& reader, const rt::Value& other)
    : GameBase(reader, other),
      skillAckFactor(rt::finiteOr(other["skillAckFactor"], 1)),
      yuanZhuAckFactor(rt::finiteOr(other["yuanZhuAckFactor"], 1)),
      wuShuangAckFactor(rt::finiteOr(other["wuShuangAckFactor"], 1)),
      monsterCensusObj(rt::record({{"monster", rt::record()}, {"prop", rt::record()}, {"lostprop", rt::record()}}))
{
    rt::scene::View::skipDrawing = other_["ignore_draw"] != 0;
    registerActions();
    joinReturnData();
    contain = rt::make<rt::Sprite>();
    if (bottomLayer) bottomLayer->insertChild(contain, 0);
    other_.set("proPct", other_["proPct"].orElse(0));
    if (other_["gameType"] == levelWithRandomFacing) config.set("masterAngle", rt::random() * 360);
    next(&GameCopyBase::InitMap);
}

GameCopyBase::~GameCopyBase() = default;

// Whoever opened the level reads the values in the entries that he has passed. So these very entries go into the lists.
void GameCopyBase::joinReturnData()
{
    const auto asked = other_["returnData"];
    returnAskData = config["returnData"].orElse(asked);
    if (returnAskData == asked) return;
    for (const auto* moment : {"start", "end"})
        if (asked[moment].isArray())
            returnAskData[moment].isArray() ? returnAskData[moment].append(asked[moment])
                                            : returnAskData.set(moment, asked[moment]);
}

void GameCopyBase::GetDataByCfg(const rt::Value& entries) const
{
    for (const auto& entry : entries.items()) {
        const rt::Key key(entry["key"].text());
        const rt::Ref<DisplayObject> object = entry["type"] == 1 ? SceneObject::master.lock()
                                              : entry["type"] == 2
                                                  ? SceneManager::instance().GetObject(rt::toText(entry["id"]))
                                                  : nullptr;
        const auto value = entry["type"] == 0 ? get(key) : object ? object->get(key) : rt::Value();
        if (!value.isUndefined())
            entry.set("value", value);
        else if (entry["type"] == 2 && entry["key"] == "life")
            entry.set("value", 0);
    }
}

void GameCopyBase::failToLoad(const std::string& error)
{
    Log::save("GameCopyBase", url + ": " + error);
    dispatchEvent(WorldEvent::LOAD_ERROR, error);
}

// --- The start of play

bool GameCopyBase::SetInitActiveBreakPoint(Step step)
{
    if (isActive()) return false;
    waitingSteps_.push_back(step);
    SceneManager::instance().Hold(inBackground);
    return true;
}

void GameCopyBase::ActivateHandle()
{
    GameBase::ActivateHandle();
    SceneManager::instance().Unhold(inBackground);
    for (const auto step : std::exchange(waitingSteps_, {}))
        (this->*step)();
}

void GameCopyBase::InitFinish()
{
    if (initOK_ || SetInitActiveBreakPoint(&GameCopyBase::InitFinish)) return;
    auto& scene = SceneManager::instance();
    scene.eachStep(rt::handler(this, &GameCopyBase::OnEnterFrame));
    for (const auto* outcome : {WorldEvent::GAME_WIN, WorldEvent::GAME_FAILED})
        addEventListener(outcome, rt::handler(this, &GameCopyBase::OnGameOver), gameOverPriority);

    for (const auto& record : monster)
        if (const auto fighter = rt::refCast<SceneObject>(record->displayObj))
            fighter->hold(SceneObject::AT_START, false);
    GameWorld::instance().Start();
    if (const auto hero = SceneObject::master.lock()) hero->hold(SceneObject::AT_START, false);
    if (!isInScript) ShowUI();

    startTime = scene.GetTimer();
    initOK_ = true;
    scene.currentFrame = 1;
    GetDataByCfg(returnAskData["start"]);
    dispatchEvent(WorldEvent::GAME_COMPLETE);
    waitsForStory_ = isInScript;
    if (!isInScript) dispatchEvent(WorldEvent::GAME_READY);
}

// --- What the player sees and steers

void GameCopyBase::ShowUI()
{
    if (const auto hero = SceneObject::master.lock(); hero && hero->input()) hero->input()->setVisible(true);
    contain->setVisible(true);
}

void GameCopyBase::HideUI()
{
    if (const auto hero = SceneObject::master.lock(); hero && hero->input()) hero->input()->setVisible(false);
    contain->setVisible(false);
}

void GameCopyBase::setObjectsHidden(bool hidden)
{
    isHideGameObj_ = hidden;
    for (const auto& record : monster)
        if (record->displayObj) record->displayObj->setVisible(!hidden);
    if (const auto hero = SceneObject::master.lock()) hero->setVisible(!hidden);
}

void GameCopyBase::SetMasterInput(const std::string& inputName)
{
    const auto hero = SceneObject::master.lock();
    if (!hero) return;
    hero->setInput(makeMasterInput(inputName));
    setInputButtonAlpha(inputButtonAlpha());
}

rt::Ref<InputBase> GameCopyBase::makeMasterInput(const std::string& inputName)
{
    if (inputName == "GameUserAiInput") return rt::make<GameUserAiInput>();
    const auto layer = bottomLayer ? bottomLayer : contain;
    if (inputName == "GameUserInputDeviceFight2D") return rt::make<GameUserInputDeviceFight2D>(layer);
    return rt::make<GameUserInputDeviceUI>(layer,
                                           other_["gameCtl"].truthy() ? Joystick::MODE_FLOAT : Joystick::MODE_FIX);
}

// --- Another map

void GameCopyBase::ActionSetMap(Action action)
{
    ShowLoadPct(15, {}, GetPercent(90));
    SceneManager::instance().Hold(changingMap);
    const auto ready = [this, record = action.record](const std::string& error) {
        error.empty() ? ActionSetMapOK(record) : failToLoad(error);
    };
    Map::instance().Init(SceneManager::GetResourcePath(SceneManager::OBJECTTYPE_SCENE, action.text("className")),
                         rt::handler(this, ready), action["strong"]);
}

void GameCopyBase::ActionSetMapOK(const rt::Value& action)
{
    auto& scene = SceneManager::instance();
    setAir(action["strong"]);
    // Hidden and shown again, since a map learns of a fighter's body when it is shown.
    for (const auto& fighter : scene.fighters())
        if (fighter->visible()) fighter->setVisible(false), fighter->setVisible(true);

    const auto hero = SceneObject::master.lock();
    if (hero) SetMasterForMap(*hero);
    if (hero && hero->mind.activeAreas.truthy()) { // his mind keeps to the map that it was woken on
        const auto range = Map::instance().GetRange();
        hero->mind.activeAreas =
            rt::array({rt::record({{"x", range.x}, {"z", range.y}, {"width", range.width}, {"depth", range.height}})});
    }
    if (scene.camera) {
        scene.camera->setTarget(hero);
        scene.camera->snap();
    }
    scene.Unhold(changingMap);
    if (initOK_) GameWorld::instance().Start();
    dispatchEvent(WorldEvent::SET_MAP, action["className"]);
}

// --- Its end

void GameCopyBase::ActionGameWin(const rt::Value& action) { dispatchEvent(WorldEvent::GAME_WIN, action); }

void GameCopyBase::ActionGameFailed(const rt::Value& action) { dispatchEvent(WorldEvent::GAME_FAILED, action); }

void GameCopyBase::OnGameOver(rt::Event& event)
{
    if (gameOver) return event.stop();
    HideUI();
    GetDataByCfg(returnAskData["end"]);
    win = event.type == rt::Key(WorldEvent::GAME_WIN);
    gameOver = true;
}

void GameCopyBase::ActionQuit(const std::string& type, const rt::Value& cach)
{
    dispatchEvent(WorldEvent::GAME_QUIT, rt::record({{"win", win}, {"type", type}, {"cach", cach}}));
}

int GameCopyBase::Release()
{
    ReleaseScript();
    endLife();
    removeEventListeners();
    GameWorld::instance().End();
    ReleaseMonster();
    if (masterData_) RemoveObject(masterData_->id, false, SceneManager::keepForLevels);
    masterData_ = nullptr;
    SceneObject::master = {};
    ReleaseLoaded();
    Map::instance().Release();

    setBackColor({});
    rt::scene::View::skipDrawing = false;
    Master::xNoRetreat = Master::zNoRetreat = false;
    contain->removeFromParent();
    actions_.clear();
    errands_.clear();
    event_.clear();
    maData = returnAskData = {};
    return GameBase::Release();
}

} // namespace game::world
