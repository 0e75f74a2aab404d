// What touch areas hear of presses, moves and releases: alone, behind and inside each other, on and off the stage.
#include "basic/ApplicationConfigure.h"
#include "basic/play/PlayScript.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/Pools.h"
#include "tests/runtime/io/Folders.h"
#include "utils/events/KeptPlace.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"

using namespace game;
using rt::Ref;
using rt::Sprite;

namespace {

constexpr auto MODULE = "Test";

// Two layers on a stage of 400 x 400 with a click tolerance of 5 pixels, and a log of what the areas in them hear.
struct Layers : rt::Counted
{
    explicit Layers(bool isPhone = false)
    {
        rt::Facts::instance().touch = isPhone;
        ApplicationConfigure::PLANT_TYPE = isPhone ? ApplicationConfigure::MOBILE : ApplicationConfigure::DESKTOP;
        rt::Stage::instance().open({.width = 400, .height = 400, .hidden = true});
        TouchObjects::init();
        TouchObjects::setClickTolerance(5);
        TouchObjects::addRoot(bottom.get(), "Layers");
        TouchObjects::addRoot(top.get(), "Layers", true);
        bottom->setStageRoot(true);
        top->setStageRoot(true);
    }

    Ref<Sprite> box(const Ref<Sprite>& parent, double x = 0, double y = 0)
    {
        const auto sprite = rt::make<Sprite>();
        sprite->moveTo(x, y);
        parent->addChild(sprite);
        return sprite;
    }
    // The rectangle counts from the parent's corner, as everywhere.
    Ref<Sprite> area(const Ref<Sprite>& parent, const std::string& name, const rt::Rect& rect,
                     const TouchOptions& options = {})
    {
        const auto sprite = box(parent, rect.x, rect.y);
        TouchObjects::add(sprite.get(), MODULE, name, rect, rt::handler(this, &Layers::hear), options);
        return sprite;
    }
    void hear(const rt::Key& key, const rt::Key& type, int x, int y, int touchId)
    {
        last = {double(x), double(y)};
        write(key.text() + (touchId ? rt::toText(touchId) : "") + ":" + type.text());
        if (const auto deed = deeds.find(log.substr(log.rfind(' ') + 1)); deed != deeds.end()) deed->second();
    }
    void write(const std::string& line) { log += (log.empty() ? "" : " ") + line; }

    // "press 10 10", "move", "release", "tap", one after another, each heard at once
    std::string after(const std::vector<std::pair<char, rt::Point>>& steps)
    {
        for (const auto& [what, at] : steps) {
            if (what != 'm' && what != 'r' && !isInHaste) pause(550);
            if (what == 'p' || what == 't') driver.press(at.x, at.y);
            if (what == 'm') driver.moveTo(at.x, at.y);
            if (what == 'r' || what == 't') driver.release(at.x, at.y);
            driver.step();
        }
        return std::exchange(log, {});
    }
    std::string tap(double x, double y) { return after({{'t', {x, y}}}); }
    void pause(int ms)
    {
        for (const auto end = rt::App::instance().now() + ms; rt::App::instance().now() < end;)
            driver.step();
    }

    rt::Driver driver;
    const Ref<Sprite> bottom = rt::make<Sprite>(), top = rt::make<Sprite>();
    bool isInHaste = false; // else there is no double click
    std::string log;
    rt::Point last;
    std::map<std::string, std::function<void()>> deeds; // what the handler does when it hears that
};

} // namespace

