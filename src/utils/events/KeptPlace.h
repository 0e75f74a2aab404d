// Who taps quickly taps once too often. The tap too many would hit what a screen has just uncovered, or close a box
// that has just opened before it was read. So both keep the place of the last press: for half a second no press counts
// there. Whoever goes on tapping prolongs that, but after one second he is heard. Only where one message follows
// another, as in a talk, the next one answers at once; a question never does.
//
// In a screen that stays, too, a second quick tap does not reach what the first has brought there.
#pragma once

#include "runtime/app/Stage.h"

namespace game {

class KeptPlace
{
public:
    static void screenOpened();
    static void screenClosed();
    static void rowEnded();   // what follows is no part of a talk
    static void pageTurned(); // in a screen that stays, the same button may mean something else now
    static bool holds(rt::Point place);

    // For whoever hands out the presses.
    static bool takes(rt::Point press); // whether it is one too many
    static void onFrame();
};

} // namespace game
