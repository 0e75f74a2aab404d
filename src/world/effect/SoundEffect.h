// One sound that a model makes. Its record says:
//
//     className             a name; or a list, in which each model keeps its place until a record has "start";
//                           or weights by name, each a number (which is its volume too) or {weight, volume, minVolume}
//     volume, minVolume     with both, chance picks between them
//     noMasterVolume        while the player rides: the volume of everybody else,
//     awayMaster            or the distance at which they fall silent
//     overOnChangeAction    it stops with the model's action; with 2 not when the same one is asked for again
#pragma once

#include "world/effect/IEffect.h"

namespace game::world {

class DisplayObject;

class SoundEffect final : public RunningEffect<SoundEffect>
{
public:
    static constexpr auto LIUKONG = "LiuKong"; // the name of silence

    SoundEffect(const rt::Value& config, const rt::Ref<DisplayObject>& target, double volumeScale = 1);
    void Release() override;
    static void StopAllSound() { Clear(); }

    const std::string& name() const { return name_; }
    double volume() const { return volume_; }

private:
    void choose(DisplayObject* target);
    void chooseByWeight(const rt::Value& weights);
    void soften(const rt::Ref<DisplayObject>& target);
    void onSound(const rt::Key& event);
    void onActionChange(const rt::Event& event);

    rt::Value config_;
    std::string name_;
    double volume_ = 1;
    std::uint32_t sound_ = 0;
};

} // namespace game::world
