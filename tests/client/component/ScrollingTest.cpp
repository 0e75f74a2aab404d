// Scroll areas, panels and lists under a finger and a wheel.
#include "basic/component/list/ItemList.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/list/ScrollMltUiDisplay.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "component/sections/SecMainSprite.h"
#include "tests/client/component/WidgetWorld.h"
#include "utils/events/TouchGuideManager.h"

using namespace game;

namespace {

// Checks scroll areas, panels and lists by moving a simulated finger or wheel and stepping frames.
// The world provides a screen, a plain area, a grid with counted cells and the gestures. Gestures
// are split into pulling and lifting, so a test can look at the state while the finger is down.
// Positions are zero at the start and become negative as the content moves up. Items are mostly
// their own index, so a cell that shows the wrong item is noticed at once.
rt::Value numbers(int count)
{
    const auto all = rt::array();
    for (int i = 0; i < count; ++i)
        all.push(i);
    return all;
}

// The tests use the rate as a sign of movement: 30 while something scrolls and 15 when all is at
// rest.
double frameRate() { return rt::App::instance().frameRate(); }

struct Scrolling : WidgetWorld
{
    Scrolling() : WidgetWorld(400, 400)
    {
        start();
        // The current tag must equal that of the screen, or the wheel would not reach the areas on
        // it.
        SecMainSprite::currentTag = "here";
        put(screen);
    }

    rt::Ref<ScrollArea> area(double length = 5000) const
    {
        const auto made = rt::make<ScrollArea>();
        // The view is 200 by 200, so the content can move up by its length minus 200: by 4800 with
        // the usual 5000, by 100 with 300.
        made->setStyle(200, 200, rt::make<rt::Sprite>(), ScrollType::VERTICAL, 0, 0, 200, length);
        screen->addChild(made);
        return made;
    }
    void pull(double fromY, double toY, int frames, double toX = 100) // the finger stays down
    {
        driver.press(100, fromY);
        for (int i = 1; i <= frames; ++i) {
            // The way is cut into equal steps with one frame after each, so fewer frames make a
            // faster pull. A single frame is a sharp throw.
            driver.moveTo(100 + (toX - 100) * i / frames, fromY + (toY - fromY) * i / frames);
            driver.step();
        }
        // The end is kept so that lift releases where the finger really is, without adding another
        // move.
        finger = {toX, toY};
    }
    void lift() { driver.release(finger.x, finger.y); }
    double msToRest()
    {
        const auto begin = rt::App::instance().now();
        driver.step(2);
        // The wait is limited to 200 frames, so a movement that does not end fails the test
        // instead of hanging it.
        EXPECT_TRUE(driver.stepUntil([] { return frameRate() == 15; }, 200));
        return double(rt::App::instance().now() - begin);
    }
    void wheel(double notches)
    {
        // The wheel works on what lies under the pointer, so the pointer is brought over the areas
        // first.
        driver.moveTo(100, 100);
        driver.wheel(notches);
        driver.step();
    }

    // --- A grid of three columns, whose cells have a button in their corner
    struct Parts
    {
        explicit Parts(KivMltUiItem& cell)
        {
            cell.addChild(button);
            cell.addTouch(button.get(), "button", 0, 0, 20, 20);
        }
        rt::Ref<rt::Quad> button = rt::make<rt::Quad>(20, 20);
        rt::Value shown;
    };
    rt::Borrowed<ScrollItemList> grid(const rt::Value& items)
    {
        auto list = ScrollItemList::borrow();
        // A view of 200 by 200 with three columns; the first cell stands at 5,10, cells are 60 by
        // 40, and the next ones follow every 65 across and every 50 down.
        list->setScrollListV(200, 200, 3, 5, 10, 60, 40, 65, 50);
        refill(*list, items);
        screen->addChild(list.ref());
        return list;
    }
    void refill(KivScrollListBase& list, const rt::Value& items)
    {
        list.resetItemDtAndDyExtCallFun(items, rt::handler(this, &Scrolling::fill),
                                        rt::handler(this, [this] { ++disposed; }),
                                        rt::handler(this, &Scrolling::onCell));
    }
    void fill(KivChildItem& cell)
    {
        // This has to come before the next line, which creates the parts if there are none. The
        // sum therefore counts cells that were really built and not those used again.
        made += !cell.findExtraUiObj<Parts>();
        cell.extraUiObj<Parts>().shown = cell.itemDt();
        // Thrown after the item has been noted, this stands for an owner's callback that fails in
        // the middle of filling.
        if (cell.itemDt() == "bad") throw rt::Error("bad item");
    }
    void onCell(const rt::Key& key, const rt::Key& type, int, int, KivChildItem& cell)
    {
        // The key tells which touch area of the cell was hit, the index which item it showed.
        if (type == TouchType::CLICK) clicks += rt::textOf(key.text(), cell.dataIndex(), " ");
    }
    // Those that have a cell, which shows its own item in its own place and lies over the one before.
    static std::pair<int, int> shownIn(const KivScrollListBase& list)
    {
        int first = -1, last = -1, below = -1;
        for (int i = 0; i < list.itemDtLen(); ++i) {
            const auto cell = list.getDtIndexItem(i);
            if (!cell) continue;
            // Items with a cell must follow each other without a hole, since a gap would be an
            // empty place in the view.
            EXPECT_TRUE(last == -1 || last == i - 1);
            EXPECT_EQ(cell->extraUiObj<Parts>().shown, i);
            EXPECT_EQ(cell->y(), list.getDtIndexItemY(i));
            // Later items have to lie higher among the children, so that overlapping cells cover
            // each other in the order of the data.
            EXPECT_LT(below, cell->parent()->indexOf(*cell));
            below = cell->parent()->indexOf(*cell);
            last = i;
            if (first < 0) first = i;
        }
        return {first, last};
    }

