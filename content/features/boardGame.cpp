// The board game: stepping stones in a garden pond, the boxes on them, the bronze compass plate with its spoon, and the
// general who hops from stone to stone. The player looks along +x, so that +z is on his left.
#include "basic/usrdtsystem/rules/BoardGame.h"

#include "content/art/Glow.h"
#include "content/art/Gold.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Ornaments.h"
#include "content/effect/Effect.h"
#include "content/features/cast.h"
#include "content/make/Quests.h"
#include "content/make/Sounds.h"
#include "content/model/Folk.h"
#include "content/model/Human.h"
#include "content/model/Slabs.h"
#include "content/sound/Score.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using namespace model;
using rt::Value;
namespace rules = game::rules;

constexpr double pi = std::numbers::pi;
// The arrow is what a throw costs in config(), one of the prizes, a daily reward and an item for
// sale, so its id is kept in one place.
constexpr auto folder = "fight/section/zhuanpan/", arrow = "prop1302";

// --- Rules

struct Prize
{
    // Picks the number laid in config() and the look of the box: casket() uses it as an index into
    // its woods and metals, so it must stay from 0 to 2.
    int worth;
    const char* item;
    // How many of the item the box holds, and the coins that come with them.
    int num, coins;
};
// The position in this table is the number in a box's id, so inserting or reordering rows gives
// other prizes to the ids that follow.
constexpr Prize prizes[]{{0, "prop1008", 3, 300},  {0, "prop1012", 3, 300},  {0, "prop4001", 4, 400},
                         {0, "prop1041", 1, 200},  {0, "prop1000", 10, 300}, {0, arrow, 1, 500},
                         {1, "prop1009", 4, 1000}, {1, "prop1013", 4, 1000}, {1, "prop1016", 3, 800},
                         {1, "prop1319", 1, 800},  {2, "prop1023", 1, 3000}, {2, "prop1018", 1, 3000}};

// The number comes from the address of the prize, so it must be an element of the table itself and
// not a copy. This is why the loops here take the prizes by reference.
std::string idOf(const Prize& prize) { return rt::textOf("choujiangBox", &prize - prizes); }

Value config()
{
    const Value boxes = rt::record();
    // packages() files the contents under the same id, which is how a box shown here finds what it
    // holds.
    for (const Prize& prize : prizes)
        boxes.set(idOf(prize), rt::record({{"zhanshi", idOf(prize)}, {"worth", prize.worth}}));
    // The three numbers of "laid" follow the worth: 15 boxes of worth 0, 6 of worth 1 and 3 of
    // worth 2. "refreshCostMoney" names a package, so its text must match the key set in
    // packages().
    return rt::record({{"costId", arrow},
                       {"costNum", rt::array({1, 3, 2})},
                       {"refreshCostMoney", "choujiangRefresh"},
                       {"laid", rt::array({15, 6, 3})}, // by worth
                       {"boxes", boxes}});
}

// Each day brings a few arrows, and a ticket for the other board.
quest::Quests errands()
{
    using namespace quest;
    // The packages and both story tables call this function, so a quest changed here changes its
    // reward, its mission row and its story together.
    return {{.id = "m2901",
             .name = "校场领箭",
             .speaker = "g1115",
             .kind = Quest::daily,
             .city = "cC4_5",
             .start = {after("m1005")},
             .reward = {item(arrow, 4), item("prop1319")},
             .story = {say("g1115", "今日的令箭已经点齐，另有一张六博帖，主公得闲不妨去试试手气。")}}};
}

// Costs and rewards share this one table. It starts from the rows of the quest rewards, and the
// price of a refresh and the boxes are added to them, so their ids must not collide with those of
// the quests.
Value packages()
{
    const Value all = quest::rewardRows(errands());
    all.set("choujiangRefresh", package({gold(20)}));
    for (const Prize& prize : prizes)
        all.set(idOf(prize), package({item(prize.item, prize.num), money(prize.coins)}));
    return all;
}

Value goods()
{
    // The price is for the whole portion: 5 arrows for 40 come to 8 each.
    const auto forGold = [](const char* id, int portion, int price) {
        return rt::record({{"type", game::GRwdCost::TYPE_PROP},
                           {"goodId", id},
                           {"portionNum", portion},
                           {"prize", price},
                           {"prizeType", 1},
                           {"shopType", 1}});
    };
    return rt::record({{"s6901", forGold(arrow, 5, 40)}, {"s6902", forGold("prop1319", 1, 25)}});
}

// --- The garden

constexpr int waterLevel = 24, stoneHeight = 44;
// The ground lies flat at the height of the water, banks included. With the measures below it
// reaches from -1100 to 1500 along x and from -2200 to 2200 along z.
constexpr Point gardenMiddle{200, waterLevel, 0};
// The picture of the ground follows from these: 4400 / 2.5 = 1760 pixels across and 2600 / 2.5 =
// 1040 down. A smaller unit gives a larger picture.
constexpr double gardenDeep = 2600, gardenWide = 4400, unit = 2.5; // of one pixel

