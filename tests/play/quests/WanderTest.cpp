// A player without a plan, set down in each of the quest events.
#include "tests/play/quests/Quester.h"

namespace {

struct QuestEvents : Quester
{};

} // namespace

TEST_F(QuestEvents, NoTapAtRandomBreaksAnything)
{
    begin();
    for (int seed = 0; const char* event : {"edicts", "quiz", "rating", "demonPower", "sisters"})
        for (int round = 0; round < 3; ++round)
            act(rt::textOf("home\nevent ", event, "\npick ", event, "\nwander 150 ", ++seed));
    EXPECT_EQ(rt::reportedErrors(), 0);
}
