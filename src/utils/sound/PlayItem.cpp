#include "utils/sound/PlayItem.h"

namespace game {

const rt::Key PlayItem::NAME{"PlayItem"};

namespace {

constexpr int fadeSpace = 100, unmuteFade = 3000; // ms

} // namespace

PlayItem::PlayItem(std::uint32_t key, const rt::Ref<SoundItem>& sound, const Play& how, bool isMuted,
                   const Ended& ended)
    : key(key),
      soundItem(sound),
      how_(how),
      ended_(ended),
      volume_(how.fadeIn > 0 ? 0 : how.volume),
      target_(how.volume),
      isMuted_(isMuted)
{
    if (how_.loops <= 0) how_.loops = std::numeric_limits<int>::max();
    how_.start = std::max(how_.start, 0.0);
    how_.end = std::max(how_.end, 0.0);
}

void PlayItem::play()
{
    if (isStopping_) return;
    const auto sound = soundItem->sound();
    if (!sound || how_.loops <= 0) return end();
    // The device repeats a sound without a gap, but always from the same place.
    const bool isRepeated = how_.end <= 0 && (how_.start <= 0 || !how_.loopReset);
    const int passes = isRepeated ? how_.loops : 1;
    const auto channel = sound->play(how_.start, passes, isMuted_ ? 0 : volume_);
    if (!channel) return end();
    how_.loops -= passes;
    if (how_.loopReset) how_.start = 0;
    begin(channel);
    report(Play::START);
}

void PlayItem::begin(const rt::Ref<rt::SoundChannel>& channel)
{
    channel_ = channel;
    channel->addEventListener(rt::SoundChannel::complete, rt::handler(this, &PlayItem::onPassOver));
    if (how_.end > 0 && !endKey_)
        endKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &PlayItem::checkPosition), 0, 0, 1, {}, false);
    if (const int ms = std::exchange(how_.fadeIn, 0)) setVolumeDelay(target_, ms);
}

void PlayItem::checkPosition()
{
    if (channel_->position() < how_.end) return;
    channel_->stop();
    onPassOver();
}

void PlayItem::onPassOver()
{
    DelayCall::dlt(std::exchange(endKey_, 0));
    play();
}

int PlayItem::stop(int fadeOut)
{
    if (isStopping_) return 0;
    const int position = channel_ ? channel_->position() : 0;
    if (fadeOut <= 0) {
        end();
        return position;
    }
    const int place = placeAfter(position + fadeOut);
    setVolumeDelay(0, fadeOut, rt::handler(this, &PlayItem::end));
    isStopping_ = true;
    return place;
}

int PlayItem::placeAfter(double ms) const
{
    const auto sound = soundItem->sound();
    const double length = (how_.end > 0 || !sound ? how_.end : sound->length()) - how_.start;
    return rt::toInt(length > 0 ? std::fmod(ms, length) + how_.start : how_.start);
}

void PlayItem::setVolumeDelay(double volume, int ms, const Faded& done)
{
    if (isStopping_) return;
    target_ = std::clamp(rt::finiteOr(volume, 0), 0.0, 1.0);
    faded_ = done;
    DelayCall::dlt(std::exchange(fadeKey_, 0));
    fadeStep_ = ms > 0 ? (target_ - volume_) * fadeSpace / ms : 0;
    if (fadeStep_ != 0) {
        fadeKey_ = DelayCall::addTimeEvtFun(NAME, rt::function(this, &PlayItem::fade), 0, 0, fadeSpace, {}, false);
        return;
    }
    volume_ = target_;
    apply();
    rt::guarded(NAME.text(), faded_);
}

void PlayItem::fade()
{
    volume_ += fadeStep_;
    const bool isDone = (target_ - volume_) * fadeStep_ < 1e-9; // there or past it, but for rounding
    if (isDone) volume_ = target_;
    apply();
    if (!isDone) return;
    DelayCall::dlt(std::exchange(fadeKey_, 0));
    rt::guarded(NAME.text(), faded_);
}

void PlayItem::apply() const
{
    if (channel_) channel_->setVolume(isMuted_ ? 0 : volume_);
}

void PlayItem::setMute(bool isMuted)
{
    if (isStopping_) return;
    isMuted_ = isMuted;
    if (!isMuted) return setVolumeDelay(target_, unmuteFade);
    volume_ = 0;
    apply();
}

void PlayItem::end()
{
    if (isOver_) return;
    dispose();
    report(Play::OVER);
    ended_(key);
}

void PlayItem::dispose()
{
    isStopping_ = isOver_ = true;
    DelayCall::dlt(std::exchange(endKey_, 0));
    DelayCall::dlt(std::exchange(fadeKey_, 0));
    if (channel_) channel_->stop();
}

void PlayItem::report(const rt::Key& event) const
{
    rt::guarded(NAME.text(), [&] { how_.callBack(event, 0, how_.param); });
}

} // namespace game