// From the scene to the pixels of the ground picture. Its left edge is the greatest z and its top
// the greatest x, so the origin of the scene falls on (2200 / 2.5, 1500 / 2.5) = (880, 600).
Spot onGround(double x, double z)
{
    return {(gardenWide / 2 - z) / unit, (gardenMiddle.x + gardenDeep / 2 - x) / unit};
}
// The cell must be one of the board, as the index is not checked. Shade, planks and stones all
// take their places from here, so the shift by 24 towards the player moves them together.
Point stoneOf(int cell)
{
    return {rules::boardCells[std::size_t(cell)].x - 24, 0, rules::boardCells[std::size_t(cell)].z};
}

// Read twice: garden() paints the shade at the foot of each thing into the ground, and files()
// stands the thing itself there.
struct Planted
{
    // The last part of the path of the model, after "fight/scene/things/".
    const char* name;
    // In units of the scene, not in pixels.
    int x, z;
    // Sizes the painted shade as well as the model.
    double scale;
};
constexpr Planted planted[]{
    {"maple", 760, 420, 0.7},   {"pine", 820, -330, 0.75}, {"rock", 690, 40, 0.55},    {"reeds", 600, 250, 0.6},
    {"reeds", 590, -170, 0.55}, {"rock", 250, 900, 0.8},   {"pine", 480, 1150, 0.9},   {"maple", -150, 1050, 0.75},
    {"reeds", -120, 760, 0.7},  {"rock", -380, -830, 0.6}, {"maple", 360, -1000, 0.9}, {"pine", -120, -1150, 0.8},
    {"reeds", 130, -770, 0.7},  {"reeds", -520, 560, 0.6}, {"pine", 850, -1350, 1},    {"rock", 800, 820, 0.7}};

// Banks, shoreline and lotuses all ask this one function, so they agree on where the water is as
// long as they pass the same noise.
double depthAt(const Noise& noise, double x, double z) // of the pond; below 0 on its banks
{
    // Without the noise the depth is 1 at x = -50, z = 0 and falls to 0 at 690 from there along x
    // or 780 along z. The power of 1.4 makes the outline squarer than an ellipse, and it needs the
    // absolute values, since a negative number has no real power of 1.4.
    return 1 - std::hypot(std::pow(std::abs(x + 50) / 690, 1.4), std::pow(std::abs(z) / 780, 1.4)) +
           0.14 * noise.layers(x / 380, z / 380, 3);
}

void waterAndBanks(Canvas& canvas, const Noise& noise)
{
    canvas.shade(canvas.box(), [&](double across, double down) {
        // The inverse of onGround(): pixel (880, 600) gives x = 0, z = 0. Both must change
        // together, or stones and planks lose their place on the painted pond.
        const double x = gardenMiddle.x + gardenDeep / 2 - down * unit, z = gardenWide / 2 - across * unit;
        // The noise is stretched about ten times as far along z as along x, which draws the
        // ripples into long bands across the view.
        const double depth = depthAt(noise, x, z), ripple = smooth(0.4, 0.6, noise.at(z / 170, x / 16));
        const Color lawn = mix(rgb(0x8C9C5E), rgb(0x5C7C4E), smooth(-0.3, 0.4, noise.layers(x / 260, z / 260, 4)));
        const Color water =
            mix(mix(rgb(0x8FBDB0), rgb(0x3C7480), smooth(0, 0.6, depth)), palette::paper, 0.22 * ripple);
        // From land to water: lawn up to a depth of -0.16, sand from -0.07, and water from just
        // about 0, where the narrow blend only softens the edge.
        Color color = mix(mix(lawn, rgb(0xCDBB8E), smooth(-0.16, -0.07, depth)), water, smooth(-0.006, 0.006, depth));
        // The first term inks the shoreline: it is strongest where the depth is nearly 0 and gone
        // at 0.009 to either side. The second is a faint grain over everything.
        color = mix(color, palette::ink, 0.6 * smooth(0.009, 0.002, std::abs(depth)) + 0.03 * noise.at(x / 9, z / 9));
        return color;
    });
}

void lotuses(Ink& ink, Dice& dice, const Noise& noise)
{
    // These are 150 tries, not 150 leaves, as many of them are turned down below.
    for (int i = 0; i < 150; ++i) {
        const double x = dice.between(-720, 620), z = dice.between(-800, 800), size = dice.between(0.5, 1);
        const Spot at = onGround(x, z);
        // The stretch of water that the stones and walkways take up stays free of leaves.
        const bool isOnTheWay = x > -540 && x < 440 && std::abs(z) < 350;
        // Leaves also keep off the shallows and the banks, and the last test leaves out whole
        // patches, so that the rest stand in groups.
        if (isOnTheWay || depthAt(noise, x, z) < 0.1 || noise.at(x / 200, z / 200) < -0.1) continue;
        ink.at({at.x, at.y, i * 67.0, size}, [&] {
            ink.shape("0,0! 4,-19! 16,-11 19,4 8,18 -9,17 -19,3 -15,-12 -4,-19!",
                      mix(palette::pine, rgb(0x8FB060), dice.unit()));
            // Counted by tries, so a skipped try takes its flower with it.
            if (i % 4 == 0) blossom(ink, {6, 4, 0, 0.4}, rgb(0xF0A8B4));
        });
    }
}

