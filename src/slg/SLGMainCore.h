// The core of fights on a grid. It reads a fight into the game's situation as soon as its record is there, and ends it
// when the server does not bring one.
#pragma once

#include "slg/extInterface/ISLGExtFtInterface.h"
#include "utils/Subscriptions.h"

namespace game {

class SLGMainCore final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "SLGMainCore";
    static SLGMainCore& instance() { return rt::singleton<SLGMainCore>(); }

    void initSLGFight(const rt::Key& fightId, ISLGExtFtInterface& extension);
    void dispose();
    const rt::Key& fightId() const { return fightId_; } // none while it is idle

private:
    friend SLGMainCore& rt::singleton<SLGMainCore>();
    SLGMainCore() = default;

    bool readFight();
    void await();

    ISLGExtFtInterface* extension_ = nullptr;
    rt::Key fightId_;
    int framesLeft_ = 0;
};

} // namespace game
