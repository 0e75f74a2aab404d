// What screens of every kind share: plates, dividers, tags, marks, the grounds of figures and items.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "content/art/Plates.h"
#include "content/art/Symbols.h"
#include "content/make/With.h"

#include <numbers>

namespace content {

namespace {

using namespace art;
using palette::gold, palette::lightGold, palette::ink, palette::vermilion;

// Paints the small pictures that many screens use: plates, tags, marks, dividers, and the grounds
// behind figures and items. Each painter fills whatever canvas it is given and takes its measures
// from that canvas. pictures() decides name, size and colour, so one painter can serve several
// names. plans() adds layout records for three of the dividers. Most painters work from the back
// forwards, and many keep a cairo path after filling it in order to trace the same outline in
// gold.
constexpr double turn = 2 * std::numbers::pi;

// --- Plates

void card(Canvas& canvas, const Plate& kind) { plate(canvas, canvas.box(), kind); }

void well(Canvas& canvas) // a sunken field: a tick or a mark stands in it
{
    const auto box = canvas.box();
    // One path serves the dark fill and the gold line. The inset of 1.5 keeps the line, which is 2
    // wide, wholly within the picture.
    notchedPath(canvas, box.inset(1.5), 4);
    canvas.use(rgb(0x17100D));
    cairo_fill_preserve(canvas);
    useGold(canvas, box);
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    canvas.use(rgb(0x000000, 0.5));
    // A darker strip under the upper edge, like the shadow of a rim, makes the field look sunken.
    cairo_rectangle(canvas, 6, 4, box.width - 12, 2.5);
    cairo_fill(canvas);
}

void sheet(Canvas& canvas) // paper that lies on the lacquer: a player reads here
{
    // The margin of 8 holds the shadow, which reaches at most 6 beyond the sheet.
    const auto box = canvas.box().inset(8);
    // Four translucent rectangles lie over each other, the largest first. The largest reaches 4 to
    // the right of the sheet and 6 below it, the smallest 1 and 3, so the shadow grows denser
    // toward the paper.
    for (int i = 4; i > 0; --i) { // its shadow
        canvas.use(rgb(0x000000, 0.11));
        cairo_rectangle(canvas, box.x - i + 2, box.y - i + 4, box.width + 2 * i - 2, box.height + 2 * i - 2);
        cairo_fill(canvas);
    }
    canvas.shade(box, [&](double x, double y) {
        // Distance to the nearest edge. The paper is browned at its rim and has its plain colour
        // from 22 inwards.
        const double edge = std::min({x - box.x, y - box.y, box.right() - x, box.bottom() - y});
        return mix(rgb(0xCDB283), palette::paper, smooth(-4, 22, edge));
    });
    goldFrame(canvas, box.inset(5), {.notch = 9, .line = 1.6, .gap = 2, .alpha = 0.9});
}

void shade(Canvas& canvas) // what lies behind the bottom bar
{
    // The tone depends on y alone, so the picture can be stretched sideways without a visible
    // change. It is clear at the top and reaches 0.88 at the bottom.
    canvas.shade(canvas.box(),
                 [&](double, double y) { return palette::deepLacquer.faded(smooth(0, canvas.height(), y) * 0.88); });
}

void lightCard(Canvas& canvas) // on the paper of events
{
    notchedPath(canvas, canvas.box().inset(2), 9);
    canvas.use(rgb(0xFAF2DF));
    cairo_fill_preserve(canvas);
    canvas.use(palette::darkGold.faded(0.8));
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
    notchedPath(canvas, canvas.box().inset(7), 9);
    canvas.use(palette::gold.faded(0.55));
    cairo_set_line_width(canvas, 1);
    cairo_stroke(canvas);
}

// --- Tags: strips of silk that hang from an edge

void tag(Canvas& canvas, const Color& silk, bool precious)
{
    const double width = canvas.width(), height = canvas.height();
    // The lower end is cut in like a swallowtail: the middle lies higher than the two tips. On 44
    // by 128 with inset 1 the tips end at 126.4 and the cut at about 114.7. The depth of the cut
    // follows the width, so a longer tag keeps the same end.
    const auto path = [&](double inset) {
        cairo_move_to(canvas, inset, 0);
        cairo_line_to(canvas, width - inset, 0);
        cairo_line_to(canvas, width - inset, height - inset * 1.6);
        cairo_line_to(canvas, width / 2, height - width * 0.28 - inset);
        cairo_line_to(canvas, inset, height - inset * 1.6);
        cairo_close_path(canvas);
    };
    path(1);
    canvas.use(silk);
    cairo_fill(canvas);
    const Noise weave(canvas.dice);
    // Save and restore enclose the clip; without them the gold line at the end would be clipped
    // too. The path has to be built again, since filling the silk used it up.
    cairo_save(canvas);
    path(1);
    cairo_clip(canvas);
    for (double y = 0; y < height; y += 3) {
        canvas.use(rgb(0x000000, 0.05 + 0.03 * weave.at(y, 0)));
        cairo_rectangle(canvas, 0, y, width, 1);
        cairo_fill(canvas);
    }
    canvas.use(rgb(0x000000, 0.28));
    // The rectangle runs far past the right edge, and the clip trims it to the silk. It darkens
    // the last 22 percent like a fold.
    cairo_rectangle(canvas, width * 0.78, 0, width, height);
    cairo_fill(canvas);
    cairo_restore(canvas);
    path(3.5);
    // A precious tag differs only in its line, which is thicker and at full strength.
    gild(canvas, precious ? 2 : 1.2, precious ? 1 : 0.55);
}

// --- Marks

void bead(Canvas& canvas, const Color& color) // a polished stone in a gold setting
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 1;
    cairo_arc(canvas, middle.x, middle.y, reach, 0, turn);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    // The light starts from a point up and to the left of the middle and widens to a circle around
    // the middle itself, so the bright spot sits off centre. The outer circle, at 0.82, is a
    // little larger than the stone at 0.8, so the gradient covers all of it.
    auto* light = cairo_pattern_create_radial(middle.x - reach * 0.3, middle.y - reach * 0.35, 0, middle.x, middle.y,
                                              reach * 0.82);
    const auto stop = [&](double at, const Color& tone) {
        cairo_pattern_add_color_stop_rgb(light, at, tone.red, tone.green, tone.blue);
    };
    // Nearly white at the bright spot, the pure colour from about a third of the way, then
    // darkened with ink toward the setting.
    stop(0, mix(color, rgb(0xFFFFFF), 0.7));
    stop(0.35, color);
    stop(1, mix(color, ink, 0.55));
    cairo_arc(canvas, middle.x, middle.y, reach * 0.8, 0, turn);
    cairo_set_source(canvas, light);
    cairo_fill(canvas);
    // The canvas holds its own reference to the pattern; this gives up the one that came from
    // creating it.
    cairo_pattern_destroy(light);
}

void redPoint(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 1;
    canvas.use(rgb(0x000000, 0.4));
    cairo_arc(canvas, middle.x + 0.6, middle.y + 1, reach, 0, turn);
    cairo_fill(canvas);
    canvas.use(palette::paper);
    cairo_arc(canvas, middle.x, middle.y, reach - 0.5, 0, turn);
    cairo_fill(canvas);
    // The red disc is 2.3 smaller in radius than the paper one below it, which leaves a pale ring
    // on any ground.
    canvas.use(rgb(0xC8322B));
    cairo_arc(canvas, middle.x, middle.y, reach - 2.8, 0, turn);
    cairo_fill(canvas);
    canvas.use(rgb(0xFFFFFF, 0.35));
    cairo_save(canvas);
    // A unit circle drawn under a flattened scale becomes an oval gleam. The restore puts back the
    // scale but not the path, which cairo keeps outside the saved state, so the oval can still be
    // filled afterwards.
    cairo_translate(canvas, middle.x - reach * 0.2, middle.y - reach * 0.35);
    cairo_scale(canvas, reach * 0.42, reach * 0.22);
    cairo_arc(canvas, 0, 0, 1, 0, turn);
    cairo_restore(canvas);
    cairo_fill(canvas);
}

void tick(Canvas& canvas) // one stroke of the red brush, with a pale edge that shows on any ground
{
    const double side = canvas.width();
    // Both strokes follow this line. The pale one is nearly twice as wide and goes first: on a
    // picture of 40 the widths are 12 and 6.8, so about 2.6 of it shows on each side of the red.
    const auto line = curve({{side * 0.16, side * 0.5}, {side * 0.4, side * 0.78}, {side * 0.88, side * 0.16}}, 16);
    stroke(canvas, line, {side * 0.3, lightGold, 0, 0.35, 0.45, 0});
    stroke(canvas, line, {side * 0.17, rgb(0xC8322B), 0, 0.35, 0.3, 0});
}

void starCircle(Canvas& canvas)
{
    const auto middle = canvas.box().middle();
    const double reach = canvas.width() / 2.0 - 1.5;
    cairo_arc(canvas, middle.x, middle.y, reach, 0, turn);
    canvas.use(palette::darkVermilion);
    // The fill keeps its path so that the gold rim can follow the same circle; the fainter ring
    // inside needs a new one.
    cairo_fill_preserve(canvas);
    gild(canvas, 2.2);
    cairo_arc(canvas, middle.x, middle.y, reach - 4, 0, turn);
    gild(canvas, 0.8, 0.5);
}

void pointer(Canvas& canvas) // points left; widgets mirror it
{
    const double width = canvas.width(), height = canvas.height();
    cairo_move_to(canvas, width * 0.1, height / 2);
    cairo_line_to(canvas, width * 0.62, height * 0.1);
    cairo_line_to(canvas, width * 0.5, height / 2);
    cairo_line_to(canvas, width * 0.62, height * 0.9);
    cairo_close_path(canvas);
    useGold(canvas, canvas.box());
    cairo_fill(canvas);
    diamond(canvas, {width * 0.8, height / 2}, width * 0.26);
}

// A lacquered casket with gilt fittings. Its far edges lie up and to the right.
class Casket
{
public:
    // All measures follow from the width, so the canvas should be square. outline_ is computed
    // from side_ and members are set in the order of their declaration, so side_ has to stay ahead
    // of it.
    explicit Casket(Canvas& canvas) : canvas_(canvas), side_(canvas.width()), outline_(side_ / 52) {}

