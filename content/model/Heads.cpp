#include "content/model/Heads.h"

#include "content/art/Figure.h"
#include "content/art/Noise.h"
#include "content/model/Coats.h"
#include "content/model/Skull.h"

#include <numbers>

namespace content::model {

namespace {

using art::Beard, art::Color, art::Head, art::mix, art::rgb;
namespace palette = art::palette;
using namespace head;

constexpr Color gauze = rgb(0x34303C), straw = rgb(0xD8B468), silver = rgb(0xDCE2E8), ivory = rgb(0xF1ECE0),
                coral = rgb(0xC8452F), fur = rgb(0xB08A5C);
constexpr Loft knob{.sides = 7, .closedTop = true, .closedBottom = true};

class Hatter
{
public:
    Hatter(Person& person, const art::Sitter& sitter, const Color& skin, Detail detail)
        : person(person),
          sitter(sitter),
          looks(sitter.looks),
          quality(sitter.quality),
          hairColor(sitter.hair()),
          trim(quality >= 2 ? palette::gold : looks.accent),
          metal(quality >= 3   ? looks.cloth
                : quality == 2 ? mix(rgb(0x66707C), looks.cloth, 0.35)
                               : rgb(0x66707C)),
          skin(skin),
          skull(sitter),
          sides(detail == Detail::near ? 20 : 10),
          rows(detail == Detail::near ? 5 : 3)
    {}

    void dress()
    {
        face();
        beard();
        (this->*hats[std::size_t(looks.head)])();
    }

private:
    // --- Forms
    void wear(const Sheet& sheet, const Coat& coat) { person.wear({{sheet, coat}}, {"head"}); }
    // Like a cap, from the crown down. Rim: how much of its thickness is left at its edge.
    void cover(const Edge& edge, double out, const Coat& coat, double top = 0, double rim = 1)
    {
        const double peak = top > 0 ? top : out, from = crown - peak;
        wear(sheet(sides, rows,
                   [&](double u, double v) {
                       const double degrees = -180 + 360 * u;
                       const double y =
                           std::lerp(from, heightAt(edge, degrees), 1 - std::cos(v * std::numbers::pi / 2));
                       const double thick = std::lerp(out, peak, std::clamp((temple - y) / 60, 0.0, 1.0));
                       return skull.at(y, degrees, thick * std::lerp(1, rim, v * v * v));
                   }),
             coat);
    }
    void band(double y, double high, double out, const Coat& coat, double rise = 0) // rise: of its front
    {
        wear(sheet(sides, 1,
                   [&](double u, double v) {
                       const double degrees = -180 + 360 * u;
                       const double lift = rise * (0.5 + 0.5 * std::cos(glm::radians(degrees)));
                       return skull.at(y - lift + high * v, degrees, out);
                   }),
             coat);
    }
    struct Knot
    {
        double ahead, y, side, deep, across = 0;
    };
    void string(const std::vector<Knot>& knots, const Coat& coat, const Person::Bones& bones = {"head"},
                const Loft& kind = knob)
    {
        std::vector<Ring> rings;
        for (const Knot& at : knots)
            rings.push_back(
                {place(at.ahead, at.y, at.side), at.deep * unit, (at.across > 0 ? at.across : at.deep) * unit});
        person.wear(rings, coat, bones, kind);
    }
    void both(std::vector<Knot> knots, const Coat& coat, const Loft& kind = knob)
    {
        string(knots, coat, {"head"}, kind);
        for (Knot& at : knots)
            at.side = -at.side;
        string(knots, coat, {"head"}, kind);
    }
    void ball(double ahead, double y, double side, double wide, double high, const Coat& coat)
    {
        string({{ahead, y - high * 0.8, side, wide * 0.6},
                {ahead, y, side, wide},
                {ahead, y + high * 0.8, side, wide * 0.6}},
               coat);
    }
    void lathed(double ahead, const std::vector<std::pair<double, double>>& profile, const Coat& coat, int sides = 14)
    {
        std::vector<std::pair<double, double>> turnedBy;
        for (const auto& [y, radius] : profile)
            turnedBy.emplace_back(eyes - y * unit, radius * unit);
        wear(turned({ahead * unit, 0, 0}, turnedBy, {.sides = sides, .closedTop = true, .closedBottom = true}), coat);
    }
    void points(double y, double high, double radius, int count, const Coat& coat, double ahead = -4) // of a crown
    {
        const int columns = count * 2;
        wear(sheet(columns, 1,
                   [&](double u, double v) {
                       const int column = int(std::lround(u * columns)) % columns;
                       const double angle = 2 * std::numbers::pi * u - std::numbers::pi;
                       const double front = 0.75 + 0.45 * (0.5 + 0.5 * std::cos(angle));
                       const double lift = v > 0 ? 0 : high * (column % 2 ? 0.45 : front);
                       const double wide = radius * (v > 0 ? 1 : 1.18);
                       return place(ahead + wide * std::cos(angle), y - lift, wide * std::sin(angle));
                   }),
             coat);
    }

