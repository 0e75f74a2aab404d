// Faces: their outline, what eyes, brows and mouth say, beards and marks.
#include "content/art/Figure.h"
#include "content/art/Ornaments.h"

namespace content::art {

namespace {

constexpr Color crease = rgb(0x8A4A36), lips = rgb(0xC9403C), blush = rgb(0xEE6A62);

constexpr const char* outlines[] = {
    "|0,-66 38,-56 50,-20 49,14 42,42 24,65 0,75",       // oval
    "|0,-66 38,-56 51,-20 55,18 50,46 30,67 0,74",       // round
    "|0,-66 38,-56 51,-20 52,14 50,48 26,73 0,77",       // square
    "|0,-66 37,-56 48,-20 49,12 40,38 36,56 17,77 0,81", // lean
    "|0,-66 38,-56 50,-20 48,14 39,42 14,70 0,77",       // pointed
};
constexpr const char* womensOutlines[] = {
    "|0,-66 38,-56 49,-20 48,14 39,41 18,62 0,69", "|0,-66 38,-56 50,-20 51,18 43,44 22,62 0,67",
    "|0,-66 38,-56 50,-20 50,14 44,44 20,65 0,70", "|0,-66 37,-56 48,-20 47,12 37,42 16,66 0,72",
    "|0,-66 38,-56 49,-20 47,14 36,41 12,64 0,70",
};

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

void eye(Ink& ink, const Sitter& sitter, const Expression& says, double side)
{
    const bool isWoman = sitter.isWoman;
    ink.warped(
        [side](Spot s) {
            return Spot{side * (23 + s.x), 3 + s.y};
        },
        [&] {
            if (says.open == 0) return ink.line("-12,3 -4,-4 5,-4 14,3", 4.4);
            const double up = says.open * (isWoman ? 1.22 : 1), rise = says.slant;
            const Line lid{{-12, 2.5}, {-5, -up * 0.8}, {5, -up * 0.85 - rise * 0.3}, {13, -rise * 0.8}};
            const Path white(
                {{lid[0], true}, {lid[1]}, {lid[2]}, {lid[3], true}, {{7, up * 0.5}}, {{-3, up * 0.55 + 1}}});
            if (isWoman) ink.line(Line{{-8, -up * 0.7}, {6, -up - 2}, {20, -rise - 4}}, 9, blush.faded(0.4));
            ink.flat(white, rgb(0xFFFAF0));
            ink.inside(white, [&] {
                const double x = -side * 1.5, radius = isWoman ? 7 : sitter.looks.mood == Mood::fierce ? 4.6 : 6;
                ink.flat(oval(x, -0.5, radius),
                         sitter.quality == 4 ? darker(sitter.looks.accent, 0.35) : rgb(0x5A3622));
                ink.flat(oval(x, -1.2, radius * 0.62), palette::ink);
                ink.line(lid, 7, palette::ink.faded(0.2));
                ink.flat(oval(x - side * 2.2, -up * 0.28, 1.8), rgb(0xFFFFFF));
            });
            ink.line(Line{lid[0], lid[1], lid[2], lid[3], {isWoman ? 19.0 : 16.0, -rise - (isWoman ? 2.5 : 0)}},
                     isWoman ? 4.2 : 3.6);
            ink.line(Line{{-6, up * 0.55 + 1.4}, {6, up * 0.55 + 0.6}, {13, -rise * 0.6}}, 1.3, crease);
            ink.line(Line{{-8, -up - 1.5}, {3, -up - 4}, {12, -up - 1 - rise * 0.4}}, 1.1, crease);
        });
}

void brows(Ink& ink, const Sitter& sitter, const Expression& says)
{
    const bool isHeavy = sitter.looks.build >= Build::broad;
    const double width = sitter.isWoman ? 3.4 : isHeavy ? 9.5 : 6.4;
    ink.both([&] {
        if (sitter.age < 2 || sitter.isWoman) return ink.line(says.brow, width, darker(sitter.hair(), 0.3));
        ink.lock(says.brow, width + 2, sitter.hair());
        if (sitter.looks.beard == Beard::flowing) ink.lock("30,-19 46,-12 54,10", 7, sitter.hair());
    });
}

void nose(Ink& ink, const Sitter& sitter)
{
    if (sitter.isWoman) return ink.line("4,18 7,28 2,32", 2, crease);
    const double wide = sitter.looks.build >= Build::broad ? 1.35 : 1;
    ink.warped(
        [wide](Spot s) {
            return Spot{s.x * wide, s.y};
        },
        [&] {
            ink.flat("4,-4! 7,14 12,29 4,36! 9,28 4,14", crease.faded(0.3));
            ink.line("3,2 5,16 9,29 2,34", 2.2, crease);
            ink.line("-6,27 -9,31 -3,33", 2, crease);
        });
}

void mouth(Ink& ink, const Sitter& sitter, const Expression& says)
{
    const bool isWoman = sitter.isWoman;
    ink.at({0,
            isWoman      ? 8.0
            : sitter.age ? 0.0
                         : -2.5,
            0, isWoman ? 0.76 : 1},
           [&] {
               if (says.isMouthOpen) {
                   ink.tile(says.mouth, rgb(0x7A2428));
                   return ink.inside(says.mouth, [&] { ink.even("-16,47 0,48.5 16,47", 8, ivory); });
               }
               if (isWoman)
                   ink.flat("|0,46! 4,44 11,49.5! 6,56 0,57.5", sitter.age == 2 ? mix(lips, crease, 0.6) : lips);
               ink.line(says.mouth, 2.6, rgb(0x5E2422));
               if (!isWoman) ink.line("-5,57 0,58 5,57", 2.6, crease.faded(0.5));
           });
}

void years(Ink& ink, const Sitter& sitter)
{
    const Color thin = crease.faded(0.7);
    if (sitter.age >= 1 && sitter.looks.beard != Beard::none)
        ink.both([&] { ink.line("13,30 20,39 22,50", 1.5, thin); });
    if (sitter.age < 2) return;
    for (const char* furrow : {"-22,-31 0,-34 22,-31", "-16,-38 0,-41 16,-38"})
        ink.line(furrow, 1.5, thin);
    ink.both([&] {
        ink.line("14,13 24,17 35,12", 1.5, thin);
        ink.line("39,4 45,8", 1.5, thin);
        ink.line("41,22 34,32 33,46", 1.5, thin);
    });
}

} // namespace

void complexion(Ink& ink, const Sitter& sitter)
{
    if (sitter.isWoman || sitter.looks.mood == Mood::merry)
        for (const double size : {14, 11, 8})
            ink.both([&] { ink.flat(oval(31, 25, size, size * 0.65), blush.faded(0.1)); });
    if (sitter.looks.beard != Beard::none && sitter.looks.beard != Beard::moustache && sitter.age < 2)
        ink.flat("|0,36 14,37 24,48 40,36 52,4! 62,90! 0,90",
                 sitter.hair().faded(sitter.looks.beard == Beard::stubble ? 0.3 : 0.08));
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
        return ink.shape("|0,15! 24,21 51,14! 46,46 22,72 0,82!", sitter.looks.accent,
                         [&] { ink.both([&] { ink.line("4,30 22,42 42,38", 2, darker(sitter.looks.accent, 0.5)); }); });
    case Mark::earring: return ink.cord("-55,25 -63,36 -56,46 -48,37 -53,27", 3.6, brass);
    default:
        if (!sitter.isWoman || sitter.quality < 2) return;
        ink.even("-52,24 -52,42", 1.6, brass);
        ink.gem(-52, 44, 4.6, sitter.looks.accent);
    }
}

} // namespace

