// What an area knows of one owner of cities, a player or a lord, below its "users".
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class KingdomRecord : public Record
{
public:
    using Record::Record;

    rt::Key mainCity() const { return its()["mainCity"].truthy() ? keyOf(its()["mainCity"]) : rt::Key(); }
    int flag() const { return number("flag"); }

    // --- When each of these ends, in seconds
    rt::Value declarations() const { return its()["xzUsers"]; } // of war, by the enemy's uid
    rt::Value spies() const { return its()["spyCitys"]; }       // by city
};

} // namespace game::rules
