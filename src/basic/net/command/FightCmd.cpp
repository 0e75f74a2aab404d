/*
 * Sends the requests of a fight from its beginning to its end, each kind under its own command
 * number. Where the caller has made the record it is passed on unchanged; sendFightController()
 * and controlMyself() take the area from FightShell::currentFight() instead of from the caller.
 */
#include "basic/net/command/FightCmd.h"

#include "basic/net/command/Send.h"
#include "basic/shells/FightShell.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// The two callers differ only in the type, 0 for a record with errors and 1 for one that is
// wanted.
void askForData(FightCmd::DataType type, const Key& area, const Key& cityId, const Key& fightId)
{
    sendTo(area, NetCCmdType::FIGHT_DATA, {{"type", type}, {"area", area}, {"cityId", cityId}, {"fightId", fightId}});
}

} // namespace

void FightCmd::goMapFight(const Key& area, const Value& param)
{
    NetworkBasic::putCommand(area, NetCCmdType::MAP_FIGHT, param);
}

void FightCmd::goTrainFight(const Key& area, const Value& param)
{
    NetworkBasic::putCommand(area, NetCCmdType::START_MISSION_KEY, param);
}

void FightCmd::sendFightController(const Value& cmdObj)
{
    NetworkBasic::putCommand(FightShell::currentFight().area, NetCCmdType::FIGHT_COMMAND, cmdObj);
}

void FightCmd::controlMyself()
{
    // Fetched once, so that area, city, id and team all come from the same fight.
    const auto fight = FightShell::currentFight();
    sendTo(fight.area, NetCCmdType::FIGHT_CONTROL_MYSELF,
           {{"city", fight.city}, {"id", fight.id}, {"team", fight.team}});
}

void FightCmd::changePos(const Key& area, const Value& param)
{
    NetworkBasic::putCommand(area, NetCCmdType::FIGHT_CHANGE_POS, param);
}

void FightCmd::giveUpFight(const Key& area, const Value& cmdObj)
{
    NetworkBasic::putCommand(area, NetCCmdType::FIGHT_GIVE_UP, cmdObj);
}

void FightCmd::enterWitness(const Key& area, const Value& param)
{
    NetworkBasic::putCommand(area, NetCCmdType::FIGHT_ENTER_WITNESS, param);
}

// No parameters go along: the area alone says what is left.
void FightCmd::exitWitness(const Key& area) { sendTo(area, NetCCmdType::FIGHT_EXIT_WITNESS, {}); }

void FightCmd::fightDataError(const Key& area, const Key& cityId, const Key& fightId)
{
    askForData(DATA_ERROR, area, cityId, fightId);
}

void FightCmd::getFightData(const Key& area, const Key& cityId, const Key& fightId)
{
    askForData(DATA_WANTED, area, cityId, fightId);
}

void DoFightPowReCmdAction::getBiographyFightPowReCmd()
{
    sendHome(NetCCmdType::DO_FIGHT_POW_RECMD_ACTION, {{"type", GET_BIOGRAPHY_FIGHT_POW_RECMD}});
}

} // namespace game
