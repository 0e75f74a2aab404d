// The boxes in which the game speaks to the player, and the marquee.
#include "basic/component/general/GenIcon.h"
#include "basic/component/msg/GenWordCard.h"
#include "basic/component/msg/MsgWindow.h"
#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "runtime/app/App.h"
#include "sections/message/MiniMsgBox.h"
#include "sections/message/MovingMsgBox.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/message/WorldNotice.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "tests/play/mainScreen/Home.h"
#include "utils/FrameRate.h"

using namespace game;

namespace {

const rt::Key map{"worldMap"};
constexpr auto question = "主公，新募的兵士已到营中。先操练哪一部？";

Question::Answer answers(Home& home)
{
    return rt::handler(&home, [&home](const std::string& tag) { home.noting(tag)(); });
}

rt::Value rewards() { return GRwdCost::addPropToParam("prop1016", 2, {}, GRwdCost::getMoneyFoodParam(5000, 20, 300)); }
rt::Value price() { return GRwdCost::getMoneyFoodParam(1200, 0, 80); }

std::string longText()
{
    std::string text;
    for (int i = 0; i < 16; ++i)
        text += "天下大势，分久必合，合久必分。";
    return text;
}

} // namespace

TEST(MsgBoxV1, RefusesTooFewPicksThenAnswersInOrderAndLetsTheNextBoxOpen)
{
    const auto home = rt::make<Home>();
    std::vector<int> picked;
    const auto choice =
        MsgPm::getMultiOpts(MsgPm::getOpts("步兵", "骑兵", "弓手", nullptr, "水军"),
                            rt::handler(home.get(), [&](const std::vector<int>& all) { picked = all; }), 2, 2);
    choice->multiSltIndexs = {5, 2};
    const auto next = [&] {
        home->noting("sure")();
        MsgBoxV1::showMsg(map, "遵命");
    };
    MsgBoxV1::ask(map, {.text = question,
                        .options = choice,
                        .buttons = QmBtnPm::getCancelConfirmBtns(),
                        .answer = answers(*home),
                        .confirm = {rt::handler(home.get(), next)}});
    MsgBoxV1::showMsg(map, "还有一事");
    home->driver.step(8);
    EXPECT_FALSE(home->reads("水军"));
    EXPECT_EQ(choice->multiSltIndexs, std::vector{2});

    EXPECT_TRUE(home->press("确定"));
    EXPECT_TRUE(home->reads("请至少选择2项"));
    EXPECT_TRUE(home->press("骑兵"));
    EXPECT_EQ(picked, (std::vector{1, 2}));
    EXPECT_TRUE(home->press("步兵")); // one too many: the oldest goes
    EXPECT_EQ(picked, (std::vector{0, 1}));
    EXPECT_EQ(home->notes, "");

    EXPECT_TRUE(home->press("确定"));
    EXPECT_EQ(home->notes, "confirm on worldMap; sure on worldMap; ");
    EXPECT_TRUE(home->reads("遵命"));
    home->back();
    EXPECT_TRUE(home->reads("还有一事"));
    home->back();
    EXPECT_EQ(home->stack(), "worldMap");
    EXPECT_EQ(home->reports, "");
}

TEST(MsgBoxV1, TheAdviserAsksWithOptionsARewardAndACostOnALowStage)
{
    const auto home = rt::make<Home>();
    const auto changed = [&](int index) { home->notes += rt::textOf(index, " "); };
    const auto choice = MsgPm::getSlgOpts(MsgPm::getOpts("步兵", "骑兵"), rt::handler(home.get(), changed), 3);
    MsgBoxV1::ask(map, {.text = question,
                        .options = choice,
                        .reward = MsgPm::getCustRwd(rewards()),
                        .cost = MsgPm::getCustCost(price()),
                        .confirm = {home->noting("drill"), "操练"}});
    home->driver.step(8);
    home->save("MsgBoxV1-wide");
    EXPECT_EQ(choice->selectIndex, 0);
    EXPECT_TRUE(home->reads("5000") && home->reads("1200"));
    for (const char* tapped : {"步兵", "骑兵", "骑兵", "操练"})
        EXPECT_TRUE(home->press(tapped)) << tapped;
    EXPECT_EQ(home->notes, "1 drill on worldMap; ");
}

