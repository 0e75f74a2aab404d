#include "basic/usrdtsystem/gcondt/ConGenLvBase.h"

#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"
#include "utils/SystemTime.h"

namespace game {

int ConGenLvBase::getGenTopLv(int mhTimes) const
{
    constexpr int eventLevels = 2;
    const rt::Value event = settings("genLv", "extTopLv2");
    const double now = std::floor(double(SystemTime::curDateUTC().ms) / 1000);
    const bool isEvent = now >= rt::toNumber(event["startTimeStamp"]) && now <= rt::toNumber(event["endTimeStamp"]);
    return conSrvCoreBase->getGenTopLv() + (isEvent ? eventLevels : 0) + mhTimes * conGenBase->getGenMhExtLvsPerTimes();
}

} // namespace game
