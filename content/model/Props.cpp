#include "content/model/Props.h"

#include "content/art/Brush.h"
#include "content/art/Landscape.h"
#include "content/art/Plants.h"
#include "content/model/Buildings.h"
#include "content/model/Coats.h"

#include <numbers>

namespace content::model {

namespace {

using art::Box, art::Canvas, art::Color, art::Dice, art::mix, art::rgb;
namespace palette = art::palette;

constexpr double round = 2 * std::numbers::pi;
constexpr Color timber = rgb(0x7A5636), bark = rgb(0x54392A);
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

Bodies tent()
{
    const Color linen = rgb(0xE4D6B4);
    Coat side = cloth("side", {.color = linen, .folds = 24, .hem = timber, .hemWidth = 16});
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
              cloth("roof", {.color = mix(linen, timber, 0.12),
                             .folds = 16,
                             .hem = palette::vermilion,
                             .hemWidth = 52,
                             .collar = 34})}},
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
    for (const double x : {-510.0, -330.0, -150.0, 150.0, 330.0, 510.0})
        add(builder.wall({x, 0, 8}, {.wide = 180, .deep = 26, .high = 52, .merlon = 9}));
    add(builder.wall({0, 0, 4}, {.wide = 124, .deep = 46, .high = 64, .merlon = 0, .gate = 40}));
    add(builder.tower({0, 64, 4}, 84, 32, 2));
    for (const double x : {-400.0, -190.0, 190.0, 400.0}) {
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

// Its arm is wound down, ready to throw toward +z.
Bodies catapult()
{
    const Coat wood = plain("frame", timber), dark = plain("arm", bark);
    Bodies all;
    for (const double x : {-62.0, 62.0}) {
        all.push_back(beam({x, 34, -130}, {x, 36, 130}, 10, wood));
        for (const double z : {-100.0, 100.0}) {
            all.push_back(beam({x, 36, z}, {x * 0.7, 235, 0}, 8, wood));
            all.push_back({{loft({{{x * 1.2, 34, z}, 34, 34}, {{x * 1.42, 34, z}, 34, 34}},
                                 {.sides = 9, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true}),
                            plain("wheel", rgb(0xA07C4C), bark, 3)}});
        }
    }
    all.push_back(beam({-60, 230, 0}, {60, 232, 0}, 8, dark));
    all.push_back(beam({0, 110, -250}, {0, 290, 110}, 8, dark));
    all.push_back(
        {{turned({0, 70, -255}, {{52, 0}, {40, 24}, {14, 26}, {0, 0}}, {.sides = 7}), plain("stone", rgb(0xA9A391))}});
    for (const double x : {-14.0, 0.0, 14.0})
        all.push_back(beam({x * 2, 70, 125}, {x * 0.3, 286, 108}, 2, plain("rope", palette::agedPaper)));
    return all;
}

// Crossed stakes on a pole, against riders.
Bodies spikes()
{
    const Coat wood = dabbed("stake", timber, 30, rgb(0xD8BE8C), 0.2);
    Bodies all{beam({-150, 46, 0}, {150, 48, 0}, 9, plain("rail", bark))};
    for (double x = -120; x <= 120; x += 60)
        for (const double side : {-1.0, 1.0})
            all.push_back({{loft({{{x + side * 22, 118, side * 62}, 0.5, 0.5},
                                  {{x + side * 16, 92, side * 40}, 6, 6},
                                  {{x - side * 8, 0, -side * 42}, 7, 7}},
                                 {.sides = 4}),
                            wood}});
    return all;
}

Bodies bodiesOf(Prop prop, Dice& dice)
{
    switch (prop) {
    case Prop::tent: return tent();
    case Prop::palisade: return palisade(dice);
    case Prop::lookout: return lookout();
    case Prop::brazier: return brazier();
    case Prop::warDrum: return warDrum();
    case Prop::gate: return gate();
    case Prop::boat: return boat();
    case Prop::catapult: return catapult();
    default: return spikes();
    }
}

// --- Cut-outs

constexpr art::Leaves needles{rgb(0x1F4644), rgb(0x38705A), rgb(0x86AC72)},
    snowed{rgb(0x24444A), rgb(0xB4C8D2), rgb(0xFFFFFF)}, autumn{rgb(0x86301F), rgb(0xCC5A2A), rgb(0xF4B04E)},
    summer{rgb(0x2C5646), rgb(0x5C8E52), rgb(0xBCCC74)}, blossom{rgb(0xA84E62), rgb(0xE89CA2), rgb(0xFFEAE2)},
    spring{rgb(0x44704A), rgb(0x86AC5C), rgb(0xD2DC88)}, straw{rgb(0x6E7040), rgb(0xB0A458), rgb(0xE2D28A)};

constexpr struct CutOut
{
    int width, height; // of the picture
    double unit;       // the length of a pixel in the scene
    void (*paint)(Canvas&);
} cutOuts[]{
    {480, 480, 1.35, [](Canvas& canvas) { art::oldPine(canvas, needles); }},
    {480, 480, 1.35, [](Canvas& canvas) { art::oldPine(canvas, snowed); }},
    {440, 420, 1.35, [](Canvas& canvas) { art::leafyTree(canvas, autumn); }},
    {440, 440, 1.35, [](Canvas& canvas) { art::leafyTree(canvas, summer); }},
    {360, 340, 1.3, [](Canvas& canvas) { art::leafyTree(canvas, blossom); }},
    {420, 440, 1.4, [](Canvas& canvas) { art::willow(canvas, spring); }},
    {340, 440, 1.3, [](Canvas& canvas) { art::bamboo(canvas, summer); }},
    {220, 120, 1.1, [](Canvas& canvas) { art::bush(canvas, summer); }},
    {260, 150, 0.95, [](Canvas& canvas) { art::boulders(canvas, rgb(0x7C9A5C)); }},
    {260, 150, 0.95, [](Canvas& canvas) { art::boulders(canvas, rgb(0xF8FAFC)); }},
    {560, 520, 2.1, &art::crag},
    {200, 180, 1.1, [](Canvas& canvas) { art::grasses(canvas, straw, palette::paper); }},
    {150, 90, 0.85, [](Canvas& canvas) { art::grasses(canvas, summer, {0, 0, 0, 0}); }},
    {400, 90, 2, [](Canvas& canvas) { art::cloudBank(canvas, {200, 72}, 396); }},
};

// Strips that are no wider than what is painted on them: a GPU without a card pays for every clear pixel too.
Sculpture::Result cutOut(const CutOut& kind, const std::string& name)
{
    constexpr int strips = 10;
    const int width = kind.width, height = kind.height;
    Sculpture::Result made{{}, std::make_unique<Canvas>(width, height, name)};
    kind.paint(*made.texture);
    const auto at = [&](double x, double y) { return Point(x - width / 2.0, height - y, 0) * kind.unit; };
    for (int strip = 0; strip < strips; ++strip) {
        const int top = height * strip / strips, bottom = height * (strip + 1) / strips;
        int left = width, right = 0;
        for (int y = top; y < bottom; ++y)
            for (int x = 0; x < width; ++x)
                if (made.texture->coverAt(x, y) > 0.02) left = std::min(left, x), right = std::max(right, x + 1);
        if (left >= right) continue;
        for (const auto& [from, to] : {std::pair{left, right}, {right, left}}) // its front and its back
            addQuad(
                made.geometry, {at(from, top), at(to, top), at(from, bottom), at(to, bottom)},
                {double(from) / width, double(top) / height, double(to - from) / width, double(bottom - top) / height});
    }
    made.geometry.box = {{at(0, 0).x, 0, -1}, {at(width, 0).x, at(0, 0).y, 1}};
    made.geometry.subMeshes = {{0, std::uint32_t(made.geometry.indexes.size())}};
    return made;
}

} // namespace

std::string_view nameOf(Prop prop)
{
    constexpr std::string_view names[propCount] = {"pine",    "snowyPine", "maple", "elm",       "peach",   "willow",
                                                   "bamboo",  "bush",      "rock",  "snowyRock", "cliff",   "reeds",
                                                   "grass",   "cloud",     "tent",  "palisade",  "lookout", "brazier",
                                                   "warDrum", "gate",      "boat",  "catapult",  "spikes"};
    return names[int(prop)];
}

Sculpture::Result modelOf(Prop prop)
{
    const std::string name(nameOf(prop));
    if (isCutOut(prop)) return cutOut(cutOuts[int(prop)], name);
    Sculpture sculpture(name, prop == Prop::gate ? 4 : 0.7, 1024);
    sculpture.line = prop == Prop::gate ? 0.8 : 2.2;
    sculpture.sun = glm::normalize(Point(-0.5, 0.8, -0.4));
    Dice dice(name);
    for (const Body& body : bodiesOf(prop, dice))
        sculpture.add(body);
    return sculpture.finish();
}

void addQuad(rt::scene::Geometry::Data& data, const std::array<Point, 4>& corners, const Box& part)
{
    const auto first = std::uint32_t(data.points());
    for (std::size_t i = 0; i < corners.size(); ++i)
        data.addPoint({corners[i].x, corners[i].y, corners[i].z}, {0, 1, 0}, i % 2 ? part.right() : part.x,
                      i / 2 ? part.bottom() : part.y);
    for (const std::uint32_t corner : {0, 1, 2, 1, 3, 2})
        data.indexes.push_back(first + corner);
}

} // namespace content::model