TEST(MsgBoxV1, IsLeftOnlyInTheWaysThatItsCallerAllows)
{
    const auto home = rt::make<Home>();
    for (const auto& [how, byTap, byKey] : {std::tuple{ClickOut::NOTHING, "", ""},
                                            {ClickOut::CANCEL, "no on worldMap; ", "no on worldMap; "},
                                            {ClickOut::KEY_CANCEL, "", "no on worldMap; "},
                                            {ClickOut::CONFIRM, "yes on worldMap; ", ""}})
        for (const bool isKey : {false, true}) {
            home->notes.clear();
            MsgBoxV1::ask(
                map,
                {.text = question, .confirm = {home->noting("yes")}, .cancel = {home->noting("no")}, .clickOut = how});
            home->driver.step(8);
            isKey ? home->back() : home->pressAt(60, 300);
            EXPECT_EQ(home->notes, isKey ? byKey : byTap) << int(how);
            home->press("MsgBox_1");
        }
}

TEST(MsgBoxV1, KeepsItsPlaceInALongTextBeneathTheDetailOfAnItem)
{
    const auto home = rt::make<Home>();
    const auto detail = Sections::getSection("PropMiniDetail")
                            ? nullptr
                            : rt::make<Blank>(SectionRow{"PropMiniDetail", SectionType::TIP});
    for (const bool isOpenedByData : {true, false}) {
        isOpenedByData ? void(Sections::show(MsgBoxV1::NAME, map, rt::record({{"msg", longText()}})))
                       : MsgBoxV1::ask(map, {.text = longText(), .answer = answers(*home)});
        home->driver.step(8);
        const auto& top = *MsgBoxV1::instance().topSprite();
        const auto text = Hall::find<MsgText>(top);
        EXPECT_TRUE(text->showsHint());
        Hall::find<ScrollArea>(*text)->setItemY(-10'000);
        EXPECT_FALSE(text->showsHint());

        EXPECT_TRUE(Sections::show("PropMiniDetail", "Test", rt::record({{"inObj", rewards()[0]}})));
        home->driver.step(2);
        home->back();
        EXPECT_EQ(Hall::find<MsgText>(top), text);
        if (isOpenedByData) home->back();
    }
    MsgBoxV1::instance().resetCostPm(MsgPm::getCustCost(price(), "军资"));
    EXPECT_TRUE(home->reads("军资"));
    EXPECT_TRUE(home->press("确定")) << "a box without buttons would never close";
    EXPECT_EQ(home->notes, "confirm on worldMap; ");
}

TEST(Boxes, TakeAllTapsAndNothingBeneathThemAny)
{
    const auto home = rt::make<Home>();
    const rt::Point head{40, 40}, hall = play::whereIs("KivBottomBar::back1").value();
    const auto box = rt::make<Blank>(SectionRow{"Box", SectionType::POPUP, ScreenType::HALF});
    box->bottom = BotBarType::TIANXIA; // both bars show, and it has no mask
    home->show(*box);
    for (const rt::Point place : {head, hall})
        home->pressAt(place.x, place.y);
    EXPECT_EQ(home->stack(), "worldMap Box");
    home->back();
    home->pressAt(head.x, head.y);
    EXPECT_EQ(home->stack(), "worldMap UsrMainDetail");
}

TEST(MsgBox, TellsItsHandlersOfButtonAndOption)
{
    const auto home = rt::make<Home>();
    std::string heard;
    const auto hearing = [&](const char* word) {
        return Question::Reply{rt::handler(home.get(), [&, word] { heard += word; })};
    };
    const rt::Value yesOrNo = QmBtnPm::getAtsBtnsFromObjs(owner::json(R"([{"bType": 3}, {"bType": 2}])"));
    const std::function<void()> ways[]{[&] { home->press("MsgBox_0"); },
                                       [&] { home->press("步兵"), home->press("MsgBox_1"); },
                                       [&] { home->pressAt(60, 300); }, [&] { home->back(); }};
    for (const auto& way : ways) {
        const auto answered = [&](const std::string& tag, int option) { heard += rt::textOf(tag, option, " "); };
        const auto choice = [] { return MsgPm::getSlgOpts(MsgPm::getOpts("步兵", "骑兵"), {}, 1); };
        MsgBox::ask(
            map,
            {.text = question, .options = choice(), .buttons = yesOrNo, .answer = rt::handler(home.get(), answered)});
        MsgBox::addConfirmMsg(question, map, hearing("yes "), hearing("no "));
        MsgBox::ask(map, {.text = question,
                          .options = choice(),
                          .answer = rt::handler(home.get(), answered),
                          .confirm = {hearing("go ").fun, "出发"}});
        for (int box = 0; box < 3; ++box) {
            home->driver.step(8);
            way();
        }
    }
    EXPECT_EQ(heard, "btn01 no cancel1 btn10 yes confirm0 go cancel1 cancel1 cancel1 cancel1 ");
    MsgBox::addMsg("nobody asks", {});
    EXPECT_EQ(home->stack(), "worldMap");
    EXPECT_EQ(home->reports, "");
}

TEST(MsgBox, IsOpenedByDataWithAllOfItsParts)
{
    const auto home = rt::make<Home>();
    const rt::Value record =
        owner::json(R"({"msg": "粮草不足", "genId": "g1080", "rwdTitle": "所得", "costTitle": "花费",
        "ops": {"allOps": [{"info": "以粮换兵"}, {"info": "以钱募兵"}], "default": 1}, "btns": [{"bType": 3}, {"bType": 2}]})");
    record.set("rwdList", rewards());
    record.set("costList", price());
    Sections::show(MsgBox::NAME, map, record);
    home->driver.step(8);
    for (const char* text : {"粮草不足", "所得", "花费", "以粮换兵", "5000", "1200", "是", "否"})
        EXPECT_TRUE(home->reads(text)) << text;
    EXPECT_TRUE(home->reads(General::ofId("g1080")->name()));
    home->save("MsgBox-record");
    EXPECT_TRUE(home->press("MsgBox_1"));
    EXPECT_EQ(home->stack(), "worldMap");

    const std::string head = General::ofId("g1080")->iconUrl();
    Sections::show(MsgBox::NAME, map, rt::record({{"msg", "城破"}, {"headUrl", head}, {"showType", 0}}));
    home->driver.step(8);
    EXPECT_TRUE(home->reads("军情")) << "a picture has no name to be the title";
    EXPECT_EQ(home->reports, "");
}

