/*
 * Presents one mission by its id: texts and numbers are read from the configuration on each call,
 * while area, city and term results are looked up in the area mission stores. resetMission() must
 * set the id before the getters are used.
 */
#include "basic/usrdtsystem/mission/Mission.h"

#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

using rt::Key;

// Defined here, where General is a complete type; the header only declares it.
Mission::Mission() = default;
Mission::~Mission() = default;

void Mission::resetMission(const Key& missId)
{
    // A reset to the same id skips clear(), so the view keeps its hours of today and the general
    // it has found.
    if (missId != id_) clear();
    id_ = missId;
    init();
}

void Mission::disposeFun()
{
    id_ = {};
    today_ = {};
    // general() fills only an empty reference, so a leftover one would show the last mission's
    // general once the view is reused.
    general_ = {};
    PooledView::disposeFun();
}

rt::Value Mission::missionCfg() const { return conMissionBase->getMissCfg(id_); }

Key Mission::areaKey() const { return AreaMission::instance().getAreaKey(id_); }

std::string Mission::storyId() const { return actionType() == ConMissionBase::ACTION_TYPE_STORY ? actionData() : ""; }

bool Mission::isTermMatched(const Key& termKey) const
{
    return AreaMissU::instance().getMissTermKeyResult(areaKey(), id_, termKey);
}

rt::Ref<City> Mission::city() const
{
    return uCityBase->getCity(areaKey(), AreaMissG::instance().getMissCityKey(areaKey(), id_));
}

std::string Mission::genIconUrl() const { return conMissionBase->getMissionGenIconUrl(id_); }

const rt::Ref<General>& Mission::general()
{
    if (!general_) general_ = General::ofId(genIcon());
    return general_;
}

std::string Mission::text(const Key& field) const { return rules::textOrEmpty(missionCfg()[field]); }

int Mission::integer(const Key& field) const { return rt::toInt(missionCfg()[field]); }

} // namespace game
