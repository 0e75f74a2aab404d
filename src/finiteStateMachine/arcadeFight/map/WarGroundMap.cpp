#include "finiteStateMachine/arcadeFight/map/WarGroundMap.h"

#include "world/constant/DefResObj.h"
#include "world/forbiddenArea/ForbiddenArea.h"
#include "world/game/GameBase.h"
#include "world/game/GameWorld.h"
#include "world/lib/Collision.h"

#include <queue>

namespace game::finiteStateMachine {

namespace {

using world::ForbiddenArea;

constexpr double stepLimit = world::DefResObj::maxStepY, highestJump = 120, jumpCost = 300, jumpFrom = 90;
constexpr double acrossEdge = 8, probingStep = 20, longestLook = 1000, reached = 15, guideRadius = 200;
constexpr double goalMayMove = 200;
constexpr int searchesInOneStep = 8, routeLife = 45, crossingsLookedAhead = 6;

struct Footing
{
    int floor, triangle; // the second one is below 0 where nobody can stand
    double height;
};

Footing footingAt(const Vec3& place)
{
    auto& ground = ForbiddenArea::instance();
    const auto [floor, height] = ground.GetHeight({place.x, place.z, place.y});
    if (std::size_t(floor) >= ground.floors().size()) return {floor, -1, height};
    const auto& [walkable, fans] = ground.floors()[std::size_t(floor)];
    const auto point = MathFun::onGround(place);
    return {floor, fans.find(point) < 0 ? walkable.find(point) : -1, height};
}

} // namespace

// --- One role's way

Route::Heading Route::headFor(const Vec3& from, const Vec3& goal, bool canJump, double stride)
{
    const Heading straight{MathFun::bearing(from, goal), true};
    if (MathFun::groundDistance(from, goal) < longestLook && WarGroundMap::isClear(from, goal)) return straight;

    const int now = AcdFightTimer::gameRTime;
    if (!madeAt_ || now - *madeAt_ > routeLife || MathFun::groundDistance(goal, goal_) > goalMayMove) {
        if (auto way = WarGroundMap::instance().findWay(from, goal, canJump)) {
            ahead_ = std::move(*way);
            goal_ = goal;
            madeAt_ = now;
        }
    }
    passCrossings(from, stride);
    if (ahead_.empty()) return {straight.angle, false};
    const auto& next = ahead_.back();
    const bool isAtLedge = next.needsJump && MathFun::groundDistance(from, next.place) < jumpFrom;
    return {MathFun::bearing(from, next.place), false, isAtLedge && from.y < next.place.y};
}

// He makes for the farthest one that he can walk to straight. Whoever is swift steps over one, and never stands on it.
void Route::passCrossings(const Vec3& from, double stride)
{
    const double near = std::max(reached, stride / 2 + 1);
    for (int looked = 0; looked < crossingsLookedAhead && !ahead_.empty(); ++looked) {
        const auto& next = ahead_.back().place;
        const bool isReached = MathFun::groundDistance(from, next) < near && from.y > next.y - stepLimit;
        if (!isReached && (ahead_.size() < 2 || !WarGroundMap::isClear(from, ahead_.end()[-2].place))) return;
        ahead_.pop_back();
    }
}

// --- The ground

void WarGroundMap::clear()
{
    surveyed_ = {};
    nodes_.clear();
    firstOfFloor_.clear();
}

void WarGroundMap::beginStep()
{
    searches_ = 0;
    if (surveyed_ != world::GameWorld::getStopMapObj()) survey();
}

void WarGroundMap::survey()
{
    clear();
    surveyed_ = world::GameWorld::getStopMapObj();
    const auto& ground = ForbiddenArea::instance();
    for (int floor = 0; const auto& [walkable, fans] : ground.floors()) {
        firstOfFloor_.push_back(int(nodes_.size()));
        for (const auto& triangle : walkable.nodes()) {
            const auto [x, z] = triangle.middle();
            nodes_.push_back({{x, ground.heightOfFloor(floor, x, z), z}});
        }
        ++floor;
    }
    for (int floor = 0; const auto& [walkable, fans] : ground.floors()) {
        for (int triangle = 0; triangle < int(walkable.nodes().size()); ++triangle)
            link(floor, triangle);
        ++floor;
    }
}

// By trying each edge as a walker would: the stop map knows nothing of heights, nor of ways from floor to floor.
void WarGroundMap::link(int floor, int triangle)
{
    const auto& ground = ForbiddenArea::instance();
    const auto& corners = ground.floors()[std::size_t(floor)].walkable[triangle].corners;
    auto& node = nodes_[std::size_t(firstOfFloor_[std::size_t(floor)] + triangle)];
    if (footingAt(node.middle).triangle < 0) return;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const auto &a = corners[i], &b = corners[(i + 1) % corners.size()];
        const Vec3 edge((a.x + b.x) / 2, 0, (a.y + b.y) / 2);
        Vec3 outwards(b.y - a.y, 0, a.x - b.x);
        outwards.normalize();
        outwards *= outwards.dot(edge - node.middle) < 0 ? -acrossEdge : acrossEdge;

        auto beyond = edge + outwards;
        beyond.y = ground.heightOfFloor(floor, edge.x - outwards.x, edge.z - outwards.z);
        const int to = nodeAt(beyond);
        const double rise = footingAt(beyond).height - beyond.y;
        beyond.y += rise;
        if (to >= 0 && rise <= highestJump) node.links.push_back({to, {beyond, rise >= stepLimit}});
    }
}

