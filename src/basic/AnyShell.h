// Stores, commands, pushes and widgets stand below the screens, and may not include them. What they need of a screen
// they call through a shell: a struct of handlers, which the screens fill at the start (sections/Screens.h). Each
// feature has its own in basic/shells/, and GameShell has what all of them need.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct AnyShell
{
    template <class... Args>
    using Call = rt::Handler<void(Args...)>;
};

} // namespace game
