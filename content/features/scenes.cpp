// What lies on the ground under models: the shadow, and the ring that points one out.
#include "content/art/Brush.h"
#include "content/art/Noise.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;

// A pool of wash: darkest under the feet, and drawn out to the right and forward like those of the scenery.
void shadow(Canvas& canvas)
{
    const Noise noise(canvas.dice);
    const Spot middle = canvas.box().middle();
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double across = x / middle.x - 1, down = y / middle.y - 1,
                     uneven = 0.05 * noise.layers(x / 22, y / 22, 3);
        const double feet = std::hypot(across, down), cast = std::hypot((across - 0.24) * 0.66, down - 0.06);
        return rgb(0x26304E, 0.3 * smooth(0.46, 0.36, cast + uneven) + 0.26 * smooth(0.42, 0.1, feet + uneven));
    });
}

Line arc(const Spot& middle, double radius, double from, double turns)
{
    Line line;
    for (int i = 0; i <= 90; ++i) {
        const double share = i / 90.0, angle = 2 * std::numbers::pi * (from + turns * share);
        const double reach = radius * (1.02 - 0.05 * share); // the end passes inside the beginning
        line.push_back({middle.x + reach * std::cos(angle), middle.y + reach * std::sin(angle)});
    }
    return line;
}

// One sweep of the brush in a faint glow, edged with ink so that it shows on sand too.
void ring(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    const double radius = middle.x * 0.78;
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double beside = std::hypot(x - middle.x, y - middle.y) - radius;
        return palette::lightGold.faded(0.4 * smooth(beside < 0 ? 56 : 20, 0, std::abs(beside)));
    });
    const Line sweep = arc(middle, radius, 0.6, 1.04);
    stroke(canvas, sweep, {.width = 19, .color = palette::darkGold, .dry = 0.2, .swell = 0.25, .tip = 0.3});
    stroke(canvas, sweep, {.width = 14, .color = palette::gold, .dry = 0.3, .swell = 0.25, .tip = 0.25});
    stroke(canvas, arc(middle, radius + 1, 0.62, 0.8), {.width = 6, .color = palette::lightGold, .dry = 0.5});
    stroke(canvas, arc(middle, radius - 19, 0.15, 0.7), {.width = 3.5, .color = palette::gold, .dry = 0.4});
}

std::vector<Picture> pictures()
{
    return {{"fight/atf/shadow.atf", 128, 128, &shadow}, {"fight/atf/highlight.atf", 256, 256, &ring}};
}

} // namespace

extern const Feature scenes;
const Feature scenes{.name = "scenes", .pictures = &pictures};

} // namespace content
