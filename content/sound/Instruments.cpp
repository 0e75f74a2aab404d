/*
 * Computes notes and noises sample by sample. The instruments take dice, a pitch in Hz and a
 * length in seconds and return a new wave; the helpers in the unnamed namespace are their shared
 * tools. Struck things work in one order: ring and strike add fading tones and a noisy blow to
 * silence, close lets the end run out, and bent may change the speed afterwards. Blown, bowed and
 * rushing sounds carry a phase or a filter from sample to sample, so their loops must run in time
 * order.
 */
#include "content/sound/Instruments.h"

#include <numbers>

namespace content::sound {

namespace {

constexpr double turn = 2 * std::numbers::pi;

Wave waveOf(double seconds) { return Wave(std::size_t(std::lround(seconds * rate))); }
double timeOf(std::size_t sample) { return double(sample) / rate; }
// exp(-6.9) is about 0.001, so after the given seconds a thousandth of the strength is left.
double fading(double seconds, double time) { return std::exp(-6.9 * time / seconds); } // by 60 dB

// What is left of a sound when its fast changes are taken out.
void soften(Wave& wave, double cut)
{
    // A higher cut makes keep smaller, and held follows the input faster. It starts from 0, so a
    // steady input is reached gradually and then passes at full strength.
    const double keep = std::exp(-turn * cut / rate);
    double held = 0;
    for (double& value : wave)
        value = held += (value - held) * (1 - keep);
}

// Lets the end run out, since a note may be cut short.
void close(Wave& wave, double seconds)
{
    const auto length = std::min(std::size_t(seconds * rate), wave.size());
    for (std::size_t i = 0; i < length; ++i)
        wave[wave.size() - 1 - i] *= double(i) / double(length);
}

// Plays a wave faster or slower: speedAt(time) is 1 for its own pitch.
template <class SpeedAt>
Wave bent(const Wave& wave, SpeedAt speedAt)
{
    constexpr std::size_t steady = 16; // samples, in which no ear hears a speed change
    Wave result(wave.size());
    double place = 0, speed = 1;
    // A value between two samples needs both, so reading ends one sample before the last. Played
    // faster, the source runs out early and the rest of the result stays silent; a fade therefore
    // belongs before the bend, not after it.
    for (std::size_t i = 0; i < result.size() && place + 1 < double(wave.size()); ++i) {
        const auto left = std::size_t(place);
        result[i] = wave[left] + (wave[left + 1] - wave[left]) * (place - double(left));
        if (i % steady == 0) speed = speedAt(timeOf(i));
        place += speed;
    }
    return result;
}

// Hands over the sines of a phase, of twice the phase, and so on, at the price of one.
template <class Use>
void eachOvertone(double phase, std::size_t count, Use use)
{
    // The next sine is 2 cos(phase) times the present one minus the one before. At 30 degrees the
    // factor is 1.732, and from 0 and 0.5 follow 0.866 and 1, the sines of 60 and 90 degrees.
    const double color = 2 * std::cos(phase);
    double before = 0, now = std::sin(phase);
    for (std::size_t i = 0; i < count; ++i) {
        use(i, now);
        before = std::exchange(now, color * now - before);
    }
}

struct Partial
{
    double ratio, strength, seconds;
};
void ring(Wave& wave, double pitch, std::span<const Partial> partials)
{
    for (const auto& [ratio, strength, seconds] : partials) {
        if (pitch * ratio > 0.45 * rate) continue; // beyond hearing, and it would come back as a false note
        // Each sample follows from the two before it, which is far quicker than a sine and a power for each.
        const double keep = fading(seconds, 1.0 / rate), angle = turn * pitch * ratio / rate;
        const double color = 2 * keep * std::cos(angle);
        // Sample 0 of a sine is 0, so wave[0] stays as it was and now holds sample 1. The loop
        // adds to the wave, so tones can be laid over one another.
        double before = 0, now = strength * keep * std::sin(angle);
        for (std::size_t i = 1; i < wave.size(); ++i) {
            wave[i] += now;
            before = std::exchange(now, color * now - keep * keep * before);
        }
    }
}

void strike(Dice& dice, Wave& wave, double strength, double seconds, double cut)
{
    Wave noise(std::min(std::size_t(seconds * rate), wave.size()));
    for (std::size_t i = 0; i < noise.size(); ++i)
        noise[i] = dice.between(-1, 1) * fading(seconds, timeOf(i));
    soften(noise, cut);
    for (std::size_t i = 0; i < noise.size(); ++i)
        wave[i] += noise[i] * strength;
}

} // namespace

Wave zither(Dice& dice, double pitch, double seconds)
{
    // The string is a loop of samples that loses a little of its brightness with every round. Its length is the
    // period; what is missing to whole samples an all-pass filter adds.
    constexpr double plucked = 0.17;
    const double dullness = std::clamp(70 / pitch, 0.05, 0.32); // a high string goes round more often
    // The filter that dulls the string holds the sound back by about dullness samples. The loop
    // has to be shorter by as much, or the note would be flat.
    const double period = rate / pitch - dullness;
    // Taking 0.3 off leaves a rest of 0.3 to 1.3 for the all-pass filter. A period of 100.5 gives
    // a length of 100, a rest of 0.5 and a pass of 0.333; one of 100.1 gives 99, 1.1 and -0.048.
    // The period must be at least 1.3, or the loop would be empty.
    const auto length = std::size_t(period - 0.3);
    const double rest = period - double(length), pass = (1 - rest) / (1 + rest);
    // The loss for one round. The string goes round pitch times a second, and over the clamped
    // seconds the losses multiply to 0.001, which is 60 dB. A pitch of 300 gives 3 seconds and a
    // keep of 0.992.
    const double keep = std::pow(10, -3 / (std::clamp(900 / pitch, 1.6, 6.5) * pitch));

    // One period of a string that was drawn aside near its end, and the rustle of the nail.
    Wave string(length);
    // The first 17 percent stand at 0.83 and the rest at -0.17, which balance to about zero. An
    // offset would go round in the loop as well.
    for (std::size_t i = 0; i < length; ++i)
        string[i] = (double(i) < double(length) * plucked ? 1 - plucked : -plucked) + dice.between(-0.25, 0.25);
    soften(string, 5000 + pitch * 2);

    Wave wave = waveOf(seconds);
    double last = 0, held = 0, out = 0;
    for (std::size_t i = 0, at = 0; i < wave.size(); ++i) {
        double& place = string[at];
        if (++at == length) at = 0;
        const double dull = (1 - dullness) * place + dullness * last;
        last = place;
        out = pass * dull + held - pass * out;
        held = dull;
        place = out * keep;
        wave[i] = out;
    }

    Wave body = wave; // the board answers below
    soften(body, 420);
    for (std::size_t i = 0; i < wave.size(); ++i)
        wave[i] += body[i] * 0.3;
    strike(dice, wave, 0.5, 0.03, 900);
    close(wave, 0.08);
    const double depth = seconds > 1.2 ? 0.0045 : 0; // the left hand rocks on long notes
    return bent(wave, [&](double time) {
        return 1 + depth * std::sin(turn * 4.6 * time) * std::clamp((time - 0.35) * 2, 0.0, 1.0) * fading(6, time);
    });
}

Wave twang(Dice& dice, double pitch, double seconds)
{
    Wave wave = zither(dice, pitch, seconds);
    for (std::size_t i = 0; i < wave.size(); ++i)
        wave[i] *= std::pow(1 - double(i) / double(wave.size()), 2.5);
    return wave;
}

Wave flute(Dice& dice, double pitch, double seconds)
{
    constexpr std::array overtones{1.0, 0.4, 0.24, 0.1, 0.05};
    // Both are capped at half the note, so a short one still reaches full level. The release comes
    // after the seconds asked for, and the wave is longer by it.
    const double attack = std::min(0.06, seconds / 2), release = std::min(0.08, seconds / 2);
    Wave wave = waveOf(seconds + release), breath(wave.size());
    for (double& value : breath)
        value = dice.between(-1, 1);
    soften(breath, pitch * 3);

    double phase = 0, near = 0, before = 0; // the tube answers the breath at its own pitch
    const double narrow = 0.996, color = 2 * narrow * std::cos(turn * pitch / rate);
    const double loudness = 2 * (1 - narrow) * std::sin(turn * pitch / rate); // brings its peak to 1
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double time = timeOf(i);
        const double level = std::min({time / attack, (seconds + release - time) / release, 1.0});
        const double wave5 = std::sin(turn * 4.9 * time) * std::clamp((time - 0.45) * 1.6, 0.0, 1.0);
        const double onset = std::exp(-time / 0.05);
        // The phase is summed up and not computed from the time, so a changing pitch causes no
        // jump. The note starts 2.2 percent flat and settles within a few times 0.05 seconds.
        phase += turn * pitch * (1 + 0.006 * wave5 - 0.022 * onset) / rate;
        double tone = 0, strength = 1;
        // Its powers weigh the overtones: a level of 0.25 gives 1, 0.5, 0.25, 0.125 and 0.0625.
        // The maximum keeps a level below 0 out of the root.
        const double softer = std::sqrt(std::max(level, 0.0)); // the higher an overtone, the more breath it needs
        eachOvertone(phase, overtones.size(), [&](std::size_t j, double sine) {
            tone += overtones[j] * strength * sine;
            strength *= softer;
        });
        const double answer = breath[i] + color * near - narrow * narrow * before;
        before = std::exchange(near, answer);
        const double swelling =
            (1 + 0.12 * wave5) * (0.82 + 0.18 * std::sin(std::numbers::pi * time / (seconds + release)));
        wave[i] = level * (tone * swelling * 0.5 + answer * loudness + breath[i] * 0.018 * (1 + 3 * onset));
    }
    return wave;
}

