// The warm-up after the start: in each frame it has the GPU make one of the programs that models and effects need,
// which would otherwise cost a jolt when the first of them is drawn.
#pragma once

namespace game {

class CacheClass
{
public:
    static constexpr auto NAME = "CacheClass";

    static void startCreateCache(); // once a run; further calls do nothing
    static bool createCache();      // whether it has finished
};

} // namespace game