void face(Ink& ink, const Sitter& sitter)
{
    ink.shape("44,-4 53,-6 54,10 46,24", sitter.skin());
    ink.shape("-44,-2 -55,-8 -61,2 -57,18 -46,27", sitter.skin(), [&] { ink.line("-51,0 -56,3 -51,17", 1.8, crease); });
    const double jaw = sitter.age == 0 && !sitter.isWoman ? 0.9 : 1; // it fills out with the years
    ink.warped(
        [jaw](Spot s) {
            return s.y < 14 ? s : Spot{s.x * (1 - (1 - jaw) * (s.y - 14) / 36), 14 + (s.y - 14) * jaw};
        },
        [&] {
            ink.skin((sitter.isWoman ? womensOutlines : outlines)[int(sitter.looks.face)], sitter.skin(),
                     [&] { complexion(ink, sitter); });
        });
    features(ink, sitter);
}

void features(Ink& ink, const Sitter& sitter)
{
    const Expression& says = expressions[int(sitter.looks.mood)];
    years(ink, sitter);
    for (const double side : {-1, 1})
        eye(ink, sitter, says, side);
    brows(ink, sitter, says);
    nose(ink, sitter);
    const bool isShouting = sitter.looks.mood == Mood::fierce; // which suits only a beard
    mouth(ink, sitter, isShouting && sitter.looks.beard == Beard::none ? expressions[int(Mood::keen)] : says);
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
