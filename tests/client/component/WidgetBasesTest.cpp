// The steps of a widget's life, and the red points of both families.
#include "basic/component/base/BaseSprite.h"
#include "component/base/PooledDisplay.h"
#include "tests/client/component/WidgetWorld.h"

using namespace game;

namespace {

// A widget that writes each step of its life into a diary. Its box of 100 by 50 is what the places
// of red points are reckoned from.
struct Plate final : PooledDisplay<Plate>
{
    static constexpr auto NAME = "Plate";

    void reset()
    {
        // A reset may come while the plate is showing, and must not show it a second time.
        if (!showing()) show();
    }
    void initFun() override { diary += "init "; }
    void initUiFun() override
    {
        diary += "ui ";
        addChild(rt::make<rt::Quad>(100, 50, 0x404040));
    }
    void initEvtFun() override
    {
        diary += "evt ";
        show(); // it is on the way already
    }
    void disposeEvtFun() override
    {
        diary += "-evt ";
        // The override hides the base's own step, so it has to pass the call on.
        PooledDisplay::disposeEvtFun();
    }
    void disposeUiFun() override { diary += "-ui "; }
    void disposeFun() override
    {
        PooledDisplay::disposeFun();
        diary += "-init ";
    }
    using DisplayBase::hide;
    using DisplayBase::redPoint_;

    std::string take() { return std::exchange(diary, {}); }
    std::string diary;
};

// Opens the red point of the first family to the test.
struct Mark final : BaseSprite
{
    using BaseSprite::redPoint_;
};

// A source of news that notes its name whenever it is asked, so the order of judging can be read
// across several widgets.
struct News : rt::Counted
{
    explicit News(std::string name) : name(std::move(name)) {}
    bool judge()
    {
        asked += name;
        return isNew;
    }
    RedPointSprite::RedPointJudge judgeIt() { return rt::handler(this, &News::judge); }

    // Shared by all objects and by both tests below, so names left in it would turn up in the next
    // take().
    static inline std::string asked;
    static std::string take() { return std::exchange(asked, {}); }
    std::string name;
    bool isNew = true;
};

} // namespace

TEST(Widgets, BuildUpAndTakeDownInSteps)
{
    const auto world = rt::make<WidgetWorld>();
    world->start();
    const auto plate = Plate::getObject();
    world->put(plate);
    plate->reset();
    plate->reset();
    EXPECT_EQ(plate->take(), "init ui evt ");
    // Hiding twice undoes the events once. What initFun and initUiFun built stays, so showing
    // again only needs "evt".
    plate->hide();
    plate->hide();
    EXPECT_FALSE(plate->visible());
    plate->reset();
    EXPECT_EQ(plate->take(), "-evt evt ");
    // Handing back takes down in the opposite order of building. After that clear() finds nothing
    // to do, and a second handing back is an error.
    Plate::disObject(plate);
    EXPECT_EQ(plate->take(), "-evt -ui -init ");
    EXPECT_FALSE(plate->parent());
    plate->clear();
    EXPECT_EQ(plate->take(), "");
    EXPECT_THROW(Plate::disObject(plate), rt::Error);
}

