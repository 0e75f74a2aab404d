// The rules of cities and seasons that client and server share.
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Season.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

using namespace game::rules;
using rt::Value;
using rt::json::parse;

namespace {

constexpr std::int64_t minute = 60, hour = 3600, day = 86400;
const Calendar calendar;
// Both days hang on the calendar's own week start, so the offsets added below keep to its day
// borders; 1'700'000'000 is merely some second within that week.
const std::int64_t monday = calendar.startOf(Calendar::WEEK, 1'700'000'000), wednesday = monday + 2 * day;

// The caller names the stamp because the two drop rules are tested with different fields:
// timeStamp for a city's own drop, remainTime for the shared one.
Value attacked(const char* stamp, std::int64_t at, double left)
{
    const Value city = rt::record();
    // ensure() hands back the nested record, so set() writes into the city itself; const holds the
    // handle, not the contents.
    city.ensure("addObj").set("lianjiObj", rt::record({{stamp, at}, {"remainScale", left}}));
    return city;
}

} // namespace

TEST(CityRules, TaxesAndLimitsFollowTheLevel)
{
    const Value settings = parse(R"({"bizTaxGameMoneyScaleEx":0.1,"taxCdTime":3600,"PvpcityLvCfgArr":[{"genNumLmt":9}],
        "cityLvCfgArr":[{"tax":{"gameMoney":10,"food":5},"genNumLmt":2},
                        {"tax":{"gameMoney":1000,"food":500},"genNumLmt":4,"pveCityNum":3}]})");
    // An empty last argument leaves the row's plain 1000. With 4, food gains a tenth (500 to 550)
    // and money two tenths, one of them from bizTaxGameMoneyScaleEx. They are added, 1000 * (1 +
    // 0.1 + 0.1) = 1200; multiplied they would give 1210. Level 7 lies past the two rows and takes
    // the last.
    EXPECT_EQ(taxOf(settings, Tax::gameMoney, 1, {}), 1000);
    EXPECT_EQ(taxOf(settings, Tax::gameMoney, 7, 4), 1200);
    EXPECT_EQ(taxOf(settings, Tax::food, 1, 4), 550);
    EXPECT_EQ(taxOf({}, Tax::food, 1, 4), 0);
    EXPECT_EQ(taxBonus(settings, Tax::gameMoney, {}), 0.1);
    EXPECT_EQ(soulTaxOf(parse(R"({"pvpTaxScale":2.5})"), 2), 7);
    // 3000 of the 3600 seconds of taxCdTime have passed, which leaves 600. Without a taxLastTime
    // there is nothing to wait for.
    EXPECT_EQ(taxWait(settings, rt::record({{"taxLastTime", monday}}), monday + 3000), 600);
    EXPECT_EQ(taxWait(settings, rt::record(), monday), 0);
    // Levels are held within the table: -1 reads the first row, and 5 the single row of
    // PvpcityLvCfgArr, which the flag selects.
    EXPECT_EQ(generalLimit(settings, -1, false), 2);
    EXPECT_EQ(generalLimit(settings, 5, true), 9);

    const Value city = parse(R"({"masterId":"me","lv":0})");
    // The order of the checks shows here: both the owner and the cap of 0 are wrong, and the owner
    // is reported. Last comes pveCityNum of the next level, 3, which an empty count skips.
    EXPECT_EQ(canRise(settings, city, "you", 0, 9), CITY_UP_CITY_NOT_MINE);
    EXPECT_EQ(canRise(settings, city, "me", 0, 9), CITY_UP_IS_TOP_LV);
    EXPECT_EQ(canRise(settings, city, "me", 9, 2), CITY_UP_PVE_CITY_NUM_MIN);
    EXPECT_EQ(canRise(settings, city, "me", 9, 3), CITY_UP_LEGAL);
    EXPECT_EQ(canRise(settings, city, "me", 9, {}), CITY_UP_LEGAL);

    // Morale drifts towards 0 from either side, by 2 in an hour, and stops there: -5 is -3 after
    // one hour and 0, not 1, after three.
    for (const auto& [stored, ago, now] :
         {std::tuple(-5, 3 * hour, 0), {-5, hour, -3}, {10, 89 * minute, 8}, {3, day, 0}})
        EXPECT_EQ(moraleOf(rt::record({{"cityMorale", stored}, {"cityMoraleTs", monday - ago}}), monday), now);
}

