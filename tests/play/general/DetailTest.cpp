// A general's screens, played by taps.
#include "basic/net/NetCCmdType.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/general/GeneralScreens.h"
#include "sections/general/detail/GenEquipListView.h"
#include "tests/play/LiveGame.h"

namespace {

using namespace game;

std::string opening(std::string_view genId)
{
    return rt::textOf("tap KivBottomBar::back1\ntap KivMltUiItem::icon_", genId,
                      "\ntap 培养\nuntil screen GenMainDetailWindow2\n");
}

// "R4." stands for the record of that general, "TAB" for the tabs, "ON " for the touch areas of the large screen.
std::string spelledOut(std::string lines)
{
    lines = rt::replaceAll(lines, "R4.", "qmPve@.roles.uR@.r4.");
    lines = rt::replaceAll(lines, "TAB", "TFTab::GenMainDetailWindow2_tab");
    return rt::replaceAll(lines, "ON ", "GenMainDetailWindow2::");
}

constexpr auto famous = R"(control {"give": {"uid": "@", "rewards": [{"type": 301, "id": "g1115", "num": 1}]}}
expect qmPve@.roles.uR@.r4.grade 0
)";

TEST(GeneralDetail, AllThatAPlayerDoesForAGeneralOutlastsARestart)
{
    const Play game;
    const std::string kept = R"(expect R4.cloth.id prop22011
expect R4.asst0List.0 r1
expect R4.hp 1120
expect R4.reName 飞将
expect R4.srvPt 240
expect R4.skillDtList.sk11035.lv 2
expect R4.skillDtList.sk11012.lv 1
expect R4.skillSltIndex 1
expect R4.status 0
)";
    ASSERT_EQ(game.play(spelledOut("enter\n" + (famous + opening("g1115")) + R"(tap GenEquipListView::cloth
tap KivMltUiItem::icon_prop22011
tap 确定
tap TAB1
tap GenViceListView::asst0
tap KivMltUiItem::icon_g1001
tap 确定
tap TAB2
tap 喝酒
until text +24
tap TAB3
tap 点亮
until text 领悟了
tap SkillCardList::skill0
tap 确定
until screen RewardListBox
frames 30
tap 确定
until text 2级：
tap 取消
tap ON generalSkillListView1
expect R4.skillSltIndex 1
tap TAB0
tap ON genName
tap ModifyGenNameWin::textBox
frames 5
type 飞将
frames 5
tap 确定
until closed ModifyGenNameWin
until text 飞将
back
until screen DianJiangTai
home
tap KivBottomBar::back1
tap 差事
frames 10
tap OptionButton::MultyTaskWintask3_option
tap 确定
tap KivMltUiItem::icon_g1115
frames 6
tap 确定
expect R4.status 40
control {"clock": "+12h", "give": {"uid": "@", "rewards": [{"type": 3, "id": "prop1012", "num": 1}]}}
home
frames 30
tap KivBottomBar::back1
tap KivMltUiItem::icon_g1115
expect R4.status 0
home
)" + opening("g1115") + R"(tap ON shengguanBtn
tap GenUpPvtWindow_confirm
until screen RewardListBox
frames 30
tap 确定
tap TAB2
tap 服丹
)" + kept)),
              0)
        << game.output();
    EXPECT_EQ(game.play(spelledOut("enter\n" + kept + opening("g1115") + R"(until text 飞将
until text 1120/1600
tap TAB3
tap 推荐
until screen GeneralQiQieSkillBox
until text 飞将
)")),
              0)
        << game.output();
}

struct GeneralWindows : testing::Test
{
    GeneralWindows()
    {
        game->start();
        play("enter\n" + std::string(famous) + "home");
    }
    void play(const std::string& lines) const
    {
        for (const std::string& line : rt::split(spelledOut(lines), "\n"))
            if (!line.empty() && !HasFailure()) game->act(line);
    }
    void shoot(const std::string& name) const
    {
        play("frames 15\ncheck");
        std::filesystem::create_directories("build/pictures/general");
        game->driver.savePicture("build/pictures/general/" + name + ".png");
    }
    static rt::Ref<General> general(const char* key) { return UGenList::instance().getMyGeneral("Test", key); }
    static void open(const rt::Key& screen, const rt::Value& param) { Sections::actSection(screen, param, "Test"); }

    const rt::Ref<LiveGame> game = rt::make<LiveGame>();
};

TEST_F(GeneralWindows, PagingWrapsAndKeepsTheTabAndAnEmptyListOpensNothing)
{
    auto& screen = GenMainDetailWindow2::instance();
    open(screen.NAME, screen.createParam(general("r1"), {}));
    EXPECT_FALSE(screen.showing());
    Sections::clearWaitSecParamList();

    open(screen.NAME, screen.createParam(general("r1"), {general("r1"), general("r2"), general("r4")}));
    play("tap TAB2\ntap ON prevBtn\nuntil text 3/3");
    EXPECT_EQ(screen.curGeneral(), general("r4"));
    play("tap ON nextBtn\nuntil text 1/3\ndrag 1100 600 900 600 3\nframes 5");
    EXPECT_EQ(screen.curGeneral(), general("r1"));
    EXPECT_EQ(screen.tabIndex(), screen.SKILLS);

    open(screen.NAME, screen.createParam(general("r2"), {general("r2")}));
    EXPECT_EQ(screen.curGeneral(), general("r2"));
}

TEST_F(GeneralWindows, TheBetterPieceIsTheOneThatMakesHimStronger)
{
    const char *finer = "prop20105", *stronger = "prop20113"; // which has been raised
    const char *sword = "prop20211", *halberd = "prop20311";
    play(rt::textOf(R"(control {"give": {"uid": "@", "rewards": [{"type": 3, "id": ")", finer,
                    R"(", "num": 1}, {"type": 3, "id": ")", stronger,
                    R"(", "num": 1, "data": {"lv": 8}}, {"type": 3, "id": ")", sword,
                    R"(", "num": 1}, {"type": 3, "id": ")", halberd, R"(", "num": 1}]}})", "\n", opening("g1115"),
                    "tap GenEquipListView::mainWpn\nuntil screen PropSltWindow\nrest"));
    const auto placeOf = [](const char* id) { return play::whereIs(rt::textOf("KivMltUiItem::icon_", id)).value().x; };
    EXPECT_LT(placeOf(stronger), placeOf(finer));
    EXPECT_LT(placeOf(halberd), placeOf(sword)) << "half of what a sword gives is for scholars";

    const auto redPointsWith = [this](const char* id) {
        GenCellEquCmd::genCellEquipInstall(UserData::pveKey(), "r4", "mainWpn",
                                           UPropList::instance().getPropKeyFromId(id));
        play(rt::textOf("expect R4.mainWpn.id ", id));
        const auto cells = rt::make<GenEquipListView>(general("r4"), 80, 5);
        return std::ranges::count_if(cells->children(), [](const auto& child) {
            const auto* image = dynamic_cast<const QmImage*>(child.get());
            return image && image->textureName().text() == "red_point";
        });
    };
    const auto withFiner = redPointsWith(finer), withStronger = redPointsWith(stronger);
    EXPECT_EQ(withFiner, withStronger + 1);
}

