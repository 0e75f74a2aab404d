// A lot is won against the other bidders.
#include "ane/kivpubfun.h"
#include "basic/usrdtsystem/UAny.h"
#include "sections/auctionatv/AuctionAtv.h"
#include "tests/play/trade/Trader.h"
#include "tests/runtime/app/ScriptedBinding.h"

#include <thread>

using namespace game;
using rt::Value;

namespace {

struct Auction : Trader
{
    static Value info() { return AuctionAtv::instance().heldInfo(); }
    static int price() { return rt::toInt(info()["curPrice"]); }
    static bool leads() { return info()["curBidder"] == UserData::uid(); }

    // A few seconds into the first round of a day, whose lot is wine for copper.
    void attend()
    {
        wait(untilMidnight() + 2);
        act("event auction\npick auction\ntap 开始\nuntil text 起拍价：▽2400");
    }
    void bid(const char* button = "出价")
    {
        act(rt::textOf("tap ", button));
        until(&leads);
    }
};

} // namespace

TEST_F(Auction, ABeatenBidComesBackAndTheLastOneWinsTheLot)
{
    arrive();
    attend();
    give("gameMoney", 900000); // beyond the coffer
    const int purse = held("gameMoney"), wine = held("prop1010");
    bid();
    EXPECT_EQ(price(), 2700);
    EXPECT_EQ(held("gameMoney"), purse - 2700);
    const auto refusesBid = [&](const char* lot, int amount, const char* why) {
        return refusesEvent(
            "AuctionAtv", "auction",
            rt::textOf(R"({"actType": 1, "data": {"tarPropId": ")", lot, R"(", "bidPrice": )", amount, "}}"), why);
    };
    EXPECT_TRUE(refusesBid("prop1010", 3000, "leads already"));

    wait(100);
    until([] { return info().isRecord() && !leads(); });
    EXPECT_EQ(held("gameMoney"), purse);
    EXPECT_TRUE(refusesBid("prop1023", price() + 300, "another lot"));
    EXPECT_TRUE(refusesBid("prop1010", price() + 301, "not a step"));
    EXPECT_TRUE(refusesBid("prop1010", price(), "not a step"));

    wait(rt::toInt64(info()["atvTime"]) + 1800 - 55 - now()); // nobody else bids any more
    act("tap AuctionAtv_close\ntap 开始\nuntil text 距落槌：00:\ntap OptionButton::AuctionAtv_steps2_option");
    const int before = price();
    bid("匿名出价");
    EXPECT_EQ(price(), before + 1500);
    act("until text 神秘客\ncheck\nhome");

    wait(60);
    std::this_thread::sleep_for(std::chrono::milliseconds(1500)); // the server looks at the clock once a real second
    act("home\ntap GBtnList_mail\ntap TFTab::MailListWindow_tab1\ntap 竞宝得手\ntap MailDetail_1");
    until([&] { return held("prop1010") == wine + 4; });
    EXPECT_EQ(held("gameMoney"), purse - before - 1500);

    wait(rt::toInt64(info()["atvTime"]) + 3600 - 55 - now()); // the next lot is for gold, which missions count
    visit("auction");
    act("until text 距落槌：00:");
    bid();
    const auto spent = [] { return UAny::instance().getNormalAny("userMoneyCost"); };
    const std::int64_t then = spent() + price();
    wait(60);
    until([&] { return spent() == then; });
}

TEST_F(Auction, WhoComesBackToThePageSeesTheRoundOfNow)
{
    arrive();
    attend();
    act("back\nframes 6");
    wait(3600);
    visit("auction");
    until([] { return info()["round"] == 2; }, 60); // long before the window would ask by itself
    act("until text 百炼钢");

    act("back\nframes 6\n"
        R"(control {"fault": {"where": 86, "kind": "silence", "times": 1}})");
    visit("auction");
    act("tap 出价");
    until([] { return info().isRecord(); }, 60); // though the first answer was lost
}

TEST_F(Auction, AnOpenPageTellsOnceThatTheDayIsOver)
{
    arrive(); // on a Monday, and on Tuesdays there is none
    visit("auction");
    act("tap 开始\nuntil text 距落槌");
    wait(untilMidnight() - 2);
    act("until text 竞宝会此时不开\nuntil text 开始\nframes 2000"); // it goes on asking
    EXPECT_EQ(logged("refusal"), 0);
    act("tap 开始\nuntil text 竞宝会此时不开");
}

TEST(AuctionOverARestart, TheLotIsInTheMail)
{
    Play game;
    constexpr rules::Calendar calendar;
    const std::int64_t today = server::ServerProcess::firstMorning(),
                       nearTheEnd = calendar.startOf(calendar.WEEK, today, 1) + 28 * 60;
    const std::string untilNearTheEnd = rt::textOf("enter\ncontrol {\"clock\": \"", nearTheEnd - today, "\"}\n");
    ASSERT_EQ(game.play(untilNearTheEnd +
                        "event auction\npick auction\ntap 开始\nuntil text 距落槌：00:\ntap 匿名出价\nframes 15"),
              0)
        << game.output();
    ASSERT_TRUE(game.server.stop());
    game.server.start();
    EXPECT_EQ(game.play(untilNearTheEnd + R"(control {"clock": "120"}
pick auction
tap 开始
until text 距落槌
home
tap GBtnList_mail
tap TFTab::MailListWindow_tab1
tap 竞宝得手)"),
              0)
        << game.output();
}

TEST_F(Auction, APhoneRemindsHimOfARoundInWhichHeHasBid)
{
    const auto device = ScriptedBinding::put(driver, kivpubfun::EXTENSION_ID);
    std::vector<int> delays; // ms
    device->meanwhile["kivAlarmNotify"] = [&] {
        const auto& given = device->asked["kivAlarmNotify"];
        if (given[3].text().find("竞宝会") != std::string::npos) delays.push_back(rt::toInt(given[0]));
    };
    const auto remindersLeft = [&] {
        delays.clear();
        act("minimise\nframes 3\nrestore\nframes 3");
        return delays.size();
    };
    rt::Facts::instance().becomeLike("android");
    arrive();
    attend();
    EXPECT_EQ(remindersLeft(), 0u);
    wait(2);
    bid();
    const std::int64_t end = rt::toInt64(info()["atvTime"]) + 1800;
    act("tap AuctionAtv_close\nframes 6\ntap AuctionAtv_close\nuntil closed AuctionAtv");
    ASSERT_EQ(remindersLeft(), 1u);
    EXPECT_NEAR(delays[0] / 1000.0, double(end - 600 - now()), 3);
    wait(end - 890 - now());
    EXPECT_EQ(remindersLeft(), 0u);

    tomorrow(); // what is held is of a day that is over
    visit("auction");
    act("tap 开始\nuntil text 距落槌");
}
