// One fighter of a side: a general, or the wall of a city (see fight/FightRecord.h). Skills and power stand in the
// record with which he came.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class FighterRecord : public Record
{
public:
    using Record::Record;

    rt::Key general() const { return keyOf(its()["gid"]); } // his key among his owner's generals
    std::string owner() const { return textOrEmpty(its()["masterId"]); }
    bool isCity() const { return its()["isCity"].truthy(); }
    bool hasWit() const { return its()["roleType"].truthy(); } // he strikes with it, others with their arms
    bool hasBow() const { return its()["arrow"] == 1; }
    bool hasWarHorse() const { return its()["fightingHorse"].truthy(); }
    int power() const { return number("zhanli"); }

    // --- As he stands now
    double troops() const { return its()["hp"].number(); }
    double mostTroops() const { return its()["maxHp"].number(); }
    bool hasFallen() const { return its()["die"].truthy(); }
};

} // namespace game::rules
