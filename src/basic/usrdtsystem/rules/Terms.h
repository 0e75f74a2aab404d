// The language in which the tables say when a mission starts, shows, closes and may be finished. A rule is a record of
// terms, and all terms of one kind must hold:
//
//     "start_0":  {handleMode: "weekJudge", mainPar: [6, 7]}
//     "start_1":  {handleMode: "dataComp", handleData: ["9", "food"], extPar: "<", mainPar: 500}
//     "finish_0": {handleMode: "dataComp", handleData: ["fun", "ownCityNumFun"], extPar: ">=", mainPar: 3}
//
// Terms.cpp lists the modes, TermFunctions.cpp what may follow "fun". A term is judged for any moment, but what asks
// whether something happened today asks about the real day.
#pragma once

#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

enum class TermKind
{
    START,
    CLOSE,
    FINISH,
    SHOW
};
std::span<const rt::Key> termKeys(TermKind kind); // "start_0" to "start_10"

struct Term
{
    rt::Value handleMode, mainPar, extPar, handleData;
    rt::Key missId = {};     // whose counter, group and times are meant
    std::int64_t moment = 0; // 0 is now
    int depth = 0;           // how many terms are waiting for this one

    static Term of(const rt::Value& row, const rt::Key& missId, std::int64_t moment, int depth = 0);
    static Term ofOwnMission(const rt::Value& row, const rt::Key& missId, std::int64_t moment, int depth = 0);
};

enum Verdict
{
    FAILED = -1, // the term is malformed, or asks about something that is not there
    NO,
    YES
};
Verdict judge(const Standing& player, const Term& term);
bool holds(const Standing& player, Term term); // throws where the verdict is FAILED

// Of a rule by itself, gaps or not. Without a rule all hold; without a term of the kind only those for finishing.
bool ruleHolds(const Standing& player, const rt::Value& rule, TermKind kind, std::int64_t moment = 0,
               const rt::Key& missId = {});

// --- What the modes are made of

bool compare(double value, std::string_view sign, double target); // "==", "!=", ">", "<", ">=", "<="; else false
bool pathHolds(const Standing& player, const Term& term);
bool functionHolds(const Standing& player, const Term& term);
std::vector<std::string_view> functionNames();
rt::Value valueByPath(const rt::Value& root, const rt::Value& path); // undefined behind anything that is not truthy
rt::Value listIn(const rt::Value& parameter);                        // throws unless it is one
std::string_view pieceOf(std::string_view packed, int index);        // of "cC4_5:3"; "" beyond the last

bool isOnWeekDay(const Calendar& calendar, const rt::Value& days, std::int64_t ts); // 1 is Monday
enum DateType
{
    LUNAR_MONTH,
    LUNAR_DAY,
    MONTH,
    DAY_OF_MONTH
};
bool isOnDate(const Calendar& calendar, const rt::Value& dates, int dateType, std::int64_t ts);

// The generals that the player has put together or sent away, ever or today.
struct Roster
{
    static constexpr auto EVER = "genDestoryComposeList", TODAY = "genDestoryComposeTodayList";
    static constexpr auto COMPOSED = "composeList", DISMISSED = "destoryList";

    std::string_view record, list;

    bool holds(const Standing& player, std::string_view genId, int expected) const; // 1: he is listed; 0: he is not
};

// Thrown through all terms that wait for each other in a ring, so that none of them holds.
struct EndlessTerms : rt::Error
{
    EndlessTerms() : Error("the terms of missions ask for each other without end") {}
};

} // namespace game::rules
