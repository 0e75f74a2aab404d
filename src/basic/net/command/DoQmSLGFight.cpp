/*
 * Sends the requests about grid fights under one number, told apart by "type"; the area is both
 * the addressee and a parameter.
 */
#include "basic/net/command/DoQmSLGFight.h"

#include "basic/net/command/Send.h"

namespace game {

using rt::Key;
using rt::Value;

void DoQmSLGFight::getSLGFights(const Key& area)
{
    sendTo(area, NetCCmdType::DO_QM_SLG_FIGHT, {{"type", LIST}, {"area", area}});
}

void DoQmSLGFight::createDebugFight(const Key& area, const std::vector<std::string>& skills)
{
    sendTo(area, NetCCmdType::DO_QM_SLG_FIGHT,
           {{"type", DEMONSTRATION}, {"area", area}, {"skills", listOfTexts(skills)}});
}

// The number and the order pass through unchecked, so the caller must supply both for the same
// fight.
void DoQmSLGFight::giveOrder(const Key& area, const Key& fightId, int number, const Value& order)
{
    sendTo(area, NetCCmdType::DO_QM_SLG_FIGHT,
           {{"type", ORDER}, {"area", area}, {"fightId", fightId}, {"number", number}, {"order", order}});
}

} // namespace game
