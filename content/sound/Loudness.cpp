#include "content/sound/Loudness.h"

#include <numbers>
#include <numeric>

namespace content::sound {

namespace {

struct Filter
{
    double b0, b1, b2, a1, a2;
};
// For our rate: the head, which favours what is high, and the ear, which hardly hears what is very low.
constexpr Filter weighting[]{{1.530841, -2.650980, 1.169079, -1.663655, 0.712595}, {1, -2, 1, -1.989170, 0.989199}};
constexpr double offsetKept = 1 - 2 * std::numbers::pi * 18 / rate;
constexpr Filter withoutOffset{1, -1, 0, -offsetKept, 0};

// A loop goes through twice, so that its beginning follows from its end.
Wave filtered(const Wave& wave, const Filter& filter, bool isLoop = false)
{
    Wave result(wave.size());
    double first = 0, second = 0;
    for (int pass = isLoop ? 0 : 1; pass < 2; ++pass)
        for (std::size_t i = 0; i < wave.size(); ++i) {
            result[i] = filter.b0 * wave[i] + first;
            first = filter.b1 * wave[i] - filter.a1 * result[i] + second;
            second = filter.b2 * wave[i] - filter.a2 * result[i];
        }
    return result;
}

Wave energyUpTo(const Sides& sides) // each sample
{
    Wave sums(sides[0].size() + 1);
    for (const Wave& side : sides) {
        const Wave heard = filtered(filtered(side, weighting[0]), weighting[1]);
        for (std::size_t i = 0; i < heard.size(); ++i)
            sums[i + 1] += heard[i] * heard[i];
    }
    std::partial_sum(sums.begin(), sums.end(), sums.begin());
    return sums;
}

double loudnessOf(double power) { return -0.691 + 10 * std::log10(power + 1e-12); }
double factorOf(double decibels) { return std::pow(10, decibels / 20); }

// Nothing up to the knee changes. Above it the crest of a stroke is bent, which for so short a time nobody hears.
double limited(double value)
{
    static const double ceiling = factorOf(highestPeak), knee = ceiling * 0.6;
    const double above = std::abs(value) - knee;
    return above <= 0 ? value : std::copysign(knee + (ceiling - knee) * std::tanh(above / (ceiling - knee)), value);
}

// A filter has no time to take the offset out of a sound of a few waves. Both ends stay as they are.
void centre(Wave& wave)
{
    const double offset = std::reduce(wave.begin(), wave.end()) / double(wave.size());
    for (std::size_t i = 0; i < wave.size(); ++i)
        wave[i] -= offset * (1 - std::cos(2 * std::numbers::pi * double(i) / double(wave.size() - 1)));
}

// Silence at its beginning stays, since it times the sound to a picture.
void trim(Sides& sides)
{
    constexpr double silence = 0.001;
    constexpr std::size_t rise = rate / 2000, fall = rate / 50;
    std::size_t end = sides[0].size();
    while (end > fall && std::abs(sides[0][end - 1]) < silence && std::abs(sides[1][end - 1]) < silence)
        --end;
    for (Wave& side : sides) {
        side.resize(end + fall / 4);
        for (std::size_t i = 0; i < rise; ++i)
            side[i] *= double(i) / rise;
        for (std::size_t i = 0; i < fall; ++i)
            side[end - 1 - i] *= double(i) / fall;
        std::fill(side.begin() + std::ptrdiff_t(end), side.end(), 0);
        centre(side);
    }
}

} // namespace

double loudnessOver(const Sides& sides, double seconds)
{
    const Wave sums = energyUpTo(sides);
    const auto length = std::size_t(seconds * rate);
    double most = 0;
    for (std::size_t i = 0; i < sums.size(); ++i)
        most = std::max(most, sums[i] - sums[i - std::min(i, length)]);
    return loudnessOf(most / double(length));
}

double meanLoudness(const Sides& sides) { return loudnessOf(energyUpTo(sides).back() / double(sides[0].size())); }

double peakOf(const Sides& sides)
{
    double highest = 1e-9;
    for (const Wave& side : sides)
        for (const double value : side)
            highest = std::max(highest, std::abs(value));
    return 20 * std::log10(highest);
}

double loudnessAs(Kind kind, const Sides& sides)
{
    return kind == Kind::music ? meanLoudness(sides) : loudnessOver(sides, 0.2);
}

void master(Sides& sides, Kind kind)
{
    for (Wave& side : sides)
        side = filtered(side, withoutOffset, kind == Kind::music);
    const Sides plain = sides;
    double gain = 1;
    for (int round = 0; round < 4; ++round) { // what the limit takes away is made up for
        const double lacking = levelOf(kind) - loudnessAs(kind, sides);
        if (round > 0 && lacking < 0.1) break;
        gain *= factorOf(lacking);
        for (std::size_t i = 0; i < sides.size(); ++i)
            std::ranges::transform(plain[i], sides[i].begin(), [&](double value) { return limited(value * gain); });
    }
    if (kind != Kind::music) trim(sides);
}

} // namespace content::sound
