// A window that goes on where it was when it is uncovered, and is released whole whenever it is stopped. It runs its
// module while it is shown, and anew only for another opening.
//
//     class Prizes final : public Resuming<DownPopWinMod>
#pragma once

#include "basic/usrdtsystem/GTimer.h"
#include "core/ModWinBase.h"

namespace game {

template <std::derived_from<ModWinBase> Base>
class Resuming : public Base
{
public:
    bool dormant(const rt::Key& /*nextSecName*/ = {}) override
    {
        paramLastTime_ = GTimer::instance().getTimeStamp();
        if (this->sectionSwitch().isRecord()) this->sectionSwitch().set("paramLastTime", paramLastTime_);
        return true;
    }

protected:
    using Base::Base;

    void doSecAutoStart() override
    {
        if (this->sectionSwitch()["paramLastTime"] != paramLastTime_) this->resetCurModule();
    }
    void doSecAutoStop() override { this->release(); }

    void showFun() override
    {
        Base::showFun();
        this->runCurModule();
    }
    void hideFun() override
    {
        this->stopCurModule();
        Base::hideFun();
    }

private:
    std::int64_t paramLastTime_ = 0;
};

} // namespace game
