#include "sections/atvList/fight/CityTrainFight.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "sections/atvList/fight/FightDetailUi.h"
#include "sections/atvList/ui/worldboss/WorldBoss.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/worldmap/GoFight.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/road/RoadFun.h"
#include "sections/worldmap/slg/state/CityDetailState.h"
#include "sections/worldmap/slg/ui/CitySpr.h"
#include "sections/worldmap/upper/WittingFight.h"
#include "utils/Cookie.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr auto NAME = CityTrainFight::NAME;
constexpr auto fightHard = "fightHard"; // among the player's settings: the difficulty that he chose last, by mission

const Key& area() { return SLGMain::getInstance().nowArea; }
rt::Ref<City> cityOf(const Key& key) { return key ? UCityList::instance().getCity(area(), key) : nullptr; }

rules::GenIds fightersOf(const FtMembers& team)
{
    rules::GenIds ids;
    for (std::size_t seat = 1; seat < team.size(); ++seat)
        if (team[seat]) ids.push_back(team[seat]->id().text());
    return ids;
}

bool allows(const std::optional<rules::Objection>& objection, const Value& entry)
{
    if (!objection || !objection->text) return !objection;
    std::string names;
    for (const std::string& id : objection->names)
        names += (names.empty() ? "" : "、") + ConGenBase::instance().getGenName(id);
    MsgBox::addMsg(say(objection->text, rt::record({{"name", names}, {"num", rules::mostGenerals(entry)}})), NAME);
    return false;
}

} // namespace

// --- Life

// The back key closes the picker without a word, and would leave an empty screen.
void CityTrainFight::initComplete()
{
    if (isPicking_ && !Sections::isWaiting(GeneralSltWindow::NAME)) return close();
    CityFightBase::initComplete();
}

void CityTrainFight::disposeFun()
{
    unmarkCities();
    roleArr_.clear();
    canCityList_.clear();
    choseCityKey_ = {};
    isPicking_ = false;
    CityFightBase::disposeFun();
}

Key CityTrainFight::getFightId() const
{
    const auto ids = rules::fightIdsOf(mission->actionData());
    const auto chosen = std::size_t(std::max(rt::toInt(Cookie::getUsrPathVal(fightHard, mission->id())), 0));
    return ids.empty() ? Key() : ids[chosen % ids.size()];
}

rt::Ref<City> CityTrainFight::fightCity() const
{
    const auto moving = mission->moveType() ? mission->city() : nullptr;
    return moving ? moving : cityOf(rules::keyOf(curFight["city"]));
}

rt::Ref<City> CityTrainFight::sourceCity() const
{
    if (choseCityKey_) return cityOf(choseCityKey_);
    const auto moving = mission->moveType() ? mission->city() : nullptr;
    return moving ? moving : cityOf(rules::keyOf(curFight["sourceCity"]));
}

// --- What it is about

void CityTrainFight::goDetail(const Value& param)
{
    if (mission->actionType() == ConMissionBase::ACTION_TYPE_WORLD_BOSS) {
        const auto answer = [this](int button) { onDetail(button, 0); };
        Sections::actSection(WorldBoss::NAME, WorldBoss::createParam(mission->id(), rt::handler(this, answer)), NAME);
        return;
    }
    const Value dataArr = rt::array();
    for (const Key& id : rules::fightIdsOf(mission->actionData()))
        dataArr.push(ConAtiveFightBase::instance().getOneFightCfg(id));
    Sections::actSection(
        FightDetailUi::NAME,
        FightDetailUi::createParam(
            {mission->id(), curFight, rt::handler(this, &CityTrainFight::onDetail), dataArr, isCanEscClose, param}),
        NAME);
}

void CityTrainFight::onDetail(int button, int choice)
{
    if (choice || !Cookie::getUsrPathVal(fightHard, mission->id()).isNothing())
        Cookie::setUsrPathVal(choice, fightHard, mission->id());
    if (!button) return close();
    refreshFightData();
    startNextAction();
}

// --- From where

void CityTrainFight::goChooseCity(const Value&)
{
    canCityList_.clear();
    if (const auto source = sourceCity()) {
        auto cities = source->cityPathTo().getPathToCityVec();
        cities.insert(cities.begin(), source);
        for (const auto& city : cities)
            if (city->isUsrMaster()) canCityList_.push_back(city->cityKey());
    }
    if (canCityList_.size() == 1) choseCityKey_ = canCityList_.front();
    if (canCityList_.size() < 2 || !fightCity()) return startNextAction();
    Sections::show(ChoseCity::NAME, NAME,
                   ChoseCity::createParam({.type = ChoseCity::BEATTACK,
                                           .callBack = rt::handler(this, &CityTrainFight::onChosen),
                                           .sourceCity = fightCity()->cityKey(),
                                           .stateCall = rt::handler(this, &CityTrainFight::onChoosing)}));
}

void CityTrainFight::onChoosing(ChoseCity::State state, const Key& cityKey)
{
    if (state == ChoseCity::CHOSEOK) return tryCity(cityKey);
    if (state == ChoseCity::HIDEOK) return unmarkCities();
    SLGDraw::getInstance().resetAotuCityXY(cityKey, true);
    CityDetailState::instance().setCityDetailState(NAME, CityDetailState::FOCUS_FAINT, cityKey, canCityList_);
    SLGDraw::getInstance().showArrChose(canCityList_);
}

