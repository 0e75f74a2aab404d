#include "sections/worldmap/slg/SLGMain.h"

#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "basic/net/command/FightCmd.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "core/Sections.h"
#include "sections/fightshowA/FightShowA.h"
#include "sections/message/FlyBox.h"
#include "sections/worldmap/CityMiniDetail.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/state/CityDetailState.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "sections/worldmap/slg/ui/SLG3DMouse.h"
#include "sections/worldmap/upper/ChoseCity.h"
#include "utils/Cookie.h"
#include "utils/FrameRate.h"
#include "utils/user/RootKey.h"
#include "utils/view/View.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr double longestFrameMs = 200; // a stall is no reason to leap

SLGDraw& draw() { return SLGDraw::getInstance(); }
SlgCamera& camera() { return SlgCamera::getInstance(); }

Value fightsOf(const Key& area) { return UserData::allData()[area][RootKey::FIGHTDATAALL]; }

bool isOwnAndRunning(const Value& fight)
{
    return fight["startTeam"][rt::toInt(fight["attacker"])]["id"] == UserData::uid() &&
           !rules::FightRecord(fight).isOver();
}

} // namespace

Key SLGMain::mainCity() const
{
    return nowArea ? UCityList::instance().getMainCityKey(nowArea, UserData::uid()) : Key();
}

// --- Coming and going

void SLGMain::init(const rt::Ref<rt::scene::View>& view, rt::Sprite& bottom, rt::Sprite& top)
{
    view_ = view;
    placeCamera();
    draw().init(*view, bottom);
    CityMiniDetail::instance().init(top);

    SLG3DMouse& mouse = SLG3DMouse::getInstance();
    mouse.init(view, bottom);
    mouse.start();
    mouse.addCallBack(rt::handler(this, &SLGMain::onTouch));
    CityDetailState::instance().init();
    CityDetailState::instance().start();

    draw().update(0); // a box that opens at once freezes the map before its first frame
    lastFrameMs_ = rt::App::instance().now();
    eachFrame(rt::handler(this, &SLGMain::onFrame));
    watchUserData(rt::handler(this, &SLGMain::onData));
    startedFights_.clear();
    askedFights_.clear();
    refreshSoon(rt::handler(this, &SLGMain::cheakAllFights)); // no screen can open while the map does
}

void SLGMain::dispose()
{
    if (!view_) return;
    saveLookAt();
    endSubscriptions();
    HorseRunManager::instance().clear();
    MissionRunManager::instance().clear();
    RoadLineManager::instance().clearAll();
    CityMiniDetail::instance().hide();
    SLG3DMouse::getInstance().dispose();
    CityDetailState::instance().clear();
    EffectState::clear();
    MapState::clear();
    draw().dispose();
    camera().dispose();
    FrameRate::instance().setFrameRate(NAME, wasMoving_ = false);
    view_ = nullptr;
    nowArea = {};
}

// The camera looks where the player last looked in this area; else at his seat, or at the middle of the land.
void SLGMain::placeCamera()
{
    rt::Extent cities;
    for (const auto& city : UCityList::instance().getCityVecMatchTerm(CitySltTerm::getTermAreaKingdom(nowArea)))
        if (city->cityCfg()["pathTo"].size()) cities.add({}, {double(city->ptX()), double(city->ptY()), 1, 1});
    const rt::Rect range = cities.rect();

    const Value last = Cookie::getUsrPathVal("lookAt", nowArea);
    const auto seat = UCityList::instance().getCity(nowArea, mainCity());
    if (seat) camera().mainCityVec.set(seat->ptX(), 0, seat->ptY());
    if (last.isRecord())
        camera().nowCityVec.set(rt::finiteOr(last["x"], 0), 0, rt::finiteOr(last["z"], 0));
    else if (seat)
        camera().nowCityVec = camera().mainCityVec;
    else
        camera().nowCityVec.set(range.x + range.width / 2, 0, range.y + range.height / 2);
    camera().init(view_, range);
}

void SLGMain::saveLookAt() const
{
    const auto& at = camera().nowCityVec;
    Cookie::setUsrPathVal(rt::record({{"x", at.x}, {"y", 0}, {"z", at.z}}), "lookAt", nowArea);
}

// --- Each frame

