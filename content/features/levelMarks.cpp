// What blows in a level look and sound like: dry ink and a little vermilion, wood and drum.
#include "content/art/Brush.h"
#include "content/art/Noise.h"
#include "content/effect/Effect.h"
#include "content/make/With.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

// --- Pictures

void even(art::Canvas& canvas, const art::Color& color)
{
    canvas.use(color);
    cairo_paint(canvas);
}

// A thin wash that gathers at its edge. The shape: 2 is round, more comes nearer to a square.
void warning(art::Canvas& canvas, double shape)
{
    const art::Noise noise(canvas.dice);
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double sum = std::pow(std::abs(x / middle.x - 1), shape) + std::pow(std::abs(y / middle.y - 1), shape);
        const double away = std::pow(sum, 1 / shape) + 0.015 * noise.layers(x / 14, y / 14, 3);
        const double cover = 0.2 + 0.12 * art::smooth(0.4, 0.9, away) + 0.55 * art::smooth(0.89, 0.93, away);
        return art::palette::vermilion.faded(cover * art::smooth(0.985, 0.96, away) *
                                             (1 + 0.2 * noise.at(x / 3, y / 9)));
    });
}

void redEdge(art::Canvas& canvas)
{
    const art::Noise noise(canvas.dice);
    const auto middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::pow(std::pow(x / middle.x - 1, 4) + std::pow(y / middle.y - 1, 4), 0.25);
        return art::palette::vermilion.faded(0.85 *
                                             art::smooth(0.68, 1.15, away + 0.06 * noise.layers(x / 24, y / 24, 3)));
    });
}

std::vector<Picture> pictures()
{
    return {{"fight/atf/evenLight.atf", 4, 4, with(&even, art::rgb(0x808080))},
            {"world/effect/body/hit.atf", 4, 4, with(&even, art::rgb(0x6E685C))},
            {"world/effect/body/hit1.atf", 4, 4, with(&even, art::rgb(0x74483E))},
            {"fight/atf/rangeRound.atf", 256, 256, with(&warning, 2.0)},
            {"fight/atf/rangeLong.atf", 256, 256, with(&warning, 14.0)},
            {"fight/atf/lowLife.atf", 256, 256, &redEdge}};
}

// --- Effects

// clang-format off
std::vector<effect::Effect> effects()
{
    using namespace effect;
    using enum Sprite;
    const Effect shock{"levelRing",
        {{ring, crack, {ink}, {.size = 520, .grows = {0.6, 1}, .life = 0.9, .alpha = 0.7}},
         {ring, circle, {gold}, {.size = 820, .grows = {0.2, 1}, .life = 0.5}},
         {pillar, flame, {gold, fire}, {.count = 12, .size = 170, .grows = {0.3, 1}, .radius = 270, .life = 0.45}}}};
    return {
        {"levelStroke",
         {{arc, blade, {ink}, {.size = 230, .grows = {0.85, 1}, .reach = 20, .height = 110, .ahead = 60, .life = 0.22,
                               .turns = 0.5, .tilt = -40, .alpha = 0.75}}}},
        {"levelWhirl",
         {{ring, circle, {ink}, {.size = 470, .grows = {0.7, 1}, .height = 95, .life = 0.3, .turns = -1.5, .alpha = 0.75}}}},
        {"levelSplash",
         {{sign, blot, {vermilion}, {.size = 95, .grows = {0.5, 1}, .height = 25, .life = 0.24, .alpha = 0.9}},
          {burst, spark, {vermilion}, {.count = 6, .size = 40, .grows = {1, 0.3}, .radius = 15, .reach = 80, .height = 25,
                                       .life = 0.3}}}},
        shock,
        shock.named("levelBlaze").inColors({plum, fire}).times(0.66),
        {"levelQuake",
         {{ring, crack, {ink}, {.size = 400, .grows = {0.6, 1}, .life = 1, .alpha = 0.8}},
          {pillar, cloud, {sand}, {.count = 9, .size = 110, .grows = {0.3, 1}, .radius = 170, .life = 0.6}},
          {fountain, rock, {earth}, {.count = 12, .size = 22, .radius = 130, .reach = 130, .life = 0.6}}}},
        {"levelWave",
         {{arc, blade, {gold}, {.size = 280, .height = 120, .life = 0}},
          {ring, blade, {gold}, {.size = 300, .height = 10, .life = 0, .alpha = 0.8}},
          {trail, cloud, {sand}, {.count = 8, .size = 100, .grows = {0.5, 1}, .radius = 70, .reach = 40, .height = 30,
                                  .life = 0.4, .alpha = 0.7}}},
         {.loops = true}},
        {"levelFire",
         {{trail, wisp, {fire, plum}, {.count = 8, .size = 56, .grows = {1, 0.3}, .radius = 16, .reach = 30, .life = 0.5}},
          {sign, flame, {fire}, {.size = 105, .height = 15, .life = 0}}},
         {.loops = true}},
        {"levelSoul",
         {{trail, glint, {sky}, {.count = 5, .size = 30, .grows = {1, 0.3}, .radius = 10, .life = 0.5}},
          {sign, wisp, {sky}, {.size = 60, .life = 0}}},
         {.loops = true, .scale = 0.28}},
        {"show-openHulu",
         {{sign, rays, {sky}, {.size = 170, .grows = {0.4, 1}, .height = 100, .life = 0.35, .alpha = 0.8}},
          {rising, glint, {sky}, {.count = 7, .size = 40, .radius = 50, .reach = 90, .height = 70, .life = 0.6}}},
         {.scale = 0.7, .lift = 100}},
    };
}
// clang-format on

