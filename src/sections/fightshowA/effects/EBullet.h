// An arrow, or the paper sign of a strategist, on its way to the target. It arrives after so many "frames".
#pragma once

#include "sections/fightshowA/effects/BaseEffect.h"

namespace game {

class EBullet final : public BaseEffect
{
public:
    static void initJian(); // reads their pictures, so that the first shot does not stall
    void dispose() override;

private:
    Outcome begin() override;
    Outcome step() override;
    Fighter::Vec3 placeAt(double share) const;
    void fly();

    rt::Ref<rt::scene::Container> heading_, pitch_;
    Fighter::Vec3 from_, to_;
    double arc_ = 0;
    int frames_ = 1, frame_ = 0;
};

} // namespace game
