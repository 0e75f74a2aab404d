// Items, lists of rewards and costs, the packages that they are rolled from, and the forge.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConCompose.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/gcondt/RewardPackage.h"
#include "tests/client/tables/Given.h"
#include "utils/ObjectPool.h"
#include "utils/SystemTime.h"

using namespace game;
using rt::Value;
using rt::json::parse;

using Rewards = GivenTables;

namespace {

std::string brief(const Value& list) // "gameMoney 5, food 7"
{
    std::string all;
    for (const Value record : list.items())
        all += rt::textOf(all.empty() ? "" : ", ", record["id"], " ", record["num"]);
    return all;
}

// How often each list came out of a thousand.
std::map<std::string, int> rolls(const char* package)
{
    std::map<std::string, int> all;
    // The package is parsed anew for each roll, so no roll can leave a trace in the next. A roll
    // without rewards is counted under the empty text.
    for (int i = 0; i < 1000; ++i)
        ++all[brief(rollPackage(parse(package)))];
    return all;
}

} // namespace

TEST_F(Rewards, ListsAreBuiltAndCombined)
{
    using List = GRwdCost;
    // An amount of 0 makes no row, which is why the middle one is missing.
    EXPECT_EQ(brief(List::getMoneyFoodParam(5, 0, 7)), "gameMoney 5, food 7");
    // Equal items share a row and a negative number is subtracted: 5 - 2 = 3.
    EXPECT_EQ(brief(List::addFoodToParam(-2, List::addFoodToParam(5))), "food 3");
    // The inner calls run first. Generals are not added up, each keeps a row of its own, and
    // pieces stay apart from the general although the id is the same.
    EXPECT_EQ(
        brief(List::addGenPieceToParam("g1", 4, List::addGeneralToParam("g1", 1, List::addGeneralToParam("g1", 1)))),
        "g1 1, g1 1, g1 4");

    const Value level2 = rt::record({{"lv", 2}}), paid = rt::record({{"totalCost", 5}});
    Value items = List::addPropToParam("p", 1);
    // The list grows in place, so the returned value can be ignored. The plain p joins the first
    // row, the two of level 2 share one, and level 3 opens another. Rows with a totalCost are not
    // joined, even when their extras are the same record.
    for (const Value& extras : {Value(), level2, level2, rt::record({{"lv", 3}}), paid, paid})
        List::addPropToParam("p", 1, extras, items);
    EXPECT_EQ(brief(items), "p 2, p 2, p 1, p 1, p 1");
    // The extras are copied into the row, so a later change to the caller's record does not reach
    // the list.
    EXPECT_NE(items[1]["data"].identity(), level2.identity());

    const Value three = List::addFoodToParam(3);
    // Products are cut to whole numbers, 3 * 2.5 = 7.5 to 7, and do not fall below 1, not even for
    // a factor of 0 or less.
    for (const auto& [times, num] : {std::pair(0.5, 1), {2.5, 7}, {0.0, 1}, {-4.0, 1}})
        EXPECT_EQ(brief(List::getMultiParam(three, times)), rt::textOf("food ", num));
    EXPECT_EQ(brief(three), "food 3") << "what the caller keeps is left alone";
    // The rows of the first list keep their places, and what is new follows: food 3 + 2 = 5, then
    // the money.
    EXPECT_EQ(brief(List::getMixedParam(three, List::getMoneyFoodParam(1, 0, 2))), "food 5, gameMoney 1");
    EXPECT_EQ(List::getMultiParam(nullptr).size() + List::getMixedParam({}, {}).size(), 0);

    // The rows go back to the pool first, so that the next lists can be made from used objects and
    // the count of created ones stands still.
    List::disposePmVec(List::getMoneyFoodParam(1, 2, 3));
    const int made = ObjectPool::objCreateNum();
    List::disposePmVec(List::getMultiParam(List::getMoneyFoodParam(1, 2, 3)));
    EXPECT_EQ(ObjectPool::objCreateNum(), made);
    List::disposePmVec(nullptr);
}

