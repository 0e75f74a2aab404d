// The calendar of activities, through a whole week.
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "tests/play/worldmap/OnTheMap.h"

using namespace game;
using rt::Value;

namespace {

struct EventCalendar : OnTheMap
{};

} // namespace

TEST_F(EventCalendar, EveryRowOpensSomethingWithinAWeekAndNoHourIsEmpty)
{
    enter();
    const UMission& missions = UMission::instance();
    const std::int64_t monday = GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_WEEK_END);
    std::array<int, 7 * 24> limitedOpen{};
    int limited = 0;
    for (const auto& [id, row] : ConMissionBase::instance().getTotalMissionCfg().entries()) {
        if (row["group"] != "calendar") continue;
        SCOPED_TRACE(id.text());
        if (row["actionType"] == int(ConMissionBase::ACTION_TYPE_RUN_MODULE))
            EXPECT_TRUE(Sections::getSection(row["actionData"].text())) << "its screen is not registered";
        const bool isLimited = row["type"] == int(ConMissionBase::MTYPE_XIAN_SHI_MISS);
        const bool counts = isLimited && row["areaType"] == 0 && !row["ruleObj"].has("show_0"); // everybody sees it
        std::array<bool, 7> isOpenOn{};
        for (int hour = 0; hour < std::ssize(limitedOpen); ++hour) {
            const std::int64_t moment = monday + hour * 3600 + 1800;
            if (!missions.canMissStart(id, moment)) continue;
            EXPECT_FALSE(missions.canMissClose(id, moment)) << "hour " << hour;
            isOpenOn[hour / 24] = true;
            limitedOpen[hour] += counts;
        }
        EXPECT_GE(std::ranges::count(isOpenOn, true), isLimited ? 1 : 7);
        limited += counts;
    }
    for (int hour = 0; limited >= 6 && hour < std::ssize(limitedOpen); ++hour)
        EXPECT_GE(limitedOpen[hour], 3) << "day " << hour / 24 + 1 << ", " << hour % 24 << " o'clock";
}
