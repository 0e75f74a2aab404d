#include "world/effect/SoundEffect.h"

#include "runtime/value/Random.h"
#include "utils/sound/SoundManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr double fullVolumeDistance = 200; // nearer ones are louder still

double volumeIn(const rt::Value& record, double usual)
{
    if (record["volume"].isNothing()) return usual;
    const double most = rt::toNumber(record["volume"]), least = rt::finiteOr(record["minVolume"], most);
    return least == most ? most : least + (most - least) * rt::random();
}

double weightOf(const rt::Value& entry) { return (entry.isNumber() ? entry : entry["weight"]).number(); }

} // namespace

SoundEffect::SoundEffect(const rt::Value& config, const rt::Ref<DisplayObject>& target, double volumeScale)
    : config_(config)
{
    choose(target.get());
    if (name_.empty() || name_ == LIUKONG) return;
    begin();
    soften(target);
    volume_ *= volumeScale;
    if (target && config["overOnChangeAction"].truthy())
        target->addEventListener(WorldEvent::CHANGE_ACTION, rt::handler(this, &SoundEffect::onActionChange));
    sound_ = SoundManager::instance().PlaySound(
        name_, {.volume = volume_, .callBack = rt::handler(this, &SoundEffect::onSound)});
    if (!sound_) Release(); // there is no such sound, so its end never comes
}

void SoundEffect::Release()
{
    const auto self = end();
    if (!self) return;
    endLife();
    if (sound_) SoundManager::instance().StopSound(std::exchange(sound_, 0));
}

void SoundEffect::choose(DisplayObject* target)
{
    static std::uint64_t played = 0;
    const rt::OwnChance chance(++played); // what is heard changes nothing that happens
    const rt::Value names = config_["className"];
    if (names.isRecord()) return chooseByWeight(names);
    if (names.isArray() && names.size() > 0) {
        int index = target ? target->soundIndex : -1;
        if (config_["start"].truthy() || !names[index].truthy()) index = rt::randomIndex(names.size());
        if (target) target->soundIndex = index;
        name_ = names[index].text();
    } else {
        name_ = names.text();
    }
    volume_ = volumeIn(config_, 1);
}

void SoundEffect::chooseByWeight(const rt::Value& weights)
{
    double total = 0;
    for (const auto& entry : weights.items())
        total += weightOf(entry);
    double left = rt::random() * total;
    for (const auto& [name, entry] : weights.entries()) {
        if ((left -= weightOf(entry)) >= 0) continue;
        name_ = name.text();
        volume_ = entry.isNumber() ? entry.number() : volumeIn(entry["volume"].isNothing() ? config_ : entry, 1);
        return;
    }
}

void SoundEffect::soften(const rt::Ref<DisplayObject>& target)
{
    const auto master = SceneObject::master.lock();
    if (!target || !master || target == master || !master->horse() || target == master->horse()) return;
    const double away = rt::toInt(config_["awayMaster"]);
    if (!config_["noMasterVolume"].isNothing()) {
        volume_ = rt::toNumber(config_["noMasterVolume"]);
    } else if (away > fullVolumeDistance) {
        const double distance = rt::toInt((master->position() - target->position()).length());
        volume_ *= std::max(away - distance, 0.0) / (away - fullVolumeDistance);
    }
}

void SoundEffect::onSound(const rt::Key& event)
{
    if (event != Play::OVER) return;
    sound_ = 0;
    Release();
}

void SoundEffect::onActionChange(const rt::Event& event)
{
    if (endsWithAction(config_, event)) Release();
}

} // namespace game::world
