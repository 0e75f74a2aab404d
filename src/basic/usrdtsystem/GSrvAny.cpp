/*
 * Keeps completion counts per mission for the current player, fetching an unknown one when a
 * caller brings a callback.
 */
#include "basic/usrdtsystem/GSrvAny.h"

#include "basic/net/command/DataRequests.h"
#include "utils/user/UserData.h"

namespace game {

GSrvAny::Count& GSrvAny::countOf(const rt::Key& missId)
{
    // Another player's login drops the old counts together with the callbacks still waiting.
    if (uid_ != UserData::uid()) {
        uid_ = UserData::uid();
        counts_.clear();
    }
    return counts_[missId];
}

std::int64_t GSrvAny::getMissCmpTimes(const rt::Key& missId, const CallBack& callBackFun)
{
    Count& count = countOf(missId);
    // Without a callback an unknown count gives 0 and no request is sent.
    if (!count.val && callBackFun) {
        count.callBacks.push_back(callBackFun);
        DoSrvAnyAction::getMissCmpTimes(missId);
    }
    return count.val.value_or(0);
}

void GSrvAny::resetMissCmpTimes(const rt::Key& missId, std::int64_t times)
{
    Count& count = countOf(missId);
    count.val = times;
    // Taken out first, so a callback can safely ask again.
    const auto waiting = std::exchange(count.callBacks, {});
    for (auto callBack = waiting.rbegin(); callBack != waiting.rend(); ++callBack)
        rt::guarded(NAME, [&] { (*callBack)(missId); });
}

} // namespace game
