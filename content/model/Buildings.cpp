#include "content/model/Buildings.h"

#include "content/art/Brush.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::model {

using art::Box, art::Canvas, art::Color, art::mix, art::rgb;
namespace palette = art::palette;

namespace {

constexpr Color stone = rgb(0xB4A890), red = rgb(0xB53A2C), dark = rgb(0x2B1B16), glow = rgb(0xF2C66E),
                plaster = rgb(0xF0E2C0);

void fill(Canvas& canvas, const Box& box, const Color& color)
{
    canvas.use(color);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_fill(canvas);
}

void frame(Canvas& canvas, const Box& box, double width) // the inked edges of a face
{
    canvas.use(palette::ink.faded(0.8));
    cairo_set_line_width(canvas, width * 2);
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    cairo_stroke(canvas);
}

constexpr Box wallSize{0, 0, 240, 34}, storeySize{0, 0, 120, 32}, houseSize{0, 0, 40, 20};

void masonry(Canvas& canvas, const Box& box)
{
    fill(canvas, box, stone);
    const double course = 6.8, length = 15;
    bool odd = false;
    for (double y = 0; y < box.height; y += course, odd = !odd) {
        for (double x = odd ? -length / 2 : 0; x < box.width; x += length) {
            const double tone = canvas.dice.unit();
            if (tone < 0.3) fill(canvas, {x, y, length, course}, palette::ink.faded(0.1));
            if (tone > 0.75) fill(canvas, {x, y, length, course}, palette::paper.faded(0.2));
            fill(canvas, {x, y, 0.7, course}, palette::ink.faded(0.35));
        }
        fill(canvas, {0, y, box.width, 0.8}, palette::ink.faded(0.4));
    }
    for (int i = 0; i < 8; ++i)
        fill(canvas, {0, box.height - i * 1.4, box.width, i * 1.4}, palette::ink.faded(0.045));
    fill(canvas, {0, 0, box.width, 3}, mix(stone, palette::paper, 0.5));
    fill(canvas, {0, 3, box.width, 1.2}, palette::ink.faded(0.7));
}

void arch(Canvas& canvas, const Box& box)
{
    masonry(canvas, box);
    const double middle = box.width / 2, spring = box.height * 0.58, half = std::min(box.width * 0.24, spring - 7);
    for (const bool inner : {false, true}) {
        const double reach = inner ? half : half + 3;
        cairo_new_path(canvas);
        cairo_move_to(canvas, middle - reach, box.height + 2);
        cairo_line_to(canvas, middle - reach, spring);
        cairo_arc(canvas, middle, spring, reach, std::numbers::pi, 2 * std::numbers::pi);
        cairo_line_to(canvas, middle + reach, box.height + 2);
        cairo_close_path(canvas);
        canvas.use(inner ? rgb(0x2A1712) : mix(stone, palette::paper, 0.5));
        cairo_fill_preserve(canvas);
        canvas.use(palette::ink);
        cairo_set_line_width(canvas, 1);
        cairo_stroke(canvas);
    }
    for (const double side : {-1.0, 0.0}) { // its two leaves, with their studs
        const Box leaf{middle + side * half + 0.4, spring - half * 0.25, half - 0.8, box.height};
        fill(canvas, leaf, mix(red, dark, 0.18));
        for (double y = leaf.y + half / 6; y < box.height; y += half / 4)
            for (const double share : {0.2, 0.4, 0.6, 0.8})
                fill(canvas, {leaf.x + leaf.width * share - 0.6, y, 1.2, 1.2}, palette::gold);
    }
}

void storey(Canvas& canvas, const Box& box)
{
    fill(canvas, box, dark);
    constexpr int bays = 5;
    const double bay = box.width / bays;
    for (int i = 0; i < bays; ++i) {
        const Box window{(i + 0.17) * bay, box.height * 0.3, bay * 0.66, box.height * 0.44};
        fill(canvas, window, i == bays / 2 ? mix(glow, rgb(0xFFF1C8), 0.5) : glow);
        for (int j = 1; j < 3; ++j)
            fill(canvas, {window.x + window.width * j / 3 - 0.5, window.y, 1, window.height}, dark.faded(0.8));
        fill(canvas, {window.x, window.y + window.height * 0.45, window.width, 1}, dark.faded(0.8));
    }
    for (int i = 0; i < bays * 2; ++i) // brackets under the eave
        fill(canvas, {(i + 0.15) * bay / 2, 0, bay * 0.35, box.height * 0.17}, i % 2 ? rgb(0x3F7F76) : palette::gold);
    fill(canvas, {0, box.height * 0.79, box.width, box.height * 0.21}, red);
    fill(canvas, {0, box.height * 0.79, box.width, 1}, palette::gold);
    for (int i = 0; i <= bays; ++i)
        fill(canvas, {i * bay - 1.9, box.height * 0.17, 3.8, box.height}, red);
}

void houseFront(Canvas& canvas, const Box& box)
{
    fill(canvas, box, plaster);
    fill(canvas, {0, 0, box.width, 3}, red);
    for (int i = 0; i < 3; ++i) {
        const bool door = i == 1;
        const Box hole{box.width * (0.12 + 0.3 * i), box.height * (door ? 0.3 : 0.38), box.width * 0.17,
                       box.height * (door ? 0.7 : 0.32)};
        fill(canvas, hole, door ? dark : glow);
        frame(canvas, hole, 0.6);
    }
    for (const double x : {0.0, box.width - 2})
        fill(canvas, {x, 0, 2, box.height}, rgb(0x6A3A2A));
}

Coat shared(std::string name, void (*draw)(Canvas&, const Box&), const Box& size, double ink = 1)
{
    return {.name = std::move(name), .draw = draw, .shade = Shade::byFace, .ink = ink, .size = size};
}

} // namespace

