/*
 * Paints lacquered plates in gold frames, and signs written as short texts of strokes. A plate is
 * built upwards: dark edge, shaded lacquer, frame, then pegs. For a sign, each piece of text
 * becomes points on a small grid, which are scaled to the box and painted twice, first as a shadow
 * and then in colour.
 */
#include "content/art/Plates.h"

#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "runtime/value/Text.h"

#include <charconv>
#include <numbers>

namespace content::art {

namespace {

constexpr double grid = 24;

// Words of a stroke: "o", "10,10", "6".
std::vector<double> numbersIn(std::string_view text)
{
    std::vector<double> numbers;
    for (const char *at = text.data(), *end = at + text.size(); at < end;) {
        double number = 0;
        const auto [next, error] = std::from_chars(at, end, number);
        // What is not a number is skipped one character at a time, so marks, commas and blanks all
        // separate: "o 10,10 6" gives 10, 10 and 6.
        if (error == std::errc()) numbers.push_back(number);
        at = error == std::errc() ? next : at + 1;
    }
    return numbers;
}

Line ring(double x, double y, double radius)
{
    Line line;
    for (int i = 0; i <= 48; ++i) { // the brush lifts off a little behind where it began
        // Starts at the upper left and runs clockwise, as y grows downwards. Step 47 completes the
        // turn, and step 48 goes about 8 degrees past the start.
        const double angle = -2.3 + 2 * std::numbers::pi * i / 47;
        line.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
    }
    return line;
}

struct Stroke
{
    Line line;
    bool isFilled = false;
};

// The text must hold more than blanks, since its first character is read. A ring with fewer than
// three numbers throws; elsewhere a last number without a partner is dropped.
Stroke strokeOf(std::string_view text)
{
    // Pieces split at ";" may begin with a blank, which would hide the mark.
    text = rt::trim(text);
    const char kind = text.front();
    const auto numbers = numbersIn(text);
    if (kind == 'o') return {ring(numbers.at(0), numbers.at(1), numbers.at(2))};
    Line line;
    for (std::size_t i = 0; i + 1 < numbers.size(); i += 2)
        line.push_back({numbers[i], numbers[i + 1]});
    return {kind == '=' || kind == '@' ? line : curve(line), kind == '@'};
}

void lay(Canvas& canvas, const Stroke& stroke, const Box& box, const Color& color, double width)
{
    Line line = stroke.line;
    for (auto& [x, y] : line) {
        // On a box 48 wide at 10, the point 12 lands at 10 + 12 * 48 / 24 = 34.
        x = box.x + x * box.width / grid;
        y = box.y + y * box.height / grid;
    }
    canvas.use(color);
    // With no current point, the first call only moves there, so the path must be empty at this
    // point.
    for (const auto& [x, y] : line)
        cairo_line_to(canvas, x, y);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    if (stroke.isFilled) {
        cairo_close_path(canvas);
        // Keeps the path, so that the thin stroke below can round the corners of the filled shape.
        cairo_fill_preserve(canvas);
        cairo_set_line_width(canvas, width * 0.35);
    } else {
        cairo_set_line_width(canvas, width * 0.72); // its body; the brush below gives it weight
    }
    cairo_stroke(canvas);
    // The parameter hides the function of the same name, hence the qualified call.
    if (!stroke.isFilled) art::stroke(canvas, line, {width * 1.1, color, 0, 0.25, 0.55, 0});
}

// Leaves its clip on the canvas, so the caller must save and restore around it, or the frame would
// be cut.
void bevel(Canvas& canvas, const Box& box, const Plate& kind)
{
    notchedPath(canvas, box, kind.notch);
    cairo_clip(canvas);
    auto* light = cairo_pattern_create_linear(0, box.y, 0, box.bottom());
    const auto stop = [&](double at, const Color& tone) {
        cairo_pattern_add_color_stop_rgb(light, at, tone.red, tone.green, tone.blue);
    };
    stop(0, mix(kind.lacquer, palette::cream, kind.isIdle ? 0.08 : 0.3));
    stop(0.33, kind.lacquer); // the middle is even, since it stretches
    stop(0.67, kind.lacquer);
    stop(1, mix(kind.lacquer, palette::ink, 0.5));
    cairo_set_source(canvas, light);
    // The canvas holds its own reference to the pattern by now.
    cairo_pattern_destroy(light);
    cairo_paint(canvas);
}

} // namespace

void plate(Canvas& canvas, const Box& box, const Plate& kind)
{
    // Leaves 2 free at the bottom, which the edge, drawn 2 lower, fills exactly.
    const Box body{box.x + 1, box.y + 1, box.width - 2, box.height - 3};
    {
        const Saved saved(canvas);
        cairo_translate(canvas, 0, 2); // its thickness
        notchedPath(canvas, body, kind.notch);
        canvas.use(mix(kind.lacquer, palette::ink, 0.8));
        cairo_fill(canvas);
    }
    {
        const Saved saved(canvas);
        bevel(canvas, body, kind);
    }
    const double alpha = kind.isIdle ? 0.35 : 1;
    goldFrame(canvas, body, {.notch = kind.notch, .line = 2, .gap = 2.5, .alpha = alpha});
    // With a notch of 8, a peg is 4 wide and centred 4 in from both sides, so it covers from 2 to
    // 6.
    const double joint = kind.notch * 0.5;
    for (const double x : {body.x + kind.notch * 0.5, body.right() - kind.notch * 0.5}) {
        for (const double y : {body.y + kind.notch * 0.5, body.bottom() - kind.notch * 0.5}) { // pegs hold the corners
            cairo_rectangle(canvas, x - joint / 2, y - joint / 2, joint, joint);
            useGold(canvas, {x - joint, y - joint, joint * 2, joint * 2}, alpha);
            cairo_fill(canvas);
        }
    }
}

void sign(Canvas& canvas, const Box& box, std::string_view strokes, const Color& color)
{
    // Strokes grow with the box: 48 gives a width of 5.2.
    const double width = box.width / grid * 2.6;
    const auto all = rt::split(strokes, ";");
    const Box below{box.x + width * 0.12, box.y + width * 0.3, box.width, box.height};
    // All shadows come first, so none falls on a neighbouring stroke.
    for (const auto& text : all)
        lay(canvas, strokeOf(text), below, palette::ink.faded(0.75), width);
    for (const auto& text : all)
        lay(canvas, strokeOf(text), box, color, width);
}

} // namespace content::art
