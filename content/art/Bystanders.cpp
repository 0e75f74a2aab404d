#include "content/art/Bystanders.h"

#include "content/art/Hands.h"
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
    for (const double x : {3.0, 14.5}) {
        ink.line(Line{{x - 4, 1}, {x, -1.4}, {x + 4, 0}}, 2);
        ink.flat(oval(x + 0.6, 1.8, 1.6, 2.2), palette::ink);
    }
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

void merchant(Ink& ink, const Attire& attire)
{
    const Color straw = rgb(0xE2C078), trousers = darker(attire.robe, 0.4);
    ink.cord("78,4 66,-268", 7, wood);
    for (const double side : {-1.0, 1.0}) {
        const double foot = side < 0 ? -36 : 34;
        ink.shape(limb({10 * side, -92}, {foot, -16}, 17, 10), trousers);
        ink.shape(limb({foot, -8}, {foot + 16, -5}, 9, 6), hide);
    }
    ink.shape(oval(-42, -184, 36, 42), rgb(0xB79C78), [&] { ink.cord("-82,-196 -42,-176 0,-190", 6, hide); });
    ink.shape("-24,-214 2,-226 28,-210 38,-164 34,-130 44,-84 54,-48! 4,-38 -50,-50! -38,-92 -32,-134 -38,-172",
              attire.robe, [&] {
                  ink.cord("4,-226 20,-176 14,-132 22,-40", 9, attire.trim);
                  for (const char* fold : {"-20,-124 -26,-84 -34,-52", "-4,-124 -4,-82 -8,-46"})
                      ink.line(fold, 2);
                  ink.cord("-36,-134 38,-132", 13, attire.trim);
              });
    ink.cord("-30,-150 -4,-186 24,-212", 7, hide);
    ink.skin(oval(72, -158, 10, 8), complexion);
    ink.shape("8,-206 28,-206 44,-176 66,-172! 66,-144! 30,-142 6,-168", lighter(attire.robe, 0.12),
              [&] { ink.cord("64,-174 65,-142", 9, attire.trim); });
    ink.at({8, -242}, [&] {
        head(ink, attire);
        ink.shape("-46,-8! 0,-50! 52,-10! 4,-18", straw, [&] {
            for (const char* stalk : {"0,-50 -22,-12", "0,-50 4,-16", "0,-50 30,-12"})
                ink.line(stalk, 1.6);
        });
    });
}

namespace {

constexpr Color mane = rgb(0x2E262C);

// At a gallop, with all its feet in the air.
void galloper(Ink& ink, const Color& coat)
{
    const Color far = darker(coat, 0.32), deep = darker(coat, 0.6);
    const auto hoof = [&](const Path& path) { ink.shape(path, rgb(0x4A3C38)); };
    hoof("172,-126! 158,-114! 142,-112! 148,-130!");
    ink.shape(
        "98,-196 146,-196 180,-194 196,-182 190,-156 180,-134 172,-122! 152,-130! 164,-148 166,-162 142,-158 104,-146",
        far);
    hoof("-150,-42! -170,-26! -186,-22! -184,-40!");
    ink.shape("-66,-152 -84,-124 -108,-100 -124,-78 -144,-48 -152,-34! -172,-42! -162,-66 -146,-96 -142,-122 -132,-170",
              far);
    for (const char* lock : {"-128,-214 -190,-246 -244,-218 -304,-226", "-130,-206 -190,-222 -240,-186 -286,-184",
                             "-128,-200 -176,-204 -216,-168 -250,-152"})
        ink.lock(lock, 30, mane, [&] { ink.line(lock, 2, lighter(mane, 0.3)); });
    for (const char* lock : {"146,-326 112,-344 74,-334 40,-348", "124,-306 90,-322 56,-308 26,-316",
                             "102,-286 70,-298 40,-284 12,-288", "78,-266 50,-276 24,-262 2,-264"})
        ink.lock(lock, 26, mane, [&] { ink.line(lock, 2, lighter(mane, 0.3)); });
    hoof("258,-134! 277,-121! 257,-103! 244,-119!");
    hoof("-212,-52! -222,-36! -244,-28! -250,-50! -230,-60!");
    ink.shape("146,-322! 146,-356 160,-330!", far);
    ink.shape(
        "44,-246 86,-272 122,-306 146,-329 164,-331 188,-304 212,-272 228,-254 231,-241 219,-230 204,-234 186,-248 "
        "166,-256 149,-252! 138,-232 130,-210 126,-192 142,-184 170,-178 190,-174 206,-168 215,-158 228,-151 240,-148 "
        "249,-141 258,-131! 250,-118! 240,-123 230,-131 218,-138 206,-142 194,-146 172,-149 146,-146 118,-144 "
        "94,-141 50,-134 0,-132 -40,-138 -66,-147! -92,-126 -128,-108 -154,-104 -168,-100 -180,-84 -195,-70 "
        "-207,-52 -220,-42! -232,-54! -224,-66 -206,-82 -192,-102 -188,-119 -176,-128 -158,-140 -148,-166 "
        "-142,-206 -122,-236 -84,-250 -46,-246 -8,-236 22,-238",
        coat, [&] {
            for (const char* muscle :
                 {"-64,-150 -74,-178 -100,-206", "98,-143 82,-172 90,-212 104,-232", "-158,-103 -172,-106 -184,-116",
                  "200,-145 206,-154 205,-166", "160,-256 156,-278 170,-296", "134,-212 110,-250 96,-262"})
                ink.line(muscle, 2.6, deep);
            ink.line("226,-238 214,-244 208,-243", 2.4, deep);
            ink.flat(oval(221, -251, 2.6, 3.6), palette::ink);
            ink.line("-116,-236 -84,-243 -50,-240", 8, lighter(coat, 0.5));
            ink.line("160,-322 184,-298 204,-272", 6, lighter(coat, 0.6));
        });
    for (const char* forelock : {"154,-328 178,-322 202,-286", "154,-328 168,-321 182,-309"})
        ink.lock(forelock, 10, mane);
    ink.shape("150,-322! 158,-362 174,-326!", coat);
    ink.flat(oval(177, -296, 5.6, 4.6), deep);
    ink.gem(177, -296, 4, palette::ink);
}

} // namespace

void rider(Ink& ink, const Color& coat, const Color& cloak)
{
    galloper(ink, coat);
    ink.shape("=-56,-208 48,-214 46,-140 -52,-136", cloak, [&] { ink.cord("-52,-142 46,-146", 8, brass); });
    ink.cord("48,-194 92,-184 128,-186", 7, coral);
    ink.cord("156,-314 178,-274 206,-262", 4.5, coral);
    ink.cord("212,-274 200,-256 200,-236", 4.5, coral);
    ink.cord("202,-242 140,-244 70,-276", 4, hide);

    ink.shape("14,-326! -50,-344 -120,-330 -190,-352! -164,-304 -196,-270! -110,-262 -20,-268!", cloak,
              [&] { ink.line("0,-312 -80,-306 -160,-300", 2.4); });
    ink.shape(limb({40, -184}, {14, -126}, 14, 11), mane);
    ink.shape(limb({-4, -220}, {42, -186}, 24, 16), steel, [&] { scaleRows(ink, {-34, -250, 100, 90}, 11, steel); });
    ink.shape("-28,-216! -20,-280 6,-328 40,-324 52,-290 24,-216!", steel,
              [&] { scaleRows(ink, {-30, -332, 90, 120}, 11, steel); });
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
    ink.at({74, -291, 75, 0.5}, [&] { grip(ink, complexion, false); });
}

} // namespace content::art