    const rt::Ref<SecMainSprite> screen = rt::make<SecMainSprite>("here");
    rt::Point finger;
    int made = 0, disposed = 0;
    std::string clicks;
};

} // namespace

// --- The area

TEST(Scrolling, FollowsTheFingerCoastsAndRests)
{
    const auto world = rt::make<Scrolling>();
    const auto area = world->area();
    world->pull(190, 40, 3);
    // The content follows one to one while the finger is down: 40 - 190 = -150.
    EXPECT_EQ(area->itemY(), -150);
    EXPECT_EQ(frameRate(), 30);
    world->lift();
    const double ms = world->msToRest();
    EXPECT_TRUE(ms > 700 && ms < 1700) << ms;
    // At least another 200 were covered by coasting after the finger had left.
    EXPECT_LT(area->itemY(), -350);

    area->setItemY(-1234);
    world->driver.step(5);
    // A position set by code is final: nothing of the earlier movement may carry it on.
    EXPECT_EQ(area->itemY(), -1234);

    world->pull(190, 40, 3);
    // The frames without a move use up the speed, so only the pull itself counts: -1234 - 150 =
    // -1384.
    world->driver.step(4); // a finger that rests throws nothing
    world->lift();
    world->driver.step(10);
    EXPECT_EQ(area->itemY(), -1384);

    world->pull(190, 180, 1);
    world->driver.step(4);
    world->driver.moveTo(-20, 180); // nor does a mouse that leaves the window
    world->driver.step(10);
    EXPECT_EQ(area->itemY(), -1394);
}

TEST(Scrolling, ResistsBeyondAnEndAndSpringsBackWithoutSwinging)
{
    const auto world = rt::make<Scrolling>();
    const auto area = world->area(300);
    // Side is 1 for the upper end and -1 for the lower one, so that beyond is positive outside the
    // content either way. Once the content has passed the end it may only come back to it, not
    // swing through to the other side, and it must stand exactly on the end after 60 frames.
    const auto farthest = [&](double end, double side) {
        double most = 0;
        for (int i = 0; i < 60; ++i) {
            world->driver.step();
            const double beyond = (area->itemY() - end) * side;
            EXPECT_TRUE(most == 0 || beyond >= 0) << beyond;
            most = std::max(most, beyond);
        }
        EXPECT_EQ(area->itemY(), end);
        return most;
    };
    world->pull(10, 390, 5);
    // The finger went 380 down but the content gave way by less than 100, because it moves less
    // than the finger beyond an end.
    EXPECT_TRUE(area->itemY() > 50 && area->itemY() < 100) << area->itemY();
    world->lift();
    farthest(0, 1);

    // The pull alone reaches only -90, within the allowed 100. What goes beyond the end comes from
    // the speed.
    world->pull(190, 100, 1); // thrown against the other end
    world->lift();
    const double overshoot = farthest(-100, -1);
    EXPECT_TRUE(overshoot > 5 && overshoot <= 100) << overshoot;

    area->setNoOutside(true);
    world->pull(10, 390, 5);
    // With no outside allowed the content stops at the end even while the finger still pulls.
    EXPECT_EQ(area->itemY(), 0);
}

