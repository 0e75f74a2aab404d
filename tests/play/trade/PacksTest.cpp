// The nine packs of every day.
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/rules/DayPacks.h"
#include "sections/batianle/Batianle.h"
#include "tests/play/trade/Trader.h"
#include "utils/Channel.h"

using namespace game;

namespace {

struct DayPacks : Trader
{
    void showTab(int tab) { act(rt::textOf("tap IconOptions::btl_iconOptions", tab, "\nframes 2")); }
    void open(int tab) // the bar scrolls with the choice
    {
        act("tap GBtnList_batianle");
        for (int each = 0; each <= tab; ++each)
            showTab(each);
    }
    static std::vector<std::string> shown() { return Batianle::instance().shownIds(); }
    void takePiece()
    {
        const std::string id = shown().at(0);
        const int before = pieces(id);
        act("tap Batianle::icon0\nuntil screen GenPieceDetail\ntap 领取\nuntil screen Batianle");
        until([&] { return pieces(id) == before + 1; });
        act("frames 3");
    }
};

} // namespace

TEST_F(DayPacks, EachIsClaimedOnceADay)
{
    constexpr struct
    {
        const char *key, *gives;
    } packs[]{{"meirilibao", "food"},       {"zixuansuipian", ""},         {"yipingmeijiu", "prop1008"},
              {"yipingdanyao", "prop1012"}, {"ruanjinlibao", "userMoney"}, {"yuandonglingbao", "prop1302"},
              {"skilllibao", "prop1018"},   {"gongnufangju", ""},          {"wuqimapi", ""}};
    arrive();
    tomorrow();
    act("tap GBtnList_batianle");
    for (int day = 0; day < 2; ++day) {
        if (day) {
            tomorrow();
            act("until text 领取"); // the window has stood open over midnight
        }
        for (int tab = day ? 7 : 0; tab > 0; --tab)
            showTab(tab);
        for (int tab = 0; const auto& [key, gives] : packs) {
            SCOPED_TRACE(rt::textOf(key, " on day ", day));
            showTab(tab++);
            if (key == rules::packs::PIECES) {
                for (int left = 5; left > 0; --left)
                    takePiece();
            } else {
                const std::string id = *gives ? gives : shown().at(1);
                const int before = held(id);
                act("tap 领取\nuntil text 今日已领");
                EXPECT_GT(held(id), before);
            }
            act("until text 今日已领");
            EXPECT_TRUE(refuses(220, rt::textOf(R"({"type": ")", key, R"("})"), "claimed today"));
        }
    }
    act("tap Batianle::close\nuntil closed Batianle");
}

TEST_F(DayPacks, DrawnThingsStayAfterALookAndTheChoiceOutlastsTheWindow)
{
    arrive();
    open(1);
    const auto offered = shown();
    EXPECT_EQ(std::set(offered.begin(), offered.end()).size(), 8u);
    EXPECT_FALSE(std::ranges::count(offered, "g9999") || std::ranges::count(offered, ""));
    act("tap Batianle::icon3\nuntil screen GenPieceDetail\nback\nuntil screen Batianle\nframes 3");
    EXPECT_EQ(shown(), offered);
    takePiece();
    EXPECT_NE(shown(), offered);

    for (int tab = 2; tab <= 7; ++tab)
        showTab(tab);
    act("until text 武官的弓与甲\ntap 换一批\nuntil text 文官的弩与袍\nback\ntap GBtnList_batianle\nuntil text "
        "文官的弩与袍");
    const auto gear = shown();
    EXPECT_TRUE(gear.at(0).starts_with("prop211") && gear.at(1).starts_with("prop221")) << gear[0] << gear[1];
    act("tap Batianle::icon1\nuntil screen PropDetail\nback\nuntil screen Batianle\nframes 3");
    EXPECT_EQ(shown(), gear);
    act("tap 领取\nuntil text 今日已领");
    EXPECT_GE(held(gear[0]), 1);
}

TEST_F(DayPacks, TheServerGivesOnlyWhatIsOffered)
{
    arrive();
    for (const auto& [claim, why] : {
             std::pair{R"({"type": "zixuansuipian", "gid": "g1340"})", "no piece of g1340"},
             {R"({"type": "zixuansuipian", "gid": "g9999"})", "no piece of g9999"},
             {R"({"type": "wuqimapi", "wuqiId": "prop20015", "mapiId": "prop23011"})", "prop20015 is not offered"},
             {R"({"type": "gongnufangju", "roleType": 1, "gongnuId": "prop21011", "fangjuId": "prop22111"})",
              "prop21011 is not offered"},
             {R"({"type": "meirilibao_x"})", "no pack"},
         })
        EXPECT_TRUE(refuses(220, claim, why)) << claim;
    EXPECT_EQ(UAny::instance().getDayAny("zixuansuipian"), 0);

    const rt::Value settings =
        rt::json::parse(R"({"wuqimapi": {"wuqi": "a", "mapi": "b"}, "wuqimapi_abc": {"wuqi": "c"}})");
    EXPECT_EQ(rt::json::write(rules::packs::entry(settings, "wuqimapi", "abc")), R"({"wuqi":"c"})");
    EXPECT_EQ(rules::packs::entry(settings, "wuqimapi", "other")["wuqi"], "a");
}
