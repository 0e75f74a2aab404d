#include "content/art/Bystanders.h"

#include "content/art/Ornaments.h"

namespace content::art {

namespace {

constexpr Color complexion = rgb(0xF6D8B6);

// About 44 wide, around the origin.
void head(Ink& ink, const Attire& attire)
{
    ink.skin("-18,-12 0,-24 18,-14 21,4 14,20 2,24 -14,14", complexion, [&] {
        ink.flat("-24,16 -24,-16 0,-30 24,-16 20,-10! 2,-12 -8,-2! -13,16!", attire.hair);
        ink.flat(oval(4, 10, 5, 3), rgb(0xE88A7A, 0.45));
    });
    for (const double x : {3.0, 15.0})
        ink.line(Line{{x - 3.5, 1}, {x, 2}, {x + 3.5, 1}}, 2.2);
    ink.line("7,15 10,16 13,15", 2, palette::darkVermilion);
    if (attire.hasBeard) ink.lock("9,19 10,34 6,52", 13, attire.hair);
}

} // namespace

void mirrored(Ink& ink, const Ink::Do& drawing)
{
    ink.warped([](Spot spot) { return Spot{-spot.x, spot.y}; }, drawing);
}

void seatedScholar(Ink& ink, const Attire& attire, bool isSpeaking)
{
    ink.shape("-8,-112 20,-108 36,-80 44,-44 76,-24 80,0! -78,0! -66,-26 -46,-56 -36,-94", attire.robe, [&] {
        ink.cord("-10,-112 8,-88 20,-62", 8, attire.trim);
        ink.cord("20,-110 14,-92 4,-78", 7, attire.trim);
        ink.line("-50,-12 -16,-24 30,-16 66,-10", 2);
    });
    const Spot hand = isSpeaking ? Spot{72, -96} : Spot{58, -48};
    ink.skin(oval(hand.x, hand.y, 9, 7), complexion);
    ink.shape(isSpeaking ? "-26,-96 6,-80 34,-78 62,-102! 68,-80 52,-34! 10,-38 -24,-58"
                         : "-26,-96 2,-76 26,-62 50,-60! 50,-14! 6,-22 -30,-54",
              lighter(attire.robe, 0.12),
              [&] { ink.cord(isSpeaking ? "62,-102 66,-78 52,-34" : "50,-60 51,-36 50,-14", 12, attire.trim); });
    ink.at({5, -130}, [&] {
        ink.ribbon("-16,-22 -34,-10 -38,14 -50,28", 7, attire.trim);
        head(ink, attire);
        ink.shape("-20,-14! -18,-40 2,-46 14,-36 18,-16! 0,-21", darker(attire.trim, 0.3));
    });
}

void lady(Ink& ink, const Attire& attire, const Ink::Do& inHand)
{
    ink.ribbon("-20,-236 -58,-196 -62,-130 -100,-84 -132,-92", 15, attire.trim);
    ink.shape("-20,-196! 22,-196! 28,-120 36,-40 54,0! -10,4 -92,0! -48,-34 -30,-110", lighter(attire.robe, 0.45), [&] {
        for (const char* fold : {"-8,-180 -16,-80 -48,-4", "6,-180 6,-80 -4,0", "16,-170 22,-70 32,-2"})
            ink.line(fold, 1.8, darker(attire.robe, 0.3));
        ink.cord("-92,-4 -10,0 54,-4", 12, attire.robe);
    });
    ink.shape("-8,-262 12,-260 26,-240 24,-190! -22,-190! -28,-240", attire.robe,
              [&] { ink.cord("-6,-262 8,-238 14,-260", 6, ivory); });
    ink.cord("-22,-196 24,-196", 13, attire.trim);
    ink.ribbon("12,-194 22,-140 14,-84", 8, coral);
    ink.at({52, -222}, [&] {
        inHand();
        ink.skin(oval(0, 0, 8, 6), complexion);
    });
    ink.shape("-20,-250 -2,-226 20,-216 44,-228! 48,-184 32,-126! 2,-156 -24,-208", attire.robe,
              [&] { ink.cord("44,-228 47,-184 32,-126", 10, ivory); });
    ink.at({3, -282, 4, 0.95}, [&] {
        ink.lock("-14,0 -26,34 -30,84", 20, attire.hair);
        ink.shape(oval(-8, -34, 17, 16), attire.hair);
        head(ink, attire);
        ink.cord("-34,-40 8,-26", 3.5, brass);
        blossom(ink, {-18, -18, 0, 0.36}, attire.trim);
    });
}

void rider(Ink& ink, const Color& coat, const Color& cloak)
{
    constexpr Color mane = rgb(0x2E262C);
    const auto leg = [&](Spot hip, Spot knee, Spot hoof, const Color& color) {
        ink.shape(limb(knee, hoof, 11, 7), color);
        ink.shape(limb(hip, knee, 30, 12), color);
        ink.shape(oval(hoof.x, hoof.y, 13, 10), mane);
    };
    leg({-96, -150}, {-130, -78}, {-196, -30}, darker(coat, 0.3));
    leg({84, -150}, {156, -128}, {142, -62}, darker(coat, 0.3));
    for (const char* lock : {"-136,-196 -210,-222 -290,-196", "-136,-190 -204,-190 -270,-150"})
        ink.lock(lock, 34, mane);
    for (const char* lock : {"160,-300 120,-318 78,-312", "140,-276 100,-290 56,-278", "116,-246 80,-256 44,-242"})
        ink.lock(lock, 30, mane);
    ink.shape("162,-300! 160,-332! 180,-304!", coat);
    ink.shape("-146,-180 -110,-216 -20,-204 70,-218 124,-270 166,-306 196,-296 246,-246 240,-226 218,-226 178,-246! "
              "150,-196 122,-136 "
              "60,-112 -40,-118 -120,-130",
              coat, [&] { ink.line("178,-246 168,-262 172,-280", 2.4); });
    ink.gem(196, -276, 4.5, palette::ink);
    leg({-108, -166}, {-170, -112}, {-252, -92}, coat);
    leg({92, -156}, {176, -160}, {244, -118}, coat);
    ink.shape("=-56,-208 48,-214 46,-140 -52,-136", cloak, [&] { ink.cord("-52,-142 46,-146", 8, brass); });
    ink.cord("48,-196 100,-186 140,-178", 7, coral);
    ink.cord("216,-274 212,-230", 5, coral);
    ink.cord("212,-236 140,-236 72,-268", 4, hide);

    ink.shape("14,-326! -50,-344 -120,-330 -190,-352! -164,-304 -196,-270! -110,-262 -20,-268!", cloak,
              [&] { ink.line("0,-312 -80,-306 -160,-300", 2.4); });
    ink.shape(limb({40, -184}, {14, -126}, 14, 11), mane);
    ink.shape(limb({-4, -220}, {42, -186}, 24, 16), steel, [&] { scaleRows(ink, {-34, -250, 100, 90}, 11, steel); });
    ink.shape("-28,-216! -20,-280 6,-328 40,-324 52,-290 24,-216!", steel, [&] {
        scaleRows(ink, {-30, -332, 90, 120}, 11, steel);
    });
    ink.cord("-26,-232 28,-228", 11, brass);
    ink.at({36, -348, 8}, [&] {
        ink.lock("-2,-44 -30,-60 -72,-48", 20, coral);
        head(ink, {});
        ink.metal("-26,18! -24,-18 -2,-42! 20,-22 24,-8! -6,-8! -10,18!", steel);
    });
    ink.cord("-170,-226 300,-352", 6, wood);
    tassel(ink, {292, -348, 50, 0.8}, coral);
    ink.metal("=294,-350 312,-368 366,-370 318,-344", steel);
    ink.shape(limb({20, -304}, {66, -286}, 16, 10), cloak);
    ink.skin(oval(72, -290, 10), complexion);
}

} // namespace content::art
