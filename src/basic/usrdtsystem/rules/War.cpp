#include "basic/usrdtsystem/rules/War.h"

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "basic/usrdtsystem/rules/records/MissionRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr int endless = 1'000'000;

} // namespace

// --- Costs

int attackMoney(const Tables& tables, int generals, int cityLevel)
{
    const Value settings = tables.settings("march");
    return saturated(generals * (settings["money"].number() + settings["moneyPerLevel"].number() * cityLevel));
}

int attackFood(const Tables& tables, int money)
{
    return saturated(std::round(money * tables.settings("march")["foodShare"].number()));
}

Value attackCost(const Tables& tables, int generals, int cityLevel)
{
    const auto wealth = [](std::string_view id, int num) {
        return rt::record({{"type", GRwdCost::TYPE_WEALTH}, {"id", id}, {"num", num}});
    };
    const int money = attackMoney(tables, generals, cityLevel);
    return rt::array({wealth(GRwdCost::ID_GAME_MONEY, money), wealth(GRwdCost::ID_FOOD, attackFood(tables, money))});
}

int marchPoints(const Tables& tables) { return rt::toInt(tables.settings("moveMaxTLNum").orElse(1)); }

// --- The map

std::vector<Key> War::citiesOf(const std::string& owner) const
{
    std::vector<Key> keys;
    for (const auto& [key, record] : area.cities().entries())
        if (ownerOf(key) == owner) keys.push_back(key);
    return keys;
}

RoadNet War::roads() const
{
    return {[this](const Key& key) { return roadsFrom(row(key)); }, [this](const Key& key) { return isOwn(key); }};
}

int War::generalsIn(const Key& key) const
{
    int count = 0;
    for (const GeneralRecord general : generals().items())
        count += general.isIn(key.text()) && !general.isAssistant();
    return count;
}

int War::generalsAtHome() const
{
    int count = 0;
    for (const Key& key : ownCities())
        count += generalsIn(key);
    return count;
}

int War::roomIn(const Key& key) const
{
    const int limit = generalLimit(tables.settings("city"), city(key).level(), isPvp);
    const bool isSeat = !isPvp && kingdom(uid).mainCity() == key;
    return isSeat || !limit ? endless : limit - generalsIn(key);
}

double War::shareLeft(const Key& key) const
{
    return isPvp ? sharedDropShare(tables.settings("pvp")["lianji"], city(key), now, calendar)
                 : ownDropShare(city(key), privilege("resReTimesAddNum"), now, calendar);
}

// --- Attacks

std::vector<Key> War::sourcesFor(const Key& target) const
{
    auto near = roadsFrom(row(target));
    std::erase_if(near, [&](const Key& key) { return !isOwn(key); });
    return near;
}

Why War::whyNotTarget(const Key& target) const
{
    if (!city(target).isRecord() || city(target).isHidden()) return "map_hidden";
    if (isOwn(target)) return "map_fight_own";
    if (typeOf(target) == CITY_ARENA) return "map_fight_arena";

    if (!isNewcomer() && sourcesFor(target).empty()) return "map_fight_noSource";
    if (isNewcomer() && !mayFightIn()) return "map_pvp_settleFirst";
    if (isNewcomer() && !isStartCity(target)) return "map_pvp_noStart";

    if (yieldsDropOuts(typeOf(target)) && shareLeft(target) <= 0)
        return {"map_fight_empty", Why::OTHER, until([=](const War& later) { return later.shareLeft(target) > 0; })};
    return isPvp ? whyNotSharedTarget(target) : whyNotYet(target);
}

// A city opens when the story has come to it, so that what is told there is true.
Why War::whyNotYet(const Key& target) const
{
    const Value gate = tables.settings("story")["gates"][target];
    const MissionRecord opener = missions[keyOf(gate["after"])];
    return gate.isNothing() || opener.hasEverEnded() ? Why() : keyOf(gate["text"]);
}

