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
    explicit ResumeMark(const rt::Key& field = "paramLastTime") : field_(field) {}

    bool put(const rt::Value& actPar) // always true: the screen agrees
    {
        paramLastTime_ = GTimer::instance().getTimeStamp();
        if (actPar.isRecord()) actPar.set(field_, paramLastTime_);
        return true;
    }
    bool isOn(const rt::Value& actPar) const { return paramLastTime_.isNumber() && actPar[field_] == paramLastTime_; }
    void clear() { paramLastTime_ = {}; }

private:
    const rt::Key field_;
    rt::Value paramLastTime_;
};

} // namespace game
