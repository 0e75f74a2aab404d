// Money, costs and goods: what can be paid, what the player is told when it cannot, and what may be bought and sold.
#include "basic/GameShell.h"
#include "basic/usrdtsystem/GGoodList.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UCdTime.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/USelling.h"
#include "basic/usrdtsystem/UShopping.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UWealth.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "manager/TalkingDataManager.h"
#include "tests/client/player/Holdings.h"
#include "tests/runtime/app/ScriptedBinding.h"

using namespace game;
using rt::Key;
using rt::Value;

namespace {

// The player taps every button of every box.
struct Purse : Holdings
{
    Purse()
    {
        using Choice = GameShell::Choice;
        const auto tap = [this](const Choice& choice) {
            seen += " [" + choice.tag.text() + "]";
            choice.chosen();
        };
        const auto on = [this](auto work) { return rt::handler(ear.get(), work); };
        GameShell::addFlyMsg = on([this](const std::string& text) { seen += "fly " + text; });
        GameShell::showMsg = on([this](const std::string& text) { seen += "box " + text; });
        GameShell::showConfirmMsg = on([=, this](const std::string& text, const Key&, const Choice& confirm) {
            seen += text;
            tap(confirm);
        });
        GameShell::showChoiceMsg =
            on([=, this](const std::string& text, const Key&, const Choice& one, const Choice& other) {
                seen += text;
                tap(one);
                tap(other);
            });
        GameShell::backToCustSection = on([this](const Key& screen) { seen += " " + screen.text(); });
        GameShell::backToGameMainWindow = on([this] { seen += " main"; });
        GameShell::showSection =
            on([this](const Key& screen, const Value& par) { seen += " " + screen.text() + text(par); });
    }

    // From "9 food 5, 3 wine 1".
    static Value list(std::string_view records)
    {
        const Value all = rt::array();
        for (const auto& record : rt::split(records, ", ")) {
            const auto words = rt::split(record, " ");
            all.push(rt::record({{"type", std::stod(words[0])}, {"id", words[1]}, {"num", std::stod(words[2])}}));
        }
        return all;
    }
    static std::string written(const Value& list)
    {
        const Value all = rt::array();
        for (const Value record : list.items())
            all.push(rt::textOf(record["type"], " ", record["id"], " ", record["num"]));
        return list.isNull() ? "null" : all.join(", ");
    }

    UMoneyFoodEtc& purse = UMoneyFoodEtc::instance();
    const rt::Ref<rt::Counted> ear = rt::make<rt::Counted>();
    std::string seen;
};

} // namespace

TEST_F(Purse, EachLackLeadsToWhereItIsGot)
{
    pushBlock("9", R"({"gameMoney":45,"userMoney":60,"userMoneyReal":50})");
    pushBlock("3", R"({"props":{"a":{"id":"wine","num":2}},"genPieces":{"g1340":1}})");
    given("lackInfo", R"({"3":{"iron":{"infoStr":"dig for [name]"}}})");
    const std::tuple<const char*, bool, const char*> cases[] = {
        {"9 userMoney 110, 3 wine 2, 300 g1340 1", true, ""},
        {"9 gameMoney 60, 9 gameMoney 60", false,
         R"(75 more copper [btn_baocang] TongqianBaocang{} [btn_goto] worldMap Shop{"type":0,"tabIndex":1})"},
        {"3 wine 3, 9 food 1, 9 userMoney 111", false,
         R"(1 more grain [btn_goto] worldMap Shop{"type":0,"tabIndex":0})"},
        {"9 userMoney 111", false, "1 more gold [btn_goto] worldMap PayList{}"},
        {"300 g1340 9, 3 prop1001 5", false, "5 more merit [btn_goto] main GangMainWindow{}"},
        {"300 g1340 9", false, "fly 1 of 9 高烈 piece"},
        {"9 food 1, 3 iron 1", false, "fly dig for iron"},
        {"3 wine 2147483647, 3 wine 2147483647, 3 wine 4", false, "fly 4294967296 more wine"},
        {"9 food 1, 9 userMoneyReal 1", false, ""},
        {"301 g1340 1", false, ""},
        {"9 food -1", false, ""},
    };
    for (const auto& [cost, isEnough, told] : cases) {
        seen.clear();
        EXPECT_EQ(UWealth::instance().tryRemoveCostFromUsrWealth(list(cost)), isEnough) << cost;
        EXPECT_EQ(seen, told) << cost;
    }

    EXPECT_FALSE(UWealth::instance().tryRemoveIndexCostToUsrWealth("nothing"));
    EXPECT_EQ(seen, "box no package nothing");
    pushBlock("9", R"({"gameMoney":50})");
    EXPECT_TRUE(UWealth::instance().tryRemoveIndexCostToUsrWealth("office"));
    EXPECT_EQ(purse.getGameMoney(), 50) << "the test takes nothing";
    EXPECT_EQ(written(GRwdCost::getMultiParam(list("9 food 300"), 1e7)), "9 food 2147483647") << "and never 1";
}

