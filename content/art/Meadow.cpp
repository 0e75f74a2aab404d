/*
 * Paints one part of a meadow in layers, from the ground up. A wash first colours the pixels by
 * how far each spot lies inside water or bare earth; ruts, slabs and small growth are then drawn
 * in lengths of the scene, and shadows, drifting dusk, glows and mist cover them in that order.
 * The grains get their seeds from fixed words or the meadow's name and are read at scene
 * positions, not at pixels. This is what lets neighbouring parts meet without a break, so chance
 * from the canvas's own dice has no place here.
 */
#include "content/art/Meadow.h"

#include "content/art/Ink.h"
#include "content/art/Noise.h"
#include "content/art/Scatter.h"

namespace content::art {

namespace {

constexpr Color dusk = rgb(0x26304E), sunlight = rgb(0xF4E6A0), slate = rgb(0xA9AFA6);

// Chance over the ground, in patches of about that size.
class Grain
{
public:
    // The period is counted in cells, so wide has to divide 6000 for the repeat to fall there: 500
    // gives 12 cells, while 700 would give 8 and repeat after 5600. dice_ has to be declared
    // before noise_, which draws its seed from it.
    Grain(const std::string& seed, double wide, double deep)
        : dice_(seed),
          noise_(dice_, int(Meadow::period / wide)),
          wide_(wide),
          deep_(deep)
    {}
    double at(Spot spot, int layers = 1) const
    {
        return noise_.layers(spot.x / wide_ + 1000, spot.y / deep_ + 1000, layers);
    }

private:
    Dice dice_;
    Noise noise_;
    double wide_, deep_;
};

// Lives for one call of Meadow::paint and holds the meadow and the canvas by reference. The grains
// are built from meadow.name and meadow.upright, so meadow has to stay declared before them.
class Painter
{
public:
    Painter(const Meadow& meadow, Canvas& canvas, const Box& part) : meadow(meadow), canvas(canvas), part(part) {}

    void paint()
    {
        // Works in the canvas's pixels and converts them itself, so it comes before enter changes
        // the scale for the rest.
        wash();
        const Saved saved(canvas);
        enter(canvas);
        cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
        for (const Line& rut : meadow.ruts)
            track(rut);
        if (meadow.paved) pave();
        scatter(part, 34, meadow.name, [&](Spot spot, Dice& dice) { sow(spot, dice); });
        shade();
        spread(canvas, part, [&](Spot spot) { return dusk.faded(0.17 * smooth(0.02, 0.42, clouds.at(spot, 2))); });
        for (const auto& [middle, radius, color] : meadow.glows)
            spread(canvas, part, [&](Spot spot) {
                // The edges fall, so smooth is 1 in the middle and 0 at the radius. Half way out
                // it gives 0.5, squared 0.25.
                return color.faded(std::pow(smooth(radius, 0, std::hypot(spot.x - middle.x, spot.y - middle.y)), 2));
            });
        spread(canvas, part, [&](Spot spot) { return meadow.mist.faded(meadow.lost(spot)); });
    }

private:
    void enter(Canvas& on) const
    {
        // Cairo applies the later call first: a spot is moved by the part's corner, then scaled.
        // With a part at x 1000, 500 wide, on 1000 pixels, spot 1250 lands on 250 * 2 = 500.
        cairo_scale(on, on.width() / part.width, on.height() / part.height);
        cairo_translate(on, -part.x, -part.y);
    }

    // bare is called without a test, as lost is elsewhere, so a meadow has to set both; paved and
    // water may stay empty.
    double bareAt(Spot spot) const { return meadow.bare(spot) + 230 * patches.at(spot, 4); }
    // Without water the depth is so low that each later test and blend on it comes out as dry
    // land.
    double depthAt(Spot spot) const { return meadow.water ? meadow.water(spot) + 110 * patches.at(spot, 2) : -1e9; }

