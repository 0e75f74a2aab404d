// The map of the running fight on a grid.
#pragma once

#include "runtime/prelude.h"

namespace game {

struct FtMapCfg
{
    struct Cell
    {
        int col, row;
    };
    std::vector<Cell> cellVec; // by the number of the cell
};

struct SLGFtMap
{
    static inline FtMapCfg ftMapCfg; // without cells while no fight runs
};

} // namespace game
