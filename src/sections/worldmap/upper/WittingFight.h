// The wait between the request for a fight and its start: nothing can be touched, and no other screen opens. The
// fight's start closes it; when the server refuses, or none comes, it closes itself. One that comes later still begins.
#pragma once

#include "basic/language/Say.h"
#include "basic/net/logic/PushNotices.h"
#include "core/InputBlock.h"
#include "sections/message/FlyBox.h"
#include "utils/Subscriptions.h"

namespace game {

class WittingFight final : public Section, private Subscriptions
{
public:
    static constexpr auto NAME = "WittingFight";
    static WittingFight& instance() { return rt::singleton<WittingFight>(); }

    bool reset(const rt::Value&) override
    {
        endSubscriptions();
        if (!block_) block_.emplace();
        const auto timeOut = DelayCall::addTimeEvtFun(NAME, rt::handler(this, &WittingFight::giveUp), 1, patienceMs);
        atEnd([timeOut] { DelayCall::dlt(timeOut); });
        listen(Logic99Editor::FIGHT_REFUSED, rt::handler(this, &WittingFight::leave));
        return true;
    }

    void stop(bool) override
    {
        endSubscriptions();
        block_.reset();
    }

    bool dormant(const rt::Key&) override { return false; }
    TopBarType::Word getTopBarValue() const override { return TopBarType::HAS_NO_EFFECT; }

private:
    friend WittingFight& rt::singleton<WittingFight>();
    WittingFight() : Section(NAME) {}

    static constexpr int patienceMs = 5000;

    void leave() { Sections::clearSection(NAME); }

    void giveUp()
    {
        FlyBox::addUnheardMsg(say("map_fight_unheard"), NAME);
        leave();
    }

    std::optional<InputBlock> block_;
};

} // namespace game
