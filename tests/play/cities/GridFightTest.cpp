// Fights on a grid: their packed members, their situations, and whole fights by taps against the real server.
#include "localserver/GridOpponent.h"
#include "qmSlg/QmSLGExtFtItf.h"
#include "qmSlg/QmSLGFtCtrl.h"
#include "qmSlg/QmSLGFtDt.h"
#include "qmSlg/QmSLGFtStage.h"
#include "qmSlg/QmSLGSitClass.h"
#include "qmSlg/QmSLGViewPlayer.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "slg/SLGMainCore.h"
#include "tests/play/LiveGame.h"

using namespace game;
using rules::GridFight;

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

namespace {

struct GridDemo : testing::Test, LiveGame
{
    void open()
    {
        act("open SLGDemo {}");
        ASSERT_TRUE(awaitTurn());
    }

    static const GridFight& fight() { return QmSLGFtDt::instance().fight(); }

    // False when the fight is over.
    bool awaitTurn()
    {
        const bool comes = driver.stepUntil(
            [] { return QmSLGFtCtrl::instance().plan().has_value() || screen() == "SLGBatResult"; }, 3000);
        if (!comes) throw rt::Error("it hangs");
        return screen() == "SLGDemo";
    }

    static rt::Point seen(int cell) // beside whoever may stand before its middle
    {
        constexpr double aside = 0.36 * SLGFtObj::cellSide;
        return SlgCamera::getInstance().project(QmSLGFtStage::placeOf(cell) - rt::scene::Vec3(aside, 0, 0));
    }
    void tapCell(int cell) { act(rt::textOf("tap ", int(seen(cell).x), " ", int(seen(cell).y))); }

    void give(const GridFight::Order& order)
    {
        const int before = fight().orders(), from = fight().cellOf({fight().turnOf(), order.member});
        if (order.deed == GridFight::STRIKE && before % 2) {
            QmSLGFtCtrl& hand = QmSLGFtCtrl::instance();
            hand.take(from);
            hand.lead(order.target);
            hand.lead(-1); // beside the board he thinks better of it
            hand.letGo();
            ASSERT_TRUE(hand.plan());
            const rt::Point begin = seen(hand.plan()->order.cell), end = seen(order.target);
            act(rt::textOf("drag ", int(begin.x), " ", int(begin.y), " ", int(end.x), " ", int(end.y), " 10"));
        } else {
            if (QmSLGFtCtrl::instance().plan()->order.member != order.member) tapCell(from);
            if (order.deed != GridFight::STRIKE && order.cell != from) tapCell(order.cell);
            if (order.deed == GridFight::FIRE) act("tap GridFight_huogong");
            for (int times = 0; times < 2 && order.target >= 0; ++times)
                tapCell(order.target);
            if (order.deed == GridFight::GUARD) act("tap GridFight_kanghuo");
            if (order.deed == GridFight::REST) act("tap GridFight_rest");
        }
        ASSERT_TRUE(driver.stepUntil([&] { return fight().orders() > before; }, 600)) << before;
    }
};

} // namespace

TEST_F(GridDemo, HeWhoPlaysWellWinsAndHeWhoOnlyRestsLoses)
{
    start();
    act("enter");
    for (const bool playsWell : {true, false}) {
        // Where the client misses the beginning of the second one, it still holds the first.
        if (!playsWell) act(R"(control {"fault": {"where": "214", "kind": "lose"}})");
        open();
        EXPECT_EQ(fight().orders(), 0);
        while (!HasFatalFailure() && awaitTurn())
            give(playsWell ? server::bestOrder(fight()) : GridFight::Order{QmSLGFtCtrl::instance().plan()->order});
        EXPECT_EQ(fight().winner(), playsWell ? 0 : 1);
        act(playsWell ? "until text 大捷" : "until text 我军武将尽数落马");
        shoot(playsWell ? "gridFightWon" : "gridFightLost");
        act("rest\nback\nuntil closed SLGDemo\nuntil screen worldMap\nrest");
    }
}

TEST_F(GridDemo, OneThatIsLeftIsFoundAsItWas)
{
    start(720, 1280);
    act("enter");
    open();
    EXPECT_EQ(QmSLGSitClass::instance().nowTeams.size(), 2u);
    give({0, 42});
    awaitTurn();
    tapCell(53); // the next one has only considered it
    act("back\nuntil closed SLGDemo");
    EXPECT_TRUE(QmSLGSitClass::instance().nowTeams.empty());
    EXPECT_FALSE(QmSLGExtFtItf::instance().ftArea() || QmSLGExtFtItf::instance().slgMain());

    open();
    EXPECT_EQ(fight().orders(), 1);
    EXPECT_EQ(fight().cellOf({0, 0}), 42);
    EXPECT_EQ(fight().cellOf({0, 1}), 61);
    const ISLGExtFtMember& members = QmSLGExtFtItf::instance().ftMember();
    EXPECT_EQ(QmSLGSitClass::instance().getCGenINFO(members.getMember(0, 0)->get(BINMember::cell)).t, 0);
    EXPECT_FALSE(members.getMember(1, 4) || members.getMember(-1, 0));

    act(R"(control {"fault": {"where": "214", "kind": "lose"}})");
    give({1, 61}); // the client asks for what it has missed
    EXPECT_EQ(fight().orders(), 2);
    EXPECT_FALSE(QmSLGFtCtrl::instance().plan()) << "he considers an order in a situation that is no more";
    act("back\nuntil closed SLGDemo");

    QmSLGExtFtItf::instance().initSLGFight(UserData::pveKey(), "lost");
    act("frames 125");
    EXPECT_FALSE(SLGMainCore::instance().fightId());
}
