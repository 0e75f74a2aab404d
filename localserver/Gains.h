// What a player is given, and how he sees it: a line, and its icons fly.
#pragma once

#include "localserver/Player.h"

namespace server {

// --- Packages of "consumeCon", as they come out this time
rt::Value rolledPackage(const Realm& realm, const rt::Value& id);             // empty when there is none
rt::Value rolledPackages(const Realm& realm, const rt::Value& id, int times); // each by its own chance, added up
rt::Value packageOf(const game::rules::Tables& tables, const rt::Key& id);    // refuses when there is none

// --- Giving and showing. A full coffer or barn takes all this too.
void handOut(Player& player, const rt::Value& goods);                         // what he has bought, made or found
void payOut(Player& player, const rt::Value& rewards);                        // what he has claimed: sealed
void payPrize(Player& player, const rt::Value& packageId);                    // the same, of a package
void showGain(Player& player, const rt::Value& given, bool isSealed = false); // sealed: with a seal and a bell

// Only what he has room for: of taxes, and where his client has warned him of the rest. Gives what that was.
rt::Value giveWhatFits(Player& player, const rt::Value& goods);

} // namespace server