    void draw(bool open) const
    {
        // The order is from back to front: the shadow, the lid with what lies inside, the right
        // side, the front, and the fittings on the front. An open casket depends on this, because
        // its treasures reach below the rim and the front must cover them.
        shadow();
        open ? openLid() : closedLid();
        face({{right, top}, {right + away.x, top + away.y}, {right + away.x, bottom + away.y}, {right, bottom}}, deep(),
             rgb(0x4A120E));
        face({{left, top}, {right, top}, {right, bottom}, {left, bottom}}, red(), deep());
        fittings(open);
    }

private:
    // The step from a near corner to the far one behind it. All coordinates in this class are
    // shares of side_, with y growing downwards: the near corner (0.78, 0.52) has its far partner
    // at (0.93, 0.40).
    static constexpr Spot away{0.15, -0.12};
    static constexpr double left = 0.08, right = 0.78, top = 0.52, bottom = 0.9;
    static Color red() { return rgb(0xB23A30); }
    static Color deep() { return rgb(0x7A211D); }

    void face(std::initializer_list<Spot> corners, const Color& light, const Color& dark) const
    {
        // Clears what an earlier step may have left, so the first line of the loop starts the
        // shape and does not join an old one.
        cairo_new_path(canvas_);
        // These starting values suit corners between 0 and 1; the loop narrows them to the face's
        // real height, over which the colour falls from light to dark.
        double highest = 1, lowest = 0;
        for (const auto& corner : corners) {
            cairo_line_to(canvas_, corner.x * side_, corner.y * side_);
            highest = std::min(highest, corner.y);
            lowest = std::max(lowest, corner.y);
        }
        cairo_close_path(canvas_);
        auto* fall = cairo_pattern_create_linear(0, highest * side_, side_ * 0.3, lowest * side_);
        cairo_pattern_add_color_stop_rgb(fall, 0, light.red, light.green, light.blue);
        cairo_pattern_add_color_stop_rgb(fall, 1, dark.red, dark.green, dark.blue);
        cairo_set_source(canvas_, fall);
        // Setting the source took a reference, so the pattern lives on through the fill although
        // it is released here.
        cairo_pattern_destroy(fall);
        cairo_fill_preserve(canvas_);
        canvas_.use(ink);
        cairo_set_line_width(canvas_, outline_);
        cairo_set_line_join(canvas_, CAIRO_LINE_JOIN_ROUND);
        cairo_stroke(canvas_);
    }

