#include "localserver/features/guilds.h"

#include "basic/usrdtsystem/rules/Guilds.h"
#include "localserver/Notices.h"
#include "localserver/features/mail.h"

namespace server {

namespace {

namespace guilds = game::rules::guilds;
using game::Gang;
using game::rules::GuildRecord;
using rt::Key;
using rt::Value;

constexpr int longestLog = 200;

void withdrawApplication(const GuildRecord& guild, std::string_view uid)
{
    const Value pending = guild.applications();
    for (int i = pending.size() - 1; i >= 0; --i)
        if (pending[i]["uid"] == uid) pending.removeAt(i);
}

} // namespace

// --- Reading

Value guildsOf(Realm& realm) { return realm.area(realm.serverKey()).ensure("gang"); }

Value guildSettings(const Realm& realm) { return realm.content().tables().settings("gang"); }

Key guildIdOf(const Player& player)
{
    const Value id = player.seenMain().guildId();
    return id.truthy() ? Key(rt::toText(id)) : Key();
}

GuildRecord guildOf(const Player& player) { return guildsOf(player.realm())[guildIdOf(player)]; }

int positionOf(const Player& player)
{
    return rt::toInt(guildOf(player).member(player.uid())["type"].orElse(int(Gang::NO_GANG)));
}

std::vector<Player> membersOf(Realm& realm, const GuildRecord& guild)
{
    std::vector<Player> members;
    for (const auto& [uid, member] : guild.members().entries())
        members.push_back(realm.player(uid.text()));
    return members;
}

std::string masterOf(const GuildRecord& guild)
{
    for (const auto& [uid, member] : guild.members().entries())
        if (member["type"] == int(Gang::MASTER)) return uid.text();
    return {};
}

int freeSeatsOf(const Realm& realm, const GuildRecord& guild)
{
    return guilds::memberLimit(guildSettings(realm), guild.level()) - guild.members().size();
}

bool isReadyToRise(const Realm& realm, const GuildRecord& guild)
{
    return guilds::isReadyToRise(guildSettings(realm), guild.level(), guild.score());
}

// --- Coming and going

Key foundGuild(Player& master, const std::string& name, const std::string& icon)
{
    Realm& realm = master.realm();
    const int serial = rt::toInt(realm.hidden()["guildsFounded"]) + 1;
    realm.hidden().set("guildsFounded", serial);
    const Key id = rt::textOf("gang", realm.id(), "_", serial);
    const Value lists = rt::record({{"pendingList", rt::array()}, {"blackList", rt::array()}});
    guildsOf(realm).set(id, rt::record({{"gangName", name},
                                        {"icon", icon},
                                        {"notice", ""},
                                        {"creator", master.uid()},
                                        {"createTime", realm.clock().seconds()},
                                        {"level", 0},
                                        {"score", 0},
                                        {"server", lists}}));
    joinGuild(master, id, Gang::MASTER);
    return id;
}

void joinGuild(Player& player, const Key& guildId, int position)
{
    const Value all = guildsOf(player.realm()), members = all[guildId].ensure("memList");
    for (const GuildRecord guild : all.items())
        withdrawApplication(guild, player.uid());
    members.set(player.uid(), rt::record({{"type", position}, {"score", 0}, {"joinTime", player.now()}}));
    player.main().ensure("gang").set("id", guildId);
    if (members.size() > 1) return writeLog(player, "GangLog_NewMem");
    writeLog(player, "GangLog_Create", rt::record({{"text", GuildRecord(all[guildId]).name()}}));
}

void leaveGuild(Player& player, const Player* expelledBy)
{
    const Value membership = player.main()["gang"];
    if (expelledBy) {
        writeLog(player, "GangLog_BeKicked", rt::record({{"other", expelledBy->name()}}));
        notify(player, "guild_expelled", rt::record({{"name", expelledBy->name()}}));
        membership.set("expeledLastTime", player.now());
    } else {
        writeLog(player, "GangLog_Exit");
    }
    guildOf(player).members().erase(player.uid());
    membership.set("id", "");
}

void dissolveGuild(Realm& realm, const Key& guildId)
{
    closeRequest(realm, guildId);
    for (const auto& [id, guild] : guildsOf(realm).entries())
        if (hostAskedBy(guild) == guildId) closeRequest(realm, id);
    const GuildRecord guild = guildsOf(realm)[guildId];
    for (const Player& member : membersOf(realm, guild)) {
        notify(member, "guild_dissolved", rt::record({{"name", guild.name()}}));
        member.main()["gang"].set("id", "");
    }
    guildsOf(realm).erase(guildId);
    guildPapers(realm, guildId).clear();
}

void applyTo(const Player& player, const Key& guildId)
{
    const Value application = rt::record({{"uid", player.uid()}, {"time", player.now()}});
    GuildRecord(guildsOf(player.realm())[guildId]).applications().push(application);
}

bool hasApplied(const GuildRecord& guild, std::string_view uid)
{
    for (const Value application : guild.applications().items())
        if (application["uid"] == uid) return true;
    return false;
}

void answerApplication(Player applicant, const Key& guildId, bool isAccepted)
{
    withdrawApplication(guildsOf(applicant.realm())[guildId], applicant.uid());
    if (isAccepted) joinGuild(applicant, guildId);
    notify(applicant, isAccepted ? "guild_accepted" : "guild_declined",
           rt::record({{"name", GuildRecord(guildsOf(applicant.realm())[guildId]).name()}}));
}

// --- Requests of whole guilds

Key hostAskedBy(const GuildRecord& guild)
{
    const Value request = guild.request();
    return request.has("cancleTime") ? Key() : game::rules::keyOf(request["gangId"]);
}

void closeRequest(Realm& realm, const Key& guildId)
{
    const GuildRecord guild = guildsOf(realm)[guildId];
    if (!hostAskedBy(guild)) return;
    guild.request().set("cancleTime", realm.clock().seconds());
    const Value papers = guildPapers(realm, guildId), mail = papers["request"];
    if (mail.isRecord()) withdrawMail(realm.player(rt::toText(mail["to"])), rt::toText(mail["id"]));
    papers.erase("request");
}

bool takeInGuild(Realm& realm, const Key& guildId)
{
    const GuildRecord guild = guildsOf(realm)[guildId];
    const Key host = hostAskedBy(guild);
    if (freeSeatsOf(realm, guildsOf(realm)[host]) < guild.members().size()) return false;
    auto members = membersOf(realm, guild);
    dissolveGuild(realm, guildId);
    for (const Player& member : members)
        answerApplication(member, host, true);
    return true;
}

// --- Building it up

void contribute(const Player& member, std::int64_t time)
{
    const int points = rt::toInt(guildSettings(member.realm())["donateScore"]);
    const GuildRecord guild = guildOf(member);
    for (const Value& holder : {Value(guild), guild.member(member.uid())})
        holder.set("score", rt::toInt64(holder["score"]) + points);
    writeLog(member, "GangLog_Donate", rt::record({{"num", points}}), time);
}

void raiseGuild(const Player& member, std::int64_t time)
{
    const GuildRecord guild = guildOf(member);
    const int level = guild.level() + 1;
    guild.setLevel(level);
    writeLog(member, "GangLog_LvUp", rt::record({{"num", level + 1}}), time);
}

// --- The log

// The record counts the entries, so that each gives it a new stamp: by that clients know that their log is old.
void writeLog(const Player& member, const char* kind, const Value& fields, std::int64_t time)
{
    Realm& realm = member.realm();
    const Value guild = guildOf(member), papers = guildPapers(realm, guildIdOf(member));
    fields.set("kind", kind);
    fields.set("time", time ? time : realm.clock().seconds());
    fields.set("name", member.name());
    if (!papers.has("log")) papers.set("log", rt::array());
    papers["log"].push(fields);
    if (papers["log"].size() > longestLog) papers["log"].removeAt(0);
    guild.set("logged", rt::toInt(guild["logged"]) + 1);
}

Value guildPapers(Realm& realm, const Key& guildId) { return realm.area("papers" + guildId.text()); }

} // namespace server
