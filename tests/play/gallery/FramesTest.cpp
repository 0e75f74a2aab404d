// The frames that windows stand in: how they look, dock, slide and pass touches on.
#include "basic/component/back/BackCard.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/window/DownPopWin.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/component/window/GoldWindow.h"
#include "component/Placing.h"
#include "runtime/value/Json.h"
#include "tests/play/gallery/Gallery.h"

using namespace game;
using Ui = UiBaseConfig;

namespace {

rt::Ref<rt::Node2D> speech()
{
    const auto text = makeText(QmTFStyle::Intro_TF, "江水已涨，粮船三日可至。城中百姓开门相迎，愿将军守此一方。");
    text->setMultiLine(true);
    text->setWidth(WinFrame::normalContainWidth());
    text->setX(WinFrame::normalStartX());
    return text;
}

rt::Ref<rt::Node2D> head() { return makeImage("genback_gold", "Gallery", {0, 0, Ui::headWH3(), Ui::headWH3()}); }

rt::Ref<rt::Node2D> block(double height) { return rt::make<rt::Quad>(100, height); }

void tap(Gallery& gallery, double x, double y)
{
    gallery.driver.tap(x, y);
    gallery.driver.step(10);
}

} // namespace

TEST(Gallery, Frames)
{
    const auto gallery = rt::make<Gallery>(720, 1280);
    const auto ground = BackGround::borrow();
    ground->resetBackGround(3);
    gallery->stage()->addChild(ground.ref());

    const auto gold = rt::make<GoldWindow>(660, 420);
    gold->moveTo(30, 40);
    gallery->stage()->addChild(gold);
    for (const int type : {Title::WINGED, Title::RIBBON}) {
        const auto title = Title::getTitle();
        title->resetTitle(type, type == Title::RIBBON ? "Title 一字长蛇阵" : "GoldWindow");
        centreIn(*title, {0, 50 + 80.0 * type, 660, 60});
        gold->addChild(title);
    }
    for (const int i : {0, 1, 2}) {
        const auto card = BackCard::getObject();
        card->resetBackCard(i == 2 ? BackCard::NAME_PLATE : BackCard::FRAMED, 170, i == 2 ? 54 : 130);
        if (i == 1) card->setCard13CentreEmpty();
        card->moveTo(55 + 190 * i, 230);
        gold->addChild(card);
    }

    auto window = DownPubWin::borrow();
    window->open(*gallery->stage(), {.title = "DownPubWin",
                                     .close = rt::handler(+[] {}),
                                     .content = speech(),
                                     .buttons = QmBtnPm::getCancelConfirmBtns(),
                                     .showLine = true,
                                     .helpId = "shop"});
    window->setDownText("今日还可运粮三次", 1);
    gallery->save("frames0");
    window.reset();

    const auto box = DownPopWin::borrow();
    box->open(*gallery->stage(),
              {.title = "DownPopWin", .icon = head(), .content = speech(), .buttons = QmBtnPm::getDefConfirmBtns()});
    box->setRightUpTF("1/3");
    gallery->save("frames1");
}

TEST(Frames, DockAtTheBottomAndGrowWithWhatIsSeenOfTheirContent)
{
    const auto gallery = rt::make<Gallery>(720, 1280);
    const auto frame = DownPubWin::borrow();
    const auto heightWith = [&](const rt::Ref<rt::Node2D>& content) {
        frame->open(*gallery->stage(), {.content = content, .buttons = QmBtnPm::getDefConfirmBtns()});
        gallery->driver.step(6);
        EXPECT_NEAR(frame->y() + frame->height(), Ui::stageH() + Ui::kivBoxBotGap(), 0.01);
        return frame->height();
    };
    for (const double height : {10.0, 100.0}) { // short content stands in the middle of its room
        EXPECT_EQ(heightWith(block(height)), Ui::downPubWin_MinHeight());
        const double top = frame->upAutoSetSpr()->y(), end = top + height;
        const double buttons = frame->downBtnList()->localToStage(0, 0).y - frame->y();
        EXPECT_NEAR(top - frame->startY(), buttons - Ui::verSpace3() - end, 1) << height;
    }
    const double middling = heightWith(block(500));
    EXPECT_NEAR(heightWith(block(600)), middling + 100, 0.01);
    EXPECT_EQ(heightWith(block(5000)), Ui::stageH());
    EXPECT_LT(frame->upAutoSetSpr()->localToStage(0, 5000).y, frame->downBtnList()->localToStage(0, 0).y);

    const auto rows = rt::array();
    for (int i = 0; i < 50; ++i)
        rows.push(i);
    const auto list = ScrollItemList::borrow({.view = {400, 500}, .cell = {400, 120}}, rows, {});
    EXPECT_NEAR(heightWith(list.ref()), middling, 1);

    frame->resetDownPubWin();
    EXPECT_EQ(frame->height(), Ui::downPubWin_MinHeight());
    EXPECT_FALSE(frame->downBtnList());
    EXPECT_THROW(frame->setY(0), rt::Error);
}

