// The bag and the pieces of generals: how things stack, what lists show, and what the forge makes of them.
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UCompose.h"
#include "basic/usrdtsystem/UGenPieceList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "tests/client/player/Holdings.h"

using namespace game;
using rt::Value;
using Term = PropSltTerm;

namespace {

struct Bag : Holdings
{
    // Without the keys, which are drawn at random.
    static std::string recordsIn(const Value& pack)
    {
        std::string all;
        for (const auto& [key, record] : pack.entries())
            all += text(record);
        return all;
    }
    std::string keysOf(const Term& term)
    {
        std::string keys;
        for (const auto& prop : bag.getPropVecMatchTerm(NAME, term))
            keys += prop->propKey().text();
        return keys;
    }

    UPropList& bag = UPropList::instance();
    const rt::Ref<rt::Counted> ear = rt::make<rt::Counted>();
};

} // namespace

TEST_F(Bag, ThingsStackByCountByTimeOrNotAtAll)
{
    struct Case
    {
        const char *before, *id;
        int offset;
        const char* extras;
        int made;
        const char* after;
    };
    const Case cases[] = {
        {R"({"a":{"id":"wine","num":1}})", "wine", 3, "null", 3, R"({"id":"wine","num":4})"},
        {R"({"a":{"id":"wine","num":1}})", "wine", 3, R"({"lv":2})", 3,
         R"({"id":"wine","num":1}{"id":"wine","num":3,"data":{"lv":2}})"},
        {R"({"a":{"id":"wine","num":1,"data":{"gy":1}}})", "wine", 1, R"({"lv":0})", 1,
         R"({"id":"wine","num":2,"data":{"gy":1}})"},
        {R"({"a":{"id":"wine","num":1,"data":{}}})", "wine", -1, R"({"startTimeStamp":0})", 0,
         R"({"id":"wine","num":1,"data":{}})"},
        {R"({"a":{"id":"wine","num":3},"b":{"id":"wine","num":4}})", "wine", -5, "null", -5,
         R"({"id":"wine","num":2})"},
        {R"({"a":{"id":"wine","num":3},"b":{"id":"wine","num":2,"data":{"lv":1}}})", "wine", -5, "null", -3,
         R"({"id":"wine","num":2,"data":{"lv":1}})"},
        {R"({"a":{"id":"wine","num":2147483640}})", "wine", 100, "null", 7, R"({"id":"wine","num":2147483647})"},
        {"{}", "sabre", 2, "null", 2, R"({"id":"sabre","num":1}{"id":"sabre","num":1})"},
        {R"({"a":{"id":"sabre","num":1,"data":{"totalCost":[]}},"b":{"id":"sabre","num":1}})", "sabre", -2, "null", -1,
         R"({"id":"sabre","num":1,"data":{"totalCost":[]}})"},
        {"{}", "prop1034", -1, "null", 0, ""},
        {R"({"a":{"id":"prop1034","num":1,"data":{"endTimeStamp":1563681610}}})", "prop1034", 1, "null", 1,
         R"({"id":"prop1034","num":1,"data":{"endTimeStamp":1563681670}})"},
        {R"({"a":{"id":"prop1034","num":1,"data":{"endTimeStamp":1563681610}}})", "prop1034", -1, "null", -1, ""},
        {R"({"a":{"id":"prop1034","num":1,"data":{"endTimeStamp":5}}})", "prop1034", 2, "null", 2,
         R"({"id":"prop1034","num":1,"data":{"endTimeStamp":5}}{"id":"prop1034","num":1,"data":{"endTimeStamp":1563681720}})"},
    };
    for (const auto& [before, id, offset, extras, made, after] : cases) {
        const Value pack = json(before);
        EXPECT_EQ(UPropList::changePropPack(pack, id, offset, json(extras)), made) << before;
        EXPECT_EQ(recordsIn(pack), after) << before;
    }

    const Value full = rt::record(), heap = json(R"({"id":"iron","num":1})");
    for (int i = 1; i < 100'000; ++i)
        full.set("p" + std::to_string(i), heap);
    EXPECT_EQ(UPropList::changePropPack(full, "sabre", 3), 1) << "a full bag takes what fits";
    EXPECT_EQ(full["p0"]["id"], "sabre");
}

TEST_F(Bag, OwnChangesAreRecordedAndTellNobody)
{
    pushBlock("3", R"({"changed":{},"genPieces":{"g1000":4},"props":{"a":{"id":"wine","num":3},
        "b":{"id":"wine","num":2,"data":{"lv":"1"}},"c":{"id":"iron","num":2}}})");
    bag.rgstUDtChangeEvt(rt::handler(ear.get(), [] { ADD_FAILURE(); }));
    EXPECT_EQ(bag.getPropNum("wine"), 5);
    EXPECT_EQ(bag.getPropNum("wine", json(R"({"lv":1})")), 2);
    EXPECT_EQ(bag.getPropNum("wine", json(R"({"lv":0})")), 3);

    EXPECT_EQ(bag.addProp("wine", -4), 4);
    EXPECT_EQ(bag.addPropKeyNum("c", 1), 1);
    EXPECT_EQ(bag.removePropKeyNum("c", 9), -3);
    EXPECT_EQ(UGenPieceList::instance().removeGenPiece("g1000", 9), -4);
    EXPECT_EQ(UGenPieceList::instance().addGenPiece("g1080", 5), 5);
    EXPECT_EQ(text(block(3)["changed"]), R"({"props":{"a":{"num":7}},"genPieces":{"g1000":"dltKey","g1080":5}})");
    EXPECT_EQ(text(block(3)["genPieces"]), R"({"g1080":5})");
    EXPECT_EQ(block(3)["timeStamp"], GTimer::instance().getMilliSecondTimeStamp());
}