    // --- The head itself
    void face()
    {
        static constexpr double heights[] = {crown, -78, -60, -38, -14, 10, 32, 50, 64, 74, 74};
        constexpr int steps = int(std::size(heights)) - 1;
        const auto form = sheet(std::min(sides, 14), steps, [&](double u, double v) {
            const int row = int(std::lround(v * steps));
            const double y = heights[row];
            return row == steps ? place(20, y, 0) : skull.at(y, -180 + 360 * u);
        });
        art::Sitter painted = sitter;
        if (looks.beard == Beard::strands) painted.looks.beard = Beard::goatee; // they hang free, so they are solid
        const auto paint = [sitter = painted, skin = skin, skull = skull](art::Canvas& canvas, const art::Box& box) {
            canvas.use(skin);
            cairo_paint(canvas);
            const auto placed = [&](art::Spot s) {
                const double wide = skull.slice(s.y).wide;
                const double turn = std::asin(std::clamp(s.x / wide, -1.0, 1.0)) / (2 * std::numbers::pi);
                const auto* after = std::ranges::upper_bound(heights, std::clamp(s.y, -83.0, 73.0));
                const double row = double(after - heights) - 1 + (s.y - after[-1]) / (after[0] - after[-1]);
                return art::Spot{box.width * (0.5 + turn), box.height * row / steps};
            };
            art::Ink::draw(canvas, 0.9, [&](art::Ink& ink) {
                ink.flat(
                    art::Path(
                        art::Line{{-1, -1}, {box.width + 1, -1}, {box.width + 1, box.height + 1}, {-1, box.height + 1}},
                        true),
                    skin);
                ink.warped(placed, [&] {
                    art::complexion(ink, sitter);
                    art::features(ink, sitter);
                    art::beard(ink, sitter);
                    if (sitter.looks.head != Head::bald) softenHairline(ink, sitter);
                });
            });
        };
        wear(form, {.name = "face", .draw = paint, .detail = 2.2, .shadows = 0.3});
        const double depth = sitter.isWoman ? 0.16 : 0.3;
        const auto flanks = [depth, skin = skin](art::Canvas& canvas, const art::Box& box) {
            constexpr int steps = 12; // out of the brow it grows without an edge
            for (int step = 0; step < steps; ++step)
                for (const double side : {0.0, 0.5}) { // the far one lies in shade
                    const double down = double(step) / steps, shade = (side > 0 ? 1 : 0.2) + art::smooth(0.6, 1, down);
                    canvas.use(mix(skin, rgb(0x8A4A36), depth * shade * art::smooth(-0.1, 0.5, down)));
                    cairo_rectangle(canvas, box.width * side, box.height * down, box.width, box.height);
                    cairo_fill(canvas);
                }
        };
        // Shaded by its place it would darken the whole face.
        const Coat nose{.name = "nose", .draw = flanks, .shade = Shade::none, .detail = 2, .ink = 0};
        const double size = sitter.isWoman ? 0.75 : looks.nose == art::Nose::fleshy ? 1.15 : 1;
        string({{50, 2, 0, 3, 3}, {54, 27, 0, 8.5 * size, 6.5 * size}, {51, 35, 0, 4, 6 * size}}, nose, {"head"},
               {.sides = 4, .closedBottom = true});
        both({{2, -6, 51, 5, 3}, {0, 2, 55, 8, 4.5}, {0, 14, 54, 7, 4}, {2, 24, 49, 4, 3}}, plain("ear", skin),
             {.sides = 5, .closedTop = true, .closedBottom = true});
        Coat neck = plain("neck", mix(skin, rgb(0x8C4A32), 0.22));
        neck.shadows = 0.25;
        person.wear({{{0, 161, 0}, 6.5, 6.5}, {{0, 148, 0}, 7.5, 8}}, neck, {"head"}, {.sides = 7});
    }

