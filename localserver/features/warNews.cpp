#include "localserver/features/warNews.h"

#include "basic/net/command/PlayerCommands.h"
#include "localserver/Feature.h"
#include "localserver/PlayDays.h"
#include "localserver/features/chat.h"
#include "localserver/features/mail.h"
#include "localserver/features/neighbours.h"
#include "localserver/features/people.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

using rt::Key;
using rt::Value;

constexpr int mostLinesInLetter = 12, daysKept = 7;
constexpr double clearlyStronger = 1.25; // with less, the same two armies win in turn

const std::string keeper = "warNews"; // the area: by city {taken, held}, the last entry of either end

void keep(Realm& realm, const Key& cityKey, const char* end, const Value& entry)
{
    realm.area(keeper).ensure(cityKey).set(end, rt::deepCopy(entry));
}

int troopsOf(const Value& members)
{
    int troops = 0;
    for (const Value role : members.items())
        troops += std::max(rt::toInt(role["hp"]), 0);
    return troops;
}

// Whom earlier fights have left short of troops. Only players' generals have wounds.
int lackingTroops(const Player& attacker, const Value& team)
{
    const Value generals = attacker.realm().peek(attacker.pvpKey()).generalsOf(rt::toText(team["id"]));
    double lacking = 0;
    for (const Value member : team["member"].items()) {
        const game::rules::FighterRecord role = member;
        lacking += std::max(0.0, generals[role.general()]["wound"]["full"].number() - role.troops());
    }
    return int(lacking);
}

int skillLevels(const Value& members)
{
    int levels = 0;
    for (const Value role : members.items())
        for (const char* list : {"skillList", "skillListB"})
            for (const Value skill : role[list].items())
                levels += rt::toInt(skill["level"]);
    return levels;
}

Force forceOf(const Player& attacker, const Value& fight, int side)
{
    const Value team = fight["startTeam"][side], members = team["member"];
    return {.power = powerOf(members),
            .generals = int(members.size()),
            .troops = troopsOf(members),
            .lacking = lackingTroops(attacker, team),
            .skills = skillLevels(members),
            .strikesFirst = fight["createTurn"] == side};
}

// The reason and the terms go into the log with the figures that they name.
Value entryOf(const CityFight& ended)
{
    const Force attack = forceOf(ended.attacker, ended.fight, 0), defence = forceOf(ended.attacker, ended.fight, 1);
    const bool isHeld = ended.outcome == REPELLED;
    const char* why = ended.fight["startTeam"][1]["id"] != ended.holder
                          ? "pvpLog_why_empty"
                          : reasonFor(isHeld ? defence : attack, isHeld ? attack : defence, isHeld);
    return rt::record({{"cityKey", ended.cityKey},
                       {"cityName", ended.city},
                       {"why", why},
                       {"attackers", attack.generals},
                       {"defenders", defence.generals},
                       {"attackTroops", attack.troops},
                       {"defendTroops", defence.troops},
                       {"leftTroops", troopsOf(ended.fight["nowTeam"][int(isHeld)]["member"])}, // the winner's
                       {"lackingTroops", (isHeld ? attack : defence).lacking},                  // the loser's
                       {"attackSkills", attack.skills},
                       {"defendSkills", defence.skills},
                       {"attackPower", int(attack.power)},
                       {"defendPower", int(defence.power)},
                       {"terms", ended.outcome == TRIBUTE ? "pvpLog_tribute" : ""},
                       {"tribute", ended.tribute},
                       {"defenderName", plainLine(ended.attacker, "pvpLog_nobody")}}); // unless there is one
}

std::string clockTime(std::int64_t ts)
{
    const auto minute = Clock::calendar.secondOfDay(ts) / 60;
    const auto twoDigits = [](std::int64_t number) { return rt::textOf(number < 10 ? "0" : "", number); };
    return twoDigits(minute / 60) + ":" + twoDigits(minute % 60);
}

std::string dateOf(std::int64_t ts)
{
    const rt::UtcDate date = Clock::calendar.reading(ts);
    return rt::textOf(date.month() + 1, "月", date.day(), "日");
}

