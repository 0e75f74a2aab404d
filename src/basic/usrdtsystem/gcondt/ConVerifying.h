// What must not be seen while the game is under review.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConVerifying final : public ConTable<ConVerifying>
{
public:
    static constexpr ConAbout about{"ConVerifying"};

    rt::Value getIllegalProps() const { return ConPart{"basicPub", "verifying"}("illegalProps"); } // item ids
};

} // namespace game
