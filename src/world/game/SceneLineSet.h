// Unseen lines in a level that stop whoever crosses them, or only tell of it: he sends "sceneLine" with the line's id.
// The map, each fighter and the camera have a set of their own. A line's record:
//
//     type        "x", "y" or "z": moves on this axis are tested
//     param       where it lies on the axis; or else
//     zb          two points {x, z} on a slanted line, and with "segment" its ends
//     side        0: both ways. 1 and 2: only to greater and to smaller values; of a slanted line, 1 is the way to
//                 smaller z (or, when it is upright, to smaller x), and at 0 it only blocks the other axis
//     stop        the move is refused
//     maxHeight   whoever is so high passes over it
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/scene/Vec3.h"
#include "runtime/value/Value.h"

#include <set>

namespace game::world {

class SceneObject;

class SceneLineSet
{
public:
    enum Axis
    {
        AXIS_X,
        AXIS_Y,
        AXIS_Z
    };
    static inline std::set<std::string> notStopArr; // the ids of those whom no line concerns

    void Add(const std::string& id, const rt::Value& data); // throws for an unknown type
    void Delete(const std::string& id);
    void Release() { lines_ = {}; }

    // True when the move is stopped. Ask once for each move, since that sends the events.
    bool Process(SceneObject& object, Axis axis, double next) const;
    bool bars(double from, double to) const; // the way along x
    void ProcessCamera(rt::EventDispatcher& camera, const rt::scene::Vec3& now, rt::scene::Vec3& next,
                       double offset = 0) const;

private:
    struct SceneLine
    {
        std::string id;
        int side = 0;
        double param = 0, maxHeight = std::numeric_limits<double>::infinity();
        bool stop = false, segment = false;
        std::optional<std::array<rt::Point, 2>> zb{};
    };
    static bool crossesAxisLine(const SceneLine& line, double now, double next);
    static bool check(const SceneLine& line, const SceneObject& object, bool& blocksOtherAxis);

    std::array<std::optional<std::vector<SceneLine>>, 3> lines_; // by axis; none until it has had a line
};

} // namespace game::world
