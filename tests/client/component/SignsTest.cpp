// Animations as widgets, the sign of an empty list, the tag of a star skill, and the records of button rows.
#include "ani2d/AniManager.h"
#include "basic/component/button/QmBtnPm.h"
#include "basic/component/otherclass/KingSign.h"
#include "basic/component/otherclass/NullSign.h"
#include "tests/client/component/WidgetWorld.h"
#include "utils/events/TouchObjects.h"

using namespace game;
using rt::array;
using rt::record;

namespace {

// A widget world with one atlas and two clips. The regions of the atlas differ in colour, so a
// test can tell from a pixel which picture a widget has chosen.
struct SignWorld : WidgetWorld
{
    SignWorld()
    {
        putAtlas("a", {{"biaoqian0", {0, 0, 10, 20}, ::red},
                       {"gstar_circle", {10, 0, 10, 10}, ::green},
                       {"gstar_open", {20, 0, 10, 20}, ::blue},
                       {"gstar_perfect_open", {30, 0, 10, 20}, ::green},
                       {"gstar_unopen", {40, 0, 10, 20}, ::red},
                       {"red_point", {50, 0, 10, 10}, ::red}});
        putClip("nothing", 0);
        putClip("short", 3);
        start();
        AniManager::init();
        // start() has already set up TouchObjects with a tolerance of 5 and the root "Layers";
        // from here on the tolerance is 8 and "top" is a root.
        TouchObjects::init();
        TouchObjects::setClickTolerance(8);
        TouchObjects::addRoot(View::getContainByKey("topSprite").get(), "top");
    }
    // Stores the description of a clip of 100 by 50 with a single layer and a single key, so that
    // clips differ in nothing but their name and number of frames.
    void putClip(const char* name, int frames) const
    {
        const auto pose = array({array({0, 50, 25, 1, 1, 0, 1})});
        files.putValue(rt::textOf("app/res/public/ani/data/", name, ".aniObj"),
                       record({{"bascInfo", record({{"width", 100}, {"height", 50}, {"fps", 15}, {"fpsNum", frames}})},
                               {"layerInfo", array({record({{"pic", "biaoqian0"}, {"keys", pose}})})},
                               {"userPic", array({"biaoqian0"})},
                               {"userPicW", array({100})},
                               {"userPicH", array({50})}}));
    }
};

} // namespace

TEST(Signs, AClipBeginsAnewEvenWhenItHasJustEnded)
{
    const auto world = rt::make<SignWorld>();
    const auto clip = world->put(AniMovie::getObject());
    // No clip of this name was stored, which must leave the widget without a size and not fail.
    clip->resetAniMovie("missing");
    EXPECT_EQ(clip->realWidth(), 0);
    clip->resetAniMovie("short");
    const auto first = clip->ani();
    clip->setScaleX(2);
    // Two passes of a clip of three frames leave it in the middle, so the next reset has something
    // to rewind.
    world->driver.step(2);
    clip->resetAniMovie("short");
    // Naming the same clip again keeps the Ani object but puts its frame and the widget's scale
    // back to their start.
    EXPECT_EQ(clip->ani(), first);
    EXPECT_EQ(clip->scaleX(), 1);
    EXPECT_EQ(first->mFps(), 0);

    int ends = 0;
    // The first end starts the clip again from inside its own COMPLETE event. Whatever the widget
    // clears after an end must not take away the clip that has just begun.
    clip->addEventListener(Ani::COMPLETE, rt::handler(world.get(), [&] {
                               if (++ends == 1) clip->resetAniMovie("short");
                           }));
    world->driver.step(6);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(clip->realWidth(), 100);
    // Nobody restarts the clip at its second end, so this time the widget is emptied and its width
    // falls to 0.
    world->driver.step(6);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(clip->realWidth(), 0);
}

TEST(Signs, AClipHasItsRedPointWhereItsBoxEnds)
{
    const auto world = rt::make<SignWorld>();
    const auto clip = world->put(AniManager::playAni("short"));
    clip->setScaleX(0.5);
    clip->showRedPoint(rt::handler(+[] { return true; }));
    const auto point = clip->childAt(1);
    // The right edge is measured in the clip's own coordinates, so it lies at the full width of
    // 100 although the clip is scaled by 0.5.
    EXPECT_EQ(point->x() + point->width(), 100);
    clip->dispose();
    EXPECT_FALSE(point->parent());
}

