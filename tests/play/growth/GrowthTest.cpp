// A player's way from his own king to a transformed general, by taps. Pictures go into build/pictures/worldmap/.
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "sections/createcustgeneral/CreateCustGeneral.h"
#include "sections/genStar/GenStarBox.h"
#include "sections/generalKuangHuaMoHua/KuangHuaMoHuaManager.h"
#include "tests/play/growth/Ways.h"
#include "tests/play/worldmap/SmallMap.h"

#include "basic/net/command/CityCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UBiography.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UManual.h"
#include "basic/usrdtsystem/UPropList.h"
#include "component/FoldingScreens.h"

namespace {

using namespace smallMap;
using namespace ways;

struct Growth : SmallMap
{
    static rt::Ref<General> general(const Key& key) { return UGenList::instance().getMyGeneral("Test", key); }
    static rt::Value main() { return mainBlock(); }
    static int money() { return GRwdCost::getStockNum(GRwdCost::TYPE_WEALTH, GRwdCost::ID_GAME_MONEY); }

    void moveClock(int hours)
    {
        const auto then = now() + hours * 3600 - 60;
        act(rt::textOf(R"(control {"clock": "+)", hours,
                       R"(h", "push": {"uid": "@", "number": 91, "area": "qmPve@", "values": {}}})"));
        ASSERT_TRUE(until([=] { return now() > then; }));
    }
    static int intros(const rt::Node2D& node) // that tell of a general of the stars
    {
        const auto* image = dynamic_cast<const QmImage*>(&node);
        int count = image && image->textureName().text().ends_with("_d");
        if (const auto* sprite = dynamic_cast<const rt::Sprite*>(&node))
            for (const auto& child : sprite->children())
                count += intros(*child);
        return count;
    }
    void openFirstLife()
    {
        act(lives);
        tapPanel(0.2, 0.2);
        act("tap KivMltUiItem::bio_g1001\nrest");
    }
    void winFirstBattle(const Key& chief = "r1")
    {
        id = "bat1001_1";
        while (awaitTurn())
            tapPlace(plan(chief));
        expectText("battle_won");
        act("rest\ntap 20 400\nuntil screen SLGBatFinalWindow\nrest\ntap 确定\nhome");
    }
    void tapPanel(double x, double y)
    {
        const double top = UiBaseConfig::topY3(), height = UiBaseConfig::bottomY1() - top;
        const auto& entry = *Sections::curSecVec().back();
        act(rt::textOf("tap ", int(entry.modStageStartX() + entry.modStageW() * x), " ", int(top + height * y)));
    }
};

} // namespace

TEST_F(Growth, ANewPlayerMakesHisKingWhomTheServerAccepts)
{
    start();
    act("tap LoginMainUI_quick\nuntil screen CreateCustGeneral 900\nback\ntap CreateCustGeneral_nv\ntap "
        "CreateCustGeneral::head1\n" +
        wizardSteps(1) + "tap CreateCustGeneral_iq_jia\nframes 8\ntap 再掷一次\nframes 20\n" + wizardSteps(3));
    const CreateGenData& chosen = CreateCustGeneral::instance().createData();
    const auto pieceOnLeaving = [&] {
        act("tap CreateCustGeneral_pre\nframes 3");
        return rt::json::write(chosen.equData);
    };
    const std::string piece = pieceOnLeaving();
    act(wizardSteps(1));
    EXPECT_EQ(pieceOnLeaving(), piece) << "the same weapons keep the piece";
    const Key cell = (*chosen.equData.entries().begin()).key;
    act(wizardSteps(1) + "tap 另换一件");
    pieceOnLeaving();
    EXPECT_FALSE(chosen.equData.has(cell)) << "a new piece comes in another slot";

    // Back to the beginning: a scholar may not keep what the warrior has drawn.
    act(wizardSteps(2) + "tap 另学一套\nframes 30");
    for (int step = 0; step < 5; ++step)
        act("tap CreateCustGeneral_pre\nframes 3");
    act("tap CreateCustGeneral_wen\n" + wizardSteps(6));
    const auto [story, limit, lists] =
        std::tuple(chosen.intro, chosen.rolled[2] + chosen.extra[2], rt::deepCopy(chosen.skillList));
    EXPECT_EQ(chosen.extra, (rules::KingPoints{5, 5, 6, 4}));
    act(R"(control {"fault": {"where": 207, "kind": "silence"}})"
        "\n" + // the request is lost, and sent again
        wizardSteps(1) +
        "expect personal@.9.masterGen.genKey k1");

    const auto king = UIdentity::instance().kingMasterGen();
    EXPECT_EQ(king->name(), UIdentity::instance().getUsrNickName());
    EXPECT_TRUE(king->isFemale() && king->isSecretary() && king->genEquList().isCellEquExist());
    EXPECT_EQ(king->intro(), story);
    EXPECT_EQ(king->genStatus().iqRealLmt(), limit);
    EXPECT_TRUE(rt::deepEquals(king->skillList(), lists));
    act("hear\nhome\ntap KivBottomBar::back1\ntap KivMltUiItem::icon_g9999\nrest\ncheck");
}

