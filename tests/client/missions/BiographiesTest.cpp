// Battles, biographies and the handbook follow the records that the server pushes.
#include "basic/GameShell.h"
#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/battle/Battle.h"
#include "tests/client/missions/Lord.h"

using namespace game;
using rt::Key;
using rt::Value;

namespace {

// The numbers are chosen so that the expected answers differ: g000A has three battles of its own,
// while the other three biographies share b1. The lists of two under vipInfo give their second
// value at a vipIntegral of 10.
constexpr auto tables = R"({
  "language": {"ver": 1, "bioIdErrorMsg": "unknown ", "bioRwdIsAlReadyGot": "claimed", "bioRelatedBatNotComplete": "early"},
  "vipInfo": {"vipIntegral": {"data": [0, 10]}, "bioExtStepNum": {"data": [0, 2]}, "liezhuanDayTimes": {"data": [3, 5]}},
  "basicPub": {"battle": {"bioBat": {"moveStepLmt": 3}}, "biography": {"mainType": ["a", "b"], "tqExtComNumLmt": 4},
    "manual": {"general": {"specialId": ["g000S"], "mainType": [{"star": 1, "sex": 1}, {"qlt": 0}, {"qlt": 2}]}},
    "general": {"basicGenNum": 2, "genPlusNum": 5,
                 "periodNameArr": [0, 1, 2, 3], "periodStatusLmtArr": [100, 200, 300, 400], "periodCheckStKeyArr": ["cmd"],
                 "status": {"str": {"valCalc": {"cmd": 1}}}}},
  "genCon": {"ver": 1, "g000A": {"xing": "张", "cmdLmt": 500}, "g000B": {"xing": "李", "cmdLmt": 500}, "g000S": {"xing": "隐"},
             "g000Q": {"xing": "后", "sex": 1, "kingSign": 1}, "g000W": {"xing": "安", "sex": 1, "quality": 2}},
  "biography": {"bio": {"g000A": {"mainType": 0, "pow": 1, "relatedId": ["a1", "a2", "a3"]}, "g000B": {"mainType": 1, "relatedId": ["b1"]},
                        "g000Q": {"mainType": 0, "pow": 9, "lock": 1, "relatedId": ["b1"]}, "g000W": {"mainType": 0, "pow": 5, "relatedId": ["b1"]}},
                "bioBat": {"a1": {"lock": 1}, "a2": {"name": "渡口", "fixedGen": ["g000B", "g000A"]}, "a3": {"lock": 1}, "b1": {}}}
})";

struct Biographies : testing::Test
{
    // The lord is a member and so is made, with its tables, before this body enters the game.
    Biographies() { Lord::enter(); }

    static void own(const Key& area, std::string_view generals)
    {
        Lord::merge(area, "roles", rt::textOf(R"({"uRME":)", generals, "}"));
    }
    // Keeps the order of the views and puts a space after each id, also the last.
    template <class Views>
    static std::string idsOf(const Views& views)
    {
        std::string all;
        for (const auto& view : views)
            all += view->id().text() + " ";
        return all;
    }

    const rt::Ref<Lord> lord = rt::make<Lord>(tables);
};

} // namespace

TEST_F(Biographies, EachBattleIsToldOfOnceAFrameDeletionsFirst)
{
    auto& battles = UBattle::instance();
    for (const Key& notice : {UBattle::BAT_CHANGE, UBattle::BAT_DELETE})
        Notice::addEventListener("Test", notice, rt::handler(lord.get(), [this](const Key& name, const Value& id) {
                                     lord->note(rt::textOf(name, " ", id));
                                 }));
    const auto push = [](const char* records) { Lord::push(7, rt::textOf(R"({"battlesV1":)", records, "}")); };
    // The view is taken before there is a record and must fill itself when one arrives.
    const auto view = battles.getBattle("Test", "a2");
    EXPECT_TRUE(view->batObj().isNull());
    push(
        R"({"odd":{"batType":0,"state":1,"gens":{"k9":{}}},"a2":{"batType":0,"state":1},"b1":{"batType":0,"state":2}})");
    // A second change of a2 within the frame must not lead to a second notice.
    push(R"({"a2":{"rndIndex":1}})");
    EXPECT_EQ(lord->take(), "");
    lord->frames(2);
    EXPECT_EQ(lord->take(), "BAT_CHANGE odd; BAT_CHANGE a2; BAT_CHANGE b1; ");
    EXPECT_TRUE(view->isBatRunning() && view->name() == "渡口" && battles.isBattleComplete("b1"));
    // odd is running too, but it is not among the battles of the biography table.
    EXPECT_EQ(battles.getRunningBiographyBattleId(), Key("a2"));
    EXPECT_TRUE(battles.isGenBioFighting("k9"));

    // Within one frame b1 is deleted and made again, which counts as a change, while a2 is changed
    // and then deleted, which counts as a deletion only. The push without battles must add no
    // notice.
    push(R"({"odd":{"state":2},"b1":null,"a2":{"rndIndex":2}})");
    push(R"({"a2":null,"b1":{"state":1}})");
    Lord::push(7, R"({"manual":{}})");
    lord->frames(2);
    EXPECT_EQ(lord->take(), "BAT_DELETE a2; BAT_CHANGE odd; BAT_CHANGE b1; ");
    EXPECT_FALSE(view->isBatRunning() || battles.isGenBioFighting("k9"));
    // The old view is still held here, so a new one can't have the same address by chance.
    EXPECT_NE(battles.getBattle("Test", "a2"), view);

    // Leaving drops the deletion that was still waiting to be told.
    push(R"({"b1":null})");
    Lord::leave();
    Lord::enter();
    lord->frames(2);
    EXPECT_EQ(lord->take(), "");
}

