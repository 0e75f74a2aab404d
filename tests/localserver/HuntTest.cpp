// The members of a guild, who fight its boss at the same time.
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "localserver/Control.h"
#include "localserver/Fights.h"
#include "localserver/features/guilds.h"
#include "runtime/value/Json.h"
#include "tests/localserver/StoryPlayer.h"

#include <gtest/gtest.h>

using game::NetCCmdType;
using rt::Value;
using rt::json::parse;
using Uids = std::vector<std::string>;

namespace {

constexpr int minute = 60, day = 24 * 60 * minute;

struct Hunt : test::Novice, testing::Test
{
    Hunt() : Novice(1)
    {
        act([](server::Player& master) { server::foundGuild(master, "试剑山庄", "0_0"); });
        for (const std::string& uid : hunters) {
            uid_ = uid;
            act([&](server::Player& he) {
                const auto guild = server::guildIdOf(realm_->player(hunters[0]));
                if (uid != hunters[0]) server::joinGuild(he, guild);
                server::guildOf(he).member(uid).set("score", 200);
            });
            server::control(*world_, rt::record({{"drill", rt::record({{"uid", uid}})}}));
        }
    }

    void openBoss()
    {
        uid_ = hunters[0];
        act([](server::Player& master) { master.give(game::GRwdCost::addGMoneyToParam(10000)); });
        send(NetCCmdType::GANGBOSS_INFO, parse(R"({"type": 2, "hardLevel": 0})"));
    }
    void attack(const Uids& uids)
    {
        for (const std::string& uid : uids) {
            uid_ = uid;
            send(NetCCmdType::START_MISSION_KEY,
                 parse(R"({"missionId": "gangBoss", "fightId": "chifa0", "roleArr": ["r1", "r2"]})"));
        }
    }
    void win(const std::string& uid)
    {
        uid_ = uid;
        act([](server::Player& he) {
            server::Fight fight(he.realm(), he.worldKey(), server::fightOfAttacker(he.realm(), he.uid())["id"]);
            while (!fight.isOver())
                fight.playAlone();
            EXPECT_EQ(fight.record()["winner"], 0);
        });
    }
    // How many each has.
    std::vector<int> prizes() const
    {
        std::vector<int> counts;
        for (const std::string& uid : hunters) {
            counts.push_back(0);
            for (const Value mail : realm_->peek("post" + uid)["list"].items())
                counts.back() += mail["title"].text().ends_with("论功行赏");
        }
        return counts;
    }

    const Uids hunters{uid_, join(), join()};
};

} // namespace

TEST_F(Hunt, PaysAllWhoFoughtTheBossWhileItLived)
{
    using Counts = std::vector<int>;
    openBoss();
    attack(hunters);
    win(hunters[1]);
    win(hunters[0]);
    EXPECT_EQ(prizes(), Counts({0, 0, 0})) << "one is still at it";
    win(hunters[2]);
    EXPECT_EQ(prizes(), Counts({1, 1, 1}));

    letTimePass(day);
    openBoss();
    attack({hunters[1]});
    win(hunters[1]);
    EXPECT_EQ(prizes(), Counts({1, 2, 1})) << "there is nobody to wait for";

    letTimePass(day);
    openBoss();
    attack({hunters[0], hunters[2]});
    win(hunters[2]);
    letTimePass(9 * minute);
    EXPECT_EQ(prizes(), Counts({1, 2, 1}));
    letTimePass(2 * minute);
    EXPECT_EQ(prizes(), Counts({1, 2, 2})) << "who never comes back holds up nobody for long";
    win(hunters[0]);
    letTimePass(day);
    EXPECT_EQ(prizes(), Counts({1, 2, 2}));
}
