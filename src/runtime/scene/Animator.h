// Whatever moves by itself: once started it is stepped every frame, whether or not a view draws.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "runtime/value/Event.h"

namespace rt::scene {

class Mesh;

class Animator : public Object, public EventDispatcher
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    static const Key started; // "start": only when it stood still before

    virtual void start();
    virtual void stop();
    bool isRunning() const { return running_; }
    double playSpeed() const { return playSpeed_; }
    void setPlaySpeed(double speed);
    std::string name;

    virtual void clear(); // as new, for the pools
    virtual void dispose();
    virtual Ref<Animator> clone() const { return {}; } // for a second mesh; empty when it cannot be

protected:
    virtual void updateDeltaTime(double) {} // ms, already times the play speed
    friend class Mesh;
    virtual void attach(Mesh*) {} // the mesh that it moves; none when it was taken off

private:
    void step(double ms);

    double playSpeed_ = 1;
    bool running_ = false;
};

} // namespace rt::scene
