// What a fighter is worth in a fight. His attributes follow from their bases, whose names end in "Org", from his props
// and his team. Buffs and the wushuang change them for as long as they last, so each change works them all out anew.
#pragma once

#include "world/object/PropData.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class Buffer;
class SceneObject;

class Attributes
{
public:
    explicit Attributes(SceneObject& fighter);
    static NamedFields<Attributes> named();
    void forgetTeam() { teamAttri_ = nullptr; }

    void InitFightAttri(const rt::Value& record, bool canprop = true); // once
    void setTeamAttri(const rt::Ref<PropAttriData>& attri);
    void inherit(const Attributes& shooter); // by what he sends out
    void setMaxSpeedOrg(double speed) { maxSpeedOrg_ = speed; }
    void UpdateAttri();
    void heal(); // once a second

    double attack() const { return attack_; }
    double defence() const { return defence_; }
    double crit() const { return crit_; }             // the chance of it,
    double critFactor() const { return critFactor_; } // and by how much such a blow is harder
    double sDmgRdc() const { return sDmgRdc_; }       // the share that is taken off that
    double sDmgAmp() const { return sDmgAmp_; }       // the share that is added to every blow at him
    double maxSpeedOrg() const { return maxSpeedOrg_; }

    // --- Gifts
    double shareFactor() const { return shareFactor_; } // of each blow at him that he does not feel
    double nDmgRdc() const { return nDmgRdc_; }         // and that is taken off it beforehand
    double suckBlood() const { return suckBlood_; }     // of his own blows that heals him
    double doubleAttack() const { return doubleAttack_; }
    double wushuangFactor() const { return wushuangFactor_; } // by which his blows fill the gauge faster
    double unDmg() const { return unDmg_; }                   // the chance that who strikes him is hurt himself,
    double unDmgFactor() const { return unDmgFactor_; }       // and by what share of his blow
    int mAttackWei() const;

private:
    void addUp();
    void applyBuffer(const Buffer& buffer);
    void applyWushuang();

    SceneObject& fighter_;
    rt::Ref<PropAttriData> teamAttri_;
    double attack_ = notGiven, defence_ = notGiven, crit_ = notGiven, critFactor_ = notGiven, sDmgRdc_ = 0,
           sDmgAmp_ = 0, upLife_ = 0, upLifeFactor_ = 0, skillBufferAdd_ = 0;
    double attackOrg_ = 1, defenceOrg_ = 1, critOrg_ = 0.05, critFactorOrg_ = 1.2, sDmgRdcOrg_ = 0, maxLifeOrg_ = 0,
           maxSpeedOrg_ = 13, upLifeOrg_ = 0, upLifeFactorOrg_ = 0, sDmgAmpOrg_ = 0, skillBufferAddOrg_ = 0;
    double life_factor_ = 1, maxLife_factor_ = 1, attack_factor_ = 1, defence_factor_ = 1, crit_factor_ = 1,
           critFactor_factor_ = 1, maxSpeed_factor_ = 1, sDmgRdc_factor_ = 1;
    double shareFactor_ = 0, suckBlood_ = 0, nDmgRdc_ = 0, doubleAttack_ = 0, wushuangFactor_ = 1, unDmg_ = 0,
           unDmgFactor_ = 0;
};

} // namespace game::world