TEST(MsgBox, ShowsEachGeneralsOwnLevelOnAnEqualHead)
{
    const auto home = rt::make<Home>();
    for (const char* fields : {R"({"exp": 90000})", R"({"exp": 0})"}) {
        const auto general = owner::recruit("g1080", fields);
        MsgBox::addGenMsg("末将在", map, MsgPm::getGen({}, general, MsgPm::GEN_FORCE_ICON));
        home->driver.step(6);
        EXPECT_EQ(Hall::find<GenIcon>(*MsgBox::instance().topSprite())->general()->lv(), general->lv());
        EXPECT_TRUE(home->reads(general->name()));
        Sections::tryDoBackSection();
    }
}

TEST(MsgBox, TakesEachPartAloneInItsShortForms)
{
    const auto home = rt::make<Home>();
    const auto buttons = MsgPm::getBtnList(QmBtnPm::getCancelConfirmBtns(), answers(*home));
    const auto go = MsgPm::getBtnCall(home->noting("go"), "出发");
    const std::string text = MsgPm::getTextKeyMsg("btn_sure");
    const std::pair<std::function<void()>, const char*> boxes[]{
        {[&] { MsgBox::showMsg(map, text, {}, buttons); }, "确定"},
        {[&] { MsgBoxV1::showMsg(map, text, buttons); }, "确定"},
        {[&] { MiniMsgBox::showMsg(map, text, {}, buttons); }, "确定"},
        {[&] { MsgBox::showConfirmMsg(map, text, go); }, "出发"},
        {[&] { MsgBoxV1::showConfirmMsg(map, text, MsgPm::getBtnCallClone(go)); }, "出发"}};
    for (const auto& [open, button] : boxes) {
        open();
        home->driver.step(8);
        EXPECT_TRUE(home->press(button));
    }
    EXPECT_EQ(home->notes, "confirm on worldMap; confirm on worldMap; confirm on worldMap; go on worldMap; "
                           "go on worldMap; ");
    MsgBox::addMsg(text, map, MsgPm::getTitle("军令"));
    home->driver.step(8);
    EXPECT_TRUE(home->reads("军令"));
    EXPECT_THROW(MsgPm::getBtnList(rt::record({{"btnPmObjVec", rt::array()}})), rt::Error);
}