TEST_F(Purse, ListsAreAppliedAsFarAsTheStoresAllow)
{
    pushBlock("9", R"({"gameMoney":950,"food":900,"userMoney":100,"userMoneyReal":20,"vipIntegral":30,"changed":{}})");
    EXPECT_EQ(
        written(GRwdCost::addToUsrWealth(list("9 gameMoney 100, 9 food 10, 3 wine -2, 301 g1000 1, 5 x 1, 9 fame 1"))),
        "9 gameMoney 50, 9 food -100, 3 wine 2, 301 g1000 1");
    EXPECT_EQ(
        written(GRwdCost::removeFromUsrWealth(list("9 gameMoney 1001, 9 userMoney 10, 9 vipIntegral 50, 3 wine 5"))),
        "9 userMoney -10, 9 vipIntegral -30, 3 wine -2");
    EXPECT_EQ(text(block(9)["changed"]), R"({"gameMoney":1000,"food":800,"userMoneyReal":10,"vipIntegral":0})");

    EXPECT_EQ(purse.changeUserMoneyReal(-4) + purse.addUserMoneyReal(-1) + purse.changeUserMoney(-106), -5);
    EXPECT_EQ(UAny::instance().getNormalAny("userMoneyCost"), 4);
    EXPECT_EQ(purse.changeUserMoney(-15), -15);
    EXPECT_EQ(rt::textOf(purse.getUserMoney(), " ", purse.getUserMoneyReal()), "90 0");
}

TEST_F(Purse, HeIsAskedBeforeARewardOverflows)
{
    pushBlock("9", R"({"gameMoney":5100,"food":700,"cofferLv":7,"privilege":{"cofferExtLmt":2}})");
    const UMoneyFoodEtc::Action take = rt::handler(ear.get(), [&] { seen += " taken"; });
    for (const auto& [reward, told] : {std::pair("9 gameMoney 100, 9 food 100, 3 food 1", ""),
                                       {"9 gameMoney 101, 9 food 50, 9 food 51", "foodOverFlowForceDoAction [] taken"},
                                       {"9 gameMoney 101, 9 food 50", "gameMoneyOverFlowForceDoAction [] taken"}})
    {
        seen.clear();
        EXPECT_EQ(purse.isOverFlowIfRwdGot(list(reward), take), *told != 0);
        EXPECT_EQ(seen, told);
    }
}