    // Three washes of green, each with the edge that it dries to; blades break all edges.
    Color grassAt(Spot spot, double fringe) const
    {
        const double lush = tones.at(spot, 3) + fringe * 0.1;
        const Color deep = mix(darker(meadow.growth, 0.16), rgb(0x3F7462), meadow.blooms ? 0.25 : 0);
        const Color pale = meadow.blooms ? mix(meadow.growth, sunlight, 0.26) : lighter(meadow.growth, 0.12);
        // Pale sets in as lush falls from -0.1 to -0.17. Deep comes in two steps: a quick one to
        // 0.6 at lush 0.15, then a slow one to 1 at 0.6; lush 0.4 gives 0.6 + 0.4 * 0.5 = 0.8.
        return mix(mix(meadow.growth, pale, smooth(-0.1, -0.17, lush)), deep,
                   0.6 * smooth(0.1, 0.15, lush) + 0.4 * smooth(0.2, 0.6, lush));
    }

    Color earthAt(Spot spot, double bare) const
    {
        const double worn = streaks.at(spot, 3);
        const Color color = mix(meadow.earth, lighter(meadow.earth, 0.3), smooth(0.06, 0.14, worn) * 0.6);
        // The second term darkens the earth next to the grass: full at bare 0, half at 35, gone at
        // 70.
        return mix(color, darker(mix(meadow.earth, rgb(0x8A6038), 0.4), 0.1),
                   0.3 * smooth(-0.18, -0.26, worn) + 0.42 * smooth(70, 0, bare));
    }

    Color waterAt(Spot spot, double depth) const
    {
        const Color color = mix(rgb(0xA9D0C6), rgb(0x5C96AA), smooth(0, 420, depth));
        // The larger of ripple and shore counts, not their sum, so the share stays within 1. Up to
        // a depth of 10 the water is plain paper colour, which draws a light line along the bank.
        return mix(color, palette::paper,
                   std::max(0.55 * smooth(0.3, 0.36, ripples.at(spot, 2)), smooth(26, 10, depth)));
    }

    void wash()
    {
        const double across = part.width / canvas.width(), down = part.height / canvas.height();
        canvas.shade(canvas.box(), [&](double x, double y) {
            const Spot spot{part.x + x * across, part.y + y * down};
            const double depth = depthAt(spot), fringe = blades.at(spot);
            if (depth > 4) return waterAt(spot, depth);
            // Land within about 90 of the water turns to earth even where the meadow is not bare:
            // at depth 0 the value is at least 90, less what the fringe takes off.
            const double bare = std::max(bareAt(spot), depth + 90) + 34 * fringe;
            // Both colours are worked out only within 5 of the edge, which spares several noise
            // layers for the other pixels.
            const Color land = bare < -5  ? grassAt(spot, fringe)
                               : bare > 5 ? earthAt(spot, bare)
                                          : mix(grassAt(spot, fringe), earthAt(spot, bare), smooth(-5, 5, bare));
            return mix(land, dusk, 0.4 * smooth(-36, 0, depth));
        });
    }

    void track(const Line& rut)
    {
        const Line line = curve(rut, 24);
        // The sum on the left keeps lines of fewer than four points out; size() - 3 would wrap
        // around for them. Each stroke spans three steps and overlaps the next.
        for (std::size_t i = 0; i + 3 < line.size(); ++i) {
            const double deep = smooth(-0.3, 0.2, tones.at(line[i], 2)) * smooth(0, 80, bareAt(line[i]));
            flick(canvas, line[i], line[i + 3], 22, rgb(0x6A4A2C, 0.2 * deep));
            flick(canvas, {line[i].x, line[i].y + 18}, {line[i + 3].x, line[i + 3].y + 18}, 10,
                  palette::paper.faded(0.2 * deep));
        }
    }