Why War::whyNotSharedTarget(const Key& target) const
{
    const std::string owner = ownerOf(target);
    if (isFoughtFor(target)) return "map_fight_running";
    if (yieldsDropOuts(typeOf(target)))
        return duringPause("map_fight_wait", raidedAt(target),
                           rt::toInt(tables.settings("pvp")["lianji"]["cdSecTime"]));

    if (!season().canFight())
        return {"map_pvp_hours", Why::OTHER, until([](const War& later) { return later.season().canFight(); })};
    if (const Why why = whyNotDuringTruce(owner)) return why;
    if (isNewcomer())
        return duringPause("map_fight_wait", standing.lastAttackFromOutside(), setting("pveFightToPvpCDTime"));
    if (const Why why = duringPause("map_pvp_newcomer", standing.atWarSince(), setting("jinru_jinzhan"))) return why;
    if (isUnderTruce(uid)) return {"map_pvp_ownTruce", Why::OWN_TRUCE, [left = truceOf(uid)] { return left; }};

    if (owner.empty()) {
        if (emptyCitiesToday() >= setting("fightKongDayNum")) return "map_pvp_emptyCount";
        const int pause = privilege("pvpSeizeDesCityCDTime") * int(Calendar::minute);
        return duringPause("map_pvp_emptyWait", standing.attacksOnEmpty().last, pause);
    }

    const bool isFree = season().state() == Season::NO_LIMIT_FIGHT;
    if (fightsToday() >= privilege("pvpDayFtNum") + (isFree ? setting("warTimeFightNumPlus") : 0))
        return "map_pvp_dayCount";
    return isFree || hasDeclared(owner) ? Why() : Why("map_pvp_undeclared", Why::UNDECLARED);
}

Why War::whyNotGeneral(const Key& genKey, int points) const
{
    const GeneralRecord general = this->general(genKey);
    if (!general.isRecord() || !isGeneralLegal(tables, general, now)) return "map_fight_noGen";
    if (general.isOnTask() || general.isAssistant() || holdsPost(city(general.city()), genKey)) return "map_gen_busy";
    if (isFoughtFor(general.city())) return "map_gen_besieged";
    if (staminaOf(tables, general, configOf(tables, general), vipLevel, now).points >= points) return {};
    return tired({genKey}, points);
}

Why War::whyNotTeam(const GenKeys& team, const Key& source, int points) const
{
    if (team.empty()) return "map_fight_noGen";
    const auto joined = source ? roads().reachable(source) : ownCities();
    for (const Key& key : team) {
        if (std::ranges::count(team, key) > 1) return "map_fight_noGen";
        if (const Why why = whyNotGeneral(key, points)) // all have to have rested
            return why.willPass() ? tired(team, points) : why;
        if (!std::ranges::count(joined, general(key).city())) return "map_gen_cutOff";
    }
    return {};
}

// --- Marches

Why War::whyNotMarch(const GenKeys& genKeys, const Key& to) const
{
    if (!isOwn(to)) return "map_fight_notOwn";
    if (const Why why = whyNotTeam(genKeys, to, marchPoints(tables))) return why;

    const auto coming = std::ranges::count_if(genKeys, [&](const Key& key) { return general(key).city() != to; });
    return !coming ? "map_move_there" : coming > roomIn(to) ? Why("map_move_full", Why::NO_ROOM) : Why();
}

// --- The shared world

Season War::season() const { return {tables.settings("pvp"), area["basic"]["pvpPeriodObj"], now, calendar}; }

bool War::isLastToLeave(const GenKeys& genKeys) const { return isPvp && generalsAtHome() == std::ssize(genKeys); }

bool War::mayFightIn() const
{
    int free = 0;
    for (const auto& [key, record] : area.cities().entries())
        free += typeOf(key) == CITY_ORDINARY && ownerOf(key).empty();
    return !free || free < setting("canFightInCityNum");
}

bool War::isStartCity(const Key& key) const
{
    const bool isNew = area["basic"]["pvpPeriodObj"]["isNewPvp2"].truthy();
    return tables.settings("pvp")[isNew ? "startFightCity1" : "startFightCity"].indexOf(key) >= 0;
}

