// The guilds of a server, for the features that change them. Change a guild's record and nothing else: it is stamped
// and sent to everybody, before the personal blocks. Nothing here tests a right, a limit or a price.
#pragma once

#include "basic/usrdtsystem/gang/Gang.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "localserver/Player.h"

namespace server {

// --- Reading
rt::Value guildsOf(Realm& realm);                       // records by id, as clients hold them
rt::Value guildSettings(const Realm& realm);            // "gang" of the general settings
rt::Key guildIdOf(const Player& player);                // none without a guild
game::rules::GuildRecord guildOf(const Player& player); // undefined without one
int positionOf(const Player& player);                   // a Gang::Position: NO_GANG without one
std::vector<Player> membersOf(Realm& realm, const game::rules::GuildRecord& guild);
std::string masterOf(const game::rules::GuildRecord& guild);
int freeSeatsOf(const Realm& realm, const game::rules::GuildRecord& guild);
bool isReadyToRise(const Realm& realm, const game::rules::GuildRecord& guild);

// --- Coming and going. Each writes its line into the log.
rt::Key foundGuild(Player& master, const std::string& name, const std::string& icon);      // gives its id
void joinGuild(Player& player, const rt::Key& guildId, int position = game::Gang::MEMBER); // ends his applications
void leaveGuild(Player& player, const Player* expelledBy = nullptr);
void dissolveGuild(Realm& realm, const rt::Key& guildId);

void applyTo(const Player& player, const rt::Key& guildId);
bool hasApplied(const game::rules::GuildRecord& guild, std::string_view uid);
void answerApplication(Player applicant, const rt::Key& guildId, bool isAccepted);

// --- One guild's request that another take in all its members. It is open until it is answered or withdrawn.
rt::Key hostAskedBy(const game::rules::GuildRecord& guild); // none while there is no open request
void closeRequest(Realm& realm, const rt::Key& guildId);
bool takeInGuild(Realm& realm, const rt::Key& guildId); // false, and nothing changes, when its host has no room

// --- Building it up
void contribute(const Player& member, std::int64_t time); // one donation's worth
void raiseGuild(const Player& member, std::int64_t time);

// --- The log: entries {kind, time, name, ...}, the oldest first. The other fields fill the holes of the kind's text.
void writeLog(const Player& member, const char* kind, const rt::Value& fields = rt::record(), std::int64_t time = 0);
rt::Value guildPapers(Realm& realm, const rt::Key& guildId); // {log, request}: what its record does not show

} // namespace server
