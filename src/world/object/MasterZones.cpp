// The zones that tell a level where the player stays, and the timers that tell when he stands still.
#include "world/object/Master.h"

#include "runtime/scene/Shapes.h"
#include "utils/math/MathEx.h"
#include "world/World.h"
#include "world/game/GameBase.h"
#include "world/manager/SceneManager.h"
#include "world/map/Map.h"

namespace game::world {

namespace {

using Vec3 = rt::scene::Vec3;
// Alpha and height above the ground of the plate that drawPlate lays down for a zone.
constexpr double plateAlpha = 0.5, plateLift = 10;

// A flag in the config of the running level; without a level it counts as unset.
bool levelSays(const char* key)
{
    const auto& level = SceneManager::instance().currentGame;
    return level && level->config[key].truthy();
}

class SceneArea final : public rt::Counted
{
public:
    // A missing or zero jiange becomes 1, so that the counter in checkZones, which is raised
    // before it is compared, can meet it. A missing or zero power becomes 10000, which puts the
    // zone above a "stop" of lower power.
    SceneArea(std::string id, double time, const rt::Value& data)
        : id(std::move(id)),
          time(time),
          power(rt::toInt(data["power"].orFalsy(10000))),
          jiange(rt::toInt(data["jiange"].orFalsy(1))),
          stop(data["stop"].truthy()),
          othermaster(data["othermaster"].truthy()),
          min_(boundOf(data, "minX"), boundOf(data, "minY"), boundOf(data, "minZ")),
          max_(boundOf(data, "maxX"), boundOf(data, "maxY"), boundOf(data, "maxZ")),
          pivot_{boundOf(data, "centerX"), boundOf(data, "centerZ")},
          rotationY_(rt::finiteOr(data["rotationY"], 0))
    {
        // Without all four bounds in x and z there is no width or depth to draw, so such a zone
        // gets no plate even when a colour is given.
        if (isBounded() && (data["color"].truthy() || levelSays("debug_showArea")))
            drawPlate(rt::toUint(data["color"]));
    }

    // A bound that is missing is no number, beyond which nothing lies.
    bool contains(const Vec3& place) const
    {
        // A place exactly on a bound is outside. Height is tested the same way for turned zones,
        // as the turn is about the vertical axis.
        if (place.y <= min_.y || place.y >= max_.y) return false;
        // The negation matters: a comparison with a missing bound is false, so it excludes
        // nothing. Written as a chain of "greater than min and less than max", one missing bound
        // would shut out every place.
        if (!isTurned()) return !(place.x <= min_.x || place.x >= max_.x || place.z <= min_.z || place.z >= max_.z);
        const auto [x, z] = middle();
        // The offset from the middle is turned into the zone's own axes, so half the width and
        // depth suffice as limits: for a width of 100, u must lie strictly between -50 and 50.
        const auto [u, v] = MathEx::Rotation(place.x - x, place.z - z, rotationY_);
        return std::abs(u) < width() / 2 && std::abs(v) < depth() / 2;
    }

    // The flag reaches walks that still hold a copied list. The plate is taken out of its field
    // first, so a second call finds nothing to dispose of.
    void remove()
    {
        isRemoved = true;
        if (plate_) std::exchange(plate_, nullptr)->dispose();
    }

    const std::string id;
    const double time;
    const int power, jiange;
    const bool stop, othermaster;
    // Counts tests, not steps: with jiange 5 and time 3 the zone reports after about 15 steps
    // inside. It stops rising once it has reached time.
    double stayTime = 0;
    int sinceTest = 0;
    bool isRemoved = false;

private:
    static double boundOf(const rt::Value& data, const char* key) { return rt::toNumber(data[key].orElse(notGiven)); }
    double width() const { return max_.x - min_.x; }
    double depth() const { return max_.z - min_.z; }
    // One missing bound in x or z makes the whole sum no number. The bounds in y play no part.
    bool isBounded() const { return !std::isnan(width() + depth()); }
    // A zone with an open side has no middle to turn about, so its rotationY is ignored.
    bool isTurned() const { return rotationY_ != 0 && isBounded(); }
    // In these points y holds the world's z.
    bool hasPivot() const { return !std::isnan(pivot_.x + pivot_.y); }

    // A pivot is the middle of the edge from which the zone reaches out.
    rt::Point middle() const
    {
        if (!isTurned() || !hasPivot() || levelSays("newquyu")) return {min_.x + width() / 2, min_.z + depth() / 2};
        // Turned by the opposite of the angle in contains(), so that there the pivot comes out at
        // u = 0 and v = minus half the depth, on the zone's edge.
        const auto reach = MathEx::Rotation(0, depth() / 2, -rotationY_);
        return {pivot_.x + reach.x, pivot_.y + reach.y};
    }

    void drawPlate(std::uint32_t color)
    {
        plate_ = rt::make<rt::scene::Mesh>(rt::make<rt::scene::PlaneGeometry>(width(), depth()),
                                           rt::make<rt::scene::ColorMaterial>(color, plateAlpha));
        const auto [x, z] = middle();
        // The ground is measured at the pivot if there is one, though the plate itself lies at the
        // middle.
        const auto sample = hasPivot() ? pivot_ : middle();
        plate_->setPosition({x, Map::instance().GetHeight(sample.x, 0, sample.y) + plateLift, z});
        plate_->setRotationY(rotationY_);
        if (World::defaultView) World::defaultView->scene()->addChild(plate_);
    }

