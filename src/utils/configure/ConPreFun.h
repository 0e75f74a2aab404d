// What some configurations need done to them before they are used; the index names the function under "preFun".
#pragma once

#include "runtime/value/Value.h"

namespace game {

class ConPreFun
{
public:
    static void doCfgListPre(); // after every refresh

    // Beside the area of a skill that turns with its owner stand the areas for each of the four directions.
    static void reWarChessSkillArea(const rt::Value& pCfg);
};

} // namespace game
