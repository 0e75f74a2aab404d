#include "basic/usrdtsystem/PushNotificationUtils.h"

#include "basic/language/Languages.h"
#include "basic/language/TalkText.h"
#include "basic/shells/ReminderShell.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UPvpNewPeriodBase.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "utils/Cookie.h"

namespace game {

namespace {

using rt::Key;
using rt::Value;
using Seconds = std::int64_t;

constexpr auto NAME = PushNotificationUtils::NAME;
constexpr Seconds hour = 3600, day = GTimer::TOTAL_DAY_SECONDS;

Seconds dayStart(Seconds of = GTimer::NOW) { return GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_START, of); }
Seconds untilToday(Seconds timeOfDay) { return dayStart() + timeOfDay - now(); } // below 0 when it has passed
Value activity(const Key& id) { return UAtvList::instance().getUsrAtvObj(id); }

// The adviser speaks.
std::string line(const Key& module, const Key& group = "0")
{
    return TalkText::getLanguage(module, group, General::ofId("g1340"));
}

void remind(Seconds delay, const std::string& text) { ReminderShell::AddPushMessage(rt::toInt(delay), text); }

// --- The reminders

void taxesOf(const CitySltTerm& cities, const Key& module)
{
    Seconds first = 0; // a city that was never taxed lets the search begin anew
    for (const auto& city : UCityList::instance().getCityVecMatchTerm(cities)) {
        const Seconds left = city->cityTax().getTaxCdLeftTime();
        first = first == 0 ? left : std::min(first, left);
    }
    if (first != 0) remind(std::max<Seconds>(first, 0), line(module));
}

void taxes()
{
    taxesOf(CitySltTerm::getPveUsrKingdom(), "CityTax");
    taxesOf(CitySltTerm::getPvpUsrKingdom(), "PvpCityTax");
}

void workshops()
{
    const auto left = [](const Key& workshop) -> Seconds {
        const Seconds end = rt::toInt64(mainBlock()[workshop]["cdEndTime"]);
        return end ? end - now() : 0;
    };
    const Seconds furnace = left("danlu"), brewery = left("jiufang");
    if (furnace > 0 && brewery > 0 && std::abs(furnace - brewery) < 300)
        return remind(std::max(furnace, brewery), line("DrugWine", "2"));
    if (furnace > 0) remind(furnace, line("DrugWine", "1"));
    if (brewery > 0) remind(brewery, line("DrugWine", "0"));
}

// A little early by chance, so that not all players come at once.
void dailyTasks()
{
    constexpr int spread = 120;
    for (int ahead = 0; ahead < 7; ++ahead) {
        for (const auto& [timeOfDay, ending] : {std::pair{12 * hour, "_0"}, {21 * hour, "_1"}}) {
            const Seconds delay = untilToday(ahead * day + timeOfDay);
            if (delay <= 0) continue;
            const double early = delay > spread ? rt::random() * spread : 0;
            const int weekday = GTimer::instance().getTmWeekDayIndex(now() + delay);
            remind(Seconds(double(delay) - early), line("LiveTask", rt::textOf(weekday, ending)));
        }
    }
}

void divination()
{
    const Seconds left = rt::toInt(activity("shengxia")["normalRewardTime"]) - now();
    if (left > 0) remind(left, line("JpsxRwd"));
}

void cards()
{
    constexpr std::array<const char*, 3> all[] = {{"prop1036", "dmnk", "YearCard_Rwd"},
                                                  {"prop1035", "dmjk", "SeasonCard_Rwd"},
                                                  {"prop1034", "dmyk", "MonthCard_Rwd"}};
    std::string text;
    for (const auto& [card, claim, module] : all) {
        if (!UPropList::instance().getPropKeyFromId(card) || UMission::instance().isMissComplete(claim)) continue;
        text += (text.empty() ? "" : "\n") + line(module);
    }
    if (!text.empty()) remind(untilToday(21 * hour + hour / 2), text);
}

void rollCall()
{
    const Value record = activity("dianmao"), signedIn = record["trainArr"];
    if (!record["curTrain"].truthy() || !signedIn.isArray()) return;
    const Seconds today = (dayStart() - dayStart(rt::toInt64(record["startTime"]))) / day;
    if (signedIn[today].truthy()) return;
    std::string plan; // one that the settings no longer have goes without a name
    for (const Value train : ConAtvPubBase::instance().getAtvConfig("dianmao")["trains"].items())
        if (rt::looseEquals(train["id"], record["curTrain"])) plan = rt::toText(train["name"]);
    const std::string text = line("DianMao_Rwd", today < signedIn.size() ? "0" : "1");
    remind(untilToday(22 * hour), rt::replaceFirst(text, "[planName]", plan));
}

// Of those who come back within an hour of each other only the last is announced.
void generalsTasks()
{
    std::vector<Seconds> times;
    for (const auto& general : UGenList::instance().getGenVecMatchTerm(NAME, GenSltTerm::getPveUsrKingdom()))
        if (const auto& task = general->genTask(); task.isExecuting() && task.remainTime() != 0)
            times.push_back(task.remainTime());
    std::ranges::sort(times, std::greater());
    Seconds last = 0;
    for (const Seconds time : times) {
        if (last != 0 && last - time <= hour) continue;
        remind(last = time, line("XiuXing"));
    }
}

void absentMaster()
{
    if (UGang::instance().myType() != Gang::MASTER) return;
    const std::string text = line("Gang_Deactive");
    for (int days = 10; days <= 14; ++days)
        remind(days * day, rt::replaceFirst(text, "[num]", rt::textOf(days)));
}

void auction() { ReminderShell::judgePush(); }

void declarationOfWar()
{
    auto& season = UPvpNewPeriodBase::instance();
    if (season.isPvpPushTime()) remind(season.getLeftXuanzhanTime(), Languages::getLanguage("PVP_tuisong_tixing"));
}

struct Reminder
{
    void (*build)();
    const char* setting = nullptr; // by which the player turns it off
};
constexpr Reminder reminders[] = {
    {&taxes, "PushMsg_CityTax"},
    {&workshops, "PushMsg_DrugWine"},
    {&dailyTasks, "PushMsg_LiveTask"},
    {&divination, "PushMsg_Jpsx"},
    {&cards, "PushMsg_MonthCard"},
    {&rollCall, "PushMsg_DianMao"},
    {&generalsTasks, "PushMsg_GenTask"},
    {&absentMaster},
    {&auction},
    {&declarationOfWar},
};

} // namespace

void PushNotificationUtils::pushNotification()
{
    for (const Reminder& reminder : reminders) {
        const bool isOff = reminder.setting && Cookie::user()[reminder.setting] == Value(0);
        if (!isOff) rt::guarded(NAME, [&] { reminder.build(); });
    }
}

} // namespace game
