// What a role does in each of its states. A state gives this step's order, or nothing when the last one is to hold.
#pragma once

#include "finiteStateMachine/arcadeFight/object/FSMAcdRole.h"

namespace game::finiteStateMachine {

struct AcdStateManager
{
    using Execute = rt::Value (*)(FSMAcdRole& role);
    static Execute getState(State state);
};

} // namespace game::finiteStateMachine