TEST_F(Rewards, PackagesAreRolled)
{
    using Rolls = std::map<std::string, int>;
    // With numA and numB equal the draw is fixed at 50, and partNum doubles it. In the next case a
    // modePar of 0 lets nothing through.
    EXPECT_EQ(rolls(R"({"packType":1,"type":9,"id":"food","numA":50,"numB":50,"partNum":2})"),
              (Rolls{{"food 100", 1000}}));
    EXPECT_EQ(rolls(R"({"packType":1,"id":"food","modePar":0})"), (Rolls{{"", 1000}}));
    const auto between = [](int count, int from, int to) { return count >= from && count <= to; };

    // numB itself is not drawn, so the numbers are 1 and 2. A modePar of 30 means 30 in 100, so
    // about 700 of the 1000 rolls are empty; the bounds lie more than five standard deviations
    // away, which makes a chance failure very rare.
    auto some = rolls(R"({"packType":1,"id":"food","numA":1,"numB":3,"modePar":30})");
    EXPECT_EQ(some.size(), 3u) << "one, two or none, never three";
    EXPECT_TRUE(between(some[""], 620, 780)) << some[""];

    // The entry without a mode comes each time. The entries of mode 1 compete for one place by
    // weight, 1 against 3, so a is expected about 250 times. The inner package wins as a whole,
    // which is why b and c come together.
    auto alternatives = rolls(R"({"package":[{"packType":1,"id":"always"},{"mode":1,"modePar":1,"packType":1,"id":"a"},
        {"mode":1,"modePar":3,"package":[{"packType":1,"id":"b"},{"packType":1,"id":"c"}]}]})");
    EXPECT_EQ(alternatives.size(), 2u);
    EXPECT_TRUE(between(alternatives["always 1, a 1"], 180, 320));
    // No third outcome exists, so the two counts must add up to a thousand.
    EXPECT_EQ(alternatives["always 1, b 1, c 1"], 1000 - alternatives["always 1, a 1"]);
}

TEST_F(Rewards, PackagesAreShownWithTheirChances)
{
    const auto package = parse(R"({"package":[
        {"packType":1,"type":3,"id":"p1","numA":2}, {"packType":1,"type":3,"id":"rare","modePar":30},
        {"mode":1,"modePar":1,"packType":1,"type":3,"id":"p1","numA":3},
        {"mode":1,"modePar":3,"packType":1,"type":9,"id":"food"}]})");
    const auto before = text(package);
    // Rows of one item are joined: p1 has 2 + 3 = 5 pieces, and its chances add up to 1 + 1/4 =
    // 1.25, so gl can exceed 1. Food has the other 3/4 of the weights.
    EXPECT_EQ(text(previewPackage(package)),
              R"([{"num":5,"gl":1.25,"type":3,"id":"p1"},{"num":1,"gl":0,"type":3,"id":"rare"},)"
              R"({"num":1,"gl":0.75,"type":9,"id":"food"}])");
    // Showing a package must leave it as it was, since the same record may be shown or rolled
    // again.
    EXPECT_EQ(text(package), before);
}

TEST_F(Rewards, TheTableOfPackagesIsReadAfterTheLogin)
{
    const auto& table = ConRwdListBase::instance();
    given("consumeCon", R"({"ver":1,"r1":{"package":{"package":[{"packType":1,"type":9,"id":"gameMoney","numA":100},
        {"packType":1,"type":3,"id":"p1","numA":2},{"packType":1,"type":9,"id":"vipIntegral","numA":3}]}}})");
    given("propCon", R"({"p1":{"name":"粮草"}})");
    given("genCon", R"({"g1":{"name":"陆衡"}})");
    ConRwdListBase::instance().init();
    ConGenBase::instance().init();
    // init() does not read the table; the rows appear with the refresh.
    EXPECT_TRUE(table.getRealRwdList("r1").isNull());
    refresh();
    EXPECT_EQ(brief(table.getRealRwdList("r1")), "gameMoney 100, p1 2, vipIntegral 3");
    // Money is written with a sign before the amount, items with their name from propCon and the
    // number after it. vipIntegral is in the list above but is left out of the text.
    EXPECT_EQ(table.getStrById("r1"), "▽100 粮草2");
    EXPECT_EQ(table.getStrByArr(parse(R"([{"type":301,"id":"g1","num":1},{"type":3,"id":"p1","num":6}])")),
              "陆衡 粮草6")
        << "a general is not counted";
    EXPECT_EQ(table.getStrById("none") + table.getStrByArr(nullptr), "");
    EXPECT_TRUE(table.getPreViewRwdList("none").isNull());
    given("consumeCon", R"({"ver":2})");
    // The rows are kept until a refresh names consumeCon, so r1 outlives its table through a
    // refresh for propCon.
    refresh({"propCon"});
    EXPECT_TRUE(table.isRwdIdLegal("r1"));
    refresh({"consumeCon"});
    EXPECT_FALSE(table.isRwdIdLegal("r1"));
}

TEST_F(Rewards, Items)
{
    const auto& items = ConPropBase::instance();
    EXPECT_EQ(items.getPropName("p1") + items.getEquTypeName(0, 1), "");
    given("propCon",
          R"({"ver":1,"p1":{"name":"剑","mainType":1,"prize":50,"iconId":"p1001","quality":0},"p2":{"mainType":3}})");
    given("basicPub", R"({"prop":{"equTypeArr":[["刀","枪"]],"mainWpnDefEquArr":["p1"]}})");
    // The base reward is the prize as money; p2 has no prize and gives an empty list.
    EXPECT_EQ(brief(items.getPropBaseRwd("p1")) + brief(items.getPropBaseRwd("p2")), "gameMoney 50");
    EXPECT_EQ(items.getPropIconUrl("p1"), "textures/propIcon/p1001.atf");
    EXPECT_TRUE(items.isPropForSell("p1") && !items.isPropForSell("p2") && !items.isPropIdLegal("ver"));
    // The default steps in for a missing field, not for a written 0. For an unknown item it is not
    // used at all, and the answer is null.
    EXPECT_EQ(items.getPropCfgKeyVal("p1", "quality", 5), 0);
    EXPECT_EQ(items.getPropCfgKeyVal("p2", "quality", 5), 5);
    EXPECT_TRUE(items.getPropCfgKeyVal("p3", "quality", 5).isNull());
    EXPECT_EQ(items.getEquTypeName(0, 1) + items.getEquTypeDefaultEquipId(0), "枪p1");
}

