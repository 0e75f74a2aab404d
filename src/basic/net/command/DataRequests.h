// The requests by which the client brings its copy of the server's data up to date. They tell the stamps of what is
// held already, so that only newer data travel.
#pragma once

#include "runtime/value/Key.h"

namespace game {

struct GetUsrData // the player's own blocks
{
    static void dispatchCommand(int dtIndex = -1); // -1: all that a login needs
};

struct DoGetAreaIDDts // what all players in an area share
{
    static void getAreaPubDts(const rt::Key& areaKey, const rt::Key& dtKeyLmt = {}); // one root only, or all
};

struct RefreshLocalTime // every push brings the time, this one nothing else
{
    static void dispatchRfLocalTimeCmd();
};

struct GetUsrInfo // what anybody may know of other players
{
    static void dispatchGetUsrInfo(const std::vector<std::string>& uidArr);
};

struct DoSrvAnyAction // what only the server counts
{
    static void getMissCmpTimes(const rt::Key& missId); // how often a mission was completed
};

} // namespace game