TEST(Touch, OneAreaTurnsPressesIntoEvents)
{
    const auto layers = rt::make<Layers>();
    const rt::Rect rect{100, 100, 50, 20};
    const struct
    {
        const char* what;
        TouchOptions options;
        std::vector<std::pair<char, rt::Point>> steps;
        const char* heard;
    } cases[] = {
        {"a tap", {}, {{'t', {110, 110}}}, "a:began a:ended a:click"},
        {"the last edges belong to it", {}, {{'t', {150, 120}}}, "a:began a:ended a:click"},
        {"a pixel beside", {}, {{'t', {151, 110}}}, ""},
        {"as far as the tolerance",
         {},
         {{'p', {110, 110}}, {'m', {113, 114}}, {'r', {113, 114}}},
         "a:began a:moved a:ended a:click"},
        {"farther, and back",
         {},
         {{'p', {110, 110}}, {'m', {114, 114}}, {'m', {110, 110}}, {'r', {110, 110}}},
         "a:began a:moved a:moved a:ended"},
        {"released outside", {}, {{'p', {110, 110}}, {'m', {10, 10}}, {'r', {10, 10}}}, "a:began a:moved a:upOut"},
        {"pressed outside", {}, {{'p', {10, 10}}, {'m', {110, 110}}, {'r', {110, 110}}}, ""},
        {"inverted, outside", {.negation = true}, {{'t', {10, 10}}}, "a:click"},
        {"inverted, inside", {.negation = true}, {{'t', {110, 110}}}, ""},
        {"a quarter turn clockwise about its corner", {.rotation = 90}, {{'t', {80, 150}}}, "a:began a:ended a:click"},
        {"where it lay before the turn", {.rotation = 90}, {{'t', {110, 110}}}, ""},
        {"switched off", {.touchable = false}, {{'t', {110, 110}}}, ""},
    };
    for (const auto& row : cases) {
        const auto area = layers->area(layers->bottom, "a", rect, row.options);
        EXPECT_EQ(layers->after(row.steps), row.heard) << row.what;
        area->removeFromParent();
    }

    const auto area = layers->area(layers->bottom, "a", rect);
    EXPECT_EQ(layers->after({{'p', {110, 110}}, {'m', {500, 110}}}), "a:began a:upOut") << "leaving the stage releases";
    EXPECT_EQ(layers->last, (rt::Point{-1, -1}));
}

TEST(Touch, TheFrontAreaStopsWhatIsBehindAndContainersHearAllTheSame)
{
    const auto layers = rt::make<Layers>();
    const rt::Rect whole{0, 0, 300, 300};
    layers->area(layers->bottom, "ground", whole, {.stopEvt = false});
    const auto window = layers->area(layers->top, "window", {50, 50, 100, 100}, {.stopEvt = false});
    const auto inner = layers->box(window); // without an area of its own
    layers->area(inner, "back", {0, 0, 50, 50});
    const auto front = layers->area(inner, "front", {20, 20, 100, 20}, {.stopEvt = false});
    const auto press = [&](double x, double y) {
        const std::string heard = layers->after({{'p', {x, y}}});
        layers->after({{'r', {x, y}}});
        return heard;
    };

    EXPECT_EQ(press(60, 60), "back:began window:began");
    EXPECT_EQ(press(80, 80), "front:began back:began window:began");
    EXPECT_EQ(press(110, 80), "front:began window:began ground:began");
    EXPECT_EQ(press(160, 80), "ground:began") << "the window's own area hides what juts out of it";

    TouchObjects::setTouchable(inner.get(), false);
    EXPECT_EQ(press(80, 80), "window:began ground:began");
    const auto areas = inner->children();
    inner->removeAll();
    for (const auto& area : areas)
        inner->addChild(area);
    EXPECT_EQ(press(80, 80), "window:began ground:began") << "what comes anew is switched off as well";
    TouchObjects::setTouchable(inner.get(), true);

    TouchObjects::setTouchSize(window.get(), {});
    EXPECT_EQ(press(160, 80), "front:began ground:began") << "without a size it only groups";

    // Somebody in front without a handler, and whoever hears everything.
    const auto listener = [&](const char* name) {
        return rt::handler(layers.get(), [&, name](const rt::Key& key, const rt::Key& type) {
            layers->write(name + key.text() + ":" + type.text());
        });
    };
    const TouchObjects::GlobalListener first = listener("1 "), second = listener("2 ");
    TouchObjects::registGlobalTouch(first, MODULE);
    TouchObjects::registGlobalTouch(first, MODULE);
    TouchObjects::registGlobalTouch(second, MODULE);
    const auto mask = layers->box(layers->top);
    TouchObjects::add(mask.get(), MODULE, "mask", whole);
    EXPECT_EQ(press(80, 80), "2 gameTopSpr:began 1 gameTopSpr:began");
    TouchObjects::deleteGlobalTouch(first, MODULE);
    TouchObjects::registGlobalTouch(second, "another");
    TouchObjects::deleteGlobalTouch(second, "another");
    TouchObjects::remove(mask.get());
    EXPECT_EQ(press(160, 80), "front:began 2 gameTopSpr:began ground:began");
}

