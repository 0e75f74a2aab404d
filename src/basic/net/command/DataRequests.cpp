#include "basic/net/command/DataRequests.h"

#include "basic/net/NetworkBasic.h"
#include "runtime/value/Convert.h"
#include "utils/user/AreaType.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

struct Wanted
{
    Value keys = rt::array(), stamps = rt::array();
};

// Last to first, as the server answers them.
template <class IsWanted>
Wanted wantedOf(const Key& area, const std::vector<Key>& roots, IsWanted isWanted)
{
    Wanted wanted;
    for (const Key& root : std::vector(roots.rbegin(), roots.rend())) {
        if (!isWanted(root)) continue;
        wanted.keys.push(root);
        wanted.stamps.push(UserData::getAreaData(area, root)["timeStamp"].orElse(0));
    }
    return wanted;
}

} // namespace

void GetUsrData::dispatchCommand(int dtIndex)
{
    if (UserData::uid().empty()) return;
    const auto [keys, stamps] = wantedOf(UserData::personalKey(), RootKey::loginReqIndexDtKeyVec,
                                         [&](const Key& root) { return dtIndex == -1 || root.index() == dtIndex; });
    NetworkBasic::putCommand(rt::textOf(AreaType::PVE, UserData::uid()), 1000,
                             rt::record({{"indexArr", keys}, {"timeStampArr", stamps}}));
}

void DoGetAreaIDDts::getAreaPubDts(const Key& areaKey, const Key& dtKeyLmt)
{
    if (UserData::uid().empty()) return;
    const auto [keys, stamps] = wantedOf(areaKey, RootKey::areaPubDtKeys,
                                         [&](const Key& root) { return dtKeyLmt.text().empty() || root == dtKeyLmt; });
    NetworkBasic::putCommand(UserData::getCurAreaKey(), 218,
                             rt::record({{"dtKeys", keys}, {"timeStamps", stamps}, {"areaKey", areaKey}}));
}

void RefreshLocalTime::dispatchRfLocalTimeCmd() { NetworkBasic::putCommand(UserData::pveKey(), 91, rt::record()); }

void GetUsrInfo::dispatchGetUsrInfo(const std::vector<std::string>& uidArr)
{
    NetworkBasic::putCommand(UserData::pveKey(), 85,
                             rt::record({{"uidArr", rt::array({uidArr.begin(), uidArr.end()})}, {"type", 0}}));
}

void DoSrvAnyAction::getMissCmpTimes(const Key& missId)
{
    NetworkBasic::putCommand(UserData::pveKey(), 212, rt::record({{"missId", missId}}));
}

} // namespace game
