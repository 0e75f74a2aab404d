// The gold-ingot draw: a lacquered gaming table with 20 tiles, the bags on them, and the three cards. The player looks
// straight down, with +z above.
#include "basic/usrdtsystem/rules/IngotDraw.h"

#include "content/art/Airs.h"
#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Ornaments.h"
#include "content/art/Things.h"
#include "content/effect/Effect.h"
#include "content/features/cast.h"
#include "content/make/Packages.h"
#include "content/make/Sounds.h"
#include "content/model/Slabs.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using namespace model;
using rt::Value;
namespace rules = game::rules;

// Joined straight to the names in files(), for the stills, the scene's data and the role the scene
// asks for, so it needs its closing slash and all three must go on sharing it.
constexpr auto folder = "fight/section/yuanbaochoujiang/";

// --- Rules

struct Bag
{
    // A leading "prop" makes packages() treat the prize as an item; any other id is booked as
    // wealth.
    const char* id;
    int num;
    things::Thing thing;
    // Handed to the drawing of the thing, and for a bag that is not rich it also picks the ground:
    // 0 is pine, anything else azurite.
    int grade;
    // Moves the bag to the richBags list, raises its ingot points from 10 to 30 and makes its
    // ground amber whatever the grade.
    bool isRich = false;
};
// The order matters: a bag's id comes from its place here, so an entry put in the middle renames
// all that follow. As it stands, 0 to 7 are the plain bags and 8 to 10 the rich ones.
constexpr Bag bags[]{
    {"gameMoney", 1000, &things::cash, 0},       {"food", 1200, &things::sack, 1},
    {"prop1008", 5, &things::wineJar, 0},        {"prop1009", 2, &things::wineJar, 1},
    {"prop1012", 5, &things::pill, 0},           {"prop1013", 2, &things::pill, 1},
    {"prop1000", 15, &things::soul, 1},          {"prop1041", 1, &things::powder, 1},
    {"userMoney", 40, &things::ingots, 3, true}, {"prop1010", 5, &things::wineJar, 2, true},
    {"prop1014", 5, &things::pill, 2, true},
};

// Takes the index from the address, so the argument must be the element of bags itself. A copy has
// an address outside the array, which is why the loops and captures hold bags by reference.
std::string idOf(const Bag& bag) { return rt::textOf("ybcjBag", &bag - bags); }

Value config()
{
    // The const fixes only the handle; push and set still fill the record behind it.
    const Value all = rt::record(
        {{"gold", rt::array({0, 30, 10, 5})}, {"bags", rt::array()}, {"richBags", rt::array()}}); // by request
    for (const Bag& bag : bags)
        all[bag.isRich ? "richBags" : "bags"].push(idOf(bag));
    return all;
}

// Keyed by the same ids that config() lists. Each package has two parts, the bag's own prize and
// the ingot points that come with it.
Value packages()
{
    const Value all = rt::record();
    for (const Bag& bag : bags) {
        const bool isItem = std::string_view(bag.id).starts_with("prop");
        all.set(idOf(bag),
                package({isItem ? item(bag.id, bag.num) : thing(game::GRwdCost::TYPE_WEALTH, bag.id, bag.num),
                         item(rules::ingotPoints, bag.isRich ? 30 : 10)}));
    }
    return all;
}

Value goods()
{
    const Value all = rt::record();
    // Only the key, the prop sold and its price differ from one good to the next; the other fields
    // are the same for all four.
    for (const auto& [id, sold, price] : {std::tuple{"s6911", "prop1302", 20},
                                          {"s6912", "prop1016", 30},
                                          {"s6913", "prop1052", 60},
                                          {"s6914", "prop1023", 240}})
        all.set(id, rt::record({{"type", game::GRwdCost::TYPE_PROP},
                                {"goodId", sold},
                                {"portionNum", 1},
                                {"prize", price},
                                {"prizeType", 4},
                                {"shopType", 4}}));
    return all;
}

