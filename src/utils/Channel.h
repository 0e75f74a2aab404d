// The channel through which this build is given to players: one JSON object, config.obj, that is read at the start and
// asked all over the program. Its keys are read as they are: what is absent counts as false, 0 or "".
//
//     if (Channel::sourceObj()["hideExit"].truthy()) ...
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Channel
{
public:
    static bool read(); // from the application's folder; false when there is no such object

    static const rt::Value& sourceObj(); // undefined until it is read; the server's entries are written over it
    static void setSourceObj(const rt::Value& configuration);

    static std::string source(); // the channel's id, "" when none is known
    static bool isKiv();         // players have the maker's own accounts, not those of a channel
};

} // namespace game
