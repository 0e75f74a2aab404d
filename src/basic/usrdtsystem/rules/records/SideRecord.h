// One side of a fight, as it came or as it stands now (see fight/FightRecord.h).
#pragma once

#include "basic/usrdtsystem/rules/records/FighterRecord.h"

namespace game::rules {

class SideRecord : public Record
{
public:
    using Record::Record;

    static constexpr auto nobody = "uG0";                        // owns the prepared fighters
    std::string uid() const { return textOrEmpty(its()["id"]); } // of its owner
    rt::Value members() const { return its()["member"]; }
    FighterRecord member(int index) const { return members()[index]; }

    // --- Who chooses its skills: a uid, or nobody for the computer
    bool isSteeredBy(const std::string& uid) const { return its()["inputControl"] == uid; }
    bool isComputers() const { return !its()["inputControl"].truthy(); }

    // --- Points for skills
    int points() const { return number("skillDot"); }
    int mostPoints() const { return number("skillDotMax"); }

    // --- Its waves
    int wave() const { return number("sceneNum"); } // on the field, from 0
    int waves() const { return its()["scene"].size(); }
    rt::Value placesWithFallen() const { return its()["roles_backup"]; } // the member at each position

    // --- It may change its places once a turn
    bool hasChangedPlaces() const { return its()["roleMove"].truthy(); }
    void setChangedPlaces(bool has) const { set("roleMove", int(has)); }
};

} // namespace game::rules
