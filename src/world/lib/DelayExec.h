// Work for later scene frames. These come only while a level runs and is not paused, so nothing else may wait here.
//
//     id_ = DelayExec::DelayCall(6, rt::handler(this, &Fighter::endHit));
//     DelayExec::DeleteDelayAction(id_);
#pragma once

#include "runtime/scene/Node.h"

namespace game::world {

class DelayExec
{
public:
    static constexpr auto GROUP_NORMAL = "";

    static void Init(); // drops everything, and counts the ids from 1 again

    // Each gives an id. Fractions of a delay are cut; 0 and 1 both mean the next scene frame. A negative delay counts
    // as the positive one and outlives Release().
    static int DelayCall(double delay, const rt::Function& fun, rt::Arguments arguments = {});
    static int DelayPointerValue(double delay, const rt::Value& object, const rt::Key& name, const rt::Value& value);
    static int DelayRemoveChild(double delay, const rt::Ref<rt::scene::Node>& display);
    // From then on the condition is asked in every frame: 0 waits, 1 calls and ends, all else calls and goes on.
    static int DelayConditionCall(double delay, const rt::Handler<int()>& condition, const rt::Function& fun,
                                  rt::Arguments arguments = {});

    static bool DeleteDelayAction(int id); // 0 and less stand for no message, and answer true
    static void Release();

    // Only messages that were added under the present group count down.
    static void ChangeGroup(const std::string& groupID, bool clear = false);
};

} // namespace game::world
