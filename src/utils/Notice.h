// The event bus between modules that do not know each other: a notice has a name and one value.
//
//     Notice::addEventListener(NAME, "CONFIG_REFRESH", rt::handler(this, &ConGenBase::onConfigRefresh));
//     Notice::dispatchEvent("CONFIG_REFRESH", names);
//
// Higher priorities hear it first. A listener that is added during a dispatch waits for the next one.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

class Notice
{
public:
    using Listener = rt::Handler<void(const rt::Key& notice, const rt::Value& data)>;

    // All answer false for what is refused or not found. The module is for logs only: removing needs the same listener.
    static bool addEventListener(const rt::Key& module, const rt::Key& notice, const Listener& listener, int pow = 0);
    static bool removeEventListener(const rt::Key& module, const rt::Key& notice, const Listener& listener);
    static bool hasEventListener(const rt::Key& notice, const Listener& listener);
    static bool dispatchEvent(const rt::Key& notice, const rt::Value& data = {});
};

} // namespace game
