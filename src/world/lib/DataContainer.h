// Lays one tree of level data over another. A member's name may be a path to an element of a list: "monster[2][0]".
#pragma once

#include "runtime/value/Value.h"

namespace game::world {

struct DataContainer
{
    // Records merge, a list takes the place of a list, and what the destination lacks is shared with the source.
    // 0 when either is missing.
    static int CombineObject(const rt::Value& dest, const rt::Value& source);

    enum Mode
    {
        MODE_MAKE,  // what is missing on the way is made, and the value put at a missing end
        MODE_STORE, // the same, and the value takes the place of what is there
        MODE_FIND
    };
    // What stands at the path's end; null for a path that is malformed. Throws for an index beyond any sensible list.
    static rt::Value SetArrayObject(const rt::Value& root, std::string_view path, const rt::Value& value = nullptr,
                                    Mode mode = MODE_MAKE);

    static rt::Value ArrayMerge(const rt::Value& dest, const rt::Value& source); // appends
    static rt::Value CopyObject(const rt::Value& source) { return rt::deepCopy(source.orElse(nullptr)); }
};

} // namespace game::world
