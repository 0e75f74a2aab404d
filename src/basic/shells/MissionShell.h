// What missions that begin by themselves need to know before they do.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct MissionShell : AnyShell
{
    static inline rt::Handler<bool()> createWindowShowed; // the player is past the making of his king
    static inline rt::Handler<bool()> isWaitingListExist; // others speak first
    static inline Call<const rt::Key& /*missId*/> runUsrMission;
};

} // namespace game
