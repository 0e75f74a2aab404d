// The tables of generals and cities in each form of their stores, and the small tables around them.
#include "basic/usrdtsystem/BINOBJ/BINroleAttribute.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "basic/usrdtsystem/gcondt/ConCityMasterTalk.h"
#include "basic/usrdtsystem/gcondt/ConCofferBarn.h"
#include "basic/usrdtsystem/gcondt/ConEquPropBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConGenStarBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "tests/client/tables/Given.h"

using namespace game;
using rt::Value;
using rt::json::parse;

using WorldRules = GivenTables;

// Checks that the rules for generals, cities, battles and equipment give the right answers from
// their stores. Stores come in by two ways: given writes a named configuration that the Con
// classes read, while the BIN tables are filled directly with reset. The Con singletons outlive a
// single test, so each test supplies the stores it relies on before it asks. Many expectations
// join several answers into one string, in which an empty answer leaves no trace.
TEST_F(WorldRules, AnswerAlikeFromBytesFromTheirFileAndFromPlainEntries)
{
    BINlanguage::reset(parse(R"({"pinyin_suipian":"碎片"})"), "");
    // g1 has a name that differs from xing and ming together, which shows the source of an answer.
    // g2 has no name, and c2 lacks an element, to reach the fallbacks.
    const Value generals =
                    parse(R"({"ver":4,"g1":{"name":"陆公","xing":"陆","ming":"衡","zi":"子平","cmdLmt":70,"quality":2,
        "iconId":"gh1","w0TypeList":[0,2],"skillLmtList":[["sk1"]]},"g2":{"xing":"贺兰","ming":"朔风雪"}})"),
                cities = parse(R"({"ver":4,"c1":{"name":"一城","pathTo":["cC1_1"],"element":0},"c2":{"ppX":-5}})"),
                fighters = parse(R"({"ver":4,"f1":{"id":"g1","bnsStr":0.57,"skillList":["sk1"]}})");
    const auto answers = [&](int allowance, bool hasSources) {
        // Both numbers must be set before the resets, since the tables are taken in there.
        // Clearing the count gives each round its full allowance.
        kivObj::nowCreatByte = 0;
        kivObj::maxCreatByte = allowance;
        // Without sources a table receives nothing but the same version, so the entries have to
        // come from what an earlier round stored.
        const auto source = [&](const Value& table) { return hasSources ? table : parse(R"({"ver":4})"); };
        BINgenCon::reset(source(generals), "genCon");
        BINcityCon::reset(source(cities), "cityCon");
        BINroleAttribute::reset(source(fighters), "roleAttribute");
        const auto& table = ConGenBase::instance();
        const Value row = BINgenCon::getObject("g1");
        // By key alone the full name uses "陆公" from name. With the row handed in it uses xing and
        // ming, "陆衡", and the piece name changes its form too.
        return rt::textOf(
            table.getGenFullNameXMZ("g1"), table.getGenPieceName("g1"), "|", table.getGenFullNameXMZ("g1", row),
            table.getGenPieceName("g1", row), "|", table.getGenName("g2"), BINgenCon::getKeyByNode("g2", "name"),
            table.getGenName("g3"), table.isGenLegal("ver"), table.isGenLegal("g9998"), "|", text(row["w0TypeList"]),
            text(table.getSkillLmtList("g1")), text(table.getSkillLmtList("g2")), table.getGenQuality("g1"), "|",
            text(BINcityCon::getObject("c1")), ConCityBase::instance().getCityCfgKeyVal("c2", "element", "none"), "|",
            BINroleAttribute::getObject("f1")["bnsStr"], text(BINroleAttribute::getObject("f2")));
    };
    const std::string expected =
        R"(陆公（子平）陆公 碎片|陆衡（子平）陆衡（碎片）|贺兰朔风雪falsetrue|[0,2][["sk1"]]null2|)"
        R"({"name":"一城","pathTo":["cC1_1"],"element":0}none|0.5699null)";
    EXPECT_EQ(answers(0, true), expected) << "plain";
    // Three tables are reset, so an allowance of 3 is enough for all of them. The next round
    // depends on this one having run.
    EXPECT_EQ(answers(3, true), expected) << "built";
    EXPECT_EQ(answers(0, false), expected) << "from the files";

    // The table was last reset without entries of its own, so setting and deleting must also
    // prevail over what comes from the file.
    BINgenCon::setGen("g1", parse(R"({"name":"新"})"));
    EXPECT_EQ(BINgenCon::getGenName("g1"), "新");
    EXPECT_TRUE(BINgenCon::delGen("g1") && BINgenCon::getObject("g1").isNull());
}

