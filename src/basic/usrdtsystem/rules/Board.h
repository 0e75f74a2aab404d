// A battle on its small map: who stands where, and what he may do from there.
//
// The map is a row of "smallMap": places by key, each {name, kind, x, y, pathTo, bonus}; y runs to the south. The
// generals of one place act together, as one rider. A place is its rider's; an empty one is nobody's.
#pragma once

#include "basic/usrdtsystem/rules/Roads.h"
#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

struct Board
{
    static constexpr auto enemy = "en";
    static constexpr int mostInPlace = 5;

    enum Outcome // "outcome" among the battle's extra parameters
    {
        WON = 1,
        MAIN_FELL,
        GAVE_UP,
        OUT_OF_ROUNDS
    };

    struct Move
    {
        enum Kind
        {
            NONE,
            STAY,
            RIDE,
            JOIN,
            ATTACK
        };
        Kind kind = NONE;
        std::vector<rt::Key> path = {}; // with both ends
        rt::Key whyNot = {};            // the key of a text
    };

    Board(const Tables& tables, rt::Value battle);
    static int limit(const Tables& tables, const rt::Key& name); // of the settings of such battles

    std::string ownerOf(const rt::Key& place) const { return textOrEmpty(battle["citys"][place]["masterId"]); }
    std::vector<rt::Key> generalsAt(const rt::Key& place) const; // the living
    std::vector<rt::Key> placesOf(std::string_view side) const;
    bool hasActed(const rt::Key& place) const { return battle["rndCitys"][place].truthy(); }
    double healthAt(const rt::Key& place) const; // from 0 to 1
    rt::Key bonusAt(const rt::Key& place) const; // the attribute whose limit it raises; none once it is spent

    MapPoint pointOf(const rt::Key& place) const;
    RoadNet roadsFor(std::string_view side) const; // he passes friends, but no foe. All are open without a side
    Move move(const rt::Key& from, const rt::Key& to, int steps) const;

    const Tables& tables;
    const rt::Value battle, places;
};

} // namespace game::rules