TEST(Scrolling, WithALockedDirectionGoesByTheFirstMove)
{
    const auto world = rt::make<Scrolling>();
    const auto area = world->area();
    area->setLockDirection(true);
    // The first move goes 2 up and either 3 or 2 across. With 3 the sideways direction wins and
    // the rest of the gesture is ignored. With 2 against 2 the area still scrolls, from 150 to
    // 100, which makes -50.
    for (const auto& [across, moved] : {std::pair{3, 0}, {2, -50}}) {
        world->pull(150, 148, 1, 100 + across);
        world->driver.moveTo(100, 100);
        // The rest before the release keeps a throw out of the result.
        world->driver.step(4);
        world->driver.release(100, 100);
        world->driver.step(4);
        EXPECT_EQ(area->itemY(), moved);
    }
}

TEST(Scrolling, WithdrawsItsFrameRateHoweverItIsStopped)
{
    const auto world = rt::make<Scrolling>();
    const std::function<void(ScrollArea&)> stops[]{[](auto& area) { area.setLock(true); }, &ScrollArea::clearStyle,
                                                   &ScrollArea::dispose};
    // Each way of stopping comes while the finger is still down and the higher rate is claimed.
    // Afterwards the rate has to fall, and neither the lift nor the next frames may move the
    // content.
    for (const auto& stop : stops) {
        const auto area = world->area();
        world->pull(190, 40, 3);
        ASSERT_EQ(frameRate(), 30);
        stop(*area);
        const double stood = area->itemY();
        world->lift();
        world->driver.step(3);
        EXPECT_EQ(frameRate(), 15);
        EXPECT_EQ(area->itemY(), stood);
        // In the third round the area has been disposed of already, so a second call must do no
        // harm. After it a style is refused with false.
        area->dispose();
        EXPECT_FALSE(area->setStyle(10, 10, rt::make<rt::Sprite>()));
    }
}

TEST(Scrolling, ByTheWheelGoesToTheLatestAreaThatThePlayerSees)
{
    const auto world = rt::make<Scrolling>();
    const auto older = world->area(), newer = world->area(250);
    const auto places = [&] { return std::pair(older->itemY(), newer->itemY()); };
    world->wheel(-1);
    // Both areas lie under the pointer, and only the one added last takes the notch of 30.
    EXPECT_EQ(places(), std::pair(0.0, -30.0));
    world->wheel(-1);
    // The newer content is 250 long and can move by 50 only. What is left of the second notch is
    // not passed on to the older area.
    EXPECT_EQ(places(), std::pair(0.0, -50.0));
    newer->setVisible(false);
    TouchGuideManager::isGuide = true; // which waits elsewhere
    world->wheel(-1);
    TouchGuideManager::pointsAt = {0, 0};
    world->wheel(-1);
    TouchGuideManager::pointsAt.reset();
    // The hidden area no longer takes the wheel, so the older one does. Of the two notches given
    // during the guide only one arrives: -30 and not -60.
    EXPECT_EQ(places(), std::pair(-30.0, -50.0));
    world->wheel(1);
    ApplicationConfigure::PLANT_FORM = "mac";
    world->wheel(1);
    // The same notch goes the other way on this platform: from -30 up to 0, then back to -30.
    EXPECT_EQ(places(), std::pair(-30.0, -50.0));
    SecMainSprite::currentTag = "another";
    world->wheel(1);
    EXPECT_EQ(places(), std::pair(-30.0, -50.0));
}

// --- Panels

TEST(Scrolling, PanelsReturnToWhereCodePutThem)
{
    const auto world = rt::make<Scrolling>();
    const auto panel = ScrollUiDisplay::borrow();
    panel->setScrollBase(200, 200);
    // The second call changes nothing: the ends reached further down, such as -100 for a length of
    // 300, fit a view of 200.
    panel->setScrollBase(50, 50);
    world->screen->addChild(panel.ref());
    // The finger rests before it is lifted, so nothing is thrown. What is returned is the place
    // under the finger; where the panel settles afterwards is read separately.
    const auto pulled = [&](double by) {
        world->pull(100, 100 + by, 2);
        world->driver.step(4);
        const double held = panel->itemY();
        world->lift();
        world->driver.step(30);
        return held;
    };
    panel->refreshItemSize(200, 100);
    // Content of 100 is shorter than the view and does not follow the finger at all unless
    // dragging has been enabled.
    EXPECT_EQ(pulled(50), 0);
    panel->setDragEnable(true);
    panel->refreshItemSize(200, 100);
    EXPECT_GT(pulled(50), 0);
    EXPECT_EQ(panel->itemY(), 0);

    panel->refreshItemSize(200, 1000);
    panel->setItemY(40);
    // Code cannot place the panel beyond its end; 40 is brought back to 0.
    EXPECT_EQ(panel->itemY(), 0);
    panel->setItemY(-500);
    EXPECT_EQ(pulled(-50), -550);
    panel->refreshItemSize(200, 900);
    // A new size takes the panel back to -500, where code had put it, and not to the -550 left by
    // the finger.
    EXPECT_EQ(panel->itemY(), -500);
    panel->refreshItemSize(200, 300); // and not beyond a new end
    // The new end is 200 - 300 = -100, which outweighs the remembered -500.
    EXPECT_EQ(panel->itemY(), -100);

    panel->setLockPst(40);
    // A locked position holds even outside the ends and against a pull. Once it is unlocked the
    // panel springs back to the nearest end.
    EXPECT_EQ(pulled(-50), 40);
    panel->unsetLockPst();
    world->driver.step(30);
    EXPECT_EQ(panel->itemY(), 0);
    EXPECT_THROW(panel->setNoScrollBase(), rt::Error);
}

