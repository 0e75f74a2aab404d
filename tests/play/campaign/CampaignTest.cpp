// The nine days. Each evening is kept in build/campaign/dayN, and the environment can name one to go on from:
//
//     CAMPAIGN_AFTER=5 ./test play/CampaignLong
//
// Every run is the same, unless GTEST_RANDOM_SEED gives it other dice. The calendar always begins on a Monday.
//
// With CAMPAIGN_TYPED=day6, build/release/test_play reads that day from the standard input; "use" begins a paragraph.
// `./play --data build/campaign/day5 --script -` plays on by hand, up to a week later: see Clock::goOnFrom.
#include "tests/play/campaign/Campaign.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UChapter.h"
#include "utils/SystemTime.h"

#include <fcntl.h>
#include <unistd.h>

using namespace game;
using rules::Calendar;
namespace fs = std::filesystem;

Campaign::Campaign()
{
    enterMeasures();
    enterDeeds();
}

std::int64_t Campaign::now() { return (SystemTime::timestamp() - SystemTime::timeZoneOffset()) / 1000; }

void Campaign::wait(std::int64_t seconds)
{
    if (seconds < 0) throw rt::Error("that hour is over");
    act(rt::textOf(R"(control {"clock": ")", seconds, "\"}"));
    if (screen() != "Login") act(R"(control {"push": {"uid": "@", "number": 91, "values": {}}})"); // tells the time
    act("frames 30");
}

void Campaign::play(const std::string& name)
{
    if (const char* typed = std::getenv("CAMPAIGN_TYPED"); typed && name == typed) {
        PlayScript::add("use", 0, [this](auto&, const Words&) { act("home"), beginUse(); });
        std::cout << "typed lines take the place of " << name << std::endl;
        PlayScript(driver).play("-");
        return;
    }
    const std::string file = "tests/play/campaign/" + name + ".play";
    std::ifstream lines(file);
    if (!lines) throw rt::Error(file + " cannot be read");
    int number = 0;
    for (std::string line; ++number, std::getline(lines, line);) {
        try {
            if (line.empty()) act("home"), beginUse();
            if (!line.starts_with('#')) act(line.substr(0, line.find(" #")));
        } catch (const rt::Error& error) {
            save("campaign");
            act("print stack\nprint touches");
            throw rt::Error(rt::textOf(file, ":", number, ": ", error.what()));
        }
    }
}

namespace {

constexpr int days = 9;

std::int64_t morningOf(int day) { return server::ServerProcess::monday + (day - 1) * Calendar::day; }

// Each day has its own, so that it goes the same way after the evening before it.
void throwDice(Campaign& game, int day)
{
    const int seed = 100 * GTEST_FLAG_GET(random_seed) + day;
    std::cout << "day " << day << ", dice " << seed << std::endl;
    game.act(rt::textOf("dice ", seed));
}

fs::path eveningOf(int day) { return rt::textOf("build/campaign/day", day); }

// A process that is started meanwhile prints into the file for good.
struct PrintingInto
{
    explicit PrintingInto(const fs::path& file)
    {
        const int opened = ::creat(file.c_str(), 0600);
        std::cout.flush();
        ::dup2(opened, STDOUT_FILENO);
        ::close(opened);
    }
    ~PrintingInto() { ::dup2(usual, STDOUT_FILENO), ::close(usual); }

    const int usual = ::dup(STDOUT_FILENO);
};

struct CampaignLong : Campaign
{
    // In a realm that begins with him, or as he has left it.
    void beginAfter(int day)
    {
        server.stop();
        fs::remove_all(path / "realm");
        if (day) {
            fs::copy(eveningOf(day), path / "player", fs::copy_options::recursive);
            fs::rename(path / "player/realm", path / "realm");
        }
        startServer(morningOf(day + 1));
        driver.setUtc(morningOf(day + 1) * 1000);
        begin();
        driver.setDrawEvery(0);
    }

    void startServer(std::int64_t time)
    {
        const PrintingInto shown(terminal());
        later.emplace(server::Options{.content = content(), .state = path / "realm", .isControlled = true},
                      server::allFeatures(), time);
    }

    void sleepAfter(int day)
    {
        const auto night = morningOf(day + 1) - now();
        act("logout");
        fs::remove_all(eveningOf(day));
        fs::create_directories(eveningOf(day));
        fs::copy(path / "player", eveningOf(day), fs::copy_options::recursive);
        fs::copy(path / "realm", eveningOf(day) / "realm");
        wait(night);
    }

    std::optional<server::ServerProcess> later;
};

} // namespace

TEST_F(Campaign, TheHandLeadsThroughTheFirstMinutesOnAPhone)
{
    rt::Facts::instance().becomeLike("android");
    begin(720, 1280);
    driver.setDrawEvery(0);
    play("firstMinutes");
}

TEST_F(CampaignLong, NineDaysWithEveryFeatureToTheEndOfTheStory)
{
    const char* after = std::getenv("CAMPAIGN_AFTER");
    const int first = after ? PlayScript::whole(after) + 1 : 1;
    beginAfter(first - 1);
    for (int day = first; day <= days; ++day) {
        throwDice(*this, day);
        day == 1 ? play("firstMinutes") : play("morning");
        play(rt::textOf("day", day));
        if (day == days) {
            EXPECT_TRUE(UChapter::instance().isChapterCom());
            EXPECT_EQ(rt::toInt(mainBlock()["vipIntegral"]), 0) << "the story needs no recharge";
            play("recharge");
        }
        sleepAfter(day);
    }
    EXPECT_EQ(rt::reportedErrors(), 0);
}