TEST_F(Bag, ViewsFollowTheServerAndWhatHasRunOutIsUnseen)
{
    pushBlock("3", rt::textOf(R"({"props":{"a":{"id":"wine","num":3},"b":{"id":"iron","num":1},"x":{"id":"junk"},)",
                              R"("t":{"id":"wine","num":1,"data":{"startTimeStamp":)", noon + 1, R"(,"endTimeStamp":)",
                              noon + 1, "}}}}"));
    const auto wine = bag.getProp(NAME, "a"), timed = bag.getProp(NAME, "t");
    std::string heard;
    wine->rgstUDtChangeEvt(rt::handler(ear.get(), [&] { heard += rt::toText(wine->num()); }));
    pushBlock("3", R"({"props":{"a":{"num":2}}})");
    pushBlock("3", R"({"props":{"b":{"num":9}}})");
    EXPECT_EQ(rt::textOf(wine->propUse().getUsrCanUseProp(2), wine->propUse().getUsrCanUseProp(3),
                         timed->propUse().getUsrCanUseProp(), bag.getProp(NAME, "b")->propUse().getUsrCanUseProp()),
              "0-5-4-3");
    pushBlock("3", R"({"props":{"a":null}})");
    bag.doWaitingDisposes();
    EXPECT_EQ(rt::textOf(heard, wine->name(), wine->propUse().getUsrCanUseProp()), "2wine-1");
    EXPECT_FALSE(bag.getProp(NAME, "a"));

    setNow(noon + 1);
    EXPECT_EQ(bag.getPropNum("wine"), 1);
    setNow(noon + 2);
    EXPECT_TRUE(timed->isLate() && bag.getPropNum("wine") == 0 && bag.getPropObj("t").isRecord());
    EXPECT_EQ(keysOf({}) + keysOf({}), "bb");
    EXPECT_EQ(sentIn(5), R"(1:100{"propKey":"t"} 2:100{"propKey":"x"} )");

    given("propCon", R"({"ver":2})");
    EXPECT_EQ(keysOf({}) + sentIn(5), "") << "without the table nothing is given up";
}

TEST_F(Bag, TermsChooseAndOrder)
{
    pushBlock("3", R"({"props":{"i":{"id":"iron"},"s":{"id":"sabre"},"S":{"id":"sabre","data":{"lv":2,"gy":1}},
        "p":{"id":"spear"},"r":{"id":"robe"},"w":{"id":"wine"},"o":{"id":"soul"}}})");
    const auto equipment = Term::getMainAndExtType(1);
    const std::pair<Term, const char*> cases[] = {
        {Term::getVisibleType(), "wrpSsi"},
        {Term::getMultiTerm(Term::getMainAndExtType(0), Term::getMainAndExtType(4), Term::getQltLmtArea(1, 4)), "wi"},
        {Term::getMultiTerm(Term::getMainAndExtType(1, 0), Term::getGYProp(false)), "ps"},
        {Term::getMultiTerm(equipment, Term::getEquTypeList(json("[1]")), Term::getPropIdsTerm(json(R"(["robe"])"))),
         "r"},
        {Term::getMultiTerm(Term::getSortTerm(1), equipment), "sSrp"},
        {Term::getMultiTerm(equipment, Term::getSortTerm(2)), "prSs"},
        {Term::getExtSltCallFun([](auto&, const Value& item) { return item["data"].truthy(); }), "S"},
    };
    for (const auto& [term, keys] : cases)
        EXPECT_EQ(keysOf(term), keys);
}

