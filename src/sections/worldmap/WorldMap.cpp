#include "sections/worldmap/WorldMap.h"

#include "basic/fight/Fight.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "core/SecResPreparing.h"
#include "core/Sections.h"
#include "core/TopBars.h"
#include "sections/atvList/AtvStoryPlayer.h"
#include "sections/chapter/Chapter.h"
#include "sections/message/Turns.h"
#include "sections/resource/CheckUpdataResource.h"
#include "sections/rwdBox/RwdListBox.h"
#include "sections/showani/ShowAni.h"
#include "sections/worldmap/CityMiniDetail.h"
#include "sections/worldmap/GoFight.h"
#include "sections/worldmap/GoToMission.h"
#include "sections/worldmap/MoveTo.h"
#include "sections/worldmap/deitianxia/DeiTianXiaMove.h"
#include "sections/worldmap/deitianxia/TopDeiTianXia.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "sections/worldmap/slg/ui/SLG3DMouse.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/math/MathEx.h"
#include "utils/sound/ModuleSoundManager.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"
#include "world/lib/DelayExec.h"

namespace game {

using rt::Key;
using rt::Value;
using Guide = TouchGuideManager;

const Key WorldMap::NAME{"worldMap"};

namespace {

const rt::scene::Vec3 cameraOffsets[] = {SlgCamera::usualOffset, {0, 6000, -3258}}; // by area type

constexpr int mostCitiesForBanner = 50, mostCitiesForGuides = 4, citiesThatKeepTheirView = 7;
constexpr double nearOwnLandSquared = 6'000'000;

SLGMain& engine() { return SLGMain::getInstance(); }
SLGDraw& draw() { return SLGDraw::getInstance(); }
int ownCities() { return UCityList::instance().getUsrCityNum(); }
int typeOf(const Key& area) { return area == UserData::pveKey() ? SLGMain::CAMPAIGN : SLGMain::PVP; }
Value guideSetting(const Key& name) { return ConBasicPubBase::instance().getBasicGuideKeyVal(name); }

void warmUpParticles()
{
    world::BaseParticle::preloadParticle(
        {.names = {"qmlz15", "qmlz87", "qmlz2", "qmlz96", "qmlz5", "qmlz95", "qmlz7", "qmlz40", "qmlz254", "qmlz255"},
         .callBackID = rt::textOf("Particle", MathEx::getrandom(1e9))});
}

// In his own land. The shared world has cities of the same keys.
Key cityOfStep(const Value& step)
{
    if (WorldMap::currentArea() != UserData::pveKey()) return {};
    if (!(step["cityKey"] == "gid")) return keyOf(step["cityKey"]);
    const auto generals = UGenList::instance().getGenVecMatchTerm(
        WorldMap::NAME,
        GenSltTerm::getMultiTerm(GenSltTerm::getPveUsrKingdom(), GenSltTerm::getGenIdListTerm({keyOf(step["gid"])})));
    return generals.empty() ? Key() : generals.front()->cityKey();
}

// Nothing lies in front of the map there: no bar, no button.
bool isMapTappedAt(rt::Point place)
{
    rt::Ref<TouchObject> all = TouchObjects::areas().at(0);
    while (all->parent)
        all = rt::Ref(all->parent);
    Key front;
    all->search(place, place, [&](const TouchObject& area, bool isHit) {
        if (isHit && !area.isRoot && !front) front = area.key;
    });
    return front == SLG3DMouse::KEY;
}

} // namespace

WorldMap::WorldMap() : Section(NAME) { world::DelayExec::Init(); }

// --- Opening the map

const Key& WorldMap::currentArea() { return UserData::getCurAreaKey(); }

void WorldMap::goArea(const Key& area, const Value& doArr)
{
    if (area.text().empty()) return;
    const Value wanted = createParam(typeOf(area), area, doArr);
    const bool isCurrent = instance().isCurrent();
    if (isCurrent || !Sections::getSectionFromSecList(NAME)) {
        const bool isOpen = Sections::actSection(NAME, wanted, NAME);
        if (isOpen && isCurrent) instance().runActions(); // else initComplete has run them
        return;
    }
    // It lies beneath other screens. Opened above them, it would bury them for good.
    for (const auto& [key, value] : wanted.entries())
        instance().sectionSwitch().set(key, value);
    Sections::backToCustSection(NAME);
}

Value WorldMap::createParam(int areaType, const Key& area, const Value& doArr)
{
    return rt::record({{"areaType", areaType}, {"area", area}, {"doArr", doArr}});
}

void WorldMap::forceToCity(const Key& cityKey)
{
    if (!Sections::getSectionFromSecList(NAME)) {
        Sections::clearSectionList(true);
        backCurrentArea();
    } else if (!isOnTop()) {
        Sections::backToCustSection(NAME);
    }
    draw().resetAotuCityXY(cityKey, true);
}

bool WorldMap::isOnTop() const { return Sections::nearActSection().get() == this; }

bool WorldMap::isCurrent() const // also before everybody has been told
{
    const auto open = Sections::curSecVec();
    return !open.empty() && open.back().get() == this;
}

TopBarType::Word WorldMap::getTopBarValue() const { return TopBars::WEALTH | TopBarType::USR_ICON; }

// --- Entering an area

bool WorldMap::reset(const Value& actPar)
{
    if (!actPar.isRecord()) return false;
    askFor(keyOf(actPar["area"]));
    return true;
}

void WorldMap::askFor(const Key& area)
{
    wantedArea_ = area;
    if (engine().nowArea == area) return;

    const auto onChecked = rt::handler(this, [this, area](int code) {
        if (area != wantedArea_) return;
        if (code == CheckUpdataResource::SUCCESS) return enterMap(area);
        const Key& own = UserData::pveKey(); // or he would find no map at all after his next fight
        if (sectionSwitch().isRecord()) // what he wanted to do there goes with it, or it would ask for that map again
            for (const auto& [key, value] : createParam(typeOf(own), own, rt::array()).entries())
                sectionSwitch().set(key, value);
        askFor(own);
    });
    if (area != UserData::pvpKey() || !CheckUpdataResource::checkModuleResource("worldMap_pvp", onChecked))
        enterMap(area);
}

void WorldMap::enterMap(const Key& area)
{
    if (engine().nowArea) stop(true);
    wantedArea_ = area;
    after(2, &warmUpParticles);

    SlgCamera& camera = SlgCamera::getInstance();
    camera.mainCityVec = camera.nowCityVec = {};
    camera.mainCityPianPos = camera.nowCityPianPos = cameraOffsets[typeOf(area)];
    UserData::changeUserArea(area);
    engine().nowArea = area;
    engine().areaType = typeOf(area);
    engine().init(bottomView3D(), *bottomSprite(), *topSprite());
    resetGuideObj(Guide::recordParam); // a step may have waited while he was in the shared world

    listen(Guide::HIDE_TOUCH_GUIDE, rt::handler(this, &WorldMap::onGuideHidden));
    watchUserData(rt::handler(this, &WorldMap::doUsrChangeIfRelated));
    eachFrame(rt::handler(this, &WorldMap::runActions));
    eachSecond(rt::handler(this, [] { TopDeiTianXia::instance().followDay(); }));
    isDisposed_ = false;
    ModuleSoundManager::instance().playGround("map_music");
    after(3, [] { TopDeiTianXia::instance().setTopBarShow(*instance().topSprite()); });
    after(1, [] { Sections::tryDispatchEvt(true); });
}

void WorldMap::after(int frames, void (*work)())
{
    const auto key = DelayCall::addFrameEvtFun(NAME, rt::handler(work), 1, frames);
    atEnd([key] { DelayCall::dlt(key); });
}

// A panel at the right side leaves the left one free, so the map has to be open there, even if nothing else is.
void WorldMap::standBehindPanel()
{
    const auto top = Sections::nearActSection();
    if (!isDisposed_ || !top || !top->modRightSide()) return;
    if (Sections::getSectionFromSecList("SLGBattle")) return; // that screen shows a map of its own
    if (Sections::getSectionFromSecList(NAME) && sectionSwitch().isRecord()) {
        sectionSwitch().set("areaType", typeOf(currentArea()));
        sectionSwitch().set("area", currentArea());
    }
    askFor(currentArea());
}

// --- Leaving

bool WorldMap::dormant(const Key&)
{
    if (EffectState::state()) return false;
    SlgCamera::getInstance().stopAllButZoom(); // the zoom of a story goes on from one of its boxes to the next
    return true;
}

void WorldMap::stop(bool dispose)
{
    canCheck_ = true;
    GoFight::instance().releasePar();
    MoveTo::instance().disList();
    if (!dispose) {
        HorseRunManager::instance().clear();
        RoadLineManager::instance().clearAll();
        CityMiniDetail::instance().hide();
        return SlgCamera::getInstance().stopCameraFrame();
    }

    wantedArea_ = {};
    if (std::exchange(isDisposed_, true)) return;
    stopPlayCityMov();
    checkMissGuide_ = true;
    endSubscriptions();
    engine().dispose();
    Cookie::flush();
    View::setRenderState("bottom3D", true);
    DeiTianXiaMove::instance().hideMove();
    TopDeiTianXia::instance().unsetTopBarShow();
}

bool WorldMap::tryDoEscapeEvtFun()
{
    if (!EffectState::state() && !Guide::isForce) Sections::actSection("GameSetting", {}, NAME);
    return true;
}

// --- How much of the map other screens leave

void WorldMap::follow(const StagePlan& plan)
{
    standBehindPanel();
    const auto top = Sections::nearActSection();
    if (isDisposed_ || !top) return;
    if (SLGDraw::isHideAllParSection(top->name())) {
        draw().hideAllCityParticle();
        draw().hideAllCityMissTag();
    }
    if (isOnTop()) {
        draw().showAllCityParticle();
        draw().showAllCityMissTag();
        CityMiniDetail::instance().hideMissTag(); // the ring shows its mission
    } else {
        CityMiniDetail::instance().hide();
        DeiTianXiaMove::instance().hideMove();
    }

    const bool isSeen = plan.map != StagePlan::Map::off;
    View::setRenderState("bottom3D", isSeen);
    draw().layer()->setVisible(isSeen);
    const bool takesTaps = !plan.takesTaps || plan.takesTaps.get() == this;
    MapState::setMapState(NAME, !isSeen ? MapState::MDIFORM : takesTaps ? MapState::NORMAL : MapState::CANDRAW);
    TopDeiTianXia::instance().setCovered(plan.topBar.get() != this);
}

// --- What waits for the player

void WorldMap::initComplete()
{
    runActions();
    offerChapterPrize();
    checkGuideTime();
    refreshGuideMiss();
    TopDeiTianXia::instance().refreshVipBox();
}

// Each is taken from its list before it runs, since it may open a screen that closes at once, and the map starts anew.
// One that has to wait holds up those behind it.
void WorldMap::runActions()
{
    for (const Value& actions : {Fight::backMapDo(), sectionSwitch()["doArr"]})
        while (actions.size()) {
            if (!isCurrent() || !mayRun(actions[0])) return;
            runAction(actions.shift());
        }
}

bool WorldMap::mayRun(const Value& action) const
{
    if (action["type"] == "mission") return engine().nowArea == wantedArea_;
    if (action["type"] != "story_play") return true;
    return isOnTop() && !EffectState::state() && isTurnOf(Turn::STORY) && !Sections::isWaitingListExist() &&
           !SecResPreparing::isResting(AtvStoryPlayer::NAME);
}

void WorldMap::runAction(const Value& action)
{
    if (action["type"] == "city_get") {
        const Key area = keyOf(action["area"]);
        Sections::show(RwdListBox::NAME, NAME,
                       RwdListBox::createParamForLevelUp(RwdListBox::CITY_GET, textOrEmpty(action["str"])));
        startPlayCityMov(area, keyOf(action["cityKey"]));
        hasGetCityMov_ |= area == UserData::pveKey() && ownCities() >= rt::toInt(guideSetting("getMoveCityNum")) &&
                          ownCities() < mostCitiesForBanner;
    } else if (action["type"] == "tianxia_get") {
        Sections::show(ShowAni::NAME, NAME, ShowAni::createParam("tianxia_get"));
    } else if (action["type"] == "story_play") {
        Sections::show(AtvStoryPlayer::NAME, NAME,
                       AtvStoryPlayer::createParamWith(keyOf(action["storyId"]), action["words"]));
    } else if (action["type"] == "mission") {
        goToMission(keyOf(action["missId"]), keyOf(action["cityKey"]), NAME);
    }
}

void WorldMap::offerChapterPrize()
{
    if (Sections::getSectionFromSecList(Chapter::NAME) || Sections::isWaiting(Chapter::NAME)) return;
    if (Chapter::instance().isDue()) Sections::show(Chapter::NAME, NAME, Chapter::createParam());
}

void WorldMap::startPlayCityMov(const Key& area, const Key& cityKey)
{
    if (isDisposed_ || area != UserData::pveKey() || cityKey.text().empty()) return;
    if (!std::exchange(playCityMovCityKey_, cityKey)) checkTimes_ = 0;
    eachFrame(rt::handler(this, &WorldMap::checkPlayCityMov));
}

bool WorldMap::hasBanner() const { return hasGetCityMov_ || DeiTianXiaMove::instance().isShowing(); }

void WorldMap::checkPlayCityMov()
{
    if (++checkTimes_ < 3 || !isOnTop() || !isTurnOf(Turn::BANNER)) return;
    if (const auto sprite = draw().getCitySpr(playCityMovCityKey_); sprite && sprite->clickObj()) {
        MapMarker::play({"qmlz244", 5, 200}, sprite->clickObj()->pointer());
        SoundManager::instance().PlaySound("map_gong");
    }
    if (hasGetCityMov_) DeiTianXiaMove::instance().showMove();
    stopPlayCityMov();
}

void WorldMap::stopPlayCityMov()
{
    endEach(rt::handler(this, &WorldMap::checkPlayCityMov));
    hasGetCityMov_ = false;
    playCityMovCityKey_ = {};
}

// --- Guides

// A player with few cities who last looked at a far corner of the land is shown his own cities again.
void WorldMap::checkGuideTime()
{
    if (currentArea() != UserData::pveKey() || !std::exchange(canCheck_, false)) return;
    const Value lookAt = Cookie::getUsrPathVal("lookAt", UserData::pveKey());
    if (!lookAt.isRecord()) return;

    const auto cities = UCityList::instance().getCityVecMatchTerm(CitySltTerm::getPveUsrKingdom());
    const auto isInView = [&](const rt::Ref<City>& city) {
        const double east = city->ptX() - lookAt["x"].number(), north = city->ptY() - lookAt["z"].number();
        return east * east + north * north < nearOwnLandSquared;
    };
    if (cities.size() >= citiesThatKeepTheirView || (cities.size() > 1 && std::ranges::any_of(cities, isInView)))
        return;

    const auto seat = std::ranges::find(cities, Key(ConCityBase::instance().getUsrMainCityKey()), &City::cityKey);
    if (seat == cities.end()) return;
    if (engine().mainCity()) return draw().setCameraCity(engine().mainCity(), true);
    Cookie::setUsrPathVal(rt::record({{"x", (*seat)->ptX()}, {"y", 0}, {"z", (*seat)->ptY()}}), "lookAt",
                          UserData::pveKey());
}

void WorldMap::refreshGuideMiss()
{
    if (!checkMissGuide_) return;
    checkMissGuide_ = ownCities() <= mostCitiesForGuides;
    if (!checkMissGuide_ || currentArea() != UserData::pveKey() || Guide::isGuide) return;

    if (ownCities() == 2 && !Cookie::getUsrPathVal("chapter", "hasOpen").truthy()) return Guide::show("clickZhangjie");

    const Value missions = guideSetting(NAME)["missList"];
    if (CityMiniDetail::instance().showing() || !missions.isArray()) return;
    checkMissGuide_ = false;
    for (const Value id : missions.items()) {
        if (UMission::instance().isMissComplete(keyOf(id))) continue;
        checkMissGuide_ = true;
        if (UMission::instance().isMissStart(keyOf(id))) return guideMission(keyOf(id));
    }
}

// The mission's first step is a tap on the player's seat. While tax is due there, a tap collects it and nothing else,
// so the guide has him collect the tax first.
void WorldMap::guideMission(const Key& missId) const
{
    UCityList& cities = UCityList::instance();
    const auto seat = cities.getCity(currentArea(), cities.getMainCityKey(currentArea(), UserData::uid()));
    if (!seat || !seat->cityTax().canCollectTaxes() || ownCities() <= 1) return Guide::show(missId);

    const Value steps = rt::array();
    for (const Key& id : {Key("getTax"), missId})
        for (const Value step : Guide::getGuideArr(id).items())
            steps.push(step);
    Guide::startGuideArr(steps);
}

void WorldMap::onGuideHidden()
{
    if (isOnTop()) refreshGuideMiss();
}

Value WorldMap::getGuidePar(const Key& key, const Key& module, int x, int y)
{
    const Key city = key == SLG3DMouse::KEY && module == SLG3DMouse::KEY ? draw().getTouchCityId(x, y) : Key();
    return city ? rt::record({{"cityKey", city}}) : nullptr;
}

std::optional<rt::Rect> WorldMap::getGuideRect(const Value& step)
{
    constexpr rt::Rect outOfSight{-9, -9, 2, 2};
    if (!step["cityKey"].truthy()) return {};
    const auto seen = draw().getCitySprXY(cityOfStep(step));
    // What passes beneath buttons while the map moves keeps its hand, or that would come and go.
    const bool passes = Guide::pointsAt && SlgCamera::getInstance().isMoving();
    return seen && (passes || isMapTappedAt(*seen)) ? rt::Rect{seen->x, seen->y, 2, 2} : outOfSight;
}

bool WorldMap::isGuideTouch(int x, int y, const Value& step)
{
    if (!step["cityKey"].truthy()) return true;
    const auto sprite = draw().getCitySpr(cityOfStep(step));
    if (!sprite) return false;
    return sprite->cityId() == draw().getTouchCityId(x, y) ||
           (sprite->clickObj() && SLG3DMouse::ClickOneSce(*sprite->clickObj(), x, y));
}

void WorldMap::resetGuideObj(const Value& step)
{
    const Key key = cityOfStep(step);
    const auto sprite = draw().getCitySpr(key);
    const auto collects = [&] { // or a tap opens the city
        return sprite->cityObj()->cityTax().canCollectTaxes() && !UCofferBarn::instance().areBothFull();
    };
    if (sprite && step["tax"].truthy() && !collects()) return Guide::nextStep();
    draw().resetAotuCityXY(key);
}

// --- Missions

void WorldMap::doUsrChangeIfRelated(const DataChange& change)
{
    const bool isOfThisArea = engine().showsCampaign() ? changesMainBlock(change) : change.rootKey == "missionsDtIndex";
    const Value lastCities = AreaMission::instance().lastCityKeyObj;
    if (!isOfThisArea || !lastCities.isRecord()) return;

    for (const auto& [id, record] : change.value["mission"].entries()) {
        const Key cityKey = keyOf(record["cityKey"]), last = keyOf(lastCities[id]);
        if (record["running"] == 0 || cityKey.text().empty()) {
            draw().missChange(last); // the mission is over, so the city may lose its marker
            continue;
        }
        if (last && last != cityKey) dispatchMissMove(id, last, cityKey);
        lastCities.set(id, cityKey);
        dispatchCityKeyMissChange(cityKey);
    }
}

void WorldMap::dispatchMissMove(const Key& missId, const Key& from, const Key& to) const
{
    if (sectionSwitch().isRecord() && engine().nowArea) MissionRunManager::instance().showMissMove(missId, from, to);
}

void WorldMap::dispatchCityKeyMissChange(const Key& cityKey)
{
    draw().missChange(cityKey);
    refreshGuideMiss();
}

} // namespace game
