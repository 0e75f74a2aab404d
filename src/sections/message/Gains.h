// What the player has gained is told when it is its turn, and when he has left the fight that brought it: the server
// knows its end before he has seen it.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Gains
{
public:
    static void tell(const rt::Function& work);
    static bool areDue(); // he has left the fight, and has not been told all yet
};

} // namespace game
