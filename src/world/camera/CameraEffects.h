// What shakes, turns and moves the camera of a level for a while. Each ends with its camera at the latest, and one that
// could never end does not start.
#pragma once

#include "world/camera/Camera.h"
#include "world/effect/IEffect.h"

namespace game::world {

class ICameraEffect : public IEffect
{
public:
    virtual bool allowUpdate() const { return false; } // the camera goes on following meanwhile

protected:
    void attach(const rt::Ref<Camera>& camera);
    void detach();
    void listen();
    virtual void step() {}
    void placeAt(const rt::scene::Vec3& fromPivot) const;
    rt::scene::Vec3 fromPivot() const { return camera_->position() - camera_->pivot(); }

    rt::Ref<Camera> camera_; // while it runs
};

// In place of the one that is running. Meanwhile rotations stand, and it ends a move.
class CameraShake final : public RunningEffect<CameraShake, ICameraEffect>
{
public:
    enum Type
    {
        TYPE_X,
        TYPE_Y,
        TYPE_ALL,
        TYPE_AUTO // along the line of sight
    };

    // Without a reduction it is at random; else to and fro, each for so many steps, and ever less.
    CameraShake(const rt::Ref<Camera>& camera, int frame, int power, int type = TYPE_ALL, int reduction = 0);
    void Release() override;
    bool allowUpdate() const override { return true; }

    static bool IsShake() { return runningCount() > 0; }
    void OnEnterFrame(); // by its camera

private:
    double amount() const;

    int frame_, power_, type_, reduction_, count_ = 0;
};

// Swings it about what it looks at, holds, and swings back. One turns at a time: the next begins when it holds, and is
// back before it.
class CameraRotation final : public RunningEffect<CameraRotation, ICameraEffect>
{
public:
    CameraRotation(const rt::Ref<Camera>& camera, const rt::scene::Vec3& degrees, double speed, int keepTime);
    void Release() override;

    enum Status
    {
        QUEUED = -1,
        TURNING,
        HOLDING,
        WAITING,
        RETURNING,
        FINISHED
    };
    Status status() const { return status_; }

private:
    static CameraRotation* top();
    static void CheckStack();
    void step() override;
    bool turn();

    rt::scene::Vec3 goal_, now_;
    double speed_;
    int keepTime_;
    Status status_ = QUEUED;
};

// Takes it to a factor of its distance, holds, and brings it back, unless the hold is negative. While one runs no other
// starts.
class CameraMove final : public RunningEffect<CameraMove, ICameraEffect>
{
public:
    CameraMove(const rt::Ref<Camera>& camera, double length, double speed, int keepTime = -100, double respeed = -1);
    void Release() override;

private:
    void step() override;

    enum Status
    {
        GOING,
        HOLDING,
        RETURNING,
        FINISHED
    };
    Status status_ = GOING;
    double length_, speed_, reSpeed_, distance_ = 0, factor_ = 1;
    int keepTime_;
};

} // namespace game::world
