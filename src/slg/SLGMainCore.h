// The core of fights on a grid. It knows nothing of the game, only the parts that an extension hands to it, and gives
// them their turns: it waits for the fight's record, has each new order shown, and then lets the player act. A fight
// that the server does not bring ends.
#pragma once

#include "slg/extInterface/ISLGExtFtInterface.h"

namespace game {

class SLGMainCore final : public rt::Counted, public ISLGCoreInterface
{
public:
    static constexpr auto NAME = "SLGMainCore";
    static SLGMainCore& instance() { return rt::singleton<SLGMainCore>(); }

    void initSLGFight(const rt::Key& fightId, ISLGExtFtInterface& extension) override;
    void dispose() override;
    const rt::Key& fightId() const { return fightId_; } // none while it is idle

private:
    friend SLGMainCore& rt::singleton<SLGMainCore>();
    SLGMainCore() = default;

    void readFight();
    void onFrame();
    void await();

    ISLGExtFtInterface* extension_ = nullptr;
    rt::Key fightId_;
    bool isRead_ = false;
    int framesLeft_ = 0, frameKey_ = 0;
};

} // namespace game
