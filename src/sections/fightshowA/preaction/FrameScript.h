// Plays a script of keys on the fight's clock. Beside "totleFrame" every entry of the script is a track, of keys in the
// order of their frames:
//
//     {frame, type: 0, pos, look}               the camera; what is left out is as it was at the start
//     {frame, type: 1, team, pos, action}       a team stands so far along z from its places, and begins the action
#pragma once

#include "sections/fightshowA/Places.h"

namespace game {

class FrameScript : public rt::Counted
{
public:
    enum KeyType
    {
        TYPE_CAMERA,
        TYPE_ROLE
    };

    // Ignored while it runs. Frame 0 is played at once, so a script of one frame ends before this returns.
    void start(const rt::Value& script, const rt::Handler<void()>& ended);
    void stop(); // without the call
    bool isRun() const { return script_.truthy(); }

protected:
    virtual int begin() = 0; // gives the script's frames for each tick
    virtual void end() {}
    virtual void finish(const rt::Handler<void()>& ended) = 0; // stops, and calls
    virtual void moveTeam(const rt::Value& /*key*/, double /*offset*/, bool /*isReached*/) {}

private:
    void onFrame();
    void playTrack(const rt::Value& keys);
    field::Shot shotOf(const rt::Value& key) const;

    rt::Value script_;
    rt::Handler<void()> ended_;
    field::Shot atStart_;
    int frame_ = 0, frameScale_ = 1, totleFrame_ = 0;
};

} // namespace game
