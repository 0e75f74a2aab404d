// The player's own profile: what it lists, his name, his head, his account and the real-name check.
#include "tests/play/profile/AtDesk.h"

#include "basic/net/NetworkBasic.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "runtime/app/Input.h"
#include "runtime/display/NativeText.h"
#include "runtime/media/WebPage.h"
#include "sections/chatroom/MsgListManager.h"
#include "sections/help/WebView.h"
#include "sections/user/ProfileLines.h"
#include "sections/user/mod/HeadPicturePanel.h"
#include "sections/user/mod/SelectHeadList.h"
#include "utils/Channel.h"
#include "utils/Cookie.h"
#include "utils/Session.h"
#include "utils/data/Base64.h"

using namespace game;

namespace {

struct Profile : AtDesk
{
    static bool holds(const rt::Node2D& node, std::string_view words)
    {
        if (const auto* field = dynamic_cast<const rt::TextField*>(&node))
            return field->text().find(words) != words.npos;
        const auto* sprite = dynamic_cast<const rt::Sprite*>(&node);
        return sprite &&
               std::ranges::any_of(sprite->children(), [&](const auto& child) { return holds(*child, words); });
    }
    static bool lists(std::string_view words) // also where it is scrolled out of view
    {
        return holds(*Sections::getSection("UsrMainDetail")->bottomSprite(), words);
    }
    static bool offers(const std::string& button) { return play::whereIs(button).has_value(); }
    static std::string valueOf(std::string_view name, int genNum = 0)
    {
        const auto lines = profileLines({.genNum = genNum, .areGuildsKnown = true});
        const auto found = std::ranges::find(lines, name, &ProfileLine::name);
        return found == lines.end() ? "absent" : found->value;
    }
    void rename(std::string_view name)
    {
        write("ModifyNickNameWin::name", name);
        act("tap ModifyNickNameWin_confirm\nframes 2");
    }
    void openRenaming() { act("profile\ntap UsrMainDetail::changeNickNameFun\nrest"); }
    void bind(const std::string& phone, const char* password, const char* wrongCode = nullptr)
    {
        write("LoginAccountUI::account", phone);
        if (!wrongCode) act("tap LoginAccountUI_code\nuntil text 验证码已发出");
        write("LoginAccountUI::password", password);
        std::string code;
        for (const rt::Value& entry : log().items())
            if (entry["what"] == "code") code = entry["code"].text();
        write("LoginAccountUI::confirm", wrongCode ? wrongCode : code);
        act("tap LoginAccountUI_main\nuntil screen MsgBoxV1");
    }
    void changePassword(const char* old, const char* next)
    {
        write("LoginAccountUI::password", old);
        write("LoginAccountUI::newPassword", next);
        write("LoginAccountUI::confirm", next);
        act("tap LoginAccountUI_main");
    }
    void certify(const char* name, const char* number)
    {
        write("Certification::realName", name);
        write("Certification::cardNo", number);
        act("tap Certification_confirm");
    }
    std::string filesThatHold(std::initializer_list<std::string_view> secrets) const
    {
        std::string found;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(path)) {
            if (!entry.is_regular_file() || entry.is_symlink()) continue;
            std::ifstream file(entry.path());
            const std::string all(std::istreambuf_iterator<char>(file), {});
            for (const auto secret : secrets)
                if (all.find(secret) != all.npos) found += entry.path().string() + " ";
        }
        return found;
    }
};

} // namespace

TEST_F(Profile, ListsWhatFitsTheBuildTheServerAndTheChannel)
{
    const auto shown = [&] {
        act("profile\nframes 15");
        std::string all;
        for (const char* words :
             {"各城赋税", "武将人数", "争霸武将", "今日奇袭", "尚未加入", "帮会等级", "礼包码", "stageW"})
            all += lists(words) ? "+" : "-";
        all += " ";
        for (const char* button :
             {"usr_checkUpdate", "pushMsgTip", "GameSetting", "userCenter", "usr_jionQQ", "idbindText"})
            all += offers(rt::textOf("UsrMainDetail_", button)) ? "+" : "-";
        return all;
    };
    EXPECT_EQ(shown(), "+++++-+- +++--+");
    EXPECT_TRUE(reads("游客账号") && reads("开服第") && reads("1.3.4d"));
    act("tap UsrMainDetail_idEditCopy\nuntil text 编号已复制\ntap UsrMainDetail_usr_checkUpdate\nuntil text "
        "已是最新版本");
    EXPECT_EQ(driver.device().clipboard, UserData::uid());

    Channel::sourceObj().set("isbanhao", true);
    EXPECT_EQ(shown(), "++--+-+- +++--+");
    Channel::sourceObj().erase("isbanhao");

    for (const char* key : {"gameCenter", "hideBind", "hideUpdateBtn"})
        Channel::sourceObj().set(key, 1);
    Channel::sourceObj().set("qudao", "harwin");
    ConBasicPubBase::instance().getBasicPubCfg().ensure("specialUids").set("sysINFO", rt::array({UserData::uid()}));
    EXPECT_EQ(shown(), "+++++--+ -+++--");

    Session::serverId = "77";
    EXPECT_EQ(shown(), "+------+ --++--");
}

