// A software GPU's threads share a core while little is drawn.
#include "runtime/display/GpuThreads.h"

#include <atomic>
#include <pthread.h>
#include <thread>

using namespace rt;
using namespace std::chrono_literals;

// Reads how many cores a sleeping worker may run on after series of begun and ended frames. The
// series share one GpuThreads, so each expectation builds on the state that the one before has
// left.
TEST(GpuThreads, ShareACoreOnlyWhileFramesAreRareAndLight)
{
    std::atomic<bool> isOver = false;
    std::thread worker([&] {
        while (!isOver)
            std::this_thread::sleep_for(1ms);
    });
    pthread_setname_np(worker.native_handle(), "llvmpipe-0");
    const auto coresOf = [](pthread_t thread) {
        cpu_set_t cores;
        pthread_getaffinity_np(thread, sizeof cores, &cores);
        return CPU_COUNT(&cores);
    };
    const int all = coresOf(pthread_self());

    GpuThreads threads;
    // The rate is merely told to beginFrame; the loop itself does not wait between frames.
    const auto draw = [&](int frames, double rate, std::chrono::milliseconds work = 0ms) {
        for (int i = 0; i < frames; ++i) {
            threads.beginFrame(rate);
            std::this_thread::sleep_for(work);
            threads.endFrame();
        }
        return coresOf(worker.native_handle());
    };
    EXPECT_EQ(draw(10, 15), all) << "not at once";
    // Ten calm frames are too few and twenty in a row suffice: what the first call began carries
    // on into the second.
    EXPECT_EQ(draw(10, 15), 1);
    EXPECT_EQ(draw(1, 15, 50ms), all) << "a heavy frame";
    EXPECT_EQ(draw(20, 15), 1);
    EXPECT_EQ(draw(1, 60), all) << "something moves";
    EXPECT_EQ(draw(100, 60), all);
    EXPECT_EQ(draw(20, 15), 1);
    threads.spread();
    EXPECT_EQ(coresOf(worker.native_handle()), all);
    EXPECT_EQ(coresOf(pthread_self()), all);
    isOver = true;
    // A std::thread destroyed while still joinable would end the program.
    worker.join();
}
