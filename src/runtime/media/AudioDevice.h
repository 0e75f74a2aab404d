// The one audio device, as Sound uses it. Where none opens, a silent one takes its place, since decoding needs its
// format.
#pragma once

#include "runtime/value/Bytes.h"

struct Mix_Chunk;

namespace rt {

class AudioDevice
{
public:
    static AudioDevice& instance(); // opened at first use

    // What all sounds are decoded to: 16 bits, two channels.
    static constexpr int rate = 44100, frameBytes = 4;
    using Samples = std::shared_ptr<Mix_Chunk>;
    Samples decode(ByteView bytes); // on any thread; none for what is no sound

    // A voice plays one sound from a frame on, as often as told. The caller has it until it gives it back.
    int play(const Samples& samples, std::size_t firstFrame, int passes, double volume);
    void setVolume(int voice, double volume);
    enum class End
    {
        now,
        whenDone // the device lags a little behind the clock
    };
    void giveBack(int voice, End end);

    void setOutputVolume(double volume);

private:
    template <class T>
    friend T& singleton();
    AudioDevice();
    static bool open();

    struct Voice
    {
        Samples samples;
        std::shared_ptr<Mix_Chunk> part; // of the samples
        bool isTaken = false;
    };
    std::vector<Voice> voices_;
    bool isSilent_ = false; // nobody hears it, so music need not be decoded
};

} // namespace rt
