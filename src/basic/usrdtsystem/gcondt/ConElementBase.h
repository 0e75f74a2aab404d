// The names of the elements.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConElementBase final : public ConTable<ConElementBase>
{
public:
    static constexpr ConAbout about{"ConElementBase"};

    std::string getElementName(int element) const { return ConPart{"basicPub", "element"}.text("elementArr", element); }
};

} // namespace game
