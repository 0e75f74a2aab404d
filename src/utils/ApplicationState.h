// Whether the program is in front of the player, and the key that leads back.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Key.h"

namespace game {

class ApplicationState
{
public:
    static const rt::Key ACTIVATE, DEACTIVATE, EXITING;
    static const rt::Key STARTACTIVATE; // in front again, but what the GPU held is not there yet

    // Each is told every new state. The first one also starts the notice below.
    using Listener = rt::Handler<void(const rt::Key& state)>;
    static void addHandler(const Listener& listener);
    static void dltHandler(const Listener& listener);

    static const rt::Key& state();
    static void setState(const rt::Key& state);
    static bool activate() { return state() == ACTIVATE; }

    static const rt::Key APPLICATION_ESCAPE_EVENT; // the notice of Escape and of a phone's back key

    static void setSystemIdleMode(std::string_view mode); // "keepAwake" or "normal"

    // A phone stops drawing in the background. A sign-in page that covers the program sets oneNoStop before it opens:
    // then the next time is left out.
    static inline bool oneNoStop = false;
    static inline bool stopsRendering = false; // for the display layers, which also set it when they are hidden
};

} // namespace game
