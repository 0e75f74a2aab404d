#include "content/art/Weapons.h"

#include "content/art/Ornaments.h"

namespace content::art {

namespace {

Color bladeOf(const Make& make)
{
    constexpr Color blades[] = {rgb(0x9AA0A2), steel, steel, rgb(0xE6EAEA), rgb(0xF6E6D2)};
    return make.isOld ? mix(blades[make.quality], rgb(0xA8853E), 0.65) : blades[make.quality];
}

// From the third quality on a blade is inlaid, and the best ones burn.
void inlay(Ink& ink, const Make& make, const Path& along)
{
    if (make.quality >= 2) ink.line(along, 3 + make.quality, make.quality == 3 ? brass : make.accent);
}

// Then draws the head, at the upper end.
void shaft(Ink& ink, const Make& make, const Ink::Do& head)
{
    const Color fitting = fittingOf(make.quality);
    ink.cord(Line{{0, -make.above}, {0, make.below}}, 14, make.quality < 2 ? wood : darker(make.accent, 0.45), [&] {
        for (double y = 30 - make.above; make.quality >= 3 && y < make.below; y += 26)
            ink.even(Line{{-9, y + 5}, {9, y - 5}}, 4, fitting);
    });
    ink.at({0, make.below}, [&] { ink.metal("|=0,-8 10,-8 10,4 0,24", fitting); });
    ink.at({0, -make.above}, head);
}

void socket(Ink& ink, const Make& make)
{
    if (make.quality >= 1) {
        for (const char* hair : {"0,8 -24,24 -34,62", "0,8 22,26 22,62", "0,8 -8,34 -10,72"})
            ink.lock(hair, 17 + make.quality * 2, make.accent);
    }
    ink.metal("|0,-12! 10,-12! 15,0 10,14! 0,14!", fittingOf(make.quality));
    if (make.quality >= 3) beastFace(ink, {0, -2, 0, 0.3 + make.quality * 0.09}, brass);
}

void curvedBlade(Ink& ink, const Make& make, const Path& edge)
{
    ink.metal(edge, bladeOf(make), [&] {
        ink.line("-16,0 -32,-70 -28,-130 12,-196", 20, rgb(0xFFFFFF, 0.75));
        inlay(ink, make, "2,-14 -4,-50 0,-80 -5,-110 4,-150");
    });
}

void glaive(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        curvedBlade(ink, make,
                    make.quality < 2
                        ? "-14,0! -32,-70 -26,-130 14,-180! 12,-120 12,0!"
                        : "-14,0! -36,-70 -30,-135 18,-196! 14,-140 18,-112! 40,-104! 16,-84! 26,-66! 13,-54! 12,0!");
        socket(ink, make);
    });
}

void point(Ink& ink, const Make& make)
{
    ink.metal(make.quality < 2 ? "|0,-130! 18,-56 7,-8! 0,-8!" : "|0,-166! 14,-104 22,-66! 9,-48! 24,-26! 7,-8! 0,-8!",
              bladeOf(make), [&] {
                  ink.flat("=0,-170 30,-170 30,0 0,0", rgb(0x405068, 0.3));
                  inlay(ink, make, "0,-16 0,-120");
              });
}

void spear(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        if (make.quality == 4) ink.both([&] { ink.metal("6,-4! 34,-16 46,-58! 28,-32 6,-26!", brass); });
        point(ink, make);
        socket(ink, make);
    });
}

void halberd(Ink& ink, const Make& make)
{
    const auto moon = [&] {
        for (const char* bar : {"0,-28 -34,-28", "0,-58 -34,-58"})
            ink.cord(bar, 8, fittingOf(make.quality));
        ink.metal("-66,-106! -36,-76 -28,-43 -36,-10 -66,18! -52,-16 -49,-43 -52,-72", bladeOf(make));
    };
    shaft(ink, make, [&] {
        make.quality >= 3 ? ink.both(moon) : moon();
        point(ink, make);
        socket(ink, make);
    });
}

void axe(Ink& ink, const Make& make)
{
    const auto bit = [&] {
        ink.metal("0,-52! -30,-58 -58,-92! -84,-56 -88,-22 -62,30! -36,-6 0,-12!", bladeOf(make), [&] {
            ink.line("-56,-92 -80,-54 -83,-22 -60,30", 18, rgb(0xFFFFFF, 0.75));
            if (make.quality >= 2) cloudCurl(ink, {-42, -32, 0, 0.8}, make.accent);
        });
    };
    shaft(ink, make, [&] {
        make.quality >= 3 ? ink.both(bit) : bit();
        ink.metal("|=0,-96 9,-62 14,-60 14,-4 0,-4", fittingOf(make.quality));
        if (make.quality >= 3) beastFace(ink, {0, -32, 0, 0.7}, brass);
    });
}

