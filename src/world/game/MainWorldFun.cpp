#include "world/game/MainWorldFun.h"

#include "runtime/app/App.h"
#include "runtime/scene/Globals.h"
#include "world/constant/DefResObj.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/core/Fight.h"
#include "world/effect/EffectManager.h"
#include "world/effect/SuperParticle.h"
#include "world/game/FightMasterData.h"
#include "world/game/GameBase.h"
#include "world/lib/DelayExec.h"
#include "world/manager/ResourceManager.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"
#include "world/utils/Config.h"

namespace game::world {

namespace {

constexpr const char* copiedToMaster[] = {"vipLevel",
                                          "wushuangFrameRateFactor",
                                          "wushuangGlobalFrameRateFactor",
                                          "wushuangValueAttackFactor",
                                          "wushuangValueDefenceFactor",
                                          "wushuangMax",
                                          "yuanZhuFree"};

constexpr std::pair<const char*, rt::Value Fight::*> ruleTables[] = {{"fightConfig", &Fight::fightConfig},
                                                                     {"bufferConfig", &Fight::bufferConfig},
                                                                     {"skillConfig", &Fight::skillConfig},
                                                                     {"arcadeskill", &Fight::arcadeskill}};

struct Entry final : rt::Counted
{
    static Entry& instance() { return rt::singleton<Entry>(); }

    void listenTo(GameBase& level)
    {
        level.addEventListener(WorldEvent::GAME_INIT_PROCESS_BAR_HIDE, teller(MainWorldFun::HIDEBAR));
        level.addEventListener(WorldEvent::LOAD_ERROR, teller(MainWorldFun::LOADERROR));
        level.addEventListener(WorldEvent::GAME_COMPLETE, rt::handler(this, &Entry::onComplete));
    }

    rt::EventHandler teller(const char* state)
    {
        return rt::handler(this, [this, state] { callback(state); });
    }

    void onComplete(const rt::Event& event)
    {
        callback(MainWorldFun::ENTER);
        event.target->addEventListener(WorldEvent::GAME_QUIT, rt::handler(this, &Entry::onQuit));
        event.target->addEventListener(WorldEvent::GAME_WIN, teller(MainWorldFun::WIN));
        event.target->addEventListener(WorldEvent::GAME_FAILED, teller(MainWorldFun::FALED));
    }

    void onQuit(const rt::Event& event)
    {
        MainWorldFun::keepResource = event.data["cach"];
        callback(rt::toText(event.data["type"].orFalsy(MainWorldFun::QUIT)));
    }

    void onInitError(const rt::Event& event)
    {
        callback(rt::toInt(event.data) == SceneManager::FILE_UNREADABLE ? MainWorldFun::LOADERROR
                                                                        : MainWorldFun::VERSIONUP);
    }

    void tearDown()
    {
        auto& scene = SceneManager::instance();
        scene.LeaveScene();
        scene.Clear();
        ResourceManager::instance().ReleaseAll();
        EffectManager::Release();
        DelayExec::Release();
        MainWorldFun::keepResource = {};
        isLeaving = false;
        scene.dispatchEvent(WorldEvent::GAME_QUIT);
        std::exchange(exited, {})();
    }

    rt::Value master;
    MainWorldFun::Callback callback;
    rt::Handler<void()> exited;
    bool isFirstRun = true, isLeaving = false;
};

void setUpEngine(const rt::Value& other)
{
    for (const auto& [name, table] : ruleTables)
        if (other[name].truthy()) Fight::instance().*table = other[name];
    Tally::clearComboHitTime = 30;
    DisplayObject::globalFrameRate = DefResObj::instance().realFrameRate();
    rt::scene::Globals::lightMapFactor = 1;
    rt::scene::Globals::lightMapThreshold = 0.5;

    if (SceneObject::monsterCharCfg.truthy()) return;
    const auto reader = rt::make<Config>();
    reader->Init("fight/config/monsterChar");
    SceneObject::monsterCharCfg = reader->data();
}

} // namespace

void MainWorldFun::EnterGameLevel(const rt::Value& master, const std::string& url, const Callback& callback,
                                  const rt::Value& other)
{
    auto& scene = SceneManager::instance();
    auto& entry = Entry::instance();
    ResourceManager::instance().cacheGPUMemory = true;
    SuperParticle::setCacheGPUMemory(true);
    if (scene.currentGame) return;

    DefResObj::instance().Reset();
    InitBaseClase();
    entry.master = master;
    entry.callback = callback;
    for (const auto* name : copiedToMaster)
        master.set(name, other[name]);
    master.set("wushuangSpeedFactor", other["wushuangSpeedFactor"].orElse(1));
    setUpEngine(other);

    scene.addEventListener(WorldEvent::GAME_INIT_ERROR, rt::handler(&entry, &Entry::onInitError));
    scene.EnterCopy(SceneManager::GetResourcePath(SceneManager::OBJECTTYPE_GAME, url), other);
    scene.currentGame ? entry.listenTo(*scene.currentGame) : void(entry.master = {});
}

void MainWorldFun::ExitGameLevel(const rt::Handler<void()>& callBack)
{
    auto& scene = SceneManager::instance();
    auto& entry = Entry::instance();
    if (!scene.currentGame) return;
    entry.master = {};
    entry.callback = {};
    entry.exited = callBack;
    if (std::exchange(entry.isLeaving, true)) return;
    scene.Stop();
    scene.currentGame->Abandon();
    rt::App::instance().after(1, rt::handler(&entry, &Entry::tearDown));
}

rt::Value MainWorldFun::GetMasterData()
{
    if (!Entry::instance().master.truthy()) throw rt::Error("没有传入主角数据！！");
    return FightMasterData::Init(Entry::instance().master);
}

rt::Ref<rt::Object> MainWorldFun::GetNowAsGameLevel() { return SceneManager::instance().scriptLevelObj; }

rt::Value MainWorldFun::getFightResult()
{
    const auto& level = SceneManager::instance().currentGame;
    return level ? level->GetFightResult() : nullptr;
}

void MainWorldFun::InitBaseClase()
{
    if (!std::exchange(Entry::instance().isFirstRun, false)) return;
    DelayExec::Init();
    SuperParticle::InitCashParticle();
    EquipPerforJudge::FirstChangeAwaysInMemoryConfig();
}

} // namespace game::world
