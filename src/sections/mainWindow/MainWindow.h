// Brings a logged-in player to the map with both bars, and clears all that away at his logout.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class MainWindow
{
public:
    static const rt::Key NAME;
    static const rt::Key EVT_MAIN_WINDOW_SHOWING; // notice

    // From wherever he is. The actions are for the map, if it has to be opened. After a login the steps are spread over
    // some frames, and the last one lets him make his king general.
    static void resetMainWindow(const rt::Value& mapActArr = {}, bool enterGame = false);
    static void clearMainWindow();
    static inline bool createWindowShowed = false; // that last step is done; until then no mission opens by itself
    static bool isEntering();

    static void showEnterGameMove();
    static void hideEnterGameMove();
    static void resetGlobalTouchMovie();
};

} // namespace game
