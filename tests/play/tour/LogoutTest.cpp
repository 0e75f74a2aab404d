// After a family of the tour the player logs out, and no more is there than before he logged in.
#include "tests/play/LiveGame.h"
#include "tests/play/Remains.h"
#include "tests/play/tour/Tour.h"

using namespace game;

namespace {

void walkAndLogOut(const std::string& family)
{
    const auto tour = std::ranges::find(Tour::all(), family, &Tour::family);
    ASSERT_NE(tour, Tour::all().end());
    const auto game = rt::make<LiveGame>();
    game->driver.setDrawEvery(0);
    rt::GpuTexture::decodesLate = true;
    game->start();
    game->act("frames 90");
    auto before = whatIsThere();
    ++before["in topSprite: game::QmTextfield"]; // the login screen will name who played last

    game->act("enter\n" + (*tour)->preparing + "\nhome");
    for (const Stop& stop : (*tour)->stops)
        game->act(rt::textOf(stop.way, "\nuntil screen ", stop.screen, "\nrest\n", stop.out, "\nuntil closed ",
                             stop.screen, "\nhome"));
    game->act("logout\nframes 90"); // flying messages have gone by then
    for (const auto& [what, count] : whatIsThere())
        EXPECT_LE(count, before[what]) << what;
}

std::vector<std::string> families()
{
    std::vector<std::string> names;
    for (const Tour* tour : Tour::all())
        if (tour->beginsOnTheMap()) names.push_back(tour->family);
    return names;
}

struct Logout : testing::TestWithParam<std::string>
{};
struct LogoutLong : Logout
{};

TEST_P(Logout, LeavesNoListenerTimerOrViewBehind) { walkAndLogOut(GetParam()); }
TEST_P(LogoutLong, LeavesNoListenerTimerOrViewBehind) { walkAndLogOut(GetParam()); }

const auto byFamily = [](const auto& info) { return info.param; };
INSTANTIATE_TEST_SUITE_P(, Logout, testing::Values("Activities", "Items", "Fights", "Recharge"), byFamily);
INSTANTIATE_TEST_SUITE_P(, LogoutLong, testing::ValuesIn(families()), byFamily);

} // namespace