TEST(Touch, AreasFollowTheirObjects)
{
    const auto layers = rt::make<Layers>();
    const auto window = layers->box(layers->top, 100, 100), other = layers->box(layers->top, 200, 200);
    const auto panel = layers->area(window, "panel", {0, 0, 60, 60}, {.stopEvt = false});
    const auto button = layers->area(panel, "button", {10, 10, 20, 20});
    const auto began = [&](double x, double y) {
        const std::string heard = layers->after({{'p', {x, y}}});
        layers->after({{'r', {x, y}}});
        return heard;
    };
    const std::string both = "button:began panel:began";
    EXPECT_EQ(began(115, 115), both);

    window->setVisible(false);
    EXPECT_EQ(began(115, 115), "");
    EXPECT_FALSE(TouchObjects::has(window.get())) << "nothing is left of a mere container";
    window->setVisible(true);
    EXPECT_EQ(began(115, 115), both);

    panel->removeFromParent();
    EXPECT_EQ(began(115, 115), "");
    other->addChild(panel);
    other->setScaleX(2);
    EXPECT_EQ(began(115, 115), "");
    EXPECT_EQ(began(255, 215), both);

    // A press that was under way when the object went is over.
    EXPECT_EQ(layers->after({{'p', {255, 215}}}), both);
    other->setVisible(false);
    other->setVisible(true);
    EXPECT_EQ(layers->after({{'r', {255, 215}}}), "");

    // Siblings keep the order that they had when the last one came.
    const auto cover = layers->area(panel, "cover", {10, 10, 20, 20});
    panel->addChild(button);
    EXPECT_EQ(began(255, 215), "cover:began panel:began");
    layers->area(panel, "elsewhere", {50, 50, 5, 5});
    EXPECT_EQ(began(255, 215), both);

    EXPECT_TRUE(TouchObjects::remove(panel.get()));
    EXPECT_TRUE(TouchObjects::has(panel.get())) << "it still holds others";
    EXPECT_EQ(began(255, 215), "button:began");
    panel->removeAll();
    EXPECT_FALSE(TouchObjects::has(panel.get()));

    // What a pool takes back, or nobody holds any longer, has no area for its next user.
    auto& pool = rt::Pools::sprites();
    const auto borrowed = pool.take();
    layers->top->addChild(borrowed);
    TouchObjects::add(borrowed.get(), MODULE, "borrowed", {0, 0, 400, 400}, rt::handler(layers.get(), &Layers::hear));
    EXPECT_EQ(began(5, 5), "borrowed:began");
    pool.giveBack(borrowed);
    EXPECT_FALSE(TouchObjects::has(borrowed.get()));
    EXPECT_EQ(began(5, 5), "");
}

