// The shops whose offers change.
#include "tests/play/trade/Trader.h"

using namespace game;
using rt::Value;

namespace {

struct Stalls : Trader
{
    void confirm(const std::string& button, const std::function<bool()>& isDone)
    {
        act("tap " + button + "\ntap 确定");
        until(isDone);
        act("frames 6");
    }
    void settle()
    {
        arrive();
        tomorrow();
        give("userMoney", 2000);
    }
};

} // namespace

TEST_F(Stalls, ASlotIsChangedAndBoughtUpToItsLimit)
{
    const auto slot = [] { return record("weiwuyouyou")["zhenxuan"]; };
    const auto offered = [&] { return slot()["salePropArr"][0]["id"].text(); };
    settle();
    visit("poet");
    act("tap 开始\nuntil text 0/3");
    until([&] { return !offered().empty(); });
    const int copper = held("gameMoney"), gold = held("userMoney");
    for (int i = 0; i < 3; ++i) {
        const std::string before = offered();
        confirm("zhenxuan_refresh", [&] { return offered() != before; });
    }
    EXPECT_EQ(held("gameMoney"), copper - 3 * 800);

    act("tap WwyyItem::zhenxuan\nuntil screen PropMiniDetail\nback\ntap zhenxuan_buy\ntap 取消\nframes 6");
    const int before = pieces(offered());
    for (int bought = 1; bought <= 3; ++bought)
        confirm("zhenxuan_buy", [&] { return slot()["buyNum"] == bought; });
    EXPECT_EQ(pieces(offered()), before + 6);
    EXPECT_EQ(held("userMoney"), gold - 60 - 90 - 120);
    act("until text 3/3\ntap zhenxuan_refresh\nuntil text 不再更换\ncheck");
    for (const char* action : {"1", "2"})
        EXPECT_TRUE(refusesEvent("weiwuyouyou", "poet",
                                 rt::textOf(R"({"actType": )", action, R"(, "data": {"tabID": "zhenxuan"}})"),
                                 "nothing is left"));
    EXPECT_TRUE(refusesEvent("weiwuyouyou", "poet", R"({"actType": 2, "data": {"tabID": "time"}})", "nothing is left"));

    tomorrow();
    visit("poet");
    until([&] { return slot()["buyNum"] == 0; });
}

TEST_F(Stalls, ABoxIsBoughtOnceAndAPieceFiveTimesADay)
{
    const auto boxes = [] { return record("tgzgsjjt")["tgzg"]; };
    const auto pond = [] { return record("tgzgsjjt")["sjjt"]; };
    settle();
    visit("angler");
    act("tap 前去看看\nuntil text ¤70");
    const int gold = held("userMoney"), good = rt::toInt(boxes()["buyIndexArr"][5]);
    confirm("reward5", [&] { return boxes()["buyTimeArr"][good] == 1; });
    EXPECT_EQ(held("userMoney"), gold - 70) << "the price of its row";
    act("tap reward5\nframes 6");
    EXPECT_EQ(screen(), "tgzgsjjt");
    EXPECT_TRUE(refusesEvent("tgzgsjjt", "angler", rt::textOf(R"({"act": 2, "type": "sjjt", "index": )", good, "}"),
                             "sold out"));
    EXPECT_TRUE(refusesEvent("tgzgsjjt", "angler", R"({"act": 2, "index": 6})", "no choice"));
    tomorrow();
    act("tap 前去看看\ntap reward5\ntap 取消\nframes 6"); // it has opened anew under his eyes

    visit("pond"); // the back key has left the window standing
    act("until text 池水如镜\ntap 前去看看\nuntil text ▽500");
    const std::string general = pond()["rewardList"][0].text();
    const int before = pieces(general);
    for (int bought = 0; bought < 5; ++bought) {
        act(rt::textOf("tap reward0\nuntil text ", bought, "/5\ntap 确定"));
        until([&] { return pieces(general) == before + bought + 1; });
        act("frames 6");
    }
    EXPECT_TRUE(refusesEvent("tgzgsjjt", "pond", R"({"act": 2, "index": 0})", "sold out"));
    const rt::Point piece = play::whereIs("TSRewardBaseItem::genPiece_reward1").value();
    driver.press(piece.x, piece.y);
    give("food", 1);
    driver.step(3);
    driver.release(piece.x, piece.y);
    act("until screen PropMiniDetail\nback\nuntil text ▽500\ncheck");

    tomorrow();
    visit("pond");
    until([&] { return pond()["buyTimesArr"][0] == 0; });
    visit("angler");
    until([&] { return boxes()["buyTimeArr"].indexOf(1) < 0; });
}

TEST_F(Stalls, AQuestionAboutYesterdaysGoodBuysNoneOfToday)
{
    const struct
    {
        const char *event, *enter, *good;
    } shops[]{{"poet", "tap 开始\nuntil text 0/3", "zhenxuan_buy"},
              {"angler", "tap 前去看看\nuntil text ¤70", "reward5"},
              {"pond", "tap 前去看看\nuntil text ▽500", "reward0"}};
    arrive();
    give("userMoney", 2000);
    for (const auto& [event, enter, good] : shops) { // all are open on the next day, too
        visit(event);
        act(rt::textOf(enter, "\ntap ", good));
        const auto purse = [] { return held("userMoney") + held("gameMoney") + held("food"); };
        const int before = purse();
        wait(untilMidnight() + 2);
        act("tap 确定\nframes 40\nrest");
        sync();
        EXPECT_EQ(purse(), before) << event;
    }
}
