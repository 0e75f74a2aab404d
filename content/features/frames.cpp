// What windows stand on and what their texts stand in: lacquer within a double line of gold.
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;

// The border of a window. A pattern shows through its middle.
void border(Canvas& canvas)
{
    const auto box = canvas.box().inset(3);
    constexpr double notch = 15, band = 11;
    notchedPath(canvas, box, notch);
    // It calms the pattern, since texts stand on it, and is lit from above.
    gradient(canvas, box, {{0.3, rgb(0x50362A, 0.7)}, {0.75, rgb(0x2A1C17, 0.7)}}, false);
    cairo_fill(canvas);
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

// The same below a dark band, on which a title stands.
void headedBorder(Canvas& canvas)
{
    constexpr double foot = 68;
    border(canvas);
    const auto box = canvas.box().inset(6.5);
    {
        const Saved saved(canvas);
        notchedPath(canvas, box, 15);
        cairo_clip(canvas);
        Canvas band(canvas.width(), int(foot), "band");
        band.shade(band.box(), [](double, double y) { return mix(rgb(0x5A221C), rgb(0x2B1310), y / foot); });
        canvas.put(band);
    }
    canvas.use(palette::gold);
    cairo_rectangle(canvas, box.x, foot - 1, box.width, 1.5);
    cairo_fill(canvas);
    for (const double x : {box.x + 4, box.right() - 4})
        diamond(canvas, {x, 10.5}, 11);
}

// A band of vermilion between two of gold, with a cloud in each corner. It lies outside of the window, whose pictures
// reach to its very edge.
constexpr int goldenOutset = 14;
void goldenBorder(Canvas& canvas)
{
    const auto box = canvas.box();
    constexpr double notch = 7;
    const auto band = [&](double from, double to) {
        cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_EVEN_ODD);
        notchedPath(canvas, box.inset(from), notch);
        notchedPath(canvas, box.inset(to), notch);
        cairo_fill(canvas);
    };
    notchedPath(canvas, box.inset(goldenOutset), notch);
    canvas.use(rgb(0x33241E, 0.6));
    cairo_fill(canvas);
    for (const auto& [color, from, to] : {std::tuple{palette::deepLacquer, 0.0, 34.0},
                                          {palette::gold, 1.0, 5.5},
                                          {palette::lightGold, 1.5, 3.0},
                                          {palette::darkVermilion, 6.5, 12.5},
                                          {palette::gold, 13.0, 15.5}})
    {
        canvas.use(color);
        band(from, to);
    }
    for (const double x : {-1.0, 1.0})
        for (const double y : {-1.0, 1.0}) {
            const Saved saved(canvas);
            cairo_translate(canvas, box.middle().x, box.middle().y);
            cairo_scale(canvas, x, y);
            const Spot corner{-box.width / 2, -box.height / 2};
            cloudPath(canvas, {corner.x + 58, corner.y + 46}, 34);
            canvas.use(palette::gold.faded(0.7));
            cairo_set_line_width(canvas, 1.8);
            cairo_stroke(canvas);
            diamond(canvas, {corner.x + 8, corner.y + 8}, 16);
        }
}

// Half of the line under a title: it begins below the middle and runs out to the right.
void titleRule(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    canvas.shade(canvas.box(), [&](double x, double y) {
        return palette::gold.faded(0.3 * smooth(0, 1, y / height) * smooth(1, 0.1, x / width));
    });
    goldRule(canvas, {-width, height - 2}, {width, height - 2}, 2.5);
}

void card(Canvas& canvas, double cover, double notch)
{
    const auto box = canvas.box().inset(1.5);
    notchedPath(canvas, box, notch);
    canvas.use(palette::deepLacquer.faded(cover));
    cairo_fill(canvas);
    goldFrame(canvas, box, {.notch = notch, .line = 1.6, .gap = notch / 3});
}

// A window lies on lacquer as often as not. Its shadow is what parts the two.
Picture shadowed(const char* name, int width, int height, std::array<int, 4> grid, void (*draw)(Canvas&),
                 int outset = 0)
{
    const int reach = 90 - outset;
    const auto both = [=](Canvas& canvas) {
        const Box window = canvas.box().inset(reach + 20);
        canvas.shade(canvas.box(), [&](double x, double y) {
            const double away = std::hypot(std::max({window.x - x, x - window.right(), 0.0}),
                                           std::max({window.y - y, y - window.bottom(), 0.0}));
            return rgb(0x0A0605, away > 0 ? 0.8 * std::pow(1 - std::min(away / (reach + 20), 1.0), 1.7) : 0);
        });
        Canvas border(width, height, name);
        draw(border);
        canvas.put(border, reach, reach);
    };
    return {name,
            width + 2 * reach,
            height + 2 * reach,
            both,
            {.grid = {grid[0] + reach, grid[1] + reach, grid[2], grid[3]}}};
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
        shadowed("win_border", 120, 120, {40, 40, 40, 40}, &border),
        shadowed("win_border_headed", 120, 160, {40, 80, 40, 40}, &headedBorder),
        shadowed("win_border_golden", 200, 160, {90, 70, 20, 20}, &goldenBorder, goldenOutset),
        {"tck_fgx1", 160, 20, &titleRule},
        {"fk_card13", 90, 90, with(&card, 0.9, 10.0), {.grid = {24, 24, 42, 42}}},
        {"fk_card13_empty", 90, 90, with(&card, 0.0, 10.0), {.grid = {24, 24, 42, 42}}},
        {"fk_card16", 90, 36, with(&card, 0.95, 5.0), {.grid = {12, 12, 66, 12}}},
        {"win_field", 80, 62, &field, {.grid = {16, 16, 48, 30}}},
        {"msgBoxback0", 640, 60, &ribbon},
    };
}

} // namespace

extern const Feature frames;
const Feature frames{.name = "frames", .pictures = &pictures};

} // namespace content
