// What a new player owns, as his stores show it and as the server guards it.
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UGenPieceList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "tests/play/data/InGame.h"

using namespace game;
using rt::Value;

namespace {

// Compares what a new player's stores show with what the server holds, through gifts, costs,
// deletions, logout and a second login. Goods are changed on the server by control, which syncs
// before it returns, so the stores can be read right after it. The references are to stores that
// outlive a logout: cleanUser empties them and enter fills the same ones again.
struct OwnThings : InGame
{
    auto army() { return generals.getGenVecMatchTerm("Test", GenSltTerm::getPveUsrKingdom()); }
    // Takes the entries of the JSON list without its brackets, so several rewards can go in one
    // call, parted by commas.
    void give(std::string_view rewards) { control(rt::textOf(R"({"give":{"uid":"@","rewards":[)", rewards, "]}}")); }
    void take(std::string_view costs) { control(rt::textOf(R"({"take":{"uid":"@","costs":[)", costs, "]}}")); }

    UGenList& generals = UGenList::instance();
    UPropList& bag = UPropList::instance();
    UMoneyFoodEtc& purse = UMoneyFoodEtc::instance();
};

} // namespace

TEST_F(OwnThings, AreThereAfterTheFirstLogin)
{
    // Has the server reckon the fight powers before they are read. Below, the client's own result
    // must equal them exactly for each general.
    control(R"({"reckon":{"uid":"@"}})");
    const Value powers = UsrDtSystem::instance().data4()["fightPowers"];
    ASSERT_EQ(army().size(), 3U);
    for (const auto& general : army()) {
        EXPECT_EQ(general->cityKey(), rt::Key("cC4_5"));
        EXPECT_TRUE(general->genEquList().isCellEquExist("mainWpn"));
        EXPECT_GT(general->getFightPower(), 500);
        EXPECT_EQ(general->getFightPower(), powers[general->genKey()].number());
        EXPECT_EQ(general->masterName(), "主公0001");
    }
    EXPECT_EQ(std::tuple(purse.getGameMoney(), purse.getFood(), purse.getUserMoney()), std::tuple(20000, 20000, 500));
    EXPECT_FALSE(UCofferBarn::instance().isCofferFull() || UCofferBarn::instance().isBarnFull());
    EXPECT_EQ(bag.getPropNum("prop1008"), 5);
    EXPECT_EQ(bag.getPropNum("prop22011"), 1);
    // The charm lasts one day from the login; the 20 seconds allow for the time spent since then.
    EXPECT_NEAR(bag.getProp("Test", bag.getPropKeyFromId("prop1033"))->endTimeStamp(), now() + 86400, 20);
    EXPECT_TRUE(UGenPieceList::instance().getGenPiece("Test", "g1014")->isPieceEnoughCmp());
    EXPECT_EQ(ULogin::instance().getPlayDays(), 1);
    EXPECT_NEAR(ULogin::instance().getRegTimeStamp(), now(), 20);
}

TEST_F(OwnThings, WhatIsGivenOrTakenReachesOpenViews)
{
    // Both are fetched once, before the gift, and never again. The new numbers must appear in
    // these same objects, as an open view would hold them: 5 + 2 = 7, and later 7 - 6 = 1.
    const auto wine = bag.getProp("Test", bag.getPropKeyFromId("prop1008"));
    const auto pieces = UGenPieceList::instance().getGenPiece("Test", "g1014");
    give(R"({"type":3,"id":"prop1008","num":2},{"type":300,"id":"g1014","num":1},{"type":301,"id":"g1340","num":2},
            {"type":9,"id":"userMoneyReal","num":30},{"type":9,"id":"food","num":9000000})");
    EXPECT_EQ(wine->num(), 7);
    EXPECT_EQ(pieces->num(), 21);
    EXPECT_EQ(generals.getGenNum("g1340", UserData::pveKey(), UserData::uid()), 2);
    EXPECT_EQ(purse.getFood(), 9'020'000); // far above the barn

    take(R"({"type":3,"id":"prop1008","num":6},{"type":9,"id":"userMoney","num":40})");
    EXPECT_EQ(wine->num(), 1);
    // The 30 real ones go first and the other 10 come from the 500 he began with, which leaves
    // 490.
    EXPECT_EQ(std::pair(purse.getUserMoneyReal(), purse.getUserMoney()), std::pair(0, 490));
    // The 40 could be paid, but only one prop1008 is left of the two asked for, so neither cost
    // may be taken.
    take(R"({"type":9,"id":"userMoney","num":40},{"type":3,"id":"prop1008","num":2})");
    EXPECT_EQ(purse.getUserMoney(), 490); // all or nothing
}

TEST_F(OwnThings, TheServerRemovesOnlyWhatItFindsIllegalItself)
{
    const rt::Key charm = bag.getPropKeyFromId("prop1033"), first = army()[0]->genKey();
    DelErrPropKey::delErrorPropKey(charm);
    DelErrPropKey::delErrEquipFromGeneral(UserData::pveKey(), first);
    DoGenAction::checkErrGenAndDelete(UserData::pveKey(), first);
    DoGenAction::checkErrGenAndDelete(UserData::pveKey(), "uG1001");
    sync();
    // All four requests are turned down: the charm has not run out yet, and asking is not enough
    // to lose a general or his equipment. The count covers the whole log, so the login must have
    // caused no refusal.
    EXPECT_EQ(log("refusal").size(), 4) << rt::json::write(log("refusal"));

    moveClock("+2d");
    bag.getPropVecMatchTerm("Test", {}); // meets the charm that has run out
    // Two days are past the charm's one. It goes only when the server's answer arrives, hence the
    // wait.
    EXPECT_TRUE(client->until([&] { return bag.getPropObj(charm).isNothing(); }));
    EXPECT_EQ(army().size(), 3U);
}

TEST_F(OwnThings, NothingIsLeftAfterTheLogout)
{
    // Everything needed after the logout is fetched now, while the stores are still full. info and
    // guild are kept on purpose, to see that objects still held elsewhere are emptied too.
    const std::string uid = UserData::uid();
    const auto info = UsrInfoList::instance().getUsrInfo("Test", uid);
    const auto guild = Gang::refGangDataVec().at(0);
    const rt::Key first = army()[0]->genKey(), world = UserData::pveKey();
    UserData::cleanUser();

    EXPECT_FALSE(generals.getGeneral("Test", world, uid, first));
    EXPECT_EQ(bag.getPropNum("prop1008") + purse.getGameMoney() + ULogin::instance().getPlayDays(), 0);
    EXPECT_EQ(UIdentity::instance().getUsrNickName(), "无");
    EXPECT_TRUE(UsrInfoList::instance().getUsrInfoObj(uid).isNull());
    EXPECT_FALSE(info->running());
    EXPECT_EQ(guild->gangName(), "");
    EXPECT_TRUE(Gang::refGangDataVec().empty());

    // A second login into the same stores must give the same counts again, not add to leftovers:
    // three generals, not six.
    enter();
    EXPECT_EQ(army().size(), 3U);
    EXPECT_EQ(Gang::refGangDataVec().size(), 5U);
}
