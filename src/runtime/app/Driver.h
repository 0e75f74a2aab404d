// Runs the program without a player: frame by frame, on a clock of its own. Tests and scripts make one before anything
// else; from then on time moves only when the driver moves it.
//
//     rt::Driver driver;
//     driver.step(15);                                            // one second of the game
//     driver.stepUntil([&] { return socket->connected(); }, 100); // the network needs real time
#pragma once

#include "runtime/app/App.h"

namespace rt {

class Driver
{
public:
    Driver();

    // Each frame adds 1000 / frameRate ms; timers fire in between at their own time. Decodes and file writes under way
    // are waited for, so their results come in the same frame on every machine. False once the program has exited.
    bool step(int frames = 1);

    // Until the condition holds or the frames are used up: says whether it holds.
    bool stepUntil(const std::function<bool()>& condition, int frames);

    void setUtc(std::int64_t ms); // what the device's clock shows now; it goes on with the frames
};

} // namespace rt
