// Every sound of the game, as it comes out of its file.
#include "content/features/features.h"
#include "tests/play/Play.h"

#include <numeric>
#include <sndfile.h>

using namespace content::sound;

namespace {

Sides decoded(const std::filesystem::path& path)
{
    SF_INFO format{};
    auto* file = sf_open(path.c_str(), SFM_READ, &format);
    if (!file) throw rt::Error(path.string() + " is no sound");
    Wave frames(std::size_t(format.frames) * 2);
    sf_readf_double(file, frames.data(), format.frames);
    sf_close(file);
    Sides sides;
    for (std::size_t i = 0; i < frames.size(); ++i)
        sides[i % 2].push_back(frames[i]);
    return sides;
}

double highestIn(std::span<const double> samples)
{
    return std::max(std::ranges::max(samples), -std::ranges::min(samples));
}

void expectSound(const content::Sound& sound)
{
    SCOPED_TRACE(sound.name);
    const bool loops = sound.kind == Kind::music;
    const Sides sides = decoded(
        Play::content() / rt::textOf(loops ? "plain/res/public/fight/bgm/" : "plain/sounds/", sound.name, ".mp3"));
    const std::span<const double> wave = sides[0];
    EXPECT_NEAR(loudnessAs(sound.kind, sides), levelOf(sound.kind), 1.5);
    EXPECT_LT(peakOf(sides), -1);
    EXPECT_NEAR(std::reduce(wave.begin(), wave.end()) / double(wave.size()), 0, 0.002) << "an offset";
    EXPECT_NEAR(wave.front(), loops ? wave.back() : 0, 0.04)
        << "a click at its beginning"; // the encoder smears a stroke
    EXPECT_GT(highestIn(wave.last(rate / 4 < wave.size() ? rate / 4 : wave.size())), 0.0003) << "silence at its end";
    if (!loops) EXPECT_NEAR(wave.back(), 0, 0.002) << "a click at its end";
}

} // namespace

TEST(Sounds, AreAsLoudAsTheirKindAndClean)
{
    int count = 0;
    for (const auto* feature : content::allFeatures())
        for (const auto& sound : feature->sounds ? feature->sounds() : std::vector<content::Sound>())
            expectSound(sound), ++count;
    EXPECT_GT(count, 100);
}

TEST(Sounds, ThePlatesTicksKeepTheirBeatWhenTheyRepeat)
{
    EXPECT_EQ(decoded(Play::content() / "plain/sounds/sou_rxql_3.mp3")[0].size(), std::size_t(rate / 5));
}
