// An enemy. A boss has armour, behind which no blow shakes him. When it breaks he reels and is easier to wound, until
// it has grown back. Each change sends "bossarmor", and each change of its state {upArmorState, realUpArmorState}.
#pragma once

#include "world/object/SceneObject.h"

namespace game::world {

class Monster final : public SceneObject
{
public:
    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

    int Update() override;
    bool CanReel() const override { return SceneObject::CanReel() && (!isBoss || (upArmorState && !realUpArmorState)); }
    void SetDie(const rt::Ref<SceneObject>& attacker = {}, int killScore = 0) override;

    static constexpr double unmeasured = -100; // until the first blow
    double armorVal() const { return armorVal_; }
    void setArmorVal(double armor);
    void SetUpArmorState(); // it begins to grow, and nothing wears it meanwhile
    double maxArmorVal = unmeasured;
    double armorLife = 0.25;        // its share of his life
    double defendReduction = 0.25;  // the share of his defence that goes with it
    double defendReductionTime = 6; // seconds in which it grows
    int upArmorState = 0;           // it is broken
    int realUpArmorState = 0;       // it grows, or did until noUpTime steps ago
    int noUpTime = 30, repeat = 0;

protected:
    void ParseResourcePlayOK() override;
    void Die() override;

private:
    void onHited(const rt::Event& event);
    void breakArmor();
    void mendArmor();
    void tellArmor();
    void freeSouls() const;

    double armorVal_ = unmeasured;
    int stepsUntilGrowth_ = 0;
    bool mayGrow_ = false;
};

} // namespace game::world
