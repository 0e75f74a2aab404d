// The frame rate that the busiest part of the program asks for.
#pragma once

#include "runtime/value/Counted.h"
#include "runtime/value/Key.h"

namespace game {

class FrameRate : public rt::Counted
{
public:
    static FrameRate& instance() { return rt::singleton<FrameRate>(); }

    static constexpr double DEFAULT_FRAME_RATE = 15;
    static constexpr double PLAY_FADE_MOVIE_FRAME_RATE = 30;
    static constexpr double PLAY_SCROLL_AREA_FRAME_RATE = 60;

    // The highest rate among those who are on holds. A rate of 0 changes nothing, not even the requester's state.
    void setFrameRate(const rt::Key& name, bool isOn, double frameRate = DEFAULT_FRAME_RATE);

    // For what moves by steps, and no faster where more frames are drawn. Asked in each frame, it says yes as often as
    // there are frames by default.
    static bool isStepDue(double& elapsed);

private:
    friend FrameRate& rt::singleton<FrameRate>();
    FrameRate() = default;

    std::unordered_map<rt::Key, double> requests_; // of those who are on
};

} // namespace game
