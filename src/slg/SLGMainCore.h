// The core of fights on a grid. It reads a fight into the game's situation as soon as its record is there, and ends it
// when the server does not bring one.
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

    bool readFight();
    void await();
    void stopWaiting();

    ISLGExtFtInterface* extension_ = nullptr;
    rt::Key fightId_;
    int framesLeft_ = 0, waitKey_ = 0;
};

} // namespace game