Coat Builder::tiled(bool isSmall) const
{
    const auto tiles = tiles_;
    const auto draw = [=](Canvas& canvas, const Box& box) {
        auto* fall = cairo_pattern_create_linear(0, 0, 0, box.height); // dark under the ridge, light on the eave
        const auto stop = [&](double at, const Color& color) {
            cairo_pattern_add_color_stop_rgb(fall, at, color.red, color.green, color.blue);
        };
        stop(0, mix(tiles, palette::ink, 0.3));
        stop(0.75, tiles);
        stop(1, mix(tiles, palette::paper, 0.25));
        cairo_set_source(canvas, fall);
        cairo_pattern_destroy(fall);
        cairo_paint(canvas);
        const int ribs = isSmall ? 6 : 13;
        for (int i = 0; i < ribs; ++i) {
            const double x = box.width * (i + 0.5) / ribs, wide = box.width / ribs;
            fill(canvas, {x - wide * 0.5, 0, wide * 0.34, box.height}, palette::ink.faded(0.42));
            fill(canvas, {x, 0, wide * 0.22, box.height}, palette::paper.faded(0.16));
        }
        fill(canvas, {0, 0, box.width, box.height * 0.09}, mix(palette::ink, tiles, 0.25));
        fill(canvas, {0, box.height * 0.9, box.width, box.height * 0.1}, palette::gold);
        fill(canvas, {0, box.height * 0.885, box.width, box.height * 0.025}, palette::ink.faded(0.7));
    };
    return {.name = isSmall ? "small tiles" : "tiles",
            .draw = draw,
            .shade = Shade::byFace,
            .size = isSmall ? Box{0, 0, 46, 26} : Box{0, 0, 120, 48}};
}

// Four slopes in a hollow bow, each from the ridge to an eave whose corners turn up.
Body Builder::roof(const Point& eave, const Roof& kind) const
{
    const double ridge = kind.wide / 2 * kind.ridge;
    const bool isSmall = kind.lift <= 0;
    const auto slope = [&](const Point& left, const Point& right, const Point& leftTop, const Point& rightTop) {
        const int columns = isSmall ? 1 : 4, rows = isSmall ? 1 : 2;
        return sheet(columns, rows, [&](double u, double v) {
            // Most of the turn lies close to the corners.
            const double across = isSmall || u == 0.5 ? u : u < 0.5 ? (u > 0 ? 0.17 : 0) : (u < 1 ? 0.83 : 1);
            const double corner = std::pow(std::abs(2 * across - 1), 3);
            const Point top = glm::mix(leftTop, rightTop, across), low = glm::mix(left, right, across);
            const double out = 1 + 0.045 * corner * (isSmall ? 0 : 1);
            Point at = glm::mix(top, Point(low.x * out, low.y, low.z * out), isSmall ? v : v * 0.92 + 0.08 * v * v);
            at.y = std::lerp(low.y, top.y, isSmall ? 1 - v : std::pow(1 - v, 1.5)) + kind.lift * corner * v * v * v;
            return eave + at;
        });
    };
    const double x = kind.wide / 2, z = kind.deep / 2;
    const Point a(-x, 0, -z), b(x, 0, -z), c(x, 0, z), d(-x, 0, z), left(-ridge, kind.high, 0),
        right(ridge, kind.high, 0);
    return dressed(
        {slope(c, d, right, left), slope(d, a, left, left), slope(b, c, right, right), slope(a, b, left, right)},
        tiled(isSmall));
}

