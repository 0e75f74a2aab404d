// Lets a box spring open: its scale takes the values of a table, the first at once and then one in each frame.
#pragma once

#include "runtime/display/Node2D.h"
#include "utils/DelayCall.h"

namespace game {

class SpringOpen
{
public:
    enum Direction
    {
        bothWays,
        upright
    };

    SpringOpen() = default;
    SpringOpen(const SpringOpen&) = delete;
    ~SpringOpen() { stop(); }

    // From the beginning, also when it is under way. The table has to outlast it.
    void play(const rt::Key& module, const rt::Ref<rt::Node2D>& box, std::span<const double> scales,
              Direction direction = bothWays)
    {
        stop();
        auto step = [box = box.get(), scales, direction, next = std::size_t(0)]() mutable {
            if (direction == bothWays) box->setScaleX(scales[next]);
            box->setScaleY(scales[next++]);
        };
        step();
        if (scales.size() > 1)
            key_ = DelayCall::addFrameEvtFun(module, rt::handler(box.get(), step), int(scales.size()) - 1);
    }
    void stop() { DelayCall::dlt(std::exchange(key_, 0)); }

private:
    DelayCall::Key key_ = 0;
};

} // namespace game
