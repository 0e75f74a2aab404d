#include "utils/events/KeptPlace.h"

#include "runtime/app/App.h"
#include "utils/events/TouchPoints.h"

namespace game {

namespace {

constexpr int pauseMs = 500, pauseInARowMs = 1500;
constexpr int slowestRhythmMs = 2500; // who takes longer than that reads, and sees that the talk is over
constexpr double reach = 2;           // as far as two clicks may be off

struct
{
    rt::Point place;
    bool isInTheBox = false; // that was open then
    bool hasClosedIt = false;
    bool hasEndedTheRow = false;
} lastPress;
int closedInARow = 0;               // by presses at that place
int leftMs = 0;                     // of the pause
int sincePressMs = 0, rhythmMs = 0; // from one press there to the next

bool isThere(rt::Point place)
{
    const double dx = place.x - lastPress.place.x, dy = place.y - lastPress.place.y;
    return dx * dx + dy * dy <= reach * reach * TouchPoints::tolerancePow2();
}

void beginPause()
{
    leftMs = closedInARow > 1 ? pauseInARowMs : pauseMs;
    if (closedInARow > 1 && rhythmMs <= slowestRhythmMs) leftMs = std::max(leftMs, rhythmMs * 3 / 2);
}

} // namespace

void KeptPlace::boxOpened()
{
    lastPress.isInTheBox = false;
    if (!lastPress.hasClosedIt) closedInARow = 0;
    if (lastPress.hasClosedIt && !lastPress.hasEndedTheRow)
        leftMs = 0;
    else
        beginPause();
}

void KeptPlace::boxClosed()
{
    if (!lastPress.isInTheBox) return;
    closedInARow += !std::exchange(lastPress.hasClosedIt, true);
    beginPause();
}

void KeptPlace::rowEnded() { lastPress.hasEndedTheRow = true; }

bool KeptPlace::holds(rt::Point place) { return leftMs > 0 && isThere(place); }

bool KeptPlace::takes(rt::Point press)
{
    rhythmMs = std::exchange(sincePressMs, 0);
    if (holds(press)) {
        beginPause(); // he goes on tapping
        return true;
    }
    if (!lastPress.hasClosedIt || !isThere(press)) closedInARow = 0;
    lastPress = {.place = press, .isInTheBox = true};
    leftMs = 0;
    return false;
}

// In frames, since he cannot know that the box has gone before one has shown it. While no touch counts, the last view
// may stay in the window.
void KeptPlace::onFrame()
{
    if (!TouchPoints::isTouchable()) return;
    const int frameMs = int(1000 / rt::App::instance().frameRate());
    sincePressMs = std::min(sincePressMs + frameMs, slowestRhythmMs + 1);
    leftMs = std::max(leftMs - frameMs, 0);
}

} // namespace game
