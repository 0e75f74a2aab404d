// Buttons under the finger: what a tap, a hold and a slide give, styles with their variants, and looks by state.
#include "basic/component/button/QmBoxButton.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/SvrCardButton.h"
#include "basic/component/player/UidIcon.h"
#include "tests/client/component/WidgetWorld.h"
#include "tests/runtime/media/Tone.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundBase.h"

using namespace game;
using rt::array;
using rt::record;

namespace {

// Frames of 100 ms. The button stands at (100, 100); its style has a base and two variants.
struct ButtonWorld : WidgetWorld
{
    // The atlas and the configurations are in place before start. The three pictures differ in
    // colour, so a test can tell by one pixel which is shown.
    ButtonWorld()
    {
        putAtlas(
            "a",
            {{"red", {0, 0, 20, 10}, ::red}, {"green", {0, 10, 20, 10}, ::green}, {"blue", {0, 20, 20, 10}, ::blue}});
        const auto once = [](const char* property, const rt::Value& value) {
            return record({{"targetArr", array({record({{"properName", property}, {"motionArr", array({value})}})})}});
        };
        const auto blink = record({{"targetArr", array({record({{"properName", "alpha"},
                                                                {"motionArr", array({0.5, 1})},
                                                                {"frameInterval", 2},
                                                                {"isLoop", true}})})}});
        files.configuration(
            "app", "qmBtnState",
            record({{"ver", 1},
                    {"dull", record({{"normal", once("clsName", "red")}, {"disabled", once("clsName", "blue")}})},
                    {"blinking", record({{"normal", blink}})}}));
        // Entry 0 of styleArr is the base of the others: type 0 takes entry 1 and type 1 takes
        // entry 2 on top of it. In Two, type 1 is therefore green and, since standardGap2 gives
        // 20, no longer 100 wide.
        const auto base = record({{"clsName", "red"}, {"bkWidth", 100}, {"bkHeight", 50}, {"tfType", 0}});
        files.configuration(
            "app", "qmBtnStyleCfg",
            record(
                {{"ver", 1},
                 {"BtnD",
                  record({{"styleArr", array({base, record({{"text", "D"}}), record({{"clsName", "blue"}})})}})},
                 {"Two", record({{"styleArr", array({base, record({{"clsName", "red"}, {"label", "first"}}),
                                                     record({{"clsName", "green"}, {"bkWidth", "standardGap2"}})})}})},
                 {"Dull", record({{"styleArr", array({base, record({{"stateObj", "dull"}})})}})},
                 {"Blink", record({{"styleArr", array({base, record({{"stateObj", "blinking"}})})}})}}));
        files.configuration("app", "fightSoundEffect", record({{"ver", 1}}));
        files.put("app/sounds/tongyong.mp3", rt::textIn(tone(100)));
        start();
        rt::App::instance().setFrameRate(10);
        TouchObjects::init();
        TouchObjects::setClickTolerance(8);
        TouchObjects::addRoot(View::getContainByKey("topSprite").get(), "top");
    }

    // Buttons made here lie on the same spot, the later one on top, and write to the same heard,
    // so an event that falls through to the lower one shows up in take. extKey goes in front of
    // the name under which the touch area is found.
    rt::Ref<QmButton> button(const char* style, std::string_view extKey = {})
    {
        const auto made = QmButton::getQmButton(style, extKey);
        const auto note = [this](const char* event) { return rt::handler(this, [=, this] { heard += event; }); };
        made->setMouseEvtFun(note("click "), note("down "), note("up "), note("out "));
        return put(made, 100, 100);
    }
    void hold(int frames)
    {
        driver.press(110, 110);
        driver.step(frames);
    }
    // The move before the release lets the finger slide: 110 is where hold pressed, 300 lies
    // beyond a button that ends at 200.
    void release(double x = 110)
    {
        driver.moveTo(x, 110);
        driver.release(x, 110);
        driver.step();
    }
    std::string take() { return std::exchange(heard, {}); }
    std::string heard;
};

rt::Ref<ButtonWorld> makeWorld() { return rt::make<ButtonWorld>(); }

} // namespace

