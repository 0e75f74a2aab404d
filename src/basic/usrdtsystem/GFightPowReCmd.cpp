#include "basic/usrdtsystem/GFightPowReCmd.h"

#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/GTimer.h"
#include "runtime/value/Convert.h"

namespace game {

int GFightPowReCmd::getBioFightPowReCmd(const rt::Key& battleId) const
{
    return rt::toInt(byMode_[BIOGRAPHY_FIGHT][battleId]["fightPow"]["average"]);
}

void GFightPowReCmd::tryReqBioFightPowReCmd(bool force)
{
    if (!force && askedAt_ && gTimerBase->isTimeStampToday(askedAt_)) return;
    DoFightPowReCmdAction::getBiographyFightPowReCmd();
    askedAt_ = gTimerBase->getTimeStamp();
}

void GFightPowReCmd::refreshTotalFightPowReCmd(const rt::Value& byMode)
{
    for (const auto& [mode, battles] : byMode.entries()) {
        byMode_.set(mode, battles);
        byMode.erase(mode);
    }
}

void GFightPowReCmd::disposeFun()
{
    byMode_.clear();
    askedAt_ = 0;
    UDtBase::disposeFun();
}

} // namespace game