TEST_F(Rewards, TheForge)
{
    const auto& forge = ConCompose::instance();
    EXPECT_TRUE(forge.getDcmpOptAddCfg(3).isNull() && forge.getTodayComposeList().isNull());
    EXPECT_EQ(forge.getQulityArr()[0]["name"].text(), "三品");
    // The key of the first row is made of quality, mainType, extType and equType; the second row
    // can be found through its fields alone.
    given("decompose", R"({"ver":1,"d_3_1_0_2":{"outPuts":"named"},
        "other":{"quality":4,"mainType":1,"extType":0,"equType":"2","outPuts":"found"}})");
    const auto apart = [&](const char* item) { return text(forge.getDecomposeMaterialCfg(parse(item))["outPuts"]); };
    EXPECT_EQ(apart(R"({"quality":3,"mainType":1,"extType":0,"equType":2})"), R"("named")");
    // There is no row d_4_1_0_2, so the fields are compared. The text "2" matches the number 2,
    // but an item without an equType, as below, matches nothing.
    EXPECT_EQ(apart(R"({"quality":4,"mainType":1,"extType":0,"equType":2})"), R"("found")");
    EXPECT_TRUE(forge.getDecomposeMaterialCfg(parse(R"({"quality":4,"mainType":1,"extType":0})")).isNull());
    given("dcmpOptAdd", R"({"ver":1,"a":{"equips":[1,2,3]},"b":{"equips":[1]}})");
    EXPECT_EQ(forge.getDcmpOptAddCfg(3).size(), 1);

    given("materialQltUp", R"({"ver":1,"steel":{"inPuts":[{"id":"iron","num":5},{"id":"coal","num":2}],
        "cost":{"gameMoney":500,"wood":3}}})");
    // A recipe is found by its first input, so iron leads to steel, while coal, the second, finds
    // nothing. The cost in wood does not appear in costArr.
    const auto better = forge.getMaterialQltUpList("iron");
    EXPECT_EQ(brief(better->materialArr) + "; " + brief(better->outArr) + "; " + brief(better->costArr),
              "iron 5, coal 2; steel 1; gameMoney 500");
    EXPECT_FALSE(forge.getMaterialQltUpList("coal"));

    given("equDrawingCmp",
          R"({"d1":{"quality":1,"outPutRwdId":"r1","inPuts":[7]},"d2":{"quality":2,"cost":{"food":9}}})");
    // The group names a drawing that has no row and names d1 twice, to show how the search deals
    // with both.
    const Value group = parse(R"({"drawings":["d1","d2","gone","d1"]})");
    EXPECT_EQ(forge.getDrawingObj(group)->outPutRwdId, "r1");
    // Without a cost the list is empty but still an array, so callers can walk it unchecked.
    EXPECT_TRUE(forge.getDrawingObj(group)->costArr.isArray());
    // A quality as second argument selects the drawing that has it. Without one the first name in
    // the group decides, so a group that starts with gone, as below, gives nothing, although d1
    // follows.
    EXPECT_EQ(forge.getDrawingObj(group, 2)->tuzhiId + brief(forge.getDrawingObj(group, 2)->costArr), "d2food 9");
    EXPECT_FALSE(forge.getDrawingObj(group, 3) || forge.isQualityValid(group, 3));
    EXPECT_FALSE(forge.getDrawingObj(parse(R"({"drawings":["gone","d1"]})")));

    given("basicPub", R"({"atvList":{"Hecheng":{"equipCompose":[0,1,2,3,4,5,6],"maxFenjie":-2,"minFJquality":0}}})");
    // The list starts with Monday, so Sunday the ninth reads the seventh entry.
    for (const auto& [day, index] : {std::pair(3, 0), {4, 1}, {9, 6}}) { // in January 1972 the third is a Monday
        // 730 days lie between the start of 1970 and that of 1972. The sum is a double because the
        // milliseconds would overflow an int.
        SystemTime::setTimestamp((730.0 + day - 1) * 86'400'000);
        EXPECT_EQ(forge.getTodayComposeList(), index) << day;
    }
    // The digits read 5, 0 and 5: the negative maxFenjie gives way to 5, the written 0 of
    // minFJquality stands, and the missing maxFJquality is 5.
    EXPECT_EQ(forge.getMaxFenjie() * 100 + forge.getMinFJquality() * 10 + forge.getMaxFJquality(), 505);
}
