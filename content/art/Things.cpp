#include "content/art/Things.h"

#include "content/art/Looks.h"
#include "content/art/Ornaments.h"

namespace content::art::things {

namespace {

constexpr Color porcelain = rgb(0xE8EEE8), clay = rgb(0x9A6642), parchment = rgb(0xF0DFB4), gleam = rgb(0xFFFFFF, 0.7);

void twinkle(Ink& ink, int grade)
{
    constexpr Ink::Place places[] = {{62, -62, 0, 0.6}, {-66, -34, 0, 0.42}, {70, 20, 0, 0.36}};
    for (int i = 0; i < std::min(grade - 2, 3); ++i)
        sparkle(ink, places[i]);
}

void ball(Ink& ink, double x, double y, double radius, int grade)
{
    ink.metal(oval(x, y, radius), accentOf(grade), [&] {
        if (grade >= 2) cloudCurl(ink, {x + 2, y + 4, -20, radius / 34}, grade == 3 ? ivory : brass);
        ink.flat(oval(x - radius * 0.38, y - radius * 0.42, radius * 0.2, radius * 0.15), gleam);
    });
}

void pillBottle(Ink& ink, int grade)
{
    ink.shape(ragged(oval(0, -66, 17, 13), 9), coral);
    ink.metal("|0,-58! 17,-58! 12,-42 36,-24 42,4 26,54! 28,62! 0,64", grade ? porcelain : clay, [&] {
        if (!grade) return ink.flat("-50,-70! 50,-70! 50,-14! 26,-4 12,-14 -4,2 -22,-12 -50,-6!", darker(clay, 0.35));
        ink.even("-44,-22 0,-16 44,-22", 7, accentOf(grade));
        ink.even("-34,46 0,52 34,46", 7, accentOf(grade));
        cloudCurl(ink, {-4, 14, 0, 1.1}, accentOf(grade));
    });
}

void coin(Ink& ink, double x, double y)
{
    ink.at({x, y}, [&] {
        ink.metal(oval(0, 0, 30, 27), rgb(0xCF9448), [&] { ink.tile(oval(0, 0, 23, 20), rgb(0xB97E3A)); });
        ink.tile("|=0,-7 8,-7 8,7 0,7", palette::deepLacquer);
    });
}

void ingot(Ink& ink, double x, double y, double scale)
{
    ink.at({x, y, 0, scale}, [&] {
        ink.shape("|0,-22 36,-20 62,-32! 44,0 0,8", darker(brass, 0.25));
        ink.metal(oval(0, -16, 30, 26), lighter(brass, 0.15), [&] { ink.line("-18,-22 -10,-32 2,-34", 5, gleam); });
        ink.metal("|0,4 38,-6 62,-32! 52,6 34,30 0,34", brass);
    });
}

} // namespace

Color accentOf(int grade)
{
    constexpr Color all[] = {rgb(0x5C9E5E), rgb(0x4086C8), rgb(0x9460C0), rgb(0xEBB236), rgb(0xD8432F), rgb(0x7FE0DC)};
    return all[grade];
}

// --- To drink and to swallow

void wineJar(Ink& ink, int grade)
{
    const Color glazes[] = {clay, porcelain, rgb(0x5A3C78), brass};
    if (grade >= 2) ink.both([&] { ink.cord("40,-38 72,-40 76,-8 58,10", 9, fittingOf(grade)); });
    ink.metal("|0,-56! 28,-56! 30,-40 62,-14 62,34 38,76! 0,80", glazes[grade], [&] {
        if (grade)
            ink.both([&] { cloudCurl(ink, {44, -8, 30, 0.7}, grade == 1 ? dye::blue : grade == 2 ? brass : hide); });
        ink.line("-44,-10 -52,14 -46,40", 7, gleam);
    });
    ink.shape("=0,-14 34,20 0,54 -34,20", coral, [&] { ink.write("酒", 0, 20, 34, palette::ink); });
    ink.shape("|0,-80 26,-74 32,-56! 46,-34! 20,-40! 0,-30!", grade == 3 ? coral : accentOf(grade));
    ink.cord("-32,-56 0,-51 32,-56", 6, grade ? brass : dye::hemp);
    twinkle(ink, grade);
}

void fireWine(Ink& ink, int grade)
{
    const Color shells[] = {rgb(0xD09A4A), rgb(0x3F74AE), rgb(0x6E4698), brass};
    flame(ink, {18, -58, 12, 0.42 + grade * 0.08}, dye::orange);
    ink.at({0, 0, 14}, [&] {
        ink.metal("|0,-62! 13,-62! 12,-52 32,-30 20,-2! 52,30 42,72 0,84", shells[grade],
                  [&] { ink.line("-34,20 -40,40 -32,60", 7, gleam); });
        ink.write("烈", 0, 42, 48, grade % 3 ? ivory : palette::ink);
        ink.ribbon("-16,-2 -46,-6 -62,20 -76,24", 14, coral);
        ink.cord("-22,-3 0,1 22,-3", 10, coral);
    });
    twinkle(ink, grade);
}

void pill(Ink& ink, int grade)
{
    if (grade >= 4) ink.glow(0, -8, 84, lighter(accentOf(grade), 0.5).faded(0.8));
    if (grade < 3) {
        ink.at({-22, 0}, [&] { pillBottle(ink, grade); });
        return ball(ink, 34, 40, 26 + grade * 3, grade);
    }
    ball(ink, 0, -8, 32 + grade * 3, grade);
    for (const double turn : {-72, 72, -38, 38, 0})
        ink.at({0, 62, turn}, [&] {
            ink.metal(turn ? "|0,-66! 17,-36 0,0!" : "|0,-42! 19,-22 0,0!", grade == 3   ? jadeGreen
                                                                            : grade == 4 ? brass
                                                                                         : ivory);
        });
    twinkle(ink, grade);
}

void greatPill(Ink& ink, int grade)
{
    const Color box = grade < 2 ? wood : grade < 4 ? rgb(0x8A2C2C) : dye::black, edge = fittingOf(grade);
    if (grade >= 4) ink.glow(0, -8, 92, lighter(accentOf(grade), 0.5).faded(0.8));
    ink.shape("=-48,0 -56,-72 56,-72 48,0", box);
    ink.tile("=-40,-6 -46,-63 46,-63 40,-6", grade == 3 ? coral : dye::yellow);
    ink.shape("=-48,-2 48,-2 68,30 -68,30", darker(box, 0.3));
    ball(ink, 0, -4, 34 + grade, grade);
    ink.shape("=-68,28 68,28 64,70 -64,70", box, [&] {
        ink.both([&] {
            if (grade) cloudCurl(ink, {40, 52, 0, 0.6}, edge);
        });
    });
    ink.metal("|0,26! 13,26! 13,46 0,56!", edge);
    twinkle(ink, grade);
}

void powder(Ink& ink, int grade)
{
    ink.shape("=-76,6 -6,-44 78,-4 10,56", parchment, [&] { ink.line("-40,-20 44,26", 2, hide); });
    ink.shape("-40,12! -18,-12 0,-36 18,-12 42,10! 2,26", lighter(accentOf(grade - 1), 0.3));
    for (const char* leaf : {"6,-30 22,-54 48,-64", "2,-30 -8,-52 -26,-62"})
        ink.lock(leaf, 18, dye::green);
}

void twoFishPill(Ink& ink, int grade)
{
    ink.both([&] { ink.ribbon("0,66 48,58 74,20 62,-30 76,-60", 16, accentOf(grade)); });
    ink.metal(oval(0, 0, 52), ivory, [&] {
        ink.flat("0,-54! 40,-42 56,0 40,42 0,54! -24,28 0,0 24,-28", dye::black);
        ink.flat(oval(0, -26, 7), dye::black);
        ink.flat(oval(0, 26, 7), ivory);
    });
}

// --- Papers and tokens

void tally(Ink& ink, int grade, std::string_view word)
{
    ink.at({0, 0, 16}, [&] {
        tassel(ink, {0, 50, -50, 0.8}, coral);
        ink.metal("|0,-86! 20,-68 46,-62! 40,-40 36,46! 0,68!", grade >= 2 ? brass : bronze);
        ink.shape("|=0,-52 28,-46 25,38 0,54", darker(accentOf(grade), 0.15),
                  [&] { ink.write(word, 0, -2, 46, ivory); });
        ink.gem(0, -66, 6, coral);
    });
}

void charm(Ink& ink, int grade, std::string_view word)
{
    if (grade >= 3) ink.glow(0, 0, 90, lighter(accentOf(grade), 0.5).faded(0.7));
    ink.at({0, 0, 12}, [&] {
        ink.shape("-36,-82! 36,-82! 40,-10 34,50 44,84! -28,84! -38,46 -32,-14", lighter(accentOf(grade), 0.1), [&] {
            ink.tile("-27,-72! 27,-72! 31,-10 25,50 32,74! -22,74! -29,46 -23,-14", parchment);
            ink.line("-16,-62 0,-52! 16,-62", 5, coral);
            ink.write(word, 2, -18, 48, darker(accentOf(grade), 0.5));
            ink.line("-14,18 16,20! -12,34! 16,38! -6,52 6,68", 5, coral);
        });
    });
    twinkle(ink, grade);
}

void card(Ink& ink, int grade, std::string_view word)
{
    ink.at({0, 0, -14}, [&] {
        tassel(ink, {62, 30, 14, 0.75}, coral);
        ink.metal("|=0,-50 66,-50 78,-38 78,38 66,50 0,50", grade == 2 ? steel : brass);
        ink.shape("|=0,-41 62,-41 69,-34 69,34 62,41 0,41", darker(accentOf(grade), 0.25), [&] {
            ink.both([&] { cloudCurl(ink, {48, 20, 0, 0.6}, brass); });
            ink.write(word, 0, 0, 62, ivory);
        });
    });
    twinkle(ink, grade);
}

void letter(Ink& ink, int grade, std::string_view word)
{
    ink.at({14, -6, 16}, [&] {
        ink.shape("|=0,-74 44,-74 44,60 0,60", ivory, [&] {
            for (const double x : {32, 18, 4})
                ink.line(Line{{x, -64}, {x, 30}}, 3, iron);
        });
    });
    ink.at({-8, 8, -10}, [&] {
        ink.shape("|=0,-68 46,-68 46,68 0,68", accentOf(grade));
        ink.shape("|=0,-52 25,-52 25,40 0,40", parchment, [&] { ink.write(word, 0, -8, 42, palette::ink); });
        ink.tile("=14,30 38,30 38,56 14,56", palette::vermilion);
    });
}

void medal(Ink& ink, int grade, std::string_view word)
{
    ink.cord("0,-56 -13,-78 0,-92 13,-78 0,-56", 6, coral);
    ink.both([&] { tassel(ink, {44, 22, -18, 0.7}, coral); });
    ink.metal("|0,-66! 22,-66 34,-48! 56,-42 58,-18! 68,0 54,20! 50,44 26,46! 16,58 0,66!", brass);
    ink.shape(oval(0, -2, 43), darker(accentOf(grade), 0.2), [&] { ink.write(word, 0, -2, 56, ivory); });
    ink.gem(0, -55, 6, jadeGreen);
}

void book(Ink& ink, int grade, std::string_view word)
{
    ink.at({0, 0, -10}, [&] {
        ink.shape("=-44,-62 62,-62 62,78 -44,78 -54,68", ivory);
        ink.shape(grade == 3 ? "=-54,-72 52,-72 52,10 36,20 40,38 18,42 10,68 -54,68" : "=-54,-72 52,-72 52,68 -54,68",
                  darker(accentOf(grade), 0.3), [&] {
                      ink.even("-40,-72 -40,68", 2.5, ivory);
                      for (const double y : {-50, -18, 14, 46})
                          ink.even(Line{{-54, y}, {-40, y}}, 2.5, ivory);
                  });
        ink.shape("=-16,-60 28,-60 28,22 -16,22", parchment, [&] { ink.write(word, 6, -19, 36, palette::ink); });
    });
}

void hangingScroll(Ink& ink, int grade, std::string_view word)
{
    ink.at({0, 0, -12}, [&] {
        ink.shape("|=0,-46 62,-46 62,46 0,46", accentOf(grade));
        ink.shape("|=0,-35 62,-35 62,35 0,35", parchment, [&] { ink.write(word, 0, 0, 58, palette::ink); });
        ink.both([&] {
            ink.cord("62,-64 62,64", 10, hide);
            ink.cord("62,-50 62,50", 24, accentOf(grade));
        });
    });
}

void blueprint(Ink& ink, int grade)
{
    ink.shape("-88,-78! 88,-78! 84,0 88,78! -88,78! -84,0", parchment, [&] {
        for (double at = -66; at < 80; at += 22) {
            ink.even(Line{{at, -80}, {at, 80}}, 1, hide.faded(0.3));
            ink.even(Line{{-90, at}, {90, at}}, 1, hide.faded(0.3));
        }
        ink.tile("=52,40 76,40 76,64 52,64", palette::vermilion);
    });
    for (const char* roller : {"-96,-82 96,-82", "-96,82 96,82"})
        ink.cord(roller, 14, accentOf(grade));
}

// --- Of games and of the spirits

void soul(Ink& ink, int grade)
{
    ink.glow(0, -24, grade ? 76 : 58, rgb(0x8FE4F0, 0.7));
    flame(ink, {0, 22, 0, 1.2}, rgb(0x4FA8D0));
    if (!grade) return;
    ink.both([&] { ink.metal("=18,44 36,40 48,82 36,82", bronze); });
    ink.metal("|0,18 56,10! 46,42 0,58", bronze, [&] { beastFace(ink, {0, 38, 0, 0.5}, brass); });
}

void lots(Ink& ink, int)
{
    for (const double turn : {-22, 20, -10, 9, 0})
        ink.at({0, turn ? 40.0 : 24.0, turn}, [&] {
            ink.shape("|=0,-118 7,-110 7,0 0,0", rgb(0xE6C888),
                      [&] { ink.flat("|=0,-120 9,-120 9,-94 0,-94", coral); });
        });
    ink.shape("|0,-10 38,-18! 36,78! 0,86", rgb(0x8A2C2C), [&] {
        ink.even("-40,-8 0,0 40,-8", 6, brass);
        ink.write("签", 0, 40, 48, brass);
    });
}

void counters(Ink& ink, int grade)
{
    for (const double turn : {14, 56, 28, 42})
        ink.at({0, 0, turn}, [&] {
            ink.shape("|0,-86 10,-80! 10,80! 0,86", rgb(0xD8C080),
                      [&] { ink.even("0,-76 0,-54", 8, accentOf(grade)); });
        });
    ink.ribbon("0,0 34,14 40,44 64,56", 15, accentOf(grade));
    ink.cord("-16,-12 16,12", 18, accentOf(grade));
}

void dice(Ink& ink, int)
{
    for (const Ink::Place& place : {Ink::Place{30, -24, 14, 0.85}, {-22, 22, -8}})
        ink.at(place, [&] {
            ink.shape("=-42,-22 0,0 0,50 -42,26", ivory, [&] { ink.flat(oval(-21, 14, 10, 12), coral); });
            ink.shape("=42,-22 0,0 0,50 42,26", darker(ivory, 0.15), [&] {
                for (const auto& [x, y] : {Spot{11, 30}, {21, 14}, {31, -2}})
                    ink.flat(oval(x, y, 4.5), palette::ink);
            });
            ink.shape("=0,-44 42,-22 0,0 -42,-22", ivory,
                      [&] { ink.both([&] { ink.flat(oval(15, -22, 7, 4.5), palette::ink); }); });
        });
}

// --- Wares and materials

void sack(Ink& ink, int grade)
{
    const Color content = grade ? rgb(0xF0C860) : rgb(0xFAFAF4);
    ink.shape("|0,-30! 46,-30! 66,20 62,66! 0,76", dye::hemp,
              [&] { ink.both([&] { ink.line("40,-10 50,24 46,52", 2.4, hide); }); });
    ink.shape("|0,-74 22,-58 48,-32! 0,-22", content, [&] {
        for (const auto& [x, y] : {Spot{-16, -46}, {4, -58}, {14, -42}, {-2, -38}, {-28, -36}})
            ink.line(Line{{x, y}, {x + 7, y + 3}}, 3, darker(content, 0.35));
    });
    ink.cord("-54,-34 -28,-22 0,-19 28,-22 54,-34", 17, lighter(dye::hemp, 0.2));
    ink.shape("=0,-2 32,30 0,62 -32,30", grade ? coral : dye::blue,
              [&] { ink.write(grade ? "粮" : "盐", 0, 30, 32, ivory); });
}

void teaBasket(Ink& ink, int)
{
    for (const double turn : {-62, 62, -38, 38, -14, 14})
        ink.at({turn * 0.3, 4, turn}, [&] {
            ink.shape("|0,-72! 17,-40 0,0!", lighter(dye::green, 0.3 - std::abs(turn) / 250),
                      [&] { ink.line("0,-64 0,0", 2); });
        });
    ink.shape("|0,0 60,-6! 52,44 38,66! 0,72", rgb(0xD0A860),
              [&] { plateRows(ink, {-64, 10, 128, 64}, 14, rgb(0xD0A860), wood); });
    ink.cord("-62,-6 0,2 62,-6", 11, wood);
}

void herbs(Ink& ink, int)
{
    for (const char* root : {"2,30 -22,54 -52,60 -66,80", "4,30 14,60 6,88", "0,6 -30,16 -50,8", "8,16 36,36 44,62"})
        ink.lock(root, 17, rgb(0xE6C898));
    ink.shape(limb({8, -14}, {2, 30}, 17, 15), rgb(0xE6C898), [&] { ink.line("-8,4 20,8", 2, hide); });
    for (const double turn : {-70, 80, -30, 44})
        ink.at({10, -28, turn}, [&] { ink.shape("|0,-56! 13,-32 0,0!", dye::green); });
    for (const auto& [x, y] : {Spot{8, -66}, {22, -68}, {15, -78}})
        ink.gem(x, y, 8, coral);
}

void vase(Ink& ink, int)
{
    constexpr Color celadon = rgb(0x9CC8B4);
    ink.metal("|0,-82! 26,-82! 14,-62 16,-38 50,-6 54,28 32,68! 36,80! 0,82", celadon, [&] {
        ink.even("-52,-8 0,0 52,-8", 3, darker(celadon, 0.3));
        blossom(ink, {2, 32, 0, 0.8}, porcelain);
        ink.line("-34,-2 -42,22 -34,48", 7, gleam);
    });
    ink.flat(oval(0, -81, 21, 4), darker(celadon, 0.5));
}

void paperReam(Ink& ink, int)
{
    for (const double y : {36, 22, 8, -6})
        ink.at({y / 8, y}, [&] { ink.shape("=-80,0 6,-42 82,-8 82,6 -6,52 -80,14", y == 22 ? parchment : ivory); });
    ink.shape("=-50,-22 -28,-32 50,6 54,60 32,72 28,18", coral, [&] { ink.write("纸", 2, -6, 24, ivory); });
    for (const double turn : {-20, 24, 64})
        ink.at({44, -36, turn}, [&] { ink.shape("|0,-52! 9,-26 0,0!", dye::green); });
}

void lacquerBox(Ink& ink, int)
{
    ink.metal("|0,0 70,-4! 66,44 40,62! 44,72! 0,76", dye::black,
              [&] { ink.both([&] { cloudCurl(ink, {32, 38, 0, 0.8}, coral); }); });
    ink.metal("|0,-52 46,-42 74,-14! 74,4! 0,16", dye::red, [&] {
        ink.even("-76,-12 0,2 76,-12", 4, brass);
        ink.line("-50,-22 -34,-36 -14,-41", 6, gleam);
    });
    ink.gem(0, -56, 12, brass);
}

void furCoat(Ink& ink, int)
{
    constexpr Color sable = rgb(0x6A4A38);
    ink.both([&] { ink.shape(ragged("30,-52 62,-34 86,30 56,40 40,0", 9), darker(sable, 0.15)); });
    ink.shape(ragged("-36,-54 36,-54 46,10 58,76 0,82 -58,76 -46,10", 10), sable,
              [&] { ink.even("0,-20 0,84", 12, ivory); });
    ink.shape(ragged("-44,-58 0,-74 44,-58 26,-24 0,-10 -26,-24", 8), ivory);
    ink.flat(oval(0, -52, 17, 11), dye::wine);
    ink.gem(0, -6, 7, brass);
}

void pearl(Ink& ink, int)
{
    constexpr Color shell = rgb(0xB9A8D0);
    ink.shape("|0,-76 40,-66 70,-32 62,4 24,26! 0,26", shell, [&] {
        for (const double turn : {-56, -28, 0, 28, 56})
            ink.at({0, 26, turn}, [&] { ink.line("0,-20 0,-104", 3, darker(shell, 0.3)); });
    });
    ink.shape("|0,14 52,16 80,30! 54,62 0,74", darker(shell, 0.15),
              [&] { ink.flat(oval(0, 28, 68, 18), rgb(0xF4D8D8)); });
    ink.glow(0, 4, 60, rgb(0xFFFFFF, 0.8));
    ink.metal(oval(0, 6, 29), rgb(0xFCF8F0), [&] { ink.flat(oval(-10, -5, 7, 5), rgb(0xFFFFFF)); });
    sparkle(ink, {30, -20, 0, 0.45});
}

void incense(Ink& ink, int)
{
    ink.ribbon("8,-22 -12,-46 14,-66 -2,-94", 11, porcelain);
    ink.shape("=-66,10 -54,-8 54,-8 66,10", darker(dye::wine, 0.3));
    ink.shape("-48,8! -40,-22 -18,-12 -4,-34 14,-16 38,-28 50,8!", hide, [&] {
        for (const char* grain : {"-36,-12 -28,8", "-4,-24 0,8", "32,-18 24,8"})
            ink.line(grain, 3, darker(hide, 0.5));
    });
    ink.metal("=-68,8 68,8 62,66 -62,66", dye::wine, [&] { ink.even("-70,16 70,16", 4, brass); });
    ink.shape("=0,20 22,42 0,64 -22,42", brass, [&] { ink.write("香", 0, 42, 24, palette::ink); });
}

void cauldron(Ink& ink, int)
{
    ink.both([&] {
        ink.cord("36,-28 38,-62! 58,-62! 56,-24", 10, iron);
        ink.metal("=24,30 48,22 54,74 40,74", iron);
    });
    ink.metal("|0,-24 62,-28! 62,14 38,44 0,52", iron,
              [&] { ink.both([&] { cloudCurl(ink, {28, 12, 0, 0.8}, steel); }); });
    ink.metal(oval(0, -28, 68, 15), iron, [&] { ink.tile(oval(0, -28, 56, 9), dye::black); });
}

void ironBars(Ink& ink, int grade)
{
    if (!grade) {
        ink.shape("=-70,30 -52,-26 -8,-52 44,-36 70,16 40,54 -30,58", rgb(0x6A6668));
        ink.tile("=-52,-26 -8,-52 44,-36 14,-2 -26,2", rgb(0x96928E));
        ink.line("14,-2 26,26! 40,54", 3);
        return ink.line("-26,2 -40,24! -30,58", 3, dye::orange);
    }
    const Color color = grade == 1 ? rgb(0x8FA4BA) : rgb(0xD6D0E6);
    for (const auto& [x, y] : {Spot{-24, 14}, {24, 36}, {0, -10}})
        ink.at({x, y}, [&] {
            ink.shape("=-40,6 -6,20 -4,46 -48,28", darker(color, 0.15));
            ink.shape("=-6,20 50,-24 58,-2 -4,46", darker(color, 0.35));
            ink.metal("=-40,6 18,-36 50,-24 -6,20", color, [&] {
                if (grade == 2) cloudCurl(ink, {6, -8, -25, 0.8}, accentOf(grade));
            });
        });
    if (grade == 2) twinkle(ink, 3);
}

void logs(Ink& ink, int grade)
{
    const Color barks[] = {rgb(0xA07A4E), rgb(0xA8562E), rgb(0x3A3038)},
                cores[] = {rgb(0xEAD2A0), rgb(0xF0BE5C), rgb(0x8A6A7A)};
    for (const auto& [x, y] : {Spot{-46, 30}, {2, 46}, {-18, -2}})
        ink.at({x, y}, [&] {
            ink.shape(limb({0, 0}, {70, -50}, 25, 22), barks[grade], [&] {
                ink.line("14,-18 60,-52", 2.4);
                ink.even("30,-56 58,-10", 9, accentOf(grade));
            });
            ink.shape(oval(0, 0, 24), cores[grade],
                      [&] { ink.line("2,0 -4,5 -7,-4 4,-10 13,2 2,15 -14,10", 2.4, barks[grade]); });
        });
}

void bolt(Ink& ink, int grade)
{
    const Color dyes[] = {dye::hemp, dye::sky, dye::violet, dye::red};
    const auto woven = [&] {
        if (grade >= 2) return brocade(ink, {-80, -70, 170, 150}, 26, brass);
        ink.line("-30,30 0,44 40,10", 4, lighter(dyes[grade], 0.5));
    };
    ink.shape("-44,30! 50,-30! 62,10 84,40! 40,54 -6,78! -20,52", lighter(dyes[grade], 0.12), woven);
    ink.shape(limb({-48, 10}, {40, -44}, 28, 25), dyes[grade], woven);
    ink.shape(oval(-48, 10, 25, 27), lighter(dyes[grade], 0.4),
              [&] { ink.line("-46,10 -52,14 -56,5 -44,-2 -34,12 -48,27 -66,16", 3); });
}

// --- Wealth

void cash(Ink& ink, int)
{
    ink.ribbon("30,-30 52,-58 74,-48", 12, coral);
    for (const auto& [x, y] : {Spot{26, -24}, {-30, 4}, {36, 22}, {-8, -18}, {-2, 32}})
        coin(ink, x, y);
}

void ingots(Ink& ink, int grade)
{
    if (grade >= 2) ingot(ink, 0, -36, 0.85);
    if (grade >= 1) ink.both([&] { ingot(ink, 40, -2, 0.7); });
    ingot(ink, 0, 30, 1);
    twinkle(ink, grade + 2);
}

void chest(Ink& ink, int grade)
{
    const Color box = grade >= 3 ? rgb(0x9A2C28) : wood;
    ink.shape("-62,0! -70,-56 -50,-72! 50,-72! 70,-56 62,0!", darker(box, 0.25));
    for (const auto& [x, y] : {Spot{0, -26}, {-36, -6}, {36, -8}, {0, 4}})
        grade >= 3 ? ingot(ink, x, y, 0.55) : coin(ink, x, y);
    ink.shape("|=0,8 74,8 68,72 0,72", box, [&] { ink.both([&] { ink.cord("50,4 47,76", 12, fittingOf(grade)); }); });
    beastFace(ink, {0, 34, 0, 0.62}, fittingOf(grade));
    twinkle(ink, grade);
}

// --- Equipment

void crossbow(Ink& ink, int grade)
{
    const Color fitting = fittingOf(grade), body = grade < 2 ? wood : darker(accentOf(grade), 0.3);
    ink.at({0, 0, 42}, [&] {
        ink.even("=-88,-14 0,24 88,-14", 2.5, ivory);
        ink.both([&] {
            if (grade >= 3) ink.metal("10,-56! 44,-76 80,-70! 58,-58! 90,-44! 50,-42!", brass);
            ink.lock("-4,-50 44,-48 76,-22 102,-14", 20, body);
        });
        ink.shape("|0,-70! 12,-70! 13,40 17,92! 0,96", wood, [&] {
            if (grade) ink.even("-20,60 20,60", 22, accentOf(grade));
        });
        for (const double x : grade == 4 ? std::vector<double>{-11, 11, 0} : std::vector<double>{0}) {
            ink.cord(Line{{x, 22}, {x, -82}}, 5, ivory);
            ink.at({x, -80}, [&] { ink.metal("|=0,-26 8,0 0,0", steel); });
        }
        grade >= 2 ? beastFace(ink, {0, -44, 0, 0.3 + grade * 0.1}, fitting)
                   : ink.metal("|=0,-58 16,-58 16,-38 0,-38", fitting);
    });
}

void armour(Ink& ink, int grade)
{
    const Color accent = accentOf(grade), fitting = fittingOf(grade),
                plates = grade ? grade < 3 ? mix(iron, accent, 0.35) : accent : hide;
    ink.both([&] {
        ink.shape("3,40! 44,36! 60,90! 8,96!", plates,
                  [&] { plateRows(ink, {0, 48, 64, 50}, 13, plates, darker(accent, 0.3)); });
    });
    ink.shape("|0,-52 20,-68! 52,-58! 54,-10 42,42! 0,46", plates, [&] {
        grade ? scaleRows(ink, {-56, -64, 112, 110}, 15, plates)
              : plateRows(ink, {-56, -30, 112, 76}, 16, lighter(hide, 0.15), accent);
    });
    ink.both([&] {
        for (int layer = std::min(grade, 2); layer >= 0; --layer)
            ink.at({layer * 5.0, layer * 15.0}, [&] {
                ink.metal("38,-66! 68,-60 84,-32! 50,-26!", plates, [&] { ink.even("48,-27 86,-33", 9, fitting); });
            });
        if (grade == 4) ink.metal("56,-62! 80,-72 92,-96! 96,-66 82,-44!", brass);
        if (grade >= 3) beastFace(ink, {64, -48, 22, 0.62}, brass);
    });
    ink.cord("-26,-70 -16,-54 0,-48 16,-54 26,-70", 11, grade == 4 ? brass : coral);
    if (grade >= 1) ink.metal(oval(0, -12, 21), fitting, [&] { ink.gem(0, -12, 14, steel); });
    ink.cord("-45,36 0,42 45,36", 15, grade ? coral : accent);
    if (grade >= 2) beastFace(ink, {0, 42, 0, 0.5}, fitting);
}

void robe(Ink& ink, int grade)
{
    const Color silk = grade ? accentOf(grade) : rgb(0xD8D0B8),
                edge = grade >= 3 ? ivory : darker(accentOf(grade), 0.4);
    const auto woven = [&] {
        if (grade >= 2) brocade(ink, {-100, -70, 200, 170}, 22, grade == 3 ? coral : brass);
    };
    if (grade == 4) ink.both([&] { ink.ribbon("0,-92 56,-90 96,-56 92,40 100,90", 15, brass); });
    ink.both([&] {
        ink.shape("26,-68! 60,-54 92,-20! 86,24 66,48! 34,-6!", silk, woven);
        ink.cord("90,-20 85,22 66,46", 10, edge);
    });
    ink.shape("|0,-66 22,-74! 40,-60! 34,4 56,88! 0,94", silk, woven);
    ink.cord("-55,84 0,91 55,84", 10, edge);
    ink.cord("-20,-74 -10,-50 6,-34", 11, edge);
    ink.cord("20,-74 6,-42 -28,-4", 11, edge);
    ink.cord("-36,4 0,8 36,4", 14, grade >= 3 ? dye::black : edge);
    if (grade) tassel(ink, {0, 0, 0, 0.7}, grade == 4 ? brass : coral);
}

void horse(Ink& ink, int grade)
{
    constexpr Color coats[] = {rgb(0xC89A58), rgb(0x8C9CAA), rgb(0x45404E),
                               rgb(0xF2EEE4), rgb(0xB8442C), rgb(0x8A5634)};
    const Color coat = coats[grade], mane = grade == 3 ? rgb(0xD8C8A0) : grade == 4 ? dye::orange : rgb(0x2E262C);
    const Color strap = grade == 3 ? coral : grade == 4 ? brass : grade == 5 ? dye::hemp : accentOf(grade);
    for (const char* lock :
         {"-30,20 -64,34 -88,76", "-22,-12 -62,-6 -92,28", "-12,-42 -52,-44 -86,-16", "0,-58 -34,-72 -70,-58"})
        ink.lock(lock, 36, mane);
    ink.shape("14,-56! 24,-92! 32,-54!", darker(coat, 0.2));
    ink.shape("4,-62 32,-54 54,-20 84,20 80,42 60,44 34,22! 22,18! 28,54 44,88! -10,94 -66,84! -48,14 -26,-40", coat,
              [&] {
                  if (grade != 3) ink.line("36,-48 56,-16 78,14", 10, ivory);
                  ink.line("22,18 4,6 0,-14", 2.6);
                  ink.line("80,32 64,30", 2.4);
                  ink.flat(oval(72, 18, 3.4, 4.6), palette::ink);
              });
    ink.shape("-8,-50! -8,-76 2,-96! 12,-72 12,-54!", coat);
    ink.lock("10,-62 30,-58 40,-36", 18, mane);
    ink.gem(29, -22, 6.5, palette::ink);
    if (grade == 3 || grade == 4) ink.metal("26,-56! 42,-50 72,-2! 58,2! 40,-24", brass);
    for (const char* rein : {"2,-52 12,-14 46,20", "66,0 48,20 44,30"})
        ink.cord(rein, 7, strap);
    ink.gem(47, 19, 6, fittingOf(grade % 5));
    if (grade % 5 >= 1) ink.cord("-56,50 -10,68 32,62", 13, strap);
    if (grade % 5 >= 2) tassel(ink, {18, 54, 0, 0.6}, coral);
}

void pendant(Ink& ink, int grade)
{
    const Color stone = lighter(accentOf(grade), 0.25), string = grade == 4 ? brass : coral;
    ink.cord("0,-40 -12,-74 0,-90 12,-74 0,-40", 5, string);
    for (const double x : grade >= 2 ? std::vector<double>{-34, 34, 0} : std::vector<double>{0})
        tassel(ink, {x, x ? 22.0 : 34.0, -x * 0.4, 0.72}, string);
    if (grade >= 3) ink.both([&] { ink.metal("20,-44! 50,-58 76,-48! 60,-36! 80,-18! 62,-12! 70,12! 40,20!", brass); });
    ink.metal(grade == 1 ? Path("|0,-50 22,-44 30,-26! 48,-14 44,14! 26,36 0,46!") : oval(0, -4, 48), stone, [&] {
        for (int i = 0; i < 4 && grade; ++i)
            ink.at({0, -4, i * 90.0 + 45}, [&] { cloudCurl(ink, {2, -29, 0, 0.5}, darker(stone, 0.4)); });
        ink.line("-36,-10 -28,-30 -10,-41", 5, gleam);
    });
    ink.gem(0, -4, 13, grade >= 3 ? ivory : darker(stone, 0.65));
    ink.gem(0, -54, 7, fittingOf(grade));
}

void dressSword(Ink& ink, int grade)
{
    const Color fitting = fittingOf(grade), string = grade == 4 ? brass : coral;
    ink.at({0, 0, 40}, [&] {
        ink.cord("14,-14 40,4 38,34 14,44", 5, string);
        tassel(ink, {-6, -108, 40, 0.7}, string);
        ink.shape("=-8,-98 8,-98 8,-52 -8,-52", hide, [&] {
            for (double y = -90; y < -56; y += 10)
                ink.line(Line{{-8, y}, {8, y + 5}}, 2.5, parchment);
        });
        ink.shape("|=0,-46 17,-46 15,88 0,104", darker(accentOf(grade), 0.15), [&] {
            ink.line("-8,-36 -7,70", 4, gleam);
            for (int i = 0; i < std::min(grade, 2); ++i)
                cloudCurl(ink, {2, 14.0 + 48 * i, 90, 0.4}, fitting);
        });
        for (const double y : {-16.0, 42.0})
            ink.at({0, y}, [&] { ink.metal("=-19,-6 19,-6 19,6 -19,6", fitting); });
        ink.metal("|=0,76 17,84 16,92 0,108", fitting);
        ink.metal("|0,-58! 20,-56 32,-62! 28,-44! 0,-38!", fitting);
        ink.gem(0, -102, 11, fitting);
        if (grade >= 2) ink.gem(0, -49, 6, grade >= 3 ? coral : ivory);
    });
}

void artOfWar(Ink& ink, int grade)
{
    constexpr std::string_view titles[] = {"", "阵图", "韬略", "", "天书"};
    if (grade == 3) return hangingScroll(ink, grade, "兵");
    if (grade == 4) ink.both([&] { ink.ribbon("0,84 56,76 84,30 72,-30 88,-70", 18, brass); });
    if (grade) return book(ink, grade, titles[grade]);
    ink.at({0, 0, -10}, [&] {
        for (double x = 54; x > -50; x -= 18)
            ink.at({x, std::sin(x / 30) * 4}, [&] {
                ink.shape("|=0,-64 9,-64 9,64 0,64", rgb(0xD9B877));
                for (double y = -34; y < 36; y += 15)
                    ink.line(Line{{-4, y}, {4, y + 6}}, 4);
            });
        ink.cord("-58,-68 -58,68", 34, rgb(0xC4A062));
        for (const char* string : {"-76,-48 62,-46", "-76,48 62,50"})
            ink.cord(string, 5, accentOf(grade));
    });
}

} // namespace content::art::things