TEST_F(GeneralWindows, TheDefaultKingsWeaponsAreNamedWithoutTheKindThatNobodyMakes)
{
    EXPECT_EQ(GenMainDetailWindow2::getEquNameStr("g9999", true, false, false, general("k1")), "剑");
    EXPECT_EQ(GenMainDetailWindow2::getEquNameStr("g1115", true, false, false), "枪、戟、剑");
}

TEST_F(GeneralWindows, ThePlayersKingIsGivenAdviceToo)
{
    play(opening("g9999") + "tap TAB3\ntap 推荐\nuntil screen GeneralQiQieSkillBox\nuntil text 军中以为");
    shoot("kingsSkills");
}

TEST_F(GeneralWindows, ATaskIsStartedSpedUpGivenUpAndCollected)
{
    const auto popUp = [] { open(GenDetail::NAME, GenDetail::createParam(general("r4"), GenDetail::TYPE_ROSTER)); };
    popUp();
    shoot("popUp");
    play("tap GenDetail_task");
    shoot("taskChoice");
    play("tap OptionButton::GenDetail2_option\ntap GenDetail_accept\nexpect R4.status 30\nuntil closed GenDetail");
    popUp();
    play("tap GenDetail_speed\nexpect R4.taskSpeedTimes 1\nuntil text 已加速1次");
    shoot("taskRunning");
    play("tap GenDetail_stop\ntap MsgBox_1\nexpect R4.status 0\ntap GenDetail_task\ntap GenDetail_accept\nexpect "
         "R4.status 10");
    popUp();
    play("tap GenDetail_speed\ntap GenDetail_com\nexpect R4.srvPt 20\nuntil text 突破");
}