TEST(Frames, SlideInOnceAndEndInTheDockOfTheirLatestHeight)
{
    const auto gallery = rt::make<Gallery>(720, 1280);
    const auto frame = DownPopWin::borrow();
    const auto below = [&] { return frame->y() + frame->height() - Ui::stageH() - Ui::kivBoxBotGap(); };
    int ends = 0;
    const rt::Handler<void()> count = rt::handler(gallery.get(), [&] { ++ends; });
    frame->resetPopWin();
    frame->resetHeight(400);
    frame->showAnim(WinFrame::OPEN, count);
    for (const double share : {0.6, 0.3, 0.1, 0.0, 0.0}) {
        EXPECT_EQ(ends, 0);
        gallery->driver.step();
        frame->resetHeight(frame->height() + 20);
        EXPECT_NEAR(below(), share * Ui::downPubWin_AnimDis(), 0.01);
        EXPECT_NEAR(frame->alpha(), 1 - 0.4 * share, 0.001);
    }
    frame->showAnim(WinFrame::OPEN, count);
    gallery->driver.step(6);
    EXPECT_EQ(ends, 1);
    frame->showAnim(WinFrame::CLOSE, count);
    gallery->driver.step(6);
    EXPECT_EQ(ends, 2);
    EXPECT_NEAR(frame->alpha(), 0.6, 0.001);
}

TEST(Frames, TellWhereTheyWereTappedAndSurviveACallbackThatFails)
{
    const auto gallery = rt::make<Gallery>(720, 1280);
    std::string heard;
    const auto note = [&](const char* who) -> WinFrame::Touch {
        return rt::handler(gallery.get(),
                           [&, who](const rt::Key& key) { heard += rt::textOf(who, ":", key.text(), " "); });
    };
    const auto frame = DownPubWin::borrow();
    frame->open(*gallery->stage(), {.icon = head(), .content = block(200)});
    frame->setTouchEvtFun(note("mask"), note("window"));
    frame->extKey = "Shop";
    frame->setDownBtnList(
        rt::json::parse(R"([{"bType": 1}, {"bType": 4, "name": "买", "nameKey": "buy", "tag": "buy"}])"),
        rt::handler(gallery.get(), [&](ButtonBase& button) { heard += rt::toText(button.label()); }));
    gallery->driver.step(6);

    tap(*gallery, 360, 100);
    tap(*gallery, 360, frame->y() + 150);
    tap(*gallery, frame->x() + WinFrame::normalStartX() + 20, frame->y() - 20);
    for (const char* key : {"PubWin_buttonBk", "Shop_PubWinbtn_cancel_buttonBk", "Shop_PubWinbuy_buttonBk"}) {
        const auto place = TouchObjects::whereToTap(ButtonBase::NAME, key);
        ASSERT_TRUE(place) << key;
        tap(*gallery, place->x, place->y);
    }
    EXPECT_EQ(heard, "mask:maskQuad window:winBack window:iconBase mask:btn_close btn0buy");

    frame->setTouchEvtFun(rt::handler(+[] { throw rt::Error("no way out"); }));
    tap(*gallery, 360, 100);
    EXPECT_NE(gallery->reports.find("no way out"), std::string::npos);
}
