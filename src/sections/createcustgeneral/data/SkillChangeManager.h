// Draws the skills of a king from the pools of the table "createGen", which has one for each sex and slot.
#pragma once

#include "runtime/common.h"

namespace game {

class SkillChangeManager
{
public:
    static SkillChangeManager& instance() { return rt::singleton<SkillChangeManager>(); }

    rt::Value createSkillList(int sex) const;
    rt::Value createSkillDtList(const rt::Value& lists) const; // those that are lit; his very first skill always is
};

} // namespace game