TEST(Buttons, TellWhatTheFingerDoes)
{
    const auto world = makeWorld();
    const auto behind = world->button("Two", "behind");
    const auto button = world->button("Two");
    world->hold(1);
    EXPECT_EQ(world->take(), "down ");
    EXPECT_EQ(button->state(), "began");
    world->release();
    EXPECT_EQ(world->take(), "up click ");
    EXPECT_EQ(SoundBase::instance().num(), 1); // the usual click

    world->hold(1); // too soon for another one
    world->release();
    EXPECT_EQ(world->take(), "up ");
    world->driver.step(3);
    world->hold(1);
    world->release(300);
    EXPECT_EQ(world->take(), "down out ");
    world->driver.step(3);
    world->hold(1);
    // The finger has moved by 40 and the tolerance set above is 8, so there is an up but no click.
    world->release(150); // still on the button, but far from where it began
    EXPECT_EQ(world->take(), "down up ");

    world->driver.step(3);
    button->setClickEnabled(false);
    world->hold(1);
    world->release();
    EXPECT_EQ(world->take(), ""); // and nothing reaches the one behind

    // The touch area now reaches 30 beyond the button, so a tap at 75 hits one that begins at 100.
    // It has to survive setBkHeight, which comes after it.
    button->resetTouchSize(0, 0, 30);
    button->setClickEnabled(true);
    button->setBkHeight(60);
    world->driver.tap(75, 110);
    world->driver.step();
    EXPECT_EQ(world->take(), "down up click ");
    EXPECT_TRUE(TouchObjects::getTouchRectObj("behind_buttonBk", "ButtonBase"));
}

TEST(Buttons, RepeatWhileHeldUntilTheyAreDisabledHiddenOrGone)
{
    const auto world = makeWorld();
    using End = void (*)(const rt::Ref<QmButton>&);
    const End ends[]{
        [](const rt::Ref<QmButton>& button) { button->setClickEnabled(false); },
        [](const rt::Ref<QmButton>& button) { button->setVisible(false); },
        [](const rt::Ref<QmButton>& button) { button->removeFromParent(); },
        [](const rt::Ref<QmButton>& button) { QmButton::disQmButton(button); },
    };
    for (const End end : ends) {
        const auto button = world->button("Two");
        int downs = 0;
        const auto onDown = [&, end](ButtonBase&) {
            // The third down ends the button from within its own handler, while the repeat is
            // still running.
            if (++downs == 3) end(button); // as a "+" that has reached its limit
        };
        button->setMouseEvtFun({}, rt::handler(world.get(), onDown));
        button->setMouseDownAutoRunning(true);
        world->hold(1);
        EXPECT_EQ(downs, 1);
        // The first down comes with the press. After 300 ms more the repeat is not yet due, one
        // frame later it is, and in the next 3 seconds just the third may come, because it ends
        // the button.
        world->driver.step(3);
        EXPECT_EQ(downs, 1); // 300 ms are not more than 300 ms
        world->driver.step();
        EXPECT_EQ(downs, 2);
        world->driver.step(30);
        EXPECT_EQ(downs, 3);
        world->release();
        button->removeFromParent();
        world->driver.step(3);
    }
    // The finger is lifted after the button has been taken off and put back, or while touch is
    // switched off. The repeat must stop even so: ten frames are well over the four it needs.
    for (const bool isMoved : {true, false}) { // and does not hear of the release
        const auto button = world->button("Two");
        button->setMouseDownAutoRunning(true);
        world->hold(1);
        if (isMoved) {
            button->removeFromParent();
            world->put(button, 100, 100);
        }
        TouchObjects::setTouchable(isMoved);
        world->release();
        TouchObjects::setTouchable(true);
        world->take();
        world->driver.step(10);
        EXPECT_EQ(world->take(), "");
        button->removeFromParent();
    }
    EXPECT_TRUE(world->reports.empty());
}