// --- Sounds

using namespace sound;
using enum sound::Kind;
// clang-format off
constexpr Strokes varied[]{
    {"level_hit",   {{{&steel, 2000, 0.25, 0, 0.9}, {&grains, 4500, 0.07, 0.003, 0.5}, {&wood, 520, 0.12, 0, 0.5}, {&drum, 150, 0.18, 0, 0.7}}}, blow},
    {"level_heavy", {{{&drum, 82, 0.45, 0, 1}, {&steel, 1500, 0.35, 0, 0.7}, {&bell, 930, 0.3, 0, 0.3}, {&grains, 3200, 0.2, 0.003, 0.7}, {&wood, 300, 0.18, 0, 0.5}}}, blow},
    {"level_swing", {{{&swish, 1800, 0.18, 0, 1}, {&swish, 1200, 0.2, 0.02, 1}}}, faint},
};
constexpr Strokes single[]{
    {"level_bow",      {{{&twang, 147, 0.1, 0, 1}, {&wood, 700, 0.04, 0, 0.4}, {&grains, 6000, 0.08, 0.01, 0.4}}}, interface},
    {"level_wave",     {{{&drum, 110, 0.3, 0, 1}, {&grains, 900, 0.6, 0.03, 1}}}, blow},
    {"level_quake",    {{{&drum, 52, 0.9, 0, 1}, {&grains, 380, 0.7, 0.05, 1}}}, blow},
    {"level_pickUp",   {{{&zither, 587, 0.4, 0, 1}, {&zither, 880, 0.6, 0.09, 1}}}, interface},
    {"sound_yaohun01", {{{&flute, 880, 0.16, 0, 1}, {&flute, 1175, 0.22, 0.1, 1}}}, faint},
    {"sound_yaohun02", {{{&wood, 1300, 0.08, 0, 1}, {&bell, 1568, 0.2, 0, 1}}}, faint},
    {"sound_yaohun03", {{{&bell, 1175, 0.4, 0, 1}, {&bell, 1760, 0.5, 0.06, 1}}}, faint},
};
// clang-format on

std::vector<Sound> sounds()
{
    static const auto variants = variantsOf(varied);
    std::vector<Sound> all;
    for (const auto& [name, strokes] : variants)
        all.push_back({name, [&strokes] { return play(strokes); }, strokes.kind});
    for (const Strokes& one : single)
        all.push_back({one.name, [&one] { return play(one); }, one.kind});
    return all;
}

} // namespace

extern const Feature levelMarks;
const Feature levelMarks{.name = "levelMarks", .pictures = &pictures, .sounds = &sounds, .effects = &effects};

} // namespace content