void mace(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        const Color head = make.quality ? fittingOf(make.quality) : rgb(0xA8A296);
        if (make.quality) ink.metal("|=0,-116 11,-84 0,-84", steel);
        ink.metal(make.quality ? oval(0, -44, 50, 46) : Path("|=0,-80 50,-80 58,-68 58,-16 50,-4 0,-4"), head, [&] {
            ink.both([&] {
                ink.line("6,-90 16,-44 6,2", 3);
                ink.line("20,-88 38,-44 20,0", 3);
            });
        });
        if (make.quality) socket(ink, make);
    });
}

void hilt(Ink& ink, const Make& make, const Path& guard)
{
    const Color fitting = fittingOf(make.quality);
    if (make.quality >= 1) tassel(ink, {0, 46, make.hangs, 0.8}, make.accent);
    ink.cord("0,-28 0,40", 16, darker(make.accent, 0.4), [&] {
        for (double y = -20; y < 40; y += 11)
            ink.line(Line{{-9, y + 3}, {9, y - 3}}, 3, fitting);
    });
    ink.metal(oval(0, 44, 13, 10), fitting);
    ink.metal(guard, fitting);
    if (make.quality >= 2) ink.gem(0, -36, 7, make.accent);
}

void sword(Ink& ink, const Make& make)
{
    const double tip = -190 - make.above;
    ink.metal(Path({{0, tip}, {15, tip + 30}, {17, -36}, {-17, -36}, {-15, tip + 30}}, true), bladeOf(make), [&] {
        ink.flat("=0,-500 30,-500 30,0 0,0", rgb(0x405068, 0.3));
        inlay(ink, make, Line{{0, -44}, {0, tip * 0.75}});
    });
    hilt(ink, make,
         make.quality < 2   ? "|0,-44! 28,-40! 28,-30! 0,-26!"
         : make.quality < 4 ? "|0,-54! 16,-44 40,-54! 32,-32 0,-22!"
                            : "|0,-62! 14,-48! 30,-56 44,-78! 46,-50! 58,-52! 38,-28 0,-20!");
}

void sabre(Ink& ink, const Make& make)
{
    ink.at({0, -34, 0, 1.2}, [&] { curvedBlade(ink, make, "-11,0! -20,-70 -20,-135 16,-196! 9,-140 8,-70 9,0!"); });
    hilt(ink, make, oval(0, -34, 28, 9));
}

void bow(Ink& ink, const Make& make)
{
    const Color stave = make.quality < 2 ? lighter(wood, 0.15) : lighter(make.accent, 0.2);
    const double reach = (150 + make.above * 0.3) / 170;
    ink.at({0, 0, 0, reach}, [&] {
        ink.even("62,-168 62,168", 2.5, ivory);
        for (const double up : {1, -1}) {
            ink.warped([up](Spot s) { return Spot{s.x, s.y * up}; },
                       [&] {
                           if (make.quality >= 3)
                               ink.metal("-4,-30! -34,-44 -52,-92! -28,-74! -26,-118! -4,-84!", brass);
                           ink.lock("0,10 -8,-50 10,-104 54,-146 60,-176 40,-204", 21, stave);
                           if (make.quality >= 1) ink.cord("4,-94 14,-108", 23, fittingOf(make.quality));
                       });
        }
        ink.cord("0,-28 0,28", 22, make.quality ? make.accent : dye::hemp);
        if (make.quality == 4) beastFace(ink, {-6, 0, 0, 0.7}, brass);
    });
}

void oar(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        ink.shape("|0,-170 24,-162 28,-70 8,0! 0,0!", lighter(wood, 0.25), [&] {
            ink.even("-30,-132 30,-132", 16, dye::red);
            ink.line("0,-110 0,-10", 2.5);
        });
    });
}

void banner(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        const Path silk = "0,-130! -44,-132 -88,-112! -76,-50 -92,24! -48,10 0,20!";
        ink.shape(ragged(silk, 22), make.quality ? brass : dye::hemp);
        ink.shape(silk, make.accent, [&] { ink.write(make.quality ? "帅" : "令", -42, -54, 60, palette::ink); });
        ink.cord("0,24 0,-136", 12, wood);
        ink.metal("|0,-176! 11,-150 0,-132!", fittingOf(make.quality));
    });
}

