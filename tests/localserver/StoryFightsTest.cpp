// The fights of the story and of the calendar, each fought many times by the rules with what a player then has.
#include "localserver/Arena.h"
#include "localserver/Campaign.h"
#include "localserver/features/generals.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/localserver/StoryPlayer.h"

#include <fstream>
#include <gtest/gtest.h>

using namespace test;

namespace {

constexpr const char* lastOfTheirChapter[]{"cC3_5", "cC3_6", "cC5_4", "cC5_3", "cC6_4", "cC7_4", "cC7_5"};

} // namespace

// Whoever looks away loses it more often than not, as the one key seats his men and with all who may go. Who does as
// the story has taught him by then wins in three to five rounds. A fight depends on whom a player has found for it, so
// it takes many of them to tell: of so few, the share for a single fight is off by 5 % (its standard error), that for
// all seven by half of it. So each may pass a half by twice that, but not all together.
TEST(StoryFights, AskForAPlanAtTheEndOfAChapter)
{
    constexpr int players = 40;
    constexpr double half = 0.5, byChance = 0.1;
    std::map<std::string, std::array<double, leads>> won;
    std::map<std::string, double> rounds;
    for (int seed = 1; seed <= players; ++seed) {
        StoryPlayer story({.fightsToAFeast = 2, .times = 9}, seed);
        EXPECT_TRUE(story.play());
        for (const Ordeal& one : story.ordeals) {
            rounds[one.fight] += one.by(Lead::planned).rounds / players;
            for (std::size_t lead = 0; lead < leads; ++lead)
                won[one.fight][lead] += one.courses[lead].won / players;
        }
    }
    double lookingAway = 0;
    for (const auto& [fight, shares] : won) {
        const auto& [oneKey, strongest, planned] = shares;
        EXPECT_GT(planned, 0.75) << fight;
        if (std::ranges::count(lastOfTheirChapter, fight)) {
            EXPECT_LT(std::max(oneKey, strongest), half + byChance) << fight;
            lookingAway += strongest / std::size(lastOfTheirChapter);
            EXPECT_TRUE(rounds[fight] > 3 && rounds[fight] < 5.4) << fight << " takes " << rounds[fight];
        } else {
            EXPECT_GT(strongest, 0.7) << fight;
        }
    }
    EXPECT_LT(lookingAway, half);
}

// Whoever comes with better men than the story expects meets a stronger garrison. But what he gains after a defeat is
// his.
TEST(StoryFights, MeetGarrisonsThatTrainUntilTheyAreAttacked)
{
    struct Rival : Novice
    {
        Rival() : Novice(1) {}
        double garrison() { return server::powerOf(defenders().roleArr); }
        server::Side defenders() { return server::defendersOf(*realm_, player().worldKey(), "cC3_5"); }
        void train(double times)
        {
            act([&](server::Player& he) {
                for (const rt::Value general : he.generals().items())
                    for (const rt::Key attribute : {"cmd", "frc", "iq", "agi"})
                        general.set(attribute, general[attribute].number() * times);
            });
            letTimePass(100);
        }
        void findLeader()
        {
            const rt::Value strong = rt::record({{"cmd", 400}, {"frc", 400}, {"iq", 400}, {"agi", 400}});
            act([&](server::Player& he) { server::recruit(he, "g1134", strong); });
            letTimePass(100);
        }
        void attackInVain()
        {
            act([&](server::Player& he) {
                const rt::Value team = server::bestTeam(he, {}, 1);
                const rt::Value fight =
                    server::openFight(*realm_, {.area = he.worldKey(), .city = "cC3_5", .feature = "conquest"},
                                      server::sideOfGenerals(*realm_, he.worldKey(), uid_, team), defenders());
                server::Fight(*realm_, he.worldKey(), fight["id"]).giveUp(0);
            });
        }
    } rival;
    const double asTheyWere = rival.garrison();
    rival.findLeader();
    EXPECT_EQ(rival.garrison(), asTheyWere) << "the picker lets him lead, so he does not fight";
    rival.train(3);
    const double trained = rival.garrison();
    EXPECT_GT(trained, asTheyWere * 1.05);
    rival.attackInVain();
    EXPECT_EQ(rival.garrison(), trained) << "the defeat names what was recommended";
    rival.train(2);
    EXPECT_LT(rival.garrison(), trained);
}

// But not before it has taught him how.
TEST(StoryFights, StopWhoeverTrainsNobody)
{
    constexpr int players = 8;
    for (int seed = 1; seed <= players; ++seed) {
        StoryPlayer story({.fare = StoryPlayer::pills, .times = 1}, seed);
        EXPECT_FALSE(story.play());
        EXPECT_GE(story.ordeals.back().chapter, 1) << story.ordeals.back().fight;
    }
}

// Prints how each fight goes, as the ground for all tuning, also into build/fights.txt. A boss has only wounds to show.
// Other enemies can be tried out before they stand in the tables, as StoryPlayer::changeEnemies has it:
//
//     FIGHTS_TRIAL='{"garrisons": {"cC3_6": [1.5, 2]}}' ./test localserver/StoryFightsLong
TEST(StoryFightsLong, AreMeasured)
{
    const char* changes = std::getenv("FIGHTS_TRIAL");
    constexpr int seeds = 12;
    std::map<std::string, std::vector<Ordeal>> rows;
    std::vector<std::string> order;
    for (int seed = 1; seed <= seeds; ++seed) {
        StoryPlayer story({.fightsToAFeast = 2,
                           .times = 24,
                           .goesOn = true,
                           .meetsEvents = !std::getenv("STORY_ONLY"),
                           .changes = rt::json::parse(changes ? changes : "{}")},
                          seed);
        EXPECT_TRUE(story.play());
        for (const auto* list : {&story.ordeals, &story.events})
            for (const Ordeal& one : *list) {
                const auto name = rt::textOf(list == &story.events ? "event " : "", one.fight, " @", one.chapter);
                if (rows[name].empty()) order.push_back(name);
                rows[name].push_back(one);
            }
    }
    std::ostringstream table;
    table << "                      enemy |  one key: power won% felled% rounds lost% |  all alone: the same |  "
             "planned\n";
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
        for (const Lead lead : {Lead::oneKey, Lead::strongest, Lead::planned}) {
            const auto column = [&](int width, double value) { table << std::setw(width) << value; };
            table << " |";
            column(7, mean([&](auto& one) { return one.by(lead).power; }));
            column(5, 100 * mean([&](auto& one) { return one.by(lead).won; }));
            column(5, 100 * mean([&](auto& one) { return one.by(lead).felled; }));
            table << std::setprecision(1);
            column(5, mean([&](auto& one) { return one.by(lead).rounds; }));
            table << std::setprecision(0);
            column(4, 100 * mean([&](auto& one) { return one.by(lead).lost; }));
        }
        table << "\n";
    }
    std::cout << table.str();
    std::ofstream("build/fights.txt") << table.str();
}
