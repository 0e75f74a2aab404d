/*
 * Fills a half-known area from the tables of cities and generals, first with one of them empty and
 * then with both. The whole result is compared as text, so the order of keys counts too.
 */
#include "utils/user/NewWorld.h"
#include "runtime/value/Json.h"

using rt::Value;

TEST(NewWorld, FillsWhatIsMissing)
{
    const Value cities = rt::json::parse(
        R"({"ver":3,"cC4_5":{"masterId":"user0"},"cC4_6":{"masterId":"uG1"},"cC4_7":{"masterId":"uG1"}})");
    const Value generals = rt::json::parse(R"({"ver":3,"g1":{"masterId":"uG1"}})");
    const Value area = rt::json::parse(R"({"citys":{"cC4_6":{"timeStamp":9}},"basic":{"maxX":4}})"); // sent already
    game::fillNewWorld(area, cities, {}, "me");
    EXPECT_EQ(area.size(), 2); // not without both tables
    game::fillNewWorld(area, cities, generals, "me");
    // ver is no city and is passed over. cC4_6 gets no masterId, as it was there before, and basic
    // gains only maxY.
    EXPECT_EQ(rt::json::write(area),
              R"({"citys":{"cC4_6":{"timeStamp":9},)"
              R"("cC4_5":{"masterId":"me","timeStamp":0,"nearTime":0,"lockTime":0,"status":0,"addObj":{}},)"
              R"("cC4_7":{"masterId":"uG1","timeStamp":0,"nearTime":0,"lockTime":0,"status":0,"addObj":{}}},)"
              R"("basic":{"maxX":4,"maxY":10},"users":{"uUme":{"mainCity":"cC4_5"},"uUuG1":{}},)"
              R"("roles":{"uRuG1":{"g1":{"masterId":"uG1","timeStamp":0}}}})");
    EXPECT_EQ(cities["cC4_5"]["masterId"], "user0"); // the table stays as it was
}
