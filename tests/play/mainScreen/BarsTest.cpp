// Both bars, the small buttons, and what lies between the map and its windows.
#include "basic/component/msg/GenWordCard.h"
#include "basic/component/msg/SmallHelp.h"
#include "basic/language/Languages.h"
#include "basic/play/Pace.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "runtime/app/Device.h"
#include "runtime/display/Quad.h"
#include "runtime/media/Picture.h"
#include "sections/chatroom/MsgListManager.h"
#include "sections/mainWindow/BottomBar.h"
#include "sections/mainWindow/TopBar.h"
#include "sections/mainWindow/otherclass/BtnListLeftDown.h"
#include "sections/mainWindow/otherclass/BtnListR.h"
#include "sections/mainWindow/otherclass/BtnListTip.h"
#include "sections/mainWindow/otherclass/BtnListU.h"
#include "sections/mainWindow/otherclass/EnterGameMove.h"
#include "sections/mainWindow/otherclass/HalfWinMask.h"
#include "sections/message/MsgBoxV1.h"
#include "tests/play/gallery/Page.h"
#include "tests/play/mainScreen/Home.h"
#include "utils/Channel.h"
#include "utils/Missing.h"

using namespace game;

namespace {

using Top = TopBarType;
using Bottom = BotBarType;

void redraw(Home& home)
{
    Sections::tryDispatchEvt(true);
    home.driver.step(3);
}

void ownCities(int count)
{
    for (const auto& [key, city] : UserData::getAreaData(UserData::pveKey(), "citys").entries())
        if (count-- > 0) city.set("masterId", owner::uid);
}

void deliver(const char* id, const char* fields)
{
    const rt::Value news = owner::json(rt::textOf(R"({"type": 10, "persionalMail": {"mailList": {")", id, R"(": {)",
                                                  fields, R"(, "timeStamp": )", now(), "}}}}"));
    Notice::dispatchEvent("userMailDataRefreshed", news);
}

bool yes() { return true; }

void addAllButtons()
{
    for (const auto& look : MainBtn::looks()) {
        if (look.screen == "TipMainBtns") continue;
        MainBtn::add({.key = look.key, .action = [](ButtonBase&) {}});
    }
}

void showAllAround(int width, int height, double scale, const std::string& shape)
{
    const auto home = rt::make<Home>(width, height, true, scale);
    addAllButtons();
    MainBtn::add({.key = "mail", .redPoint = &yes});
    MainBtn::add({.key = "shengxia", .countdown = [] { return 4000; }});
    for (const bool isPvp : {false, true}) {
        if (isPvp) {
            owner::pushBlock("4", R"({"pvpData": {"areaName": "pvpAllUser1"}})");
            UserData::getAreaData("pvpAllUser1", "citys");
            UserData::changeUserArea(UserData::pvpKey());
        }
        redraw(*home);
        EXPECT_EQ(home->canPress("GBtnList_diaobing"), isPvp);
        EXPECT_EQ(home->canPress("GBtnList_juQing"), !isPvp);
        std::vector<rt::Rect> boxes;
        for (const auto& one : play::look()) {
            if (!one.isButton || !one.text.starts_with("GBtnList")) continue;
            const rt::Rect& box = one.box;
            EXPECT_TRUE(box.x >= 0 && box.right() <= width && box.bottom() <= UiBaseConfig::bottomY1()) << one.text;
            for (const rt::Rect& other : boxes)
                EXPECT_TRUE(box.x >= other.right() || other.x >= box.right() || box.y >= other.bottom() ||
                            other.y >= box.bottom())
                    << one.text << " covers another";
            boxes.push_back(box);
        }
        EXPECT_GE(boxes.size(), 17u);
        home->reports.clear(); // of the server that is not there
        if (!isPvp) home->press("GBtnList_atvlist");
        home->save(rt::textOf(isPvp ? "BottomBar-" : "TipMainBtns-", shape));
        if (!isPvp) home->back();
    }
}

} // namespace