// --- The four colours. Each has a sign of its own, for eyes that do not tell them apart.

struct Suit
{
    // The word appears on card faces only, while the shape serves cards and tiles alike. Its
    // points lie around 0,0, so sign() can move and scale it freely.
    const char *word, *shape;
    Color color;
};
// Colour 1 is the first entry, as 0 stands for a card's back. If cardColors grew without a new
// line here, the added suit would be left with null texts.
constexpr Suit suits[rules::cardColors]{
    {"日", "0,-44 31,-31 44,0 31,31 0,44 -31,31 -44,0 -31,-31", rgb(0xC8382C)},
    {"山", "=0,-48 50,40 -50,40", rgb(0x2F8A4E)},
    {"水", "0,-52! 24,-16 38,16 24,42 0,48 -24,42 -38,16 -24,-16", rgb(0x2C6FC0)},
    {"金", "=0,-52 46,0 0,52 -46,0", rgb(0xE0A21E)},
};

// The colour must run from 1 to cardColors; 0 would read in front of the array.
void sign(Ink& ink, int color, Spot middle, double scale)
{
    const Suit& suit = suits[color - 1];
    ink.at({middle.x, middle.y, 0, scale}, [&] { ink.tile(suit.shape, suit.color); });
}

// Colour 0 gives the back, 1 to cardColors a face. The frame comes last, over either.
void card(Canvas& canvas, int color)
{
    const Box box = canvas.box().inset(2);
    if (!color) { // its back
        cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
        gradient(canvas, box, {{0, palette::vermilion}, {1, palette::darkVermilion}}, false);
        cairo_fill(canvas);
        gildedLetters(canvas, "博", box.middle(), {.size = 72, .bold = true}, palette::lightGold);
    } else {
        paper(canvas, box, {.age = 0.1, .stains = 0.3});
        // Shapes reach at most 52 units up or down, so at 0.86 the sign stays between about y 21
        // and 111 of the 180, above the word at 140.
        Ink::draw(canvas, 3, [&](Ink& ink) { sign(ink, color, {box.middle().x, 66}, 0.86); });
        write(canvas, suits[color - 1].word, {box.middle().x, 140},
              {.size = 46, .color = darker(suits[color - 1].color, 0.4), .bold = true});
    }
    goldFrame(canvas, box.inset(2), {.notch = 7, .line = 3});
}

// --- The table

// Sides, and a picture of two pixels for each unit on top.
Sculpture::Result slab(const std::string& name, const Point& size, const Color& side, const Draw& draw)
{
    Sculpture made(name, 2, 256);
    made.add(dressed(box({0, 0, 0}, size, 1, 4), plain("side", side)));
    // The level is given by half its sides, so the picture covers the whole top: a bag of 78 by 70
    // units gets 156 by 140 pixels.
    made.add({{level({0, size.y, 0}, {size.x / 2, 0, 0}, {0, 0, size.z / 2}),
               pictured(name, int(2 * size.x), int(2 * size.z), draw)}});
    return made.finish();
}

Sculpture::Result tile(const rules::Cards& cards)
{
    // Equal first and last colours mark a corner, which gets older paper and a frame twice as
    // thick.
    const bool isCorner = cards[0] == cards[2];
    // Eight units short of a cell both ways, which leaves a gap between neighbours.
    return slab("tile", {rules::ingotColumn - 8, 12, rules::ingotRow - 8}, rgb(0xA8905E), [=](Canvas& canvas) {
        paper(canvas, canvas.box(), {.age = isCorner ? 1 : 0.15, .stains = 0.3});
        goldFrame(canvas, canvas.box().inset(3), {.notch = 6, .line = isCorner ? 6.0 : 3.0});
        Ink::draw(canvas, 2, [&](Ink& ink) {
            // With i - 1 the three signs stand at -58, 0 and 58 pixels from the middle. At 0.52 a
            // sign is at most 52 wide, so they do not touch.
            for (int i = 0; i < int(cards.size()); ++i)
                sign(ink, cards[std::size_t(i)], {canvas.width() / 2.0 + 58 * (i - 1), 188}, 0.52);
        });
    });
}