TEST(CityRules, ResourcesGrowBack)
{
    const Value own = attacked("timeStamp", monday + 11 * hour, 0.4);
    // With 1 the share is whole again twelve hours into the day, to the second, though the attack
    // was only an hour before. With 0 it is still 0.4 late that day and whole by the next morning.
    EXPECT_EQ(ownDropShare(own, 1, monday + 12 * hour - 1, calendar), 0.4);
    EXPECT_EQ(ownDropShare(own, 1, monday + 12 * hour, calendar), 1);
    EXPECT_EQ(ownDropShare(own, 0, monday + 23 * hour, calendar), 0.4);
    EXPECT_EQ(ownDropShare(own, 0, monday + day + 11 * hour, calendar), 1);

    const Value steps = parse(R"({"maxUpTimes":4,"upSecTime":3600})"), untouched = rt::record();
    const Value emptied = attacked("remainTime", wednesday + 75 * minute, 0),
                before = attacked("remainTime", wednesday - hour, 0);
    // Each begun hour of a period gives a quarter: 130 minutes are in the third, so 0.75. After an
    // attack at 75 minutes the count follows the clock, not the attack: nothing at 119 minutes, a
    // quarter at 120. A new period starts on Wednesday, which drops the attack of the hour before,
    // and again two days later, where the share falls from 1 to 0.25.
    const std::tuple<Value, std::int64_t, double> shares[] = {
        {untouched, 30 * minute, 0.25},     {untouched, 130 * minute, 0.75},
        {untouched, 9 * hour, 1},           {before, 0, 0.25},
        {emptied, 119 * minute, 0},         {emptied, 2 * hour, 0.25},
        {emptied, 3 * hour, 0.5},           {emptied, day, 1},
        {emptied, 2 * day, 0.25},           {emptied, 4 * day, 1},
        {emptied, 7 * day + 2 * hour, 0.75}};
    for (const auto& [city, since, share] : shares)
        EXPECT_EQ(sharedDropShare(steps, city, wednesday + since, calendar), share) << since;
    EXPECT_EQ(secondsToNextDropStep(steps, wednesday + 5400, calendar), 1800);

    // Without a step length or a number of steps there is nothing to divide by, so even the
    // emptied city counts as full and no next step is awaited.
    for (const char* broken : {"null", R"({"maxUpTimes":4})", R"({"upSecTime":60,"maxUpTimes":0})"}) {
        EXPECT_EQ(sharedDropShare(parse(broken), emptied, wednesday + 2 * hour, calendar), 1);
        EXPECT_EQ(secondsToNextDropStep(parse(broken), wednesday + 1, calendar), 0);
    }
}

TEST(CityRules, ASeasonHasItsPhasesAndHours)
{
    // In days: a season of 21 in periods of 7, melee from day 3 of a period and reward from day 6,
    // and melee throughout from day 14. The hours are seconds after the start of a day.
    const Value settings = parse(R"({"season":{"seasonTotalTime":1814400,"seasonMomentTime":604800,
        "seasonMeleeWarTime":1209600,"momentMeleeWarTime":259200,"momentBanWarTime":518400,"declaredWarStartTime":100,
        "declaredWarEndTime":200,"warStartTime":300,"warEndTime":400,"meleeWarStartTime":500,"meleeWarEndTime":600}})");
    const Value record = rt::record({{"periodStartTs", monday}});
    using enum Season::State;
    // Borders belong to what is ending: at exactly 3 days it is still FIGHT, at 21 days still the
    // season, and second 400 still allows fighting. War hours count in FIGHT and melee hours in
    // NO_LIMIT_FIGHT, hence no fight at 500 or at 3 days and 300.
    const struct
    {
        std::int64_t since;
        Season::State state;
        bool declares, fights;
    } moments[] = {{99, FIGHT, false, false},
                   {100, FIGHT, true, false},
                   {300, FIGHT, false, true},
                   {400, FIGHT, false, true},
                   {500, FIGHT, false, false},
                   {3 * day, FIGHT, false, false},
                   {3 * day + 300, NO_LIMIT_FIGHT, false, false},
                   {3 * day + 600, NO_LIMIT_FIGHT, false, true},
                   {6 * day + 200, REWARD, false, false},
                   {7 * day + 300, FIGHT, false, true},
                   {14 * day + 500, NO_LIMIT_FIGHT, false, true},
                   {21 * day, NO_LIMIT_FIGHT, false, false},
                   {21 * day + 200, OUT, true, false}};
    for (const auto& [since, state, declares, fights] : moments) {
        const Season season(settings, record, monday + since);
        EXPECT_EQ(std::tuple(season.state(), season.canDeclareWar(), season.canFight()),
                  std::tuple(state, declares, fights))
            << since;
    }

    // Eight days in is the second period's second day: indexes 1 and 1, five days before the
    // reward on day 6, then the same counted from one as 2, 2 and 9. Each is a single digit, so
    // the joined text stays unambiguous.
    const Season second(settings, record, monday + 8 * day + hour);
    EXPECT_EQ(rt::textOf(second.periodIndex(), second.dayIndex(), second.daysToPrize(), second.periodNumber(),
                         second.dayNumber(), second.seasonDayNumber()),
              "115229");
    // A moment before the start, a missing record and missing settings all give -1, so an index
    // must be checked before it is used.
    for (const Season& none :
         {Season(settings, record, monday - 1), Season(settings, {}, monday), Season({}, record, monday)})
        EXPECT_EQ(std::pair(none.periodIndex(), none.dayIndex()), std::pair(-1, -1));
    EXPECT_EQ(Season(settings, {}, monday).state(), OUT);
    EXPECT_EQ(Season({}, record, monday).state(), OUT);
}