// Planks join the stones of a ring; the two bridges between the rings are red.
void walkways(Canvas& canvas)
{
    const auto join = [&](int from, int to, const Color& color, double wide) {
        const Spot one = onGround(stoneOf(from).x, stoneOf(from).z), other = onGround(stoneOf(to).x, stoneOf(to).z);
        // The ink goes first and 2.5 wider, so that 1.25 of it shows on either side of the plank
        // painted over it. The other order would hide the plank.
        for (const auto& [paint, line] : {std::pair{palette::ink, wide + 2.5}, {color, wide}}) {
            cairo_move_to(canvas, one.x, one.y);
            cairo_line_to(canvas, other.x, other.y);
            canvas.use(paint);
            cairo_set_line_width(canvas, line);
            cairo_stroke(canvas);
        }
    };
    for (int cell = 0; rules::isBoardCell(cell); ++cell) {
        const Spot foot = onGround(stoneOf(cell).x, stoneOf(cell).z);
        // The shade reaches from -50 to 58 across and from -48 to 56 down, so its middle lies 4
        // pixels right of and below the foot of the stone.
        halo(canvas, {foot.x - 50, foot.y - 48, 108, 104}, rgb(0x10282C, 0.9));
        join(cell, rules::cellAhead(cell, 1), rgb(0xB08A52), 13);
        // Both ends of a bridge name each other, and the comparison lets only the lower cell draw
        // it. A cell without a partner has a negative one, which is never greater than the cell.
        if (rules::junctionPartner(cell) > cell) join(cell, rules::junctionPartner(cell), palette::vermilion, 16);
    }
}

Sculpture::Result garden()
{
    const auto paint = [](Canvas& canvas) {
        // One noise serves both the pond and the lotuses. A second one would give another
        // shoreline and put leaves on the grass.
        const Noise noise(canvas.dice);
        waterAndBanks(canvas, noise);
        // The order of painting is the order of layers: ground, shade of the plants, leaves, and
        // the walkways on top.
        for (const auto& [name, x, z, scale] : planted)
            halo(canvas, {onGround(x, z).x - 90 * scale, onGround(x, z).y - 80 * scale, 200 * scale, 170 * scale},
                 rgb(0x14240F, 0.6));
        Ink::draw(canvas, 0.8, [&](Ink& ink) { lotuses(ink, canvas.dice, noise); });
        walkways(canvas);
    };
    Sculpture ground("garden", 1 / unit, 2048);
    // The right of the picture is -z and its top is +x, the same directions that onGround() uses.
    ground.add({{level(gardenMiddle, {0, 0, -gardenWide / 2}, {gardenDeep / 2, 0, 0}),
                 pictured("garden", int(gardenWide / unit), int(gardenDeep / unit), paint)}});
    return ground.finish();
}

// Weathered, mossy at its edge, and with the way of its ring cut into it.
void stoneTop(Canvas& canvas, int cell)
{
    const Noise grain(canvas.dice);
    const Spot middle = canvas.box().middle();
    // A junction has its own warm stone, whichever ring it is in; the other cells are told apart
    // by ring.
    const Color rock = rules::junctionPartner(cell) >= 0 ? rgb(0xC99C80)
                       : cell < rules::outerCells        ? rgb(0xC4BBA6)
                                                         : rgb(0x9FB0AA);
    canvas.shade(canvas.box(), [&](double x, double y) {
        // A square measure of distance: 0 in the middle and 1 all along the edge, corners
        // included. Dividing both directions by the half width takes the picture to be square.
        const double out = std::max(std::abs(x - middle.x), std::abs(y - middle.y)) / middle.x,
                     worn = grain.layers(x / 30, y / 22, 4);
        const Color lit =
            mix(lighter(rock, 0.3), darker(rock, 0.22), smooth(-0.5, 0.5, worn + 0.25 * grain.at(x / 2.5, y / 2.5)));
        // Moss begins where out - 0.7 * worn passes 0.95, so it creeps inwards where the stone is
        // worn: at worn = -0.2 it starts at 0.81 instead. The ink at the very edge does not depend
        // on the wear.
        return mix(mix(lit, rgb(0x5E7F48), 0.85 * smooth(0.95, 1.1, out - 0.7 * worn)), palette::ink,
                   0.7 * smooth(0.94, 1, out));
    });
    for (int crack = 0; crack < 3; ++crack) {
        // Each crack starts at the edge, 66 from the middle, and runs in to 36, turned by 0.2
        // radians so that it does not point straight at the middle.
        const double angle = canvas.dice.between(0, 2 * pi);
        flick(canvas, {middle.x + 66 * std::cos(angle), middle.y + 66 * std::sin(angle)},
              {middle.x + 36 * std::cos(angle + 0.2), middle.y + 36 * std::sin(angle + 0.2)}, 1.8,
              palette::ink.faded(0.5), 4);
    }
    // From here on the canvas is moved and turned, so what is painted in plain pixels has to come
    // before. The angles of the cells are in degrees, those of cairo in radians.
    cairo_translate(canvas, middle.x, middle.y);
    cairo_rotate(canvas, rules::boardCells[std::size_t(cell)].angle * pi / 180);
    // Two strokes make a chevron that points up before it is turned. Each starts 3 past the middle
    // line, so that they overlap at the tip.
    for (const double side : {-1.0, 1.0})
        flick(canvas, {side * -3, -18}, {side * 24, 14}, 8, darker(rock, 0.55).faded(0.7));
}

