// Sounds and music: decoded as a whole, and heard through one device, any number at once.
//
//     if (auto channel = Sound::fromBytes(bytes)->play(500, 3))
//         channel->addEventListener(SoundChannel::complete, rt::handler(this, &Horn::onSilence));
//
// Time is App's. The device only makes it heard, so a machine without one gets the same events at the same moments.
#pragma once

#include "runtime/value/Bytes.h"
#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace rt {

class Sound;
struct Samples;

// One sound while it is heard. It plays on when nobody holds it.
class SoundChannel final : public Counted, public EventDispatcher
{
public:
    static const Key complete; // after the last pass

    int position() const; // in ms within the sound; where it ended, once it has
    double volume() const { return volume_; }
    void setVolume(double volume); // held between 0 and 1
    void stop();                   // without an event

private:
    friend class Sound;
    template <class T, class... Args>
    friend Ref<T> make(Args&&...);
    SoundChannel(const Ref<Sound>& sound, int start, int passes, double volume);
    void finish();

    Ref<Sound> sound_;
    int start_, passLength_;
    double volume_;
    std::int64_t begin_;
    int voice_;           // of the device
    std::uint32_t timer_; // for the end
    std::optional<int> endedAt_;
};

class Sound final : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    // MP3, Ogg or WAV, told by the content. What cannot be read gives a sound of no length.
    static Ref<Sound> fromBytes(ByteView bytes); // at once, for short effects
    static void load(ByteView bytes, const Handler<void(const Ref<Sound>&)>& done);
    static Ref<Sound> builtIn(std::string_view name); // of the application's folder "sounds", or none

    int length() const { return length_; } // in ms

    // Each pass begins at the start, in ms. No channel if there is nothing to hear from there on.
    Ref<SoundChannel> play(double start = 0, int passes = 1, double volume = 1);

    static void setOutputVolume(double volume); // of all sounds together

private:
    friend class SoundChannel;
    template <class T, class... Args>
    friend Ref<T> make(Args&&...);
    explicit Sound(std::shared_ptr<const Samples> samples);

    std::shared_ptr<const Samples> samples_;
    int length_;
};

} // namespace rt