TEST(Touch, HandlersMayChangeTheAreas)
{
    const auto layers = rt::make<Layers>();
    const auto back = layers->area(layers->top, "back", {0, 0, 100, 100});
    auto front = layers->area(layers->top, "front", {0, 0, 100, 100}, {.stopEvt = false});

    layers->deeds["front:ended"] = [&] { TouchObjects::remove(front.get()); };
    EXPECT_EQ(layers->tap(10, 10), "front:began back:began front:ended back:ended back:click");

    // Whoever is removed gets first what was on its way to him.
    front = layers->area(layers->top, "front", {0, 0, 100, 100}, {.stopEvt = false});
    layers->deeds = {{"front:began", [&] {
                          TouchObjects::remove(back.get());
                          layers->write("removed");
                      }}};
    EXPECT_EQ(layers->tap(10, 10), "front:began back:began removed front:ended front:click");

    // The object itself goes in the middle of its events, or its handler fails.
    layers->deeds = {{"front:ended", [&] {
                          front->removeFromParent();
                          front = {};
                      }}};
    layers->area(layers->bottom, "ground", {0, 0, 100, 100});
    EXPECT_EQ(layers->tap(10, 10), "front:began ground:began front:ended front:click ground:ended ground:click");
    rt::setReportSink([](const rt::Report&) {});
    layers->deeds = {{"ground:began", [] { throw rt::Error("a fault in the handler"); }}};
    EXPECT_EQ(layers->tap(10, 10), "ground:began ground:ended ground:click");

    // A handler registers its own area anew, as lists do that fill their rows again.
    const auto row = layers->area(layers->top, "row", {0, 0, 100, 100});
    layers->deeds = {{"row:ended", [&] {
                          TouchObjects::remove(row.get());
                          TouchObjects::add(row.get(), MODULE, "other", {0, 0, 100, 100},
                                            rt::handler(layers.get(), &Layers::hear));
                      }}};
    EXPECT_EQ(layers->tap(10, 10), "row:began row:ended");
    EXPECT_EQ(layers->tap(10, 10), "other:began other:ended other:click");
    TouchObjects::remove(row.get());

    // What is due to an area that is removed may end its object.
    auto doomed = layers->area(layers->top, "doomed", {0, 0, 100, 100});
    const auto remover = layers->area(layers->top, "remover", {0, 0, 100, 100}, {.stopEvt = false});
    layers->deeds = {{"remover:began", [&] { TouchObjects::remove(doomed.get()); }}, {"doomed:began", [&] {
                                                                                          doomed->removeFromParent();
                                                                                          doomed = {};
                                                                                      }}};
    EXPECT_EQ(layers->tap(10, 10), "remover:began doomed:began remover:ended remover:click");
    TouchObjects::remove(remover.get());

    // A window that closes at a tap on its button does not hear of it too.
    const auto window = layers->area(layers->top, "window", {0, 0, 100, 100});
    layers->area(window, "button", {0, 0, 50, 50}, {.stopEvt = false});
    layers->deeds = {{"button:ended", [&] { window->setVisible(false); }}};
    EXPECT_EQ(layers->tap(10, 10), "button:began window:began button:ended button:click");

    // While input is off, a release is lost: the next press is not heard, and its release ends the earlier one.
    layers->deeds = {{"ground:began", [] { TouchObjects::setTouchable(false); }}};
    EXPECT_EQ(layers->tap(10, 10), "ground:began");
    TouchObjects::setTouchable(true);
    EXPECT_EQ(layers->tap(10, 10), "ground:ended ground:click");
}

TEST(Touch, TwoFingersAreTwoTouchesForAreasThatWantThem)
{
    const auto layers = rt::make<Layers>(true);
    layers->area(layers->top, "one", {0, 0, 100, 100});
    layers->area(layers->top, "many", {100, 0, 100, 100}, {.multitouch = true});
    auto& driver = layers->driver;
    const auto pressed = [&](double first, double second) {
        driver.touchBegin(0, first, 10);
        driver.touchBegin(1, second, 10);
        driver.touchBegin(2, 150, 10); // a third finger is nobody's
        driver.step();
        return std::exchange(layers->log, {});
    };
    const auto released = [&](double first, double second) {
        driver.touchEnd(2, 150, 10);
        driver.touchEnd(1, second, 10);
        driver.touchEnd(0, first, 10);
        driver.step();
        return std::exchange(layers->log, {});
    };
    EXPECT_EQ(pressed(10, 50), "one:began");
    EXPECT_EQ(released(10, 50), "one:ended one:click");
    EXPECT_EQ(pressed(110, 150), "many:began many1:began");
    EXPECT_EQ(released(110, 150), "many1:ended many1:click many:ended many:click");
}

