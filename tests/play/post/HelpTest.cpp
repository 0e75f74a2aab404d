// The screens that show a page: the help, any page of the web, and the gift codes.
#include "basic/usrdtsystem/UMail.h"
#include "runtime/display/NativeText.h"
#include "sections/help/HelpView.h"
#include "sections/help/WebView.h"
#include "sections/message/MsgBox.h"
#include "sections/progressBar/ProgressBar.h"
#include "tests/play/post/AtHome.h"

using namespace game;

namespace {

struct Help : AtHome
{
    bool comesToShow(const WebWindow& screen, std::string_view words)
    {
        return until([&] { return screen.page() && screen.page()->whereIs(words); });
    }
    void tapOn(const WebWindow& screen, std::string_view words)
    {
        ASSERT_TRUE(comesToShow(screen, words)) << words;
        const rt::Point place = *screen.page()->whereIs(words);
        driver.tap(place.x, place.y);
        driver.step(2);
    }

    HelpView& help() { return HelpView::instance(); }
    WebView& view() { return WebView::instance(); }
};

} // namespace

TEST_F(Help, OpensAtTheEntryOfTheCurrentScreenOrAtWhatIsSought)
{
    act("tap BottomBar::chatShow\nuntil screen ChatRoom\nframes 3\ntap TopBar_help");
    ASSERT_TRUE(comesToShow(help(), "聊天条"));
    EXPECT_GT(help().page()->scrollY(), 0);
    help().page()->scrollTo(0);
    EXPECT_TRUE(help().page()->whereIs("书信与好友")) << "its chapter alone";
    act("tap 关闭\nuntil screen ChatRoom\nhome");
    EXPECT_FALSE(help().page());

    act(R"(open HelpView {"showID": "nowhere", "searchStr": "兵力"})");
    ASSERT_TRUE(comesToShow(help(), "兵力"));
    help().page()->scrollTo(0);
    EXPECT_TRUE(help().page()->whereIs("初来乍到")) << "the whole book";
    EXPECT_EQ(HelpManager::instance().setupId("", "div"), HelpManager::instance().setupId("")) << "tags are no text";
}

TEST_F(Help, ThePageMakesWayForBoxesAndTheLoadingScreenAndItsLinksLeadNowhere)
{
    act("tap GBtnList_help");
    ASSERT_TRUE(comesToShow(help(), "初来乍到"));
    const auto first = help().page();
    MsgBox::addMsg("且慢", HelpView::NAME);
    EXPECT_FALSE(first->onStage());
    act("tap MsgBox_0");
    ASSERT_TRUE(comesToShow(help(), "初来乍到"));

    help().page()->loadText("<a href='" + web() + "/quickLogin'>别处</a>");
    tapOn(help(), "别处");
    driver.step(30);
    EXPECT_EQ(help().page()->textInView(), "别处");

    ProgressBar::showProgress("Test", 10, "", 0);
    driver.step();
    EXPECT_FALSE(help().page()->onStage());
}

TEST_F(Help, APageThatFailsIsLoadedAgainEverMoreSlowly)
{
    act(R"(control {"fault": {"where": "/wechatSn/getcode", "kind": "status", "times": 3}})");
    const std::int64_t begun = rt::App::instance().now();
    Sections::show(WebView::NAME, "Test", WebView::createParam(web() + "/wechatSn/getcode_new.php"));
    ASSERT_TRUE(comesToShow(view(), "兑换"));
    EXPECT_GE(rt::App::instance().now() - begun, 1000 + 2000 + 4000);
}

TEST_F(Help, AGiftCodeThatIsTypedIntoThePageArrivesAsAMailOnce)
{
    act("tap GBtnList_atvlist\ntap GBtnList_libaoma\nuntil screen WebView");
    EXPECT_EQ(stack().find("libaoma"), std::string::npos);
    for (const auto& [code, answer] :
         {std::pair("nothing", "没有这个礼包码"), {" ZhuYin", "兑换成功"}, {"zhuyin", "已经用过"}})
    {
        ASSERT_TRUE(comesToShow(view(), "礼包码"));
        const rt::Rect field = view().page()->fields().back()->viewport();
        driver.tap(field.x + 9, field.y + 9);
        driver.type(code);
        driver.key(rt::enterKey);
        EXPECT_TRUE(comesToShow(view(), answer)) << code;
    }
    act("tap 关闭\nhome\ntap GBtnList_mail\ntap TFTab::MailListWindow_tab1\nuntil text 朱印之礼");
    EXPECT_EQ(std::ranges::count(UMail::instance().normalMailVec(), "朱印之礼",
                                 [](const auto& mail) { return mail->title(); }),
              1);
}

TEST(Billboard, ANativeOneOpensInTheGameBeforeTheLogin)
{
    const auto game = rt::make<LiveGame>();
    const rt::Value billboard = rt::record({{"billboard", "今夜修城"},
                                            {"billboardNative", 1},
                                            {"billboardURL", game->web() + "/wechatSn/getcode_new.php"}});
    game->ask("/control", rt::json::write(rt::record({{"billboard", billboard}})));
    game->begin();
    game->act("until text 今夜修城\ntap 确定\nuntil screen WebView");
    EXPECT_TRUE(game->driver.stepUntil([] { return WebView::instance().page()->whereIs("兑换").has_value(); }, 3000));
    game->act("tap 关闭\nenter");
}
