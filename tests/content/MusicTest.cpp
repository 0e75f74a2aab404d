// Sounds as files: what is played where, and loops without a seam.
#include "content/sound/Score.h"

#include "content/sound/Loudness.h"
#include "runtime/app/Driver.h"
#include "runtime/media/Sound.h"

using namespace content::sound;

namespace {

// Lasts as many tens of samples as its pitch has Hz.
Wave click(Dice&, double pitch, double) { return Wave(std::size_t(std::lround(pitch)) * 10, 1.0); }

std::string heard(const Tape& tape) // "second:pitch"
{
    std::string text;
    std::size_t length = 0;
    const auto& side = tape.sides()[0];
    for (std::size_t i = 0; i < side.size(); ++i) {
        if (side[i] > 0) {
            ++length;
        } else if (length) {
            text += rt::textOf(std::round(double(i - length) * 10 / rate) / 10, ":", length / 10, " ");
            length = 0;
        }
    }
    return text;
}

} // namespace

TEST(Music, ReadsItsTableAndWrapsWhatOutlastsIt)
{
    constexpr Part parts[]{{.instrument = &click, .notes = "1' - (35) 0 | (1,2)(0 1)"}};
    const auto text = heard(play({.name = "test", .tonic = 220, .beat = 1, .beats = 6, .parts = parts, .room = 0}));
    EXPECT_EQ(text, "0:440 2:277 2.5:330 4:110 4.5:247 5.5:220 ");

    constexpr Part later[]{{.instrument = &click, .notes = "1 2", .times = 2, .from = 1}};
    EXPECT_EQ(heard(play({.name = "test", .tonic = 220, .beat = 1, .beats = 5, .parts = later, .room = 0})),
              "1:220 2:247 3:220 4:247 ");

    Tape loop(1, true), end(1);
    const Wave long_(rate / 2, 1.0);
    loop.add(long_, 0.75);
    end.add(long_, 0.75);
    EXPECT_GT(loop.sides()[0][rate / 8], 0);
    EXPECT_EQ(end.sides()[0][rate / 8], 0);
    EXPECT_GT(end.sides()[0].at(rate + rate / 8), 0);
}

TEST(Music, BeatsAndSignsShapeANote)
{
    constexpr Part parts[]{{.instrument = &click, .notes = "1 1 (01) 0 | 1~ 0 0 0"}};
    const Tape tape = play({.name = "test", .tonic = 220, .beat = 1, .beats = 8, .parts = parts, .room = 0});
    const auto at = [&](double second) { return tape.sides()[0][std::size_t(second * rate)]; };
    EXPECT_GT(at(0.03), at(1.03) * 1.1);  // the first beat of a bar
    EXPECT_GT(at(1.03), at(2.53) * 1.05); // what falls between beats
    EXPECT_EQ(std::ranges::count(heard(tape), ':'), 3 + 14);

    Wave tone(rate);
    for (std::size_t i = 0; i < tone.size(); ++i)
        tone[i] = std::sin(6.283185307 * 1000 * double(i) / rate);
    const Wave reached = slid(tone, 0.5);
    const auto crossings = [&](std::size_t from) {
        int count = 0;
        for (std::size_t i = from + 1; i < from + rate / 20; ++i)
            count += (reached[i] > 0) != (reached[i - 1] > 0);
        return count;
    };
    EXPECT_NEAR(crossings(0), 60, 10); // of the lower note
    EXPECT_NEAR(crossings(rate / 5), 100, 2);
}

TEST(Music, AHallRingsOnAfterAnEffectAndWithinALoop)
{
    Dice dice("test");
    const Wave struck = bell(dice, 880, 0.1);
    Tape effect(0.1), loop(0.1, true);
    for (Tape* tape : {&effect, &loop}) {
        tape->add(struck, 0);
        tape->addRoom(0.2);
    }
    EXPECT_EQ(loop.sides()[0].size(), rate / 10);
    const Wave& heard = effect.sides()[0];
    ASSERT_GT(heard.size(), rate / 2);
    const auto loudest = [&](std::size_t from) {
        return *std::max_element(heard.begin() + std::ptrdiff_t(from), heard.end());
    };
    EXPECT_GT(loudest(rate / 5), 0.005);
    EXPECT_LT(loudest(heard.size() - rate / 50), loudest(rate / 5) / 8);
}

TEST(Music, FilesAreTheSameEachTimeAndAsLongAsTheTape)
{
    rt::Driver driver;
    Dice dice("test");
    Tape tape(1.5, true);
    tape.add(zither(dice, 330, 2), 0);
    const auto file = tape.ogg();
    EXPECT_EQ(file, tape.ogg());
    EXPECT_EQ(rt::Sound::fromBytes(file)->length(), 1500);
}

TEST(Music, LoudnessIsThatOfBroadcastingAndMasteringReachesIt)
{
    const auto tone = [](double pitch, double height, double offset = 0) {
        Wave wave(rate);
        for (std::size_t i = 0; i < wave.size(); ++i)
            wave[i] = offset + height * std::cos(6.283185307 * pitch * double(i) / rate);
        return Sides{wave, wave};
    };
    EXPECT_NEAR(meanLoudness(tone(997, 0.1)), -20, 0.1); // the reference of the standard
    EXPECT_NEAR(meanLoudness(tone(8000, 0.1)), -16.7, 0.2);

    for (const Kind kind : {Kind::music, Kind::faint, Kind::ceremony}) {
        Sides sides = tone(440, 1.4, 0.3);
        master(sides, kind);
        EXPECT_NEAR(loudnessAs(kind, sides), levelOf(kind), 0.2);
        EXPECT_LE(peakOf(sides), highestPeak);
        EXPECT_EQ(sides[0].front() == 0 && sides[0].back() == 0, kind != Kind::music); // a loop is not faded
    }
}
