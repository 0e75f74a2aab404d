// The screens of guilds, by taps.
#include "basic/net/command/DoGangAction.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/UGang.h"
#include "core/Sections.h"
#include "sections/gang/ui/mod/GangLogView.h"
#include "sections/mainWindow/BottomBar.h"
#include "tests/play/LiveGame.h"
#include "tests/play/recharge/Patron.h"
#include "utils/events/TouchObjects.h"
#include "utils/text/InputText.h"

#include <regex>

namespace {

using namespace game;

const std::string hub = "tap KivBottomBar::back5\n", info = "tap GangMainWindow::animationKeyClick1\n",
                  members = "tap TFTab::GangDetailWindow_tab1\n", applicants = "tap TFTab::GangDetailWindow_tab2\n",
                  confirm = "until screen MsgBox\nrest\ntap MsgBox_1\n";

std::string control(std::string_view verbs) { return rt::textOf("control {", verbs, "}\n"); }
std::string later(std::string_view span)
{
    return control(rt::textOf(R"("clock": ")", span, R"(", "guildLife": {"uid": "@"})"));
}
std::string gold(int num)
{
    return control(rt::textOf(R"("give": {"uid": "@", "rewards": {"type": 9, "id": "userMoney", "num": )", num, "}}"));
}
std::string resident(int index) { return rt::textOf("AA1f", 90'000'001 + index); }

struct GuildScreens : testing::Test
{
    GuildScreens()
    {
        game->start();
        game->act("enter");
    }

    void act(std::string_view lines, const std::source_location& here = std::source_location::current())
    {
        game->act(lines, here);
    }
    void enrol(std::string_view fields)
    {
        act(control(rt::textOf(R"("guild": {"uid": "@", )", fields, "}")) + "frames 5");
    }
    void actAs(int index, std::string_view request)
    {
        act(control(rt::textOf(R"("guildAct": {"uid": ")", resident(index), "\", ", request, "}")) + "frames 10");
    }

    static std::string hubButtons()
    {
        std::string indexes;
        for (int i = 0; i < 5; ++i)
            if (TouchObjects::whereToTap("GangMainWindow", rt::textOf("animationKeyClick", i)))
                indexes += rt::textOf(i);
        return indexes;
    }
    static bool reaches(const std::string& name) { return play::whereIs(name).has_value(); }
    static std::string rowButtons()
    {
        std::string labels;
        for (const char* label :
             {"detail", "apply", "join", "exit", "dissolve", "appoint", "handOver", "kick", "retake"})
            if (reaches(rt::textOf("GangRow_", label))) labels += rt::textOf(labels.empty() ? "" : " ", label);
        return labels;
    }
    static bool standInOrder(std::initializer_list<const char*> texts)
    {
        std::vector<double> heights;
        for (const char* text : texts)
            heights.push_back(play::whereIs(text).value().y);
        return std::ranges::is_sorted(heights);
    }
    int sent(int act) const
    {
        int count = 0;
        for (const rt::Value entry : game->log().items())
            count += entry["what"] == "command" && entry["number"] == 80 && entry["ask"]["act"] == act;
        return count;
    }

    const rt::Ref<LiveGame> game = rt::make<LiveGame>();
};

} // namespace