TEST_F(Biographies, ABattleHasItsOwnViewsOfWhoFights)
{
    own(UserData::pveKey(), R"({"k1":{"id":"g000A","hp":900,"cmd":400},"k2":{"id":"g000B","hp":900,"cmd":1}})");
    Lord::push(
        7, R"({"battlesV1":{"a2":{"batType":0,"state":1,"gens":{"k1":{"masterId":"ME","hp":500},"k2":{"masterId":"ME"},
        "e1":{"masterId":"en","id":"g000A","cmd":400},"e2":{"masterId":"en","id":"g000Q","cmd":1}}}},"x":1})");
    BattleGenList& generals = UBattle::instance().getBattle("Test", "a2")->genList();
    // Taken before the blow: the view follows the record from 500 to 200, while the same general
    // at home keeps his 900.
    const auto wounded = generals.getGeneral("k1");
    Lord::push(7, R"({"battlesV1":{"a2":{"gens":{"k1":{"hp":200}}}}})");
    EXPECT_EQ(wounded->hp(), 200);
    const auto atHome = UGenList::instance().getMyGeneral("Test", "k1");
    EXPECT_TRUE(atHome->hp() == 900 && atHome->isBioFighting());
    // g000B stands first in the fixedGen of a2 and is chosen although his cmd is 1 against 400. On
    // the other side g000Q, the one with a kingSign, likewise precedes a g000A with cmd 400.
    EXPECT_EQ(generals.getBatMainGeneral()->id(), Key("g000B"));
    EXPECT_EQ(generals.getDefChiefGeneral()->id(), Key("g000Q"));
    EXPECT_FALSE(generals.getGeneral("k3"));

    Lord::push(9, R"({"vipIntegral":10})");
    const auto steps = [](const char* side) { return UBattle::instance().getMoveStepLmt(side); };
    // The player has 3 + 2 = 5 steps by his vipIntegral, the opponent in a2 has 1, and somebody
    // unknown has the plain 3.
    EXPECT_EQ(rt::textOf(steps(Lord::uid), steps("en"), steps("other")), "513");
}