TEST_F(Profile, CountsAndTheGuildFollowHisData)
{
    const int limit = UVip::instance().getGenNumLimit();
    EXPECT_EQ(valueOf("武将人数", limit - 1), rt::textOf(limit - 1, "/", limit));
    EXPECT_EQ(valueOf("武将人数", limit), rt::textOf("<#FF0000>", limit, "/", limit, "</#>"));
    EXPECT_EQ(valueOf("贵宾等级") + valueOf("酒坊等级") + valueOf("钱库等级"), "无11");
    EXPECT_EQ(valueOf("今日争霸出征"), "0/5") << "on a Monday";
    act(R"(control {"clock": "+4d"})");
    act("frames 30");
    EXPECT_TRUE(valueOf("累计在线").starts_with("4天")) << "he has not left since";
    EXPECT_EQ(valueOf("今日争霸出征"), "0/5(+3)") << "a week ends with free fights";

    act("profile\nframes 15\nhome");
    control("guild", R"("id": "gang1_2")");
    act("frames 10\nprofile");
    EXPECT_TRUE(until([] { return lists("帮会等级") && !lists("尚未加入"); })) << "he has joined since he was here";
    control("muster", R"("num": 5)");
    act("home\nprofile");
    const int generals = UserData::getAreaData(UserData::pveKey(), "roles", "uR" + UserData::uid()).size();
    EXPECT_TRUE(until([=] { return lists(rt::textOf(generals, "/")); }));

    act("home\nprofile\nframes 2");
    const rt::Point settings = play::whereIs("UsrMainDetail_GameSetting").value();
    driver.press(settings.x, settings.y);
    driver.step(12);
    driver.release(settings.x, settings.y);
    act("until screen GameSetting"); // nothing was drawn anew under his finger
}

TEST_F(Profile, UnderTruceHeSeesItsEndAndMayCallItOff)
{
    const auto isSpared = [] { return UKingdomList::instance().getPvpUserKingdom()->mianZhan(); };
    act("profile\nrest");
    EXPECT_FALSE(lists("免战余时"));
    control("enfeoff", R"("cityKey": "cC0_0", "with": {"plunderId": "AA1f90000001"})");
    EXPECT_TRUE(until([] { return lists("免战余时") && lists("07:59:"); }));
    act("drag 640 600 640 500 3\nwheel -200\nrest\ntap UsrMainDetail_endTruce");
    EXPECT_TRUE(isSpared()) << "he is asked first";
    act("tap 确定");
    EXPECT_TRUE(until([&] { return !isSpared() && !lists("免战余时"); }));
}

TEST_F(Profile, APhoneOpensTheGroupOnlyWithAKey)
{
    ApplicationConfigure::PLANT_FORM = "android";
    act("profile\ntap UsrMainDetail_usr_jionQQ\nuntil text 未能打开");
    EXPECT_FALSE(offers("UsrMainDetail::_modifyPassword")) << "a guest has none";
}

