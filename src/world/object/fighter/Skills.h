// What a fighter has learnt, and the gauges for which his great skills wait. All three rise by 1 in each step: that of
// the wushuang, in which he is stronger for a while, and those of the skills "K0" and "K_approach".
#pragma once

#include "world/object/Actions.h"
#include "world/object/fighter/NamedField.h"

namespace game::world {

class BaseSkill;
class SceneObject;

class Skills
{
public:
    explicit Skills(SceneObject& fighter);
    ~Skills();
    static NamedFields<Skills> named();

    // --- The skills that he has learnt. Each gauge begins full.
    struct Learnt
    {
        std::string id;
        int level;
        double steps; // until its gauge is full again
    };
    void learnWushuang(const Learnt& skill);
    void learnSkill(const Learnt& skill);
    void learnApproach(const Learnt& skill);
    const std::string& wushuangId() const { return skillLevelId_; }
    const std::string& skillId() const { return warLevelId_; }

    void AddBaseSkill(const rt::Ref<BaseSkill>& skill);
    void DelBaseSkill(const rt::Ref<BaseSkill>& skill);
    void DelAllBaseSkill();

    // --- The wushuang: on for wushuangTime after "K_special"
    int wushuang() const { return wushuang_; }
    void setWushuang(int state) { wushuang_ = state; }
    void beginWushuang() { isWushuangDue_ = true; } // with the end of this step
    void stopWushuangGauge(bool stops) { isWuShuangUpStop_ = stops; }
    void AddWuShuangValue(double num, bool force = false);
    double wushuangValue() const { return wushuangValue_; }
    double wushuangMax() const { return wushuangMax_; }
    double GetWuShuangScale() const { return wushuangMax_ == 0 ? 0 : wushuangValue_ / wushuangMax_; }
    struct Strength
    {
        double attack, defence, frameRate, speed;
    };
    Strength strength() const; // the factors that it brings

    // --- The skills
    double skillBufferNow() const { return skillBufferNow_; }
    double skillBufferMax() const { return skillBufferMax_; }
    void setSkillBufferNow(double value);
    double skillAppBufferNow() const { return skillAppBufferNow_; }
    void setSkillAppBufferNow(double value);
    void drawNoCrits() { skillCritStatic_ = 0; }
    bool isInSkill() const;

    // --- All of them
    void AddSkillBufferTime(int steps);
    void ResetSkillBuffer(double share = 1);
    void step();

private:
    void switchWushuang(bool on);

    SceneObject& fighter_;
    double wushuangValue_ = 0, wushuangMax_ = 450, skillBufferNow_ = 0, skillBufferMax_ = 450, skillAppBufferNow_ = 450,
           skillAppBufferMax_ = 450;
    int wushuangCritState_ = -1, skillCritState_ = -1, skillAppCritState_ = 0; // -1 until it is full, and then drawn
    int skillCritStatic_ = -1;                                                 // in place of what would be drawn

    int wushuang_ = 0, wushuangLeft_ = 0, wushuangTime_ = 300;
    bool isWushuangDue_ = false, isWuShuangUpStop_ = false;
    double wushuangFrameRateFactor_ = 1, wushuangValueAttackFactor_ = 1, wushuangValueDefenceFactor_ = 1,
           wushuangSpeedFactor_ = notGiven;

    // Level data call the wushuang's own level and id "skill...", those of "K0" "war...", and those of "K_approach"
    // "skillApp...".
    int skillLevel_ = 0, warLevel_ = 0, skillAppLevel_ = 0;
    std::string skillLevelId_, warLevelId_, skillAppLevelId_;
    std::vector<rt::Ref<BaseSkill>> baseSkills_;
};

} // namespace game::world