TEST(GuildCareer, HeJoinsOneThenLeadsHisOwnAndReadsOfItAfterARestart)
{
    const Play game;
    const std::string donate = "tap GangInfoSp_iconBtnBuild\nuntil screen DonateWindow\nrest\n";
    const std::string spend = "tap GangMainWindow::animationKeyClick2\ntap KivMltUiItem::icon_s5001\nrest\ntap 购买\n"
                              "until closed GoodDetail\nexpect personal@.9.any.prop1001Cost 50\nhome\n";
    const std::string asMember =
        "enter\n" + hub +
        "tap GangMainWindow::animationKeyClick3\ntap 江左风流\ntap 申请\nuntil text 已向「江左风流」递上拜帖\n" +
        "expect server1.gang.gang1_2.server.pendingList.1.uid AA1f10000001\n" + later("+1m") +
        "until text 本帮\nback\n" + info + donate + "tap 捐献\nuntil text 今日已捐 1/5\nback\n" +
        "until text 120\nback\n" + spend + hub + info + members + "tap 主公0001\ntap 退出\n" + confirm +
        "until screen GangMainWindow\n";
    std::string asMaster =
        gold(1000) +
        "tap GangMainWindow::animationKeyClick0\nrest\ntap CreateWindow::textBox\nframes 2\ntype Red 山河\n"
        "tap CreateWindow_confirm\nuntil closed CreateWindow\n" +
        later("+1d") + info + applicants + "until text 不服来战\ntap 婉拒\nframes 10\ntap 收下\nframes 10\n" +
        "tap 全收\nexpect server1.gang.gang1_6.server.pendingList []\n" + members +
        "tap 三更灯火\ntap 任免\nrest\ntap 升任\nuntil text 副帮主\ntap 初出茅庐\ntap 逐出\n" + confirm +
        "tap TFTab::GangDetailWindow_tab0\nuntil text 5/10\n" +
        control(R"("guild": {"uid": "@", "with": {"score": 1600}})") + donate +
        "tap 捐献\nuntil text 今日已捐 1/5\nframes 8\ntap 捐献\nuntil screen GangLvUpWindow\nframes 40\ntap 升级\n"
        "until screen GangDetailWindow\nuntil text 2级\n"
        "tap GangInfoSp_rename\nrest\ntap EditNameWindow::textBox\nframes 2\ntype 山河盟\ntap 修改\nuntil closed "
        "EditNameWindow\n"
        "tap GangInfoSp::icon\nrest\ntap EditIconWindow_refresh\ntap 修改\nuntil closed EditIconWindow\n"
        "tap GangInfoSp_notice\nframes 3\ntype <i>今夜@loginfo@点兵[name]\ntap 帮务\n" +
        confirm + "expect server1.gang.gang1_6.notice <i>今夜@loginfo@点兵[name]\n" +
        "tap 福利\nrest\ntap OptionButton::WelfareWindow1_option\ntap WelfareWindow_confirm\n"
        "expect server1.gang.gang1_6.welfareTimes 1\n"
        "tap 传书\nrest\ntap EmailWindow::textBox\nframes 2\ntype 诸位好\ntap EmailWindow_confirm\n"
        "expect personal@.9.userMoney 540";
    ASSERT_EQ(game.play(asMember + asMaster), 0) << game.output();

    ASSERT_EQ(game.play("enter\n" + hub + info + "until text 山河盟\ntap 帮志\nuntil screen GangLogView\nframes 30",
                        Play::tall),
              0)
        << game.output();
    std::string page;
    for (const auto& file : std::filesystem::recursive_directory_iterator(game.path))
        if (std::ifstream stream(file.path()); file.path().filename() == "gangloggang1_6.htm")
            page.assign(std::istreambuf_iterator<char>(stream), {});
    const std::string words = std::regex_replace(page.substr(page.find("<table>")), std::regex("<[^>]*>"), "");
    std::size_t at = 0;
    for (const char* line :
         {"主公0001出资100元宝", "张贴告示：&#60;i&#62;今夜@loginfo@点兵[name]", "换了一面帮旗", "将帮名改为「山河盟」",
          "将帮会升至2级", "捐献，建设增加200", "初出茅庐被主公0001逐出帮会", "主公0001任命三更灯火为副帮主",
          "&#60;b&#62;#$@uid@入帮", "创立了「Red 山河」", "\"GangLog_Donate\":\"[name]捐献"})
        EXPECT_NE(at = words.find(line, at), words.npos) << line << " in\n" << words;
}

