// The check before a screen opens: whether files of its module have to be downloaded first.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class SecResPreparing
{
public:
    static constexpr auto NAME = "SecResPreparing";

    static bool running(); // one download at a time

    // True when a download has begun; whoever asked asks again when it is over.
    static bool isResPreparing(const rt::Key& modName, const rt::Value& actPar);
    static void forceClearPreparing();

    // Its download failed a moment ago. Trying again at once would keep the player from doing anything else.
    static bool isResting(const rt::Key& modName);
};

} // namespace game
