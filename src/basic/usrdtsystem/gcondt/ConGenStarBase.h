// The seven stars, each with the generals who were born under it.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Stars.h"

namespace game {

class ConGenStarBase final : public ConTable<ConGenStarBase>
{
    static constexpr ConPart stars{"jiangXing"};

public:
    static constexpr ConAbout about{"ConGenStarBase"};

    std::string getGenStarName(const rt::Key& genId) const // "" for one who has no star
    {
        return textOrEmpty(rules::starTypeOf(clientTables(), genId)["name"]);
    }
    rt::Value getStarGenIds(int starIndex) const { return stars("stars", starIndex, "genIds"); }
    int genClearFMLvLmt() const { return stars.integer("clearFMLvLmt"); } // the level from which a star can be cleared
};

} // namespace game
