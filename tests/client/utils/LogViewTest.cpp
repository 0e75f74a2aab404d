// The developers' lines on the screen.
#include "utils/LogView.h"
#include "runtime/app/Driver.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/media/Bitmap.h"
#include "utils/Log.h"

using namespace game;

TEST(LogView, ShowsTheLastLinesOfTheLog)
{
    rt::Driver driver;
    rt::Stage::instance().open({.width = 400, .height = 200, .hidden = true});
    rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    const auto isAnywhere = [&](std::uint32_t argb) {
        const auto picture = rt::GpuStage::instance().capture(1, 1, {}, true);
        for (int y = 0; y < 200; ++y)
            for (int x = 0; x < 400; ++x)
                if (picture->pixel(x, y) == argb) return true;
        return false;
    };
    constexpr std::uint32_t red = 0xFFFF0000, blue = 0xFF0000FF, white = 0xFFFFFFFF;

    Log::print("Shop", "nobody listens yet", 0xFF0000);
    LogView::init(300, 120);
    LogView::setPos(20, 10);
    Log::print("NetLoader", "on the black list", 0xFF0000);
    EXPECT_TRUE(isAnywhere(white));
    EXPECT_FALSE(isAnywhere(red));
    Log::print("Shop", "<b>■■■ 价格</b>", 0xFF0000);
    EXPECT_TRUE(isAnywhere(red));
    for (int i = 0; i < 20; ++i)
        Log::print("Forge", "■■■ a line that is too long to fit into the panel and goes on below", 0x0000FF);
    EXPECT_TRUE(isAnywhere(blue));
    EXPECT_FALSE(isAnywhere(red)); // gone above the edge
    LogView::hide();
    EXPECT_FALSE(isAnywhere(white));
}
