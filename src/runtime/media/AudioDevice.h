// The one audio device, as Sound uses it. Where none opens, a silent one takes its place, or what is played would never
// end.
#pragma once

#include "runtime/media/Mixer.h"
#include "runtime/value/Bytes.h"

#include <atomic>

namespace rt {

class AudioDevice final : public Mixer
{
public:
    static AudioDevice& instance(); // opened at first use

    static constexpr int frameBytes = 4;
    std::shared_ptr<const Samples> decode(ByteView bytes) const; // on any thread; none for what is no sound

    static void reopen(); // once it was lost: SDL only goes on without it

private:
    template <class T>
    friend T& singleton();
    AudioDevice();
    void open();

    std::uint32_t device_ = 0;
    std::atomic<bool> isSilent_ = false; // nobody hears it, so music need not be decoded
};

} // namespace rt
