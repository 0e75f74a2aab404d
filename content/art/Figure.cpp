// Bodies: their build, their dress, how they hold what they carry, and what makes the great ones grand.
#include "content/art/Figure.h"

#include "content/art/Hands.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/art/Weapons.h"

namespace content::art {

namespace {

// What is drawn from the front is turned to the right by moving its middle more than its edges.
double turned(double x, double radius, double by) { return x + by * std::max(1 - x * x / (radius * radius), 0.0); }

// The hand that holds: away from the body, or before the chest.
struct Grip
{
    bool isOut;
    double degrees, above, scale = 1;
};
Grip gripOf(Held what)
{
    switch (what) {
    case Held::glaive:
    case Held::spear:
    case Held::halberd:
    case Held::oar: return {true, -2, 250};
    case Held::banner: return {true, 2, 270};
    case Held::staff:
    case Held::bamboo:
    case Held::ringStaff:
    case Held::dragonCane:
    case Held::hoe: return {true, 1, 230};
    case Held::bow: return {true, 4, 200};
    case Held::lantern: return {true, 3, 0};
    case Held::sword: return {true, -9, 170};
    case Held::sabres: return {true, -8, 0, 1.15};
    case Held::axe:
    case Held::mace: return {false, -33, 235};
    case Held::whisk: return {false, -52, 0};
    case Held::flute: return {false, 58, 0};
    case Held::fan: return {false, 48, 0};
    default: return {false, 38, 0};
    }
}

// What the other hand does.
Gesture gestureOf(const Sitter& sitter, bool isRobed)
{
    using enum Gesture;
    constexpr Gesture armed[] = {rests, onHip, clenches, offers, onHip, clenches, rests};
    constexpr Gesture robed[] = {offers, points, points, offers, rests, points, rests};
    constexpr Gesture ladies[] = {blooms, points, points, offers, blooms, offers, rests};
    return (!isRobed ? armed : sitter.isWoman ? ladies : robed)[int(sitter.looks.mood)];
}
bool isFine(Held what) // so that it is held with care
{
    return what == Held::fan || what == Held::roundFan || what == Held::flute || what == Held::whisk ||
           what == Held::brush;
}

// Nobody looks straight ahead of his shoulders. Some noses are best seen from the side.
Bearing bearingOf(const Sitter& sitter, Facing facing)
{
    constexpr Bearing moods[] = {{19, 0}, {24, 3}, {15, 8}, {22, -5}, {27, 3}, {17, -4}, {26, 7}};
    constexpr double noses[] = {0, 4, -3, -3, 2};
    const Bearing mood = moods[int(sitter.looks.mood)];
    return {(mood.turned + noses[int(sitter.looks.nose)]) * (sitter.isWoman ? 0.75 : 1), mood.lowered,
            facing == Facing::left};
}

// How far his shoulders are turned to the right, and how much the far one is raised.
struct Shoulders
{
    double turned, slope;
};
Shoulders shouldersOf(Mood mood, bool isRobed)
{
    constexpr Shoulders armed[] = {{9, 0.03}, {-4, 0.05}, {2, -0.03}, {14, 0.07}, {-6, 0.06}, {4, 0.04}, {15, 0}};
    constexpr Shoulders robed[] = {{16, 0.03}, {4, 0.05}, {8, -0.02}, {17, 0.06}, {0, 0.07}, {12, 0.04}, {20, 0}};
    return (isRobed ? robed : armed)[int(mood)];
}

// Of arms and glory a head's picture would catch only scraps at its edges.
enum class Extent
{
    head,
    halfBody
};

class Tailor
{
public:
    Tailor(Ink& ink, const Sitter& sitter, Extent extent, Facing facing = Facing::right)
        : ink(ink),
          sitter(sitter),
          looks(sitter.looks),
          quality(sitter.quality),
          cloth(looks.cloth),
          accent(looks.accent),
          fitting(fittingOf(quality)),
          armour(armourOf(quality, cloth)),
          tanned(mix(hide, cloth, 0.35)),
          grip(gripOf(looks.held)),
          gesture(gestureOf(sitter, isRobed())),
          bearing(bearingOf(sitter, facing)),
          shoulders(shouldersOf(looks.mood, isRobed())),
          isWhole(extent == Extent::halfBody)
    {}

