// A player's missions as the server keeps them: it starts and closes them by the terms that the client judges too, and
// pays for those that he completes. For an event that is run by a mission:
//
//     requireRunning(player, missId);     // before it does anything
//     player.count("pveFightWin");        // what missions may be waiting for
//     completeMission(player, missId);    // pays its cost and gives its reward
#pragma once

#include "localserver/Player.h"

namespace server {

// Starts and closes what is due in his own world, of one group or of all, until nothing changes any more.
void settleMissions(Player& player, const rt::Key& group = {});
void settleSharedMissions(Player& player); // of his shared world, which are the same for all who are there

// These refuse for a mission that is not running now. The choices are those that the story player has noted.
void requireRunning(Player& player, const rt::Key& id);
rt::Value completeMission(Player& player, const rt::Key& id, const rt::Value& choices = {}); // gives what it has paid
void abortMission(Player& player, const rt::Key& id, const rt::Value& choices = {});

// Of a guide mission that is complete: its own reward, or one of the small ones. Gives what it has paid; nothing when
// there is nothing to claim.
rt::Value claimGuideReward(Player& player, const rt::Key& id, const std::string& rwdId);
void claimChapterPrize(Player& player, int index);

// As a small prize is shown: a line, and its icons fly. What is sealed also gets a seal and a bell.
void showGain(Player& player, const rt::Value& rewards, bool isSealed = false);
rt::Value rolledPackage(const Realm& realm, const rt::Value& id); // what one of "consumeCon" comes to this time
rt::Value rolledPackages(const Realm& realm, const rt::Value& id, int times); // each by its own chance, added up

} // namespace server
