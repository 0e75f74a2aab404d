// The wait between the request for a fight and its start: nothing can be touched, and no other screen opens. The
// fight's start closes it; when none comes it closes itself.
#pragma once

#include "core/InputBlock.h"
#include "utils/DelayCall.h"

namespace game {

class WittingFight final : public Section
{
public:
    static constexpr auto NAME = "WittingFight";
    static WittingFight& instance() { return rt::singleton<WittingFight>(); }

    bool reset(const rt::Value&) override
    {
        if (!block_) block_.emplace();
        DelayCall::dlt(timeOut_);
        timeOut_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &WittingFight::onTimeOut), 1, patienceMs);
        return true;
    }

    void stop(bool) override
    {
        DelayCall::dlt(std::exchange(timeOut_, 0));
        block_.reset();
    }

    bool dormant(const rt::Key&) override { return false; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }

private:
    friend WittingFight& rt::singleton<WittingFight>();
    WittingFight() : Section(NAME) {}

    static constexpr int patienceMs = 5000;

    void onTimeOut()
    {
        timeOut_ = 0;
        Sections::backSection();
    }

    std::optional<InputBlock> block_;
    DelayCall::Key timeOut_ = 0;
};

} // namespace game