TEST(GuildCareer, AMasterWithoutAPlanBreaksNothing)
{
    const Play game;
    std::string lines = "enter\n" + gold(5000);
    for (const std::string& page : {std::string(), members, applicants})
        lines += control(R"("guild": {"uid": "@", "id": "gang1_1", "position": 0})") + "home\n" + hub + info + page +
                 rt::textOf("wander 300 ", lines.size(), "\n");
    EXPECT_EQ(game.play(lines), 0) << game.output();
}

TEST_F(GuildScreens, TheHubFollowsHisStateAndTakesHimBackWhenHeIsExpelled)
{
    act(hub + "frames 10");
    EXPECT_EQ(hubButtons(), "03");
    enrol(R"("id": "gang1_2")");
    EXPECT_EQ(hubButtons(), "124");

    act(info + "tap GangInfoSp_iconBtnBuild\nuntil screen DonateWindow");
    EXPECT_FALSE(reaches("TFTab::GangDetailWindow_tab2"));
    actAs(2, R"("act": 18, "data": {"uid": "@"})");
    EXPECT_EQ(play::openScreens(), "GangMainWindow");
    EXPECT_EQ(hubButtons(), "03");

    enrol(R"("id": "gang1_1")");
    actAs(0, R"("act": 20, "data": {"gangId": "gang1_4"})");
    act(later("+10s") + "until text 「凌烟阁」已不复存在\nuntil text 「燕云铁骑」收下了主公");
    for (const int master : {2, 11, 6, 13})
        actAs(master, R"("act": 2)");
    EXPECT_EQ(hubButtons(), "0");
    act("check");
}

TEST_F(GuildScreens, AllApplicantsAreTurnedAwayAtOnce)
{
    const auto isMarked = [] { return Patron::hasRedPoint(*BottomBar::instance().buttons().getIndexIconImg(5)); };
    enrol(R"("id": "gang1_2", "position": 0)");
    actAs(27, R"("act": 6, "data": {"gangId": "gang1_2"})");
    EXPECT_TRUE(isMarked());
    act(hub + info +
        "tap TFTab::GangDetailWindow_tab2\nframes 20\ntap 全拒\nframes 20\n"
        "expect server1.gang.gang1_2.server.pendingList []");
    EXPECT_FALSE(isMarked());
    EXPECT_EQ(gang::own()->curNum(), 5);
}

TEST_F(GuildScreens, TheListPutsRoomFirstAndBringsWhatUnfoldsIntoView)
{
    act(hub + "tap GangMainWindow::animationKeyClick3\nrest");
    EXPECT_TRUE(standInOrder({"凌烟阁", "燕云铁骑", "江左风流", "听雨楼", "草庐闲人"}));
    act("tap 凌烟阁\ntap 听雨楼");
    EXPECT_EQ(rowButtons(), "detail apply");
    act("tap 听雨楼");
    EXPECT_EQ(rowButtons(), "");

    for (const int index : {14, 26, 28})
        act(control(
            rt::textOf(R"("guild": {"uid": ")", resident(index), R"(", "with": {"gangName": "第)", index, "营\"}}")));
    enrol(R"("with": {"score": 99})");
    EXPECT_TRUE(standInOrder({"草庐闲人", "听雨楼", "试剑山庄"}));
    act("drag 1000 600 1000 200 10\nrest\ntap 第28营\nrest");
    EXPECT_EQ(rowButtons(), "detail join");
    const double y = play::whereIs("第28营")->y;
    act("tap 并入\n" + confirm + "frames 10");
    EXPECT_EQ(rowButtons(), "") << "every push folds it";
    EXPECT_GE(play::whereIs("第28营")->y, y);
    act("tap 第28营\ntap 并入\nuntil text 今天已经请求过");
    EXPECT_EQ(sent(DoGangAction::SEND_JOIN_MAIL), 1);
    act("tap 本帮\ntap 撤回\nframes 10");
    EXPECT_FALSE(reaches("撤回"));
}