void fan(Ink& ink, const Make& make)
{
    const Color feather = make.isOld ? rgb(0x8A6A4A) : make.quality ? ivory : rgb(0xC9BFA8);
    for (const double turn : {-44, 44, -30, 30, -15, 15, 0}) {
        ink.at({0, -34, turn, 1 - std::abs(turn) / 190}, [&] {
            ink.shape("|0,-150! 17,-124 18,-80 0,0!", feather, [&] {
                if (make.quality >= 1) ink.flat("|0,-160 30,-150! 30,-104! 0,-122!", make.accent);
                if (make.quality >= 3) ink.gem(0, -108, 7, brass);
                ink.line("0,-100 0,0", 2, iron);
            });
        });
    }
    ink.cord("0,-34 0,44", 12, make.quality >= 3 ? jadeGreen : wood);
    if (make.quality >= 2) tassel(ink, {0, 42, make.hangs, 0.7}, make.accent);
    ink.metal("|0,-72! 14,-60! 28,-58 22,-38 0,-26", fittingOf(make.quality));
    if (make.quality >= 2) ink.gem(0, -48, 8, make.accent);
}

void roundFan(Ink& ink, const Make& make)
{
    ink.cord("0,-40 0,46", 8, hide);
    tassel(ink, {0, 44, 10, 0.7}, make.accent);
    ink.shape(oval(0, -100, 62), fittingOf(make.quality));
    ink.shape(oval(0, -100, 56), ivory, [&] {
        ink.line("-50,-66 -16,-86 6,-116 38,-130", 5, hide);
        for (const auto& [x, y] : {Spot{-18, -94}, {14, -122}, {22, -90}})
            blossom(ink, {x, y, x, 0.46}, dye::rose);
    });
}

void scroll(Ink& ink, const Make& make)
{
    for (int slip = 3; slip >= 1; --slip)
        ink.at({slip * 19.0 + 4, slip * slip * -1.2}, [&] {
            ink.shape("|=0,-122 9.5,-122 9.5,22 0,22", rgb(0xE6CC94));
            ink.write(std::array{"上兵", "伐谋", "知己"}[std::size_t(3 - slip)], 0, -66, 17, palette::ink);
        });
    ink.cord("0,-120 0,34", 34, rgb(0xC9A564), [&] { ink.both([&] { ink.line("6,-124 6,40", 2); }); });
    ink.cord("-17,-102 0,-99 72,-112", 5, darker(make.accent, 0.3));
}

void tablet(Ink& ink, const Make&) { ink.shape("|0,-150 13,-142 18,-60 21,40! 0,40!", ivory); }

void flute(Ink& ink, const Make& make)
{
    ink.cord("0,-170 0,90", 13, make.quality >= 2 ? jadeGreen : rgb(0xB9A455), [&] {
        for (double y = -130; y < -30; y += 20)
            ink.flat(oval(0, y, 3), palette::ink);
    });
    tassel(ink, {0, -156, -30, 0.8}, coral);
}

void whisk(Ink& ink, const Make& make)
{
    ink.cord("0,-130 0,50", 10, hide);
    for (const char* hair : {"0,-130 20,-164 62,-150 76,-80 40,10", "0,-130 14,-156 46,-136 46,-70 18,-10"})
        ink.lock(hair, 30, ivory, [&] { ink.line(hair, 2, iron); });
    ink.metal(oval(0, -130, 10, 14), fittingOf(make.quality));
}

void staff(Ink& ink, const Make& make)
{
    ink.cord(Line{{0, make.below}, {3, 60}, {-3, -60}, {4, -make.above}}, 15, wood);
    ink.at({4, -make.above}, [&] {
        ink.lock("0,30 2,-30 -10,-80 -42,-96 -62,-70 -48,-48 -34,-60", 26, wood);
        ink.cord("-52,-52 -52,-14", 4, coral);
        ink.at({-52, -18}, [&] {
            ink.shape("|0,0! 6,0! 7,10 17,24 11,42! 27,62 20,86 0,92", rgb(0xE0A040));
            ink.cord("-13,42 13,42", 6, make.accent);
        });
    });
}

void bamboo(Ink& ink, const Make& make)
{
    constexpr Color cane = rgb(0x9DB05A);
    const double top = -make.above - 70;
    for (const char* leaf : {"0,0 -30,-26 -72,-28", "0,0 -34,2 -66,28", "0,0 -12,-36 -40,-66"})
        ink.at({-4, top + 62}, [&] { ink.lock(leaf, 19, dye::green); });
    ink.cord(Line{{0, make.below}, {0, top}}, 15, cane);
    for (double y = top + 4; y < make.below; y += 58)
        ink.at({0, y}, [&] { ink.tile(oval(0, 0, 10, 3.5), darker(cane, 0.25)); });
}

// A monk's, whose rings warn small creatures off his path.
void ringStaff(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        ink.both([&] {
            ink.cord("0,-112 30,-104 48,-70 34,-34 0,-14", 8, brass);
            for (const auto& [x, y] : {Spot{50, -46}, {36, -20}})
                ink.at({x, y}, [&] { ink.cord("0,-14 13,-4 8,13 -8,13 -13,-4 0,-14", 4, brass); });
        });
        ink.cord("0,0 0,-112", 8, brass);
        ink.metal("|0,-148! 11,-124 0,-108", brass);
        ink.metal("|0,-84! 13,-62! 8,-60! 16,-42! 0,-42!", bronze);
        ink.metal(oval(0, -4, 13, 11), brass);
    });
}