    void beard()
    {
        const Coat coat = hair("beard", hairColor);
        const auto hanging = [&](double length, double width) {
            string({{40, 60, 0, 12, width},
                    {48, 60 + length * 0.3, 0, 14, width * 0.95},
                    {54, 60 + length * 0.65, 0, 11, width * 0.6},
                    {58, 60 + length, 0, 3, 3}},
                   coat, {"beard"});
        };
        switch (looks.beard) {
        case Beard::goatee: return hanging(48, 11);
        case Beard::strands: return hanging(96, 15);
        case Beard::full: return hanging(54, 36);
        case Beard::bristles: return hanging(58, 44);
        case Beard::flowing: return hanging(160, 34);
        default: return;
        }
    }

    // --- Hair
    Coat combed() const { return hair("hair", hairColor); }
    void ownHair()
    {
        cover(hairline(sitter), sitter.age == 0 && !sitter.isWoman ? 5 : 4, combed(), 0, 0.3);
        if (sitter.isWoman)
            return both({{22, 20, 51, 6, 3}, {20, 54, 50, 6, 3}, {22, 92, 52, 2, 2}}, hair("lock", hairColor));
        if (sitter.age > 0) return;
        Coat fringe = hair("fringe", hairColor);
        fringe.shade = Shade::none; // like the nose
        fringe.ink = 0;
        struct Lock
        {
            double roots, middle, tip, ends; // degrees to the left, and its lower end
        };
        for (const auto& [roots, middle, tip, ends] :
             {Lock{-20, -50, -72, -2}, {6, 44, 70, 2}, {-6, 14, 26, -20}, {-4, -14, -10, -24}, {-10, -30, -38, -16}})
            person.wear({{skull.at(-70, roots, 3), 3 * unit, 9 * unit},
                         {skull.at((ends - 66) / 2, middle, 5), 3.5 * unit, 8 * unit},
                         {skull.at(ends, tip, 3), 0.5 * unit, 0.5 * unit}},
                        fringe, {"head"}, {.sides = 4});
    }
    void loose()
    {
        string({{-26, -30, 0, 30, 46}, {-40, 40, 0, 26, 52}, {-60, 120, 0, 20, 48}, {-72, 210, 0, 8, 24}},
               hair("long hair", hairColor), {"head", "cape1"});
    }
    void bun(double y, double size, double ahead = -6) { ball(ahead, y, 0, size, size * 0.95, hair("bun", hairColor)); }
    void tail(const Coat& coat, double top = -96)
    {
        string({{-6, top, 0, 11},
                {-30, top - 26, 0, 20, 18},
                {-64, top - 4, 0, 24, 20},
                {-86, top + 46, 0, 20, 17},
                {-90, top + 100, 0, 5}},
               coat, {"plume1", "plume2"});
    }
    void pin(double y, const Color& color) // across the bun
    {
        string({{-6, y - 1, -44, 3}, {-6, y + 1, 44, 3}}, plain("pin", color), {"head"},
               {.sides = 5, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true});
    }

