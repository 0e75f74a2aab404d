/*
 * Decides whether a mover may stand at a point and how high the ground is there, from stop-map
 * triangles and from pictures of each floor. Triangles are kept per terrain key, while the height
 * pictures, the forbidding pictures and the model are shared by the terrains. Height questions
 * first refill hightVec for their point, and heightBetweenFloors relies on that refill having been
 * made for the same x and z. IsCanThrough picks a floor by height, searches its triangles and
 * remembers where each mover was found; isCanMove asks the pictures first and the triangles
 * second.
 */
#include "world/forbiddenArea/ForbiddenArea.h"

#include "world/constant/DefResObj.h"
#include "world/lib/MathFun.h"
#include "world/manager/SceneManager.h"
#include "world/object/SceneObject.h"

namespace game::world {

namespace {

constexpr double stepLimit = DefResObj::maxStepY;
const ForbiddenArea::Floor noFloor;

// A negative index turns into a huge unsigned one and so also ends at noFloor, whose empty groups
// hold no point.
const ForbiddenArea::Floor& floorOf(std::span<const ForbiddenArea::Floor> floors, int index)
{
    return std::size_t(index) < floors.size() ? floors[std::size_t(index)] : noFloor;
}

// The edge at which the way leaves the ground, for fighters to slide along. The edges between two triangles are passed
// over: whoever slid along one of those would stick at every corner of a straight wall.
std::optional<Passage::Edge> wallOnTheWay(const TriangleGroup& group, const rt::Point& from, const rt::Point& to)
{
    // Twelve halvings shrink the stretch between inside and outside to 1/4096 of the move: 40
    // units become about 0.01.
    constexpr int halvings = 12;
    int last = group.find(from);
    if (last < 0) return {};
    auto inside = from, outside = to;
    for (int i = 0; i < halvings; ++i) {
        const rt::Point between{(inside.x + outside.x) / 2, (inside.y + outside.y) / 2};
        const int found = group.find(between);
        (found < 0 ? outside : inside) = between;
        // Keeps the triangle of the inner end, since the edge looked for below belongs to the last
        // triangle before the ground ends.
        if (found >= 0) last = found;
    }
    const auto& corners = group[last].corners;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        const auto &a = corners[i], &b = corners[(i + 1) % corners.size()];
        if (MathFun::is_intersect(a, b, inside, outside)) return {{a, b}};
    }
    return {};
}

double mapOffsetOf(const std::string& roleKey)
{
    const auto fighter = SceneManager::instance().GetFighter(roleKey);
    return fighter ? fighter->GetMapOffsetY() : 0;
}

} // namespace

// --- What it is made of

void ForbiddenArea::AddForbiddenData(const std::string& key, const rt::Value& stopMap, const Layers& layers,
                                     bool refresh)
{
    // A known key without refresh only becomes the current one. Otherwise everything is parsed
    // into locals first, because each of these steps can throw, and the members are replaced only
    // afterwards. A layer that is not given keeps the one already loaded.
    if (refresh || !forbiddenData_.contains(key)) {
        auto heights = layers.heights ? HightBitmapUse::readAll(layers.heights->view()) : heights_;
        auto forbidding = layers.forbidding ? ForbiddingBitmapUse::readAll(layers.forbidding->view()) : forbidding_;
        // Once there is a model it stays, even on a refresh, until RemoveForbiddenData has taken
        // the last key from it.
        auto model = model_ || layers.model.isNothing() ? model_ : HighDegreeModel::parse(layers.model);
        std::vector<Floor> floors;
        // Without height pictures there is still one floor, made from "triangle0" and
        // "trianglefan0".
        for (int floor = 0; floor < std::max(int(heights.size()), 1); ++floor)
            floors.push_back(
                {TriangleGroup(stopMap[getIndexTriKey(floor)]), TriangleGroup(stopMap[getIndexTriKey(floor, true)])});

        if (model && !std::ranges::count(model->keyArr, key)) model->keyArr.push_back(key);
        // Replaces the movers along with the floors, as their triangle indices would point into
        // the old groups.
        forbiddenData_[key] = {std::move(floors)};
        heights_ = std::move(heights);
        forbidding_ = std::move(forbidding);
        model_ = std::move(model);
        curPtUByteArray = layers.pointUse;
    }
    nowForbiddenKey = key;
}

void ForbiddenArea::RemoveForbiddenData(const std::string& key)
{
    forbiddenData_.erase(key);
    // The pictures are dropped for the remaining terrains too, so the floors their movers were
    // assigned by height no longer hold.
    for (auto& [name, terrain] : forbiddenData_)
        terrain.movers.clear();
    if (model_) std::erase(model_->keyArr, key);
    if (model_ && model_->keyArr.empty()) model_.reset();
    heights_.clear();
    forbidding_.clear();
    curPtUByteArray = nullptr;
}

std::string ForbiddenArea::getIndexTriKey(int floor, bool isFan)
{
    return rt::textOf("triangle", isFan ? "fan" : "", floor);
}

std::span<const ForbiddenArea::Floor> ForbiddenArea::floors() const
{
    const auto terrain = forbiddenData_.find(nowForbiddenKey);
    if (terrain == forbiddenData_.end()) return {};
    return terrain->second.floors;
}

// --- Heights

void ForbiddenArea::refreshHightVec(double x, double z)
{
    hightVec.clear();
    if (model_)
        for (auto& layer : heights_)
            hightVec.push_back(layer.highUseNum = layer.heightAt(*model_, x, z));
    std::ranges::sort(hightVec);
    // With at least one entry, callers may use front() and back() unchecked.
    if (hightVec.empty()) hightVec.push_back(0);
}

