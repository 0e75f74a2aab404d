/*
 * Turns the rows of each family into scripts, plays them in the game and gathers the pictures on a
 * sheet. A Tour enters itself in a common list and registers two tests as it is constructed; a
 * Walk then calls walk or watch. Both go through walkIn, which differs only in the function that
 * writes a stop's lines: linesOf photographs and checks, watchedLinesOf follows each deed frame by
 * frame. walk clears the old pictures first and draws the sheet last, from the files that the game
 * has left.
 */
#include "tests/play/tour/Tour.h"

#include "basic/usrdtsystem/rules/Calendar.h"
#include "runtime/display/CanvasText.h"
#include "runtime/display/FontBook.h"
#include "runtime/media/Picture.h"
#include "tests/play/Play.h"

namespace fs = std::filesystem;

namespace {

const fs::path pictures = "build/pictures/tour", frames = "build/pictures/frames";

// The options start the program in this shape, and the name keeps its files apart from those of
// the other.
struct Shape
{
    const char *name, *options;
    rt::Rect place; // of its picture in a cell of the sheet
};
// A cell is 640 + 270 + 36 = 946 wide and 480 + 28 + 12 = 520 high. The tall picture begins at 640
// + 24 = 664 and ends at 934, one gap before the edge.
constexpr int gap = 12, captionHeight = 28, cellWidth = 640 + 270 + 3 * gap, cellHeight = 480 + captionHeight + gap;
constexpr int columns = 2;
constexpr Shape shapes[] = {
    {"wide", Play::wide, {gap, captionHeight, 640, 360}},
    {"tall", Play::tall, {640 + 2 * gap, captionHeight, 270, 480}},
};

// Names both the file and the caption, so it has to be unique within a family.
const std::string& titleOf(const Stop& stop) { return stop.picture.empty() ? stop.screen : stop.picture; }

fs::path pictureOf(const Tour& tour, const Stop& stop, const Shape& shape)
{
    return pictures / tour.family / rt::textOf(titleOf(stop), "-", shape.name, ".png");
}

// The picture is taken before the check, so that there is one of what is wrong. Other players' names are asked for only
// every tenth frame.
std::string linesOf(const Tour& tour, const Stop& stop, const Shape& shape)
{
    // With goesOn nothing is closed, as the next way starts on this very screen.
    const std::string leaving =
        stop.goesOn ? "" : rt::textOf(stop.out, "\nuntil closed ", stop.screen, "\nhome\ncheck\n");
    // A fleeting screen gets 15 frames instead of "rest", by whose end it would be gone.
    return rt::textOf("say stop ", titleOf(stop), "\n", stop.way, "\nuntil screen ", stop.screen,
                      stop.isFleeting ? "\nframes 15" : "\nrest\nframes 12", "\nshot ",
                      pictureOf(tour, stop, shape).string(), "\ncheck\nproofread\n", leaving);
}

// All that a player does there, watched. He opens no screen by its name.
std::string watchedLinesOf(const Tour&, const Stop& stop, const Shape&)
{
    std::string lines = rt::textOf("say stop ", titleOf(stop), "\n");
    const auto add = [&](const std::string& way) {
        for (const std::string& line : rt::split(way, "\n")) {
            // Only these verbs count as deeds. "tap 关闭" becomes "watch tap 关闭", while "rest" or
            // "until ..." stays as it is.
            const bool isDeed = std::ranges::any_of(std::array{"tap ", "back", "home", "city ", "pick "},
                                                    [&](const char* verb) { return line.starts_with(verb); });
            lines += (isDeed ? "watch " : "") + line + "\n";
        }
    };
    add(stop.way);
    lines += rt::textOf("until screen ", stop.screen, "\n");
    if (stop.goesOn) return lines;
    add(stop.out);
    return lines + rt::textOf("until closed ", stop.screen, "\nwatch home\n");
}

// A stop that fails ends the program; those behind it get another one.
using LinesOf = std::string(const Tour&, const Stop&, const Shape&);
// Plays the stops in one game as long as all goes well, so what one stop changes is there for the
// next.
void walkIn(const Tour& tour, std::span<const Stop> stops, const Shape& shape, LinesOf* linesOf)
{
    for (std::size_t first = 0; first < stops.size();) {
        const bool isOnTheMap = tour.beginsOnTheMap();
        std::string lines =
            rt::textOf("watch into ", (frames / rt::textOf(tour.family, "-", shape.name)).string(), "\n");
        // After a restart the preparing lines are played again, since the new game knows nothing
        // of the old one.
        lines += isOnTheMap ? "enter\n" + tour.preparing + "\nhome\n" : tour.preparing + "\n";
        for (const Stop& stop : stops.subspan(first))
            lines += linesOf(tour, stop, shape);
        const Play game;
        const bool hasArrived = game.play(lines, shape.options) == 0;
        // Faults are reported even if the program ended with 0.
        for (const std::string& fault : game.told("fault "))
            ADD_FAILURE() << tour.family << ", " << shape.name << ": " << fault;
        if (hasArrived) return;
        // Each stop announces itself before its way, so the count includes the one that failed.
        const std::size_t begun = game.told("stop ").size();
        ADD_FAILURE() << tour.family << ", " << shape.name << ":\n" << game.output();
        // If no stop had begun, the next game would fail in the same place without end. A family
        // that starts before the map cannot be taken up in the middle, as only its first way
        // begins where the program does.
        if (!begun || !isOnTheMap) return;
        // If the third of five stops fails, begun is 3 and the next game starts with the fourth.
        first += begun;
    }
}

void drawSheet(const Tour& tour)
{
    rt::FontBook::instance().setTypeface(Play::content() / "app/fonts/LXGWWenKai-Regular.ttf");
    const int count = int(tour.stops.size());
    // The rows are rounded up: five stops give (5 + 1) / 2 = 3 rows, and the sheet is 1892 by
    // 1560.
    rt::Bitmap sheet(std::min(count, columns) * cellWidth, (count + columns - 1) / columns * cellHeight, 0xFF303030);
    const auto caption = rt::make<rt::CanvasText>();
    caption->setAutoSize("left");
    caption->setSize(18);
    caption->setColor(0xFFFFFF);
    for (int i = 0; i < count; ++i) {
        const Stop& stop = tour.stops[std::size_t(i)];
        const int x = i % columns * cellWidth, y = i / columns * cellHeight;
        caption->setText(titleOf(stop));
        caption->draw(sheet, 1, x + gap, y);
        for (const Shape& shape : shapes) {
            std::ostringstream bytes;
            bytes << std::ifstream(pictureOf(tour, stop, shape), std::ios::binary).rdbuf();
            const auto picture = rt::decodeNow(rt::bytesOf(bytes.view()));
            // A stop without a readable picture keeps its caption and an empty place, so the
            // others do not shift.
            if (!picture) continue;
            // Fitted by width alone; a picture 1280 wide is halved for the place of 640.
            const double scale = shape.place.width / picture->width();
            sheet.draw(*picture, scale, scale, x + shape.place.x, y + shape.place.y);
        }
    }
    std::ofstream(pictures / (tour.family + ".png"), std::ios::binary)
        << rt::textIn(rt::encodePng(sheet, rt::Packing::quick));
}

// Holds the tour by reference, so the tour has to outlive the run, as the constants of the
// families do.
struct Walk final : testing::Test
{
    Walk(const Tour& tour, void (Tour::*way)() const) : tour(tour), way(way) {}
    void TestBody() override { (tour.*way)(); }
    const Tour& tour;
    void (Tour::*way)() const;
};

void watch(const Tour& tour, std::span<const Stop> stops)
{
    for (const Shape& shape : shapes) {
        // Frames of an earlier run would otherwise lie among the new ones.
        fs::remove_all(frames / rt::textOf(tour.family, "-", shape.name));
        walkIn(tour, stops, shape, &watchedLinesOf);
    }
}

} // namespace

