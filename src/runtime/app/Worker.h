// One thread that works through a queue. Jobs hold plain data only; what they find goes back through App::post.
#pragma once

#include "runtime/prelude.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace rt {

class Worker
{
public:
    // Stepped frames wait for short jobs, decodes and file writes, so that their results come in the same frame on
    // every machine. Nobody waits for jobs that hang on the outside world: whoever starts those also ends them, in
    // App::atEnd.
    enum class Jobs
    {
        brief,
        endless
    };
    explicit Worker(Jobs jobs = Jobs::brief);
    ~Worker(); // finishes what is queued

    void add(std::function<void()> job); // the thread starts with the first one
    void finish();                       // waits until nothing is queued or running

    // For all workers with brief jobs:
    static void finishAll();
    static void endAll(); // also ends their threads; another job would start one again

private:
    void run();
    void end();

    std::mutex lock_;
    std::condition_variable changed_;
    std::deque<std::function<void()>> jobs_;
    bool busy_ = false, ending_ = false;
    std::thread thread_;
};

// Does a job for each number below the count, on all processors, and comes back when the last is done. Jobs hold plain
// data only.
void doAtOnce(std::size_t count, const std::function<void(std::size_t)>& job);

} // namespace rt
