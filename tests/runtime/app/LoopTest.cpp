// The order of a turn, timers between frames, and every way out.
#include "runtime/app/Driver.h"
#include "runtime/app/Input.h"
#include "runtime/app/Timer.h"
#include "runtime/app/Worker.h"
#include "runtime/value/Convert.h"

#include <csignal>

using namespace rt;

namespace {

struct Diary : Counted
{
    void write(std::string_view line) { text += textOf(text.empty() ? "" : " ", line); }
    auto writes(std::string line)
    {
        return handler(this, [this, line] { write(line); });
    }
    void listen(std::initializer_list<Key> events)
    {
        for (const Key& event : events)
            App::instance().addEventListener(event, writes(event.text()));
    }
    std::string text;
};

} // namespace

TEST(Loop, ATurnIsInputResultsTimersFrameAndDrawing)
{
    Driver driver;
    auto& app = App::instance();
    const auto diary = make<Diary>();
    driver.step(59); // the next frame is one of the few that are drawn
    for (int round = 0; round < 2; ++round) {
        diary->text.clear();
        app.setDrawing(diary->writes("drawing"));
        app.addEventListener(App::frame, diary->writes("frame"));
        app.after(66, diary->writes("timer"));
        app.after(2, handler(diary.get(), [&] {
                      app.post([&] { diary->write("result"); });
                      Input::instance().addEventListener(Input::keyDown, diary->writes("key"));
                      driver.key('A');
                  }));
        driver.step();
        app.removeEventListeners();
        Input::instance().removeEventListeners();
        EXPECT_EQ(diary->text, round == 0 ? "key result timer frame drawing" : "key result timer frame");
    }
}

TEST(Loop, AResultThatComesDuringATurnWaitsForTheNextHoweverQuickItWas)
{
    Driver driver;
    const auto diary = make<Diary>();
    diary->listen({App::frame});
    const auto answerKey = [&] { App::instance().post([&] { diary->write("result"); }); };
    Input::instance().addEventListener(Input::keyDown, handler(diary.get(), answerKey));
    driver.key('A');
    driver.step(2);
    Input::instance().removeEventListeners();
    EXPECT_EQ(diary->text, "frame result frame");
}

TEST(Loop, AStepRunsTimersAtTheirTimeAndThenTheFrame)
{
    Driver driver;
    auto& app = App::instance();
    const auto diary = make<Diary>();
    diary->listen({App::invoke, App::frame});
    const auto says = [&](std::string line) {
        return handler(diary.get(), [&app, line, diary = diary.get()] { diary->write(textOf(line, "@", app.now())); });
    };

    Timer often(30, 0, says("30"));
    Timer twice(20, 2, says("20"), says("done"));
    often.start();
    twice.start();
    app.after(66.67, says("late"));
    app.after(40, handler(diary.get(), [&] {
                  diary->write("now");
                  app.after(0, says("next"));
                  app.post([&] { diary->write("posted"); });
                  throw Error("reported, and the turn goes on");
              }));
    const auto never = app.after(5, says("never"));
    app.cancel(never);
    app.cancel(never);
    app.cancel(0);
    setReportSink([&](const Report&) { diary->write("error"); });

    driver.step(2);
    EXPECT_EQ(diary->text, "invoke 20@20 30@30 20@40 done@40 now error posted next@41 30@60 frame late@66 30@90 "
                           "30@120 frame");
    driver.step(13);
    EXPECT_EQ(app.now(), 1000);
    app.setFrameRate(0);
    app.setFrameRate(60);
    driver.step(30);
    EXPECT_EQ(app.now(), 1500);
}

TEST(Loop, TimersStopResetAndEndWithTheirOwners)
{
    Driver driver;
    auto diary = make<Diary>();
    Timer timer(100, 2, diary->writes("tick"), diary->writes("end"));
    timer.start();
    driver.step(1); // 67 ms
    timer.setDelay(100);
    driver.step(1);
    EXPECT_EQ(timer.count(), 0); // the interval began anew
    driver.step(3);
    EXPECT_EQ(diary->text, "tick tick end");
    timer.start();
    EXPECT_FALSE(timer.running());
    timer.reset();
    timer.start();
    EXPECT_TRUE(timer.running());
    diary = nullptr;
    driver.step(2);
    EXPECT_FALSE(timer.running());

    const auto other = make<Diary>();
    std::unique_ptr<Timer> destroyed;
    const auto destroy = handler(other.get(), [&] { destroyed.reset(); });
    destroyed = std::make_unique<Timer>(10, 1, destroy, other->writes("finished"));
    destroyed->start();
    driver.step();
    EXPECT_FALSE(destroyed);
    EXPECT_EQ(other->text, "");
}

