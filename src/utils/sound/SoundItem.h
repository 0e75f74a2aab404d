// A sound in memory, read and decoded once for all who play it at the same time.
#pragma once

#include "runtime/media/Sound.h"
#include "runtime/value/Subscribers.h"

namespace game {

class SoundItem final : public rt::Counted
{
public:
    SoundItem(const rt::Value& resource, int delay);

    const rt::Value res; // a sound, the name of one that comes with the application, or a path
    const int delay;     // ms
    bool keep = false;
    int playNum = 0;

    // The sound, once it is there and its delay is over.
    rt::Ref<rt::Sound> sound() const { return isDelayed_ ? nullptr : sound_; }

    // Calls back when there is an answer to that: at once, or later. What cannot be read is tried again next time.
    using Prepared = rt::Handler<void()>;
    void prepare(const Prepared& done);

private:
    void load(const std::string& path);
    void onLoaded(const rt::Ref<rt::Sound>& sound);
    void onDelayOver();
    void answer();

    rt::Ref<rt::Sound> sound_;
    bool isLoading_ = false, isDelayed_;
    rt::Subscribers<> waiting_{"SoundItem"};
};

} // namespace game
