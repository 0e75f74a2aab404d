// The enemies of an entry of "activefight", as a formation shows them: the leader or none, then four seats for each
// wave.
#pragma once

#include "basic/component/ftTeam/TeamPst.h"

namespace game {

struct EnemyTeamData
{
    static constexpr auto NAME = "EnemyTeamData";

    // The source holds rows by id that the server has sent; what it lacks comes from the table of fighters.
    static EnemyTeamData getFightTeam(const rt::Value& entry, const rt::Value& source = {});

    FtMembers list;
    rt::Value map = rt::record(); // enemy key to the record that his view reads
};

} // namespace game
