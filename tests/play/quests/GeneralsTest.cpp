// The events that bring generals or take them: the two sisters, and demon power.
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "sections/jiemeiguiyuan/JieMeiGuiYuan.h"
#include "sections/taipingyaoshu/TaiPingYaoShu.h"
#include "tests/play/quests/Quester.h"

using namespace game;
using rt::Value;

namespace {

struct Sisters : Quester
{
    void openBox(int index, const char* words)
    {
        act(rt::textOf("frames 8\ntap HaoganBox", index, "_QmBoxButton\nuntil text ", words));
    }
};

struct DemonPower : Quester
{
    static Value held() { return record("taipingyaoshu"); }
    void hire(const std::string& id)
    {
        act(R"(control {"give": {"uid": "@", "rewards": [{"type": 301, "id": ")" + id + R"(", "num": 1}]}})");
    }
    void offer(const std::string& where, const std::string& id, int power)
    {
        tapUntil("tap " + where + "\nrest\ntap KivMltUiItem::icon_" + id + "\ntap 确定",
                 [&] { return held()["yaoLi"] == power; });
        EXPECT_FALSE(UGenList::instance().isGenIdExist(id));
        EXPECT_TRUE(MissCondition::instance().genDestoryFun(id, 1));
    }
    bool refusesTo(int action, int index, std::string_view genKey, std::string_view why)
    {
        return refusesEvent(
            "taipingyaoshu", "demonPower",
            rt::textOf(R"({"doType": )", action, R"(, "index": )", index, R"(, "genKey": ")", genKey, R"("})"), why);
    }
};

} // namespace

TEST_F(Sisters, TheElderIsWonByPlayAndTheYoungerLeadsToTheCatalogue)
{
    auto& window = JieMeiGuiYuan::instance();
    begin();
    EXPECT_EQ(window.getHuodongState(), 0);
    byButton("tehui", "jiemeiguiyuan");
    openBox(6, "阮清露的心愿");
    act("tap MsgBox_1\nuntil screen PayList\nback");
    recharge("gold6");
    openBox(6, "妹妹阮清露　好感30");

    act(R"(control {"conquer": {"uid": "@", "num": 3}})");
    for (const char* deed : {"pveFightWin", "ssxy_rightNum"})
        doDeed(deed, 20);
    until([&] { return window.getHuodongState() == 1; });
    openBox(0, "姐姐阮清霜　好感10");
    act("frames 60");
    picture("sisters-boxes");
    openBox(1, "姐姐阮清霜　好感30");
    openBox(2, "姐姐阮清霜　好感60");
    EXPECT_TRUE(refusesEvent("jiemeiguiyuan", "sisters", R"({"taskId": "jmgyDQ"})", "too little"));
    EXPECT_TRUE(refusesEvent("jiemeiguiyuan", "sisters", R"({"taskId": "jmgyDQ1"})", "is not running"));
    EXPECT_TRUE(refusesEvent("jiemeiguiyuan", "sisters", R"({"taskId": "jmgyXQ1", "subqudao": "other"})",
                             "no mission of the sisters"));
    EXPECT_TRUE(
        refuses(60, rt::textOf(R"({"missId": "jmgyDQ", "type": )", int(DoMissionAction::TYPE_DO_MISS_COMPLETE), "}"),
                "cannot be finished"));

    doDeed("hjws_totleKillNum", 500);
    openBox(3, "姐姐阮清霜　好感100");
    EXPECT_EQ(window.getHuodongState(), 1);
    act("tap LingquItem_jmgy_rwdGet\nuntil screen RewardListBox\nframes 60\nback\nuntil text 放心不下妹妹");
    EXPECT_TRUE(UGenList::instance().isGenIdExist("g1210"));
    EXPECT_EQ(window.getHuodongState(), 0);
    byButton("tehui", "jiemeiguiyuan");
    act("frames 60");
    picture("sisters-won");
}

TEST_F(DemonPower, OfferedGeneralsUnlockSlotsAndTheFinalRewardComesOnce)
{
    begin();
    for (const char* id : {"g1004", "g1115", "g1134", "g1224", "g1352", "g1200"})
        hire(id);
    act("event demonPower\npick demonPower\ntap 开始\ntap HeadIteam::slot1\nuntil text 还差120妖力");
    act("tap LingquItem_jmgy_rwdGet\ntap MsgBox_1\nuntil text 尚未圆满");
    EXPECT_TRUE(refusesTo(2, 1, "r5", "locked"));
    EXPECT_TRUE(refusesTo(2, 0, "r4", "another quality"));
    EXPECT_TRUE(refusesTo(1, 0, "k1", "the ruler"));
    EXPECT_TRUE(refusesTo(1, 0, "r99", "is not his"));
    EXPECT_TRUE(refusesTo(3, 0, "", "too weak"));

    offer("TpysDetail_refresh", "g1004", 15);
    const std::string shown = held()["showGenArr"][0].text();
    offer("HeadIteam::slot0", "g1115", 215);
    EXPECT_EQ(GRwdCost::getStockNum(GRwdCost::TYPE_GEN_PIECE, shown), 50);
    EXPECT_EQ(rt::json::write(held()["getGenList"]), "[true,false,false,false,false,false]");
    act("frames 60");
    picture("demon-slots");
    act("tap HeadIteam::slot0\nuntil text 已经换过");
    EXPECT_TRUE(refusesTo(2, 0, "r6", "exchanged"));
    offer("HeadIteam::slot1", "g1134", 415);
    offer("HeadIteam::slot2", "g1224", 615);
    offer("HeadIteam::slot4", "g1352", 815);
    EXPECT_EQ(logged("command", R"("doType":0)"), 1) << "not again after a picker";

    const int gold = Producer::held("userMoney");
    act("tap LingquItem_jmgy_rwdGet\ntap MsgBox_1\nuntil text 重赏已领");
    EXPECT_EQ(Producer::held("userMoney"), gold + 200);
    EXPECT_TRUE(refusesTo(3, 0, "", "was taken"));

    act("home");
    daysLater(2);
    act("pick demonPower\ntap 开始\nuntil text 今日换符 0/3");
    until([] { return held()["getGenList"][0] == false; });
}
