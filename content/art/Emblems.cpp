#include "content/art/Emblems.h"

#include "content/art/Looks.h"
#include "content/art/Ornaments.h"

#include <numbers>

namespace content::art::emblems {

namespace {

constexpr Color parchment = rgb(0xF0DFB4), stone = rgb(0xB9AE98), roofTiles = rgb(0x4C7F8C);

void roof(Ink& ink, const Ink::Place& place)
{
    ink.at(place, [&] {
        ink.shape("|0,-26! 36,-26! 48,-8 76,-12! 62,6! 0,6!", roofTiles, [&] {
            for (double x = -48; x <= 48; x += 16)
                ink.even(Line{{x * 0.7, -26}, {x, 6}}, 2, darker(roofTiles, 0.4));
        });
        ink.cord("-42,-32 -34,-27 34,-27 42,-32", 6, brass);
    });
}

} // namespace

// --- Of war

void target(Ink& ink)
{
    ink.both([&] { ink.cord("14,30 40,78", 10, wood); });
    ink.shape(oval(0, 0, 62), dye::hemp, [&] {
        for (const auto& [radius, color] : {std::pair{50.0, coral}, {36.0, ivory}, {19.0, coral}})
            ink.tile(oval(0, 0, radius), color);
    });
    ink.at({2, -2, -38}, [&] {
        ink.cord("0,0 88,0", 7, wood);
        ink.shape("=62,0 76,-16 102,-16 90,0 102,16 76,16", dye::sky);
    });
}

void standard(Ink& ink, std::string_view word, const Color& silk)
{
    ink.shape(ragged("-46,-62! 14,-66 78,-44! 60,-6 76,34! 14,26 -46,40!", 9), brass);
    ink.shape("-46,-54! 12,-57 62,-40! 48,-6 60,24! 12,17 -46,30!", silk, [&] { ink.write(word, 4, -16, 62, ivory); });
    ink.cord("-50,-70 -50,76", 9, wood);
    ink.at({-50, -70}, [&] { ink.metal("|0,-30! 10,-8 0,4!", steel); });
}

void gateTower(Ink& ink)
{
    ink.shape("|=0,-40 32,-40 32,20 0,20", coral);
    ink.shape("|=0,-2 48,-2 48,22 0,22", coral);
    ink.shape("|=0,20 14,20 14,26 28,26 28,18 44,18 44,26 56,26 56,18 70,18 78,76 0,76", stone);
    ink.tile("|0,36 16,42 21,58! 21,76! 0,76!", palette::deepLacquer);
    roof(ink, {0, -4, 0, 0.98});
    roof(ink, {0, -44, 0, 0.74});
}

void crossedSwords(Ink& ink)
{
    ink.both([&] {
        ink.at({0, 6, 42}, [&] {
            ink.metal("|=0,-104 11,-86 11,36 0,36", steel, [&] { ink.even("0,-96 0,36", 2, iron); });
            ink.cord("0,42 0,78", 13, dye::red);
            ink.metal("|0,30! 26,28! 20,44! 0,48!", brass);
            ink.metal(oval(0, 84, 10), brass);
        });
    });
}

void helmet(Ink& ink)
{
    ink.lock("0,-52 4,-78 34,-82 62,-56", 30, coral);
    ink.both([&] {
        ink.shape("30,0! 58,0! 74,58! 36,70!", iron, [&] { plateRows(ink, {28, 0, 50, 72}, 16, steel, coral); });
    });
    ink.shape("|0,0 36,0! 34,56! 0,48", palette::deepLacquer);
    ink.metal("|0,-52 36,-40 56,4! 0,4!", steel);
    ink.cord("0,-64 0,-46", 12, brass);
    ink.metal("|0,-22! 14,-8! 50,-12 78,-30! 62,12! 14,12! 0,30!", brass);
    ink.gem(0, -1, 8, coral);
}

void warDrum(Ink& ink)
{
    ink.both([&] { ink.cord("10,-34 66,-76", 8, ivory), ink.shape(oval(66, -76, 11), coral); });
    ink.shape("|0,-26 58,-26! 72,14 58,56! 0,72", coral, [&] {
        for (double x = -48; x <= 48; x += 24)
            for (const double y : {10.0, 56.0})
                ink.tile(oval(x, y - x * x / 170, 4.5), brass);
        cloudCurl(ink, {0, 32, 0, 0.7}, brass);
    });
    ink.shape(oval(0, -26, 58, 24), parchment, [&] { ink.tile(oval(0, -26, 18, 7), coral); });
}

void monster(Ink& ink)
{
    ink.both([&] { ink.lock("30,-34 60,-48 66,-84", 24, ivory); });
    ink.shape(ragged("|0,-54 52,-36 70,14 46,58 0,74", 10), dye::black);
    ink.shape("|0,-40 42,-32 52,10 36,52 0,64", dye::red);
    ink.both([&] {
        ink.tile("8,0! 24,-16 42,-16! 32,2", dye::yellow);
        ink.flat(oval(25, -6, 5), palette::ink);
        ink.line("4,-6 22,-24 48,-26", 9);
    });
    ink.tile("|0,26 32,20! 22,46 0,50", palette::deepLacquer);
    ink.both([&] { ink.tile("=10,46 22,14 26,42", ivory); });
    ink.tile("|0,4 12,16 0,20", darker(dye::red, 0.3));
}

void anvil(Ink& ink)
{
    ink.metal("-84,2! 64,2! 64,24! 34,32 30,52 54,72! -42,72! -18,52 -24,32 -58,22", iron);
    ink.shape("=-40,-10 30,-10 30,2 -40,2", dye::orange);
    ink.at({0, -48, -24}, [&] {
        ink.cord("0,0 82,10", 11, wood);
        ink.metal("=-20,-30 16,-30 18,28 -22,28", steel);
    });
    sparkle(ink, {-52, -26, 0, 0.6});
}

// --- Of the study and the court

void goBoard(Ink& ink)
{
    ink.shape("=-76,44 76,44 76,64 -76,64", darker(dye::ochre, 0.2));
    ink.shape("=-56,-52 56,-52 76,44 -76,44", dye::yellow, [&] {
        for (const double line : {-1, 0, 1}) {
            ink.even(Line{{line * 34, -52}, {line * 48, 44}}, 2.5, dye::brown);
            ink.even(Line{{-76, line * 29 - 6}, {76, line * 29 - 6}}, 2.5, dye::brown);
        }
    });
    for (const auto& [x, y, isBlack] : {std::tuple{-36.0, -36.0, true},
                                        {0.0, -8.0, false},
                                        {42.0, -8.0, true},
                                        {-44.0, 22.0, false},
                                        {0.0, 22.0, true}})
        ink.metal(oval(x, y, 17, 14), isBlack ? dye::black : ivory);
}

void abacus(Ink& ink)
{
    ink.at({0, 0, -10}, [&] {
        ink.shape("=-76,-54 76,-54 76,54 -76,54", wood);
        ink.tile("=-65,-43 65,-43 65,43 -65,43", parchment);
        for (int rod = 0; rod < 4; ++rod) {
            const double x = -48 + rod * 32;
            ink.even(Line{{x, -43}, {x, 43}}, 3, dye::brown);
            for (const double y : {-33.0, rod % 2 ? -2.0 : 6.0, 20.0, 34.0})
                ink.tile(oval(x, y, 13, 7), y < -20 ? dye::black : coral);
        }
        ink.cord("-68,-17 68,-17", 7, wood);
    });
}

void foldingFan(Ink& ink)
{
    for (int rib = -3; rib <= 3; ++rib)
        ink.at({0, 52, rib * 18.0}, [&] {
            ink.cord("0,10 0,-46", 6, wood);
            ink.shape("|=0,-106 17,-104 7,-42 0,-42", rib % 2 ? parchment : ivory);
        });
    ink.line("-52,-4 -24,-30 -6,-16 16,-36 52,-2", 7, dye::teal);
    ink.gem(0, 52, 7, coral);
}

void silkFan(Ink& ink)
{
    ink.at({0, 0, 22}, [&] {
        ink.cord("0,30 0,84", 9, wood);
        ink.metal(oval(0, -18, 58), brass);
        ink.shape(oval(0, -18, 50), dye::jade, [&] {
            blossom(ink, {-10, -24, 0, 0.9}, dye::rose);
            blossom(ink, {26, 6, 20, 0.5}, ivory);
        });
    });
}

void featherFan(Ink& ink)
{
    ink.at({0, 0, 16}, [&] {
        for (const double turn : {-42, 42, -21, 21, 0})
            ink.at({0, 44, turn, 1 - std::abs(turn) / 240}, [&] {
                ink.shape("|0,-122! 21,-88 8,0!", ivory, [&] {
                    ink.flat("|0,-124 24,-112 22,-90! 0,-102!", dye::navy);
                    ink.even("0,-100 0,0", 2, dye::grey);
                });
            });
        ink.cord("0,44 0,88", 12, dye::red);
        ink.metal(oval(0, 34, 22, 19), brass);
        ink.gem(0, 34, 10, jadeGreen);
    });
}

void mask(Ink& ink)
{
    ink.both([&] { ink.ribbon("50,-16 74,0 66,30 80,56", 13, dye::blue); });
    ink.shape("|0,-72 44,-56 56,0 38,52 0,76", ivory, [&] {
        ink.flat("|0,-74 18,-64 0,-14!", coral);
        ink.both([&] {
            ink.flat("6,4! 22,-30 56,-44! 52,4 28,16", dye::black);
            ink.flat("14,0! 28,-12 44,-12! 32,2", ivory);
            ink.flat(oval(36, 32, 12, 9), dye::rose);
        });
        ink.tile("|0,44 22,38! 12,56 0,60", coral);
    });
}

void edict(Ink& ink)
{
    ink.shape("=-62,-46 62,-46 62,46 -62,46", dye::yellow, [&] { ink.write("诏", 0, 0, 70, palette::darkVermilion); });
    ink.both([&] {
        ink.cord("66,-66 66,66", 11, jadeGreen);
        ink.metal("=54,-52 78,-52 78,52 54,52", dye::orange);
    });
}

void jadeSeal(Ink& ink)
{
    ink.metal("-30,-4! -38,-40 -14,-56 -6,-76 22,-72 26,-48 40,-30 32,-4!", jadeGreen,
              [&] { cloudCurl(ink, {2, -34, 0, 0.7}, ivory); });
    ink.metal("=-44,-12 44,-12 60,8 -60,8", lighter(jadeGreen, 0.35));
    ink.metal("=-60,8 60,8 60,56 -60,56", jadeGreen, [&] { ink.even("-60,22 60,22", 5, brass); });
    ink.shape("=-60,56 60,56 60,68 -60,68", coral);
    tassel(ink, {50, -14, -20, 0.8}, coral);
}

void bell(Ink& ink)
{
    ink.cord("-14,-54 -12,-76 12,-76 14,-54", 9, bronze);
    ink.shape(oval(0, 62, 13), darker(bronze, 0.3));
    ink.metal("|0,-58 36,-48 46,10 66,56! 34,48 0,54", brass, [&] {
        for (const double y : {-32.0, 32.0})
            ink.even(Line{{-60, y}, {60, y}}, 4, darker(brass, 0.45));
        ink.write("卯", 0, 0, 52, palette::ink);
    });
}

// --- Of the market and of feasts

void stall(Ink& ink)
{
    ink.shape("|=0,-24 56,-24 56,40 0,40", darker(wood, 0.5));
    ink.both([&] { ink.cord("56,-24 56,40", 9, wood); });
    for (const auto& [x, color] : {std::pair{-30.0, dye::sky}, {0.0, brass}, {30.0, jadeGreen}})
        ink.at({x, 18}, [&, glaze = color] { ink.metal("|0,-20! 7,-20! 6,-13 14,-2 9,14! 0,14", glaze); });
    ink.shape("|=0,32 68,32 64,68 0,68", wood);
    for (int i = -2; i <= 2; ++i)
        ink.shape(Path({{{i * 22.0 - 11, -66}, true},
                        {{i * 22.0 + 11, -66}, true},
                        {{i * 32.0 + 16, -26}, true},
                        {{i * 32.0, -12}},
                        {{i * 32.0 - 16, -26}, true}}),
                  i % 2 ? ivory : coral);
}

void gift(Ink& ink, const Color& wrapping)
{
    ink.both([&] { ink.shape("0,-30! 18,-66 52,-62 44,-34", brass, [&] { ink.tile(oval(30, -50, 10, 6), bronze); }); });
    ink.shape("|=0,-6 56,-6 54,66 0,66", wrapping);
    ink.shape("|=0,-32 66,-32 66,-2 0,-2", lighter(wrapping, 0.12));
    ink.metal("|=0,-34 12,-34 12,66 0,66", brass);
}

void pouch(Ink& ink)
{
    ink.shape("|0,-62 18,-72 42,-68! 24,-36! 0,-36", coral);
    ink.shape("|0,-40 24,-40! 62,-4 66,46 0,72", coral, [&] { ink.write("福", 0, 18, 70, palette::lightGold); });
    ink.cord("-28,-40 0,-35 28,-40", 9, brass);
    ink.both([&] { ink.cord("24,-38 52,-42 70,-26", 5, brass), ink.gem(72, -22, 8, jadeGreen); });
}

void lantern(Ink& ink)
{
    tassel(ink, {0, 46, 0, 0.6}, brass);
    ink.cord("0,-72 0,-50", 5, brass);
    ink.metal(oval(0, -4, 68, 48), dye::orange, [&] {
        ink.both([&] { ink.line("18,-52 50,-4 18,44", 3, dye::red); });
        ink.write("八", 0, -6, 72, ivory);
    });
    for (const double y : {-52.0, 44.0})
        ink.cord(Line{{-24, y}, {24, y}}, 12, brass);
}

void key(Ink& ink)
{
    ink.at({0, 0, -42}, [&] {
        ink.metal("=-8,-20 8,-20 8,44 34,44 34,58 20,58 20,70 34,70 34,86 -8,86", brass);
        ink.metal("|0,-92! 22,-80 40,-56 24,-26 0,-18", brass,
                  [&] { ink.tile(oval(0, -54, 15), palette::deepLacquer); });
        ink.cord("-14,-10 14,-10", 10, coral);
    });
}

// --- Of heaven and earth

void mountains(Ink& ink)
{
    ink.shape(oval(38, -42, 27), dye::yellow);
    ink.shape("6,52! 30,-2 48,-16 64,8 84,52!", dye::sky);
    ink.shape("-70,52! -44,-18 -20,-66 0,-30 18,-12 44,52!", dye::teal,
              [&] { ink.line("-20,-58 -26,-16 -8,20 -16,50", 5, dye::jade); });
    ink.shape("-86,52! -66,8 -48,6 -22,52!", dye::green);
    ink.cord("-80,56 -40,48 0,58 40,48 80,56", 14, ivory);
}

void star(Ink& ink)
{
    Line corners;
    for (int i = 0; i < 8; ++i) {
        const double angle = i * std::numbers::pi / 4, reach = i % 2 ? 24 : 78;
        corners.push_back({reach * std::sin(angle), reach * std::cos(angle)});
    }
    ink.at({0, 0, 45, 0.68}, [&] { ink.metal(Path(corners, true), dye::sky); });
    ink.metal(Path(corners, true), brass);
    ink.gem(0, 0, 14, ivory);
}

void moon(Ink& ink)
{
    ink.metal("14,-70! -40,-52 -62,0 -34,54 22,66 62,34! 14,34 -16,-12", dye::yellow);
    ink.at({30, -12, 28}, [&] {
        ink.cord("0,-62 0,14", 11, jadeGreen);
        ink.shape("|0,10! 9,12 11,28 0,56!", ivory, [&] { ink.flat(oval(0, 52, 14, 18), palette::ink); });
    });
}

void plumBranch(Ink& ink)
{
    ink.lock("-72,66 -30,30 4,18 40,-30 70,-56", 17, wood);
    ink.lock("-30,30 -38,-14 -24,-56", 11, wood);
    for (const Ink::Place& place : {Ink::Place{-36, -26, 10, 1}, {42, -32, 40, 0.9}, {12, 32, 0, 1.15}})
        blossom(ink, place, dye::rose);
}

void spiritFire(Ink& ink, const Color& color, std::string_view word)
{
    ink.shape("8,-86! 34,-44! 52,-58! 64,10 42,58 0,72 -44,56 -62,8 -54,-42! -34,-24! -22,-58", color, [&] {
        ink.flat("2,-40! 38,10 30,56 0,66 -32,54 -36,6", lighter(color, 0.55));
        ink.write(word, 0, 22, 62, palette::ink);
    });
}

void backArrow(Ink& ink)
{
    ink.metal("-72,-20! -18,-66! -18,-38! 40,-30 70,14 44,62! 42,20 18,0 -18,-2! -18,26!", brass);
}

} // namespace content::art::emblems
