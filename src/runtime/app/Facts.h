// What the program knows of its device. Settings with defaults: a test, or --as android, changes them before the start.
#pragma once

#include "runtime/value/Value.h"

namespace rt {

class Facts
{
public:
    static Facts& instance();

    std::string system = "Windows"; // the client takes "Linux" for a phone; some of it reads this only once
    std::string language;           // "zh-CN"
    std::string version = "1.0", playerKind = "Desktop", processor = "x86";
    double dpi = 96;
    int screenWidth = 0, screenHeight = 0; // the whole screen, and what of it a window may use:
    int usableWidth = 0, usableHeight = 0;
    bool touch = false;

    void readDevice();                        // fills in what nobody has set: from the screen and the locale
    bool becomeLike(std::string_view device); // "android", "ios", "mac" or "windows"; false for anything else
    Value get(const Key& fact) const;         // by name, as a text or number
};

} // namespace rt
