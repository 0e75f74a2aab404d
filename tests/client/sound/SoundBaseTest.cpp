// Plays of sounds: their passes, keys, fades and ends. A frame is 100 ms here.
#include "utils/sound/SoundBase.h"

#include "runtime/app/Driver.h"
#include "tests/client/resource/Assets.h"
#include "tests/runtime/media/Tone.h"

using namespace game;
using Key = SoundBase::Key;

namespace {

// Plays short tones through the shared sound engine and compares what it reports with the clock.
// Each play made through the fixture gets a handler that writes every start and end, with its
// parameter and the time, into one line of text; taking that text empties it for the next check.
// Time moves only when the driver steps, so a test starts a sound, steps some frames and then
// reads the line, the volume or the number of sounds still running.
struct Ears : rt::Counted
{
    void hear(const rt::Key& event, int, const rt::Value& param)
    {
        text += (event == Play::START ? " start" : " over") + rt::toText(param.orElse(""));
        text += "@" + rt::toText(double(rt::App::instance().now()));
        if (event == Play::OVER) engine.stop(key); // what ends anyway is not reported twice
    }
    std::string take() { return std::exchange(text, {}); }

    SoundBase& engine = SoundBase::instance();
    std::string text;
    Key key = 0;
};

struct SoundBaseTest : testing::Test
{
    SoundBaseTest()
    {
        rt::App::instance().setFrameRate(10);
        driver.step();
    }
    Key play(const rt::Value& sound, Play how)
    {
        // The handler goes into the copy of how, so the table rows stay as they are. START can
        // arrive before engine.play returns, as for the click further down, while ears->key still
        // belongs to an earlier play; hear uses the key only at OVER.
        how.callBack = rt::handler(ears.get(), &Ears::hear);
        return ears->key = engine.play(sound, how);
    }
    double volume(Key key) const { return engine.getPlayItem(key)->channel()->volume(); }

    rt::Driver driver;
    SoundBase& engine = SoundBase::instance();
    const rt::Ref<Ears> ears = rt::make<Ears>();
    const rt::Ref<rt::Sound> second = rt::Sound::fromBytes(tone(1000));
};

} // namespace

TEST_F(SoundBaseTest, Passes)
{
    // The tone lasts 1000 ms. With start = 400 the first pass has 600 left and the two later ones
    // are whole, so 600 + 2000 = 2600; without loopReset each pass begins at 400, and 3 * 600 =
    // 1800. An end of 700 gives 300 + 700, an end beyond the tone counts as 1000, and a start at
    // its very end leaves nothing to begin.
    const struct
    {
        Play how;
        const char* heard; // the device repeats what it can by itself
    } rows[]{
        {{.loops = 3}, " start@0 over@3000"},
        {{.loops = 3, .start = 400}, " start@0 start@600 over@2600"},
        {{.loops = 3, .start = 400, .loopReset = false}, " start@0 over@1800"},
        {{.loops = 2, .start = 400, .end = 700}, " start@0 start@300 over@1000"},
        {{.loops = 2, .end = 5000}, " start@0 start@1000 over@2000"},
        {{.start = 1000}, " over@0"},
    };
    for (const auto& row : rows) {
        const auto begin = rt::App::instance().now();
        play(second, row.how);
        driver.step(40);
        std::string expected = row.heard;
        // Moves the times of the table to the moment the row began: with begin at 100, "start@0
        // over@3000" becomes "start@100 over@3100". Searching on from at + 1 keeps a time from
        // being moved twice, and min turns the npos after the last time into the end of the text.
        for (auto at = expected.find('@'); at != std::string::npos; at = expected.find('@', at + 1)) {
            const auto end = std::min(expected.find(' ', at), expected.size());
            const auto time = std::stoll(expected.substr(at + 1, end - at - 1)) + begin;
            expected.replace(at + 1, end - at - 1, std::to_string(time));
        }
        EXPECT_EQ(ears->take(), expected);
    }
    EXPECT_EQ(engine.num(), 1); // one place serves them all
    EXPECT_EQ(engine.sNum(), 0);
}