// Riders move on even while the map is hidden, since no screen opens before they arrive. Labels are placed after the
// camera has moved, or they would lag behind the land by a frame.
void SLGMain::onFrame()
{
    const auto now = rt::App::instance().now();
    const double ms = std::min(double(now - std::exchange(lastFrameMs_, now)), longestFrameMs);
    camera().update(ms);
    MissionRunManager::instance().update(ms);
    HorseRunManager::instance().update(ms);
    if (!view_) return; // a rider has arrived, and whoever waited for him has closed the map

    if (View::getRenderState("bottom3D")) {
        draw().update(ms);
        CityMiniDetail::instance().update();
    }

    const bool isMoving =
        camera().isMoving() || HorseRunManager::instance().isRunning() || MissionRunManager::instance().isRunning();
    if (isMoving == std::exchange(wasMoving_, isMoving)) return;
    FrameRate::instance().setFrameRate(NAME, isMoving, FrameRate::PLAY_SCROLL_AREA_FRAME_RATE);
    if (!isMoving) saveLookAt();
}

// --- Touches

void SLGMain::onTouch(const Key& type, const OneTouch& touch)
{
    if (type != SLG3DMouse::UP && !MapState::takesTouches()) return;
    SLG3DMouse::steer(camera(), type, touch);
    if (type != SLG3DMouse::CLICK) return;

    camera().stopCameraFrame();
    CityMiniDetail::instance().hide();
    if (const auto sprite = draw().getCitySpr(draw().getTouchCityId(touch.nowx, touch.nowy))) onCity(*sprite);
}

void SLGMain::onCity(CitySpr& sprite) const
{
    const City& city = *sprite.cityObj();
    if (sprite.clickObj()) MapMarker::play({.name = "qmlz96", .zOffset = 0}, sprite.clickObj()->pointer());
    if (MapState::state() == MapState::CANMOUSE) return ChoseCity::instance().changeCity(sprite);
    if (city.isHide()) return FlyBox::addFlyMsg(say("map_hidden"), NAME);

    // Taxes wait while the city needs its defender. Those that find no room wait too, and do not keep him from the
    // place where he can spend what he has.
    const bool isFoughtFor = city.cityFightList().isFightIng();
    if (sprite.canTax() && !isFoughtFor) {
        if (city.isPvpCity() || !UCofferBarn::instance().areBothFull()) {
            MapMarker::play({city.isPvpCity() ? "qmlz255" : "qmlz254"}, sprite.clickObj()->pointer());
            return sendTo(nowArea, NetCCmdType::DISPATCH_TAX, {});
        }
        FlyBox::addFlyMsg(say("refusal_noRoom"), NAME);
    }
    city.type() != rules::CITY_ORDINARY || isFoughtFor ? draw().enterCitiMini(city.cityKey())
                                                       : CityMiniDetail::openDetail(city);
}

// --- Fights

void SLGMain::onData(const DataChange& change)
{
    if (change.rootKey == RootKey::FIGHTDATAALL) refreshSoon(rt::handler(this, &SLGMain::cheakAllFights));

    const bool isNewCity = change.area == nowArea && change.rootKey == RootKey::CITYS && !showsCampaign() &&
                           !draw().getCitySpr(change.childKey);
    if (isNewCity) draw().updateCitySpr();
}

void SLGMain::cheakAllFights()
{
    if (FightShowA::instance().isShow) return;
    returnToBattleFight();
    for (const Key& area : {UserData::pveKey(), UserData::pvpKey()})
        for (const auto& [key, record] : UserData::allData()[area][RootKey::CITYS].entries())
            cheakFight(record, key, area);
}

// A fight of a battle on a small map belongs to no city of this map, so the loop above does not find it. Until it is
// over the player can begin no other fight.
void SLGMain::returnToBattleFight()
{
    const Key batId = UBattle::instance().getRunningBiographyBattleId();
    const Key fightId = keyOf(UBattle::instance().getBattleObj(batId)["fight"]["fightId"]);
    if (fightId && startedFights_.insert(fightId).second)
        Sections::show("SLGBattle", NAME, rt::record({{"battleId", batId}}));
}

void SLGMain::cheakFight(const Value& cityObj, const Key& cityKey, const Key& area)
{
    if (!view_) return; // all are looked through when the map is entered
    for (const auto& [id, entry] : cityObj["addObj"]["fightIds"].entries()) {
        const Value fight = fightsOf(area)[id];
        if (!fight.isRecord()) {
            if (askedFights_.insert(id).second) FightCmd::getFightData(area, cityKey, id);
        } else if (isOwnAndRunning(fight) && startedFights_.insert(id).second) {
            Fight::start(area, cityKey, fight);
        }
    }
}

bool SLGMain::isNormalFightExist() const
{
    for (const Key& area : {UserData::pveKey(), UserData::pvpKey()})
        for (const Value fight : fightsOf(area).items())
            if (isOwnAndRunning(fight)) return true;
    return false;
}

} // namespace game
