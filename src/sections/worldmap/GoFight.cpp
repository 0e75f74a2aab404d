#include "sections/worldmap/GoFight.h"

#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UMissCanFightCity.h"
#include "basic/usrdtsystem/UWealth.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "basic/usrdtsystem/rules/fight/FightRecord.h"
#include "core/Sections.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/message/MsgBox.h"
#include "sections/worldmap/MapWar.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/upper/WittingFight.h"
#include "utils/sound/SoundManager.h"

namespace game {

using mapWar::allows;
using rt::Key;
using rt::Value;
using rules::seatCells;
using rules::seatsInTeam;

namespace {

SLGDraw& draw() { return SLGDraw::getInstance(); }
GeneralSltWindow& picker() { return GeneralSltWindow::instance(); }

// A war that is not declared yet can be.
rules::Why whyNeverTarget(const rules::War& war, const Key& cityKey)
{
    const rules::Why why = war.whyNotTarget(cityKey);
    return why.kind == rules::Why::UNDECLARED ? war.whyNotDeclare(cityKey) : why;
}

// His own truce he can end.
bool allowsTarget(const rules::Why& why)
{
    if (why.kind != rules::Why::OWN_TRUCE) return allows(why);
    const auto left = mapWar::nameOfWait(why.wait());
    MsgBox::ask(GoFight::NAME, {.text = say("map_pvp_endTruceAsk", rt::record({{"time", left}})),
                                .confirm = {rt::handler(&DoPvpAction::clearFightMZTs)}});
    return false;
}

// When one of its neighbours can be attacked later, he hears why and when.
void tellOfNoTarget(const rules::War& war, const Key& source)
{
    rules::Why soonest = "map_fight_noTarget";
    for (const Key& key : rules::roadsFrom(war.row(source)))
        if (const rules::Why why = whyNeverTarget(war, key); why.willPass())
            if (!soonest.willPass() || why.wait() < soonest.wait()) soonest = why;
    allowsTarget(soonest);
}

} // namespace

// --- Teams

int GoFight::getArrNum(const Team& team, bool withLeader)
{
    return int(mapWar::keysOf(team).size()) - (!withLeader && !team.empty() && team.front());
}

int GoFight::getGameMoney(const Team& team, const City& city)
{
    return rules::attackMoney(clientTables(), getArrNum(team), city.lv());
}

int GoFight::getFood(int money) { return rules::attackFood(clientTables(), money); }

std::string GoFight::getCostText(const Team& team, const City& city)
{
    if (!getArrNum(team)) return say("map_fight_listDown");
    const int money = getGameMoney(team, city);
    return say("map_fight_cost", rt::record({{"num", getArrNum(team)}, {"gmn", money}, {"fn", getFood(money)}}));
}

bool GoFight::cheackCanFight(const Team& team, const City& target, const rt::Ref<City>& source, bool isFree, int points)
{
    if (!getArrNum(team, false)) return allows("map_fight_listDown");
    const Key area = (*std::ranges::find_if(team, [](const auto& seat) { return bool(seat); }))->area();
    const Key from = source && source->isUsrMaster() && source->area() == area ? source->cityKey() : Key();
    const rules::War war = mapWar::in(area);
    const auto keys = mapWar::keysOf(team);
    return allows(war.whyNotTeam(keys, from, points)) &&
           (isFree || UWealth::instance().tryRemoveCostFromUsrWealth(
                          rules::attackCost(clientTables(), getArrNum(team), target.lv())));
}

Value GoFight::getGoFightPar(const Team& team, const Value& into)
{
    const Value roles = rt::array(), scene = rt::array();
    for (std::size_t first = 1; first < team.size(); first += seatsInTeam) {
        const Value cells = rt::array(std::vector<Value>(rules::positionCount, rules::closedPosition));
        const int before = roles.size();
        for (std::size_t seat = 0; seat < seatsInTeam; ++seat) {
            const auto general = first + seat < team.size() ? team[first + seat] : nullptr;
            cells.set(seatCells[seat], general ? roles.size() : rules::emptyPosition);
            if (general) roles.push(general->genKey());
        }
        if (roles.size() > before) scene.push(cells);
    }

    const Value all = into.isRecord() ? into : rt::record();
    all.set("masterId", !team.empty() && team.front() ? team.front()->genKey().text() : "");
    all.set("roleArr", roles);
    all.set("scene", scene);
    return all;
}

GoFight::Team GoFight::getTeamArr(const Value& roleArr, const Value& scene, const Key& starKey, const Team& generals)
{
    const auto named = [&](const Key& key) {
        const auto found = std::ranges::find_if(generals, [&](const auto& one) { return one && one->genKey() == key; });
        return found == generals.end() ? nullptr : *found;
    };
    Team team{named(starKey)};
    for (const Value cells : scene.items())
        for (const int cell : seatCells)
            team.push_back(cells[cell].isInt() && cells[cell].number() >= 0
                               ? named(keyOf(roleArr[rt::toInt(cells[cell])]))
                               : nullptr);
    return team;
}

// --- The two ends

void GoFight::fight(const Key& cityKey)
{
    releasePar();
    area_ = SLGMain::getInstance().nowArea;
    touched_ = cityKey;
    soon(&GoFight::begin);
}

void GoFight::releasePar()
{
    DelayCall::dlt(std::exchange(nextStep_, 0));
    area_ = touched_ = source_ = target_ = {};
    hasDeclared_ = false;
}

// The screen that has asked for a step closes afterwards, so the next one opens a frame later.
void GoFight::soon(void (GoFight::*step)())
{
    DelayCall::dlt(nextStep_);
    nextStep_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, step), 1, 1);
}