TEST(MainWindow, ReachesMapAndBarsByFrameFive)
{
    const auto home = rt::make<Home>(1280, 720, false);
    std::string seen;
    MainWindow::resetMainWindow({}, true);
    for (int frame = 0; frame <= 5; ++frame) {
        home->driver.step();
        seen +=
            rt::textOf(BottomBar::instance().running() && TopBar::instance().running() ? "b" : "",
                       home->stack().starts_with("worldMap") ? "m" : "", HalfWinMask::instance().running() ? "h" : "",
                       MainWindow::createWindowShowed ? "k" : "", " ");
    }
    EXPECT_EQ(seen, "b bm bmh bmh bmh bmhk ");

    MainWindow::showEnterGameMove();
    const auto first = EnterGameMove::instance().moveAni();
    MainWindow::showEnterGameMove();
    EXPECT_FALSE(first->parent());
    constexpr int between = 4, perPicture = 5; // frames, of which saving takes its own
    int frames = 0;
    for (const char* moment : {"closed", "opening"}) {
        home->driver.step(between);
        home->save(rt::textOf("EnterGameMove-", moment));
        frames += between + perPicture;
    }
    for (; MainWindow::isEntering() && frames < 60; ++frames)
        home->driver.step();
    constexpr int gong = 1500 * 15 / 1000;
    EXPECT_TRUE(frames > gong && frames <= gong + 3) << "they end at the gong, which would be lost before: " << frames;
}

TEST(MainWindow, ALogoutOnTheWayInStopsTheRest)
{
    const auto home = rt::make<Home>(1280, 720, false);
    MainWindow::resetMainWindow({}, true);
    home->driver.step();
    MainWindow::clearMainWindow();
    home->driver.step(10);
    EXPECT_EQ(home->stack(), "");
    EXPECT_FALSE(TopBar::instance().running() || HalfWinMask::instance().running() || MainWindow::createWindowShowed);
}

TEST(MainWindow, TheWayBackToItDoesNotDropTheWizard)
{
    const auto home = rt::make<Home>();
    Sections::isHeld = true;
    Sections::show("CreateCustGeneral", "Test", rt::record());
    MainWindow::resetMainWindow();
    Sections::isHeld = false;
    home->driver.step(2);
    EXPECT_EQ(home->stack(), "worldMap CreateCustGeneral");
}

TEST(MainWindow, HalfScreenWindowsLieOverOneFrozenPicture)
{
    const auto home = rt::make<Home>();
    const auto half = rt::make<Blank>(SectionRow{"Half", SectionType::POPUP, ScreenType::HALF});
    const auto side = rt::make<Blank>(SectionRow{"Side", SectionType::MDIFORM, ScreenType::FULL, true});
    const auto full = rt::make<Blank>(SectionRow{"Full"});
    const auto& picture = HalfWinMask::instance().screenMaskImage();
    home->show(*half);
    const auto first = picture;
    ASSERT_TRUE(first && first->isShown());
    EXPECT_EQ(first->texture()->width(), 448);
    EXPECT_FALSE(home->canPress("LeftEvtMask::leftEsc"));
    home->show(*side);
    EXPECT_EQ(picture, first);
    const auto beside = [&] { return home->driver.picture()->pixel(200, 300) & 0xFF; };
    const auto shaded = beside();
    EXPECT_GT(shaded, 9u) << "the map can be seen";

    rt::GpuStage::instance().lose();
    rt::GpuStage::instance().restore();
    ASSERT_TRUE(play::waitFor(home->driver, [&] { return picture && picture != first; }));
    EXPECT_TRUE(picture->isShown() && picture->texture()->root()->isDataUploaded());

    home->show(*full);
    EXPECT_FALSE(picture);
    EXPECT_FALSE(home->canPress("LeftEvtMask::leftEsc"));
    home->back();
    EXPECT_NEAR(beside(), shaded, 3) << "the new picture is shaded once";
    EXPECT_TRUE(home->press("LeftEvtMask::leftEsc"));
    EXPECT_EQ(home->stack(), "worldMap Half");
    MainWindow::resetMainWindow();
    home->driver.step(2);
    EXPECT_EQ(home->stack(), "worldMap");
    EXPECT_FALSE(picture);

    const auto tip = rt::make<Blank>(SectionRow{"Tip", SectionType::TOP, ScreenType::HALF});
    for (const auto& screen : {side, half, tip, half})
        home->show(*screen);
    home->back();
    EXPECT_EQ(home->stack(), "worldMap Side Half Tip") << "the window beneath has still to start again";

    Sections::clearSectionList(false); // as the great buttons do
    home->show(*side);
    home->show(*rt::make<Blank>(SectionRow{"Box", SectionType::POPUP}));
    EXPECT_TRUE(picture && picture->isShown()) << "nothing else is left of the map";
}