Sculpture::Result bagOf(const Bag& bag)
{
    // Richness is asked first, so the grade of a rich bag never reaches the ground colour.
    const Color ground = bag.isRich ? palette::amber : bag.grade ? palette::azurite : palette::pine;
    return slab(idOf(bag), {78, 6, 70}, darker(ground, 0.4), [&](Canvas& canvas) {
        canvas.use(darker(ground, 0.25));
        cairo_paint(canvas);
        halo(canvas, canvas.box().inset(-20), lighter(ground, 0.6));
        Ink::fit(canvas, canvas.box().inset(10), 2.2, [&](Ink& ink) { bag.thing(ink, bag.grade); });
        const std::string count = rt::textOf(bag.num);
        const Letters letters{.size = 46, .bold = true};
        // Letters are placed by their middle, so half their width is taken off to keep the right
        // edge 8 pixels from the rim. A count 60 wide on the 156 pixel canvas is centred at 118
        // and ends at 148.
        gildedLetters(canvas, count, {canvas.width() - 8 - widthOf(count, letters) / 2, canvas.height() - 26.0},
                      letters, rgb(0xFFFFFF));
    });
}

// A chevron that points along +x.
Sculpture::Result arrow()
{
    Sculpture made("arrow", 2, 256);
    made.line = 2;
    // Three rings from front to back: a tiny one at x 9, the widest at -5, and a tiny one at -6
    // that closes the rear.
    made.add({{loft({{{9, 0, 0}, 1, 1}, {{-5, 0, 0}, 4, 12}, {{-6, 0, 0}, 1, 1}}, {.sides = 4, .front = {0, 1, 0}}),
               plain("arrow", rgb(0xF04A30))}});
    return made.finish();
}

// Here a pixel covers two units, the reverse of slab(), so the picture is 1800 by 1300. Lengths in
// units must be divided by unit before they are drawn.
constexpr double tableWide = 3600, tableDeep = 2600, unit = 2; // of one pixel

// They sit on both sides of the board, where a wide stage has room for them, with their stakes before them.
struct Player
{
    const char* general;
    // -1 is left, 1 is right. It both shifts the seat and decides the mirroring in put().
    double side;
    std::array<things::Thing, 3> stakes;
};
constexpr Player players[] = {{"g1204", -1, {&things::dice, &things::counters, &things::cash}},
                              {"g1340", 1, {&things::wineJar, &things::ingots, &things::lots}}};

// In pixels of the table's picture, not units. put() and lacquerTop() share it, so figures and
// stakes stay in line with the counter's edge.
constexpr double counter = 176; // below the middle of the board

void hangingLantern(Ink& ink)
{
    ink.cord("0,-96 0,-30", 3, hide);
    ink.shape(oval(0, 0, 40, 32), coral, [&] {
        ink.flat(oval(0, 0, 22, 26), rgb(0xFFC46A, 0.8));
        for (const char* rib : {"-14,-32 -26,0 -14,32", "14,-32 26,0 14,32", "0,-32 0,0 0,32"})
            ink.line(rib, 2, darker(coral, 0.4));
    });
    // After the ribs, so the brass covers their ends at the top and bottom.
    for (const double y : {-32.0, 30.0})
        ink.even(Line{{-18, y}, {18, y}}, 7, brass);
    tassel(ink, {0, 34, 0, 0.7}, brass);
}