TEST(MsgWindow, ReportsButtonAndOptionAndKeepsNothingForTheNextBox)
{
    const auto home = rt::make<Home>();
    const auto screen = rt::make<Blank>(SectionRow{"Other"});
    home->show(*screen);
    auto& window = MsgWindow::instance();
    std::string heard;
    const auto hear = [&](int button, int option) { heard += rt::textOf(button, "/", option, " "); };
    const MsgWindow::Handler handler = rt::handler(home.get(), hear);
    const auto show = [&] {
        screen->topSprite()->addChild(rt::Ref(&window));
        window.showAnim(WinFrame::OPEN);
        home->driver.step(30);
    };

    const rt::Value options = owner::json(R"([{"info": "步兵"}, {"info": "骑兵"}, {"info": "弓手"}])");
    window.addMsg(question, "军令", owner::recruit("g1080"), options, 7, {"所得", {}, rewards()}, {"花费", {}, price()},
                  owner::json(R"([{"bType": 3}, {"bType": 2}])"), handler);
    show();
    home->save("MsgWindow");
    for (const char* text : {"军令", "请主公定夺", "步兵", "所得", "5000", "花费", "1200"})
        EXPECT_TRUE(home->reads(text)) << text;
    EXPECT_TRUE(home->press("是"));
    EXPECT_TRUE(home->press("骑兵"));
    EXPECT_TRUE(home->press("否"));
    home->pressAt(60, 300);
    EXPECT_EQ(std::exchange(heard, ""), "1/2 0/1 -1/1 ");

    for (const bool hasLoggedOut : {false, true}) {
        window.release(true);
        home->driver.step(12);
        EXPECT_FALSE(Hall::find<GenIcon>(window));
        if (hasLoggedOut) window.sclear();
        window.resetWin("", "", -1);
        window.refreshMsg("遵命");
        window.refreshBtn();
        window.setHandler(handler);
        show();
        EXPECT_TRUE(home->reads("遵命"));
        for (const char* text : {"军令", "骑兵", "所得", "花费"})
            EXPECT_FALSE(home->reads(text)) << text;
        EXPECT_TRUE(home->press("确定"));
        EXPECT_EQ(std::exchange(heard, ""), "0/0 ");
    }
    window.release(true);
    window.sclear();
    EXPECT_EQ(home->reports, "");
}

TEST(MsgWinBase, ShowsEachGeneralAndIsGivenBackOnce)
{
    const auto home = rt::make<Home>();
    const auto window = MsgWinBase::getMsgWinBase();
    for (const char* fields : {R"({"exp": 90000})", R"({"exp": 0})"}) { // one picture, two levels
        const auto general = owner::recruit("g1080", fields);
        window->resetWinByGen("", general);
        EXPECT_EQ(Hall::find<GenIcon>(*window)->general(), general);
    }
    window->resetWinByGen("", General::ofId("g1080"), MsgWinBase::HALF_BODY);
    EXPECT_TRUE(Hall::find<MsgFigure>(*window));
    EXPECT_FALSE(Hall::find<GenIcon>(*window));
    EXPECT_THROW(window->dispose(), rt::Error);

    MsgWinBase::disMsgWinBase(window);
    EXPECT_THROW(MsgWinBase::disMsgWinBase(window), rt::Error);
    EXPECT_FALSE(window->downPubWin());
    EXPECT_EQ(window->childCount(), 0);
}

TEST(MiniMsgBox, WaitsForTheMapAndCanAlwaysBeClosed)
{
    const auto home = rt::make<Home>();
    const auto other = rt::make<Blank>(SectionRow{"Other"});
    home->show(*other);
    MiniMsgBox::ask("Test", {.text = "城门已开",
                             .speaker = MsgPm::getNoneGen(),
                             .answer = answers(*home),
                             .city = MsgPm::getCity("cNowhere")});
    home->driver.step(8);
    EXPECT_EQ(home->stack(), "worldMap Other");
    home->back();
    EXPECT_TRUE(home->reads("城门已开"));
    home->pressAt(640, 360);
    EXPECT_EQ(home->notes, "");
    home->pressAt(60, 300);
    EXPECT_EQ(std::exchange(home->notes, ""), "cancel on worldMap; ");

    MiniMsgBox::ask(
        "Test", {.text = std::string(MsgPm::ANI_NULL_MSG), .answer = answers(*home), .clickOut = ClickOut::NOTHING});
    home->driver.step(8);
    home->pressAt(60, 300);
    home->back();
    EXPECT_TRUE(Hall::find<HeadTag>(*MiniMsgBox::instance().topSprite()));
    EXPECT_TRUE(home->press("确定"));

    for (const auto& gen :
         {MsgPm::getMapScaleGen("mScaleBig"), MsgPm::getForceAni("click_anywhere"), MsgPm::getNoneGen()})
        MiniMsgBox::ask("Test", {.speaker = gen, .answer = answers(*home)});
    home->driver.step(60);
    EXPECT_NEAR(SlgCamera::getInstance().realScale(), 0.8, 1e-6);
    EXPECT_EQ(home->notes, "confirm on worldMap; confirm on worldMap; confirm on worldMap; confirm on worldMap; ");
    EXPECT_EQ(home->reports, "");
}