TEST_F(Profile, TheFirstNameIsFreeAndBadOnesAreRefused)
{
    openRenaming();
    act("until text 分文不取");
    rename("  ");
    act("frames 15");
    EXPECT_FALSE(reads("犯讳")) << "he has only typed nothing";
    for (const auto& [name, why] : {std::pair("a*b", "只能使用"), {"é", "只能使用"}, {"卖外挂", "犯讳"}}) {
        rename(name);
        act(rt::textOf("until text ", why));
        EXPECT_EQ(stack(), "worldMap UsrMainDetail ModifyNickNameWin") << name;
    }
    EXPECT_EQ(logged("number:87"), 0);
    NetworkBasic::respond(false);
    rename(" Lu望舒 ");
    act("tap UsrMainDetail::changeNickNameFun\nrest\nuntil text 分文不取");
    rename("再换一个"); // before the first one is seen
    NetworkBasic::respond(true);
    act("until text lu望舒\nexpect personal@.9.userMoney 500");

    openRenaming();
    EXPECT_FALSE(reads("分文不取"));
    rename("长风万里");
    EXPECT_TRUE(until([] {
        const auto& line = MsgListManager::instance().lastModel();
        return line && line->msg.find("已有人用了") != std::string::npos;
    }));
    for (const char* forged : {"<b>", "九个字的名字太长了", "外挂", ""})
        DoUsrAction::dispatchSetNickNameCommand(forged);
    act("frames 10");
    EXPECT_EQ(UIdentity::instance().getUsrNickName(), "lu望舒");

    openRenaming();
    act("tap ModifyNickNameWin_random\nframes 20\ntap ModifyNickNameWin_confirm\nexpect personal@.9.userMoney 400");
    EXPECT_EQ(rt::unitCount(UIdentity::instance().getUsrNickName()), 4);

    for (const char* name : {"与王同生", "再白得一个"})
        DoUsrAction::dispatchSetNickNameCommand(name, 1);
    EXPECT_TRUE(until([] { return UIdentity::instance().getUsrNickName() == "再白得一个"; }));
    EXPECT_EQ(own("userMoney"), 300) << "only one name comes with his king";
}

TEST_F(Profile, AListedHeadIsPaidForOnce)
{
    chooseHead(0);
    act("tap HeadPanelconfirm\nuntil text 现在的头像\ntap TFTab::SelectHeadList_tab1\nrest");
    EXPECT_EQ(SelectHeadList::instance().selecteIconId(), 1000) << "the other tab keeps his choice";
    act("tap KivMltUiItem::itemBack\ntap HeadPanelconfirm\nuntil screen MsgBox\nrest\ntap MsgBox_0\nuntil closed "
        "MsgBox");
    const int chosen = SelectHeadList::instance().selecteIconId();
    EXPECT_NE(chosen, 1000);
    act("tap HeadPanelconfirm\nuntil screen MsgBox\nrest\ntap MsgBox_1\nuntil closed ModifyPlayerHead\n"
        "expect personal@.9.userMoney 480");
    EXPECT_EQ(own("iconId"), rt::textOf(chosen));
    chooseHead(0);
    EXPECT_EQ(SelectHeadList::instance().sex(), 1);

    const auto encoded = [](const rt::Bytes& file) { return Base64::encodeByteArray(file); };
    DoUsrAction::dispatchSetHeadIconCommand(chosen);
    DoUsrAction::dispatchSetHeadIconCommand(4711);
    DoUsrAction::dispatchSetHeadUrlCommand(encoded(rt::encodePng(*rt::make<rt::Bitmap>(128, 128))));
    DoUsrAction::dispatchSetHeadUrlCommand(encoded(rt::encodeJpeg(*rt::make<rt::Bitmap>(128, 127))));
    DoUsrAction::dispatchSetHeadUrlCommand("/9j/not a picture");
    EXPECT_EQ(logged("what:refusal"), 5);
    EXPECT_EQ(own("userMoney"), 480);

    EXPECT_EQ(SelectHeadList::gridFor(10, 100).gap.x, 0) << "one column";
}

