// Hair, hats and helmets. Each has a part behind the body and a part on the face.
#include "content/art/Figure.h"
#include "content/art/Ornaments.h"

namespace content::art {

namespace {

constexpr Color gauze = rgb(0x34303C), straw = rgb(0xD8B468), silver = rgb(0xDCE2E8);

class Hatter
{
public:
    Hatter(Ink& ink, const Sitter& sitter)
        : ink(ink),
          sitter(sitter),
          quality(sitter.quality),
          hair(sitter.hair()),
          cloth(sitter.looks.cloth),
          accent(sitter.looks.accent),
          fitting(fittingOf(quality)),
          shine(hair.red > 0.7 ? darker(hair, 0.3) : mix(hair, rgb(0xAFB4D0), 0.3)),
          helm(armourOf(quality, cloth))
    {}

    // --- Hair
    void gloss() // where the light from above glides over the crown
    {
        const Path arc = sitter.isWoman ? "-52,-36 -34,-60 0,-69 34,-60 52,-36" : "-50,-34 -33,-55 0,-63 33,-55 50,-34";
        for (const double wide : {13, 8, 4})
            ink.even(arc, wide, lighter(shine, 0.2).faded(0.13));
    }
    void tress(const Path& path, double width)
    {
        ink.lock(path, width, hair, [&] { ink.line(path, 2, shine); });
    }
    void bun(double x, double y, double width, double height)
    {
        ink.shape(oval(x, y, width, height), hair, [&] {
            for (const double bend : {-0.6, -0.15, 0.35})
                ink.line(Line{{x, y + height}, {x + bend * width, y}, {x + bend * width * 0.3, y - height * 0.85}}, 2,
                         shine);
        });
    }
    void swept()
    {
        ink.shape("|0,-80 40,-70 56,-36 52,8! 46,-8 43,-30! 25,-45 0,-43!", hair, [&] {
            gloss();
            ink.both([&] {
                for (const char* strand : {"8,-48 7,-62 3,-76", "24,-50 20,-64 10,-76", "46,-36 38,-58 22,-72"})
                    ink.line(strand, 2.2, shine);
            });
        });
        if (sitter.age == 0) fringe();
    }
    void fringe()
    {
        for (const char* lock :
             {"20,-56 40,-38 47,-2", "-6,-60 -38,-42 -48,6", "6,-60 -14,-44 -24,-18", "4,-60 14,-42 10,-22"})
            tress(lock, 15);
    }
    void parted()
    {
        ink.shape("|0,-82 42,-72 60,-32 54,16! 46,-8 28,-33 0,-48!", hair, [&] {
            gloss();
            ink.both([&] {
                for (const char* strand : {"6,-56 32,-42 52,-10", "8,-68 36,-56 55,-26"})
                    ink.line(strand, 3, shine);
            });
        });
        if (sitter.age < 2) ink.both([&] { tress("44,-24 48,20 42,60 48,100", 9); });
    }
    void ownHair() { sitter.isWoman ? parted() : swept(); }
    void nape()
    {
        ink.shape(sitter.isWoman ? "|0,-78 42,-68 58,-30 56,20 40,56! 0,56!"
                                 : "|0,-78 42,-68 57,-30 52,12 36,40! 0,40!",
                  darker(hair, 0.15));
    }
    void loose()
    {
        ink.shape("|0,-80 46,-68 66,-20 70,60 84,150 70,230! 0,200!", darker(hair, 0.1),
                  [&] { ink.both([&] { ink.line("58,10 60,70 72,140", 3, shine); }); });
    }
    void untied() { sitter.isWoman ? loose() : nape(); }
    void wild()
    {
        ink.shape("|0,-108! 16,-90! 44,-106! 48,-82! 82,-80! 70,-54! 100,-34! 78,-18! 104,16! 80,20! 98,66! 74,58! "
                  "82,116! 50,96! 0,100",
                  hair, [&] {
                      ink.both([&] {
                          for (const char* strand : {"50,-60 72,-72", "60,-20 90,8", "60,30 86,60"})
                              ink.line(strand, 3, shine);
                      });
                  });
    }
    void tail()
    {
        for (const char* lock : {"-8,-92 -46,-118 -92,-84 -104,0 -140,80", "-8,-92 -44,-104 -74,-60 -76,30 -100,120"})
            tress(lock, 40);
        ink.ribbon("-14,-90 -60,-84 -100,-110 -146,-92", 13, accent);
        nape();
    }
    void streamers()
    {
        ink.ribbon("-40,-44 -84,-26 -104,16 -146,36", 20, accent);
        ink.ribbon("-40,-44 -72,-4 -76,50 -108,96", 20, accent);
        nape();
    }
    void pin(double y) { ink.cord(Line{{-50, y + 3}, {50, y - 3}}, 5, quality >= 2 ? brass : wood); }
    void dangle(double x, double y)
    {
        for (int i = 0; i < 3; ++i) {
            const double at = x + (i - 1) * 7, length = i == 1 ? 48 : 34;
            ink.even(Line{{x, y}, {at, y + 12}, {at, y + length}}, 1.8, brass);
            ink.gem(at, y + length, 3.6, i == 1 ? accent : ivory);
        }
        ink.gem(x, y, 6, brass);
    }

