#include "utils/sound/SoundBase.h"

namespace game {

namespace {

constexpr std::uint32_t counters = 1 << 16;

} // namespace

SoundBase::Key SoundBase::play(const rt::Value& res, const Play& how)
{
    if (!res.isText() && !res.as<rt::Sound>()) return 0;
    const auto sound = soundOf(res, std::max(how.delay, 0));
    sound->keep = how.keep;
    ++sound->playNum;

    const auto slot = std::ranges::find(plays_, nullptr);
    const Key key = Key(slot - plays_.begin()) * counters + counter_;
    counter_ = counter_ + 1 < counters ? counter_ + 1 : 1;
    const auto play = rt::make<PlayItem>(key, sound, how, isMuted_, rt::handler(this, &SoundBase::release));
    if (slot == plays_.end())
        plays_.push_back(play);
    else
        *slot = play;
    sound->prepare(rt::handler(play.get(), &PlayItem::play));
    return getPlayItem(key) ? key : 0;
}

rt::Ref<SoundItem> SoundBase::soundOf(const rt::Value& res, int delay)
{
    for (const auto& sound : sounds_)
        if (sound->res == res && sound->delay == delay) return sound;
    return sounds_.emplace_back(rt::make<SoundItem>(res, delay));
}

rt::Ref<PlayItem> SoundBase::getPlayItem(Key key) const
{
    const auto slot = key / counters;
    return slot < plays_.size() && plays_[slot] && plays_[slot]->key == key ? plays_[slot] : nullptr;
}

int SoundBase::stop(Key key, int fadeOut, bool dispose)
{
    const auto play = getPlayItem(key);
    if (!play) return 0;
    if (dispose) play->soundItem->keep = false;
    return play->stop(fadeOut);
}

void SoundBase::release(Key key)
{
    const auto play = getPlayItem(key);
    if (!play) return;
    plays_[key / counters] = nullptr;
    const auto& sound = play->soundItem;
    if (--sound->playNum == 0 && !sound->keep) std::erase(sounds_, sound);
}

void SoundBase::setVolume(Key key, double volume, int ms, bool exc)
{
    for (const auto& play : std::vector(plays_))
        if (play && (play->key != key) == exc) play->setVolumeDelay(volume, ms);
}

void SoundBase::setMute(bool isMuted)
{
    isMuted_ = isMuted;
    rt::Sound::setOutputVolume(isMuted ? 0 : 1);
    for (const auto& play : std::vector(plays_))
        if (play) play->setMute(isMuted);
}

void SoundBase::dispose()
{
    for (const auto& play : plays_)
        if (play) play->dispose();
    plays_.clear();
    sounds_.clear();
    counter_ = 1;
    setMute(false);
}

} // namespace game