TEST_F(Profile, APickerThatGivesNoPictureClosesTheWindow)
{
    using Chosen = rt::ChosenPicture;
    rt::Bytes giant = wideFlag(); // which says that it has 9,000 by 9,000 pixels
    for (const std::size_t at : {18, 22})
        std::tie(giant[at], giant[at + 1]) = std::pair(0x23, 0x28);
    const struct
    {
        bool isPhone;
        int source;
        Chosen answer;
        const char* told;
    } cases[]{{false, 2, {Chosen::chosen, wideFlag()}, "没有这项功能"},
              {false, 1, {Chosen::unavailable}, "没有这项功能"},
              {false, 1, {Chosen::cancelled}, ""},
              {false, 1, {Chosen::chosen, {1, 2, 3}}, "无法读取"},
              {false, 1, {Chosen::chosen, giant}, "无法读取"},
              {true, 1, {Chosen::refused}, "检查权限"},
              {true, 1, {Chosen::cancelled}, "未选择图片"},
              {true, 2, {Chosen::failed}, "出了差错"}};
    for (const auto& [isPhone, source, answer, told] : cases) {
        SCOPED_TRACE(told);
        ApplicationConfigure::PLANT_TYPE = isPhone ? ApplicationConfigure::MOBILE : ApplicationConfigure::DESKTOP;
        driver.device().picture = answer;
        chooseHead(source);
        if (*told) act(rt::textOf("until text ", told));
        act("until closed ModifyPlayerHead 10");
        until([&] { return !*told || !reads(told); });
    }
    EXPECT_EQ(driver.device().pickers.size(), std::size(cases) - 1) << "a desktop has no camera";
    EXPECT_EQ(driver.device().pickers.back(), rt::PictureSource::camera);

    const auto holder = rt::make<rt::Sprite>();
    driver.device().picture = {Chosen::chosen, wideFlag()};
    LocalCameraPCUI::instance().show(*holder, "Test", rt::handler(holder.get(), [] { ADD_FAILURE() << "too late"; }));
    LocalCameraPCUI::instance().dispose();
    driver.step(5);
    EXPECT_EQ(holder->childCount(), 0);
}

TEST_F(Profile, HisOwnPictureBecomesTheHeadThatOthersSee)
{
    driver.device().picture = {rt::ChosenPicture::chosen, wideFlag()};
    chooseHead(1);
    act("until text 更换头像需花费\nrest\ncheck");
    shoot("own-head");
    act("tap HeadPanelconfirm\nuntil screen MsgBox\nrest\ntap MsgBox_1\nexpect personal@.9.userMoney 480");
    const std::string uid = UserData::uid(), sent(own("iconData").text());
    const auto head = rt::decodeNow(Base64::decodeToByteArray(sent));
    ASSERT_TRUE(head && head->width() == 128 && head->height() == 128);
    for (const int x : {0, 64, 127})
        EXPECT_TRUE((head->pixel(x, 64) & 0xF0F0F0) == 0x00F000) << "nothing from beside the middle square at " << x;

    chooseHead(0); // his old head is no longer the one that he shows
    act("tap HeadPanelconfirm\nuntil screen MsgBox");

    // Another lord looks at him.
    Cookie::deleteUser(uid);
    act("logout\nenter");
    ASSERT_NE(UserData::uid(), uid);
    const auto he = UsrInfoList::instance().getUsrInfo("Test", uid);
    EXPECT_TRUE(until([&] { return he->iconData() == sent; }));
}

TEST_F(Profile, AGuestBindsAPhoneChangesHisPasswordAndComesBack)
{
    const std::string uid = UserData::uid(), phone = "13800000001";
    Cookie::saveUser(uid, 1, UserData::account(), ""); // as of one who does not want his password kept
    act("profile\ntap UsrMainDetail_idbindText");
    bind(phone, "first-secret", "000000");
    act("rest\ntap MsgBox_0\nuntil screen BindEmailWin\nframes 2");
    EXPECT_FALSE(reads(phone)) << "the dialog is fresh";
    bind(phone, "first-secret");
    act("until text 绑定成功\nrest\ntap MsgBox_0\nuntil screen UsrMainDetail\nrest");
    EXPECT_FALSE(offers("UsrMainDetail_idbindText"));
    EXPECT_TRUE(lists(phone));
    EXPECT_EQ(UserData::account(), phone);
    EXPECT_EQ(Cookie::users().size(), 1) << "the guest still leads to him";
    act(R"(control {"clock": "2m"})");
    EXPECT_TRUE(until([] { return UMission::instance().isMissComplete("bindPhone"); }));

    act("tap UsrMainDetail::_modifyPassword");
    changePassword("wrong-secret", "second-secret");
    act("until text 密码错误");
    EXPECT_EQ(Cookie::users()[0]["password"], "first-secret");
    changePassword("first -secret", "second -secret"); // as at the login, blanks count for nothing
    act("until text 密码已修改\nuntil closed ModifyPasswordWin");
    EXPECT_EQ(Cookie::users()[0]["account"], phone);
    EXPECT_EQ(logged("-secret"), 0);
    quit();

    EXPECT_EQ(filesThatHold({"first-secret", "second-secret"}), "");
    EXPECT_EQ(play(rt::textOf("enter\nprofile\nuntil text ", phone, "\nuntil text ", uid)), 0) << output();
}

