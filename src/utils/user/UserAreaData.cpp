/*
 * Sends requests for cities and generals of an area through NetworkBasic. Nothing is returned
 * here; the answers have to be read from UserData later.
 */
#include "utils/user/UserAreaData.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/NetworkBasic.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

void UserAreaData::loginIn()
{
    const Key& area = UserData::pvpKey();
    // Both sides must name the same shared world, else nothing is asked.
    if (area.text().empty() || area != UPvpArea::instance().getPvpAreaName()) return;
    if (!UserData::getAreaData(area, RootKey::CITYS, DEFAULTCITYKEY).truthy())
        NetworkBasic::putCommand(area, NetCCmdType::AREA_CITYS, rt::record());
    updateAreaGen(area);
}

void UserAreaData::updateOneCity(const Key& area, const Key& cityKey)
{
    NetworkBasic::putCommand(area, NetCCmdType::AREA_CITYS, rt::record({{"uid", "anyone"}, {cityKey, 0}}));
}

void UserAreaData::updateAreaGen(const Key& area, const std::string& uid)
{
    const std::string& owner = uid.empty() ? UserData::uid() : uid;
    // The request carries the stamps of the generals already held. For owner "7" with one general
    // "g1" of stamp 5 it is {"7": {"g1": {"timeStamp": 5}}}; with none held the inner record is
    // empty.
    const Value held = rt::record();
    for (const auto& [key, general] : UserData::getAreaData(area, RootKey::ROLES, ROLEPRE + owner).entries())
        held.set(key, rt::record({{"timeStamp", general["timeStamp"]}}));
    NetworkBasic::putCommand(area, NetCCmdType::AREA_GENERALS, rt::record({{owner, held}}));
}

} // namespace game