TEST(Buttons, ShrinkAboutTheirMiddleAndSpringBack)
{
    const auto world = makeWorld();
    const auto button = world->button("Two");
    const auto content = button->childAt(1);
    const auto steps = [&](int frames) {
        std::string text;
        for (int i = 0; i < frames; ++i) {
            world->driver.step();
            text += rt::toText(content->scaleX()) + " ";
            // The left edge must move as the content shrinks, to keep the middle at 50: at a scale
            // of 0.92 x is 4, and 4 + 0.92 * 50 = 50.
            EXPECT_NEAR(content->x() + content->scaleX() * 50, 50, 1e-9);
        }
        return text;
    };
    world->driver.press(110, 110);
    EXPECT_EQ(steps(4), "0.96 0.94 0.92 0.92 ");
    world->driver.release(110, 110);
    // The spring goes past its goal, up to 1.04 and down to 0.98, before it rests at 1.
    EXPECT_EQ(steps(10), "0.94 0.96 1 1.02 1.04 1.02 0.98 1 1 1 ");
    world->driver.tap(110, 110);
    EXPECT_EQ(steps(2), "1 1 ");
    EXPECT_EQ(button->width(), 100);
}

TEST(Buttons, TakeTheirLookFromStyleAndVariant)
{
    const auto world = makeWorld();
    const auto button = world->button("Two");
    const auto colorOf = [&] {
        world->driver.step();
        return WidgetWorld::colorAt(105, 105);
    };
    EXPECT_EQ(button->label(), "first");
    // Two has variants for types 0 and 1. Type 2 is kept as the current one but looks like the
    // base, red and 100 wide, while type 5 falls back to 0. Type 1 comes twice, with another
    // between, and must look the same again.
    const struct
    {
        int type, current;
        std::uint32_t color;
        double width;
    } rows[]{{0, 0, ::red, 100}, {1, 1, ::green, 20}, {2, 2, ::red, 100}, {1, 1, ::green, 20}, {5, 0, ::red, 100}};
    for (const auto& row : rows) {
        button->setType(row.type);
        EXPECT_EQ(button->curType(), row.current);
        EXPECT_EQ(button->width(), row.width);
        EXPECT_EQ(colorOf(), row.color);
    }
    QmButton::disQmButton(button);
    EXPECT_THROW(QmButton::disQmButton(button), rt::Error);

    // An unknown style falls back on BtnD: type 1 gives its blue entry with the base's width of
    // 100, while the button is 10 wide before that.
    const auto unknown = world->button("nobody's");
    EXPECT_EQ(unknown->width(), 10);
    unknown->setType(1);
    EXPECT_EQ(unknown->width(), 100);
    EXPECT_EQ(colorOf(), ::blue);
    unknown->removeFromParent();

    const auto plain = world->button("");
    plain->setText("确定");
    EXPECT_EQ(plain->text(), "确 定");
    EXPECT_GT(plain->width(), 20 + 2 * 29); // the words and a gap on each side
    plain->removeFromParent();
}

TEST(Buttons, LookAsTheirStateSays)
{
    const auto world = makeWorld();
    const auto dull = world->button("Dull");
    const auto colorOf = [&] {
        world->driver.step();
        return WidgetWorld::colorAt(105, 105);
    };
    for (const bool isEnabled : {true, false, true}) {
        dull->setClickEnabled(isEnabled);
        EXPECT_EQ(colorOf(), isEnabled ? ::red : ::blue);
    }
    // After a picture is set by hand, disabling again must bring back blue, although the button
    // was disabled already.
    dull->setClickEnabled(false);
    dull->setClsName("red");
    dull->setClickEnabled(false);
    EXPECT_EQ(colorOf(), ::blue);
    dull->setClsName("");
    EXPECT_GE(dull->width(), 10);
    dull->removeFromParent();

    const auto blinking = world->button("Blink");
    std::string alphas;
    for (int i = 0; i < 6; ++i) {
        world->driver.step();
        alphas += rt::toText(blinking->alpha()) + " ";
    }
    EXPECT_EQ(alphas, "0.5 0.5 1 1 0.5 0.5 ");
}

