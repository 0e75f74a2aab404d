// The scenes of the great skills: the camera sweeps round the general, his power gathers, and the name is brushed
// across the stage. sections/fightshowA/animation/TrackItems.h describes the tracks.
#include "content/art/Brush.h"
#include "content/art/Ink.h"
#include "content/art/Symbols.h"
#include "content/features/skills.h"
#include "content/make/Roles.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using rt::Value;
using std::numbers::pi;

constexpr int frames = 30, nameFrame = 10, box = 1280;

struct Power // by element
{
    Color color;
    const char* burst;
};
constexpr Power powers[] = {{palette::vermilion, "dust"},
                            {rgb(0xD9532B), "fireStrike"},
                            {rgb(0x2F7DBF), "waterStrike"},
                            {rgb(0x8757C9), "lightningStrike"},
                            {rgb(0x9C7136), "earthStrike"}};

std::vector<const Skill*> greatSkills()
{
    std::vector<const Skill*> all;
    for (const auto& skill : allSkills())
        if (skill.more.scene) all.push_back(&skill);
    return all;
}

// --- The tracks

Value key(int frame, double x, double y, double z)
{
    return rt::record({{"frame", frame}, {"x", x}, {"y", y}, {"z", z}});
}

// From low at his side, quickly at first, to before his face, or aside of it, where no horse's head hides it.
Value sweep(double size, double end)
{
    const Value keys = rt::array();
    for (int frame = 0; frame <= frames; frame += 2) {
        const double share = double(frame) / frames, eased = 0.85 * (1 - std::pow(1 - share, 4)) + 0.15 * share;
        const double turn = std::lerp(-0.55, end, eased) * pi, away = size * std::lerp(660, 500, eased);
        keys.push(key(frame, std::round(away * std::sin(turn)), std::round(size * std::lerp(30, 150, eased)),
                      std::round(-away * std::cos(turn))));
    }
    return keys;
}

Value actor(const Skill& skill, double x, double z)
{
    const Value first = key(0, x, 0, z);
    first.set("action", skill.id);
    first.set("angle", 90);
    if (skill.isBow()) first.set("bow", 1);
    return rt::array({first});
}

Value sceneOf(const Skill& skill, bool isMounted)
{
    const double size = isMounted ? 1.25 : 1;
    const auto effect = [](int frame, const char* name, double scale, double height, double behind) {
        return rt::record(
            {{"frame", frame}, {"name", name}, {"scale", scale}, {"offsetY", height}, {"offsetZ", behind}});
    };
    const double aside = skill.more.partner ? 55 * size : 0;
    return rt::record(
        {{"totalFrame", frames},
         {"cameraPos", sweep(size * (skill.more.partner ? 1.12 : 1), isMounted ? -0.12 : 0.2)},
         {"cameraLook", rt::array({key(0, 0, 115 * size, 0), key(frames, 0, 92 * size, 0)})},
         {"role", actor(skill, -aside, 0)},
         {"extRole", skill.more.partner ? actor(skill, 1.6 * aside, 110) : rt::array()},
         {"particle", rt::array({effect(0, "qmlz233", 15 * size, 110 * size, 0),
                                 effect(nameFrame, powers[skill.more.element].burst, size, 0, 130)})},
         {"ani", rt::array({rt::record({{"frame", 2}, {"name", "skillScene_rays"}, {"x", 0.5}, {"y", 0.42}})})},
         {"sound", rt::array({rt::record({{"frame", 0}, {"name", "sou_gather"}})})}});
}

Files files()
{
    const Value all = rt::record();
    for (const auto* skill : greatSkills()) {
        all.set(skill->id, rt::record({{"b1000", sceneOf(*skill, false)}}));
        all.set(rt::textOf(skill->id, "_fightHorse"), rt::record({{"b1000", sceneOf(*skill, true)}}));
    }
    return {{"fight/config/actionAnimationCfg", dataFile(all)}};
}

// --- The name

void swath(Canvas& canvas, Color color)
{
    const Line along = curve({{20, 128}, {300, 104}, {620, 112}, {880, 96}});
    stroke(canvas, along, {.width = 190, .dry = 0.35, .swell = 0.3, .tip = 0.5, .shake = 1.5});
    stroke(canvas, along, {.width = 150, .color = color, .dry = 0.45, .swell = 0.3, .tip = 0.5, .shake = 1.5});
}

void name(Canvas& canvas, const Skill* skill)
{
    outlined(canvas, skill->name, canvas.box().middle(), {146, rgb(0xFFFBEA), rgb(0xF0C660), palette::ink, 9});
}

void rays(Canvas& canvas)
{
    canvas.shade(canvas.box(), [](double x, double y) {
        const double away = std::hypot(x - 200, y - 200) / 200, turn = std::atan2(y - 200, x - 200);
        const double ray = std::clamp(0.5 + std::sin(turn * 14) + 0.5 * std::sin(turn * 37), 0.0, 1.0);
        return palette::lightGold.faded(std::max(1 - away, 0.0) * (0.2 + 0.55 * ray));
    });
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"skillScene_light", 400, 400, &rays}};
    for (int element = 0; const auto& power : powers)
        all.push_back({rt::textOf("skillScene_swath", element++), 900, 220, with(&swath, power.color)});
    for (const auto* skill : greatSkills())
        all.push_back(
            {rt::textOf("skillScene_", skill->id), int(skill->name.size()) / 3 * 150 + 30, 180, with(&name, skill)});
    return all;
}

std::vector<Clip> clips()
{
    constexpr double middle = box / 2.0, low = 1030, in = nameFrame, out = frames - 5;
    std::vector<Clip> all{
        {.name = "skillScene_rays",
         .width = 1000,
         .height = 1000,
         .frames = frames,
         .layers = {{"",
                     "skillScene_light",
                     {{0, 500, 500, 1, 1, 0, 0}, {in, 500, 500, 2.6, 2.6, 0.2}, {frames, 500, 500, 3, 3, 0.6, 0.7}}}}}};
    for (const auto* skill : greatSkills())
        all.push_back({.name = std::string(skill->id),
                       .width = box,
                       .height = box,
                       .frames = frames,
                       .layers = {{"",
                                   rt::textOf("skillScene_swath", int(skill->more.element)),
                                   {{0, middle - 450, low, 0.05, 1, 0, 0},
                                    {in - 8, middle - 430, low, 0.05, 1, 0, 0},
                                    {in - 7, middle - 380, low, 0.16},
                                    {in - 2, middle, low},
                                    {out, middle + 14, low},
                                    {frames, middle + 120, low, 1, 1, 0, 0}}},
                                  {"",
                                   rt::textOf("skillScene_", skill->id),
                                   {{0, middle, low, 2, 2, 0, 0},
                                    {in - 4, middle, low, 2, 2, 0, 0},
                                    {in, middle, low, 0.96, 0.96},
                                    {in + 3, middle, low},
                                    {out, middle, low, 1.04, 1.04},
                                    {frames, middle, low, 1.2, 1.2, 0, 0}}}}});
    return all;
}

} // namespace

extern const Feature skillScenes;
const Feature skillScenes{.name = "skillScenes", .pictures = &pictures, .clips = &clips, .files = &files};

} // namespace content