    // --- Common people
    void topknot()
    {
        bun(0, -96, 22, 22);
        swept();
        ink.cord("-20,-80 0,-77 20,-80", 10, accent);
    }
    void headband()
    {
        topknot();
        ink.cord("-55,-28 -30,-38 0,-41 30,-38 55,-28", 16, accent);
    }
    void turban()
    {
        ownHair();
        ink.shape("-20,-84! -52,-112! -46,-84 -70,-84! -40,-62!", accent);
        ink.shape("|0,-94 40,-84 61,-52 58,-18! 32,-34 0,-38", sitter.isWoman ? accent : cloth, [&] {
            for (const char* fold : {"-58,-30 -10,-54 44,-80", "-56,-52 -20,-72 16,-92", "58,-32 30,-48 0,-56"})
                ink.line(fold, 2.4);
            ink.even("-60,-22 -30,-37 0,-41 30,-37 60,-22", 8, sitter.isWoman ? cloth : accent);
        });
        if (quality >= 2) beastFace(ink, {0, -56, 0, 0.5}, brass);
    }
    void brim(const Path& edge, const Color& color)
    {
        ink.shape(edge, color, [&] {
            for (double x = -130; x <= 130; x += 26)
                ink.line(Line{{0, -118}, {x, -26}}, 1.6, darker(color, 0.45));
            ink.line("-70,-66 0,-56 70,-66", 4, accent);
        });
    }
    void strawHat()
    {
        ownHair();
        ink.line("-48,-20 -38,54 0,84 38,54 48,-20", 2.6, hide);
        brim("|0,-116! 60,-76 122,-42! 66,-32 0,-32", straw);
    }
    void bald()
    {
        ink.line("-32,-44 -22,-55 -6,-59", 6, rgb(0xFFF6DC, 0.6));
        if (sitter.looks.mood == Mood::fierce) ink.cord("-51,-26 -28,-36 0,-39 28,-36 51,-26", 8, accent);
    }
    void mane()
    {
        ownHair();
        for (const char* lock : {"0,-52 -26,-78 -62,-78", "0,-52 28,-80 60,-74", "2,-50 -2,-84 -20,-112",
                                 "-10,-58 -46,-38 -58,30", "14,-58 48,-34 56,28"})
            tress(lock, 22);
        if (quality >= 2) ink.cord("-48,-30 -24,-40 0,-38 24,-40 48,-30", 6, brass);
    }
    void ponytail()
    {
        ownHair();
        if (sitter.isWoman) fringe();
        ink.metal("=-24,-76 -26,-100 2,-104 8,-80", quality >= 2 ? brass : accent);
    }
    void cowl() { ink.shape("|0,-104! 50,-78 76,-16 74,60 90,124! 0,130", darker(cloth, 0.45)); }
    void hood()
    {
        ownHair();
        fringe();
        ink.shape("|0,-106! 52,-80 78,-16 74,60 40,112 0,130! 0,104! 36,80 56,30 52,-22 28,-50 0,-46!", cloth,
                  [&] { ink.both([&] { ink.even("0,-48 28,-52 54,-22 58,30 38,82 0,106", 7, accent); }); });
    }
    void furHat()
    {
        const Color fur = quality >= 3 ? ivory : rgb(0xB08A5C);
        ink.both([&] { ink.shape(ragged("52,-30 72,-20 78,50 66,110 54,50", 9), fur); });
        if (quality >= 3) ink.both([&] { ink.lock("4,-116 24,-150 58,-176", 22, accent); });
        ink.shape("|0,-124! 26,-100 52,-60! 0,-56", accent);
        ink.gem(0, -122, 9, fitting);
        ink.shape(ragged("|0,-76 46,-70 68,-48 62,-22 34,-32 0,-36", 10), fur);
        if (quality >= 3) beastFace(ink, {0, -60, 0, 0.6}, brass);
    }

