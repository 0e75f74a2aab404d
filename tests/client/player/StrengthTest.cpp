// What equipment, assistants and a star general add to a general, and when his view works that out anew.
#include "basic/usrdtsystem/gcondt/ConEquHj.h"
#include "tests/client/player/Holdings.h"

using namespace game;
using rt::Value;

namespace {

struct Strength : Holdings
{
    static rt::Ref<Prop> piece(std::string_view record)
    {
        const auto view = Prop::getObject(NAME);
        view->resetProp({}, json(record));
        return view;
    }
};

} // namespace

TEST_F(Strength, SumsAreCutAfterEveryTerm)
{
    pushGeneral("a", R"({"id":"g1000","frc":33,"cmd":41,"iq":20,"agi":400})");
    const GenStatus& status = mine("a")->genStatus();
    EXPECT_EQ(status.getStr(), 82 + 20) << "82.5 and 20.5";
    EXPECT_EQ(status.getFightPower(), int((102 + 60 + (41 + 20) * 0.5) * 1.5));

    pushGeneral("a", R"({"id":"g1000","frc":0,"frcExtLmt":3})");
    EXPECT_EQ(rt::textOf(status.getFrc(), " ", status.getCmd(), " ", status.frcRealLmt()), "0 20 53");
    EXPECT_TRUE(!status.isStatusFull() && status.isStatusFull("str") && status.isHpFull(json("{}")));

    const auto preview = General::getObject(NAME);
    const Value draft = rt::record();
    for (const int force : {10, 30}) {
        draft.set("frc", force);
        preview->resetGeneral("g1000", draft);
        EXPECT_EQ(preview->genStatus().getFrc(), force) << "a draft has no stamp";
    }
}

TEST_F(Strength, AWornWeaponRaisesTheFightPower)
{
    pushGeneral("a", R"({"id":"g1340","frc":40,"cmd":0})");
    const auto general = mine("a");
    GenEquList& cells = general->genEquList();
    EXPECT_EQ(general->getFightPower(), 100);
    EXPECT_TRUE(cells.installEquip("mainWpn", *piece(R"({"id":"sabre"})")).isNull());
    EXPECT_EQ(general->getFightPower(), 110);
    EXPECT_EQ(text(cells.installEquip("mainWpn", *piece(R"({"id":"sabre","data":{"lv":3}})"))), R"({"id":"sabre"})");
    EXPECT_EQ(general->getFightPower(), 116) << "though neither the stamp nor the cell's state has changed";

    // His own spear: 33 points, 11 % and 3.3 % of aim. An hour later it has grown on him.
    cells.installEquip("mainWpn", *piece(rt::textOf(R"({"id":"spear","data":{"wornSince":)", noon, "}}")));
    EXPECT_EQ(general->getFightPower(), int(147 * 1.033));
    EXPECT_DOUBLE_EQ(general->genStatus().getSt("dex"), 0.033);
    setNow(noon + 3600);
    EXPECT_TRUE(cells.mainWpn()->equStatus()->isSldWorked());
    EXPECT_EQ(EquStatus::getStatusTxt(*cells.mainWpn()), "+6 attack+33 guard+3 aim+3.3% attack bonus+11%");
    EXPECT_EQ(general->getFightPower(), int((164 + 1.5) * 1.033));
    EXPECT_EQ(general->genStatus().getBaseFtStatus("str", true), 100);

    const rules::Tables raw([](const rt::Key& name) { return Configures::getConfigure(name, NAME); });
    EXPECT_EQ(rules::fightPower(raw, general->genObj(), {}, noon + 3600), general->getFightPower())
        << "as on the server";
    cells.uninstallEquip("mainWpn");
    EXPECT_EQ(general->getFightPower(), 100);
}

TEST_F(Strength, APieceTellsWhatItIsWorth)
{
    for (const auto& [data, expected] :
         {std::pair("{}", "attack+30 aim+3% attack bonus+10%"),
          {R"({"lv":5,"gy":1})", "attack+66 aim+6.6% attack bonus+22%"},
          {R"({"houjia":{"str":99,"dfs":9}})", "attack+38 aim+3% attack bonus+10%"}, // the forge's limit
          {R"({"cuifu":{"str":99}})", "attack+50 aim+3% attack bonus+10%"},          // the entry's
          {R"({"jiefeng":{"str":99,"dfs":99,"dex":-1}})", "attack+30 guard+9 aim+3% attack bonus+10%"}})
    {
        const auto spear = piece(rt::textOf(R"({"id":"spear","data":)", data, "}"));
        EXPECT_EQ(EquStatus::getStatusTxt(*spear), expected);
        EXPECT_EQ(spear->equStatus()->isExtStExist(),
                  EquStatus::getStatusTxt(*spear) != "attack+30 aim+3% attack bonus+10%" && !spear->lv())
            << data;
    }
    EXPECT_EQ(EquStatus::getStatusTxt(*piece(R"({"id":"spear"})"), "g1340"), "attack+33 aim+3.3% attack bonus+11%");
    const auto treated = piece(R"({"id":"robe","data":{"houjia":{"str":5,"ats":2}}})"); // when it still took "str"
    EXPECT_EQ(treated->equStatus()->getExtSt(rules::HOUJIA)[rules::ATS], 5);
    const auto sabre = piece(R"({"id":"sabre","data":{"lv":12,"extTopLvLmt":2,"houjia":{"str":5}}})");
    EXPECT_TRUE(sabre->equLv().isTopLv() && !sabre->equStatus()->isExtStExist());
    EXPECT_EQ(EquStatus::getStatusVec(*sabre, 1).at(0).num, 12);
    EXPECT_FALSE(piece(R"({"id":"iron"})")->equStatus());
    EXPECT_EQ(ConEquHj::instance().getEquStHjChgArr("spear"), (std::vector<rt::Key>{"frc", "str"}));
    EXPECT_EQ(piece(R"({"id":"robe"})")->getEquipRoleTypeLmt() * 10 + sabre->getEquipRoleTypeLmt(), 12);
}

