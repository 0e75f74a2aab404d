// Drives one number of a model or a node by its name. It steps with the fight's clock, and with the application's
// frames while no fight is shown. It sends "objectAttri" {id} at its end, before it is released, and goes with its
// target.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "world/effect/IEffect.h"
#include "world/effect/Swing.h"
#include "world/object/Actions.h"

namespace game::world {

struct AttriTween
{
    enum Mode
    {
        MODE_LINE,  // there and back
        MODE_TRI,   // a sine; the speed is its period in frames
        MODE_LINE_1 // there, and from the start again
    };
    double max = notGiven, speed = 0;
    bool repeat = false;
    rt::Value id{};
    int repeatNum = -1; // cycles; below 0: for ever
    int mode = MODE_LINE;
    double min = notGiven; // else the value that it starts with
};

class ObjectAttri final : public RunningEffect<ObjectAttri>
{
public:
    ObjectAttri(const rt::Ref<rt::Object>& target, const rt::Key& property, const AttriTween& tween);
    const rt::Value& id() const { return tween_.id; }
    void Release() override;

private:
    void tick();
    bool advance(); // whether it has reached a goal
    bool advanceSine();

    rt::Weak<rt::Object> target_;
    rt::Key property_;
    AttriTween tween_;
    Swing swing_;
    double low_ = 0, phase_ = 0;
    int cycles_ = 0;
};

} // namespace game::world
