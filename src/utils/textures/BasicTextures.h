// The account of what all textures take of the GPU's memory, in 2D and 3D. When it reaches the limit, the pictures that
// nobody holds are freed: at once, but no oftener than every three seconds.
#pragma once

#include "runtime/prelude.h"

namespace game {

class BasicTextures
{
public:
    static constexpr auto NAME = "BasicTextures";

    static void setLimitMemary(double bytes);   // at the start, before there are textures; begins the counting
    static void freeMemary(bool force = false); // looks whether it is time; forced, it frees in any case
    static double costMemary();                 // bytes, by the prices of the kinds of texture
};

} // namespace game