TEST_F(GeneralWindows, ThePopUpPromotesHimMarksWhatRoseAndSendsHimOff)
{
    play(R"(control {"conquer": {"uid": "@", "num": 1}})"
         "\nframes 20\nhome");
    open(GenDetail::NAME, GenDetail::createParam(general("r1"), GenDetail::TYPE_ROSTER));
    play("tap GenDetail_upPvt\ntap GenUpPvtWindow_confirm\nuntil screen RewardListBox\nframes 30\ntap 确定\n"
         "until screen GenDetail\nuntil text 1000/1600");
    GenCommands::startCommand(general("r1"), NetCCmdType::HAS_PILL, true);
    GenCommands::stopCommand(true);
    play("until text 1120/1600");
    shoot("marked");
    play("tap GenDetail_move\nuntil screen ChoseCity");
}

TEST_F(GeneralWindows, NewsLeaveWhatIsTypedAndAListOfThemCoversThePageOnceNoPopUpIsOpen)
{
    const auto push = [](int number, const char* value) {
        return rt::textOf(R"(control {"push": {"uid": "@", "number": )", number, R"(, "values": {"": )", value,
                          "}}}\n");
    };
    play(opening("g1115") + "tap ON genName\nrest\ntap ModifyGenNameWin::textBox\nframes 2\ntype 飞将\nframes 2");
    play(push(210, R"({"msgArr": [{"gid": "r1", "msgl": "尽兴"}, {"gid": "r2", "msgl": "空坐"}]})") +
         push(35, R"({"gid": "r1"})") + "until screen RewardListBox\nframes 30\ntap 确定\nframes 20\ntap 确定");
    play("expect R4.reName 飞将\nuntil text 空坐");
    EXPECT_FALSE(play::whereIs("GenMainDetailWindow2::*"));
}

TEST_F(GeneralWindows, ATapThatCanDoNothingForASkillSaysWhy)
{
    play(opening("g1115") + "tap TAB3\ntap SkillCardList::skill1\ntap 确定\nuntil text 还没有点亮\ntap 取消");
    play(R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "gameMoney", "num": 900000}, )"
         R"({"type": 3, "id": "prop1018", "num": 99}]}})");
    const auto isSaid = [] {
        return std::ranges::any_of(play::look(), [](auto& one) { return one.text.find("全部点亮") != one.text.npos; });
    };
    for (int taps = 0; !isSaid(); ++taps) {
        ASSERT_LT(taps, 60);
        play("tap 点亮\nframes 12");
    }
}

TEST_F(GeneralWindows, WhoGoesOnAfterASkillsLastLevelPaysForNoLock)
{
    play(R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "gameMoney", "num": 90000000}]}})");
    play(opening("g1115") + "tap TAB3\ntap SkillCardList::skill0");
    for (int level = 1; level < 12; ++level)
        play("tap 确定\nuntil screen RewardListBox\nframes 30\ntap 确定\nframes 10");
    play("expect R4.skillDtList.sk11035.lv 12\ntap 确定\nuntil text 已臻化境");
}

