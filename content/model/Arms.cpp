#include "content/model/Arms.h"

#include "content/art/Brush.h"
#include "content/model/Coats.h"

namespace content::model {

namespace {

using art::rgb;
namespace palette = art::palette;
using Profile = std::vector<std::pair<double, double>>;

constexpr art::Color cinnabar = rgb(0xB03A2C), redWood = rgb(0x7A2E24), darkWood = rgb(0x3A2C2A);

Body rod(const Profile& profile, const Coat& coat) { return {{turned({0, 0, 0}, profile, {.sides = 6}), coat}}; }
Body fitting(const Profile& profile) { return rod(profile, plain("fitting", palette::gold)); }

void steel(art::Canvas& canvas, const art::Box& box)
{
    canvas.use(rgb(0x8C98A0));
    cairo_paint(canvas);
    canvas.use(rgb(0xEFF1EA)); // the edge
    cairo_rectangle(canvas, box.width * 0.36, 0, box.width * 0.28, box.height);
    cairo_fill(canvas);
    art::flick(canvas, {box.width * 0.2, box.height * 0.1}, {box.width * 0.25, box.height}, 1.4,
               palette::ink.faded(0.5));
}

// From its tip down: where its middle is, how high, and half its breadth.
Body blade(const std::string& name, const std::vector<std::array<double, 3>>& outline)
{
    std::vector<Ring> rings;
    for (const auto& [x, y, half] : outline)
        rings.push_back({{x, y, 0}, half, std::min(half * 0.5, 1.7), 1.2});
    return {{loft(rings, {.sides = 8, .closedTop = true, .closedBottom = true}), {.name = name, .draw = &steel}}};
}

std::vector<Body> pole(const art::Color& wood, const art::Color& tassel)
{
    return {rod({{92, 1.9}, {-76, 2.1}}, plain("shaft", wood, palette::darkGold)),
            fitting({{-72, 2.8}, {-76, 3.4}, {-84, 0.2}}), fitting({{99, 2.6}, {94, 4.6}, {88, 2.6}}),
            rod({{90, 2.4}, {84, 4.8}, {72, 5.6}, {66, 3}}, hair("tassel", tassel))};
}

std::vector<Body> glaive()
{
    auto parts = pole(redWood, cinnabar);
    parts.push_back(blade("blade", {{15, 150, 0.6}, {9, 142, 7}, {5, 130, 10.5}, {3, 114, 9.5}, {0, 97, 4}}));
    return parts;
}

std::vector<Body> halberd()
{
    auto parts = pole(darkWood, palette::gold);
    parts.push_back(blade("point", {{0, 156, 0.4}, {0, 138, 4.6}, {0, 128, 2.2}, {0, 97, 2.2}}));
    for (const double side : {-1.0, 1.0}) {
        parts.push_back(blade("moon", {{23 * side, 140, 0.5},
                                       {16 * side, 130, 4},
                                       {13 * side, 117, 5},
                                       {16 * side, 104, 4},
                                       {23 * side, 94, 0.5}}));
    }
    parts.push_back(dressed(box({0, 114, 0}, {24, 5, 3}), plain("bar", palette::gold)));
    return parts;
}

std::vector<Body> sword()
{
    return {rod({{8, 2.2}, {-11, 2}}, plain("hilt", darkWood, palette::darkGold)),
            fitting({{-10, 2}, {-13, 4}, {-17, 1}}), rod({{-17, 1}, {-24, 3.2}, {-38, 2}}, hair("tassel", cinnabar)),
            dressed(box({0, 8, 0}, {17, 5, 5}, 0.8), plain("guard", palette::gold)),
            blade("blade", {{0, 102, 0.4}, {0, 92, 3.6}, {0, 50, 4}, {0, 12, 4.4}})};
}

void feathers(art::Canvas& canvas, const art::Box& box)
{
    canvas.use(rgb(0xF6F0E2));
    cairo_paint(canvas);
    canvas.use(rgb(0x4A4650));
    cairo_rectangle(canvas, 0, 0, box.width, box.height * 0.2);
    cairo_fill(canvas);
    for (int i = 0; i <= 18; ++i)
        art::flick(canvas, {box.width * i / 18, 0}, {box.width * i / 18, box.height}, 1.1, palette::ink.faded(0.45));
}

std::vector<Body> fan()
{
    const auto vane = loft(
        {{{0, 60, 0}, 4, 0.6}, {{0, 54, 0}, 13, 1}, {{0, 40, 0}, 19, 1.2}, {{0, 24, 0}, 14, 1.2}, {{0, 13, 0}, 4, 1.2}},
        {.sides = 10, .closedTop = true});
    return {rod({{14, 1.6}, {-10, 1.8}}, plain("handle", darkWood, palette::darkGold)),
            fitting({{19, 2.4}, {15, 4.4}, {11, 2}}),
            {{vane, {.name = "vane", .draw = &feathers}}}};
}

// A bow that curves back at its tips, with its string. It stands upright, or lies across a stock.
std::vector<Body> limbs(double length, const Point& middle, bool lies)
{
    const auto at = [&](double back, double along) {
        return middle + Point(-back, lies ? 0 : along, lies ? along : 0);
    };
    std::vector<Ring> wood;
    for (int i = 6; i >= -6; --i) {
        constexpr double bend[] = {0, -1, 1, 7, 14, 18, 15};
        const double thick = 3 - 0.28 * std::abs(i);
        wood.push_back({at(bend[std::abs(i)] * length / 60, length * i / 6), thick, thick});
    }
    const double back = 18 * length / 60, reach = length * 5 / 6;
    return {
        {{loft(wood, {.sides = 5, .closedTop = true, .closedBottom = true}), plain("limb", redWood, palette::gold, 9)}},
        {{loft({{at(back, reach), 0.5, 0.5}, {at(back, -reach), 0.5, 0.5}}, {.sides = 4}),
          {.name = "string", .draw = plain("string", palette::paper).draw, .ink = 0.3}}}};
}

Sculpture::Result finished(std::string name, const std::vector<Body>& parts)
{
    Sculpture weapon(std::move(name), 2.4, 512);
    for (const Body& part : parts)
        weapon.add(part);
    return weapon.finish();
}

} // namespace

std::vector<Body> spearParts(const art::Color& tassel)
{
    auto parts = pole(rgb(0xB08A52), tassel);
    parts.push_back(blade("point", {{0, 142, 0.4}, {0, 120, 5}, {0, 108, 5.6}, {0, 98, 2}}));
    return parts;
}

Sculpture::Result modelOf(Weapon weapon)
{
    switch (weapon) {
    case Weapon::sabre: return finished("glaive", glaive());
    case Weapon::spear: return finished("spear", spearParts(cinnabar));
    case Weapon::sword: return finished("sword", sword());
    case Weapon::halberd: return finished("halberd", halberd());
    case Weapon::fan: break;
    }
    return finished("fan", fan());
}

Sculpture::Result bowModel()
{
    auto parts = limbs(66, {0, 0, 0}, false);
    parts.push_back(rod({{7, 3.5}, {-7, 3.5}}, plain("grip", darkWood, palette::gold)));
    return finished("bow", parts);
}

Sculpture::Result crossbowModel()
{
    auto parts = limbs(40, {18, 8, 0}, true);
    parts.push_back(dressed(box({-14, 3, 0}, {74, 7, 6}), plain("stock", darkWood, palette::darkGold)));
    return finished("crossbow", parts);
}

} // namespace content::model
