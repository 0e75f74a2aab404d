// What windows stand on and what their texts stand in: lacquer within a double line of gold.
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using namespace art;

// The border of a window. Its middle is open: a pattern shows there.
void border(Canvas& canvas)
{
    const auto box = canvas.box().inset(3);
    constexpr double notch = 15, band = 11;
    cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_EVEN_ODD);
    notchedPath(canvas, box, notch);
    notchedPath(canvas, box.inset(band + 6), notch); // the pattern ends beneath it
    canvas.use(palette::deepLacquer);
    cairo_fill(canvas);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_MITER);
    const auto line = [&](double inset, double width, const Color& shadow) {
        notchedPath(canvas, box.inset(inset), notch);
        canvas.use(shadow);
        cairo_set_line_width(canvas, width + 2);
        cairo_stroke_preserve(canvas);
        useGold(canvas, box);
        cairo_set_line_width(canvas, width);
        cairo_stroke(canvas);
    };
    line(1, 3, rgb(0x120B08, 0.7));
    line(band, 1.5, rgb(0x120B08, 0.5));
    for (const double x : {box.x + notch * 0.5, box.right() - notch * 0.5})
        for (const double y : {box.y + notch * 0.5, box.bottom() - notch * 0.5})
            diamond(canvas, {x, y}, 11);
}

void field(Canvas& canvas) // sunken: something is written here
{
    const auto box = canvas.box().inset(1.5);
    notchedPath(canvas, box, 6);
    canvas.use(rgb(0x150E0B, 0.92));
    cairo_fill_preserve(canvas);
    useGold(canvas, box, 0.8);
    cairo_set_line_width(canvas, 1.8);
    cairo_stroke(canvas);
    canvas.use(rgb(0x000000, 0.55));
    cairo_rectangle(canvas, 9, 4, canvas.width() - 18, 3);
    cairo_fill(canvas);
}

void ribbon(Canvas& canvas) // behind a line that flies by; it has no ends
{
    const double width = canvas.width(), height = canvas.height();
    canvas.shade(canvas.box(), [&](double x, double) {
        const double ends = smooth(0, 0.08, x / width) * smooth(1, 0.92, x / width);
        return palette::deepLacquer.faded(0.92 * ends);
    });
    for (const double y : {1.5, height - 1.5})
        goldRule(canvas, {width * 0.06, y}, {width * 0.94, y}, 2);
}

std::vector<Picture> pictures()
{
    return {
        {"win_border", 120, 120, &border, {.grid = {40, 40, 40, 40}}},
        {"win_field", 80, 62, &field, {.grid = {16, 16, 48, 30}}},
        {"msgBoxback0", 640, 60, &ribbon},
    };
}

} // namespace

extern const Feature frames;
const Feature frames{.name = "frames", .pictures = &pictures};

} // namespace content
