#include "runtime/display/GpuThreads.h"

#include <filesystem>
#include <fstream>
#include <sched.h>

namespace rt {

namespace {
constexpr double restingRate = 15; // frames a second; whatever moves fast asks for more
constexpr double lightShare = 0.5; // of the time from one frame to the next
} // namespace

void GpuThreads::beginFrame(double frameRate)
{
    if (frameRate > restingRate) spread();
    frameMs_ = 1000 / frameRate;
    begun_ = std::chrono::steady_clock::now();
}

// They follow the caller each second, since others may have taken the core that they are on.
void GpuThreads::endFrame()
{
    const std::chrono::duration<double, std::milli> work = std::chrono::steady_clock::now() - begun_;
    if (frameMs_ < 1000 / restingRate || work.count() > frameMs_ * lightShare) return spread();
    if ((lightMs_ += frameMs_) < 1000) return;
    lightMs_ = 0;
    areTogether_ = true;
    moveTo(sched_getcpu());
}

void GpuThreads::spread()
{
    lightMs_ = 0;
    if (std::exchange(areTogether_, false)) moveTo(-1);
}

void GpuThreads::moveTo(int core)
{
    cpu_set_t cores;
    if (sched_getaffinity(0, sizeof cores, &cores) != 0) return; // those of this thread, which stays free
    if (core >= 0) {
        CPU_ZERO(&cores);
        CPU_SET(std::size_t(core), &cores);
    }
    std::error_code error;
    for (std::filesystem::directory_iterator thread("/proc/self/task", error), end; !error && thread != end;
         thread.increment(error))
    {
        std::string name; // as the driver has called it
        std::ifstream(thread->path() / "comm") >> name;
        if (name.starts_with("llvmpipe")) sched_setaffinity(std::stoi(thread->path().filename()), sizeof cores, &cores);
    }
}

} // namespace rt
