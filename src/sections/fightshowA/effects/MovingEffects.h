// The commands that take fighters from one place to another, on their own feet.
#pragma once

#include "sections/fightshowA/effects/BaseEffect.h"

namespace game {

class RunningFighters : public BaseEffect
{
protected:
    // He arrives a frame early, so that he faces the right way when the next command comes.
    void send(const rt::Ref<Fighter>& who, const Fighter::Vec3& to, double facing, int frames);
    Outcome step() override;
    Outcome outcome() const { return runs_.empty() ? ENDED : GOES_ON; }

private:
    struct Run
    {
        rt::Ref<Fighter> who;
        Fighter::Vec3 from, to;
        double facing;
        int frames, done = 0;
    };
    static bool advance(Run& run); // true at its end

    std::vector<Run> runs_;
};

class EMoveTo final : public RunningFighters // in so many "frames"
{
public:
    enum MoveType
    {
        TO_TARGET,
        STAY,
        HOME
    };

private:
    Outcome begin() override;
};

class ESwapPos final : public RunningFighters // "role" and "target_role" of the team
{
    Outcome begin() override;
};

class ERefreshSceneRole final : public RunningFighters // the next wave of the team marches in
{
    Outcome begin() override;
};

class EOneMiss final : public BaseEffect // he leaps back, and returns
{
    Outcome begin() override;
    Outcome step() override;
    void mock() const;

    Fighter::Vec3 away_;
    int frame_ = 0;
};

} // namespace game
