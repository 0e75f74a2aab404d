// The training ground, from its button to its last lesson.
#include "sections/teaching/Teaching.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "tests/play/activities/Activities.h"

using namespace game;

namespace {

struct DrillYard : AmongActivities
{
    void fight(std::string_view lesson)
    {
        act(rt::textOf("rest\ntap ", Mission::ofId(lesson)->name(),
                       "\nuntil screen Training\nrest\ntap FightDetailUi_ok"));
        sendAll();
        fightOut();
        EXPECT_TRUE(UMission::instance().isMissComplete(lesson)) << lesson;
    }
    void hear(std::string_view lesson)
    {
        act(rt::textOf("rest\ntap ", Mission::ofId(lesson)->name(),
                       "\nuntil screen AtvStoryPlayer\nhear 1\nframes 30"));
    }
    void reopen() { act("home\ntap GBtnList_zhandoujiaoxue\nuntil screen Teaching\nrest"); }
};

} // namespace

TEST_F(DrillYard, EachKindOfMarkerAnswersAndTheLastLessonBringsTheNextStage)
{
    enter();
    EXPECT_FALSE(Teaching::showBtn());
    Sections::show(Teaching::NAME, "Test", Teaching::createParam());
    act("until text 没有功课\nrest\ntap MsgBox_0\nframes 10");
    EXPECT_EQ(stack(), "worldMap");

    DoMissionAction::dispatchMissCompleteCmd("m1001");
    act("frames 30");
    reopen();
    act("until text 初习战阵\ntap 初次对练\nuntil text 先练完");
    hear("jc11");
    reopen();
    act("tap 点兵列队\nuntil text 已经练过");
    saveHere("drillYard0");
    EXPECT_EQ(stack(), "worldMap Teaching");
    fight("jc12");
    reopen();
    fight("jc13");
    reopen();
    act("until text 再习韬略");
    saveHere("drillYard1");

    act(R"(control {"drill": {"uid": "@"}})");
    for (const std::string_view lesson : {"jc21", "jc22", "jc23", "jc24", "jc31", "jc32", "jc33"}) {
        reopen();
        if (lesson == "jc32") saveHere("drillYard2");
        lesson == "jc21" || lesson == "jc23" || lesson == "jc31" ? hear(lesson) : fight(lesson);
    }
    EXPECT_FALSE(Teaching::showBtn());
}
