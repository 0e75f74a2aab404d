#include "runtime/media/Sound.h"

#include "runtime/app/App.h"
#include "runtime/app/Worker.h"
#include "runtime/media/AudioDevice.h"

namespace rt {

const Key SoundChannel::complete{"complete"};

namespace {

struct Studio
{
    static Studio& instance() { return singleton<Studio>(); }

    std::vector<Ref<SoundChannel>> playing; // held here, since callers start sounds and forget them

    Worker worker;
    std::unordered_map<std::uint32_t, Handler<void(const Ref<Sound>&)>> waiting;
    std::uint32_t lastKey = 0;
};

double held(double volume) { return std::clamp(finiteOr(volume, 0), 0.0, 1.0); }

} // namespace

// --- Sound

const ClassInfo& Sound::classInfo()
{
    static const auto info = describe<Sound>("Sound").property("length", &Sound::length);
    return info;
}

Sound::Sound(std::shared_ptr<const Samples> samples)
    : samples_(std::move(samples)),
      length_(samples_ ? int(samples_->frames * 1000 / AudioDevice::rate) : 0)
{}

Ref<Sound> Sound::fromBytes(ByteView bytes) { return make<Sound>(AudioDevice::instance().decode(bytes)); }

void Sound::load(ByteView bytes, const Handler<void(const Ref<Sound>&)>& done)
{
    auto& studio = Studio::instance();
    auto& device = AudioDevice::instance();
    const auto key = ++studio.lastKey;
    studio.waiting.emplace(key, done);
    studio.worker.add([key, &device, copy = Bytes(bytes.begin(), bytes.end())] {
        App::instance().post([key, samples = device.decode(copy)] {
            const auto entry = Studio::instance().waiting.extract(key);
            guarded("Sound", [&] { entry.mapped()(make<Sound>(samples)); });
        });
    });
}

Ref<SoundChannel> Sound::play(double start, int passes, double volume)
{
    const double from = std::max(finiteOr(start, 0), 0.0);
    if (from >= length_) return {};
    const auto channel = make<SoundChannel>(Ref<Sound>(this), int(from), std::max(passes, 1), held(volume));
    Studio::instance().playing.push_back(channel);
    return channel;
}

void Sound::setOutputVolume(double volume) { AudioDevice::instance().setOutputVolume(held(volume)); }

// --- SoundChannel

SoundChannel::SoundChannel(const Ref<Sound>& sound, int start, int passes, double volume)
    : sound_(sound),
      start_(start),
      passLength_(sound->length() - start),
      volume_(volume),
      begin_(App::instance().now()),
      voice_(
          AudioDevice::instance().play(sound->samples_, std::size_t(start) * AudioDevice::rate / 1000, passes, volume)),
      timer_(App::instance().after(double(passLength_) * passes, handler(this, &SoundChannel::finish)))
{}

int SoundChannel::position() const
{
    return endedAt_ ? *endedAt_ : start_ + int((App::instance().now() - begin_) % passLength_);
}

void SoundChannel::setVolume(double volume)
{
    volume_ = held(volume);
    if (!endedAt_) AudioDevice::instance().setVolume(voice_, volume_);
}

void SoundChannel::stop()
{
    if (endedAt_) return;
    endedAt_ = position();
    App::instance().cancel(timer_);
    AudioDevice::instance().giveBack(voice_, AudioDevice::End::now);
    std::erase(Studio::instance().playing, this);
}

void SoundChannel::finish()
{
    endedAt_ = sound_->length();
    AudioDevice::instance().giveBack(voice_, AudioDevice::End::whenDone);
    std::erase(Studio::instance().playing, this);
    dispatchEvent(complete);
}

} // namespace rt
