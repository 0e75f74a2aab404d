// One voice at a time. What answers a tap comes at once; whoever speaks unasked waits until all are silent who come
// before him in this list.
#pragma once

namespace game {

enum class Turn
{
    LINES,   // that fly
    PRIZES,  // icons on their way to the top bar, and what a fight has brought
    BANNER,  // after a conquest
    STORY,   // that begins by itself, and who reports from a march; it lies above the adviser's screen, so he waits
    ADVISER, // with the touch guide
};

bool isTurnOf(Turn who);

// Until the player has closed it, no line flies across a film or a quiz, and no prize across a talk either.
bool isFilmOpen();
bool isTalkOpen(); // or a film

} // namespace game
