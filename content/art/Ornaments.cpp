/*
 * Draws ornaments from short outlines in small units of their own, which a place then moves, turns
 * and scales. The patterns share one helper that walks a box in staggered rows and calls back for
 * each piece. Later strokes cover earlier ones, so the order of calls within an ornament is part
 * of its look.
 */
#include "content/art/Ornaments.h"

namespace content::art {

namespace {

// From the bottom up, so that each row lies over the one below; every other one is set off by a half.
void inRows(const Box& box, double width, double height, const std::function<void(double x, double y)>& one)
{
    int row = 0;
    // Goes on past the top until a piece would lie a whole row above the box; with a top of 0, a
    // bottom of 100 and rows of 30, the rows are 100, 70, 40, 10 and -20. Pieces stick out at the
    // edges. The size has to be above 0, since both loops advance by it.
    for (double y = box.bottom(); y > box.y - height; y -= height, ++row)
        for (double x = box.x + row % 2 * width / 2; x < box.right() + width / 2; x += width)
            one(x, y);
}

} // namespace

void scaleRows(Ink& ink, const Box& box, double size, const Color& color)
{
    inRows(box, size, size * 0.62, [&](double x, double y) {
        // The outline reaches 10 from its middle, so a scale of size / 20 makes neighbours touch.
        // Rows are 12.4 of these units apart and the outline is 22 high, so the rows overlap.
        ink.at({x, y, 0, size / 20}, [&] {
            ink.tile("|0,-10! 10,-10! 9,3 0,12!", color);
            ink.line("-6,0 -5,4 -1,8", 2.4, lighter(color, 0.55));
        });
    });
}

void plateRows(Ink& ink, const Box& box, double size, const Color& color, const Color& lace)
{
    inRows(box, size, size * 1.7, [&](double x, double y) {
        // Here the rows are 34 units apart for an outline 39 high, which leaves a narrow overlap
        // of 5.
        ink.at({x, y, 0, size / 20}, [&] {
            ink.tile("|0,-20! 10,-20! 10,12 0,19", color);
            ink.line("-5,-4 -5,12", 2.6, lighter(color, 0.45));
            ink.even("-10,-9 10,-9", 4.5, lace);
        });
    });
}

void brocade(Ink& ink, const Box& box, double size, const Color& thread)
{
    // A curl is some 53 units wide, so at size / 60 it covers less than half of the step and the
    // ground stays visible.
    inRows(box, size * 1.9, size * 1.25, [&](double x, double y) { cloudCurl(ink, {x, y, -12, size / 60}, thread); });
}

void stripes(Ink& ink, const Box& box, double size)
{
    inRows(box, size * 1.5, size * 0.6, [&](double x, double y) {
        // The tilt follows x itself, so stripes fan out from x = 0: at -40 they turn by -10
        // degrees, at 40 by 10.
        ink.at({x, y, x * 0.25, size / 40}, [&] { ink.line("-24,-5 -8,3 6,-2 24,4", 8, rgb(0x2E2024)); });
    });
}

void beastFace(Ink& ink, const Ink::Place& place, const Color& color)
{
    const Color deep = darker(color, 0.55);
    ink.at(place, [&] {
        // Reaches 38 to the side where the next outline reaches 25, so a jagged rim stays visible
        // around the face.
        ink.metal("|0,-37! 8,-28! 24,-36! 24,-22! 37,-18! 30,-6! 38,6! 28,11! 29,25! 16,24! 0,36!",
                  darker(color, 0.18));
        ink.metal("|0,-24 16,-21 25,-6 21,10 13,24 0,27", color);
        ink.tile("|0,12 8,12 15,21! 0,20", deep);
        ink.both([&] {
            ink.tile("=6,12 11,14 8,23", ivory);
            ink.tile("=5,-2 21,-10 16,-1", deep);
            ink.flat(oval(13, -4, 2.2), lighter(color, 0.8));
            ink.line("2,-4 8,-13 19,-17 24,-12", 4, deep);
            ink.line("1,9 11,8 21,15", 2.6, deep);
        });
        ink.tile("|0,-8! 3,2 8,6 0,11!", lighter(color, 0.25));
    });
}

void cloudCurl(Ink& ink, const Ink::Place& place, const Color& thread)
{
    ink.at(place, [&] {
        ink.line("2,-2 -4,-4 -2,-12 9,-12 13,-1 2,8 -14,8 -30,13", 5, thread);
        ink.line("-9,-8 -18,-8 -21,0 -14,2", 4, thread);
        ink.line("15,-5 23,-2 21,7 10,10", 4, thread);
    });
}

void blossom(Ink& ink, const Ink::Place& place, const Color& color)
{
    ink.at(place, [&] {
        // Five turns of 72 degrees close the circle. As five is odd, the first and last petals are
        // neighbours of the same lighter tone.
        for (int petal = 0; petal < 5; ++petal)
            ink.at({0, 0, petal * 72.0},
                   [&] { ink.tile("|0,-29 12,-25 14,-13 0,0!", petal % 2 ? color : lighter(color, 0.25)); });
        // Comes last, to cover the point where the petals meet.
        ink.tile(oval(0, 0, 7), brass);
    });
}

void tassel(Ink& ink, const Ink::Place& place, const Color& color)
{
    ink.at(place, [&] {
        ink.cord("0,0 0,20", 4, color);
        ink.shape("-6,24! 6,24! 12,50 13,76! 4,72! -3,78! -13,73! -11,48", color, [&] {
            for (const char* thread : {"-3,30 -5,72", "4,30 6,70"})
                ink.line(thread, 1.6, darker(color, 0.5));
        });
        // Covers the gap between the end of the cord at 20 and the top of the threads at 24.
        ink.gem(0, 22, 7.5, brass);
    });
}

void sparkle(Ink& ink, const Ink::Place& place)
{
    ink.at(place, [&] { ink.flat("|=0,-30 5,-5 26,0 5,5 0,30", rgb(0xFFF6C8)); });
}

void flame(Ink& ink, const Ink::Place& place, const Color& color)
{
    const Path tongue = "0,0 -22,-10 -28,-34 -20,-56! -13,-42! -8,-66 8,-90! 10,-64 20,-48! 26,-60! 30,-34 22,-9";
    ink.at(place, [&] {
        ink.tile(tongue, color);
        // The same outline at 0.58 of its size, raised by 3, so its tip ends near -55 inside the
        // outer one at -90.
        ink.at({0, -3, 0, 0.58}, [&] { ink.flat(tongue, lighter(color, 0.7)); });
    });
}

} // namespace content::art
