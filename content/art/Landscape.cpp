#include "content/art/Landscape.h"

#include "content/art/Brush.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::art {

void peak(Canvas& canvas, const Peak& peak, const Light& light)
{
    const Noise shape(canvas.dice), rock(canvas.dice), wash(canvas.dice);
    const int rows = int(peak.height) + 1;
    struct Edge
    {
        double left, right;
    };
    std::vector<Edge> edges;
    const double reach = peak.width / 2, lean = canvas.dice.between(-0.12, 0.12);
    for (int row = 0; row < rows; ++row) {
        const double v = double(row) / peak.height, away = 4.2 * v * peak.height / peak.width;
        const double half = reach * std::pow(v, peak.steep) * 0.96 + std::min(v * 14, 1.0) * reach * 0.05;
        const auto rough = [&](double side) {
            const double shoulder = shape.layers(away * 0.8, side * 7, 5) * 0.34;
            const double step = shape.at(away * 2.7, side * 19) * 0.08;
            return half * (1 + shoulder + step);
        };
        const double axis = lean * peak.width * (1 - v) + shape.at(away * 0.5, 3) * reach * 0.1 * (1 - v);
        edges.push_back({peak.foot.x + axis - rough(-1), peak.foot.x + axis + rough(1)});
    }

    const double top = peak.foot.y - peak.height, unit = std::max(peak.width, 60.0);
    const Box box{peak.foot.x - peak.width, top, peak.width * 2, peak.height};
    canvas.shade(box, [&](double x, double y) {
        const auto& edge = edges[std::size_t(std::clamp(int(y - top), 0, rows - 1))];
        const double inside = std::min(x - edge.left, edge.right - x);
        if (inside < -0.5) return Color{0, 0, 0, 0};
        const double v = (y - top) / peak.height;
        const double u = (x - (edge.left + edge.right) / 2) / std::max((edge.right - edge.left) / 2, 1.0);

        // Folds run down from the summit and fan out; the lit side is the left one.
        const double bent = u * 2.6 + rock.at(x / unit * 5, y / unit * 5) * 0.55;
        const double down = v * peak.height / unit;
        const double folds = rock.ridges(bent + 11, down * 1.3, 3);
        const double face = rock.at(bent * 0.8 + 31, down * 0.9);
        const double shade = smooth(-0.1, 1.1, u + face * 0.8);
        const double fine = rock.ridges(bent * 3.4, down * 5.5, 2);

        const double tone = v + wash.layers(x / unit * 3, y / unit * 3, 3) * 0.22;
        auto color = mix(light.high, light.middle, smooth(0.05, 0.42, tone));
        color = mix(color, light.low, smooth(0.4, 0.85, tone));
        color = mix(color, palette::paper, 0.22 * (1 - shade) + 0.1);

        const double fade = 1 - smooth(0.35, 0.95, v);
        double ink = shade * 0.34 + smooth(0.72, 0.95, folds) * (0.35 + 0.4 * shade) + smooth(0.7, 0.9, fine) * 0.2;
        ink *= (0.25 + 0.75 * fade) * light.ink;
        const double line = (0.8 + 1.6 * smooth(-0.6, 0.8, shape.at(x / 23, y / 23))) * (1 - peak.haze * 0.5);
        ink = std::max(ink, (1 - smooth(line * 0.5, line + 0.8, inside)) * 0.85 * (0.2 + 0.8 * fade));
        color = mix(color, palette::ink, std::min(ink, 0.9));
        color = mix(color, light.mist, std::min(peak.haze + smooth(0.45, 0.96, v) * (1 - peak.haze), 1.0));
        color.alpha = std::clamp(inside + 0.5, 0.0, 1.0) * (1 - smooth(0.86, 1, v));
        return color;
    });
}

