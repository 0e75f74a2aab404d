// One play of a sound: its passes one after the other, its fades, and its end.
#pragma once

#include "utils/DelayCall.h"
#include "utils/sound/Play.h"
#include "utils/sound/SoundItem.h"

namespace game {

class PlayItem final : public rt::Counted
{
public:
    static const rt::Key NAME;

    using Ended = rt::Handler<void(std::uint32_t key)>;
    PlayItem(std::uint32_t key, const rt::Ref<SoundItem>& sound, const Play& how, bool isMuted, const Ended& ended);

    const std::uint32_t key;
    const rt::Ref<SoundItem> soundItem;

    void play(); // the next pass; ends if there is none, or no sound

    // Gives the place in the sound, in ms, from which it may go on later: the one it will have reached when it is
    // silent.
    int stop(int fadeOut = 0);

    using Faded = rt::Handler<void()>;
    void setVolumeDelay(double volume, int ms = 0, const Faded& done = {});
    void setMute(bool isMuted);
    void dispose(); // ends it without a word

    const rt::Ref<rt::SoundChannel>& channel() const { return channel_; } // of the last pass that began

private:
    void begin(const rt::Ref<rt::SoundChannel>& channel);
    void checkPosition();
    void onPassOver();
    void fade();
    void apply() const;
    int placeAfter(double ms) const;
    void end();
    void report(const rt::Key& event) const;

    Play how_;
    Ended ended_;
    double volume_, target_;
    bool isMuted_, isStopping_ = false, isOver_ = false;
    rt::Ref<rt::SoundChannel> channel_;
    DelayCall::Key endKey_ = 0, fadeKey_ = 0;
    double fadeStep_ = 0;
    Faded faded_;
};

} // namespace game
