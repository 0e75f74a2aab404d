// Unpacks a whole archive into a folder, an entry a turn, and one archive at a time. Links, and names that lead out of
// the folder, end it with an error.
#pragma once

#include "runtime/io/File.h"

namespace game {

class FUnZip
{
public:
    enum State
    {
        INITED, // the archive has opened, and nothing is written yet
        CHANGE, // a file is written
        ERROR,
        COMPELET
    };
    using CallBack = rt::Handler<void(State state)>;

    static void unZip(const rt::File& archive, const rt::File& folder,
                      const CallBack& callBack); // nothing without both
    static void clear();                         // nothing more is written or told
};

} // namespace game
