// The ground as minds know it: which triangle leads to which, and the way from one place to another.
#pragma once

#include "finiteStateMachine/arcadeFight/acdCtrl/AcdFight.h"

namespace game::finiteStateMachine {

// The way that one role follows. It is looked for again when its goal has moved or it has grown old.
class Route
{
public:
    struct Heading
    {
        double angle;
        bool isStraight, needsJump = false;
    };
    // Straight at a goal to which there is no way. A stride is as far as he comes in one step.
    Heading headFor(const Vec3& from, const Vec3& goal, bool canJump, double stride);
    void forget() { madeAt_.reset(); }

    struct Crossing
    {
        Vec3 place; // just beyond an edge
        bool needsJump;
    };

private:
    void passCrossings(const Vec3& from, double stride);

    std::vector<Crossing> ahead_; // the next one last
    Vec3 goal_;
    std::optional<int> madeAt_;
};

class WarGroundMap
{
public:
    static WarGroundMap& instance() { return rt::singleton<WarGroundMap>(); }
    void clear();
    void beginStep(); // also follows a level that changes its map

    static bool isClear(const Vec3& from, const Vec3& to); // for a walker, whoever stands in the way
    // From the end to the start; empty when there is no way. None when this step has had its share of searches.
    std::optional<std::vector<Route::Crossing>> findWay(const Vec3& from, const Vec3& to, bool canJump);

    // --- The level's target points
    static std::optional<Vec3> getIndexNextGuideV3d(int index);
    static bool reachNextGuideCd(int index, const Vec3& place);

private:
    friend WarGroundMap& rt::singleton<WarGroundMap>();
    WarGroundMap() = default;

    struct Link
    {
        int to;
        Route::Crossing crossing;
    };
    struct Node
    {
        Vec3 middle;
        std::vector<Link> links{};
    };
    void survey();
    void link(int floor, int triangle);
    int nodeAt(const Vec3& place) const;

    rt::Value surveyed_; // the stop map
    std::vector<Node> nodes_;
    std::vector<int> firstOfFloor_;
    int searches_ = 0;
};

} // namespace game::finiteStateMachine
