// Which parts of the game are open to the player yet. The configuration "moduleOpening" names for each the missions
// that must be done first, {storyId: [...], tips}; what it does not name is open.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class GModuleOpen final : public UDtBase
{
public:
    static constexpr auto NAME = "GModuleOpen";
    static GModuleOpen& instance() { return rt::singleton<GModuleOpen>(); }

    bool isModuleOpened(const rt::Key& module, bool msgIfNot = false) const; // the message says what opens it

private:
    friend GModuleOpen& rt::singleton<GModuleOpen>();
    GModuleOpen() = default;
};

} // namespace game
