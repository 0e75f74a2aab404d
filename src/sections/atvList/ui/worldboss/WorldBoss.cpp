#include "sections/atvList/ui/worldboss/WorldBoss.h"

#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr auto root = "cfg"; // in the area of the server

Value kept(const Key& key) { return UserData::getAreaData(UserData::serverKey(), root, key); }

void store(const Key& key, const Value& value)
{
    UserData::update({.area = UserData::serverKey(), .rootKey = root, .childKey = key, .value = value},
                     {.rewrite = true, .timeStamp = false});
}

} // namespace

WorldBoss::WorldBoss() : BossWindow(NAME, Logic94Editor::EVENT) {}

Value WorldBoss::createParam(const Key& missId, const Answer& callBack)
{
    const auto param = rt::make<Param>();
    param->missId = missId;
    param->callBack = callBack;
    return param;
}

bool WorldBoss::reset(const Value& actPar)
{
    param_ = actPar.as<Param>();
    return param_ && BossWindow::reset(actPar);
}

void WorldBoss::answer(int wantsToFight)
{
    const Answer callBack = param_->callBack;
    if (Sections::clearSection(NAME)) callBack(wantsToFight);
}

// --- Who it is

Value WorldBoss::getBossFightCfg(const Key& fightId) { return kept(FIGHTCFG)[fightId].orElse(nullptr); }

Value WorldBoss::getBossAttriCfg() { return kept(ROLECFG).orElse(nullptr); }

bool WorldBoss::isMissBossExist(const Key& missId)
{
    return UserData::getCurAreaKey() != UserData::pvpKey() || rules::isMissBossExist(MissCondition::standing(), missId);
}

Value WorldBoss::findFight() const { return ConAtiveFightBase::instance().getOneFightCfg(fightId()); }

bool WorldBoss::isPvpBoss() const { return curFight["worldBoss"]["type"] == int(rules::PVPBOSSTYPE); }

EnemyTeamData WorldBoss::makeEnemies() const
{
    const Value sent = isPvpBoss() ? getBossFightCfg(fightId()) : Value();
    return sent.isRecord() ? EnemyTeamData::getFightTeam(sent, getBossAttriCfg()) : BossWindow::makeEnemies();
}

// --- The server

// New fighters must stand before their wounds arrive.
void WorldBoss::askAtFirst() const
{
    if (!curFight.isRecord()) return;
    if (isPvpBoss()) doNetTo(ASK_CONFIG);
    doNetTo(ASK_STATE);
}

void WorldBoss::doNetTo(int type) const
{
    const auto version = [type](const Key& key) {
        return type == ASK_CONFIG && kept(key).isRecord() ? rt::record({{"timeStamp", kept(key)["timeStamp"]}})
                                                          : Value();
    };
    sendTo(UserData::getCurAreaKey(), NetCCmdType::WORLDBOSS_INFO,
           {{"type", type},
            {"missionId", mission->id()},
            {"fightId", fightId()},
            {ROLECFG, version(ROLECFG)},
            {FIGHTCFG, version(FIGHTCFG)}});
}

void WorldBoss::onReply(const Key& notice, const Value& reply)
{
    BossWindow::onReply(notice, reply);
    if (reply[LIFEOBJ].isRecord() && mission->areaKey() == UserData::pvpKey()) keepLife(reply);
    for (const Key key : {ROLECFG, FIGHTCFG})
        if (reply[key].isRecord()) store(key, reply[key]);
    if (reply[ROLECFG].isRecord() || reply[FIGHTCFG].isRecord()) refreshUi();
}

void WorldBoss::keepLife(const Value& reply) const
{
    const Value all = rt::deepCopy(kept(LIFEOBJ)).orElse(rt::record()), boss = all.ensure(fightId());
    boss.set(LIFEOBJ, reply[LIFEOBJ]);
    if (reply["createTime"].truthy()) boss.set("createTime", reply["createTime"]);
    store(LIFEOBJ, all);
}

} // namespace game
