// What one player may do on one map: whom he may attack, with whom, and where his generals may go. Windows and server
// ask the same questions.
#pragma once

#include "basic/usrdtsystem/rules/Roads.h"
#include "basic/usrdtsystem/rules/Season.h"
#include "basic/usrdtsystem/rules/Tables.h"
#include "basic/usrdtsystem/rules/records/AreaTree.h"
#include "basic/usrdtsystem/rules/records/PvpStanding.h"

namespace game::rules {

using GenKeys = std::vector<rt::Key>;

// Why not; a yes is an empty one.
class Why
{
public:
    enum Kind
    {
        OTHER,
        UNDECLARED, // but he may declare war. It comes last: nothing else stands in the way
        OWN_TRUCE,  // which he may end
        NO_ROOM
    };
    using Wait = std::function<std::int64_t()>;

    Why() = default;
    Why(std::nullptr_t) = delete;
    Why(const char* text, Kind kind = OTHER, Wait wait = {}) : text(text), kind(kind), wait_(std::move(wait)) {}
    Why(const rt::Key& text) : text(text) {}
    explicit operator bool() const { return bool(text); }
    bool willPass() const { return bool(wait_); }             // by itself
    std::int64_t wait() const { return wait_ ? wait_() : 0; } // in so many seconds

    rt::Key text; // its key
    Kind kind = OTHER;

private:
    Wait wait_; // worked out only for who asks
};

constexpr int attackPoints = 2; // of each general's action points
constexpr int seatsInTeam = 4, teamsInAttack = 2;
constexpr std::array<int, seatsInTeam> seatCells{3, 5, 0, 6}; // of the eight of a wave

int attackMoney(const Tables& tables, int generals, int cityLevel);
int attackFood(const Tables& tables, int money);
rt::Value attackCost(const Tables& tables, int generals, int cityLevel); // a list of GRwdCost
int marchPoints(const Tables& tables);

struct War
{
    const Tables& tables;
    AreaTree area;
    std::function<rt::Value(const rt::Key& cityKey)> row;
    bool isPvp;
    std::string uid;
    PvpStanding standing;
    int vipLevel;
    std::int64_t now;
    Calendar calendar;
    rt::Value missions; // the records of those in his own world

    // --- The map
    CityRecord city(const rt::Key& key) const { return area.city(key); }
    std::string ownerOf(const rt::Key& key) const { return city(key).owner(); }
    bool isFoughtFor(const rt::Key& key) const { return city(key)["inFightType"] == 1; } // in the shared world
    KingdomRecord kingdom(const std::string& owner) const { return area.kingdomOf(owner); }
    rt::Value generals() const { return area.generalsOf(uid); }
    GeneralRecord general(const rt::Key& key) const { return area.general(uid, key); }
    int typeOf(const rt::Key& key) const { return rt::toInt(row(key)["type"]); }
    bool isOwn(const rt::Key& key) const { return ownerOf(key) == uid; }
    std::vector<rt::Key> citiesOf(const std::string& owner) const;
    std::vector<rt::Key> ownCities() const { return citiesOf(uid); }
    RoadNet roads() const; // his cities are open
    int generalsIn(const rt::Key& key) const;
    int generalsAtHome() const; // in all his cities
    int roomIn(const rt::Key& key) const;
    double shareLeft(const rt::Key& key) const; // of a resource city

    // --- Attacks
    std::vector<rt::Key> sourcesFor(const rt::Key& target) const; // its neighbours that are his
    Why whyNotTarget(const rt::Key& target) const;
    Why whyNotGeneral(const rt::Key& genKey, int points) const;
    Why whyNotTeam(const GenKeys& team, const rt::Key& source, int points) const; // no source: from anywhere

    // --- Marches
    Why whyNotMarch(const GenKeys& genKeys, const rt::Key& to) const;

    // --- The shared world
    Season season() const;
    bool isNewcomer() const { return isPvp && ownCities().empty(); }
    bool mayFightIn() const; // so few cities are free that a newcomer may fight for one
    bool isStartCity(const rt::Key& key) const;
    bool isLastOfOwner(const rt::Key& key) const;         // then it is not taken, but pays tribute
    std::int64_t truceOf(const std::string& owner) const; // how many seconds of it are left
    Why whyNotDuringTruce(const std::string& owner) const;
    bool isUnderTruce(const std::string& owner) const { return truceOf(owner) > 0; }
    int fightsToday() const { return today(standing.attacks()); }
    int emptyCitiesToday() const { return today(standing.attacksOnEmpty()); }
    Why whyNotDeclare(const rt::Key& cityKey) const;
    Why whyNotSendIn(int count, const rt::Key& to) const;
    Why whyNotLeave(const GenKeys& genKeys) const;    // for the other area; asked of the one that they are in
    bool isLastToLeave(const GenKeys& genKeys) const; // without them he holds no city there any more

private:
    int today(const PvpStanding::Count& count) const { return calendar.isSameDay(count.last, now) ? count.times : 0; }
    std::int64_t raidedAt(const rt::Key& key) const { return rt::toInt64(city(key)["lianjiAttckTs"]); }
    Why whyNotYet(const rt::Key& target) const;
    Why whyNotSharedTarget(const rt::Key& target) const;
    bool hasDeclared(const std::string& owner) const;
    Why tired(const GenKeys& team, int points) const;
    Why duringPause(const char* text, std::int64_t since, int pause) const;
    Why::Wait until(const std::function<bool(const War& later)>& holds) const;
    std::int64_t restOf(const GenKeys& team, int points) const; // until each has so many
    int setting(const rt::Key& name) const { return rt::toInt(tables.settings("pvp")[name]); }
    int privilege(const rt::Key& name) const;
};

} // namespace game::rules
