// How scrolled content moves along its axis: it stays under the finger, coasts on at the speed of the last moves, and
// springs back from beyond its ends. Positions are 0 at the start and negative towards the end. It goes by the clock,
// so it feels the same at any frame rate.
#pragma once

#include "runtime/prelude.h"

namespace game {

class ScrollUtils
{
public:
    void init(int length, int viewLength, int limit, int start); // the limit: how far it can be pulled beyond an end

    void onDown(int finger);
    void onUp(int finger);
    int onEnterFrame(int finger); // the position now

    int nowPos() const { return int(std::lround(position_)); }
    void setNowPos(int position); // another one than its own also stops it

private:
    struct Sample
    {
        std::int64_t time;
        int finger;
    };

    void hold(int finger);
    void follow(int finger);
    double fingerSpeed() const;
    void coast(double ms);
    void spring(double ms);
    double nearestInside(double position) const { return std::clamp(position, minPos_, 0.0); }

    double position_ = 0, minPos_ = 0, limit_ = 100;
    double speed_ = 0;            // pixels a millisecond
    double grip_ = 0;             // from the finger to where the content would be without resistance
    std::vector<Sample> samples_; // the last places of the finger, while it is down
    std::int64_t lastStep_ = 0;
};

} // namespace game