TEST(Buttons, BoxesAreClickedUntilTheyAreOpen)
{
    const auto world = makeWorld();
    const auto box = world->put(QmBoxButton::getQmBoxButton("feast"), 100, 100);
    box->callBackFun(rt::handler(world.get(), [&](ButtonBase& button) { world->heard += rt::toText(button.label()); }));
    box->setTag("lost, since there is no button yet");
    // In state 1 the box takes no click even when enabled. State 7 is clicked like 0 and 2, and a
    // disabled box is silent in state 0.
    const struct
    {
        int state;
        bool isOn;
        const char* heard;
    } rows[]{{0, true, "t"}, {1, true, ""}, {2, true, "t"}, {7, true, "t"}, {0, false, ""}};
    for (const auto& row : rows) {
        box->setClickEnabled(row.isOn);
        box->resetBtn(row.state);
        // The tag is the label that the callback writes to heard. It is set after resetBtn, as a
        // tag given before there is a button is lost. The four frames after the tap keep the next
        // one from coming too soon.
        box->setTag("t");
        world->driver.tap(150, 150);
        world->driver.step(4);
        EXPECT_EQ(world->take(), row.heard) << row.state;
    }
    EXPECT_EQ(box->width(), 130);
    box->resetBtn(0, true, 0, 1);
    EXPECT_EQ(box->verDistance(), 30);
    EXPECT_EQ(box->horDistance(), 16);
    EXPECT_TRUE(TouchObjects::getTouchRectObj("feast_QmBoxButton_buttonBk", "ButtonBase"));
}

TEST(Buttons, ServerCardsCarryTheirMarks)
{
    const auto world = makeWorld();
    const auto card = world->put(SvrCardButton::getObject(), 20, 100);
    card->resetSvrCardBtn("江山");
    // Finds the heads by their shape: a sprite among the content's children whose one child is a
    // UidIcon. Children run from back to front, so the order of the x values is also the order of
    // overlap.
    const auto heads = [&] {
        std::string places; // from the lowest to the one on top
        for (const auto& child : refCast<rt::Sprite>(card->childAt(1))->children())
            if (const auto small = refCast<rt::Sprite>(child); small && small->childCount() == 1)
                if (refCast<UidIcon>(small->childAt(0))) places += rt::toText(child->x()) + " ";
        return places;
    };
    const rt::Value role = rt::record({{"icon", 1003}});
    // Four roles give three heads, each 10 further left and on top of the one before. A null role
    // leaves its place empty, so 243 is missing below and the third head stays at 233.
    card->setUsersArr(array({role, role, role, role}));
    EXPECT_EQ(heads(), "253 243 233 ");
    card->setUsersArr(array({role, nullptr, role}));
    EXPECT_EQ(heads(), "253 233 ");
    EXPECT_FALSE(card->check());
    card->setCheck(true);
    EXPECT_TRUE(card->check());
    // The card becomes 1.23 times as wide in this mode, 285 * 1.23 = 350.55, and bkWidth has to be
    // 285 again after it is switched off.
    card->setIsHuanQu(true);
    EXPECT_NEAR(card->width(), 285 * 1.23, 1e-9);
    card->setIsHuanQu(false);
    EXPECT_EQ(card->bkWidth(), 285);
    card->setUsersArr({});
    EXPECT_EQ(heads(), "");
    SvrCardButton::disObject(card);
}
