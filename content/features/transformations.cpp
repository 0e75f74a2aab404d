// Berserk and demon transformations: who can go through them and what it takes; their halls in cinnabar fire and plum
// smoke, the film of the result, and what the transformed wear in a fight.
#include "basic/usrdtsystem/rules/Transformations.h"
#include "content/art/Airs.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Places.h"
#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/features/skills.h"
#include "content/make/Atlas.h"
#include "content/make/Packages.h"
#include "content/make/Roles.h"
#include "content/make/Sounds.h"
#include "content/make/Stirs.h"
#include "content/make/With.h"
#include "content/model/Folk.h"
#include "content/sound/Instruments.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
namespace rules = game::rules;

struct Subject
{
    std::string_view general, skill;
};
struct Kind
{
    std::string prefix;
    const char *word, *letter; // "letter" ends the names of its digits
    const char *host, *hall;
    Color color, glow;
    std::array<Subject, 6> subjects;
};
const Kind kinds[] = {
    {"mohua",
     "魔",
     "m",
     "g1300",
     "mohuage",
     palette::plum,
     rgb(0xC890FF),
     {{{"g1300", "sk15011"},
       {"g1340", "sk15012"},
       {"g1080", "sk15013"},
       {"g1106", "sk15011"},
       {"g1101", "sk15012"},
       {"g1030", "sk15013"}}}},
    {"kuanghua",
     "狂",
     "k",
     "g1381",
     "kuanghuage",
     palette::cinnabar,
     rgb(0xFF9A3C),
     {{{"g1381", "sk15001"},
       {"g1055", "sk15002"},
       {"g1100", "sk15003"},
       {"g1107", "sk15001"},
       {"g1031", "sk15002"},
       {"g1013", "sk15003"}}}},
};
constexpr const char* digits[rules::transformationLevels] = {"壹", "贰", "叁"};
constexpr int offerPrice = 20, rollPrice = 50, leastGain = 15, mostGain = 45; // gold, and points of each attribute

std::string textureOf(const Subject& subject) { return rt::textOf("km_", subject.general); }
// --- Tables

// Weapons of his own kind: better ones for the last level.
Value weaponsFor(const Subject& subject, int quality)
{
    const EquipmentKind kind{0, generalNamed(subject.general).weaponTypes().front(), "", ""};
    return rt::array({equipmentId(kind, quality), olderWeaponId(kind, quality)});
}

Value settings()
{
    const Value own = rt::record({{"secondsPerLevel", 2 * 3600},
                                  {"refreshCostYB", offerPrice},
                                  {"statusCostYB", rollPrice},
                                  {"leastGain", leastGain},
                                  {"mostGain", mostGain}});
    const Value events = rt::record({{"khmhge", own}});
    for (int first = 1; const char* level : {"kmLevelOne", "kmLevelTwo", "kmLevelThree"}) { // in turn
        own.set(level, rt::array());
        for (int day = first++; day <= 31; day += rules::transformationLevels)
            own[level].push(day);
    }
    for (const Kind& kind : kinds) {
        events.ensure("kuanghuamohua").set(kind.host, kind.hall);
        events.set(kind.hall,
                   rt::record({{"backUrl", rt::textOf("res/textures/atvBack/", kind.hall, ".atf")}, {"isLeft", 1}}));
        for (const Subject& subject : kind.subjects) {
            own.ensure(kind.prefix + "Equip").set(subject.general, weaponsFor(subject, 2));
            own.ensure(kind.prefix + "Equip3").set(subject.general, weaponsFor(subject, 3));
            own.ensure(kind.prefix + "Skill").set(subject.general, subject.skill);
            own.ensure("roleTexture").set(subject.general, textureOf(subject));
        }
    }
    return rt::record({{"atvList", events}});
}

