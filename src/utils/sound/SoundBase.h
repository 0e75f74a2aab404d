// The sound engine: every sound that is playing, by the key that its play has until it ends. An old key finds nothing.
// Screens use the SoundManager, which knows names and the player's volumes.
#pragma once

#include "utils/sound/PlayItem.h"

namespace game {

class SoundBase final : public rt::Counted
{
public:
    static SoundBase& instance() { return rt::singleton<SoundBase>(); }

    using Key = std::uint32_t; // slot x 65536 + a counter; 0 is no play

    // A path, the name of a sound that comes with the application, or a sound. 0 when there is nothing to play.
    Key play(const rt::Value& res, const Play& how = {});

    // Gives the place from which it may go on later. What is disposed does not stay in memory.
    int stop(Key key, int fadeOut = 0, bool dispose = false);

    void setVolume(Key key, double volume, int ms = 3000, bool exc = false); // exc: of all plays but this one

    rt::Ref<PlayItem> getPlayItem(Key key) const;
    void setMute(bool isMuted); // what was playing fades in again afterwards

    int num() const { return int(plays_.size()); }   // places for plays, used or free
    int sNum() const { return int(sounds_.size()); } // sounds in memory
    void dispose();                                  // ends everything without a word

private:
    friend SoundBase& rt::singleton<SoundBase>();
    SoundBase() = default;

    rt::Ref<SoundItem> soundOf(const rt::Value& res, int delay);
    void release(Key key);

    std::vector<rt::Ref<PlayItem>> plays_; // a free place is empty
    std::vector<rt::Ref<SoundItem>> sounds_;
    std::uint32_t counter_ = 1; // 1 to 65535
    bool isMuted_ = false;
};

} // namespace game
