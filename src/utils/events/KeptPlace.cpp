#include "utils/events/KeptPlace.h"

#include "runtime/app/App.h"
#include "utils/events/TouchPoints.h"

namespace game {

namespace {

constexpr int pauseMs = 500, longestMs = 1000;
constexpr double reach = 2; // as far as two clicks may be off

struct
{
    rt::Point place;
    bool isOnTheTop = false; // on the screen that was the uppermost then
    bool hasClosedIt = false;
    bool hasEndedTheRow = false;
} lastPress;
int leftMs = 0, heldMs = 0; // of the pause, and since it began

bool isThere(rt::Point place)
{
    const double dx = place.x - lastPress.place.x, dy = place.y - lastPress.place.y;
    return dx * dx + dy * dy <= reach * reach * TouchPoints::tolerancePow2();
}

void hold() { leftMs = std::min(pauseMs, longestMs - heldMs); }
void letGo() { leftMs = heldMs = 0; }

} // namespace

void KeptPlace::screenOpened()
{
    lastPress.isOnTheTop = false;
    lastPress.hasClosedIt && !lastPress.hasEndedTheRow ? letGo() : hold();
}

void KeptPlace::screenClosed()
{
    if (!lastPress.isOnTheTop) return;
    lastPress.hasClosedIt = true;
    hold();
}

void KeptPlace::rowEnded() { lastPress.hasEndedTheRow = true; }

bool KeptPlace::holds(rt::Point place) { return leftMs > 0 && isThere(place); }

bool KeptPlace::takes(rt::Point press)
{
    if (holds(press)) {
        hold(); // he goes on tapping
        return true;
    }
    lastPress = {.place = press, .isOnTheTop = true};
    letGo();
    return false;
}

// In frames, since he cannot know that the box has gone before one has shown it. While no touch counts, the last view
// may stay in the window.
void KeptPlace::onFrame()
{
    if (leftMs <= 0 || !TouchPoints::isTouchable()) return;
    const int frameMs = int(1000 / rt::App::instance().frameRate());
    heldMs += frameMs;
    if ((leftMs -= frameMs) <= 0) letGo();
}

} // namespace game
