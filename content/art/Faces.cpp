// Faces: what eyes, brows and mouth say, noses, beards and marks.
#include "content/art/Figure.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"

#include <numbers>

namespace content::art {

namespace {

constexpr Color crease = rgb(0x8A4A36), lips = rgb(0xC9403C), blush = rgb(0xEE6A62);

struct Expression
{
    double open, slant; // of an eye: how far, and how much its outer corner is raised
    const char *brow, *mouth;
    bool isMouthOpen = false;
};
constexpr Expression expressions[] = {
    {5.6, 2, "9,-15 22,-19 40,-16", "-12,48 -4,50.5 4,50.5 12,47.5"},           // calm
    {5.4, 5, "7,-10 22,-17 42,-24", "-11,51 -3,49.5 4,49.5 11,50.5"},           // keen
    {7, 7, "5,-5 20,-16 44,-29", "-15,55! -8,47 8,47 15,55! 0,57", true},       // fierce
    {0, 0, "9,-18 23,-23 39,-15", "-16,45! 0,47 16,45! 9,57 0,60 -9,57", true}, // merry
    {4, 5, "9,-14 24,-21 40,-19", "-11,50 -2,51 7,49 14,44"},                   // sly
    {8.2, 2, "8,-16 22,-22 40,-20", "-13,47 -5,51.5 5,51.5 13,46.5"},           // bright
    {4, -1.5, "8,-18 22,-17 40,-9", "-11,52 -3,50 4,50 11,52"},                 // weary
};

// Where the eyes go, by mood: most meet the viewer's.
constexpr Spot glances[] = {{-1.2, 0}, {-2, 0}, {0.8, 0.3}, {0, 0}, {-3.4, 0.4}, {0.8, -0.8}, {0.6, 1.2}};

void eye(Ink& ink, const Sitter& sitter, const Expression& says, double side)
{
    const bool isWoman = sitter.isWoman;
    ink.warped(
        [side](Spot s) { return Spot{side * (23 + s.x), 3 + s.y}; },
        [&] {
            if (says.open == 0) {
                ink.line("-12,3 -4,-4 5,-4 14,3", 4.4);
                return ink.line("-8,-7 1,-10 11,-6", 1.3, crease);
            }
            const double up = isWoman ? std::max(says.open * 1.22, 6.2) : says.open, rise = says.slant;
            const Line lid{{-12, 3}, {-5, -up * 0.8}, {5, -up * 0.9 - rise * 0.3}, {14, -rise * 0.8}};
            const Path white(
                {{lid[0], true}, {lid[1]}, {lid[2]}, {lid[3], true}, {{8, up * 0.45}}, {{-3, up * 0.55 + 1}}});
            if (isWoman) ink.line(Line{{-8, -up * 0.7}, {6, -up - 2}, {20, -rise - 4}}, 9, blush.faded(0.4));
            ink.flat(white, rgb(0xFFFAF0));
            ink.inside(white, [&] {
                const Spot glance = glances[int(sitter.looks.mood)];
                const double x = side * glance.x, y = glance.y - 0.6, radius = isWoman ? 7 : says.open > 6.5 ? 5 : 6;
                const Color iris = sitter.quality == 4 ? darker(sitter.looks.accent, 0.35) : rgb(0x5A3622);
                ink.flat(oval(x, y, radius), darker(iris, 0.5));
                ink.flat(oval(x, y + 0.8, radius * 0.78), lighter(iris, 0.12));
                ink.flat(oval(x, y - 0.3, radius * 0.5), palette::ink);
                ink.line(lid, 7, palette::ink.faded(0.3));
                ink.flat(oval(x - side * 2.2, y - up * 0.25, isWoman ? 2 : 1.6), rgb(0xFFFFFF));
            });
            ink.line(Line{lid[0], lid[1], lid[2], lid[3], {isWoman ? 20.0 : 17.0, -rise - (isWoman ? 3 : 0.5)}},
                     isWoman ? 4.4 : 4);
            ink.line(Line{{-6, up * 0.55 + 1.4}, {6, up * 0.5 + 0.6}, {14, -rise * 0.6}}, 1.4, crease);
            ink.line(Line{{-9, -up - 1}, {3, -up - 4.4}, {15, -up + 1 - rise * 0.5}}, 1.3, crease);
        });
}

struct Brow
{
    double inner, middle, outer, width; // how much each part is lowered
};
constexpr Brow browsOf[] = {{1, 1, 1, 6},  {2, -4, 3, 5.4}, {0, -1, 0, 4},
                            {1, 0, 2, 10}, {2, -1, -6, 8},  {-4, -1, 6, 7}};

void brows(Ink& ink, const Sitter& sitter, const Expression& says)
{
    const Brow& kind = browsOf[int(sitter.looks.brows)];
    Path way = says.brow;
    const double much = sitter.isWoman ? 0.4 : 1;
    way.points[0].spot.y += kind.inner * much;
    way.points[1].spot.y += kind.middle * much;
    way.points[2].spot.y += kind.outer * much;
    ink.both([&] {
        if (sitter.isWoman) return ink.line(way, 2.2 + kind.width * 0.2, darker(sitter.hair(), 0.3));
        const double width = kind.width + (sitter.age == 2 ? 2 : 0);
        ink.lock(way, width, sitter.hair());
        if (sitter.looks.brows == Brows::bushy)
            for (std::size_t i = 0; i < 3; ++i) {
                const Spot at = way.points[i].spot;
                ink.line(Line{{at.x - 2, at.y + 3}, {at.x + 2, at.y - 2}, {at.x + 6, at.y - 8}}, 3, sitter.hair());
            }
        if (sitter.age == 2 && sitter.looks.beard == Beard::flowing) ink.lock("30,-19 46,-12 54,10", 7, sitter.hair());
    });
}

// Its ridge is seen against the far cheek. Lean: how far what stands out is moved aside.
void nose(Ink& ink, const Sitter& sitter, double lean)
{
    const FaceForm form(sitter);
    const bool isWoman = sitter.isWoman;
    const double end = form.noseEnds(), tip = end - 7,
                 wide = sitter.looks.nose == Nose::fleshy ? 1.35
                        : isWoman                         ? 0.75
                                                          : 1;
    const auto ridge = [&](double y) { return Spot{1 + form.noseAt(y) * lean, y}; };
    Line bridge;
    for (double y = isWoman ? 16 : -4; y <= tip; y += 4)
        bridge.push_back(ridge(y));
    ink.line(bridge, isWoman ? 1.2 : 2, crease.faded(isWoman ? 0.45 : 0.9));
    const Spot point = ridge(tip);
    ink.line(Line{{point.x - 0.4, tip - 3}, {point.x + 0.6, tip + 1}, {point.x * 0.75, end - 1}, {1, end}},
             isWoman ? 1.7 : 2.8, crease.faded(isWoman ? 0.8 : 1));
    ink.flat(oval(-4.5 * wide, end - 1.5, 2.6 * wide, 1.4), rgb(0x5E2422, isWoman ? 0.5 : 0.75));
    if (!isWoman) ink.line(Line{{-9 * wide, end - 10}, {-13 * wide, end - 4}, {-8 * wide, end}}, 2, crease);
}

void mouth(Ink& ink, const Sitter& sitter, const Expression& says)
{
    const bool isWoman = sitter.isWoman;
    const double smile = isWoman && sitter.looks.mood != Mood::weary && sitter.looks.mood != Mood::fierce ? 2.6 : 0;
    const auto placed = [=](Spot s) {
        const double y = s.y - smile * s.x * s.x / 121;
        return isWoman ? Spot{s.x * 0.8, 8 + y * 0.76} : Spot{s.x, y - (sitter.age ? 0 : 2.5)};
    };
    ink.warped(placed, [&] {
        if (says.isMouthOpen) {
            ink.tile(says.mouth, rgb(0x7A2428));
            return ink.inside(says.mouth, [&] { ink.even("-16,47 0,48.5 16,47", 8, ivory); });
        }
        const Color color = sitter.age == 2 ? mix(lips, crease, 0.6) : lips;
        ink.flat("|0,46! 4,44 12,49.5! 6,56 0,57.5", color.faded(isWoman ? 1 : 0.28));
        if (isWoman) ink.line("-5,53 -1,54 4,53", 2, rgb(0xFFFFFF, 0.5));
        ink.line(says.mouth, 2.8, rgb(0x5E2422));
    });
}

void years(Ink& ink, const Sitter& sitter)
{
    if (sitter.age < (sitter.isWoman ? 2 : 1)) return;
    const Color thin = crease.faded(sitter.isWoman ? 0.35 : 0.6);
    ink.both([&] { ink.line("14,31 21,38 24,49", 1.6, thin); });
    if (sitter.age < 2) return;
    for (const char* furrow : {"-24,-31 0,-34 24,-31", "-17,-38 0,-41 17,-38"})
        ink.line(furrow, 1.5, thin);
    ink.both([&] {
        ink.line("12,14 23,18 34,13", 1.6, thin);
        ink.line("39,5 45,9", 1.4, thin);
        ink.line("39,1 46,1", 1.4, thin);
        ink.line("17,54 18,60 15,65", 1.6, thin);
    });
}

// What grows under the skin. It fades out towards the cheeks.
void shadowOfBeard(Ink& ink, const Color& hair)
{
    constexpr int columns = 25;
    Line spots;
    std::vector<Color> tones;
    for (double y = -24; y <= 92; y += 4)
        for (int column = 0; column < columns; ++column) {
            const double x = 5.0 * column - 60, beside = std::max(std::abs(x) - 20, 0.0) / 28;
            const double edge = 38 + 8 * smooth(12, 24, std::abs(x)) - 36 * std::pow(beside, 1.7);
            spots.push_back({x, y});
            tones.push_back(hair.faded(smooth(edge - 9, edge + 15, y)));
        }
    ink.net(columns, std::move(spots), tones);
}

} // namespace

void complexion(Ink& ink, const Sitter& sitter)
{
    if (sitter.isWoman || sitter.looks.mood == Mood::merry)
        for (const double size : {14, 11, 8})
            ink.both([&] { ink.flat(oval(31, 25, size, size * 0.65), blush.faded(0.1)); });
    if (sitter.looks.beard != Beard::none && sitter.looks.beard != Beard::moustache && sitter.age < 2)
        shadowOfBeard(ink, sitter.hair().faded(sitter.looks.beard == Beard::stubble ? 0.34 : 0.1));
    switch (sitter.looks.mark) {
    case Mark::warPaint:
        return ink.both([&] {
            for (const char* stripe : {"18,19 34,19 52,12", "22,30 36,30 52,24"})
                ink.line(stripe, 6.5, sitter.looks.accent);
        });
    case Mark::freckles:
        return ink.both([&] {
            for (const auto& [x, y] : {Spot{20, 21}, {27, 25}, {34, 20}, {22, 28}})
                ink.flat(oval(x, y, 1.3), crease);
        });
    case Mark::blossom:
        return ink.flat(sitter.isWoman ? "|0,-37! 2.5,-29! 8,-31! 0,-19!" : "|0,-34! 3.4,-26 0,-20!", lips);
    default: return;
    }
}

namespace {

void marks(Ink& ink, const Sitter& sitter)
{
    switch (sitter.looks.mark) {
    case Mark::scar:
        ink.line("-34,-30 -29,0 -20,34", 4, rgb(0xA8483C));
        for (const char* stitch : {"-32,19 -19,15", "-29,27 -17,23"})
            ink.line(stitch, 1.8, rgb(0x7A2E28));
        return;
    case Mark::eyePatch:
        ink.even("-54,10 -20,-6 42,-42", 4.5, palette::ink);
        return ink.shape("-38,-6 -22,-11 -8,-7 -11,11 -24,17 -35,11", dye::black);
    case Mark::halfMask:
        return ink.shape("|0,15! 24,21 45,17! 43,46 22,70 0,80!", sitter.looks.accent,
                         [&] { ink.both([&] { ink.line("4,30 22,42 42,38", 2, darker(sitter.looks.accent, 0.5)); }); });
    case Mark::earring: return ink.cord("-55,25 -63,36 -56,46 -48,37 -53,27", 3.6, brass);
    default:
        if (!sitter.isWoman || sitter.quality < 2) return;
        ink.even("-52,24 -52,42", 1.6, brass);
        ink.gem(-52, 44, 4.6, sitter.looks.accent);
    }
}

} // namespace

void face(Ink& ink, const Sitter& sitter, const Bearing& bearing)
{
    const FaceForm form(sitter);
    const Spot ear = form.ear(bearing);
    const double wide = 1 + bearing.turned / 50; // it turns towards the viewer
    ink.warped([=](Spot s) { return Spot{ear.x + 3 + (s.x + 47) * wide, ear.y + s.y}; },
               [&] {
                   ink.skin("-44,-4 -53,-9 -60,0 -57,16 -50,27 -44,26", sitter.skin(), [&] {
                       ink.line("-47,-3 -54,-4 -56,4 -53,15 -49,20", 1.8, crease);
                       ink.line("-47,4 -50,8 -47,14", 2.6, crease.faded(0.7));
                   });
               });
    const Path outline = form.outline(bearing);
    for (const double drop : {9, 15, 21}) // the chin's, on neck and collar
        ink.at({drop * 0.5, drop}, [&] { ink.shadow(outline, 0.11); });
    ink.skin(outline, sitter.skin(), [&] {
        form.paint(ink, sitter.skin(), bearing);
        ink.warped(form.features(bearing), [&] { complexion(ink, sitter); });
    });
    ink.warped(form.features(bearing), [&] {
        nose(ink, sitter, std::tan(bearing.turned * std::numbers::pi / 180));
        features(ink, sitter);
    });
}

void features(Ink& ink, const Sitter& sitter)
{
    const Expression& says = expressions[int(sitter.looks.mood)];
    years(ink, sitter);
    for (const double side : {-1, 1})
        eye(ink, sitter, says, side);
    brows(ink, sitter, says);
    Mood said = sitter.looks.mood;
    if (said == Mood::fierce && sitter.looks.beard == Beard::none) said = Mood::keen; // only a beard suits shouting
    if (said == Mood::sly && sitter.isWoman) said = Mood::calm;                       // and only men a smirk
    mouth(ink, sitter, expressions[int(said)]);
    marks(ink, sitter);
}

void beard(Ink& ink, const Sitter& sitter)
{
    const Color hair = sitter.hair(), strand = sitter.age == 2 ? darker(hair, 0.35) : lighter(hair, 0.25);
    const auto moustache = [&](const Path& side, double width) { ink.both([&] { ink.lock(side, width, hair); }); };
    const auto combed = [&](double length) {
        return [&, length] {
            for (const double x : {-34, -20, -7, 7, 20, 34})
                ink.line(Line{{x * 1.1, 70 - std::abs(x) * 0.5}, {x, length * 0.62}, {x * 0.35, length - std::abs(x)}},
                         1.8, strand);
        };
    };
    switch (sitter.looks.beard) {
    case Beard::moustache: return moustache("2,40 13,41 22,45 31,42", 7);
    case Beard::goatee:
        ink.lock("0,61 1,80 -2,108", 20, hair, combed(110));
        return moustache("2,40 12,41 20,47 24,57", 6);
    case Beard::strands:
        ink.both([&] { ink.lock("43,36 40,70 30,118", 10, hair); });
        ink.lock("0,60 2,90 -2,122 3,156", 25, hair, combed(160));
        return moustache("2,40 14,42 22,54 22,88", 7.5);
    case Beard::full:
        ink.shape("|0,60 14,58 24,44 40,30 49,2! 56,34 48,76 25,102 0,112!", hair, combed(112));
        return moustache("1,40 14,41 25,48 30,62", 11);
    case Beard::bristles:
        ink.shape("|0,62 15,60 25,44 41,30 49,2! 68,16! 58,28! 76,42! 58,50! 68,72! 47,71! 48,96! 29,87! 21,110! "
                  "10,96! 0,116!",
                  hair, combed(100));
        return moustache("1,40 14,40 27,42 42,32", 11);
    case Beard::flowing:
        ink.shape("|0,60 14,58 25,45 41,32 48,12! 52,52 46,104 36,150! 30,140! 16,184 0,216!", hair, combed(210));
        return moustache("1,40 15,42 27,56 31,96", 12);
    default: return;
    }
}

} // namespace content::art
