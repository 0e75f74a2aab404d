/*
 * Asks the server for data blocks, for the time and for facts about players and missions. The two
 * block requests use wantedOf() to list the wanted roots with the stamps already held, and send
 * nothing while there is no uid.
 */
#include "basic/net/command/DataRequests.h"

#include "basic/net/command/Send.h"
#include "runtime/value/Convert.h"
#include "utils/user/AreaType.h"
#include "utils/user/RootKey.h"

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
    // The two arrays stay parallel: a stamp belongs to the key at the same index. With roots a, b,
    // c, all wanted, and only b held with stamp 50, the result is keys c, b, a and stamps 0, 50,
    // 0.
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
    // The stamps are read under personalKey(), but the command is addressed to the PVE area of
    // this uid.
    NetworkBasic::putCommand(rt::textOf(AreaType::PVE, UserData::uid()), NetCCmdType::GET_USR_DATA,
                             rt::record({{"indexArr", keys}, {"timeStampArr", stamps}}));
}

void DoGetAreaIDDts::getAreaPubDts(const Key& areaKey, const Key& dtKeyLmt)
{
    if (UserData::uid().empty()) return;
    const auto [keys, stamps] = wantedOf(areaKey, RootKey::areaPubDtKeys,
                                         [&](const Key& root) { return dtKeyLmt.text().empty() || root == dtKeyLmt; });
    // The current area receives the command; the area whose data are wanted is only named in
    // "areaKey".
    NetworkBasic::putCommand(UserData::getCurAreaKey(), NetCCmdType::GET_AREA_PUB_DTS,
                             rt::record({{"dtKeys", keys}, {"timeStamps", stamps}, {"areaKey", areaKey}}));
}

void RefreshLocalTime::dispatchRfLocalTimeCmd() { sendHome(NetCCmdType::REFRESH_LOCAL_TIME, {}); }

void GetUsrInfo::dispatchGetUsrInfo(const std::vector<std::string>& uidArr)
{
    sendHome(NetCCmdType::USR_INFO, {{"uidArr", listOfTexts(uidArr)}, {"type", 0}});
}

void DoSrvAnyAction::getMissCmpTimes(const Key& missId)
{
    sendHome(NetCCmdType::DO_SRV_ANY_ACTION, {{"missId", missId}});
}

} // namespace game