TEST(Signs, AnEmptyListShowsItsSignInTheMiddle)
{
    const auto world = rt::make<SignWorld>();
    const auto sign = world->put(NullSign::getObject(), 200, 120);
    int clicks = 0;
    const auto onClick = rt::handler(world.get(), [&] { ++clicks; });
    // The sign takes 0.618 of the smaller side, and its own width is 100. For 1000 by 400 the
    // scale is 2.472; a width of 0 is passed over in favour of the height; with both at 0 the
    // stage's height of 240 counts.
    const struct
    {
        double width, height, scale;
    } rows[]{{1000, 400, 400 * 0.618 / 100}, {0, 100, 0.618}, {0, 0, 240 * 0.618 / 100}};
    for (const auto& row : rows) {
        // One sign goes through all the rows, so no size may linger from the row before, and the
        // handler given three times must still count a tap once.
        sign->resetNullSign(0, row.width, row.height, onClick);
        const auto bounds = sign->boundsIn(*sign->parent());
        EXPECT_NEAR(bounds.width, 100 * row.scale, 1e-9);
        EXPECT_NEAR(bounds.x + bounds.width / 2, 200, 1e-9);
    }
    world->driver.tap(200, 120);
    world->driver.step();
    EXPECT_EQ(clicks, 1);
    NullSign::disObject(sign);
    // A sign that was handed back must no longer answer at its old place, so the count stays at 1.
    world->driver.tap(200, 120);
    world->driver.step();
    EXPECT_EQ(clicks, 1);
}

TEST(Signs, AStarSkillShowsItsLevel)
{
    const auto world = rt::make<SignWorld>();
    const auto sign = world->put(KingSign::getObject(), 20, 20);
    double heights[3];
    const std::uint32_t colors[]{::red, ::blue, ::green};
    for (int i = 0; i < 3; ++i) {
        // The rounds ask for (0, false), (3, false) and (3, true), which should give the colours
        // of gstar_unopen, gstar_open and gstar_perfect_open.
        sign->resetKingSign(i ? 3 : 0, i == 2);
        world->driver.step();
        // The sign stands at 20, 20, so this looks two pixels inside its corner.
        EXPECT_EQ(WidgetWorld::colorAt(22, 22), colors[i]);
        heights[i] = sign->childAt(0)->height();
    }
    EXPECT_EQ(heights[1] - heights[0], 15); // the circle and its gap
}

TEST(Signs, RowsOfButtonsFollowTheirNumber)
{
    const auto world = rt::make<SignWorld>();
    // Writes a row as one short text: the last letter of its style, after the 14 characters of
    // "NOR_BTN_STYLE_", then type, name and tag of each button, with "-" for a tag that is null.
    const auto shown = [](const rt::Value& row) {
        std::string text = rt::toText(row["btnSytle"]).substr(14);
        for (const auto& button : row["btnPmObjVec"].items())
            text += rt::textOf(" ", button["type"], button["name"], "/", button["tag"].orElse("-"));
        return text;
    };
    // In the expected texts the type 5 turns up as 0 while 2 stays 2, and the empty tag turns up
    // as none.
    const auto a = QmBtnPm::getSglBtn(5, "A", "a"), b = QmBtnPm::getSglBtn(2, "B", "");
    const auto old = [](int kind, const char* tag) {
        return record({{"bType", kind}, {"type", 1}, {"name", "N"}, {"tag", tag}});
    };
    // An empty first button is left out, yet the style stays that of two buttons: "C 0A/a". An
    // empty record becomes a button without a name, tagged by its place, as in "btn1". In the last
    // row kinds 1, 2 and 3 bring their own type and name, kind 7 keeps the given ones, and the
    // fifth object does not appear.
    const struct
    {
        rt::Value row;
        const char* expected;
    } rows[]{
        {QmBtnPm::getCancelConfirmBtns(), "C 1btn_cancel/cancel 0btn_sure/confirm"},
        {QmBtnPm::getAtsBtns(a), "B 0A/a"},
        {QmBtnPm::getAtsBtns(a, {}, b), "C 0A/a 2B/-"},
        {QmBtnPm::getAtsBtns({}, a), "C 0A/a"},
        {QmBtnPm::getFullWinBtns(a), "A 0A/a"},
        {QmBtnPm::getFullWinBtns(a, b, a), "D 0A/a 2B/- 0A/a"},
        {QmBtnPm::getBtns("NOR_BTN_STYLE_G", 1, a, record()), "G 0A/a 0/btn1"},
        {QmBtnPm::getAtsBtnsFromObjs(array({old(1, ""), old(7, "x"), old(2, ""), old(3, ""), old(0, "")})),
         "D 1btn_cancel/btn0 1N/x 0btn_yes/btn2 1btn_no/btn3"},
    };
    for (const auto& row : rows) {
        EXPECT_EQ(shown(row.row), row.expected);
        // The check runs on a copy, so copying has to keep all that makes a row legal.
        EXPECT_TRUE(QmBtnPm::isBtnsLegal(QmBtnPm::copyBtnArrPm(row.row)));
    }
    EXPECT_TRUE(QmBtnPm::getAtsBtnsFromObjs(array()).isNull());
    // A record without the fields of a row is answered with an error, not with false.
    EXPECT_THROW(QmBtnPm::isBtnsLegal(record()), rt::Error);
}
