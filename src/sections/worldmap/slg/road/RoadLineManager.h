// The lines of arrows that show a way over the map.
#pragma once

#include "runtime/scene/Mesh.h"

namespace game {

// A line of points that is walked by its length.
class Route
{
public:
    using Vec3 = rt::scene::Vec3;
    explicit Route(std::vector<Vec3> points); // two at least

    double length() const { return ends_.back(); }
    Vec3 at(double way) const;
    Vec3 headingAt(double way) const; // of length 1

private:
    std::vector<Vec3> points_;
    std::vector<double> ends_; // the way to each point
};

class RoadLine
{
public:
    using Vec3 = rt::scene::Vec3;
    ~RoadLine() { dispose(); }

    void setRoadLine(const Vec3& start, const Vec3& end, std::vector<Vec3> roadPoints, rt::scene::Container& container);
    void dispose();

private:
    rt::Ref<rt::scene::Mesh> mesh_;
};

class RoadLineManager final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    static constexpr auto NAME = "RoadLineManager";
    static RoadLineManager& instance() { return rt::singleton<RoadLineManager>(); }

    // Gives a key that no line has had before.
    std::string showRoad(const Vec3& start, const Vec3& end, std::vector<Vec3> roadPoints,
                         rt::scene::Container& container);
    void clear(const std::string& key) { lineObj_.erase(key); }
    void clearAll() { lineObj_.clear(); }

private:
    friend RoadLineManager& rt::singleton<RoadLineManager>();
    RoadLineManager() = default;

    int index_ = 0;
    std::map<std::string, RoadLine> lineObj_;
};

} // namespace game
