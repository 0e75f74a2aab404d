// For developers: asks the server for a fight on a grid, and runs it while the screen is open. It draws nothing, and no
// player finds a way to it.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class SLGDemo final : public ModWinBase
{
public:
    static constexpr auto NAME = "SLGDemo";
    static SLGDemo& instance() { return rt::singleton<SLGDemo>(); }

    static rt::Value createParam() { return rt::record(); }

    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool /*dispose*/) override { release(); }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend SLGDemo& rt::singleton<SLGDemo>();
    SLGDemo() : ModWinBase(NAME) {}

    void doSecAutoStart() override;
    void showFun() override;
    void hideFun() override;
    void initEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    std::int64_t paramLastTime_ = 0;
};

} // namespace game
