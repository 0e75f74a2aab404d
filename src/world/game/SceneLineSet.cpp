#include "world/game/SceneLineSet.h"

#include "world/camera/Camera.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;
constexpr std::string_view axisNames[] = {"x", "y", "z"};
constexpr double Vec3::* coordinates[] = {&Vec3::x, &Vec3::y, &Vec3::z};
constexpr void (Motion::* stops[])() = {&Motion::StopX, &Motion::StopY, &Motion::StopZ};

rt::Point pointOf(const rt::Value& record) { return {record["x"].number(), record["z"].number()}; }

// Above 0 on the side of greater z; for an upright line, of greater x.
double sideOf(const rt::Point& point, rt::Point a, rt::Point b)
{
    if (a.x == b.x) return point.x - a.x;
    if (a.x > b.x) std::swap(a, b);
    return SimpleGeometry::cross(a, b, a, point);
}

} // namespace

void SceneLineSet::Add(const std::string& id, const rt::Value& data)
{
    const auto axis = std::size_t(std::ranges::find(axisNames, data["type"].text()) - axisNames);
    if (axis == lines_.size()) throw rt::Error(rt::textOf("the line ", id, " has the unknown type ", data["type"]));
    auto& list = lines_[axis] ? *lines_[axis] : lines_[axis].emplace();
    const auto known = std::ranges::find(list, id, &SceneLine::id);
    auto& line = known == list.end() ? list.emplace_back(SceneLine{.id = id}) : *known;

    line.param = rt::toNumber(data["param"].orElse(notGiven));
    line.stop = data["stop"].truthy();
    line.segment = data["segment"].truthy();
    line.zb.reset();
    if (const auto ends = data["zb"]; ends.truthy()) line.zb = {pointOf(ends[0]), pointOf(ends[1])};
    line.maxHeight = rt::toNumber(data["maxHeight"].orElse(line.maxHeight));
    line.side = rt::toInt(data["side"].orElse(line.side));

    if (const auto& camera = SceneManager::instance().camera; camera && line.stop && axis == AXIS_X)
        camera->maxRangeX = line.param;
}

void SceneLineSet::Delete(const std::string& id)
{
    if (const auto& camera = SceneManager::instance().camera; camera && lines_[AXIS_X])
        for (const auto& line : *lines_[AXIS_X])
            if (line.id == id && line.param == camera->maxRangeX) camera->maxRangeX = notGiven;
    for (auto& list : lines_)
        if (list) std::erase_if(*list, [&](const SceneLine& line) { return line.id == id; });
    for (const auto& fighter : SceneManager::instance().fighters())
        fighter->motion.barAxes(false, false);
}

// --- Moves

bool SceneLineSet::Process(SceneObject& object, Axis axis, double next) const
{
    if (!lines_[axis] || notStopArr.contains(object.id)) return false;
    const double now = object.position().*coordinates[axis];
    bool isStopped = false, blocksOtherAxis = false;
    std::vector<std::string> crossed; // listeners add and delete lines, so they hear of it afterwards
    for (const auto& line : *lines_[axis]) {
        if (object.y() >= line.maxHeight) continue;
        const bool takesAll = line.side < 0 || line.side > 2;
        if (!takesAll && !(line.zb ? check(line, object, blocksOtherAxis) : crossesAxisLine(line, now, next))) continue;
        if (line.stop && !std::exchange(isStopped, true))
            line.zb ? object.motion.StopXZ() : std::invoke(stops[axis], object.motion);
        crossed.push_back(line.id);
    }
    object.motion.barAxes(blocksOtherAxis && axis != AXIS_X, blocksOtherAxis && axis == AXIS_X);
    for (const auto& id : crossed)
        object.dispatchEvent(WorldEvent::SCENE_LINE, id);
    return isStopped;
}

bool SceneLineSet::bars(double from, double to) const
{
    const auto isBetween = [&](const SceneLine& line) { return line.stop && crossesAxisLine(line, from, to); };
    return lines_[AXIS_X] && std::ranges::any_of(*lines_[AXIS_X], isBetween);
}

bool SceneLineSet::crossesAxisLine(const SceneLine& line, double now, double next)
{
    if (line.side == 1) return now < line.param && next >= line.param;
    if (line.side == 2) return now > line.param && next <= line.param;
    return (now - line.param) * (next - line.param) <= 0;
}

// By where the object means to be at the end of this step, since its x and z are written one after the other.
bool SceneLineSet::check(const SceneLine& line, const SceneObject& object, bool& blocksOtherAxis)
{
    const auto& [a, b] = *line.zb;
    const rt::Point now{object.x(), object.z()}, next{object.motion.next().x, object.motion.next().z};
    const double before = sideOf(now, a, b), after = sideOf(next, a, b);
    const bool crosses = line.side == 0 ? before * after <= 0 : before * after < 0 && (before > 0) == (line.side == 1);
    blocksOtherAxis |= crosses;
    return crosses && line.side != 0 && (!line.segment || MathFun::is_intersect(a, b, now, next));
}

void SceneLineSet::ProcessCamera(rt::EventDispatcher& camera, const Vec3& now, Vec3& next, double offset) const
{
    std::vector<std::string> crossed;
    for (std::size_t axis = 0; axis < lines_.size(); ++axis) {
        if (!lines_[axis]) continue;
        const double from = now.*coordinates[axis];
        double& to = next.*coordinates[axis];
        for (const auto& line : *lines_[axis]) {
            if (!((from - line.param - offset) * (to - line.param - offset) <= 0)) continue;
            if (line.stop) to = from; // so it comes to no line beyond
            crossed.push_back(line.id);
        }
    }
    for (const auto& id : crossed)
        camera.dispatchEvent(WorldEvent::SCENE_LINE, id);
}

} // namespace game::world
