#include "sections/worldmap/MapWar.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/otherclass/GDate.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "sections/message/FlyBox.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game::mapWar {

namespace {

constexpr auto NAME = "MapWar";

} // namespace

std::string nameOfWait(std::int64_t seconds)
{
    constexpr int minute = 60;
    return GDate::getDurNameMinute((seconds + minute - 1) / minute * minute);
}

rules::War in(const rt::Key& area)
{
    const auto rowOf = [area](const rt::Key& key) {
        const auto city = UCityList::instance().getCity(area, key);
        return city ? city->cityCfg() : rt::Value();
    };
    return {clientTables(),
            UserData::allData()[area],
            rowOf,
            area != UserData::pveKey(),
            UserData::uid(),
            UserData::getPersonalData(RootKey::AREA_DATA_PVP),
            UVip::instance().getUsrVipLv(),
            now(),
            GTimer::instance().calendar(),
            mainBlock().missions()};
}

bool allows(const rules::Why& why)
{
    if (!why) return true;
    const std::int64_t wait = why.wait();
    FlyBox::addFlyMsg(
        wait ? say(rt::textOf(why.text, "_wait"), rt::record({{"time", nameOfWait(wait)}})) : say(why.text), NAME);
    return false;
}

rules::GenKeys keysOf(const Generals& generals)
{
    rules::GenKeys keys;
    for (const auto& general : generals)
        if (general) keys.push_back(general->genKey());
    return keys;
}

rt::Value listOf(const rules::GenKeys& genKeys) { return rt::array({genKeys.begin(), genKeys.end()}); }

Generals freeGenerals(const rt::Key& area, std::vector<rt::Key> cityKeys)
{
    std::erase_if(cityKeys, [war = in(area)](const rt::Key& key) { return war.isFoughtFor(key); });
    return UGenList::instance().getGenVecMatchTerm(
        NAME,
        {.area = area, .masterId = UserData::uid(), .cityKeyObj = cityKeys, .extSltCallFun = &UGenList::canFightMove});
}

// The king rules at home.
Generals freeToLeave(const rt::Key& area)
{
    Generals generals = freeGenerals(area, in(area).ownCities());
    if (area == UserData::pveKey())
        std::erase_if(generals, [](const auto& one) { return one->genObj()["id"] == rules::customKingId; });
    return generals;
}

} // namespace game::mapWar