TEST_F(GuildScreens, RowsOfMembersOfferWhatHisPositionAllows)
{
    enrol(R"("id": "gang1_2")");
    act(hub + info + members + "until text 半盏清茶");
    EXPECT_TRUE(standInOrder({"主公0001", "青衫司马", "醉里挑灯", "小桥流水", "半盏清茶"}));
    const auto offers = [&](const char* name) {
        act(rt::textOf("tap ", name));
        const std::string labels = rowButtons();
        act(rt::textOf("tap ", name));
        return labels;
    };
    const auto all = [&] {
        return offers("主公0001") + "|" + offers("青衫司马") + "|" + offers("醉里挑灯") + "|" + offers("小桥流水");
    };
    EXPECT_EQ(all(), "exit|||");
    enrol(R"("position": 1)");
    EXPECT_EQ(all(), "exit|||kick");
    enrol(R"("position": 0)");
    EXPECT_EQ(all(), "dissolve|appoint handOver kick|appoint handOver kick|appoint handOver kick");

    // The one with the odd name has not been seen for ten days.
    act(control(rt::textOf(R"("guild": {"uid": ")", resident(27), R"(", "id": "gang1_2"})")));
    act("tap 醉里挑灯\ntap 任免\nrest\ntap 免职\nframes 10\ndrag 1000 600 1000 300 10\nrest\ntap "
        "OptionButton::GangMemListSp5\ntap 让位\n" +
        confirm + "frames 10");
    EXPECT_EQ(UGang::instance().myType(), Gang::DEPUTY);
    act("drag 1000 300 1000 600 10\nrest\ntap OptionButton::GangMemListSp1\ntap 接任\n" + confirm + "frames 10");
    EXPECT_TRUE(UGang::instance().isGangMaster());
    act("tap 主公0001\ntap 解散\n" + confirm + "until screen GangMainWindow\ncheck");
}

TEST_F(GuildScreens, WhatIsTypedIsCheckedBeforeItIsSent)
{
    const auto refuses = [&](const std::string& window, const char* typed, const char* message) {
        act("rest\ntap " + window + "::textBox\nframes 2");
        InputText::setText("");
        act(rt::textOf(*typed ? "type " : "frames 1", typed, "\ntap ", window, "_confirm\nuntil text ", message,
                       "\nframes 60"));
    };
    act(hub + "tap GangMainWindow::animationKeyClick0");
    refuses("CreateWindow", "", "帮会不可无名");
    refuses("CreateWindow", "山-河", "只能使用");
    refuses("CreateWindow", "代练之家", "只能使用");
    refuses("CreateWindow", "盟\u3000", "二至六个");
    EXPECT_EQ(sent(DoGangAction::CREATE), 0);

    enrol(R"("id": "gang1_2", "position": 0)");
    EXPECT_EQ(play::openScreens(), "GangMainWindow") << "by whichever way he came into one";
    act(info + "tap GangInfoSp_rename");
    refuses("EditNameWindow", "江左风流", "与旧名相同");
    refuses("EditNameWindow", "山-河", "只能使用");
    act("back\ntap 传书");
    refuses("EmailWindow", "", "还没有字");
    refuses("EmailWindow", "低价元宝", "只能使用");
    act("back\ntap GangInfoSp::icon\ntap 修改\nframes 5");
    EXPECT_TRUE(play::openScreens().ends_with("EditIconWindow")) << "nothing was drawn";
    EXPECT_EQ(sent(DoGangAction::CHANGE_NAME) + sent(DoGangAction::MAIL_TO_ALL) + sent(DoGangAction::CHANGE_ICON), 0);
}

TEST_F(GuildScreens, WhatTheServerRefusesNeedNotBeTypedAgain)
{
    enrol(R"("id": "gang1_2", "position": 0)");
    act(control(R"("take": {"uid": "@", "costs": [{"type": 9, "id": "userMoney", "num": 500}]})") + hub + info +
        "tap 传书\nrest\ntap EmailWindow::textBox\nframes 2\ntype 诸👍位好\ntap EmailWindow_confirm\nuntil text "
        "元宝不足\n"
        "rest\ntap 传书\nuntil text 诸位好\nback\nrest\ntap 传书\nrest");
    EXPECT_FALSE(reaches("诸位好")) << "once is enough";

    act("back\ntap GangInfoSp_notice\nframes 3\ntype 另👍议\ntap 帮务\n" + confirm +
        "until text 元宝不足\nrest\ntap GangInfoSp_notice\nframes 3");
    EXPECT_TRUE(InputText::text().ends_with("另议"));
}