TEST(Loop, FramesWaitForWorkersButNotForEndlessJobs)
{
    Driver driver;
    Worker brief, outside(Worker::Jobs::endless);
    int results = 0;
    std::atomic<bool> told{false};
    brief.add([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        App::instance().post([&] { ++results; });
    });
    outside.add([&] {
        while (!told)
            std::this_thread::yield();
        App::instance().post([&] { ++results; });
    });
    driver.step();
    EXPECT_EQ(results, 1);
    told = true;
    EXPECT_TRUE(driver.stepUntil([&] { return results == 2; }, 1000));
    EXPECT_FALSE(driver.stepUntil([&] { return results == 3; }, 2));

    // What comes while one thread is busy gets another.
    Worker pair(Worker::Jobs::brief, 2);
    std::atomic<int> begun{0}, met{0};
    const auto meet = [&] {
        ++begun;
        for (int ms = 0; begun < 2 && ms < 3000; ++ms)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        met += begun == 2;
    };
    pair.add(meet);
    while (begun == 0)
        std::this_thread::yield();
    pair.add(meet);
    driver.step();
    EXPECT_EQ(met, 2);
}

// A busy machine may lose some frames, so each rate gets more than one second; no machine ever runs the game faster.
TEST(Loop, TheRealClockKeepsTheFrameRate)
{
    constexpr struct
    {
        int rate, least;
    } rows[]{{15, 8}, {60, 25}};
    auto& app = App::instance();
    const auto owner = make<Diary>();
    int frames = 0, ticks = 0, mostBetweenFrames = 0, seconds = 0;
    app.addEventListener(App::frame, handler(owner.get(), [&] {
                             ++frames;
                             ticks = 0;
                         }));
    Timer often(10, 0, handler(owner.get(), [&] { mostBetweenFrames = std::max(mostBetweenFrames, ++ticks); }));
    often.start();
    const auto* row = rows;
    std::int64_t begin = app.now();
    const std::function<void()> look = [&] {
        const auto passed = app.now() - std::exchange(begin, app.now());
        const int had = std::exchange(frames, 0);
        EXPECT_LE(had, passed * row->rate / 1000 + 1);
        if (had >= row->least) ++row;
        if (row == std::end(rows) || ++seconds == 60) return app.exit(3);
        app.setFrameRate(row->rate);
        app.after(1000, handler(owner.get(), look));
    };
    app.after(1000, handler(owner.get(), look));
    EXPECT_EQ(app.run(), 3);
    EXPECT_EQ(row, std::end(rows)) << "it never kept " << row->rate;
    EXPECT_GE(mostBetweenFrames, 2);
}

TEST(LifeCycle, ExitSavesSaysGoodbyeAndRunsNothingMore)
{
    auto& app = App::instance();
    const auto diary = make<Diary>();
    diary->listen({App::frame, App::deactivate, App::exiting});
    Worker writer;
    app.atEnd([&] { writer.add([&] { diary->text += " written"; }); });
    app.addEventListener(App::frame, handler(diary.get(), [&] {
                             app.post([&] { diary->write("too late"); });
                             app.after(0, diary->writes("too late"));
                             raise(SIGTERM);
                         }));
    EXPECT_EQ(app.run(), 0);
    EXPECT_EQ(diary->text, "frame deactivate exiting written");
}

TEST(LifeCycle, ExitInsideACallbackEndsTheStepping)
{
    Driver driver;
    auto& app = App::instance();
    const auto diary = make<Diary>();
    diary->listen({App::deactivate, App::exiting});
    app.addEventListener(App::frame, handler(diary.get(), [&] {
                             app.leaveUnsaved();
                             app.exit();
                             app.exit();
                             diary->write("rest of the callback");
                         }));
    app.addEventListener(App::frame, diary->writes("another listener"));
    app.setDrawing(diary->writes("drawing"));
    EXPECT_FALSE(driver.step(10));
    EXPECT_FALSE(driver.step(10));
    EXPECT_EQ(diary->text, "exiting rest of the callback");
}

TEST(LifeCycle, MinimisedItGoesOnWithoutDrawingAndTheCloseButtonMayBeRefused)
{
    Driver driver;
    auto& app = App::instance();
    const auto diary = make<Diary>();
    diary->listen({App::activate, App::deactivate, App::closing, App::exiting});
    int frames = 0, drawn = 0;
    app.addEventListener(App::frame, handler(diary.get(), [&] { ++frames; }));
    app.setDrawing(handler(diary.get(), [&] { ++drawn; }));

    driver.minimise();
    driver.step(60);
    EXPECT_EQ(frames, 60);
    EXPECT_EQ(drawn, 0);
    driver.restore();
    driver.step(60);
    EXPECT_EQ(drawn, 1);

    const EventHandler refuse = handler(diary.get(), [](Event& event) { event.cancel(); });
    app.addEventListener(App::closing, refuse);
    driver.close();
    EXPECT_TRUE(driver.step());
    app.removeEventListener(App::closing, refuse);
    driver.minimise();
    driver.close();
    EXPECT_FALSE(driver.step());
    EXPECT_EQ(diary->text, "deactivate activate closing deactivate closing exiting");
}
