// The small effects that switch something on for so many steps of the scene, and off again.
#pragma once

#include "runtime/scene/Methods.h"
#include "world/effect/IEffect.h"

namespace game::world {

class DisplayObject;

// All that is seen in the level takes other colours, in place of those of an earlier one.
class SceneColor final : public RunningEffect<SceneColor>
{
public:
    SceneColor(int duration, const rt::scene::ColorTransform& colors);
    void Release() override;
};

// All of it is seen through a coloured glass, which has a name.
struct EffectFilter3D
{
    static rt::Ref<SceneColor> start(const rt::Value& filter3DID, int duration); // none for an unknown one
};

// One model does.
class RGBChange final : public RunningEffect<RGBChange>
{
public:
    RGBChange(const rt::Ref<DisplayObject>& target, int duration, const rt::scene::ColorTransform& colors);
    void Release() override;

private:
    rt::Weak<DisplayObject> target_;
    rt::Ref<rt::scene::Method> method_;
};

// One object stands still.
class PlayerPause final : public RunningEffect<PlayerPause>
{
public:
    PlayerPause(std::string id, int duration, int delay = 0);
    void Release() override;

private:
    void hold(bool isHeld);

    std::string id_;
    bool isHeld_ = false;
};

// The device buzzes, if it can: so many times, each so long after the beginning of the one before.
class VibrationEffect final : public RunningEffect<VibrationEffect>
{
public:
    VibrationEffect(double duration, int times, double interval);
    void Release() override;

private:
    void buzz();

    double duration_, interval_;
    int times_;
};

} // namespace game::world