// Expects the counter to be painted already, and middle to be that of the whole picture. It goes
// from back to front: glow, lanterns, figure, stakes.
void put(Canvas& canvas, const Player& player, Spot middle)
{
    constexpr double room = 372, figure = 300, thing = 76;
    const double seat = middle.x + player.side * 366, edge = middle.y + counter;
    halo(canvas, {seat, middle.y - 30}, 270, rgb(0xF0A050, 0.5));
    for (const double x : {-150.0, 150.0})
        Ink::fit(canvas, {seat + x - 28, middle.y - 244, 56, 104}, 1.2, &hangingLantern);
    {
        // Keeps the clip and the mirroring inside this block; otherwise the stakes below would be
        // cut off at the counter's edge and flipped too.
        const Saved saved(canvas);
        // The lower side falls on the counter's edge, so the figure seems to sit behind it. It is
        // set before the translation, as these are still picture coordinates.
        cairo_rectangle(canvas, seat - room / 2, middle.y - 300, room, 300 + counter);
        cairo_clip(canvas);
        cairo_translate(canvas, seat, 0);
        // Figures are drawn unmirrored on the left and flipped on the right. The translation came
        // first, so the flip turns about the seat and not the picture's left side.
        cairo_scale(canvas, -player.side, 1); // he looks at the board
        putHalfBody(canvas, generalNamed(player.general).sitter(), {-figure / 2, middle.y - 160, figure, 0});
    }
    // Three stakes, at 110 to the left of the seat, on it and 110 to the right; a fourth would
    // need a new start to stay centred.
    for (double x = seat - 110; const auto stake : player.stakes) {
        const Box box{x - thing / 2, edge - thing / 2 + 4, thing, thing};
        halo(canvas, {x + 6, box.bottom() - 4}, 44, rgb(0x000000, 0.7));
        Ink::fit(canvas, box, 1.2, [stake](Ink& ink) { stake(ink, 2); });
        x += 110;
    }
}

void lacquerTop(Canvas& canvas)
{
    const Spot middle = canvas.box().middle();
    // Takes a margin in units around the six by six cells and returns pixels. A negative margin
    // shrinks the box: -ingotRow - 4 leaves four rows less 8 units, the space within the ring of
    // tiles.
    const auto around = [&](double margin) {
        const double wide = (6 * rules::ingotColumn + 2 * margin) / unit,
                     high = (6 * rules::ingotRow + 2 * margin) / unit;
        return Box{middle.x - wide / 2, middle.y - high / 2, wide, high};
    };
    lacquer(canvas, canvas.box(), {.depth = 0.6, .clouds = 0.12, .size = 100, .sheen = 0});
    halo(canvas, around(700), rgb(0xC8642C, 0.55));
    const double edge = middle.y + counter;
    veil(canvas, {0, edge, double(canvas.width()), 240}, rgb(0x7A2A22), rgb(0x24130F));
    // The same colour the veil ends in, so no seam shows where the plain ground takes over. The
    // rectangle runs past the canvas, where cairo drops the surplus.
    canvas.use(rgb(0x24130F));
    cairo_rectangle(canvas, 0, edge + 240, canvas.width(), canvas.height());
    cairo_fill(canvas);
    goldRule(canvas, {middle.x - 900, edge + 2}, {middle.x + 900, edge + 2}, 5);
    // After the counter, so that the stakes lie on it, and before the board, which then covers
    // whatever reaches into its place.
    for (const Player& player : players)
        put(canvas, player, middle);
    canvas.use(rgb(0x5E1A18));
    notchedPath(canvas, around(26), 8);
    cairo_fill(canvas);
    goldFrame(canvas, around(26), {.notch = 8, .line = 2.5, .gap = 3});
    goldFrame(canvas, around(-rules::ingotRow - 4), {.notch = 8, .line = 1.5, .alpha = 0.5});
    cairo_set_line_width(canvas, 1.5);
    canvas.use(palette::gold.faded(0.6));
    cloudPath(canvas, middle, 130);
    cairo_stroke(canvas);
}

Sculpture::Result table()
{
    Sculpture made("gaming table", 1 / unit, 2048);
    // One unit below zero, so the table does not share a plane with the undersides of the slabs,
    // and centred on ingotMiddle, so the picture's middle is the board's.
    made.add({{level({0, -1, rules::ingotMiddle}, {tableWide / 2, 0, 0}, {0, 0, tableDeep / 2}),
               pictured("table", int(tableWide / unit), int(tableDeep / unit), &lacquerTop)}});
    return made.finish();
}

