// How the screen is measured, and when its size counts as settled.
#include "tests/client/ui/SettledStage.h"
#include "utils/Channel.h"

using namespace game;

namespace {

struct Shell : rt::Counted
{
    void onSettled() { settled.push_back(rt::App::instance().now()); }
    std::vector<std::int64_t> settled;
};

} // namespace

TEST(UIStyle, TakesTheSizeThatStaysForASecond)
{
    rt::Driver driver;
    rt::App::instance().setFrameRate(10);
    auto& stage = rt::Stage::instance();
    stage.open({.width = 300, .height = 200, .hidden = true});
    const auto shell = rt::make<Shell>();
    const auto begin = rt::App::instance().now();
    UIStyle::init(rt::handler(shell.get(), &Shell::onSettled));
    UIStyle::init(rt::handler(shell.get(), &Shell::onSettled));
    driver.step(4);
    stage.setWindow(0, 0, 320, 200);
    driver.step(5);
    stage.setWindow(0, 0, 400, 250);
    rt::Facts::instance().dpi = 120; // of another screen
    driver.step(9);
    EXPECT_EQ(UIStyle::stageWidth(), 0);
    EXPECT_EQ(UIStyle::translateCmToPx(1), 0);
    driver.step(2);
    stage.setWindow(0, 0, 500, 500);
    driver.step(20);
    EXPECT_EQ(shell->settled, std::vector{begin + 1900});
    EXPECT_EQ(UIStyle::stageWidth(), 400);
    EXPECT_EQ(UIStyle::stageHeight(), 250);
    EXPECT_EQ(stage.width(), 400);
    EXPECT_EQ(UIStyle::dpi(), 120);
}

TEST(UIStyle, ADeskIsNeverCoarserThan96Dpi)
{
    const SettledStage desk({.dpi = 72});
    EXPECT_DOUBLE_EQ(UIStyle::dpi(), 96);
    EXPECT_DOUBLE_EQ(UIStyle::dpc(), 96 / 2.54);
}

TEST(UIStyle, LargePhonesHaveLargerCentimetres)
{
    const SettledStage phone({.width = 1242, .height = 2208, .dpi = 72, .isPhone = true});
    EXPECT_DOUBLE_EQ(UIStyle::dpi(), 72);
    EXPECT_EQ(UIStyle::translateCmToPx(10), int(10 * 72 / 2.54 * 1.15));
}

TEST(UIStyle, AChannelMayFillTheScreen)
{
    Channel::setSourceObj(rt::record({{"maxDPI", 1}}));
    const SettledStage desk({.width = 300, .height = 500}); // on a screen of 1920 x 1080
    EXPECT_EQ(UIStyle::stageWidth(), 667);
    EXPECT_EQ(UIStyle::stageHeight(), 1080);
    EXPECT_EQ(rt::Stage::instance().window(), (rt::Rect{626, 0, 667, 1080}));
}