TEST_F(Profile, TheRealNameCheckCompletesItsErrandAndKeepsNothing)
{
    act("tap GBtnList_cityMissions\ntap 福利\nuntil text 实名认证\ntap ShowMissList_realName\nuntil screen "
        "Certification");
    act("tap Certification_confirm\nuntil text 两个以上的汉字");
    certify("司马无名", "1101");
    act("until text 十八位");
    act(R"(control {"fault": {"where": "/idcheck.php", "kind": "refuse", "times": 1}})");
    certify("司马无名", "11010119900101123X");
    act("until text 网络问题\nframes 10\ntap Certification_confirm\nuntil text 认证通过\nuntil closed Certification");
    act("home\ntap GBtnList_cityMissions\ntap 福利\nrest\ntap 领取\nexpect personal@.9.userMoney 550");
    EXPECT_EQ(logged("司马无名") + logged("19900101"), 0);
    quit();
    EXPECT_EQ(filesThatHold({"司马无名", "19900101123"}), "");
}

TEST_F(Profile, AllThatHeMadeHisOwnIsStillThereInTheOtherLanguage)
{
    const auto pageShows = [&](const WebWindow& window, std::string_view words) {
        return until([&] { return window.page() && window.page()->textInView().find(words) != std::string::npos; });
    };
    openRenaming();
    rename("望舒");
    driver.device().picture = {rt::ChosenPicture::chosen, wideFlag()};
    chooseHead(1);
    act("tap HeadPanelconfirm\nuntil screen MsgBox\nrest\ntap MsgBox_1\nexpect personal@.9.userMoney 480");
    const std::string head(own("iconData").text());

    act("home\ntap GBtnList_mail\ntap TFTab::MailListWindow_tab1\ntap 主公亲启\ntap MailDetail_1\n"
        "expect personal@.9.food 23000\ntap TopBar_help\nuntil screen HelpView\ntap 关闭\n"
        "home\ntap GBtnList_cityMissions\ntap ShowMissList_yijian\nexpect personal@.9.food 25000\n"
        "home\ntap GBtnList_atvlist\ntap GBtnList_libaoma\nuntil screen WebView");
    ASSERT_TRUE(pageShows(WebView::instance(), "礼包码"));
    const rt::Rect field = WebView::instance().page()->fields().back()->viewport();
    driver.tap(field.x + 9, field.y + 9);
    driver.type("zhuyin");
    driver.key(rt::enterKey);
    EXPECT_TRUE(pageShows(WebView::instance(), "兑换成功"));

    act("tap 关闭\nhome\ntap BottomBar::chatShow\ntap TFTab::ChatRoom_tab3\ntap 请求\ntap 小卒过河\n"
        "tap UsrDetail_btn_addToFriend\ntap TFTab::USocialWindow_tab0\ntap 小卒过河\ntap UsrDetail_btn_privateChat\n"
        "tap ChatRoom::input\nframes 2\ntype 久仰久仰\nkey 13\nframes 10\nprofile\ntap UsrMainDetail_idbindText");
    bind("13800000001", "first-secret");
    act("rest\ntap MsgBox_0\ntap UsrMainDetail_GameSetting\ntap GameSetting_language\ntap 繁體中文\ntap 确定\n"
        "until text 就此关闭\nframes 20");
    const auto sure = play::whereIs("确定");
    driver.tap(sure.value().x, sure.value().y);
    EXPECT_FALSE(driver.step(10)) << "the program ends";

    EXPECT_EQ(play("enter\nprofile\nuntil text 望舒\nuntil text 13800000001\nuntil text 名籍\nuntil text 貴賓\ncheck\n"
                   "print data personal@.9.iconData\n"
                   "home\ntap GBtnList_mail\ntap TFTab::MailListWindow_tab1\nuntil text 朱印之\n"
                   "home\ntap BottomBar::chatShow\ntap TFTab::ChatRoom_tab0\ntap TFTab::ChatRoom_tab2\n"
                   "until text 小卒过河\ntap TFTab::ChatRoom_tab3\nuntil text 小卒过河\ncheck"),
              0)
        << output();
    EXPECT_NE(output().find(head), std::string::npos);
}