void GoFight::begin()
{
    if (!cityOf(touched_)) return;
    const rules::War war = mapWar::in(area_);
    if (war.isOwn(touched_)) {
        source_ = touched_;
        auto targets = rules::roadsFrom(war.row(source_));
        std::erase_if(targets, [&](const Key& key) { return whyNeverTarget(war, key); });
        return targets.empty() ? tellOfNoTarget(war, source_) : choose(ChoseCity::ATTACK, std::move(targets));
    }

    target_ = touched_;
    if (!mayAttack()) return;
    auto sources = war.sourcesFor(target_);
    if (sources.size() > 1) return choose(ChoseCity::BEATTACK, std::move(sources));
    if (!sources.empty()) source_ = sources.front();
    pickTeam();
}

void GoFight::choose(ChoseCity::Mode mode, std::vector<Key> candidates)
{
    candidates_ = std::move(candidates);
    Sections::show(ChoseCity::NAME, NAME,
                   ChoseCity::createParam({.type = mode,
                                           .callBack = rt::handler(this, &GoFight::onChosen),
                                           .sourceCity = touched_,
                                           .stateCall = rt::handler(this, &GoFight::onChoosing)}));
}

void GoFight::onChoosing(ChoseCity::State state, const Key& cityKey, bool, ChoseCity::Mode mode)
{
    if (state == ChoseCity::HIDEOK) return draw().hideArrChose(candidates_);
    if (state == ChoseCity::SHOWOK) {
        draw().resetAotuCityXY(cityKey, true);
        return draw().showArrChose(candidates_);
    }

    const rules::War war = mapWar::in(area_);
    rules::Why why = mode == ChoseCity::ATTACK ? whyNeverTarget(war, cityKey) : rules::Why();
    if (mode != ChoseCity::ATTACK && !war.isOwn(cityKey)) why = "map_fight_notOwn";
    if (!why && !std::ranges::count(candidates_, cityKey)) why = "map_fight_noConnet";
    ChoseCity::instance().setChoseCityId(allows(why) ? cityKey : Key());
}

void GoFight::onChosen(bool isAccepted, const Key& cityKey, ChoseCity::Mode mode)
{
    ChoseCity::close();
    if (!isAccepted) return releasePar();
    (mode == ChoseCity::ATTACK ? target_ : source_) = cityKey;
    if (mode != ChoseCity::ATTACK || mayAttack()) soon(&GoFight::pickTeam);
}

