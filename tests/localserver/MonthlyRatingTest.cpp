// The days on which a month's list is final.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Rating.h"
#include "localserver/Commands.h"
#include "localserver/features/recharge.h"
#include "runtime/value/Json.h"
#include "tests/localserver/StoryPlayer.h"

#include <gtest/gtest.h>

using game::rules::Rating;
using rt::Value;

namespace {

struct MonthlyRating : test::Novice, testing::Test
{
    static constexpr int day = 24 * 3600;

    MonthlyRating() : Novice(1) // and on to a first, which is a Sunday
    {
        act([](server::Player& he) { server::recharge(he, "gold6"); });
        while (server::Clock::calendar.reading(world_->clock.seconds()).day() > 1)
            letTimePass(day);
    }
    std::string list(const char* data = R"({"doType": 0})")
    {
        const Value ask = rt::record({{"name", Rating::EVENT}, {"missId", "rating"}, {"data", rt::json::parse(data)}});
        std::string answer;
        act([&](server::Player& he) {
            server::obey(server::allFeatures(), he, game::NetCCmdType::DO_ATV_ACTION, he.worldKey(), ask);
            answer = rt::json::write(he.realm().added().back().values[0]["data"]["lastRank"]);
        });
        return answer;
    }
};

} // namespace

TEST_F(MonthlyRating, StaysAsItIsWhenTheLastWeeksRechargesAreSettled)
{
    const std::string first = list();
    EXPECT_NE(first.find(uid_), first.npos);
    letTimePass(day);
    EXPECT_EQ(list(), first);
}

TEST_F(MonthlyRating, CallsNobodyWhoHasHisPrize)
{
    const auto isCalled = [&] { return player().main().event(Rating::EVENT).has("hasPrizeTime"); };
    EXPECT_TRUE(isCalled());
    list(R"({"doType": 2, "prizeType": 0})");
    EXPECT_FALSE(isCalled()) << "his place has no title";
}
