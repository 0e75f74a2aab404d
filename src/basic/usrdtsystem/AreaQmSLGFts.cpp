/*
 * Sends for an area's fights when the current area changes or a caller wants them, and keeps in
 * open_ the moment of each request until it is answered.
 */
#include "basic/usrdtsystem/AreaQmSLGFts.h"

#include "basic/usrdtsystem/GTimer.h"

namespace game {

void AreaQmSLGFts::requestAreaFtObjs(const rt::Key& areaKey)
{
    open_[areaKey] = gTimerBase->getTimeStamp();
    DoQmSLGFight::getSLGFights(areaKey);
}

void AreaQmSLGFts::requestUnlessOpen(const rt::Key& areaKey)
{
    constexpr int patience = 30; // seconds, after which the request or its answer counts as lost
    const auto asked = open_.find(areaKey);
    // Asked for at 100, an area is asked for again from 131 on, not at 130.
    if (asked == open_.end() || gTimerBase->getTimeStamp() - asked->second > patience) requestAreaFtObjs(areaKey);
}

void AreaQmSLGFts::initEvtFun()
{
    UDtBase::initEvtFun();
    listen(UserData::USER_DATA_EVT_AREA_CHANGED, rt::handler(this, &AreaQmSLGFts::onAreaChanged));
    onAreaChanged();
}

void AreaQmSLGFts::disposeFun()
{
    open_.clear();
    UDtBase::disposeFun();
}

} // namespace game
