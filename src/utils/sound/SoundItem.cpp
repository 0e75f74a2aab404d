#include "utils/sound/SoundItem.h"

#include "utils/DelayCall.h"
#include "utils/resource/Resources.h"

namespace game {

SoundItem::SoundItem(const rt::Value& resource, int delay)
    : res(resource),
      delay(delay),
      sound_(resource.as<rt::Sound>()),
      isDelayed_(delay > 0)
{
    if (isDelayed_)
        DelayCall::addTimeEvtFun("SoundItem", rt::function(this, &SoundItem::onDelayOver), 1, delay, 0, {}, false);
    const bool isName = res.isText() && res.text().find_first_of("/.:") == std::string_view::npos;
    if (isName) sound_ = rt::Sound::builtIn(res.text());
}

void SoundItem::prepare(const Prepared& done)
{
    if (sound()) return done();
    waiting_.add(done);
    if (!sound_ && !isLoading_) load(std::string(res.text()));
}

void SoundItem::load(const std::string& path)
{
    constexpr std::string_view everywhere = "res/public/"; // some tables write it, but every resource lies below it
    const auto key = path.starts_with(everywhere) ? path.substr(everywhere.size()) : path;
    const auto bytes = Resources::readData("SoundItem", key, DataType::binary).as<rt::ByteBuffer>();
    isLoading_ = true;
    rt::Sound::load(bytes ? bytes->view() : rt::ByteView(), rt::handler(this, &SoundItem::onLoaded));
}

void SoundItem::onLoaded(const rt::Ref<rt::Sound>& sound)
{
    isLoading_ = false;
    if (sound->length() > 0) sound_ = sound;
    if (!sound_ || !isDelayed_) answer();
}

void SoundItem::onDelayOver()
{
    isDelayed_ = false;
    if (!isLoading_) answer();
}

void SoundItem::answer()
{
    const auto waiting = std::exchange(waiting_, rt::Subscribers<>("SoundItem"));
    waiting.call();
}

} // namespace game
