// Who taps quickly taps once too often, and would hit what a box has just uncovered. So a box that closes in answer to
// a press keeps its place: until the player has paused, no press counts there, unless a new box lies under his finger.
// The pause is longer after several boxes that closed there in a row, as those of a talk do: one taps them away in one
// rhythm, and that may be a slow one.
#pragma once

#include "runtime/app/Stage.h"

namespace game {

class KeptPlace
{
public:
    static void boxOpened(); // what was pressed before does not belong to it
    static void boxClosed();
    static bool holds(rt::Point place);

    // For whoever hands out the presses.
    static bool takes(rt::Point press); // whether it is one too many
    static void onFrame();
};

} // namespace game