TEST(Touch, TheTutorialHoldsBackClicksThatItDoesNotExpect)
{
    const auto layers = rt::make<Layers>();
    layers->area(layers->top, "wanted", {0, 0, 100, 100});
    layers->area(layers->top, "other", {100, 0, 100, 100});
    layers->area(layers->top, "iconOptionsDragSpr", {200, 0, 100, 100});
    TouchGuideManager::isGuide = TouchGuideManager::isForce = true;
    TouchGuideManager::touchInfo =
        rt::handler(layers.get(), [](const rt::Key& key) { return key == rt::Key("wanted"); });
    EXPECT_EQ(layers->tap(10, 10), "wanted:began wanted:ended wanted:click");
    EXPECT_EQ(layers->tap(110, 10), "other:began other:ended");
    EXPECT_EQ(layers->tap(210, 10), "iconOptionsDragSpr:began iconOptionsDragSpr:ended iconOptionsDragSpr:click");
    TouchGuideManager::isForce = false;
    EXPECT_EQ(layers->tap(110, 10), "other:began other:ended other:click");
}

TEST(Touch, WhoTapsOnceTooOftenNeitherClosesABoxUnreadNorHitsWhatLiesBeneath)
{
    const auto layers = rt::make<Layers>();
    layers->isInHaste = true;
    const std::string map = "map:began map:ended map:click", ok = "ok:began ok:ended ok:click";
    layers->area(layers->bottom, "map", {0, 0, 400, 400});
    rt::Ref<Sprite> box;
    const auto open = [&] {
        KeptPlace::screenOpened();
        box = layers->area(layers->top, "ok", {100, 100, 50, 20});
    };
    layers->deeds["ok:click"] = [&] {
        box->removeFromParent();
        KeptPlace::screenClosed();
    };
    const auto pause = [&](int ms) { layers->pause(ms); };
    std::vector<int> circles;
    TouchPoints::ignored = rt::handler(layers.get(), [&](int x, int) { circles.push_back(x); });

    EXPECT_EQ(layers->tap(110, 110), map); // which opens the box
    open();
    EXPECT_EQ(layers->tap(110, 110), "") << "he has not seen it yet";
    EXPECT_EQ(circles, std::vector{110}) << "but he sees where he has tapped";
    pause(550);
    EXPECT_EQ(layers->tap(110, 110), ok);
    EXPECT_EQ(layers->tap(114, 110), "");
    pause(550);
    EXPECT_EQ(layers->tap(110, 110), map);

    open();
    EXPECT_EQ(layers->tap(120, 115), ok) << "he means another place";
    EXPECT_EQ(layers->tap(200, 110), map);
    open();
    EXPECT_EQ(layers->tap(110, 110), ok);
    open();
    EXPECT_EQ(layers->tap(110, 110), ok) << "the next box answers at once";
    pause(550);
    EXPECT_EQ(layers->tap(110, 110), map);
    open();
    pause(550);
    box->removeFromParent();
    KeptPlace::screenClosed();
    EXPECT_EQ(layers->tap(110, 110), map) << "nobody has tapped the box";

    // Whoever goes on tapping is heard after a second, in whatever rhythm.
    for (const int rhythm : {100, 200, 450, 990}) {
        open();
        pause(550);
        EXPECT_EQ(layers->tap(110, 110), ok);
        int ignoredMs = rhythm;
        for (pause(rhythm); layers->tap(110, 110) != map; pause(rhythm))
            ignoredMs += rhythm;
        EXPECT_LT(ignoredMs, 1000 + 2 * rhythm) << rhythm;
        EXPECT_GE(ignoredMs, 400) << rhythm;
    }

    open();
    pause(550);
    EXPECT_EQ(layers->tap(110, 110), ok);
    KeptPlace::rowEnded();
    open();
    EXPECT_EQ(layers->tap(110, 110), "") << "a prize does not belong to the talk";
    box->removeFromParent();

    TouchPoints::setTouchable(false); // the server is asked what comes next, and the talk is still seen
    pause(2000);
    TouchPoints::setTouchable(true);
    EXPECT_EQ(layers->tap(110, 110), "");
    pause(1000);
    EXPECT_EQ(layers->tap(110, 110), map);

    // In a screen that stays.
    EXPECT_EQ(layers->tap(110, 110), map) << "he may tap one thing as quickly as he likes";
    const std::string pressed = "button:began button:ended button:click";
    auto button = layers->area(layers->top, "button", {100, 100, 50, 20});
    EXPECT_EQ(layers->tap(110, 110), "") << "a double click on the map presses no button that has just come";
    pause(300);
    EXPECT_EQ(layers->tap(110, 110), pressed) << "but of two clicks in a second both are meant";
    pause(550);
    EXPECT_EQ(layers->tap(110, 124), map);
    EXPECT_EQ(layers->tap(110, 116), pressed) << "it was there before";
    button->removeFromParent();
    button = layers->area(layers->top, "button", {100, 100, 50, 20});
    EXPECT_EQ(layers->tap(110, 116), "") << "the next level costs more";
    pause(350);
    EXPECT_EQ(layers->tap(110, 116), pressed);
    KeptPlace::pageTurned();
    EXPECT_EQ(layers->tap(110, 110), "") << "it means something else now";
    pause(1000);
    layers->after({{'p', {110, 110}}, {'m', {300, 110}}, {'r', {300, 110}}});
    button->removeFromParent();
    EXPECT_EQ(layers->tap(110, 110), map) << "who drags again and again means the place";
}

