// Who defends the lords' cities as a player's world begins: the table "genData".
#pragma once

#include "runtime/value/Value.h"

namespace content {

rt::Value garrisons();

} // namespace content