    // Takes shares of the side like face(), and multiplies them once for the path and once for the
    // gold, which needs the same box in pixels.
    void gilt(double x, double y, double width, double height) const
    {
        cairo_rectangle(canvas_, x * side_, y * side_, width * side_, height * side_);
        useGold(canvas_, {x * side_, y * side_, width * side_, height * side_});
        cairo_fill_preserve(canvas_);
        canvas_.use(ink.faded(0.85));
        cairo_set_line_width(canvas_, outline_ * 0.5);
        cairo_stroke(canvas_);
    }

    void shadow() const
    {
        // Lies a little below the casket and to its right; the faces painted later hide the part
        // beneath them.
        canvas_.use(rgb(0x000000, 0.22));
        cairo_move_to(canvas_, left * side_, (bottom + 0.02) * side_);
        cairo_line_to(canvas_, (right + 0.02) * side_, (bottom + 0.02) * side_);
        cairo_line_to(canvas_, (right + 0.2) * side_, (bottom - 0.12) * side_);
        cairo_line_to(canvas_, (right + 0.1) * side_, (bottom + 0.06) * side_);
        cairo_line_to(canvas_, (left + 0.06) * side_, (bottom + 0.06) * side_);
        cairo_fill(canvas_);
    }

    void openLid() const // it leans back and shows its lining, over what shines inside
    {
        const double lid = 0.12;
        const auto inside = rgb(0x2B1410);
        // The inside of the lid, from the far rim at 0.40 up to 0.12. It widens by 0.03 on each
        // side toward the top, so it seems to lean back.
        face({{left + away.x, top + away.y},
              {right + away.x, top + away.y},
              {right + away.x + 0.03, lid},
              {left + away.x - 0.03, lid}},
             rgb(0x8A2A26), rgb(0x4A1613));
        cairo_rectangle(canvas_, (left + away.x + 0.05) * side_, (lid + 0.05) * side_, (right - left - 0.1) * side_,
                        (top + away.y - lid - 0.09) * side_);
        gild(canvas_, outline_ * 0.6, 0.6);
        // The dark opening between the near and the far rim; both colours are the same, so it
        // shows no gradient.
        face({{left, top}, {left + away.x, top + away.y}, {right + away.x, top + away.y}, {right, top}}, inside,
             inside);

        // A warm light that is strongest just above the opening and fades to nothing at the outer
        // circle. It lies over the lining but under the treasures.
        auto* shine = cairo_pattern_create_radial(0.5 * side_, 0.44 * side_, 0, 0.5 * side_, 0.4 * side_, 0.44 * side_);
        cairo_pattern_add_color_stop_rgba(shine, 0, 1, 0.9, 0.6, 0.9);
        cairo_pattern_add_color_stop_rgba(shine, 1, 1, 0.85, 0.5, 0);
        cairo_set_source(canvas_, shine);
        cairo_pattern_destroy(shine);
        cairo_rectangle(canvas_, 0.1 * side_, 0.06 * side_, 0.84 * side_, 0.46 * side_);
        cairo_fill(canvas_);
        // The jade comes last and overlaps the coins and the ingot. Coins and ingot reach down to
        // 0.56, past the near rim at 0.52, so they seem to sink into the casket once draw() adds
        // the front.
        coins(canvas_, {0.16 * side_, 0.26 * side_, 0.3 * side_, 0.3 * side_});
        ingot(canvas_, {0.54 * side_, 0.3 * side_, 0.28 * side_, 0.26 * side_});
        jade(canvas_, {0.38 * side_, 0.22 * side_, 0.26 * side_, 0.28 * side_});
    }

