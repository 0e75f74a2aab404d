#include "sections/worldmap/GoToMission.h"

#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/ui/CitySpr.h"

namespace game {

void goToMission(const rt::Key& missId, const rt::Key& cityKey, const rt::Key& requester)
{
    const SLGDraw& map = SLGDraw::getInstance();
    const bool isInCity = cityKey && cityKey.text() != ConMissionBase::instance().getGuideMissCityKey();
    if (isInCity && map.getCitySpr(cityKey)) return map.enterCitiMini(cityKey, missId);
    AtvRunning::runUsrMission(missId, requester);
}

} // namespace game
