#include "runtime/media/Mixer.h"

namespace rt {

namespace {

constexpr double ease = 1 / (0.005 * Mixer::rate), silence = 0.0005;
constexpr double loudest = 32767, straight = 0.8; // up to that share of it nothing is rounded

std::int16_t rounded(double sample)
{
    const double size = std::abs(sample) / loudest, rest = 1 - straight;
    const double kept = size <= straight ? size : straight + rest * std::tanh((size - straight) / rest);
    return std::int16_t(std::lround(std::copysign(kept * loudest, sample)));
}

} // namespace

double Mixer::Volume::next() { return heard += (wanted - heard) * ease; }

int Mixer::play(const std::shared_ptr<const Samples>& samples, std::size_t firstFrame, int passes, double volume)
{
    Voice voice{samples, firstFrame, firstFrame, samples->first ? passes : 0, {volume, firstFrame ? 0 : volume}, true};
    const std::lock_guard lock(mutex_); // ends first, so that the device waits for nothing that is freed here
    if (Voice* same = volume > 0 ? inStepWith(voice) : nullptr) {
        same->volume.wanted = std::max(same->volume.wanted, volume);
        voice.passes = 0;
    }
    const auto free = std::ranges::find_if(voices_, [](const Voice& one) { return !one.isTaken && !one.passes; });
    const int place = int(free - voices_.begin());
    if (free == voices_.end())
        voices_.push_back(std::move(voice));
    else
        std::swap(*free, voice);
    return place;
}

Mixer::Voice* Mixer::inStepWith(const Voice& voice)
{
    const auto same = std::ranges::find_if(voices_, [&](const Voice& one) {
        return one.samples == voice.samples && one.next == voice.next && one.begin == voice.begin &&
               one.passes >= voice.passes && one.passes && one.volume.wanted > 0;
    });
    return same == voices_.end() ? nullptr : &*same;
}

void Mixer::setVolume(int voice, double volume)
{
    const std::lock_guard lock(mutex_);
    voices_[std::size_t(voice)].volume.wanted = volume;
}

void Mixer::giveBack(int voice, End end)
{
    const std::lock_guard lock(mutex_);
    Voice& given = voices_[std::size_t(voice)];
    given.isTaken = false;
    if (end == End::now) given.volume.wanted = 0;
}

void Mixer::setOutputVolume(double volume)
{
    const std::lock_guard lock(mutex_);
    output_.wanted = volume;
}

void Mixer::mix(std::span<std::int16_t> out)
{
    const std::lock_guard lock(mutex_);
    sum_.assign(out.size(), 0);
    for (Voice& voice : voices_)
        add(voice);
    for (std::size_t i = 0; i + 1 < out.size(); i += 2) {
        const double volume = output_.next();
        out[i] = rounded(sum_[i] * volume);
        out[i + 1] = rounded(sum_[i + 1] * volume);
    }
}

void Mixer::add(Voice& voice)
{
    for (std::size_t i = 0; i + 1 < sum_.size() && voice.passes; i += 2) {
        const double volume = voice.volume.next();
        const auto* frame = voice.samples->first + voice.next * 2;
        sum_[i] += frame[0] * volume;
        sum_[i + 1] += frame[1] * volume;
        if (++voice.next < voice.samples->frames) continue;
        voice.next = voice.begin;
        --voice.passes;
    }
    if (!voice.isTaken && voice.volume.wanted == 0 && voice.volume.heard < silence) voice.passes = 0;
}

} // namespace rt
