// The server's time in short. Where a variable bears the same name, it is game::now().
#pragma once

#include "basic/usrdtsystem/GTimer.h"

namespace game {

inline std::int64_t now() { return GTimer::instance().getTimeStamp(); }

} // namespace game
