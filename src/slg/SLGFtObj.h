// The keys of the record of a fight on a grid, for client and server:
//
//     {ftStageId, rndIndex, atvTeamIndex, teamOrders, startTeamNum, startTeams, nowTeamNum,
//      nowTeams: {t0: {memNum, m0: {state, cell, hp, cmd, ...}, m1: ...}, t1: ...}}
#pragma once

#include "runtime/value/Text.h"

namespace game {

struct SLGFtObj
{
    static constexpr int maxCol = 10, maxRow = 10; // cells are numbered row by row

    static std::string getTKey(int teamIndex) { return rt::textOf("t", teamIndex); }
    static std::string getMKey(int memberIndex) { return rt::textOf("m", memberIndex); }
};

} // namespace game