    // --- Common people
    void bald() {}
    void topknot()
    {
        ownHair();
        bun(-104, 20);
        lathed(-6, {{-96, 15}, {-84, 17}}, plain("tie", looks.accent));
    }
    void headband()
    {
        topknot();
        band(-44, 15, 7, plain("band", looks.accent), 2);
        both({{-58, -34, 8, 4, 9}, {-72, 6, 20, 3, 9}, {-84, 50, 30, 1, 6}}, plain("band end", looks.accent));
    }
    void turban()
    {
        ownHair();
        cover({{0, -46}, {180, -26}}, 8,
              cloth("turban", {.color = sitter.isWoman ? looks.accent : looks.cloth, .folds = 9}));
        band(-52, 24, 10, cloth("band", {.color = sitter.isWoman ? looks.cloth : looks.accent, .folds = 6}), 4);
        ball(34, -84, -30, 12, 12, plain("knot", looks.accent));
    }
    void strawHat()
    {
        ownHair();
        lathed(0, {{-118, 3}, {-84, 56}, {-46, 124}, {-40, 122}}, cloth("hat", {.color = straw, .folds = 20}), 18);
    }
    void veilHat()
    {
        ownHair();
        if (sitter.isWoman) loose();
        lathed(0, {{-113, 0}, {-112, 30}, {-98, 44}, {-72, 50}, {-52, 116}, {-46, 116}},
               cloth("hat", {.color = sitter.isWoman ? straw : gauze, .folds = 16}), 18);
        const Color silk = sitter.isWoman ? ivory : gauze;
        const auto veil = sheet(24, 3, [&](double u, double v) { // in folds, and drawn back from the face
            const double side = 2 * u - 1, angle = glm::radians(180 + side * (118 - 34 * v));
            const double wide = 106 - 6 * v + 6 * v * std::cos(side * 6 * std::numbers::pi);
            return place(std::cos(angle) * wide, -50 + 150 * v, std::sin(angle) * wide);
        });
        Coat inside = cloth("veil inside", {.color = mix(silk, palette::ink, 0.08), .folds = 12});
        inside.shadows = 0.3; // light shines through it
        inside.ink = 0;
        person.wear(
            lined(veil, cloth("veil", {.color = silk, .folds = 12, .hem = looks.accent, .hemWidth = 2}), inside),
            {"head"});
    }
    void mane()
    {
        ownHair();
        for (const auto& [degrees, y, length] : {std::tuple{-150.0, 10.0, 56.0},
                                                 {150, 10, 56},
                                                 {-105, 20, 44},
                                                 {105, 20, 44},
                                                 {180, 40, 60},
                                                 {-120, -40, 50},
                                                 {120, -40, 50},
                                                 {-70, -60, 40},
                                                 {70, -60, 40},
                                                 {180, -50, 56},
                                                 {0, -80, 34}})
        {
            const double angle = glm::radians(degrees), ahead = std::cos(angle), side = std::sin(angle);
            string({{ahead * 34, y, side * 34, 24},
                    {ahead * (50 + length * 0.4), y - 4, side * (50 + length * 0.4), 15},
                    {ahead * (50 + length), y + 12, side * (50 + length), 1}},
                   hair("spike", hairColor), {"head"},
                   {.sides = 6, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true});
        }
        if (quality >= 2) band(-42, 8, 7, plain("band", palette::gold));
    }
    void ponytail()
    {
        ownHair();
        lathed(-6, {{-104, 12}, {-82, 16}}, plain("ring", trim));
        tail(hair("tail", hairColor));
    }
    void hood()
    {
        ownHair();
        const Edge edge{{0, -52}, {30, -44}, {56, -14}, {66, 40}, {74, 84}, {180, 96}};
        cover(edge, 13, cloth("hood", {.color = looks.cloth, .folds = 9, .hem = looks.accent, .hemWidth = 2.5}), 22);
    }
    void furHat()
    {
        ownHair();
        cover({{0, -60}, {180, -40}}, 7, cloth("hat", {.color = looks.accent, .folds = 8}), 34);
        band(-64, 32, 14, hair("fur", quality >= 3 ? ivory : fur), 4);
        both({{4, -30, 62, 20, 8}, {4, 30, 62, 20, 8}, {6, 74, 56, 8, 5}}, hair("flap", quality >= 3 ? ivory : fur));
        ball(-4, -120, 0, 8, 8, plain("ball", trim));
    }