TEST(MainWindow, AWindowDarkensWhatLiesBeneathItButNoPartOfItself)
{
    const auto home = rt::make<Home>();
    const auto side = rt::make<Blank>(SectionRow{"Side", SectionType::MDIFORM, ScreenType::FULL, true});
    const auto box = rt::make<Blank>(SectionRow{"Box", SectionType::POPUP, ScreenType::HALF});
    const auto addWhite = [](rt::Sprite& to, double y) {
        const auto paper = rt::make<rt::Quad>(200, 50, 0xFFFFFF);
        paper->moveTo(UiBaseConfig::stageW() - 300 - to.x(), y);
        to.addChild(paper);
    };
    home->show(*side);
    addWhite(*side->bottomSprite(), 200);
    addWhite(*box->bottomSprite(), 300);
    addWhite(*box->topSprite(), 400);
    home->show(*box);
    const auto greenAt = [&](int y) { return home->driver.picture()->pixel(1080, y) >> 8 & 0xFF; };
    EXPECT_NEAR(greenAt(225), 0x80, 2);
    EXPECT_EQ(greenAt(325), 0xFFu);
    EXPECT_EQ(greenAt(425), 0xFFu);
}

TEST(Bars, ShowWhatEachScreenAsksFor)
{
    const auto home = rt::make<Home>();
    const auto screen = rt::make<Blank>(SectionRow{"Other"});
    const auto state = [&] {
        std::string shown;
        const auto isThere = [](const char* module, const char* key) { // also where a box keeps taps from it
            return TouchObjects::getTouchRectObj(key, module).has_value();
        };
        for (const auto& [sign, module, key] : {std::tuple{"gold ", "MoneyFoodEtcBar", "TopBar_0_0back"},
                                                {"guild ", "MoneyFoodEtcBar", "TopBar_1_1back"},
                                                {"help ", "ButtonBase", "TopBar_help_buttonBk"},
                                                {"search ", "ButtonBase", "TopBariconBtnSearch_buttonBk"}})
            if (isThere(module, key)) shown += sign;
        return shown +
               (isThere("KivBottomBar", "back0") ? rt::toText(BottomBar::instance().buttons().selectIndex()) : "-");
    };
    EXPECT_EQ(state(), "gold 0");
    home->show(*screen);
    const std::tuple<Top::Word, Bottom::Word, const char*> words[]{
        {7, Bottom::DIANJIANGTAI | Bottom::ZHAOXIANGUAN, "gold help 1"},
        {Top::GANG_MONEY | Top::BTN_HELP_HIDE, Bottom::BOTTOM_MASK, "guild 1"},
        {Top::NONE, Bottom::NONE, "-"},
        {7 | Top::SECOND_BAR | Top::BTN_SEARCH, Bottom::SHOW_AND_NO_SELETECT | Bottom::TIANXIA, "gold help search -1"},
    };
    for (const auto& [top, bottom, shown] : words) {
        screen->top = top;
        screen->bottom = bottom;
        redraw(*home);
        EXPECT_EQ(state(), shown) << top << " " << bottom;
    }

    const auto box = rt::make<Blank>(SectionRow{"Box", SectionType::POPUP});
    const auto detail = rt::make<Blank>(SectionRow{"Detail", SectionType::TIP});
    box->top = Top::HAS_NO_EFFECT;
    box->bottom = Bottom::Word(-1);
    detail->top = Top::NONE;
    home->show(*box);
    EXPECT_EQ(state(), "gold help search -1");
    home->show(*detail);
    EXPECT_EQ(state(), "-");
    home->back();
    EXPECT_EQ(state(), "gold help search -1") << "beneath the box";
    home->back();

    auto& bar = TopBar::instance();
    bar.rgstSecondBarBtnList("worldMap", TopBar::getBarBtnListPm(QmBtnPm::BTN_YES()));
    bar.rgstSecondBarBtnList(
        "Other", TopBar::getBarBtnListPm(QmBtnPm::getSglBtn(0, "出售", "sell")),
        rt::handler(home.get(), [&](ButtonBase& button) { screen->heard += rt::toText(button.label()); }));
    EXPECT_TRUE(home->press("出售"));
    home->press("TopBariconBtnSearch");
    home->save("TopBar");
    home->press("TopBariconBtnSearch");
    EXPECT_EQ(screen->heard, "sellcancel");
    bar.rgstSecondBarBtnList("Other");
    EXPECT_FALSE(home->canPress("出售"));

    home->press("KivBottomBar::back0"); // which leads back now
    EXPECT_EQ(home->stack(), "worldMap");
    owner::pushBlock("9", R"({"food": 4321})");
    EXPECT_FALSE(home->reads("4321"));
    home->driver.step();
    EXPECT_TRUE(home->reads("4321"));
}

