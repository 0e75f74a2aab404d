// The missions that a city shows.
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "basic/verifying/Verifying.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// One that does not move shows only where its table has put it. Servers under review show no events.
bool mayStandIn(const Value& config, const Key& cityKey)
{
    if (config["actionType"] == int(ConMissionBase::ACTION_TYPE_RUN_MODULE) && !Verifying::isAtvMissEnable())
        return false;
    return config["moveType"].truthy() || config["city"] == ConMissionBase::RANDOM_CITY_KEY ||
           config["city"] == cityKey.text();
}

} // namespace

std::vector<rt::Ref<Mission>> CityMissList::getMissList() const
{
    const AreaMission::Present missions(curCity->area());
    std::vector<rt::Ref<Mission>> shown;
    for (const Value listed : addObj()["storyMissArr"].items()) {
        const Key id = rules::keyOf(listed);
        const bool isHere =
            missions->cityKey(id) == curCity->cityKey() && mayStandIn(missions->config(id), curCity->cityKey());
        if (!isHere || !missions->isStarted(id) || missions->isComplete(id) ||
            !missions->can(rules::TermKind::SHOW, id))
            continue;
        shown.push_back(Mission::getObject(City::NAME));
        shown.back()->resetMission(id);
    }
    return shown;
}

} // namespace game
