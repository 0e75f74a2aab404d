// Anything that the game gives, takes or sells: an item, wealth, pieces of a general, or a general. GRwdCost.h has the
// types, and builds lists of these.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class ThingRecord : public Record
{
public:
    using Record::Record;

    int type() const { return number("type"); }
    std::string id() const { return textOrEmpty(its()["id"]); }
    std::int64_t num() const { return rt::toInt64(its()["num"]); }
    void setNum(double num) const { set("num", num); }
    rt::Value extras() const { return its()["data"]; } // of an item: its level, its end
};

} // namespace game::rules
