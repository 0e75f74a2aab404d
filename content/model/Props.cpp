#include "content/model/Props.h"

#include "content/art/Brush.h"
#include "content/model/Buildings.h"
#include "content/model/Coats.h"

#include <numbers>

namespace content::model {

namespace {

using art::Box, art::Canvas, art::Color, art::Dice, art::mix, art::rgb;
namespace palette = art::palette;

constexpr double round = 2 * std::numbers::pi;
constexpr Color snow = rgb(0xF4F6F8), timber = rgb(0x7A5636), bark = rgb(0x54392A);
constexpr Loft closed{.sides = 6, .closedTop = true, .closedBottom = true};

// A wash with dabs of a darker and a lighter tone, and perhaps another colour lying on top.
Coat dabbed(std::string name, const Color& color, double dab, const Color& top = {0, 0, 0, 0}, double topShare = 0.45)
{
    return {.name = std::move(name), .draw = [=](Canvas& canvas, const Box& box) {
                canvas.use(color);
                cairo_paint(canvas);
                for (int i = 0; i < int(box.width * box.height / (dab * dab * 0.7)); ++i) {
                    const double x = canvas.dice.between(0, box.width), y = canvas.dice.between(0, box.height);
                    const Color tone = i % 3 ? mix(color, palette::ink, 0.45) : mix(color, palette::paper, 0.4);
                    art::flick(canvas, {x, y}, {x + canvas.dice.between(-0.3, 0.3) * dab, y + dab}, dab / 7,
                               tone.faded(0.6), 1);
                }
                canvas.use(top);
                cairo_move_to(canvas, 0, 0);
                for (int i = 0; i <= 16; ++i)
                    cairo_line_to(canvas, box.width * i / 16,
                                  box.height * topShare * (i % 16 ? canvas.dice.between(0.7, 1.25) : 1));
                cairo_line_to(canvas, box.width, 0);
                cairo_fill(canvas);
            }};
}

Body beam(const Point& from, const Point& to, double thick, const Coat& coat)
{
    return {{loft({{to, thick, thick}, {from, thick, thick}}, {.sides = 4, .front = {0.3, 0.1, 1}, .closedTop = true}),
             coat}};
}

// Round and uneven: heights and radii from the top down.
Sheet lump(Dice& dice, const Point& foot, const std::vector<std::pair<double, double>>& profile, double rough)
{
    Sheet made = turned(foot, profile, {.sides = 9});
    for (int row = 1; row <= made.rows; ++row) {
        for (int column = 0; column < made.columns; ++column) {
            Point& point = made.at(column, row);
            const double by = 1 + dice.between(-rough, rough);
            point = {foot.x + (point.x - foot.x) * by, point.y, foot.z + (point.z - foot.z) * by};
        }
        made.at(made.columns, row) = made.at(0, row);
    }
    return made;
}

// A leaning trunk with flat clouds of leaves, as trees are painted.
Bodies tree(Dice& dice, const Color& leaves, const Color& top)
{
    const Coat wood = dabbed("bark", bark, 22), crown = dabbed("crown", leaves, 20, top);
    Bodies all{{{loft({{{30, 470, 0}, 6, 6},
                       {{-14, 340, 8}, 11, 11},
                       {{22, 190, 0}, 16, 16},
                       {{0, 50, 0}, 20, 20},
                       {{-4, 0, 0}, 30, 30}},
                      {.sides = 6}),
                 wood}}};
    constexpr struct
    {
        double x, y, z, wide;
    } clouds[] = {
        {-135, 250, 20, 105}, {140, 300, -30, 120}, {-70, 365, -50, 110}, {60, 400, 70, 95}, {26, 465, 0, 100}};
    for (const auto& [x, y, z, wide] : clouds) {
        all.push_back(beam({0, y - 50, 0}, {x, y + 6, z}, 6, plain("bough", bark)));
        all.push_back(
            {{lump(dice, {x, y, z}, {{56, 0}, {44, wide * 0.55}, {12, wide}, {0, wide * 0.8}, {-4, 0}}, 0.2), crown}});
    }
    return all;
}

Bodies rocks(Dice& dice, double high, const Color& top)
{
    const Coat stone = dabbed("stone", rgb(0x9A927E), high / 4, top, 0.3);
    Bodies all;
    for (const auto& [x, z, size] : {std::array{0.0, 0.0, 1.0}, {0.62, -0.2, 0.6}, {-0.55, -0.3, 0.38}}) {
        const double h = high * size, r = std::pow(high, 0.85) * 1.25 * size;
        all.push_back({{lump(dice, Point(x, 0, z) * r / size * 1.5,
                             {{h, 0}, {h * 0.95, r * 0.4}, {h * 0.68, r * 0.7}, {h * 0.3, r * 0.9}, {-4, r}}, 0.22),
                        stone}});
    }
    return all;
}

Bodies tent()
{
    const Color linen = rgb(0xE4D6B4);
    Coat side = cloth("side", {.color = linen, .folds = 16, .hem = timber, .hemWidth = 8});
    side.draw = [plainSide = side.draw](Canvas& canvas, const Box& box) { // with its door
        plainSide(canvas, box);
        canvas.use(rgb(0x3A2820));
        cairo_move_to(canvas, box.width / 2, box.height * 0.05);
        cairo_line_to(canvas, box.width / 2 + 62, box.height);
        cairo_line_to(canvas, box.width / 2 - 62, box.height);
        cairo_fill(canvas);
    };
    const Loft eight{.sides = 8, .front = {0.4, 0, -1}};
    return {{{turned({0, 0, 0}, {{170, 190}, {0, 205}}, eight), side}},
            {{turned({0, 0, 0}, {{330, 4}, {250, 90}, {178, 215}, {150, 215}}, eight),
              cloth("roof", {.color = linen, .folds = 8, .hem = palette::vermilion, .hemWidth = 30})}},
            {{turned({0, 0, 0}, {{385, 0}, {360, 10}, {325, 5}}, closed), plain("knob", palette::gold)}}};
}

Bodies palisade(Dice& dice)
{
    const Coat wood = dabbed("stake", timber, 30, rgb(0xD8BE8C), 0.14);
    Bodies all;
    for (int i = -6; i <= 6; ++i) {
        const double high = dice.between(165, 205);
        all.push_back({{turned({i * 36.0, 0, 0}, {{high, 0}, {high - 32, 16}, {0, 17}}, {.sides = 5}), wood}});
    }
    for (const double y : {50.0, 120.0})
        all.push_back(beam({-235, y, -19}, {235, y + 5, -19}, 7, plain("rail", bark)));
    return all;
}

Bodies lookout()
{
    const Coat wood = plain("post", timber);
    Bodies all;
    for (const auto& [x, z] : {std::pair{1, 1}, {1, -1}, {-1, -1}, {-1, 1}}) {
        all.push_back(beam(Point(x * 100, 0, z * 100), Point(x * 70, 520, z * 70), 10, wood));
        all.push_back(beam(Point(x * 96, 50, z * 96), Point(z * 80, 330, -x * 80), 6, wood));
    }
    all.push_back(dressed(box({0, 340, 0}, {200, 80, 200}), dabbed("planks", timber, 40)));
    all.push_back({{turned({0, 0, 0}, {{610, 0}, {540, 90}, {495, 175}, {490, 0}}, {.sides = 4, .front = {1, 0, 1}}),
                    dabbed("thatch", rgb(0xC2A060), 36)}});
    return all;
}

Bodies onLegs(double high, double spread)
{
    Bodies all;
    for (int i = 0; i < 4; ++i) {
        const Point out(std::cos((i + 0.5) * round / 4), 0, std::sin((i + 0.5) * round / 4));
        all.push_back(beam(out * spread, Point(0, high, 0) + out * spread * 0.5, 5, plain("leg", bark)));
    }
    return all;
}

Bodies brazier()
{
    Bodies all = onLegs(110, 48);
    all.push_back({{turned({0, 0, 0}, {{132, 44}, {108, 32}, {100, 0}}, {.sides = 8}),
                    plain("bowl", rgb(0x45403C), palette::darkGold, 5)}});
    all.push_back({{turned({0, 0, 0}, {{140, 0}, {131, 42}}, {.sides = 8}), dabbed("coals", rgb(0xE0521C), 12)}});
    return all;
}

Bodies warDrum()
{
    Bodies all = onLegs(100, 80);
    const auto ring = [](double z, double size) { return Ring{{0, 160, z}, size, size}; };
    const Loft lying{.sides = 12, .front = {0, 1, 0}};
    all.push_back({{loft({ring(-48, 64), ring(-20, 76), ring(20, 76), ring(48, 64)}, lying),
                    plain("barrel", palette::vermilion, palette::gold, 9)}});
    for (const double side : {-1.0, 1.0})
        all.push_back({{loft({ring(52 * side, 0.5), ring(48 * side, 64)}, lying), plain("skin", palette::agedPaper)}});
    return all;
}

// In the small measure of the cities on the map: whoever puts it up enlarges it.
Bodies gate()
{
    const Builder builder;
    Bodies all;
    const auto add = [&](const Bodies& more) { all.insert(all.end(), more.begin(), more.end()); };
    for (const double x : {-330.0, -150.0, 150.0, 330.0})
        add(builder.wall({x, 0, 8}, {.wide = 180, .deep = 26, .high = 52, .merlon = 9}));
    add(builder.wall({0, 0, 4}, {.wide = 124, .deep = 46, .high = 64, .merlon = 0, .gate = 40}));
    add(builder.tower({0, 64, 4}, 84, 32, 2));
    for (const double x : {-240.0, 240.0}) {
        add(builder.wall({x, 0, 2}, {.wide = 50, .deep = 44, .high = 60, .merlon = 0}));
        add(builder.tower({x, 60, 2}, 34, 30, 1));
    }
    for (Body& body : all) {
        for (Piece& piece : body) {
            piece.coat.ink *= 0.5;
        }
    }
    return all;
}

Bodies boat()
{
    const auto rib = [](double x, double y, double size) { return Ring{{x, y, 0}, size * 0.55, size, 3}; };
    const Loft along{.sides = 8, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true};
    const auto sail = sheet(2, 5, [](double u, double v) {
        return Point(-70 + (150 + 50 * v) * u, 430 - 300 * v + 40 * u * (1 - v), -14 * std::sin(u * round / 2));
    });
    const Coat matting =
        plates("sail", {.color = rgb(0xB9884E), .lace = bark, .width = 400, .height = 44, .edge = bark});
    return {{{loft({rib(-250, 62, 22), rib(-170, 22, 58), rib(0, 10, 70), rib(170, 24, 54), rib(260, 74, 14)}, along),
              dabbed("hull", timber, 40)}},
            {{loft({{{-170, 50, 0}, 62, 52}, {{-50, 50, 0}, 62, 52}}, along), dabbed("awning", rgb(0xC2A060), 20)}},
            beam({20, 20, 0}, {20, 480, 0}, 6, plain("mast", bark)),
            lined(sail, matting, matting)};
}

Bodies blades(Dice& dice, int count, double high, double spread, const Color& color)
{
    Bodies all;
    for (int i = 0; i < count; ++i) {
        const double angle = dice.between(0, round), away = dice.between(0, 1), length = high * dice.between(0.55, 1);
        const Point out(std::cos(angle), 0, std::sin(angle)), foot = out * (away * spread);
        const Point tip = foot + out * (length * (0.1 + 0.4 * away)) + Point(0, length, 0);
        Coat coat = plain(i % 2 ? "light" : "dark", mix(color, palette::ink, i % 2 ? 0 : 0.3));
        coat.shade = Shade::none;
        coat.ink = 0;
        all.push_back(
            {{loft({{tip, 0.3, 0.3}, {glm::mix(foot, tip, 0.5) - out * (length * 0.08), 3, 3}, {foot, 3.5, 3.5}},
                   {.sides = 3}),
              coat}});
    }
    return all;
}

Bodies bodiesOf(Prop prop, Dice& dice)
{
    constexpr Color none{0, 0, 0, 0};
    switch (prop) {
    case Prop::pine: return tree(dice, rgb(0x3F7556), none);
    case Prop::snowyPine: return tree(dice, rgb(0x35604F), snow);
    case Prop::maple: return tree(dice, rgb(0xC8682E), none);
    case Prop::rock: return rocks(dice, 120, none);
    case Prop::snowyRock: return rocks(dice, 130, snow);
    case Prop::cliff: return rocks(dice, 800, rgb(0x5C8A70));
    case Prop::tent: return tent();
    case Prop::palisade: return palisade(dice);
    case Prop::lookout: return lookout();
    case Prop::brazier: return brazier();
    case Prop::warDrum: return warDrum();
    case Prop::gate: return gate();
    case Prop::boat: return boat();
    case Prop::reeds: return blades(dice, 26, 170, 70, rgb(0xB8A868));
    case Prop::grass: break;
    }
    return blades(dice, 14, 48, 26, rgb(0x7E9A5E));
}

} // namespace

std::string_view nameOf(Prop prop)
{
    constexpr std::string_view names[propCount] = {"pine",    "snowyPine", "maple",    "rock",    "snowyRock",
                                                   "cliff",   "tent",      "palisade", "lookout", "brazier",
                                                   "warDrum", "gate",      "boat",     "reeds",   "grass"};
    return names[int(prop)];
}

Sculpture::Result modelOf(Prop prop)
{
    const std::string name(nameOf(prop));
    Sculpture sculpture(name, prop == Prop::gate ? 4 : prop == Prop::cliff ? 0.45 : 0.7, 1024);
    sculpture.line = prop == Prop::gate ? 0.8 : prop == Prop::cliff ? 5 : 2.2;
    Dice dice(name);
    for (const Body& body : bodiesOf(prop, dice))
        sculpture.add(body);
    return sculpture.finish();
}

} // namespace content::model
