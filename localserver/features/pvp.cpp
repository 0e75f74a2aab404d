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

const std::string areaName = "pvpAllUser1";

constexpr std::size_t mostHolders = 15;
constexpr int garrison = 3;

Value settingsOf(const Realm& realm) { return realm.content().table("basicPub")["pvp"]; }
bool hasSharedWorld(const Realm& realm) { return realm.content().table("pvpCityData").isRecord(); }

// --- Seasons. The first began with the week in which the realm did; the old and the new tables take turns.

void keepSeason(Realm& realm)
{
    const auto length = rt::toInt64(settingsOf(realm)["season"]["seasonTotalTime"]);
    if (length <= 0) return;
    const auto first = Clock::calendar.startOf(Calendar::WEEK, realm.begun());
    const auto number = std::max<std::int64_t>(realm.clock().seconds() - first, 0) / length;
    const auto start = first + number * length;
    if (realm.peek(areaName)["basic"]["pvpPeriodObj"]["periodStartTs"] == start) return;
    realm.area(areaName).ensure("basic").set("pvpPeriodObj",
                                             rt::record({{"periodStartTs", start}, {"isNewPvp2", number % 2 == 1}}));
}

// Once in each period, to those who hold the most cities when its fights are over.
void rewardLeaders(Realm& realm)
{
    constexpr int leaders = 3;
    const Season season(settingsOf(realm), realm.peek(areaName)["basic"]["pvpPeriodObj"], realm.clock().seconds(),
                        Clock::calendar);
    if (!season.start() || season.state() != Season::REWARD) return;
    const std::string period = rt::textOf(season.start(), "_", season.periodIndex());
    if (realm.hidden()["rewardedPeriod"] == period) return;
    realm.hidden().set("rewardedPeriod", period);

    for (int rank = 0; const Value holder : holdersOf(realm.peek(areaName).cities()).slice(0, leaders).items()) {
        const std::string uid = rt::toText(holder["uid"]), prize = rt::textOf("pvpLeader", rank++);
        if (!realm.has(uid) || Realm::isResident(uid)) continue;
        const Player leader = realm.player(uid);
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

// The best cities first. Those in which newcomers begin stay free.
std::vector<Key> citiesToHold(const Realm& realm, const Value& cities)
{
    const Value rows = realm.content().table("pvpCityCon"), settings = settingsOf(realm);
    std::vector<Key> keys;
    for (const auto& [key, city] : cities.entries()) {
        const bool isStart =
            settings["startFightCity"].indexOf(key) >= 0 || settings["startFightCity1"].indexOf(key) >= 0;
        if (!isStart && rows[city["id"]]["type"] == int(CITY_ORDINARY)) keys.push_back(key);
    }
    std::ranges::stable_sort(keys, std::greater(), [&](const Key& key) { return cities[key]["lv"].number(); });
    return keys;
}

// A neighbour if he has one, so that his cities hang together.
Key nextFor(const Value& rows, const Value& kingdom, const std::vector<Key>& free)
{
    const auto near = roadsFrom(rows[kingdom["mainCity"]]);
    const auto found = std::ranges::find_first_of(free, near);
    return found != free.end() ? *found : kingdom.has("mainCity") ? Key() : free.front();
}

// His garrisons are doubles of his generals at home, who stay there for whatever else he takes part in.
void station(Player& holder, const AreaTree& area, const Key& cityKey)
{
    const Value there = area.ensureGeneralsOf(holder.uid());
    const PvpStanding standing = holder.block(4);
    int passed = 0, placed = 0;
    for (const auto& [key, general] : holder.generals().entries()) {
        if (placed == garrison) break;
        if (passed++ < there.size() - placed) continue;
        const Value twin = rt::deepCopy(general);
        twin.erase("timeStamp");
        twin.erase("chiefKey");
        twin.set("cityId", cityKey);
        there.set(key.text() + "p", twin);
        ++placed;
    }
    area.city(cityKey).setOwner(holder.uid());
    standing.setForces(standing.cities() + 1, there.size());
}

// The players with the most generals take a seat each, and then one more city beside it as far as there is any.
void settle(Realm& realm, const AreaTree& area)
{
    std::vector<Player> holders = realm.players();
    rt::sortBy(
        holders, [](const Player& player) { return player.generals().size(); }, rt::Order::falling);
    if (holders.size() > mostHolders) holders.erase(holders.begin() + mostHolders, holders.end());
    std::vector<Key> free = citiesToHold(realm, area.cities());
    for (int round = 0; round < 2; ++round)
        for (Player& holder : holders) {
            if (free.empty()) return;
            const Value kingdom = area.ensureKingdomOf(holder.uid());
            const Key cityKey = nextFor(realm.content().table("pvpCityCon"), kingdom, free);
            if (!cityKey) continue;
            std::erase(free, cityKey);
            station(holder, area, cityKey);
            if (!round) kingdom.set("mainCity", cityKey);
        }
}

void begin(Realm& realm)
{
    if (!hasSharedWorld(realm)) return;
    const Value area = realm.area(areaName), cities = area.ensure("citys");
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
    player.block(4).set("pvpData",
                        rt::record({{"areaName", areaName}, {"pvpState", 0}, {"genNum", 0}, {"cityNum", 0}}));
}

} // namespace

extern const Feature pvp;
const Feature pvp{.name = "pvp", .begin = &begin, .join = &join, .second = &second};

} // namespace server