void CityTrainFight::tryCity(const Key& cityKey)
{
    direction_.remove();
    const auto city = cityOf(cityKey);
    const Key target = fightCity()->cityKey();
    const char* refusal = !city->isUsrMaster()                                             ? "map_fight_noSelfCity"
                          : cityKey != target && !RoadFun::isNear(area(), cityKey, target) ? "map_fight_noConnet"
                                                                                           : nullptr;
    if (const auto sprite = SLGDraw::getInstance().getCitySpr(cityKey); sprite && sprite->clickObj() && !refusal)
        direction_.show(true, {"qmlz76", 1.6, -200, 100, 100}, sprite->clickObj()->pointer());
    ChoseCity::instance().setBottomText(
        say(refusal ? refusal : "map_fight_zhugongtip", rt::record({{"self", city->name()}})));
    ChoseCity::instance().setChoseCityId(refusal ? Key() : cityKey);
}

void CityTrainFight::unmarkCities()
{
    direction_.remove();
    if (canCityList_.size() < 2) return;
    SLGDraw::getInstance().hideArrChose(canCityList_);
    CityDetailState::instance().clearCityDetailState(NAME);
}

void CityTrainFight::onChosen(bool isAccepted, const Key& cityKey)
{
    ChoseCity::close();
    if (!isAccepted) return close();
    choseCityKey_ = cityKey;
    startNextAction();
}

// --- With whom

void CityTrainFight::goChooseGen(const Value& param)
{
    const auto source = sourceCity();
    const auto refuse = [&](const char* text) {
        FlyBox::addFlyMsg(say(text, rt::record({{"cityName", source ? source->name() : ""}})), NAME);
        close();
    };
    if (!source || !source->isUsrMaster() || !fightCity()) return refuse("trainFight_noSelfCity_new");

    const bool isAutomatic = param["autoChooseGen"].truthy();
    Generals candidates = fightTeam::standingIn(*source, !isAutomatic);
    std::erase_if(candidates,
                  [&](const auto& one) { return !rules::isOffered(curFight, one->id().text(), one->kingSign()); });
    const auto isFixed = [&](const auto& one) { return rules::isFixed(curFight, one->id().text()); };
    if (candidates.empty() || (rules::takesOnlyFixed(curFight) && std::ranges::none_of(candidates, isFixed)))
        return refuse(curFight["fixedGen"].size() ? "trainFight_noMustGen_new" : "trainFight_noGen1_new");
    if (!isAutomatic) return openPicker(std::move(candidates), param);

    const std::size_t most = curFight.has("fightGenMax") ? std::size_t(rules::mostGenerals(curFight)) : 0;
    roleArr_ = {nullptr};
    std::copy_n(candidates.begin(), std::min(most, candidates.size()), std::back_inserter(roleArr_));
    startNextAction();
}

void CityTrainFight::openPicker(Generals candidates, const Value& param)
{
    GenSltRequest request = fightTeam::requestFor(curFight, std::move(candidates), fightCity());
    request.confirmClickFun = rt::handler(this, &CityTrainFight::onTeamConfirmed);
    request.cancelClickFun = rt::handler(&GeneralSltWindow::close);
    request.isSltGenLegal = rt::handler(this, &CityTrainFight::mayJoin);
    if (param["sltGidOnce"].truthy()) request.extLmts.push_back(GenExtLmt::getSameGenIdSltOnceLmt());
    isPicking_ = true;
    const bool isOpen = Sections::actSection(GeneralSltWindow::NAME,
                                             GeneralSltWindow::createReadyToFightParam(std::move(request)), NAME);
    if (isOpen) GeneralSltWindow::instance().setFtTeamTjPow(fightTeam::powerAgainst(curFight));
    if (isOpen && param["sltNoGenStar"].truthy())
        GeneralSltWindow::instance().lockStarGenPst(say("genSelect_noGenStar"));
}

bool CityTrainFight::mayJoin(const rt::Ref<General>& general) const
{
    const FtMembers team = GeneralSltWindow::instance().getSltFtTeamMembers();
    if (general->kingSign() && (team.empty() || !team.front())) return true;
    return allows(rules::whyNotJoin(curFight, fightersOf(team), general->id().text()), curFight);
}

void CityTrainFight::onTeamConfirmed()
{
    const FtMembers team = GeneralSltWindow::instance().getSltFtTeamMembers();
    if (!checkRole(team) || !GoFight::cheackCanFight(team, *fightCity(), sourceCity(), false, fightTeam::XINGDONGLI))
        return;
    roleArr_ = team;
    isPicking_ = false;
    GeneralSltWindow::close();
    startNextAction();
}

bool CityTrainFight::checkRole(const FtMembers& team) const
{
    return allows(rules::whyNotFighters(curFight, fightersOf(team)), curFight);
}

// All in one frame: between two of them the map would begin another mission.
void CityTrainFight::goFight(const Value&)
{
    if (!roleArr_.empty() && !checkRole(roleArr_)) return;
    const Value entry = curFight;
    const Key fightId = getFightId(), missId = mission->id();
    const FtMembers team = roleArr_;
    startNextAction();
    fightTeam::send(area(), entry, fightId, missId, team);
    Sections::show(WittingFight::NAME, NAME);
}

} // namespace game
