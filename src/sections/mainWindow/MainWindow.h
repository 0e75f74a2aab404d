// Brings a logged-in player to his city, with the bar above it, and clears all that away at his logout.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class MainWindow
{
public:
    static const rt::Key NAME;
    static const rt::Key EVT_MAIN_WINDOW_SHOWING; // notice

    static void resetMainWindow(); // from wherever he is
    static void clearMainWindow();
};

} // namespace game
