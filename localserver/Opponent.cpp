#include "localserver/Opponent.h"

namespace server {

using game::rules::Board;
using rt::Key;
using rt::Value;

namespace {

constexpr int steps = 1;
constexpr double lureOfWounds = 0.5, lureOfMain = 0.25; // for these it dares more than an even fight

bool holds(const Board& board, const Key& place, const Key& mark)
{
    return std::ranges::any_of(board.generalsAt(place),
                               [&](const Key& key) { return board.battle["gens"][key][mark].truthy(); });
}

double strengthAt(const Board& board, const Key& place)
{
    double sum = 0;
    for (const Key& key : board.generalsAt(place)) {
        const Value general = board.battle["gens"][key];
        sum += general["pow"].number() * general["hp"].number() / general["maxHp"].number();
    }
    return sum;
}

double odds(const Board& board, const Key& from, const Key& target) // from 1 on it attacks
{
    const double lure = 1 + lureOfWounds * (1 - board.healthAt(target)) + lureOfMain * holds(board, target, "isMain");
    return lure * strengthAt(board, from) / std::max(strengthAt(board, target), 1.0);
}

Key victimOf(const Board& board, const Key& from, std::string_view player)
{
    Key victim;
    double best = 1;
    for (const Key& target : board.placesOf(player))
        if (board.move(from, target, steps).kind == Board::Move::ATTACK && odds(board, from, target) >= best)
            victim = target, best = odds(board, from, target);
    return victim;
}

// The way to the rider who is most worth the ride; for the guard, that to his chief.
std::vector<Key> wayOf(const Board& board, const Key& from, std::string_view player)
{
    const bool isGuard = holds(board, from, "isGuard");
    std::vector<Key> chosen;
    double best = 0;
    for (const Key& goal : board.placesOf(isGuard ? Board::enemy : player)) {
        const auto way = board.roadsFor(Board::enemy).journey(from, goal);
        if (way.empty() || (isGuard && !holds(board, goal, "isMain"))) continue;
        if (const double worth = odds(board, from, goal) / double(way.size()); worth > best) chosen = way, best = worth;
    }
    return chosen;
}

Key goalOf(const Board& board, const Key& from, std::string_view player)
{
    if (const Key victim = victimOf(board, from, player)) return victim;
    if (holds(board, from, "isMain")) return from;

    const auto way = wayOf(board, from, player);
    if (way.size() <= 2) return from;
    const auto kind = board.move(from, way[1], steps).kind;
    const bool isFree = !holds(board, way[1], "isMain") && !holds(board, way[1], "isGuard");
    return kind == Board::Move::RIDE || (kind == Board::Move::JOIN && isFree && board.hasActed(way[1])) ? way[1] : from;
}

} // namespace

// The foremost moves first, and so makes room for those behind him.
Order opponentsOrder(const Board& board, std::string_view player)
{
    for (const Key& place : board.placesOf(Board::enemy))
        if (!board.hasActed(place)) return {place, goalOf(board, place, player)};
    return {};
}

} // namespace server
