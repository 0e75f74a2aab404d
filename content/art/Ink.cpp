/*
 * Turns paths into inked, washed shapes and lays the finished figure on the canvas in one piece. A
 * path is traced into many short steps, placed carries these through the warps in force, and body
 * or a plain fill paints the result. draw gathers all this in a cairo group, because the bold line
 * around the whole is made from the group's silhouette. fit runs the same drawing twice, first
 * with measured_ set so that points are only collected, then for real at the scale found. So a
 * shape that should count in the size must go through placed before it asks whether it is being
 * measured.
 */
#include "content/art/Ink.h"

#include "content/art/Lettering.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

namespace {

constexpr double pi = std::numbers::pi;
constexpr Color dusk = rgb(0x3A1830), light = rgb(0xFFF6DC);

Spot towards(Spot from, Spot to, double share)
{
    return {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share};
}
double distance(Spot a, Spot b) { return std::hypot(b.x - a.x, b.y - a.y); }
// A unit vector across the way: from 0,0 to 10,0 it is 0,1, which is down on the screen. Equal
// points give 0,0 and no division by zero.
Spot normalOf(Spot from, Spot to)
{
    const double length = std::max(distance(from, to), 1e-9);
    return {(from.y - to.y) / length, (to.x - from.x) / length};
}

Box boundsOf(const Line& line)
{
    const auto [left, right] = std::ranges::minmax(line, {}, &Spot::x);
    const auto [top, bottom] = std::ranges::minmax(line, {}, &Spot::y);
    return {left.x, top.y, right.x - left.x, bottom.y - top.y};
}

// Above 0 when it runs clockwise.
double areaOf(const Line& edge)
{
    double twice = 0;
    for (std::size_t i = 0; i < edge.size(); ++i) {
        const Spot a = edge[i], b = edge[(i + 1) % edge.size()];
        // The square 0,0 10,0 10,10 0,10 sums to 200 and so has the area 100; y grows downwards,
        // which makes this clockwise to the eye.
        twice += a.x * b.y - b.x * a.y;
    }
    return twice / 2;
}

// A wash never dries evenly: it pools in some places and thins in others.
void mottle(Canvas& canvas, double size)
{
    // One pixel here becomes a patch of size pixels there. The 2 in excess cover what the division
    // cuts off: at 802 wide and a size of 4, 202 pixels stretch to 808.
    Canvas pools(int(canvas.width() / size) + 2, int(canvas.height() / size) + 2, "wash");
    const Noise noise(pools.dice);
    pools.shade(pools.box(), [&](double x, double y) {
        const double wet = noise.layers(x / 5, y / 9, 3);
        return wet > 0 ? dusk.faded(wet * 0.1) : light.faded(-wet * 0.12);
    });
    const Saved saved(canvas);
    // Atop paints only where the group already holds something, so the gaps between shapes stay
    // clear.
    cairo_set_operator(canvas, CAIRO_OPERATOR_ATOP);
    cairo_scale(canvas, size, size);
    canvas.put(pools);
}

// Takes over the pattern: the canvas keeps its own reference, so the caller must neither use nor
// destroy it afterwards.
void useFading(Canvas& canvas, cairo_pattern_t* pattern, std::initializer_list<std::pair<double, Color>> stops)
{
    for (const auto& [at, tone] : stops)
        cairo_pattern_add_color_stop_rgba(pattern, at, tone.red, tone.green, tone.blue, tone.alpha);
    cairo_set_source(canvas, pattern);
    cairo_pattern_destroy(pattern);
}

} // namespace

// --- Paths