void dragonCane(Ink& ink, const Make& make)
{
    shaft(ink, make, [&] {
        tassel(ink, {-58, -38, 0, 0.9}, coral);
        for (const char* horn : {"-8,-70 8,-96 30,-104", "0,-60 20,-72 36,-68"})
            ink.lock(horn, 12, ivory);
        ink.metal("9,10! 16,-34 6,-70 -22,-78 -44,-66! -66,-72! -74,-56! -40,-48! -64,-36! -52,-26! -18,-30! -9,10!",
                  brass, [&] {
                      for (const char* scale : {"-10,-16 2,-10 14,-18", "-8,-2 0,3 12,-3"})
                          ink.line(scale, 2.2, hide);
                  });
        ink.gem(-22, -60, 5.5, coral);
    });
}

// For digging herbs, with the day's basket on it.
void hoe(Ink& ink, const Make& make)
{
    ink.cord(Line{{0, make.below}, {0, -make.above - 50}}, 12, wood);
    ink.at({0, -make.above - 36}, [&] {
        ink.cord("-6,20 -40,70 -66,112", 3, hide);
        ink.cord("-6,20 -16,70 -16,112", 3, hide);
        for (const char* leaf : {"-40,116 -58,92 -80,84", "-40,116 -42,90 -50,70", "-40,116 -28,94 -18,84"})
            ink.lock(leaf, 16, dye::green);
        blossom(ink, {-58, 100, 0, 0.42}, dye::rose);
        ink.at({-42, 112}, [&] {
            ink.shape("|0,0! 32,0! 28,34 16,50! 0,50!", dye::ochre, [&] {
                for (const char* band : {"-34,14 0,18 34,14", "-34,31 0,35 34,31"})
                    ink.line(band, 2.4, hide);
            });
        });
        ink.metal("12,-12! -30,-14 -74,4! -66,30! -30,10 12,10!", steel);
    });
}

void abacus(Ink& ink, const Make&)
{
    ink.shape("=-12,-140 78,-140 78,20 -12,20", hide);
    ink.tile("=-2,-130 68,-130 68,10 -2,10", rgb(0x2E2220));
    for (int row = 0; row < 6; ++row) {
        const double y = -118 + row * 23;
        ink.even(Line{{-2, y}, {68, y}}, 2.5, brass);
        for (const double x : {6.0, 17.0, 28.0 + row % 2 * 6, 61.0})
            ink.tile(oval(x, y, 5.5, 9.5), rgb(0xD9964A));
    }
    ink.cord("48,-132 48,12", 6, hide);
}

void lantern(Ink& ink, const Make& make)
{
    ink.cord("0,50 0,-80 -8,-170 -44,-214", 8, wood);
    ink.at({-46, -210}, [&] {
        ink.cord("0,0 0,30", 3, hide);
        tassel(ink, {0, 110, 0, 0.7}, coral);
        ink.shape(oval(0, 70, 40, 42), make.quality >= 2 ? dye::orange : rgb(0xF7D98A), [&] {
            ink.flat(oval(0, 74, 22, 26), rgb(0xFFF6C8, 0.8));
            ink.both([&] { ink.line("8,28 22,70 8,112", 2, hide); });
        });
        for (const char* ring : {"-16,29 16,29", "-16,111 16,111"})
            ink.cord(ring, 9, hide);
    });
}

void writingBrush(Ink& ink, const Make& make)
{
    ink.cord("0,-90 0,70", 12, make.quality >= 2 ? rgb(0x3A3038) : rgb(0xB9A455));
    ink.shape("-8,-96! -15,-118 -6,-148 8,-172! 10,-142 15,-116 8,-96!", ivory,
              [&] { ink.flat("=-30,-190 30,-190 30,-128 4,-120 -4,-130 -30,-118", palette::ink); });
    ink.cord("0,-98 0,-84", 18, fittingOf(make.quality));
}

} // namespace

void held(Ink& ink, Held what, const Make& make)
{
    constexpr void (*byHeld[])(Ink&, const Make&) = {
        &glaive, &spear,  &sword,     &halberd,    &axe,    &mace,   &sabre,   &bow,
        &oar,    &banner, &fan,       &roundFan,   &scroll, &tablet, &flute,   &whisk,
        &staff,  &bamboo, &ringStaff, &dragonCane, &hoe,    &abacus, &lantern, &writingBrush};
    byHeld[int(what)](ink, make);
}

} // namespace content::art