Wave fiddle(Dice& dice, double pitch, double seconds)
{
    // The bow pulls a saw's teeth out of the string; the snakeskin below favours two regions.
    constexpr double release = 0.1, highest = 8000;
    std::vector<double> overtones(std::size_t(std::clamp(highest / pitch, 1.0, 18.0)));
    for (std::size_t j = 0; j < overtones.size(); ++j) {
        const double heard = pitch * double(j + 1);
        const auto near = [&](double own, double width) { return std::exp(-std::pow((heard - own) / width, 2)); };
        // The division by the number is the saw. The weights go by frequency, so the same overtone
        // changes its share with the pitch; 0.35 is what remains outside both regions.
        overtones[j] = (0.35 + near(650, 450) + 0.9 * near(2400, 900)) / double(j + 1);
    }
    Wave wave = waveOf(seconds + release), rosin(wave.size());
    for (double& value : rosin)
        value = dice.between(-1, 1);
    soften(rosin, 3000);

    double phase = 0;
    const double attack = std::min(0.09, seconds / 2), shaking = dice.between(5.2, 5.8);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double time = timeOf(i);
        const double level = std::min({time / attack, (seconds + release - time) / release, 1.0});
        const double shake = std::sin(turn * shaking * time) * std::clamp((time - 0.25) * 2.5, 0.0, 1.0);
        phase += turn * pitch * (1 + 0.009 * shake) / rate;
        double tone = 0;
        eachOvertone(phase, overtones.size(), [&](std::size_t j, double sine) { tone += overtones[j] * sine; });
        const double swelling = 0.75 + 0.25 * std::sin(std::numbers::pi * time / (seconds + release));
        wave[i] = level * swelling * (tone * 0.5 + rosin[i] * (0.02 + 0.06 * std::exp(-time / 0.04)));
    }
    return wave;
}

