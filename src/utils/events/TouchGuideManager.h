// The tutorial that leads the player's touches step by step, as far as the touch areas know it. Nothing starts it yet,
// so it answers that it is not running.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Key.h"

namespace game {

class TouchGuideManager
{
public:
    static inline bool isGuide = false;                    // a step is running,
    static inline bool isForce = false, isSpecial = false; // and only the click that it expects may pass

    // Hears of every click while a step runs and answers whether it is the expected one.
    using Watcher = rt::Handler<bool(const rt::Key& key, const rt::Key& module, int x, int y)>;
    static inline Watcher touchInfo;
};

} // namespace game
