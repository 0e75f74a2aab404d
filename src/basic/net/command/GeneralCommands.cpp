/*
 * Sends the requests about generals, their handbook and their battles. Changes to a single general
 * go through actOn(), which addresses the area of that general and names the change in "act". The
 * battles have command numbers of their own, and those of DoMiniBattleAction share one and also
 * differ by "act".
 */
#include "basic/net/command/GeneralCommands.h"

#include "basic/net/command/Send.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// Adds at most one member to the three fixed ones. It is written whenever its name is given, even
// if the value is empty: resetGenTL() without a price still sends "price". The text in act is what
// the server receives, so renaming a method here must leave it alone.
void actOn(const char* act, const Key& genArea, const Key& genKey, const Key& member = {}, const Value& value = {})
{
    const Value ask = rt::record({{"act", act}, {"genArea", genArea}, {"genKey", genKey}});
    if (member) ask.set(member, value);
    NetworkBasic::putCommand(genArea, NetCCmdType::GEN_ACTION, ask);
}

} // namespace

void DoGenAction::changeGenNameFun(const Key& genArea, const Key& genKey, const std::string& name)
{
    actOn("changeGenNameFun", genArea, genKey, "name", name);
}

void DoGenAction::resetGenTL(const Key& genArea, const Key& genKey, const Value& price)
{
    actOn("resetGenTL", genArea, genKey, "price", price);
}

void DoGenAction::resetGenSkill(const Key& genArea, const Key& genKey, const Value& price)
{
    actOn("resetGenSkill", genArea, genKey, "price", price);
}

void DoGenAction::resetGenLvAndGrade(const Key& genArea, const Key& genKey, const Value& price)
{
    actOn("resetGenLvAndGrade", genArea, genKey, "price", price);
}

void DoGenAction::doGensBatchDestory(const Key& area, const std::vector<std::string>& gids)
{
    // Several generals at once do not fit actOn() with its single genKey, so this has its own
    // command and a list.
    sendTo(area, NetCCmdType::GEN_DESTORY, {{"area", area}, {"gids", listOfTexts(gids)}});
}

void DoGenAction::changeQiQiePXFun(const Key& genArea, const Key& genKey)
{
    actOn("changeQiQiePXFun", genArea, genKey);
}

void DoGenAction::refreshQiQieSkill(const Key& genArea, const Key& genKey, int asstType)
{
    actOn("refreshQiQieSkill", genArea, genKey, "asstType", asstType);
}

void DoGenAction::checkGenCityMasterErrOrNot(const Key& genArea, const std::string& masterId, const Key& genKey)
{
    // The master comes before the general in this signature, but actOn() wants the general first.
    actOn("checkGenCityMasterErrOrNot", genArea, genKey, "masterId", masterId);
}

void DoGenAction::checkErrGenAndDelete(const Key& genArea, const Key& genKey)
{
    actOn("checkErrGenAndDelete", genArea, genKey);
}

void DoCreateCustGeneralAction::createCustKingGeneral(const Value& general, int yeWang, const Value& equip, int xiaoYan,
                                                      int extNum)
{
    sendHome(NetCCmdType::DO_CREATE_CUST_GENERAL,
             {{"general", general}, {"yeWang", yeWang}, {"equip", equip}, {"xiaoYan", xiaoYan}, {"extNum", extNum}});
}

void DoManualAction::activateGenManual(const Key& genId)
{
    sendHome(NetCCmdType::DO_MANUAL_ACTION, {{"genId", genId}});
}

void DoBiographyActionV1::gotoBiographyBattle(const Key& bioId, const Key& batId, const Army& army, int type)
{
    // The lists areas, gids and citys are parallel: the same index in each means the same general,
    // and their lengths are not compared here. Army gives pow and hp no initial value, so the
    // caller must fill in both.
    sendHome(NetCCmdType::DO_BIOGRAPHY_ACTION_V1, {{"bioId", bioId},
                                                   {"batId", batId},
                                                   {"areas", listOfTexts(army.areas)},
                                                   {"gids", listOfTexts(army.gids)},
                                                   {"citys", listOfTexts(army.citys)},
                                                   {"type", type},
                                                   {"pow", army.pow},
                                                   {"hp", army.hp}});
}

void DoMiniBattleAction::go(const Key& batId, const rt::Value& stamp, const Key& cityKey, const std::vector<Key>& gids)
{
    sendHome(NetCCmdType::DO_MINI_BATTLE_ACTION_V1, {{"batId", batId},
                                                     {"act", "go"},
                                                     {"cityKey", cityKey},
                                                     {"gids", rt::array({gids.begin(), gids.end()})},
                                                     {"timeStamp", stamp}});
}

void DoMiniBattleAction::letEnemyAct(const Key& batId, const rt::Value& stamp)
{
    sendHome(NetCCmdType::DO_MINI_BATTLE_ACTION_V1, {{"batId", batId}, {"act", "enemy"}, {"timeStamp", stamp}});
}

void DoMiniBattleAction::giveUp(const Key& batId)
{
    // Unlike the other two acts, this one carries no stamp.
    sendHome(NetCCmdType::DO_MINI_BATTLE_ACTION_V1, {{"batId", batId}, {"act", "giveUp"}});
}

} // namespace game