TEST_F(Strength, CellsTakeOnlyWhatFits)
{
    pushGeneral("a", R"({"id":"g1000"})");
    GenEquList& cells = mine("a")->genEquList();
    for (const auto& [cell, id, answer] : {std::tuple("mainWpn", "sabre", 0),
                                           {"mainWpn", "spear", -4},
                                           {"extWpn", "sabre", -4},
                                           {"cloth", "robe", -4},
                                           {"cloth", "iron", -2},
                                           {"sword", "iron", -3}})
        EXPECT_EQ(cells.canInstallEquip(cell, *piece(rt::textOf(R"({"id":")", id, "\"}"))), answer) << cell << id;
    EXPECT_EQ(text(cells.extWpnTypeList()), "[0,1]");
    cells.installEquip("cloth", *piece(R"({"id":"robe"})"));
    EXPECT_EQ(cells.canUninstallEquip("cloth"), GenEquList::UNINSTALL_RST_CELL_EMPTY_CANT_UNINSTALL);

    cells.installEquip("cloth", *piece(R"({"id":"robe"})"), true);
    const auto worn = cells.getIndexCellEquip(2);
    pushGeneral("a", R"({"id":"g1000","cloth":{"id":"robe","data":{"lv":4}}})");
    EXPECT_EQ(worn->lv(), 4) << "the view that a window holds follows the push";

    const auto preview = General::ofId("g1000");
    preview->genEquList().installEquip("mainWpn", *piece(R"({"id":"sabre"})"));
    EXPECT_FALSE(preview->genEquList().isCellEquExist() || General::ofId("g1340")->genEquList().mainWpn());
    EXPECT_EQ(preview->genEquList().emptyDefWpn()->id().text(), "sabre");
    preview->resetGeneral("g1080");
    EXPECT_EQ(preview->genEquList().emptyDefWpn()->id().text(), "spear");
}

TEST_F(Strength, AChiefFollowsHisAssistantsAndHisStar)
{
    pushGeneral("a", R"({"id":"g1340","frc":40,"cmd":0,"asst0List":["b","c"]})");
    pushGeneral("b", R"({"id":"g1000","frc":19,"cmd":30,"chiefKey":"a","timeStamp":1})");
    const auto chief = mine("a");
    EXPECT_EQ(chief->genStatus().getFrc(), 44);
    pushGeneral("b", R"({"id":"g1000","frc":80,"cmd":30,"iq":100,"chiefKey":"a","asst0List":["a"],"timeStamp":2})");
    EXPECT_EQ(chief->genStatus().getFrc(), 60) << "and the ring counts as nothing where it closes";
    EXPECT_TRUE(chief->genAsstList().isAsstExist() && !chief->canDes() && chief->genAsstList().isAsstTypeOpened(0));
    EXPECT_TRUE(!mine("b")->genAsstList().isAsstTypeOpened(0) && mine("b")->genAsstList().isAsstTypeOpened(10));

    chief->setStartGen(mine("b"));
    EXPECT_EQ(chief->genStatus().getStatusStarChgVal("frc"), 10);
    EXPECT_EQ(chief->genStatus().getFightPowerIncludeStar(), 175);
    EXPECT_EQ(chief->getFightPower(), 150);

    pushGeneral("a", R"({"id":"g1340","frc":40,"cmd":0,"asst0List":["b"],"asstStType":1})");
    EXPECT_EQ(rt::textOf(chief->genStatus().getFrc(), " ", chief->genStatus().getCmd()), "40 15");

    Configures::getConfigure("basicPub", NAME)
        .ensure("general", "status", "dfs")
        .set("valCalc", json(R"({"dfs":2,"frc":1})"));
    EXPECT_EQ(General::ofId("g1000")->genStatus().getDfs(), 20) << "nor does one among the terms";
}
