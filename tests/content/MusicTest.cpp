// Sounds as files: what is played where, and loops without a seam.
#include "content/sound/Score.h"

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

    Tape loop(1, true), end(1);
    const Wave long_(rate / 2, 1.0);
    loop.add(long_, 0.75);
    end.add(long_, 0.75);
    EXPECT_GT(loop.sides()[0][rate / 8], 0);
    EXPECT_EQ(end.sides()[0][rate / 8], 0);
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