    // Slabs in rows, of which some are missing toward the edge.
    void pave()
    {
        constexpr double deep = 84, length = 150;
        for (int row = int(std::floor(part.y / deep)); row * deep < part.bottom(); ++row) {
            const auto joint = [&](int column) {
                // A joint depends on its row and column alone, so the right end of one slab is the
                // left end of its neighbour. Shifts of up to 0.22 at both ends leave lengths from
                // 0.56 to 1.44 of 150, that is 84 to 216.
                Dice dice(std::to_string(row) + "," + std::to_string(column));
                dice.next();
                return (column + row % 2 * 0.5 + dice.between(-0.22, 0.22)) * length;
            };
            // Begins two columns early and ends one late, since the half step and the chance shift
            // move a slab away from column * length.
            for (int column = int(std::floor(part.x / length)) - 2; column * length < part.right() + length; ++column) {
                Dice dice(std::to_string(column) + "slab" + std::to_string(row));
                dice.next();
                const Box box{joint(column), row * deep, joint(column + 1) - joint(column), deep};
                // A slab 110 or more inside is laid, one 50 or more outside is not; at 30 the
                // chance is (30 + 50) / 160, one half.
                if (meadow.paved(box.middle()) > dice.between(-50, 110)) slab(box.inset(3.5), dice);
            }
        }
    }

    void slab(const Box& box, Dice& dice)
    {
        const double cut = dice.between(5, 15), other = dice.between(5, 15), tone = dice.between(-1, 1);
        const auto outline = [&](double down) {
            // With no current point, the first cairo_line_to acts as a move. That holds for both
            // outlines because the fill between them clears the path.
            for (const auto& [x, y] : {Spot{box.x + cut, box.y},
                                       {box.right() - other, box.y + tone * 2},
                                       {box.right(), box.y + other},
                                       {box.right() - tone * 2, box.bottom() - cut},
                                       {box.right() - cut, box.bottom()},
                                       {box.x + other, box.bottom() + tone},
                                       {box.x, box.bottom() - other},
                                       {box.x + tone, box.y + cut}})
                cairo_line_to(canvas, x, y + down);
            cairo_close_path(canvas);
        };
        outline(5);
        canvas.use(rgb(0x4A4638, 0.55));
        cairo_fill(canvas);
        outline(0);
        const Color stone = mix(slate, meadow.earth, dice.between(0.15, 0.6));
        canvas.use(tone < 0 ? darker(stone, -0.1 * tone) : lighter(stone, 0.2 * tone));
        cairo_fill(canvas);
        flick(canvas, {box.x + 6, box.y + 5}, {box.right() - 14, box.y + 4}, 6, palette::paper.faded(0.4));
        // x is drawn before the test, whether or not the crack appears, so the draw for the tuft
        // below stays the same one.
        if (const double x = box.x + box.width * dice.unit(); dice.unit() < 0.16)
            flick(canvas, {x, box.y}, {box.middle().x, box.bottom()}, 2.6, palette::ink.faded(0.35), 14);
        if (dice.unit() < 0.14) tuft({box.x, box.bottom() + 6}, 11, darker(meadow.growth, 0.2), dice);
    }

    void tuft(Spot foot, double size, const Color& color, Dice& dice)
    {
        for (int blade = -2; blade <= 2; ++blade) {
            // The outermost blades get 0.7 of the height. With size 10 and upright 2 the middle
            // one is 12 to 20 tall, the outer ones 8.4 to 14.
            const double tall = size * meadow.upright * dice.between(0.6, 1) * (1 - std::abs(blade) * 0.15);
            flick(canvas, {foot.x + blade * 2.4, foot.y}, {foot.x + blade * size * 0.36 + 2, foot.y - tall}, 2.8, color,
                  -blade * 0.8);
        }
    }

    void pebble(Spot foot, double size)
    {
        const double high = size * 0.6 * meadow.upright;
        // Offsets and share are fractions of the pebble's size, so the dark patch below right and
        // the light one above left keep their places at any size.
        const auto patch = [&](double x, double y, double share, const Color& color) {
            ellipse(canvas, {foot.x + x * size, foot.y + y * high}, size * share, high * share);
            canvas.use(color);
            cairo_fill(canvas);
        };
        patch(0.45, 0.3, 1.1, dusk.faded(0.3));
        patch(0, 0, 1, darker(mix(slate, meadow.earth, 0.4), 0.25));
        patch(-0.2, -0.3, 0.68, lighter(mix(slate, meadow.earth, 0.4), 0.3));
    }