TEST(GrowthAcrossRestarts, TheKingAndAllThatWasWonAreThereAgain)
{
    const Play game;
    ASSERT_EQ(game.play("enter\n" + wealthy + veteran("g1280") + starBox("dianliangAni", "g1280") +
                        "tap PubWingetDianLiangGen\nuntil text 点化中\nhome\n" + hall +
                        "tap RecruitEntry::animationKeyClick2\ntap 张榜招贤\nuntil screen RewardListBox\n"),
              0)
        << game.output();
    EXPECT_EQ(game.play("until screen Login\ntap LoginMainUI_quick\nuntil screen worldMap 900\nframes 90\nhome\n" +
                        starBox("dianliangAni") + "until text 点化中\nhome\n" + hall +
                        "tap RecruitEntry::animationKeyClick2\nuntil text 今日 1/3\n"),
              0)
        << game.output();
}

TEST_F(Growth, CopperRecruitsGrowDearerUntilTheNextDay)
{
    enter();
    act(wealthy + "expect personal@.9.userMoneyReal 0\n" + hall + "tap RecruitEntry::animationKeyClick2\nrest");
    const auto paid = [&] {
        const int before = money();
        act("tap 张榜招贤\nuntil screen RewardListBox\nframes 60\nrest\nback\nuntil screen RecruitBox2");
        return before - money();
    };
    for (const int price : {2000, 5000, 10'000})
        EXPECT_EQ(paid(), price);
    act("until text 今日 3/3\ntap 张榜招贤");
    expectText("refusal_recruitsToday");
    EXPECT_FALSE(general("r7"));
    moveClock(24);
    EXPECT_EQ(paid(), 2000);

    act("tap RecruitBox2::tqcjzOptionText\n" + wealthy +
        "frames 20\nuntil text 一次迎来五人"); // the choice outlasts a change
}

TEST_F(Growth, AStarIsLitRaisedAndCleared)
{
    enter();
    act(wealthy + veteran("g1280") + veteran("g1224", R"({"starSkill": {"lv": 11}})") +
        starBox("dianliangAni", "g1280") +
        "tap FtTeams::seat0_2\nuntil text 镇定 -8%\ntap 确定\ntap PubWingetDianLiangGen\nuntil text 点化中\ntap "
        "FtTeams::starGen");
    expectText("genStar_dianliang_dianliangzhong");
    moveClock(1);
    act("tap 交令\nexpect qmPve@.roles.uR@.r4.starSkill.lv 1\nframes 20");
    EXPECT_EQ(GenStarDianLiangBox::instance().curState(), GenStarBox::NO_GENERAL);
    act("tap 关闭\ntap GenStarView::qixin_star0\nframes 20");
    save("starLit");
    for (int portrait = 0; portrait < 2; ++portrait) {
        act(rt::textOf("tap GenStarView::jiangxin_iconImage", portrait, "\nframes 3"));
        EXPECT_EQ(intros(*Sections::nearActSection()->bottomSprite()), 1) << "they would lie over each other";
    }

    act("home\n" + starBox("levelUpAni", "g1224") +
        "until text 将星 11 级\ntap PubWinlevelUpGen\nuntil text 已臻圆满\nhome\n" + starBox("clearFMAni", "g1224") +
        "tap PubWingetClearGen\nuntil text 辟谷中");
    moveClock(16);
    act("tap 出关\nexpect qmPve@.roles.uR@.r5.starSkill.isClearSkill 1");
}

TEST_F(Growth, AStudyEndsOnScreenAndTeachesASkill)
{
    enter();
    act(wealthy + veteran("g1224") + welfare("nvguanxueyuan") + studying("g1224") +
        "tap FemaleLearnSkillItem1::femaleSkillLearnAdd_genCard");
    expectText("femaleLearnSkill_lockMsg_1");
    moveClock(4);
    act("tap 结业\nuntil text 习得\nframes 10\ntap nvguanxueyuan_slot0");
    expectText("femaleLearnSkill_noGenMsg");
    const Key learnt = rules::keyOf(general("r4")->genObj()["learnSkillId"]);
    EXPECT_TRUE(general("r4")->genSkillList().hasSkill(learnt) && learnt.text().starts_with("sk1401"));
}

TEST_F(Growth, AGeneralGoesBerserk)
{
    enter();
    while (KuangHuaMoHuaManager::instance().getCurShiQi() != 1)
        moveClock(24);
    act(wealthy + berserkers() + welfare("kuanghuage") +
        "frames 10\ntap generalMoHuaKuangHua::offer1\ntap 刷新\ntap 取消\nframes 20\n"
        "tap generalMoHuaKuangHua_khInitAction\ntap generalMoHuaKuangHua_khDoAction");
    expectText("khmhC_noSelectZhuGid");
    const std::string id = main()["khmoData"]["kuanghuaGenIdList"][1].text();
    act("tap 确定");
    for (const char* slot : {"gen_master", "gen_he"})
        act(rt::textOf("tap generalMoHuaKuangHua::", slot, "\ntap 确定\n", picking(id)));
    const std::string weapon = KuangHuaMoHuaManager::instance().getPropIdWithGid(id, 1)[0].text();
    act("tap generalMoHuaKuangHua::item\ntap 确定\ntap KivMltUiItem::icon_" + weapon +
        "\ntap 确定\nuntil closed PropSltWindow\nrest");
    save("kmMerge");
    act("tap generalMoHuaKuangHua_khDoAction\nuntil text ???\nframes 20\ncheck");
    save("kmRunning");
    EXPECT_EQ(UGenList::instance().getGenNum(id, UserData::pveKey(), UserData::uid()), 1);
    EXPECT_EQ(UPropList::instance().getPropNum(weapon), 0);

    DoPvpAction::sendIn("cC1_0", rt::array({main()["khmoData"]["kuanghuaGenKey"]})); // he may go on elsewhere
    act("until screen RewardListBox\nframes 30\ntap 确定\nuntil screen generalMoHuaKuangHua");
    moveClock(2);
    const int gold = GRwdCost::getStockNum(GRwdCost::TYPE_WEALTH, GRwdCost::ID_USER_MONEY);
    act("tap generalMoHuaKuangHua_kmShuaxin\ntap 确定");
    ASSERT_TRUE(
        until([&] { return GRwdCost::getStockNum(GRwdCost::TYPE_WEALTH, GRwdCost::ID_USER_MONEY) == gold - 50; }));
    const auto he = general(rules::keyOf(main()["khmoData"]["kuanghuaGenKey"]));
    const int limit = he->genStatus().frcRealLmt() + rt::toInt(main()["khmoData"]["kuanghuaStatus"]["frc"]);
    act("frames 5\ntap generalMoHuaKuangHua_khDoComplete\ntap 确定\nuntil screen GeneralKMRwdListBox\nframes 30\ntap "
        "确定\nuntil text 择一人入阁");
    EXPECT_EQ(he->mhTimes(), 1);
    EXPECT_EQ(he->genStatus().frcRealLmt(), limit);
    EXPECT_TRUE(he->genStatus().isStatusFull());
}

TEST_F(Growth, TheFirstBiographyIsWonWithTheFirstGeneralsAndThenByTheKing)
{
    enter();
    openFirstLife();
    const int mostADay = UBiography::instance().getDayBatComNumLmt();
    UAny::instance().setDayAny("bioBatComNum", mostADay);
    act("tap KivMltUiItem::battle_bat1001_1\nuntil text 每日只能新破");
    EXPECT_EQ(screen(), "BiographyWindow");
    UAny::instance().setDayAny("bioBatComNum", mostADay - 1);
    act("tap KivMltUiItem::battle_bat1001_1\nuntil text 须出阵\ntap KivMltUiItem::icon_g1002\ntap 确定\nuntil text "
        "此战须有3员\n"
        "tap KivMltUiItem::icon_g1001\ntap KivMltUiItem::icon_g1003\nuntil text 3员武将出征\nframes 10\ntap "
        "确定\nuntil text "
        "不再退还");
    const int before = money();
    act("tap MsgBox_1\nuntil screen SLGBattle 900\nuntil text 原地待命");
    EXPECT_EQ(before - money(), 800);

    winFirstBattle();
    openFirstLife();
    act("until text 33%");
    save("biographyWon");

    // One of his king's companions has gone to the shared world meanwhile.
    act("home\n" + wealthy + R"(control {"drill": {"uid": "@"}})");
    moveClock(int(mapWar::in(UserData::pvpKey()).season().end() - now()) / 3600 + 12);
    DoPvpAction::sendIn("cC1_0", rt::array({"r2"}));
    ASSERT_TRUE(until([] { return general("r2") && general("r2")->area() == UserData::pvpKey(); }));
    const int gold = GRwdCost::getStockNum(GRwdCost::TYPE_WEALTH, GRwdCost::ID_USER_MONEY);
    const int experience = rt::toInt(general("r2")->genObj()["exp"]);
    act("home");
    openFirstLife();
    act("tap KivMltUiItem::battle_bat1001_1\nuntil text 亲自上阵\nframes 10\ntap 确定\nuntil text 须出阵：楚元\n"
        "tap KivMltUiItem::icon_g1002\ntap KivMltUiItem::icon_g1003\ntap KivMltUiItem::icon_g9999\nframes 10");
    save("kingPicked");
    act("tap 确定\nuntil text 不再退还\ntap MsgBox_1\nuntil screen SLGBattle 900\nuntil text 原地待命\ncheck");
    save("kingsBattle");
    EXPECT_EQ(gold - GRwdCost::getStockNum(GRwdCost::TYPE_WEALTH, GRwdCost::ID_USER_MONEY), 20);
    winFirstBattle("k1");
    EXPECT_GT(rt::toInt(general("r2")->genObj()["exp"]), experience);
    openFirstLife();
    save("kingsSeal");
    EXPECT_EQ(UAny::instance().getDayAny("bioBatRFTimes"), 0);
    act("tap KivMltUiItem::battle_bat1001_1\nuntil text 须出阵"); // the usual battle is open again
}

TEST_F(Growth, WhatIsLockedOnlySaysSo)
{
    enter();
    const rt::Value table = clientTables().table("biography");
    table["bio"]["g1001"].set("lock", 1);
    table["bioBat"]["bat1032_1"].set("lock", 1);
    act(lives);
    tapPanel(0.2, 0.2);
    act("tap KivMltUiItem::bio_g1001\nuntil text 尚未开卷");
    save("biographyLocked");
    EXPECT_EQ(screen(), "BioMainTypeList");
    act("tap KivMltUiItem::bio_g1032\nrest\ntap KivMltUiItem::battle_bat1032_1\nuntil text 芦荡劫船一战尚未开启\n"
        "tap KivMltUiItem::battle_bat1032_2\nuntil text 此战须有\ntap 确定\ntap BiographyWindow::bioCard\n"
        "until screen BioMainTypeList");
}

TEST_F(Growth, LightingAnEntryOfTheHandbookShowsItsFilm)
{
    enter();
    act(veteran("g1115", R"({"grade": 4})") + "expect qmPve@.roles.uR@.r4.grade 4\n" + handbook);
    tapPanel(0.5, 0.45);
    act("frames 300");
    save("handbook");
    act("tap KivMltUiItem::icon_g1080\nuntil screen GeneralQiQieSkillBox\nback\ntap KivMltUiItem::icon_g1115\nuntil "
        "text 今日已录0/5\n"
        "tap 录入图鉴\nuntil screen RewardListBox\nuntil text 顾昭已录入图鉴\nframes 60\nback\nuntil text 已录 1/");
    EXPECT_TRUE(UManual::instance().isGenActiveById("g1115"));

    act(R"(tap KivMltUiItem::icon_g1080
control {"push": {"uid": "@", "number": 10007, "area": "personal@", "values": {"7": {"manual": {"general": {"rd": {"g1373": {"state": 1}}}}}}}}
until text 裴然已录入图鉴)"); // whom the answer names, not whom he has tapped since
}

TEST(FoldingScreens, EachPlaceBelongsToItsPanelWhicheverWayThatWinds)
{
    using namespace foldingScreens;
    for (int type = 0; const rt::Point place : {rt::Point{0.2, 0.2}, {0.8, 0.1}, {0.8, 0.5}, {0.2, 0.8}, {0.7, 0.9}})
        EXPECT_EQ(panelAt(ofBiographies(), place), type++);
    for (int type = 0;
         const rt::Point place :
         {rt::Point{0.95, 0.05}, {0.5, 0.5}, {0.05, 0.05}, {0.1, 0.5}, {0.8, 0.45}, {0.95, 0.95}, {0.05, 0.95}})
        EXPECT_EQ(panelAt(ofHandbook(), place), type++);
    EXPECT_EQ(panelAt(ofHandbook(), {1.1, 0.5}), -1);
}
