#include "world/object/fighter/Skills.h"

#include "runtime/value/Random.h"
#include "world/core/Buffer.h"
#include "world/input/InputBase.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr double critStateChance = 0.3;

int drawCritState() { return rt::random() < critStateChance; }

} // namespace

Skills::Skills(SceneObject& fighter) : fighter_(fighter) {}

Skills::~Skills() = default;

NamedFields<Skills> Skills::named()
{
    static constexpr NamedField<Skills> fields[] = {
        {"wushuangValue", &Skills::wushuangValue_},
        {"wushuangMax", &Skills::wushuangMax_},
        {"skillBufferMax", &Skills::skillBufferMax_},
        {"skillAppBufferMax", &Skills::skillAppBufferMax_},
        {"wushuangCritState", &Skills::wushuangCritState_},
        {"skillCritState", &Skills::skillCritState_},
        {"skillCritStatic", &Skills::skillCritStatic_},
        {"skillAppCritState", &Skills::skillAppCritState_},
        {"isWuShuangUpStop", &Skills::isWuShuangUpStop_},
        {"wushuangTime", &Skills::wushuangTime_},
        {"wushuangFrameRateFactor", &Skills::wushuangFrameRateFactor_},
        {"wushuangValueAttackFactor", &Skills::wushuangValueAttackFactor_},
        {"wushuangValueDefenceFactor", &Skills::wushuangValueDefenceFactor_},
        {"wushuangSpeedFactor", &Skills::wushuangSpeedFactor_},
        {"skillLevel", &Skills::skillLevel_},
        {"warLevel", &Skills::warLevel_},
        {"skillAppLevel", &Skills::skillAppLevel_},
        {"skillLevelId", &Skills::skillLevelId_},
        {"warLevelId", &Skills::warLevelId_},
        {"skillAppLevelId", &Skills::skillAppLevelId_}};
    return fields;
}

// --- What he has learnt

void Skills::learnWushuang(const Learnt& skill)
{
    wushuangValue_ = wushuangMax_ = skill.steps;
    skillLevel_ = skill.level;
    skillLevelId_ = skill.id;
}

void Skills::learnSkill(const Learnt& skill)
{
    setSkillBufferNow(skillBufferMax_ = skill.steps);
    warLevel_ = skill.level;
    warLevelId_ = skill.id;
}

void Skills::learnApproach(const Learnt& skill)
{
    setSkillAppBufferNow(skillAppBufferMax_ = skill.steps);
    skillAppLevel_ = skill.level;
    skillAppLevelId_ = skill.id;
}

void Skills::AddBaseSkill(const rt::Ref<BaseSkill>& learnt)
{
    if (!std::ranges::count(baseSkills_, learnt)) baseSkills_.push_back(learnt);
}

void Skills::DelBaseSkill(const rt::Ref<BaseSkill>& learnt)
{
    if (baseSkills_.empty()) return;
    const auto leaving = learnt;
    std::erase(baseSkills_, leaving);
    leaving->Release();
}

void Skills::DelAllBaseSkill()
{
    for (const auto& learnt : std::exchange(baseSkills_, {}))
        learnt->Release();
}

// --- The wushuang

void Skills::switchWushuang(bool on)
{
    wushuangLeft_ = on ? std::max(wushuangTime_, 1) : 0;
    wushuang_ = on;
    fighter_.attributes.UpdateAttri();
}

void Skills::AddWuShuangValue(double num, bool force)
{
    if (!force && (isWuShuangUpStop_ || wushuang_)) return;
    wushuangValue_ = std::min(wushuangValue_ + num, wushuangMax_);
    if (wushuangValue_ == wushuangMax_) {
        if (wushuangCritState_ == -1) wushuangCritState_ = drawCritState();
    } else if (wushuangValue_ == 0) {
        wushuangCritState_ = -1;
    }
}

Skills::Strength Skills::strength() const
{
    if (!wushuang_) return {1, 1, 1, 1};
    return {wushuangValueAttackFactor_, wushuangValueDefenceFactor_, wushuangFrameRateFactor_,
            rt::finiteOr(wushuangSpeedFactor_, 1)};
}

// --- The skills

void Skills::setSkillBufferNow(double value)
{
    static const rt::Key changed(WorldEvent::SKILLBUFFER);
    skillBufferNow_ = value;
    if (skillCritState_ == -1 && value >= skillBufferMax_)
        skillCritState_ = skillCritStatic_ == -1 ? drawCritState() : skillCritStatic_;
    else if (value == 0)
        skillCritState_ = -1;
    fighter_.dispatchEvent(changed, value);
}

void Skills::setSkillAppBufferNow(double value)
{
    skillAppBufferNow_ = value;
    if (skillAppCritState_ == -1 && value >= skillAppBufferMax_)
        skillAppCritState_ = drawCritState();
    else if (value == 0)
        skillAppCritState_ = -1;
}

bool Skills::isInSkill() const { return fighter_.isAlive() && (skillBufferNow_ == 0 || isWuShuangUpStop_); }

// --- All of them

void Skills::step()
{
    // The wushuang begins here and not with its action: first the input has to empty the gauge, which cannot be emptied
    // during the wushuang.
    if (std::exchange(isWushuangDue_, false))
        switchWushuang(true);
    else if (wushuangLeft_ > 0 && --wushuangLeft_ == 0)
        switchWushuang(false);

    if (!fighter_.isAlive()) return;
    AddWuShuangValue(1);
    if (skillBufferNow_ < skillBufferMax_) setSkillBufferNow(std::min(skillBufferNow_ + 1, skillBufferMax_));
    if (skillAppBufferNow_ < skillAppBufferMax_)
        setSkillAppBufferNow(std::min(skillAppBufferNow_ + 1, skillAppBufferMax_));
}

void Skills::AddSkillBufferTime(int steps)
{
    for (auto* most : {&wushuangMax_, &skillBufferMax_, &skillAppBufferMax_})
        *most += steps;
    if (const auto& input = fighter_.input()) input->RefreshButtonBuff();
}

void Skills::ResetSkillBuffer(double share)
{
    skillBufferNow_ = skillBufferMax_ * share;
    wushuangValue_ = wushuangMax_ * share;
    setSkillAppBufferNow(skillAppBufferMax_ * share);
}

} // namespace game::world
