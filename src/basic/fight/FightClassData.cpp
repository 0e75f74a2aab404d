/*
 * Turns rows of configuration tables into the records from which figures are loaded. Ordinary
 * figures get theirs from describe, which joins a model's row with the row of a weapon's type. The
 * hero of a level starts from a parsed file instead, and mesh, weapon and texture are then written
 * over it. Both kinds are kept in one shared Known, along with the last weapon model of each type,
 * so an earlier request can shape a later answer.
 */
#include "basic/fight/FightClassData.h"

#include "basic/usrdtsystem/gcondt/ConFightBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "utils/configure/Configures.h"
#include "utils/resource/Resources.h"
#include "world/utils/Config.h"

namespace game {

namespace {

using rt::Value;

constexpr auto usualModel = "gm1000", usualPack = "jian", usualBow = "wpm5008", version = "2.00";

struct Known
{
    // The first is keyed by model, type and module of the weapon, the second by the path of the
    // file. Callers get the kept record itself, so a change to it reaches everyone who asks alike.
    std::map<std::string, Value> descriptors, levelRoles;
    std::map<int, std::string> lastWeaponModel; // by type: it serves weapons that have none of their own
    int extWeaponIndex = 0;
};
Known& known() { return rt::singleton<Known>(); }

Value rowOf(const std::string& modelId) { return Configures::getConfigure("genModel", FightClassData::NAME)[modelId]; }

Value needed(const Value& row, const char* lack)
{
    if (!row.truthy()) throw rt::Error(lack);
    return row;
}
Value neededModel(const std::string& modelId) { return needed(rowOf(modelId), "没有这个模型配置"); }
Value neededWeapon(const Value& table, const Prop& weapon)
{
    return needed(table[Value(weapon.equType())], "没有这种武器类型");
}

std::string meshPath(const Value& model) { return rt::textOf("fight/mesh/", model["model"], "/action.kv9"); }
std::string weaponPath(const Value& name) { return rt::textOf("fight/class/", name); }
std::string levelRolePath(const std::string& name) { return "fight/role/" + name + "/data"; }

// The data is looked for under "/data", but the path is returned without it. Skeleton "s1" with
// pack "skill" gives "fight/animation/s1/skill", or "fight/animation/s1/jian" if the former has no
// data. The replacement itself is not checked.
std::string packPath(const Value& model, const Value& pack)
{
    const auto folder = rt::textOf("fight/animation/", model["skeleton"], "/"), path = rt::textOf(folder, pack);
    return Resources::hasData(path + "/data") ? path : folder + usualPack;
}

Value texturesOf(const Value& model)
{
    const auto file = [](const Value& name) { return FightClassData::getTexturePath(name.text()); };
    const auto all = rt::record({{"pic", rt::record({{"alphaThreshold2", 0.5}, {"url", file(model["texture"])}})}});
    if (!model["lightmap"].truthy()) return all;
    all["pic"].set("lightmap", "lightmap");
    all["pic"].set("lightmapBlendMode", "multiply2Ext2");
    all.set("lightmap", rt::record({{"url", file(model["lightmap"])}}));
    return all;
}

Value describe(const std::string& modelId, const Prop& weapon)
{
    const auto model = neededModel(modelId), kind = neededWeapon(ConFightBase::instance().atStart().weaponData, weapon);
    // A reference into the map: a weapon with a module overwrites the entry of its type, one
    // without reads what is there. If "w7" came before for type 3, a plain weapon of type 3 shows
    // "w7"; with no forerunner it shows the "modle" of its row. This runs only when a descriptor
    // is first made.
    auto& weaponModel = known().lastWeaponModel[weapon.equType()];
    if (!weapon.moduleId().empty()) weaponModel = weapon.moduleId();

    const auto held = weaponPath(Value(weaponModel).orFalsy(kind["modle"])), moves = packPath(model, kind["animation"]),
               bow = packPath(model, FightClassData::GONGNU), skills = packPath(model, FightClassData::SKILL);
    const Value packs = rt::array({moves, bow, skills}), needs = rt::array({moves, bow, held, skills});
    // The copies in the braces share their arrays with packs and needs, so the push reaches both.
    if (model["pack"].truthy()) // of clips that only some looks have
        for (const Value& list : {packs, needs})
            list.push(packPath(model, model["pack"]));
    return rt::record({{"createData", 1},
                       {"ver", version},
                       {"useShadow", false},
                       {"skeletonJoints", 3},
                       {"mesh_texture", rt::record({{"body", rt::array({"pic"})}})},
                       {"main", rt::record({{"gmodel", modelId},
                                            {"equType", weapon.equType()},
                                            {"model", model["model"]},
                                            {"skeleton", model["skeleton"]},
                                            {"texture", model["texture"]},
                                            {"weapon", kind["animation"]},
                                            {"wshow", kind["wshow"]}})},
                       {"baseAct", rt::record()},
                       {"texture", texturesOf(model)},
                       {"mesh", meshPath(model)},
                       {"dependList", needs},
                       {"animation", packs},
                       {"weapon", rt::record({{"Bone_weapon_R", held}})}});
}

} // namespace

bool FightClassData::checkModel(const std::string& modelId)
{
    const auto model = rowOf(modelId);
    return model.truthy() && Resources::hasData(meshPath(model));
}

std::string FightClassData::getSkeleton(const std::string& modelId) { return rowOf(modelId)["skeleton"].text(); }

Value FightClassData::getClassData(std::string modelId, const Prop& weapon)
{
    // The replacement comes before the key is formed, so all missing models share the entries of
    // the usual one. Type 3 without a module gives the key "gm1000 3 ".
    if (!checkModel(modelId)) modelId = usualModel;
    auto& descriptor = known().descriptors[rt::textOf(modelId, " ", weapon.equType(), " ", weapon.moduleId())];
    // If describe throws, the empty entry stays behind and the next call tries again.
    if (descriptor.isNothing()) descriptor = describe(modelId, weapon);
    return descriptor;
}

Value FightClassData::getArpgClassData(std::string modelId, const Prop& weapon)
{
    auto model = neededModel(modelId);
    const auto kind = neededWeapon(ConFightBase::instance().atStart().arpgWeaponData, weapon);
    // The first character of the skeleton gives way to "gm": "s1001" with type "jian" gives
    // "gm1001_jian". The skeleton must not be empty, as substr(1) would throw.
    auto path = levelRolePath(rt::textOf("gm", model["skeleton"].text().substr(1), "_", kind["animationType"]));
    if (!Resources::hasData(path)) {
        // Model and path change together, so that mesh and texture still fit the clips of the
        // file.
        model = neededModel(usualModel);
        path = levelRolePath(rt::textOf(usualModel, "_", kind["animationType"]));
    }

    auto& role = known().levelRoles[path];
    // The file is parsed once for each path. The lines below run at every call, because models of
    // one skeleton share the path but not their mesh and texture.
    if (role.isNothing())
        role = world::Config::ParserStream(
            Resources::readData("ClassData", path, DataType::binary).as<rt::ByteBuffer>(), path);
    role.set("mesh", meshPath(model));
    role.ensure("weapon").set("Bone_weapon_R", weaponPath(kind["modle"]));
    role.ensure("texture", "pic").set("url", getTexturePath(model["texture"].text()));
    role.set("dependList", rt::array({role["animation"][0], weaponPath(kind["modle"])}));
    return role;
}

Value FightClassData::getCityerClassData(const std::string& cityModelId)
{
    return rt::record(
        {{"ver", version}, {"main", rt::record({{"wshow", "city"}, {"skeleton", "city"}, {"model", cityModelId}})}});
}

rt::Ref<world::DisplayObject> FightClassData::getDisByProp(const Prop* prop)
{
    const auto figure = rt::make<world::DisplayObject>();
    // The counter keeps the ids of figures with the same prop apart: the first bow made without a
    // prop is "wpm50080". A prop without a module keeps its own id but looks like the usual bow.
    figure->id = rt::textOf(prop ? prop->id().text() : usualBow, known().extWeaponIndex++);
    figure->SetURL(weaponPath(prop && !prop->moduleId().empty() ? prop->moduleId() : usualBow));
    return figure;
}

std::string FightClassData::getTexturePath(std::string_view name) { return rt::textOf("fight/texture/", name, ".atf"); }

} // namespace game
