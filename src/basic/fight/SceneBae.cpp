/*
 * Builds the backdrop of a fight from the parsed file of a scene and takes it down again. init
 * takes a container from the pool, reads the data, sets the fog, makes a model or an effect of
 * each entry in "show", and starts the music. Bodies may arrive later, so some of the work on them
 * waits for their COMPLETE event. dispose goes the way back, and contain3d tells it whether there
 * is anything to undo.
 */
#include "basic/fight/SceneBae.h"

#include "particle/Particle.h"
#include "runtime/display/GpuStage.h"
#include "runtime/scene/Pools.h"
#include "utils/resource/Resources.h"
#include "utils/sound/SoundManager.h"
#include "world/effect/ObjectAttri.h"
#include "world/effect/SuperParticle.h"
#include "world/effect/XuLieObjEffect.h"
#include "world/utils/Config.h"

namespace game {

using namespace world;

namespace {

rt::scene::Vec3 placeOf(const rt::Value& item)
{
    // Places are whole numbers: 12.7 becomes 12.
    return {double(rt::toInt(item["x"])), double(rt::toInt(item["y"])), double(rt::toInt(item["z"]))};
}

void setFog(const rt::Value& fog)
{
    using rt::scene::Globals;
    // The stage gets the colour of the fog too, so that what fades in the distance passes into the
    // background.
    Globals::fogColor = rt::GpuStage::instance().color = rt::toUint(fog["fogColor"]);
    Globals::fogMinDistance = fog["minDistance"].number();
    Globals::fogMaxDistance = fog["maxDistance"].number();
}

void dress(DisplayObject& model, const rt::Value& item)
{
    if (item["ishide"].size() > 0) model.skin.SetOneTextureByName("TIHUAN.PNG", {}, -1);
    if (item["alpha"].truthy()) model.setAlpha(rt::toNumber(item["alpha"]));
    if (item["zOffset"].truthy()) model.setZOffset(rt::toNumber(item["zOffset"]));
    if (item["bothside"].truthy()) model.SetMaterialAttri("bothSides", true);
}

} // namespace

SceneBae::SceneBae() = default;

SceneBae::~SceneBae() { SceneBae::dispose(); }

void SceneBae::init(const rt::Value& data, const rt::Ref<rt::scene::View>& view)
{
    view3d = view;
    contain3d = rt::scene::Pools::containers().take();
    view->scene()->addChild(contain3d);
    // Must come before the items, as addModel reads "methodArr" and "ziyuanlist" from it.
    sceneData = getSceneData(data);

    if (const auto fog = sceneData["methodArr"][0]; fog.truthy()) setFog(fog);
    for (int index = 0; const auto& item : sceneData["show"].items()) {
        // Each item is guarded by itself, so one that fails does not take the rest of the scene
        // with it.
        rt::guarded(NAME, [&] { item["type"] == "par" ? addEffect(item) : addModel(item, index); });
        // Effects are counted too, so a model's default id follows its place in the list: the
        // third entry is "sce2" even after two effects.
        ++index;
    }
    if (!sceneData["music"].isNothing()) SoundManager::instance().PlayBgm(getSceneMusicUrl(sceneData["music"]));
}

void SceneBae::dispose()
{
    // Makes a second call harmless, such as the one from the destructor after an explicit dispose.
    if (!contain3d) return;
    // The colour belongs to the whole stage and would outlast the scene.
    if (sceneData["methodArr"].truthy()) rt::GpuStage::instance().color = 0;
    SoundManager::instance().StopBgm(true);
    // Tweens go first because they act on the models and effects released below. Each list is
    // emptied before its entries are released, so whatever a release sets off finds none of them
    // there.
    for (const auto& tween : std::exchange(tweens_, {}))
        tween->Release();
    for (const auto& model : std::exchange(showList, {}))
        model->Release(releaseTime);
    for (const auto& effect : std::exchange(parList, {}))
        effect->Release();
    // The container goes back to the pool only after its contents have been released.
    rt::scene::Pools::containers().giveBack(std::exchange(contain3d, nullptr));
    sceneData = {};
    view3d = nullptr;
}

rt::Value SceneBae::getSceneData(const rt::Value& data)
{
    const auto url = getSceneBackUrl(data);
    if (url.empty()) return {};
    return Config::ParserStream(Resources::readData(NAME, url, DataType::binary).as<rt::ByteBuffer>(), url);
}

std::string SceneBae::getSceneMusicUrl(const rt::Value& music)
{
    // Text is taken as a complete path; a number such as 12 becomes "res/public/fight/bgm/12.mp3".
    return music.isText() ? rt::toText(music) : rt::textOf("res/public/fight/bgm/", music, ".mp3");
}

// --- Items

void SceneBae::addEffect(const rt::Value& item)
{
    const auto effect = SuperParticle::CreateParticle(rt::record({{"className", item["className"]}, {"extendId", 0}}),
                                                      {.position = placeOf(item),
                                                       .angle = rt::finiteOr(item["angle"], 0),
                                                       .contain3D = contain3d,
                                                       .offsetScale = rt::toNumber(item["scale"].orFalsy(1))});
    if (!effect) return;
    parList.push_back(effect);
    // The effect is captured by reference because a counted one, kept in its own listener, would
    // hold it alive for ever. parList keeps it meanwhile.
    const auto start = [this, item, &shown = *effect] { addTweens(item, shown.particleObj(), shown); };
    // An effect that already has its object is started at once; otherwise the tweens would have no
    // target yet.
    if (effect->particleObj())
        start();
    else
        effect->addEventListener(WorldEvent::COMPLETE, rt::handler(this, start));
}

void SceneBae::addModel(const rt::Value& item, int index)
{
    const auto model = showList.emplace_back(rt::make<DisplayObject>());
    model->id = rt::toText(item["id"].orFalsy(rt::textOf("sce", index)));
    model->SetParentContain(contain3d);
    if (!item["noMethod"].truthy()) model->selfMethodDataArr = sceneData["methodArr"];
    model->moveTo(placeOf(item));
    model->setRotationY(rt::finiteOr(item["angle"], 0));
    const double scale = rt::toNumber(item["scale"].orFalsy(1));
    model->setScale(scale, scale, scale);

    // A body takes its looks only once it is there, which may be frames later.
    model->addEventListener(WorldEvent::COMPLETE, rt::handler(this, [item, &body = *model] { dress(body, item); }));
    // The item's own url comes first, then the entry for its class in "ziyuanlist", then an empty
    // one.
    model->SetURL(rt::toText(item["url"].orFalsy(sceneData["ziyuanlist"][item["className"]]).orElse("")));
    if (item["xulie"].truthy()) rt::make<XuLieObjEffect>(model, item["xulie"]);
    // Unlike an effect, a model is itself the target, so its tweens need not wait for the body.
    addTweens(item, model, *model);
}

void SceneBae::addTweens(const rt::Value& item, const rt::Ref<rt::Object>& target, rt::EventDispatcher& owner)
{
    for (const auto& record : item["gangtiArr"].items()) {
        // A missing limit is passed on as notGiven, and a missing "repeatNum" as -1.
        const AttriTween how{.max = rt::finiteOr(record["max"], notGiven),
                             .speed = rt::finiteOr(record["speed"], 0),
                             .repeat = record["repeat"].truthy(),
                             .id = record["id"],
                             .repeatNum = rt::toInt(record["repeatNum"].orElse(-1)),
                             .mode = rt::toInt(record["mode"]),
                             .min = rt::toNumber(record["min"].orElse(notGiven))};
        tweens_.push_back(rt::make<ObjectAttri>(target, rt::toText(record["attri"]), how));
        // The tween ends with its owner, even if that is released before the scene is.
        owner.addEventListener(WorldEvent::RELEASE, rt::handler(tweens_.back().get(), &IEffect::Release));
    }
}

} // namespace game
