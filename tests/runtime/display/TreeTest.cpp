// Sizes, places and notices of the display tree: everything that needs no picture.
#include "runtime/display/Box.h"
#include "runtime/display/Pools.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

using namespace rt;

namespace {

constexpr double pi = 3.14159265358979323846;
using Change = std::function<void(Node2D&)>;

void expectNear(const Rect& rect, const Rect& wanted)
{
    EXPECT_NEAR(rect.x, wanted.x, 1e-9);
    EXPECT_NEAR(rect.y, wanted.y, 1e-9);
    EXPECT_NEAR(rect.width, wanted.width, 1e-9);
    EXPECT_NEAR(rect.height, wanted.height, 1e-9);
}

} // namespace

TEST(Tree, SizesReadBackAndReachTheParent)
{
    struct Case
    {
        const char* what;
        Change change;
        double width, height;
        Rect inParent;
    };
    // A sprite at (100, 50) with a quad 30 x 20 at (10, 5) and a hidden one that reaches to (60, 45).
    const std::vector<Case> cases{
        {"as made", [](Node2D&) {}, 50, 40, {110, 55, 50, 40}},
        {"written", [](Node2D& n) { n.setWidth(100), n.setHeight(10); }, 100, 10, {120, 51.25, 100, 10}},
        {"mirrored", [](Node2D& n) { n.setWidth(-100); }, 100, 40, {-20, 55, 100, 40}},
        {"and back", [](Node2D& n) { n.setWidth(-100), n.setWidth(50); }, 50, 40, {110, 55, 50, 40}},
        {"to 0 and back", [](Node2D& n) { n.setWidth(0), n.setWidth(25); }, 25, 40, {105, 55, 25, 40}},
        {"not a number",
         [](Node2D& n) { n.setWidth(0.0 / 0.0), n.setX(1 / 0.0), n.setAlpha(-1 / 0.0); },
         50,
         40,
         {110, 55, 50, 40}},
        {"a quarter turn", [](Node2D& n) { n.setRotation(pi / 2), n.setWidth(80); }, 80, 50, {10, 60, 80, 50}},
        {"three quarters", [](Node2D& n) { n.setRotation(-pi / 2), n.setHeight(100); }, 40, 100, {105, -70, 40, 100}},
        {"half a turn", [](Node2D& n) { n.setRotation(pi), n.setWidth(100); }, 100, 40, {-20, 5, 100, 40}},
        {"clipped",
         [](Node2D& n) { dynamic_cast<Sprite&>(n).setClipRect(Rect{-1000, 0, 1030.5, 15}); },
         20.5,
         10,
         {110, 55, 20.5, 10}},
        {"clipped to nothing", [](Node2D& n) { dynamic_cast<Sprite&>(n).setClipRect(Rect{0, 0, -5, 15}); }, 0, 0, {}},
        {"faded and off", [](Node2D& n) { n.setVisible(false), n.setAlpha(-0.5); }, 50, 40, {110, 55, 50, 40}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        const auto parent = make<Sprite>(), sprite = make<Sprite>();
        const auto quad = make<Quad>(30, 20), hidden = make<Quad>(2, 2);
        parent->addChild(sprite);
        parent->addChild(make<Sprite>()); // empty ones add nothing, wherever they stand
        sprite->addChild(quad);
        sprite->addChild(hidden);
        sprite->moveTo(100, 50);
        quad->moveTo(10, 5);
        hidden->moveTo(58, 43);
        hidden->setVisible(false);
        test.change(*sprite);
        EXPECT_EQ(sprite->width(), test.width);
        EXPECT_EQ(sprite->height(), test.height);
        expectNear(sprite->boundsIn(*parent), test.inParent);
        expectNear(parent->contentBounds(), test.inParent);
    }

    const auto empty = make<Sprite>();
    empty->setWidth(100);
    EXPECT_EQ(empty->width(), 0);
    EXPECT_EQ(empty->scaleX(), 1);
    for (int size = 1; size < 3000; ++size) { // callers cut to int
        const auto quad = make<Quad>(7 + size % 31, 2);
        quad->setWidth(size);
        ASSERT_EQ(int(quad->width()), size);
    }
}

TEST(Tree, TurnedContentIsMeasuredItselfNotItsBoxes)
{
    const auto outer = make<Sprite>(), inner = make<Sprite>();
    const auto quad = make<Quad>(100, 10);
    outer->addChild(inner);
    inner->addChild(quad);
    inner->setRotation(pi / 6);
    outer->setRotation(-pi / 6);
    EXPECT_EQ(outer->width(), 100);
    EXPECT_EQ(outer->height(), 10);
}

TEST(Tree, PointsGoToTheStageAndBack)
{
    const auto outer = make<Sprite>(), inner = make<Sprite>();
    outer->addChild(inner);
    outer->moveTo(100, 200);
    outer->setScaleX(2);
    inner->moveTo(10, 0);
    inner->setRotation(pi / 2);
    EXPECT_EQ(inner->localToStage(5, 3), (Point{114, 205}));
    EXPECT_EQ(inner->stageToLocal(114, 205), (Point{5, 3}));
    outer->setScaleX(0);
    EXPECT_EQ(inner->stageToLocal(100, 200), (Point{-1e9, -1e9}));
}

TEST(Tree, OrderOfChildren)
{
    const auto sprite = make<Sprite>(), other = make<Sprite>();
    const auto put = [&](const char* name, int index) {
        const auto quad = make<Quad>(1, 1);
        quad->name = name;
        sprite->insertChild(quad, index);
        return quad;
    };
    const auto order = [&] {
        std::string names;
        for (const auto& child : sprite->children())
            names += child->name;
        return names;
    };
    const auto a = put("a", 0), b = put("b", 99), c = put("c", -1), d = put("d", 0), e = put("e", 2);
    EXPECT_EQ(order(), "daebc");
    sprite->addChild(d);
    EXPECT_EQ(order(), "aebcd");
    sprite->insertBelow(d, *e);
    EXPECT_EQ(order(), "adebc");
    sprite->insertBelow(a, *b);
    EXPECT_EQ(order(), "deabc");
    sprite->insertBelow(a, *a);
    sprite->addChild(sprite->children()[0]);
    EXPECT_EQ(order(), "eabcd");
    other->addChild(b);
    EXPECT_EQ(order(), "eacd");
    EXPECT_EQ(sprite->indexOf(*b), -1);
    EXPECT_FALSE(sprite->childAt(4));

    int notes = 0;
    setReportSink([&](const Report&) { ++notes; });
    sprite->addChild(other);
    other->addChild(sprite);
    other->addChild(other);
    EXPECT_EQ(notes, 2);
    EXPECT_EQ(other->parent(), sprite.get());
}

namespace {

// Like the touch registry, it knows only what it was told.
struct Listener : Counted
{
    void watch(const Ref<Node2D>& node)
    {
        node->addEventListener(Node2D::added, handler(this, &Listener::onAdded));
        node->addEventListener(Node2D::removed, handler(this, &Listener::onRemoved));
        node->setOnShownChange(handler(this, &Listener::onShown));
    }
    void onAdded(Event& event) { change(onStage, event.target, true); }
    void onRemoved(Event& event) { change(onStage, event.target, false); }
    void onShown(Node2D& node, bool isShown)
    {
        change(shown, &node, isShown);
        if (meanwhile) std::exchange(meanwhile, nullptr)();
    }
    static void change(std::map<EventDispatcher*, bool>& states, EventDispatcher* node, bool state)
    {
        EXPECT_NE(states[node], state) << "told twice";
        states[node] = state;
    }
    std::map<EventDispatcher*, bool> onStage, shown;
    std::function<void()> meanwhile;
};

} // namespace

TEST(Tree, WhoListensKnowsWhatIsShown)
{
    const auto root = make<Sprite>();
    root->setStageRoot(true);
    const auto listener = make<Listener>();
    std::vector<Ref<Sprite>> sprites{root};
    for (int i = 0; i < 30; ++i) {
        sprites.push_back(make<Sprite>());
        if (i % 3) listener->watch(sprites.back());
    }
    setReportSink([](const Report&) {}); // loops are refused
    seedRandom(7);
    const auto change = [&] {
        const auto& node = sprites[std::size_t(randomIndex(30) + 1)];
        const auto& parent = sprites[std::size_t(randomIndex(31))];
        switch (randomIndex(6)) {
        case 0: node->removeFromParent(); break;
        case 1: node->setVisible(false); break;
        case 2: node->setVisible(true); break;
        case 3: parent->insertChild(node, 0); break;
        default: parent->addChild(node);
        }
    };
    int everShown = 0;
    for (int step = 0; step < 20000; ++step) {
        if (step % 5 == 0) listener->meanwhile = change;
        change();
        for (const auto& sprite : sprites) {
            if (sprite == root || !sprite->hasEventListener(Node2D::added)) continue;
            bool isOn = false, isShown = true;
            for (Node2D* node = sprite.get(); node; node = node->parent()) {
                isShown &= node->visible();
                isOn |= node == root.get();
            }
            ASSERT_EQ(listener->onStage[sprite.get()], isOn) << step;
            ASSERT_EQ(listener->shown[sprite.get()], isOn && isShown) << step;
            everShown += isOn && isShown;
        }
    }
    EXPECT_GT(everShown, 5000);
}

TEST(Tree, NodesOutliveTheirOwnEventsAndGiveBackEverything)
{
    auto sprite = Pools::sprites().take();
    const auto quad = Pools::quads().take(10, 10), parentQuad = Pools::quads().take(1, 1);
    sprite->addChild(quad);
    const auto listener = make<Listener>();
    listener->watch(quad);
    const auto root = make<Sprite>();
    root->setStageRoot(true);
    root->addChild(sprite);
    const std::string late = "complete";
    bool wasAlive = false;
    sprite->addEventListener(late, handler(listener.get(), [&](Event&) {
                                 root->removeAll();
                                 sprite = nullptr;
                             }));
    sprite->addEventListener(late, handler(listener.get(), [&](Event& event) {
                                 wasAlive = dynamic_cast<Sprite*>(event.target)->childCount() == 1;
                             }));
    sprite->dispatchEvent(late);
    EXPECT_TRUE(wasAlive);
    EXPECT_FALSE(quad->parent());

    root->addChild(quad);
    quad->setAlpha(0);
    int frames = 0;
    quad->addEventListener(Node2D::frame, handler(listener.get(), [&] { ++frames; }));
    quad->setVisible(false);
    root->sendFrame();
    Pools::quads().giveBack(quad);
    root->sendFrame();
    EXPECT_EQ(frames, 1);
    EXPECT_FALSE(quad->onStage());
    EXPECT_FALSE(listener->onStage[quad.get()]);
    EXPECT_THROW(Pools::quads().giveBack(quad), Error);
}

TEST(Tree, PropertiesByNameGoThroughTheSettersOfWidgets)
{
    struct Locked : Quad
    {
        Locked() : Quad(10, 10) {}
        void setWidth(double) override {}
        double width() const override { return 77; }
    };
    const Ref<Object> node = make<Locked>();
    for (const char* name : {"x", "height", "alpha", "rotation", "scaleY"})
        EXPECT_TRUE(node->set(name, "0.5"));
    node->set("width", 200);
    node->set("name", "bar");
    node->set("x", Value());
    EXPECT_EQ(node->get("width"), 77);
    EXPECT_EQ(node->get("x"), 0.5);
    EXPECT_EQ(node->get("name"), "bar");

    const auto parent = make<Sprite>();
    parent->addChild(refCast<Node2D>(node));
    node->set("rotation", 0);
    EXPECT_EQ(parent->width(), 10); // the tree is not told tales
}