// Gives nothing below the lowest floor and from the highest one upwards; the callers then choose
// for themselves. With floors at 0 and 100, a height of 30 gives 100 if stepLimit is more than 70,
// and 0 otherwise.
std::optional<double> ForbiddenArea::heightBetweenFloors(double height) const
{
    const auto above = std::ranges::upper_bound(hightVec, height);
    if (above == hightVec.begin() || above == hightVec.end()) return {};
    return *above - height < stepLimit ? *above : above[-1];
}

ForbiddenArea::FloorHeight ForbiddenArea::GetHeight(const GroundPoint& point)
{
    refreshHightVec(point.x, point.z);
    const double nearest = point.height <= hightVec.front() ? hightVec.front() : hightVec.back();
    const double height = heightBetweenFloors(point.height).value_or(nearest);
    // Comparing doubles for equality works here, as the height is a copy of some layer's
    // highUseNum. Of two floors at the same height the first layer wins, and without layers the
    // index is 0.
    const auto layer = std::ranges::find(heights_, height, &HightBitmapUse::highUseNum);
    return {layer == heights_.end() ? 0 : int(layer - heights_.begin()), height};
}

double ForbiddenArea::heightOfFloor(int floor, double x, double z) const
{
    return model_ && std::size_t(floor) < heights_.size() ? heights_[std::size_t(floor)].heightAt(*model_, x, z) : 0;
}

double ForbiddenArea::GetHeightForRout(double x, double z, double height)
{
    refreshHightVec(x, z);
    // Unlike GetHeight, a point below all floors gets the highest one, unless the lowest is less
    // than a step away and the highest is not.
    const auto isNear = [height](double floor) { return std::abs(height - floor) < stepLimit; };
    const bool takesLowest = !isNear(hightVec.back()) && isNear(hightVec.front());
    return heightBetweenFloors(height).value_or(takesLowest ? hightVec.front() : hightVec.back());
}

ForbiddenArea::Headroom ForbiddenArea::getMaxHight(double x, double y, double z, double roleHeight, double displacement)
{
    // The ground is sought from the height before the rise; otherwise a floor just passed would
    // count as ground and not as a ceiling. With ground at 0, a ceiling at 100, y 50 and
    // roleHeight 60, the head would reach 110, so the answer is 40.
    const double ground = GetHeightForRout(x, z, y - displacement);
    for (const double ceiling : hightVec)
        if (ceiling > ground && y + roleHeight > ceiling) return {false, ceiling - roleHeight};
    return {true, y};
}

// --- Moves

Passage ForbiddenArea::IsCanThrough(const GroundPoint& last, const GroundPoint& now, const std::string& roleKey,
                                    const std::string& dataKey, bool ignorfan)
{
    const auto& key = dataKey.empty() ? nowForbiddenKey : dataKey;
    const auto terrain = forbiddenData_.find(key);
    if (terrain == forbiddenData_.end()) throw rt::Error("没有这个禁行数据：" + key);

    const auto ground = GetHeight(now);
    const auto [known, isFirst] = terrain->second.movers.try_emplace(roleKey);
    auto& mover = known->second;
    // A triangle index means something only within one floor's group, so a change of floor forgets
    // it.
    if (!isFirst && mover.floor != ground.hightIndex) mover = {.floor = ground.hightIndex};

    const auto& floor = floorOf(terrain->second.floors, mover.floor);
    // A fan refuses without an edge to slide along, and leaves the mover's last triangle as it
    // was.
    if (!ignorfan && floor.fans.find({now.x, now.z}) >= 0) return {};
    auto passage = enter(floor.walkable, mover, {last.x, last.z}, {now.x, now.z});
    // Ground that lies a full step or more above the last height is a refusal as well, and the
    // edge goes with it. The mover's triangle has been updated by then.
    if (ground.highNum + mapOffsetOf(roleKey) >= last.height + stepLimit) passage = {};
    passage.highNum = ground.highNum;
    return passage;
}

// First the mover's last triangle and its neighbours are searched: he is nearly always there.
Passage ForbiddenArea::enter(const TriangleGroup& group, Mover& mover, const rt::Point& from, const rt::Point& to)
{
    const auto* last = mover.lastTriangle < 0 ? nullptr : &group[mover.lastTriangle];
    const auto search = [&] {
        if (!last) return group.find(to);
        if (last->contains(to)) return mover.lastTriangle;
        const auto next = std::ranges::find_if(last->nextTo, [&](int index) { return group[index].contains(to); });
        return next == last->nextTo.end() ? group.find(to) : *next;
    };
    if (const int found = search(); found >= 0) {
        mover.lastTriangle = found;
        return {.can = true};
    }

    // After a refusal lastTriangle stays, so the next try starts from where the mover still
    // stands.
    return {.edge = last ? wallOnTheWay(group, from, to) : std::nullopt};
}

bool ForbiddenArea::isCanMove(double x, double y, double z)
{
    // With no forbidding pictures or no model, nothing is refused here.
    if (forbidding_.empty() || !model_) return true;
    const int index = GetHeight({x, z, y}).hightIndex;
    if (std::size_t(index) >= forbidding_.size()) return false;
    // A set bit settles it. Otherwise the point must lie in a walkable triangle and outside the
    // fans of the current terrain.
    if (forbidding_[std::size_t(index)].bitAt(*model_, x, z)) return true;
    const auto& floor = floorOf(floors(), index);
    return floor.fans.find({x, z}) < 0 && floor.walkable.find({x, z}) >= 0;
}

} // namespace game::world
