// The screen as the UI takes it: how dense it is, and the size of the stage once that has come to rest. Both are
// settled once a run.
#pragma once

#include "runtime/value/Handler.h"

namespace game {

class UIStyle
{
public:
    // Once. Calls when the size has not changed for a second; from then on the stage keeps it.
    static void init(const rt::Handler<void()>& settled);

    static int stageWidth(); // 0 until then
    static int stageHeight();

    static double dpi();
    static double dpc();                   // dots per centimetre
    static int translateCmToPx(double cm); // whole pixels; 0 until the size is settled
};

} // namespace game