Wave bell(Dice& dice, double pitch, double seconds)
{
    // The two lowest tones beat at pitch times 0.003, so 0.6 Hz for a pitch of 200; from 300 on it
    // stays at 0.9 Hz.
    const double beating = 1 + std::min(0.003, 0.9 / pitch); // faster than 0.9 Hz it would warble
    const Partial partials[]{{1, 0.6, 6},       {beating, 0.4, 5}, {2.02, 0.32, 3.4}, {2.74, 0.2, 2.2},
                             {3.76, 0.14, 1.4}, {5.41, 0.09, 0.8}, {8.1, 0.05, 0.3}};
    Wave wave = waveOf(seconds);
    ring(wave, pitch, partials);
    strike(dice, wave, 0.25, 0.02, 5000);
    close(wave, 0.3);
    return wave;
}

Wave drum(Dice& dice, double pitch, double seconds)
{
    constexpr Partial partials[]{{1, 1, 1.5}, {1.59, 0.35, 0.7}, {2.14, 0.22, 0.5}, {2.65, 0.12, 0.35}};
    Wave wave = waveOf(seconds);
    ring(wave, pitch, partials);
    strike(dice, wave, 1.6, 0.09, 500);
    // Before the bend, which reads ahead by 0.55 * 0.035, about 0.019 seconds, and leaves that
    // much silence at the end; the fade hides the break.
    close(wave, 0.1);
    return bent(wave, [](double time) { return 1 + 0.55 * std::exp(-time / 0.035); }); // a struck skin is tighter
}