Value costs()
{
    const Value all = rt::record();
    for (const Kind& kind : kinds)
        for (int level = 1; level <= rules::transformationLevels; ++level)
            all.set(rt::textOf(kind.prefix, "_cost", level),
                    package({money(20'000 * level), item("prop1000", 50 * level)}));
    return all;
}

Value texts()
{
    const Value all =
        rt::record({{"khmhC_kmShuaxinCostYB", rt::textOf("花费¤", offerPrice, "，另请三位武将？")},
                    {"khmhC_kmShuaxinStatusCostYB", rt::textOf("花费¤", rollPrice, "，重定四项增益？新的未必更高。")}});
    for (const Kind& kind : kinds) {
        for (const Subject& subject : kind.subjects) {
            const General& general = generalNamed(subject.general);
            all.set(rt::textOf("kuangmostate_", general.id),
                    rt::textOf(general.xing, general.ming, "每", kind.word, "化一重，四项属性及其上限各增", leastGain,
                               "至", mostGain, "，上阵时形貌大变，并得【", skillNamed(subject.skill).name, "】：",
                               skillNamed(subject.skill).flavour));
        }
    }
    return all;
}

// --- Pictures

void hall(Canvas& canvas, const Kind* kind)
{
    const Light light{.mist = darker(kind->color, 0.25),
                      .high = rgb(0x1C1218),
                      .middle = darker(kind->color, 0.7),
                      .low = darker(kind->color, 0.5)};
    veil(canvas, canvas.box(), darker(kind->color, 0.8), kind->color);
    halo(canvas, {660, 300}, 330, kind->glow.faded(0.9));
    range(canvas, {.room = {-60, 210, 1080, 400}, .haze = 0.3}, light);
    tower(canvas, {.foot = {680, 615}, .width = 330, .storeys = 3, .tiles = darker(kind->color, 0.65)});
    veil(canvas, {0, 440, 960, 166}, kind->glow.faded(0), kind->color.faded(0.75));
}

void tongue(Canvas& canvas, const Kind* kind) // of fire, or a curl of smoke
{
    if (kind != &kinds[rules::TMOHUA])
        return Ink::fit(canvas, canvas.box().inset(6), 1.2, [=](Ink& ink) { flame(ink, {}, rgb(0xF0582A)); });
    gleam(canvas, kind->color.faded(0.95));
    canvas.use(kind->glow);
    cairo_set_line_width(canvas, 3);
    cloudPath(canvas, canvas.box().middle(), canvas.width() * 0.66);
    cairo_stroke(canvas);
}

void ring(Canvas& canvas)
{
    useGold(canvas, canvas.box());
    for (const auto& [radius, line] : {std::pair{146.0, 4.0}, {112.0, 2.0}}) {
        cairo_set_line_width(canvas, line);
        cairo_new_sub_path(canvas);
        cairo_arc(canvas, 150, 150, radius, 0, 2 * std::numbers::pi);
        cairo_stroke(canvas);
    }
    for (int i = 0; i < 12; ++i) {
        const Saved saved(canvas);
        cairo_translate(canvas, 150, 150);
        cairo_rotate(canvas, i * std::numbers::pi / 6);
        cloudPath(canvas, {0, -129}, 44);
        cairo_stroke(canvas);
    }
}

void arrow(Canvas& canvas) // from below on the left, up and to the right
{
    Ink::draw(canvas, 2,
              [](Ink& ink) { ink.metal("10,104! 14,58 56,26! 54,6! 86,32! 58,62! 57,44! 32,64 26,104!", brass); });
}

void board(Canvas& canvas)
{
    veil(canvas, canvas.box().inset(3), rgb(0x2E201A, 0.96), rgb(0x1E1411, 0.96));
    goldFrame(canvas, canvas.box().inset(3));
}

void skillSeal(Canvas& canvas, const Kind* kind, const Skill* skill)
{
    seal(canvas, canvas.box().inset(6), skill->name,
         {.round = true, .wear = 0.15, .color = kind->color, .ground = palette::paper});
}

void waist(Canvas& canvas) // hides where the half body ends
{
    canvas.shade(canvas.box(), [&](double, double y) { return rgb(0x0C0708, smooth(0, 70, y) * smooth(200, 130, y)); });
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"km_ring", 300, 300, &ring},
                             {"km_jiantou", 90, 110, &arrow},
                             {"km_waist", 32, 200, &waist},
                             {"km_board", 120, 120, &board, {.grid = {36, 36, 48, 48}}}};
    for (const Kind& kind : kinds) {
        all.push_back(
            {rt::textOf("textures/atvBack/", kind.hall, ".atf"), 960, 606, with(&hall, &kind), {.painting = true}});
        all.push_back({"km_glow_" + kind.prefix, 200, 200, with(&gleam, kind.glow)});
        all.push_back({"km_tongue_" + kind.prefix, 120, 120, with(&tongue, &kind)});
        all.push_back({"km_word_" + kind.prefix, 640, 170, [&kind](Canvas& canvas) {
                           gildedLetters(canvas, rt::textOf(kind.word, "化"), {135, 85}, {.size = 120, .bold = true});
                           gildedLetters(canvas, "重", {560, 85}, {.size = 120, .bold = true});
                       }});
        for (int level = 1; const char* digit : digits)
            all.push_back({rt::textOf("shuzi_", kind.letter, level++), 200, 200, [&kind, digit](Canvas& canvas) {
                               seal(canvas, canvas.box().inset(6), digit,
                                    {.wear = 0.2, .color = kind.color, .ground = palette::paper});
                           }});
        for (const Subject& subject : std::span(kind.subjects).first(3)) // the others have the same skills
            all.push_back({rt::textOf("textures/skIcon/", subject.skill, ".atf"), 160, 160,
                           with(&skillSeal, &kind, &skillNamed(subject.skill))});
    }
    return all;
}

// --- Clips

// Tongues that rise from a ring around a place.
void addBlaze(std::vector<Layer>& layers, const Kind& kind, Spot middle, double reach, double size)
{
    constexpr int tongues = 14;
    layers.push_back(pulsing("km_glow_" + kind.prefix, middle, reach / 60, 6));
    for (int i = 0; i < tongues; ++i) {
        const Spot from{middle.x + reach * wave(double(i) / tongues),
                        middle.y + reach * (0.15 + 0.85 * wave(double(i) / tongues + 0.25))};
        layers.push_back(drifting("km_tongue_" + kind.prefix, from, {from.x, from.y - 0.5 * reach}, size, i * 0.38, 4));
    }
}

// The drums strike, his shadow outgrows him, and the level comes down like a seal.
Clip film(const Kind& kind)
{
    constexpr int anHour = 30 * 3600;
    Clip clip{.name = "km_" + kind.prefix, .width = 800, .height = 1200, .loop = anHour};
    clip.layers = {
        {"", "km_glow_" + kind.prefix, {{0, 400, 430, 1, 1, 0, 0}, {10, 400, 430, 5.6, 5.6}, {20, 400, 430, 5.2, 5.2}}},
        {"",
         "km_ring",
         {{0, 400, 420, 1, 1, 0, 0}, {12, 400, 420, 2.5, 2.5, 0.5, 0.7}, {anHour, 400, 420, 2.5, 2.5, 500, 0.7}}}};
    clip.layers.push_back(
        {"yingzi", "", {{8, 400, 500, 1, 1, 0, 0}, {22, 415, 455, 1.13, 1.13, 0, 0.85}}, {}, 640, 720});
    for (int i = 0; i < 9; ++i) {
        const double across = 400 + 330 * wave(0.75 + i / 16.0), down = 450 - 330 * wave(i / 16.0);
        clip.layers.push_back({"",
                               "km_tongue_" + kind.prefix,
                               {{4.0 + i, 400, 450, 0.4, 0.4, 0, 0}, {14.0 + i, across, down, 1.3, 1.3}}});
    }
    clip.layers.push_back({"renwu", "", {{0, 400, 540, 1, 1, 0, 0}, {10, 400, 500}}, {}, 640, 720});
    clip.layers.push_back({"", "km_waist", {{0, 400, 860, 90, 1.3}}});
    clip.layers.push_back({"", "km_word_" + kind.prefix, {{12, 400, 920, 1, 1, 0, 0}, {20, 400, 900}}});
    clip.layers.push_back(
        {"shuzi",
         "",
         {{22, 460, 900, 2.6, 2.6, 0, 0}, {30, 460, 900, 0.92, 0.92, -0.08}, {33, 460, 900, 0.96, 0.96, -0.08}},
         {},
         200,
         200});
    return clip;
}

std::vector<Clip> clips()
{
    std::vector<Clip> all{stirring("km_longwen", 300, 300, {turning("km_ring", {150, 150}, 1 / 6.0)})};
    for (const Kind& kind : kinds) {
        std::vector<Layer> layers;
        addBlaze(layers, kind, {200, 200}, 115, 0.8);
        all.push_back(stirring("km_" + kind.prefix + "zhong", 400, 400, layers));
        all.push_back(film(kind));
    }
    return all;
}

std::vector<Sound> sounds()
{
    using namespace sound;
    static constexpr Strokes all[] = {
        {"sou_kmBegin", {{{&drum, 70, 0.7, 0, 0.9}, {&drum, 58, 1.1, 0.28, 1}}}, sound::Kind::ceremony},
        {"sou_kmDrums",
         {{{&drum, 74, 0.5, 0, 0.7},
           {&drum, 74, 0.5, 0.33, 0.7},
           {&drum, 82, 0.4, 0.62, 0.7},
           {&drum, 82, 0.4, 0.8, 0.8},
           {&drum, 55, 1.5, 1, 1}}},
         sound::Kind::ceremony}};
    return soundsOf(all);
}

// The same figure in other colours, so the texture fits his own model.
Files textures()
{
    std::vector<std::function<void(Files&)>> jobs;
    for (const Kind& kind : kinds) {
        for (const Subject& subject : kind.subjects) {
            jobs.push_back([&](Files& made) {
                const General& general = generalNamed(subject.general);
                Sitter changed = general.sitter();
                changed.looks.cloth = darker(kind.color, 0.45);
                changed.looks.accent = changed.looks.hair = kind.glow;
                made["fight/texture/" + textureOf(subject) + ".atf"] = {
                    encoded(*model::figureOf(modelOf(general), changed).texture, true)};
            });
        }
    }
    return inParallel(jobs);
}

} // namespace

extern const Feature transformations;
const Feature transformations{.name = "transformations",
                              .tables = {{"basicPub", &settings}, {"consumeCon", &costs}, {"language", &texts}},
                              .pictures = &pictures,
                              .clips = &clips,
                              .sounds = &sounds,
                              .files = &textures};

} // namespace content