TEST_F(SoundBaseTest, KeysFindOnlyTheirOwnPlay)
{
    const Key first = engine.play(second), other = engine.play(second, {.loops = 0, .keep = true});
    EXPECT_EQ(first, 1u);
    // The upper half of a key is the slot, the lower half the running count of plays: slot 1 and
    // the second play give 65536 + 2.
    EXPECT_EQ(other, (1u << 16) + 2);
    engine.stop(first);
    // Uses up the counts 3 to 65535, stopping each play so that slot 0 is free for the next. The
    // count then goes back to 1, because a key of 0 means that nothing plays.
    for (int i = 3; i < 65536; ++i)
        engine.stop(engine.play(second));
    EXPECT_EQ(engine.play(second), 1u); // never 0
    // 1 | 5 is 5: the right slot, but the count of a play long gone, so nothing is stopped.
    EXPECT_EQ(engine.stop(first | 5), 0);
    driver.step(30);
    EXPECT_EQ(engine.sNum(), 1);
    engine.stop(other, 0, true);
    EXPECT_EQ(engine.sNum(), 0);
    EXPECT_EQ(engine.play(5), 0u);
}

TEST_F(SoundBaseTest, Fades)
{
    const Key key = play(second, {.loops = 0, .volume = 0.8, .fadeIn = 400});
    EXPECT_EQ(volume(key), 0);
    driver.step(2);
    EXPECT_NEAR(volume(key), 0.4, 1e-9);
    engine.setVolume(key, 0, 250);
    driver.step(2);
    // The fade to 0 starts from the 0.4 reached so far; after 200 of its 250 ms a fifth is left,
    // 0.08.
    EXPECT_NEAR(volume(key), 0.08, 1e-9);
    driver.step();
    EXPECT_EQ(volume(key), 0);
    engine.setVolume(key, 1, 0);
    const Key other = engine.play(second, {.loops = 0});
    // With the last argument true the new volume goes to the others and spares the given key.
    engine.setVolume(other, 0.5, 0, true);
    EXPECT_EQ(volume(key), 0.5);
    EXPECT_EQ(volume(other), 1);

    ears->take();
    // The answer is the place where the fade will end: 500 + 700 = 1200, which in a repeated tone
    // of 1000 is 200. A second stop finds the sound already ending and returns 0, and the end is
    // reported only after the full seven frames.
    EXPECT_EQ(engine.stop(key, 700), 200); // it stood at 500 of 1000
    EXPECT_EQ(engine.stop(key), 0);
    driver.step(6);
    EXPECT_EQ(ears->take(), "");
    driver.step();
    EXPECT_EQ(ears->take(), " over@1300");
}

TEST_F(SoundBaseTest, MutingSilencesAtOnceAndComesBackSlowly)
{
    const Key running = engine.play(second, {.loops = 0});
    engine.setMute(true);
    const Key begun = engine.play(second, {.loops = 0});
    EXPECT_EQ(volume(running) + volume(begun), 0);
    engine.setMute(false);
    EXPECT_EQ(volume(begun), 1);
    driver.step(15);
    // The sound that was running when muted needs 3 seconds to come back, so 1500 ms bring it to
    // half.
    EXPECT_NEAR(volume(running), 0.5, 1e-9);
}

TEST_F(SoundBaseTest, FilesAreHeardOnceLoadedAndTheirDelayIsOver)
{
    const auto wav = tone(300);
    Assets assets({{"fight/bgm/war.mp3", std::string(rt::textIn(wav))}});
    assets.put("app/sounds/click.mp3", rt::textIn(wav));
    Assets::start();
    const auto begin = rt::App::instance().now();
    const auto at = [&](int ms) { return "@" + std::to_string(begin + ms); };

    play("click", {.param = " click"});
    EXPECT_EQ(ears->take(), " start click" + at(0)); // those of the application are there at once
    driver.step(3);
    ears->take();
    play("res/public/fight/bgm/war.mp3", {.param = " war", .delay = 500});
    engine.stop(play("res/public/fight/bgm/war.mp3", {.param = " ended", .delay = 500}));
    EXPECT_EQ(ears->take(), " over ended" + at(300));
    play("fight/bgm/missing.mp3", {.param = " missing"});
    driver.step(10);
    // A missing file ends without a start, one frame after it was asked for. The delay of 500
    // counts from the call at 300, so the music starts at 800 and its 300 ms are over at 1100.
    EXPECT_EQ(ears->take(), " over missing" + at(400) + " start war" + at(800) + " over war" + at(1100));
}