Bodies Builder::tower(const Point& foot, double wide, double deep, int storeys) const
{
    Bodies all;
    Point at = foot;
    for (int i = 0; i < storeys; ++i) {
        const bool isLast = i + 1 == storeys;
        const double high = wide * 0.36 + 6;
        all.push_back(dressed(box(at, {wide, high, deep}, 1, 4), shared("storey", &storey, storeySize)));
        at.y += high - 2;
        const double roofHigh = wide * (isLast ? 0.33 : 0.2);
        all.push_back(roof(at, {wide * 1.3, deep + wide * 0.26, roofHigh, isLast ? 0.42 : 0.6, wide * 0.085}));
        at.y += roofHigh * (isLast ? 1 : 0.62);
        if (isLast) { // the ridge and its gilt ball
            Coat ridge{.name = "ridge",
                       .draw =
                           [](Canvas& canvas, const Box& box) {
                               fill(canvas, box, mix(palette::ink, palette::gold, 0.3));
                               fill(canvas, {0, 0, box.width, box.height * 0.4}, palette::gold);
                           },
                       .shade = Shade::byFace,
                       .size = {0, 0, 20, 5}};
            all.push_back(dressed(box(at - Point(0, 1.5, 0), {wide * 0.62, wide * 0.05 + 1, 4}), ridge));
        }
        wide *= 0.72;
        deep *= 0.72;
    }
    return all;
}

Bodies Builder::house(const Point& foot, double wide, double deep, bool isRich) const
{
    const double high = wide * 0.5;
    auto front = isRich ? shared("storey", &storey, storeySize) : shared("house", &houseFront, houseSize);
    return {dressed(box(foot, {wide, high, deep}, 1, 4), front),
            roof(foot + Point(0, high - 1, 0),
                 {wide * 1.22, deep + wide * 0.2, wide * 0.4, 0.62, isRich ? wide * 0.07 : 0})};
}

Bodies Builder::wall(const Point& foot, const Wall& kind) const
{
    Bodies all;
    const double length = std::max(kind.wide, kind.deep);
    auto coat = shared("wall", &masonry, wallSize);
    coat.part.width = std::min(length / wallSize.width, 1.0);
    auto sides = dressed(box(foot, {kind.wide, kind.high, kind.deep}, 1, 4), coat);
    for (std::size_t i = 0; i < 4; ++i) // the short ends show a short piece of it
        if ((kind.wide > kind.deep) == (i % 2 == 1))
            sides[i].coat.part.width = std::min(std::min(kind.wide, kind.deep) / wallSize.width, 1.0);
    if (kind.gate > 0) sides[0].coat = shared("arch", &arch, {0, 0, kind.wide, kind.high});
    Coat walk{.name = "walk",
              .draw = [](Canvas& canvas, const Box& box) { fill(canvas, box, mix(stone, palette::paper, 0.35)); },
              .shade = Shade::byFace,
              .size = {0, 0, 8, 8}};
    sides.push_back({box(foot, {kind.wide, kind.high, kind.deep}).back(), walk});
    all.push_back(std::move(sides));
    if (kind.merlon <= 0) return all;

    Coat merlon{.name = "merlon",
                .draw =
                    [](Canvas& canvas, const Box& box) {
                        fill(canvas, box, mix(stone, palette::paper, 0.25));
                        frame(canvas, box, 1);
                    },
                .shade = Shade::byFace,
                .ink = 0,
                .size = {0, 0, 14, 12}};
    const bool alongX = kind.wide >= kind.deep;
    const int count = std::max(int(length / (kind.merlon * 1.75)), 1);
    Body row;
    for (int i = 0; i < count; ++i) {
        const double way = length * (0.5 - (i + 0.5) / count); // the farthest first
        const Point at = foot + (alongX ? Point(way, kind.high, 0) : Point(0, kind.high, way));
        const double thick = std::min(kind.wide, kind.deep) * 0.8;
        const Point size =
            alongX ? Point(kind.merlon, kind.merlon * 0.8, thick) : Point(thick, kind.merlon * 0.8, kind.merlon);
        std::ranges::move(dressed(box(at, size), merlon), std::back_inserter(row));
    }
    all.push_back(std::move(row));
    return all;
}

