// Callbacks by frames and by time, what they may do to each other, and the frame rate.
#include "runtime/app/Driver.h"
#include "runtime/value/Convert.h"
#include "utils/DelayCall.h"
#include "utils/FrameRate.h"

#include <set>

using namespace game;

namespace {

// A callback that writes its name and the frame.
struct Diary : rt::Counted
{
    Diary()
    {
        rt::App::instance().addEventListener(rt::App::frame, rt::handler(this, [this] { ++frame; }), 1);
    }
    rt::Function writes(std::string name)
    {
        return rt::handler(this, [this, name] { text += name + std::to_string(frame) + " "; });
    }
    std::string take() { return std::exchange(text, {}); }
    int frame = 0;
    std::string text;
};

} // namespace

TEST(DelayCall, CountsFramesAndMilliseconds)
{
    rt::Driver driver;
    struct Row
    {
        bool countsFrames;
        int times, delay, interval;
        const char* calls;
    };
    const auto diary = rt::make<Diary>();
    for (const auto& [countsFrames, times, delay, interval, calls] : {
             Row{true, 3, 0, 1, "1 2 3 "},      // at the first frame
             Row{true, 3, 1, 0, "1 2 3 "},      // an interval of 0 is 1
             Row{true, 2, 4, 3, "4 7 "},        //
             Row{true, 0, 2, 3, "2 5 8 "},      // for ever
             Row{false, 2, 0, 200, "1 3 "},     // 66 ms late, so the next one comes early
             Row{false, 0, 200, 200, "3 6 9 "}, //
             Row{false, 3, 300, 1, "5 6 7 "},   // one call a frame, however far behind
         })
    {
        diary->frame = 0;
        const auto key = countsFrames ? DelayCall::addFrameEvtFun("Test", diary->writes(""), times, delay, interval)
                                      : DelayCall::addTimeEvtFun("Test", diary->writes(""), times, delay, interval);
        driver.step(9);
        EXPECT_EQ(diary->take(), calls);
        EXPECT_EQ(DelayCall::dlt(key), times == 0);
    }
}

TEST(DelayCall, AfterALongFrameTimeCatchesUpOneCallAFrame)
{
    rt::Driver driver;
    const auto diary = rt::make<Diary>();
    DelayCall::addTimeEvtFun("Test", diary->writes("t"), 0, 1000, 1000);
    DelayCall::addFrameEvtFun("Test", diary->writes("f"), 0, 1, 4);
    rt::App::instance().setFrameRate(1 / 3.0);
    driver.step();
    rt::App::instance().setFrameRate(60);
    driver.step(5);
    EXPECT_EQ(diary->take(), "t1 f1 t2 t3 f5 ");
}

TEST(DelayCall, StopsPausesAndKnowsItsKeys)
{
    rt::Driver driver;
    const auto diary = rt::make<Diary>();
    const auto stopped = DelayCall::addFrameEvtFun("Test", diary->writes("a"), 1, 3);
    const auto pausable = DelayCall::addTimeEvtFun("Test", diary->writes("b"), 1, 130);
    const auto free = DelayCall::add("Test", diary->writes("c"), 1, 2);
    driver.step();
    EXPECT_TRUE(DelayCall::stop(stopped));
    DelayCall::globalPause(true);
    driver.step(4);
    EXPECT_EQ(diary->take(), "c2 ");
    EXPECT_TRUE(DelayCall::start(stopped));
    DelayCall::globalPause(false);
    driver.step(2);
    EXPECT_EQ(diary->take(), "b6 a7 ");

    const auto next = DelayCall::add("Test", diary->writes("d"));
    EXPECT_EQ(next & 0xFFFF, 0u); // the lowest free place
    for (const auto key : {stopped, pausable, free, DelayCall::Key(0), next + 1, next + 0x10000})
        EXPECT_FALSE(DelayCall::dlt(key) || DelayCall::stop(key) || DelayCall::start(key));
    EXPECT_EQ(DelayCall::add("Test", {}), 0u);
    EXPECT_TRUE(DelayCall::dlt(next));
}

TEST(DelayCall, CallbacksMayChangeEverythingAndFailAlone)
{
    rt::Driver driver;
    const auto diary = rt::make<Diary>();
    auto mortal = rt::make<Diary>();
    std::vector<std::string> reports;
    rt::setReportSink(
        [&](const rt::Report& report) { reports.push_back(rt::textOf(report.module, ": ", report.text)); });

    DelayCall::Key own = 0, broken = 0, later = 0;
    own = DelayCall::add("Test", rt::handler(diary.get(), [&] {
                             DelayCall::dlt(own);
                             DelayCall::dlt(later);
                             DelayCall::add("Test", diary->writes("same place"), 2); // counted from the next frame on
                             DelayCall::add("Test", diary->writes("behind"), 1);     // and this one in this frame
                             mortal = nullptr;
                         }));
    broken = DelayCall::add("Broken", rt::handler(diary.get(), [&] {
                                DelayCall::dlt(broken);
                                throw rt::Error("no luck");
                            }));
    DelayCall::add("Test", mortal->writes("gone"));
    later = DelayCall::add("Test", diary->writes("deleted"));
    DelayCall::add("Test", diary->writes("last"), 1);
    driver.step(3);
    EXPECT_EQ(diary->take(), "behind1 last1 same place2 same place3 ");
    EXPECT_EQ(reports, std::vector<std::string>{"Broken: no luck"});
}

TEST(DelayCall, HandsOverArguments)
{
    rt::Driver driver;
    const auto owner = rt::make<Diary>();
    rt::Arguments heard;
    const rt::Function listen = rt::handler(owner.get(), [&](const rt::Arguments& arguments) { heard = arguments; });
    DelayCall::addFrameEvtFun("Test", listen, 1, 0, 1, DelayCall::createPmArr(rt::Value(), 5, rt::Value()));
    driver.step();
    EXPECT_EQ(heard, (rt::Arguments{{}, 5}));
}

TEST(DelayCall, RefusesMoreThanItsKeysCanName)
{
    const auto diary = rt::make<Diary>();
    std::set<DelayCall::Key> keys;
    for (int i = 0; i < 65'536; ++i)
        keys.insert(DelayCall::add("Test", diary->writes("")));
    EXPECT_EQ(keys.size(), 65'536u);
    EXPECT_FALSE(keys.contains(0));
    EXPECT_EQ(DelayCall::add("Test", diary->writes("")), 0u);
    EXPECT_TRUE(DelayCall::dlt(*keys.begin()));
    EXPECT_NE(DelayCall::add("Test", diary->writes("")), 0u);
}

TEST(FrameRate, IsTheHighestThatAnybodyAsksFor)
{
    struct Row
    {
        const char* who;
        bool isOn;
        double asked, rate;
    };
    for (const auto& [who, isOn, asked, rate] : {Row{"A", true, 30, 30}, Row{"B", true, 60, 60}, Row{"B", false, 0, 60},
                                                 Row{"B", false, 15, 30}, Row{"A", false, 15, 15}})
    {
        FrameRate::instance().setFrameRate(who, isOn, asked);
        EXPECT_EQ(rt::App::instance().frameRate(), rate);
    }
}
