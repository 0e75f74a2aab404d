// Marks the time in which the player's stores run: it starts before the first of them and stops after the last.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class ConGameCtrl final : public UDtBase
{
public:
    static ConGameCtrl& instance() { return rt::singleton<ConGameCtrl>(); }

    bool isPrepared() const { return running(); }

private:
    friend ConGameCtrl& rt::singleton<ConGameCtrl>();
    ConGameCtrl() = default;
};

} // namespace game
