// Generals: their looks, which share one skeleton and its clips, and what they fight with.
#include "content/features/figures.h"

#include "content/art/Brush.h"
#include "content/features/cast.h"
#include "content/features/skills.h"
#include "content/make/Atlas.h"
#include "content/make/Roles.h"
#include "content/model/Arms.h"
#include "content/model/Coats.h"
#include "content/model/Folk.h"
#include "content/model/Heads.h"

namespace content {

namespace {

using namespace model;
using art::mix, art::rgb;
namespace palette = art::palette;

constexpr art::Color steel = rgb(0x46505C), cinnabar = rgb(0xB03A2C), leather = rgb(0x4A3226);
const Person::Bones legs{"Bip001", "thigh_R", "thigh_L", "shin_R", "shin_L"}; // what a long coat hangs on

// --- A regular build: a plumed helmet, plates over a red coat, and a long cape

} // namespace

Sculpture::Result general()
{
    Person person("gm1000");
    const auto skin = rgb(0xE3B58C);
    const auto armour = [](const char* name) {
        return plates(name, {.color = steel, .lace = cinnabar, .width = 9, .height = 11});
    };

    person.addBoots(1, plain("boot", leather, palette::darkGold), leather);
    person.wear({{{0, 100, 0}, 16, 20}, {{0, 78, 0}, 18, 23}, {{0, 52, 0}, 20, 26}, {{0, 26, 0}, 22, 29}},
                cloth("coat", {.color = cinnabar, .folds = 9, .hem = palette::gold, .hemWidth = 4}), legs);
    person.wear({{{0, 152, 0}, 8, 9},
                 {{-0.5, 146, 0}, 12, 20, 2.4},
                 {{0, 134, 0}, 15, 22, 2.4},
                 {{0, 120, 0}, 13.5, 19, 2.2},
                 {{0, 107, 0}, 12, 16}},
                armour("breast"), {"chest", "Bip001"});
    person.wear({{{0, 110, 0}, 13.5, 17.5}, {{0, 106, 0}, 14.5, 18.5}, {{0, 102, 0}, 14, 18.5}},
                plain("belt", leather, palette::gold, 2), {"Bip001"});
    person.wear({{{0, 104, 0}, 15, 19}, {{0, 86, 0}, 20, 25}, {{0, 64, 0}, 23, 29}}, armour("skirt"),
                {"Bip001", "thigh_R", "thigh_L"});

    person.addArms(1, cloth("sleeve", {.color = cinnabar, .folds = 4}),
                   plates("bracer", {.color = steel, .lace = leather, .width = 5, .height = 18}), skin);
    person.wearPair({{{0, 152, -20}, 5, 5},
                     {Person::alongArm(2), 14, 12},
                     {Person::alongArm(12), 15, 13},
                     {Person::alongArm(23), 16, 14}},
                    armour("shoulder"), {"arm_R"}, {.sides = 8, .closedTop = true});

    person.wear({{{0, 155, 0}, 9.5, 10}, {{0.5, 147, 0}, 13, 15}, {{0.5, 142, 0}, 15.5, 17}},
                cloth("scarf", {.color = cinnabar, .folds = 5}), {"chest"}, {.sides = 7});
    addHead(person,
            {.looks = {.mood = art::Mood::keen,
                       .beard = art::Beard::moustache,
                       .head = art::Head::plumeHelmet,
                       .cloth = cinnabar,
                       .accent = cinnabar},
             .quality = 2},
            skin);
    person.addCape(cinnabar);
    return person.finish();
}

namespace {

// --- A heavy build: a broad belly under a blue coat, a long beard, and a tiger's skin over the shoulders

Coat crossed(Coat robe) // one side lies over the other, both with a light border
{
    robe.draw = [cloth = robe.draw](art::Canvas& canvas, const art::Box& box) {
        cloth(canvas, box);
        const double middle = box.width / 2;
        for (const double side : {-1.0, 1.0}) {
            for (const auto& [wide, color] : {std::pair{7.5, palette::ink}, std::pair{5.5, palette::paper}}) {
                canvas.use(color);
                cairo_set_line_width(canvas, wide);
                cairo_move_to(canvas, middle + side * 15, 0);
                cairo_line_to(canvas, middle - (side > 0 ? 12 : 3), box.height * (side > 0 ? 0.92 : 0.45));
                cairo_stroke(canvas);
            }
        }
    };
    return robe;
}

Coat buckled(Coat belt)
{
    belt.draw = [leather = belt.draw](art::Canvas& canvas, const art::Box& box) {
        leather(canvas, box);
        for (const auto& [size, color] : {std::pair{0.52, palette::ink}, std::pair{0.46, palette::gold},
                                          std::pair{0.26, palette::darkGold}, std::pair{0.2, palette::lightGold}})
        {
            canvas.use(color);
            cairo_arc(canvas, box.width / 2, box.height / 2, box.height * size, 0, 7);
            cairo_fill(canvas);
        }
    };
    return belt;
}

void tigerSkin(art::Canvas& canvas, const art::Box& box)
{
    canvas.use(rgb(0xC98F3E));
    cairo_paint(canvas);
    for (int i = 0; i < 11; ++i) {
        for (const double side : {-1.0, 1.0}) {
            const double y = box.height * (i + canvas.dice.between(0.2, 0.8)) / 11, middle = box.width / 2;
            art::flick(canvas, {middle + side * box.width * 0.5, y - 3},
                       {middle + side * box.width * canvas.dice.between(0.06, 0.22), y + 4}, 4.2, palette::ink,
                       side * 2);
        }
    }
    canvas.use(palette::paper);
    cairo_rectangle(canvas, 0, box.height - 5, box.width, 5);
    cairo_fill(canvas);
}

void addTigerSkin(Person& person)
{
    person.wear(
        {{{0, 161, 0}, 12, 13}, {{0, 157, 0}, 19, 29, 2.3}, {{0, 146, 0}, 28, 46, 2.3}, {{0, 133, 0}, 30, 50, 2.3}},
        {.name = "collar", .draw = &tigerSkin}, {"chest", "arm_R", "arm_L"});
    const auto pelt = sheet(6, 4, [](double u, double v) { // seen from behind
        const double side = 1 - 2 * u;
        return Point(-24 - 5 * v + 8 * side * side, 142 - 70 * v, (28 - 8 * v * v) * side);
    });
    person.wear(lined(pelt, {.name = "pelt", .draw = &tigerSkin}, plain("pelt inside", leather)), {"cape1", "cape2"});
}

} // namespace

Sculpture::Result giant()
{
    Person person("gm1001");
    const auto azurite = rgb(0x2C6288), skin = rgb(0xD9A273);

    person.addBoots(1.3, cloth("boot", {.color = leather, .folds = 3}), leather);
    person.wear({{{1, 100, 0}, 23, 25}, {{1, 78, 0}, 24, 29}, {{0, 52, 0}, 24, 31}, {{0, 28, 0}, 25, 32}},
                cloth("coat", {.color = azurite, .folds = 9, .hem = palette::gold, .hemWidth = 5}), legs);
    person.wear({{{0, 156, 0}, 11, 13},
                 {{-1, 149, 0}, 17, 28, 2.4},
                 {{1, 134, 0}, 21, 29, 2.3},
                 {{3, 118, 0}, 24, 27, 2.1, 19},
                 {{3, 102, 0}, 24, 26, 2.1, 19}},
                crossed(cloth("breast", {.color = azurite, .folds = 5})), {"chest", "Bip001"});
    person.wear({{{2, 111, 0}, 26.5, 28, 2, 20.5}, {{2, 103, 0}, 27.5, 29, 2, 21}, {{2, 95, 0}, 26, 28.5, 2, 21}},
                buckled(plates("belt", {.color = leather, .lace = leather, .width = 22, .height = 30, .edgeWidth = 3})),
                {"Bip001"});
    person.addArms(1.38, plain("arm", skin),
                   plates("bracer", {.color = leather, .lace = azurite, .width = 7, .height = 9}), skin);
    addTigerSkin(person);

    addHead(person,
            {.looks = {.build = art::Build::stout,
                       .face = art::Face::square,
                       .mood = art::Mood::fierce,
                       .beard = art::Beard::bristles,
                       .head = art::Head::headband,
                       .cloth = azurite,
                       .accent = cinnabar,
                       .tan = 2}},
            skin);
    return person.finish();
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

// Figures that stand for anybody: a man, a giant, two scholars, and two women.
constexpr std::pair<const char*, const char*> standIns[] = {
    {"gm1002", "g1373"}, {"gm1006", "g1030"}, {"gm1060", "g1374"}, {"gm1061", "g1340"}};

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
