#include "basic/GameShell.h"
#include "basic/MainShell.h"
#include "basic/fight/Fight.h"
#include "basic/usrdtsystem/UCityList.h"
#include "sections/Screens.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/worldmap/CityMiniDetail.h"
#include "sections/worldmap/MoveTo.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/deitianxia/TopDeiTianXia.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/state/EffectState.h"

namespace game {

namespace {

rt::Key seat() { return UCityList::instance().getMainCityKey(WorldMap::currentArea(), UserData::uid()); }

bool isEffectPlaying() { return EffectState::state() != EffectState::NORMAL; }
void forceToCity(const rt::Key& cityKey) { WorldMap::instance().forceToCity(cityKey); }

void addMainBtns()
{
    MainBtn::add({.key = "pveArea", .action = [](ButtonBase&) { WorldMap::goArea(UserData::pveKey()); }});
    MainBtn::add({.key = "pvpArea", .action = [](ButtonBase&) { WorldMap::goArea(UserData::pvpKey()); }});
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
    SlgCamera* const camera = &SlgCamera::getInstance();

    GameShell::cheakFight = rt::handler(engine, &SLGMain::cheakFight);
    GameShell::isNormalFightExist = rt::handler(engine, &SLGMain::isNormalFightExist);
    GameShell::updateCitySpr = rt::handler(draw, &SLGDraw::updateCitySpr);
    GameShell::setCameraMainCity = rt::handler(draw, &SLGDraw::setCameraMainCity);
    GameShell::cityOnScreen = rt::handler(draw, &SLGDraw::getCitySprXY);
    GameShell::clearHorseRuns = rt::handler(&HorseRunManager::instance(), &HorseRunManager::clear);
    Fight::isMapEffectPlaying = rt::handler(&isEffectPlaying);

    MainShell::backCurrentArea = rt::handler(&WorldMap::backCurrentArea);
    MainShell::setTopDeiTianXiaVisible = rt::handler(&TopDeiTianXia::instance(), &TopDeiTianXia::setVisible);
    MainShell::isCityMiniDetailShowing = rt::handler(&CityMiniDetail::instance(), &CityMiniDetail::showing);
    MainShell::cameraMoveToCity = rt::handler(draw, &SLGDraw::cameraMoveToCity);
    MainShell::getCitySprXY = rt::handler(draw, &SLGDraw::getCitySprXY);
    MainShell::showChoseCityWithName = rt::handler(draw, &SLGDraw::showChoseCityWithName);
    MainShell::showOneCityName = rt::handler(draw, &SLGDraw::showOneCityName);
    MainShell::hideOneCityName = rt::handler(draw, &SLGDraw::hideOneCityName);
    MainShell::clearChoseCityPar = rt::handler(draw, [draw] { draw->showChoseCityPar({}); });
    MainShell::showHorseEffect = rt::handler(draw, &SLGDraw::showHorseEffect);
    MainShell::getCameraHorseV3d = rt::handler(draw, &SLGDraw::getCameraHorseV3d);
    MainShell::refreshScaleCamera = rt::handler(camera, &SlgCamera::refreshScaleCamera);
    MainShell::autoMoveCamera = rt::handler(camera, [camera] { camera->autoMove(); });

    addMainBtns();
}

} // namespace game
