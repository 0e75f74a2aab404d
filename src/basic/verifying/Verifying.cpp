/*
 * Decides from the server id whether the player is on a review server, and lets the channel
 * configuration or the game type refine some answers there.
 */
#include "basic/verifying/Verifying.h"

#include "basic/ApplicationConfigure.h"
#include "utils/Channel.h"
#include "utils/Session.h"

namespace game {

namespace {

constexpr std::string_view VERIFYING_SRV_ID = "5", VERIFYING_SRV_ID1 = "15", MY_VERIFYING_SRV_ID = "77";

// Where the player is, or else where he is about to go.
std::string serverId()
{
    // With no current server and serverIds starting with 15, this gives "15". With neither it
    // gives "", which equals none of the ids above.
    if (!Session::serverId.empty() || Session::serverIds.empty()) return Session::serverId;
    return std::to_string(Session::serverIds.front());
}

} // namespace

bool Verifying::isReview()
{
    const std::string id = serverId();
    return id == VERIFYING_SRV_ID || id == VERIFYING_SRV_ID1;
}

bool Verifying::isOwnReview() { return serverId() == MY_VERIFYING_SRV_ID; }

bool Verifying::isProgress() { return !isReview() || ApplicationConfigure::GAME_TYPE == "gcqmr"; }

bool Verifying::isShowEnterMoveAni() { return !isReview() || !Channel::sourceObj()["noEnterMoveAni"].truthy(); }

bool Verifying::isShowCreateGen() { return !isReview() || !Channel::sourceObj()["noCreateGen"].truthy(); }

} // namespace game
