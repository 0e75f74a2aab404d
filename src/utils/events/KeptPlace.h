// Who taps quickly taps once too often. The tap too many would hit what a box has just uncovered, or close a box that
// has just opened before it was read. So both keep the place of the last press: until the player has paused, no press
// counts there. Only where one box follows another, as in a talk, the next one answers at once; and since one taps
// those away in one rhythm, which may be a slow one, the pause after them is longer.
#pragma once

#include "runtime/app/Stage.h"

namespace game {

class KeptPlace
{
public:
    static void boxOpened();
    static void boxClosed();
    static void rowEnded(); // a screen has opened or closed, and only messages follow one another
    static bool holds(rt::Point place);

    // For whoever hands out the presses.
    static bool takes(rt::Point press); // whether it is one too many
    static void onFrame();
};

} // namespace game
