// The board game's 24 cells: an outer ring of 16 and an inner one of 8, joined in two places.
#pragma once

#include "runtime/value/Value.h"

namespace game::rules {

struct BoardCell
{
    double x, z, angle; // the angle is the direction of its ring there
};
inline constexpr double boardHeight = 100;
// clang-format off
inline constexpr std::array<BoardCell, 24> boardCells{{
    {-400,  225,   0}, {-250,  225,   0}, {-100,  225,   0}, {  50,  225,   0}, { 200,  225,   0}, { 350,  225,  90},
    { 350,   80,  90}, { 350,  -80,  90}, { 350, -220, 180}, { 200, -220, 180}, {  50, -220, 180}, {-100, -220, 180},
    {-250, -220, 180}, {-400, -220, 270}, {-400,  -80, 270}, {-400,   80, 270},
    {-250,  -80,   0}, {-100,  -80,   0}, {  50,  -80,   0}, { 200,  -80, 270},
    { 200,   80, 180}, {  50,   80, 180}, {-100,   80, 180}, {-250,   80,  90}}};
// clang-format on
inline constexpr int outerCells = 16, innerCells = 8, highestRoll = 5;

enum BoardMove // the "costType" of a move
{
    MOVE_ROLLED,
    MOVE_CHOSEN,
    MOVE_BACKWARDS
};
inline constexpr auto boardMovesCounter = "todayUseLingJianNum", boardRefreshCounter = "choujiang_dayRefresh";

constexpr bool isBoardCell(int cell) { return cell >= 0 && cell < outerCells + innerCells; }

// So many cells further on its own ring; at most one round back.
constexpr int cellAhead(int cell, int steps)
{
    if (cell < outerCells) return (cell + steps + outerCells) % outerCells;
    return outerCells + (cell - outerCells + steps + innerCells) % innerCells;
}

// The cell of the other ring that it is joined with, or -1.
constexpr int junctionPartner(int cell)
{
    return cell == 5 ? 20 : cell == 20 ? 5 : cell == 13 ? 16 : cell == 16 ? 13 : -1;
}

// The steps that count on the way to that entry of a path. Crossing between the rings is free, and so is the step to
// the junction.
constexpr int countedSteps(std::span<const int> path, std::size_t entry)
{
    int steps = 0;
    for (std::size_t i = 0; i < entry && i + 1 < path.size(); ++i) {
        const int partner = junctionPartner(path[i + 1]);
        steps += partner != path[i] && (i + 2 >= path.size() || partner != path[i + 2]);
    }
    return steps;
}

// The angle of the pointer that shows a number.
constexpr int pointerAngle(int number) { return ((number - 1) * 72 + 308) % 360; }

constexpr bool isHalfTaken(int taken, int boxes) { return 2 * taken >= boxes; }

} // namespace game::rules
