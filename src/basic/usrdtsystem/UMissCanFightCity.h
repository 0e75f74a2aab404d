// Some cities of the player's own world may not be attacked before a mission is complete. The setting "canFightCity"
// lists by city, under "msgs" and "msgs1", entries {miss, masterId, msg, genId}.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UMissCanFightCity final : public UDtBase
{
public:
    static constexpr auto NAME = "UCanFightCity";
    static UMissCanFightCity& instance() { return rt::singleton<UMissCanFightCity>(); }

    // When the answer is no, a message box tells the player why.
    bool canFightCity(const rt::Key& area, const rt::Key& cityKey) const;

private:
    friend UMissCanFightCity& rt::singleton<UMissCanFightCity>();
    UMissCanFightCity() = default;
};

} // namespace game