    // --- Scholars and rulers
    void capBand(const Color& color)
    {
        band(-50, 13, 7, plain("band", color, trim, 0.8), 2);
        if (quality >= 1)
            string({{61, -60, 0, 2, 6}, {62, -42, 0, 2, 6}},
                   plain("jade", quality >= 3 ? palette::gold : rgb(0x6FA88A)), {"head"},
                   {.sides = 4, .closedTop = true, .closedBottom = true});
    }
    void softCap()
    {
        ownHair();
        cover({{0, -48}, {180, -20}}, 7, cloth("cap", {.color = mix(looks.cloth, palette::ink, 0.2), .folds = 9}));
        ball(-10, -104, 0, 31, 24, cloth("top", {.color = mix(looks.cloth, palette::ink, 0.2), .folds = 8}));
        capBand(mix(looks.cloth, palette::ink, 0.4));
        both({{-58, -40, 8, 4, 9}, {-74, 10, 18, 3, 9}, {-88, 66, 26, 1, 7}}, plain("streamer", looks.accent));
    }
    void tallCap()
    {
        ownHair();
        string({{-20, -152, 0, 22, 32}, {-4, -146, 0, 34, 36}, {0, -48, 0, 58, 54}},
               cloth("cap", {.color = gauze, .folds = 5, .hem = trim, .hemWidth = 2}), {"head"},
               {.sides = 14, .closedTop = true});
        for (int beam = -1; beam <= std::min(quality, 2) - 1; ++beam)
            string({{-6, -153, beam * 13.0, 3}, {38, -140, beam * 13.0, 3}, {61, -54, beam * 15.0, 3}},
                   plain("beam", quality ? palette::gold : silver), {"head"}, {.sides = 4});
        capBand(quality >= 3 ? looks.accent : gauze);
    }
    void wingedCap()
    {
        ownHair();
        cover({{0, -48}, {180, -16}}, 7, cloth("cap", {.color = gauze, .folds = 7}));
        string({{-22, -128, 0, 24, 30}, {-20, -118, 0, 32, 38}, {-12, -70, 0, 38, 42}}, cloth("top", {.color = gauze}),
               {"head"}, {.sides = 12, .closedTop = true});
        both({{-44, -58, 40, 4, 5}, {-46, -64, 96, 3, 9}, {-46, -62, 146, 2, 9}}, plain("wing", gauze),
             {.sides = 6, .front = {1, 0, 0}, .closedTop = true, .closedBottom = true});
        ball(56, -60, 0, 7, 7, plain("jade", quality >= 3 ? palette::gold : rgb(0x6FA88A)));
    }
    void ridgedCap()
    {
        ownHair();
        const Color silk = quality == 3 ? looks.accent : looks.cloth;
        for (const double side : {42.0, -42.0, 28.0, -28.0, 14.0, -14.0, 0.0}) {
            const double high = 122 - std::abs(side) * 0.6;
            string({{-46, -40, side * 0.9, 8, 8},
                    {-38, -high + 6, side, 9, 9},
                    {4, -high - 2, side, 9, 9},
                    {40, -high + 14, side, 9, 9},
                    {54, -50, side * 0.95, 8, 8}},
                   plain("ridge", silk), {"head"}, {.sides = 6, .front = {0, 1, 0}});
        }
        capBand(quality == 4 ? looks.accent : gauze);
    }
    void lotusCrown()
    {
        if (sitter.isWoman) loose();
        ownHair();
        bun(-102, 18);
        points(-80, 42, 20, 8, plain("crown", quality >= 3 ? ivory : palette::gold, palette::darkGold, 1));
        pin(-92, palette::gold);
    }
    void smallCrown()
    {
        if (sitter.isWoman) loose();
        ownHair();
        bun(-102, 19);
        points(-80, 38, 21, 6, plain("crown", quality >= 3 ? palette::gold : silver, palette::darkGold, 1));
        pin(-94, trim);
        ball(20, -92, 0, 6, 6, plain("gem", looks.accent));
    }
    void beadCrown()
    {
        ownHair();
        string({{0, -126, 0, 36, 36}, {0, -50, 0, 57, 53}}, cloth("cap", {.color = gauze, .folds = 4}), {"head"},
               {.sides = 14});
        capBand(palette::gold);
        const Point foot = place(6, -128, 0);
        person.wear(
            dressed(box(foot, {178 * unit, 9 * unit, 116 * unit}, 1), plain("board", gauze, palette::gold, 0.9)),
            {"head"});
        const Coat beads{.name = "beads", .draw = [](art::Canvas& canvas, const art::Box& box) {
                             canvas.use(palette::ink);
                             cairo_paint(canvas);
                             constexpr Color kinds[] = {ivory, coral, rgb(0x5DB890)};
                             for (int bead = 0; bead < 9; ++bead) {
                                 canvas.use(kinds[bead % 3]);
                                 cairo_rectangle(canvas, 0, box.height * (bead + 0.08) / 9, box.width, box.height / 11);
                                 cairo_fill(canvas);
                             }
                         }};
        for (const double ahead : {88.0, -78.0})
            for (const double side : {-44.0, -26.0, -9.0, 9.0, 26.0, 44.0})
                string({{ahead, -126, side, 3.2}, {ahead, -56 + std::abs(side) * 0.2, side, 3.2}}, beads, {"head"},
                       {.sides = 4, .closedBottom = true});
    }

