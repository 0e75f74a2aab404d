#include "runtime/app/Worker.h"

#include "runtime/value/Error.h"

#include <SDL.h>

namespace rt {

namespace {
std::vector<Worker*>& awaited() // known to the main thread only
{
    static auto& workers = *new std::vector<Worker*>;
    return workers;
}
} // namespace

Worker::Worker(Jobs jobs, std::size_t threads) : mostThreads_(threads)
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
    for (std::thread& thread : std::exchange(threads_, {}))
        thread.join();
    ending_ = false;
}

void Worker::add(std::function<void()> job)
{
    {
        const std::lock_guard held(lock_);
        jobs_.push_back(std::move(job));
        if (threads_.size() < std::min(mostThreads_, busy_ + jobs_.size())) threads_.emplace_back([this] { run(); });
    }
    changed_.notify_all();
}

void Worker::finish()
{
    std::unique_lock held(lock_);
    changed_.wait(held, [this] { return jobs_.empty() && busy_ == 0; });
}

void Worker::run()
{
    std::unique_lock held(lock_);
    while (true) {
        changed_.wait(held, [this] { return ending_ || !jobs_.empty(); });
        if (jobs_.empty()) return SDL_TLSCleanup(); // SDL frees what it keeps for a thread only for its own
        auto job = std::move(jobs_.front());
        jobs_.pop_front();
        ++busy_;
        held.unlock();
        guarded("Worker", job);
        job = nullptr; // whatever it held ends here, not under the lock
        held.lock();
        --busy_;
        changed_.notify_all();
    }
}

} // namespace rt
