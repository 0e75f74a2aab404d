// A thread that works through a queue, or several. Jobs hold plain data only; what they find goes back through
// App::post.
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
    explicit Worker(Jobs jobs = Jobs::brief, std::size_t threads = 1); // several end their jobs in any order
    ~Worker();                                                         // finishes what is queued

    void add(std::function<void()> job); // a thread starts when none is idle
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
    std::size_t mostThreads_, busy_ = 0;
    bool ending_ = false;
    std::vector<std::thread> threads_;
};

} // namespace rt