    const Vec3 min_, max_;
    const rt::Point pivot_;
    const double rotationY_;
    rt::Ref<rt::scene::Mesh> plate_;
};

struct StaticTime final : rt::Counted
{
    // The place at creation is the first one compared, so standing counts from the moment the
    // timer is added.
    StaticTime(std::string id, double time, const Vec3& place) : id(std::move(id)), time(time), last(place) {}
    const std::string id;
    const double time;
    Vec3 last;
    double stayTime = 0;
    bool isRemoved = false;
    void remove() { isRemoved = true; }
};

// Listeners add and remove while these are walked, so a walk takes a copy and passes over what is removed.
struct Watched
{
    // sceneAreaVec holds the zones in force; candidates holds those whose test fell due in the
    // latest checkZones and found him inside.
    std::vector<rt::Ref<SceneArea>> sceneAreaVec, candidates;
    std::vector<rt::Ref<StaticTime>> staticTime;
};
Watched& watched() { return rt::singleton<Watched>(); }

template <class T>
auto byId(std::vector<rt::Ref<T>>& list, const std::string& id)
{
    return std::ranges::find_if(list, [&](const auto& one) { return one->id == id; });
}

template <class T>
void removeFrom(std::vector<rt::Ref<T>>& list, const std::string& id)
{
    // An unknown id is ignored. The entry is marked before it is erased, because afterwards the
    // iterator is no longer valid.
    const auto known = byId(list, id);
    if (known == list.end()) return;
    (*known)->remove();
    list.erase(known);
}

} // namespace

// --- Zones

void Master::AddSceneArea(const std::string& id, double time, const rt::Value& data)
{
    // A second zone with a known id is dropped, and the first keeps its time and data. To change a
    // zone, delete it first.
    auto& zones = watched().sceneAreaVec;
    if (byId(zones, id) == zones.end()) zones.push_back(rt::make<SceneArea>(id, time, data));
}

// Sends no "sceneArea" for leaving, even if he stands inside.
void Master::DelSceneArea(const std::string& id) { removeFrom(watched().sceneAreaVec, id); }

void Master::huifuquyu()
{
    // A zone that has already reported him will do so again after its full time. If he leaves
    // before the next count, nothing is sent, since stayTime is 0.
    for (const auto& zone : watched().candidates)
        zone->stayTime = 0;
}

void Master::checkZones()
{
    // The event goes out from the player, with this fighter's id as sid. Without a player it is
    // lost, but the counters still move on.
    const auto tell = [this](const SceneArea& zone, int isInside) {
        if (const auto player = master.lock())
            player->dispatchEvent(WorldEvent::SCENE_AREA, rt::record({{"id", zone.id}, {"sid", id}, {"in", isInside}}));
    };
    const auto place = horse() ? horse()->position() : position();
    // Two passes are needed: the highest "stop" must be known before anything is counted, and it
    // may belong to the last zone in the list. -1 means that none was found.
    int highestStop = -1;
    watched().candidates.clear();
    for (const auto& zone : std::vector(watched().sceneAreaVec)) {
        if (zone->isRemoved || (zone->othermaster && zone->id.find(id) == std::string::npos)) continue;
        // With jiange 3, two steps pass over the zone and the third tests it.
        if (++zone->sinceTest != zone->jiange) continue;
        zone->sinceTest = 0;
        if (zone->contains(place)) {
            if (zone->stop) highestStop = std::max(highestStop, zone->power);
            watched().candidates.push_back(zone);
        } else if (std::exchange(zone->stayTime, 0) != 0) {
            // Sent once any test was counted, even if stayTime had not reached time, so a leaving
            // can arrive without an entry before it.
            tell(*zone, 0);
        }
    }
    // With a "stop" of power 50, a zone of power 20 keeps its count but does not add to it, while
    // one of 50 or more goes on. The entry is sent on the test that brings stayTime up to time,
    // and not again while he stays. A listener may delete zones during this walk, hence the second
    // look at isRemoved.
    for (const auto& zone : std::vector(watched().candidates))
        if (!zone->isRemoved && zone->power >= highestStop && zone->stayTime < zone->time &&
            ++zone->stayTime >= zone->time)
            tell(*zone, 1);
}

// --- Timers

void Master::AddStaticTime(const std::string& timerId, double time) const
{
    // As with zones, a known id keeps its old timer and its count.
    auto& timers = watched().staticTime;
    if (byId(timers, timerId) == timers.end()) timers.push_back(rt::make<StaticTime>(timerId, time, position()));
}

void Master::DelStaticTime(const std::string& id) { removeFrom(watched().staticTime, id); }

void Master::checkTimers()
{
    for (const auto& timer : std::vector(watched().staticTime)) {
        if (timer->isRemoved) continue;
        // Stores the new place while comparing the old one. The comparison is exact, so the
        // smallest shift counts as a move.
        const bool stands = std::exchange(timer->last, position()) == position();
        // With time 3, the third step at rest sends static 1 and further rest sends nothing. The
        // first move after that sends static 0; a move after only two steps resets the count
        // silently.
        const bool isNews = stands ? timer->stayTime < timer->time && ++timer->stayTime >= timer->time
                                   : std::exchange(timer->stayTime, 0) >= timer->time;
        if (isNews) dispatchEvent(WorldEvent::STATIC, rt::record({{"id", timer->id}, {"static", int(stands)}}));
    }
}

void Master::dropZonesAndTimers()
{
    // The shared lists are emptied before anything is marked, and the marks stop walks that still
    // run over copies.
    const auto all = std::exchange(watched(), {});
    for (const auto& zone : all.sceneAreaVec)
        zone->remove();
    for (const auto& timer : all.staticTime)
        timer->remove();
}

} // namespace game::world
