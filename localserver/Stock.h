// What a player owns: wealth in block 9, items and pieces of generals in block 3.
#pragma once

#include "basic/usrdtsystem/rules/Bag.h"
#include "basic/usrdtsystem/rules/records/MainBlock.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"

namespace server {

enum class Caps
{
    hold, // a gain ends at what the coffer and the barn can take; a stock above that stays as it is
    ignore
};

struct Stock
{
    game::rules::Purse main;
    rt::Value things; // block 3
    const game::rules::Tables& tables;
    std::int64_t now; // seconds

    // One record {type, id, num, data}. Errors: a kind that cannot be held here.
    void add(const game::rules::ThingRecord& reward, Caps caps) const;
    bool take(const game::rules::ThingRecord& cost) const; // false when it is not there; some of it may be gone then

    game::rules::Bag bag() const { return {tables, things.ensure("props"), now}; }

private:
    void addWealth(const rt::Key& id, int amount, Caps caps) const;
    bool takeItems(const rt::Key& id, int amount, const rt::Value& extras) const;
    bool takeWealth(const rt::Key& id, int amount) const;
};

} // namespace server