    void draw()
    {
        splendour();
        head([&] { ink.warped(wornBehind(bearing), [&] { behindHead(ink, sitter); }); });
        body([&] {
            hasWideFarSleeve() ? wideFarArm() : upperArm({104, 172}, farElbow());
            if (!isRobed()) upperArm({-102, 172}, nearElbow);
            trunk();
            if (hasPauldrons()) pauldron(1);
            if (!hasWideFarSleeve()) farForearm();
        });
        const bool isShouldered = !grip.isOut && grip.above > 0;
        body([&] {
            nearArm();
            if (hasPauldrons()) pauldron(-1);
            if (looks.dress == Dress::fur) furCollar();
        });
        if (isWhole && isShouldered) hand();
        head([&] {
            face(ink, sitter, bearing);
            ink.warped(worn(bearing), [&] {
                beard(ink, sitter);
                onHead(ink, sitter);
            });
        });
        if (isWhole && !isShouldered) hand();
    }
    void dressedTrunk()
    {
        if (looks.dress == Dress::bare) return bareChest();
        woven(torso, looks.dress == Dress::mantle ? accent : cloth,
              {"-70,230 -58,290 -40,330", "72,230 62,290 44,330", "-56,380 -70,490", "60,380 76,490"});
        neck();
        switch (looks.dress) {
        case Dress::court: return court();
        case Dress::mantle: return mantle();
        case Dress::gown: return gown();
        case Dress::leather: return leather();
        case Dress::scales:
        case Dress::plate:
        case Dress::sashed: return cuirass();
        case Dress::fur: crossedCollar(accent); return belt();
        default:
            if (quality == 0) ink.tile("=38,250 70,246 73,280 41,284", lighter(cloth, 0.25)); // a patch
            crossedCollar(accent);
            sash(340, darker(accent, 0.15));
        }
    }

private:
    // --- Where things are
    Spot built(Spot s) const
    {
        constexpr double widths[] = {0.88, 1, 1.14, 1.12};
        const double belly = std::exp(-std::pow((s.y - 345) / 95, 2)) * (1 - smooth(100, 170, std::abs(s.x)));
        const double girth = looks.build == Build::stout ? 0.3 : sitter.isWoman ? -0.14 : 0;
        const double width = widths[int(looks.build)] * (sitter.isWoman ? 0.86 : 1) * (1 + girth * belly);
        return {turned(s.x, 110, shoulders.turned) * width, s.y - 10 - s.x * shoulders.slope};
    }
    void body(const Ink::Do& drawing)
    {
        ink.warped([this](Spot s) { return built(s); }, drawing);
    }
    void head(const Ink::Do& drawing)
    {
        constexpr double tilts[] = {1, 3, 5, -5, -4, -2, 3}; // by mood
        ink.at({4, 0, tilts[int(looks.mood)], 1.12}, drawing);
    }
    bool isRobed() const { return looks.dress >= Dress::robe && looks.dress <= Dress::gown; }
    bool hasWideFarSleeve() const { return isRobed() || looks.dress == Dress::sashed; }
    bool hasPauldrons() const { return looks.dress >= Dress::leather || (looks.dress == Dress::bare && quality >= 2); }

