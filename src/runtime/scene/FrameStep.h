// Work that is done once a frame, after everybody has heard of the frame and before it is drawn.
#pragma once

#include "runtime/value/Subscribers.h"

namespace rt::scene {

class FrameStep final : public Counted
{
public:
    static FrameStep& instance();

    using Step = Handler<void(double ms)>; // since the last frame
    void add(const Step& step) { steps_.add(step); }
    void remove(const Step& step) { steps_.remove(step); }

private:
    friend FrameStep& singleton<FrameStep>();
    FrameStep();
    void onFrame();

    Subscribers<double> steps_{"3D"};
    double time_;
};

} // namespace rt::scene
