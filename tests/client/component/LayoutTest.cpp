// Where the flow layout places things: by alignment, line feed and gaps.
#include "component/AutoTypeSet.h"
#include "runtime/display/Quad.h"

using game::AutoTypeSet;

namespace {

// Checks the flow layout by adding plain quads and comparing where they land. Each Row holds the
// alignments, the way of feeding lines, the widths to add and the expected places as one string of
// x,y pairs. The first test runs these rows with the same gaps and an area of 100 by 100. The
// second changes the position, the alignment and the area of one layout between two things.
struct Row
{
    const char* name;
    int hAlign, vAlign, lineFeed;
    std::vector<double> widths; // below 0: after a forced line feed
    std::string places;
};

} // namespace

TEST(AutoTypeSet, PlacesThingsInLines)
{
    constexpr int start = AutoTypeSet::START, middle = AutoTypeSet::MIDDLE, end = AutoTypeSet::END,
                  always = AutoTypeSet::ALWAYS, whenFull = AutoTypeSet::WHEN_FULL, never = AutoTypeSet::NEVER;
    // Things are 20 high, so a new line lies 20 + 8 = 28 further on. Within a line the next one
    // follows after 5: 10 + 40 + 5 = 55. A width of 46 there ends at 101 and is still taken, while
    // 47 ends at 102 and starts a new line. From the right the first stands at 100 - 10 - 40 = 50.
    const std::vector<Row> rows{
        {"the usual", start, start, always, {40, 30}, "10,3 10,31"},
        {"filled", start, start, whenFull, {40, 40, 40}, "10,0 55,0 10,28"},
        {"forced", start, start, whenFull, {40, -40, 40}, "10,0 10,28 55,28"},
        {"just fits", start, start, whenFull, {40, 46, 5}, "10,0 55,0 10,28"},
        {"just does not", start, start, whenFull, {40, 47}, "10,0 10,28"},
        {"one line", start, start, never, {90, -90, 90}, "10,0 105,28 200,28"},
        {"from the right", end, start, whenFull, {40, 40, 40}, "50,0 5,0 50,28"},
        {"in the middle", middle, middle, always, {40, 20}, "30,40 40,40"},
        {"from below", start, end, always, {40, 40}, "10,77 10,49"},
        {"from below, filled", start, end, whenFull, {95, 40}, "10,77 10,49"},
    };
    for (const auto& row : rows) {
        const auto canvas = rt::make<rt::Sprite>();
        AutoTypeSet layout(canvas, {0, 0, 100, 100}, row.hAlign, row.vAlign);
        layout.lineFeedType = row.lineFeed;
        layout.gap = 10;
        layout.horSpace = 5;
        layout.verSpace = 8;
        layout.topGap = 3;
        std::string places;
        for (const double width : row.widths) {
            // The sign is only a mark: the line feed has to come before the thing is added, and
            // the quad gets the positive width.
            if (width < 0) layout.forceLineFeed();
            const auto item = rt::make<rt::Quad>(std::abs(width), 20);
            layout.add(item);
            EXPECT_EQ(canvas->children().back(), item);
            places += rt::textOf(places.empty() ? "" : " ", item->x(), ",", item->y());
        }
        EXPECT_EQ(places, row.places) << row.name;
    }
}

TEST(AutoTypeSet, CanBeChangedBetweenThings)
{
    const auto canvas = rt::make<rt::Sprite>();
    const auto item = [] { return rt::make<rt::Quad>(40, 20); };
    AutoTypeSet layout(canvas, {20, 10, 200, 0});
    const auto first = item(), second = item(), third = item(), fourth = item();
    // The given size of 60 by 30 counts instead of the real 40 by 20, and the offsets are added:
    // 20 + 3 + 60 = 83 and 10 - 2 + 30 = 38.
    layout.add(first, 60, 30, 3, -2);
    EXPECT_EQ(layout.rightX, 83);
    EXPECT_EQ(layout.botY, 38);
    layout.lineFeedType = AutoTypeSet::NEVER;
    // The right edge may be moved from outside, and the next thing starts exactly there.
    layout.rightX = 100;
    layout.add(second);
    EXPECT_EQ(second->x(), 100);
    layout.setHAlignType(AutoTypeSet::END); // begins at the other side, in the same line
    layout.add(third);
    // From the right edge of the area: 20 + 200 - 40 = 180.
    EXPECT_EQ(third->x(), 180);
    EXPECT_EQ(third->y(), first->y());
    layout.resetAutoSet(canvas, {0, 0, 50, 0});
    layout.add(fourth);
    EXPECT_EQ(fourth->y(), 0);
    // Resetting moves only the layout's starting point; the things placed earlier stay on the
    // canvas.
    EXPECT_EQ(canvas->childCount(), 4);
}