    // --- Scholars and rulers
    void capBand(const Color& color)
    {
        ink.cord("-54,-34 -28,-45 0,-48 28,-45 54,-34", 15, color);
        if (quality >= 1) ink.shape("|=0,-57 9,-57 9,-39 0,-39", quality >= 3 ? brass : jadeGreen);
    }
    void softCap()
    {
        swept();
        ink.shape("-54,-38! -52,-74 -34,-92! -34,-116 0,-128 30,-114 32,-92! 50,-74 54,-38! 0,-46", darker(cloth, 0.2),
                  [&] {
                      for (const char* fold : {"-30,-88 -38,-56", "28,-88 36,-56", "-6,-120 -10,-96"})
                          ink.line(fold, 2.2);
                  });
        ink.cord("-34,-91 0,-87 33,-91", 7, accent);
        capBand(darker(cloth, 0.4));
    }
    void tallCap()
    {
        swept();
        ink.shape("=-52,-40 -54,-108 -30,-84 30,-84 54,-108 52,-40", darker(gauze, 0.2));
        ink.shape("=-26,-48 -34,-118 22,-150 36,-140 26,-48", gauze, [&] {
            for (int beam = 0; beam <= std::min(quality, 2); ++beam)
                ink.even(Line{{beam * 12 - 12.0, -50}, {beam * 17 - 14.0, -150}}, 3.5, quality ? brass : iron);
        });
        capBand(quality >= 3 ? accent : gauze);
    }
    void capWings()
    {
        ink.both([&] {
            ink.shape(quality ? "40,-58! 100,-70 148,-68 150,-50 100,-48" : "40,-60! 84,-52 102,-16 84,-12 70,-40",
                      gauze);
        });
        nape();
    }
    void wingedCap()
    {
        swept();
        ink.shape("|0,-126 30,-120 39,-96 38,-60! 0,-60", gauze);
        ink.shape("|0,-88 38,-80 55,-56 55,-28! 30,-40 0,-43", lighter(gauze, 0.08));
        ink.gem(0, -60, 8, quality >= 3 ? brass : jadeGreen);
    }
    void ridgedCap()
    {
        swept();
        const Color silk = quality == 3 ? accent : cloth;
        for (const double x : {42, -42, 28, -28, 14, -14, 0})
            ink.shape(limb({x * 1.05, -116 + std::abs(x) * 0.55}, {x * 0.9, -52}, 13, 10), silk);
        capBand(quality == 4 ? accent : gauze);
    }
    void lotusCrown()
    {
        bun(0, -92, 20, 20);
        swept();
        pin(-90);
        for (const double turn : {-48, 48, -24, 24, 0})
            ink.at({0, -74, turn}, [&] { ink.metal("|0,-54! 13,-30 0,0!", quality >= 3 ? ivory : brass); });
    }
    void smallCrown()
    {
        bun(0, -94, 20, 20);
        swept();
        pin(-92);
        ink.metal("|0,-134! 11,-114! 27,-122! 24,-96 21,-74! 0,-72", quality >= 3 ? brass : silver);
        ink.gem(0, -94, 8, accent);
        ink.both([&] { ink.ribbon("48,-94 62,-50 60,10 72,70", 7, quality >= 3 ? accent : cloth); });
    }
    void beadCrown()
    {
        swept();
        ink.shape("|0,-112! 36,-112! 42,-70 54,-36! 0,-46", gauze,
                  [&] { ink.both([&] { ink.even("20,-112 26,-44", 4, brass); }); });
        capBand(brass);
        beastFace(ink, {0, -72, 0, 0.55}, brass);
        ink.shape("=-64,-134 66,-134 88,-112 -84,-112", gauze);
        ink.cord("-85,-110 89,-110", 8, brass);
        for (const double x : {-78, -62, -46, -30, 32, 48, 64, 80})
            for (int bead = 0; bead < 7; ++bead)
                ink.tile(oval(x, -100 + bead * 9.5, 4), bead % 3 == 1 ? accent : bead % 3 ? jadeGreen : ivory);
    }

