// The clock of a fight: one tick in each frame of the application, and none while it is stopped for a skill's picture.
#pragma once

#include "runtime/app/App.h"

namespace game::world {

class FightShowFrame final : public rt::Counted
{
public:
    static FightShowFrame& instance() { return rt::singleton<FightShowFrame>(); }

    // A function stands here once, however often it is added; one that is added in a tick begins with the next.
    using Tick = rt::Handler<void()>;
    void addFrameFun(const Tick& tick) { ofFights_.add(tick); }
    void addLastFun(const Tick& tick) { ofFights_.add(tick, -1); } // sees where the others have put things
    void addSceneFun(const Tick& tick) { ofScenes_.add(tick); }    // also ticks while no fight is shown
    void remFrameFun(const Tick& tick)
    {
        ofFights_.remove(tick);
        ofScenes_.remove(tick);
    }

    void start() { state_ = State::running; }
    void stop()
    {
        if (state_ == State::running) state_ = State::stopped;
    }
    void close() { state_ = State::noFight; } // in place of stop() when the fight is taken down

    int curFrame() const { return curFrame_; } // the ticks so far

private:
    friend FightShowFrame& rt::singleton<FightShowFrame>();
    FightShowFrame() { rt::App::instance().addEventListener(rt::App::frame, rt::handler(this, &FightShowFrame::tick)); }

    void tick()
    {
        if (state_ == State::running) ++curFrame_;
        ofFights_.callWhile([this] { return state_ == State::running; });
        ofScenes_.callWhile([this] { return state_ != State::stopped; });
    }

    enum class State
    {
        noFight,
        running,
        stopped
    };
    State state_ = State::noFight;
    int curFrame_ = 0;
    rt::Subscribers<> ofFights_{"FightShowFrame"}, ofScenes_{"FightShowFrame"};
};

} // namespace game::world
