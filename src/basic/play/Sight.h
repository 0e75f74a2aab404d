// What a player has before him: the texts and buttons of the 2D layers, and what he could tap.
#pragma once

#include "runtime/app/Driver.h"

namespace game::play {

struct Seen
{
    std::string text;                  // without its colours
    rt::Rect box;                      // on the stage: of a text the letters, not the field
    bool isButton = false;             // then the text is its name
    bool isCovered = false;            // by a window, or the shade around one
    bool isScrolled = false;           // it stands in a list or on the map, which reach beyond the stage
    rt::Rect shown = {};               // what its lists leave of the box
    std::vector<rt::Rect> hidden = {}; // its parts that pictures lie over; only for who looks closely
    bool isReadable() const { return !isButton && !isCovered; }
    bool operator==(const Seen&) const = default;
};
std::vector<Seen> look();        // all that is drawn, back to front
std::vector<Seen> lookClosely(); // the same, slower

struct Target
{
    std::string name;  // as "tap" takes it: a button's own, else MODULE::KEY
    rt::Point place;   // where a tap reaches it
    std::string label; // the texts that stand in it, if it is no more than a button or a card
    rt::Rect box;
    std::string line; // of a script, to tap just this one
};
std::vector<Target> targets(); // the front first; none while the game takes no touches

// Where to tap for a button's name, MODULE::KEY or a text; none when a player could not, now. A star at the end of a
// name stands for any ending.
std::optional<rt::Point> whereIs(const std::string& name);

std::string currentScreen(); // "none" without one
std::string openScreens();   // "worldMap Chapter": the lowest first
std::string scene();         // for messages: the open screens, and the texts that he can read, the front first

// Until nothing has moved, faded or come for some frames. Some things never stop, so it ends after three seconds.
void rest(rt::Driver& driver);

} // namespace game::play