    // --- Behind him
    void splendour()
    {
        const bool isArmed = !isRobed();
        if (quality == 4) {
            if (isWhole) ink.glow(0, 10, 245, lighter(accent, 0.45).faded(0.5));
            looks.dress >= Dress::scales ? flags() : halo();
        }
        if (quality == 4 && !isArmed && isWhole)
            ink.ribbon("-286,480 -250,400 -272,300 -200,260 -156,120 -180,-30 -120,-150 0,-190 120,-150 180,-30 "
                       "156,120 200,260 272,300 250,400 286,480",
                       36, lighter(accent, 0.2));
        if (quality == 3 && !isArmed)
            ink.both([&] { ink.ribbon("110,250 190,250 250,310 226,400 270,480", 36, lighter(accent, 0.2)); });
        if (quality >= 2 && isArmed) {
            const Color cape = looks.dress == Dress::sashed ? darker(cloth, 0.45) : darker(accent, 0.2);
            ink.shape(quality == 2 ? "-100,124! 100,120! 170,230 214,490! -200,490! -160,240"
                                   : "-100,124! 100,116! 196,170 262,280 300,400! 256,392! 270,490! -230,490! -180,250",
                      cape, [&] {
                          for (const char* fold :
                               {"140,170 210,290 250,400", "150,280 190,400 200,490", "-150,300 -180,400 -190,490"})
                              ink.line(fold, 12, darker(cape, 0.4));
                      });
        }
    }
    void flags()
    {
        for (const double turn : {-46, 46, -25, 25}) {
            ink.at({0, 230, turn}, [&] {
                ink.warped([turn](Spot s) { return Spot{turn < 0 ? -s.x : s.x, s.y}; },
                           [&] {
                               const Path silk = "0,-330! 40,-292 92,-236! 44,-214 0,-190!";
                               ink.shape(ragged(silk, 22), brass);
                               ink.shape(silk, accent, [&] { cloudCurl(ink, {34, -250, 30, 0.8}, brass); });
                               ink.cord("0,0 0,-336", 7, hide);
                               ink.metal("|0,-366! 7,-344 0,-330!", brass);
                           });
            });
        }
    }
    void halo()
    {
        Line ring;
        for (int i = 0; i <= 24; ++i)
            ring.push_back({4 + 138 * std::sin(i * 0.2618), -10 + 138 * std::cos(i * 0.2618)});
        for (int i = -3; i <= 3 && !isRobed(); ++i)
            ink.at({4, -10, i * 33.0}, [&] { flame(ink, {0, -134, 0, 0.8}, coral); });
        ink.cord(ring, 7, brass);
    }

    // --- Cloth
    void woven(const Path& path, const Color& color, std::initializer_list<const char*> folds = {},
               const Ink::Do& on = {})
    {
        ink.shape(path, color, [&] {
            if (quality >= 2)
                brocade(ink, {-230, 120, 460, 380}, 44, quality >= 3 ? brass.faded(0.75) : lighter(color, 0.3));
            for (const char* fold : folds) {
                ink.at({4, 1}, [&] { ink.line(fold, 10, darker(color, 0.6).faded(0.25)); });
                ink.line(fold, 2.4, darker(color, 0.7));
            }
            if (on) on();
        });
    }
    void border(const Path& path, double width, const Color& color)
    {
        ink.cord(path, width, color, [&] {
            if (quality < 2) return;
            const Line way = path.traced(false);
            for (std::size_t i = 1; i < way.size(); i += 2)
                ink.at({way[i].x, way[i].y, 0, width / 24},
                       [&] { ink.flat("|=0,-6 5,0 0,6", quality >= 3 ? brass : lighter(color, 0.4)); });
        });
    }
    void neck()
    {
        ink.skin("-41,20! -38,92 -58,120! 0,190! 44,122! 20,96 18,40!", sitter.skin(), [&] {
            if (!sitter.isWoman) ink.line("-27,66 -15,100 -4,126", 2.6, rgb(0x8A4A36, 0.4));
        });
    }
    void crossedCollar(const Color& color)
    {
        ink.cord("-27,102 -16,140 14,178", 11, ivory);
        border("-40,106 -26,150 8,196", 20, color);
        ink.cord("27,102 12,146 -20,190", 11, ivory);
        border("40,106 22,158 -26,224 -92,300", 20, color);
    }
    void sash(double y, const Color& color)
    {
        ink.at({0, y}, [&] {
            for (const char* end : {"0,10 -18,80 -10,200", "0,10 22,70 26,190"})
                ink.cord(end, 20, color);
            border("-93,-4 -46,4 0,6 46,4 93,-4", 32, color);
            quality >= 2 ? ink.metal(oval(0, 6, 19), quality >= 3 ? brass : jadeGreen)
                         : ink.shape(oval(0, 6, 14, 17), color);
            if (quality >= 3) ink.gem(0, 6, 9, jadeGreen);
        });
    }
    void belt()
    {
        ink.cord("-94,340 -46,350 0,352 46,350 94,340", 44, accent);
        ink.cord("-95,342 -46,352 0,354 46,352 95,342", 20, hide, [&] {
            for (const double x : {-76, -52, 52, 76})
                ink.gem(x, 353 - x * x / 900, 5, fitting);
        });
        quality >= 2 ? beastFace(ink, {0, 352, 0, 0.7 + quality * 0.12}, fitting)
                     : ink.metal("|=0,337 19,337 19,371 0,371", fitting);
    }
    void scarf()
    {
        ink.lock("4,150 -14,186 -34,226", 24, accent);
        ink.lock("4,150 28,182 36,216", 22, accent);
        ink.shape("|0,116 26,108 34,94! 58,116 40,144 0,158", accent,
                  [&] { ink.both([&] { ink.line("44,112 26,132 2,142", 2.2); }); });
        ink.shape(oval(4, 154, 12), accent);
    }
    void furCollar()
    {
        const bool isTiger = looks.build == Build::stout && quality < 2;
        ink.both([&] {
            ink.shape(ragged("30,98 84,108 138,140 146,186 90,192 44,214 8,200 30,150", 15),
                      isTiger        ? rgb(0xE39A3B)
                      : quality >= 3 ? ivory
                                     : rgb(0xB79C78),
                      [&] {
                          if (isTiger) return stripes(ink, {20, 110, 130, 100}, 38);
                          for (const char* tuft :
                               {"56,130 62,156", "88,136 98,164", "116,146 126,170", "44,168 40,192"})
                              ink.line(tuft, 2.4, hide.faded(0.6));
                      });
        });
    }