    void sow(Spot spot, Dice& dice)
    {
        if (depthAt(spot) > -40 || meadow.lost(spot) > 0.8 || (meadow.paved && meadow.paved(spot) > 0)) return;
        // One chance decides among the kinds of growth, so its ranges can overlap: on earth with
        // bare 60, a chance of 0.95 gives both a streak and a tuft.
        const double bare = bareAt(spot), chance = dice.unit(), lush = tones.at(spot, 3);
        if (bare > 30) {
            if (chance < 0.035) pebble(spot, 2.5 + 7 * std::pow(dice.unit(), 3));
            if (chance > 0.9)
                flick(canvas, spot, {spot.x + dice.between(20, 70), spot.y + 3}, 6,
                      darker(meadow.earth, 0.5).faded(0.16));
            if (chance > 0.985 || (bare < 120 && chance > 0.85)) tuft(spot, 10, darker(meadow.growth, 0.15), dice);
            return;
        }
        // Lusher ground gets more dark tufts: lush 0.2 gives a chance of 0.26, and below -0.32
        // there are none.
        if (chance < 0.16 + lush * 0.5)
            tuft(spot, dice.between(11, 20), darker(meadow.growth, 0.42).faded(0.7), dice);
        else if (chance > 0.86)
            tuft(spot, dice.between(9, 15), lighter(meadow.growth, 0.4).faded(meadow.blooms ? 0.8 : 0.3), dice);
        if (!meadow.blooms || streaks.at(spot) < 0.3 || dice.unit() > 0.4) return;
        // The sign of a broad noise picks the colour, so flowers near each other are mostly of one
        // kind.
        canvas.use(patches.at(spot) > 0 ? rgb(0xFFF6E0) : rgb(0xF2CE58));
        for (int i = 0; i < 3; ++i) {
            const double x = spot.x + dice.between(-14, 14), y = spot.y + dice.between(-24, 24);
            ellipse(canvas, {x, y}, 2.6, 2.2 * meadow.upright);
            cairo_fill(canvas);
        }
    }

    // One wash for all, from a coarser mask, which softens its edge.
    void shade()
    {
        constexpr double grain = 7;
        Canvas mask(int(part.width / grain), int(part.height / grain), "shadows");
        enter(mask);
        // Solid colour on the mask: where two shadows cross it gets no darker, and the 0.36 is
        // applied once, when the mask is put down.
        mask.use(dusk);
        for (const auto& shadow : meadow.shadows) {
            for (const Line& patch : shadow) {
                cairo_new_sub_path(mask);
                for (const Spot& corner : patch)
                    cairo_line_to(mask, corner.x, corner.y);
            }
            cairo_fill(mask);
        }
        const Saved saved(canvas);
        cairo_translate(canvas, part.x, part.y);
        // The mask's size was cut to whole pixels, so the way back uses the true ratio and not 7:
        // a part 1000 wide has 142 pixels of about 7.04 each.
        cairo_scale(canvas, part.width / mask.width(), part.height / mask.height());
        canvas.put(mask, 0, 0, 0.36, true);
    }

    const Meadow& meadow;
    Canvas& canvas;
    const Box part;
    const Grain patches{meadow.name + "patches", 500, 420}, tones{meadow.name + "tones", 600, 330},
        streaks{meadow.name + "streaks", 300, 130}, blades{"blades", 6, 20 * meadow.upright},
        ripples{"ripples", 200, 44}, clouds{meadow.name + "clouds", 1500, 900};
};

} // namespace

void Meadow::paint(Canvas& canvas, const Box& part) const { Painter(*this, canvas, part).paint(); }

} // namespace content::art