    // --- Soldiers
    void neckGuard()
    {
        ink.shape("|0,-60 56,-50 70,10 88,74! 40,92 0,80", helm,
                  [&] { plateRows(ink, {-90, -40, 180, 130}, 14, darker(helm, 0.2), accent); });
    }
    void dome(const Path& edge)
    {
        if (sitter.isWoman || sitter.age == 0) ownHair();
        ink.metal(edge, helm, [&] {
            ink.both([&] { ink.line("6,-104 28,-76 36,-38", 2); });
            ink.line("-40,-56 -30,-78 -14,-92", 7, rgb(0xFFFFFF, 0.55));
        });
        ink.cord("-60,-20 -36,-35 -14,-35 0,-28! 14,-35 36,-35 60,-20", 11, fitting);
    }
    void ironCap()
    {
        tassel(ink, {0, -112, 70, 0.7}, accent);
        dome("|0,-102 38,-86 58,-54 60,-22! 0,-32");
        ink.gem(0, -106, 9, fitting);
        ink.both([&] { ink.metal("47,-24! 62,-24! 62,22 48,46! 45,10", helm); });
    }
    void plume()
    {
        for (const char* lock :
             {"0,-128 -14,-166 -58,-168 -92,-124 -128,-104", "0,-128 -16,-150 -50,-140 -70,-96 -96,-62"})
            ink.lock(lock, 34, quality == 2 ? cloth : accent, [&] { ink.line(lock, 2, palette::ink.faded(0.5)); });
        neckGuard();
    }
    void plumeHelmet()
    {
        ink.metal("|=0,-150 6,-128 9,-104 0,-104", fitting);
        dome("|0,-116! 24,-94 54,-64 60,-22! 0,-32");
        ink.metal("|0,-84! 16,-58! 0,-30!", fitting);
        ink.gem(0, -57, 6, accent);
    }
    void wingHelmet()
    {
        ink.metal("|=0,-146 8,-126 7,-100 0,-100", brass);
        dome("|0,-106 36,-90 57,-56 60,-22! 0,-32");
        ink.both([&] {
            for (const char* feather : {"54,-6 82,-22 104,-54", "54,-10 80,-44 94,-88", "52,-14 68,-60 70,-112"})
                ink.lock(feather, 20, quality == 4 ? brass : silver);
            ink.gem(56, -12, 10, accent);
        });
        ink.metal("|0,-96! 9,-72! 26,-76! 16,-48 0,-32!", brass);
        ink.gem(0, -58, 7, accent);
    }
    void hornHelmet()
    {
        ink.both([&] { ink.lock("36,-60 78,-70 102,-106 86,-160", 30, quality >= 3 ? brass : ivory); });
        dome("|0,-102 38,-88 58,-54 60,-22! 0,-32");
        ink.both([&] { ink.metal("46,-26! 64,-26! 64,20 44,52! 47,10", helm); });
        beastFace(ink, {0, -62, 0, 0.85}, fitting);
    }
    void pelt() { ink.shape(ragged("|0,-90 60,-70 80,0 88,90 0,100", 13), quality >= 3 ? accent : dye::orange); }
    void beastHelmet()
    {
        const Color coat = quality >= 3 ? brass : rgb(0xE39A3B);
        ink.both([&] {
            ink.shape(oval(48, -98, 18), coat, [&] { ink.flat(oval(46, -95, 9), hide); });
            ink.tile("=24,-36 38,-32 31,-10", ivory);
        });
        ink.shape("|0,-110 42,-98 64,-58 64,4! 50,-24 28,-35 0,-34", coat, [&] {
            ink.flat("|0,-62 24,-56 36,-34! 0,-30", ivory);
            ink.write("王", 0, -92, 28, palette::ink);
            ink.both([&] {
                for (const char* stripe : {"66,-56 46,-50", "66,-36 50,-34", "56,-84 42,-80"})
                    ink.line(stripe, 6);
                ink.tile("14,-66! 24,-76 38,-76! 30,-65", rgb(0xF8E68A));
                ink.flat(oval(26, -71, 3.6), palette::ink);
            });
        });
        ink.tile("|0,-60 11,-58! 0,-46!", dye::wine);
    }
    void pheasant()
    {
        ink.both([&] {
            const Path feather = "10,-100 34,-166 92,-204 158,-186 196,-120";
            ink.lock(feather, 17, rgb(0xD9A05A), [&] {
                const Line way = feather.traced(false);
                for (std::size_t i = 2; i < way.size(); i += 2)
                    ink.flat(oval(way[i].x, way[i].y, 5), i % 4 ? hide : accent);
            });
        });
        loose();
    }
    void featherCrown()
    {
        ownHair();
        if (!sitter.isWoman) fringe();
        ink.metal("|0,-128! 13,-104! 32,-116! 34,-90! 54,-88! 46,-56! 0,-62", brass,
                  [&] { ink.both([&] { cloudCurl(ink, {26, -78, 10, 0.45}, hide); }); });
        ink.both([&] { ink.shape(oval(52, -62, 12), coral); });
        ink.shape(oval(0, -92, 15), coral);
    }

