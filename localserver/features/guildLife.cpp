// The guilds of the sample players, and what these do in any guild: they answer, donate, apply and hunt. What was due
// while nobody played is made up for when somebody comes.
#include "basic/usrdtsystem/rules/Guilds.h"
#include "localserver/Feature.h"
#include "localserver/PlayDays.h"
#include "localserver/features/guilds.h"
#include "localserver/features/mail.h"
#include "localserver/features/missionFights.h"
#include "runtime/value/Sort.h"

namespace server {

namespace {

using game::Gang;
using game::rules::GuildRecord;
using rt::Key;
using rt::Value;

constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;
constexpr std::int64_t timeToAnswer = 8, firstApplicant = 12, nextApplicant = 3 * minute, askingAgain = 3 * day;
const std::string life = "guildLife"; // the area: {donatedUntil, suitors: by guild {next, asked: times by uid}}

struct Sample
{
    const char *name, *icon, *notice;
    int level, score;
    std::vector<int> members; // by their place among the residents: the master, his deputy, the others
    std::vector<int> applicants = {};
};
const Sample samples[] = {
    {"凌烟阁", "1_3", "每日捐献，战时听令。三日不见者，请自便。", 3, 15400, {0, 1, 3, 4, 10}},
    {"江左风流", "3_1", "不问出身，只问酒量。新人有不懂的尽管开口。", 1, 4300, {2, 5, 7, 16}, {25}},
    {"草庐闲人", "22_4", "种田为主，打仗随缘。若有空位，尽管来。", 0, 800, {11, 15, 17, 18, 19, 20, 21, 22, 23, 24}},
    {"燕云铁骑", "7_14", "马要快，刀要亮。入帮先捐三回，再论兄弟。", 2, 7600, {6, 8, 12}},
    {"听雨楼", "12_20", "小楼初成，茶水管够。来的都是元老。", 0, 600, {13, 9}},
};
constexpr int sleepers[] = {23, 27}; // who have all but given up the game: they neither donate nor answer

int indexOf(std::string_view uid) { return Realm::residentIndex(uid); }
bool isAwake(std::string_view uid) { return Realm::isResident(uid) && !std::ranges::count(sleepers, indexOf(uid)); }

// Once a day, some time between seven in the morning and eleven at night.
std::int64_t donationOn(std::int64_t dayNumber, std::string_view uid)
{
    const std::int64_t seed = dayNumber * 31 + indexOf(uid) * 397, minutes = seed * seed % 997 % 960;
    return dayNumber * day + (7 - Clock::timeZone) * hour + minutes * minute;
}

struct Donation
{
    std::int64_t time;
    std::string uid;
};
std::vector<Donation> donationsBetween(const GuildRecord& guild, std::int64_t after, std::int64_t until)
{
    std::vector<Donation> all;
    for (const auto& [uid, member] : guild.members().entries()) {
        if (!isAwake(uid.text())) continue;
        const std::int64_t from = std::max(after, rt::toInt64(member["joinTime"]));
        for (auto number = Clock::calendar.dayOf(from); number <= Clock::calendar.dayOf(until); ++number)
            if (const auto time = donationOn(number, uid.text()); time > from && time <= until)
                all.push_back({time, uid.text()});
    }
    rt::sortBy(all, [](const Donation& each) { return double(each.time); });
    return all;
}

// --- The beginning

void writePast(Realm& realm, const Sample& sample, const Key& id)
{
    const GuildRecord guild = guildsOf(realm)[id];
    const Value log = guildPapers(realm, id)["log"];
    const auto members = membersOf(realm, guild);
    const std::int64_t founded = realm.begun() - (8 + 6 * sample.level) * day;
    guild.set("createTime", founded);
    for (int i = 0; i < log.size(); ++i) { // so far it tells who came
        log[i].set("time", founded + i * 97 * minute);
        guild.members()[members[std::size_t(i)].uid()].set("joinTime", log[i]["time"]);
    }
    writeLog(members[1], "GangLog_UpPos", rt::record({{"other", members[0].name()}, {"post", int(Gang::DEPUTY)}}),
             founded + day);
    for (int level = 1; level <= sample.level; ++level)
        writeLog(members[0], "GangLog_LvUp", rt::record({{"num", level + 1}}), founded + 6 * level * day);
    writeLog(members[0], "GangLog_ChangeNotice", rt::record({{"text", sample.notice}}), realm.begun() - 4 * day - hour);

    // No more of the week's donations than its points can account for.
    const auto donations = donationsBetween(guild, realm.begun() - week, realm.begun());
    const int points = rt::toInt(guildSettings(realm)["donateScore"]);
    const std::size_t step = 1 + donations.size() * std::size_t(points) / std::size_t(sample.score + 1);
    for (std::size_t i = 0; i < donations.size(); i += step)
        writeLog(realm.player(donations[i].uid), "GangLog_Donate", rt::record({{"num", points}}), donations[i].time);
}

void found(Realm& realm, const Sample& sample)
{
    const int count = int(sample.members.size());
    Key id;
    for (int rank = 0; rank < count; ++rank) {
        Player member = realm.resident(sample.members[std::size_t(rank)]);
        if (rank == 0)
            id = foundGuild(member, sample.name, sample.icon);
        else
            joinGuild(member, id, std::min<int>(rank, Gang::MEMBER));
        guildOf(member).member(member.uid()).set("score", sample.score * 2 * (count - rank) / (count * (count + 1)));
    }
    const GuildRecord guild = guildsOf(realm)[id];
    guild.set("notice", sample.notice);
    guild.setLevel(sample.level);
    guild.set("score", sample.score);
    for (const int index : sample.applicants) // without a time: nobody is in a hurry to answer him
        guild.applications().push(rt::record({{"uid", realm.resident(index).uid()}}));
    writePast(realm, sample, id);
}

void begin(Realm& realm)
{
    if (realm.players().empty()) return;
    for (const Sample& sample : samples)
        found(realm, sample);
}

// --- Every day

// Whoever donates has been in the game, so no deputy can take his place.
void noteVisit(const Player& resident, std::int64_t time)
{
    const auto play = playOf(resident);
    if (play.isThere() || time <= play.lastLogout()) return;
    play.setLastLogin(time - hour);
    play.setLastLogout(time);
}

void donate(Realm& realm, const Donation& donation)
{
    const Player donor = realm.player(donation.uid);
    const GuildRecord guild = guildOf(donor);
    noteVisit(donor, donation.time);
    if (!isReadyToRise(realm, guild)) contribute(donor, donation.time);
    if (isReadyToRise(realm, guild) && isAwake(masterOf(guild)))
        raiseGuild(realm.player(masterOf(guild)), donation.time);
}

// --- Masters answer

bool isDue(const Realm& realm, const Value& asked)
{
    return asked.truthy() && realm.clock().seconds() >= rt::toInt64(asked) + timeToAnswer;
}

void answerApplications(Realm& realm, const Key& id, const GuildRecord& guild)
{
    for (const Value application : rt::deepCopy(guild.applications()).items())
        if (isDue(realm, application["time"]))
            answerApplication(realm.player(rt::toText(application["uid"])), id, freeSeatsOf(realm, guild) > 0);
}

void answerRequest(Realm& realm, const Key& id, const GuildRecord& guild, const std::string& hostMaster)
{
    if (!isDue(realm, guild.request()["sendTime"]) || takeInGuild(realm, id)) return;
    closeRequest(realm, id);
    const Player master = realm.player(masterOf(guild));
    sendMail(realm, {.to = master.uid(),
                     .title = plainLine(master, "gangMail_noRoom"),
                     .text = plainLine(master, "gangMail_noRoomText"),
                     .sender = hostMaster});
}

// --- Those without a guild apply to those of the players

std::optional<Player> nextSuitor(Realm& realm, const GuildRecord& guild, const Value& asked)
{
    for (const Player& player : realm.players())
        if (Realm::isResident(player.uid()) && !guildIdOf(player) && !hasApplied(guild, player.uid()) &&
            realm.clock().seconds() >= rt::toInt64(asked[player.uid()]) + askingAgain)
            return player;
    return {};
}

void sendSuitors(Realm& realm, const Key& id, const GuildRecord& guild)
{
    const std::int64_t now = realm.clock().seconds();
    auto next =
        rt::toInt64(realm.peek(life)["suitors"][id]["next"].orElse(rt::toInt64(guild["createTime"]) + firstApplicant));
    if (now < next) return;
    const Value suitors = realm.area(life).ensure("suitors", id), asked = suitors.ensure("asked");
    for (; next <= now; next += nextApplicant) {
        const auto suitor = nextSuitor(realm, guild, asked);
        if (!suitor || guild.applications().size() >= freeSeatsOf(realm, guild)) {
            next = now;
            continue;
        }
        applyTo(*suitor, id);
        asked.set(suitor->uid(), now);
    }
    suitors.set("next", next);
}

// --- Each day at noon they open the boss of a guild in which somebody plays

bool isPlayedIn(const GuildRecord& guild)
{
    for (const auto& [uid, member] : guild.members().entries())
        if (!Realm::isResident(uid.text())) return true;
    return false;
}

void openBoss(Realm& realm, const Key& id, const GuildRecord& guild)
{
    constexpr std::int64_t opens = 12 * hour, closes = 23 * hour;
    const std::int64_t now = realm.clock().seconds(), time = Clock::calendar.secondOfDay(now);
    if (time >= opens && time < closes && now >= rt::toInt64(guild["bossOpen"]["endTime"]) && isPlayedIn(guild))
        openGuildBossFor(realm, id);
}

// It only peeks until something is due, since every area that is asked for is searched for changes.
void live(Realm& realm)
{
    const Value all = realm.peek(realm.serverKey())["gang"];
    const std::int64_t now = realm.clock().seconds();
    const auto since = std::max(rt::toInt64(realm.peek(life)["donatedUntil"].orElse(realm.begun())), now - week);
    for (const auto& [key, guild] : all.entries()) {
        const Key id = key;
        for (const Donation& donation : donationsBetween(guild, since, now)) {
            donate(realm, donation);
            realm.area(life).set("donatedUntil", now);
        }
        if (isAwake(masterOf(guild))) {
            answerApplications(realm, id, guild);
            openBoss(realm, id, guild);
        }
        if (!Realm::isResident(masterOf(guild))) sendSuitors(realm, id, guild);
        const std::string hostMaster = masterOf(all[hostAskedBy(guild)]);
        if (!hostMaster.empty() && isAwake(hostMaster)) answerRequest(realm, id, guild, hostMaster);
    }
}

} // namespace

// The verb does at once what the next second would.
extern const Feature guildLife;
const Feature guildLife{.name = "guildLife",
                        .begin = &begin,
                        .second = [](Player& player) { live(player.realm()); },
                        .verbs = {{"guildLife", [](Realm& realm, const Value&) { live(realm); }}}};

} // namespace server