Path::Path(const char* text)
{
    bool isHalf = false, areCorners = false;
    for (; *text == '|' || *text == '='; ++text)
        (*text == '|' ? isHalf : areCorners) = true;
    // strtod leaves end at the comma, then behind the second number, where a ! may stand; strspn
    // skips that and the blanks up to the next point.
    for (char* end = nullptr; *text; text = end + std::strspn(end, "! ")) {
        const double x = std::strtod(text, &end);
        if (*end != ',') throw std::invalid_argument(std::string("no point: ") + text);
        const double y = std::strtod(end + 1, &end);
        points.push_back({{x, y}, areCorners || *end == '!'});
    }
    // Walks back up the right half and adds each point mirrored, apart from those on the axis,
    // which would stand twice: 0,-20 12,0 0,20 gains only -12,0. The point is copied first, since
    // push_back may move the vector's contents.
    for (std::size_t i = points.size(); isHalf && i-- > 0;)
        if (const auto [spot, isCorner] = points[i]; spot.x != 0) points.push_back({{-spot.x, spot.y}, isCorner});
}

Path::Path(const Line& spots, bool areCorners)
{
    for (const Spot& spot : spots)
        points.push_back({spot, areCorners});
}

// Each stretch between two points becomes a cubic curve of 8 steps. Four points give 32 spots when
// closed and 25 when open; a closed line does not repeat its first spot. An open one needs at
// least one point.
Line Path::traced(bool isClosed) const
{
    constexpr int steps = 8;
    const int count = int(points.size());
    const auto point = [&](int i) {
        return points[std::size_t(isClosed ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    // Each handle is a third of its own stretch long, so that near points make no loops.
    const auto handle = [&](int i, int next, int before) {
        const Spot here = point(i).spot, there = point(next).spot, behind = point(before).spot;
        // At a corner the handle points straight at its neighbor, so between two corners the
        // stretch is a straight line.
        if (point(i).isCorner) return towards(here, there, 1 / 3.0);
        // The handle runs parallel to the chord between both neighbors. If these coincide, it
        // shrinks to the point itself.
        const double reach = distance(here, there) / 2.8 / std::max(distance(behind, there), 1e-9);
        return Spot{here.x + (there.x - behind.x) * reach, here.y + (there.y - behind.y) * reach};
    };
    Line line;
    for (int i = 0; i < (isClosed ? count : count - 1); ++i) {
        const Spot a = point(i).spot, b = handle(i, i + 1, i - 1), c = handle(i + 1, i, i + 2), d = point(i + 1).spot;
        for (int step = 0; step < steps; ++step) {
            const double t = double(step) / steps;
            const Spot middle = towards(b, c, t);
            line.push_back(towards(towards(towards(a, b, t), middle, t), towards(middle, towards(c, d, t), t), t));
        }
    }
    if (!isClosed) line.push_back(points.back().spot);
    return line;
}

Path oval(double x, double y, double halfWidth, double halfHeight)
{
    Line spots;
    for (int i = 0; i < 10; ++i)
        spots.push_back(
            {x + halfWidth * std::cos(i * pi / 5), y + (halfHeight ? halfHeight : halfWidth) * std::sin(i * pi / 5)});
    return spots;
}

// Goes round the back of the first circle, along one side, round the front of the second and back
// along the other side. Turns count in half circles from the heading. The side points swell a
// little: radii 10 and 6 give 8.8 where a straight taper would have 8.2.
Path limb(Spot from, Spot to, double fromRadius, double toRadius)
{
    const double heading = std::atan2(to.y - from.y, to.x - from.x);
    Line spots;
    const auto add = [&](Spot middle, double radius, double turn) {
        spots.push_back(
            {middle.x + radius * std::cos(heading + turn * pi), middle.y + radius * std::sin(heading + turn * pi)});
    };
    const double bulge = (fromRadius + toRadius) * 0.55;
    for (const double turn : {0.5, 0.75, 1.0, 1.25, 1.5})
        add(from, fromRadius, turn);
    add(towards(from, to, 0.45), bulge, 1.5);
    for (const double turn : {-0.5, -0.25, 0.0, 0.25, 0.5})
        add(to, toRadius, turn);
    add(towards(from, to, 0.45), bulge, 0.5);
    return spots;
}

Path ragged(const Path& path, double tooth)
{
    Line edge = path.traced(true);
    // Below, normalOf points outwards only if the edge runs clockwise.
    if (areaOf(edge) < 0) std::ranges::reverse(edge);
    std::vector<Path::Point> points;
    double gone = tooth;
    for (std::size_t i = 1; i < edge.size(); ++i) {
        if ((gone += distance(edge[i - 1], edge[i])) < tooth * 0.75) continue;
        gone = 0;
        // Valleys and tips take turns: with a tooth of 10, valleys lie 1 inside and tips 2.5 to
        // 6.5 outside. The sine varies them without dice, so a shape that is run twice, as in fit,
        // keeps the same edge.
        const double out = points.size() % 2 ? tooth * (0.45 + 0.2 * std::sin(double(i) * 1.7)) : -tooth * 0.1;
        const Spot side = normalOf(edge[i], edge[i - 1]);
        // Tips also hang down by half their length.
        points.push_back({{edge[i].x + side.x * out, edge[i].y + side.y * out + std::max(out, 0.0) * 0.5}, true});
    }
    return points;
}

// --- The whole

void Ink::draw(Canvas& canvas, double weight, const std::function<void(Ink&)>& drawing)
{
    const Saved saved(canvas);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    Ink ink(canvas, weight);
    // In a group of its own the drawing starts on clear ground, which mottle and the bold line
    // both rely on.
    cairo_push_group(canvas);
    drawing(ink);
    mottle(canvas, weight * 1.6);
    cairo_pattern_t* drawn = cairo_pop_group(canvas);

    for (const auto& [middle, radius, color] : ink.glows_) {
        useFading(canvas, cairo_pattern_create_radial(middle.x, middle.y, 0, middle.x, middle.y, radius),
                  {{0.35, color}, {1, color.faded(0)}});
        cairo_paint(canvas);
    }
    canvas.use(palette::ink);
    const double bold = std::max(std::round(weight * 0.6), 1.0);
    // The silhouette is stamped in ink, shifted by bold to four sides and once more to the lower
    // right, where the line gets heavier. The drawing then covers all but the rim.
    for (const auto& [x, y] : {Spot{-1, 0}, {0, -1}, {1, 0}, {0, 1}, {1, 1}}) {
        const Saved shifted(canvas);
        cairo_translate(canvas, x * bold, y * bold);
        cairo_mask(canvas, drawn);
    }
    cairo_set_source(canvas, drawn);
    cairo_paint(canvas);
    cairo_pattern_destroy(drawn);
}

// The drawing runs twice and must give the same points both times, with some width and height. One
// of 50 by 50 in a box of 200 by 100 gets the scale 2. Only placed points count, not the thickness
// of the ink, glows or what is drawn on or inside a shape; the weight stays in pixels.
void Ink::fit(Canvas& canvas, const Box& box, double weight, const std::function<void(Ink&)>& drawing)
{
    Line all;
    Ink ruler(canvas, weight);
    ruler.measured_ = &all;
    drawing(ruler);
    const Box bounds = boundsOf(all);
    const double scale = std::min(box.width / bounds.width, box.height / bounds.height);
    const Place place{box.middle().x - bounds.middle().x * scale, box.middle().y - bounds.middle().y * scale, 0, scale};
    draw(canvas, weight, [&](Ink& ink) { ink.at(place, [&] { drawing(ink); }); });
}

// --- Shapes

void Ink::shape(const Path& path, const Color& color, const Do& on) { body(placed(path.traced(true)), color, 0.2, on); }
void Ink::metal(const Path& path, const Color& color, const Do& on) { body(placed(path.traced(true)), color, 0.6, on); }
void Ink::skin(const Path& path, const Color& color, const Do& on)
{
    body(placed(path.traced(true)), color, 0.08, on, Kind::skin);
}

void Ink::finger(const Path& path, double width, const Color& color)
{
    const Line way = path.traced(false);
    const Spot tip = way.back(), heading = normalOf(way[way.size() - 2], tip); // to its side
    Line edge;
    const auto side = [&](std::size_t i, double half) {
        const Spot out = normalOf(way[i ? i - 1 : 0], way[std::min(i + 1, way.size() - 1)]);
        // Narrows by up to 14 percent, which brings the half width near 0.43 of the width at the
        // tip, the radius of the round end below.
        half *= 1 - 0.14 * double(i) / double(way.size());
        edge.push_back({way[i].x + out.x * half, way[i].y + out.y * half});
    };
    for (std::size_t i = 0; i < way.size(); ++i)
        side(i, width / 2);
    for (double turn = 0.15; turn < 0.9; turn += 0.15) {
        const double cos = std::cos(turn * pi) * width * 0.43, sin = std::sin(turn * pi) * width * 0.43;
        edge.push_back({tip.x + heading.x * cos + heading.y * sin, tip.y + heading.y * cos - heading.x * sin});
    }
    for (std::size_t i = way.size(); i-- > 0;)
        side(i, -width / 2);
    edge = placed(std::move(edge));
    body(edge, color, 0.08, {}, Kind::finger);
    if (measured_) return;
    cairo_new_path(canvas_); // it grows out of what lies beneath its knuckle
    for (const Spot& spot : edge)
        cairo_line_to(canvas_, spot.x, spot.y);
    canvas_.use(palette::ink);
    cairo_set_line_width(canvas_, weight_ * 0.62);
    cairo_stroke(canvas_);
}

void Ink::tile(const Path& path, const Color& color)
{
    const Line edge = placed(path.traced(true));
    if (measured_) return;
    trace(edge);
    canvas_.use(color);
    cairo_fill(canvas_);
    outline(edge, 0.55);
}

void Ink::flat(const Path& path, const Color& color)
{
    const Line edge = placed(path.traced(true));
    if (measured_) return;
    trace(edge);
    canvas_.use(color);
    cairo_fill(canvas_);
}

void Ink::shadow(const Path& path, double depth)
{
    const Line edge = placed(path.traced(true));
    if (measured_) return;
    const Saved saved(canvas_);
    cairo_set_operator(canvas_, CAIRO_OPERATOR_ATOP);
    trace(edge);
    canvas_.use(dusk.faded(depth));
    cairo_fill(canvas_);
}

void Ink::net(int columns, Line spots, const std::vector<Color>& tones)
{
    spots = placed(std::move(spots));
    if (measured_) return;
    const int rows = int(spots.size()) / columns;
    cairo_pattern_t* surface = cairo_pattern_create_mesh();
    // Later patches cover earlier ones, so going from right to left puts the left side in front.
    for (int x = columns - 2; x >= 0; --x)
        for (int y = 0; y + 1 < rows; ++y) {
            const int first = y * columns + x;
            cairo_mesh_pattern_begin_patch(surface);
            for (unsigned corner = 0; const int i : {first, first + 1, first + columns + 1, first + columns}) {
                const auto& [spot, tone] = std::pair(spots[std::size_t(i)], tones[std::size_t(i)]);
                (corner ? cairo_mesh_pattern_line_to : cairo_mesh_pattern_move_to)(surface, spot.x, spot.y);
                cairo_mesh_pattern_set_corner_color_rgba(surface, corner++, tone.red, tone.green, tone.blue,
                                                         tone.alpha);
            }
            cairo_mesh_pattern_end_patch(surface);
        }
    cairo_set_source(canvas_, surface);
    cairo_paint(canvas_);
    cairo_pattern_destroy(surface);
}

void Ink::gem(double x, double y, double radius, const Color& color)
{
    tile(oval(x, y, radius), color);
    flat(oval(x - radius * 0.3, y - radius * 0.35, radius * 0.32), light.faded(0.85));
}

void Ink::glow(double x, double y, double radius, const Color& color)
{
    // A radius is no point and passes through no warp, so it is scaled by hand.
    if (!measured_) glows_.push_back({placed({{x, y}})[0], radius * scale_, color});
}

// Paints from below upwards: shadow, fading fill, whatever on adds within the clip, shade, gleam,
// line. The edge has to be placed already.
void Ink::body(const Line& edge, const Color& color, double gleam, const Do& on, Kind kind)
{
    if (measured_) return;
    const Box box = boundsOf(edge);
    double length = 0;
    for (std::size_t i = 1; i < edge.size(); ++i)
        length += distance(edge[i - 1], edge[i]);
    // Area over length tells the thickness: a strip of 100 by 10 gives 1000 / 220 * 0.6, about
    // 2.7, unless 8 weights are less.
    const double depth = std::min(std::abs(areaOf(edge)) / length * 0.6, weight_ * 8); // thin things have thin shades
    if (kind != Kind::finger) {
        const Saved saved(canvas_); // its shadow on what is there already
        cairo_set_operator(canvas_, CAIRO_OPERATOR_ATOP);
        trace(edge, std::min(depth, weight_ * 1.6), std::min(depth * 1.4, weight_ * 2.8));
        canvas_.use(dusk.faded(0.24));
        cairo_fill(canvas_);
    }
    {
        const Saved saved(canvas_);
        trace(edge);
        useFading(canvas_, cairo_pattern_create_linear(box.x, box.y, box.x + box.width * 0.6, box.bottom()),
                  {{0, lighter(color, gleam * 0.7)}, {0.45, color}, {1, darker(color, gleam * 0.4)}});
        cairo_fill_preserve(canvas_);
        cairo_clip(canvas_);
        if (on) on();
        // Even-odd filling paints the rectangle without the shifted shape, and the clip keeps only
        // the sliver of it within the edge. Shifting up and left darkens the lower right; the
        // gleam shifts the other way. The rule is set after on, so it does not touch what that
        // draws.
        cairo_set_fill_rule(canvas_, CAIRO_FILL_RULE_EVEN_ODD);
        const auto crescent = [&](double x, double y, const Color& tone) {
            trace(edge, x, y);
            cairo_rectangle(canvas_, box.x - 40, box.y - 40, box.width + 80, box.height + 80);
            canvas_.use(tone);
            cairo_fill(canvas_);
        };
        for (const double share : {1.0, 0.6}) // darker towards the edge
            kind != Kind::plain ? crescent(-depth * 0.55 * share, -depth * 0.2 * share, rgb(0xB0503C, 0.12))
                                : crescent(-depth * share, -depth * 0.55 * share, dusk.faded(0.135));
        crescent(weight_ * 0.5 + depth * 0.2, weight_ * 0.5 + depth * 0.2, light.faded(gleam));
    }
    if (kind != Kind::finger) outline(edge, 1);
}

void Ink::outline(const Line& edge, double share)
{
    canvas_.use(palette::ink);
    cairo_set_line_width(canvas_, weight_ * share * 0.7);
    trace(edge);
    cairo_stroke(canvas_);
    // Only a full line gets the second stroke that thickens its lower right.
    if (share < 1) return;
    trace(edge, weight_ * 0.3, weight_ * 0.3);
    cairo_stroke(canvas_);
}

// --- Lines

Line Ink::band(const Path& path, const std::function<double(double)>& width)
{
    const Line way = path.traced(false);
    // One side fills from the front, the other from the back, so that together they run round the
    // band. The way needs at least two spots, or the share below divides by zero.
    Line edge(way.size() * 2);
    for (std::size_t i = 0; i < way.size(); ++i) {
        const Spot side = normalOf(way[i ? i - 1 : 0], way[std::min(i + 1, way.size() - 1)]);
        const double half = width(double(i) / double(way.size() - 1)) / 2;
        edge[i] = {way[i].x + side.x * half, way[i].y + side.y * half};
        edge[edge.size() - 1 - i] = {way[i].x - side.x * half, way[i].y - side.y * half};
    }
    return placed(std::move(edge));
}

void Ink::line(const Path& path, double width, const Color& color)
{
    const Line edge =
        band(path, [&](double share) { return width * std::pow(std::sin(pi * (0.06 + 0.93 * share)), 0.7); });
    if (measured_) return;
    trace(edge);
    canvas_.use(color);
    cairo_fill(canvas_);
}

void Ink::even(const Path& path, double width, const Color& color)
{
    const Line edge = band(path, [&](double) { return width; });
    if (measured_) return;
    trace(edge);
    canvas_.use(color);
    cairo_fill(canvas_);
}

void Ink::cord(const Path& path, double width, const Color& color, const Do& on)
{
    body(band(path, [&](double) { return width; }), color, 0.25, on);
}

void Ink::lock(const Path& path, double width, const Color& color, const Do& on)
{
    body(band(path, [&](double share) { return width * std::sin(pi * (0.2 + 0.8 * share)); }), color, 0.15, on);
}

void Ink::ribbon(const Path& path, double width, const Color& color)
{
    // Five points make 2.25 twists, with the width swinging between 0.24 and all of it; the last
    // ninth tapers to nothing.
    const double twists = double(path.points.size()) * 0.45;
    body(band(path,
              [&](double share) {
                  return width * (0.62 + 0.38 * std::cos(share * twists * 2 * pi)) * std::min((1 - share) * 9, 1.0);
              }),
         color, 0.3, {});
}

void Ink::write(std::string_view text, double x, double y, double size, const Color& color)
{
    // Three points show where the warps put the origin, the way right and the way down. Their area
    // turns negative when mirrored, and then the heading is reversed so that the letters read from
    // left to right.
    const Line spots = placed({{x, y}, {x + 1, y}, {x, y + 1}});
    if (measured_) return;
    const double side = areaOf(spots) < 0 ? -1 : 1; // on what is mirrored it can still be read
    const Saved saved(canvas_);
    cairo_translate(canvas_, spots[0].x, spots[0].y);
    cairo_rotate(canvas_, std::atan2(side * (spots[1].y - spots[0].y), side * (spots[1].x - spots[0].x)));
    cairo_new_path(canvas_);
    lettersPath(canvas_, text, {0, 0}, {.size = size * scale_, .bold = true, .upright = true});
    canvas_.use(color);
    cairo_fill(canvas_);
}

// --- Where

void Ink::at(const Place& place, const Do& drawing)
{
    const double cos = std::cos(place.degrees * pi / 180) * place.scale,
                 sin = std::sin(place.degrees * pi / 180) * place.scale;
    // scale_ goes along with the warp for things that are not points, such as glows and letters.
    const double before = std::exchange(scale_, scale_ * place.scale);
    warped([=](Spot s) { return Spot{place.x + s.x * cos - s.y * sin, place.y + s.x * sin + s.y * cos}; }, drawing);
    scale_ = before;
}

void Ink::both(const Do& drawing)
{
    drawing();
    warped([](Spot s) { return Spot{-s.x, s.y}; }, drawing);
}

void Ink::warped(Warp warp, const Do& drawing)
{
    warps_.push_back(std::move(warp));
    drawing();
    warps_.pop_back();
}

void Ink::inside(const Path& path, const Do& drawing)
{
    if (measured_) return;
    const Saved saved(canvas_);
    trace(placed(path.traced(true)));
    cairo_clip(canvas_);
    drawing();
}

Line Ink::placed(Line line)
{
    // The innermost warp acts first, as it was pushed last.
    for (auto warp = warps_.rbegin(); warp != warps_.rend(); ++warp)
        std::ranges::transform(line, line.begin(), std::cref(*warp));
    if (measured_) measured_->insert(measured_->end(), line.begin(), line.end());
    return line;
}

void Ink::trace(const Line& line, double x, double y)
{
    cairo_new_path(canvas_);
    for (const Spot& spot : line)
        cairo_line_to(canvas_, spot.x + x, spot.y + y);
    cairo_close_path(canvas_);
}

} // namespace content::art