TEST(Bars, TheGreatButtonsAndTheGoldCounterReplaceWhatIsOpen)
{
    const auto home = rt::make<Home>();
    for (const auto& [area, screen] :
         {std::pair{"KivBottomBar::back4", "PropEntry"}, {"MoneyFoodEtcBar::TopBar_0_0back", "PayList"}})
    {
        EXPECT_TRUE(home->press(area));
        EXPECT_EQ(home->stack(), screen);
    }
}

TEST(Bars, TellOfAnIdleFurnaceOnceADayAndOfNewMail)
{
    const auto home = rt::make<Home>();
    const auto tip = [&](const char* busyWorkshops) {
        for (const char* workshop : {"danlu", "jiufang"}) {
            const bool isBusy = std::string_view(busyWorkshops).find(workshop) != std::string_view::npos;
            mainBlock().ensure(workshop).set("cdEndNewTime", isBusy * (now() + 600));
        }
        redraw(*home);
        home->driver.step(30);
        return home->reads("丹炉") ? "furnace" : home->reads("酒坊") ? "brewery" : "";
    };
    EXPECT_STREQ(tip(""), "") << "in a realm of no cities";
    ownCities(10);

    const auto page = rt::make<Blank>(SectionRow{"Page"});
    const auto box = rt::make<Blank>(SectionRow{"Box", SectionType::POPUP});
    page->bottom = Bottom::DIANJIANGTAI;
    box->bottom = Bottom::Word(-1);
    const auto meetBoxOnHisWayBack = [&] {
        home->show(*page);
        Sections::backSection();
        home->show(*box);
    };
    box->isShownAsFilm = true;
    meetBoxOnHisWayBack();
    home->driver.step(150);
    home->back();
    EXPECT_STREQ(tip(""), "furnace") << "it has waited for the end of the film";
    box->isShownAsFilm = false;

    const std::string prompt = Languages::getLanguage("mail_miniPromptMsg", rt::record({{"mailTitle", "开服贺礼"}}));
    deliver("m1", R"("title": "开服贺礼")");
    EXPECT_STREQ(tip("danlu"), "brewery");
    EXPECT_FALSE(home->reads(prompt)) << "the adviser speaks there";
    home->driver.step(150);
    EXPECT_FALSE(home->reads("酒坊")) << "on a tall stage it lies over the story's button";
    meetBoxOnHisWayBack();
    EXPECT_FALSE(home->reads(prompt));
    home->back();
    EXPECT_TRUE(home->reads(prompt));
    EXPECT_STREQ(tip("danlu jiufang"), "");
    EXPECT_TRUE(home->reads(prompt));
    EXPECT_STREQ(tip("jiufang"), "");
    EXPECT_TRUE(home->press("GBtnList_mail"));
    EXPECT_FALSE(home->reads(prompt));
    EXPECT_EQ(home->stack(), "worldMap MailListWindow");
}

