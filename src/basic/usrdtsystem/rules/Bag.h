// How items lie in a bag: records {id, num, data} by key, stacked in one of three ways.
//
//     equipment       every piece is a record of its own
//     by time         one record; each unit moves its "endTimeStamp" by the item's "stackingTime"
//     by count        one record for each id and equal extras
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules {

bool hasRunOut(const rt::Value& item, std::int64_t now);
// Known and not run out. What is not stays in the bag, but nobody sees it.
bool isItemLegal(const Tables& tables, const rt::Value& item, std::int64_t now);
bool isTooEarly(const rt::Value& item, std::int64_t now); // to be used

enum UseState
{
    USE_RST_LEGAL = 0,
    USE_RST_NOT_EXIST = -1,
    USE_RST_DATA_INLEGAL = -2,
    USE_RST_CANT_USE = -3,
    USE_RST_TOO_EARLY = -4,
    USE_RST_NUM_NOT_ENOUGH = -5
};
UseState useState(const Tables& tables, const rt::Value& item, int num, std::int64_t now);

// Whether two items lie in one heap, by what they carry beside their id.
bool isSameExtras(const rt::Value& one, const rt::Value& other);
bool isItemEqual(const rt::Value& item, const rt::Key& id, const rt::Value& extras);

enum class Stacking
{
    byCount,
    byTime,
    never
};
Stacking stackingOf(const Tables& tables, const rt::Key& id);

struct Bag
{
    const Tables& tables;
    rt::Value items;
    std::int64_t now;
    rt::Value changed = {}; // where it is given, every change is written there too

    // --- Finding: none when there is no such key
    int count(const rt::Key& id,
              const rt::Value& extras = {}) const; // the items that have all of these, and maybe more
    rt::Key firstKey(const rt::Key& id) const;
    rt::Key equalKey(const rt::Key& id, const rt::Value& extras) const;
    rt::Key newKey() const; // none in a full bag

    // --- Changing: both give what was added or, below 0, removed
    int change(const rt::Key& id, int offset, const rt::Value& extras = {}) const;
    int changeAt(const rt::Key& key, int offset) const;

private:
    int changeTime(const rt::Key& id, int offset) const;
    int add(const rt::Key& id, int amount, const rt::Value& extras) const;
    int remove(const rt::Key& id, int amount, const rt::Value& extras) const;
    bool insert(const rt::Key& id, int num, const rt::Value& extras) const;
    void erase(const rt::Key& key) const;
};

// The pieces of generals are counts by id, and an id without any has no key. Gives the change that was made.
int changePieces(const rt::Value& pieces, const rt::Key& genId, int offset);

} // namespace game::rules
