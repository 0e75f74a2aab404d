// What the masters of cities say when the player comes near or goes away.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "runtime/value/Random.h"

namespace game {

class ConCityMasterTalk final : public ConTable<ConCityMasterTalk>
{
public:
    static constexpr ConAbout about{"ConCityMasterTalk"};
    static constexpr auto NEAR = "near", AWAY = "away";

    // Any of his lines; "" when he has none.
    std::string getCityTalk(const rt::Key& cityKey, const rt::Key& master, const rt::Key& type) const
    {
        const rt::Value lines = ConPart{"cityMasterTalk"}(cityKey, master, type);
        return lines.size() ? textOrEmpty(lines[rt::randomIndex(lines.size())]) : "";
    }
};

} // namespace game