TEST(Bars, TheChatStripOpensTheTalkThatItShows)
{
    const auto home = rt::make<Home>();
    int ts = 0;
    const std::tuple<int, const char*, const char*, rt::Value> talks[]{
        {1, owner::uid, "friend", "friend"}, {1, "friend", owner::uid, "friend"}, {0, "friend", "", nullptr}};
    for (const auto& [channel, from, to, other] : talks) {
        const std::string text = rt::textOf(from, "#$", ++ts, "#$0#$久仰#$某人");
        MsgListManager::instance().setUpWorldMsg(rt::record({{"channel", channel}, {"text", text}, {"to", to}}));
        home->driver.step(2);
        ASSERT_TRUE(home->press("BottomBar::chatShow"));
        EXPECT_EQ(home->stack(), "worldMap ChatRoom");
        EXPECT_EQ(Sections::nearActSection()->sectionSwitch()["otherId"], other);
        EXPECT_FALSE(home->canPress("BottomBar::chatShow"));
        home->back();
    }
    ConBasicPubBase::instance().getBasicPubKeyVal("chatroom").set("showChatRoom", 0);
    redraw(*home);
    EXPECT_FALSE(home->canPress("BottomBar::chatShow"));
}

TEST(Bars, TheHeadOpensTheProfileAndThereAsksForAnotherHead)
{
    const auto home = rt::make<Home>();
    home->driver.device().picture = {rt::ChosenPicture::chosen, rt::encodePng(*rt::make<rt::Bitmap>(8, 8))};
    home->pressAt(38, 40);
    EXPECT_EQ(home->stack(), "worldMap UsrMainDetail");
    home->pressAt(38, 40);
    home->save("TopBar-head");
    EXPECT_TRUE(home->press(Languages::getLanguage("head_bendi")));
    EXPECT_TRUE(home->press("MsgBox_1"));
    EXPECT_EQ(home->stack(), "worldMap UsrMainDetail ModifyPlayerHead");
    EXPECT_EQ(Sections::nearActSection()->sectionSwitch()["type"], 1);
}

TEST(MainBtn, EachLeadsToAScreenThatExists)
{
    for (const auto& look : MainBtn::looks())
        EXPECT_TRUE(look.screen.empty() || SectionRow::find(look.screen)) << look.key << " leads to " << look.screen;
}

