// Two players at one desk, each in a real window. The pictures are in build/pictures/desktop.
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/play/desktop/Desktop.h"

using rt::Value;

namespace {

struct TwoWindowsLong : testing::Test
{
    void SetUp() override
    {
        ASSERT_NE(::getuid(), 0u);
        for (const char* data : {"left", "right"}) // past the wizard and the first story
            ASSERT_EQ(realm.play("enter", "--data " + (realm.path / data).string()), 0) << realm.output();
        left.emplace(realm, "left", 0);
        right.emplace(realm, "right", 1);
    }
    void TearDown() override
    {
        if (HasFailure()) desktop.shoot("failure");
    }
    void both(std::string_view lines) { left->play(lines), right->play(lines); }

    void control(Seat& seat, const std::string& verbs) const
    {
        realm.ask("/control", rt::replaceAll(verbs, "@", seat.ask()["uid"].text()));
    }
    bool hasGivenOrders(Seat& seat) const
    {
        const Value uid = seat.ask()["uid"];
        for (const Value entry : realm.log().items())
            if (entry["uid"] == uid && entry["ask"]["acts"].size()) return true;
        return false;
    }

    void chat();
    void joinOneGuild();
    void fight();

    const Desktop desktop{"build/pictures/desktop"};
    const Play realm;
    std::optional<Seat> left, right;
};

// Each first click comes while the other window has the focus.
void TwoWindowsLong::chat()
{
    both("tap BottomBar::chatShow\ntap TFTab::ChatRoom_tab0");
    left->play("tap ChatRoom::input\ntype well,met!!\nkey BackSpace\nkey Return");
    right->play("text 主公0001\ntap ChatRoom::input\ntype likewise\nkey Return");
    left->play("text 主公0002");
    desktop.shoot("chat");
    EXPECT_NE(realm.ask("/control/log").find("\"well,met!\""), std::string::npos);

    const double before = left->placeOf("主公0001").y;
    left->play("wheel 主公0001 -1");
    EXPECT_TRUE(comes([&] { return left->ask("主公0001")["place"][1].number() > before; })) << "the wheel scrolls";
    both("key Escape\nscreen worldMap");
}

// The window of the one who founds it is smaller meanwhile, and that of the other was out of sight.
void TwoWindowsLong::joinOneGuild()
{
    control(*left, R"({"recharge": {"uid": "@", "key": "gold328"}})");
    right->play("minimise");
    left->play("resize 900 640\ntap KivBottomBar::back5\ntap GangMainWindow::animationKeyClick0\n"
               "tap CreateWindow::textBox\ntype rivers\ntap CreateWindow_confirm\nscreen GangMainWindow");
    right->play("restore\ntap KivBottomBar::back5\ntap GangMainWindow::animationKeyClick3\nwheel 凌烟阁 20\n"
                "tap rivers\ntap 申请\ntext 已向「rivers」递上拜帖");
    desktop.shoot("applying");
    left->play("tap GangMainWindow::animationKeyClick1\ntap TFTab::GangDetailWindow_tab2\ntext 主公0002\ntap 全收");
    right->play("text 收下了主公\ntext 本帮");
    left->play("tap TFTab::GangDetailWindow_tab1\ntext 主公0002");
    desktop.shoot("guild");
    left->play("resize 1280 720");
    both("key Escape\nscreen GangMainWindow\nkey Escape\nscreen worldMap");
}

// For a city of the shared world, at the first noon of a season. The drum takes a side over, and gives its orders.
void TwoWindowsLong::fight()
{
    control(*left, rt::textOf(R"({"clock": )", left->ask("season")["secondsLeft"].number() + 12 * 3600,
                              R"(, "enfeoff": {"uid": "@", "cityKey": "cC1_0"}})"));
    control(*right, R"({"enfeoff": {"uid": "@", "cityKey": "cC0_0"}})");
    both("tap GBtnList_pvpArea\ntext 本季第1天");
    left->play("tap city cC0_0\ntap 攻打\ntext 宣战\ntap 确定\ntap 一键出战\ntext 员武将出征\ntap 确定");
    right->play("text 来攻");
    ASSERT_TRUE(comes([&] { // the first tap only collects its tax when one is due
        right->play("tap city cC0_0");
        return comes([&] { return right->ask("观战")["place"].truthy(); }, std::chrono::seconds(5));
    }));
    right->play("tap 观战");
    both("screen FightShowA");

    const auto beatUntil = [&](const std::function<bool()>& isDone) {
        return comes([&] { return left->tapIfThere("FightUI_fight"), right->tapIfThere("FightUI_fight"), isDone(); },
                     std::chrono::minutes(6));
    };
    ASSERT_TRUE(beatUntil([&] { return hasGivenOrders(*left) && hasGivenOrders(*right); }));
    desktop.shoot("fight");
    ASSERT_TRUE(
        beatUntil([&] { return left->ask()["screen"] == "FightResult" && right->ask()["screen"] == "FightResult"; }));
    both("text 确定");
    desktop.shoot("result");
}

} // namespace

TEST_F(TwoWindowsLong, TheyChatJoinOneGuildAndFightEachOther)
{
    both("tap LoginMainUI_quick");
    EXPECT_EQ(left->ask()["dpi"], 96) << "the screen has no room for a window that is larger by its fineness";
    chat();
    joinOneGuild();
    fight();
    for (Seat* seat : {&*left, &*right}) {
        seat->play("key alt+F4");
        EXPECT_TRUE(seat->hasEndedWell());
    }
}
