// The tutorial that leads the player from tap to tap:
//
//     TouchGuideManager::show("clickZhangjie");
//
// Guides stand under their ids in "guide" of "basicPub", each a list of steps:
//
//     {"actMode": "worldMap",                             the screen on which it is done
//      "module": "KivBottomBar", "key": "back1",          the touch area; a button is "ButtonBase", "NAME_buttonBk"
//      "tongPei": 1,                                      the key is only the beginning of the area's
//      "text": "guide_roster",                            the key of what the adviser says
//      "force": 1,                                        no other click counts
//      "special": 1,                                      the screen plays it itself, and ends it with nextStep
//      "siege": 1,                                        the guide ends when he has taken that city
//      "cityKey": ..., "gid": ..., "tabIndex": ...}       whatever the screen's hooks read (Section.h)
//
// Each waits until the player has seen what his last tap brought. It forces nothing before its hand is seen. On another
// screen it waits for him, and after ten seconds there the game goes on as without a guide. When its target is not on
// its own screen for ten seconds, the guide ends, unless a story is being told. It also ends at the fourth tap beside a
// step that forces nothing, and when he closes a window that may be about something else the next time; but from a
// city's window it goes back to the city. Each end raises the notice HIDE_TOUCH_GUIDE, and so does a step that he has
// left behind.
// The work is done in sections/guide/.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

class TouchGuideManager
{
public:
    static constexpr auto HIDE_TOUCH_GUIDE = "hideTouchGuide";

    // --- A new guide takes the place of one that runs. One without steps starts nothing and raises nothing.
    static inline rt::Handler<void(const rt::Key& id)> show;
    static inline rt::Handler<rt::Value(const rt::Key& id)> getGuideArr; // null for an unknown id
    static inline rt::Handler<void(const rt::Value& steps)> startGuideArr;
    static inline rt::Handler<void()> nextStep; // harmless when none runs

    // --- The step that runs
    static inline bool isGuide = false;                    // there is one for the player where he is,
    static inline bool isForce = false, isSpecial = false; // and only the click that it expects may pass
    static inline rt::Value recordParam = nullptr;
    static bool isFor(std::string_view screen) { return recordParam["actMode"] == screen; } // it waits elsewhere
    static inline std::optional<rt::Point> pointsAt; // on the stage, while the hand shows

    // Hears of every click while a step runs and answers whether it is the expected one.
    using Watcher = rt::Handler<bool(const rt::Key& key, const rt::Key& module, int x, int y)>;
    static inline Watcher touchInfo;
};

} // namespace game
