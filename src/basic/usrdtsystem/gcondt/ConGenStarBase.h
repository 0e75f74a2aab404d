// The seven stars, each with the generals who were born under it.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConGenStarBase final : public ConTable<ConGenStarBase>
{
    static constexpr ConPart stars{"jiangXing"};

public:
    static constexpr ConAbout about{"ConGenStarBase"};

    std::string getGenStarName(const rt::Key& genId) const // "" for one who has no star
    {
        for (const rt::Value star : stars("stars").items())
            if (star["genIds"].isArray() && star["genIds"].indexOf(genId) >= 0) return textOrEmpty(star["name"]);
        return {};
    }
    int genClearFMLvLmt() const { return stars.integer("clearFMLvLmt"); } // the level from which a star can be cleared
};

} // namespace game
