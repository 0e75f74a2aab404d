#include "sections/fenghou/model/FengHouDataMananger.h"

#include "basic/fight/Fight.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/fenghou/FengHouBoxes.h"

namespace game {

using rt::Value;
using enum rules::WarRequest;

namespace {

void send(CommandMembers members) { sendHome(NetCCmdType::FENG_HOU_ACTION, members); }
void send(rules::WarRequest type) { send({{"type", int(type)}}); }

std::vector<FengHouMiniDataModel> entrantsOf(const Value& answer)
{
    std::vector<FengHouMiniDataModel> entrants;
    for (const Value entry : answer["list"].items())
        entrants.push_back(FengHouMiniDataModel::parse(entry));
    return entrants;
}

} // namespace

FengHouMiniDataModel FengHouMiniDataModel::parse(const Value& entry)
{
    return {textOrEmpty(entry["uid"]), textOrEmpty(entry["nickName"]), rt::finiteOr(entry["totalPower"], 0),
            textOrEmpty(entry["tip"])};
}

// --- Life

void FengHouDataMananger::setup()
{
    UserData::addStateChangeHandler(rt::handler(this, &FengHouDataMananger::onLoginState));
}

void FengHouDataMananger::dispose()
{
    UserData::dltStateChangeHandler(rt::handler(this, &FengHouDataMananger::onLoginState));
    fenghouMiniModelVec.clear();
    fenghouSelectToAttackModelVec.clear();
}

void FengHouDataMananger::onLoginState(UserDataState loginState)
{
    if (loginState == UserDataState::LOGOUT) dispose();
}

// --- Requests

void FengHouDataMananger::signUp(const Value& team, int totalPow)
{
    send({{"type", int(WAR_SIGN_UP)},
          {"scene", team["scene"]},
          {"masterId", team["masterId"]},
          {"roleArr", team["roleArr"]},
          {"totalPow", totalPow},
          {"cityId", cityKey()}});
}

void FengHouDataMananger::setupEnterList() { send(WAR_ENTRANTS); }
void FengHouDataMananger::getRankInfoToShow(const std::string& uid) { send({{"type", int(WAR_TEAM)}, {"uid", uid}}); }

void FengHouDataMananger::setupKouHao(const std::string& slogan, const std::string& uid)
{
    send({{"type", int(WAR_SLOGAN)}, {"uid", uid}, {"str", slogan}});
}

void FengHouDataMananger::setupFengHouShiQi() { send(WAR_SEASON); }
void FengHouDataMananger::getSelectToFightList() { send(WAR_OPPONENTS); }
void FengHouDataMananger::startFight(int opponentIndex)
{
    send({{"type", int(WAR_FIGHT)}, {"roundIndex", opponentIndex}});
}
void FengHouDataMananger::getFengHouJF() { send(WAR_STANDINGS); }
void FengHouDataMananger::aliveFengHouGen() { send(WAR_REVIVE); }
void FengHouDataMananger::rewardFun() { send(WAR_CLAIM); }

// --- Answers

void FengHouDataMananger::parseFengHouShiQi(const Value& season)
{
    startTs = rt::toUint(season["nowTS"]);
    version = rt::toInt(season["version"]);
    state = rt::toInt(season["state"]);
    maxListNum = rt::toInt(season["maxListNum"]);
    rankIndex = rt::toInt(season["rankIndex"]);
    curIndex = rt::toInt(season["curIndex"]);
    listeners_.call(FENGHOU_SHIQI);
}

void FengHouDataMananger::refreshEnterList(const Value& answer)
{
    fenghouMiniModelVec = entrantsOf(answer);
    listeners_.call(FENGHOU_ENTERLIST);
}

void FengHouDataMananger::refreshSelctToAttackList(const Value& answer)
{
    fenghouSelectToAttackModelVec = entrantsOf(answer);
    fengHouSelfModel = FengHouMiniDataModel::parse(answer["selfObj"]);
    listeners_.call(FENGHOU_SELCTEDTOATTACKLIST);
}

void FengHouDataMananger::refreshFengHouJF(const Value& answer)
{
    fenghouJFObj = answer;
    listeners_.call(FENGHOU_JFLIST);
}

void FengHouDataMananger::startToFight(const Value&) { listeners_.call(FENGHOU_STARTFIGHT); }

void FengHouDataMananger::refreshUserInfo(const Value& answer)
{
    const Value team = answer["fenghouObj"];
    if (team.isNothing()) return;
    Sections::show(FengHouTeamBox::NAME, "FengHouMainView",
                   TeamBox::createParam(TeamBox::lineUpOf(team, FengHouTeamBox::NAME), textOrEmpty(team["name"])));
}

// --- His own record

Value FengHouDataMananger::record() { return mainBlock()["fenghouDt"]; }
std::string FengHouDataMananger::cityKey() { return ConMissionBase::instance().getMissAtvDefCityKey(); }

bool FengHouDataMananger::showFight(int background)
{
    const Value fight = UserData::getAreaData(UserData::pveKey(), "fightDataAll")[getFHFightId()];
    if (!fight.isRecord()) return false;
    Fight::start(UserData::pveKey(), cityKey(), fight, "SLGBattle", background);
    return true;
}

} // namespace game