bool War::isLastOfOwner(const Key& key) const
{
    const std::string owner = ownerOf(key);
    return !owner.empty() && citiesOf(owner).size() == 1;
}

std::int64_t War::truceOf(const std::string& owner) const
{
    return truceLeft(tables.settings("pvp"), kingdom(owner), now);
}

bool War::hasDeclared(const std::string& owner) const { return rt::toInt64(kingdom(uid).declarations()[owner]) > now; }
int War::privilege(const Key& name) const { return rt::toInt(vipValue(tables, name, vipLevel)); }

Why War::whyNotDuringTruce(const std::string& owner) const
{
    const std::int64_t left = truceOf(owner);
    return left > 0 ? Why("map_pvp_truce", Why::OTHER, [left] { return left; }) : Why();
}

Why War::whyNotDeclare(const Key& cityKey) const
{
    const std::string owner = ownerOf(cityKey);
    if (!isPvp || isNewcomer()) return "map_pvp_settleFirst";
    if (owner.empty() || owner == uid) return "map_fight_own";
    if (hasDeclared(owner)) return "map_pvp_declared";
    if (!season().canDeclareWar())
        return {"map_pvp_declareHours", Why::OTHER,
                until([](const War& later) { return later.season().canDeclareWar(); })};

    int wars = 0;
    for (const auto& [enemy, end] : kingdom(uid).declarations().entries())
        wars += hasDeclared(enemy.text());
    return wars < rt::toInt(tables.settings("pvp")["season"]["declareWarDayNum"]) ? Why() : "map_pvp_declareCount";
}

Why War::whyNotSendIn(int count, const Key& to) const
{
    const bool isFree = city(to).isRecord() && typeOf(to) == CITY_ORDINARY && ownerOf(to).empty() && !isFoughtFor(to);
    if (isNewcomer() && !isFree) return "map_pvp_notFree";
    if (!isNewcomer() && !isOwn(to)) return "map_fight_notOwn";
    return count > roomIn(to) ? Why("map_move_full", Why::NO_ROOM) : Why();
}

Why War::tired(const GenKeys& team, int points) const
{
    return {"map_gen_tired", Why::OTHER, [war = *this, team, points] { return war.restOf(team, points); }};
}

std::int64_t War::restOf(const GenKeys& team, int points) const
{
    std::int64_t longest = 0;
    for (const Key& key : team) {
        const GeneralRecord general = this->general(key);
        const Stamina stamina = staminaOf(tables, general, configOf(tables, general), vipLevel, now);
        const int above = std::max(stamina.cap - points, 0) * StaminaRules(tables).secondsPerPoint;
        if (stamina.points < points) longest = std::max<std::int64_t>(longest, stamina.secondsToFull - above);
    }
    return longest;
}

Why War::duringPause(const char* text, std::int64_t since, int pause) const
{
    const std::int64_t left = since + pause - now;
    return left > 0 ? Why(text, Why::OTHER, [left] { return left; }) : Why();
}

// To the full minute.
Why::Wait War::until(const std::function<bool(const War&)>& holds) const
{
    return [later = *this, now = now, holds]() mutable -> std::int64_t {
        constexpr std::int64_t longest = 8 * Calendar::day;
        for (std::int64_t wait = Calendar::minute - now % Calendar::minute; wait < longest; wait += Calendar::minute) {
            later.now = now + wait;
            if (holds(later)) return wait;
        }
        return 0;
    };
}

Why War::whyNotLeave(const GenKeys& genKeys) const
{
    if (const Why why = whyNotTeam(genKeys, {}, 0)) return why;
    if (isPvp) return {};

    if (std::ranges::any_of(genKeys, [&](const Key& key) { return general(key).isA(customKingId); }))
        return "map_pvp_king";
    return generalsAtHome() > std::ssize(genKeys) ? Why() : "map_pvp_lastGen";
}

} // namespace game::rules