TEST(MainBtn, ThePanelPutsWhatIsOpenFirstClosesAndRunsTheMission)
{
    const auto home = rt::make<Home>();
    for (const auto& look : MainBtn::looks())
        if (look.screen != "TipMainBtns") MainBtn::add({.key = look.key, .shown = [] { return false; }});
    redraw(*home);
    EXPECT_FALSE(home->canPress("GBtnList_atvlist"));

    const rt::Value missions = ConMissionBase::instance().getTotalMissionCfg();
    missions.set(
        "rage",
        owner::json(R"({"actionType": 8, "actionData": "generalMoHuaKuangHua", "city": "cC9_9", "genIcon": "g1381"})"));
    owner::pushBlock("9", R"({"mission": {"rage": {"running": 1}}})");
    MainBtn::add({.key = "mohuage", .redPoint = &yes});
    EXPECT_FALSE(BtnListTip::isFuLiRedPoint()) << "of what is not open";
    MainBtn::add({.key = "kuanghuage", .redPoint = &yes, .countdown = [] { return 90; }});
    EXPECT_TRUE(BtnListTip::isFuLiRedPoint());
    redraw(*home);
    EXPECT_TRUE(home->reads("00:01:30"));

    EXPECT_TRUE(home->press("GBtnList_atvlist"));
    const auto x = [](const char* key) { return play::whereIs(rt::textOf("GBtnList_", key)).value_or(rt::Point()).x; };
    EXPECT_TRUE(x("mohuage") > 0 && x("mohuage") < x("kuanghuage"));
    home->pressAt(60, 300);
    EXPECT_EQ(home->stack(), "worldMap");

    home->press("GBtnList_atvlist");
    home->press("GBtnList_mohuage");
    EXPECT_TRUE(home->reads("此活动尚未开启"));
    home->press("GBtnList_atvlist");
    home->press("GBtnList_kuanghuage");
    EXPECT_EQ(home->stack(), "worldMap generalMoHuaKuangHua");
    EXPECT_EQ(Sections::nearActSection()->sectionSwitch()["missId"], "rage");
}

TEST(MainBtn, AReviewBuildShowsOnlyAFew)
{
    const auto home = rt::make<Home>();
    addAllButtons();
    Channel::setSourceObj(rt::record({{"isbanhao", true}}));
    redraw(*home);
    std::string shown;
    for (const auto& look : MainBtn::looks())
        if (home->canPress(rt::textOf("GBtnList_", look.key))) shown += rt::textOf(look.key, " ");
    EXPECT_EQ(shown, "mail shop atvlist tehui shishuoxinyu juQing ");
}

TEST(MainBtn, AllFitAWideStage) { showAllAround(1280, 720, Hall::usualScale, "wide"); }
TEST(MainBtn, AllFitATallStage) { showAllAround(720, 1280, 1, "tall"); }

TEST(Gallery, ShowsTheMainButtonsAndBubbles)
{
    page::show(1300, 1000, "mainScreen", [] {
        page::Part buttons("QmModBtn"), bubbles("WordBubble, WordBubblePrize"), cards("GenWordCard, HeadTag");
        std::vector<rt::Ref<rt::Node2D>> line;
        for (const auto& look : MainBtn::looks()) {
            const MainBtnCfg cfg = MainBtn::getBtnCfg(rt::Key(look.key));
            line.push_back(page::keep(QmModBtn::borrow(cfg.botImgKey, cfg.tfImgKey, look.key)));
            if (line.size() == 6 || &look == &MainBtn::looks().back()) buttons.line(std::exchange(line, {}), 2);
        }
        const auto counting = page::keep(QmModBtn::borrow("icon_img_daojishi", "txt_mainbtn_btlRwd", "gift"));
        counting->setCd(4000);
        const auto bubble = page::keep(WordBubble::borrow());
        bubble->showAutoSetWordBubble("来将何人？报上名来，我刀下不斩无名之辈！", 500, 500);
        const auto prize = rt::make<WordBubblePrize>();
        prize->showWorldBubble("攻下第二座城池", true, 0, 0);
        bubbles.line({bubble});
        bubbles.line({prize, counting, QmAtvBtn::getQmAtvBtn("events")}, 24);
        const auto tag = rt::make<HeadTag>();
        tag->setGeneral(General::ofId("g1381"));
        cards.line({GenWordCard::getWordCard(General::ofId("g1080"), "末将愿为先锋，三日之内必取此城。", "先锋",
                                             {true, true})});
        cards.line({tag});
        return page::Parts{buttons.sprite, bubbles.sprite, cards.sprite};
    });
    EXPECT_EQ(Missing::take().size(), 0u);
}
