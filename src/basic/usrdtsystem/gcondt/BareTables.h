// Tables that start and stop with the others and answer no question: guilds read the general settings, and a fight on
// the grid brings all that it needs.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConGangBase final : public ConTable<ConGangBase>
{
public:
    static constexpr ConAbout about{"ConGangBase"};
};

class ConWarChessSupport final : public ConTable<ConWarChessSupport>
{
public:
    static constexpr ConAbout about{"ConWarChessSupport"};
};

class ConWarChessSkill final : public ConTable<ConWarChessSkill>
{
public:
    static constexpr ConAbout about{"ConWarChessSkill"};
};

} // namespace game