std::string detailsOf(const Player& reader, const Value& entry)
{
    std::string text;
    for (const char* field : {"terms", "why"})
        if (entry[field].truthy()) text += plainLine(reader, entry[field].text(), entry);
    return text;
}

std::string lineOf(const Player& reader, const Value& entry)
{
    const int part = entry["attacker"] != reader.uid();
    return plainLine(reader, rt::textOf("newPvpTip_", entry["outcome"], "_", part), entry) + detailsOf(reader, entry);
}

// --- The chat

void announceTo(Realm& realm, const CityFight& ended, const Value& entry)
{
    if (ended.outcome == REPELLED) return;
    const char* text = ended.holder.empty()     ? "chat_warSettled"
                       : ended.outcome == TAKEN ? "chat_warTaken"
                                                : "chat_warTribute";
    announce(realm, systemLine(realm, text,
                               rt::record({{"time", clockTime(ended.attacker.now())},
                                           {"winner", entry["attackerName"]},
                                           {"loser", entry["defenderName"]},
                                           {"city", ended.city}})));
}

// The winner boasts, or the loser swallows it, whichever of them nobody plays. Of two such, they take turns.
void letOneOfThemSpeak(Realm& realm, const CityFight& ended, const Value& entry)
{
    const bool winnerMay = Realm::isResident(ended.attacker.uid()), loserMay = Realm::isResident(ended.holder);
    if (ended.outcome != TAKEN || ended.holder.empty() || !(winnerMay || loserMay)) return;
    const bool isWinner = winnerMay && (!loserMay || rt::randomIndex(2));
    const Player speaker = isWinner ? ended.attacker : realm.player(ended.holder);
    const Value other = entry[isWinner ? "defenderName" : "attackerName"];
    sayLater(
        speaker, game::DoChatAction::WORLD,
        filled(nextLine(speaker, isWinner ? "won" : "lost"), rt::record({{"city", ended.city}, {"other", other}})));
}

// --- To whom it befell

void writeToLoser(Realm& realm, const CityFight& ended, const Value& entry)
{
    if (ended.outcome == REPELLED || !realm.has(ended.holder) || Realm::isResident(ended.holder)) return;
    if (!Realm::isResident(ended.attacker.uid())) return; // he may write himself
    const Player loser = realm.player(ended.holder);
    const Value names = rt::record({{"city", ended.city}, {"other", loser.name()}});
    sendMail(realm, {.to = ended.holder,
                     .title = plainLine(loser, "pvpMail_title", names),
                     .text = filled(nextLine(ended.attacker, ended.outcome == TAKEN ? "toLoser" : "toPayer"), names) +
                             "\n\n" + detailsOf(loser, entry),
                     .sender = ended.attacker.uid(),
                     .days = daysKept});
}

// Whoever gives his side its orders himself sees how it ends. Who only watches is not told before he has seen it.
void tellDefender(Realm& realm, const CityFight& ended)
{
    if (!realm.has(ended.holder) || Realm::isResident(ended.holder)) return;
    if (ended.fight["nowTeam"][1]["inputControl"] != ended.holder)
        notify(realm.player(ended.holder), rt::textOf("pvp_outcome", int(ended.outcome)),
               rt::record({{"name", ended.attacker.name()}, {"city", ended.city}}),
               ended.fight["watchUids"].indexOf(ended.holder) >= 0);
}

// Once after each login: what the log has about him that he was not here to see.
void writeWhatHeMissed(Player& player)
{
    Realm& realm = player.realm();
    const Value seen = realm.peek("hidden" + player.uid()), log = seen["pvpLog"];
    const std::int64_t told = rt::toInt64(seen["warToldUntil"]), newest = rt::toInt64(log[0]["ts"]);
    if (newest <= told) return;
    player.hidden().set("warToldUntil", newest);

    const auto play = playOf(player);
    std::vector<std::string> lines;
    for (const Value entry : log.items()) {
        const std::int64_t time = rt::toInt64(entry["ts"]);
        if (time <= told || time < play.lastLogout() || time >= play.lastLogin()) continue;
        lines.insert(lines.begin(), dateOf(time) + clockTime(time) + "　" + lineOf(player, entry));
        if (std::ssize(lines) == mostLinesInLetter) break;
    }
    if (lines.empty()) return;
    std::string all;
    for (const std::string& line : lines)
        all += line + "\n";
    sendMail(realm, {.to = player.uid(),
                     .title = plainLine(player, "pvpMail_missed"),
                     .text = all + "\n" + plainLine(player, "pvpMail_more"),
                     .days = daysKept});
}

} // namespace