    void closedLid() const
    {
        // The height of the lid's near upper edge. The lid is 0.02 wider than the body on each
        // side and ends at top, so it closes on the front without a gap. Its upper face, its right
        // side and its front are painted in that order.
        const double lid = 0.36;
        face({{left - 0.02, lid},
              {left - 0.02 + away.x, lid + away.y},
              {right + 0.02 + away.x, lid + away.y},
              {right + 0.02, lid}},
             rgb(0xD2604E), red());
        face({{right + 0.02, lid},
              {right + 0.02 + away.x, lid + away.y},
              {right + 0.02 + away.x, top + away.y},
              {right + 0.02, top}},
             deep(), rgb(0x55150F));
        face({{left - 0.02, lid}, {right + 0.02, lid}, {right + 0.02, top}, {left - 0.02, top}}, red(), deep());
    }

    void fittings(bool open) const
    {
        canvas_.use(lightGold.faded(0.38));
        cairo_set_line_width(canvas_, outline_ * 0.7);
        for (const double x : {0.24, 0.62})
            cloudPath(canvas_, {x * side_, 0.74 * side_}, 0.2 * side_);
        // Both clouds are gathered in one path and drawn by a single stroke.
        cairo_stroke(canvas_);
        for (const double x : {left, right - 0.08})
            for (const double y : {top, bottom - 0.08})
                gilt(x, y, 0.08, 0.08);
        // These straps cover the lid's front exactly from 0.36 to 0.52, so they have no place on
        // an open casket, whose lid is tilted back.
        if (!open) {
            gilt(left - 0.02, 0.36, 0.09, 0.16);
            gilt(right - 0.07, 0.36, 0.09, 0.16);
        }
        // On a closed casket the lock spans 0.45 to 0.65 and so bridges the seam at 0.52. On an
        // open one it sits lower, wholly on the front.
        const double lock = open ? 0.55 : 0.45;
        gilt(0.36, lock, 0.14, 0.2);
        canvas_.use(ink);
        // The round hole and the slot below it form one path and are filled together as a keyhole.
        cairo_arc(canvas_, 0.43 * side_, (lock + 0.08) * side_, 0.022 * side_, 0, turn);
        cairo_rectangle(canvas_, 0.421 * side_, (lock + 0.08) * side_, 0.018 * side_, 0.06 * side_);
        cairo_fill(canvas_);
    }

