// A player's missions as the server keeps them: it starts and closes them by the terms that the client judges too, and
// pays for those that he completes. For an event that is run by a mission:
//
//     requireRunning(player, missId);     // before it does anything
//     player.count("pveFightWin");        // what missions may be waiting for
//     completeMission(player, missId);    // pays its cost and gives its reward
#pragma once

#include "localserver/Gains.h"

namespace server {

// Starts and closes what is due in his own world, of one group or of all, until nothing changes any more.
void settleMissions(Player& player, const rt::Key& group = {});
void settleSharedMissions(Player& player); // of his shared world, which are the same for all who are there

// These refuse for a mission that is not running now. The choices are those that the story player has noted.
void requireRunning(Player& player, const rt::Key& id);
void requireOpen(Player& player, const rt::Key& id); // the same, and tells him that it is over, unless he finished it
rt::Value completeMission(Player& player, const rt::Key& id, const rt::Value& choices = {}); // gives what it has paid
void abortMission(Player& player, const rt::Key& id, const rt::Value& choices = {});

// Of a guide mission that is complete: its own reward, or one of the small ones. Gives what it has paid; nothing when
// there is nothing to claim.
rt::Value claimGuideReward(Player& player, const rt::Key& id, const std::string& rwdId);
void claimChapterPrize(Player& player, int index);

} // namespace server
