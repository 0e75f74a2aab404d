// Keeps the list of all resources. Resources reads it.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINresList.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConResList final : public ConTable<ConResList>
{
public:
    static constexpr ConAbout about{"ConResList", {"resList", &BINresList::reset, true}};

    void forceResetBINCon(); // after the configuration was replaced
};

} // namespace game
