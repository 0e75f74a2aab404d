/*
 * Answers questions about a battle from its record and its map, without changing either. Owners
 * come from the battle's cities, living generals from its "gens", and roads from the places of the
 * map. move() joins the three: it finds a path for the side that holds the start, then checks
 * steps and room.
 */
#include "basic/usrdtsystem/rules/Board.h"

#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

// `places` is looked up through `battle`, not through the moved-from `record`, so `battle` has to
// stay declared before it.
Board::Board(const Tables& all, Value record)
    : tables(all),
      battle(std::move(record)),
      places(all.table("smallMap")[battle["mapId"]])
{}

int Board::limit(const Tables& tables, const Key& name) { return rt::toInt(tables.settings("battle")["bioBat"][name]); }

// --- Who stands where

std::vector<Key> Board::generalsAt(const Key& place) const
{
    std::vector<Key> keys;
    // A general whose hp is not recorded counts as living.
    for (const auto& [key, general] : battle["gens"].entries())
        if (GeneralRecord(general).city() == place && general["hp"].orElse(1).number() > 0) keys.push_back(key);
    return keys;
}

// An empty side gives the places that nobody holds.
std::vector<Key> Board::placesOf(std::string_view side) const
{
    std::vector<Key> keys;
    for (const auto& [key, place] : places.entries())
        if (ownerOf(key) == side) keys.push_back(key);
    return keys;
}

// Health is weighed by maxHp: generals with 50 of 100 and 100 of 300 give 150 / 400 = 0.375. The
// fallen count in neither sum, and an empty place gives 0.
double Board::healthAt(const Key& place) const
{
    double left = 0, all = 0;
    for (const Key& key : generalsAt(place)) {
        left += battle["gens"][key]["hp"].number();
        all += battle["gens"][key]["maxHp"].number();
    }
    return all > 0 ? left / all : 0;
}

Key Board::bonusAt(const Key& place) const
{
    const Value points = battle["extStLmtPts"];
    const bool isLeft = rt::toInt(points["times"]) < limit(tables, "extLmtPtTimesLmt") && !points["spent"].has(place);
    return isLeft ? keyOf(places[place]["bonus"]) : Key();
}

// --- Ways

MapPoint Board::pointOf(const Key& place) const { return {places[place]["x"].number(), -places[place]["y"].number()}; }

RoadNet Board::roadsFor(std::string_view side) const
{
    // Both functions hold their own copy of the board and the side, so the net may outlive this
    // Board, though not the Tables it refers to.
    return {[*this](const Key& key) { return roadsFrom(places[key]); },
            [*this, own = std::string(side)](const Key& key) {
                return own.empty() || ownerOf(key).empty() || ownerOf(key) == own;
            }};
}

// A neighbour can be attacked however few steps one has, or the enemy never could.
Board::Move Board::move(const Key& from, const Key& to, int steps) const
{
    const std::string side = ownerOf(from), host = ownerOf(to);
    if (side.empty() || !places.has(to)) return {.whyNot = "battle_tooFar"};
    if (from == to) return {Move::STAY, {from}};

    const auto path = roadsFor(side).journey(from, to);
    const bool isAttack = !host.empty() && host != side;
    // With an attackStepCost of 1, a foe two roads away needs 3 steps. An empty path makes `roads`
    // -1, which is why that case is sorted out before the number is used.
    const int roads = int(path.size()) - 1, needed = roads + (isAttack ? limit(tables, "attackStepCost") : 0);
    if (path.empty()) return {.whyNot = "battle_blocked"};
    if (roads > 1 && needed > steps) return {.whyNot = "battle_tooFar"};
    // Only joining is limited by room: 3 living generals cannot join 3 others, as 6 is more than
    // mostInPlace.
    if (host == side && generalsAt(from).size() + generalsAt(to).size() > mostInPlace) return {.whyNot = "battle_full"};
    return {isAttack ? Move::ATTACK : host.empty() ? Move::RIDE : Move::JOIN, path};
}

} // namespace game::rules
