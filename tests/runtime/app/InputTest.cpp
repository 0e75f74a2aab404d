// What the pointer, fingers and keys become, who hears of them, and the window under them.
#include "runtime/app/Input.h"
#include "Mouse.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/app/SdlEvents.h"
#include "runtime/value/Convert.h"

#include <SDL.h>

using namespace rt;

namespace {

// Writes down whatever it hears.
struct Diary : Counted
{
    Diary()
    {
        auto& input = Input::instance();
        for (const Key& type : {Input::mouseDown, Input::mouseMove, Input::mouseUp, Input::click, Input::leave,
                                Input::wheel, Input::touchBegin, Input::touchMove, Input::touchEnd})
            input.addEventListener(type, handler(this, &Diary::onPointer));
        for (const Key& type : {Input::keyDown, Input::keyUp})
            input.addEventListener(type, handler(this, &Diary::onKey));
        Stage::instance().addEventListener(Stage::resize, handler(this, &Diary::onResize));
    }
    void onPointer(Event& event)
    {
        const auto& pointer = static_cast<PointerEvent&>(event);
        const bool isTouch = event.type.text().starts_with("touch");
        write(textOf(event.type.text(), isTouch ? textOf(pointer.finger) : "", pointer.isDown && !isTouch ? "+" : "",
                     "(", pointer.x, ",", pointer.y, pointer.delta ? textOf(" ", pointer.delta) : "", ")"));
    }
    void onKey(Event& event)
    {
        const auto& key = static_cast<KeyEvent&>(event);
        write(textOf(event.type.text(), " ", key.control ? "ctrl " : "", key.code));
    }
    void onResize() { write(textOf("resize ", Stage::instance().width(), "x", Stage::instance().height())); }
    void write(std::string_view line) { text += textOf(text.empty() ? "" : " ", line); }
    std::string take() { return std::exchange(text, {}); }
    std::string text;
};

struct Box : PointerTaker
{
    Box(std::string name, Diary& diary) : name(std::move(name)), diary(diary) {}
    bool takes(double x, double y) override { return Rect{100, 100, 50, 50}.contains(x, y); }
    void pointer(PointerEvent& event) override
    {
        diary.write(textOf(name, ":", event.type.text()));
        if (leavesOnPress) Input::instance().removeTaker(*this);
    }
    std::string name;
    Diary& diary;
    bool leavesOnPress = false;
};

struct Field : KeyTaker
{
    explicit Field(Diary& diary) : diary(diary) {}
    bool key(KeyEvent& event) override
    {
        diary.write(textOf("field:", event.type.text(), " ", event.code));
        if (event.code == enterKey) Input::instance().setKeyTaker(nullptr);
        return event.code != escapeKey && !event.control;
    }
    void typed(std::string_view text) override { diary.write(textOf("'", text, "'")); }
    void composing(std::string_view text, int caret) override { diary.write(textOf("<", text, " ", caret, ">")); }
    Diary& diary;
};

} // namespace

TEST(Input, ButtonAndFirstFingerAreOnePointer)
{
    Driver driver;
    Stage::instance().open({.width = 800, .height = 600, .hidden = true});
    const auto diary = make<Diary>();
    const auto hears = [&] {
        driver.step();
        return diary->take();
    };

    driver.moveTo(5, 5);
    driver.tap(10, 20);
    EXPECT_EQ(hears(), "mouseMove(5,5) mouseDown+(10,20) mouseUp(10,20) click(10,20)");

    driver.press(10, 20); // out of the window with the button held, and released there
    driver.moveTo(-3, 20);
    driver.moveTo(-9, 20);
    driver.release(-9, 20);
    driver.moveTo(-9, 25);
    EXPECT_EQ(hears(), "mouseDown+(10,20) leave+(10,20) mouseMove+(-3,20) mouseMove+(-9,20) mouseUp(-9,20)");

    driver.press(1, 1); // a release that was lost
    driver.press(2, 2);
    driver.release(2, 2);
    EXPECT_EQ(hears(), "mouseDown+(1,1) mouseUp(1,1) click(1,1) mouseDown+(2,2) mouseUp(2,2) click(2,2)");

    driver.wheel(1);
    driver.wheel(-2);
    driver.wheel(0);
    driver.wheel(0.2); // a touch pad
    driver.wheel(0.2);
    EXPECT_EQ(hears(), "wheel(2,2 3) wheel(2,2 -6) wheel(2,2 1)");

    driver.touchBegin(7, 200, 150); // and is never heard of again
    driver.tap(1, 1);
    EXPECT_EQ(hears(), "mouseDown+(200,150) leave+(200,150) mouseUp(200,150) mouseDown+(1,1) mouseUp(1,1) click(1,1)");

    driver.touchBegin(7, 200, 150);
    EXPECT_EQ(hears(), "mouseDown+(200,150)");
    EXPECT_EQ(Input::instance().pointer(), (Point{200, 150}));
    Facts::instance().touch = true;
    driver.touchBegin(9, 400, 300);
    driver.touchMove(9, 400, 450);
    driver.touchEnd(7, 200, 150);
    driver.touchBegin(4, 100, 75);
    driver.touchEnd(9, 400, 450);
    driver.touchEnd(4, 100, 75);
    driver.tap(1, 1); // at a desk the button is a finger
    EXPECT_EQ(hears(), "touchBegin1(400,300) touchMove1(400,450) touchEnd0(200,150) mouseUp(200,150) click(200,150) "
                       "touchBegin0(100,75) mouseDown+(100,75) touchEnd1(400,450) touchEnd0(100,75) mouseUp(100,75) "
                       "click(100,75) touchBegin0(1,1) mouseDown+(1,1) touchEnd0(1,1) mouseUp(1,1) click(1,1)");
}

