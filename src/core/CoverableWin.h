// The base of windows that keep what they show while another screen covers them, and keep nothing once they are closed.
// A covered one stamps its parameter; started again with that parameter it stays as it is, with any other it runs anew.
#pragma once

#include "core/ResumeMark.h"
#include "core/RunningWin.h"

namespace game {

class CoverableWin : public RunningWin
{
public:
    bool dormant(const rt::Key& /*nextSecName*/) override { return mark_.put(sectionSwitch()); }
    void stop(bool /*dispose*/) override
    {
        mark_.clear();
        release();
    }

protected:
    explicit CoverableWin(const rt::Key& name, const rt::Key& stampKey = "paramLastTime")
        : RunningWin(name),
          mark_(stampKey)
    {}

    bool isUncovered() const { return mark_.isOn(sectionSwitch()); }

    void doSecAutoStart() override
    {
        if (!isUncovered()) resetCurModule();
    }

private:
    ResumeMark mark_;
};

// One that pops up: both bars stay as the screen beneath has set them.
class CoverablePopWin : public CoverableWin
{
public:
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::HAS_NO_EFFECT; }

protected:
    using CoverableWin::CoverableWin;
};

} // namespace game
