// The choice of a team for a fight of "activefight", and the command that sends it there. The guild's boss shares both
// with all other activity fights.
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "sections/general/slt/GeneralSltWindow.h"

namespace game::fightTeam {

constexpr int XINGDONGLI = 2; // the action points that each general needs

int powerAgainst(const rt::Value& entry); // what is recommended
Generals standingIn(const City& city, bool mustBeFree);

// What both pickers ask. The march is priced by that city.
GenSltRequest requestFor(const rt::Value& entry, Generals candidates, const rt::Ref<City>& priced);

void send(const rt::Key& area, const rt::Value& entry, const rt::Key& fightId, const rt::Key& missId,
          const FtMembers& team);

} // namespace game::fightTeam