TEST(Input, APressBelongsToOneTakerUntilItsRelease)
{
    Driver driver;
    auto& input = Input::instance();
    const auto diary = make<Diary>();
    Box page("page", *diary), overlay("overlay", *diary);
    input.addTaker(Input::Above::page, page);
    input.addTaker(Input::Above::overlay, overlay);
    const auto drags = [&](const Point& from, const Point& to) {
        driver.press(from.x, from.y);
        driver.moveTo(to.x, to.y);
        driver.release(to.x, to.y);
        driver.step();
        return diary->take();
    };
    EXPECT_EQ(drags({120, 120}, {10, 10}), "page:mouseDown page:mouseMove page:mouseUp");
    EXPECT_EQ(drags({10, 10}, {120, 120}), "mouseDown+(10,10) mouseMove+(120,120) mouseUp(120,120) click(120,120)");
    page.leavesOnPress = true;
    EXPECT_EQ(drags({120, 120}, {10, 10}), "page:mouseDown"); // the rest belongs to nobody
    EXPECT_EQ(drags({120, 120}, {10, 10}), "overlay:mouseDown overlay:mouseMove overlay:mouseUp");
}

TEST(Input, KeysGoToTheFieldTheGameOrTheInputMethod)
{
    Driver driver;
    auto& input = Input::instance();
    const auto diary = make<Diary>();
    Field field(*diary);
    const auto hears = [&] {
        driver.step();
        return diary->take();
    };

    for (const int code : {int('A'), int('7'), int(enterKey), int(keypadEnterKey), f1Key + 11, int(backKey)})
        driver.key(code);
    driver.key(homeKey); // only for fields
    driver.keyDown('C', {.control = true});
    EXPECT_EQ(hears(), "keyDown 65 keyUp 65 keyDown 55 keyUp 55 keyDown 13 keyUp 13 keyDown 108 keyUp 108 "
                       "keyDown 123 keyUp 123 keyDown 16777238 keyUp 16777238 keyDown ctrl 67");

    input.setKeyTaker(&field, {10, 10, 100, 20});
    driver.key(escapeKey);
    driver.compose("lu");
    driver.key(enterKey); // ends the composition, and is not for the game
    driver.type("吕");
    driver.compose("");
    driver.type("奉先奉先奉先奉先奉先奉先"); // more than one event can hold
    driver.key(homeKey);
    EXPECT_EQ(hears(), "field:keyDown 27 keyDown 27 field:keyUp 27 keyUp 27 <lu 2> '吕' < 0> '奉先奉先奉先奉先奉先' "
                       "'奉先' field:keyDown 36 field:keyUp 36");

    driver.key(enterKey); // closes the field, so the game hears the release
    driver.compose("w");  // typed before the input method knew of it
    driver.key('W');
    EXPECT_EQ(hears(), "field:keyDown 13 keyUp 13 keyDown 87 keyUp 87");
}

TEST(Input, AKeyWithoutALatinLetterIsKnownByItsPlace)
{
    Driver driver;
    const auto diary = make<Diary>();
    constexpr int russianW = 0x446;
    for (const auto& [type, name] : {std::pair(SDL_KEYDOWN, russianW), {SDL_KEYUP, SDLK_w}}) { // in another layout
        SDL_Event event{};
        event.type = type;
        event.key.keysym = {SDL_SCANCODE_W, name, 0, 0};
        pushEvent(event);
    }
    driver.step();
    EXPECT_EQ(diary->take(), "keyDown 87 keyUp 87");
}

TEST(Stage, ShowsItsWholePictureInAWindowBelowItsLimit)
{
    Driver driver;
    auto& stage = Stage::instance();
    stage.open({.width = 960, .height = 540, .hidden = true, .leastSide = 720});
    EXPECT_EQ((Point{double(stage.width()), double(stage.height())}), (Point{1280, 720}));
    EXPECT_EQ(stage.outputRect(), (Rect{0, 0, 960, 540}));
    stage.setWindow(0, 0, 1000, 900);
    EXPECT_EQ((Point{double(stage.width()), double(stage.height())}), (Point{1000, 900}));
}

TEST(Stage, KeepsItsSizeOnceFixedAndAClickHitsTheSamePlace)
{
    Driver driver;
    auto& stage = Stage::instance();
    const auto diary = make<Diary>();
    stage.open({.width = 800, .height = 600, .hidden = true});
    stage.setWindow(0, 0, 1000, 500);
    EXPECT_EQ(diary->take(), "resize 800x600 resize 1000x500"); // before the next line runs

    stage.fix();
    stage.setWindow(0, 0, 1000, 1000); // twice as high as needed
    EXPECT_EQ(stage.outputRect(), (Rect{0, 250, 1000, 500}));
    stage.setWindow(0, 0, 600, 250); // half the size, with bars at both sides
    EXPECT_EQ(stage.outputRect(), (Rect{50, 0, 500, 250}));
    EXPECT_EQ(stage.width(), 1000);

    pushButton(SDL_MOUSEBUTTONDOWN, 150, 50);
    pushButton(SDL_MOUSEBUTTONUP, 150, 50);
    pushButton(SDL_MOUSEBUTTONDOWN, 20, 50); // on a bar
    pushButton(SDL_MOUSEBUTTONUP, 150, 50);
    driver.tap(200, 100);
    driver.step();
    const std::string tap = "mouseDown+(200,100) mouseUp(200,100) click(200,100)";
    EXPECT_EQ(diary->take(), tap + " " + tap);
}
