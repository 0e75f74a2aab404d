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

// The peer of a cost that is limited by itself, not by another way to do the same. It counts CPU time, as the measures
// do: the clock on the wall goes on while others have the processor.
inline void spend(std::chrono::microseconds time)
{
    const auto used = [] {
        timespec now{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
    };
    for (const auto end = used() + time; used() < end;) {
    }
}
