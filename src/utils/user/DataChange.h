// One change of the player's cached data: where it is, whose push brought it, and what was written there.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DataChange
{
    rt::Key area, rootKey;
    rt::Key childKey = {}, subKey = {}; // none when the change is about what stands above
    int logic = -1;                     // the push's number, as the stores know it
    rt::Value value = nullptr;          // of a record that was merged only what came; null when it is gone
};

} // namespace game
