// The world that all players of a server share: its cities, those who hold them at first, and its seasons.
#include "basic/usrdtsystem/rules/Cities.h"

#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/Season.h"
#include "localserver/Campaign.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/features/mail.h"
#include "runtime/value/Sort.h"

namespace server {

namespace {

using namespace game::rules;
using rt::Key;
using rt::Value;

constexpr int garrison = 3;

Value settingsOf(const Realm& realm) { return realm.content().table("basicPub")["pvp"]; }
AreaTree seenWorld(const Realm& realm) { return realm.peek(realm.sharedKey()); }
bool hasSharedWorld(const Realm& realm) { return realm.content().table("pvpCityData").isRecord(); }

// --- Seasons. The first began with the week in which the realm did; the old and the new tables take turns.

// Undefined before the first.
Value seasonAt(const Realm& realm, std::int64_t time)
{
    const auto length = rt::toInt64(settingsOf(realm)["season"]["seasonTotalTime"]);
    const auto first = Clock::calendar.startOf(Calendar::WEEK, realm.begun());
    if (length <= 0 || time < first) return {};
    const auto number = (time - first) / length;
    return rt::record({{"periodStartTs", first + number * length}, {"isNewPvp2", number % 2 == 1}});
}

void keepSeason(Realm& realm)
{
    const Value season = seasonAt(realm, realm.clock().seconds());
    if (season["periodStartTs"] != seenWorld(realm)["basic"]["pvpPeriodObj"]["periodStartTs"])
        realm.area(realm.sharedKey()).ensure("basic").set("pvpPeriodObj", season);
}

// Once in each period, to those who hold the most cities when its fights are over. No city changes hands while nobody
// plays, so whoever comes back later makes up for the last period that he has missed.
void rewardLeaders(Realm& realm)
{
    constexpr int leaders = 3;
    const Value settings = settingsOf(realm);
    // It lies in the last period whose fights are over by now.
    const auto then = realm.clock().seconds() - rt::toInt64(settings["season"]["momentBanWarTime"]) - 1;
    const Season season(settings, seasonAt(realm, then), then, Clock::calendar);
    if (season.periodIndex() < 0) return;
    const std::string period = rt::textOf(season.start(), "_", season.periodIndex());
    // Or the clock was set back. As mere texts, times before September 2001 would be later than those of today.
    if (::strverscmp(realm.peek("hiddenall")["rewardedPeriod"].text().c_str(), period.c_str()) >= 0) return;
    realm.hidden().set("rewardedPeriod", period);

    for (int rank = 0; const Value holder : holdersOf(seenWorld(realm).cities()).slice(0, leaders).items()) {
        const std::string uid = rt::toText(holder["uid"]), prize = rt::textOf("pvpLeader", rank++);
        if (!realm.has(uid) || Realm::isResident(uid)) continue;
        const Player leader = realm.player(uid);
        if (PvpStanding(leader.block(4)).atWarSince() >= Clock::calendar.startOf(Calendar::WEEK, then, 1))
            continue; // he came under an older program, which had left that period unpaid
        sendMail(realm,
                 {.to = uid,
                  .title = plainLine(leader, "pvpMail_season"),
                  .text = plainLine(leader, "pvpMail_place", rt::record({{"num", holder["cityNum"]}, {"place", rank}})),
                  .rewards = rolledPackage(realm, prize)});
    }
}

void second(Player& player)
{
    keepSeason(player.realm());
    rewardLeaders(player.realm());
}

// --- The beginning

// His garrisons are doubles of his generals at home, who stay there for whatever else he takes part in.
void station(Player& holder, const AreaTree& area, const Key& cityKey)
{
    const Value there = area.ensureGeneralsOf(holder.uid());
    const PvpStanding standing = holder.block(4);
    const int doubled = there.size(); // the first of them, in the cities before this one
    for (int index = 0; const auto& [key, general] : holder.generals().entries()) {
        if (index++ < doubled) continue;
        if (there.size() == doubled + garrison) break;
        const Value twin = rt::deepCopy(general);
        twin.erase("timeStamp");
        twin.erase("chiefKey");
        twin.set("cityId", cityKey);
        there.set(key.text() + "p", twin);
    }
    area.city(cityKey).setOwner(holder.uid());
    standing.setForces(standing.cities() + 1, there.size());
}

// Lords of all degrees take the seats, from the least to the greatest.
void settle(Realm& realm, const AreaTree& area)
{
    std::vector<Player> lords = realm.players();
    if (lords.empty()) return;
    rt::sortBy(lords, [](const Player& player) { return player.generals().size(); }, rt::Order::falling);
    std::ranges::reverse(lords); // of equals the first is the greater
    const Value seats = settingsOf(realm)["seats"];
    for (int i = 0; i < seats.size(); ++i) {
        Player& lord = lords[std::size_t(i) * (lords.size() - 1) / std::size_t(std::max(seats.size() - 1, 1))];
        area.ensureKingdomOf(lord.uid()).set("mainCity", seats[i][0]);
        for (const Value city : seats[i].items())
            station(lord, area, keyOf(city));
    }
}

void begin(Realm& realm)
{
    if (!hasSharedWorld(realm)) return;
    const Value area = realm.area(realm.sharedKey()), cities = area.ensure("citys");
    for (const auto& [key, row] : realm.content().table("pvpCityData").entries()) {
        if (!row.isRecord()) continue; // its version
        cities.set(key, rt::deepCopy(row));
        cities[key].ensure("addObj");
    }
    settle(realm, area);
    dealFlags(area);
    keepSeason(realm);
}

void join(Player& player)
{
    if (!hasSharedWorld(player.realm())) return;
    const std::string area = player.realm().sharedKey();
    player.block(4).set("pvpData", rt::record({{"areaName", area}, {"pvpState", 0}, {"genNum", 0}, {"cityNum", 0}}));
}

} // namespace

extern const Feature pvp;
const Feature pvp{.name = "pvp", .begin = &begin, .join = &join, .second = &second};

} // namespace server
