#include "content/art/Brush.h"

#include "content/art/Noise.h"

namespace content::art {

namespace {

struct Step
{
    Spot spot, side; // side is the unit normal
    double share;    // of the way
};

std::vector<Step> stepsAlong(const Line& line)
{
    double length = 0;
    for (std::size_t i = 1; i < line.size(); ++i)
        length += std::hypot(line[i].x - line[i - 1].x, line[i].y - line[i - 1].y);
    std::vector<Step> steps;
    double gone = 0;
    for (std::size_t i = 1; i < line.size(); ++i) {
        const double dx = line[i].x - line[i - 1].x, dy = line[i].y - line[i - 1].y, part = std::hypot(dx, dy);
        if (part <= 0) continue;
        const int pieces = std::max(int(part / 2), 1);
        for (int j = 0; j < pieces; ++j) {
            const double share = double(j) / pieces;
            steps.push_back({{line[i - 1].x + dx * share, line[i - 1].y + dy * share},
                             {-dy / part, dx / part},
                             (gone + part * share) / length});
        }
        gone += part;
    }
    if (!steps.empty()) steps.push_back({line.back(), steps.back().side, 1});
    return steps;
}

} // namespace

Line curve(const Line& through, int steps)
{
    if (through.size() < 3) return through;
    Line line;
    const auto at = [&](std::ptrdiff_t i) {
        return through[std::size_t(std::clamp(i, std::ptrdiff_t(0), std::ptrdiff_t(through.size()) - 1))];
    };
    for (std::ptrdiff_t i = 0; i + 1 < std::ptrdiff_t(through.size()); ++i) {
        const Spot a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        for (int j = 0; j < steps; ++j) {
            const double t = double(j) / steps, t2 = t * t, t3 = t2 * t;
            const auto mixed = [&](double before, double from, double to, double after) {
                return 0.5 * (2 * from + (to - before) * t + (2 * before - 5 * from + 4 * to - after) * t2 +
                              (3 * from - before - 3 * to + after) * t3);
            };
            line.push_back({mixed(a.x, b.x, c.x, d.x), mixed(a.y, b.y, c.y, d.y)});
        }
    }
    line.push_back(through.back());
    return line;
}

void stroke(Canvas& canvas, const Line& line, const Brush& brush)
{
    const auto steps = stepsAlong(line);
    if (steps.size() < 2) return;
    const Noise noise(canvas.dice);
    const auto halfWidth = [&](double share) {
        const double rise = smooth(0, brush.swell, share), fall = 1 - smooth(brush.swell, 1, share);
        return brush.width / 2 * (brush.tip + (1 - brush.tip) * std::min(rise, fall));
    };

    const Saved saved(canvas);
    cairo_push_group(canvas);
    canvas.use(brush.color.faded(1 / std::max(brush.color.alpha, 1e-6)));
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    const int bristles = std::max(int(brush.width * 1.6), 1);
    for (int i = 0; i < bristles; ++i) {
        const double across = bristles == 1 ? 0 : 2.0 * i / (bristles - 1) - 1;
        bool down = false;
        for (const auto& step : steps) {
            const double half = halfWidth(step.share), way = step.share * 14;
            const double aside = across * std::max(half - 0.5, 0.0) + noise.at(way * 0.7, 0.5) * brush.shake;
            const double load = noise.at(across * 5 + 40, way * 0.5) * 0.5 + noise.at(across * 17, way * 1.5) * 0.35;
            const bool wet = load + 1 - std::abs(across) * 0.25 > 1.7 * smooth(1 - brush.dry * 1.6, 1.25, step.share);
            if (!wet) {
                if (down) cairo_stroke(canvas);
                down = false;
                continue;
            }
            const Spot spot{step.spot.x + step.side.x * aside, step.spot.y + step.side.y * aside};
            if (down)
                cairo_line_to(canvas, spot.x, spot.y);
            else
                cairo_move_to(canvas, spot.x, spot.y);
            down = true;
            cairo_set_line_width(canvas, bristles == 1 ? half * 2 : 1.5);
            if (bristles == 1) { // a single line follows the width by itself
                cairo_stroke(canvas);
                cairo_move_to(canvas, spot.x, spot.y);
            }
        }
        if (down) cairo_stroke(canvas);
        cairo_new_path(canvas);
    }
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, brush.color.alpha);
}

void flick(Canvas& canvas, Spot from, Spot to, double width, const Color& color, double bend)
{
    const double dx = to.x - from.x, dy = to.y - from.y, length = std::max(std::hypot(dx, dy), 1e-6);
    const Spot side{-dy / length, dx / length};
    const auto bow = [&](double aside, const Spot& end) {
        const double x = from.x + dx * 0.45 + side.x * aside, y = from.y + dy * 0.45 + side.y * aside;
        cairo_curve_to(canvas, x, y, x, y, end.x, end.y);
    };
    canvas.use(color);
    cairo_move_to(canvas, from.x, from.y);
    bow(bend + width * 0.67, to); // a bow reaches three quarters of its handle
    bow(bend - width * 0.67, from);
    cairo_fill(canvas);
}

} // namespace content::art
