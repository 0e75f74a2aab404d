// The maps can be played: roads lead everywhere and both ways, and the campaign grows harder without a wall.
#include "basic/usrdtsystem/rules/Cities.h"
#include "content/features/features.h"
#include "runtime/value/Convert.h"

#include <set>

using namespace game;
using rt::Key;
using rt::Value;

namespace {

Value table(const std::string& name)
{
    static const auto all = content::makeTables(content::allFeatures(), "content/words");
    return all.at(name);
}

struct Map
{
    Value rows, cities;

    Value row(const Key& key) const { return rows[cities[key]["id"]]; }
    bool canBeOwned(const Key& key) const { return row(key)["type"] == 0 && row(key)["pathTo"].size(); }
    double distance(const Key& one, const Key& other) const
    {
        const auto along = [&](const char* axis) { return row(one)[axis].number() - row(other)[axis].number(); };
        return std::hypot(along("ppX"), along("ppY"));
    }
    // What borders on these cities, through none that cannot be owned.
    std::set<std::string> around(const std::set<std::string>& owned) const
    {
        std::set<std::string> near;
        for (const auto& key : owned)
            if (canBeOwned(key))
                for (const Key& road : rules::roadsFrom(row(key)))
                    if (!owned.contains(road.text())) near.insert(road.text());
        return near;
    }
};

} // namespace

TEST(Land, HasRoadsBothWaysToEveryCity)
{
    for (const auto& [rows, cities, first] : {std::tuple("cityCon", "cityData", "cC4_5"),
                                              {"pvpCityCon", "pvpCityData", "cC0_0"},
                                              {"pvpCityCon_new", "pvpCityData_new", "cC0_0"}})
    {
        const Map map{table(rows), table(cities)};
        std::set<std::string> reached{first};
        for (auto next = map.around(reached); !next.empty(); next = map.around(reached))
            reached.merge(next);

        for (const auto& [key, city] : map.cities.entries()) {
            SCOPED_TRACE(std::string(rows) + " " + key.text());
            EXPECT_NE(reached.contains(key.text()), key == "cC9_9");
            for (const Key& road : rules::roadsFrom(map.row(key))) {
                EXPECT_EQ(std::ranges::count(rules::roadsFrom(map.row(road)), key), 1) << road.text();
                EXPECT_LT(map.distance(key, road), 1900) << road.text();
            }
            for (const auto& [other, ignored] : map.cities.entries())
                EXPECT_TRUE(other == key || map.distance(key, other) > 600) << other.text();
        }
    }
}

TEST(Land, LeadsThroughItsCampaignWithAChoiceAtEachStep)
{
    const Map map{table("cityCon"), table("cityData")};
    const Value settings = table("basicPub")["city"], targets = settings["attackList"];
    std::set<std::string> owned{"cC4_5"};
    EXPECT_EQ(targets[0], "cC4_6");
    for (int i = 0; i < targets.size(); ++i) {
        auto choice = map.around(owned);
        std::erase_if(choice, [&](const auto& key) { return !map.canBeOwned(key); });
        EXPECT_TRUE(choice.contains(targets[i].text())) << targets[i].text();
        EXPECT_GE(int(choice.size()), std::min(2, targets.size() - i)) << targets[i].text();
        owned.insert(targets[i].text());
    }
    EXPECT_EQ(settings["maxPveCity"], owned.size());
    for (const auto& [key, city] : map.cities.entries()) {
        EXPECT_EQ(owned.contains(key.text()), map.canBeOwned(key)) << key.text();
        EXPECT_EQ(table("consumeCon").has("shanshen" + city["id"].text()),
                  rules::yieldsDropOuts(rt::toInt(map.row(key)["type"])));
    }
}
