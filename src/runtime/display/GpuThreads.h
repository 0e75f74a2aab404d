// The threads of a software GPU. It wakes them all for each picture, however little there is to draw. On cores of their
// own they then spend more time on waking and waiting for each other than on drawing.
#pragma once

#include <chrono>

namespace rt {

class GpuThreads
{
public:
    // Around the drawing of each frame. While nothing moves fast and all frames are light, the threads share the core
    // of whoever calls, from the second second on.
    void beginFrame(double frameRate);
    void endFrame();
    void spread(); // over all cores, before something heavy is drawn

private:
    static void moveTo(int core); // -1: to all that the program may use

    std::chrono::steady_clock::time_point begun_;
    double frameMs_ = 0, lightMs_ = 0;
    bool areTogether_ = false;
};

} // namespace rt
