// The steps by which a level loads: map, textures, hero, the models of all kinds, monsters, effects. Each begins in a
// frame of its own, so that the bar moves.
#include "runtime/scene/Globals.h"
#include "runtime/scene/View.h"
#include "runtime/value/Random.h"
#include "utils/Log.h"
#include "world/World.h"
#include "world/camera/Camera.h"
#include "world/constant/EquipPerforJudge.h"
#include "world/core/Fight.h"
#include "world/effect/BaseParticle.h"
#include "world/game/GameCopyBase.h"
#include "world/game/LevelShell.h"
#include "world/game/MainWorldFun.h"
#include "world/lib/Collision.h"
#include "world/lib/DelayExec.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"
#include "world/map/Scenery.h"
#include "world/object/Master.h"
#include "world/utils/LoadTextures.h"

namespace game::world {

namespace {

using Globals = rt::scene::Globals;

// Where the bar stands after each step, of 100.
constexpr double afterTextures = 20, afterModels = 50, afterMonsters = 60, afterParticles = 99;
constexpr int slowly = 15, atOnce = 1; // frames in which it gets there
// Counted in InitParticleOK: a smaller number moves the bar more often but spends more frames on
// loading.
constexpr int particlesAtOnce = 6;
constexpr double teamDistance = 150, teamSpread = 30;

} // namespace

// --- The bar

int GameCopyBase::GetPercent(double progress) const
{
    // The bar may begin at proPct, and the steps share what is left: with proPct 40, a progress of
    // 50 shows 40 + 60 * 50 / 100 = 70. The progress loses its fraction before it is scaled.
    const double first = other_["proPct"].number();
    return rt::toInt(first + (100 - first) * rt::toInt(progress) / 100);
}

// A negative percent means the progress in initPercent_, and is dropped once the bar has been
// taken away. A percent given outright is shown even then.
void GameCopyBase::ShowLoadPct(int frames, const std::string& text, int percent) const
{
    if (percent >= 0 || !isGameHideProcess_)
        LevelShell::showProgress(percent < 0 ? GetPercent(initPercent_) : percent, text, frames);
}

// InitFinish runs either way: the shell calls it when it has hidden the bar, and a false answer
// means that it has to be called here.
void GameCopyBase::HideLoadPct()
{
    InitHideProcessBar();
    if (!LevelShell::hideProgress(rt::handler(this, &GameCopyBase::InitFinish))) InitFinish();
}

// Returns at once, so what a caller writes after next() still runs before the step does.
void GameCopyBase::next(Step step)
{
    DelayExec::DelayCall(1, rt::handler(this, [this, step] { (this->*step)(); }));
}

// --- Waiting for models. One that fails has been logged, and is not waited for.

void GameCopyBase::await(DisplayObject& model)
{
    // Call this before the load is started. Any of the three events ends the wait, so a model that
    // fails or is released cannot hold up the level.
    awaited_.insert(&model);
    for (const auto* end : {WorldEvent::COMPLETE, WorldEvent::LOAD_ERROR, WorldEvent::RELEASE})
        model.addEventListener(end, rt::handler(this, &GameCopyBase::onAwaited));
}

void GameCopyBase::onAwaited(const rt::Event& event)
{
    const auto* model = dynamic_cast<DisplayObject*>(event.target);
    // The listeners stay on the model, so a second event can arrive, such as RELEASE long after
    // COMPLETE. Only the first one finds the model in the set.
    if (!awaited_.erase(model)) return;
    if (initPercent_ < afterModels && model->id.starts_with("cache_")) {
        // The hidden models share the stretch from 20 to 50: with ten of them each moves the bar
        // by 3. Those added later by AddResourceCache no longer move it, since the progress has
        // reached 50 by then.
        initPercent_ += (afterModels - afterTextures) / double(monsterCache_.size());
        ShowLoadPct(atOnce, model->url());
    }
    if (afterLoads_) whenAllLoaded(afterLoads_);
}

// Only one step is remembered, and a new call replaces it. With nothing awaited the step runs at
// once, inside this call. The member is cleared before that, so that the step can itself call
// whenAllLoaded for the next one.
void GameCopyBase::whenAllLoaded(Step step)
{
    afterLoads_ = awaited_.empty() ? nullptr : step;
    if (!afterLoads_) (this->*step)();
}

// --- The map

void GameCopyBase::InitMap()
{
    ShowLoadPct(slowly, "InitMap");
    maData = MainWorldFun::GetMasterData();
    // The records are created where the config lacks them, because the map takes strong as its
    // last argument and InitHideProcessBar looks into it too.
    const auto scene = config.ensure("gameLevel", "scene"), strong = scene.ensure("strong");
    // A level that does not say when the hero appears shows him at once.
    strong.ensure("master").set("showType", masterRecord()["showType"].orFalsy("now"));
    if (config["methodArr"].truthy()) strong.set("methodArr", config["methodArr"]);
    setAir(config);
    // These settings are global and outlive a level, so a config without them puts back 1 and 0
    // instead of keeping what the level before had set.
    Globals::specular = rt::finiteOr(config["specular"], 1);
    Globals::gloss = rt::finiteOr(config["gloss"], 0);

    addEventListener(WorldEvent::GAME_COMPLETE, rt::handler(this, &GameCopyBase::OnGameInitOk));
    Map::instance().Init(SceneManager::GetResourcePath(SceneManager::OBJECTTYPE_SCENE, rt::toText(scene["id"])),
                         rt::handler(this, &GameCopyBase::OnEnterMapOk), strong);
}

// The 3D view paints the colour, since an opaque layer covers that of the stage. Without a colour the view is
// see-through.
void GameCopyBase::setBackColor(const rt::Value& rgb)
{
    if (!World::defaultView) return;
    World::defaultView->layeredView = rgb.isNothing();
    World::defaultView->backgroundAlpha = !rgb.isNothing();
    World::defaultView->backgroundColor = rgb.isNothing() ? 0 : rt::toUint(rgb);
}

// The fog, and the colour behind everything.
void GameCopyBase::setAir(const rt::Value& source) const
{
    for (const auto& method : source["methodArr"].items()) {
        // Only the first fog in the list counts, because of the break below.
        if (method["type"] != "FogMethod") continue;
        Globals::fogColor = rt::toUint(method["fogColor"]);
        Globals::fogMinDistance = method["minDistance"].number();
        Globals::fogMaxDistance = method["maxDistance"].number();
        setBackColor(method["fogColor"]);
        break;
    }
    // Comes after the fog so that a colour named outright wins over the fog's. If the key is there
    // without a value, the view turns see-through.
    if (source.has("stage3DBackColor")) setBackColor(source["stage3DBackColor"]);
}

void GameCopyBase::OnEnterMapOk(const std::string& error)
{
    // An empty text means success. On an error none of the later steps is started.
    if (!error.empty()) return failToLoad(error);
    // Unlike specular and gloss, a missing overLay keeps the factor that is set already.
    Globals::lightMapFactor = rt::finiteOr(config["overLay"], Globals::lightMapFactor);
    dispatchEvent(WorldEvent::MAP_COMPLETE);
    if (const auto& camera = SceneManager::instance().camera) {
        camera->xNoRetreat = config["xNoRetreat"].truthy();
        camera->zNoRetreat = config["zNoRetreat"].truthy();
    }
    // When InitUI answers false, the chain does not go on from here.
    if (InitUI()) InitDiffuse();
}

// Before the hero has loaded this falls back on the map's starting place, so hidden models have
// somewhere to stand even in a level where he comes later.
rt::scene::Vec3 GameCopyBase::masterPlace() const
{
    const auto hero = SceneObject::master.lock();
    return hero ? hero->position() : Collision::pointOf(Map::instance().data()["master"]);
}

// --- What the fighters mirror

void GameCopyBase::InitDiffuse()
{
    HideUI();
    // Collects paths, marking textures as cubes and masks as flat pictures. The path is the key,
    // so one shared by several kinds is loaded once. Where reflections may not be played nothing
    // is noted, and the level gets no such textures.
    const auto note = [&](const rt::Value& record) {
        if (!record["diffuseTexture"].truthy() || !EquipPerforJudge::CouldPlay("ReflectionMap")) return;
        isCube_[record["diffuseTexture"].text()] = true;
        if (record["diffuseTextureMask"].truthy()) isCube_[record["diffuseTextureMask"].text()] = false;
    };
    note(config);
    note(masterRecord());
    for (const auto& kind : config["monsters"].items())
        note(kind);

    const auto group = textureLoad_ = rt::make<LoadTextures>(reader_);
    // The path is also the name in the group, and OnLoadDiffuse looks the results up by it.
    for (const auto& [path, isCube] : isCube_)
        group->LoadTexture(path, path);
    for (const auto& end : {LoadGroup::ALL_COMPLETE, LoadGroup::ERROR})
        group->addEventListener(end, rt::handler(this, &GameCopyBase::OnLoadDiffuse));
    group->Start();
}

// When one texture fails, the level does without all of them.
void GameCopyBase::OnLoadDiffuse(const rt::Event& event)
{
    using rt::GpuTexture;
    if (event.type == LoadGroup::ERROR) Log::save("GameCopyBase", rt::textOf(url, ": no texture ", event.data));
    for (const auto& [path, isCube] : isCube_) {
        const auto use = isCube ? GpuTexture::Use::cube : GpuTexture::Use::scene;
        // A result is either the bytes of a texture file or a decoded picture. A path with neither
        // gets no entry, and CreateEnvMapMethod then treats it as absent.
        if (const auto bytes = event.data[path].as<rt::ByteBuffer>())
            envMapTexture_[path] = GpuTexture::fromFile(bytes->view(), path, false, use);
        else if (const auto photo = event.data[path].as<LoadedPhoto>())
            envMapTexture_[path] = GpuTexture::fromBitmap(photo->bitmap, path, "bgra", true, use);
    }
    // Needs the textures stored by the loop above.
    globalEnvMapMethod_ = CreateEnvMapMethod(config);
    initPercent_ = afterTextures;
    ShowLoadPct(slowly, "InitMaster");
    next(&GameCopyBase::InitMaster);
}

rt::Ref<rt::scene::Method> GameCopyBase::CreateEnvMapMethod(const rt::Value& record) const
{
    const auto textureOf = [&](const char* key) -> rt::Ref<rt::Texture> {
        const auto found = envMapTexture_.find(record[key].text());
        return found == envMapTexture_.end() ? nullptr : found->second;
    };
    const auto cube = textureOf("diffuseTexture");
    // Without its cube there is nothing to mirror and the result is null, so callers have to check
    // it. A missing mask is allowed.
    if (!cube) return {};
    const rt::Ref<rt::scene::EnvMapMethod> method = record["diffuseTextureMethod"] == "EnvMapMethod"
                                                        ? rt::make<rt::scene::EnvMapMethod>(cube)
                                                        : rt::make<rt::scene::FresnelEnvMapMethod>(cube);
    method->alpha = rt::finiteOr(record["diffuseTextureAlpha"], method->alpha);
    method->mask = textureOf("diffuseTextureMask");
    return method;
}

// --- The hero

void GameCopyBase::InitMaster()
{
    // Has to exist before ActiveMaster, which returns without doing anything when it is missing.
    masterData_ = rt::make<MonsterData>(maData, masterRecord());
    // With "now" the loading pauses until OnInitMasterOk resumes it. Otherwise it goes straight
    // on, and the hero is made later.
    masterRecord()["showType"] == "now" ? ActiveMaster() : HideTextBeforeInitMonster();
}

void GameCopyBase::HideTextBeforeInitMonster()
{
    HideUI();
    ShowLoadPct(slowly, "InitResourceCache");
    next(&GameCopyBase::InitResourceCache);
}

// --- One unseen model of each kind, so that its role stays loaded and no monster has to wait for it

void GameCopyBase::InitResourceCache()
{
    Map::instance().scenery().Expose();
    std::vector<rt::Value> kinds;
    for (const auto& [id, kind] : config["monsters"].entries()) {
        if (!SceneManager::CheckParticleDisplayObject(kind["url"].text())) {
            // Removed from the config too, so that InitMonster finds no kind under this id and
            // passes over its entries.
            config["monsters"].erase(id);
            continue;
        }
        const bool hasParticles = kind["preloadParticle"] != 0;
        // A kind is left out only when all three hold: preload is 0, this is not the first level
        // and its particles are not wanted either.
        if (kind["preload"] == 0 && !other_["first"].truthy() && !hasParticles) continue;
        // Stands before the test of the class, so the particles of a kind that is not shown are
        // loaded all the same.
        if (hasParticles && kind["prePaticle"].truthy()) particle_.push_back(kind["prePaticle"].text());
        if (!IsShowMonsterClass(kind["url"])) continue;
        kinds.push_back(kind);
        // The prefix is how onAwaited recognises these models and moves the bar for them.
        monsterCache_.emplace_back(rt::make<SceneObject>())->id = "cache_" + id.text();
    }

    ShowLoadPct(atOnce, "cache");
    // A second pass, because onAwaited divides by the size of monsterCache_ and a model may be
    // ready at once; the list has to be complete before the first load. The two lists match by
    // place, which needs monsterCache_ to be empty when the step begins.
    for (std::size_t place = 0; const auto& kind : kinds) {
        const auto model = monsterCache_[place++];
        model->gid = kind["gid"].text();
        // A kind with preload 0 that got this far is fetched with onlyLoad set.
        loadCache(model, kind["url"], kind["preload"] == 0)->setIsMeshShowAll(true);
    }
    whenAllLoaded(&GameCopyBase::OnResourceCacheOK);
}

rt::Ref<DisplayObject> GameCopyBase::loadCache(const rt::Ref<DisplayObject>& model, const rt::Value& path,
                                               bool onlyLoad)
{
    await(*model);
    model->moveTo(masterPlace());
    model->SetURL(reader_->GetResourceURL(rt::toText(path)),
                  {.zipURL = url, .onlyLoad = onlyLoad, .meshType = meshType});
    return model;
}

void GameCopyBase::OnResourceCacheOK()
{
    if (const auto& camera = SceneManager::instance().camera) camera->snap();
    // Sets the full value, since the shares added one by one may fall short, or there may have
    // been no model at all.
    initPercent_ = afterModels;
    ShowLoadPct(slowly, "ExposureAll");
    next(&GameCopyBase::ExposureAll);
}

// Undoes the Expose() of InitResourceCache. The models are hidden but stay in the list, which
// keeps their roles loaded until DelResourceCache or ReleaseLoaded.
void GameCopyBase::HideResourceCache()
{
    Map::instance().scenery().RestoreFromExpose();
    for (const auto& model : monsterCache_)
        model->HideCach();
}

void GameCopyBase::AddResourceCache(const rt::Value& paths)
{
    for (const auto& path : paths.items()) {
        if (!IsShowMonsterClass(path)) continue;
        const auto model = monsterCache_.emplace_back(rt::make<DisplayObject>());
        model->id = rt::textOf("cache_", path);
        loadCache(model, path);
    }
    // The step also waits for any other model that is still loading, since there is one common
    // set.
    whenAllLoaded(&GameCopyBase::OnAddResourceCacheOK);
}

void GameCopyBase::OnAddResourceCacheOK()
{
    // Makes the models invisible at once, as HideResourceCache follows only in a later frame,
    // after the event below has gone out.
    for (const auto& model : monsterCache_)
        model->setAlpha(0);
    next(&GameCopyBase::HideResourceCache);
    dispatchEvent(WorldEvent::RESOURCE_CACHE);
}

void GameCopyBase::DelResourceCache(const rt::Value& paths)
{
    for (const auto& path : paths.items())
        for (const auto& model : std::vector(monsterCache_))
            if (model->url() == reader_->GetResourceURL(rt::toText(path))) {
                // The loop walks a copy of the list, so erasing does not disturb it, and the copy
                // still holds the model while it is released.
                std::erase(monsterCache_, model);
                model->Release(0);
            }
}

// --- Monsters

void GameCopyBase::InitMonster()
{
    HideResourceCache();
    minMonsterLifeUiNum = rt::toInt(config["minMonsterLifeUiNum"].orElse(minMonsterLifeUiNum));
    maxMonsterLifeChaUiNum = rt::toInt(config["maxMonsterLifeChaUiNum"].orElse(maxMonsterLifeChaUiNum));
    for (const auto& entry : config["gameLevel"]["monster"].items()) {
        // An entry names several kinds and gets one of them by chance, drawn anew for each entry.
        // Entries with a mode other than 0 are not made here.
        const auto choice = entry["className"]["idArr"];
        if (entry["className"]["mode"] != 0 || choice.size() == 0) continue;
        if (const auto kind = config["monsters"][choice[rt::randomIndex(choice.size())]]; kind.truthy())
            addToMontserData(kind, entry);
    }
    // Reads the records that the loop above has added, so it cannot be moved up.
    measureMonsters();
    InitEvent();
    // Walks a copy, so that the loop holds even if showing an object changes the list.
    for (const auto& record : std::vector(monster))
        if (record->gameData["showType"] == "now") ShowObject(record->id);
    whenAllLoaded(&GameCopyBase::OnInitMonsterOk);
}

void GameCopyBase::measureMonsters()
{
    const auto measure = [&](const rt::Value& life, const rt::Value& attack) {
        maxMonsterAttack = std::max(maxMonsterAttack, rt::toInt(attack));
        maxMonsterLife = std::max(maxMonsterLife, rt::toInt(life));
        // Here 0 means that no life has been measured yet. Lives of 300, 120 and 500 set the
        // minimum to 300, then 120, and leave it there, while the maximum ends at 500 or at a
        // greater value it had before.
        if (life.isNumber() && (minMonsterLife == 0 || life.number() < minMonsterLife))
            minMonsterLife = rt::toInt(life);
    };
    const auto fixed = Fight::instance().fightConfig["gameprops"][other_["gameId"]];
    for (int row = 0; row < fixed.size(); ++row)
        if (row != 2 && fixed[row].isArray()) measure(fixed[row][0], fixed[row][1]);
    // If the fight settings have a table for this game, its rows decide alone. Otherwise the
    // level's own monsters are measured, without bosses, those with showLifeMode 1 and those of
    // other groups or types.
    if (fixed.truthy()) return;

    for (const auto& record : monster)
        if (const auto& kind = record->attri; !record->gameData["isBoss"].truthy() && kind["showLifeMode"] != 1 &&
                                              kind["groupID"] == "monster" &&
                                              kind["type"].orElse("Monster") == "Monster")
            measure(kind["life"], kind["attack"]);
}

int GameCopyBase::GetMaxBloodBySce(const SceneObject& fighter) const
{
    // Grows with the square of the strongest attack. With an attack of 130 and a defence of 100 it
    // is 1.6 * 16900 / 100 / 13 = 20.8, cut to 20. It depends on measureMonsters having run.
    return rt::toInt(1.6 * maxMonsterAttack * maxMonsterAttack / fighter.attributes.defence() / 13);
}

void GameCopyBase::OnInitMonsterOk()
{
    dispatchEvent(WorldEvent::MONSTER_COMPLETE);
    initPercent_ = afterMonsters;
    ShowLoadPct(atOnce, "monster");
    next(&GameCopyBase::InitParticle);
}

// --- Effects

void GameCopyBase::InitParticle()
{
    if (isGameHideProcess_) HideLoadPct(); // a subclass has begun to take the bar away
    for (const auto& name : config["perLoadParticleArr"].items())
        particle_.push_back(rt::toText(name));
    PreLoadOneParticle();
}

void GameCopyBase::PreLoadOneParticle()
{
    // Also true for an empty list, and then neither the division nor the access by index below
    // takes place.
    const bool isDone = singleIndex_ == particle_.size();
    initPercent_ =
        std::lerp(afterMonsters, afterParticles, isDone ? 1 : double(singleIndex_) / double(particle_.size()));
    // The bar shows the place reached between 60 and 99: before the second of four particles it
    // stands at 60 + 39 / 4 = 69.75, less its fraction.
    ShowLoadPct(atOnce, isDone ? "particle" : particle_[singleIndex_]);
    if (!isDone)
        return BaseParticle::preloadParticle(
            {.names = {particle_[singleIndex_]}, .callBack = rt::handler(this, &GameCopyBase::InitParticleOK)});
    dispatchEvent(WorldEvent::PARTICLE_COMPLETE);
    // Skipped if the bar was taken away earlier, so that InitFinish is not set off a second time.
    if (!isGameHideProcess_) HideLoadPct();
}

// Particles that are loaded already answer at once. After some of them the next waits for a frame, so that the bar of
// the loading screen moves.
void GameCopyBase::InitParticleOK()
{
    // The index is tested before it grows, so the wait comes after the first particle, the
    // seventh, the thirteenth and so on. Once the bar is gone there is nothing to move, and the
    // particles follow without a pause.
    const bool rests = singleIndex_++ % particlesAtOnce == 0 && !isGameHideProcess_;
    rests ? next(&GameCopyBase::PreLoadOneParticle) : PreLoadOneParticle();
}

// --- The bar goes

void GameCopyBase::InitHideProcessBar()
{
    // This step can be reached more than once, through HideLoadPct or through the break point
    // below, but the team must be placed and counted only once.
    if (isGameHideProcess_) return;
    DelayExec::DelayCall(1, rt::handler(this, [] { rt::scene::View::skipDrawing = false; }));
    // Leaves before the flag is set, so that a later call of the step handed over here still does
    // the work.
    if (SetInitActiveBreakPoint(&GameCopyBase::InitHideProcessBar)) return;
    isGameHideProcess_ = true;

    SetMasterForGame(true);
    // Makes sure of a number, which placeTeam reads as the direction of the whole team.
    config.set("masterAngle", config["masterAngle"].orElse(0));
    placeTeam();
    const auto& camera = SceneManager::instance().camera;
    // A scene that has a camera effect of its own is left to it.
    if (camera && !config["gameLevel"]["scene"]["strong"]["camera"].has("effect")) {
        camera->setTarget(camera->target()); // who may stand elsewhere now
        camera->snap();
    }
    addEventListener(WorldEvent::GAME_INIT_PROCESS_BAR_HIDE,
                     rt::handler(this, [this] { RaiseEvent("gameInitProcessbarHide", envOf({})); }));
    dispatchEvent(WorldEvent::GAME_INIT_PROCESS_BAR_HIDE);
}

void GameCopyBase::placeTeam()
{
    const auto hero = SceneObject::master.lock();
    const auto points = config["masterPostion"];
    const double facing = config["masterAngle"].number();
    if (hero && points[0].truthy()) hero->SetPosition(Collision::pointOf(points[0]), true, true);
    if (hero) hero->turnTo(facing);

    // Point 0 is the hero's, so his mates start at 1. The index moves on only when a point is
    // used, so after the first gap the remaining mates all line up beside him.
    int index = 1, beside = 0;
    for (const auto& mate : SceneManager::instance().fighters()) {
        if (mate == hero || !rt::refCast<Master>(mate)) continue;
        if (points[index].truthy()) {
            mate->SetPosition(Collision::pointOf(points[index++]), true, true);
        } else {
            // With the team facing 90, the first mate without a point stands at 120 and every
            // later one at 60, each 150 away from the hero.
            const double aside = beside++ == 0 ? teamSpread : -teamSpread;
            mate->SetPosition(masterPlace() + MathFun::ahead(facing + aside, teamDistance), true, true);
        }
        // A place that he cannot take is given up for the hero's own.
        if (!Map::instance().IsArrived(mate->position(), mate->position(), mate->id).can)
            mate->SetPosition(masterPlace(), true);
        mate->turnTo(MathFun::bearing(mate->position(), masterPlace()));
        ++teamNum;
        // In a game played alone the mates are still placed and counted in teamNum, but they are
        // hidden and their charCfg is emptied.
        if (!playAlone) continue;
        mate->setVisible(false);
        mate->mind.charCfg = {};
    }
}

// Each member is emptied before its content is let go, so a second call finds nothing to release.
// The mirror method goes before the textures that it uses.
void GameCopyBase::ReleaseLoaded()
{
    if (textureLoad_) std::exchange(textureLoad_, nullptr)->Release();
    for (const auto& model : std::exchange(monsterCache_, {}))
        model->Release(0);
    if (globalEnvMapMethod_) std::exchange(globalEnvMapMethod_, nullptr)->dispose();
    for (const auto& [path, texture] : std::exchange(envMapTexture_, {}))
        if (texture) texture->dispose();
}

} // namespace game::world