    // Only borrowed: the canvas has to outlive the casket.
    Canvas& canvas_;
    const double side_, outline_;
};

void casket(Canvas& canvas, bool open) { Casket(canvas).draw(open); }

// --- Dividers

void sidePattern(Canvas& canvas) // grows out of a title to the right
{
    const double width = canvas.width(), y = canvas.height() / 2.0;
    // All three lines start left of the picture, so the left edge cuts through them and shows no
    // beginning. At a width of 120 the middle one runs from -84 to 120 and the two thin ones from
    // -36 to about 74.
    goldRule(canvas, {-width * 0.7, y}, {width, y}, 2);
    goldRule(canvas, {-width * 0.3, y - 5}, {width * 0.62, y - 5}, 1);
    goldRule(canvas, {-width * 0.3, y + 5}, {width * 0.62, y + 5}, 1);
    diamond(canvas, {9, y}, 17);
    diamond(canvas, {width * 0.3, y}, 8);
}

void wing(Canvas& canvas) // the left end of the login title
{
    const double width = canvas.width(), height = canvas.height();
    cairo_move_to(canvas, width, 3);
    cairo_line_to(canvas, width * 0.45, 3);
    cairo_line_to(canvas, width * 0.45, height * 0.22);
    cairo_line_to(canvas, width * 0.12, height / 2);
    cairo_line_to(canvas, width * 0.45, height * 0.78);
    cairo_line_to(canvas, width * 0.45, height - 3);
    cairo_line_to(canvas, width, height - 3);
    canvas.use(palette::darkVermilion);
    // The path stays open along the right edge. The fill closes it by itself, but the gold line
    // leaves that side bare, so this piece can join the title's middle without a seam.
    cairo_fill_preserve(canvas);
    gild(canvas, 2);
    diamond(canvas, {width * 0.62, height / 2}, 14);
}

void titleMiddle(Canvas& canvas)
{
    const double width = canvas.width(), height = canvas.height();
    canvas.use(palette::darkVermilion);
    cairo_rectangle(canvas, 0, 3, width, height - 6);
    cairo_fill(canvas);
    canvas.use(gold);
    // These lines are 2 thick and centred 3 from the edges, just like the wing's gold line, so the
    // two meet when the pieces have the same height.
    for (const double y : {3.0, height - 3}) {
        cairo_rectangle(canvas, 0, y - 1, width, 2);
        cairo_fill(canvas);
    }
    canvas.use(gold.faded(0.5));
    for (const double y : {8.0, height - 8}) {
        cairo_rectangle(canvas, 0, y - 0.5, width, 1);
        cairo_fill(canvas);
    }
}

void level(Canvas& canvas, double thickness, double alpha)
{
    const double y = canvas.height() / 2.0;
    // The rule is drawn into a group of its own and then painted as a whole, so alpha weakens all
    // of it evenly, whatever shades it is made of.
    cairo_push_group(canvas);
    goldRule(canvas, {0, y}, {double(canvas.width()), y}, thickness);
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, alpha);
}

