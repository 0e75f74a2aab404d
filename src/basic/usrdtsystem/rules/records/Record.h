// The records that client and server read everywhere have a view each, with a name and a type for every field:
//
//     for (const CityRecord city : area.cities().items())
//         if (city.isOf(uid)) city.setLevel(city.level() + 1);
//
// A view is the tree's own record, never a copy: whoever sets a field sets it for all. Where there is no record, or it
// lacks the field, one reads 0, "" or nothing. A field that a single place reads needs no name here.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

class Record : public rt::Value
{
public:
    Record() = default;
    template <std::same_as<rt::Value> Any> // no other view: a general is no city
    Record(Any record) : rt::Value(std::move(record))
    {}

protected:
    const rt::Value& its() const { return *this; }
    int number(const auto& field) const { return rt::toInt(its()[field]); }
    std::int64_t time(const auto& field) const { return rt::toInt64(its()[field]); } // seconds; 0: never
};

} // namespace game::rules
