// The rules of the arena's ladders and of the ennoblement war, for client and server alike. Places and ranks count
// from 0.
#pragma once

#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

// --- Ladders

struct Ladder
{
    static constexpr auto MULTI = "multi", FIXED = "fixed", SINGLE = "single";
    static constexpr int firstSingleCategory = 2;

    std::string listType = {};
    int smallType = 0; // of a single one: its category less 2
    std::string singleGid = {};

    static Ladder of(const rt::Value& fields);
    static std::optional<Ladder> ofKey(std::string_view key);
    std::string key() const; // "yanwutaiList_single_0_g1004"
    rt::Value into(const rt::Value& record) const;

    bool isGroup() const { return listType == MULTI; }
    bool isSingle() const { return listType == SINGLE; }
    int nameType() const // as the catalogue counts; a request may name any number
    {
        return saturated(double(smallType) + (isSingle() ? firstSingleCategory : 0));
    }

    rt::Value row(const Tables& tables) const;                 // nothing for one that the table lacks
    std::vector<rt::Key> generals(const Tables& tables) const; // who may fight there, its own first; none: anybody
    bool admits(const Tables& tables, const std::vector<rt::Key>& genIds) const;
    int teams() const { return isGroup() ? 2 : 1; }
};
std::vector<Ladder> allLadders(const Tables& tables);

inline constexpr int noPlace = 1000;
bool mayChallenge(const Tables& tables, int ownPlace, int target);
int rewardTierOf(int scorePlace);
inline constexpr int scoreForFounding = 20, scoreForEntering = 10;

// His record "ywtList", as it counts at this moment.
struct ArenaRecord
{
    const Tables& tables;
    rt::Value record;
    Calendar calendar;
    std::int64_t now;

    int challengesUsed() const;
    int challengeLimit(int vipLevel) const;
    bool isRewardTaken() const;
    int maxSkillUses() const;
    int maxSkillLimit() const;
};

// --- The war

enum WarRequest
{
    WAR_SIGN_UP,
    WAR_ENTRANTS,
    WAR_TEAM,
    WAR_SLOGAN,
    WAR_SEASON,
    WAR_OPPONENTS,
    WAR_FIGHT,
    WAR_STANDINGS,
    WAR_REVIVE,
    WAR_CLAIM
};

struct WarPeriod
{
    enum State
    {
        SIGN_UP,
        BATTLE,
        REWARD
    };
    int version = 0; // of the season
    int state = -1;  // where there is no war
    std::int64_t start = 0, end = 0;

    static WarPeriod at(const Tables& tables, const Calendar& calendar, std::int64_t now);
};
bool hasSignedUp(const rt::Value& warRecord, int version);
int isWarInSignUp(const Standing& player, const rt::Key& missId); // for the terms of missions
int isSignedUpForWar(const Standing& player, const rt::Key& missId);

inline constexpr int warSeats = 8;
int warRounds(const Tables& tables);
int warOpponents(const Tables& tables);
int leastEntrants(const Tables& tables);
int longestSlogan(const Tables& tables);
double warPowerScale(const Tables& tables, int roundsWon);
bool isWarTeamAlive(const rt::Value& warRecord);

struct WarPrize
{
    const char* key; // of "atvRwd"
    int position;
};
WarPrize warPrizeOf(int rank);

// --- The shared world

rt::Value holdersOf(const rt::Value& cities); // {uid, cityNum}, the most first

} // namespace game::rules
