// The base of windows that keep what they show while another screen covers them, and keep nothing once they are closed.
// A covered one stamps its parameter; started again with that parameter it stays as it is, with any other it runs anew.
#pragma once

#include "basic/usrdtsystem/GTimer.h"
#include "core/ModWinBase.h"

namespace game {

class CoverableWin : public ModWinBase
{
public:
    bool dormant(const rt::Key& /*nextSecName*/) override
    {
        coveredAt_ = GTimer::instance().getTimeStamp();
        if (sectionSwitch().isRecord()) sectionSwitch().set(stampKey_, *coveredAt_);
        return true;
    }
    void stop(bool /*dispose*/) override
    {
        coveredAt_.reset();
        release();
    }

protected:
    explicit CoverableWin(const rt::Key& name, const rt::Key& stampKey = "paramLastTime")
        : ModWinBase(name),
          stampKey_(stampKey)
    {}

    bool isUncovered() const { return coveredAt_ && sectionSwitch()[stampKey_] == *coveredAt_; }

    void doSecAutoStart() override
    {
        if (!isUncovered()) resetCurModule();
    }
    void showFun() override
    {
        ModWinBase::showFun();
        runCurModule();
    }
    void hideFun() override
    {
        stopCurModule();
        ModWinBase::hideFun();
    }

private:
    const rt::Key stampKey_;
    std::optional<std::int64_t> coveredAt_;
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
