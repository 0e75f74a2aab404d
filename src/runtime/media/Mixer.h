// Adds up what is heard at the same time, for the audio device. No jump becomes a click: a sound that is stopped, or
// begins in its middle, fades within a few milliseconds, and so does every change of a volume. What begins several
// times at once is heard once, as loud as the loudest. Where many loud sounds meet, their peaks are rounded and not
// cut off.
#pragma once

#include "runtime/common.h"

#include <mutex>

namespace rt {

// Decoded frames of 16 bits and two channels.
struct Samples
{
    std::shared_ptr<const void> memory;
    const std::int16_t* first; // none where nobody hears them
    std::size_t frames;
};

class Mixer
{
public:
    static constexpr int rate = 44100;

    // A voice plays one sound from a frame on, as often as told. The caller has it until it gives it back.
    int play(const std::shared_ptr<const Samples>& samples, std::size_t firstFrame, int passes, double volume);
    void setVolume(int voice, double volume);
    enum class End
    {
        now,
        whenDone // the device lags a little behind the clock
    };
    void giveBack(int voice, End end);

    void setOutputVolume(double volume);

    void mix(std::span<std::int16_t> out); // what comes next; on any thread

private:
    struct Volume
    {
        double wanted, heard;
        double next(); // a frame later
    };
    struct Voice
    {
        std::shared_ptr<const Samples> samples;
        std::size_t begin, next;
        int passes; // still to come, with this one
        Volume volume;
        bool isTaken;
    };
    Voice* inStepWith(const Voice& voice);
    void add(Voice& voice);

    std::mutex mutex_;
    std::vector<Voice> voices_;
    Volume output_{1, 1};
    std::vector<double> sum_;
};

} // namespace rt
