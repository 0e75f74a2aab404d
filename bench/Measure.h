// A measure stands beside a peer that does the same work another way: what counts is the ratio of the two.
//
//     static const Measure parse("json parse", "RapidJSON", 1.0, [] { ours(); }, [] { theirs(); });
//
// The goal is how much faster than the peer ours has to be: 3 means a third of its time, 0 means that only the figures
// are wanted.
#pragma once

#include "runtime/prelude.h"

#include <benchmark/benchmark.h>
#include <chrono>

struct Measure
{
    Measure(std::string name, std::string peer, double goal, std::function<void()> ours, std::function<void()> theirs)
    {
        all().push_back({std::move(name), std::move(peer), goal, std::move(ours), std::move(theirs)});
    }

    struct Row
    {
        std::string name, peer;
        double goal;
        std::function<void()> ours, theirs;
    };
    static std::vector<Row>& all()
    {
        static std::vector<Row> rows;
        return rows;
    }
};

// What happens once in a game, or takes too long to be repeated, is played through and has limits in place of a peer:
//
//     static const Trial start("start", [] { Trial::tell("to the login screen", msToLogin(), 400, "ms"); });
struct Trial
{
    Trial(std::string name, std::function<void()> play) { all().push_back({std::move(name), std::move(play)}); }
    static void tell(const std::string& what, double figure, double limit, const char* unit);

    static inline std::string portion; // the second word of the command line, for those that can be played in part

    struct Row
    {
        std::string name;
        std::function<void()> play;
    };
    static std::vector<Row>& all()
    {
        static std::vector<Row> rows;
        return rows;
    }
};

inline double millisecondsOn(clockid_t clock)
{
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

class Stopwatch
{
public:
    explicit Stopwatch(clockid_t clock = CLOCK_MONOTONIC) : clock_(clock) {}
    double ms() const { return millisecondsOn(clock_) - begun_; }

private:
    clockid_t clock_;
    double begun_ = millisecondsOn(clock_);
};

// The peer of a cost that is limited by itself, not by another way to do the same. It counts CPU time, as the measures
// do: the clock on the wall goes on while others have the processor.
inline void spend(std::chrono::microseconds time)
{
    for (const Stopwatch used(CLOCK_THREAD_CPUTIME_ID); used.ms() * 1000 < double(time.count());) {
    }
}
