#include "utils/events/KeptPlace.h"

#include "runtime/app/App.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr int pauseMs = 500, longestMs = 1000, doubleClickMs = 400;
constexpr int buttonMs = 300; // a button takes no second tap before, but one that was made anew has forgotten the first
constexpr double reach = 2;   // as far as two clicks may be off

struct
{
    rt::Point place;
    std::optional<TouchObjects::Reached> reached; // none: he may reach anything
    int ageMs = 0;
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

// Who drags means no thing, but the place. And who taps two things side by side, or twice in a second, means both.
bool hasJustChanged()
{
    if (lastPress.ageMs >= doubleClickMs || TouchObject::moved || !lastPress.reached) return false;
    const auto [names, youngest] = TouchObjects::reachedAt(lastPress.place);
    return names != lastPress.reached->names || (lastPress.ageMs < buttonMs && youngest > lastPress.reached->youngest);
}

void hold() { leftMs = std::min(pauseMs, longestMs - heldMs); }
void letGo() { leftMs = heldMs = 0; }

} // namespace

void KeptPlace::screenOpened()
{
    lastPress.isOnTheTop = false;
    if (!lastPress.hasClosedIt || lastPress.hasEndedTheRow) return hold();
    lastPress.reached.reset();
    letGo();
}

void KeptPlace::screenClosed()
{
    if (!lastPress.isOnTheTop) return;
    lastPress.hasClosedIt = true;
    hold();
}

void KeptPlace::pageTurned() { hold(); }

void KeptPlace::rowEnded() { lastPress.hasEndedTheRow = true; }

bool KeptPlace::holds(rt::Point place) { return isThere(place) && (leftMs > 0 || hasJustChanged()); }

bool KeptPlace::takes(rt::Point press)
{
    if (holds(press)) {
        if (leftMs > 0) hold(); // he goes on tapping
        return true;
    }
    lastPress = {.place = press, .reached = TouchObjects::reachedAt(press), .isOnTheTop = true};
    letGo();
    return false;
}

// In frames, since he cannot know that the box has gone before one has shown it. While no touch counts, the last view
// may stay in the window.
void KeptPlace::onFrame()
{
    if (!TouchPoints::isTouchable()) return;
    const int frameMs = int(1000 / rt::App::instance().frameRate());
    lastPress.ageMs = std::min(lastPress.ageMs + frameMs, pauseMs);
    if (leftMs <= 0) return;
    heldMs += frameMs;
    if ((leftMs -= frameMs) <= 0) letGo();
}

} // namespace game
