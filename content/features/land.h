// The land that a player conquers: its cities in the order of the campaign, and the roads between them.
#pragma once

#include "basic/usrdtsystem/rules/Cities.h"
#include "content/make/Feature.h"

namespace content {

struct Lord
{
    const char *uid, *general, *seat; // the name of the city that he holds himself
    const char *near,
        *away; // what his people say when the player is at their gates, and when he is far; "|" parts lines
};

struct City
{
    const char* name;
    int x, y; // make its key
    int lord; // from 1; or one of those below
    int level;
    int east, south;   // from the player's first city
    const char* roads; // to cities before it in the list, by their names
    const char* intro;
    int element = 0;
    game::rules::CityType type = game::rules::CITY_ORDINARY;

    static constexpr int player = -1, nobody = 0, hidden = -2;
    std::string key() const;
    std::string id() const;
    bool canBeOwned() const { return type == game::rules::CITY_ORDINARY && lord != hidden; }
    const Lord* holder() const; // none unless a lord holds it
};

std::span<const City> land();

// --- For every map
// Enters a road into the "pathTo" of both its ends.
void joinByRoad(const rt::Value& oneRow, std::string_view oneKey, const rt::Value& otherRow, std::string_view otherKey);
rt::Value
campaignRowsByKey(); // the rows of the two tables of cities; in the shared world with every road of any season
rt::Value pvpRowsByKey();
Picture cityNamePicture(std::string path, std::string name);

} // namespace content
