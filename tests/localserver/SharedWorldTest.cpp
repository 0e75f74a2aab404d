// The lords of the shared world, as somebody meets them who has just begun.
#include "localserver/Campaign.h"
#include "tests/localserver/StoryPlayer.h"

#include <gtest/gtest.h>

using namespace test;

namespace {

constexpr const char *lesserLords[]{"cC1_1", "cC5_1", "cC1_4", "cC5_3"}, *passes[]{"cC2_0", "cC4_4"};

// Wars go on while somebody is there to see them.
struct Witness : Novice
{
    Witness() : Novice(1)
    {
        act([](server::Player& he) { game::rules::PvpStanding(he.block(4)).setForces(1, 1); });
    }
    std::map<std::string, std::string> owners() const
    {
        std::map<std::string, std::string> all;
        for (const auto& [key, city] : realm_->peek(player().pvpKey()).cities().entries())
            all[key.text()] = game::rules::CityRecord(city).owner();
        return all;
    }
    int warsOf(int days)
    {
        constexpr int hour = 3600, step = 20, evening = 2 * hour;
        for (int day = 0; day < days; ++day) {
            letTimePass(12 * hour);
            for (int seconds = 0; seconds < evening; seconds += step)
                letTimePass(step);
            letTimePass(10 * hour);
        }
        return rt::toInt(realm_->hidden()["residentWars"]["count"]);
    }
};

} // namespace

// From the fourth day on, when the fourth chapter is over, he can beat somebody, wherever he has settled. The lords of
// the passes are still ahead of him when the story ends.
TEST(SharedWorld, HasANeighbourForEachNewcomerWhomHeCanBeat)
{
    constexpr int players = 6, fourth = 4;
    std::map<int, std::map<std::string, double>> won;
    for (int seed = 1; seed <= players; ++seed) {
        StoryPlayer story({.fightsToAFeast = 2, .times = 4, .goesOn = true, .meetsLords = true}, seed);
        EXPECT_TRUE(story.play());
        for (const Ordeal& one : story.lords)
            won[one.chapter][one.fight] += one.by(Lead::planned).won / players;
    }
    for (auto& [chapter, shares] : won) {
        for (const char* city : lesserLords)
            if (chapter >= fourth) EXPECT_GT(shares[city], 0.6) << city << " after chapter " << chapter;
        for (const char* city : passes)
            EXPECT_LT(shares[city], 0.5) << city << " after chapter " << chapter;
    }
}

TEST(SharedWorld, KeepsTheLandsThatNewcomersCanWin)
{
    Witness witness;
    const auto before = witness.owners();
    EXPECT_GT(witness.warsOf(4), 12);
    EXPECT_EQ(witness.owners(), before);
}
