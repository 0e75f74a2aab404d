// How a sound is to be played.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct Play
{
    static inline const rt::Key START{"play_start"}; // a pass begins; the device may repeat it without another word
    static inline const rt::Key OVER{"play_over"};   // once, when it has ended or was stopped
    using Listener = rt::Handler<void(const rt::Key& event, int value, const rt::Value& param)>;

    int loops = 1; // 0 and less: until it is stopped
    double volume = 1;
    double start = 0, end = 0; // in ms; an end of 0 is the sound's own
    Listener callBack{};
    bool keep = false; // the sound stays in memory after its last play
    rt::Value param{}; // for the listener
    int fadeIn = 0;
    int delay = 0;         // before the sound may be heard for the first time
    bool loopReset = true; // passes after the first one begin at 0
};

} // namespace game
