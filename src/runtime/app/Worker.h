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
    Worker() = default;
    ~Worker(); // finishes what is queued

    void add(std::function<void()> job); // the thread starts with the first one
    void finish();                       // waits until nothing is queued or running

private:
    void run();

    std::mutex lock_;
    std::condition_variable changed_;
    std::deque<std::function<void()>> jobs_;
    bool busy_ = false, ending_ = false;
    std::thread thread_;
};

} // namespace rt
