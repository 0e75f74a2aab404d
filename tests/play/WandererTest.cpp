// A player without a plan in the whole game. When he fails, the output ends with the lines that lead there.
#include "content/make/Traditional.h"
#include "runtime/value/Json.h"
#include "tests/play/Play.h"
#include "tests/play/Wanderings.h"
#include "tests/play/tour/Tour.h"

#include <regex>

using namespace wandering;

namespace {

// Gives the screens that he has seen.
std::string walk(const Play& game, const std::string& lines, const std::string& options)
{
    EXPECT_EQ(game.play(lines, options), 0) << options << "\n" << game.output();
    for (const rt::Value entry : game.log().items()) {
        const bool isOfLogin = entry["text"].text().find("|account:") != std::string::npos; // phones report each one
        EXPECT_FALSE(entry["what"] == "error" || (entry["what"] == "upload" && !isOfLogin)) << rt::json::write(entry);
    }
    std::string seen;
    for (const std::string& line : game.told("seen "))
        seen += line + '\n';
    return seen;
}

// --- A million frames: each start in each shape in each build, and the ordinary one twice.

const std::pair<const char*, std::string (*)()> starts[]{{"New", &newPlayer}, {"Mid", &midGame}, {"End", &endGame}};
constexpr std::pair<const char*, const char*> shapes[]{{"Wide", Play::wide}, {"Tall", Play::tall}};

struct Build
{
    const char* name;
    bool isForReview = false, isTraditional = false;
};
constexpr Build builds[]{{"First"}, {"Second"}, {"Review", true}, {"Traditional", false, true}};

constexpr int walks = std::size(starts) * std::size(shapes) * std::size(builds);
constexpr int framesAlone = 6000, framesLedOn = 36'000;

struct Route
{
    explicit Route(std::size_t row)
        : start(starts[row % std::size(starts)]),
          shape(shapes[row / std::size(starts) % std::size(shapes)]),
          build(builds[row / std::size(starts) / std::size(shapes)])
    {}
    std::string name() const { return rt::textOf(start.first, shape.first, build.name); }

    const std::pair<const char*, std::string (*)()>& start;
    const std::pair<const char*, const char*>& shape;
    const Build& build;
};

// So that he gets everywhere, he is set down at the stops of some families of the tour, and goes on from there. Between
// the families hours and days pass, and events of the calendar open.
Happenings itinerary(std::size_t row)
{
    constexpr std::size_t stride = 7; // has no factor in common with the table
    constexpr const char* spans[]{"+5m", "+2h", "+9h", "+1d", "+3d"};
    const Happenings others = company();
    std::vector<std::string> events;
    const server::Content made(rt::File::application());
    for (const auto& [id, mission] : made.table("storyConfigMerge").entries())
        if (mission["group"] == "calendar") events.push_back(id.text());

    Happenings all;
    for (std::size_t family = row % stride, turn = row * 5; family < Tour::all().size(); family += stride, ++turn) {
        const Tour& tour = *Tour::all()[family];
        if (tour.family == "Login" || !tour.beginsOnTheMap()) continue; // he stays in the game
        std::string preparing = tour.preparing + "\n";
        for (const Stop& stop : tour.stops)
            if (stop.why.empty()) all.push_back(rt::textOf("home\n", std::exchange(preparing, ""), "home\n", stop.way));
        const std::string& event = events[turn % events.size()];
        all.push_back(rt::textOf(R"(control {"clock": ")", spans[turn % std::size(spans)], "\"}"));
        all.push_back(rt::textOf("event ", event, "\nhome\npick ", event));
        all.push_back(others[turn % others.size()]);
    }
    return all;
}

struct WandererLong : testing::TestWithParam<int>
{};

} // namespace

TEST(Wanderer, TakesAShortWalk)
{
    for (const char* shape : {Play::wide, Play::tall}) {
        const std::string seen = walk(Play(Play::After{"enter"}), "enter\nwander 1500 1", shape);
        EXPECT_GE(std::ranges::count(seen, ' '), 2) << "he has not left the map: " << seen;
    }
}

// What he has asked of the server tells his way, but for the seconds at which the server had begun.
TEST(Wanderer, GoesTheSameWayAgainWithTheSameDice)
{
    const auto wayOf = [](int seed) {
        const Play game;
        EXPECT_EQ(game.play(rt::textOf("dice ", seed, "\n", midGame(), "wander 1500 ", seed), Play::wide), 0)
            << game.output();
        std::string way;
        for (const rt::Value entry : game.log().items())
            way += rt::json::write(entry) + '\n';
        return std::regex_replace(way, std::regex("[0-9]{10}"), "");
    };
    const std::string way = wayOf(1);
    EXPECT_EQ(wayOf(1), way);
    EXPECT_NE(wayOf(2), way);
}

TEST(Wanderer, TakesAShortWalkInTheReviewBuild)
{
    const Play game;
    walk(game, "enter\nwander 500 1", "--content " + game.appWith(rt::record({{"isbanhao", true}})).string());
}

TEST_P(WandererLong, Walks)
{
    const int seed = GetParam() + walks * GTEST_FLAG_GET(random_seed); // other ways with --gtest_random_seed
    const Route route{std::size_t(GetParam())};
    const Play game;
    rt::File::setRoots(Play::content(), game.path / "data");
    std::string lines = rt::textOf("dice ", seed, "\n", route.start.second(), "wander ", framesAlone, " ", seed, "\n",
                                   meanwhile(itinerary(std::size_t(seed))), "wander ", framesLedOn, " ", seed);
    std::string options = route.shape.second;
    if (route.build.isForReview) options += " --content " + game.appWith(rt::record({{"isbanhao", true}})).string();
    if (route.build.isTraditional) {
        options += " --language zh-TW";
        lines = content::inTraditional(lines);
    }
    std::cout << walk(game, lines, options);
}

INSTANTIATE_TEST_SUITE_P(, WandererLong, testing::Range(0, walks),
                         [](const auto& row) { return Route(std::size_t(row.param)).name(); });
