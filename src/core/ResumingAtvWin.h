// The base of an event's window that opens pickers: it goes on where it was when they close, and keeps nothing once it
// is stopped.
#pragma once

#include "core/AtvModWinBase.h"
#include "core/ResumeMark.h"
#include "core/Sections.h"

namespace game {

class ResumingAtvWin : public AtvModWinBase
{
public:
    void stop(bool /*dispose*/) override
    {
        mark_.clear();
        release();
    }
    bool dormant(const rt::Key& nextSecName) override
    {
        return AtvModWinBase::dormant(nextSecName) && mark_.put(sectionSwitch());
    }
    rt::Key getSecHelpId() const override { return rt::toText(getAtvConfig()["atvName"].orFalsy(name())); }

protected:
    using AtvModWinBase::AtvModWinBase;

    void showPicker(const rt::Key& picker, const rt::Value& request) { Sections::show(picker, asideName(), request); }

private:
    void doSecAutoStart() override
    {
        setCloseBtnVisible();
        if (!mark_.isOn(sectionSwitch())) resetCurModule();
    }

    ResumeMark mark_;
};

} // namespace game
