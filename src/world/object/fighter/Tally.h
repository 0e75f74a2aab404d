// What a fighter has done in this level.
#pragma once

#include "world/object/fighter/NamedField.h"

namespace game::world {

class SceneObject;

class Tally
{
public:
    explicit Tally(SceneObject& fighter) : fighter_(fighter) {}
    static NamedFields<Tally> named();
    void Release();

    static inline int clearComboHitTime = 0; // steps without a blow that end a combo

    int comboHit() const { return comboHit_; }
    void setComboHit(int count);
    double score() const { return score_; }
    void addScore(double points) { score_ += points; }
    int propScore() const { return rt::toInt(score_); }
    void setPropScore(int value);

    void noteBlow(double time) { attackTime_ = time; }
    void noteBlow(double time, const rt::Value& action) { attackTime_ = time, attackInfo_ = action; }
    int hitedTimes() const { return hitedTimes_; } // the blows that he has taken
    void noteHited() { ++hitedTimes_; }

    int wuShuangTimes() const { return wuShuangTimes_; }
    int yuanZhuTimes() const { return yuanZhuTimes_; }
    int skillTimes() const { return skillTimes_; }
    void AddWuShuangTimes(int num) { wuShuangTimes_ += num; }
    void AddYuanZhuTimes(int num) { yuanZhuTimes_ += num; }
    void AddSkillTimes(int num) { skillTimes_ += num; }

private:
    void clearComboHit();

    SceneObject& fighter_;
    double score_ = 0, attackTime_ = 0;
    rt::Value attackInfo_; // the record of the action that struck last
    int hitedTimes_ = 0, comboHit_ = 0, comboHitDelayID_ = 0;
    int wuShuangTimes_ = 0, yuanZhuTimes_ = 0, skillTimes_ = 0;
};

} // namespace game::world
