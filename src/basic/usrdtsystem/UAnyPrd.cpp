#include "basic/usrdtsystem/UAnyPrd.h"

#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/value/Convert.h"

namespace game {

namespace {

struct Period
{
    std::string_view name, start;
    GTimer::CmpPeriodType type;
    // Of two slots the first is that of the server's last count, to which the stamp belongs.
    rt::Key stamp = rt::textOf(name, "TimeStamp_0"), newer = rt::textOf(name, "_0"), older = rt::textOf(name, "_1");
};

const Period* find(std::string_view name)
{
    static const Period periods[] = {{UAnyPrd::PRD_DAY, GTimer::TSTYPE_DAY_START, GTimer::CMP_PERIOD_TYPE_DAY},
                                     {UAnyPrd::PRD_WEEK, GTimer::TSTYPE_WEEK_START, GTimer::CMP_PERIOD_TYPE_WEEK},
                                     {UAnyPrd::PRD_MONTH, GTimer::TSTYPE_MONTH_START, GTimer::CMP_PERIOD_TYPE_MONTH}};
    const auto found = std::ranges::find(periods, name, &Period::name);
    return found == std::end(periods) ? nullptr : found;
}

} // namespace

double UAnyPrd::getAny(std::string_view prdKey, const rt::Key& anyKey, int preDayOffset) const
{
    const Period* const period = find(prdKey);
    const rt::Value counts = uDtBase->getUsrPathData(9, "anyPrd");
    const auto stamp = period ? rt::toInt64(counts[period->stamp]) : 0;
    if (!stamp) return 0;

    const GTimer& timer = GTimer::instance();
    const auto isIn = [&](std::int64_t ts) { return timer.isBothTmSamePeriod(stamp, ts, period->type); };
    const bool isPresent = isIn(GTimer::NOW), isLast = isIn(timer.getCustTimeStamp(period->start) - 1);
    const bool asksPresent = preDayOffset == 0;
    if (asksPresent ? isPresent : isLast) return rt::finiteOr(counts[period->newer][anyKey], 0);
    return !asksPresent && isPresent ? rt::finiteOr(counts[period->older][anyKey], 0) : 0;
}

} // namespace game