TEST_F(WorldRules, CitiesAreKnownFromTheFirstRefreshOn)
{
    given("cityData", R"({"ver":1,"cC4_5":{"id":"c1"}})");
    given("cityCon", R"({"ver":1,"c1":{"name":"一城"}})");
    auto& cities = ConCityBase::instance();
    cities.init();
    // init alone takes nothing in, although both stores are already written.
    EXPECT_FALSE(cities.isCityLegal("cC4_5") || cities.isCityIdLegal("c1"));
    refresh();
    given("cityData", R"({"ver":2,"cC4_6":{"id":"c2"}})");
    given("cityCon", R"({"ver":2,"c1":{"name":"二城"}})");
    // The stores now hold version 2, but the refresh names neither of them, so the old cities and
    // the old name must stay.
    refresh({"genCon"});
    EXPECT_TRUE(cities.isCityLegal("cC4_5") && !cities.isCityLegal("ver") && cities.getCityName("c1") == "一城");
    refresh({"cityData", "cityCon"});
    EXPECT_TRUE(cities.isCityLegal("cC4_6") && !cities.isCityLegal("cC4_5") && cities.getCityName("c1") == "二城");
}

TEST_F(WorldRules, KeysNamesAndLevelsOfCities)
{
    given("basicPub", R"({"city":{"pvpCityName":{"first":["a","b","c"],"second":["x","y"],"third":["1","2","3","4"]},
        "cityLvCfgArr":[{"genNumLmt":3},{"genNumLmt":5}],"spyCostCfg":{"gameMoneyMultiCityLv":10.5}},
        "coffer":{"gameMoneyLmtArr":[10,20],"topLv":1,"upLvCostArr":["up0","up1"]}})");
    given("cityMasterTalk", R"({"cC1_1":{"uG1":{"near":["halt"],"away":[]}}})");
    const auto& cities = ConCityBase::instance();
    EXPECT_EQ(cities.getCityByXuHao(-3, 5), "cC@3_5");
    // "@" stands for the minus sign in a key. A part that is no number counts as 0, and so do both
    // parts of an empty key.
    for (const auto& [key, x, y] : {std::tuple("cC@3_5", -3, 5), {"cC0_@12", 0, -12}, {"cCx_1", 0, 1}, {"", 0, 0}})
        EXPECT_EQ(cities.cutCityPoint(key), (ConCityBase::Place{x, y})) << key;
    // The sign of a coordinate makes no difference. 8 modulo 3 is 2, the place of "c", and 5
    // modulo 2 is 1, the place of "y". The digit is added just where the last argument is 1.
    EXPECT_EQ(cities.getPvpCityName("cC@8_@5", 1) + cities.getPvpCityNameXY(8, 5, 0), "cy4cy");
    // Levels outside the list take its nearest end: -1 gives 3 and 9 gives 5, hence 3 * 10 + 5.
    EXPECT_EQ(cities.getCityGenNumLmt(-1) * 10 + cities.getCityGenNumLmt(9), 35);
    // Level 2 is multiplied as 3: 10.5 * 3 = 31.5, which is cut to 31.
    EXPECT_EQ(text(cities.getCitySpyCost(2)), R"([{"type":9,"id":"gameMoney","num":31}])");

    const auto& stores = ConCofferBarn::instance();
    // Level 5 is held to the last limit, 20. "up1" is missing from the answer although it is
    // listed, because level 1 is already topLv. The last 0 is the barn, which has no settings
    // here.
    EXPECT_EQ(rt::textOf(stores.getCofferGameMoneyLmt(5), stores.getCofferUpLvCost(-1), stores.getCofferUpLvCost(0),
                         stores.getCofferUpLvCost(1), stores.getBarnFoodLmt(0)),
              "20up00");
    const auto& talk = ConCityMasterTalk::instance();
    EXPECT_EQ(talk.getCityTalk("cC1_1", "uG1", talk.NEAR) + talk.getCityTalk("cC1_1", "uG1", talk.AWAY), "halt");

    given("basicPub", R"({"city":{"pvpCityName":{"first":[]}}})");
    // An empty list of first names yields an empty name, so what remains is the key of the main
    // city.
    EXPECT_EQ(cities.getPvpCityNameXY(1, 1, 1) + cities.getUsrMainCityKey(), "cC4_5");
}

