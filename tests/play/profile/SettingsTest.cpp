// The settings: each choice is kept, however the window is left, and changes what it names.
#include "tests/play/profile/AtDesk.h"

#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/ui/CitySpr.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Session.h"
#include "utils/sound/SoundManager.h"

using namespace game;

namespace {

constexpr auto openSettings = "home\nback\nuntil screen GameSetting\nrest\n",
               changeAll = "tap OptionButton::GameSettingsound0_option\ntap OptionButton::GameSettingsoundEff3_option\n"
                           "tap OptionButton::GameSettingtext2_option\ntap 开场动画\ntap 舆图上显示帮助\n"
                           "tap 略过行军动画\ntap 舆图特效\ntap 任务提示\n";

struct Settings : AtDesk
{
    static std::string stored()
    {
        std::string all;
        for (const char* key : {"soundVolumeIndex", "soundEffVolumeIndex", "standardPxScaleIndex", "enterGameAniOpen"})
            all += rt::toText(Cookie::basic()[key]) + " ";
        for (const char* key : {"worldMap_HelpOpen", "worldMap_hideHorseAni", "showMapTexiao", "showMissWord"})
            all += rt::toText(Cookie::user()[key].orElse("-")) + " ";
        return all;
    }
};

struct WayOut
{
    const char *name, *lines;
    friend void PrintTo(const WayOut& way, std::ostream* to) { *to << way.name; }
};
struct SettingsLeft : Settings, testing::WithParamInterface<WayOut>
{};

} // namespace

TEST_P(SettingsLeft, OutliveTheProgram)
{
    ApplicationConfigure::languagesSupported = {"simplified", "traditional"};
    act(rt::textOf(openSettings, changeAll));
    for (const std::string& line : rt::split(GetParam().lines, "\n"))
        rt::attempt([&] { return PlayScript(driver).playLine(line), true; }, false); // the last may end the program
    quit();
    EXPECT_EQ(stored(), "0 3 2 0 0 1 1 false ");
    if (GetParam().name == std::string_view("Language")) {
        EXPECT_EQ(Cookie::basic()["gameLanguageKey"], "traditional");
        EXPECT_EQ(play(R"(enter
control {"fight": {"uid": "@", "turn": 0, "enemy": {"member": [{"id": "kou0_0"}]}}}
join
frames 60
check
tap FightUI_auto
until screen FightResult 9000
home
back
until text 離開遊戲
check)"),
                  0)
            << output();
        return;
    }
    ASSERT_EQ(play("enter\nprint touches"), 0) << output();
    EXPECT_NE(output().find("GBtnList_mail"), std::string::npos);
    EXPECT_EQ(output().find("GBtnList_help"), std::string::npos);
}
INSTANTIATE_TEST_SUITE_P(By, SettingsLeft,
                         testing::Values(WayOut{"BackKey", "back\nframes 2"},
                                         WayOut{"ExitButton", "tap GameSetting_exitGame"},
                                         WayOut{"WindowsButton", "frames 1"},
                                         WayOut{"Language", "tap GameSetting_language\ntap 繁體中文\ntap 确定\n"
                                                            "until text 就此关闭\ntap 确定"}));