void upright(Canvas& canvas, double thickness, double alpha) // widgets turn it by a quarter
{
    const double x = canvas.width() / 2.0;
    cairo_push_group(canvas);
    goldRule(canvas, {x, 0}, {x, double(canvas.height())}, thickness);
    cairo_pop_group_to_source(canvas);
    cairo_paint_with_alpha(canvas, alpha);
}

void glow(Canvas& canvas) // light above a block
{
    canvas.shade(canvas.box(), [&](double x, double y) {
        // ends is 0 at the left and right and 1 halfway; up is 1 at the top and 0 at the bottom.
        // Squaring up lets the light die away quickly: halfway down, at the centre, only about
        // 0.19 of it remains.
        const double ends = std::sin(x / canvas.width() * std::numbers::pi), up = 1 - y / canvas.height();
        return mix(gold, lightGold, up).faded(ends * up * up * 0.75);
    });
    goldRule(canvas, {0, 1}, {double(canvas.width()), 1}, 2);
}

void knotted(Canvas& canvas)
{
    // The line is weakened within its own group, so the diamond that follows keeps its full
    // strength and hides the line's middle.
    level(canvas, 1.5, 0.9);
    diamond(canvas, canvas.box().middle(), canvas.height() - 2.0);
}

// The left border of windows on the right side: a rail, and its upper end.
void rail(Canvas& canvas, bool isEnd)
{
    // The end piece leaves its upper 45 percent empty, and the rail begins below that.
    const double width = canvas.width(), height = canvas.height(), top = isEnd ? height * 0.45 : 0;
    canvas.shade({0, top, width, height - top}, [&](double x, double) {
        return mix(rgb(0x150D0A), palette::lacquer, std::sin(x / width * std::numbers::pi));
    });
    cairo_rectangle(canvas, width * 0.36, top, width * 0.28, height - top);
    // The box for the gold reaches one height above and one below the picture, so the box's ends
    // never fall within the rail.
    useGold(canvas, {0, -height, width, 3 * height});
    cairo_fill(canvas);
    // The diamond is centred on the place where the rail begins and covers the cut.
    if (isEnd) diamond(canvas, {width / 2, height * 0.45}, width - 1);
}

// --- Grounds of figures and items: a wash of the quality's colour on paper or lacquer

