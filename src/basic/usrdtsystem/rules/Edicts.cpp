#include "basic/usrdtsystem/rules/Edicts.h"

#include "basic/usrdtsystem/rules/Missions.h"

namespace game::rules {

namespace {

constexpr int usualCoolDown = 28800, usualMost = 1, usualDays = 2;

} // namespace

rt::Key Edicts::running() const
{
    const auto taken = inState(YDZ_MISS_STATE_GET);
    return taken.empty() ? rt::Key() : taken.front();
}

bool Edicts::holdsUnknown() const
{
    for (const auto& [id, held] : record()["missRd"].entries())
        if (!table()[id].isRecord()) return true;
    return false;
}

Edicts::Condition Edicts::conditionState() const
{
    if (const rt::Key id = running()) return isCarriedOut(id) ? DONE : UNDER_WAY;
    return record()["missArr"].size() && hasIntervalPassed() ? ON_OFFER : NONE;
}

bool Edicts::refreshCosts() const
{
    const rt::Value last = record()["missArrRfLastTime"];
    return last.truthy() && player.now - rt::toInt64(last) < rt::toInt(settings()["missRfCd"].orElse(usualCoolDown));
}

std::optional<std::string_view> Edicts::obstacleTo(Action action, const rt::Key& id) const
{
    if (!table()[id].isRecord()) return UNKNOWN;
    if (isComplete(id)) return "yidaizhao_missAlreadyComplete";
    if (action != ACT_TYPE_GET_MISS) {
        if (!isTaken(id)) return "yidaizhao_missNotGotYet";
        if (action == ACT_TYPE_GET_MISS_RWD && !isCarriedOut(id)) return "yidaizhao_youHasNotFinishMiss";
        return {};
    }
    if (isTaken(id)) return "yidaizhao_missAlreadyGot";
    if (!record()["missArr"].isArray()) return NO_LIST;
    if (record()["missArr"].indexOf(id.text()) < 0) return "yidaizhao_youMustGetMissFromYdzRfMissArr";
    if (runningNum() >= rt::toInt(settings()["missGetNumLmt"].orElse(usualMost)))
        return "yidaizhao_isAlreadyMissGotNumLmt";
    if (!hasIntervalPassed()) return "yidaizhao_missGetHasDaysInterval";
    return {};
}

std::vector<rt::Key> Edicts::inState(int state) const
{
    std::vector<rt::Key> ids;
    for (const auto& [id, held] : record()["missRd"].entries())
        if (held["state"] == state && table()[id].isRecord()) ids.push_back(id);
    return ids;
}

bool Edicts::isCarriedOut(const rt::Key& id) const
{
    return Missions(player).isComplete(keyOf(table()[id]["finishID"]));
}

bool Edicts::hasIntervalPassed() const
{
    const rt::Value last = record()["getLastTime"];
    return !last.truthy() || player.calendar.daysBetween(player.now, rt::toInt64(last)) >=
                                 rt::toInt(settings()["missGetDaysInterval"].orElse(usualDays));
}

} // namespace game::rules
