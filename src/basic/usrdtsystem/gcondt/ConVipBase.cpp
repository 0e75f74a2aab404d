#include "basic/usrdtsystem/gcondt/ConVipBase.h"

#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "runtime/value/Sort.h"
#include "runtime/value/Text.h"

namespace game {

using rt::Value;

int ConVipBase::getVipTopLv() const { return rules::vipTopLevel(clientTables()); }

int ConVipBase::getVipLvFromVipIntergral(int points) const { return rules::vipLevelAt(clientTables(), points); }

int ConVipBase::getVipLvTotalVipIntergral(int level) const
{
    return rt::toInt(atLevel(getVipIntegralArr(), std::min(level, getVipTopLv())));
}

int ConVipBase::getVipLvToNextLvMaxIntegral(int level) const
{
    const int from = std::min(level, getVipTopLv() - 1);
    return getVipLvTotalVipIntergral(from + 1) - getVipLvTotalVipIntergral(from);
}

bool ConVipBase::canSpeed(int speed) const
{
    const Value allowed = privileges("fightAniSpeed", "data", uVipBase->getUsrVipLv());
    return allowed.truthy() && rt::toNumber(allowed) >= speed;
}

int ConVipBase::getSpeedNeed(int speed) const
{
    const Value speeds = getVipInfoCfgKeyValDt("fightAniSpeed");
    for (int level = 0; level < speeds.size(); ++level)
        if (rt::toInt(speeds[level]) >= speed) return level;
    return 0;
}

std::vector<std::string> ConVipBase::getVipTequan(int level) const
{
    struct Row
    {
        rt::Key key;
        Value values;
        double weight;
    };
    std::vector<Row> rows;
    for (const auto& [key, privilege] : privileges().entries())
        if (privilege.isRecord() && key != rt::Key("vipIntegral") && ConLanguageBase::isLanguageExist(key))
            rows.push_back({key, privilege["data"], rt::toNumber(privilege["weight"].orElse(0))});
    rt::sortBy(rows, [](const Row& row) { return row.weight; }, rt::Order::falling);

    const auto line = [](const rt::Key& key, const Value& value) {
        return rt::replaceFirst(ConLanguageBase::getLanguage(key), "[num]", rt::toText(value));
    };
    std::vector<std::string> lines;
    if (level > 1) lines.push_back(line("vip_tequanDes", level - 1));
    const auto at = [](const Value& values, int place) { return values[std::min(place, values.size() - 1)]; };
    for (const auto& [key, values, weight] : rows)
        if (level < 1 || at(values, level) != at(values, level - 1)) lines.push_back(line(key, at(values, level)));
    return lines;
}

} // namespace game