std::string toNextMonth(int day)
{
    using game::rules::Calendar;
    // The 1 asks for the start of the month after the one in which the game's clock begins.
    const std::int64_t now = server::ServerProcess::firstMorning(), month = Calendar().startOf(Calendar::MONTH, now, 1);
    // Days count from 1: for day 10, nine days and ten hours are added to the start of the month.
    const std::int64_t then = month + (day - 1) * Calendar::day + 10 * Calendar::hour;
    // The clock is given the distance from now, not the date itself.
    return rt::textOf(R"(control {"clock": ")", then - now, "\"}\nframes 30\n");
}

Tour::Tour(std::string family, std::string preparing, std::vector<Stop> stops)
    : family(std::move(family)),
      preparing(std::move(preparing)),
      stops(std::move(stops))
{
    // The list and the tests keep this address, so a Tour must be neither moved nor destroyed
    // before the tests have run.
    all().push_back(this);
    const auto add = [this](const char* suite, void (Tour::*way)() const) {
        testing::RegisterTest(suite, this->family.c_str(), nullptr, nullptr, __FILE__, __LINE__,
                              [this, way]() -> testing::Test* { return new Walk(*this, way); }); // the runner owns it
    };
    add("Tour", &Tour::walk);
    add("FramesLong", &Tour::watch);
}

// The list is made at the first call, so it is there for whichever file's constants are
// initialised first.
std::vector<const Tour*>& Tour::all()
{
    static std::vector<const Tour*> tours;
    return tours;
}

void Tour::walk() const
{
    // Without this a stop that fails now could show its picture from an earlier run on the sheet.
    fs::remove_all(pictures / family);
    fs::create_directories(pictures / family);
    for (const Shape& shape : shapes)
        walkIn(*this, stops, shape, &linesOf);
    drawSheet(*this);
}

// The :: is needed, as plain watch would find this method and not the function above.
void Tour::watch() const { ::watch(*this, stops); }

// The long cases look at all of them. Here are a box, one above another, and a panel, each beside or over the map.
TEST(Frames, OfAFewStopsShowNothingForAMoment)
{
    // The family has to have at least this many stops, since first(few) does not shorten itself.
    constexpr std::size_t few = 4;
    const auto cities = std::ranges::find(Tour::all(), "Cities", &Tour::family);
    ASSERT_NE(cities, Tour::all().end());
    watch(**cities, std::span((*cities)->stops).first(few));
}
