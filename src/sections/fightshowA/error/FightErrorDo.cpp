/*
 * Reports a fight whose data or state has gone wrong and asks the player to leave it. Both checks
 * end in tell(), and the answer to its box runs leave(), with isTelling as the state they share.
 */
#include "sections/fightshowA/error/FightErrorDo.h"

#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "sections/fightshowA/FightShowPlay.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/message/MsgBox.h"

namespace game {

namespace {

void leave()
{
    // Clearing the flag as it is read lets one message end the fight once.
    if (std::exchange(FightErrorDo::isTelling, false)) Fight::over();
}

void tell(const char* textKey, const char* report)
{
    if (FightData::fightData().isNothing()) return;
    // The report is sent even while a box is open.
    Log::pushLogToNet(report, true);
    if (std::exchange(FightErrorDo::isTelling, true)) return; // both teams may be wrong, and one message is enough
    MsgBox::ask(FightErrorDo::NAME, {.text = say(textKey), .answer = rt::handler(&leave)});
}

} // namespace

void FightErrorDo::overFightError()
{
    if (FightData::isOver() && !FightShowPlay::instance().isPlay() && FightData::state() != FightData::OVER)
        tell("fightError_hasOver", "进入结束检测错误了,已经结束，但状态不是结束");
}

void FightErrorDo::fightDataError() { tell("fightError_errorData", "战斗中数据异常，弹狂提示"); }

} // namespace game
