#include "content/make/Parallel.h"

#include <atomic>
#include <exception>
#include <mutex>
#include <thread>

namespace content {

void inParallel(std::size_t count, const std::function<void(std::size_t)>& job)
{
    std::atomic<std::size_t> next = 0;
    std::exception_ptr error;
    std::mutex lock;
    const auto work = [&] {
        for (auto i = next++; i < count; i = next++) {
            try {
                job(i);
            } catch (...) {
                const std::lock_guard hold(lock);
                if (!error) error = std::current_exception();
                next = count;
            }
        }
    };
    {
        std::vector<std::jthread> threads;
        for (auto left = std::min<std::size_t>(count, std::max(std::thread::hardware_concurrency(), 1U)); left > 1;
             --left)
            threads.emplace_back(work);
        work();
    }
    if (error) std::rethrow_exception(error);
}

} // namespace content