TEST(Scrolling, NodesAreBuiltWhenTheyFirstComeIntoView)
{
    const auto world = rt::make<Scrolling>();
    auto panel = ScrollMltUiDisplay::borrow();
    panel->setScrollBase(200, 200);
    world->screen->addChild(panel.ref());
    std::string told;
    const auto tell = [&](const char* what) {
        // The sign tells which hook was called and the number for which node, so one string shows
        // the order of all calls.
        return rt::handler(world.get(), [&told, what](KivMltUiItem& node) { told += rt::textOf(what, node.itemDt()); });
    };
    const MltUiHooks hooks{rt::handler(+[] { return rt::Point{200, 100}; }), tell("+"), tell("-"), tell("x")};
    panel->resetObjectType({.size = rt::handler(+[] { return rt::Point{200, 500}; })});
    for (int i = 0; i < 5; ++i)
        panel->addToObjectMulti(rt::toText(i), i, hooks)->setY(100 * i);
    // A key may be used only once, and after keyed nodes the panel refuses nodes without a key.
    EXPECT_THROW(panel->addToObjectMulti("0", 9, hooks), rt::Error);
    EXPECT_THROW(panel->addToVecMulti(9, hooks), rt::Error);
    panel->doShowFun();
    const auto after = [&](double position) {
        panel->setItemY(position);
        world->driver.step(5);
        // Reading also empties the record, so each check sees only what its own move caused.
        return std::exchange(told, {});
    };
    // The view of 200 shows nodes 0 and 1 of 100 each. They are built from the last to the first,
    // and 0 lies above 1.
    EXPECT_EQ(after(0), "+1+0");
    const auto first = panel->getKeyChild("0"), second = panel->getIndexChild(1);
    EXPECT_GT(first->parent()->indexOf(*first), first->parent()->indexOf(*second));
    // Node 0 has left the view but no hook reports it: it is only hidden, and one pixel back it is
    // shown again without being rebuilt.
    EXPECT_EQ(after(-100), "+2");
    EXPECT_FALSE(first->visible());
    EXPECT_EQ(after(-99), "");
    EXPECT_TRUE(first->visible());
    panel.reset();
    // Built nodes are taken down from the last to the first, each one first left and then disposed
    // of. Nodes 3 and 4 never came into view, so they are not mentioned.
    EXPECT_EQ(told, "-2x2-1x1-0x0");
}

// --- Lists

TEST(Scrolling, AGridOfAThousandHoldsOneWindowOfCells)
{
    const auto world = rt::make<Scrolling>();
    auto list = world->grid(numbers(1000));
    const auto inView = [&] { // rows of 40 every 50, from 10 on
        const double top = -list->itemY();
        // The first row is the one whose span of 50 holds the upper edge, the last the one that
        // starts above the lower edge. At 120 that is floor(2.4) = 2 and ceil(6.2) = 7, so items 6
        // to 20. The count limits it at the end of the list.
        return std::pair(3 * int(std::floor(top / 50)), std::min(3 * int(std::ceil((top + 190) / 50)), 1000) - 1);
    };
    EXPECT_EQ(world->shownIn(*list), std::pair(0, 11));
    for (const auto& [from, to] : {std::pair{190, 10}, {190, 10}, {30, 150}}) {
        world->pull(from, to, 2);
        world->lift();
        for (int i = 0; i < 8; ++i) {
            world->driver.step();
            // The window is checked in every frame, since a cell that comes late would be seen
            // only while the list is still moving.
            EXPECT_EQ(world->shownIn(*list), inView());
        }
        world->msToRest();
    }
    const double thrown = list->itemY();
    EXPECT_LT(thrown, -500);
    world->wheel(-4);
    // Four notches of 30 each.
    EXPECT_EQ(list->itemY(), thrown - 120);
    EXPECT_EQ(world->shownIn(*list), inView());
    list->moveToDtIndex(999);
    EXPECT_EQ(world->shownIn(*list), std::pair(990, 999));
    EXPECT_EQ(world->clicks, "");
    // At most five rows of three touch the view at one time. All the scrolling through a thousand
    // items must get along with these 15, which are disposed of only with the list.
    EXPECT_EQ(world->made, 15);
    EXPECT_EQ(world->disposed, 0);
    list.reset();
    EXPECT_EQ(world->disposed, 15);
    EXPECT_EQ(frameRate(), 15);
}