Wave warDrum(Dice& dice, double pitch, double seconds)
{
    Wave wave = drum(dice, pitch, seconds);
    constexpr Partial knock[]{{1, 0.6, 0.03}, {1.37, 0.4, 0.02}}; // by which small loudspeakers give it
    ring(wave, 3500, knock);
    strike(dice, wave, 0.6, 0.02, 5000);
    return wave;
}

Wave wood(Dice& dice, double pitch, double seconds)
{
    constexpr Partial partials[]{
        {1, 1, 0.1}, {1.73, 0.8, 0.08}, {2.6, 0.7, 0.06}, {3.9, 0.5, 0.045}, {5.6, 0.35, 0.03}};
    Wave wave = waveOf(seconds);
    ring(wave, pitch, partials);
    strike(dice, wave, 1.4, 0.003, 6000);
    close(wave, 0.01);
    return wave;
}

Wave slid(const Wave& wave, double from)
{
    constexpr double slides = 0.09; // seconds
    // The power makes equal steps for the ear: from 0.5 it starts an octave low, has 0.71 at 0.045
    // seconds and 1 from 0.09 on. from must be above 0.
    return bent(wave, [&](double time) { return time < slides ? std::pow(from, 1 - time / slides) : 1; });
}

Wave gong(Dice& dice, double pitch, double seconds)
{
    // Its upper notes are as strong as the lowest, so that a small loudspeaker gives it, too.
    constexpr Partial partials[]{{1, 0.5, 5},      {1.52, 0.6, 4.6},  {2.31, 0.85, 4.2},
                                 {3.07, 0.9, 3.8}, {4.16, 0.85, 3.2}, {5.43, 0.75, 2.6},
                                 {7.1, 0.6, 2},    {9.3, 0.45, 1.5},  {12.2, 0.35, 1.1}};
    Wave wave = waveOf(seconds);
    ring(wave, pitch, partials);
    strike(dice, wave, 1.2, 0.08, 1500);
    close(wave, 0.3);
    return bent(wave, [](double time) { return 1 + 0.05 * std::exp(-time / 0.5); });
}

// --- Things

Wave coin(Dice& dice, double pitch, double seconds)
{
    const Partial partials[]{{1, 1, seconds},
                             {1.73, 0.8, seconds * 0.8},
                             {2.33, 0.7, seconds * 0.6},
                             {3.91, 0.5, seconds * 0.4},
                             {4.11, 0.4, seconds * 0.4},
                             {6.3, 0.25, seconds * 0.2}};
    Wave wave = waveOf(seconds);
    ring(wave, pitch, partials);
    strike(dice, wave, 0.8, 0.004, 9000);
    close(wave, 0.02);
    return wave;
}

Wave steel(Dice& dice, double pitch, double seconds)
{
    constexpr std::array ratios{1.0, 1.19, 1.43, 1.67, 2.03, 2.39, 2.87, 3.44};
    Wave wave = waveOf(seconds);
    for (const double ratio : ratios) {
        const Partial partial{ratio, dice.between(0.5, 0.8), seconds * dice.between(0.6, 1.2)};
        ring(wave, pitch, {&partial, 1});
    }
    strike(dice, wave, 3, 0.012, 9000);
    close(wave, 0.02);
    return wave;
}

