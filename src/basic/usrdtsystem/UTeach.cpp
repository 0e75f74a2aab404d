/*
 * Finds the group of lessons that the player is in by holding the configured groups against the
 * state of his missions, and looks up the settings of a scene in a file read on demand.
 */
#include "basic/usrdtsystem/UTeach.h"

#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "utils/resource/Resources.h"

namespace game {

using rt::Value;

Value UTeach::getNowTeach() const
{
    const Value groups = conBasicPubBase->getBasicPubKeyVal("teachCfg"), first = groups["teach0"]["missList"][0];
    if (first.isNothing()) return nullptr;
    const rt::Key firstId = rt::toText(first);
    if (!uMissionBase->isMissStart(firstId) && !uMissionBase->isMissComplete(firstId)) return nullptr;
    // The first missing number ends the search, so the groups must be numbered without a gap. With
    // "teach0" complete and one mission of "teach1" still open, "teach1" is given.
    for (int i = 0;; ++i) {
        const Value group = groups[rt::textOf("teach", i)];
        if (group.isNothing()) return nullptr;
        for (const Value mission : group["missList"].items())
            if (!uMissionBase->isMissComplete(rt::toText(mission))) return group;
    }
}

Value UTeach::getSceneIdCfg(const rt::Key& sceneId)
{
    if (scenes_.isNothing()) scenes_ = Resources::readData(NAME, "fight/config/teachscene.cfg", DataType::stringObject);
    return scenes_[sceneId].orElse(scenes_["scene0"]).orElse(nullptr);
}

} // namespace game