void range(Canvas& canvas, const Range& range, const Light& light)
{
    struct Planned
    {
        double at, height;
    };
    std::vector<Planned> plan;
    for (int i = 0; i < range.peaks; ++i) {
        const double at = (i + 0.5 + canvas.dice.between(-0.3, 0.3)) / range.peaks;
        plan.push_back({at, range.crest(at) * canvas.dice.between(0.72, 1)});
    }
    std::ranges::stable_sort(plan, std::greater{}, &Planned::height); // low ones stand in front
    const double share = range.room.width / range.peaks;
    for (const auto& [at, height] : plan) {
        if (height <= 0.03) continue;
        const double high = range.room.height * height;
        const double width = std::max(share * range.width, high * 0.55) * canvas.dice.between(0.85, 1.2);
        peak(canvas,
             {{range.room.x + at * range.room.width, range.room.bottom()}, width, high, range.haze, range.steep},
             light);
    }
}

void mist(Canvas& canvas, const Box& box, double strength, const Color& color)
{
    const Noise cloud(canvas.dice);
    const double unit = box.height * 1.5;
    canvas.shade(box, [&](double x, double y) {
        const double v = (y - box.y) / box.height, u = (x - box.x) / box.width;
        const double body = std::sin(std::clamp(v, 0.0, 1.0) * std::numbers::pi);
        const double drift = cloud.layers(x / unit / 2.2, y / unit * 1.6, 4);
        const double ends = smooth(0, 0.08, u) * smooth(1, 0.92, u);
        const double full = box.x <= 0 && box.right() >= canvas.width() ? 1 : ends;
        return color.faded(std::clamp(body * (0.85 + drift * 0.9), 0.0, 1.0) * strength * full);
    });
}

void pine(Canvas& canvas, Spot foot, double height, double lean, double haze)
{
    const auto ink = mix(palette::ink, Light().mist, haze);
    const auto at = [&](double share) {
        return Spot{foot.x + (lean * share * share + std::sin(share * 5.2) * 0.045) * height, foot.y - share * height};
    };
    Line trunk;
    for (int i = 0; i <= 6; ++i)
        trunk.push_back(at(i / 6.0));
    stroke(canvas, curve(trunk), {height * 0.07, ink, 0.1, 0.05, 0.25, height / 200});

    // Flat clouds of needles on level branches, larger below.
    const int branches = 8;
    for (int i = 0; i < branches; ++i) {
        const double share = 0.36 + 0.62 * i / (branches - 1), side = i % 2 ? 1 : -1;
        const double reach = height * (0.46 - 0.34 * share) * canvas.dice.between(0.8, 1.25);
        const Spot root = at(share), end{root.x + side * reach, root.y - height * canvas.dice.between(0.0, 0.05)};
        stroke(canvas, curve({root, {(root.x + end.x) / 2, root.y + height * 0.015}, end}),
               {height * 0.022, ink, 0.1, 0.05, 0.3, height / 300});
        for (int pad = 0; pad < 3; ++pad) {
            const double along = 0.35 + 0.33 * pad;
            const Spot middle{std::lerp(root.x, end.x, along), std::lerp(root.y, end.y, along) - height * 0.012};
            const double wide = height * 0.105 * canvas.dice.between(0.8, 1.2), high = wide * 0.42;
            cairo_save(canvas);
            cairo_translate(canvas, middle.x + wide * 0.06, middle.y + high * 0.1);
            cairo_scale(canvas, wide, high);
            cairo_arc(canvas, 0, 0, 1, 0, 2 * std::numbers::pi);
            cairo_restore(canvas);
            canvas.use(mix(rgb(0x3D6B4C), Light().mist, haze).faded(0.75));
            cairo_fill(canvas);
            const int needles = std::max(int(wide * 1.6), 10);
            for (int j = 0; j < needles; ++j) {
                const double angle = std::numbers::pi * (1 + canvas.dice.between(-0.08, 1.08));
                const double out = canvas.dice.between(0.25, 1.12), spin = canvas.dice.between(-0.25, 0.25);
                const Spot tip{middle.x + std::cos(angle + spin) * wide * out,
                               middle.y + std::sin(angle) * high * out * 1.5};
                const Spot base{middle.x + std::cos(angle) * wide * out * 0.45, middle.y + high * 0.3};
                flick(canvas, base, tip, std::max(height / 420, 0.5), ink.faded(0.8));
            }
        }
    }
}