int WarGroundMap::nodeAt(const Vec3& place) const
{
    const auto [floor, triangle, height] = footingAt(place);
    return triangle < 0 || std::size_t(floor) >= firstOfFloor_.size() ? -1
                                                                      : firstOfFloor_[std::size_t(floor)] + triangle;
}

bool WarGroundMap::isClear(const Vec3& from, const Vec3& to)
{
    const int count = rt::toInt(std::ceil(MathFun::groundDistance(from, to) / probingStep));
    double height = footingAt(from).height;
    for (int i = 1; i <= count; ++i) {
        auto place = from + (to - from) * (double(i) / count);
        place.y = height;
        const auto footing = footingAt(place);
        if (footing.triangle < 0 || footing.height - height >= stepLimit) return false;
        height = footing.height;
    }
    return std::abs(footingAt(to).height - height) < stepLimit; // else it is on another floor
}

std::optional<std::vector<Route::Crossing>> WarGroundMap::findWay(const Vec3& from, const Vec3& to, bool canJump)
{
    if (++searches_ > searchesInOneStep) return {};
    const int start = nodeAt(from), goal = nodeAt(to);
    std::vector<Route::Crossing> way;
    if (start < 0 || goal < 0) return way;

    struct Visit
    {
        double cost = std::numeric_limits<double>::infinity();
        int from = -1;
        Route::Crossing entry{};
        bool isDone = false;
    };
    std::vector<Visit> visits(nodes_.size());
    std::priority_queue<std::pair<double, int>, std::vector<std::pair<double, int>>, std::greater<>> open;
    visits[std::size_t(start)] = {0, -1, {from, false}};
    for (open.emplace(0, start); !open.empty() && open.top().second != goal;) {
        const int node = open.top().second;
        open.pop();
        auto& visit = visits[std::size_t(node)];
        if (std::exchange(visit.isDone, true)) continue;
        for (const auto& [next, crossing] : nodes_[std::size_t(node)].links) {
            const double cost =
                visit.cost + MathFun::groundDistance(visit.entry.place, crossing.place) + crossing.needsJump * jumpCost;
            auto& other = visits[std::size_t(next)];
            if ((crossing.needsJump && !canJump) || other.isDone || cost >= other.cost) continue;
            other = {cost, node, crossing};
            open.emplace(cost + MathFun::groundDistance(crossing.place, to), next);
        }
    }
    for (const auto* visit = &visits[std::size_t(goal)]; visit->from >= 0; visit = &visits[std::size_t(visit->from)])
        way.push_back(visit->entry);
    return way;
}

// --- Target points

std::optional<Vec3> WarGroundMap::getIndexNextGuideV3d(int index)
{
    const auto point = world::GameWorld::getTargetVectorArr()[index];
    return point.truthy() ? std::optional(world::Collision::pointOf(point)) : std::nullopt;
}

// Levels run toward greater x, so a mind that is woken halfway does not go back for the points behind him.
bool WarGroundMap::reachNextGuideCd(int index, const Vec3& place)
{
    const auto point = getIndexNextGuideV3d(index);
    const auto next = getIndexNextGuideV3d(index + 1);
    if (point && next && point->x < std::min(place.x, next->x)) return true;
    return point && MathFun::groundDistance(*point, place) < guideRadius;
}

} // namespace game::finiteStateMachine
