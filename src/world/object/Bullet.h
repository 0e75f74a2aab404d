// What a fighter sends out: an arrow, a wave, a flame. Its frames strike like anybody's, and its shooter has the
// credit.
#pragma once

#include "world/object/SceneObject.h"

#include <set>

namespace game::world {

class Bullet final : public SceneObject
{
public:
    Bullet();
    int Update() override;
    void Release(double resourceKeepTime) override;
    void setHitTimes(int times) override;
    bool CouldAttack(const SceneObject& enemy, bool igdefen = false) const override;
    void AddAttackObj(const SceneObject& struck) override;

    int zidanAngle = 0; // in which it sets out
    int survivalTime = 100000000;
    int hitRemove = 1;   // it goes after so many blows; 0: never
    int oneAttacked = 0; // it strikes each one once
    rt::Value removeEffect;
    int removeEffectTime = 0; // so long before the end of its life

    rt::Weak<SceneObject> attackSce, angleSce; // at whom it heads straight, or to whom it turns little by little
    int attackSceNext = 0;                     // it looks for the first of these
    int angleLock = 0;                         // steps for which it flies straight, and looks for the second
    int followed = 0;                          // it stays with its shooter,
    Vec3 targetOffset;                         // this far from him
    double rotationSpeed = 0;                  // its roll, in degrees

    int isStrongBullet = 0;
    std::string masterAction;

protected:
    void ParseResourcePlayOK() override;

private:
    void remove();
    void flyTowards(double angle);
    void steer();
    void turnToTarget();
    void roll();
    void age();
    void playRemoveEffect();
    void onEffectEnd();

    std::set<std::string> attackedObj_;
    int waitParticleRelease_ = 0;
};

} // namespace game::world
