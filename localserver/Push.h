// What the server tells a client: under a number, keys of an area with their values.
#pragma once

#include "runtime/value/Value.h"

namespace server {

struct Push
{
    int number = 0;
    std::string area;
    rt::Value keys = rt::array(), values = rt::array();
    std::string uid = {}; // for one player alone; none: for everybody who sees the area

    void add(std::string_view key, rt::Value value)
    {
        keys.push(key);
        values.push(std::move(value));
    }
};

} // namespace server
