#include "utils/events/KeptPlace.h"

#include "runtime/app/App.h"
#include "utils/events/TouchPoints.h"

namespace game {

namespace {

constexpr int pauseMs = 500;
constexpr double reach = 2; // as far as two clicks may be off

std::optional<rt::Point> lastPress; // since a box has opened
std::int64_t keptUntil = 0;

} // namespace

void KeptPlace::boxOpened()
{
    lastPress.reset();
    keptUntil = 0;
}

void KeptPlace::boxClosed()
{
    if (lastPress) keptUntil = rt::App::instance().now() + pauseMs;
}

bool KeptPlace::holds(rt::Point place)
{
    if (!lastPress || rt::App::instance().now() >= keptUntil) return false;
    const double dx = place.x - lastPress->x, dy = place.y - lastPress->y;
    return dx * dx + dy * dy <= reach * reach * TouchPoints::tolerancePow2();
}

bool KeptPlace::takes(rt::Point press)
{
    const bool isTaken = holds(press);
    if (isTaken)
        boxClosed(); // he goes on tapping
    else
        lastPress = press, keptUntil = 0;
    return isTaken;
}

} // namespace game
