// Particle effects, each a name and a few rows. A feature lists them under `.effects`:
//
//     std::vector<effect::Effect> effects()
//     {
//         using namespace effect;
//         return {{"prize", {{sign, Sprite::rays, {gold}, {.size = 260, .height = 100, .life = 0.4, .isLight = true}},
//                            {fountain, Sprite::petal, {rose, plum}, {.count = 20, .size = 30, .reach = 200}}}},
//                 common("heal").named("bigHeal").inColors({gold}).times(1.5)};
//     }
//
// The game plays one by its name. `EFFECTS=shop ./test content/EffectStrips` draws six moments of each effect of that
// feature into build/pictures/effects/shop/.
//
// Lengths are scene units and times seconds. The effect is described as it is seen on a figure that is 200 high, stands
// at the origin and looks along +x. Later rows are drawn over earlier ones.
//
// An effect should start sharply, have one clear shape and one leading colour, and die away softly. Light vanishes on
// pale ground, so give each some matter. Large sprites are what a slow GPU pays for: few of them, and not for long.
#pragma once

#include "content/effect/Sprites.h"
#include "content/make/Feature.h"
#include "runtime/scene/Geometry.h"

namespace content::effect {

// Each tells what `radius` and `reach` mean to it.
enum Motion
{
    burst,    // from a ball of the radius outward, so far, and sinking a little
    fountain, // thrown up so high from a disc of the radius, to fall around it
    rising,   // from a disc of the radius so far up, swaying
    falling,  // from so far above down on a disc of the radius
    ring,     // lies on the ground
    pillar,   // stands on the ground and shoots up; several stand in a circle of the radius
    orbit,    // goes round at the radius, and so far up in its life
    stream,   // flies so far along the facing, spread by the radius
    arc,      // the sweep of a blade: upright along the facing, and so far forward in its life
    trail,    // stays behind, spread by the radius, when the effect is moved, and drifts so far up
    sign,     // one flash or sign that faces the player, before the figure; it lifts so far
};

struct Details
{
    int count = 1;
    double size = 60;                  // the longer side of the sprite; of several, the largest
    std::array<double, 2> grows{1, 1}; // shares of the size at birth and at the end; most of the change comes early
    double stretch = 1;                // of its height
    double radius = 0, reach = 0;
    double height = 0, ahead = 0; // where it sets out
    double from = 0, during = 0;  // when the first one is born, and how long births go on
    double life = 0.6;            // in an effect that loops, 0 makes it stay; births go on for ever there
    double turns = 0;             // a second: an orbit's rounds, else its own spin; clockwise
    double tilt = 0;              // degrees, clockwise: of an orbit's plane, else of the sprite
    double alpha = 1;
    bool isLight = false; // added to what is behind it, instead of covering that
    std::optional<rt::scene::Geometry::Data> shape =
        {}; // a model 1 unit large, in place of the flat sprite that coats it
};

using Colors = std::vector<std::uint32_t>; // 0xRRGGBB, over a life. It fades in and out by itself.

// The body of a sprite takes the colour, its heart gets much paler and its outline nearly black.
constexpr std::uint32_t fire = 0xE0521C, ember = 0x9E2418, gold = 0xDDA232, water = 0x2F78B4, sky = 0x78A8E8,
                        jade = 0x48A860, plum = 0x8A4CB0, rose = 0xE07A8C, vermilion = 0xC4342C, earth = 0x86603A,
                        sand = 0xB89E72, soot = 0x4A4440, ink = 0x1F1A17;

struct Layer
{
    Motion motion;
    Sprite sprite;
    Colors colors;
    Details details = {};
};

struct Playing
{
    bool loops = false; // without a seam, and in full swing from its first frame
    // How the game plays it, where that is fixed: at this scale, and so far above the feet. Both are taken out again.
    double scale = 1, lift = 0;
};

struct Effect
{
    std::string name;
    std::vector<Layer> layers;
    Playing playing = {};

    // --- Others that are made of this one
    Effect named(std::string other, std::optional<Playing> played = {}) const;
    Effect inColors(const Colors& colors) const; // all its layers but those of ink and soot
    Effect times(double factor) const;           // so much larger
    Effect with(const Layer& layer) const;
};

// One of those that all features share: features/effects.cpp.
Effect common(std::string_view name);

// Adds "fight/particle/NAME/particle.awp" for each, and beside it what it shows.
void addEffects(Files& files, const std::vector<Effect>& effects);

} // namespace content::effect
