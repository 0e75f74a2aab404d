// Failed tests show the program's own values as what they hold. Every test includes this, so that all agree on it.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Json.h"

#include <ostream>

namespace rt {

inline void PrintTo(const Key& key, std::ostream* out) { *out << (key ? '"' + key.text() + '"' : "no key"); }

inline void PrintTo(const Value& value, std::ostream* out)
{
    *out << (value.isUndefined()  ? "undefined"
             : value.isFunction() ? "a function"
             : value.isBytes()    ? "bytes"
             : value.isObject()   ? "an object"
                                  : json::write(value));
}

inline void PrintTo(const Point& point, std::ostream* out) { *out << point.x << ", " << point.y; }

inline void PrintTo(const Rect& box, std::ostream* out)
{
    *out << box.width << " x " << box.height << " at " << box.x << ", " << box.y;
}

} // namespace rt
