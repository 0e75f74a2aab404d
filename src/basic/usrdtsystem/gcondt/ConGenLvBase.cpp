/*
 * Works out how high a general's level can go right now.
 */
#include "basic/usrdtsystem/gcondt/ConGenLvBase.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"

namespace game {

int ConGenLvBase::getGenTopLv(int mhTimes) const
{
    constexpr int eventLevels = 2;
    const rt::Value event = settings("genLv", "extTopLv2");
    const auto now = double(gTimerBase->getTimeStamp());
    // Both ends belong to the event.
    const bool isEvent = now >= rt::toNumber(event["startTimeStamp"]) && now <= rt::toNumber(event["endTimeStamp"]);
    // A server top of 50 and two transformations at 3 levels each give 56, or 58 during an event.
    return conSrvCoreBase->getGenTopLv() + (isEvent ? eventLevels : 0) + mhTimes * conGenBase->getGenMhExtLvsPerTimes();
}

} // namespace game