Sculpture::Result stones()
{
    Sculpture made("stepping stones", 1.2, 1024);
    made.line = 1.6;
    for (int cell = 0; rules::isBoardCell(cell); ++cell) {
        // A square from -1 to 1, rounded and a little uneven.
        const auto at = [cell](double right, double up, double y) {
            // This pulls the corners in and leaves the middles of the sides alone: (1, 1) becomes
            // (0.8, 0.8), while (1, 0) stays as it is.
            const double x = up * std::sqrt(1 - 0.36 * right * right), z = -right * std::sqrt(1 - 0.36 * up * up);
            // The cell enters the phases, so the stones differ in outline. The radius changes by
            // at most 9 in a hundred.
            const double around = std::atan2(z, x),
                         uneven = 1 + 0.06 * std::sin(3 * around + 2.4 * cell) + 0.03 * std::sin(5 * around + cell);
            return stoneOf(cell) + Point(57 * x * uneven, y, 56 * z * uneven);
        };
        // Walks round the stone with u, from the player's side, and down from the top to the water
        // with v. Dividing by the larger part pushes the circle out onto the square; it cannot be
        // 0, as sine and cosine are never 0 together. Side and top both go through at(), which
        // makes their outlines meet.
        const auto rim = [&](double u, double v) {
            const double right = std::sin(2 * pi * u), up = -std::cos(2 * pi * u),
                         far = std::max(std::abs(right), std::abs(up));
            return at(right / far, up / far, stoneHeight + (waterLevel - stoneHeight) * v);
        };
        made.add({{sheet(24, 1, rim), plain(rt::textOf("side", cell), rgb(0x7C7568), rgb(0x3C5244), 3)}});
        // Up in the picture is +x and right is -z, so the chevron of stoneTop() at angle 0 points
        // away from the player.
        made.add({{sheet(6, 6, [&](double u, double v) { return at(2 * u - 1, 1 - 2 * v, stoneHeight); }),
                   pictured(rt::textOf("top", cell), 132, 132, [cell](Canvas& canvas) { stoneTop(canvas, cell); })}});
    }
    return made.finish();
}

// --- The boxes hover a little above their stones.

// Boards with their grain and joints, of the length of the box.
Coat boards(const char* name, const Color& wood, int joints)
{
    Coat coat = pictured(name, 76, 44, [=](Canvas& canvas) {
        const Noise grain(canvas.dice);
        canvas.shade(canvas.box(), [&](double x, double y) {
            // The whole part counts the boards and the rest is the place within one. With 3
            // joints, y = 22 gives 1.5: the middle of board 1, far from both of its dark edges.
            const double board = std::floor(y / 44 * joints), within = y / 44 * joints - board;
            // The board number shifts the grain, so that the veins break off at a joint instead of
            // running through.
            const double vein = grain.layers(x / 34 + 9 * board, y / 2.2, 3) + 0.25 * std::sin(7 * board);
            return mix(mix(lighter(wood, 0.14), darker(wood, 0.16), smooth(-0.5, 0.5, vein)), palette::ink,
                       0.75 * smooth(0.11, 0.03, std::min(within, 1 - within)));
        });
    });
    coat.shade = Shade::byFace;
    coat.ink = 1;
    return coat;
}

