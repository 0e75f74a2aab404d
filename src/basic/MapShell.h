// What the world map asks of other features. Each owner enters itself in its Seams.cpp.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct MapShell
{
    // --- The parameter of "AtvStoryPlayer"
    static inline rt::Handler<rt::Value(const rt::Key& storyId)> createStoryParam;
};

} // namespace game
