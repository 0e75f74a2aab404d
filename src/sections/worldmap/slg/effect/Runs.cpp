#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/gameSetting/MapSwitches.h"

#include "basic/usrdtsystem/UCityList.h"
#include "sections/worldmap/slg/MapTextures.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/road/RoadFun.h"
#include "sections/worldmap/slg/state/EffectState.h"
#include "utils/math/MathEx.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

constexpr double paceOfHorse = 0.65, shortestMs = 1000, longestMs = 3000; // units for each ms
constexpr double riderScale = 1.15, riderLean = 38; // degrees away from the camera, which so sees a rider's side
constexpr double followMs = 250;

std::vector<rt::scene::Vec3> wayBetween(const rt::Key& from, const rt::Key& to)
{
    return RoadFun::pointsBetween(SLGMain::getInstance().nowArea, from, to);
}

rt::Ref<Rider> riderOn(std::vector<rt::scene::Vec3> way, const std::string& lord)
{
    const auto rider = rt::make<Rider>(SLGDraw::getInstance().container(), lord);
    rider->setOff(std::move(way));
    return rider;
}

std::string nextId()
{
    static int riders = 0;
    return rt::textOf("rider", ++riders);
}

} // namespace

// --- One rider

Rider::Rider(const rt::Ref<rt::scene::Container>& land, const std::string& lord, double size)
    : id_(nextId()),
      lord_(lord),
      horse_(60)
{
    size *= riderScale;
    stand_->setScale(size, size, size);
    stand_->setRotationX(riderLean);
    land->addChild(stand_);

    horse_.show(id_, "fight/role/hongma", stand_);
    horse_->addEventListener("complete", rt::handler(this, &Rider::mount));
    if (horse_->body()) mount();
}

Rider::~Rider()
{
    dust_.remove();
    for (MapModel* model : {&pennant_, &man_, &horse_})
        model->release();
    stand_->removeFromParent();
}

void Rider::mount()
{
    if (man_) return;
    const auto saddle = horse_->carried.GetSkeletonPoseSprite("Bone_Saddle");
    man_.show(id_ + "_man", "fight/map/rider", saddle);
    inHisColour(man_);

    pennant_.show(id_ + "_pennant", "fight/map/city/flag", saddle);
    pennant_->moveTo({-24, 20, 0});
    pennant_->PlayAction("ready2", {.angle = 90});
    inHisColour(pennant_);
    takeHorse(isWhite_);
}

void Rider::inHisColour(MapModel& model)
{
    const auto dress = [this, &model] {
        model->skin.SetOneTextureByName(textOrEmpty(FlagTextureManager::rowOfOwner(lord_)["texture"]), "body", 0);
    };
    if (model->body()) dress();
    model->addEventListener("complete", rt::handler(this, dress));
}

void Rider::takeHorse(bool isWhite)
{
    isWhite_ = isWhite;
    if (horse_->body()) horse_->skin.SetOneTextureByName(isWhite ? "PIC1.PNG" : "PIC.PNG", {}, -1);
}

void Rider::standAt(const rt::scene::Vec3& place, int east)
{
    route_.reset();
    dust_.remove();
    horse_->PlayAction("ready", {.angle = 0});
    put(place, rt::scene::Vec3(east, 0, -0.25));
}

void Rider::setOff(std::vector<rt::scene::Vec3> way)
{
    route_.emplace(std::move(way));
    ms_ = 0;
    horse_->PlayAction("run", {.angle = 0});
    dust_.show(true, {.name = "qmlz15", .zOffset = 0}, horse_);
    ride(0);
}

bool Rider::ride(double ms)
{
    horse_.advance(route_ ? ms * 1.4 : ms);
    pennant_.advance(route_ ? ms * 2 : ms);
    if (pennant_) pennant_->setRotationY(facesWest_ ? 180 : 0); // or its sign would be read from behind
    if (!route_) return false;

    const double share = (ms_ += ms) / std::clamp(route_->length() / paceOfHorse, shortestMs, longestMs);
    const double way = std::min(share, 1.0) * route_->length();
    put(route_->at(way), route_->headingAt(way));
    return share < 1;
}

void Rider::put(const rt::scene::Vec3& place, const rt::scene::Vec3& heading)
{
    stand_->setPosition(place + rt::scene::Vec3(0, 25, 0));
    horse_->setRotationY(-std::atan2(heading.z, heading.x) * MathEx::RADIAN_TO_ANGLE);
    facesWest_ = heading.x < 0;
}

// --- Generals

void HorseRunManager::run(const rt::Key& from, const rt::Key& to, const Arrived& arrived, bool cameraFollows)
{
    const auto way = wayBetween(from, to);
    if (way.empty() || MapSwitches::hidesRiders()) return arrived();

    if (runs_.empty()) SoundManager::instance().PlaySound("map_hooves");
    const std::string line =
        RoadLineManager::instance().showRoad(way.front(), way.back(), way, *SLGDraw::getInstance().container());
    const auto home = UCityList::instance().getCity(SLGMain::getInstance().nowArea, from);
    const std::string lord = home->masterId(); // under whose flag they ride
    runs_.push_back({riderOn(way, lord), line, arrived, cameraFollows});
    EffectState::setEffectState(NAME, EffectState::HORSERUN);
}

void HorseRunManager::update(double ms)
{
    std::list<Run> ended;
    for (auto next = runs_.begin(); next != runs_.end();) {
        const auto run = next++;
        if (run->rider->ride(ms)) continue;
        const auto& place = run->rider->place();
        MapMarker::play({.name = "qmlz2", .offsetX = place.x, .offsetZ = place.z}, SLGDraw::getInstance().container());
        ended.splice(ended.end(), runs_, run);
    }

    if (isRunning() && runs_.front().cameraFollows) {
        SlgCamera& camera = SlgCamera::getInstance();
        camera.lookAt(camera.nowCityVec + (*place() - camera.nowCityVec) * (1 - std::exp(-ms / followMs)));
    }
    end(std::move(ended));
}

void HorseRunManager::clear() { end(std::exchange(runs_, {})); }

void HorseRunManager::end(std::list<Run> ended)
{
    if (ended.empty()) return;
    if (runs_.empty()) EffectState::setEffectState(NAME, EffectState::NORMAL);
    for (Run& run : ended) {
        run.rider = nullptr;
        RoadLineManager::instance().clear(run.line);
        rt::guarded(NAME, run.arrived);
    }
}

std::optional<rt::scene::Vec3> HorseRunManager::place() const
{
    return isRunning() ? std::optional(runs_.front().rider->place()) : std::nullopt;
}

// --- Missions

void MissionRunManager::showMissMove(const rt::Key& missId, const rt::Key& from, const rt::Key& to)
{
    std::erase_if(runs_, [&](const Run& run) { return run.missId == missId; });
    if (auto way = wayBetween(from, to); !way.empty()) runs_.push_back({missId, to, riderOn(std::move(way), "")});
    SLGDraw::getInstance().missChange(from);
}

void MissionRunManager::update(double ms)
{
    std::vector<rt::Key> reached;
    std::erase_if(runs_, [&](const Run& run) {
        if (run.rider->ride(ms)) return false;
        reached.push_back(run.to);
        return true;
    });
    for (const rt::Key& city : reached)
        Notice::dispatchEvent(ARRIVED, rt::record({{"tar", city}}));
}

} // namespace game