    // --- Soldiers
    void dome(double peak = 0)
    {
        if (sitter.isWoman || sitter.age == 0) ownHair();
        cover({{0, -40}, {20, -31}, {60, -28}, {180, -14}}, 9,
              plates("helmet", {.color = metal,
                                .lace = mix(metal, palette::ink, 0.35),
                                .width = 16,
                                .height = 60,
                                .edge = trim,
                                .edgeWidth = 2}),
              14 + peak);
        band(-46, 13, 12, plain("brim", trim, palette::darkGold, 0.8), 6);
    }
    void neckGuard()
    {
        const auto guard = sheet(10, 2, [&](double u, double v) {
            const double degrees = 74 + 212 * u, flare = 10 + 26 * v * v;
            const Point on = skull.at(-24 + 30 * v, degrees, flare);
            return on - Point(0, 58 * v * unit, 0);
        });
        person.wear(
            lined(
                guard,
                plates("neckguard",
                       {.color = metal, .lace = looks.accent, .width = 7, .height = 7, .edge = trim, .edgeWidth = 1.6}),
                plain("neckguard inside", rgb(0x4A3226))),
            {"head"});
    }
    void finial(double y)
    {
        lathed(-4, {{y - 34, 1}, {y - 20, 6}, {y - 12, 3.5}, {y, 9}}, plain("finial", trim, palette::darkGold, 0.6), 8);
    }
    void ironCap()
    {
        dome();
        neckGuard();
        finial(-94);
        tail(hair("tassel", looks.accent), -112);
    }
    void plumeHelmet()
    {
        dome(10);
        neckGuard();
        finial(-102);
        tail(hair("plume", quality == 2 ? looks.cloth : looks.accent), -122);
        ball(60, -58, 0, 7, 9, plain("gem", looks.accent));
    }
    void wingHelmet()
    {
        plumeHelmet();
        const Coat feather = plain("feather", quality == 4 ? palette::gold : silver, palette::ink.faded(0.5), 0.4);
        for (const auto& [up, back, long_] : {std::tuple{-70.0, -58.0, 1.0}, {-36, -64, 0.92}, {-8, -56, 0.8}})
            both({{12, -22, 58, 3, 9},
                  {-12, -22 + up * 0.5 * long_, 78, 3, 13},
                  {back * long_, -28 + up * long_, 92, 1.5, 4}},
                 feather, {.sides = 6, .closedTop = true, .closedBottom = true});
        ball(10, -20, 60, 9, 9, plain("boss", trim));
        ball(10, -20, -60, 9, 9, plain("boss", trim));
    }
    void hornHelmet()
    {
        dome();
        neckGuard();
        both({{4, -62, 50, 14}, {6, -78, 82, 13}, {8, -112, 100, 9}, {14, -156, 92, 1}},
             plain("horn", quality >= 3 ? palette::gold : ivory, palette::ink.faded(0.4), 0.6),
             {.sides = 8, .closedTop = true, .closedBottom = true});
        ball(60, -60, 0, 12, 12, plain("boss", trim, palette::darkGold, 1));
    }
    void beastHelmet()
    {
        ownHair();
        const Color coat = quality >= 3 ? palette::gold : rgb(0xE39A3B);
        Coat pelt = hair("pelt", coat);
        pelt.draw = [fell = pelt.draw](art::Canvas& canvas, const art::Box& box) {
            fell(canvas, box);
            for (int i = 0; i < 9; ++i) {
                const double x = box.width * (i + 0.5) / 9, y = box.height * (i % 2 ? 0.45 : 0.62);
                art::flick(canvas, {x - 3, y - 4}, {x + 3, y + 5}, 2.6, palette::ink, 1);
            }
        };
        cover({{0, -36}, {40, -34}, {62, 0}, {80, 50}, {180, 92}}, 12, pelt, 22);
        both({{4, -86, 40, 8}, {0, -104, 50, 15, 12}, {-4, -118, 54, 6}}, hair("fur ear", coat));
        both({{60, -66, 22, 7, 8}, {62, -58, 22, 7, 8}}, plain("eye", rgb(0xF8E68A), palette::ink, 0.5));
        both({{61, -40, 14, 3, 5}, {62, -22, 14, 1}}, plain("fang", ivory));
    }
    void featherCrown()
    {
        if (sitter.isWoman) loose();
        ownHair();
        band(-52, 12, 8, plain("band", palette::gold, palette::darkGold, 1), 8);
        points(-70, 44, 40, 9, plain("crown", palette::gold, coral, 1.4), 0);
        ball(0, -96, 0, 15, 14, plain("tuft", coral));
        ball(50, -68, 30, 8, 8, plain("tuft", coral));
        ball(50, -68, -30, 8, 8, plain("tuft", coral));
        both({{6, -92, 16, 5}, {-4, -170, 46, 6}, {-28, -222, 84, 6}, {-60, -236, 126, 5}, {-78, -212, 162, 1}},
             plates("pheasant",
                    {.color = rgb(0xD9A05A), .lace = palette::ink, .width = 30, .height = 5, .edge = {0, 0, 0, 0}}),
             {.sides = 6, .closedTop = true, .closedBottom = true});
    }

