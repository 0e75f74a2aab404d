// The chat.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct ChatShell : AnyShell
{
    static inline Call<const rt::Value& /*push*/> setUpWorldMsg;
};

} // namespace game