// Of plain wood and iron, of dark wood and bronze, or lacquered and gilt. Its front looks at the player.
Sculpture::Result casket(int worth)
{
    constexpr Color woods[]{rgb(0xD6994F), rgb(0x4A8AC4), rgb(0xCF4230)},
        metals[]{rgb(0x5E6168), rgb(0xD69E58), rgb(0xF0C455)};
    // Half measures in depth and width, which grow with the worth: 16.5 by 25.5 at 0 and 19.5 by
    // 29.5 at 2. The heights are all negative, so the box hangs below its own origin.
    const double deep = 16.5 + 1.5 * worth, wide = 25.5 + 2 * worth, foot = -40, lid = -21, high = 12;
    const Coat planks = boards("planks", woods[worth], 3), cover = boards("lid", darker(woods[worth], 0.08), 5);
    Coat metal = plain("metal", metals[worth], darker(metals[worth], 0.55), 0.8);
    metal.shade = Shade::byFace;

    Sculpture made(rt::textOf("casket", worth), 2, 512);
    made.sun = glm::normalize(Point(-0.6, 0.8, 0.2));
    made.line = 1.3;
    // Half a barrel, open towards the box, between two places along z. The last argument but one
    // lifts it off the lid: the cover itself lies at 0 and the iron bands at 1.3, so that they do
    // not share a surface.
    const auto hoop = [&](double from, double to, double out,
                          const Coat& coat) { // over the lid, from one side to the other
        made.add(
            {{loft({{{0, lid, to}, high + out, deep + out}, {{0, lid, from}, high + out, deep + out}},
                   {.sides = 8, .front = {0, 1, 0}, .from = -90, .to = 90, .closedTop = true, .closedBottom = true}),
              coat}});
    };
    made.add(dressed(box({0, foot, 0}, {2 * deep, lid - foot, 2 * wide}), planks));
    hoop(-wide, wide, 0, cover);
    for (const double side : {-1.0, 1.0}) {
        const double at = side * wide * 0.62;
        // A little deeper and lower than the box, so that the band stands out from the boards. Its
        // width of 6 is that of the hoop that continues it over the lid.
        made.add(dressed(box({0, foot - 0.5, at}, {2 * deep + 2.4, lid - foot, 6}), metal));
        hoop(at - 3, at + 3, 1.3, metal);
        for (const double corner : {-1.0, 1.0})
            made.add(dressed(box({corner * (deep - 2), foot - 0.8, side * (wide - 2)}, {5, 6, 5}), metal));
    }
    made.add(dressed(box({0, lid - 2, 0}, {2 * deep + 2, 4, 2 * wide + 2}), metal)); // where it opens
    // On the side of -x, which faces the player.
    made.add(dressed(box({-deep - 1.5, lid - 7.5, 0}, {4, 10, 9}),
                     plain("lock", worth ? brass : rgb(0x8C8E92), palette::ink, 1)));
    if (worth == 2) made.add({{turned({0, -13, 0}, {{10, 0.5}, {7, 5.5}, {3, 6}, {0, 4}}), plain("jewel", jadeGreen)}});
    return made.finish();
}

// --- The compass plate

constexpr double plateReach = 370;

// The radii and places are in pixels of a picture of 740 by 740, twice the reach of the plate, so
// one pixel is one unit of length.
void dial(Canvas& canvas)
{
    const Box box = canvas.box();
    const Spot middle = box.middle();
    const Noise patina(canvas.dice);
    canvas.shade(box, [&](double x, double y) {
        const Color metal = mix(rgb(0x8A7440), rgb(0x3F6052), smooth(-0.3, 0.5, patina.layers(x / 90, y / 90, 4)));
        const double away = std::hypot(x - middle.x, y - middle.y);
        // The inner disc runs from light at the upper left to dark at the lower right; the ring
        // round it, where the signs go, is darkened up to 338.
        return away < 176 ? mix(rgb(0xF0D896), rgb(0xB08A40), smooth(-120, 260, x + y - box.width))
                          : darker(metal, away < 338 ? 0.55 : 0.1);
    });
    goldFrame(canvas, box.inset(12), {.notch = 18, .line = 5, .gap = 7});
    useGold(canvas, box);
    cairo_set_line_width(canvas, 5);
    for (const double radius : {176.0, 190.0, 326.0, 338.0}) {
        // Without a new sub-path cairo would join each circle to the end of the one before by a
        // straight line.
        cairo_new_sub_path(canvas);
        cairo_arc(canvas, middle.x, middle.y, radius, 0, 2 * pi);
    }
    for (const double x : {84.0, box.width - 84})
        for (const double y : {76.0, box.height - 76})
            cloudPath(canvas, {x, y}, 84);
    // Strokes the four circles and the clouds in the corners at once, with the gold and the width
    // set above.
    cairo_stroke(canvas);

    // Degrees run clockwise from the top: 0 is straight up and 90 to the right.
    const auto at = [&](double degrees, double radius) {
        return Spot{middle.x + radius * std::sin(degrees * pi / 180), middle.y - radius * std::cos(degrees * pi / 180)};
    };
    // The number is raised before it is used, so the signs stand for 1 to 5. Their angles come
    // from the rules, which keeps the painted fields in step with the pointer; the dividing line
    // lies 36 degrees on, half of a fifth of the circle.
    for (int number = 0; const char* sign : {"一", "二", "三", "四", "五"}) {
        const double angle = rules::pointerAngle(++number);
        goldRule(canvas, at(angle + 36, 170), at(angle + 36, 346), 7);
        gildedLetters(canvas, sign, at(angle, 258), {.size = 112, .bold = true});
    }
}

