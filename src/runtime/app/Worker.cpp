#include "runtime/app/Worker.h"

#include "runtime/value/Error.h"

#include <SDL.h>
#include <atomic>

namespace rt {

namespace {
std::vector<Worker*>& awaited() // known to the main thread only
{
    static auto& workers = *new std::vector<Worker*>;
    return workers;
}
} // namespace

Worker::Worker(Jobs jobs)
{
    if (jobs == Jobs::brief) awaited().push_back(this);
}

Worker::~Worker()
{
    std::erase(awaited(), this);
    end();
}

void Worker::finishAll()
{
    for (Worker* worker : awaited())
        worker->finish();
}

void Worker::endAll()
{
    for (Worker* worker : awaited())
        worker->end();
}

void Worker::end()
{
    {
        const std::lock_guard held(lock_);
        ending_ = true;
    }
    changed_.notify_all();
    if (thread_.joinable()) thread_.join();
    ending_ = false;
}

void Worker::add(std::function<void()> job)
{
    {
        const std::lock_guard held(lock_);
        jobs_.push_back(std::move(job));
        if (!thread_.joinable()) thread_ = std::thread([this] { run(); });
    }
    changed_.notify_all();
}

void Worker::finish()
{
    std::unique_lock held(lock_);
    changed_.wait(held, [this] { return jobs_.empty() && !busy_; });
}

void Worker::run()
{
    std::unique_lock held(lock_);
    while (true) {
        changed_.wait(held, [this] { return ending_ || !jobs_.empty(); });
        if (jobs_.empty()) return SDL_TLSCleanup(); // SDL frees what it keeps for a thread only for its own
        auto job = std::move(jobs_.front());
        jobs_.pop_front();
        busy_ = true;
        held.unlock();
        guarded("Worker", job);
        job = nullptr; // whatever it held ends here, not under the lock
        held.lock();
        busy_ = false;
        changed_.notify_all();
    }
}

void doAtOnce(std::size_t count, const std::function<void(std::size_t)>& job)
{
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t i = next++; i < count; i = next++)
            guarded("Worker", [&] { job(i); });
    };
    std::vector<std::jthread> others;
    for (std::size_t i = 1; i < std::min<std::size_t>(count, std::thread::hardware_concurrency()); ++i)
        others.emplace_back(work);
    work();
}

} // namespace rt