TEST_F(Biographies, ProgressAndTheDailyLimitFollowTheRecords)
{
    auto& store = UBiography::instance();
    const auto listed =
        store.getBioVecMatchTerm("Test", BioSltTerm::getMultiTerm(BioSltTerm::getMainType(0),
                                                                  BioSltTerm::getSortTerm(BioSltTerm::SORT_DEFAULT)));
    // This is the order of pow: 1, 5, 9.
    ASSERT_EQ(idsOf(listed), "g000A g000W g000Q ");
    const auto life = listed[0];
    life->rgstUDtChangeEvt(rt::handler(lord.get(), [this] { lord->note("changed"); }));
    // a1 and a3 are locked and stand behind a2, though relatedId begins with a1.
    EXPECT_EQ(idsOf(life->bioBatVec()), "a2 a1 a3 ");
    EXPECT_EQ(idsOf(life->bioBatVec().front()->fixedGenVec()), "g000B g000A ");

    // An f of 0 is a record of a battle not yet won, so a1 is the only one of g000A's three that
    // counts.
    Lord::push(7, R"({"biographyV1":{"bioBatRd":{"a1":{"f":1},"a2":{"f":0},"b1":{"f":3}},"bioRd":{"g000B":{"g":1}}}})");
    EXPECT_EQ(store.getBioNotComRelatedFtId("g000A"), Key("a2"));
    EXPECT_DOUBLE_EQ(store.getBioRelatedFtCompPrc("g000A"), 1.0 / 3);
    // Type 1 has only g000B, whose b1 is won. There is no type 2, and that must not pass for
    // complete.
    EXPECT_TRUE(store.isMainTypeBioComplete(1) && !store.isMainTypeBioComplete(2) && !store.isTotalBioComplete());
    // Type 0 has 3 + 1 + 1 = 5 battles, as b1 counts for both g000Q and g000W; won are a1 and
    // twice b1. The total behind it counts each battle once, whatever its f, and gives 2.
    const auto [all, won] = store.getMainTypeBioCompValsObj(0);
    EXPECT_EQ(rt::textOf(won, "/", all, " ", store.getBioBatCmpNum()), "3/5 2");

    GameShell::showMsg = rt::handler(lord.get(), [this](const std::string& text) { lord->note(text); });
    // One id for each refusal: not in the table, already claimed, and battles still to win.
    for (const char* id : {"g000X", "g000B", "g000A"})
        EXPECT_FALSE(UBiographyRwd::instance().tryGetBioRwd(id));
    EXPECT_EQ(lord->take(), "unknown g000X; claimed; early; ");
    // Marks the battles without a push from the server; with a1 and b1 all four are then won.
    store.setBioBattleComplete("a2");
    store.setBioBattleComplete("a3");
    EXPECT_TRUE(UBiographyRwd::instance().tryGetBioRwd("g000A") && store.isTotalBioComplete());
    Lord::push(7, R"({"biographyV1":{"bioRd":{"g000A":{"g":1}}}})");
    // Only the push of g000A's own record calls the listener; the records of battles and the claim
    // before it did not.
    EXPECT_EQ(lord->take(), "changed; ");
    EXPECT_EQ(life->bioObj()["g"], 1); // though it had no record when its view was made

    EXPECT_EQ(store.getDayBatComNumLmt(), 3);
    Lord::push(9, R"({"vipIntegral":10,"privilege":{"biographyExtCompNum":1},"any":{"bioBatComNum":40}})");
    // The second daily value is 5, and the privilege adds the 4 of tqExtComNumLmt.
    EXPECT_EQ(store.getDayBatComNumLmt(), 9);
    // The number sent by the server takes the place of the count of records.
    EXPECT_EQ(store.getBioBatCmpNum(), 40);
}

TEST_F(Biographies, TheHandbookHasItsPagesAndLightsWhoHasComeFarEnough)
{
    auto& manual = UManual::instance();
    const auto& pages = manual.getMainGenList();
    ASSERT_EQ(pages.size(), 3u);
    // A page without generals stays as an empty one, and g000S from specialId is on none. The
    // maximum counts places, 3 + 2, so g000Q counts twice.
    EXPECT_EQ(idsOf(pages[0]) + "| " + idsOf(pages[1]) + "| " + idsOf(pages[2]), "g000W g000Q g000Q | g000B g000A | ");
    EXPECT_EQ(manual.tujianMaxNum(), 5);

    // A plain reference that is used again after leave() and enter(), so the pages must outlast
    // both.
    const General& entry = *pages[1][1];
    own(UserData::pveKey(), R"({"k1":{"id":"g000A","grade":4,"cmd":1}})");
    EXPECT_FALSE(manual.canActive(entry));
    own(UserData::pvpKey(), R"({"k2":{"id":"g000A","grade":3,"cmd":500}})");
    EXPECT_FALSE(manual.canActive(entry)); // it still looks at what it has found before
    // Entering anew makes it search again, and now it finds k2 with cmd 500; k1 with cmd 1 was not
    // enough.
    Lord::leave();
    Lord::enter();
    EXPECT_TRUE(manual.canActive(entry));

    Lord::push(7, R"({"manual":{"general":{"rd":{"g000A":{"state":1},"g000B":{"state":0},"g000Q":{"state":1}}}}})");
    // g000A is lit already and can't be lit again; a record with state 0 does not count as lit.
    EXPECT_FALSE(manual.canActive(entry) || manual.isGenActiveById("g000B"));
    EXPECT_EQ(manual.genMaxLimit(), 5); // five places for each two records
}