Sculpture::Result plate()
{
    Sculpture made("compass plate", 1, 1024);
    // The block is 36 high and starts at -36, so the face of the plate is at height 0.
    made.add(dressed(box({0, -36, 0}, {2 * plateReach, 36, 2 * plateReach}, 1, 4),
                     plain("edge", rgb(0x4E4A30), palette::gold, 4)));
    made.add({{level({0, 0, 0}, {0, 0, -plateReach}, {plateReach, 0, 0}), pictured("dial", 740, 740, &dial)}});
    return made.finish();
}

// Its handle points along +x.
Sculpture::Result spoon()
{
    constexpr Color lodestone = rgb(0x3A3640);
    Sculpture made("spoon", 1, 512);
    made.line = 3;
    // Pairs of height and radius: from the middle of the hollow at 20 up to the lip at 50, then
    // down the outside to 4.
    made.add({{turned({0, 0, 0}, {{20, 0.5}, {28, 40}, {48, 56}, {50, 64}, {26, 58}, {4, 30}}, {.sides = 16}),
               plain("bowl", lodestone)}});
    // The sections run from the tip to x = 54, which is inside the bowl's radius of 64, so no gap
    // shows where they join.
    made.add({{loft({{{205, 30, 0}, 1, 1},
                     {{170, 34, 0}, 7, 20},
                     {{162, 35, 0}, 7, 11},
                     {{100, 42, 0}, 8, 13},
                     {{54, 38, 0}, 10, 26}},
                    {.sides = 8, .front = {0, 1, 0}}),
               plain("handle", palette::vermilion)}});
    return made.finish();
}

// --- The general

// Crouched, lifted, and with his arms raised, each by a share or a height.
void stance(Posture& pose, double crouch, double lift, double cheer)
{
    // A full crouch lowers the hips by 24, and the lift raises them by its own measure.
    pose.move("Bip001", {0, lift - 2 - 24 * crouch, 0});
    pose.turn("chest", Angles{.forward = 22 * crouch - 8 * cheer}.turn());
    for (const double side : {-1.0, 1.0}) {
        const auto bone = [side](const char* name) { return rt::textOf(name, side > 0 ? "_L" : "_R"); };
        // The feet have their own target. Without lift they stay at 10 while the hips sink, which
        // bends the knees; in the air they rise faster than the body, 67.2 against 56, which tucks
        // the legs up.
        pose.reach(bone("thigh"), bone("shin"), {0, 10 + lift * 1.2, side * 13}, {1, 0, 0}, {1, 0, 0});
        pose.turnTo(bone("foot"), Angles{}.turn());
        // The cheer turns the arms from hanging at 0 through level at 0.5 to raised at 1, and a
        // crouch swings them back. The part to the side is at least 0.3, so there is always a
        // direction to normalize.
        pose.point(bone("arm"), glm::normalize(Point(-0.7 * crouch, 2 * cheer - 1, side * (0.3 + 0.5 * cheer))));
        pose.point(bone("fore"), glm::normalize(Point(0.45, 2 * cheer - 1, side * 0.2)));
    }
}

// Half a sine wave: 0 at both ends and 1 half way, so hump(3, 0, 6) is 1. Outside it is 0, and
// equal ends give 0 without a division.
double hump(double frame, double from, double to)
{
    return frame > from && frame < to ? std::sin(pi * (frame - from) / (to - from)) : 0;
}

// The board carries him from stone to stone between the frames 6 and 11 of a hop.
void addGeneral(Files& files)
{
    // Each motion ends in the pose it began with, so that it can repeat without a jerk: the sway
    // of "ready" takes 30 frames, just its length.
    const Motion motions[]{
        {"ready", 30, true, [](Posture& pose, double at) { stance(pose, 0.05 + 0.04 * std::sin(at * pi / 15), 0, 0); }},
        {"jump", 22, true,
         [](Posture& pose, double at) {
             // He gathers himself until frame 6, is off the ground from 5 to 13 and highest at 9,
             // and gives way on landing from 12 to 19. Changed times must still fit the frames in
             // which the board moves him.
             stance(pose, hump(at, 0, 6) + 0.8 * hump(at, 12, 19), 56 * hump(at, 5, 13), 0.7 * hump(at, 4, 15));
         }},
        {"happy", 18, true, [](Posture& pose, double at) {
             // A leap up to frame 11, then a softer landing until 18. The arms never sink below
             // 0.7.
             stance(pose, 0.5 * hump(at, 11, 18), 36 * hump(at, 0, 11), 0.7 + 0.3 * hump(at, 0, 11));
         }}};
    std::vector<rt::scene::SkeletonClip::Data> clips;
    for (const Motion& motion : motions)
        clips.push_back(clip(humanRig(), motion));

    // Mesh and texture must come from the same figure, and the mesh needs the rig that the clips
    // were made with.
    const auto figure = figureOf("hopper", generalNamed("g1055").sitter());
    files["fight/role/guanyu/body.kv9"] = {modelFile(figure, &humanRig(), clips), true};
    files["fight/role/guanyu/pic.atf"] = {encoded(*figure.texture, true)};
    // The descriptor names its mesh and texture relative to this folder, so the names must match
    // the two files written above.
    files["fight/role/guanyu/data"] = descriptor(
        {.mesh = "body.kv9",
         .textures = {{"pic", "pic.atf"}},
         .more = {{"skeletonJoints", 3}, {"dfAniDataList", 1}, {"fight", rt::record({{"pointerScale", 0.72}})}}});
}