TEST_F(WorldRules, BattlesStarsAndLevelsOfEquipment)
{
    BINgenCon::reset(parse(R"({"ver":1,"g1":{"quality":1},"g2":{"quality":4,"kingSign":1},"g3":{}})"), "");
    given("biography", R"({"bio":{"b1":{}},"bioFight":{"t1":{"fixedGen":["g1","g2","g3"]}}})");
    given("basicPub", R"({"biography":{"general":{"toBioMinGdLmt":[0,2]},"enterBatCost":{"starScale":1.5,
        "kingGenEnterUserMoney":9,"chiefGen":{"gameMoney":[100,200],"food":[1]},"otherGen":{"gameMoney":[10,15]}}}})");
    const auto& lives = ConBiographyBase::instance();
    const auto shown = [](const rules::EntryCost& cost) {
        return rt::textOf(cost.gameMoney, " ", cost.userMoney, " ", cost.food);
    };
    // g2 carries kingSign among the fixed generals, yet userMoney stays 0. In the next call the
    // row handed in carries it and 9 is charged, while the money is 100 * 1.5 = 150.
    EXPECT_EQ(shown(lives.getBioBatEnterCost("t1", "g1")), "232 0 1");
    EXPECT_EQ(shown(lives.getBioBatEnterCost("t1", "g9999", {"g9999"}, {parse(R"({"kingSign":1})")}, 1)), "150 9 1");
    // g2 has quality 4, beyond the two limits, so the last one, 2, follows the key "lz_b1".
    EXPECT_EQ(rt::textOf(lives.getBioBkTextureKey("b1"), lives.getGenToBattleMinGdLmt("g2")), "lz_b12");

    given("activefight", R"({"f1":{"action":[{"aType":"detail"},{"aType":"story","param":{"id":"s1"}}]},"f2":{}})");
    given("jiangXing", R"({"stars":[{"name":"one","genIds":["g1"]},{"name":"two","genIds":["g2"]}]})");
    const auto& fights = ConAtiveFightBase::instance();
    // The story is found by its aType, not by its place, and a fight without actions answers with
    // an empty text.
    EXPECT_EQ(fights.getFightStoryId("f1") + fights.getFightStoryId("f2") +
                  ConGenStarBase::instance().getGenStarName("g2"),
              "s1two");

    BINconsumeCon::reset(parse(R"({"ver":1,
        "zhuangbeiLevel2":{"package":{"packType":1,"type":9,"id":"food","numA":2,"numB":2,"partNum":1}}})"),
                         "");
    // Level 0 has no cost at all and gives null, so callers must check before they index the
    // result as the next line does.
    EXPECT_TRUE(ConEquPropBase::instance().getEquUpToNextLvCost("any", 0).isNull());
    EXPECT_EQ(ConEquPropBase::instance().getEquUpToNextLvCost("any", 7)[0]["num"], 2);
}