TEST(Touch, AreasAreFoundByTheirNames)
{
    const auto layers = rt::make<Layers>();
    const auto list = layers->box(layers->top, 20, 30);
    list->setScaleX(2);
    const auto row = layers->area(list, "row7", {10, 10, 100, 40});
    layers->area(list, "row8", {10, 60, 100, 40});
    const rt::Rect place{40, 40, 100, 40};
    EXPECT_EQ(TouchObjects::getTouchRectObj("row7", MODULE), place);
    EXPECT_EQ(TouchObjects::getTouchRectObj("row", MODULE, true), place);
    EXPECT_FALSE(TouchObjects::getTouchRectObj("row", MODULE));
    EXPECT_FALSE(TouchObjects::getTouchRectObj("row77", MODULE, true));
    EXPECT_FALSE(TouchObjects::getTouchRectObj("row7", "Other"));

    const auto tapped = [&](const char* key) {
        const auto at = TouchObjects::whereToTap(MODULE, key);
        return at ? layers->tap(at->x, at->y) : "nowhere";
    };
    EXPECT_EQ(TouchObjects::whereToTap(MODULE, "row7"), (rt::Point{140, 60})) << "in the middle";

    // Something covers the middle; then everything.
    const auto cover = layers->area(layers->top, "cover", {100, 0, 300, 400});
    EXPECT_EQ(tapped("row7"), "row7:began row7:ended row7:click");
    TouchObjects::setTouchSize(cover.get(), {0, 0, 400, 400});
    EXPECT_EQ(tapped("row7"), "nowhere");
    TouchObjects::remove(cover.get());

    const Folders folders;
    folders.put("script", "tap Test::row8\nframes 1\n");
    EXPECT_EQ(PlayScript(layers->driver).play(folders.path / "script"), 0);
    EXPECT_EQ(std::exchange(layers->log, {}), "row8:began row8:ended row8:click");

    layers->area(layers->top, "outside", {0, 0, 390, 390}, {.stopEvt = false, .negation = true});
    EXPECT_EQ(tapped("outside"), "outside:click");
    TouchObjects::setTouchable(row.get(), false);
    EXPECT_EQ(tapped("row7"), "nowhere");
    EXPECT_FALSE(TouchObjects::getTouchRectObj("row7", MODULE));
    list->setVisible(false);
    EXPECT_EQ(tapped("row8"), "nowhere");
}

TEST(Touch, DevelopersSeeTheAreas)
{
    rt::FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
    const auto layers = rt::make<Layers>();
    const auto window = layers->area(layers->top, "window", {40, 40, 300, 200});
    layers->area(window, "turned", {100, 20, 120, 60}, {.rotation = 20});
    layers->area(window, "outside", {20, 120, 60, 60}, {.negation = true});
    const auto count = [&] { return std::pair(layers->top->childCount(), window->childCount()); };
    TouchObjects::setDebug(true);
    EXPECT_EQ(count(), std::pair(2, 4));
    window->setVisible(false);
    EXPECT_EQ(count(), std::pair(1, 2));
    window->setVisible(true);
    TouchObjects::setDebug(false);
    EXPECT_EQ(count(), std::pair(1, 2));
}
