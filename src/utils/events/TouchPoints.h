// The fingers on the stage, or the mouse: at most two pointers that are pressed, and whether each has moved too far
// from its press for a click.
#pragma once

#include "runtime/value/Handler.h"

namespace game {

// What one pointer does, in whole stage pixels.
struct Touch
{
    enum Phase
    {
        down = 1,
        up = 2,
        move = 16 // only while it is pressed
    } phase;
    int id; // of the finger; 0 for the mouse
    int x, y;
    bool moved; // since the press, farther than the tolerance

    static constexpr int outside = -1; // x and y of the release of a mouse that leaves the stage
    static bool hasLeft(int x, int y) { return x == outside && y == outside; }
};

class TouchPoints
{
public:
    using Listener = rt::Handler<void(const Touch&)>;

    static void init();                                                     // once, when the kind of platform is known
    static void addHandler(const Listener& listener, bool isFirst = false); // first: before all that stand here now
    static void dltHandler(const Listener& listener);

    // Hears of a press that KeptPlace lets nobody else hear of, so that the player sees where he has tapped.
    static inline rt::Handler<void(int x, int y)> ignored;

    static bool isActiveDot(int id); // pressed, also while its release is told; none is while events are dropped
    static void setTolerance(double pixels);
    static double tolerancePow2(); // 0 until it is set: then every move spoils the click

    // Off: every event is dropped. A pointer that is released meanwhile still counts as pressed afterwards, up to its
    // next release.
    static void setTouchable(bool isOn);
    static bool isTouchable();
};

} // namespace game