    // --- The trunk, by dress
    static constexpr const char* torso = "|0,104 36,104 72,122 112,142! 104,230 89,335 96,385 116,500! 0,500!";
    void trunk()
    {
        dressedTrunk();
        const auto away = [side = bearing.isMirrored ? -1 : 1](Spot s) { return Spot{s.x * side, s.y}; };
        ink.inside(torso, [&] { // on the side that the light doesn't reach
            ink.warped(away, [&] {
                for (const char* shade :
                     {"120,90! 40,90 56,200 44,300 62,510 140,510!", "120,90! 60,90 72,200 62,300 80,510 140,510!",
                      "120,90! 78,90 88,200 78,300 96,510 140,510!"})
                    ink.flat(shade, rgb(0x3A1830, 0.09));
            });
        });
    }
    void bareChest()
    {
        ink.shape("|0,40 29,40! 34,96 72,120 112,142! 104,230 89,335 0,360", sitter.skin(), [&] {
            const Color muscle = rgb(0x7A3E2C);
            ink.flat("-40,40! 40,40! 40,96! 10,110 -40,80!", muscle.faded(0.3));
            ink.both([&] {
                ink.line("8,142 36,134 70,136", 2.4, muscle);
                ink.line("2,180 6,222 46,238 88,214", 3.2, muscle);
                if (looks.build != Build::stout)
                    ink.line("4,272 24,278 42,270", 2.2, muscle), ink.line("4,304 22,310 38,302", 2.2, muscle);
                if (quality >= 3) cloudCurl(ink, {52, 190, 0, 1.2}, accent);
            });
        });
        ink.both([&] {
            if (quality < 2) woven("46,108! 76,120 112,142! 106,230 92,340! 66,344! 70,240 56,170", cloth);
        });
        woven("|0,350 92,340! 100,390 118,500! 0,500!", cloth, {"-50,380 -64,490", "50,380 66,490"});
        if (quality >= 2) ink.cord("-84,130 0,230 88,320", 22, hide);
        for (int i = -4; i <= 4 && quality >= 1; ++i)
            ink.at({i * 12.0, 166 - i * i * 3.4, i * -12.0}, [&] { ink.tile("|0,-5 5,-4 0,22!", ivory); });
        belt();
    }
    void court()
    {
        ink.shape("|0,100 28,96! 40,140! 0,170", ivory);
        ink.shape("|0,122 28,112 36,100! 70,122! 60,200! 0,200!", cloth);
        border("-42,104 -30,130 0,142 30,130 42,104", 15, accent);
        ink.shape("|=0,186 52,186 52,290 0,290", brass);
        ink.tile("|=0,193 45,193 45,283 0,283", darker(accent, 0.3));
        for (const auto& [x, y] : {Spot{-16, 266}, {20, 250}, {-12, 232}})
            cloudCurl(ink, {x, y, 0, 0.75}, ivory);
        ink.gem(22, 212, 10, coral);
        ink.cord("-100,338 -50,358 0,362 50,358 100,338", 22, dye::black);
        for (const double x : {-72, -36, 0, 36, 72})
            ink.at({x, 362 - x * x / 440, x * -0.2},
                   [&] { ink.shape("|=0,-10 12,-10 12,10 0,10", quality >= 3 ? brass : jadeGreen); });
    }
    void mantle()
    {
        crossedCollar(lighter(accent, 0.35));
        sash(330, darker(cloth, 0.3));
        ink.both([&] {
            woven("46,104! 76,118 114,140! 108,230 104,340 126,500! 58,500! 50,330 56,200", cloth);
            border("44,100 56,170 52,260 52,380 60,500", 24,
                   quality == 4 || cloth.red < 0.8 ? darker(accent, 0.25) : dye::black);
            if (quality >= 3)
                ink.metal("48,102! 92,112 140,126! 128,156 104,160! 92,182 66,178! 60,140",
                          quality == 4 ? brass : accent,
                          [&] { cloudCurl(ink, {92, 142, 20, 0.75}, quality == 4 ? hide : brass); });
        });
    }
    void gown()
    {
        ink.shape("|0,186 40,176 70,186! 86,260! 0,260!", accent,
                  [&] { blossom(ink, {0, 218, 0, 0.7}, lighter(cloth, 0.3)); });
        ink.both([&] { border("34,104 42,160 36,210 22,262", 20, lighter(accent, 0.45)); });
        woven("|0,266 92,256! 92,340 130,500! 0,500!", lighter(accent, 0.25),
              {"-50,290 -58,390 -76,490", "52,290 62,390 84,490"});
        sash(268, darker(accent, 0.15));
        if (quality < 2) return;
        ink.line("-26,112 -16,140 0,150 16,140 26,112", 3.4, brass);
        ink.gem(0, 155, 7, accent);
    }
    void leather()
    {
        crossedCollar(darker(cloth, 0.3));
        ink.shape("|0,186 44,178 54,126! 78,128! 84,190 100,214! 89,340! 0,350", tanned,
                  [&] { plateRows(ink, {-100, 230, 200, 110}, 20, lighter(tanned, 0.15), accent); });
        ink.both([&] {
            ink.gem(64, 186, 7, fitting);
            ink.shape("20,360! 94,350! 114,460! 34,476!", tanned,
                      [&] { plateRows(ink, {10, 370, 110, 110}, 20, lighter(tanned, 0.15), accent); });
        });
        belt();
        scarf();
    }
    void cuirass()
    {
        const auto mail = [&](const Box& box) { return [&, box] { scaleRows(ink, box, 19, armour); }; };
        ink.both([&] {
            ink.shape("14,360! 94,346! 124,500! 30,500!", armour,
                      [&] { plateRows(ink, {10, 370, 120, 130}, 18, armour, accent); });
            ink.cord("16,366 30,500", 10, fitting);
        });
        ink.shape("|0,140 50,118 96,140! 102,220 88,345! 0,355", armour, mail({-105, 125, 210, 225}));
        if (looks.dress == Dress::plate) {
            ink.metal("|0,160! 52,138! 96,156! 92,222! 46,244! 0,276!", fitting);
            ink.metal("|0,170! 52,148! 87,162! 84,216! 42,236! 0,264!", armour,
                      [&] { ink.both([&] { cloudCurl(ink, {56, 192, -20, 1}, fitting); }); });
            ink.metal("|=0,196 24,226 0,262", fitting);
            ink.gem(0, 228, 9, accent);
            ink.cord("-96,276 0,290 96,276", 9, accent);
        } else {
            ink.metal(oval(0, 244, 42), fitting);
            ink.metal(oval(0, 244, 32), steel, [&] { ink.line("-20,244 -14,228 2,222", 7, rgb(0xFFFFFF)); });
        }
        if (looks.dress == Dress::sashed) {
            woven("40,104! 76,118 116,140! 108,230 94,345 126,500! -40,500! -70,345! 10,240", cloth,
                  {"80,180 50,270 -10,336", "40,380 50,490"});
            border("44,104 28,196 -14,276 -76,344", 20, accent);
        }
        belt();
        scarf();
    }
    void pauldron(double side)
    {
        if (looks.dress == Dress::sashed && side > 0) return;
        const Color plates = looks.dress == Dress::leather ? lighter(tanned, 0.1) : armour;
        ink.warped([side](Spot s) { return Spot{s.x * side, s.y}; },
                   [&] {
                       for (int layer = std::min(quality, 2); layer >= 0; --layer)
                           ink.at({layer * 9.0, layer * 25.0}, [&] {
                               ink.metal("74,124! 116,122 148,148 158,186! 122,184 92,196! 84,160", plates,
                                         [&] { ink.even("90,194 122,182 160,184", 12, quality ? fitting : accent); });
                           });
                       if (quality == 4) ink.metal("110,130! 150,112 176,74! 176,116! 196,112! 160,160!", brass);
                       if (quality >= 3) beastFace(ink, {120, 152, 24, 1.15}, brass);
                   });
    }