void figureGround(Canvas& canvas, const Color& quality)
{
    const auto box = canvas.box();
    const Noise grain(canvas.dice);
    canvas.shade(box, [&](double x, double y) { // light behind the head, dusk at the shoulders
        // Distance from a point left of the middle and above it, where the head will be, in shares
        // of the size.
        const double away = std::hypot(x / box.width - 0.46, (y / box.height - 0.36) * 0.92);
        // Two blends follow each other: from a paper tint near the head to the pure quality by
        // 0.4, then on toward ink up to 0.86. They overlap from 0.36, so no ring shows between
        // them.
        auto tone = mix(mix(quality, palette::paper, 0.52), quality, smooth(0.08, 0.4, away));
        tone = mix(tone, mix(quality, ink, 0.72), smooth(0.36, 0.86, away));
        // The grain scales all three channels alike, which changes the brightness but not the hue.
        const double light = 1 + grain.layers(x / 3, y / 3, 2) * 0.035;
        return Color{tone.red * light, tone.green * light, tone.blue * light, 1};
    });
    // Draws one ridge as a filled shape. line is the share of the height where its valleys may
    // lie, and rise how far its peaks can stand above that. The two sines are weighted 0.6 and
    // 0.4, so their sum stays within 1: the first ridge keeps between 0.52 and 0.72 of the height.
    const auto hills = [&](double line, double rise, double phase, double alpha) {
        canvas.use(mix(quality, ink, 0.6).faded(alpha));
        cairo_move_to(canvas, 0, box.height);
        for (double x = 0; x <= box.width; x += 3) {
            const double u = x / box.width;
            const double top = std::abs(std::sin(u * 7 + phase)) * 0.6 + std::abs(std::sin(u * 12.3 + phase * 2)) * 0.4;
            cairo_line_to(canvas, x, box.height * (line - rise * top));
        }
        cairo_line_to(canvas, box.width, box.height);
        cairo_fill(canvas);
    };
    // The far ridge is faint and comes first; the near one is lower, darker and partly covers it.
    hills(0.72, 0.2, 0.6, 0.22);
    hills(0.9, 0.22, 2.1, 0.4);
    canvas.use(palette::paper.faded(0.2));
    cairo_set_line_width(canvas, 1.4);
    cloudPath(canvas, {box.width * 0.8, box.height * 0.2}, box.width * 0.3);
    cairo_stroke(canvas);
    // A line of 2 centred 1 from the edge just fits within the picture.
    cairo_rectangle(canvas, 1, 1, box.width - 2, box.height - 2);
    canvas.use(ink.faded(0.8));
    cairo_set_line_width(canvas, 2);
    cairo_stroke(canvas);
}

void itemGround(Canvas& canvas, const Color& quality)
{
    const auto box = canvas.box();
    cairo_save(canvas);
    notchedPath(canvas, box.inset(1), 7);
    cairo_clip(canvas);
    canvas.shade(box, [&](double x, double y) {
        const double away = std::hypot(x / box.width - 0.45, y / box.height - 0.42);
        return mix(mix(quality, palette::paper, 0.25), mix(quality, ink, 0.62), smooth(0, 0.72, away));
    });
    cairo_restore(canvas);
    canvas.thin(box, [&](double x, double y) { // the pixel pass knows no clip
        // Clears an outer rim of 1 pixel and a square of 8 at each corner. For example, (5, 5) is
        // emptied, while (5, 20) is kept because only one of its distances is below 8.
        const double nearX = std::min(x, box.width - x), nearY = std::min(y, box.height - y);
        return nearX < 1 || nearY < 1 || (nearX < 8 && nearY < 8) ? 0.0 : 1.0;
    });
    // The frame follows the thinning, which would otherwise eat into its outer line.
    goldFrame(canvas, box, {.notch = 7, .line = 2, .gap = 2.5});
}

// Turns a painter that wants a box into one that needs just the canvas, with a margin of 1. The
// pointer is captured by copy, so the result stays valid after this call.
Draw symbol(void (*draw)(Canvas&, const Box&))
{
    return [=](Canvas& canvas) { draw(canvas, canvas.box().inset(1)); };
}

