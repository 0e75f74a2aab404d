#include "sections/worldmap/slg/road/RoadLineManager.h"

#include "sections/worldmap/slg/MapLand.h"
#include "utils/textures/Textures.h"

namespace game {

using rt::scene::Vec3;

Route::Route(std::vector<Vec3> points) : points_(std::move(points)), ends_{0}
{
    for (std::size_t i = 1; i < points_.size(); ++i)
        ends_.push_back(ends_.back() + (points_[i] - points_[i - 1]).length());
}

Vec3 Route::at(double way) const
{
    const auto next = std::size_t(std::ranges::upper_bound(ends_, std::max(way, 0.0)) - ends_.begin());
    if (next == points_.size()) return points_.back();
    const double share = (std::max(way, 0.0) - ends_[next - 1]) / (ends_[next] - ends_[next - 1]);
    return points_[next - 1] + (points_[next] - points_[next - 1]) * share;
}

Vec3 Route::headingAt(double way) const
{
    constexpr double look = 60; // ahead and back, so that corners are turned softly
    Vec3 heading = at(way + look) - at(way - look);
    heading.normalize();
    return heading;
}

void RoadLine::setRoadLine(const Vec3& start, const Vec3& end, std::vector<Vec3> roadPoints,
                           rt::scene::Container& container)
{
    constexpr double arrow = 100;
    dispose();
    roadPoints.insert(roadPoints.begin(), start);
    roadPoints.push_back(end);
    const Route route(std::move(roadPoints));

    MapCards arrows;
    for (double way = 0; way <= route.length(); way += arrow) {
        const Vec3 middle = route.at(way), ahead = route.headingAt(way) * (arrow / 2), left(-ahead.z, 0, ahead.x);
        arrows.add({middle - ahead + left, middle + ahead + left, middle + ahead - left, middle - ahead - left});
    }
    mesh_ = arrows.mesh(Textures::getTextureByUrl(RoadLineManager::NAME, "fight/map/land/march.atf", false, false),
                        MapCards::LINES);
    container.addChild(mesh_);
}

void RoadLine::dispose()
{
    if (mesh_) std::exchange(mesh_, nullptr)->removeFromParent();
}

std::string RoadLineManager::showRoad(const Vec3& start, const Vec3& end, std::vector<Vec3> roadPoints,
                                      rt::scene::Container& container)
{
    const std::string key = rt::textOf("line", ++index_);
    lineObj_[key].setRoadLine(start, end, std::move(roadPoints), container);
    return key;
}

} // namespace game
