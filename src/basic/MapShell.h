// What the world map asks of other features, and they of it. Each owner enters itself in its Seams.cpp.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct MapShell
{
    // --- The map
    static inline rt::Handler<int()> effectState; // not 0: a rider is under way, and no fight may open yet

    // --- Fights
    static inline rt::Handler<void(const rt::Key& area, const rt::Key& cityKey, const rt::Value& fight)> startFight;

    // --- The parameter of "AtvStoryPlayer"
    static inline rt::Handler<rt::Value(const rt::Key& storyId)> createStoryParam;
};

} // namespace game
