// The catalogue that takes no money, and the VIP levels.
#include "basic/usrdtsystem/PeiConfig.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "sections/pei/PeiList.h"
#include "tests/play/recharge/Patron.h"
#include "utils/Channel.h"
#include "utils/configure/Configures.h"

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

struct Catalogue : Patron
{
    void open() { act("tap MoneyFoodEtcBar::TopBar_0_0back\nuntil screen PayList"); }
};

} // namespace

TEST_F(Catalogue, FromTheGoldCounterToALevelAndItsGift)
{
    arrive();
    EXPECT_FALSE(PeiList::hasVipRwd());
    const int gold = held("userMoney"), tokens = held("prop1016");
    open();
    act("until text 本地模拟充值，不会收取任何费用\ntap 首次另赠60\nuntil text 这只是模拟\ntap 取消\nframes 6");
    EXPECT_EQ(logged("command", "gold6"), 0);
    act("tap ￥6\ntap 模拟充值\nuntil text 贵宾0级 晋为\ncheck\ntap PeiUI::celebration");
    EXPECT_EQ(held("userMoney"), gold + 120);
    EXPECT_EQ(own("userMoneyReal"), 60);
    EXPECT_EQ(PeiConfig::instance().getMainBody("gold6"), "");
    EXPECT_EQ(PeiList::firstWaitingGift(), 1);

    tapUntil("tap ￥6\ntap 模拟充值", [] { return counted("payTimes_gold6") == 2; });
    EXPECT_EQ(held("userMoney"), gold + 180);
    EXPECT_EQ(counted("payTotal"), 120);
    EXPECT_EQ(UVip::instance().getUsrVipIntegral(), 120);

    act("tap PeiUI::celebration\ntap 贵宾礼遇\nuntil text 贵宾1级\ntap PeiUI_gift\nuntil text 已领取");
    EXPECT_EQ(held("prop1016"), tokens + 2);
    EXPECT_EQ(PeiList::firstWaitingGift(), 2);
    EXPECT_TRUE(refuses(84, R"({"type": 0, "level": 1})", "was taken"));
    EXPECT_TRUE(refuses(84, R"({"type": 0, "level": 9})", "not reached"));
    EXPECT_TRUE(refuses(84, R"({"type": 2, "key": "gold7"})", "not offered"));
    for (int level = 1; level <= ConVipBase::instance().getVipTopLv(); ++level)
        EXPECT_GE(ConVipBase::instance().getVipTequan(level).size(), 3u) << level;
}

TEST_F(Catalogue, WithoutTheServersWordNothingIsSent)
{
    arrive();
    ConSrvCoreBase::instance().getSrvCoreCfg().erase("mockPay");
    open();
    act("until text 本服未开放充值\ntap ￥6\nframes 10");
    EXPECT_EQ(Sections::nearActSection()->name().text(), "PayList");
    EXPECT_EQ(logged("command", "gold6"), 0);
}

TEST_F(Catalogue, ConditionsDecideWhatIsListedAndWhatIsSaidOfIt)
{
    arrive();
    const std::pair<const char*, bool> triples[]{{R"(["function", "caseNone", 1])", false},
                                                 {R"(["function", "casePayNo", "a"])", true},
                                                 {R"(["function", "casePayYes", "a"])", false},
                                                 {R"(["function", "caseIsBanhao"])", true},
                                                 {R"(["banhao", "==", "banhao"])", true},
                                                 {R"(["ver", ">=", "1.3.4"])", true},
                                                 {R"(["ver", ">", "1.3.10"])", true},
                                                 {R"(["ver", "==", 1])", false},
                                                 {R"(["server", "==", 1])", true},
                                                 {R"(["ver", "=", "1.3.4"])", false}};
    for (const auto& [triple, holds] : triples)
        EXPECT_EQ(PeiConfig::compare(parse(triple)), holds) << triple;

    const auto replace = [](const char* name, const char* rows) {
        const Value table = Configures::getConfigure(name, "test");
        table.clear();
        for (const auto& [key, row] : parse(rows).entries())
            table.set(key, row);
    };
    replace("payitemlist", R"({"ver": 3, "never": {"blackList": [{}]},
        "low": {"price": 1, "weight": 1, "blackList": [], "iconUrl": "prop1", "Symbol0": "￥"},
        "high": {"price": 6, "price_tw": 30, "Symbol1_tw": "元", "weight": 2, "blackList": [{"item1": ["ver", "<", "1"]}],
                 "bagList": ["white", "black", "gone", "past", "first"]}})");
    replace("paybaglist", R"({"white": {"comm": "w", "listType": 1}, "black": {"comm": "b", "ruleList": []},
        "past": {"comm": "p", "listType": 1, "ruleList": [{"endDay": "2019-07-19 10:00:00"}]},
        "first": {"comm": "f", "weight": 5, "ruleList": [{"startDay": "2099-01-01 00:00:00"}]}})");
    PeiConfig& catalogue = PeiConfig::instance();
    EXPECT_EQ(catalogue.getMainBody("high"), "");
    const Value list = catalogue.getPayList();
    ASSERT_EQ(list.size(), 2);
    EXPECT_EQ(catalogue.getMainBody("high"), "1.f 2.w ");
    EXPECT_EQ(list[1]["showPrice"], "￥1");
    EXPECT_EQ(list[1]["iconPath"], "textures/propIcon/prop1.atf");
    Channel::sourceObj().set("country", "tw");
    EXPECT_EQ(catalogue.getPayList()[0]["showPrice"], "30元");
    EXPECT_EQ(PeiConfig::getPriceByCountry("low"), 1);
    EXPECT_EQ(PeiConfig::getPrice("high"), 6);
    EXPECT_EQ(PeiConfig::txtFilter("a<b>c+d> <e>"), "ac d> <e>");
}