TEST_F(GuildScreens, PushesLeaveTheNoticeAloneWhileHeTypes)
{
    const std::string old = "不问出身，只问酒量。新人有不懂的尽管开口。";
    enrol(R"("id": "gang1_2", "position": 1)");
    act(hub + info + "tap GangInfoSp_notice\nframes 3\ntap 帮务\nframes 5");
    EXPECT_TRUE(play::openScreens().ends_with("GangDetailWindow")) << "nothing has changed";

    act("tap GangInfoSp_notice\nframes 3\ntype 另议");
    actAs(5, R"("act": 16)");
    EXPECT_FALSE(reaches(old));
    EXPECT_EQ(InputText::text(), old + "另议");
    act("tap 帮务\nuntil screen MsgBox\nback\nframes 5");
    EXPECT_TRUE(reaches(old));

    act("tap GangInfoSp_notice\nframes 3\ntype 另议");
    actAs(2, R"("act": 18, "data": {"uid": "@"})");
    EXPECT_FALSE(InputText::activate());
    EXPECT_EQ(play::openScreens(), "GangMainWindow");
    EXPECT_EQ(sent(DoGangAction::CHANGE_NOTICE), 0);
}

TEST_F(GuildScreens, AFullBarLeadsOnOnlyWhoeverMayRaiseTheGuild)
{
    enrol(R"("id": "gang1_2")");
    act(hub + info + "tap GangInfoSp_iconBtnBuild\nuntil screen DonateWindow");
    enrol(R"("with": {"score": 6000})");
    act("tap 捐献\nuntil text 建设已满");
    EXPECT_EQ(sent(DoGangAction::DONATE), 0);

    Sections::show("GameSetting", "Test");
    enrol(R"("position": 1)");
    EXPECT_TRUE(play::openScreens().ends_with("DonateWindow GameSetting"));
    act("back\nuntil screen GangLvUpWindow\nuntil text Lv3\ntap 升级"); // where he has just donated
    actAs(0, R"("act": 16)");
    EXPECT_EQ(play::openScreens(), "GangMainWindow GangDetailWindow GangLvUpWindow");
    act("frames 30\ntap 升级\nuntil screen GangDetailWindow\nuntil text 3级");

    enrol(R"("with": {"score": 90000})");
    act("tap GangInfoSp_iconBtnLvUp\nuntil text Lv3");
    enrol(R"("with": {"level": 3})"); // another officer was faster
    act("rest\ntap 升级\nuntil screen GangDetailWindow");
    EXPECT_EQ(sent(DoGangAction::UP_LEVEL), 1);

    enrol(R"("with": {"level": 9, "score": 90000})"); // at the top there is no end to donating
    act("tap GangInfoSp_iconBtnBuild\ntap 捐献\nuntil text 今日已捐 1/5");
}

TEST_F(GuildScreens, TheLogIsAskedForOnlyWhenItIsOld)
{
    const auto read = [&] {
        act("tap 帮志\nframes 30");
        const std::string text = GangLogView::instance().page()->textInView();
        act("tap 关闭");
        return text;
    };
    enrol(R"("id": "gang1_1")");
    act(hub + info);
    EXPECT_NE(read().find("主公0001"), std::string::npos);
    read();
    EXPECT_EQ(sent(DoGangAction::GET_LOG), 1);
    act(control(rt::textOf(R"("guild": {"uid": ")", resident(27), R"(", "id": "gang1_1"})")) + "frames 5");
    EXPECT_NE(read().find("<b>#$@uid@"), std::string::npos);
    EXPECT_EQ(sent(DoGangAction::GET_LOG), 2);
}
