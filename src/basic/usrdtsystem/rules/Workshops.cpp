#include "basic/usrdtsystem/rules/Workshops.h"

namespace game::rules {

using rt::Value;

namespace {

constexpr int largeBatch = workshopBatches - 1;

Value batchesOf(const Value& config, const Workshop& shop, int level, int grade)
{
    return config[shop.levels][level][rt::textOf("level", grade)];
}

template <class Change>
Value withAmounts(const Value& list, const Change& change)
{
    const Value changed = rt::deepCopy(list);
    for (const Value entry : changed.items())
        entry.set("num", saturated(change(rt::toNumber(entry["num"]))));
    return changed;
}

} // namespace

WorkshopLevel workshopLevel(const Value& config, const Workshop& shop, int exp, bool staysWhenFull)
{
    WorkshopLevel at{.curExp = exp};
    for (const Value needed : config["levelNum"].items()) {
        at.maxExp = rt::toInt(needed);
        if (at.curExp < at.maxExp || (staysWhenFull && at.curExp == at.maxExp)) break;
        at.curExp -= at.maxExp;
        ++at.level;
    }
    at.percent = rt::finiteOr(config[shop.levels][at.level]["percent"], 0);
    return at;
}

Value strengtheningCost(const Value& cost, bool isHalfPrice)
{
    return withAmounts(cost, [&](double num) { return isHalfPrice ? num * 0.5 : num; });
}

bool allowsGrade(const Value& config, const Workshop& shop, int level, int grade)
{
    return batchesOf(config, shop, level, grade).isArray();
}

bool offersLargeBatch(const Value& vipInfo, const Workshop& shop, int vipLevel)
{
    return vipInfo[shop.largeBatch]["data"][vipLevel] == 1;
}

bool allowsBatch(const Value& config, const Workshop& shop, int level, int grade, int batch, bool hasLarge)
{
    const auto lists = [&](int index) {
        for (const Value listed : batchesOf(config, shop, level, grade).items())
            if (listed == index) return true;
        return false;
    };
    if (batch != largeBatch) return lists(batch);
    return lists(largeBatch - 1) && (hasLarge || lists(batch));
}

std::vector<int> batchSizes(const Value& config, const Workshop& shop, bool hasLarge)
{
    std::vector<int> sizes;
    for (const Value size : config[shop.sizes].items())
        sizes.push_back(rt::toInt(size));
    if (hasLarge) sizes.push_back(rt::toInt(config["vipDanNumJiu"]));
    return sizes;
}

Value batchCost(const Value& unitCost, int size, double percent)
{
    return withAmounts(unitCost, [&](double num) { return num * size * percent; });
}

DayMakes dayMakes(const Value& record, int vipLimit, const Calendar& calendar, std::int64_t now)
{
    const auto today = [&](const char* count, const char* stamp) {
        return calendar.isSameDay(rt::toInt64(record[stamp]), now) ? rt::toInt(record[count]) : 0;
    };
    const int extra = today("addTimes", "addTimeTS");
    return {today("useTimes", "useTS"), extra, vipLimit + extra};
}

int accelerations(const Value& record, const Calendar& calendar, std::int64_t now)
{
    return calendar.isSameDay(rt::toInt64(record["cdEndNewTime"]), now) ? rt::toInt(record["minusTimes"]) : 0;
}

} // namespace game::rules
