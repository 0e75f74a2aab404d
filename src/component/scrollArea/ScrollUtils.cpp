#include "component/scrollArea/ScrollUtils.h"

#include "runtime/app/App.h"

#include <numbers>

namespace game {

namespace {

// Times are milliseconds, speeds pixels a millisecond.
constexpr std::int64_t memory = 100; // moves that are older throw nothing
constexpr double shortestThrow = 16; // input comes in bursts, which would make for any speed
constexpr double longestStep = 100;  // after a pause it goes on from where it stood
constexpr double fastest = 6;
constexpr double slowest = 0.035;   // about a pixel a frame
constexpr double slowingTime = 300; // in which coasting loses two thirds of its speed
constexpr double stiffness = 0.014; // of the spring, which is damped just enough not to swing

std::int64_t now() { return rt::App::instance().now(); }

} // namespace

void ScrollUtils::init(int length, int viewLength, int limit, int start)
{
    minPos_ = std::min(viewLength - length, 0);
    limit_ = limit;
    position_ = start;
    speed_ = 0;
    if (!samples_.empty()) hold(samples_.back().finger);
}

void ScrollUtils::setNowPos(int position)
{
    if (position == nowPos()) return; // the area writes each step back
    position_ = position;
    speed_ = 0;
}

// --- The finger

void ScrollUtils::onDown(int finger)
{
    speed_ = 0;
    hold(finger);
}

// Beyond an end the content has moved less than a finger would have: see follow.
void ScrollUtils::hold(int finger)
{
    const double inside = nearestInside(position_), beyond = std::clamp(position_ - inside, 1 - limit_, limit_ - 1);
    grip_ = inside + limit_ * beyond / (limit_ - std::abs(beyond)) - finger;
    samples_ = {{now(), finger}};
}

void ScrollUtils::follow(int finger)
{
    const double wanted = finger + grip_, inside = nearestInside(wanted), pulled = wanted - inside;
    position_ = inside + limit_ * pulled / (limit_ + std::abs(pulled));
    samples_.push_back({now(), finger});
    while (samples_.size() > 2 && now() - samples_.front().time > memory)
        samples_.erase(samples_.begin());
}

void ScrollUtils::onUp(int finger)
{
    if (samples_.empty()) return;
    follow(finger);
    speed_ = position_ == nearestInside(position_) ? fingerSpeed() : 0;
    samples_.clear();
    lastStep_ = now();
}

double ScrollUtils::fingerSpeed() const
{
    const Sample &first = samples_.front(), &last = samples_.back();
    const double ms = std::max(double(last.time - first.time), shortestThrow);
    return std::clamp((last.finger - first.finger) / ms, -fastest, fastest);
}

// --- Frames

int ScrollUtils::onEnterFrame(int finger)
{
    const double ms = std::min(double(now() - std::exchange(lastStep_, now())), longestStep);
    if (!samples_.empty())
        follow(finger);
    else if (position_ == nearestInside(position_))
        coast(ms);
    else
        spring(ms);
    return nowPos();
}

void ScrollUtils::coast(double ms)
{
    if (std::abs(speed_) < slowest) speed_ = 0;
    const double kept = std::exp(-ms / slowingTime), reached = position_ + speed_ * slowingTime * (1 - kept);
    speed_ *= kept;
    position_ = nearestInside(reached);
    if (position_ == reached) return;
    const double most = limit_ * stiffness * std::numbers::e; // which the spring stops just at the limit
    speed_ = std::clamp(speed_, -most, most);
    spring(ms / 2);
}

void ScrollUtils::spring(double ms)
{
    const double end = nearestInside(position_), beyond = position_ - end;
    const double push = speed_ + stiffness * beyond, kept = std::exp(-stiffness * ms);
    const double left = (beyond + push * ms) * kept;
    speed_ = (speed_ - stiffness * push * ms) * kept;
    position_ = end + left;
    if (std::abs(left) >= 1) return;
    position_ = end;
    speed_ = 0;
}

} // namespace game
