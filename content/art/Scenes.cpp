#include "content/art/Scenes.h"

#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

void splash(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    paper(canvas, canvas.box(), {0.25});
    seal(canvas, {width / 2 - 250, 90, 500, 500}, "朱印/山河", {.round = true, .wear = 0.45});
    range(canvas, {{-80, height * 0.34, width + 160, height * 0.34}, 11, 0.68, 0.6});
    mist(canvas, {0, height * 0.5, width, height * 0.2}, 0.9);
    range(canvas, {{-80, height * 0.3, width + 160, height * 0.5}, 9, 0.36, 0.55, 1.7, [](double x) {
                       return 0.25 + 0.75 * std::abs(x - 0.5) * 2;
                   }});
    mist(canvas, {0, height * 0.66, width, height * 0.2}, 0.9);
    birds(canvas, {width * 0.67, height * 0.2}, 7, 16, 44);
    boat(canvas, {width * 0.47, height * 0.83}, 80);
}

void loginGround(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    paper(canvas, canvas.box(), {0.3});
    range(canvas, {{-80, height * 0.2, width + 160, height * 0.34}, int(width / 200), 0.68, 0.6});
    mist(canvas, {0, height * 0.38, width, height * 0.2}, 0.9);
    range(canvas, {{-80, height * 0.2, width + 160, height * 0.5}, int(width / 240), 0.3, 0.55, 1.7, [](double x) {
                       return 0.1 + 0.9 * std::abs(x - 0.5) * 2;
                   }});
    mist(canvas, {0, height * 0.56, width, height * 0.24}, 0.9);
    ripples(canvas, {0, height * 0.74, width, height * 0.22}, 60);
}

void accountCard(Canvas& canvas)
{
    loginGround(canvas);
    const Box plate{40, 1000, canvas.width() - 80.0, 240};
    cairo_save(canvas);
    notchedPath(canvas, plate, 14);
    cairo_clip(canvas);
    lacquer(canvas, plate);
    cairo_restore(canvas);
    goldFrame(canvas, plate, {.notch = 14});
    seal(canvas, {canvas.width() / 2.0 - 170, 120, 340, 340}, "朱印/山河", {.round = true});
}

void smallScene(Canvas& canvas, const Box& box)
{
    const Saved saved(canvas);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_clip(canvas);
    canvas.use(palette::paper);
    cairo_paint(canvas);
    const double side = std::min(box.width, box.height);
    canvas.use(palette::vermilion);
    cairo_arc(canvas, box.x + box.width * 0.68, box.y + box.height * 0.3, side * 0.13, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    const auto hill = [&](double middle, double reach, double top, const Color& color) {
        const double x = box.x + middle * box.width, half = reach * side;
        cairo_move_to(canvas, x - half, box.bottom());
        cairo_curve_to(canvas, x - half * 0.4, box.bottom() - side * top * 0.4, x - half * 0.25,
                       box.bottom() - side * top, x, box.bottom() - side * top);
        cairo_curve_to(canvas, x + half * 0.3, box.bottom() - side * top, x + half * 0.35,
                       box.bottom() - side * top * 0.35, x + half, box.bottom());
        canvas.use(color);
        cairo_fill(canvas);
    };
    hill(0.62, 0.7, 0.42, rgb(0x9DB7AC));
    hill(0.28, 0.62, 0.62, rgb(0x4C7F68));
    hill(0.9, 0.5, 0.3, rgb(0x2F6688));
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, 3);
    cairo_stroke(canvas);
}

} // namespace content::art
