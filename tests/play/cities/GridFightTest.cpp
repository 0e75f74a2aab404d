// Fights on a grid: their packed members, their situations, and the demonstration from the server.
#include "qmSlg/QmSLGExtFtItf.h"
#include "qmSlg/QmSLGSitClass.h"
#include "slg/SLGMainCore.h"
#include "tests/play/LiveGame.h"

using namespace game;

TEST(GridFight, AMemberKeepsWhatFitsHisNodeAndLeavesNothingToTheNext)
{
    auto member =
        BINMember::getObject(rt::json::parse(R"({"state": 300, "cell": 65543, "hp": -5, "cmd": 3, "adf": 4})"));
    EXPECT_EQ(member->get(BINMember::state), 44);
    EXPECT_EQ(member->get(BINMember::cell), 7);
    EXPECT_EQ(member->getFightPower(), 7);

    const auto twin = member->clone();
    twin->set(BINMember::hp, 70000);
    EXPECT_EQ(member->get(BINMember::hp), -5);
    EXPECT_EQ(twin->get(BINMember::cmd), 3);

    member = nullptr;
    EXPECT_EQ(BINMember::getObject(rt::record())->get(BINMember::hp), 0);
    EXPECT_EQ(BINMember::objCreateNum(), 2);
}

TEST(GridFight, CellsNameTheirLastMemberAndNobodyBeyondTheMap)
{
    auto& now = QmSLGSitClass::instance();
    now.resetSitClass(rt::json::parse(R"({"nowTeamNum": 2, "nowTeams": {
        "t0": {"memNum": 2, "m0": {"cell": 5}, "m1": {"cell": 70}}, "t1": {"memNum": 1, "m0": {"cell": 5}}}})"));
    SLGFtMap::ftMapCfg.cellVec.resize(100);
    now.refreshMemberCells();
    now.clone().nowTeams[1].members[0]->set(BINMember::cell, 6);
    SLGFtMap::ftMapCfg.cellVec.resize(64);
    now.refreshMemberCells();
    EXPECT_EQ(now.getCGenINFO(5).t, 1);
    EXPECT_EQ(now.getCGenINFO(6).t, -1);
    EXPECT_EQ(now.getCGenINFO(70).state, 0);
    EXPECT_EQ(now.getCGenINFO(70).m, 1);
}

struct GridDemo : testing::Test, LiveGame
{};

TEST_F(GridDemo, TheServersFightIsReadAndEndsWithTheScreen)
{
    start();
    act("enter\nopen SLGDemo {}\nexpect qmPve@.qmSLGFights.demo.nowTeamNum 2");
    auto& now = QmSLGSitClass::instance();
    ASSERT_TRUE(driver.stepUntil([&] { return now.nowTeams.size() == 2; }, 100));
    EXPECT_EQ(now.nowTeams[0].memNum(), 4);
    EXPECT_GT(now.nowTeams[1].members[0]->getFightPower(), 0);
    EXPECT_GT(now.nowTeams[1].members[0]->get(BINMember::hp), 0);
    const ISLGExtFtMember& members = QmSLGExtFtItf::instance().ftMember();
    EXPECT_EQ(now.getCGenINFO(members.getMember(1, 2)->get(BINMember::cell)).m, 2);
    EXPECT_FALSE(members.getMember(1, 4) || members.getMember(-1, 0));

    act("back\nuntil closed SLGDemo");
    EXPECT_TRUE(now.nowTeams.empty());
    EXPECT_FALSE(QmSLGExtFtItf::instance().ftArea() || QmSLGExtFtItf::instance().slgMain());

    QmSLGExtFtItf::instance().initSLGFight(UserData::pveKey(), "lost");
    act("frames 125");
    EXPECT_FALSE(SLGMainCore::instance().fightId());
}
