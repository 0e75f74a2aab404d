#include "content/model/Rebels.h"

#include "content/model/Coats.h"
#include "content/model/Heads.h"
#include "runtime/value/Convert.h"

namespace content::model {

namespace {

using art::rgb;
namespace dye = art::dye;
namespace palette = art::palette;

constexpr art::Color yellow = rgb(0xF0BE2A), skin = rgb(0xD9A273), leather = rgb(0x4A3226), straw = rgb(0xC79A52),
                     iron = rgb(0x4A4F58);
constexpr Loft closed{.sides = 10, .closedTop = true, .closedBottom = true};

Point palm(std::string_view bone) { return humanRig().bones()[std::size_t(humanRig()[bone])].at; }

// --- What tells them apart

void addQuiver(Person& person)
{
    person.wear({{{-22, 156, -16}, 7, 7}, {{-20, 98, 12}, 6, 6}}, plain("quiver", leather, palette::paper, 3),
                {"chest"}, closed);
    person.wear({{{-23, 186, -31}, 10, 10}, {{-22, 156, -16}, 4, 4}}, cloth("feathers", {palette::paper, 9}), {"chest"},
                closed);
}

void addShield(Person& person)
{
    const Point middle = palm("Bone_weapon_L") + Point(20, 8, -16);
    const auto disc = [&](double ahead, double radius) {
        return Ring{middle + Point(ahead, 0, 0), radius * 1.3, radius};
    };
    const Loft round{.sides = 12, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true};
    person.wear({disc(16, 8), disc(11, 26), disc(0, 44), disc(-4, 42)},
                plates("shield", {.color = straw, .lace = leather, .width = 16, .height = 9, .edge = leather}),
                {"Bone_weapon_L"}, round);
    person.wear({disc(26, 1), disc(20, 9), disc(13, 13)}, plain("boss", iron), {"Bone_weapon_L"}, round);
}

void addClub(Person& person)
{
    const Point hand = palm("Bone_weapon_R");
    person.wear({{turned(hand, {{50, 4}, {-34, 3.5}}, closed), plain("haft", leather)}}, {"Bone_weapon_R"});
    person.wear({{turned(hand, {{146, 8}, {136, 18}, {92, 15}, {48, 6}}, closed),
                  plates("club", {.color = iron, .lace = palette::paper, .width = 13, .height = 15, .edge = iron})}},
                {"Bone_weapon_R"});
    person.wearPair({{{0, 158, -24}, 6, 6}, {Person::alongArm(2), 19, 17}, {Person::alongArm(18), 19, 18}},
                    hair("pelt", leather), {"arm_R"}, {.sides = 8, .closedTop = true});
}

void addStaff(Person& person)
{
    const Point hand = palm("Bone_weapon_R");
    person.wear({{turned(hand, {{112, 2.6}, {-84, 2.2}}, closed), plain("staff", leather)}}, {"Bone_weapon_R"});
    person.wear({{turned(hand, {{146, 0.5}, {132, 9}, {122, 12}, {110, 4}}, closed),
                  cloth("flame", {rgb(0xE0521C), 6, yellow, 12})}},
                {"Bone_weapon_R"});
    person.addCape(yellow);
}

struct Dress
{
    const char* name;
    art::Color color;
    double thick, hem; // the second one: how far down his coat reaches
    bool isArmoured, hasSleeves, hasShirt;
    void (*addOwn)(Person&);
    art::Face face;
    art::Mood mood;
    art::Beard beard;
    art::Head head;
};
using art::Beard, art::Head, art::Mood;
constexpr Dress dresses[] = {{"swordsman", dye::hemp, 0.9, 70, false, false, true, nullptr, art::Face::lean, Mood::keen,
                              Beard::stubble, Head::turban},
                             {"spearman", dye::moss, 0.95, 52, false, true, true, nullptr, art::Face::oval,
                              Mood::fierce, Beard::moustache, Head::strawHat},
                             {"archer", dye::teal, 0.88, 62, false, true, true, &addQuiver, art::Face::pointed,
                              Mood::sly, Beard::goatee, Head::headband},
                             {"shield bearer", dye::brown, 1.15, 52, true, true, true, &addShield, art::Face::square,
                              Mood::fierce, Beard::full, Head::ironCap},
                             {"giant", dye::black, 1.45, 48, false, false, false, &addClub, art::Face::round,
                              Mood::fierce, Beard::bristles, Head::turban},
                             {"sorcerer", dye::violet, 1, 8, false, true, true, &addStaff, art::Face::lean, Mood::sly,
                              Beard::strands, Head::ridgedCap}};

// --- What all of them wear

void addBody(Person& person, const Dress& dress)
{
    const auto ring = [&](double y, double deep, double across) {
        return Ring{{0, y, 0}, deep * dress.thick, across * (1 + dress.thick) / 2, 2.2};
    };
    const auto stuff = [&](const char* name) { return cloth(name, {.color = dress.color, .folds = 6, .hem = yellow}); };
    const auto bare = [](const char* name) { return plain(name, skin); };
    person.addBoots(dress.thick, cloth("leggings", {palette::paper, 3}), leather);
    person.wearPair({{{0, 92, -10}, 11 * dress.thick, 10 * dress.thick},
                     {{1, 52, -11}, 10 * dress.thick, 9 * dress.thick},
                     {{0, 32, -11.4}, 8 * dress.thick, 8 * dress.thick}},
                    cloth("trousers", {art::mix(dress.color, palette::ink, 0.5), 4}), {"thigh_R", "shin_R"});
    person.wear({ring(104, 14, 18), ring((104 + dress.hem) / 2, 19, 24), ring(dress.hem, 22, 28)}, stuff("coat"),
                {"Bip001", "thigh_R", "thigh_L"});
    person.wear({ring(153, 7, 9), ring(146, 12, 21), ring(132, 15, 22), ring(116, 14.5, 19), ring(102, 14, 18)},
                dress.isArmoured ? plates("breast", {.color = dress.color, .lace = yellow, .width = 10, .height = 12})
                : dress.hasShirt ? stuff("breast")
                                 : bare("breast"),
                {"chest", "Bip001"});
    person.wear({ring(111, 15.5, 20), ring(99, 16, 21)}, cloth("sash", {yellow, 5}), {"Bip001"});
    person.addArms(dress.thick, dress.hasSleeves ? stuff("sleeve") : bare("sleeve"), plain("cuff", leather), skin);
}

Sculpture::Result thing(std::string name, const std::vector<Body>& bodies,
                        const std::vector<rt::scene::Skeleton::Joint>& joints = {})
{
    Sculpture sculpture(std::move(name), 2, 256);
    for (const auto& body : bodies)
        sculpture.add(body, joints.empty() ? Follow() : follow(0));
    return sculpture.finish(joints);
}

// Lying along x: for each ring its x, and half its height and width.
Body lying(const std::vector<Point>& rings, const Coat& coat, int sides)
{
    std::vector<Ring> along;
    for (const auto& ring : rings)
        along.push_back({{ring.x, 0, 0}, ring.y, ring.z});
    return {{loft(along, {.sides = sides, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true}), coat}};
}

} // namespace

Sculpture::Result modelOf(Rebel kind)
{
    const auto& dress = dresses[int(kind)];
    Person person(dress.name);
    addBody(person, dress);
    const int age = kind == Rebel::sorcerer ? 2 : 1;
    addHead(person,
            {.looks = {.face = dress.face,
                       .mood = dress.mood,
                       .beard = dress.beard,
                       .head = dress.head,
                       .cloth = yellow,
                       .accent = yellow,
                       .tan = 2},
             .age = age},
            skin, Detail::crowd);
    if (dress.addOwn) dress.addOwn(person);
    return person.finish();
}

Sculpture::Result flyingArrow(const std::vector<rt::scene::Skeleton::Joint>& oneJoint)
{
    return thing("arrow",
                 {lying({{40, 2, 2}, {-56, 2, 2}}, plain("shaft", straw), 4),
                  lying({{64, 0.4, 0.4}, {42, 6, 6}, {38, 2, 2}}, plain("point", iron), 4),
                  lying({{-30, 2, 2}, {-44, 8, 8}, {-60, 8, 8}}, plain("feathers", palette::vermilion), 4)},
                 oneJoint);
}

Sculpture::Result guideArrow()
{
    return thing("guide", {lying({{26, 0.5, 0.5}, {2, 4, 17}}, plain("head", palette::gold), 4),
                           lying({{3, 3, 7}, {-18, 3, 7}}, plain("stem", palette::gold), 4)});
}

Sculpture::Result steamedBuns()
{
    std::vector<Body> bodies{{{turned({0, 0, 0}, {{20, 44}, {0, 42}}, closed), plain("basket", straw, leather, 3)}}};
    for (const Point& foot : {Point(-18, 18, -11), Point(18, 18, -11), Point(0, 18, 19), Point(0, 38, 0)})
        bodies.push_back({{turned(foot, {{29, 1}, {25, 8}, {16, 18}, {7, 20}, {0, 17}}, closed),
                           cloth(rt::textOf("bun", bodies.size()), {dye::white, 9})}});
    return thing("buns", bodies);
}

Sculpture::Result wineJar()
{
    return thing(
        "jar", {{{turned({0, 0, 0}, {{66, 13}, {58, 26}, {42, 34}, {20, 30}, {0, 18}}, closed), plain("jar", leather)}},
                {{turned({0, 0, 0}, {{84, 6}, {79, 17}, {70, 14}, {62, 23}}, closed),
                  cloth("cover", {palette::vermilion, 8, palette::gold, 2})}}});
}

} // namespace content::model