    // --- Women
    void flower(double ahead, double y, double side, const Color& color)
    {
        ball(ahead, y, side, 10, 9,
             plain(side > 0 ? "flower" : "blossom", color, mix(color, palette::paper, 0.6), 0.8));
    }
    void dangling(double side)
    {
        string({{14, -66, side, 3}, {16, -10, side * 1.06, 2}}, plain("pendant", palette::gold, looks.accent, 1.6),
               {"head"}, {.sides = 4, .closedBottom = true});
    }
    void highBun()
    {
        loose();
        ownHair();
        ball(-12, -112, 0, 28, 36, hair("bun", hairColor));
        points(-78, 26, 26, 7, plain("crown", quality >= 2 ? palette::gold : looks.accent, palette::darkGold, 0.8), -6);
        pin(-100, trim);
        flower(34, -68, 38, mix(looks.accent, palette::paper, 0.3));
        if (quality >= 2) dangling(-58);
    }
    void twinBuns()
    {
        ownHair();
        for (const double side : {1.0, -1.0}) {
            ball(-8, -80, side * 50, 25, 24, hair("bun", hairColor));
            flower(16, -58, side * 48, looks.accent);
            string({{-10, -56, side * 60, 3, 6}, {-16, -6, side * 72, 3, 6}, {-18, 44, side * 74, 1, 4}},
                   plain("ribbon", looks.accent));
        }
    }
    void loops()
    {
        loose();
        ownHair();
        both({{-6, -78, 8, 9},
              {-12, -124, 10, 9},
              {-16, -152, 36, 9},
              {-14, -136, 62, 9},
              {-8, -100, 52, 9},
              {-4, -74, 26, 8}},
             hair("loop", hairColor), {.sides = 7});
        band(-62, 10, 8, plain("band", palette::gold, palette::darkGold, 0.8), 10);
        flower(46, -84, 0, looks.cloth);
        dangling(-60);
    }
    void sideBun()
    {
        loose();
        ownHair();
        ball(-16, -78, -44, 34, 30, hair("bun", hairColor));
        flower(16, -64, -50, looks.accent);
        flower(34, -74, -30, rgb(0xE8939B));
    }
    void braid()
    {
        ownHair();
        const Coat plait = plates("braid", {.color = hairColor,
                                            .lace = mix(hairColor, palette::ink, 0.5),
                                            .width = 9,
                                            .height = 5,
                                            .edge = looks.accent,
                                            .edgeWidth = 2});
        string({{-6, 20, -50, 12}, {24, 80, -60, 14}, {50, 140, -56, 12}, {54, 210, -50, 8}, {54, 236, -50, 3}}, plait,
               {"head", "chest"});
        band(-58, 9, 7, plain("band", looks.accent, palette::gold, 0.8), 4);
        both({{-10, -52, 56, 6, 3}, {-24, -92, 72, 6, 3}, {-30, -126, 80, 1}}, plain("feather", looks.cloth));
    }
    void silverHorns()
    {
        loose();
        ownHair();
        band(-60, 18, 8,
             plates("crown",
                    {.color = silver, .lace = mix(silver, palette::ink, 0.3), .width = 6, .height = 9, .edge = silver}),
             10);
        both({{16, -84, 12, 5, 12}, {14, -100, 44, 4, 14}, {10, -130, 74, 3, 11}, {6, -172, 72, 1, 2}},
             plain("horn", silver, mix(silver, palette::ink, 0.4), 0.5),
             {.sides = 6, .closedTop = true, .closedBottom = true});
        flower(58, -72, 0, looks.accent);
    }
    void phoenixCrown()
    {
        loose();
        ownHair();
        bun(-104, 24, -14);
        points(-70, 62, 42, 9, plain("crown", palette::gold, coral, 1.8), 0);
        band(-62, 10, 8, plain("band", palette::gold, palette::darkGold, 0.8), 8);
        ball(56, -74, 0, 8, 9, plain("gem", coral));
        dangling(-62);
        dangling(62);
    }

