#include "sections/worldmap/GoToMission.h"

#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/ui/CitySpr.h"

namespace game {

void goToMission(const rt::Key& missId, const rt::Key& cityKey, const rt::Key& requester)
{
    const bool isInCity = cityKey && cityKey.text() != ConMissionBase::instance().getGuideMissCityKey();
    const rt::Key area = AreaMission::instance().getAreaKey(missId), shown = SLGMain::getInstance().nowArea;
    if (isInCity && shown && shown != area) { // which has cities of the same keys
        WorldMap::goArea(area,
                         rt::array({rt::record({{"type", "mission"}, {"missId", missId}, {"cityKey", cityKey}})}));
        return;
    }
    const SLGDraw& map = SLGDraw::getInstance();
    if (isInCity && map.getCitySpr(cityKey)) return map.enterCitiMini(cityKey, missId);
    AtvRunning::runUsrMission(missId, requester);
}

} // namespace game
