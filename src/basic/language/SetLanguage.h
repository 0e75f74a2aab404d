// Settles the language at each start: the one that the player chose, else that of his device, if this build has it.
#pragma once

#include "runtime/value/Handler.h"

namespace game {

class SetLanguage
{
public:
    // Calls once, at once. A build without any language says so on the stage, and never calls.
    static void showSetLanguage(const rt::Handler<void()>& done);

    static void store(const std::string& language); // for the next start, written now
};

} // namespace game