    // --- Arms
    static constexpr Spot nearElbow{-142, 298};
    Spot farElbow() const
    {
        return gesture == Gesture::onHip ? Spot{168, 274} : gesture == Gesture::rests ? Spot{142, 296} : Spot{152, 304};
    }
    void upperArm(Spot shoulder, Spot elbow)
    {
        const bool isBare = looks.dress == Dress::bare;
        ink.shape(limb(shoulder, elbow, 35, 29), isBare ? sitter.skin() : cloth, [&] {
            ink.at({elbow.x, elbow.y},
                   [&] { ink.both([&] { ink.line("28,-50 12,-34 -4,-32", 2.2, palette::ink.faded(0.6)); }); });
        });
    }
    void forearm(Spot elbow, Spot wrist)
    {
        const Color guard = looks.dress >= Dress::scales  ? armour
                            : looks.dress == Dress::tunic ? lighter(cloth, 0.2)
                                                          : hide;
        ink.shape(limb(elbow, wrist, 29, 20), guard, [&] {
            const double degrees = std::atan2(wrist.y - elbow.y, wrist.x - elbow.x) * 57.3;
            ink.at({wrist.x, wrist.y, degrees}, [&] {
                for (const char* strap : {"-8,-34 -4,0 -8,34", "-50,-36 -45,0 -50,36"})
                    ink.cord(strap, 8, quality >= 2 ? fitting : accent);
            });
        });
    }
    void wideFarArm()
    {
        if (gesture > Gesture::onHip) {
            farHand({196, 256});
            return ink.warped([](Spot s) { return Spot{-s.x, s.y}; }, [&] { raisedSleeve(); });
        }
        woven("84,126! 124,146 152,240 186,370 200,520! 80,520!", cloth,
              {"122,210 134,320 160,440", "108,300 116,400 124,490"});
    }
    void farForearm()
    {
        constexpr Spot wrists[] = {{150, 392}, {126, 338}, {200, 238}, {204, 266}}; // by gesture
        farHand(wrists[int(gesture)]);
        forearm(farElbow(), wrists[int(gesture)]);
    }
    void farHand(Spot wrist)
    {
        constexpr double degrees[] = {180, 222, 22, 64, 20, 30}; // by gesture
        ink.at({wrist.x, wrist.y, degrees[int(gesture)], sitter.isWoman ? 0.88 : 1},
               [&] { ink.at({0, -12}, [&] { art::hand(ink, gesture, sitter.skin()); }); });
    }
    Color cuff() const { return looks.dress == Dress::gown ? lighter(accent, 0.45) : accent; }
    void raisedSleeve()
    {
        woven("-82,126! -120,144 -146,212 -188,244! -216,330 -204,450 -160,470 -112,370 -94,240", cloth,
              {"-116,190 -128,280 -150,400", "-156,240 -172,330 -176,440"});
        border("-188,244 -212,330 -204,444", 22, cuff());
    }
    void nearArm()
    {
        if (!isRobed()) return forearm(nearElbow, grip.isOut ? Spot{-192, 270} : Spot{-66, 296});
        if (grip.isOut) return raisedSleeve();
        woven("-82,126! -122,146 -152,240 -176,340 -160,440 -104,490 -66,460! -56,360 -62,266! -98,262! -94,200", cloth,
              {"-98,262 -126,280 -140,310", "-100,300 -116,380 -104,470", "-124,180 -130,220 -124,262"});
        border("-62,264 -56,360 -68,464", 24, cuff());
    }
    void hand()
    {
        const Spot at = built(grip.isOut ? Spot{-204, 262} : Spot{-40, 292});
        ink.at({at.x, at.y, grip.degrees}, [&] {
            const bool isPole = grip.isOut && grip.above > 200;
            ink.at({0, 0, 0, grip.scale},
                   [&] { held(ink, looks.held, {quality, accent, grip.above, isPole ? 260.0 : 80.0}); });
            ink.at({0, 0, 0,
                    sitter.isWoman                ? 0.78
                    : looks.build >= Build::broad ? 1.1
                                                  : 0.95},
                   [&] {
                       ink.warped([&](Spot s) { return Spot{grip.isOut ? s.x : -s.x, s.y}; },
                                  [&] { art::grip(ink, sitter.skin(), isFine(looks.held)); });
                   });
        });
    }
    Ink& ink;
    const Sitter& sitter;
    const Looks& looks;
    const int quality;
    const Color cloth, accent, fitting, armour, tanned;
    const Grip grip;
    const Gesture gesture;
    const Bearing bearing;
    const Shoulders shoulders;
    const bool isWhole;
};

// Nobody stands like a post: the bold lean forward, the sly lean back, and women carry their weight on one hip.
Ink::Warp stanceOf(const Sitter& sitter)
{
    constexpr double leans[] = {6, -14, -24, 14, 22, 10, -12}; // by mood: how far the hips are from under the head
    const double lean = leans[int(sitter.looks.mood)], sway = sitter.isWoman ? 13 : 4;
    return [=](Spot s) {
        const double down = std::max(s.y - 90, 0.0) / 380,
                     near = 1 - smooth(120, 175, -s.x); // what he holds stays straight
        return Spot{s.x + (lean * down - sway * std::sin(down * 4.6)) * near, s.y};
    };
}

// So much of the figure lies on the canvas.
void show(Canvas& canvas, const Sitter& sitter, Extent extent, const Box& seen, double weight,
          Facing facing = Facing::right)
{
    const double scale = canvas.width() / seen.width, side = facing == Facing::left ? -1 : 1;
    const double left = side < 0 ? -seen.right() : seen.x;
    const auto faced = [side, stance = stanceOf(sitter)](Spot s) {
        s = stance(s);
        return Spot{s.x * side, s.y};
    };
    Ink::draw(canvas, weight, [&](Ink& ink) {
        ink.at({-left * scale, -seen.y * scale, 0, scale},
               [&] { ink.warped(faced, [&] { Tailor(ink, sitter, extent, facing).draw(); }); });
    });
}

} // namespace

void attire(Ink& ink, const Sitter& sitter) { Tailor(ink, sitter, Extent::halfBody).dressedTrunk(); }

void halfBody(Canvas& canvas, const Sitter& sitter)
{
    show(canvas, sitter, Extent::halfBody, {-320, -256, 640, 720}, canvas.width() / 295.0);
}
void headOf(Canvas& canvas, const Sitter& sitter, Facing facing)
{
    show(canvas, sitter, Extent::head, {-134, -150, 280, 280}, canvas.width() / 118.0, facing);
}

} // namespace content::art