Files files()
{
    Stills stills{{"table", &table}, {"arrow", &arrow}};
    for (int index = 0; index < rules::ingotCells; ++index) {
        // The still is named by the colours of its cards, not by its cell. The cards are captured
        // by value because this local is gone before stillFiles() gets the list.
        const rules::Cards cards = rules::ingotCell(index).cards;
        stills.emplace_back(rt::textOf("tile", rules::colorCode(cards)), [cards] { return tile(cards); });
    }
    // A reference is right here: bags outlives every call, and idOf() needs the element's own
    // address.
    for (const Bag& bag : bags)
        stills.emplace_back(idOf(bag), [&bag] { return bagOf(bag); });
    Files made = stillFiles(folder, stills);
    // The scene places only the table; tiles, bags and the arrow are just stills.
    made[rt::textOf(folder, "scene/data")] = sceneFile({.items = {{.role = rt::textOf(folder, "table")}}});
    return made;
}

// --- Effects, pictures and sounds

std::vector<effect::Effect> effects()
{
    using namespace effect;
    constexpr auto gilt = effect::gold;
    // clang-format off
    const Effect boom{"ybcjBoom2", {{ring, Sprite::circle, {gilt}, {.size = 260, .grows = {0.2, 1}, .height = 20, .life = 0.45}},
                                    {burst, Sprite::coin, {gilt}, {.count = 14, .size = 28, .radius = 20, .reach = 140, .height = 60}}}};
    // ybcjBoom3 builds on boom: it is scaled by 1.5 first and the petals join afterwards, so their
    // numbers are written at the final size.
    return {{"ybcjLight", {{ring, Sprite::rays, {gilt}, {.size = 330, .grows = {0.4, 1}, .height = 24, .life = 1.3, .turns = 0.2, .isLight = true}},
                           {ring, Sprite::circle, {vermilion}, {.size = 190, .grows = {1.6, 1}, .height = 26, .life = 1.3}}}},
            boom,
            boom.named("ybcjBoom3").times(1.5).with({burst, Sprite::petal, {vermilion}, {.count = 16, .size = 30, .radius = 30, .reach = 220, .height = 60}})};
    // clang-format on
}

void mat(Canvas& canvas)
{
    lacquer(canvas, canvas.box(), {.depth = 0.7});
    goldFrame(canvas, canvas.box().inset(3), {.notch = 12, .line = 3});
}

// A lintel with a fringe. Only its lower edge shows.
void lintel(Canvas& canvas)
{
    const Box beam{0, 0, double(canvas.width()), canvas.height() - 16.0};
    // Must come before the beam. The shadow fades from 0.5 at the beam's edge to 0 at the bottom,
    // 16 pixels lower; further up the formula climbs past 1, but the lacquer hides that.
    canvas.shade(canvas.box(), [&](double, double y) { return rgb(0x000000, 0.5 * (canvas.height() - y) / 16); });
    lacquer(canvas, beam, {.depth = 0.7, .sheen = 0});
    // Starts and ends well outside the canvas, so neither end of the rule shows.
    goldRule(canvas, {-beam.width, beam.height}, {2 * beam.width, beam.height}, 3);
    // For the width of 1280 this gives 16 diamonds, from 40 to 1240, with the same margin at both
    // sides.
    for (double x = 40; x < beam.width; x += 80)
        diamond(canvas, {x, beam.height}, 7);
}

std::vector<Picture> pictures()
{
    std::vector<Picture> all{{"cj_shang", 1280, 460, &lintel},
                             {"ybcj_mat", 366, 500, &mat},
                             {"ybcj_lock", 64, 64, [](Canvas& canvas) {
                                  seal(canvas, canvas.box().inset(2), "留",
                                       {.round = true, .wear = 0, .ground = palette::paper});
                              }}};
    // Starts at 0 to include the back, and takes in cardColors itself because colours count from
    // 1.
    for (int color = 0; color <= rules::cardColors; ++color)
        all.push_back({rt::textOf("ybcj_card", color), 124, 180, [color](Canvas& canvas) { card(canvas, color); }});
    return all;
}

