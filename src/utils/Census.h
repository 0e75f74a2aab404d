// What is registered at this moment, counted by name: for whoever has to prove that nothing was left behind.
#pragma once

#include "runtime/prelude.h"

namespace game::census {

using Counts = std::map<std::string, int>;

Counts timersByModule();    // of DelayCall
Counts listenersByNotice(); // of Notice

} // namespace game::census
