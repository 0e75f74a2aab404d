// Scene frames, the pause, what waits for them, and the clock of fights.
#include "tests/client/world/SceneWorld.h"

#include "utils/CacheClass.h"
#include "world/lib/DelayExec.h"
#include "world/lib/FightShowFrame.h"

#include <GLES3/gl3.h>

using namespace game::world;
using SceneClocks = InScene;

TEST_F(SceneClocks, DelayedCallsCountSceneFramesOnly)
{
    world.scene.Pause(); // the queue is made in a pause, and stands still in it all the same
    DelayExec::DelayCall(0, world.say("0"));
    // The fraction is cut off: 3.9 counts as 3, so this call is still heard by the third step
    // after Restore.
    DelayExec::DelayCall(3.9, world.say("3"));
    DelayExec::DelayCall(1, world.say("1"));
    world.driver.step(2);
    world.scene.Start();
    world.driver.step(5);
    EXPECT_EQ(world.news(), "");

    world.scene.Restore();
    world.driver.step(2);
    // The call with delay 0 has left the queue by now and this one takes its slot, so it is heard
    // before "3" although it was asked for later.
    DelayExec::DelayCall(1, world.say("first slot"));
    world.driver.step();
    EXPECT_EQ(world.news(), "0 1 first slot 3 ");

    const auto record = rt::record();
    // Release drops what still waits in the queue, yet this value with its negative delay must
    // reach the record.
    DelayExec::DelayPointerValue(-2, record, "hit", true);
    const int dropped = DelayExec::DelayCall(2, world.say("dropped"));
    DelayExec::Release();
    EXPECT_FALSE(DelayExec::DeleteDelayAction(dropped));
    world.driver.step(2);
    EXPECT_EQ(record["hit"], true);
    EXPECT_EQ(world.news(), "");
}

TEST_F(SceneClocks, ACallMayCancelItselfAndComeAgain)
{
    world.scene.Start();
    int id = 0, asked = 0;
    // The call deletes its own entry while the queue is working on it, then adds one with delay 0,
    // which must still run in the same step.
    id = DelayExec::DelayCall(1, rt::handler(&world, [&] {
                                  DelayExec::DeleteDelayAction(id);
                                  DelayExec::DelayCall(0, world.say("again"));
                              }));
    // One answer for each question, in order: 0 says nothing, 2 lets "holds" be said and keeps
    // asking, 1 lets it be said for the last time. That is why the fifth step is silent although a
    // fifth answer of 1 is ready.
    const auto condition = [&] { return std::array{0, 2, 0, 1, 1}[std::size_t(asked++)]; };
    DelayExec::DelayConditionCall(1, rt::handler(&world, condition), world.say("holds"));
    for (const char* expected : {"", "again holds ", "", "holds ", ""}) {
        world.driver.step();
        EXPECT_EQ(world.news(), expected);
    }
}

TEST_F(SceneClocks, APauseHoldsObjectsListenersAndTheClock)
{
    const auto first = world.model(), second = world.model();
    second->id = first->id;
    world.scene.AddObject(first);
    world.scene.AddObject(second);
    EXPECT_FALSE(first->valid());

    world.scene.addEventListener(SceneManager::ENTER_FRAME, world.say("runs"));
    world.scene.Start();
    world.driver.step();
    const double before = world.scene.GetTimer();
    world.scene.Pause();
    // A listener added during a pause runs in it, one added before stands still: one step of
    // "runs", two paused steps of "always", then a step with both.
    world.scene.addEventListener(SceneManager::ENTER_FRAME, world.say("always"));
    world.driver.step(2);
    world.scene.Restore();
    EXPECT_EQ(world.scene.GetTimer(), before);
    world.driver.step();
    EXPECT_EQ(world.news(), "runs always always runs always ");
    EXPECT_EQ(second->handed, "0 1 2 ");
    EXPECT_EQ(world.scene.currentFrame, 3);
}

TEST_F(SceneClocks, TheFightClockStopsScenesOnlyWhileAFightIsShown)
{
    auto& clock = FightShowFrame::instance();
    const FightShowFrame::Tick fight = world.say("fight");
    clock.addFrameFun(fight);
    clock.addFrameFun(fight);
    clock.addSceneFun(world.say("scene"));
    // Each row goes on from the state the row before left. The first stop holds nothing up because
    // no fight is shown yet; the second silences both listeners. The fight function was added
    // twice but is heard once.
    for (const auto& [change, expected] : {std::pair{&FightShowFrame::stop, "scene "},
                                           {&FightShowFrame::start, "fight scene "},
                                           {&FightShowFrame::stop, ""},
                                           {&FightShowFrame::close, "scene "}})
    {
        (clock.*change)();
        world.driver.step();
        EXPECT_EQ(world.news(), expected);
    }
    EXPECT_EQ(clock.curFrame(), 1);
}

TEST_F(SceneClocks, TheWarmUpMakesOneProgramAFrameAndLeavesNoMark)
{
    const auto programs = [] {
        int count = 0;
        for (GLuint name = 1; name < 200; ++name)
            count += glIsProgram(name);
        return count;
    };
    const auto empty = world.colorAt(0, 0);
    int made = programs() + 1; // the first frame also makes the one that smooths edges
    game::CacheClass::startCreateCache();
    game::CacheClass::startCreateCache();
    // With P programs at first, made starts at P + 1, so the first step must bring P + 2 and each
    // later step one more. The ASSERT also ends the loop if programs stop coming before
    // createCache is done.
    while (!game::CacheClass::createCache()) {
        world.driver.step();
        ASSERT_EQ(programs(), ++made);
    }
    EXPECT_EQ(world.colorAt(0, 0), empty);

    world.putEffect("glow", 1);
    world.load({"glow"});
    world.colorAt(0, 0);
    EXPECT_EQ(programs(), made + 1) << "only that of an effect without a picture";
}
