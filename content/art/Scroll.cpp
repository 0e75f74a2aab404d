/*
 * Plans a land once and then paints any part of it. The constructor turns rivers and lakes into
 * circles of water, finds places for the names and raises peaks where these and the roads leave
 * room; the painting methods are const and only read that plan. Both ask the same distance
 * functions, which turn negative inside water, towns and names. Chance and noise are seeded by
 * texts and taken at places in the land, not on the canvas, which is what makes neighbouring parts
 * fit together. Peaks are not drawn by paint: it tints the ground around them and keeps plants
 * away, while their pictures come from a separate sheet.
 */
#include "content/art/Scroll.h"

#include "content/art/Ink.h"
#include "content/art/Landscape.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Scatter.h"
#include "runtime/value/Text.h"

#include <numbers>

namespace content::art {

namespace {

constexpr double turn = 2 * std::numbers::pi;
// The breadth of the clouds is also the border in which no peak may stand.
constexpr double townRadius = 330, cloudBreadth = 620;
constexpr double letterSize = 92, letterRoom = 105; // of names: between the middle of one and what else is there
// Around the largest town: where a name may begin, or have its middle, and what the cloth and the pole of a flag need.
constexpr Spot beforeTheWalls[]{{-300, 112}, {300, 115}, {-290, 170}, {290, 170}}, atItsSides[]{{-425, 80}, {470, 80}};
// Offsets from the town, with y negative above it: the cloth spans y -545 to -270, and the pole
// goes on from there to -20.
constexpr Box flag[]{{230, -545, 380, 275}, {230, -270, 105, 250}};
constexpr Color shade = rgb(0x24404E), sunlit = rgb(0xF2E898);
constexpr Color shallow = rgb(0xA4D0C6), deep = rgb(0x5A9CB2), bank = rgb(0x3E5A5C), sand = rgb(0xE6D6A8);
constexpr Color track = rgb(0xEED8A4), trackInk = rgb(0x6E4C2C), timber = rgb(0xA3402E);

double distance(Spot one, Spot other) { return std::hypot(one.x - other.x, one.y - other.y); }
bool holds(const Box& box, Spot spot)
{
    // Right and bottom edges are outside, so a spot on the border of two adjoining boxes belongs
    // to one of them.
    return spot.x >= box.x && spot.x < box.right() && spot.y >= box.y && spot.y < box.bottom();
}

Noise noiseOf(std::string_view seed)
{
    // The same text gives the same noise, so separate calls for separate parts see one and the
    // same land.
    Dice dice(seed);
    return Noise(dice);
}

void trace(Canvas& canvas, const Line& line)
{
    // Begins a line of its own and leaves it open; callers that want an outline close it
    // themselves.
    cairo_new_sub_path(canvas);
    for (const Spot& spot : line)
        cairo_line_to(canvas, spot.x, spot.y);
}

void draw(Canvas& canvas, const Color& color, double width)
{
    canvas.use(color);
    cairo_set_line_width(canvas, width);
    cairo_stroke(canvas);
}

void fillInked(Canvas& canvas, const Color& color, const Color& ink, double width)
{
    canvas.use(color);
    cairo_fill_preserve(canvas);
    draw(canvas, ink, width);
}

// --- What grows and what is built

double wooded(const Noise& growth, Spot spot, const Region& region) // above 0 within a wood
{
    // Where woods is 0 the growth has to exceed 0.5 for a wood to stand, where it is 1 only -0.25.
    return region.woods * 0.75 - 0.5 + growth.layers(spot.x / 620, spot.y / 420, 2);
}

void shadowOf(Canvas& canvas, Spot foot, double size)
{
    // Falls to the right, away from the light at the upper left.
    ellipse(canvas, {foot.x + size * 0.3, foot.y + 2}, size * 0.5, size * 0.17);
    canvas.use(shade.faded(0.24));
    cairo_fill(canvas);
}

// Round heads within one line, each lit at its upper left.
void leafTree(Canvas& canvas, Spot foot, double size, const Color& leaves, Dice& dice)
{
    shadowOf(canvas, foot, size);
    flick(canvas, {foot.x, foot.y + 8}, {foot.x + 3, foot.y - size * 0.7}, size * 0.14, rgb(0x4A3424), 2);
    std::vector<std::array<double, 3>> heads;
    for (const auto& [aside, up] :
         {Spot{0.02, 0.88}, {0.22, 0.72}, {-0.2, 0.72}, {0.28, 0.46}, {-0.27, 0.48}, {0, 0.52}})
        heads.push_back(
            {foot.x + (aside + dice.between(-0.05, 0.05)) * size, foot.y - up * size, size * dice.between(0.17, 0.24)});
    // The dark shape goes down first, as one fill 3.5 wider than the heads. The heads then cover
    // its inside, so that a line is left around the whole crown but not between its heads.
    for (const auto& [x, y, radius] : heads)
        ellipse(canvas, {x, y}, radius + 3.5, radius * 0.9 + 3.5);
    canvas.use(darker(leaves, 0.68));
    cairo_fill(canvas);
    for (const auto& [x, y, radius] : heads) {
        const Color lit = mix(leaves, sunlit, x > foot.x + size * 0.12 ? 0.2 : 0.45);
        for (const auto& [share, color] : {std::pair{1.0, darker(leaves, 0.26)}, {0.8, leaves}, {0.46, lit}}) {
            // Smaller ellipses move toward the light: for a radius of 20 the share 0.46 gives one
            // of 9.2, shifted 5.9 left and 7.6 up.
            ellipse(canvas, {x - radius * (1 - share) * 0.55, y - radius * (1 - share) * 0.7}, radius * share,
                    radius * share * 0.9);
            canvas.use(color);
            cairo_fill(canvas);
        }
    }
}

// Flat boughs on a bent trunk, as pines are painted.
void needleTree(Canvas& canvas, Spot foot, double size, const Color& leaves, Dice& dice)
{
    shadowOf(canvas, foot, size * 0.9);
    // Mirrors the lean of the trunk and the places of the boughs together.
    const double side = dice.below(2) ? 1 : -1;
    flick(canvas, {foot.x, foot.y + 10}, {foot.x + side * 6, foot.y - size}, size * 0.11, rgb(0x4A3424), side * 9);
    const Color needles = mix(leaves, rgb(0x1E5A54), dice.between(0.35, 0.65));
    // From the lowest bough to the highest, so that each overlaps the one below it.
    for (const auto& [aside, up, half] :
         {std::array{0.16, 0.4, 0.3}, {-0.15, 0.58, 0.3}, {0.1, 0.76, 0.26}, {0, 0.95, 0.19}})
    {
        const double x = foot.x + side * aside * size, y = foot.y - up * size, reach = half * size;
        trace(canvas, curve({{x - reach, y + 3},
                             {x - reach * 0.5, y - size * 0.11},
                             {x + reach * 0.1, y - size * 0.16},
                             {x + reach, y + 3}},
                            4));
        cairo_close_path(canvas);
        fillInked(canvas, needles, darker(needles, 0.6), 3.2);
        flick(canvas, {x - reach * 0.8, y - 2}, {x + reach * 0.4, y - size * 0.11}, 6, mix(needles, sunlit, 0.42), -4);
    }
}

void field(Canvas& canvas, Spot middle, Dice& dice)
{
    constexpr Color crops[] = {rgb(0xE6C658), rgb(0xA6C266), rgb(0xCCCC6C), rgb(0x84B070), rgb(0xA8CCB8)};
    const Saved saved(canvas);
    cairo_translate(canvas, middle.x, middle.y);
    cairo_rotate(canvas, dice.between(-0.35, 0.35));

    const double slant = dice.between(-0.3, 0.3), bow = dice.between(-0.002, 0.002);
    // Shears and bends the whole field in the same way, so that its plots still fit together: with
    // a bow of 0.002 a corner at x 100 sinks by 20.
    const auto at = [&](double x, double y) { return Spot{x + y * slant, y + x * x * bow}; };
    // Rows are 48 apart and plots 46 high, which leaves a path of 2. A plot may begin anywhere
    // before 60, so the right end is ragged and lies between 60 and 160.
    for (const double y : {-72.0, -24.0, 24.0})
        for (double x = dice.between(-125, -85); x < 60;) {
            const double wide = dice.between(62, 100);
            trace(canvas, {at(x, y), at(x + wide, y), at(x + wide, y + 46), at(x, y + 46)});
            cairo_close_path(canvas);
            fillInked(canvas, crops[dice.below(std::size(crops))].faded(0.92), rgb(0x56663A, 0.6), 3.5);
            for (const double furrow : {12.0, 23.0, 34.0})
                flick(canvas, at(x + 6, y + furrow), at(x + wide - 6, y + furrow), 3.2, rgb(0x5A6434, 0.34));
            x += wide + 2;
        }
}

void cottage(Canvas& canvas, Spot foot, const Color& roof)
{
    cairo_rectangle(canvas, foot.x - 22, foot.y - 22, 44, 22);
    fillInked(canvas, palette::paper, palette::ink.faded(0.75), 3);
    flick(canvas, {foot.x, foot.y + 4}, {foot.x, foot.y - 20}, 10, palette::ink.faded(0.8));
    // The eaves hang 3 below the top of the walls, so the roof has to be drawn after them to hide
    // their upper line.
    trace(canvas, {{foot.x - 32, foot.y - 19},
                   {foot.x - 19, foot.y - 43},
                   {foot.x + 19, foot.y - 43},
                   {foot.x + 32, foot.y - 19}});
    cairo_close_path(canvas);
    fillInked(canvas, roof, palette::ink.faded(0.8), 3);
}

void tuft(Canvas& canvas, Spot foot, double size, const Color& color)
{
    // Blades spread from foot to tip, and the outer ones are shorter: at size 44 the middle one is
    // 44 high, the outermost about 28.
    for (int blade = -2; blade <= 2; ++blade)
        flick(canvas, {foot.x + blade * size * 0.15, foot.y},
              {foot.x + blade * size * 0.34, foot.y - size * (1 - std::abs(blade) * 0.18)}, 4, color, blade);
}

void reeds(Canvas& canvas, Spot foot, Dice& dice)
{
    const double wide = dice.between(40, 75);
    ellipse(canvas, foot, wide, wide * 0.26);
    fillInked(canvas, shallow.faded(0.85), bank.faded(0.3), 3);
    tuft(canvas, {foot.x - wide * 0.6, foot.y + 4}, 44, rgb(0x46603A, 0.85));
    tuft(canvas, {foot.x + wide * 0.4, foot.y + 10}, 30, rgb(0x46603A, 0.7));
}

// A low swell of the ground: a wash that fades downwards from one stroke.
void swell(Canvas& canvas, Spot foot, double wide, const Color& color, Dice& dice)
{
    const double top = dice.between(-0.2, 0.2) * wide, high = wide * dice.between(0.2, 0.3);
    const Line back = curve({{foot.x - wide / 2, foot.y},
                             {foot.x + top - wide * 0.16, foot.y - high * 0.72},
                             {foot.x + top, foot.y - high},
                             {foot.x + top + wide * 0.2, foot.y - high * 0.55},
                             {foot.x + wide / 2, foot.y}},
                            6);
    auto* fall = cairo_pattern_create_linear(0, foot.y - high, 0, foot.y);
    cairo_pattern_add_color_stop_rgba(fall, 0, color.red, color.green, color.blue, 0.8);
    cairo_pattern_add_color_stop_rgba(fall, 1, color.red, color.green, color.blue, 0);
    trace(canvas, back);
    cairo_set_source(canvas, fall);
    // The canvas holds its own reference since cairo_set_source, so ours can go before the fill.
    cairo_pattern_destroy(fall);
    cairo_fill(canvas);

    // A cairo stroke has one width, so the ridge is drawn piece by piece. The sine makes it swell
    // from about 1.5 at the ends to 5 in the middle, and fade along with that.
    for (std::size_t i = 1; i < back.size(); ++i) {
        const double strength = std::sin(turn / 2 * double(i) / double(back.size()));
        trace(canvas, {back[i - 1], back[i]});
        draw(canvas, darker(color, 0.6).faded(0.6 * strength), 1.5 + 3.5 * strength);
    }
}

void wave(Canvas& canvas, Spot middle, double wide)
{
    // Two arcs side by side and one below between them; wide is the breadth of one arc, so the
    // group spans 1.9 times as much.
    for (const auto& [aside, down] : {std::pair{-0.45, 0.0}, {0.45, 0.0}, {0.0, 0.26}})
        flick(canvas, {middle.x + (aside - 0.5) * wide, middle.y + down * wide},
              {middle.x + (aside + 0.5) * wide, middle.y + down * wide}, 4, bank.faded(0.42), -wide * 0.2);
}

void sail(Canvas& canvas, Spot at)
{
    flick(canvas, {at.x - 46, at.y - 8}, {at.x + 46, at.y - 8}, 18, rgb(0x4A3424), 10);
    trace(canvas, {{at.x - 18, at.y - 14}, {at.x - 12, at.y - 74}, {at.x + 20, at.y - 84}, {at.x + 24, at.y - 14}});
    cairo_close_path(canvas);
    fillInked(canvas, palette::paper, palette::ink.faded(0.8), 3);
    for (const double up : {32.0, 48.0, 64.0})
        flick(canvas, {at.x - 16, at.y - up}, {at.x + 23, at.y - up - 4}, 3, timber.faded(0.8));
}

} // namespace

// --- The plan

ScrollPainter::ScrollPainter(Scroll scroll) : scroll_(std::move(scroll))
{
    // The order matters: raisePeaks at the end asks for the distance to water and to names, so the
    // pools and the name spots have to be there before it.
    const Noise whim = noiseOf(scroll_.name + " rivers");
    for (const River& river : scroll_.rivers) {
        // A narrow river asks for a finer curve, since small circles must lie closer together to
        // run into one band of water.
        const Line course = curve(river.through, river.source < 60 ? 80 : 36);
        for (std::size_t i = 0; i < course.size(); ++i) {
            const auto [x, y] = course[i];
            const double width = std::lerp(river.source, river.mouth, double(i) / double(course.size()));
            // The added 40 and 70 read the one noise at places far apart, so that the shift in x,
            // the shift in y and the width vary independently. A width of 100 where the noise
            // gives 0.5 makes a radius of 60.
            pools_.push_back({{x + 70 * whim.at(x / 330, y / 330), y + 70 * whim.at(x / 330 + 40, y / 330)},
                              width / 2 * (1 + 0.4 * whim.at(x / 260, y / 260 + 70))});
        }
    }
    for (const Lake& lake : scroll_.lakes) {
        Dice dice(scroll_.name + std::to_string(lake.middle.x));
        for (int i = 0; i < 60; ++i) {
            const double angle = dice.unit() * turn, out = dice.unit();
            // Circles shrink outwards, from 0.6 of the depth in the middle to 0.28 at the rim.
            // With centres up to 0.7 away, the water reaches 0.98 of lake.deep up and down.
            pools_.push_back({{lake.middle.x + std::cos(angle) * out * lake.wide * 0.8,
                               lake.middle.y + std::sin(angle) * out * lake.deep * 0.7},
                              lake.deep * (0.6 - 0.32 * out)});
        }
    }
    // One entry for each town in the same order, because names pairs them by index. Each search
    // sees the names placed before it, so the order of the towns decides who chooses first.
    for (const auto& town : scroll_.towns)
        nameSpots_.push_back(spotOfName(town));
    raisePeaks();
}

Region ScrollPainter::regionAt(Spot spot) const
{
    // A running weighted mean, which needs at least one region. The first share is 1 and replaces
    // this start; weights 2, 1, 1 give shares 1, 1/3, 1/4, which leaves the first region with a
    // half.
    Region blend = scroll_.regions.front();
    double sum = 0, most = 0;
    for (const Region& region : scroll_.regions) {
        // The sixth power keeps the change between regions narrow: the weight is about 1372 at a
        // region's middle and 0.21 at 1000 from it. The 0.3 prevents a division by zero there.
        const double weight = std::pow(distance(spot, region.middle) / 1000 + 0.3, -6),
                     share = weight / (sum += weight);
        blend.ground = mix(blend.ground, region.ground, share);
        blend.leaves = mix(blend.leaves, region.leaves, share);
        for (const auto kind : {&Region::woods, &Region::fields, &Region::marsh, &Region::dunes, &Region::peaks})
            blend.*kind = std::lerp(blend.*kind, region.*kind, share);
        // Kinds of rock are numbers of rows on the peak sheet and cannot be mixed, so the heaviest
        // region gives its own.
        if (weight > most) most = weight, blend.rock = region.rock;
    }
    return blend;
}

double ScrollPainter::coastAt(double y) const
{
    static const Noise bays = noiseOf("coast");
    // The x at which the sea begins for this y; land lies to the west of it.
    return scroll_.coast + 330 * bays.layers(y / 1300, 0.5, 4);
}

double ScrollPainter::toShore(Spot spot) const
{
    // Positive on land and negative in water: 30 from the middle of a pool with radius 50 it gives
    // -20. To the sea it measures straight east, not to the nearest bay.
    double least = coastAt(spot.y) - spot.x;
    for (const Pool& pool : pools_)
        if (std::abs(pool.middle.y - spot.y) - pool.radius < least)
            least = std::min(least, distance(spot, pool.middle) - pool.radius);
    return least;
}

double ScrollPainter::toRoad(Spot spot) const
{
    // Measures to the points of a road, not to the lines between them: halfway between two points
    // 40 apart it gives 20, though the spot is on the road. Without roads the answer is simply
    // very far.
    double least = 1e9;
    for (const Line& road : scroll_.roads)
        for (const Spot& point : road)
            if (std::abs(point.y - spot.y) < least) least = std::min(least, distance(spot, point));
    return least;
}

double ScrollPainter::toFlag(Spot spot) const
{
    double least = 1e9;
    for (const auto& [at, name, isWalled] : scroll_.towns) {
        if (!isWalled) continue;
        // Clamping gives the nearest point of the box, or the spot itself when it is inside, so
        // the distance is 0 there.
        for (const Box& part : flag)
            least = std::min(least, distance(spot, {std::clamp(spot.x, at.x + part.x, at.x + part.right()),
                                                    std::clamp(spot.y, at.y + part.y, at.y + part.bottom())}));
    }
    return least;
}

Spot ScrollPainter::spotOfName(const Scroll::Town& town) const
{
    // A town without a name still gets an entry, which keeps the indices of towns and names alike.
    if (town.name.empty()) return town.spot;
    if (const auto& offset = scroll_.nameOffset) return {town.spot.x + offset->x, town.spot.y + offset->y};
    // Letters stand one below another, so the count of code points, not of bytes, gives the
    // height: two letters make a half of 92.
    const double half = double(rt::toCodePoints(town.name).size()) * letterSize / 2;
    Spot best;
    double most = -1;
    const auto tryAt = [&](double x, double y) {
        // More room than letterRoom earns nothing. Places that have it are equally good, and since
        // a later one must be strictly better to win, the first that was tried stays.
        double free = letterRoom;
        // Looks at the name near its top, middle and bottom, as a road may cross just one end of
        // it.
        for (const double up : {-0.7, 0.0, 0.7}) {
            const Spot letter{town.spot.x + x, town.spot.y + y + up * half};
            free = std::min({free, toRoad(letter), toFlag(letter)});
            for (const Spot& name : nameSpots_)
                free = std::min(free, distance(letter, name) - 1.5 * letterSize);
        }
        if (free > most) most = free, best = {town.spot.x + x, town.spot.y + y};
    };
    const auto tryBefore = [&] {
        // These starts mark the upper end of a name, hence the added half to reach its middle.
        for (const Spot& start : beforeTheWalls)
            tryAt(start.x, start.y + half);
    };
    // Ties go to the earlier try, so this order is the preference: walled towns have their names
    // in front, others at the side.
    if (town.isWalled) tryBefore();
    for (const Spot& side : atItsSides)
        tryAt(side.x, side.y);
    if (!town.isWalled) tryBefore();
    return best;
}

double ScrollPainter::toTown(Spot spot) const // or to its name
{
    double least = 1e9;
    // Counted from a circle around the town or the name, so it is negative within one.
    for (const auto& town : scroll_.towns)
        least = std::min(least, distance(spot, town.spot) - townRadius);
    for (const Spot& name : nameSpots_)
        least = std::min(least, distance(spot, name) - 140);
    return least;
}

double ScrollPainter::toEdge(Spot spot) const
{
    const Box& box = scroll_.box;
    // Negative outside the land.
    return std::min({spot.x - box.x, box.right() - spot.x, spot.y - box.y, box.bottom() - spot.y});
}

// The large ones first; smaller ones fill what room is left, so that ranges have foothills.
void ScrollPainter::raisePeaks()
{
    const Noise ranges = noiseOf(scroll_.name + " ranges");
    const auto isFree = [&](const Peak& peak) {
        // Probes eleven places in the outline of a mountain, wide at the foot and narrow at the
        // top.
        const double high = peak.width * peakHeight / peakWidth;
        for (const auto& [aside, up] : {std::pair{-0.36, 0.04},
                                        {-0.18, 0.04},
                                        {0.0, 0.04},
                                        {0.18, 0.04},
                                        {0.36, 0.04},
                                        {-0.24, 0.35},
                                        {0.0, 0.35},
                                        {0.24, 0.35},
                                        {-0.12, 0.65},
                                        {0.12, 0.65},
                                        {0.0, 0.92}})
        {
            const Spot spot{peak.foot.x + aside * peak.width, peak.foot.y - up * high};
            // Water matters only to the lower probes: a summit may rise in front of a lake behind
            // it, but a foot may not stand in one.
            if (toTown(spot) < 30 || toRoad(spot) < 85 || (up < 0.5 && toShore(spot) < 15)) return false;
        }
        // Peaks may overlap, which makes them ranges: two of width 1000 need 500 between their
        // feet sideways, but only 400 from north to south.
        return std::ranges::none_of(peaks_, [&](const Peak& other) {
            return std::hypot(other.foot.x - peak.foot.x, (other.foot.y - peak.foot.y) * 1.25) <
                   (other.width + peak.width) * 0.25;
        });
    };

    // Has to go from large to small, because a peak is tested only against those already accepted.
    // Cells shrink with the width, from 375 to 162.
    for (const double width : {1250.0, 950.0, 720.0, 540.0})
        scatter(scroll_.box, width * 0.3, scroll_.name + "peak", [&](Spot foot, Dice& dice) {
            const Region region = regionAt(foot);
            const double lie = 0.5 + 0.75 * ranges.at(foot.x / 1500, foot.y / 1100);
            // The last number is the cell on the peak sheet, row times peakColumns plus column,
            // which peakSheet takes apart again. Braces are evaluated from left to right, so the
            // two throws keep their order.
            const Peak peak{foot, width * dice.between(0.9, 1.1), region.rock * peakColumns + dice.below(peakColumns)};
            // With region.peaks at 0.8 a peak needs noise below 0.4. The costly isFree comes last
            // and runs only for feet that pass the rest.
            if (toEdge(foot) > cloudBreadth && lie < region.peaks && isFree(peak)) peaks_.push_back(peak);
        });
    // From north to south, the order in which nearer peaks cover farther ones.
    std::ranges::sort(peaks_, {}, [](const Peak& peak) { return peak.foot.y; });
}

// --- The painting

void ScrollPainter::paint(Canvas& canvas, const Box& part) const
{
    paper(canvas, canvas.box(), {.age = 0.4, .stains = 0});

    const Saved saved(canvas);
    // From here on units are those of the land, line widths included: if a part 2000 wide at x
    // 6000 goes on a canvas of 500, x 7000 lands at 250.
    cairo_scale(canvas, canvas.width() / part.width, canvas.height() / part.height);
    cairo_translate(canvas, -part.x, -part.y);
    // Lines drawn piece by piece, as on swells and bridges, join without gaps thanks to round
    // ends.
    cairo_set_line_cap(canvas, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);

    // Each layer covers those before it: roads go over water as bridges, names over plants, and
    // the clouds at last over whatever nears the edge.
    wash(canvas, part);
    water(canvas, part);
    roads(canvas);
    country(canvas, part);
    names(canvas);

    const Noise billows = noiseOf("billows");
    spread(canvas, part, [&](Spot spot) {
        // Where the noise is 0, cloud is dense up to 170 from the edge and gone at 790.
        const double inside = toEdge(spot) - 170 * (1 + billows.layers(spot.x / 700, spot.y / 330, 3));
        return cloudColor.faded(1 - smooth(0, cloudBreadth, inside));
    });
    // The negative inset widens the part, as a bank may reach 450 to each side of its middle. The
    // cells keep their places and their chance, so banks that cross a border are drawn alike in
    // both parts.
    scatter(part.inset(-300), 430, "cloud banks", [&](Spot spot, Dice& dice) {
        const double wide = dice.between(520, 900);
        // Both ends have to lie within the land, while the middle must be less than 740 from its
        // edge.
        const double inside =
            std::min(toEdge({spot.x - wide / 2, spot.y - wide * 0.2}), toEdge({spot.x + wide / 2, spot.y + 40}));
        if (inside > 10 && toEdge(spot) < cloudBreadth + 120 && dice.unit() < 0.7) cloudBank(canvas, spot, wide, 0.9);
    });
}

void ScrollPainter::wash(Canvas& canvas, const Box& part) const
{
    const Noise drift = noiseOf(scroll_.name + " wash"), growth = noiseOf(scroll_.name + " growth");
    spread(canvas, part, [&](Spot spot) {
        const double broad = drift.layers(spot.x / 1300, spot.y / 700, 4), fine = drift.at(spot.x / 150, spot.y / 60);
        // Asks for the region at a shifted place, so that borders between regions wander: where
        // broad is 0.2, it looks 100 east and 60 south.
        const Region region = regionAt({spot.x + broad * 500, spot.y + broad * 300});
        const double lush = smooth(0.02, 0.14, broad + fine * 0.04); // a second wash, with the edge that it dries to
        // The product lush * (1 - lush) is largest halfway, which makes the drying edge: the share
        // runs from 0.2 over 0.405 to 0.46, where a straight blend would have 0.33 in the middle.
        Color color = mix(region.ground, mix(region.leaves, sunlit, 0.2),
                          (0.2 + 0.26 * lush + 0.3 * lush * (1 - lush)) * (1 - 0.7 * region.dunes));

        // The land rolls, and its slopes take the light.
        const auto height = [&](double by) { return drift.layers((spot.x + by) / 760 + 50, (spot.y + by) / 470, 3); };
        // Compares the ground to the southeast with that to the northwest: where it rises toward
        // the southeast, the slope faces the light.
        const double slope = (height(22) - height(-22)) * 7;
        color = mix(color, mix(sunlit, palette::paper, 0.4), 0.26 * smooth(0.1, 0.4, slope));
        double dark = 0.07 * smooth(-0.2, -0.5, slope);
        const double woods = wooded(growth, {spot.x, spot.y + 20}, region);
        // Begins at -0.1, before wooded reaches 0, so the ground darkens a little ahead of the
        // first trees.
        color = mix(color, darker(region.leaves, 0.15), 0.42 * smooth(-0.1, 0.12, woods));
        for (const Peak& peak : peaks_) {
            const double down = (spot.y - peak.foot.y) / peak.width, aside = (spot.x - peak.foot.x) / peak.width;
            // Saves work far from a peak. The green ends at 0.6 sideways and the shadow at 0.7
            // apart from its rough rim, so the cut does not show.
            if (std::abs(down) > 0.4 || std::abs(aside) > 0.8) continue;
            color = mix(color, region.leaves, 0.36 * smooth(0.6, 0.2, std::hypot(aside, down * 2.2)));
            dark += 0.17 * smooth(0.44, 0.34, std::hypot(aside - 0.26, (down + 0.1) * 2.3) + 0.08 * fine);
        }
        // The cap keeps ground where several shadows meet from going too dark.
        return mix(color, shade, std::min(dark, 0.3)).faded(0.86 + 0.14 * broad + 0.04 * fine);
    });
}

void ScrollPainter::water(Canvas& canvas, const Box& part) const
{
    const auto flood = [&](double beyond, const Color& color) { // all waters as one shape, so much larger
        const Box near = part.inset(-400);
        // Pools and sea go into one path with one fill, so overlapping circles do not darken a
        // translucent colour. The 400 around the part takes in radii up to 352 even with the
        // widest sand of 48. With beyond negative, small pools drop out.
        for (const Pool& pool : pools_)
            if (holds(near, pool.middle) && pool.radius + beyond > 0)
                ellipse(canvas, pool.middle, pool.radius + beyond, pool.radius + beyond);
        // The outline goes down the right side and back up along the coast, the same way round as
        // the circles, so that a river mouth adds to the sea instead of cutting a hole in it. Its
        // y are multiples of 20 in the land, so neighbouring parts share these points.
        if (near.right() > scroll_.coast - 500) {
            Line shore{{near.right() + 2000, near.y}, {near.right() + 2000, near.bottom()}};
            for (double y = std::floor(near.bottom() / 20) * 20; y > near.y; y -= 20)
                shore.push_back({coastAt(y) - beyond, y});
            trace(canvas, shore);
        }
        canvas.use(color);
        cairo_fill(canvas);
    };
    // From wide to narrow, each covering the middle of the last, so that sand and a dark line
    // remain as rims around the water.
    flood(48, sand.faded(0.35));
    flood(22, sand.faded(0.75));
    flood(4.5, bank.faded(0.85));
    flood(0, shallow);
    // Each step lays 0.3 of the deep colour over the last: beyond 55 from the shore three of them
    // make about 66 percent, beyond 220 all five about 83.
    for (const double within : {14.0, 30.0, 55.0, 110.0, 220.0})
        flood(-within, deep.faded(0.3));

    scatter(part, 120, "waves", [&](Spot spot, Dice& dice) {
        const double depth = -toShore(spot);
        // Keeps boats and waves off the banks and away from bridges.
        if (depth < 38 || toRoad(spot) < 110) return;
        if (depth > 60 && dice.unit() < 0.035) return sail(canvas, spot);
        // Waves shrink toward the shore: at a depth of 50 they are 30 wide, and from about 87 on
        // they stay at 52.
        if (dice.unit() < 0.6) wave(canvas, spot, std::min(depth * 0.6, 52.0));
    });
}

void ScrollPainter::roads(Canvas& canvas) const
{
    // Finishes each pass for all roads before the next, so that where roads meet no dark border
    // lies across the other's surface.
    for (const Line& road : scroll_.roads) {
        trace(canvas, road);
        draw(canvas, trackInk.faded(0.16), 58);
    }
    for (const Line& road : scroll_.roads) {
        trace(canvas, road);
        draw(canvas, track, 36);
    }
    for (const Line& road : scroll_.roads) {
        const Line fine = curve(road, 4);
        const auto beside = [&](std::size_t i, double by) {
            // The direction comes from the points before and after, or from the one neighbour at
            // an end. On a road going east, a by of 19 gives a spot 19 to the north.
            const Spot a = fine[i ? i - 1 : 0], b = fine[std::min(i + 1, fine.size() - 1)];
            // Avoids a division by zero where points coincide.
            const double length = std::max(distance(a, b), 1e-6);
            return Spot{fine[i].x + (b.y - a.y) / length * by, fine[i].y - (b.x - a.x) / length * by};
        };
        // Seeded by the road itself, which must not be empty. Roads are drawn whole for each part,
        // so the brush falls the same way each time.
        Dice dice(std::to_string(road.front().x + road.back().y));
        for (const double side : {-19.0, 19.0}) // the brush is set down anew every so often
            for (std::size_t i = 0; i + 8 < fine.size(); i += 6)
                flick(canvas, beside(i, side), beside(i + 8, side), dice.between(4.5, 9), trackInk.faded(0.8));

        for (std::size_t i = 1; i < fine.size(); ++i) {
            // A bridge begins up to 26 before the water, so that its ends rest on land.
            if (toShore(fine[i]) > 26) continue;
            trace(canvas, {beside(i - 1, -27), beside(i, -27), beside(i, 27), beside(i - 1, 27)});
            cairo_close_path(canvas);
            fillInked(canvas, rgb(0xD2B078), trackInk.faded(0.7), 2.5);
            for (const double side : {-28.0, 28.0}) {
                trace(canvas, {beside(i - 1, side), beside(i, side)});
                draw(canvas, timber, 10);
            }
        }
    }
}

void ScrollPainter::country(Canvas& canvas, const Box& part) const
{
    // The same seed as in wash, so that trees stand where the ground was darkened for them.
    const Noise growth = noiseOf(scroll_.name + " growth");
    // The least of the three decides; plants may come 50 into a town's circle but stay 30 off the
    // middle of a road.
    const auto room = [&](Spot spot) { return std::min({toTown(spot) + 50, toRoad(spot) - 30, toShore(spot)}); };
    const auto isUnderAPeak = [&](Spot spot) { // whose foot is clear, and would show it
        return std::ranges::any_of(peaks_, [&](const Peak& peak) {
            const double up = (peak.foot.y - spot.y) / peak.width;
            // A triangle above the foot: for a peak of width 1000 it reaches 360 to each side at
            // the foot, 260 at 200 above it, and ends at 720.
            return up > 0 && std::abs(spot.x - peak.foot.x) / peak.width < 0.36 - up * 0.5;
        });
    };
    const auto isFarmed = [&](Spot spot, const Region& region) {
        return toTown(spot) < 620 && growth.at(spot.x / 500 + 30, spot.y / 500) < region.fields - 0.5;
    };

    scatter(part, 250, "fields", [&](Spot spot, Dice& dice) {
        const Region region = regionAt(spot);
        if (room(spot) < 105 || wooded(growth, spot, region) > 0 || isUnderAPeak(spot)) return;
        if (isFarmed(spot, region)) {
            field(canvas, spot, dice);
            if (dice.unit() < 0.3) cottage(canvas, {spot.x + 90, spot.y - 50}, rgb(0xB08A48));
        } else if (dice.unit() < 0.3 + region.dunes * 0.65) {
            // At most twice the room, since half of the width lies on each side of the spot: a
            // room of 120 allows 240.
            const double wide = std::min(room(spot) * 2, dice.between(220, 380));
            const Color color = mix(region.leaves, rgb(0xB8803E), region.dunes);
            // The smaller one behind goes first, so that the larger covers its foot.
            swell(canvas, {spot.x + wide * 0.22, spot.y - 22}, wide * 0.7, color, dice);
            swell(canvas, spot, wide, color, dice);
        }
    });
    scatter(part, 62, "plants", [&](Spot spot, Dice& dice) {
        const Region region = regionAt(spot);
        const double chance = dice.unit(), woods = wooded(growth, spot, region);
        // Outside woods nine of ten spots drop out here before the costly distances are asked.
        // Room is measured 30 above the foot, as plants stand upwards from it.
        if ((woods < 0 && chance > 0.1) || room({spot.x, spot.y - 30}) < 36 || isUnderAPeak(spot)) return;
        // Trees thicken toward the middle of a wood: at woods 0.1 a spot has a chance of 0.65, and
        // from about 0.22 on a tree is certain.
        if (woods > 0 ? chance < 0.35 + woods * 3 : chance < region.woods * 0.02) {
            const double kind = dice.unit();
            const Color autumn = kind < 0.07   ? rgb(0xD8702E)
                                 : kind < 0.13 ? rgb(0xE8A0A4)
                                               : mix(region.leaves, rgb(0xA8BC58), dice.between(0, 0.5));
            const double size = dice.between(66, 100);
            if (growth.at(spot.x / 900, spot.y / 900 + 50) < region.peaks - 0.72)
                return needleTree(canvas, spot, size * 1.15, region.leaves, dice);
            return leafTree(canvas, spot, size, autumn, dice);
        }
        // Gaps in woods and farmed land stay bare.
        if (woods > 0 || isFarmed(spot, region)) return;
        if (dice.unit() < region.marsh && toShore(spot) < 600) return reeds(canvas, spot, dice);
        tuft(canvas, spot, 24, darker(region.leaves, 0.35).faded(0.55));
    });
}

void ScrollPainter::names(Canvas& canvas) const
{
    const Letters letters{.size = letterSize, .bold = true, .upright = true};
    for (std::size_t i = 0; i < nameSpots_.size(); ++i) {
        lettersPath(canvas, scroll_.towns[i].name, nameSpots_[i], letters);
        // A pale border of 12 around the letters keeps them readable over the ground. It comes
        // before the ink, which covers its inner half, and the path is preserved for that.
        canvas.use(palette::paper.faded(0.75));
        cairo_set_line_width(canvas, 24);
        cairo_stroke_preserve(canvas);
        fillInked(canvas, palette::ink.faded(0.92), palette::ink.faded(0.6), 2);
    }
}

// --- Peaks

void peakSheet(Canvas& canvas)
{
    // The index of a row is the rock number of a region, so rows must not change places alone.
    const Light rocks[peakRows] = {{.high = rgb(0x2F7A78), .middle = rgb(0x5A9468), .low = rgb(0xA8AC6C)},  // green
                                   {.high = rgb(0x235C90), .middle = rgb(0x3F8578), .low = rgb(0xB09C64)},  // blue
                                   {.high = rgb(0x8A5238), .middle = rgb(0xB4804C), .low = rgb(0xCFB27A)}}; // bare
    for (int cell = 0; cell < peakColumns * peakRows; ++cell) {
        const int column = cell % peakColumns, row = cell / peakColumns;
        // Each peak gets a sheet of its own, so that the thinning below touches nothing of its
        // neighbours.
        Canvas one(peakWidth, peakHeight, "peak" + std::to_string(cell));
        const double foot = peakHeight - 4, steep = (row == 1 ? 0.75 : 0.55) + 0.04 * column;
        const double high = peakHeight * (row == 1 ? 0.92 : 0.76), side = column % 2 ? 1 : -1;
        // A lower mountain to one side, its foot 26 higher, stands behind the main one and is
        // therefore drawn first; odd and even columns mirror each other.
        mountain(one, {{peakWidth * (0.5 + side * 0.18), foot - 26}, peakWidth * 0.46, high * 0.62, 0.22, steep, 0.05},
                 rocks[row]);
        mountain(one, {{peakWidth * (0.5 - side * 0.04), foot}, peakWidth * 0.7, high, 0, steep, 0.05}, rocks[row]);

        const Noise wisps(one.dice);
        one.thin(one.box(), [&](double x, double y) { // its foot is lost in the ground
            const double aside = std::abs(x / peakWidth - 0.5) * 2;
            // In the middle the foot is clear at the bottom and solid 30 above, apart from the
            // wisps; toward the sides this begins up to 30 higher. The second factor clears the
            // outermost edges, so that cells do not touch.
            return smooth(0, 30, foot - y - 30 * aside * aside + 10 * wisps.at(x / 50, y / 14)) *
                   smooth(1, 0.86, aside);
        });
        canvas.put(one, column * peakWidth, row * peakHeight);
    }
}

} // namespace content::art
