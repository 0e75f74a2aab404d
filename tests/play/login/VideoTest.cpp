#include "tests/play/LiveGame.h"

#include "content/make/Films.h"
#include "runtime/display/Box.h"
#include "runtime/display/Overlay.h"
#include "utils/view/View.h"
#include "video/VideoPlayerLocal.h"

#include <GLES3/gl3.h>

using namespace game;

namespace {

constexpr int bits = 5, side = 32;

// One second. Each frame shows its number, a black or white field for each bit.
rt::Bytes numbered(std::vector<float> sound = {})
{
    const auto draw = [](content::art::Canvas& canvas, double seconds) {
        const long number = std::lround(seconds * content::Film::fps);
        canvas.shade(canvas.box(),
                     [&](double x, double) { return content::art::rgb(number >> int(x / side) & 1 ? 0xFFFFFF : 0); });
    };
    return content::makeFilms({{"numbers.mp4", bits * side, side, 1, {}, draw, std::move(sound)}})
        .begin()
        ->second.bytes;
}

struct Cinema : LiveGame
{
    void open()
    {
        start();
        rt::File::storage().inside("numbers.mp4").write(numbered());
    }
    int shown() const
    {
        const auto picture = driver.picture();
        int number = 0;
        for (int bit = 0; bit < bits; ++bit)
            number |= int(picture->pixel((2 * bit + 1) * picture->width() / (2 * bits), 400) >> 7 & 1) << bit;
        return number;
    }
    void show(const char* film, int allowSkip = 0)
    {
        VideoPlayerLocal::getInstance()->playVideo(film, rt::handler(this, &Cinema::onEnd), {.allowSkip = allowSkip});
    }
    void onEnd(const std::string& state) { ends += state == "play_skip" && rt::GpuStage::instance().visible; }
    int ends = 0;
};

} // namespace

TEST(Video, ShowsTheFrameOfItsTimeBeneathTheOverlayAndRepeats)
{
    const auto cinema = rt::make<Cinema>();
    cinema->open();
    EXPECT_EQ(numbered(), numbered());
    rt::Overlay::instance().root().addChild(rt::make<rt::Box>(50, 50, 0x00FF00, 0));
    const auto before = cinema->driver.picture()->pixel(70, 70);
    ASSERT_NE(before, 0xFF000000);
    VideoPlayerLocal::getInstance()->playVideo("numbers.mp4");
    View::hideUI();
    EXPECT_EQ(cinema->driver.picture()->pixel(70, 70), before) << "until its first picture has come";
    cinema->driver.step(10);
    EXPECT_EQ(rt::App::instance().frameRate(), 30);
    const int first = cinema->shown();
    EXPECT_NEAR(first, 10, 1);
    EXPECT_EQ(cinema->driver.picture()->pixel(20, 20), 0xFF00FF00);

    rt::App::instance().setFrameRate(10); // a slow machine leaves frames out
    cinema->driver.step(5);
    EXPECT_NEAR(cinema->shown(), first + 15, 1);
    rt::App::instance().setFrameRate(30);
    cinema->driver.step(15);
    EXPECT_NEAR(cinema->shown(), first, 2) << "it has begun again";

    VideoPlayerLocal::getInstance()->release();
    EXPECT_EQ(rt::GpuStage::instance().underlayRoot().childCount(), 0);
    EXPECT_EQ(rt::App::instance().frameRate(), 15);
}

// The loading screen's bar would else stand on the map for a moment.
TEST(Video, WhatStandsOnItIsSeenWithItsFirstPicture)
{
    const auto cinema = rt::make<Cinema>();
    cinema->open();
    const auto isSeen = [] {
        std::array<std::uint8_t, 4> pixel{};
        rt::GpuStage::instance().drawFrame();
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        glReadPixels(20, rt::GpuStage::instance().height() - 20, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
        return pixel == std::array<std::uint8_t, 4>{0, 255, 0, 255};
    };
    const auto bar = rt::make<rt::Box>(50, 50, 0x00FF00, 0);
    for (const char* film : {"numbers.mp4", "missing.mp4"}) {
        EXPECT_FALSE(isSeen());
        VideoPlayerLocal::getInstance()->playVideo(film);
        rt::Overlay::instance().root().addChild(bar);
        EXPECT_FALSE(isSeen()) << film;
        cinema->driver.step(3);
        EXPECT_TRUE(isSeen()) << film;
        VideoPlayerLocal::getInstance()->release();
        bar->removeFromParent();
    }
    VideoPlayerLocal::getInstance()->playVideo("numbers.mp4");
    VideoPlayerLocal::getInstance()->release();
    rt::Overlay::instance().root().addChild(bar);
    EXPECT_TRUE(isSeen()) << "whoever closes it at once waits for nothing";
}

TEST(Video, EndsOnceWhateverTheFileIs)
{
    const auto cinema = rt::make<Cinema>();
    cinema->open();
    const auto whole = numbered();
    rt::File::storage().inside("jiazai.mp4").write(std::span(whole).first(whole.size() / 2)); // before the shipped one
    for (const auto& [film, frames] : {std::pair("numbers.mp4", 35), {"missing.mp4", 2}, {"jiazai.mp4", 2}}) {
        cinema->ends = 0;
        cinema->show(film);
        cinema->driver.step(frames);
        EXPECT_EQ(cinema->ends, 1) << film;
        cinema->driver.step(70);
        EXPECT_EQ(cinema->ends, 1) << film;
        VideoPlayerLocal::getInstance()->release();
    }

    VideoPlayerLocal::getInstance()->playVideo("missing.mp4");
    cinema->driver.step(2);
    EXPECT_TRUE(rt::GpuStage::instance().visible) << "without a callback, the game is shown again all the same";
}

TEST(Video, IsSkippedOnlyWhereThatIsAllowed)
{
    const auto cinema = rt::make<Cinema>();
    cinema->open();
    for (const auto& [allowSkip, ends] : {std::pair(0, 0), {5, 0}, {1, 1}, {2, 1}}) {
        cinema->ends = 0;
        cinema->show("numbers.mp4", allowSkip);
        cinema->driver.tap(1100, 80);
        cinema->driver.step(3);
        EXPECT_EQ(cinema->ends, ends) << allowSkip;
        VideoPlayerLocal::getInstance()->release();
    }
}

TEST(Video, PlaysItsSoundTrack)
{
    const auto cinema = rt::make<Cinema>();
    cinema->open();
    const auto file = rt::File::storage().inside("loud.mp4");
    file.write(numbered(std::vector<float>(content::Film::soundRate, 0.25F)));
    EXPECT_NEAR(rt::Sound::fromBytes(rt::FilmReader(file.path()).soundTrack())->length(), 1000, 50);
    for (const char* film : {"loud.mp4", "numbers.mp4"}) {
        const auto video = rt::make<rt::Video>();
        video->play(rt::File::storage().inside(film), {0, 0, 100, 100});
        cinema->driver.step(2);
        EXPECT_EQ(video->isHeard(), film == std::string("loud.mp4"));
    }
}
