// What the loop keeps: for App itself and for the Driver, which moves its clock.
#pragma once

#include "runtime/app/App.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

namespace rt {

struct App::State
{
    // --- The clock. Once the driver has set a time, it moves only by the driver's hand.
    std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
    std::optional<double> steppedTime;
    std::int64_t utcStart = 0; // of the stepped clock

    // --- Frames are counted from a moment, so that fractions of milliseconds do not add up to an error.
    double countedFrom = 0;
    std::int64_t framesSince = 0;
    std::int64_t frames = 0;
    int drawEvery = 1;
    Handler<void()> draw;

    // --- Timers, by time and then by age
    struct Timed
    {
        Work work;
        std::uint64_t turn; // in which it was set: it runs in a later one
    };
    std::map<std::pair<double, std::uint32_t>, Timed> timers;
    std::unordered_map<std::uint32_t, double> timeOf;
    std::uint32_t lastKey = 0;
    std::uint64_t turn = 0;

    // --- Results: the only part that other threads touch
    std::mutex lock;
    std::condition_variable posted;
    std::vector<std::function<void()>> results;
    bool waitsForInput = false; // and has to be woken there

    // Of the present turn: those that were there when it began. Whichever come during it depends on the machine.
    std::vector<std::function<void()>> collected;
    void collectResults()
    {
        const std::lock_guard held(lock);
        collected.swap(results);
    }

    // --- Life cycle
    std::vector<std::string> arguments;
    std::vector<Event*> underWay;
    std::vector<std::function<void()>> lastWork;
    int exitCode = 0;
    bool active = true, deactivating = false, unsaved = false, finished = false;
};

} // namespace rt
