// A map from its files to the moment at which it is ready, and its end.
#include "world/map/Map.h"

#include "runtime/value/Json.h"
#include "utils/Log.h"
#include "utils/resource/LoadGroup.h"
#include "utils/sound/SoundManager.h"
#include "world/World.h"
#include "world/effect/EffectManager.h"
#include "world/effect/MonsterWarn.h"
#include "world/events/WorldEvent.h"
#include "world/game/GameBase.h"
#include "world/lib/Collision.h"
#include "world/lib/DataContainer.h"
#include "world/lib/DelayExec.h"
#include "world/manager/SceneManager.h"
#include "world/map/Scenery.h"

namespace game::world {

namespace {

struct TerrainFile
{
    const char *key, *loadName;
};
constexpr TerrainFile stopMap{"stopmap", "stopmap"}, heightModel{"mapDataObj", "mapData.mdata"},
    heights{"mapDataHight", "mapDataHight.mdata"}, forbidding{"mapForbidding", "mapForbidding.mdata"},
    pointUse{"mapPointUse", "mapPointUse.mdata"};

constexpr const char* lightProperties[] = {"specular", "diffuse", "ambient", "ambientColor", "castsShadows", "color"};
constexpr int lastFade = 1000, musicPriority = 10;

rt::Ref<rt::scene::Light> lightOfType(const rt::Value& record)
{
    if (record["type"] == "direct") return rt::make<rt::scene::DirectionalLight>(Collision::pointOf(record["direct"]));
    if (record["type"] == "probe") return rt::make<rt::scene::LightProbe>();
    if (record["type"] != "point") throw rt::Error(rt::textOf("没有对应的光源类型:", record["type"]));
    const auto light = rt::make<rt::scene::PointLight>();
    light->radius = rt::finiteOr(record["radius"], light->radius);
    light->fallOff = rt::finiteOr(record["fallOff"], light->fallOff);
    return light;
}

rt::Ref<rt::scene::Light> makeLight(const rt::Value& record)
{
    const auto light = lightOfType(record);
    light->setPosition(Collision::pointOf(record["pos"]));
    for (const auto* name : lightProperties)
        if (!record[name].isNothing()) light->set(name, record[name]);
    return light;
}

} // namespace

Map::Map() : scenery_(rt::make<Scenery>()) {}
Map::~Map() = default;

// --- Setting it up

void Map::Init(const std::string& url, const Ready& callBack, const rt::Value& strongData)
{
    Release();
    sceneLineSet.Release();
    heightAreas_.clear();
    url_ = url;
    callBack_ = callBack;
    orFail([&] {
        const auto reader = rt::make<Config>();
        reader->Init(url);
        data_ = reader->data();
        if (data_.isNothing()) throw rt::Error(reader->error());
        DataContainer::CombineObject(data_, strongData);
        for (const auto* name : {"terrian", "camera"})
            if (!data_[name].isRecord()) throw rt::Error(rt::textOf("the map has no \"", name, "\""));
    });
    if (url_ == url) loadTerrain();
}

void Map::orFail(const std::function<void()>& step)
{
    try {
        step();
    } catch (const rt::Error& error) {
        fail(error.text());
    }
}

void Map::fail(const std::string& error)
{
    Log::save(NAME, url_ + ": " + error);
    const auto callBack = callBack_;
    Release();
    callBack(error);
}

void Map::loadTerrain()
{
    const auto group = loading_ = rt::make<LoadGroup>();
    for (const auto& [key, loadName] : {stopMap, heightModel, heights, forbidding, pointUse})
        if (const auto name = data_["terrian"][key]; name.truthy())
            group->LoadBinary(loadName, Config::pathOf(rt::toText(name), url_));
    group->addEventListener(LoadGroup::ALL_COMPLETE, rt::handler(this, &Map::onTerrain));
    group->addEventListener(LoadGroup::ERROR, rt::handler(this, &Map::onTerrainError));
    group->Start();
}

void Map::onTerrainError(const rt::Event& event) { fail(rt::textOf("LoadTerrianError ", event.data)); }

void Map::onTerrain(const rt::Event& event)
{
    const auto bytesOf = [files = event.data](const TerrainFile& file) {
        return files[file.loadName].as<rt::ByteBuffer>();
    };
    orFail([&] {
        stopMapData = Config::ParserStream(bytesOf(stopMap));
        if (!stopMapData.isNothing())
            ForbiddenArea::instance().AddForbiddenData(
                TERRAIN, stopMapData,
                {bytesOf(heights), bytesOf(forbidding), bytesOf(pointUse), Config::ParserStream(bytesOf(heightModel))});
        for (const auto& record : data_["light"].items()) {
            const auto light = makeLight(record);
            AddOneLight(light);
            if (record["effect"].truthy()) EffectManager::Play(record["effect"], {}, light);
        }
        scenery_->make(data_, url_, rt::handler(this, &Map::becomeReady));
    });
}

void Map::becomeReady()
{
    weightFactor = rt::toNumber(data_["weight"].orElse(1));
    weightDefault = rt::toNumber(data_["weightDefault"].orElse(usualWeight));
    MAP_WIDTH = data_["terrian"]["width"].number();
    MAP_HEIGHT = data_["terrian"]["depth"].number();

    if (data_["music"].truthy()) {
        backMusic_ = data_["music"];
        // A level that is being played already has changed its map, and shows no bar for which to wait.
        if (const auto& level = SceneManager::instance().currentGame; level && !level->initOk())
            level->addEventListener(WorldEvent::GAME_INIT_PROCESS_BAR_HIDE, rt::handler(this, &Map::startMusic),
                                    musicPriority);
        else
            startMusic();
        MonsterWarn::SetFightMusic(data_["fightMusic"].truthy() ? backMusic_ : rt::Value(), data_["fightMusic"]);
    }

    isReady_ = true;
    const auto camera = data_["camera"];
    if (hasCamera())
        orFail([&] { SceneManager::instance().SetCamera(rt::toText(camera["class"].orFalsy("Camera")), camera); });
    if (!isReady_) return;
    scenery_->start();
    rt::guarded(NAME, [callBack = std::exchange(callBack_, {})] { callBack({}); });
}

void Map::Release()
{
    if (url_.empty()) return;
    if (loading_) std::exchange(loading_, nullptr)->Release();
    ForbiddenArea::instance().ClearHeightArea();
    if (hasCamera()) SceneManager::instance().ClearCamera();
    sceneLineSet.Release();
    heightAreas_.clear();
    releaseMusic(lastFade);
    MonsterWarn::SetFightMusic({}, {}); // else monsters that go after their map would bring its music back
    scenery_->Release();
    releaseLights();
    ForbiddenArea::instance().RemoveForbiddenData(TERRAIN);

    url_.clear();
    data_ = stopMapData = {};
    callBack_ = {};
    isReady_ = false;
    weightFactor = 1;
    weightDefault = usualWeight;
}

Scenery& Map::scenery() const { return *scenery_; }

rt::Rect Map::GetRange() const
{
    const auto middle = Collision::pointOf(data_["terrian"]);
    return {middle.x - MAP_WIDTH / 2, middle.z - MAP_HEIGHT / 2, MAP_WIDTH, MAP_HEIGHT};
}

// --- Light

void Map::AddOneLight(const rt::Ref<rt::scene::Light>& light)
{
    if (World::defaultView) World::defaultView->scene()->addChild(light);
    if (!lightPicker) lightPicker = rt::make<rt::scene::LightPicker>();
    lightPicker->lights.push_back(light);
    const auto sun = rt::refCast<rt::scene::DirectionalLight>(light);
    if (sun && sun->castsShadows && !shadowMethod) shadowMethod = rt::make<rt::scene::NearShadowMethod>(sun);
}

void Map::releaseLights()
{
    shadowMethod = nullptr;
    if (!lightPicker) return;
    for (const auto& light : lightPicker->lights)
        light->dispose();
    std::exchange(lightPicker, nullptr)->dispose();
}

// --- Music

void Map::PlayMusic(const rt::Value& sound, int shade)
{
    if (sound == backMusic_) return;
    releaseMusic(shade);
    backMusic_ = sound;
    musicDelayID_ =
        DelayExec::DelayCall(shade / DefResObj::instance().framePeriod, rt::handler(this, &Map::startMusic));
}

void Map::startMusic()
{
    const auto& level = SceneManager::instance().currentGame;
    if (level) level->removeEventListener(WorldEvent::GAME_INIT_PROCESS_BAR_HIDE, rt::handler(this, &Map::startMusic));
    musicDelayID_ = 0;
    if (!backMusic_.truthy()) return;
    SoundManager::instance().continueBgm(backMusic_); // calm and fight take turns, and neither begins anew each time
    if (level && level->isInScript) SoundManager::instance().StopBgm();
}

void Map::releaseMusic(int shade)
{
    const rt::Value music = std::exchange(backMusic_, {});
    if (!music.truthy()) return;
    if (const auto& level = SceneManager::instance().currentGame)
        level->removeEventListener(WorldEvent::GAME_INIT_PROCESS_BAR_HIDE, rt::handler(this, &Map::startMusic));
    DelayExec::DeleteDelayAction(std::exchange(musicDelayID_, 0));
    if (SoundManager::instance().bgmResource() == music) // else the next screen has its own by now
        SoundManager::instance().StopBgm(false, shade);
}

} // namespace game::world
