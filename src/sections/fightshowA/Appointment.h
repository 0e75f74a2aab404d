// One registration with the scheduler, which ends with its holder or when the next takes its place.
#pragma once

#include "utils/DelayCall.h"

namespace game {

class Appointment
{
public:
    explicit Appointment(const rt::Key& module) : module_(module) {}
    Appointment(const Appointment&) = delete;
    Appointment& operator=(const Appointment&) = delete;
    ~Appointment() { cancel(); }

    void eachFrame(const rt::Function& work) { take(DelayCall::addFrameEvtFun(module_, work)); }
    void afterFrames(int frames, const rt::Function& work)
    {
        take(DelayCall::addFrameEvtFun(module_, work, 1, frames));
    }
    void afterMs(int ms, const rt::Function& work) { take(DelayCall::addTimeEvtFun(module_, work, 1, ms)); }
    void cancel() { take(0); }
    explicit operator bool() const { return key_; } // made and not cancelled

private:
    void take(DelayCall::Key key) { DelayCall::dlt(std::exchange(key_, key)); }

    const rt::Key module_;
    DelayCall::Key key_ = 0;
};

} // namespace game
