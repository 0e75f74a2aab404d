#include "content/model/Joust.h"

#include "content/model/Stance.h"

namespace content::model {

namespace {

// In the scene. The heading is in degrees to the left of +z.
struct Mark
{
    double frame, x, z, heading;
    double rearing = 0, height = 0, pitch = 0;
};
using Way = std::vector<Mark>;

// They circle each other with their right hands inward, ever closer.
void circle(Way& way, double headingAhead)
{
    for (int step = 0; step <= 6; ++step) {
        const double share = step / 6.0, heading = -175 - 295 * share + headingAhead;
        const double radius = 200 - 115 * share * share, angle = glm::radians(heading);
        way.push_back({91.0 + 6 * step, -150 - radius * std::cos(angle), -535 - radius * std::sin(angle), heading});
    }
}

// clang-format off
Way firstWay()
{
    Way way{{0, 230, -2950, 6}, {20, 110, -2090, 8}, {41, -40, -1130, 9}, {52, -150, -790, 16}, {62, -220, -670, 14},
            {68, -228, -650, 8}, {75, -232, -650, 0, 1}, {82, -236, -650, 6, 0.1}, {85, -250, -635, 18}};
    circle(way, 180);
    way.insert(way.end(), {{134, -290, -580, -325}, {143, -285, -480, -374}, {150, -255, -440, -375},
                           {158, -252, -436, -368, 0.9}, {166, -250, -434, -368}, {173, -243, -400, -369},
                           {180, -222, -310, -372}, {187, -195, -170, -366}, {192, -200, -70, -356}, {197, -210, -40, -350, 0.8}});
    return way;
}

Way secondWay()
{
    Way way{{0, 420, -3080, 7}, {20, 290, -2150, 9}, {41, 120, -1100, 10}, {52, -20, -470, 14}, {60, -170, 30, 14},
            {64, -230, 170, -10, 0.3}, {67, -270, 190, -100, 0.8}, {70, -280, 130, -162, 0.4},
            {73, -240, 10, -161, 0, 190, -26}, {76, -198, -110, -161, 0, 270, -4}, {79, -156, -230, -161, 0, 190, 18},
            {82, -115, -351, -150, 0, 0, 6}, {83, -100, -375, -146}, {86, -40, -420, -150}};
    circle(way, 0);
    way.insert(way.end(), {{131, -90, -410, -420}, {137, -70, -270, -358}, {146, -90, 60, -345}, {155, -180, 430, -348},
                           {159, -190, 520, -385, 0.4}, {163, -170, 550, -470, 0.9}, {167, -145, 530, -532, 0.2},
                           {175, -118, 370, -532}, {187, -62, -60, -532}, {192, -35, -210, -528}, {197, -10, -310, -524}});
    return way;
}

struct Deed
{
    const char* action;
    double from, pace;
};
const std::vector<Deed> deeds[]{
    {{"whirl", 29, 1.2}, {"brace", 72, 1.1}, {"ats", 96, 1.4}, {"whirl", 117, 1.4}, {"rally", 146, 1.2}, {"whirl", 176, 1.3}},
    {{"atk", 33, 1.25}, {"leap", 68, 1.15}, {"atk", 119, 1.25}, {"rally", 152, 1.5}, {"atk", 177, 0.8}, {"die", 187, 1.3}},
};
// clang-format on

// Smoothly through the marks.
double along(const Way& way, double Mark::* value, double frame)
{
    std::size_t i = 0;
    while (i + 2 < way.size() && way[i + 1].frame <= frame)
        ++i;
    const auto slope = [&](std::size_t at) {
        const Mark &before = way[at ? at - 1 : 0], &after = way[std::min(at + 1, way.size() - 1)];
        const bool turnsBack = (way[at].*value - before.*value) * (after.*value - way[at].*value) <= 0;
        return turnsBack && at && at + 1 < way.size() ? 0
                                                      : (after.*value - before.*value) / (after.frame - before.frame);
    };
    const double length = way[i + 1].frame - way[i].frame, t = (frame - way[i].frame) / length;
    return glm::mix(way[i].*value, way[i + 1].*value, t * t * (3 - 2 * t)) +
           length * t * (1 - t) * ((1 - t) * slope(i) - t * slope(i + 1));
}

// Each deed fades in from the gallop, and out into it unless it is his fall.
Stance stanceAt(std::size_t rider, double frame, const Ride& ride)
{
    constexpr double fading = 3;
    const Weapon weapon = rider ? Weapon::spear : Weapon::sword;
    const auto blend = [](const Stance& from, const Stance& to, double share) {
        return between({{0, from}, {1, to}}, share);
    };
    Stance stance =
        blend(mountedStance("ready", weapon, ride.phase), mountedStance("run", weapon, ride.phase), ride.effort);
    for (const auto& [action, from, pace] : deeds[rider]) {
        const Timing& timing = *std::ranges::find(timings(), action, &Timing::name);
        const double passed = frame - from,
                     left = timing.mount == Timing::falls ? fading : timing.frames / pace - passed;
        if (passed > 0 && left > 0)
            stance = blend(stance, mountedStance(action, weapon, passed * pace), std::min(passed, left) / fading);
    }
    return stance;
}

} // namespace

// The stage puts its models down at this place, looking along +z.
Ride rideAt(std::size_t rider, double frame)
{
    constexpr double startX = 51.654, startZ = -4705.388, framesInStride = 8, gallopingFrom = 16;
    static const Way ways[]{firstWay(), secondWay()};
    const auto now = [&](double Mark::* value, double later = 0) { return along(ways[rider], value, frame + later); };
    const double speed = std::hypot(now(&Mark::x, 1) - now(&Mark::x), now(&Mark::z, 1) - now(&Mark::z));
    const double rearing = std::clamp(now(&Mark::rearing), 0.0, 1.0), height = std::max(now(&Mark::height), 0.0);
    return {.at = {now(&Mark::z) - startZ, height, startX - now(&Mark::x)},
            .turn = Angles{.forward = now(&Mark::pitch), .left = now(&Mark::heading)}.turn(),
            .phase = height > 1 ? 0.95 : frame / framesInStride + 0.4 * double(rider), // stretched out in the air
            .effort = std::min(speed / gallopingFrom, 1.0) * (1 - rearing),
            .rearing = rearing};
}

Clips joustingRiders(const Seating& seat)
{
    Clips clips;
    for (std::size_t rider = 0; rider < joustClips.size(); ++rider) {
        const auto pose = [&](Posture& at, double frame) {
            const Ride ride = rideAt(rider, frame);
            take(at, stanceAt(rider, frame, ride));
            seat(at, ride);
        };
        clips.push_back(humanClip({joustClips[rider], joustFrames, false, pose}));
    }
    return clips;
}

} // namespace content::model
