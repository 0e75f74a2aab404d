/*
 * Copies the rows of two tables into an area's tree, in fresh copies that leave the tables
 * untouched. Cities go first and also settle the player's main city; generals are then sorted
 * under their owners.
 */
#include "utils/user/NewWorld.h"

#include "utils/user/UserAreaData.h"

namespace game {

namespace {

using rt::Key;
using rt::Value;

const Key masterId{"masterId"};

// A copy of a row of the table, with the player in the place of "user0".
Value ownCopy(const Value& row, const std::string& uid)
{
    const Value copy = rt::deepCopy(row);
    if (copy[masterId] == "user0") copy.set(masterId, uid);
    return copy;
}

// What is there already stays, so a second run over the same tree adds just the gaps.
void fill(const Value& container, const Key& key, const Value& value)
{
    if (container[key].isNothing()) container.set(key, value);
}

bool isRow(const Key& key, const Value& row) { return row.isRecord() && key != Key("ver") && key != Key("finished"); }

} // namespace

void fillNewWorld(const Value& area, const Value& cityData, const Value& genData, const std::string& uid)
{
    if (!cityData.isRecord() || !genData.isRecord()) return;
    const Value cities = area.ensure("citys"), users = area.ensure("users");
    for (const auto& [key, row] : cityData.entries()) {
        if (!isRow(key, row)) continue;
        const Value city = ownCopy(row, uid);
        // Asks the table's row, since the copy bears the uid by now. With several such cities the
        // first one met becomes the main city, for fill() leaves it alone afterwards.
        if (row[masterId] == "user0") fill(users.ensure(UserAreaData::USERPRE + uid), "mainCity", key);
        for (const Key& field : {Key("timeStamp"), Key("nearTime"), Key("lockTime"), Key("status")})
            city.set(field, 0);
        city.set("addObj", rt::record());
        fill(cities, key, city);
    }
    for (const auto& [key, row] : genData.entries()) {
        if (!isRow(key, row)) continue;
        const Value general = ownCopy(row, uid);
        const std::string owner(general[masterId].text());
        // Another lord gets at least an empty user record, so his generals do not stand there
        // without an owner.
        if (owner != uid) users.ensure(UserAreaData::USERPRE + owner);
        general.set("timeStamp", 0);
        fill(area.ensure("roles", UserAreaData::ROLEPRE + owner), key, general);
    }
    fill(area.ensure("basic"), "maxX", 10);
    fill(area.ensure("basic"), "maxY", 10);
}

} // namespace game
