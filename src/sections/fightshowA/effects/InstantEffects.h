// The commands that are done in the frame in which they are played. What they set going belongs to others.
#pragma once

#include "sections/fightshowA/effects/BaseEffect.h"

namespace game {

// By a name of the table of sounds, if it has that. Where it has NAME0, NAME1 and so on, one of these.
void playFightSound(const std::string& name);

// "name" is played once. The rest of the list moves by as much as that is longer than the server reckoned.
class EPlayAction final : public BaseEffect
{
    Outcome begin() override;
};

class EAttackEffect final : public BaseEffect // the attacker's side of a blow; it comes once for each target
{
    Outcome begin() override;
};

class EHitEffect final : public BaseEffect // the target's side: of the skill, else of its "element", else of healing
{
    Outcome begin() override;
};

class EOneDie final : public BaseEffect
{
    Outcome begin() override;
};

class EAddBuffer final : public BaseEffect // "bufferID", and what it does: "action"
{
    Outcome begin() override;
};

class EDelBuffer final : public BaseEffect
{
    Outcome begin() override;
};

class ESound final : public BaseEffect // of the blow of "skillId"
{
    Outcome begin() override;
};

class ESkillDot final : public BaseEffect
{
    Outcome begin() override;
};

class ELevelup final : public BaseEffect // this and the next are shown at the end of his turn
{
    Outcome begin() override;
};

class EAddExp final : public BaseEffect // "exp"; with "noLvUp" he is at his highest level
{
    Outcome begin() override;
};

class EShowController final : public BaseEffect
{
    Outcome begin() override;
};

class EGameOver final : public BaseEffect
{
    Outcome begin() override;
};

} // namespace game
