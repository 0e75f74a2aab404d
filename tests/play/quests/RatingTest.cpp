// The monthly rating.
#include "sections/yuedanping/ShowJudge.h"
#include "sections/yuedanping/YueDanPing.h"
#include "tests/play/quests/Quester.h"

using namespace game;
using rt::Value;

namespace {

struct Rating : Quester
{
    static YueDanPing& window() { return YueDanPing::instance(); }
    void goToDay(int index) // of the next month
    {
        act("home");
        waitUntil(GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_MONTH_END) + index * 86400 + 10 * 3600);
    }
    bool refusesTo(std::string_view data, std::string_view why)
    {
        return refusesEvent("yuedanping", "rating", data, why);
    }
    static std::string rate(const std::string& uid) { return R"({"doType": 1, "index": 0, "uid": ")" + uid + R"("})"; }
};

} // namespace

TEST_F(Rating, HeRatesOnceADayAndClaimsPlaceAndTitleWhenTheMonthHasTurned)
{
    constexpr int statement = 6;
    arrive();
    goToDay(3);
    for (int i = 0; i < 3; ++i)
        recharge("gold648");
    byButton("tehui", "yuedanping");
    act("tap 入席品评\ntap ShowItem::row0\nuntil text 不可品评自己\ntap ShowItem::row1\nrest\ntap 确定\nuntil closed "
        "ShowJudge");
    EXPECT_EQ(logged("command", R"("doType":1)"), 0) << "nothing was chosen";
    EXPECT_TRUE(refusesTo(rate(UserData::uid()), "himself"));

    const auto said = [] { return rules::Rating::timesSaid(window().rank()[1]["judgeData"], statement); };
    const int before = said();
    tapUntil(rt::textOf("tap ShowItem::row1\nrest\ntap ", ShowJudge::statement(statement), before, "\ntap 确定"),
             [&] { return said() == before + 1; });
    act("until text 今日已评过");
    EXPECT_TRUE(refusesTo(rate(window().rank()[2]["name"].text()), "has rated today"));
    EXPECT_TRUE(refusesTo(R"({"doType": 2, "prizeType": 0})", "not the results days"));
    const std::string other = window().rank()[2]["name"].text();
    goToDay(-1);
    EXPECT_TRUE(refusesTo(rate(other), "nobody is rated today"));
    EXPECT_FALSE(window().hasPrize());

    goToDay(2);
    untilServed([] { return window().hasPrize(); });
    byButton("tehui", "yuedanping");
    const int gold = held("userMoney");
    act("until text 第1名\nrest");
    picture("rating-prize");
    tapUntil("tap YueDanPingPrize_box_QmBoxButton", [&] { return held("userMoney") == gold + 500; });
    EXPECT_TRUE(window().hasPrize());
    tapUntil("tap YueDanPingPrize_box2_QmBoxButton", [] { return !window().hasPrize(); });
    EXPECT_TRUE(refusesTo(R"({"doType": 2, "prizeType": 1})", "was taken"));

    const int asked = logged("command", R"("doType":0)");
    byButton("tehui", "yuedanping");
    act("until text 上月定评\nframes 60");
    picture("rating-final");
    EXPECT_EQ(logged("command", R"("doType":0)"), asked) << "the list of this month is kept";
    act("home");
    daysLater(1);
    byButton("tehui", "yuedanping");
    act("until text 主公的名号：天下父母");
}

TEST(RatingList, AShownValueNeverFallsByMoreThanAQuarter)
{
    const auto shown = [](const char* list) { return YueDanPing::getShowNumArr(rt::json::parse(list)); };
    EXPECT_EQ(shown(R"([{"pay": 1000}, {"pay": 500}, {"pay": 490}, {"pay": 100}])"),
              (std::vector{1000, 750, 562, 421}));
    EXPECT_EQ(shown(R"([{"pay": 1000}, {"pay": 900}, {"pay": 100}])"), (std::vector{1000, 900, 675}));
    EXPECT_TRUE(shown("null").empty());
}
