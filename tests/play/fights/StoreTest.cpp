// The store of the fight that is shown, over the records that the server really sends.
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/BINOBJ/BINstoryListMerge.h"
#include "basic/usrdtsystem/UCityList.h"
#include "sections/fightshowA/data/FightData.h"
#include "tests/play/data/InGame.h"

using namespace game;
using rt::Value;

namespace {

struct FightStore : InGame
{
    void take(std::string_view fields, const rt::Key& city = "cC4_6")
    {
        control(rt::textOf(R"({"fight":{"uid":"@","turn":0,)", fields, "}}"));
        for (const Value fight : UserData::getAreaData(UserData::pveKey(), "fightDataAll").items())
            record = fight;
        show(record, city);
    }
    static void show(const Value& fight, const rt::Key& city = "cC4_6")
    {
        FightData::clear();
        FightData::open(UserData::pveKey(), city, fight);
    }
    void send(int number, const Value& ask)
    {
        ask.set("id", FightData::id());
        ask.set("team", 0);
        NetworkBasic::putCommand(UserData::pveKey(), number, ask);
        sync();
    }

    Value record;
};

} // namespace

TEST_F(FightStore, FollowsTheServerInPlace)
{
    take(R"("fightId":"chuzhen")");
    EXPECT_TRUE(FightData::isMyControl() && FightData::isMyTurn() && !FightData::witness() && FightData::isAI());
    EXPECT_TRUE(!FightData::canAotu() && !FightData::canQuit() && FightData::canSwitch());
    EXPECT_EQ(FightData::tongJiId(), "chuzhen");

    const Value team = FightData::myTeamObj(), role = FightData::enemyTeamObj()["member"][0];
    const int dots = FightData::myDot();
    send(25, rt::json::parse(R"({"acts": [{"member": 0, "jiPos": 2}, {"member": 1, "jiPos": 2}]})"));
    EXPECT_LT(FightData::myDot(), dots);
    EXPECT_TRUE(FightData::isMyTurn()); // until the replay has caught up
    FightData::refreshTurn();
    EXPECT_FALSE(FightData::isMyTurn() || FightData::isMyControl());

    record.set("timeStamp", 1); // as if pushes had been lost
    role.set("hp", -5);
    FightCmd::fightDataError(UserData::pveKey(), "cC4_5", FightData::id());
    sync();
    EXPECT_GE(role["hp"].number(), 0);
    EXPECT_EQ(UserData::getAreaData(UserData::pveKey(), "fightDataAll", FightData::id())["nowTeam"][0], team);

    FightData::clear();
    EXPECT_TRUE(FightData::isOver() && FightData::witness() && !FightData::isMyControl() &&
                FightData::tongJiId().empty());
}

TEST_F(FightStore, KnowsThePlayersPartAndTellsWhatItIsAbout)
{
    take(R"("city":"cC4_6")");
    const std::string city = UCityList::instance().getCityName(UserData::pveKey(), "cC4_6"), me = UserData::uid();
    const struct
    {
        std::string attacker, defender, type;
        int station, myTeam;
        bool showsHead;
        std::string tip;
    } cases[] = {{me, "b", "PVE", 0, 0, false, "正在攻打" + city},
                 {"a", me, "PVP", 1, 1, true, city + "遭到进攻"},
                 {"a", "b", "ShanZei", 2, 0, true, "正在清剿" + city + "的山贼"},
                 {me, "b", "Story", 0, 0, false, "两军对阵，各凭胜负"}};
    for (const auto& [attacker, defender, type, station, myTeam, showsHead, tip] : cases) {
        const Value fight = rt::deepCopy(record);
        fight.set("fightType", type);
        fight.set("watchUids", rt::array({defender, "c"}));
        for (const char* teams : {"startTeam", "nowTeam"}) {
            fight[teams][0].set("id", attacker);
            fight[teams][1].set("id", defender);
        }
        show(fight);
        EXPECT_EQ(std::tuple(int(FightData::selfStation()), FightData::myTeamIndex(), FightData::isShowEnemyHead(),
                             FightData::fightTopTip(), FightData::witnessNum()),
                  std::tuple(station, myTeam, showsHead, tip, 1));
    }
}

TEST_F(FightStore, AdvisesOnlyALordOfSomeCities)
{
    for (const auto& [conquered, isAdvised] : {std::pair{6, false}, {7, true}, {19, false}}) {
        control(rt::textOf(R"({"conquer":{"uid":"@","num":)", conquered, "}}"));
        take(R"("enemy":{"member":[{"id":"jiang0_4"}]})");
        EXPECT_EQ(FightData::showGenMissTip("r1").isRecord(), isAdvised);
        send(26, rt::record());
        EXPECT_TRUE(FightData::isOver() && !FightData::isWin());
        const std::string advice = FightData::showStoryId();
        EXPECT_EQ(advice.starts_with("fightTipStory"), isAdvised) << conquered;
        if (isAdvised) {
            const Value last = BINstoryListMerge::getStoryListObj(advice)["s1"];
            EXPECT_NE(last["sText"].text().find("[cause]"), std::string_view::npos) << "why he has lost";
            EXPECT_EQ(last["selTxt0"], "toBanquet") << "and what to do";
        }
        FightData::setGivingUp(true);
        EXPECT_EQ(FightData::showStoryId(), "");
    }
}
