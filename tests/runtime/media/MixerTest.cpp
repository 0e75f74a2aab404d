// What reaches the device, sample by sample.
#include "runtime/media/Mixer.h"

using namespace rt;

namespace {

constexpr int ms = Mixer::rate / 1000; // frames

struct MixerTest : testing::Test
{
    // A sound that keeps one level, so that every jump in the mix is the mixer's own.
    static std::shared_ptr<const Samples> level(int value, int frames)
    {
        const auto wave = std::make_shared<std::vector<std::int16_t>>(std::size_t(frames) * 2, std::int16_t(value));
        return std::make_shared<Samples>(Samples{wave, wave->data(), std::size_t(frames)});
    }
    std::vector<int> left(int frames) // what the left side plays next
    {
        std::vector<std::int16_t> out(std::size_t(frames) * 2, 99);
        mixer.mix(out);
        std::vector<int> side;
        for (std::size_t i = 0; i < out.size(); i += 2)
            side.push_back(out[i]);
        return side;
    }
    static int steepest(const std::vector<int>& side)
    {
        int most = 0;
        for (std::size_t i = 1; i < side.size(); ++i)
            most = std::max(most, std::abs(side[i] - side[i - 1]));
        return most;
    }

    Mixer mixer;
};

} // namespace

TEST_F(MixerTest, RepeatsWithoutAGapAndEndsOnItsFrame)
{
    mixer.giveBack(mixer.play(level(10000, 100), 0, 3, 0.5), Mixer::End::whenDone);
    auto expected = std::vector<int>(300, 5000);
    expected.resize(400);
    EXPECT_EQ(left(400), expected);
}

TEST_F(MixerTest, NothingThatIsStoppedTurnedOrBegunInItsMiddleClicks)
{
    const int music = mixer.play(level(20000, 1000 * ms), 500 * ms, 1, 1);
    const auto begun = left(50 * ms);
    EXPECT_LT(begun[0], 200);
    EXPECT_NEAR(begun.back(), 20000, 2);

    mixer.setVolume(music, 0.5);
    auto later = left(50 * ms);
    EXPECT_NEAR(later.back(), 10000, 2);
    mixer.setOutputVolume(0);
    std::ranges::copy(left(80 * ms), std::back_inserter(later));
    EXPECT_EQ(later.back(), 0);
    mixer.setOutputVolume(1);
    std::ranges::copy(left(80 * ms), std::back_inserter(later));
    mixer.giveBack(music, Mixer::End::now);
    std::ranges::copy(left(80 * ms), std::back_inserter(later));
    EXPECT_EQ(later.back(), 0);
    EXPECT_LT(std::max(steepest(begun), steepest(later)), 200);
    EXPECT_EQ(mixer.play(level(1, 1), 0, 1, 1), music) << "its place is free again";
}

TEST_F(MixerTest, ManyLoudOnesAreRounded)
{
    std::vector<int> heights;
    for (int i = 0; i < 4; ++i) {
        mixer.play(level(13000, 1000), 0, 1, 1);
        heights.push_back(left(1)[0]);
    }
    EXPECT_EQ(heights[0], 13000);
    EXPECT_EQ(heights[1], 26000);
    EXPECT_GT(heights[2], heights[1]);
    EXPECT_GT(heights[3], heights[2]) << "cut off";
    EXPECT_LE(heights[3], 32767);
}

TEST_F(MixerTest, OneThatBeginsSeveralTimesAtOnceIsNoLouder)
{
    const auto blow = level(10000, 100);
    for (const double volume : {0.5, 0.5, 0.2})
        mixer.play(blow, 0, 1, volume);
    EXPECT_EQ(left(50), std::vector<int>(50, 5000));
    mixer.play(blow, 0, 1, 0.5);
    EXPECT_EQ(left(50), std::vector<int>(50, 10000)) << "a later one is another";
}
