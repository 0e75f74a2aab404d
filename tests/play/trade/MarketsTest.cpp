// Goods are carried from one market to another.
#include "sections/shanggutianxia/TradeBook.h"
#include "tests/play/trade/Trader.h"

using namespace game;
using rt::Value;

namespace {

constexpr auto tea = "prop5002", first = "cC4_5", second = "cC4_6";

struct Markets : Trader
{
    static Value offer(const char* city, const char* good = tea)
    {
        return TradeBook::instance().cityInfo(city)["props"][good];
    }
    void visitMarket(const char* city)
    {
        act(rt::textOf("home\nopen CityDetail {\"cityKey\": \"", city, "\"}\ntap 集市\nuntil screen shanggutianxia"));
        until([&] { return offer(city).isRecord(); });
        act("frames 3");
    }
    void choose(int count)
    {
        act("tap 春茶");
        for (int shown = 1; shown < count; ++shown)
            act("tap slide_add\nframes 6");
    }
    bool refusesDeal(const char* city, int actType, std::string_view goods, std::string_view why)
    {
        return refusesEvent(
            "shanggutianxia", "market_cC4_5",
            rt::textOf(R"({"actType": )", actType, R"(, "cityKey": ")", city, R"(", "tradeObj": )", goods, "}"), why);
    }
};

} // namespace

TEST_F(Markets, TeaGoesFromTheFirstCityToTheSecondAtTheProfitThatWasShown)
{
    arrive();
    act(R"(control {"conquer": {"uid": "@", "num": 2}})");
    tomorrow();
    visitMarket(first);
    act("until text 13:5");
    const int cost = rt::toInt(offer(first)["outPutPrize"]), stock = rt::toInt(offer(first)["stockNum"]);
    int purse = held("gameMoney");
    choose(3);
    act(rt::textOf("until text ▽", 3 * cost, "\ntap sgtx_deal"));
    until([&] { return held(tea) == 3 && offer(first)["stockNum"] == stock - 3; });
    EXPECT_EQ(held("gameMoney"), purse -= 3 * cost);

    visitMarket(second);
    const int price = rt::toInt(offer(second)["inPutPrize"]);
    ASSERT_GT(price, cost);
    act("tap 本城求购");
    choose(2);
    act(rt::textOf("until text 盈利\nuntil text ▽", 2 * (price - cost), "\nuntil text ▽", 2 * price,
                   "\ntap sgtx_deal"));
    until([&] { return held(tea) == 1; });
    EXPECT_EQ(held("gameMoney"), purse + 2 * price);
    act(rt::textOf("frames 3\ntap 我的货栈\nuntil text 成本：▽", cost, "\nuntil text 存货本钱 ▽", cost, "\ncheck"));

    const std::string today = rt::json::write(TradeBook::instance().cityInfo(second)["props"]);
    act("home");
    tomorrow();
    EXPECT_FALSE(offer(first).isRecord());
    visitMarket(first);
    EXPECT_EQ(offer(first)["stockNum"], stock);
    EXPECT_NEAR(rt::toNumber(offer(first)["outPutPrize"]), 150, 30);
    visitMarket(second);
    EXPECT_NE(rt::json::write(TradeBook::instance().cityInfo(second)["props"]), today);
}