void grove(Canvas& canvas, const Box& box, int trees, double haze)
{
    for (int i = 0; i < trees; ++i) {
        const Spot foot{box.x + canvas.dice.unit() * box.width, box.y + canvas.dice.unit() * box.height};
        const double size = canvas.dice.between(7, 15);
        const auto ink = mix(palette::ink, Light().mist, haze), leaf = mix(rgb(0x4A7355), Light().mist, haze);
        flick(canvas, foot, {foot.x + canvas.dice.between(-2, 2), foot.y - size}, 0.9, ink);
        for (int j = 0; j < 7; ++j) {
            const Spot dot{foot.x + canvas.dice.between(-0.42, 0.42) * size,
                           foot.y - size * canvas.dice.between(0.5, 1.15)};
            flick(canvas, {dot.x - size * 0.17, dot.y}, {dot.x + size * 0.17, dot.y + 0.5}, size * 0.1,
                  (j % 3 ? leaf : ink).faded(0.85));
        }
    }
}

void birds(Canvas& canvas, Spot first, int count, double size, double spread)
{
    for (int i = 0; i < count; ++i) {
        const double row = std::ceil(i / 2.0), side = i % 2 ? 1 : -1;
        const Spot middle{first.x + row * spread * (side > 0 ? 0.9 : 1.05) + canvas.dice.between(-3, 3),
                          first.y + side * row * spread * 0.36 + canvas.dice.between(-3, 3)};
        const double lift = size * canvas.dice.between(0.2, 0.5);
        flick(canvas, {middle.x - size, middle.y - lift}, middle, size * 0.07, palette::ink.faded(0.85), -size * 0.22);
        flick(canvas, middle, {middle.x + size, middle.y - lift}, size * 0.07, palette::ink.faded(0.85), -size * 0.22);
    }
}

void ripples(Canvas& canvas, const Box& box, int count, double alpha)
{
    for (int i = 0; i < count; ++i) {
        const double v = canvas.dice.unit(), y = box.y + v * box.height;
        const double length = canvas.dice.between(20, 110) * (0.4 + v), x = box.x + canvas.dice.unit() * box.width;
        flick(canvas, {x, y}, {x + length, y + canvas.dice.between(-1, 1)}, 0.5 + v * 0.7,
              palette::ink.faded(alpha * canvas.dice.between(0.4, 1)), canvas.dice.between(-2, 2));
    }
}

void boat(Canvas& canvas, Spot middle, double size)
{
    const auto at = [&](double x, double y) { return Spot{middle.x + x * size, middle.y + y * size}; };
    const auto hull = [&] {
        cairo_move_to(canvas, at(-0.55, -0.1).x, at(0, -0.1).y);
        cairo_curve_to(canvas, at(-0.3, 0).x, at(0, 0.07).y, at(0.3, 0).x, at(0, 0.07).y, at(0.58, 0).x,
                       at(0, -0.14).y);
        cairo_curve_to(canvas, at(0.35, 0).x, at(0, 0.2).y, at(-0.35, 0).x, at(0, 0.2).y, at(-0.55, 0).x,
                       at(0, -0.1).y);
    };
    hull();
    canvas.use(rgb(0x4A3426));
    cairo_fill(canvas);
    cairo_move_to(canvas, at(-0.18, 0).x, at(0, 0.03).y); // the mat roof
    cairo_curve_to(canvas, at(-0.17, 0).x, at(0, -0.2).y, at(0.2, 0).x, at(0, -0.2).y, at(0.22, 0).x, at(0, 0.03).y);
    canvas.use(rgb(0xA98B5A));
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink);
    cairo_set_line_width(canvas, std::max(size / 50, 0.8));
    cairo_stroke(canvas);
    flick(canvas, at(0.4, 0), at(0.36, -0.3), size * 0.045, palette::ink); // the boatman and his pole
    flick(canvas, at(0.27, -0.24), at(0.47, -0.24), size * 0.03, rgb(0xA98B5A));
    flick(canvas, at(0.62, -0.42), at(0.48, 0.3), size * 0.012, palette::ink);
    flick(canvas, at(-0.6, 0.2), at(0.65, 0.2), size * 0.02, palette::ink.faded(0.3));
}

} // namespace content::art
