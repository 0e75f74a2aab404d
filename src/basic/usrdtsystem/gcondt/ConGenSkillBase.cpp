/*
 * Lists the ids of the skill table, passing over entries that are no records.
 */
#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"

namespace game {

std::vector<rt::Key> ConGenSkillBase::getTotalSkillIdList() const
{
    std::vector<rt::Key> ids;
    for (const auto& [id, skill] : skills().entries())
        if (skill.isRecord()) ids.push_back(id);
    return ids;
}

} // namespace game
