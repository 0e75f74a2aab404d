#include "basic/shells/MapShell.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/worldmap/MoveTo.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/effect/Runs.h"

namespace game {

namespace {

rt::Key seat() { return UCityList::instance().getMainCityKey(WorldMap::currentArea(), UserData::uid()); }

void forceToCity(const rt::Key& cityKey) { WorldMap::instance().forceToCity(cityKey); }

void addMainBtns()
{
    MainBtn::add({.key = "pveArea", .action = [](ButtonBase&) { WorldMap::goArea(UserData::pveKey()); }});
    MainBtn::add({.key = "pvpArea",
                  .action = [](ButtonBase&) { WorldMap::goArea(UserData::pvpKey()); },
                  .redPoint = [] { return UPvpArea::instance().hasUnreadLog(); }});
    MainBtn::add({.key = "diaobing", .action = [](ButtonBase&) { MoveTo::instance().changeArea(); }});
    MainBtn::add({.key = "zhucheng",
                  .action = [](ButtonBase&) { forceToCity(seat()); },
                  .shown = [] { return !seat().text().empty(); }});
}

} // namespace

void fillWorldMapSeams()
{
    SLGMain* const engine = &SLGMain::getInstance();
    SLGDraw* const draw = &SLGDraw::getInstance();

    MapShell::cheakFight = rt::handler(engine, &SLGMain::cheakFight);
    MapShell::isNormalFightExist = rt::handler(engine, &SLGMain::isNormalFightExist);
    MapShell::updateCitySpr = rt::handler(draw, &SLGDraw::updateCitySpr);
    MapShell::setCameraMainCity = rt::handler(draw, &SLGDraw::setCameraMainCity);
    MapShell::clearHorseRuns = rt::handler(&HorseRunManager::instance(), &HorseRunManager::clear);

    addMainBtns();
}

} // namespace game
