// What a player owns: wealth in block 9, items and pieces of generals in block 3.
#pragma once

#include "runtime/value/Value.h"

namespace server {

struct Stock
{
    rt::Value main, things; // blocks 9 and 3
    rt::Value items;        // the table "propCon"
    std::int64_t now;       // seconds

    // One record {type, id, num, data}. Errors: a kind that cannot be held here.
    void add(const rt::Value& reward) const;
    bool take(const rt::Value& cost) const; // false when it is not there; some of it may be gone then

private:
    void addItem(const rt::Value& reward, int count) const;
    bool takeItem(const std::string& id, int count) const;
    bool isUsable(const rt::Value& item) const;
};

} // namespace server