    // --- Women
    void highBun()
    {
        bun(-2, -112, 30, 40);
        parted();
        ink.cord("-72,-112 60,-84", 4.5, quality >= 2 ? brass : wood);
        if (quality >= 2) dangle(-70, -110);
        ink.metal("|0,-106! 10,-92! 26,-94! 30,-76! 0,-72", quality >= 2 ? brass : accent);
        if (quality == 4) blossom(ink, {48, -66, 0, 0.7}, lighter(accent, 0.3));
        ink.gem(0, -84, 6, accent);
    }
    void twinBuns()
    {
        ink.both([&] {
            ink.ribbon("60,-56 80,-24 74,14 88,44", 12, accent);
            bun(54, -74, 26, 25);
        });
        parted();
        for (const double x : {-26, 26, -13, 13, 0})
            tress(Line{{x * 0.4, -68}, {x, -46}, {x * 1.2, -22}}, 18);
        ink.both([&] { blossom(ink, {48, -56, 0, 0.45}, accent); });
    }
    void loops()
    {
        ink.both([&] {
            const Path loop = "6,-76 12,-126 40,-152 64,-130 52,-96 20,-72";
            ink.cord(loop, 17, hair, [&] { ink.line(loop, 2.4, shine); });
        });
        parted();
        dangle(-66, -58);
        ink.both([&] { ink.metal("4,-76! 30,-92 58,-84! 36,-68", brass); });
        blossom(ink, {0, -82, 0, 0.7}, cloth);
    }
    void sideBun()
    {
        bun(-54, -66, 38, 32);
        parted();
        tress("24,-66 -14,-46 -44,-14", 26);
        ink.cord("-104,-84 -50,-60", 4, jadeGreen);
        blossom(ink, {-50, -52, 0, 0.75}, accent);
        blossom(ink, {-28, -72, 30, 0.45}, dye::rose);
    }
    void braid()
    {
        parted();
        fringe();
        tress("-62,180 -66,214 -56,250", 26);
        for (int knot = 7; knot >= 0; --knot)
            ink.at({-54.0 - knot + knot % 2 * 6, 36.0 + knot * 20, knot % 2 ? 28.0 : -28.0},
                   [&] { bun(0, 0, 14, 18); });
        ink.cord("-74,190 -50,190", 9, accent);
        ink.cord("-54,-36 -28,-52 0,-52 28,-52 54,-36", 7, accent);
        ink.gem(0, -48, 7, cloth);
        for (const char* feather : {"-52,-40 -78,-70 -88,-122", "-52,-40 -86,-52 -116,-86"})
            ink.lock(feather, 19, cloth);
    }
    void veil()
    {
        ink.shape("|0,-60 104,-52! 112,40 126,150! 60,160 0,140", sitter.isWoman ? rgb(0xE6EEE6) : darker(accent, 0.2),
                  [&] { ink.both([&] { ink.line("88,-40 92,50 104,150", 2, iron); }); });
        loose();
    }
    void veilHat()
    {
        ownHair();
        if (!sitter.isWoman) fringe();
        brim("|0,-104 30,-98 42,-72! 116,-50! 64,-38 0,-38", sitter.isWoman ? straw : gauze);
        if (sitter.isWoman) blossom(ink, {-40, -70, 0, 0.55}, ivory);
    }
    void silverHorns()
    {
        parted();
        ink.metal("|0,-96 40,-108 70,-160! 84,-112 56,-76 0,-66", silver,
                  [&] { ink.both([&] { cloudCurl(ink, {46, -94, -35, 0.5}, iron); }); });
        ink.metal("|0,-84 40,-76 60,-52 58,-30! 30,-44 0,-48", silver);
        for (double x = -48; x <= 48; x += 12)
            ink.tile(Path({{x - 4, -46 + x * x / 200}, {x + 4, -46 + x * x / 200}, {x, -29 + x * x / 200}}, true),
                     silver);
        for (const double x : {-32, 0, 32})
            blossom(ink, {x, -66 + std::abs(x) * 0.2, 0, 0.4}, x ? silver : accent);
    }
    void phoenixCrown()
    {
        for (const double turn : {-66, 66, -44, 44, -22, 22, 0})
            ink.at({0, -56, turn}, [&] {
                ink.metal("|0,-92! 14,-70 0,0!", brass);
                ink.gem(0, -68, 6, accent);
            });
        parted();
        ink.metal("|0,-98! 14,-80! 46,-78 60,-46! 28,-56 0,-46!", brass);
        ink.gem(0, -68, 9, coral);
        ink.both([&] { dangle(76, -62); });
    }

private:
    Ink& ink;
    const Sitter& sitter;
    const int quality;
    const Color hair, cloth, accent, fitting, shine, helm;
};

struct Hat
{
    void (Hatter::*behind)(), (Hatter::*on)();
};
using H = Hatter;
// clang-format off
constexpr Hat hats[] = { // by Head
    {&H::nape, &H::topknot},          {&H::streamers, &H::headband},   {&H::nape, &H::turban},
    {&H::nape, &H::strawHat},         {nullptr, &H::bald},             {&H::wild, &H::mane},
    {&H::tail, &H::ponytail},         {&H::cowl, &H::hood},            {&H::nape, &H::furHat},
    {&H::streamers, &H::softCap},     {&H::nape, &H::tallCap},         {&H::capWings, &H::wingedCap},
    {&H::streamers, &H::ridgedCap},   {&H::untied, &H::lotusCrown},    {&H::untied, &H::smallCrown},
    {&H::nape, &H::beadCrown},        {&H::neckGuard, &H::ironCap},    {&H::plume, &H::plumeHelmet},
    {&H::plume, &H::wingHelmet},      {&H::loose, &H::hornHelmet},     {&H::pelt, &H::beastHelmet},
    {&H::pheasant, &H::featherCrown}, {&H::loose, &H::highBun},        {&H::nape, &H::twinBuns},
    {&H::loose, &H::loops},           {&H::loose, &H::sideBun},        {&H::nape, &H::braid},
    {&H::veil, &H::veilHat},          {&H::loose, &H::silverHorns},    {&H::loose, &H::phoenixCrown},
};
// clang-format on
static_assert(std::size(hats) == int(Head::phoenixCrown) + 1);

} // namespace

void behindHead(Ink& ink, const Sitter& sitter)
{
    if (const auto draw = hats[int(sitter.looks.head)].behind) (Hatter(ink, sitter).*draw)();
}

void onHead(Ink& ink, const Sitter& sitter) { (Hatter(ink, sitter).*hats[int(sitter.looks.head)].on)(); }

} // namespace content::art
