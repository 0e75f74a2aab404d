// For developers: asks the server for a fight on a grid, and runs it while the screen is open. It draws nothing, and no
// player finds a way to it.
#pragma once

#include "core/CoverableWin.h"

namespace game {

class SLGDemo final : public CoverableWin
{
public:
    static constexpr auto NAME = "SLGDemo";
    static SLGDemo& instance() { return rt::singleton<SLGDemo>(); }

    static rt::Value createParam() { return rt::record(); }

    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend SLGDemo& rt::singleton<SLGDemo>();
    SLGDemo() : CoverableWin(NAME) {}

    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;
};

} // namespace game
