// Lets a covered screen go on where it was. It marks its parameter as it makes way, and when it is started again with
// that same mark it does not begin anew:
//
//     bool Shop::dormant(const rt::Key&) { return mark_.put(sectionSwitch()); }
//     void Shop::doSecAutoStart() { if (!mark_.isOn(sectionSwitch())) resetCurModule(); }
#pragma once

#include "basic/usrdtsystem/Now.h"
#include "runtime/value/ClassInfo.h"

namespace game {

class ResumeMark
{
public:
    explicit ResumeMark(const rt::Key& field = "paramLastTime") : field_(field) {}

    bool put(const rt::Value& actPar) // always true: the screen agrees
    {
        paramLastTime_ = now();
        if (actPar.isRecord()) actPar.set(field_, paramLastTime_);
        object_ = actPar.as<rt::Object>();
        return true;
    }
    bool isOn(const rt::Value& actPar) const
    {
        if (!paramLastTime_.isNumber()) return false;
        return actPar.isObject() ? actPar.as<rt::Object>() == object_.lock() : actPar[field_] == paramLastTime_;
    }
    void clear() { paramLastTime_ = {}; }

private:
    const rt::Key field_;
    rt::Value paramLastTime_;
    rt::Weak<rt::Object> object_; // a typed parameter has no room for a stamp, and is known by who it is
};

} // namespace game