TEST(Scrolling, CellsTakeTapsOnlyWithinTheView)
{
    const auto world = rt::make<Scrolling>();
    const auto list = world->grid(numbers(30));
    list->moveTo(0, 100);
    list->setItemY(-35); // of the first row only what lies below its buttons is left
    // The list stands at 100, so its first row reaches from 75 to 115 and the buttons in it end at
    // 95, above the view. The first tap is above the view and the last below its end at 300. The
    // second hits the visible part of cell 0, the third the button of cell 4 at 70,125.
    for (const auto& [x, y] : {std::pair{10, 85}, {10, 105}, {75, 130}, {195, 305}}) {
        world->driver.tap(x, y);
        world->driver.step(2);
    }
    EXPECT_EQ(world->clicks, "itemBack0 button4 ");
}

TEST(Scrolling, ListsShareTheirOwnersArrayAndBearItsCallbacks)
{
    const auto world = rt::make<Scrolling>();
    const auto items = numbers(60);
    auto list = world->grid(items);
    // The list moves only as far as needed: item 7 is already in view, 15 ends at 300 and needs
    // -100, 9 is then visible, and 3 starts at 60 above the view. With the flag set, the row of 30
    // goes to the top, at 10 + 10 * 50 = 510.
    for (const auto& [index, toTop, position] :
         {std::tuple{7, false, 0}, {15, false, -100}, {9, false, -100}, {3, false, -60}, {30, true, -510}})
    {
        list->moveToDtIndex(index, toTop);
        EXPECT_EQ(list->itemY(), position) << index;
    }
    list->doDtIndexItemRefreshDt(31, "bad");
    EXPECT_EQ(items[31], "bad");
    // The error of the callback is reported and does not reach the caller, and the new value
    // stands in the owner's array all the same.
    EXPECT_EQ(world->reports, std::vector<std::string>{"bad item"});
    const auto cell = list->getDtIndexItem(30);
    cell->resetChildItemDt(30, "another");
    EXPECT_EQ(cell->itemDt(), 30);

    items.resize(4);
    world->refill(*list, items);
    EXPECT_EQ(world->shownIn(*list), std::pair(0, 3));
    // The array was shortened from outside, so a cell for an item that no longer exists must be
    // gone after the refill.
    EXPECT_FALSE(list->getDtIndexItem(30));

    // The callback drops the list that is just being filled. The refill has to end quietly: the
    // number of reports stays at the one from before.
    list->resetItemDtAndDyExtCallFun(numbers(60), rt::handler(world.get(), [&] { list.reset(); }));
    EXPECT_FALSE(list);
    EXPECT_EQ(world->reports.size(), 1u);
}

TEST(Scrolling, AListWithoutAnAreaIsAsLargeAsItsGrid)
{
    struct Cell : KivChildItem
    {};
    const auto world = rt::make<Scrolling>();
    const auto list = ItemList::borrow();
    EXPECT_THROW(list->setScrollListV(100, 100), rt::Error);
    list->setListH(2, 5, 10, 60, 40, 65, 50, cellsOf<Cell>);
    // The margin before the first cell is repeated after the last. One item gives 5 + 60 + 5 = 70
    // by 10 + 40 + 10 = 60. In two rows 21 items need 11 columns, so 5 + 10 * 65 + 60 + 5 = 720.
    for (const auto& [count, width, height] : {std::tuple{0, 10, 20}, {1, 70, 60}, {21, 720, 110}}) {
        world->refill(*list, numbers(count));
        EXPECT_EQ(std::pair(list->width(), list->height()), (std::pair<double, double>(width, height)));
    }
    // Without a view nothing is left out, so every item has its cell.
    EXPECT_EQ(world->shownIn(*list), std::pair(0, 20));
    // The order runs down the columns: item 3 is the second in the second column, at 5 + 65 = 70.
    EXPECT_EQ(list->getDtIndexItem(3)->x(), 70);
    EXPECT_TRUE(rt::refCast<Cell>(list->getDtIndexItem(3)));
}
