// Who may step where: first the bodies that stand in the way, then the ground.
#include "world/map/Map.h"

#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

#include <numbers>

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;
using Refusal = std::optional<Passage::Edge>;

constexpr double HIGHTAREAANGLE = std::numbers::pi / 8; // whoever stands within this of a step is pushed straight on
constexpr double rushableRadius = 100, probingStep = 5, shortestWalk = 0.1;

GroundPoint groundPoint(const Vec3& place) { return {place.x, place.z, place.y}; }

// Two models with empty group ids count as one group too, so they do not block each other.
bool passesThrough(const SceneObject& mover, const SceneObject& other, const AreaData& area)
{
    if (other.isDead() || other.groupID() == mover.groupID() || other.motion.igoreHeightArea) return true;
    return mover.isRushing() && !other.groupID().empty() && area.type == AreaData::TYPE_CIRCLE &&
           area.radius < rushableRadius && other.isBeAttacked && other.isAttack;
}

// Only a step from outside to inside is refused, so whoever already stands in the box can walk
// about and leave. A heavier mover walks in, without pushing. The answer is the side he meets.
Refusal meetBox(const DisplayObject& mover, const DisplayObject& owner, const AreaData& box, const Vec3& src,
                const Vec3& dest)
{
    const double left = owner.x() + box.x, near = owner.z() + box.z, right = left + box.width, far = near + box.depth;
    const auto holds = [&](const Vec3& place) {
        // The left and near sides belong to the box, the right and far ones do not: with left 10
        // and width 20 it holds x 10 but not 30.
        return place.x >= left && place.x < right && place.z >= near && place.z < far;
    };
    if (holds(src) || !holds(dest) || mover.heightAreas.heightAreaWeight() > owner.heightAreas.heightAreaWeight())
        return {};
    if (src.x < left) return {{{left, near}, {left, far}}};
    if (src.x > right) return {{{right, near}, {right, far}}};
    const double z = src.z < near ? near : far;
    return {{{left, z}, {right, z}}};
}

// Shifts the other by the length of the step, or returns false and leaves him there if his own way
// over the ground is barred. Other bodies are not asked, so he does not push the next one.
bool push(SceneObject& other, const Vec3& src, const Vec3& dest)
{
    const auto place = other.position();
    const double stepAngle = MathFun::bearing(src, dest), away = MathFun::bearing(src, place);
    // For a step of 3 along x, someone 10 degrees off that line is moved 3 along x as well;
    // someone 40 degrees off goes 3 along his own bearing from src.
    const bool isStraight = glm::radians(MathFun::angleGap(stepAngle, away)) < HIGHTAREAANGLE;
    auto target = place + (isStraight ? dest - src : MathFun::ahead(away, MathFun::groundDistance(src, dest)));
    target.y = place.y;
    if (!ForbiddenArea::instance().IsCanThrough(groundPoint(place), groundPoint(target), other.id, Map::TERRAIN).can)
        return false;
    other.SetPosition({target.x, other.GetHeight(), target.z});
    return true;
}

Refusal meetCircle(const DisplayObject& mover, DisplayObject& owner, const AreaData& circle, const Vec3& src,
                   const Vec3& dest)
{
    const auto own = mover.heightAreas.CheckHeightArea(circle, dest);
    const auto place = owner.position();
    // A step that ends farther from the owner than it began is free, so that two overlapping
    // bodies can part.
    if (!own || MathFun::groundDistance2(dest, place) > MathFun::groundDistance2(src, place)) return {};
    auto* other = dynamic_cast<SceneObject*>(&owner);
    if (other && mover.heightAreas.heightAreaWeight() > owner.heightAreas.heightAreaWeight() && !other->isRushing() &&
        push(*other, src, dest))
        return {};
    // The edge lies square to the line between the two circles and gives only a direction: with
    // the other 4 ahead on x it runs from (0, 4) to (0, 0).
    const double dx = place.x + circle.x - mover.x() - own->x, dz = place.z + circle.z - mover.z() - own->z;
    return {{{-dz, dx}, {0, 0}}};
}

} // namespace

double Map::GetHeight(double x, double y, double z) const
{
    return url_.empty() ? 0 : ForbiddenArea::instance().GetHeight({x, z, y}).highNum;
}

// Asking can move others: a push stays made even when a later body or the ground then refuses the
// step. If playID finds no model, only the ground decides.
Passage Map::IsArrived(const Vec3& dest, const Vec3& src, const std::string& playID, bool igoreHeightArea,
                       bool ignorfan) const
{
    const auto mover = igoreHeightArea || heightAreas_.empty() ? nullptr : SceneManager::instance().GetObject(playID);
    const auto* fighter = dynamic_cast<const SceneObject*>(mover.get());
    // Whoever is pushed may cross a line, and its listeners may change the list.
    for (auto next = heightAreas_.begin(); mover && next != heightAreas_.end();) {
        const auto area = next++->second;
        const auto owner = area->own.lock();
        if (!owner || owner == mover || !area->valid) continue;
        const auto* other = fighter ? dynamic_cast<const SceneObject*>(owner.get()) : nullptr;
        if (other && passesThrough(*fighter, *other, *area)) continue;
        const auto edge = area->type == AreaData::TYPE_RECT ? meetBox(*mover, *owner, *area, src, dest)
                                                            : meetCircle(*mover, *owner, *area, src, dest);
        if (edge) return {.edge = edge};
        // Looks up the next id afresh, as a push may have erased the entry the iterator stood on:
        // after id 3, with 7 gone, it goes on at 9.
        next = heightAreas_.upper_bound(area->id);
    }
    return ForbiddenArea::instance().IsCanThrough(groundPoint(src), groundPoint(dest), playID, TERRAIN, ignorfan);
}

// Walks in probes of 5, because IsArrived judges a body by the ends of a step and a long stride
// could leap over it. The last point that passed is returned.
Vec3 Map::CoordAvaible(const Vec3& src, const Vec3& dest, const std::string& playID, bool igoreHeightArea) const
{
    const auto passes = [&](const Vec3& from, const Vec3& to) {
        return IsArrived(to, from, playID, igoreHeightArea).can;
    };
    const double length = MathFun::groundDistance(src, dest);
    // Written with a negation so that a length that is not a number ends here too.
    if (!(length >= shortestWalk) || std::isinf(length)) return src;
    if (length <= probingStep) return passes(src, dest) ? dest : src;

    const auto step = (dest - src) * (probingStep / length);
    for (int i = 1;; ++i) {
        // A way of 12 is probed from 0 to 5, 5 to 10 and 10 to 12. Both points are reckoned from
        // src, so rounding errors do not add up.
        const auto last = src + step * (i - 1), next = src + step * i;
        if (!passes(last, next)) return last;
        if ((i + 1) * probingStep >= length) return passes(last, dest) ? dest : next;
    }
}

// --- The areas of models

void Map::AddHeightArea(const rt::Ref<AreaData>& area)
{
    if (area->addHeight == 0)
        heightAreas_[area->id] = area;
    else
        ForbiddenArea::instance().AddHeightArea(area);
}

void Map::DelHeightArea(int id)
{
    // The id does not tell which of the two keeps the area, so both are asked.
    heightAreas_.erase(id);
    ForbiddenArea::instance().DelHeightArea(id);
}

void Map::SetHeightAreaVaild(const std::string& own, bool valid)
{
    AreaData::setValid(heightAreas_, own, valid);
    ForbiddenArea::instance().SetHeightAreaVaild(own, valid);
}

} // namespace game::world
