// The one place where a mission becomes what it stands for: a fight, a story, a screen or a touch guide.
//
//     AtvRunning::runUsrMission(missId, NAME);
//
// A screen that is opened so gets {genId, missId}.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct AtvRunning
{
    static constexpr auto NAME = "AtvRunning";

    // False when this client cannot run it. A screen opens over that of the requester.
    static bool runUsrMission(const rt::Key& missId, const rt::Key& requester = {});
};

} // namespace game