Wave swish(Dice& dice, double pitch, double seconds)
{
    constexpr double narrow = 0.45, highestAt = 0.45; // its share of the way
    Wave wave = waveOf(seconds);
    double low = 0, band = 0;
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double share = timeOf(i) / seconds;
        const double near = share < highestAt ? share / highestAt : (1 - share) / (1 - highestAt);
        const double lowest = share < highestAt ? 400.0 / 1800 : 600.0 / 1800;
        // The power slides by equal musical steps: with a pitch of 1800 the filter starts at 400,
        // reaches 1800 at 0.45 of the way and ends at 600. The frequency must stay well below the
        // rate, or the filter becomes unstable.
        const double step = 2 * std::sin(turn / 2 * pitch * std::pow(lowest, 1 - near) / rate);
        low += step * band;
        band += step * (dice.between(-1, 1) - low - narrow * band);
        wave[i] = band * near * std::sqrt(near);
    }
    return wave;
}

Wave flames(Dice& dice, double pitch, double seconds)
{
    constexpr double flickers = 0.07, crackles = 30; // seconds, and a second
    Wave wave = waveOf(seconds);
    double from = 0.7, to = 1;
    for (std::size_t i = 0; i < wave.size(); ++i) { // what roars
        const double place = std::fmod(timeOf(i), flickers) / flickers;
        // True for the first sample of a new flicker. The old goal becomes the new start, so the
        // level bends there but does not jump.
        if (i > 0 && place < 1 / (flickers * rate)) from = std::exchange(to, dice.between(0.15, 1));
        wave[i] = dice.between(-1, 1) * std::lerp(from, to, place);
    }
    soften(wave, pitch);
    // The gaps are those of independent events, 1/30 second on average; a drawn 0.5 gives 0.023.
    // Taking unit from 1 keeps a drawn 0 away from the logarithm. The bursts come after soften,
    // which would dull them.
    for (double at = 0; at < seconds; at += -std::log(1 - dice.unit()) / crackles) { // what bursts
        const double strength = dice.between(0.2, 1), own = dice.between(1500, 6000);
        const Partial partials[]{{1, strength, 0.012}, {1.62, strength * 0.7, 0.008}};
        const auto place = std::min(std::size_t(at * rate), wave.size());
        Wave one(std::min(std::size_t(0.012 * rate), wave.size() - place));
        ring(one, own, partials);
        for (std::size_t i = 0; i < one.size(); ++i)
            wave[place + i] += one[i];
    }
    for (std::size_t i = 0; i < wave.size(); ++i)
        wave[i] *= std::min(timeOf(i) / 0.02, 1.0) * std::sqrt(1 - timeOf(i) / seconds);
    return wave;
}

Wave bubble(Dice&, double pitch, double seconds)
{
    Wave wave = waveOf(seconds);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        const double time = timeOf(i), onset = std::min(time / 0.004, 1.0);
        // The square of the time makes the pitch rise: its momentary value is pitch * (1 + 1.8 *
        // time / seconds), so it ends at 2.8 times the start.
        wave[i] = onset * fading(seconds, time) * std::sin(turn * pitch * time * (1 + 0.9 * time / seconds));
    }
    close(wave, 0.005);
    return wave;
}

Wave trickle(Dice& dice, double pitch, double seconds)
{
    constexpr double longest = 0.09;
    Wave wave = waveOf(seconds);
    // A bubble lasts at most 0.089 seconds and starts more than 0.09 before the end, so adding it
    // needs no bounds check. At 0.09 seconds or less the wave stays silent.
    for (double at = 0; at + longest < seconds; at += dice.between(0.008, 0.04)) {
        const double own = pitch * (1 + at / seconds) * dice.between(0.7, 1.5), strength = dice.between(0.2, 0.6);
        const Wave one = bubble(dice, own, dice.between(0.04, longest - 0.001));
        for (std::size_t i = 0; i < one.size(); ++i)
            wave[std::size_t(at * rate) + i] += strength * one[i];
    }
    return wave;
}

Wave grains(Dice& dice, double pitch, double seconds)
{
    Wave wave = waveOf(seconds);
    for (std::size_t i = 0; i < wave.size(); ++i) {
        // The root puts the peak at a quarter of the time, so the flow swells quickly and dies
        // slowly. It sets both how many grains fall and how strong they are.
        const double flow = std::sin(turn / 2 * std::sqrt(timeOf(i) / seconds));
        if (dice.unit() < 0.08 * flow) wave[i] = 2 * flow * dice.between(-1, 1);
    }
    soften(wave, pitch);
    return wave;
}

} // namespace content::sound