TEST_F(Markets, ADealNeedsACountMoneyAndRoomInTheCoffer)
{
    arrive();
    tomorrow();
    visitMarket(first);
    act("tap 春茶\ntap slide_rdc\nuntil text ▽0\ntap sgtx_deal\nframes 5\nuntil text 花费\nback\nframes 3");
    EXPECT_EQ(screen(), "shanggutianxia") << "the back key closes only the pop-up";
    act(rt::textOf(R"(control {"take": {"uid": "@", "costs": [{"type": 9, "id": "gameMoney", "num": )",
                   held("gameMoney"), "}]}}"));
    until([] { return held("gameMoney") == 0; });
    act("frames 3\ntap 春茶\ntap sgtx_deal");
    until([] { return screen() != "shanggutianxia"; });
    act("back\nuntil screen shanggutianxia\nuntil text 花费\ntap 取消");

    give("gameMoney", 900000);
    give("prop5007", 2);
    act("frames 3\ntap 本城求购\ntap 青瓷\ntap sgtx_deal\nuntil text 钱库将满");
    EXPECT_EQ(logged("command", R"("tradeObj")"), 0);
    act("tap 确定");
    until([] { return held("prop5007") == 1; });

    EXPECT_TRUE(refusesDeal(second, 1, R"({"prop5007": 1})", "not the market"));
    EXPECT_TRUE(refusesDeal(first, 1, R"({"prop5007": 1})", "not traded that way"));
    EXPECT_TRUE(refusesDeal(first, 2, R"({"prop5002": 1})", "not traded that way"));
    for (const char* count : {"0", "-1", "1.5", "9999", "\"1\""})
        EXPECT_TRUE(refusesDeal(first, 1, rt::textOf(R"({"prop5002": )", count, "}"), "no such count")) << count;
    EXPECT_TRUE(refusesDeal(first, 2, R"({"prop5007": 2})", "")) << "he has one";
    EXPECT_TRUE(refusesEvent("shanggutianxia", "market_cC4_6", R"({"actType": 0, "cityKey": "cC4_6"})", ""))
        << "not his city";

    give("prop5007", 500);
    act("frames 3\ntap 青瓷\nrest");
    const rt::Point more = play::whereIs("slide_add").value();
    driver.press(more.x, more.y);
    driver.step(300);
    driver.release(more.x, more.y);
    const Value wanted = offer(first, "prop5007");
    act(rt::textOf("until text ▽", wanted["needNum"].number() * wanted["inPutPrize"].number()));
}

TEST_F(Markets, APriceOfYesterdayBringsTodaysListAndNoDeal)
{
    arrive();
    tomorrow();
    visitMarket(first);
    const int yesterdays = rt::toInt(offer(first)["outPutPrize"]);
    act(rt::textOf("tap 春茶\ncontrol {\"clock\": \"", untilMidnight() + 2, "\"}\ntap sgtx_deal"));
    until([&] { return offer(first)["outPutPrize"].orElse(yesterdays) != yesterdays; });
    EXPECT_EQ(held(tea), 0);
    act("frames 3\ntap 春茶\ntap sgtx_deal");
    until([] { return held(tea) == 1; });
}

TEST_F(Markets, TheNextPlayerOfTheDeviceHasAStockOfHisOwn)
{
    const auto registerAs = [&](const char* account) {
        act("tap LoginMainUI_login_accountLogin\ntap LoginAccountUI_email\ntap LoginAccountUI::account");
        for (const char* typed : {account, "redhare", "redhare"})
            act(rt::textOf("frames 3\ntype ", typed, "\nframes 2\nkey 9"));
        act("tap LoginAccountUI_main\nuntil screen worldMap\nhome");
    };
    start(720, 1280);
    registerAs("lu@example.org");
    tomorrow();
    visitMarket(first);
    const int stock = rt::toInt(offer(first)["stockNum"]);
    act("tap 春茶\ntap sgtx_deal");
    until([&] { return offer(first)["stockNum"] == stock - 1; });

    UserData::cleanUser();
    act("until screen Login\ntap LoginMainUI_switch");
    registerAs("cao@example.org");
    EXPECT_FALSE(offer(first).isRecord());
}

TEST_F(Markets, AnAnswerWithoutTodaysPricesIsNotAskedForAgainAtOnce)
{
    arrive();
    tomorrow();
    visitMarket(first);
    Notice::dispatchEvent("atvlistdispatchevt", rt::json::parse(R"({"atvId": "shanggutianxia", "data":
        {"type": 0, "srvSellVal0": 0.0003, "citys": {"cC4_5": {"timeStamp": 5, "props": {"prop5002": {"outPutPrize": 1}}}}}})"));
    EXPECT_EQ(rules::trade::amountOf(TradeBook::instance().worldFigure("srvSellVal", 0), 0), 3);
    act("until text ▽??\ntap 春茶\nframes 30");
    EXPECT_FALSE(offer(first).isRecord());
    until([] { return offer(first).isRecord(); }, 2000); // by the minute's poll
}