Files files()
{
    Stills stills{{"garden", &garden}, {"stones", &stones}, {"wx", &plate}, {"saozi", &spoon}};
    // The worth is captured by value, because the function is called after the loop has ended.
    for (const int worth : {0, 1, 2})
        stills.emplace_back(rt::textOf("baoxiang", worth), [worth] { return casket(worth); });
    Files made = stillFiles(folder, stills);
    addGeneral(made);

    // Ground and stones need no place of their own, as they are modelled in the coordinates of the
    // scene.
    ShowScene scene{.items = {{.role = rt::textOf(folder, "garden")}, {.role = rt::textOf(folder, "stones")}}};
    // The same table that shaded the ground. The things stand at the water level because the banks
    // are as high as the water.
    for (const auto& [name, x, z, scale] : planted)
        scene.items.push_back({.role = rt::textOf("fight/scene/things/", name),
                               .x = x,
                               .y = waterLevel,
                               .z = z,
                               .angle = 90,
                               .scale = scale});
    made[rt::textOf(folder, "secne1/data")] = sceneFile(scene);
    return made;
}

// --- Effects, pictures and sounds

std::vector<effect::Effect> effects()
{
    using namespace effect;
    constexpr auto gilt = effect::gold;
    // clang-format off
    std::vector<Effect> all{
        {"qmlz165", {{orbit, Sprite::glint, {gilt}, {.count = 10, .size = 50, .radius = 205, .height = 20, .life = 2, .turns = 0.15, .isLight = true}}},
         {.loops = true, .scale = 0.8}},
        {"qmlz166", {{ring, Sprite::circle, {gilt}, {.size = 1000, .grows = {0.1, 1}, .height = -50, .ahead = 250, .life = 0.5, .alpha = 0.35, .isLight = true}},
                     {falling, Sprite::petal, {rose}, {.count = 36, .size = 36, .radius = 420, .reach = 300, .ahead = 250, .during = 0.4, .life = 1}}},
         {.scale = 3}},
        {"qmlz167", {{sign, Sprite::rays, {gilt}, {.size = 300, .grows = {0.3, 1}, .life = 0.6, .isLight = true}},
                     {fountain, Sprite::coin, {gilt}, {.count = 18, .size = 30, .radius = 30, .reach = 240, .during = 0.4, .life = 0.9}}},
         {.scale = 1.5}}};
    // clang-format on

    // The spoon has settled: a ring for each step that it has won, and sparks from the number.
    for (int number = 1; number <= rules::highestRoll; ++number) {
        // The name follows the number: a 1 plays "qmlz172". The sparks grow with it too, 6 for a 1
        // and 18 for a 3.
        Effect settled{rt::textOf("qmlz", 171 + number),
                       {{burst, Sprite::spark, {gilt}, {.count = 6 * number, .size = 26, .radius = 30, .reach = 190}}}};
        // Each ring starts 0.14 after the one before and lasts 0.4, so they overlap: for a 3 they
        // start at 0, 0.14 and 0.28, and the last is gone at 0.68.
        for (int i = 0; i < number; ++i)
            settled.layers.push_back(
                {ring,
                 Sprite::circle,
                 {gilt},
                 {.size = 420, .grows = {0.3, 1}, .from = 0.14 * i, .life = 0.4, .isLight = true}});
        all.push_back(settled);
    }
    return all;
}

void card(Canvas& canvas)
{
    paper(canvas, canvas.box().inset(2), {.stains = 0.2});
    goldFrame(canvas, canvas.box().inset(3), {.notch = 8, .line = 4});
}

void speech(Canvas& canvas)
{
    // The point at 6,76 is the tail of the bubble, to the lower left.
    Ink::draw(canvas, 2,
              [](Ink& ink) { ink.shape("40,4 68,12 74,36 58,58 30,62! 6,76! 14,52! 6,32 14,11", palette::vermilion); });
}

std::vector<Picture> pictures()
{
    // The grid leaves a border of 24 on each side (24 + 152 + 24 = 200), wide enough to hold the
    // frame and its notched corners.
    return {{"choujiang_card", 200, 200, &card, {.grid = {24, 24, 152, 152}}}, {"bubble", 80, 80, &speech}};
}

