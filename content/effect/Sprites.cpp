#include "content/effect/Sprites.h"

#include "content/art/Brush.h"
#include "content/art/Lettering.h"
#include "content/art/Noise.h"

#include <numbers>

namespace content::effect {

namespace {

using namespace art;
using Shapes = std::vector<Line>;

constexpr Color grey(double tone, double alpha = 1) { return {tone, tone, tone, alpha}; }
constexpr Color outline = grey(0.26), shade = grey(0.46), body = grey(bodyTone), pale = grey(0.7), heart = grey(1);
constexpr double fullTurn = 2 * std::numbers::pi;
constexpr Spot middle{50, 50};

// --- Shapes

Spot polar(Spot from, double turns, double radius) // clockwise from the top
{
    return {from.x + radius * std::sin(turns * fullTurn), from.y - radius * std::cos(turns * fullTurn)};
}

Line spiral(Spot around, double outer, double inner, double from, double turns)
{
    Line line;
    for (int i = 0; i <= 60; ++i)
        line.push_back(polar(around, from + turns * i / 60, std::lerp(outer, inner, i / 60.0)));
    return line;
}

Line disc(Spot around, double radius) { return spiral(around, radius, radius, 0, 1); }

// Around a line: pointed at its end, widest at this share of the way, and round at its start when that comes early.
Line ribbon(const Line& spine, double width, double widest = 0.25)
{
    Line left, right;
    for (std::size_t i = 0; i < spine.size(); ++i) {
        const Spot a = spine[i ? i - 1 : 0], b = spine[std::min(i + 1, spine.size() - 1)];
        const double way = double(i) / double(spine.size() - 1),
                     length = std::max(std::hypot(b.x - a.x, b.y - a.y), 1e-6);
        const double rise = std::pow(std::sin(std::min(way / widest, 1.0) * fullTurn / 4), widest < 0.4 ? 0.6 : 1.4);
        const double half = width / 2 * rise * (1 - smooth(widest, 1.04, way)) / length;
        left.push_back({spine[i].x + (b.y - a.y) * half, spine[i].y - (b.x - a.x) * half});
        right.push_back({spine[i].x - (b.y - a.y) * half, spine[i].y + (b.x - a.x) * half});
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

Line tongue(const Line& through, double width, double widest = 0.25)
{
    return ribbon(curve(through, 16), width, widest);
}

Line ray(Spot from, Spot to, double width, double widest = 0.25)
{
    return tongue({from, {(from.x + to.x) / 2, (from.y + to.y) / 2}, to}, width, widest);
}

Line points(int count, double outer, double inner)
{
    Line line;
    for (int i = 0; i < 2 * count; ++i)
        line.push_back(polar(middle, 0.5 * i / count, i % 2 ? inner : outer));
    return line;
}

// --- Paint

void trace(Canvas& canvas, const Line& shape)
{
    for (const auto& [x, y] : shape)
        cairo_line_to(canvas, x, y);
    cairo_close_path(canvas);
}

void fill(Canvas& canvas, const Shapes& shapes, const Color& color)
{
    canvas.use(color);
    for (const auto& shape : shapes) {
        trace(canvas, shape);
        cairo_fill(canvas);
    }
}

// One outline around all, which swells on the side away from the light.
void inked(Canvas& canvas, const Shapes& shapes, double weight, const Color& color = body)
{
    {
        const Saved saved(canvas);
        cairo_translate(canvas, weight * 0.28, weight * 0.22);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        cairo_set_line_width(canvas, weight * 1.25);
        canvas.use(outline);
        for (const auto& shape : shapes) {
            trace(canvas, shape);
            cairo_stroke_preserve(canvas);
            cairo_fill(canvas);
        }
    }
    fill(canvas, shapes, color);
}

void curl(Canvas& canvas, const Line& line, double width, const Color& color = outline)
{
    fill(canvas, {ribbon(line, width, 0.45)}, color);
}

// The paint runs out toward the foot, in streaks.
void dryFoot(Canvas& canvas, double from)
{
    const Noise noise(canvas.dice);
    const double height = canvas.height();
    canvas.thin(canvas.box(), [&](double x, double y) {
        return smooth(1, from,
                      y / height + 0.06 * (noise.at(x / 2.5, y / 40) + 0.5) * smooth(from - 0.1, 1, y / height));
    });
}

// --- Fire and air

void flame(Canvas& c)
{
    inked(c,
          {tongue({{50, 142}, {42, 104}, {56, 66}, {44, 34}, {56, 6}}, 56),
           tongue({{46, 138}, {22, 112}, {22, 84}, {14, 66}, {22, 46}}, 27, 0.35),
           tongue({{56, 138}, {78, 110}, {76, 80}, {86, 56}, {78, 34}}, 27, 0.35)},
          3);
    fill(c,
         {tongue({{50, 138}, {43, 104}, {56, 66}, {46, 32}}, 38),
          tongue({{54, 134}, {76, 108}, {75, 80}, {82, 56}}, 14, 0.35),
          tongue({{46, 134}, {24, 112}, {23, 86}, {18, 66}}, 13, 0.35)},
         pale);
    fill(c, {tongue({{50, 135}, {44, 108}, {55, 76}, {52, 58}}, 22, 0.3)}, grey(0.92));
    curl(c, spiral({49, 118}, 19, 2, 0.1, 1.6), 3.2, shade);
    curl(c, spiral({72, 104}, 9, 1, 0.85, -1.3), 1.8, shade);
    curl(c, spiral({27, 106}, 8, 1, 0.1, 1.3), 1.8, shade);
    curl(c, curve({{34, 104}, {33, 88}, {42, 70}}), 1.8);
    curl(c, curve({{64, 104}, {69, 84}, {67, 62}}), 1.8);
}

void wisp(Canvas& c)
{
    inked(c, {tongue({{48, 140}, {38, 100}, {60, 62}, {48, 34}, {62, 8}}, 62)}, 5);
    fill(c, {tongue({{48, 130}, {41, 104}, {54, 70}}, 32, 0.3)}, grey(0.9));
}

void cloud(Canvas& c)
{
    struct Head
    {
        Spot at;
        double radius, turns;
    };
    constexpr Head heads[] = {{{47, 27}, 20, 1.6}, {{23, 42}, 16, -1.4}, {{69, 40}, 15, 1.4}, {{46, 50}, 15, -1.3}};
    inked(c, {tongue({{44, 56}, {70, 60}, {86, 56}, {96, 44}}, 17)}, 1.6);
    for (const auto& [at, radius, turns] : heads) {
        inked(c, {disc(at, radius)}, 1.6);
        fill(c, {disc({at.x - 1.5, at.y - 2}, radius * 0.76)}, grey(0.61));
        curl(c, spiral(at, radius, 1.5, 0.5, turns), 2.2, grey(0.36));
    }
}

void swirl(Canvas& c)
{
    const Line line = spiral(middle, 44, 2, 0.3, -2.4);
    inked(c, {ribbon(line, 13, 0.42)}, 3);
    curl(c, line, 5, grey(0.85));
}

// --- Light

void spark(Canvas& c)
{
    inked(c, {ray({50, 14}, {50, 390}, 62, 0.18)}, 9);
    fill(c, {ray({50, 28}, {50, 250}, 32, 0.2)}, heart);
}

void glint(Canvas& c)
{
    Shapes arms;
    for (int i = 0; i < 8; ++i)
        arms.push_back(ray(middle, polar(middle, i / 8.0, i % 2 ? 24 : 47), i % 2 ? 10 : 17, 0.05));
    inked(c, arms, 2, grey(0.64));
    fill(c, {points(4, 30, 7)}, heart);
}

void star(Canvas& c)
{
    inked(c, {points(5, 43, 21)}, 6, grey(0.62));
    for (int i = 0; i < 5; ++i)
        fill(c, {{middle, polar(middle, i / 5.0, 41), polar(middle, i / 5.0 - 0.1, 20)}}, grey(0.9));
}

void flake(Canvas& c)
{
    inked(c, {{{48, 10}, {80, 44}, {54, 86}, {20, 54}}}, 7);
    fill(c, {{{48, 12}, {54, 50}, {22, 54}}}, heart);
}

// Strokes flung outward from a small bright heart.
void rays(Canvas& c)
{
    for (const auto& [count, far, color] :
         {std::tuple{23, 49.0, shade}, {31, 42.0, body}, {19, 28.0, pale}, {13, 20.0, heart}})
    {
        for (int i = 0; i < count; ++i) {
            const double turns = (i + c.dice.between(-0.45, 0.45)) / count, end = far * c.dice.between(0.55, 1);
            fill(c,
                 {ray(polar(middle, turns, far * 0.3 - 7), polar(middle, turns, end), c.dice.between(1.4, 4.4), 0.3)},
                 color);
        }
    }
}

void beam(Canvas& c)
{
    for (const auto& [count, spread, color] : {std::tuple{17, 40.0, grey(bodyTone, 0.55)}, {10, 33.0, grey(0.85, 0.6)}})
    {
        for (int i = 0; i < count; ++i) {
            const double across = 2.0 * i / (count - 1) - 1, x = 50 + spread * across;
            const double end = 90 * across * across + c.dice.between(0, 90), width = c.dice.between(6, 14);
            fill(c, {ray({x, 330}, {x, end}, width, 0.2)}, color);
        }
    }
    dryFoot(c, 0.86);
}

void bolt(Canvas& c)
{
    const Line trunk{{30, 6},   {74, 6},   {54, 66},  {80, 62},  {52, 140}, {76, 134}, {47, 214}, {64, 210},
                     {48, 296}, {48, 228}, {28, 234}, {50, 156}, {24, 164}, {50, 84},  {22, 90}};
    inked(c,
          {trunk,
           {{34, 84}, {8, 128}, {20, 124}, {6, 176}, {30, 114}, {19, 117}, {42, 84}},
           {{66, 138}, {93, 176}, {82, 178}, {94, 232}, {72, 172}, {82, 170}, {62, 146}}},
          3.5, grey(0.66));
    fill(c,
         {{{39, 6},
           {64, 6},
           {44, 75},
           {69, 70},
           {43, 148},
           {66, 143},
           {40, 222},
           {57, 217},
           {50, 262},
           {52, 222},
           {35, 227},
           {57, 149},
           {32, 156},
           {58, 76},
           {32, 82}}},
         heart);
    c.thin(c.box(), [&](double, double y) { return smooth(0.02, 0.16, y / c.height()); });
}

// --- Water and ink

// It breaks toward the right, with claws of foam.
void wave(Canvas& c)
{
    const Line back = curve({{4, 98}, {14, 66}, {26, 34}, {48, 15}, {72, 17}, {85, 36}, {76, 52}});
    const Line face = curve({{76, 52}, {70, 40}, {58, 41}, {52, 58}, {62, 82}, {92, 98}});
    Line whole = back;
    whole.insert(whole.end(), face.begin(), face.end());
    inked(c, {whole}, 1.8);
    for (int i = 0; i < 5; ++i) {
        const double in = i * 5.2;
        curl(c,
             curve({{10 + in * 2.1, 99},
                    {19 + in * 1.4, 68},
                    {29 + in * 0.9, 38 + in * 0.5},
                    {49 + in * 0.3, 20 + in * 0.8},
                    {70 - in * 0.2, 22 + in * 0.7}}),
             i % 2 ? 3.6 : 2.2, i % 2 ? shade : grey(0.8));
    }
    Shapes foam;
    for (std::size_t i = 22; i < back.size(); i += 5) {
        const Spot at = back[i];
        const double turns = -0.04 + double(i - 22) * 0.0105;
        foam.push_back(disc(at, 4.4));
        foam.push_back(tongue({at, polar(at, turns, 8), polar(at, turns + 0.11, 12.5)}, 6));
    }
    for (const Spot spray : {Spot{93, 58}, {86, 67}, {22, 17}, {94, 15}})
        foam.push_back(disc(spray, 2));
    inked(c, foam, 1.1, grey(1));
    dryFoot(c, 0.84);
}

void drop(Canvas& c)
{
    inked(c, {ray({50, 12}, {50, 190}, 68, 0.22)}, 7);
    fill(c, {ray({41, 26}, {43, 110}, 26, 0.3)}, heart);
}

void blot(Canvas& c)
{
    Shapes all{disc(middle, 18)};
    for (int i = 0; i < 40; ++i) {
        const double turns = c.dice.unit(), far = c.dice.between(12, 22), size = c.dice.between(2, 7);
        all.push_back(disc(polar(middle, turns, far), size));
        const double outerTurns = c.dice.unit(), farther = c.dice.between(26, 47), smaller = c.dice.unit();
        all.push_back(disc(polar(middle, outerTurns, farther), 0.4 + 1.8 * std::pow(smaller, 3)));
    }
    for (int i = 0; i < 9; ++i) { // what was flung out, each with a drop at its end
        const double turns = (i + c.dice.between(-0.45, 0.45)) / 9, far = c.dice.between(30, 46);
        all.push_back(ray(middle, polar(middle, turns, far), c.dice.between(10, 18), 0.3));
        all.push_back(ray(polar(middle, turns, far + 2), polar(middle, turns, far - 16), c.dice.between(2.5, 5), 0.2));
    }
    fill(c, all, body);
    const Noise noise(c.dice);
    c.thin(c.box(), [&](double x, double y) { return 0.8 + 0.2 * smooth(-0.4, 0.2, noise.layers(x / 16, y / 16, 3)); });
}

// A loaded brush that runs dry: its hairs lie side by side, and leave the paper one after the other.
void circle(Canvas& c)
{
    const Noise noise(c.dice);
    const double pixel = 100.0 / c.width();
    c.shade(c.box(), [&](double x, double y) {
        const double dx = x * pixel - 50, dy = y * pixel - 50;
        const double way = std::fmod(std::atan2(dx, -dy) / fullTurn + 1.4, 1), far = std::hypot(dx, dy);
        const double half = 6 * std::sqrt(smooth(0, 0.07, way)) * (1 - 0.6 * smooth(0.2, 1, way));
        const double across = (far - 42.5 + 2.5 * way + 1.2 * noise.at(way * 5, 9.5)) / std::max(half, 0.01);
        const double hair = noise.at(across * 4.5, way * 4) + 0.5 * noise.at(across * 9, way * 30);
        const double inside = smooth(1, 0.86, std::abs(across) + 0.12 * noise.at(way * 45, across * 2));
        const double wet = smooth(-0.12, 0.12, hair + 0.95 - 1.1 * way - 0.9 * smooth(0.85, 1, way));
        return grey(bodyTone + 0.09 * hair - 0.2 * smooth(0.55, 0.9, across), inside * wet);
    });
}

// --- Earth and what grows

void rock(Canvas& c)
{
    inked(c, {{{30, 14}, {68, 12}, {88, 44}, {74, 82}, {34, 86}, {11, 54}}}, 4.5);
    fill(c, {{{30, 15}, {67, 13}, {58, 44}, {14, 53}}}, grey(0.65));
    fill(c, {{{58, 44}, {87, 45}, {74, 81}, {48, 84}}}, shade);
    flick(c, {58, 44}, {66, 14}, 3, outline);
    flick(c, {60, 42}, {46, 84}, 3, outline, 3);
}

void crag(Canvas& c)
{
    inked(c,
          {{{8, 158},
            {16, 104},
            {27, 112},
            {36, 62},
            {47, 52},
            {66, 6},
            {76, 58},
            {72, 82},
            {90, 72},
            {88, 118},
            {94, 158}}},
          2.6);
    fill(c, {{{66, 9}, {48, 53}, {37, 63}, {28, 114}, {17, 107}, {10, 158}, {34, 158}, {47, 100}, {58, 62}}},
         grey(0.64));
    fill(c, {{{66, 9}, {75, 58}, {70, 84}, {89, 74}, {87, 118}, {93, 158}, {58, 158}, {62, 106}, {66, 64}}}, shade);
    for (const auto& [from, to] : {std::pair<Spot, Spot>{{65, 12}, {52, 84}},
                                   {{52, 80}, {34, 156}},
                                   {{72, 80}, {60, 150}},
                                   {{27, 110}, {24, 150}}})
        flick(c, from, to, 2.4, outline, 2);
    for (int i = 0; i < 12; ++i) { // the axe cuts of a painted rock
        const Spot at{c.dice.between(44, 70), c.dice.between(64, 146)};
        flick(c, at, {at.x + 9, at.y + 7}, 1.8, grey(0.36));
    }
    dryFoot(c, 0.92);
}

void crack(Canvas& c)
{
    for (int i = 0; i < 9; ++i) {
        double turns = (i + c.dice.between(-0.3, 0.3)) / 9;
        Line line{middle};
        for (double far = 0, end = c.dice.between(30, 42); far < end;) {
            far += c.dice.between(4, 7);
            turns += c.dice.between(-0.5, 0.5) / far;
            line.push_back(polar(middle, turns, far));
        }
        const Spot fork = line[line.size() / 2];
        fill(c, {ribbon(line, 5.5, 0.1), ray(fork, polar(fork, turns + (i % 2 ? 0.13 : -0.13), 15), 2.2, 0.1)}, body);
    }
}

void petal(Canvas& c)
{
    inked(c, {curve({{44, 90}, {27, 64}, {28, 36}, {46, 17}, {62, 8}, {72, 30}, {72, 60}, {58, 80}, {44, 90}})}, 3);
    fill(c, {ray({46, 84}, {57, 22}, 28, 0.35)}, grey(0.76));
}

void leaf(Canvas& c)
{
    const Line spine = curve({{22, 88}, {44, 48}, {82, 10}}, 16);
    inked(c, {ribbon(spine, 42, 0.38)}, 3.5);
    curl(c, spine, 7, grey(0.85));
}

// Seen from above.
void lotus(Canvas& c)
{
    for (const auto& [far, from] : {std::pair{48.0, 0.0}, {37.0, 0.5}, {24.0, 0.0}}) {
        for (int i = 0; i < 8; ++i) {
            const double turns = (i + from) / 8;
            inked(c, {ray(middle, polar(middle, turns, far), far * 0.46, 0.55)}, 0.8);
            fill(c, {ray(middle, polar(middle, turns, far * 0.86), far * 0.25, 0.55)}, pale);
        }
    }
    inked(c, {disc(middle, 6)}, 0.8, heart);
}

// --- Signs

// It comes down on the right; its tail is at the top.
void blade(Canvas& c)
{
    const auto band = [&](double inward, double turns, double width, const Color& color) {
        Line edge = spiral(middle, 47 - inward, 47 - inward, 0.44, -turns);
        for (int i = 60; i >= 0; --i) {
            const double way = i / 60.0, thick = width * std::pow(std::sin(std::pow(way, 0.6) * fullTurn / 2), 1.5);
            edge.push_back(polar(middle, 0.44 - turns * way, 47 - inward - thick));
        }
        fill(c, {edge}, color);
    };
    band(-1.2, 0.56, 5, outline);
    band(0, 0.55, 19, body);
    for (int i = 0; i < 9; ++i)
        curl(c, spiral(middle, 40 - i * 1.7, 43 - i * 2.1, 0.36 - i * 0.008, -c.dice.between(0.3, 0.5)), 1.3,
             i % 3 ? body : shade);
    band(0.4, 0.5, 11, pale);
    band(0.6, 0.44, 6, heart);
}

void seal(Canvas& c)
{
    const auto hoop = [&](double radius, double width) {
        for (const auto& [more, color] : {std::pair{1.1, outline}, {0.0, body}}) {
            trace(c, disc(middle, radius));
            cairo_set_line_width(c, width + more);
            c.use(color);
            cairo_stroke(c);
        }
    };
    hoop(46, 3);
    hoop(28, 1.4);
    Shapes bars;
    for (int trigram = 0; trigram < 8; ++trigram) {
        const auto bar = [&](double radius, double from, double to) {
            const auto at = [&](double aside, double far) {
                return polar(polar(middle, trigram / 8.0, far), trigram / 8.0 + 0.25, aside);
            };
            bars.push_back({at(from, radius), at(to, radius), at(to, radius + 2.2), at(from, radius + 2.2)});
        };
        for (int line = 0; line < 3; ++line) {
            const double radius = 31.2 + line * 3.8, gap = trigram >> line & 1 ? 1.4 : -0.1;
            bar(radius, -8, -gap);
            bar(radius, gap, 8);
        }
    }
    inked(c, bars, 0.6, grey(0.6));
}

void talisman(Canvas& c)
{
    inked(c, {{{12, 8}, {88, 6}, {90, 158}, {50, 190}, {10, 160}}}, 5);
    fill(c, {{{21, 17}, {80, 15}, {81, 153}, {50, 178}, {19, 155}}}, heart);
    c.use(outline);
    lettersPath(c, "禁言", {50, 84}, {.size = 60, .bold = true, .upright = true, .spacing = 2});
    cairo_set_line_width(c, 2.5);
    cairo_stroke_preserve(c);
    cairo_fill(c);
}

void question(Canvas& c)
{
    const Line hook = curve({{24, 48}, {28, 22}, {54, 14}, {76, 34}, {64, 60}, {48, 76}, {48, 102}}, 16);
    inked(c, {ribbon(hook, 25, 0.39), disc({48, 118}, 11)}, 6, grey(0.68));
    curl(c, hook, 8, heart);
}

void character(Canvas& c, const char* text, Spot at, double size)
{
    c.use(grey(0.1));
    lettersPath(c, text, at, {.size = size, .bold = true});
    cairo_set_line_width(c, 2.5);
    cairo_stroke_preserve(c);
    cairo_fill(c);
}

void coin(Canvas& c)
{
    const auto square = [](double half) {
        return Line{{50 - half, 50 - half}, {50 + half, 50 - half}, {50 + half, 50 + half}, {50 - half, 50 + half}};
    };
    inked(c, {disc(middle, 43)}, 4, pale);
    fill(c, {disc(middle, 37)}, shade);
    fill(c, {disc({50.6, 50.8}, 35.5)}, body);
    curl(c, spiral(middle, 40, 40, 0.55, 0.25), 3.5, heart);
    for (const auto& [sign, x, y] : {std::tuple{"太", 50.0, 26.0}, {"平", 50, 74}, {"通", 74, 50}, {"宝", 26, 50}}) {
        c.use(outline);
        lettersPath(c, sign, {x, y}, {.size = 22, .bold = true});
        cairo_fill(c);
    }
    fill(c, {square(13)}, pale);
    fill(c, {square(10)}, outline);
    const Saved saved(c);
    cairo_set_operator(c, CAIRO_OPERATOR_CLEAR);
    fill(c, {square(7.5)}, heart);
}

void scroll(Canvas& c)
{
    inked(c, {{{22, 12}, {78, 12}, {78, 88}, {22, 88}}}, 5, heart);
    for (const double y : {5.0, 81.0})
        inked(c, {{{12, y}, {88, y}, {88, y + 14}, {12, y + 14}}}, 5);
    character(c, "令", middle, 50);
}

void swords(Canvas& c)
{
    for (const double side : {-1.0, 1.0}) {
        const auto at = [&](double x, double y) { return Spot{50 + side * x, y}; };
        inked(c, {{at(42, 6), at(38, 24), at(-18, 76), at(-28, 66), at(26, 12)}}, 5, heart);
        inked(
            c,
            {{at(-36, 58), at(-10, 84), at(-16, 90), at(-24, 82), at(-36, 94), at(-44, 86), at(-33, 74), at(-42, 64)}},
            5);
    }
}

void shield(Canvas& c)
{
    inked(c, {{{50, 5}, {90, 18}, {87, 60}, {72, 82}, {50, 95}, {28, 82}, {13, 60}, {10, 18}}}, 5);
    fill(c, {{{50, 15}, {80, 25}, {78, 58}, {66, 75}, {50, 85}, {34, 75}, {22, 58}, {20, 25}}}, heart);
    character(c, "免", {50, 48}, 50);
}

void juzi(Canvas& c)
{
    inked(c,
          {disc({50, 60}, 34), tongue({{50, 32}, {34, 16}, {18, 12}}, 22), tongue({{50, 32}, {66, 16}, {82, 12}}, 22)},
          5, art::rgb(0xE8DCC0));
    character(c, "宝", {50, 61}, 42);
}

void chevron(Canvas& c)
{
    inked(c, {{{50, 10}, {91, 58}, {89, 86}, {50, 48}, {9, 86}, {7, 58}}}, 4);
    fill(c, {{{50, 14}, {87, 58}, {50, 30}, {11, 58}}}, heart);
}

using enum Bearing;
constexpr SpriteKind kinds[] = {
    {Sprite::flame, "flame", 120, 180, upright, &flame},
    {Sprite::wisp, "wisp", 40, 60, upright, &wisp},
    {Sprite::cloud, "cloud", 120, 84, upright, &cloud},
    {Sprite::swirl, "swirl", 96, 96, upright, &swirl},
    {Sprite::spark, "spark", 16, 64, pointed, &spark},
    {Sprite::glint, "glint", 64, 64, upright, &glint},
    {Sprite::star, "star", 48, 48, tumbling, &star},
    {Sprite::flake, "flake", 20, 20, tumbling, &flake},
    {Sprite::rays, "rays", 192, 192, tumbling, &rays},
    {Sprite::beam, "beam", 80, 240, upright, &beam},
    {Sprite::bolt, "bolt", 96, 288, upright, &bolt},
    {Sprite::wave, "wave", 176, 176, upright, &wave},
    {Sprite::drop, "drop", 20, 40, pointed, &drop},
    {Sprite::blot, "blot", 160, 160, tumbling, &blot},
    {Sprite::circle, "circle", 192, 192, tumbling, &circle},
    {Sprite::rock, "rock", 40, 40, tumbling, &rock},
    {Sprite::crag, "crag", 100, 160, upright, &crag},
    {Sprite::crack, "crack", 176, 176, tumbling, &crack},
    {Sprite::petal, "petal", 32, 32, tumbling, &petal},
    {Sprite::leaf, "leaf", 36, 36, tumbling, &leaf},
    {Sprite::lotus, "lotus", 192, 192, tumbling, &lotus},
    {Sprite::blade, "blade", 208, 208, upright, &blade},
    {Sprite::seal, "seal", 192, 192, tumbling, &seal},
    {Sprite::talisman, "talisman", 48, 96, written, &talisman},
    {Sprite::question, "question", 40, 56, written, &question},
    {Sprite::coin, "coin", 80, 80, written, &coin},
    {Sprite::scroll, "scroll", 80, 80, written, &scroll},
    {Sprite::swords, "swords", 80, 80, upright, &swords},
    {Sprite::shield, "shield", 80, 80, upright, &shield},
    {Sprite::juzi, "juzi", 80, 80, written, &juzi},
    {Sprite::chevron, "chevron", 56, 56, upright, &chevron},
};
static_assert(std::size(kinds) == spriteCount);

} // namespace

const SpriteKind& kindOf(Sprite sprite) { return *std::ranges::find(kinds, sprite, &SpriteKind::sprite); }

Picture pictureOf(Sprite sprite)
{
    const auto& kind = kindOf(sprite);
    return {kind.name, kind.width, kind.height, [draw = kind.draw](Canvas& canvas) {
                cairo_scale(canvas, canvas.width() / 100.0, canvas.width() / 100.0);
                draw(canvas);
            }};
}

} // namespace content::effect