TEST_F(Settings, ChangeWhatTheyName)
{
    const auto rides = [] {
        HorseRunManager::instance().run("cC4_5", "cC4_6");
        const bool isRunning = HorseRunManager::instance().isRunning();
        HorseRunManager::instance().clear();
        return isRunning;
    };
    const auto smokes = [](const char* city) { return SLGDraw::getInstance().getCitySpr(city)->isSmoking(); };
    act(rt::textOf(openSettings, "tap GameSetting_confirm\nframes 5"));
    EXPECT_EQ(stored(), "2 2 1 1 1 0 0 - ");
    EXPECT_TRUE(rides() && !smokes("cC4_5") && play::whereIs("GBtnList_help"));

    act(rt::textOf(openSettings, changeAll, "tap 显示贵宾\ntap GameSetting_confirm\nuntil text 下次启动"));
    EXPECT_EQ(SoundManager::instance().GetSoundVolume(SoundManager::Type_Bgm), 0);
    EXPECT_EQ(SoundManager::instance().GetSoundVolume(SoundManager::Type_Sound), 1);
    act("frames 5");
    EXPECT_FALSE(rides());
    EXPECT_TRUE(smokes("cC4_5") && !smokes("cC4_6"));
    EXPECT_FALSE(play::whereIs("GBtnList_help"));
    act("expect personal@.9.showVip false");

    Cookie::basic().set("soundVolumeIndex", 9); // which no option has
    Cookie::basic().set("soundEffVolumeIndex", "loud");
    act(rt::textOf(openSettings, "tap GameSetting_confirm\nframes 1"));
    EXPECT_EQ(stored(), "9 2 2 0 0 1 1 false ");
}

TEST_F(Settings, RemindersByTextMessageNeedANumber)
{
    act(rt::textOf(openSettings, "tap 短信提醒\nuntil screen ModifyPhoneNumWin"));
    for (const char* wrong : {"1380000000", "23800000001", "138 0000001"}) {
        write("ModifyPhoneNumWin::number", wrong);
        act("tap ModifyPhoneNumWin_confirm\nuntil text 十一位数字");
    }
    write("ModifyPhoneNumWin::number", "13800000001");
    act("tap ModifyPhoneNumWin_confirm\nexpect personal@.9.sendMsgTipOpt 1\ntap GameSetting::pencil\n"
        "until text 13800000001\ntap ModifyPhoneNumWin_cancel\nuntil screen GameSetting\nframes 90\n"
        "tap OptionButton::GameSetting_sendMsgTipOpt_option\nuntil text 已关闭\nexpect personal@.9.sendMsgTipOpt 0");
    EXPECT_EQ(own("msgPhone"), "");
}

TEST_F(Settings, OfferWhatFitsTheBuildAndLetNobodyCoverThem)
{
    const auto offered = [&] {
        act(openSettings);
        std::string all;
        for (const char* words : {"字号", "开场动画", "短信提醒", "切换语言", "礼包码", "离开游戏", "更换账号"})
            all += reads(words) ? "+" : "-";
        EXPECT_FALSE(Sections::actSection("MailListWindow", {}, "Test", {.ifRefused = Opening::NOTHING}));
        act("tap GameSetting_confirm");
        return all;
    };
    ApplicationConfigure::languagesSupported = {"simplified", "traditional"};
    EXPECT_EQ(offered(), "++++++-");
    ApplicationConfigure::languagesSupported = {"simplified"};
    ApplicationConfigure::PLANT_FORM = "ios";
    Channel::sourceObj().set("isbanhao", true);
    EXPECT_EQ(offered(), "++--+-+");
    Channel::sourceObj().set("hideExit", true);
    Session::serverId = "77";
    EXPECT_EQ(offered(), "+------");
}

TEST_F(Settings, RemindersAreStoredWhenTheirWindowGoes)
{
    const auto switches = [] {
        std::string all;
        for (const char* key : {"CityTax", "Jpsx", "GenTask"})
            all += rt::toText(Cookie::user()[rt::textOf("PushMsg_", key)].orElse("-"));
        return all;
    };
    constexpr auto open = "profile\ntap UsrMainDetail_pushMsgTip\nrest\n";
    Cookie::user().set("PushMsg_CityTax", "no");
    Channel::sourceObj().set("isbanhao", true);
    act(rt::textOf(open, "tap 武将办完差事\nframes 2"));
    EXPECT_EQ(switches(), "1-1");
    act("tap 20 300\nuntil closed PushMsgWin");
    EXPECT_EQ(switches(), "1-0");

    Channel::sourceObj().erase("isbanhao");
    act(rt::textOf(open, "tap 赋税可以征收\nframes 2"));
    quit();
    EXPECT_EQ(switches(), "010");
}