const char* reasonFor(const Force& winner, const Force& loser, bool isHeld)
{
    const auto isMore = [](double one, double other) { return one > clearlyStronger * other; };
    if (isMore(winner.power, loser.power)) return isHeld ? "pvpLog_why_stronger" : "pvpLog_why_weaker";
    // Else it is what the winner was ahead in by most.
    const double before = loser.troops, troops = winner.troops / before, wounds = (before + loser.lacking) / before,
                 each = winner.power / winner.generals / (loser.power / loser.generals),
                 most = std::max({troops, wounds, each});
    const bool isSkilled = isMore(double(winner.skills) / winner.generals, double(loser.skills) / loser.generals);
    if (!isMore(most, 1))
        return isSkilled                           ? "pvpLog_why_skilled"
               : winner.strikesFirst               ? "pvpLog_why_first"
               : isMore(loser.power, winner.power) ? "pvpLog_why_upset"
                                                   : "pvpLog_why_even";
    if (most == each) return "pvpLog_why_picked";
    if (most == wounds) return "pvpLog_why_worn";
    return isSkilled ? "pvpLog_why_trained" : "pvpLog_why_troops"; // neither would have been enough alone
}

void tellOfAttack(const Player& attacker, const std::string& holder, const std::string& city)
{
    if (Realm& realm = attacker.realm(); realm.has(holder) && !Realm::isResident(holder))
        notify(realm.player(holder), "pvp_attacked", rt::record({{"name", attacker.name()}, {"city", city}}));
}

void tellOfFight(const CityFight& ended)
{
    Realm& realm = ended.attacker.realm();
    const Value entry = entryOf(ended);
    writeWarLog(ended.attacker, realm.has(ended.holder) ? std::optional(realm.player(ended.holder)) : std::nullopt,
                ended.outcome, entry);
    if (realm.has(ended.holder) || ended.outcome == TAKEN)
        keep(realm, ended.cityKey, ended.outcome == TAKEN ? "taken" : "held", entry);
    announceTo(realm, ended, entry);
    letOneOfThemSpeak(realm, ended, entry);
    writeToLoser(realm, ended, entry);
    tellDefender(realm, ended);
    if (ended.outcome == TRIBUTE) // he sees that he has won, and the city is not his
        notify(ended.attacker, "newPvpTip_2_0", entry, true);
}

void tellOfMove(const Player& holder, Outcome outcome, const Key& cityKey, const std::string& city)
{
    const Value entry = rt::record({{"cityKey", cityKey}, {"cityName", city}});
    writeWarLog(holder, {}, outcome, entry);
    if (outcome == SETTLED) keep(holder.realm(), cityKey, "taken", entry);
    announce(holder.realm(), systemLine(holder.realm(), outcome == SETTLED ? "chat_warSettled" : "chat_warGivenUp",
                                        rt::record({{"time", clockTime(holder.now())},
                                                    {"winner", holder.name()},
                                                    {"holder", holder.name()},
                                                    {"city", city}})));
}

Value fightsFor(const Realm& realm, const Key& cityKey) { return realm.peek(keeper)[cityKey]; }

std::string dayAndTime(const Player& reader, std::int64_t ts)
{
    const int days = Clock::calendar.daysBetween(reader.now(), ts);
    return (days > 1 ? dateOf(ts) : plainLine(reader, days ? "Yesterday" : "Today")) + clockTime(ts);
}

extern const Feature warNews;
const Feature warNews{.name = "warNews", .second = &writeWhatHeMissed};

} // namespace server