TEST(Widgets, AreJudgedForRedPointsInTurn)
{
    const auto world = rt::make<WidgetWorld>();
    world->putAtlas("marks", {{"red_point", {0, 0, 30, 30}, red}});
    world->start();
    std::vector<rt::Ref<Plate>> plates;
    std::vector<rt::Ref<News>> news;
    for (const char* name : {"a", "b", "c", "d"}) {
        plates.push_back(Plate::getObject());
        plates.back()->reset();
        news.push_back(rt::make<News>(name));
    }
    // Fifteen passes make a second. The answer also holds names noted since the last take(),
    // before these passes.
    const auto passes = [&](int seconds) {
        world->driver.step(15 * seconds);
        return News::take();
    };
    for (std::size_t i = 0; i < 3; ++i)
        plates[i]->setRedPointJudge(news[i]->judgeIt());
    EXPECT_EQ(News::take(), "aab"); // the one whose turn it is
    EXPECT_EQ(passes(13), "cabc");
    // The point goes at once, without waiting for a turn, and the round goes on with a and c only.
    plates[1]->unsetRedPointJudge();
    EXPECT_FALSE(plates[1]->redPoint_);
    EXPECT_EQ(passes(8), "ac");
    plates[3]->setRedPointJudge(news[3]->judgeIt()); // in the place that is free
    EXPECT_EQ(News::take(), "a");
    EXPECT_EQ(passes(8), "dc");

    plates[0]->setScaleX(0.5);
    // Offset and visibility are set between two turns and must still hold after the next judging,
    // which may not show a hidden point again.
    plates[0]->setRedPointOffsetXY(10, -5);
    plates[0]->setRedPointVisible(false);
    EXPECT_EQ(passes(12), "adc");
    const auto point = plates[0]->redPoint_;
    // The plate is narrowed to half, so the point is 60 wide in the plate's coordinates to stay 30
    // on the screen. Its right edge lies at the plate's 100 plus the offset of 10, which puts x at
    // 50.
    EXPECT_EQ(point->width(), 60); // 30 on the screen
    EXPECT_EQ(point->x(), 100 + 10 - 60);
    EXPECT_EQ(point->y(), -5);
    EXPECT_FALSE(point->visible());
    plates[0]->setRedPointVisible(true);
    EXPECT_TRUE(point->visible());
    // A changed answer shows only when the plate's turn comes, so the test waits for a full round.
    news[0]->isNew = false;
    EXPECT_EQ(passes(12), "adc");
    EXPECT_FALSE(plates[0]->redPoint_);

    for (const bool isNew : {true, false}) { // given again, as when a window is refreshed
        news[3]->isNew = isNew;
        plates[3]->setRedPointJudge(news[3]->judgeIt());
        // After a judge is given the point agrees with its answer at once.
        EXPECT_EQ(bool(plates[3]->redPoint_), isNew);
    }
    News::take();

    // A hidden plate is passed over, and so is one that no longer exists, which leaves the turns
    // to a alone.
    plates[2]->hide();
    plates[3] = nullptr; // dropped without a word
    EXPECT_EQ(passes(8), "aa");
    // An empty judge takes the last plate out of the round, and nobody is asked any more.
    plates[0]->setRedPointJudge({});
    EXPECT_EQ(passes(8), "");
    plates[1]->setRedPointJudge(news[1]->judgeIt());
    EXPECT_EQ(passes(5), "bbb"); // a new clock begins at once
}

TEST(Widgets, OfTheFirstFamilyAreJudgedEachMinute)
{
    const auto world = rt::make<WidgetWorld>();
    world->putAtlas("marks", {{"red_point", {0, 0, 30, 30}, red}});
    world->start();
    const auto mark = rt::make<Mark>();
    mark->addChild(rt::make<rt::Quad>(80, 40));
    const auto news = rt::make<News>("a");
    // Without a judge there is no red point at all.
    mark->showRedPoint({});
    EXPECT_FALSE(mark->redPoint_);
    mark->showRedPoint(news->judgeIt());
    for (int i = 0; i < 3; ++i)
        mark->resetRedPointPosition(10); // which must not widen the sprite, and so move the point on
    // The sprite is 80 wide, the offset 10 and the point 30, so x is 80 + 10 - 30. Were the point
    // counted as part of the width, each call would push it further.
    EXPECT_EQ(mark->redPoint_->x(), 60);
    EXPECT_EQ(mark->redPoint_->width(), 30);
    // Drops what showRedPoint() noted by asking at once, so that only the clock is heard below.
    News::take();
    news->isNew = false;
    world->driver.step(15 * 59);
    EXPECT_EQ(News::take(), "");
    EXPECT_TRUE(mark->redPoint_);
    // After 59 seconds nobody had been asked and the outdated point was still there. These two
    // seconds cross the full minute, and one question removes it.
    world->driver.step(30);
    EXPECT_EQ(News::take(), "a");
    EXPECT_FALSE(mark->redPoint_);
    news->isNew = true;
    mark->showRedPoint(news->judgeIt());
    // Disposing must end the judging as well as remove the point, or the name would be heard
    // within the 70 seconds below.
    mark->dispose();
    EXPECT_FALSE(mark->redPoint_);
    News::take();
    world->driver.step(15 * 70);
    EXPECT_EQ(News::take(), "");
}
