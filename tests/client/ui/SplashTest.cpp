// The splash from its first shimmer to the login screen.
#include "component/CompanyLogo.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextField.h"
#include "runtime/media/Picture.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Channel.h"

#include "runtime/app/Driver.h"

using namespace game;

namespace {

// A red picture, on a stage of 200 x 100 that steps ten times a second.
struct Entrance : Folders
{
    explicit Entrance(const rt::Value& channel = rt::record())
    {
        rt::App::instance().setFrameRate(10);
        rt::Stage::instance().open({.width = 200, .height = 100, .hidden = true});
        rt::GpuStage::instance();
        put("app/kivqmr_loading.jpg", rt::textIn(rt::encodePng(*rt::make<rt::Bitmap>(20, 10, 0xFFFF0000))));
        rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
        Channel::setSourceObj(channel);
        CompanyLogo::show();
    }
    int redness() const // in the middle, 0 to 255
    {
        return int(rt::GpuStage::instance().capture(1, 1, {}, true)->pixel(100, 30) >> 16 & 0xFF);
    }
    static bool isShown() { return rt::Overlay::instance().root().childCount(); }
    static std::string texts()
    {
        std::string all;
        if (!isShown()) return all;
        const auto splash = rt::refCast<rt::Sprite>(rt::Overlay::instance().root().childAt(0));
        for (const auto& part : splash->children())
            if (const auto text = rt::refCast<rt::TextField>(part)) all += text->text() + "|";
        return all;
    }
    rt::Driver driver;
};

} // namespace

TEST(Splash, ComesAndGoesOnceARun)
{
    Entrance entrance;
    entrance.driver.step(3);
    EXPECT_NEAR(entrance.redness(), 102, 2);
    CompanyLogo::hide(500);
    CompanyLogo::showLoadingText("one&&two&&three");
    entrance.driver.step();
    EXPECT_NEAR(entrance.redness(), 204, 2);
    CompanyLogo::hide(); // it is fading already
    entrance.driver.step(2);
    EXPECT_NEAR(entrance.redness(), 102, 2);
    EXPECT_EQ(Entrance::texts(), "one|two|");
    entrance.driver.step(2);
    EXPECT_FALSE(Entrance::isShown());
    CompanyLogo::show();
    CompanyLogo::showLoadingText();
    EXPECT_FALSE(Entrance::isShown());
}

TEST(Splash, MayGoBeforeItsPictureIsThere)
{
    Entrance entrance;
    CompanyLogo::hide();
    EXPECT_FALSE(Entrance::isShown());
    entrance.driver.step(3);
    EXPECT_EQ(rt::reportedErrors(), 0);
}

TEST(Splash, StepsThroughTheTextsOfTheChannel)
{
    Entrance entrance(rt::record({{"loadingTextArr", rt::array({"a", "b", "c&&d"})}}));
    std::string heard;
    for (int tick = 0; tick < 9; ++tick) {
        entrance.driver.step();
        heard += Entrance::texts() + " ";
    }
    EXPECT_EQ(heard, "a| a| b| b| b| c|d| c|d| c|d| c|d| ");
    CompanyLogo::showLoadingText("alone");
    EXPECT_EQ(Entrance::texts(), "|alone|"); // the second line is still there, below, and empty
}

TEST(Splash, WithoutAPictureItIsBlack)
{
    Entrance entrance(rt::record({{"loadMap", "../secret.png"}}));
    entrance.driver.step(12);
    EXPECT_TRUE(Entrance::isShown());
    EXPECT_EQ(entrance.redness(), 0);
}
