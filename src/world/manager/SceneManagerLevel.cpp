// How a level and its camera come and go, and what its script may ask of the scene.
#include "utils/Log.h"
#include "world/World.h"
#include "world/camera/CameraAuto.h"
#include "world/camera/CameraFight.h"
#include "world/game/GameCopyBase.h"
#include "world/game/LevelShell.h"
#include "world/manager/SceneManager.h"
#include "world/object/Master.h"
#include "world/utils/Config.h"

namespace game::world {

namespace {

// Gives every camera class the same signature, so that the table below can hold plain function
// pointers.
template <class Kind>
rt::Ref<Camera> makeCamera()
{
    return rt::make<Kind>(World::defaultView->camera());
}

// SetCamera finds a class by its exact name here; one without a row cannot be asked for.
constexpr std::pair<std::string_view, rt::Ref<Camera> (*)()> cameras[] = {{"Camera", &makeCamera<Camera>},
                                                                          {"CameraFight", &makeCamera<CameraFight>},
                                                                          {"CameraFollow", &makeCamera<CameraFollow>},
                                                                          {"CameraAuto", &makeCamera<CameraAuto>}};

} // namespace

// --- The level

void SceneManager::EnterCopy(const std::string& url, const rt::Value& other)
{
    const auto reader = rt::make<Config>();
    reader->Init(url);
    const auto script = reader->data().as<rt::Object>();
    // A script is asked for its info, a plain data file is the info itself. Anything but a record
    // ends the attempt below.
    const auto info =
        script ? rt::guarded("SceneManager", [&] { return script->call("GetGameInfo", {}); }) : reader->data();
    if (!info.isRecord()) {
        Log::save("SceneManager", url + ": " + reader->error());
        return dispatchEvent(WorldEvent::GAME_INIT_ERROR, FILE_UNREADABLE);
    }
    // Both limits are inclusive: with 3 and 5, version 2 is too old, 6 too new, and 3 and 5 pass.
    // A refusal comes before any member is changed, so the scene stays as it was.
    const double version = rt::toNumber(other["version"]);
    if (version < rt::toNumber(info["versionLimitMin"]))
        return dispatchEvent(WorldEvent::GAME_INIT_ERROR, CLIENT_TOO_OLD);
    if (version > rt::toNumber(info["versionLimitMax"]))
        return dispatchEvent(WorldEvent::GAME_INIT_ERROR, CLIENT_TOO_NEW);

    scriptLevelObj = script;
    // The clock starts afresh before the level is made, so a level that reads it while being built
    // gets the new time.
    pausedAt_.reset();
    pausedTotal_ = stepsDue_ = 0;
    if ((script ? script->call("gameClass", {}) : info["gameClass"]) == "GameCopyFightUI")
        currentGame = LevelShell::makeFightUI(reader, other);
    // Serves every other gameClass, and also a makeFightUI that returned nothing. It tests only
    // for null, so the level before must have been left through LeaveScene.
    if (!currentGame) currentGame = rt::make<GameCopyBase>(reader, other);
    Start();
}

void SceneManager::LeaveScene()
{
    if (!currentGame) return;
    scriptLevelObj = nullptr;
    // The loop ends first, so that no step runs on a level already released.
    Stop();
    rt::guarded("SceneManager", [&] { currentGame->Release(); });
    currentGame = nullptr;
    ClearCamera(); // one that an action has made is not the map's to release
    // A reason left over would make Restore refuse in the next level. The pause ends here without
    // a RESTORE event.
    holds_.clear();
    pausedAt_.reset();
}

void SceneManager::ShowGameUi() const
{
    if (currentGame) currentGame->ShowUI();
}

void SceneManager::HideGameUi() const
{
    if (currentGame) currentGame->HideUI();
}

// --- Its camera

void SceneManager::SetCamera(const std::string& cameraType, const rt::Value& config)
{
    // The old camera goes before the name is looked up, so after the throw the scene has none.
    ClearCamera();
    const auto kind = std::ranges::find_if(cameras, [&](const auto& row) { return row.first == cameraType; });
    if (kind == std::end(cameras)) throw rt::Error("unknown camera type" + cameraType);
    camera = kind->second();
    camera3D = World::defaultView->camera();
    // Listeners already find the new camera in both members, but Init has not yet given it its
    // config.
    dispatchEvent(WorldEvent::CAMERACLASSCHANGE);
    camera->Init(config);
}

void SceneManager::ClearCamera()
{
    if (!camera) return;
    // Emptied before Release, so a call back into ClearCamera returns at once.
    std::exchange(camera, nullptr)->Release();
    camera3D = nullptr;
}

// --- For scripts

rt::Ref<SceneObject> SceneManager::CreateObject(const std::string& id, const std::string& className)
{
    const auto fighter = rt::make<SceneObject>();
    // The id comes first because AddObject files the fighter under it, and releases another of
    // that id. SetURL comes last, so whatever it sets off finds the fighter in the scene.
    fighter->id = id;
    AddObject(fighter);
    fighter->SetURL(GetResourcePath(OBJECTTYPE_ROLE, className));
    return fighter;
}

rt::Ref<Master> SceneManager::GetMasterObject(const std::string& roleid) const
{
    // Compares roleid, not the id in the table; among equals the first in table order wins.
    for (const auto& fighter : fighters())
        if (const auto master = rt::refCast<Master>(fighter); master && master->roleid == roleid) return master;
    return {};
}

rt::Value SceneManager::GetAllMasterObject(const rt::Key& property, const rt::Value& value) const
{
    const auto all = rt::record();
    for (const auto& fighter : fighters()) {
        if (!rt::refCast<Master>(fighter)) continue;
        all.set(fighter->id, fighter);
        // A master without the property is still in the result, just not changed.
        if (property && fighter->has(property)) fighter->set(property, value);
    }
    return all;
}

rt::Ref<SceneObject> SceneManager::fighterOrMaster(const std::string& id) const
{
    // Either way may give null, when the player's fighter is gone or the id belongs to no fighter,
    // so callers test the result.
    return id.empty() ? SceneObject::master.lock() : GetFighter(id);
}

void SceneManager::SetRoleState(const std::string& id, const std::string& state, double angle) const
{
    if (const auto fighter = fighterOrMaster(id)) fighter->PlayAction(state, {.angle = angle});
}

bool SceneManager::MoveToObject(const std::string& id, const rt::scene::Vec3& offset,
                                const rt::Handler<void()>& arrived, const std::string& moveID) const
{
    const auto mover = fighterOrMaster(moveID);
    // The id names the target and moveID the one who walks. Without a player's fighter the answer
    // is false, even if another was to move.
    return mover && SceneObject::master.lock() && mover->journey.MoveToObject(GetFighter(id), offset, arrived);
}

void SceneManager::StopObject(const std::string& id) const
{
    if (const auto fighter = fighterOrMaster(id)) fighter->motion.Stop();
}

void SceneManager::PlayAction(const std::string& id, const std::string& action, const ActionPlay& how) const
{
    // Looks in the whole table, so models that do not fight can play an action too.
    if (const auto object = GetObject(id)) object->PlayAction(action, how);
}

void SceneManager::SetInputEnabled(const std::string& id, bool enabled) const
{
    if (const auto fighter = fighterOrMaster(id)) fighter->setInputEnabled(enabled);
}

void SceneManager::enableMasters(bool enabled) const
{
    // Goes by group and a roleid that is not empty, not by the class Master; the input of other
    // fighters stays as it is.
    for (const auto& fighter : fighters())
        if (fighter->groupID() == "master" && !fighter->roleid.empty()) fighter->setInputEnabled(enabled);
}

} // namespace game::world
