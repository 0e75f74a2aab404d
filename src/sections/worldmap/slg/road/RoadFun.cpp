#include "sections/worldmap/slg/road/RoadFun.h"

#include "basic/usrdtsystem/UCityList.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;

namespace {

rt::Ref<City> cityOf(const Key& area, const Key& cityKey)
{
    const bool isKnown = area == UserData::pveKey() || area == UserData::pvpKey();
    return isKnown ? UCityList::instance().getCity(area, cityKey) : nullptr;
}

} // namespace

rules::RoadNet RoadFun::netOf(const Key& area, const std::string& uid)
{
    return {[area](const Key& key) {
                const auto city = cityOf(area, key);
                return city ? rules::roadsFrom(city->cityCfg()) : std::vector<Key>();
            },
            [area, uid](const Key& key) {
                const auto city = cityOf(area, key);
                return city && (uid.empty() || city->masterId() == uid);
            }};
}

bool RoadFun::cityIsCanMove(const Key& cityKey, const Key& area, const std::string& uid)
{
    const auto net = netOf(area, uid);
    return std::ranges::any_of(net.neighbours(cityKey), net.isOpen);
}

bool RoadFun::isNear(const Key& area, const Key& one, const Key& other)
{
    return std::ranges::count(netOf(area, "").neighbours(one), other);
}

rt::Value RoadFun::cityIsConnected(const Key& area, const std::string& uid, const Key& one, const Key& other,
                                   bool ignoreSelf)
{
    const auto net = netOf(area, uid);
    if (!cityOf(area, one) || !(ignoreSelf || (net.isOpen(one) && net.isOpen(other)))) return nullptr;
    const auto path = net.journey(one, other);
    return path.empty() ? nullptr : rt::record({{"path", rt::array({path.begin(), path.end()})}});
}

std::vector<rt::scene::Vec3> RoadFun::pointsBetween(const Key& area, const Key& from, const Key& to)
{
    if (!cityOf(area, from) || !cityOf(area, to) || from == to) return {};
    auto path = netOf(area, UserData::uid()).journey(from, to);
    if (path.empty()) path = netOf(area, "").journey(from, to);

    const auto placeOf = [&](const Key& key) {
        const auto city = cityOf(area, key);
        return rules::MapPoint{double(city->ptX()), double(city->ptY())};
    };
    std::vector<rt::scene::Vec3> points;
    for (std::size_t i = 1; i < path.size(); ++i) {
        if (i > 1) points.pop_back(); // the next road begins there
        for (const auto& [east, north] : rules::wayPoints(placeOf(path[i - 1]), placeOf(path[i])))
            points.emplace_back(east, 0, north);
    }
    return points;
}

} // namespace game