TEST_F(Bag, PiecesAreListedAndFollowTheServer)
{
    pushBlock("3", R"({"genPieces":{"g1000":10,"g1340":70,"g9999":5,"g1080":1}})");
    auto& pieces = UGenPieceList::instance();
    const auto listed = [&](const GenPieceSltTerm& term) {
        std::string all;
        for (const auto& one : pieces.getGenPieceVecMatchTerm(NAME, term))
            all += one->name() + (one->isPieceEnoughCmp() ? "! " : " ");
        return all;
    };
    EXPECT_EQ(listed({}), "白鸢 piece 高烈 piece! 陆公 piece! ");
    EXPECT_EQ(
        listed(GenPieceSltTerm::getMultiTerm(GenPieceSltTerm::getSortTerm(1), GenPieceSltTerm::getQltLmtArea(-1, 3))),
        "高烈 piece! 陆公 piece! ");

    const auto held = pieces.getGenPiece(NAME, "g1080");
    pushBlock("3", R"({"genPieces":{"g1080":2}})");
    EXPECT_EQ(rt::textOf(held->num(), held->superPiecePropId(), held->general()->roleType()), "2s41");
    pushBlock("3", R"({"genPieces":{"g1080":null}})");
    EXPECT_FALSE(pieces.getGenPiece(NAME, "g1080"));
    pushBlock("3", R"({"genPieces":{"g1080":7}})");
    EXPECT_EQ(pieces.getGenPiece(NAME, "g1080")->num() * 10 + held->num(), 72);
}

TEST_F(Bag, TheForgeShowsWhatBreakingUpGives)
{
    given("decompose",
          R"({"d_0_1_0_0":{"cost":{"gameMoney":100,"fame":1},"outPuts":[{"id":"iron","num":2}],"lvScaleEx":0.5},
        "d_2_1_0_1":{"cost":{"gameMoney":150},"outPuts":[{"id":"wine","num":1},{"id":"iron","num":1}]}})");
    given("dcmpOptAdd",
          R"({"one":{"equips":[{}],"scaleEx":9},"two":{"equips":[{"equType":"0"},{"extType":0}],"scaleEx":0.5}})");
    pushBlock("3", R"({"props":{"s":{"id":"sabre","num":1,"data":{"lv":3}},"t":{"id":"sabre","num":1},
        "p":{"id":"spear","num":1},"r":{"id":"robe","num":1}}})");
    const auto preview = [&](std::string_view keys) -> std::string {
        std::vector<rt::Ref<Prop>> chosen;
        for (const char key : keys)
            chosen.push_back(bag.getProp(NAME, std::string(1, key)));
        const auto result = UCompose::instance().deComposeMaterial(chosen);
        if (!result) return "none";
        std::string all;
        for (const Value part : GRwdCost::getMixedParam(result->costArr, result->materialsArr).items())
            all += rt::textOf(part["id"], part["num"], " ");
        return all;
    };
    EXPECT_EQ(preview("s"), "gameMoney100 iron5 ");
    EXPECT_EQ(preview("st"), "gameMoney200 iron7 ") << "both stand for the set's first piece";
    EXPECT_EQ(preview("sp"), "gameMoney250 iron9 wine1 ");
    EXPECT_EQ(preview("sr"), "none");
    EXPECT_EQ(UCompose::instance().getDeComposeNameList("spear"), "wine、iron");

    const Value slot = json(R"({"extType":0,"equTypes":[0,1]})");
    EXPECT_TRUE(UCompose::instance().detectInput(rt::array({slot, slot}), 0));
    EXPECT_FALSE(UCompose::instance().detectInput(rt::array({slot, slot}), 2));
}