TEST(WorldNotice, RunsOneNoticeAfterTheOtherAndTurnsBackForALateOne)
{
    const auto home = rt::make<Home>();
    auto& marquee = WorldNotice::instance();
    std::string read;
    const auto watchUntil = [&](const std::function<bool()>& isOver) {
        for (int frame = 0; frame < 600 && !isOver(); ++frame) {
            home->driver.step();
            for (const char* text : {"甲", "乙", "丙", "丁"})
                if (home->reads(rt::textOf("捷报", text)) && !read.ends_with(text)) read += text;
        }
    };
    for (const char* text : {"捷报甲", "捷报甲", "", "捷报丁", "捷报乙"})
        marquee.addNotice(text, "Test");
    marquee.takeBack("捷报丁");
    const auto band = rt::refCast<rt::Quad>(home->stage()->childAt(home->stage()->childCount() - 2));
    rt::App::instance().setFrameRate(60); // as while the map moves
    home->driver.step(39);
    EXPECT_GT(band->x(), 0);
    home->driver.step();
    EXPECT_EQ(band->x(), 0);
    rt::App::instance().setFrameRate(FrameRate::DEFAULT_FRAME_RATE);
    watchUntil([&] { return band->x() > 300; });
    const double turn = band->x();
    marquee.addNotice("捷报丙", "Test");
    home->driver.step(2);
    EXPECT_TRUE(band->x() > 0 && band->x() < turn);
    watchUntil([&] { return read.ends_with("丙"); });
    marquee.takeBack("捷报丙");
    home->driver.step(15);
    EXPECT_EQ(read, "甲乙丙");
    EXPECT_FALSE(marquee.showing() || band->parent());
}

// Into build/pictures/gallery/, under the names of their classes.
TEST(Gallery, ShowsTheBoxes)
{
    const auto home = rt::make<Home>(720, 1280, true, 0.9);
    const auto troops = [] { return MsgPm::getOpts("步兵", "骑兵", "弓手"); };
    const auto general = owner::recruit("g1080");
    const std::pair<const char*, std::function<void()>> boxes[]{
        {"MsgBoxV1",
         [&] {
             MsgBoxV1::ask(map, {.text = question,
                                 .options = MsgPm::getSlgOpts(troops()),
                                 .reward = MsgPm::getCustRwd(rewards()),
                                 .cost = MsgPm::getCustCost(price()),
                                 .buttons = QmBtnPm::getCancelConfirmBtns()});
         }},
        {"MsgBoxV1-long",
         [&] {
             const auto speaker = MsgPm::getGen({}, general, MsgPm::GEN_AUTO_CHOSE_BEST, true, true);
             MsgBoxV1::ask(map, {.text = longText(), .speaker = speaker});
         }},
        {"MsgBox-icon",
         [&] {
             MsgBox::ask(map, {.text = question,
                               .speaker = MsgPm::getGen({}, general, MsgPm::GEN_FORCE_ICON),
                               .options = MsgPm::getMultiOpts(troops(), {}, 1, 2, "", true),
                               .reward = MsgPm::getCustRwd(rewards())});
         }},
        {"MsgBox-cost",
         [&] {
             const auto ways = MsgPm::getSlgOpts(MsgPm::getOpts("以粮换兵", "以钱募兵"));
             MsgBox::addGenOptCostMsg(question, map, MsgPm::getDefGen(), ways, MsgPm::getCustCost(price()));
         }},
        {"MsgBox-reward", [&] { MsgBox::addRwdMsg(longText(), map, MsgPm::getCustRwd(rewards(), "所得")); }},
        {"MiniMsgBox",
         [&] {
             MiniMsgBox::ask(map, {.text = question, .speaker = MsgPm::getGen({}, general), .confirm = {{}, "出发"}});
         }},
    };
    for (const auto& [name, open] : boxes) {
        open();
        home->driver.step(5);
        home->save(name);
        home->back();
    }
}
