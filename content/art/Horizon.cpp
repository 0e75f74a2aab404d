/*
 * Paints the back of a scene from far to near, each layer over the last: sky and sun, a distant
 * range, a bank of mist, a nearer range and two low hills. At the end the lower edge dissolves in
 * mist. The order matters twice, for what is nearer must cover what is farther, and the layers
 * draw their chances from the same dice of the canvas.
 */
#include "content/art/Horizon.h"

#include "content/art/Brush.h"
#include "content/art/Noise.h"
#include "content/art/Scatter.h"

namespace content::art {

namespace {

void heaven(Canvas& canvas, const Horizon& kind)
{
    const double wide = canvas.width(), high = canvas.height();
    const Color mist = kind.light.mist;
    // The edges run backwards, from three quarters of the height up to 0, so the full sky color
    // lies at the top and the lowest quarter is plain mist.
    canvas.shade(canvas.box(), [&](double, double y) { return mix(mist, kind.sky, smooth(high * 0.75, 0, y)); });
    for (int i = 0; kind.isNight && i < wide / 12; ++i) {
        const Spot star{canvas.dice.between(0, wide), canvas.dice.between(8, high * 0.6)};
        flick(canvas, star, {star.x + 2, star.y + 2}, 2.2, palette::paper.faded(0.7));
    }
    if (kind.sun < 0) return;
    const Spot sun{kind.sun * wide, high * 0.44};
    for (const auto& [radius, alpha] : {std::pair{0.15, 0.1}, {0.115, 0.16}, {0.085, 0.92}}) {
        ellipse(canvas, sun, high * radius, high * radius);
        canvas.use(rgb(kind.isNight ? 0xF6EBCB : 0xDC6A48, alpha));
        cairo_fill(canvas);
    }
    if (!kind.isNight) birds(canvas, {sun.x + high * 0.16, sun.y - 6}, 5, 8, 20);
}

// A low ridge in one wash, with a wood along its back.
void hills(Canvas& canvas, double level, const Color& color, const Color& mist)
{
    const Noise line(canvas.dice);
    const double high = canvas.height();
    const auto backAt = [&](double x) { return high * (level + 0.11 * line.layers(x / 260, 0.5, 3)); };
    // The trees come before the wash, which then hides their feet. Where the noise is low, tall
    // shrinks to 0 and the ridge is bare.
    for (double x = 0; x < canvas.width(); x += canvas.dice.between(3, 9)) {
        const double tall = canvas.dice.between(9, 20) * smooth(-0.1, 0.25, line.at(x / 90, 7.5));
        flick(canvas, {x, backAt(x) + tall * 0.8}, {x, backAt(x) - tall}, tall * 0.45, mix(color, palette::ink, 0.16));
    }
    canvas.shade({0, high * (level - 0.12), double(canvas.width()), high}, [&](double x, double y) {
        const double below = y - backAt(x);
        return mix(color, mist, smooth(0, high * 0.17, below)).faded(smooth(-1, 1, below));
    });
}

} // namespace

void horizon(Canvas& canvas, const Horizon& kind)
{
    const Light& light = kind.light;
    const double wide = canvas.width(), high = canvas.height();
    heaven(canvas, kind);

    // Groups of peaks with open sky between them, and a gap for the sun.
    const auto groups = [&](double phase) {
        // The phase is copied because the returned function outlives it; the rest is only referred
        // to, so the function must not be used after horizon returns.
        return [&, phase](double along) {
            const double swell = 0.6 + 0.4 * std::sin(along * wide / 150 + phase) * std::cos(along * wide / 410);
            // Within 60 pixels of the sun peaks keep 0.45 of their height, beyond 330 all of it. A
            // sun of -1 is at least a whole width away, so on a canvas wider than 330 it lowers
            // nothing.
            return swell * (0.45 + 0.55 * smooth(60, 330, std::abs(along - kind.sun) * wide));
        };
    };
    range(canvas,
          {.room = {-60, high * 0.04, wide + 120, high * 0.84},
           .mountains = int(wide / 230),
           .haze = 0.7,
           .width = 2,
           .crest = groups(1)},
          light);
    mist(canvas, {0, high * 0.62, wide, high * 0.3}, 0.6, light.mist);
    range(canvas,
          {.room = {-60, high * 0.22, wide + 120, high * 0.76},
           .mountains = int(wide / 300),
           .haze = 0.3,
           .steep = 0.62,
           .width = 1.3,
           .mist = 0.4,
           .crest = groups(3.4)},
          light);
    hills(canvas, 0.85, mix(light.middle, light.mist, 0.52), light.mist);
    hills(canvas, 0.92, mix(light.middle, light.mist, 0.34), light.mist);
    canvas.shade(canvas.box(),
                 [&](double, double y) { return light.mist.faded(smooth(high * 0.93, high * 0.995, y)); });
}

} // namespace content::art