std::vector<Picture> pictures()
{
    const auto silver = rgb(0x5A5049);
    // A grid is a box inside the picture, given as x, y, width and height: in 285 by 53, a margin
    // of 18 is left on every side of 249 by 17. The tags leave 8 at the top and sides but 36 at
    // the bottom, so that their cut end stays outside the box.
    return {
        {"red_point", 30, 30, &redPoint},
        {"icon_gou", 40, 40, &tick},
        {"beibao_01", 30, 22, &pointer},
        {"icon_XD", 36, 36, symbol(&flag)},
        {"icon_XL", 36, 36, symbol(&heart)},
        {"icon_ZL", 36, 36, symbol(&swords)},
        {"icon_mainbtn_atv", 110, 110, with(&casket, false)},
        {"box_open", 110, 110, with(&casket, true)},
        {"server_state_full", 22, 22, with(&bead, rgb(0xC8322B))},
        {"server_state_busy", 22, 22, with(&bead, rgb(0xE09A2B))},
        {"server_state_fluency", 22, 22, with(&bead, rgb(0x3FA05F))},
        {"server_state_maintenance", 22, 22, with(&bead, rgb(0x8A857D))},

        {"prop_back", 16, 132, &shade},
        {"barbk_grid", 40, 40, &well, {.grid = {10, 10, 20, 20}}},
        {"fk_card0", 285, 53, with(&card, Plate{palette::lacquer, 6}), {.grid = {18, 18, 249, 17}}},
        {"fk_card5_grid", 60, 60, with(&card, Plate{rgb(0x503C2E), 5}), {.grid = {20, 20, 20, 20}}},

        {"fk_card0_1", 96, 96, &lightCard, {.grid = {32, 32, 32, 32}}},
        {"fk_card4_grid_touying", 120, 120, &sheet, {.grid = {44, 44, 32, 32}}},
        {"pc_tiao", 12, 32, with(&rail, false)},
        {"pc_tu", 12, 26, with(&rail, true)},

        {"biaoqian0", 44, 128, with(&tag, rgb(0x8A2A26), false), {.grid = {8, 8, 28, 84}}},
        {"gstar_unopen", 44, 128, with(&tag, silver, false), {.grid = {8, 8, 28, 84}}},
        {"gstar_open", 44, 128, with(&tag, rgb(0x2C5F88), false), {.grid = {8, 8, 28, 84}}},
        {"gstar_perfect_open", 44, 128, with(&tag, rgb(0xA8322B), true), {.grid = {8, 8, 28, 84}}},
        {"gstar_circle", 38, 38, &starCircle},

        {"title_LR_pattern", 120, 24, &sidePattern},
        {"tck_fgx2", 90, 24, &sidePattern},
        {"Login_LR_title", 38, 58, &wing},
        {"Login_titleM", 225, 58, &titleMiddle},
        {"Line_H1", 4, 640, with(&upright, 2.0, 0.75)},
        {"Line_H2", 640, 4, with(&level, 2.0, 0.75)},
        {"Line_H3", 4, 440, with(&upright, 1.5, 0.45)},
        {"LightLine_LR", 640, 18, &glow},
        {"cz_fengexian", 640, 14, &knotted},

        {"genback", 162, 162, with(&figureGround, rgb(0x6F93D8))}, // blue, which a brown tint turns grey
        {"genback_green", 162, 162, with(&figureGround, palette::pine)},
        {"genback_blue", 162, 162, with(&figureGround, palette::azurite)},
        {"genback_purper", 162, 162, with(&figureGround, palette::plum)},
        {"genback_gold", 162, 162, with(&figureGround, palette::amber)},
        {"genback_red", 162, 162, with(&figureGround, palette::cinnabar)},
        {"qm_prop_bk_blue", 102, 102, with(&itemGround, palette::azurite)},
        {"qm_prop_bk_purple", 102, 102, with(&itemGround, palette::plum)},
        {"qm_prop_bk_golden", 102, 102, with(&itemGround, palette::amber)},
        {"qm_prop_bk_red", 102, 102, with(&itemGround, palette::cinnabar)},
    };
}

// Dividers are as wide as the column in which they stand.
rt::Value plans()
{
    // Each textureName has to match a picture above. The 4 is the picture's own thickness; the
    // length is given as a name in place of a number. Line_H1 and Line_H3 are upright, so their
    // length stands under height.
    return rt::record({
        {"Line_H1", rt::record({{"textureName", "Line_H1"}, {"width", 4}, {"height", "standardWidth0"}})},
        {"Line_H2", rt::record({{"textureName", "Line_H2"}, {"width", "standardWidth0"}, {"height", 4}})},
        {"Line_H3", rt::record({{"textureName", "Line_H3"}, {"width", 4}, {"height", "LineH3_Wid"}})},
    });
}

} // namespace

// Gives the constant below external linkage, which a const at namespace scope does not have by
// default.
extern const Feature common;
const Feature common{.name = "common", .pictures = &pictures, .plans = &plans};

} // namespace content
