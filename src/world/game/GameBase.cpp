/*
 * Builds a game's settings from a config reader and the caller's extras, exposes them to scripts,
 * and takes them down again. A config in script format is an object that supplies the real config
 * and is told of the start through Init and of the end through Release. The constructor reads its
 * members from the config first and lays the caller's combineObject over it last. Menu events
 * reach the game by name through a table of handlers.
 */
#include "world/game/GameBase.h"

#include "runtime/scene/Fields.h"
#include "world/input/HandleInputBase.h"
#include "world/lib/Collision.h"

namespace game::world {

namespace {

constexpr std::pair<std::string_view, void (GameBase::*)()> stateHandlers[] = {
    {"Keyboard_Back", &GameBase::BackKeyStop},
    {"deactivate", &GameBase::DeActivateHandle},
    {"activate", &GameBase::ActivateHandle}};

void mergeMonsters(const rt::Value& monsters, const rt::Value& given)
{
    // Fixed before the loop, so given monsters are compared with the original ones only. If 1 and
    // 2 are there, a given 2 replaces the second whole, and two given 3s are both appended.
    const int known = monsters.size();
    for (const auto& monster : given.items()) {
        int place = 0;
        while (place < known && !rt::looseEquals(monsters[place]["id"], monster["id"]))
            ++place;
        monsters.set(place < known ? place : monsters.size(), monster);
    }
}

void layOver(const rt::Value& dest, const rt::Value& source)
{
    // Changes dest in place. Plain records are merged name by name at any depth; other values,
    // including arrays not named "monster", replace what was there.
    for (const auto& [name, value] : source.entries()) {
        if (name.text() == "monster" && value.isArray() && dest[name].isArray())
            mergeMonsters(dest[name], value);
        else if (value.isPlainRecord() && dest[name].isRecord())
            layOver(dest[name], value);
        else
            dest.set(name, value);
    }
}

} // namespace

const rt::ClassInfo& GameBase::classInfo()
{
    using Self = GameBase;
    using rt::scene::write;
    static const auto info = rt::describe<Self>("GameBase")
                                 .property("config", &Self::config)
                                 .property("url", &Self::url)
                                 .property("otherData", &Self::otherData)
                                 .property("difDegree", &Self::difDegree, write<&Self::difDegree>)
                                 .property("gameOver", &Self::gameOver)
                                 .property("initOk", &Self::initOk)
                                 .property("isActive", &Self::isActive)
                                 .property("targetPointArr", &Self::targetPointArr, write<&Self::targetPointArr>)
                                 .property("winOverId", &Self::winOverId)
                                 .property("meshType", &Self::meshType)
                                 .property("masterMeshType", &Self::masterMeshType)
                                 .property("playAlone", &Self::playAlone)
                                 .property("inputButtonAlpha", &Self::inputButtonAlpha, &Self::setInputButtonAlpha)
                                 .method("SetWinOverId", &Self::SetWinOverId)
                                 .forScripts();
    return info;
}

const rt::Value& GameBase::POINTARR()
{
    // Made at the first call; later calls hand out the same array.
    static const auto points = rt::array({Collision::recordOf({50000, 0, 250})});
    return points;
}

GameBase::GameBase(const rt::Ref<Config>& reader, const rt::Value& other)
    : config(reader->data()),
      url(reader->url()),
      difDegree(rt::finiteOr(other["difDegree"], 0)),
      other_(other.orElse(rt::record())),
      reader_(reader)
{
    // What the reader delivered is the script object here, so it has to be swapped for its game
    // info before a setting is read.
    if (reader->format() == Config::FORMAT_SCRIPT) {
        mainClass = config.as<rt::Object>();
        config = mainClass->call("GetGameInfo", {});
    }
    // Without a value in the config the member keeps its default.
    meshType = rt::toInt(config["meshType"].orElse(meshType));
    masterMeshType = rt::toInt(config["masterMeshType"].orElse(masterMeshType));
    // Init runs in the middle of construction: the mesh types are set, but playAlone, the angle
    // and targetPointArr are not yet read, and combineObject is not yet laid over the config.
    if (mainClass) mainClass->call("Init", {rt::Ref(this)});

    playAlone = config["playAlone"].truthy();
    // Belongs to the input class and not to this game, so the game constructed last decides it; -1
    // if the config has none.
    HandleInputBase::hengBanAngle = rt::toInt(config["hengBanAngle"].orElse(-1));
    targetPointArr = config["targetPointArr"].orElse(POINTARR());
    // Comes after the members were filled, so a playAlone in combineObject changes the config but
    // not the member.
    if (other_["combineObject"].isPlainRecord()) layOver(config, other_["combineObject"]);
}

void GameBase::ReleaseScript()
{
    // The pointer is emptied before the call, so a script that comes back here during its Release
    // is not released twice.
    if (const auto script = std::exchange(mainClass, nullptr)) script->call("Release", {});
}

int GameBase::Release()
{
    // The script goes first, while the config and the reader are still there for its Release. On a
    // second call both pointers are null and are skipped.
    ReleaseScript();
    if (reader_) std::exchange(reader_, nullptr)->Release();
    config = other_ = targetPointArr = {};
    url.clear();
    winOverId.clear();
    return 1;
}

void GameBase::MenuBarHandler(const rt::Key& type)
{
    // A name that is not in the table does nothing.
    for (const auto& [name, handle] : stateHandlers)
        if (name == type.text()) (this->*handle)();
}

void GameBase::DeActivateHandle()
{
    // Runs while isActive_ still has its old value.
    ExitHandle();
    isActive_ = false;
}

} // namespace game::world