    using Hat = void (Hatter::*)();
    static constexpr Hat hats[] = {
        // by Head
        &Hatter::topknot,     &Hatter::headband,     &Hatter::turban,      &Hatter::strawHat,    &Hatter::bald,
        &Hatter::mane,        &Hatter::ponytail,     &Hatter::hood,        &Hatter::furHat,      &Hatter::softCap,
        &Hatter::tallCap,     &Hatter::wingedCap,    &Hatter::ridgedCap,   &Hatter::lotusCrown,  &Hatter::smallCrown,
        &Hatter::beadCrown,   &Hatter::ironCap,      &Hatter::plumeHelmet, &Hatter::wingHelmet,  &Hatter::hornHelmet,
        &Hatter::beastHelmet, &Hatter::featherCrown, &Hatter::highBun,     &Hatter::twinBuns,    &Hatter::loops,
        &Hatter::sideBun,     &Hatter::braid,        &Hatter::veilHat,     &Hatter::silverHorns, &Hatter::phoenixCrown,
    };
    static_assert(std::size(hats) == std::size_t(Head::phoenixCrown) + 1);

    Person& person;
    const art::Sitter& sitter;
    const art::Looks& looks;
    const int quality;
    const Color hairColor, trim, metal, skin;
    const Skull skull;
    const int sides, rows; // of what lies around the head
};

} // namespace

void addHead(Person& person, const art::Sitter& sitter, const art::Color& skin, Detail detail)
{
    Hatter(person, sitter, skin, detail).dress();
}

} // namespace content::model
