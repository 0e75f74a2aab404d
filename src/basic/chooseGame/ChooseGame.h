// Settles at each start which way the game stands and how large its window is. Where the channel leaves that to the
// player he is asked, with what he chose last time marked.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

class ChooseGame
{
public:
    // Calls once: at once when there is nothing to ask.
    static void show(const rt::Value& channel, const rt::Handler<void()>& done);
    static void hide(); // ends the dialog as if everything were answered

    struct Size
    {
        int width, height;
        bool operator==(const Size&) const = default;
    };
    // Of a window on a screen that has so much room. Sizes go from 0, the whole screen, to 3, the smallest.
    static Size windowSize(const Size& screen, bool isPortrait, int screenSize);
};

} // namespace game
