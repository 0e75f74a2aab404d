// The fights of the story and of the calendar, each fought many times by the rules with what a player then has.
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/localserver/StoryPlayer.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace test;

namespace {

constexpr int players = 3;
constexpr const char* lastOfTheirChapter[]{"cC3_5", "cC3_6", "cC5_4", "cC5_3", "cC6_4", "cC7_4", "cC7_5"};

bool isLast(const Ordeal& one) { return std::ranges::count(lastOfTheirChapter, one.fight); }

} // namespace

TEST(StoryFights, AskForMoreThanTheStrongestFourAtTheEndOfAChapter)
{
    std::map<std::string, std::array<double, leads>> won;
    for (int seed = 1; seed <= players; ++seed) {
        StoryPlayer story({.fightsToAFeast = 2, .times = 20, .plannedTimes = 4}, seed);
        EXPECT_TRUE(story.play());
        for (const Ordeal& one : story.ordeals)
            for (std::size_t lead = 0; lead < leads; ++lead)
                won[isLast(one) ? "last" : one.fight][lead] +=
                    one.courses[lead].won / players / (isLast(one) ? std::size(lastOfTheirChapter) : 1);
    }
    const auto& [oneTap, strongest, planned] = won["last"];
    EXPECT_LT(oneTap, 0.75);
    EXPECT_GT(planned, 0.75);
    for (const auto& [fight, shares] : won)
        if (fight != "last") EXPECT_GT(shares[std::size_t(Lead::strongest)], 0.6) << fight;
}

// But not before it has taught him how.
TEST(StoryFights, StopWhoeverTrainsNobody)
{
    for (int seed = 1; seed <= players; ++seed) {
        StoryPlayer story({.fare = StoryPlayer::pills}, seed);
        EXPECT_FALSE(story.play());
        EXPECT_GE(story.ordeals.back().chapter, 1) << story.ordeals.back().fight;
    }
}

// Prints how each fight goes, as the ground for all tuning, also into build/fights.txt. Other enemies can be tried out
// before they stand in the tables, as StoryPlayer::changeEnemies has it:
//
//     FIGHTS_TRIAL='{"garrisons": {"cC3_6": [1.5, 2]}}' ./test localserver/StoryFightsLong
TEST(StoryFightsLong, AreMeasured)
{
    const char* changes = std::getenv("FIGHTS_TRIAL");
    const int seeds = 4;
    std::map<std::string, std::vector<Ordeal>> rows;
    std::vector<std::string> order;
    for (int seed = 1; seed <= seeds; ++seed) {
        StoryPlayer story({.fightsToAFeast = 2,
                           .times = 40,
                           .plannedTimes = 10,
                           .meetsTrials = !std::getenv("STORY_ONLY"),
                           .changes = rt::json::parse(changes ? changes : "{}")},
                          seed);
        EXPECT_TRUE(story.play());
        for (const auto* list : {&story.ordeals, &story.trials})
            for (const Ordeal& one : *list) {
                const auto name = rt::textOf(list == &story.trials ? "trial " : "", one.fight, " @", one.chapter);
                if (rows[name].empty()) order.push_back(name);
                rows[name].push_back(one);
            }
    }
    std::ostringstream table;
    table << "fight                 enemy |  4 alone: power won% rounds lost% |  all alone: power won% rounds lost% |  "
             "planned: won% rounds lost%\n";
    for (const std::string& name : order) {
        const auto& all = rows[name];
        const auto mean = [&](const auto& of) {
            double sum = 0;
            for (const Ordeal& one : all)
                sum += of(one);
            return sum / double(all.size());
        };
        table << std::left << std::setw(20) << name << std::right << std::fixed << std::setprecision(0) << std::setw(7)
              << mean([](auto& one) { return one.enemysPower; });
        for (const Lead lead : {Lead::oneTap, Lead::strongest, Lead::planned}) {
            table << " | " << std::setprecision(0) << std::setw(7)
                  << mean([&](auto& one) { return one.by(lead).power; }) << std::setw(6)
                  << 100 * mean([&](auto& one) { return one.by(lead).won; }) << std::setprecision(1) << std::setw(6)
                  << mean([&](auto& one) { return one.by(lead).rounds; }) << std::setprecision(0) << std::setw(5)
                  << 100 * mean([&](auto& one) { return one.by(lead).lost; });
        }
        table << "\n";
    }
    std::cout << table.str();
    std::ofstream("build/fights.txt") << table.str();
}