using sound::bell, sound::drum, sound::zither;

// A single note, a rest or a pair in brackets takes one beat, four to a bar. Each part has to fill
// the 64 beats of the score, or the voices would not end together.
constexpr sound::Part tune[]{
    {.instrument = &zither,
     .notes = "(56)(1'6)(53) 5 | (23)(53)(21) 2 | (35)(65)(32)(12) | (6,1)(23) 1 - |"
              "(56)(1'2')(1'6) 5 | (61')(65)(32) 3 | (23)(56)(53)(21) | (6,5,)(6,2) 1 - |"
              "1' (1'6) 5 (56) | 1' (2'1') 6 - | 6 (65) 3 (35) | 6 (1'6) 5 - |"
              "(56)(1'6)(53) 5 | (23)(53)(21) 2 | (35)(65)(32)(12) | (6,5,)(6,2) 1 -",
     .volume = 0.8,
     .side = -0.2,
     .ringing = 0.5,
     .octave = 1},
    {.instrument = &zither,
     .notes = "1 5, 1 5, | 2 5, 2 5, | 3 6, 3 6, | 2 5, 1 5, | 1 5, 1 5, | 6, 3 6, 3 | 2 6, 2 5, | 2 5, 1 5, |"
              "1 5 1 5 | 6, 3 6, 3 | 6, 3 6, 3 | 2 6, 5, 2 | 1 5, 1 5, | 2 5, 2 5, | 3 6, 3 6, | 2 5, 1 5,",
     .volume = 0.5,
     .side = 0.3,
     .ringing = 0.4},
    {.instrument = &sound::wood,
     .notes = "0 5 0 5 0 5 0 (55) 0 5 0 5 0 5 0 (55) 0 5 0 5 0 5 0 (55) 0 5 0 5 0 5 0 (55)"
              " 0 5 0 5 0 5 0 (55) 0 5 0 5 0 5 0 (55) 0 5 0 5 0 5 0 (55) 0 5 0 5 0 5 0 (55)",
     .volume = 0.16,
     .octave = 1}};
// 64 beats are 16 bars, and at 0.44 each they come to 28.16.
constexpr sound::Score music{.name = "sec_rxql", .tonic = 220, .beat = 0.44, .beats = 64, .parts = tune, .room = 0.3};

// The chord for a won box rises through four notes, each 0.1 after the last. "sou_rxql_3" is not
// in this table because ticking() makes it.
constexpr sound::Strokes strokes[]{
    {"sou_rxql_2", {{{&bell, 1568, 0.9, 0, 0.5}, {&bell, 2093, 0.9, 0.1, 0.3}}}, sound::Kind::faint}, // the plate glows
    {"sou_rxql_4", {{{&sound::wood, 620, 0.1, 0, 1}, {&bell, 880, 1.2, 0.02, 0.7}}}},                 // and settles
    {"sou_rxql_5", {{{&drum, 140, 0.16, 0, 0.8}, {&sound::bubble, 520, 0.14, 0.03, 0.5}}}},           // a hop
    {"sou_rxql_6",                                                                                    // a box is won
     {{{&zither, 588, 0.5, 0, 0.7},
       {&zither, 784, 0.5, 0.1, 0.7},
       {&zither, 880, 0.5, 0.2, 0.7},
       {&bell, 1176, 1.3, 0.3, 0.6}}},
     sound::Kind::ceremony}};

// The plate turns, for as long as it does.
sound::Tape ticking()
{
    // The tape is two ticks long with a knock at the start of each half, so the beat stays even
    // when it repeats. A knock lasts 0.05 and is over before the next.
    constexpr double tick = 0.1; // seconds
    sound::Tape tape(2 * tick, true);
    sound::Dice dice("ticking");
    tape.add(sound::wood(dice, 980, 0.05), 0);
    tape.add(sound::wood(dice, 820, 0.05), tick, 0.8);
    return tape;
}

std::vector<Sound> sounds()
{
    // The strokes are joined by the two sounds that need a function of their own, the music and
    // the ticking.
    return soundsOf(strokes, {{music.name, [] { return sound::play(music); }, sound::Kind::music},
                              {"sou_rxql_3", &ticking, sound::Kind::faint}});
}

} // namespace

// A constant at namespace scope is private to its source file by default. This declaration makes
// it visible to others, so it must come before the definition.
extern const Feature boardGame;
const Feature boardGame{.name = "boardGame",
                        .tables = {{"choujiang", &config},
                                   {"consumeCon", &packages},
                                   {"goodCon", &goods},
                                   {"storyConfig1", [] { return quest::missionRows(errands(), "boardGame"); }},
                                   {"storyList1", [] { return quest::storyRows(errands()); }}},
                        .pictures = &pictures,
                        .sounds = &sounds,
                        .effects = &effects,
                        .files = &files};

} // namespace content
