// Lets a covered screen go on where it was. It marks its parameter as it makes way, and when it is started again with
// that same mark it does not begin anew:
//
//     bool Shop::dormant(const rt::Key&) { return mark_.put(sectionSwitch()); }
//     void Shop::doSecAutoStart() { if (!mark_.isOn(sectionSwitch())) resetCurModule(); }
#pragma once

#include "basic/usrdtsystem/GTimer.h"

namespace game {

class ResumeMark
{
public:
    bool put(const rt::Value& actPar) // always true: the screen agrees
    {
        paramLastTime_ = GTimer::instance().getTimeStamp();
        if (actPar.isRecord()) actPar.set("paramLastTime", paramLastTime_);
        return true;
    }
    bool isOn(const rt::Value& actPar) const
    {
        return paramLastTime_.isNumber() && actPar["paramLastTime"] == paramLastTime_;
    }
    void clear() { paramLastTime_ = {}; }

private:
    rt::Value paramLastTime_;
};

} // namespace game