TEST_F(Purse, GoldReachesAnalyticsAndPointsMakeLevels)
{
    const auto analytics = ScriptedBinding::put(driver, TalkingDataManager::LIBRARY);
    TalkingDataManager::instance().start();
    analytics->take();
    purse.rgstUDtChangeEvt(rt::handler(ear.get(), [&] { seen += "| "; }));
    for (const char* change :
         {R"({"userMoney":100,"userMoneyReal":5})", R"({"userMoney":0})", R"({"food":1})", R"({"a":1})"})
        pushBlock("9", change);
    EXPECT_EQ(seen, "| | | ");
    EXPECT_EQ(analytics->take(), R"(onReward(100,"get") onReward(5,"getReal") onReward(100,"cost"))");

    const UVip& vip = UVip::instance();
    for (const auto& [points, expected] : {std::pair(99, "0 99/100 1"), {100, "1 0/200 2"}, {999, "2 200/200 2"}}) {
        pushBlock("9", rt::textOf(R"({"vipIntegral":)", points, "}"));
        EXPECT_EQ(rt::textOf(vip.getUsrVipLv(), " ", vip.getUsrCurVipLvExtVipIntegral(), "/",
                             vip.getUsrCurVipLvToNextLvMaxIntegral(), " ", UCdTime::instance().getMaxCdTime()),
                  expected);
    }
    for (const auto& [amount, shown] : {std::pair(99'999, "99999"),
                                        {100'000, "10万"},
                                        {129'999, "12.9万"},
                                        {99'999'999, "9999.9万"},
                                        {199'999'999, "1.9亿"},
                                        {-250'000, "-25万"}})
        EXPECT_EQ(ConResortUsrValue::getSortedNumTxt(amount), shown);
}

TEST_F(Purse, GoodsHaveTheirPricesAndDays)
{
    given("goodCon", R"({"ver":1,"nodeExplain":{},
        "a":{"type":3,"goodId":"wine","portionNum":5,"prize":99,"prizeType":3,"discountScale":0.5,"edDayIndex":0},
        "b":{"type":9,"goodId":"food","prize":100,"discountScale":0,"name":"cart","iconId":"s1","pow":1},
        "c":{"type":300,"goodId":"g1340","prize":0},
        "d":{"type":9,"goodId":"vipIntegral","prizeType":5,"vipLmt":1,"cityNumLmt":3},
        "e":{"type":3,"goodId":"spear","prize":5,"prizeType":1,"shopType":1},
        "f":{"type":3,"goodId":"sabre","prize":5,"cityNumLmt":3}})");
    const auto& table = ConGoodBase::instance();
    const int today = GTimer::instance().getGameRealRunDayIndex();
    table.getGoodConfig("b").set("stDayIndex", today + 1);
    table.getGoodConfig("c").set("edDayIndex", today - 1);
    table.getGoodConfig("e").set("edDayIndex", today);
    for (const auto& [id, deal, state] : {std::tuple("a", "3 prop1001 147 for 3 wine 15", 0),
                                          {"b", "9 gameMoney 300 for 9 food 3", -2},
                                          {"c", " for 300 g1340 3", -3},
                                          {"d", "null for null", -10},
                                          {"f", "9 gameMoney 15 for 3 sabre 3", -11},
                                          {"ver", "null for null", -1}})
    {
        EXPECT_EQ(written(table.getBuyMultiGoodCost(id, 3)) + " for " + written(table.getBuyMultiGoodRwd(id, 3)), deal);
        EXPECT_EQ(UShopping::instance().getUsrBuyGoodState(id, 3), state) << id;
    }

    using Term = GoodSltTerm;
    const auto shown = [](const Term& term) {
        std::string all;
        for (const auto& good : GGoodList::instance().getGoodVecMatchTerm(NAME, term))
            all += rt::textOf(good->id().text(), good->isPreView() ? "?" : "", " ");
        return all;
    };
    Term::curGameRunDayIndex = today;
    EXPECT_EQ(shown(Term::getMultiTerm(Term::getShopType(0), Term::getPreShowDays(1))), "b? a ");
    Term::curUsrCityNum = 3;
    EXPECT_EQ(shown(Term::getMultiTerm(Term::getSortTerm(1), Term::getPropsSltTerm(1, 0))), "f e ");
    Term::prizeTypeShopOpen[0] = 0;
    EXPECT_EQ(shown(Term::getPropsSltTerm(1, 0)), "e ");

    const auto wine = GGoodList::instance().getGood(NAME, "a"), cart = GGoodList::instance().getGood(NAME, "b");
    EXPECT_EQ(wine->name() + wine->intro() + wine->iconUrl(), "winesweettextures/propIcon/p1.atf");
    EXPECT_EQ(cart->name() + cart->iconUrl(), "carttextures/goodIcon/s1.atf");
    EXPECT_FALSE(table.getGoodConfig("a").has("iconUrl")) << "nothing is written into the table";
}

TEST_F(Purse, ADailyLimitOpensAgainAtTheServersMidnight)
{
    given("goodCon", R"({"day":{"type":3,"goodId":"wine","sellLmtType":1,"sellLmtNum":5},
        "ever":{"type":3,"goodId":"wine","portionNum":10,"sellLmtType":2,"lmtBy":1,"sellLmtNum":100}})");
    auto& shop = UShopping::instance();
    shop.rgstUDtChangeEvt(rt::handler(ear.get(), [&] { seen += "counted"; }));
    pushBlock("9",
              rt::textOf(R"({"shop":{"propBuyRd":{"wine":{"numTotal":85}},"goodBuyRd":{"day":{"num":2,"numLastTime":)",
                         noon, "}}}}"));
    shop.recordUsrPurchaseHistory("day", 1);
    const auto state = [&] {
        return rt::textOf(GGoodList::instance().getGood(NAME, "day")->stockNum(), " ",
                          shop.getUsrBuyGoodState("day", 2), shop.getUsrBuyGoodState("day", 3), " ",
                          shop.getUsrBuyGoodState("ever", 1), shop.getUsrBuyGoodState("ever", 1 << 30));
    };
    setNow(noon + 12 * 3600 - 1);
    EXPECT_EQ(seen + state(), "counted2 0-4 0-5");
    setNow(noon + 12 * 3600);
    shop.recordUsrPurchaseHistory("day", 1);
    shop.recordUsrPurchaseHistory("ever", 1);
    EXPECT_EQ(state(), "4 00 -5-5");
}

TEST_F(Purse, EquipmentSellsForAPartOfWhatItCost)
{
    auto& selling = USelling::instance();
    for (const auto& [item, state, reward] :
         {std::tuple(R"({"id":"sabre","num":3})", 0, "9 gameMoney 18"),
          {R"({"id":"spear","num":1})", -3, "9 gameMoney 3"},
          {R"({"id":"spear","num":3,"data":{"totalCost":[{"type":3,"id":"iron","num":9}]}})", 0, "3 iron 15"},
          {R"({"id":"wine","num":1})", -4, ""},
          {R"({"id":"junk"})", -2, ""},
          {"null", -1, ""}})
    {
        EXPECT_EQ(selling.getUsrSellPropState(json(item), 3), state) << item;
        EXPECT_EQ(written(selling.getPropObjSellRwd(json(item), 3)), reward) << item;
    }
    selling.recordUsrSellPropHistory("sabre", 2);
    setNow(noon + 86400);
    selling.recordUsrSellPropHistory("sabre", 1);
    EXPECT_EQ(selling.getUsrSellRecordNum("propSellRd", "sabre", "num"), 1);
    EXPECT_EQ(selling.getUsrSellRecordNum("propSellRd", "sabre", "numTotal"), 3);
}
