// What is seen of a skill: its name over his head, the trail of his weapon, what gathers round him, and what strikes.
#include "content/art/Brush.h"
#include "content/art/Lettering.h"
#include "content/effect/Effect.h"
#include "content/features/skills.h"
#include "content/model/Motions.h"

namespace content {

namespace {

using namespace effect;
using enum Sprite;
using rt::Value;

// clang-format off

// --- By skill: its colour, what is seen on each target, and what on their whole line

struct Show
{
    std::string_view skill;
    std::uint32_t color;
    std::string_view onTarget = {}, onLine = {};
};
constexpr Show shows[] = {
    {"sk11000", vermilion, "hitPierce"},   {"sk11002", sky, "hitCut"},          {"sk11003", earth, "earthStrike"},
    {"sk11005", sky, "hitPierce"},         {"sk11008", ember, "hitBlood"},      {"sk11010", gold},
    {"sk11012", gold, "hitPierce"},        {"sk11015", sky, "hitPierce"},       {"sk11019", vermilion, "hitCrush"},
    {"sk11020", vermilion},                {"sk11022", earth},                  {"sk11025", fire, "fireStrike"},
    {"sk11030", water, "hitDragon"},       {"sk11034", gold, "hit", "lineArrows"}, {"sk11035", vermilion, "hitCut"},
    {"sk11040", sky},                      {"sk11058", plum, "hitCut"},         {"sk11063", ember, "hit"},
    {"sk12003", fire, "fireStrike"},       {"sk12005", earth, "earthStrike"},   {"sk12008", water, "hitSplash", "lineFlood"},
    {"sk12010", plum, "hitSpell"},         {"sk12012", water, "hitSpell"},      {"sk12015", gold, "hitInsight"},
    {"sk12018", rose, "heal"},             {"sk12019", jade, "heal"},           {"sk12020", plum, "lightningStrike"},
    {"sk12025", jade},                     {"sk12033", jade, "heal"},           {"sk13001", sky, "hitPierce"},
    {"sk13002", ember, "hitCut"},          {"sk13003", gold, "hitCut"},
    {"sk14001", rose, "hitPierce"},        {"sk14002", water, "hitSpell"},      {"sk14003", rose, "hitCut"},
    {"sk14004", jade},                     {"sk14005", rose, "hitCrush"},       {"sk14006", plum, "hitSpell"},
    {"sk10002", ink, "hitSpell"},          {"sk19001", earth, "hitStones"},
};

// --- By motion, and for the plain attack by weapon

struct Trail
{
    std::string_view action, weapon, effect;
};
constexpr Trail trails[] = {
    {"atk", "dao", "slash"},         {"atk", "qiang", "trailThrust"}, {"atk", "jian", "trailFlick"},
    {"atk", "ji", "trailSweep"},     {"atk", "shan", "trailGust"},    {"ats", "any", "trailGust"},
    {"leap", "any", "trailCleave"},  {"whirl", "any", "trailWhirl"},  {"lunge", "any", "trailLunge"},
};

std::vector<Effect> trailEffects()
{
    const Effect thrust{"trailThrust",
        {{stream, spark, {sky}, {.count = 2, .size = 240, .reach = 110, .height = 118, .ahead = 110, .life = 0.26}},
         {stream, spark, {sky}, {.count = 6, .size = 70, .radius = 45, .reach = 150, .height = 118, .ahead = 70, .life = 0.3}}}};
    const Effect sweep{"trailSweep",
        {{ring, circle, {ink}, {.size = 400, .grows = {0.8, 1}, .height = 102, .ahead = 20, .life = 0.3, .turns = -1.6, .alpha = 0.6}},
         {ring, circle, {gold}, {.size = 380, .grows = {0.8, 1}, .height = 110, .ahead = 20, .life = 0.3, .turns = -2}}}};
    return {thrust, sweep,
            thrust.named("trailLunge").inColors({vermilion}).times(1.35)
                .with({rising, cloud, {sand}, {.count = 4, .size = 70, .grows = {0.5, 1}, .radius = 40, .reach = 40, .height = 20, .ahead = -60, .life = 0.5}}),
            sweep.named("trailWhirl").inColors({sky})
                .with({ring, circle, {sky}, {.count = 2, .size = 760, .grows = {0.35, 1}, .height = 80, .during = 0.12, .life = 0.4, .turns = -1.5, .alpha = 0.8}}),
            common("slash").named("trailFlick").inColors({jade}).times(0.8),
            common("slash").named("trailCleave").inColors({vermilion}).times(1.4),
            {"trailGust", {{stream, cloud, {sky}, {.count = 3, .size = 70, .grows = {0.4, 1}, .radius = 24, .reach = 130, .height = 140, .ahead = 70, .life = 0.4}}}}};
}

std::vector<Effect> hitEffects()
{
    const Effect hit = common("hit");
    const auto cut = [](std::uint32_t color, double tilt, double from) {
        return effect::Layer{sign, blade, {color}, {.size = 260, .grows = {0.7, 1}, .height = 120, .from = from, .life = 0.3, .tilt = tilt}};
    };
    return {
        hit.named("hitCut").with(cut(sky, 35, 0)).with(cut(vermilion, -125, 0.07)),
        hit.named("hitPierce").with({stream, spark, {gold}, {.count = 7, .size = 120, .radius = 36, .reach = -210, .height = 125, .life = 0.34}})
            .with({sign, circle, {vermilion}, {.size = 210, .grows = {0.3, 1}, .height = 125, .life = 0.3}}),
        hit.named("hitBlood").inColors({ember}).with(cut(ember, 60, 0))
            .with({stream, drop, {ember}, {.count = 12, .size = 34, .radius = 50, .reach = 190, .height = 125, .from = 0.15, .during = 0.25, .life = 0.5}}),
        hit.named("hitCrush").times(1.6).with({ring, crack, {ink}, {.size = 420, .grows = {0.5, 1}, .life = 0.9}})
            .with({ring, circle, {vermilion}, {.count = 2, .size = 480, .grows = {0.2, 1}, .during = 0.15, .life = 0.45}})
            .with({fountain, rock, {earth}, {.count = 12, .size = 28, .radius = 70, .reach = 220, .life = 0.7}}),
        hit.named("hitDragon").inColors({water})
            .with({orbit, wisp, {sky, water}, {.count = 16, .size = 90, .grows = {1, 0.4}, .radius = 85, .reach = 260, .height = 20, .during = 0.3, .life = 0.5, .turns = 2}}),
        {"hitSpell", {{sign, blot, {ink}, {.size = 190, .grows = {0.4, 1}, .height = 125, .life = 0.4, .alpha = 0.8}},
                      {sign, seal, {plum}, {.size = 190, .grows = {0.4, 1}, .height = 125, .life = 0.45, .turns = 0.6}},
                      {burst, glint, {plum, sky}, {.count = 7, .size = 52, .grows = {1, 0.3}, .radius = 30, .reach = 110, .height = 125, .life = 0.45}}}},
        {"hitInsight", {{sign, rays, {gold}, {.size = 300, .grows = {0.5, 1}, .height = 130, .life = 0.35}},
                        {sign, seal, {gold}, {.size = 250, .grows = {1, 0.4}, .height = 130, .life = 0.45, .turns = -0.8}},
                        {burst, flake, {gold}, {.count = 18, .size = 20, .radius = 40, .reach = 170, .height = 130, .life = 0.6}}}},
        {"hitSplash", {{pillar, wave, {water}, {.size = 230, .grows = {0.3, 1}, .life = 0.7}},
                       {fountain, drop, {sky, water}, {.count = 14, .size = 34, .radius = 50, .reach = 240, .height = 40, .during = 0.2, .life = 0.7}}}},
        common("dust").named("hitStones")
            .with({falling, rock, {earth}, {.count = 5, .size = 70, .radius = 60, .reach = 380, .height = 30, .during = 0.15, .life = 0.25}}),
        {"lineFlood", {{ring, circle, {water}, {.count = 3, .size = 1000, .grows = {0.3, 1}, .during = 0.5, .life = 0.7, .alpha = 0.8}},
                       {pillar, wave, {water}, {.count = 7, .size = 290, .grows = {0.25, 1}, .radius = 340, .during = 0.4, .life = 0.75}},
                       {fountain, drop, {sky, water}, {.count = 30, .size = 40, .radius = 380, .reach = 300, .during = 0.5, .life = 0.8}}}},
        {"lineArrows", {{falling, spark, {soot}, {.count = 90, .size = 36, .stretch = 4, .radius = 400, .reach = 700, .during = 0.5, .life = 0.25}},
                        {rising, cloud, {sand}, {.count = 9, .size = 90, .grows = {0.4, 1}, .radius = 360, .reach = 40, .height = 25, .from = 0.2, .during = 0.4, .life = 0.5}}}},
    };
}

// What lasts is small, since four of them may stand side by side.
std::vector<Effect> bufferEffects()
{
    constexpr Playing lasting{.loops = true};
    return {
        {"buffAnger", {{rising, cloud, {vermilion}, {.count = 3, .size = 46, .grows = {0.4, 1}, .radius = 26, .reach = 60, .height = 195, .life = 0.8}}}, lasting},
        {"buffBroken", {{ring, crack, {ember}, {.size = 170, .life = 0}},
                        {falling, flake, {soot}, {.count = 5, .size = 22, .radius = 40, .reach = 130, .life = 0.9}}}, lasting},
        {"buffSlow", {{orbit, rock, {earth}, {.count = 5, .size = 26, .radius = 62, .height = 26, .life = 0, .turns = 0.2}}}, lasting},
        {"buffDrum", {{ring, circle, {vermilion}, {.count = 2, .size = 170, .grows = {0.5, 1}, .life = 0.9}},
                      {rising, chevron, {vermilion}, {.count = 3, .size = 30, .radius = 55, .reach = 130, .height = 40, .life = 1.1}}}, lasting},
        {"buffWall", {{orbit, talisman, {earth}, {.count = 4, .size = 58, .radius = 70, .height = 85, .life = 0, .turns = 0.18}}}, lasting},
        {"buffGuard", {{ring, seal, {gold}, {.size = 210, .life = 0, .turns = 0.1}},
                       {sign, circle, {gold}, {.size = 230, .grows = {0.96, 1.02}, .height = 108, .life = 0, .turns = 0.2, .alpha = 0.7}}}, lasting},
        {"buffWind", {{orbit, cloud, {sky}, {.count = 4, .size = 46, .radius = 62, .reach = 90, .height = 20, .life = 1.1, .turns = 1}}}, lasting},
        {"buffSpring", {{orbit, leaf, {jade}, {.count = 6, .size = 28, .radius = 58, .reach = 160, .height = 20, .life = 1.8, .turns = 0.4}}}, lasting},
    };
}

// What shows that a general has come to the last two periods of his growth. By his kind.
constexpr int firstRipePeriod = 2, ripePeriods = 2;
Effect ripeness(int period, int roleType)
{
    const int count = 7 + 5 * (period - firstRipePeriod);
    return {rt::textOf("period", period, "_", roleType),
            {{rising, glint, {roleType ? water : fire}, {.count = count, .size = 32, .radius = 55, .reach = 170, .life = 2}}},
            {.loops = true}};
}

Effect casting(std::uint32_t color)
{
    return {rt::textOf("cast", rt::toHex(color)),
            {{ring, seal, {color}, {.size = 250, .grows = {0.4, 1}, .life = 0.75, .turns = 0.4}},
             {rising, spark, {color}, {.count = 9, .size = 80, .grows = {1, 0.4}, .radius = 80, .reach = 190, .height = 30, .during = 0.3, .life = 0.4}}}};
}

// clang-format on

std::vector<Effect> effects()
{
    std::vector<Effect> all;
    for (const auto group : {&trailEffects, &hitEffects, &bufferEffects})
        std::ranges::move(group(), std::back_inserter(all));
    for (int period = firstRipePeriod; period < firstRipePeriod + ripePeriods; ++period)
        for (const int roleType : {0, 1})
            all.push_back(ripeness(period, roleType));
    for (const Show& show : shows)
        if (Effect made = casting(show.color); !std::ranges::count(all, made.name, &Effect::name))
            all.push_back(std::move(made));
    return all;
}

// --- Which of them plays when

int blowOf(std::string_view action) { return std::ranges::find(model::timings(), action, &model::Timing::name)->blow; }

Value particleRows()
{
    enum When
    {
        withTheMotion,
        onTheTarget,
        onTheirLine
    };
    constexpr int lead = 2, saddleHeight = 70; // frames before the blow
    const Value all = rt::record();
    const auto add = [&](const std::string& key, std::string_view weapon, const Value& entry) {
        all.ensure(key).set(rt::textOf(weapon, "_any_any_any"), entry);
    };
    for (const auto& [action, weapon, effect] : trails) {
        const Value entry = rt::record({{"name", effect}, {"type", withTheMotion}, {"delay", blowOf(action) - lead}});
        const Value higher = rt::deepCopy(entry);
        higher.set("offsetY", saddleHeight);
        add(std::string(action), weapon, entry);
        add(rt::textOf(action, model::mounted), weapon, higher);
    }
    for (const Show& show : shows) {
        std::vector<Value> entries;
        if (skillNamed(show.skill).isNamed())
            entries.push_back(rt::record({{"name", casting(show.color).name}, {"type", 3}}));
        if (!show.onTarget.empty()) entries.push_back(rt::record({{"name", show.onTarget}, {"type", onTheTarget}}));
        if (!show.onLine.empty())
            entries.push_back(rt::record({{"name", show.onLine},
                                          {"type", onTheirLine},
                                          {"team", 1},
                                          {"delay", blowOf(clipOf(skillNamed(show.skill).motion)) - lead}}));
        for (std::size_t i = 0; i < entries.size(); ++i)
            add(i ? rt::textOf(show.skill, i - 1) : std::string(show.skill), "any", entries[i]);
    }
    return all;
}

Value periodRows()
{
    const Value all = rt::record();
    for (int period = firstRipePeriod; period < firstRipePeriod + ripePeriods; ++period)
        for (const int roleType : {0, 1})
            all.ensure(rt::textOf("per", period))
                .set(rt::textOf("type", roleType),
                     rt::array({rt::record({{"name", ripeness(period, roleType).name}, {"contain", "pointer"}})}));
    return rt::record({{"period", all}});
}

// --- Names

std::vector<Picture> pictures()
{
    constexpr int letter = 46, margin = 46, height = 76;
    std::vector<Picture> all;
    for (const Show& show : shows) {
        const Skill& skill = skillNamed(show.skill);
        if (!skill.isNamed()) continue;
        const int width = letter * int(skill.name.size() / 3) + 2 * margin;
        const auto draw = [=, name = skill.name](art::Canvas& canvas) {
            const art::Line line = art::curve({{6, 42}, {width / 2.0, 36}, {width - 6.0, 38}});
            art::stroke(canvas, line, {.width = 68, .color = art::palette::ink, .dry = 0.3, .swell = 0.3, .tip = 0.55});
            art::stroke(canvas, line,
                        {.width = 56,
                         .color = art::mix(art::rgb(show.color), art::palette::ink, 0.3),
                         .dry = 0.25,
                         .swell = 0.3,
                         .tip = 0.5});
            art::write(canvas, name, {width / 2.0 + 1.5, 40}, {.size = letter, .bold = true, .rough = 0.4});
            art::write(canvas, name, {width / 2.0, 38},
                       {.size = letter, .color = art::rgb(0xFFF6DC), .bold = true, .rough = 0.4});
        };
        all.push_back({rt::textOf("textures/skills/", skill.id, ".atf"), width, height, draw});
    }
    return all;
}

} // namespace

extern const Feature skillShows;
const Feature skillShows{.name = "skillShows",
                         .tables = {{"playParticle", &particleRows}, {"fight", &periodRows}},
                         .pictures = &pictures,
                         .effects = &effects};

} // namespace content
