// The particle effects that every fight shows, and those from which skills and levels derive their own.
#include "content/effect/Effect.h"

namespace content {

namespace {

using namespace effect;
using enum Sprite;

// clang-format off

// What a fighter suffers from. Each has its own place on him, its own colour and its own way to move.
std::vector<Effect> states()
{
    return {
        {"qmlz135", // stunned
         {{ring, circle, {gold}, {.size = 135, .height = 216, .life = 0, .turns = 1.1}},
          {orbit, star, {gold}, {.count = 4, .size = 46, .radius = 54, .height = 222, .life = 0, .turns = 0.8,
                                 .tilt = 10}}},
         {.loops = true, .scale = 4, .lift = 210}},
        {"qmlz156", // burning
         {{rising, cloud, {soot}, {.count = 3, .size = 80, .grows = {0.5, 1}, .radius = 25, .reach = 90, .height = 170,
                                   .life = 1.4, .alpha = 0.6}},
          {pillar, flame, {fire, fire, ember}, {.count = 7, .size = 135, .grows = {0.35, 1}, .radius = 46,
                                                .life = 0.7}},
          {rising, wisp, {gold, fire, ember}, {.count = 8, .size = 56, .grows = {1, 0.3}, .radius = 48, .reach = 140,
                                               .height = 80, .life = 0.8}}},
         {.loops = true, .scale = 0.75}},
        {"qmlz160", // confused
         {{sign, swirl, {plum}, {.size = 84, .grows = {0.9, 1.05}, .height = 238, .life = 0, .turns = -0.9}},
          {orbit, question, {plum}, {.count = 3, .size = 54, .radius = 68, .height = 205, .life = 0, .turns = -0.35,
                                     .tilt = -14}}},
         {.loops = true, .scale = 0.7, .lift = 165}},
        {"qmlz191", // silenced
         {{ring, seal, {water}, {.size = 165, .height = 92, .life = 0, .turns = 0.12}},
          {sign, talisman, {water}, {.size = 104, .grows = {0.94, 1.04}, .height = 122, .life = 0, .tilt = 8}}},
         {.loops = true, .scale = 0.6, .lift = 40}},
    };
}

std::vector<Effect> marks()
{
    return {
        {"qmlz238", // chosen
         {{ring, circle, {vermilion}, {.size = 225, .life = 0, .turns = -0.35}},
          {ring, circle, {gold}, {.count = 2, .size = 175, .grows = {0.55, 1}, .life = 1.6, .alpha = 0.8}}},
         {.loops = true, .scale = 1.6, .lift = 3}},
        {"qmlz133", // flashes for five frames at a change of stance, and stays on a city that has spoils left
         {{ring, circle, {gold}, {.size = 250, .life = 0, .turns = 0.6}},
          {orbit, cloud, {gold}, {.count = 5, .size = 62, .radius = 100, .height = 20, .life = 0, .turns = 0.12}},
          {rising, spark, {gold}, {.count = 8, .size = 70, .radius = 85, .reach = 150, .height = 40, .life = 0.7}},
          {rising, flake, {gold}, {.count = 12, .size = 18, .radius = 100, .reach = 190, .life = 1.3}}},
         {.loops = true, .scale = 1.3}},
        {"qmlz87", // a new level
         {{ring, seal, {gold}, {.size = 240, .grows = {0.4, 1}, .life = 1.2, .turns = 0.25}},
          {pillar, beam, {gold}, {.size = 400, .grows = {0.3, 1}, .stretch = 0.85, .life = 1}},
          {sign, chevron, {gold}, {.count = 3, .size = 76, .grows = {1, 0.7}, .reach = 220, .height = 70,
                                   .during = 0.54, .life = 0.75}},
          {fountain, flake, {gold}, {.count = 26, .size = 20, .radius = 40, .reach = 270, .during = 0.25,
                                     .life = 1.05}}}},
        {"qmlz233", // a skill's scene begins
         {{rising, blot, {ink}, {.size = 330, .grows = {0.5, 1}, .height = 135, .life = 0.55, .alpha = 0.85}},
          {rising, rays, {gold}, {.size = 340, .grows = {0.5, 1}, .height = 130, .life = 0.45}},
          {sign, circle, {vermilion}, {.size = 290, .grows = {0.4, 1}, .height = 115, .life = 0.66, .turns = 0.9}},
          {burst, spark, {gold}, {.count = 14, .size = 80, .grows = {1, 0.4}, .radius = 60, .reach = 190, .height = 110,
                                  .life = 0.55}}},
         {.scale = 15, .lift = 110}},
        {"qmlz239", // and ends
         {{sign, circle, {gold}, {.size = 300, .grows = {1, 0.25}, .height = 110, .life = 0.45, .turns = -1.2}},
          {burst, cloud, {sand}, {.count = 7, .size = 100, .grows = {0.5, 1}, .radius = 40, .reach = 60, .height = 140,
                                  .life = 0.7}},
          {falling, flake, {gold}, {.count = 18, .size = 17, .radius = 110, .reach = 130, .height = 50, .during = 0.2,
                                    .life = 0.6}}},
         {.scale = 15, .lift = 110}},
        {"qmlz257", // of a general who has transformed
         {{ring, seal, {gold}, {.size = 190, .life = 0, .turns = -0.06, .alpha = 0.85}},
          {orbit, wisp, {gold, fire}, {.count = 7, .size = 46, .grows = {1, 0.5}, .radius = 72, .reach = 130,
                                       .height = 22, .life = 1.5, .turns = 0.3}},
          {rising, flake, {gold}, {.count = 10, .size = 14, .radius = 70, .reach = 210, .life = 1.8}}},
         {.loops = true}},
        {"qmlz256", // of a secretary who has
         {{ring, lotus, {rose}, {.size = 175, .grows = {0.95, 1}, .life = 0, .turns = 0.04, .alpha = 0.85}},
          {orbit, petal, {rose}, {.count = 12, .size = 24, .radius = 72, .reach = 200, .height = 10, .life = 2.4,
                                  .turns = 0.3}}},
         {.loops = true}},
    };
}

std::vector<Effect> blows()
{
    return {
        {"slash",
         {{arc, blade, {ink}, {.size = 285, .grows = {0.8, 1}, .reach = 30, .height = 118, .ahead = 30, .from = 0.04,
                               .life = 0.36, .turns = 0.4, .tilt = -45, .alpha = 0.6}},
          {arc, blade, {sky}, {.size = 270, .grows = {0.8, 1}, .reach = 40, .height = 118, .ahead = 30, .life = 0.32,
                               .turns = 0.6, .tilt = -40}},
          {stream, spark, {sky}, {.count = 6, .size = 64, .radius = 70, .reach = 90, .height = 110, .ahead = 130,
                                  .from = 0.06, .life = 0.3}}}},
        {"hit",
         {{sign, blot, {ink}, {.size = 170, .grows = {0.5, 1}, .height = 125, .life = 0.36, .alpha = 0.8}},
          {sign, rays, {gold, fire}, {.size = 170, .grows = {0.7, 1}, .height = 125, .life = 0.22}},
          {burst, spark, {gold, fire}, {.count = 12, .size = 62, .grows = {1, 0.3}, .radius = 30, .reach = 130,
                                        .height = 125, .life = 0.45}}}},
        {"dust",
         {{pillar, cloud, {sand}, {.count = 7, .size = 110, .grows = {0.3, 1}, .radius = 66, .during = 0.1,
                                   .life = 0.7}},
          {rising, cloud, {sand}, {.count = 4, .size = 62, .grows = {0.5, 1}, .radius = 90, .reach = 50, .height = 45,
                                   .from = 0.1, .life = 0.75, .alpha = 0.7}},
          {fountain, rock, {earth}, {.count = 9, .size = 16, .radius = 45, .reach = 90, .life = 0.55}}}},
        {"heal",
         {{ring, lotus, {jade}, {.size = 230, .grows = {0.3, 1}, .life = 1.3, .turns = 0.08}},
          {pillar, beam, {jade}, {.size = 380, .grows = {0.4, 1}, .stretch = 0.8, .life = 1.1, .alpha = 0.7}},
          {orbit, leaf, {jade}, {.count = 14, .size = 36, .radius = 72, .reach = 210, .height = 15, .during = 0.5,
                                 .life = 0.85, .turns = 0.8}},
          {rising, glint, {jade}, {.count = 9, .size = 56, .grows = {1, 0.3}, .radius = 75, .reach = 130, .height = 70,
                                   .during = 0.65, .life = 0.7}}}},
    };
}

std::vector<Effect> strikes()
{
    return {
        {"fireStrike",
         {{ring, blot, {ink}, {.size = 330, .grows = {0.4, 1}, .life = 1.1, .alpha = 0.7}},
          {rising, cloud, {soot}, {.count = 5, .size = 130, .grows = {0.5, 1}, .radius = 60, .reach = 110,
                                   .height = 190, .from = 0.25, .during = 0.2, .life = 0.7, .alpha = 0.7}},
          {pillar, flame, {fire, fire, ember}, {.size = 350, .grows = {0.35, 1}, .life = 0.75}},
          {pillar, flame, {fire, fire, ember}, {.count = 7, .size = 180, .grows = {0.3, 1}, .radius = 78,
                                                .during = 0.16, .life = 0.75}},
          {rising, wisp, {gold, fire, ember}, {.count = 14, .size = 58, .grows = {1, 0.3}, .radius = 105, .reach = 190,
                                               .height = 110, .from = 0.1, .during = 0.45, .life = 0.6}},
          {sign, rays, {fire}, {.size = 260, .grows = {0.6, 1}, .height = 80, .life = 0.2, .isLight = true}}}},
        {"waterStrike",
         {{ring, circle, {water}, {.count = 3, .size = 370, .grows = {0.25, 1}, .during = 0.5, .life = 0.7}},
          {pillar, wave, {water}, {.size = 290, .grows = {0.3, 1}, .ahead = -15, .life = 0.85}},
          {pillar, wave, {water}, {.count = 6, .size = 150, .grows = {0.2, 1}, .radius = 100, .from = 0.06,
                                   .during = 0.15, .life = 0.8}},
          {fountain, drop, {sky, water}, {.count = 26, .size = 36, .radius = 60, .reach = 270, .height = 30,
                                          .from = 0.05, .during = 0.3, .life = 0.8}}}},
        {"lightningStrike",
         {{ring, crack, {ink}, {.size = 300, .grows = {0.7, 1}, .life = 0.8}},
          {pillar, bolt, {plum, sky}, {.count = 3, .size = 340, .radius = 75, .from = 0.12, .during = 0.36,
                                       .life = 0.22}},
          {sign, bolt, {sky, plum}, {.size = 380, .height = 180, .life = 0.36}},
          {rising, cloud, {soot}, {.count = 6, .size = 170, .grows = {0.7, 1}, .radius = 75, .reach = 14, .height = 340,
                                   .life = 0.85}},
          {sign, rays, {sky}, {.count = 2, .size = 200, .grows = {0.6, 1}, .height = 30, .during = 0.4, .life = 0.2,
                               .isLight = true}},
          {fountain, spark, {sky, plum}, {.count = 16, .size = 48, .grows = {1, 0.4}, .radius = 40, .reach = 150,
                                          .during = 0.3, .life = 0.5}}}},
        {"earthStrike",
         {{ring, crack, {ink}, {.size = 380, .grows = {0.5, 1}, .life = 1.1}},
          {pillar, crag, {earth}, {.size = 300, .grows = {0.2, 1}, .ahead = -10, .life = 0.95}},
          {pillar, crag, {earth}, {.count = 7, .size = 170, .grows = {0.1, 1}, .radius = 88, .during = 0.14,
                                   .life = 0.95}},
          {pillar, cloud, {sand}, {.count = 7, .size = 100, .grows = {0.3, 1}, .radius = 130, .from = 0.1,
                                   .during = 0.15, .life = 0.85}},
          {fountain, rock, {earth}, {.count = 16, .size = 40, .radius = 70, .reach = 250, .during = 0.12,
                                     .life = 0.85}}}},
    };
}

// clang-format on

std::vector<Effect> rows()
{
    std::vector<Effect> all;
    for (const auto group : {&states, &marks, &blows, &strikes})
        std::ranges::move(group(), std::back_inserter(all));
    return all;
}

} // namespace

Effect effect::common(std::string_view name)
{
    const auto all = rows();
    const auto found = std::ranges::find(all, name, &Effect::name);
    if (found == all.end()) throw rt::Error("there is no common effect " + std::string(name));
    return *found;
}

extern const Feature effects;
const Feature effects{.name = "effects", .effects = &rows};

} // namespace content