bool GoFight::mayAttack()
{
    return allowsTarget(whyNeverTarget(mapWar::in(area_), target_)) &&
           UMissCanFightCity::instance().canFightCity(area_, target_);
}

// The declaration reaches the server before any attack can.
void GoFight::declareWar()
{
    if (!cityOf(target_)) return;
    DoPvpAction::declareWar(target_);
    hasDeclared_ = true;
    soon(&GoFight::pickTeam);
}

// --- The team

void GoFight::pickTeam()
{
    const Key home = source_ ? area_ : UserData::pveKey();
    const rules::War war = mapWar::in(home);
    const auto generals =
        source_ ? mapWar::freeGenerals(home, war.roads().reachable(source_)) : mapWar::freeToLeave(home);
    if (generals.empty())
        return void(allows(source_ && war.isFoughtFor(source_) ? "map_gen_besieged" : "map_fight_noGen"));

    // A day has few declarations: none is spent while nobody could set out.
    if (!hasDeclared_ && mapWar::in(area_).whyNotTarget(target_).kind == rules::Why::UNDECLARED)
        return MsgBox::ask(NAME, {.text = say("map_pvp_declareAsk", rt::record({{"city", cityOf(target_)->name()}})),
                                  .confirm = {rt::handler(this, &GoFight::declareWar)}});

    const rt::Point seen = draw().getCitySprXY(source_ ? source_ : target_).value_or(rt::Point());
    constexpr int seats = seatsInTeam * rules::teamsInAttack;
    const bool isOpen =
        Sections::actSection(GeneralSltWindow::NAME,
                             GeneralSltWindow::createReadyToFightParam(
                                 {.genVec = generals,
                                  .maxSltNum = seats,
                                  .upTxt = say("map_fight_title", rt::record({{"city", cityOf(target_)->name()}})),
                                  .downTxt = say("map_fight_listDown"),
                                  .sltChangeFun = rt::handler(this, &GoFight::onTeamChanged),
                                  .confirmClickFun = rt::handler(this, &GoFight::onTeamConfirmed),
                                  .cancelClickFun = rt::handler(&GeneralSltWindow::close),
                                  .extLmts = {GenExtLmt::getMinXdlLmt(rules::attackPoints)},
                                  .teamNum = rules::teamsInAttack,
                                  .oneKeyToFight = seats,
                                  .gx = seen.x,
                                  .gy = seen.y,
                                  .startCity = source_}),
                             NAME);
    if (isOpen && area_ == UserData::pveKey())
        picker().setFtTeamTjPow(CityPowRecommendManager::instance().cityPowRecommend(target_));
}

void GoFight::onTeamChanged() const
{
    if (const auto target = cityOf(target_))
        picker().resetDownText(getCostText(picker().getSltFtTeamMembers(), *target));
}

void GoFight::onTeamConfirmed()
{
    const Team team = picker().getSltFtTeamMembers();
    const auto target = cityOf(target_);
    if (!target) return GeneralSltWindow::close();
    if (!cheackCanFight(team, *target, cityOf(source_), false, rules::attackPoints)) return;
    if (!source_ && !allows(mapWar::in(UserData::pveKey()).whyNotLeave(mapWar::keysOf(team)))) return;

    GeneralSltWindow::close();
    setOff(getGoFightPar(team, rt::record({{"cityKey", target_}})));
}

// The waiting screen opens before the riders set off: as long as they ride, the map lets no screen open.
void GoFight::setOff(const Value& command)
{
    Sections::actSection(WittingFight::NAME, {}, NAME, {.ifRefused = Opening::NOTHING});
    FightCmd::goMapFight(area_, command);
    SoundManager::instance().PlaySound("map_drum");
    draw().showHorseEffect(source_, target_);
    releasePar();
}

rt::Ref<City> GoFight::cityOf(const Key& cityKey) const
{
    return area_ && cityKey ? UCityList::instance().getCity(area_, cityKey) : nullptr;
}

} // namespace game
