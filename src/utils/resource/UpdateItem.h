// A request for the downloads of one module, and how far it is.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct UpdateItem
{
    std::uint32_t id = 0;
    int curNum = 0, allNum = 0; // downloads: finished, failed ones too, and in all
    std::int64_t bytesLoadedAll = 0, bytesAll = 0;
    std::int64_t lastLoadbytes = 0; // by earlier runs that came to no end
    bool pause = false;             // it does not start
};

} // namespace game