TEST_F(GeneralWindows, TheNextFightUsesTheChosenList)
{
    play(opening("g1115") +
         "tap TAB3\ntap ON generalSkillListView1\nexpect R4.skillSltIndex 1\ntap 点亮\nuntil text 领悟了");
    play("home\n"
         R"(control {"fight": {"uid": "@", "city": "cC4_6", "team": {"roleArr": ["r4"]}}})"
         "\njoin");
    const std::string fighter = rt::json::write(FightData::startTeamArr()[0]["member"]);
    const auto fightsWithFirstOf = [&](int list) {
        return fighter.find(general("r4")->skillList()[list][0].text()) != fighter.npos;
    };
    EXPECT_TRUE(fightsWithFirstOf(1));
    EXPECT_FALSE(fightsWithFirstOf(0));
}

TEST_F(GeneralWindows, AResetIsSentOnlyAfterItsSecondConfirmation)
{
    play(opening("g1115") + "tap ON statusView\nuntil text 功勋:0/100（\ntap 确定\nhome\n");
    play(opening("g1115") +
         "tap TAB3\ntap SkillCardList::skill0\ntap 确定\nuntil screen RewardListBox\nframes 30\ntap 确定\ntap 取消\n"
         "tap ON GenMainDetailWindow2_genDetain_arrowSkillAnim\ntap 技能归元\ntap 确定\nuntil text 请再三思\ntap "
         "取消\nframes 20\n"
         "expect R4.skillDtList.sk11035.lv 2\ntap 技能归元\ntap 确定\nuntil text 请再三思\nframes 10\ntap 确定\n"
         "expect R4.skillDtList.sk11035.lv 1");
}

TEST_F(GeneralWindows, WhatAWifeAddsIsShownAsSoonAsItIsChanged)
{
    play("control {\"give\": {\"uid\": \"@\", \"rewards\": [{\"type\": 301, \"id\": \"g1014\", \"num\": 1}]}}\n" +
         opening("g1115") +
         "tap TAB1\ntap GenViceListView::asst10\ntap KivMltUiItem::icon_g1014\ntap 确定\nrest\n"
         "tap GenViceListView::asst10\ntap 加成偏向\nuntil screen GeneralJiaChengPXBox\nrest");
    play("tap 确定\nuntil text 确认要修改\ntap MsgBox_1\nuntil text +武");
}

TEST_F(GeneralWindows, AFighterShowsHisSkillsByTheirLevelAndTheHandbookHisLimits)
{
    const rt::Value start =
        rt::json::parse(R"({"zhanli": 1792, "cmd": 140, "iq": 122, "agi": 154, "frc": 150, "str": 590,
        "ats": 506, "dfs": 430, "adf": 384, "skillList": [{"id": "sk10001"}, {"id": "sk11012", "level": 3}],
        "skillListB": [{"id": "sk13002", "lv": 2}]})");
    const rt::Value now = rt::json::parse(R"({"hp": 5, "maxHp": 0, "str": 700, "ats": 506, "dfs": 300, "adf": 384})");
    open(GenFightDetail::NAME, GenFightDetail::createParam(start, now, general("r4")));
    shoot("fighter");
    play("tap GenFightDetail::1\nuntil text 3级：\ntap MsgBox_0\nuntil text 镇定\ntap 确定\nuntil closed "
         "GenFightDetail");

    open(GenDetail::NAME, GenDetail::createTujianParam(General::ofId("g1080"), GenDetail::TYPE_HANDBOOK));
    shoot("handbook");
    play("tap GenDetail_jineng\nuntil screen GeneralQiQieSkillBox");
    shoot("bornSkills");
}

} // namespace
