// What all scenes have in common.
#pragma once

#include "runtime/prelude.h"

namespace rt::scene {

struct Globals
{
    static inline std::uint32_t fogColor = 0xCCCCCC;
    static inline double fogMinDistance = 0, fogMaxDistance = 1000;

    static inline double lightMapFactor = 1;      // times the strength of every light map
    static inline double lightMapThreshold = 0.5; // below it some light maps are left as they are
    static inline bool lightMapChanged = false;   // callers set it; light maps look for themselves

    static inline double specular = 1, gloss = 0; // of materials that are made later
};

} // namespace rt::scene
