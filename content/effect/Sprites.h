// What particles show. All but one are painted in greys, which each layer of an effect dyes with its own colours.
// `./test content/EffectStrips.Sprites` draws them on one sheet.
#pragma once

#include "content/make/Feature.h"

namespace content::effect {

constexpr double bodyTone = 0.55; // the grey that takes a layer's colour just as it is

enum class Sprite
{
    // fire and air
    flame,
    wisp,  // a small flame that has torn itself loose
    cloud, // a scroll of smoke, dust or mist
    swirl,
    // light
    spark,
    glint,
    star,
    flake, // gold dust
    rays,
    beam,
    bolt,
    // water and ink
    wave,
    drop,
    blot,
    circle, // one stroke of the brush
            // earth and what grows
    rock,
    crag,
    crack,
    petal,
    leaf,
    lotus,
    // signs
    blade,
    seal, // a ring with the eight trigrams
    talisman,
    question,
    coin,
    scroll,
    swords,
    shield,
    juzi, // a parcel in colours of its own, as the pictures of items that the game shows in its place
    chevron,
};
constexpr int spriteCount = int(Sprite::chevron) + 1;

enum class Bearing
{
    upright,
    written, // upright, and never mirrored
    pointed, // its top leads the way
    tumbling
};

struct SpriteKind
{
    Sprite sprite;
    const char* name;
    int width, height; // pixels
    Bearing bearing;
    void (*draw)(art::Canvas&); // on a sheet that is 100 wide
};
const SpriteKind& kindOf(Sprite sprite);
Picture pictureOf(Sprite sprite);

} // namespace content::effect
