// The keys of the record of a fight on a grid, for client and server:
//
//     {ftStageId, rndIndex, atvTeamIndex, teamOrders, startTeamNum, startTeams, nowTeamNum,
//      nowTeams: {t0: {memNum, m0: {state, cell, hp, cmd, ...}, m1: ...}, t1: ...},
//      seed, skills, fires: [{team, ats, cells}], orders: {0: {member, cell, deed, target}, 1: ...}, winner}
//
// The teams of the beginning also say whose they are ("masterId") and who the members are. The game's rules for it
// stand in rules/GridFight.h.
#pragma once

#include "runtime/value/Text.h"

namespace game {

struct SLGFtObj
{
    static constexpr int maxCol = 10, maxRow = 10; // cells are numbered row by row, from the north

    // The middle of a cell on the painted land, whose own middle is that of the board.
    static constexpr double cellSide = 300;
    static constexpr double eastOf(int cell) { return (cell % maxCol - (maxCol - 1) / 2.0) * cellSide; }
    static constexpr double southOf(int cell) { return (cell / maxCol - (maxRow - 1) / 2.0) * cellSide; }

    static std::string getTKey(int teamIndex) { return rt::textOf("t", teamIndex); }
    static std::string getMKey(int memberIndex) { return rt::textOf("m", memberIndex); }
};

} // namespace game
