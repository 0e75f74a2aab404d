// Generals: their looks, which share one skeleton and its clips, and what they fight with.
#include "content/features/figures.h"

#include "content/features/cast.h"
#include "content/features/skills.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/model/Arms.h"
#include "content/model/Coats.h"
#include "content/model/Folk.h"
#include "content/model/Human.h"

namespace content {

namespace {

using namespace model;
using art::rgb;

constexpr art::Color cinnabar = rgb(0xB03A2C), leather = rgb(0x4A3226);

} // namespace

// --- Two who stand for anybody: a captain, and a giant in a tiger's skin

Sculpture::Result general()
{
    return figureOf("gm1000", {.looks = {.mood = art::Mood::keen,
                                         .beard = art::Beard::moustache,
                                         .head = art::Head::plumeHelmet,
                                         .dress = art::Dress::scales,
                                         .cloth = cinnabar,
                                         .accent = cinnabar},
                               .quality = 2});
}

Sculpture::Result giant()
{
    return figureOf("gm1001", {.looks = {.build = art::Build::stout,
                                         .face = art::Face::square,
                                         .mood = art::Mood::fierce,
                                         .beard = art::Beard::bristles,
                                         .head = art::Head::headband,
                                         .dress = art::Dress::fur,
                                         .cloth = rgb(0x2C6288),
                                         .accent = cinnabar,
                                         .tan = 2},
                               .quality = 1});
}

namespace {

void addGeneral(Files& files, const std::string& name, const Sculpture::Result& figure)
{
    files["fight/mesh/" + name + "/action.kv9"] = {modelFile(figure, &humanRig())};
    files["fight/texture/" + name + ".atf"] = {encoded(*figure.texture, true)};
}

// --- Soldiers: eight stand behind each general, so they are plain and carry their spears as part of themselves

Sculpture::Result soldier(const art::Color& color)
{
    Person person("soldier", 2.6);
    const auto skin = rgb(0xE3B58C);
    const Loft few{.sides = 6}, limb{.sides = 4};
    person.wearPair({{{0, 62, -12}, 12, 11}, {{0, 14, -13}, 8, 8}, {{5, 0, -13}, 14, 8}},
                    cloth("leg", {.color = rgb(0xB8A684), .folds = 2, .hem = leather, .hemWidth = 22}), {"shin_R"},
                    limb);
    person.wear({{{0, 104, 0}, 20, 23}, {{0, 54, 0}, 28, 32}}, cloth("coat", {.color = color, .folds = 5}),
                {"Bip001", "thigh_R", "thigh_L"}, few);
    person.wear({{{0, 154, 0}, 11, 12}, {{0, 142, 0}, 21, 26}, {{0, 102, 0}, 20, 23}},
                plates("breast", {.color = rgb(0x6C6660), .lace = color, .width = 24, .height = 18, .edge = color}),
                {"chest", "Bip001"}, few);
    person.wearPair({{Person::alongArm(-4), 8, 8}, {Person::alongArm(30), 8.5, 8.5}, {Person::alongArm(66), 5, 5}},
                    cloth("sleeve", {.color = color, .folds = 3, .hem = skin, .hemWidth = 12}), {"arm_R", "fore_R"},
                    limb);
    person.wear({{{0, 186, 0}, 14, 13}, {{1, 168, 0}, 14, 12.5}, {{2, 154, 0}, 9, 8}}, face("face", {.skin = skin}),
                {"head"}, few);
    person.wear({{turned({0, 0, 0}, {{208, 5}, {197, 3}, {192, 13}, {179, 18}}, {.sides = 6, .closedTop = true}),
                  plain("hat", rgb(0x70787E), color, 8)}},
                {"head"});
    const Point palm = humanRig().bones()[std::size_t(humanRig()["Bone_weapon_R"])].at;
    person.wear({{turned(palm, {{100, 2.2}, {-76, 2.2}}, limb), plain("shaft", rgb(0xB08A52))}}, {"Bone_weapon_R"});
    person.wear(
        {{turned(palm, {{136, 0.3}, {112, 5}, {100, 2}, {84, 7}}, limb), plain("point", rgb(0xD5DADC), color, 0)}},
        {"Bone_weapon_R"});
    return person.finish();
}

// They do what their general does, as well as a spear allows.
Clips soldierClips()
{
    Clips all = clipsOf(Timing::weapon, Weapon::spear, false);
    for (const Timing& timing : timings()) {
        if (timing.pack == Timing::weapon) continue;
        auto like = *std::ranges::find(all,
                                       timing.loops                 ? "atk_ready"
                                       : timing.pack == Timing::bow ? "ats"
                                                                    : "atk",
                                       &Clips::value_type::name);
        like.name = timing.name;
        all.push_back(std::move(like));
    }
    return all;
}

// --- Files and tables

struct Kind
{
    Weapon weapon;
    const char *pack, *model;
};
constexpr Kind kinds[] = {{Weapon::sabre, "dao", "wpm5000"},
                          {Weapon::spear, "qiang", "wpm5001"},
                          {Weapon::sword, "jian", "wpm5002"},
                          {Weapon::halberd, "ji", "wpm5003"},
                          {Weapon::fan, "shan", "wpm5004"}};
constexpr const char *bow = "wpm5008", *crossbow = "wpm5009", *skeleton = "b1000";
constexpr const char* soldierFolder = "fight/role/fight_bing_gao/";

// Figures that stand for anybody: two scholars, the man for all women where fights may show none, and a woman.
constexpr std::pair<const char*, const char*> standIns[] = {
    {"gm1002", "g1373"}, {"gm1006", "g1030"}, {"gm1060", "g1035"}, {"gm1061", "g1340"}};

// Those who joust behind the arena's entry, and whom they look like. They have its two clips as well.
constexpr std::pair<const char*, const char*> jousters[] = {
    {"gm1002", nullptr}, {"gm1010", "g1055"}, {"gm1011", "g1381"}, {"gm1015", "g1302"},
    {"gm1016", "g1301"}, {"gm1018", "g1304"}, {"gm1028", "g1115"}, {"gm1039", "g1134"},
    {"gm1045", "g1352"}, {"gm1047", "g1374"}, {"gm1048", "g1201"}, {"gm1052", "g1205"},
    {"gm1053", "g1100"}, {"gm1054", "g1102"}, {"gm1064", "g1203"}, {"gm1069", "g1000"}};

std::vector<const General*> everybody()
{
    std::vector<const General*> all;
    for (const auto group : {cast(), kingFaces()})
        for (const General& general : group)
            all.push_back(&general);
    return all;
}

std::string packFolder(std::string_view pack) { return rt::textOf("fight/animation/", skeleton, "/", pack, "/"); }

// Not compressed, like the figures: inflating them would take a third of a fight's opening.
void addPack(Files& files, const char* pack, Clips clips)
{
    files[packFolder(pack) + pack + ".kv9anim"] = {clipsFile(std::move(clips))};
}

void addWeapon(Files& files, const std::string& name, const Sculpture::Result& body)
{
    files["fight/class/" + name + "/weapon.kv9"] = {modelFile(body), true};
    files["fight/class/" + name + "/pic.atf"] = {encoded(*body.texture, true)};
}

Clips skillClips()
{
    Clips all = clipsOf(Timing::skill, Weapon::sabre);
    for (const Skill& skill : allSkills())
        if (skill.more.scene)
            std::ranges::move(
                gathering(std::string(skill.id), skill.motion == Skill::shot ? "rAtk" : clipOf(skill.motion)),
                std::back_inserter(all));
    return all;
}

Files files()
{
    const std::string folder = soldierFolder;
    std::vector<std::function<void(Files&)>> jobs{
        [](Files& made) { addGeneral(made, "gm1000", general()); },
        [](Files& made) { addGeneral(made, "gm1001", giant()); },
        [](Files& made) { addPack(made, "gongnu", clipsOf(Timing::bow, Weapon::sabre)); },
        [](Files& made) { addPack(made, "skill", skillClips()); },
        [](Files& made) { addWeapon(made, bow, bowModel()); },
        [](Files& made) { addWeapon(made, crossbow, crossbowModel()); },
        [&](Files& made) {
            const auto body = soldier(rgb(0x9E3A2E));
            made[folder + "soldier.kv9"] = {modelFile(body, &humanRig(), soldierClips())};
            made[folder + "pic.png"] = {encoded(*body.texture, true)};
            made[folder + "pic1.png"] = {encoded(*soldier(rgb(0x2E5F8E)).texture, true)};
        }};
    for (const auto& row : standIns)
        jobs.push_back([&row](Files& made) {
            addGeneral(made, row.first, figureOf(row.first, generalNamed(row.second).sitter()));
        });
    for (const Kind& kind : kinds) {
        jobs.push_back([&kind](Files& made) { addPack(made, kind.pack, clipsOf(Timing::weapon, kind.weapon)); });
        jobs.push_back([&kind](Files& made) { addWeapon(made, kind.model, model::modelOf(kind.weapon)); });
    }
    Files files = inParallel(jobs);

    std::vector<std::string> packs{"gongnu", "skill"}, weapons{bow, crossbow};
    for (const Kind& kind : kinds) {
        packs.push_back(kind.pack);
        weapons.push_back(kind.model);
    }
    for (const std::string& pack : packs)
        files[packFolder(pack) + "data"] = descriptor({.mesh = pack + ".kv9anim", .more = {{"onlyAnimations", 1}}});
    for (const std::string& name : weapons)
        files["fight/class/" + name + "/data"] = descriptor({.mesh = "weapon.kv9", .textures = {{"pic", "pic.atf"}}});
    files[folder + "data"] =
        descriptor({.mesh = "soldier.kv9",
                    .textures = {{"PIC.PNG", "pic.png"}, {"PIC1.PNG", "pic1.png"}},
                    .more = {{"skeletonJoints", 3},
                             {"dfAniDataList", 1},
                             {"useShadow", 1},
                             {"fight", rt::record({{"playerScale", 0.82}})}}}); // or generals are lost among them
    return files;
}

// Each has his own, made from his looks.
Files bodies()
{
    std::vector<std::function<void(Files&)>> jobs;
    for (const General* one : everybody())
        jobs.push_back([one](Files& made) { addGeneral(made, modelOf(*one), figureOf(modelOf(*one), one->sitter())); });
    return inParallel(jobs);
}

rt::Value modelRows()
{
    std::vector<std::string> names{"gm1000", "gm1001"};
    for (const auto& [name, like] : standIns)
        names.push_back(name);
    for (const General* one : everybody())
        names.push_back(modelOf(*one));
    const rt::Value all = rt::record();
    for (const std::string& name : names)
        all.set(name, rt::record({{"model", name}, {"skeleton", skeleton}, {"texture", name}}));
    for (const auto& [name, like] : jousters) {
        if (like) all.set(name, rt::deepCopy(all[modelOf(generalNamed(like))]));
        all[name].set("pack", "ywt");
    }
    return all;
}

rt::Value showRows()
{
    const rt::Value weapons = rt::array(), lengths = rt::record(), blows = rt::record(), scales = rt::record();
    for (const auto& [weapon, pack, model] : kinds)
        weapons.push(rt::record({{"animation", pack}, {"wshow", pack}, {"modle", model}}));
    for (const Timing& timing : timings()) {
        lengths.set(timing.name, timing.frames);
        if (timing.blow) blows.set(timing.name, timing.blow);
    }
    for (const General& one : cast())
        if (one.looks.build == art::Build::broad) scales.set(one.id, 1.07);
    return rt::record(
        {{"weaponData", weapons}, {"actionFrameLen", lengths}, {"blowFrame", blows}, {"modleScale", scales}});
}

} // namespace

extern const Feature figures, likenesses;
const Feature figures{.name = "figures", .tables = {{"genModel", &modelRows}, {"fight", &showRows}}, .files = &files};
const Feature likenesses{.name = "likenesses", .files = &bodies};

} // namespace content