// A reedy voice that leaps up, and shakes as it falls. Throat and nose favour what lies near their own pitches.
sound::Wave whinny(Dice& dice, double pitch, double seconds)
{
    constexpr int harmonics = 10;
    // Loudness of a partial by its actual pitch, not its number: about 1.1 near 1150, 0.8 near
    // 3000 and hardly more than 0.1 far from both. So the tone changes as the voice glides.
    const auto formed = [](double heard) {
        const auto near = [&](double own, double width) { return std::exp(-std::pow((heard - own) / width, 2)); };
        return 0.1 + near(1150, 450) + 0.7 * near(3000, 800);
    };
    sound::Wave wave(std::size_t(seconds * sound::rate));
    double phase = 0;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        // share * seconds is the time, so the voice shakes 11 times a second whatever its length.
        const double share = double(i) / double(wave.size()),
                     shake = std::sin(share * seconds * 2 * std::numbers::pi * 11);
        // The smaller of two lines: a steep rise from 0.6 and a slow fall to 0.45, which meet
        // about a tenth of the way in. For 950 that is 570, up to some 1028, then down to about
        // 428, before the shake adds its 6 percent.
        const double now = pitch * std::min(0.6 + 5 * share, 1.15 - 0.7 * share) * (1 + 0.06 * shake);
        // Summed step by step because the pitch changes with every sample; pitch times time would
        // make the wave jump.
        phase += 2 * std::numbers::pi * now / sound::rate;
        // A little noise for breath, under the harmonics.
        double voice = dice.between(-0.15, 0.15);
        for (int harmonic = 1; harmonic <= harmonics; ++harmonic)
            voice += formed(now * harmonic) * std::sin(phase * harmonic);
        // Swells over the first twentieth and fades evenly to nothing, so neither end clicks. The
        // shake moves loudness together with pitch.
        wave[i] = voice * std::min(share * 20, 1.0) * (1 - share) * (1 + 0.4 * shake);
    }
    return wave;
}

using sound::bell, sound::drum;

// The first two numbers of a layer are the pitch and seconds its maker takes, as in whinny().
constexpr sound::Strokes strokes[]{
    {"Neigh", {{{&whinny, 950, 0.9, 0, 1}}}},
    {"horse_run",
     {{{&sound::wood, 240, 0.08, 0, 0.7}, {&sound::wood, 205, 0.08, 0.08, 0.8}, {&drum, 130, 0.12, 0.17, 1}}},
     sound::Kind::faint},
    {"sou_yantujiangli", {{{&bell, 1568, 0.4, 0, 0.6}, {&bell, 2093, 0.5, 0.06, 0.5}}}},
    {"sou_lijingqilang", {{{&drum, 82, 0.6, 0, 1}, {&sound::grains, 4200, 0.4, 0, 0.5}}}, sound::Kind::blow},
    {"sou_ybcj_card",
     {{{&sound::grains, 3000, 0.07, 0, 0.6}, {&sound::wood, 880, 0.07, 0.04, 0.8}}},
     sound::Kind::faint}};

std::vector<Sound> sounds() { return soundsOf(strokes); }

} // namespace

// A const at namespace scope is private to its file unless declared extern first, so without this
// line other files could not link to it.
extern const Feature ingotDraw;
// Holds the builders' addresses, not their results. ybcjCon and consumeCon belong together: the
// first lists the bag ids under which the second keeps the packages.
const Feature ingotDraw{.name = "ingotDraw",
                        .tables = {{"ybcjCon", &config}, {"consumeCon", &packages}, {"goodCon", &goods}},
                        .pictures = &pictures,
                        .sounds = &sounds,
                        .effects = &effects,
                        .files = &files};

} // namespace content
