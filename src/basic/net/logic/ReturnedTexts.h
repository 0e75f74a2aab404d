// Long texts that the player has typed and the server has refused. Their windows were closed or emptied when he sent
// them, so they offer them again: when they open next, or at once on this notice.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct ReturnedTexts
{
    static constexpr auto EVENT = "returnedTexts";

    static void put(const rt::Value& texts);       // by field of the command; the chat's with channel and uid
    static std::string take(const rt::Key& field); // "": none
};

} // namespace game