Bodies Builder::pine(const Point& foot, double high) const
{
    const Coat needles{.name = "needles",
                       .draw =
                           [](Canvas& canvas, const Box& box) {
                               fill(canvas, box, rgb(0x4A8A58));
                               for (int i = 0; i < 26; ++i) {
                                   const double x = canvas.dice.between(0, box.width),
                                                y = canvas.dice.between(0, box.height);
                                   art::flick(canvas, {x, y}, {x + canvas.dice.between(-2, 2), y + 7}, 1.6,
                                              i % 2 ? rgb(0x1E4534) : rgb(0x5E8F5E));
                               }
                           },
                       .shade = Shade::byFace,
                       .size = {0, 0, 40, 16}};
    const Coat trunk{.name = "trunk",
                     .draw = [](Canvas& canvas, const Box& box) { fill(canvas, box, rgb(0x4A2E22)); },
                     .shade = Shade::byFace,
                     .size = {0, 0, 6, 6}};
    Bodies all{dressed(
        {turned(foot, {{high * 0.5, high * 0.035}, {0, high * 0.06}}, {.sides = 4, .front = {0, 0, -1}})}, trunk)};
    for (const auto& [at, wide, aside] :
         {std::tuple{0.3, 0.36, 0.06}, std::tuple{0.52, 0.29, -0.09}, std::tuple{0.74, 0.2, 0.04}})
    {
        const Point middle = foot + Point(high * aside, high * at, 0);
        all.push_back(
            dressed({sheet(8, 2,
                           [&](double u, double v) {
                               const double angle = -2 * std::numbers::pi * (u < 1 ? u : 0),
                                            out = high * wide * (1 + 0.16 * std::sin(angle * 3 + at * 9));
                               const double radius = std::array{0.0, 0.65, 1.0}[std::size_t(std::lround(v * 2))] * out;
                               return middle + Point(std::sin(angle) * radius,
                                                     high * std::array{0.2, 0.13, 0.0}[std::size_t(std::lround(v * 2))],
                                                     std::cos(angle) * radius);
                           })},
                    needles));
    }
    return all;
}

Body Builder::ground(double wide, double deep, std::vector<std::pair<Point, Point>> standing) const
{
    const auto draw = [standing = std::move(standing)](Canvas& canvas, const Box& box) {
        const art::Noise noise(canvas.dice);
        const double width = canvas.width(), height = canvas.height();
        canvas.shade(canvas.box(), [&](double x, double y) {
            const double away = std::max(std::abs(x / width - 0.5), std::abs(y / height - 0.5)) * 2 * 0.6 +
                                std::hypot(x / width - 0.5, y / height - 0.5) * 2 * 0.4 +
                                noise.layers(x / 30, y / 30, 3) * 0.06;
            const auto earth = mix(rgb(0xEAD29C), rgb(0xDCD49C), art::smooth(0.55, 0.8, away));
            const double beside = std::abs(x / width - 0.5) * box.width + noise.at(x / 20, y / 20) * 2; // the road
            const double road = y > height * 0.35 ? 1 - art::smooth(12, 16, beside) : 0;
            return mix(earth, rgb(0xE9D7AC), road).faded(1 - art::smooth(0.7, 0.88, away)); // clear of the city's name
        });
        cairo_push_group(canvas); // one wash for all shadows, to the right and a little toward the player
        canvas.use(rgb(0x2A2436));
        for (const auto& [foot, size] : standing) {
            for (double far = 0; far <= 1; far += 0.03) {
                const double x = box.width / 2 + foot.x + size.y * 0.8 * far,
                             y = box.height / 2 - foot.z + size.y * 0.3 * far;
                cairo_rectangle(canvas, x - size.x / 2, y - size.z / 2, size.x, size.z);
                cairo_fill(canvas);
            }
        }
        cairo_pop_group_to_source(canvas);
        cairo_paint_with_alpha(canvas, 0.34);
    };
    Sheet flat(1, 1);
    const double x = wide / 2, z = deep / 2;
    flat.points = {{-x, 0, z}, {x, 0, z}, {-x, 0, -z}, {x, 0, -z}};
    return {{flat, {.name = "ground", .draw = draw, .shade = Shade::none, .detail = 0.6, .ink = 0}}};
}

} // namespace content::model
