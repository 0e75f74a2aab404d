// What the client says of itself in CGVersion, right after the connection is ready.
#pragma once

#include "runtime/value/Value.h"

namespace game {

rt::Value describeClient(bool canShare); // to WeChat, from this device

} // namespace game
