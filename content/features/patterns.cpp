// What lies behind and around everything else: patterns that are tiled, the ground of windows, and masks.
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/make/Feature.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::lightGold;

constexpr double turn = 2 * std::numbers::pi;

void cloudLacquer(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.35, .clouds = 0.1, .size = 128, .sheen = 0});
    const double side = canvas.width();
    for (int i = 0; i < 90; ++i) { // gold dust, strewn over the seam too
        const double x = canvas.dice.unit() * side, y = canvas.dice.unit() * side, size = canvas.dice.between(0.5, 1.3);
        canvas.use(lightGold.faded(canvas.dice.between(0.08, 0.3)));
        for (const double aside : {-side, 0.0, side})
            for (const double below : {-side, 0.0, side}) {
                cairo_new_sub_path(canvas);
                cairo_arc(canvas, x + aside, y + below, size, 0, turn);
            }
        cairo_fill(canvas);
    }
}

void latticeLacquer(Canvas& canvas) // interlocked squares, as in a window
{
    const double cell = 64;
    canvas.use(mix(palette::lacquer, palette::deepLacquer, 0.75));
    cairo_paint(canvas);
    canvas.use(lightGold.faded(0.055));
    cairo_set_line_width(canvas, 2);
    for (double y = 0; y < canvas.height(); y += cell) {
        for (double x = 0; x < canvas.width(); x += cell) {
            cairo_rectangle(canvas, x + 8, y + 8, cell - 16, cell - 16);
            cairo_rectangle(canvas, x + 20, y + 20, cell - 40, cell - 40);
            for (const auto& [fromX, fromY, toX, toY] : {std::array{0.0, 32.0, 8.0, 32.0},
                                                         {56.0, 32.0, 64.0, 32.0},
                                                         {32.0, 0.0, 32.0, 8.0},
                                                         {32.0, 56.0, 32.0, 64.0}})
            {
                cairo_move_to(canvas, x + fromX, y + fromY);
                cairo_line_to(canvas, x + toX, y + toY);
            }
        }
    }
    cairo_stroke(canvas);
}

void waves(Canvas& canvas, const Color& ground, const Color& line) // scales of water
{
    canvas.use(ground);
    cairo_paint(canvas);
    const double reach = 32;
    cairo_set_line_width(canvas, 1.4);
    for (int row = -1; row <= canvas.height() / (reach / 2) + 2; ++row) {
        for (int column = -1; column <= canvas.width() / reach / 2 + 1; ++column) {
            const double x = column * reach * 2 + (row % 2 ? reach : 0), y = row * reach / 2 + reach;
            cairo_arc(canvas, x, y, reach, 0, turn);
            canvas.use(ground);
            cairo_fill(canvas);
            for (const double part : {1.0, 0.72, 0.44}) {
                cairo_new_sub_path(canvas);
                cairo_arc(canvas, x, y, reach * part, std::numbers::pi, turn);
            }
            canvas.use(line);
            cairo_stroke(canvas);
        }
    }
}

void waveLacquer(Canvas& canvas) { waves(canvas, mix(palette::lacquer, rgb(0x2A3B3A), 0.35), lightGold.faded(0.08)); }

void wavePaper(Canvas& canvas) { waves(canvas, palette::agedPaper, palette::darkGold.faded(0.13)); }

void tiledPaper(Canvas& canvas) { paper(canvas, canvas.box(), {.age = 0.45, .tile = canvas.width()}); }

void windowGround(Canvas& canvas) // stretched over the whole stage
{
    const auto box = canvas.box();
    lacquer(canvas, box, {.depth = 0.55, .clouds = 0.05, .size = 200, .sheen = 0.6});
    const Noise smoke(canvas.dice);
    canvas.shade(box, [&](double x, double y) {
        const double away = std::hypot(x / box.width - 0.5, (y / box.height - 0.42) * 0.9);
        return rgb(0x0E0907, smooth(0.25, 0.85, away + smoke.layers(x / 300, y / 300, 3) * 0.08) * 0.6);
    });
}

Draw mask(int corners) // white where the picture shows; 0 corners is a circle, 3 a circle below and square above
{
    return [corners](Canvas& canvas) {
        const double side = canvas.width(), half = side / 2;
        if (corners == 4) {
            cairo_rectangle(canvas, 0, 0, side, side);
        } else if (corners == 2) {
            cairo_move_to(canvas, half, 0);
            cairo_line_to(canvas, side, half);
            cairo_line_to(canvas, half, side);
            cairo_line_to(canvas, 0, half);
        } else {
            cairo_arc(canvas, half, half, half, 0, corners == 3 ? std::numbers::pi : turn);
            if (corners == 3) {
                cairo_line_to(canvas, 0, 0);
                cairo_line_to(canvas, side, 0);
            }
        }
        canvas.use(rgb(0xFFFFFF));
        cairo_fill(canvas);
    };
}

std::vector<Picture> pictures()
{
    return {
        {"textures/patterns/patterns0.atf", 256, 256, &cloudLacquer},
        {"textures/patterns/patterns1.atf", 256, 256, &latticeLacquer},
        {"textures/patterns/patterns2.atf", 256, 256, &waveLacquer},
        {"textures/patterns/wavePaper.atf", 256, 256, &wavePaper},
        {"textures/patterns/patterns3.atf", 512, 512, &tiledPaper},
        {"textures/other/back.png", 800, 1280, &windowGround, {.painting = true}},
        // Review servers ask for these under another name.
        {"textures/patterns/replace_patterns0.atf", 256, 256, &cloudLacquer},
        {"textures/patterns/replace_patterns1.atf", 256, 256, &latticeLacquer},
        {"textures/patterns/replace_patterns2.atf", 256, 256, &waveLacquer},
        {"textures/patterns/replace_patterns3.atf", 512, 512, &tiledPaper},
        {"textures/other/replace_back.png", 800, 1280, &windowGround, {.painting = true}},

        {"textures/single/mask1_square.png", 128, 128, mask(4)},
        {"textures/mask/mask0_circle.png", 256, 256, mask(0)},
        {"textures/mask/cir_mask0.png", 256, 256, mask(3)},
        {"textures/mask/new_mask0.png", 256, 256, mask(2)},
    };
}

} // namespace

extern const Feature patterns;
const Feature patterns{.name = "patterns", .pictures = &pictures};

} // namespace content
