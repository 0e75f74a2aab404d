/*
 * Models the things of a village as painted solids. The first half paints: small functions draw
 * walls, roofs, doors and windows with cairo and are wrapped into coats, which hold them as
 * callbacks. The second half builds: villageThing makes a Site and dice from the name and picks a
 * builder, which adds sheets, lofts and boxes in those coats to the site's sculpture; that is
 * finished last. Measures are absolute, so heights such as eaves must agree between walls, gables
 * and roof.
 */
#include "content/model/Village.h"

#include "content/art/Glow.h"
#include "content/art/Ink.h"
#include "content/art/Scatter.h"
#include "content/model/Coats.h"

namespace content::model {

namespace {

using namespace art;

constexpr Color plaster = rgb(0xF0E4C8), clay = rgb(0xDCBE8C), oak = rgb(0x6E4630), tile = rgb(0x66787E),
                straw = rgb(0xC8A45C), shade = rgb(0x26304E);

// --- Paint

void fill(Canvas& canvas, const Box& box, const Color& color, double line = 0)
{
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    canvas.use(color);
    // The path is kept for the outline, and the stroke then uses it up, so the next shape starts
    // from an empty one. With the default line of 0 cairo strokes nothing.
    cairo_fill_preserve(canvas);
    canvas.use(palette::ink.faded(0.85));
    cairo_set_line_width(canvas, line);
    cairo_stroke(canvas);
}

void fade(Canvas& canvas, const Box& box, const Color& top, const Color& bottom)
{
    cairo_rectangle(canvas, box.x, box.y, box.width, box.height);
    gradient(canvas, box, {{0, top}, {1, bottom}}, false);
    cairo_fill(canvas);
}

// Stones or boards in rows, no two of one tone.
void courses(Canvas& canvas, const Box& box, const Color& color, int rows, int joints)
{
    // Odd rows start half a stone to the left, so joints do not meet. A width of 300 with 3 joints
    // lays the first row at 0, 100 and 200, the second at -50, 50, 150 and 250, which reaches over
    // both sides. The 1 taken from the width keeps a rounding error from adding one more.
    const double high = box.height / rows, wide = box.width / joints;
    for (int row = 0; row < rows; ++row)
        for (double x = -wide * (row % 2) / 2; x < box.width - 1; x += wide) {
            const double tone = canvas.dice.between(-0.14, 0.2);
            fill(canvas, {box.x + x, box.y + row * high, wide, high}, darker(color, 0.45));
            fill(canvas, Box{box.x + x, box.y + row * high, wide, high}.inset(1.1),
                 tone < 0 ? darker(color, -tone) : lighter(color, tone));
        }
}

void daub(Canvas& canvas, const Box& box, const Color& color)
{
    fill(canvas, box, color);
    for (int i = 0; i < box.width / 7; ++i) {
        const Spot from{canvas.dice.between(0, box.width), canvas.dice.between(0, box.height)};
        flick(canvas, from, {from.x + canvas.dice.between(20, 70), from.y}, 9, darker(color, 0.6).faded(0.06));
    }
}

Coat coatOf(std::string name, const Box& size, std::function<void(Canvas&, const Box&)> draw)
{
    return {.name = std::move(name), .draw = std::move(draw), .shade = Shade::byFace, .size = size};
}

Coat daubed(const char* name, const Color& color)
{
    return coatOf(name, {0, 0, 60, 60}, [=](Canvas& canvas, const Box& box) { daub(canvas, box, color); });
}

Coat laid(const char* name, const Color& color, int rows, int joints, const Box& size)
{
    return coatOf(name, size, [=](Canvas& canvas, const Box& box) { courses(canvas, box, color, rows, joints); });
}

void gardenWall(Canvas& canvas, const Box& box)
{
    daub(canvas, box, plaster);
    courses(canvas, {0, box.height * 0.66, box.width, box.height * 0.34}, rgb(0x9C9C92), 2, 3);
    fade(canvas, {0, 0, box.width, 36}, shade.faded(0.42), shade.faded(0));
}

// Ribs that run down to a row of round ends.
void roofTiles(Canvas& canvas, const Box& box)
{
    fill(canvas, box, darker(tile, 0.42));
    const int ribs = int(box.width / 24);
    const double wide = box.width / ribs;
    for (int rib = 0; rib < ribs; ++rib) {
        const double x = (rib + 0.2) * wide;
        // A rib covers 0.62 of its strip and a tile 25.5 of a step of 27, so the dark ground shows
        // as troughs and joints. The random start above the edge keeps the joints of neighbouring
        // ribs from forming one line.
        for (double y = -canvas.dice.between(0, 20); y < box.height; y += 27) {
            const Color tone = canvas.dice.unit() < 0.06 ? mix(tile, rgb(0x7C9A5C), 0.5)
                                                         : lighter(tile, canvas.dice.between(-0.08, 0.14));
            fill(canvas, {x, y, wide * 0.62, 25.5}, tone);
            fill(canvas, {x + 1.5, y, wide * 0.2, 25.5}, lighter(tone, 0.26));
        }
        ellipse(canvas, {x + wide * 0.31, box.height - 7}, 8, 7);
        canvas.use(lighter(tile, 0.4));
        cairo_fill(canvas);
    }
    fade(canvas, {0, 0, box.width, box.height * 0.6}, shade.faded(0.4), shade.faded(0));
}

void strawLayers(Canvas& canvas, const Box& box)
{
    fill(canvas, box, straw);
    // From the eaves upward, so that a higher layer hangs over the one below it. The stalks start
    // 56 above a line and the lines are 52 apart, which leaves no gap; the shadow is painted first
    // and falls on the layer beneath.
    for (double y = box.height; y > 0; y -= 52) {
        fade(canvas, {0, y, box.width, 26}, darker(straw, 0.6).faded(0.75), darker(straw, 0.6).faded(0));
        for (double x = 0; x < box.width; x += 3.5) {
            const double tone = canvas.dice.between(-0.3, 0.36), end = y + canvas.dice.between(-2, 14);
            flick(canvas, {x, y - 56}, {x + tone * 12, end}, 4.4,
                  tone < 0 ? darker(straw, -tone) : lighter(straw, tone));
        }
    }
}

void window(Canvas& canvas, const Box& box)
{
    fill(canvas, box.inset(-5), oak, 2);
    fill(canvas, box, rgb(0xEED9A0), 1.5);
    for (double x = box.x + 11; x < box.right() - 4; x += 13)
        fill(canvas, {x, box.y, 3.4, box.height}, darker(oak, 0.2));
    for (const double share : {0.24, 0.72})
        fill(canvas, {box.x, box.y + box.height * share, box.width, 3.4}, darker(oak, 0.2));
}

// It stands ajar between two red strips with good wishes.
void door(Canvas& canvas, const Box& box)
{
    fill(canvas, box.inset(-6), oak, 2);
    fill(canvas, box, rgb(0x261A18));
    // Three leaves of 0.24 cover the width up to 0.49 and again from 0.78; the dark between them
    // is the open gap.
    for (const double x : {0.0, 0.25, 0.78})
        fill(canvas, {box.x + box.width * x, box.y, box.width * 0.24, box.height}, rgb(0x8E5A38), 1.6);
    for (const double x : {box.x - 25, box.right() + 9}) {
        fill(canvas, {x, box.y + 8, 16, 104}, palette::vermilion);
        for (double y = 18; y < 100; y += 19)
            flick(canvas, {x + 3, box.y + y}, {x + 13, box.y + y + 8}, 6, palette::ink.faded(0.7), 2);
    }
}

// Bays between posts, each a letter: a door, a window, or nothing.
Coat framed(const char* bays, const Color& wall, const Color& posts, const Box& size)
{
    return coatOf(bays, size, [=](Canvas& canvas, const Box& box) {
        // Of the bays the capture copies just the pointer, so their text has to outlive the coat;
        // the callers pass literals. It needs at least one letter, since the count divides the
        // width.
        const std::string_view kinds = bays;
        const double bay = box.width / double(kinds.size());
        daub(canvas, box, wall);
        courses(canvas, {0, box.height - 48, box.width, 48}, rgb(0x9C9C92), 2, int(box.width / 52));
        for (double x = 0; const char kind : kinds) {
            // Other letters leave the bay plain. Heights count from the lower edge, so openings
            // keep their place in storeys of 234 and 200. A door with its strips reaches 69 to
            // either side of the middle; a bay of 500 / 3 leaves 75 up to the post, one of 125
            // would not.
            if (kind == 'w') window(canvas, {x + bay * 0.24, box.height - 150, bay * 0.52, 72});
            if (kind == 'd') door(canvas, {x + bay / 2 - 44, box.height - 178, 88, 178});
            x += bay;
        }
        fill(canvas, {0, 22, box.width, 14}, posts, 2);
        // Three bays get four posts, the outer two half beyond the box. The 1 added to the width
        // saves the last one from rounding errors in x.
        for (double x = 0; x < box.width + 1; x += bay)
            fill(canvas, {x - 8, 0, 16, box.height}, posts, 2);
        fade(canvas, {0, 0, box.width, 100}, shade.faded(0.62), shade.faded(0));
    });
}

// --- Houses

constexpr double houseWidth = 500, houseDepth = 300, eaves = 250;

// Two hollow slopes whose ends turn up, under a ridge.
void roof(Site& site, double level, double wide, double deep, double rise, bool isThatched)
{
    const double lift = isThatched ? -10 : 26;
    const Coat cover =
        isThatched ? coatOf("straw", {0, 0, 600, 240}, &strawLayers) : coatOf("roof", {0, 0, 600, 240}, &roofTiles);
    for (const double side : {-1.0, 1.0}) {
        const auto slope = sheet(6, 3, [&](double u, double v) {
            // u runs along the ridge and v from ridge to eaves. The cube keeps the lift near the
            // ends; a hollow above 1 lets the slope sag, one below 1 makes it bulge. With level
            // 242 and rise 150 the centre of a slope is at about 297 for tiles and 328 for straw,
            // where a straight one would have 317.
            const double end = std::pow(std::abs(2 * u - 1), 3), hollow = isThatched ? 0.8 : 1.45;
            // side turns x as well as z, so the second slope is the first after half a turn.
            // Mirroring z alone would turn its outer face inward.
            return Point(side * wide * (0.5 - u) * (0.93 + 0.07 * v),
                         level + rise * std::pow(1 - v, hollow) + lift * end * (0.5 + 0.5 * v), side * deep / 2 * v);
        });
        site.sculpture.add(lined(slope, cover, site.charred));
    }
    std::vector<Ring> ridge;
    // The factor 0.465 is half of the 0.93 that the slopes keep at the top, so 1 is their end and
    // 1.06 a thin tip beyond it. The sixth power leaves the ridge nearly level up to 0.6, where it
    // is 0.05, and bends it at the ends.
    for (const double along : {-1.06, -0.95, -0.6, 0.0, 0.6, 0.95, 1.06}) {
        const double end = std::pow(std::abs(along), 6), thick = std::abs(along) > 1 ? 4 : 11;
        ridge.push_back({{along * wide * 0.465, level + rise + 5 + lift * end * 1.1, 0}, thick, thick});
    }
    site.sculpture.add({{loft(ridge, {.sides = 4, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true}),
                         daubed("ridge", darker(isThatched ? straw : tile, 0.3))}});
}

void storey(Site& site, double level, double high, const char* bays, const Color& wall, const Color& posts)
{
    Body walls = dressed(box({0, level, 0}, {houseWidth, high, houseDepth}, 1, 4),
                         framed("--", wall, posts, {0, 0, houseDepth, high}));
    // The whole box first gets the coat without openings; piece 0, the front, then takes the one
    // with them. This rests on the order in which box lists its faces.
    walls[0].coat = framed(bays, wall, posts, {0, 0, houseWidth, high});
    site.sculpture.add(walls);
}

void gables(Site& site, double level, double rise, const Color& wall)
{
    // A sheet with no width at v = 0 is the triangle: its upper corners meet in the tip. For a
    // house that lies at 370, below the ridge at 392, so the gable does not pierce the roof.
    for (const double side : {-1.0, 1.0})
        site.sculpture.add({{sheet(1, 1,
                                   [&](double u, double v) {
                                       return Point(side * houseWidth / 2, level + rise * (1 - v),
                                                    side * (u - 0.5) * houseDepth * v);
                                   }),
                             daubed("gable", darker(wall, 0.2))}});
}

void lantern(Site& site, const Point& hook)
{
    Coat silk =
        cloth("lantern", {.color = rgb(0xE0482E), .folds = 8, .hem = palette::gold, .hemWidth = 6, .collar = 6});
    silk.shade = Shade::none;
    site.sculpture.add(
        {{turned(hook, {{-8, 9}, {-18, 21}, {-34, 24}, {-48, 19}, {-56, 8}}, {.sides = 7, .closedTop = true}), silk}});
    site.beam(hook - Point(0, 82, 0), hook, 2.2, site.red);
}

void house(Site& site, const char* bays, bool isThatched, const Color& posts)
{
    const Color wall = isThatched ? clay : plaster;
    site.block({0, 0, -10}, {houseWidth + 30, 16, houseDepth + 50}, site.stone);
    storey(site, 16, eaves - 16, bays, wall, posts);
    gables(site, eaves, 120, wall);
    roof(site, eaves - 8, houseWidth + 110, houseDepth + 120, 150, isThatched);
    if (!isThatched)
        for (const double x : {-84.0, 84.0})
            lantern(site, {x, eaves - 6, -190});
}

// Two storeys, and the flag that promises wine.
void inn(Site& site)
{
    site.block({0, 0, -10}, {houseWidth + 30, 16, houseDepth + 50}, site.stone);
    storey(site, 16, eaves - 16, "wdw", plaster, rgb(0x9C3C2C));
    // This roof is a skirt for the upper storey: between its ends the ridge at 352 hides behind
    // the walls that start at 260. Where it meets them, 150 from the middle, it lies at about 264
    // and covers their foot.
    roof(site, eaves - 8, houseWidth + 110, houseDepth + 150, 110, false);
    storey(site, eaves + 10, 200, "wwww", plaster, rgb(0x9C3C2C));
    gables(site, eaves + 210, 110, plaster);
    roof(site, eaves + 200, houseWidth + 120, houseDepth + 130, 140, false);
    for (const double x : {-250.0, -84.0, 84.0})
        lantern(site, {x, eaves - 6, -205});

    site.beam({300, 0, -200}, {300, 400, -200}, 6, site.timber);
    site.block({262, 372, -208}, {110, 7, 7}, site.timber);
    const auto flag = sheet(1, 3, [](double u, double v) {
        return Point(212 + 80 * u + 8 * v * v, 372 - 150 * v, -232 - 6 * std::sin(v * 5));
    });
    const Coat linen{.name = "flag",
                     .draw =
                         [](Canvas& canvas, const Box& box) {
                             fill(canvas, box, palette::azurite);
                             fill(canvas, box.inset(9), palette::paper);
                             write(canvas, "酒", box.middle(), {.size = 60, .color = palette::ink, .bold = true});
                         },
                     .shade = Shade::none};
    site.sculpture.add(lined(flag, linen, linen));
}

void ruin(Site& site, Dice& dice)
{
    const Coat sooty = coatOf("sooty", {0, 0, 100, 200}, [](Canvas& canvas, const Box& box) {
        daub(canvas, box, plaster);
        courses(canvas, {0, 130, box.width, 70}, rgb(0x9C9C92), 2, 2);
        fade(canvas, {0, 0, box.width, 150}, palette::ink.faded(0.85), palette::ink.faded(0));
    });
    // Blocks of 96 stand 96 apart and close up into walls. In front the greatest height is 130
    // beside the middle and 190 at the corners, while the middle keeps 34 as a threshold. The
    // shape hangs on the order of the draws, so a new one in between changes what follows.
    for (int i = -2; i <= 2; ++i) {
        site.block({i * 96.0, 0, 140}, {96, dice.between(170, 280), 30}, sooty);
        site.block({i * 96.0, 0, -140}, {96, i ? dice.between(60, 70 + 60 * std::abs(i)) : 34, 30}, sooty);
        site.beam({i * 100.0, 0, -110}, {i * 100 + dice.between(-20, 20), dice.between(200, 320), -110}, 11,
                  site.charred, 0.6);
        if (i % 2 == 0)
            site.beam({i * 90.0 + 30, 60, -130}, {i * 80 + dice.between(-120, 120), dice.between(280, 360), 90}, 9,
                      site.charred, 0.5);
    }
    for (const double side : {-225, 225})
        site.block({side, 0, 0}, {30, dice.between(190, 270), 280}, sooty, 0.9);
    site.block({-90, 258, -110}, {300, 18, 18}, site.charred);
    const auto fallen =
        sheet(1, 1, [](double u, double v) { return Point(20 + 210 * u, 250 - 150 * v + 50 * u, 110 - 210 * v); });
    site.sculpture.add({{fallen, coatOf("roof", {0, 0, 210, 240}, &roofTiles)}});
}

// --- What stands about

void jar(Site& site, const Point& foot, double size)
{
    const auto at = [&](double high, double radius) { return std::pair(high * size, radius * size); };
    site.sculpture.add({{turned(foot, {at(68, 15), at(52, 32), at(22, 30), at(0, 18)}, {.sides = 8}),
                         plain("glaze", rgb(0x9A6440), rgb(0x5A3626), 9)}});
    site.sculpture.add(
        {{turned(foot, {at(80, 0), at(77, 16), at(64, 21)}, {.sides = 8}), plain("lid", palette::vermilion)}});
}

void stores(Site& site) // what the plunderers have left
{
    const Coat boards = laid("boards", rgb(0xA88050), 3, 1, {0, 0, 80, 70});
    site.block({-60, 0, 0}, {84, 70, 76}, boards);
    site.block({-48, 70, 4}, {56, 44, 54}, boards);
    jar(site, {26, 0, 10}, 1.1);
    jar(site, {84, 0, -18}, 0.8);
}

void stall(Site& site)
{
    site.block({0, 0, -20}, {260, 74, 90}, laid("boards", rgb(0xA88050), 3, 2, {0, 0, 260, 74}));
    for (const double x : {-135.0, 135.0})
        for (const double z : {-70.0, 70.0})
            site.beam({x, 0, z}, {x, 222 + z * 0.4, z}, 5, site.timber);
    const Coat striped = coatOf("awning", {0, 0, 300, 100}, [](Canvas& canvas, const Box& box) {
        for (int i = 0; i < 9; ++i)
            fill(canvas, {box.width * i / 9, 0, box.width, box.height}, i % 2 ? palette::paper : palette::azurite);
    });
    // The root moves the rows of the sheet toward the hanging front edge, where the curve is
    // sharpest: for v of 0, 1/3, 2/3 and 1, z is 80, -30, -75 and -110.
    const auto awning = sheet(
        1, 3, [](double u, double v) { return Point(310 * (u - 0.5), 255 - 75 * v * v, 80 - 190 * std::sqrt(v)); });
    site.sculpture.add(lined(awning, striped, striped));
    for (const double x : {-80.0, 0.0, 80.0})
        jar(site, {x, 74, -25}, 0.55);
}

void cart(Site& site)
{
    site.block({0, 48, 0}, {190, 36, 110}, laid("boards", rgb(0xA88050), 2, 2, {0, 0, 190, 40}));
    for (const double z : {-64.0, 64.0}) {
        site.beam({90, 56, z * 0.7}, {240, 6, z * 0.6}, 5, site.timber);
        site.sculpture.add({{loft({{{0, 46, z - 5}, 46, 46}, {{0, 46, z + 5}, 46, 46}},
                                  {.sides = 10, .front = {0, 1, 0}, .closedTop = true, .closedBottom = true}),
                             plain("wheel", oak, palette::ink, 2)}});
    }
    for (const double x : {-52.0, 0.0, 50.0})
        site.sculpture.add(
            {{turned({x, 80, x / 4}, {{52, 7}, {42, 6}, {30, 27}, {0, 30}}, {.sides = 7, .closedTop = true}),
              cloth("sack", {.color = palette::agedPaper, .folds = 5})}});
}

void barricade(Site& site, Dice& dice) // across the widest lane
{
    site.block({0, 52, 0}, {20, 20, 1060}, site.timber);
    // The two stakes of a pair lean opposite ways and cross at a height of 58 to 69, within the
    // bar from 52 to 72; the 9 to either side lets them pass each other.
    for (double z = -490; z <= 490; z += 82)
        for (const double side : {-1, 1})
            site.beam({-side * 50, 0, z + side * 9}, {side * 66, dice.between(135, 160), z + side * 9}, 10, site.timber,
                      0.15);
}

void gateway(Site& site) // through which one walks along x
{
    for (const double z : {-340.0, 340.0})
        site.beam({0, 0, z}, {0, 430, z}, 20, site.red);
    site.block({0, 350, 0}, {26, 34, 800}, site.red);
    site.block({0, 420, 0}, {150, 44, 900}, site.tiles, 0.55);
}

} // namespace

Sculpture::Result villageThing(std::string_view name)
{
    Site site(std::string(name), 0.8, 2.2);
    // The dice get nothing but the name to start from. A name that fits none of the lines below
    // leaves the sculpture empty, and it is finished like that.
    Dice dice(name);
    if (name == "cottage") house(site, "wd-", true, oak);
    if (name == "house") house(site, "wdw", false, oak);
    if (name == "inn") inn(site);
    if (name == "ruin") ruin(site, dice);
    if (name == "stores") stores(site);
    if (name == "stall") stall(site);
    if (name == "cart") cart(site);
    if (name == "haystack")
        site.sculpture.add({{turned({}, {{190, 3}, {160, 40}, {105, 84}, {50, 96}, {0, 82}}), site.thatch}});
    if (name == "barricade") barricade(site, dice);
    if (name == "gateway") gateway(site);
    return site.sculpture.finish();
}

Site::Site(const std::string& name, double density, double line)
    : sculpture(name, density, 1024),
      mud(coatOf("mud", {0, 0, 100, 112}, &gardenWall)),
      tiles(coatOf("tiles", {0, 0, 100, 36}, &roofTiles)),
      thatch(coatOf("thatch", {0, 0, 500, 220}, &strawLayers)),
      stone(laid("stone", rgb(0xB3AD9C), 3, 3, {0, 0, 200, 110})),
      paving(laid("paving", rgb(0xBCB498), 3, 2, {0, 0, 200, 250})),
      timber(daubed("timber", rgb(0x8A6844))),
      charred(daubed("charred", rgb(0x3A322E))),
      red(daubed("red", rgb(0xA83E2E)))
{
    sculpture.line = line;
    sculpture.sun = glm::normalize(Point(-0.55, 0.7, -0.45));
}

void Site::block(const Point& foot, const Point& size, const Coat& coat, double taper)
{
    sculpture.add(dressed(box(foot, size, taper), coat));
}

void Site::beam(const Point& from, const Point& to, double radius, const Coat& coat, double tip)
{
    // The front sets how the five sides are turned and must not run along the beam, or it would
    // give no direction across it. So a steep beam takes x, a flat one y.
    const bool isUpright = std::abs(to.y - from.y) > std::abs(to.x - from.x);
    // The ring at the far end comes first and so is the top, the end that gets closed. There the
    // radius is multiplied by tip, as from 10 to 1.5 for the stakes of the barricade.
    sculpture.add({{loft({{to, radius * tip, radius * tip}, {from, radius, radius}},
                         {.sides = 5, .front = isUpright ? Point(1, 0, 0) : Point(0, 1, 0), .closedTop = true}),
                    coat}});
}

// Its pieces stand end to end, so they have no line around them.
void Site::wall(const Point& middle, double length, bool alongX)
{
    const auto size = [&](double tall, double thick) {
        return alongX ? Point(length, tall, thick) : Point(thick, tall, length);
    };
    // middle.y lifts the top and not the foot: the wall starts at 0 and ends at middle.y + 112.
    // The coping starts at 108 above middle.y, so the two overlap by 4.
    Body body = dressed(box({middle.x, 0, middle.z}, size(middle.y + 112, 34), 1, 4), mud);
    for (Sheet side : box(middle + Point(0, 108, 0), size(30, 64), 1, 4)) { // its coping slopes to both sides
        // Row 0 is the upper edge. Both its corners are drawn to the middle line, which makes
        // slopes of the long sides and triangles of the ends. side is a copy, so it can be changed
        // before it goes into body.
        for (const int column : {0, 1})
            (alongX ? side.at(column, 0).z : side.at(column, 0).x) = alongX ? middle.z : middle.x;
        body.push_back({side, tiles});
    }
    for (Piece& piece : body)
        piece.coat.ink = 0;
    sculpture.add(body);
}

void Site::fence(const Point& middle, double length, Dice& dice)
{
    const Point half(length / 2, 0, 0);
    const double lean = dice.between(-6, 6), height = dice.between(62, 84);
    beam(middle - half, middle - half + Point(lean, height, 0), 5.5, timber);
    for (const double y : {24.0, 50.0}) {
        const double from = y + dice.between(-5, 5), to = y + dice.between(-5, 5);
        // The factor 1.1 lets the rails reach past both ends by a twentieth of the length, so that
        // neighbours overlap; -6 puts them in front of the post.
        beam(middle - half * 1.1 + Point(0, from, -6), middle + half * 1.1 + Point(0, to, -6), 3, timber);
    }
}

} // namespace content::model
