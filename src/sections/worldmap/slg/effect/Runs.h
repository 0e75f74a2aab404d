// Those who ride over the map: generals, for whom everything waits, and the givers of missions, for whom nothing does.
#pragma once

#include "sections/worldmap/slg/road/RoadLineManager.h"
#include "sections/worldmap/slg/ui/MapParts.h"

#include <list>

namespace game {

// A mounted figure under a pennant. He gallops along his way for one to three seconds, however long it is.
class Rider final : public rt::Counted
{
public:
    Rider(const rt::Ref<rt::scene::Container>& land, const std::string& lord, double size = 1);
    ~Rider() override;

    void takeHorse(bool isWhite);
    void standAt(const rt::scene::Vec3& place, int east); // he looks that way: 1 or -1
    void setOff(std::vector<rt::scene::Vec3> way);
    bool ride(double ms); // false once he has arrived, and while he stands
    const rt::scene::Vec3& place() const { return stand_->position(); }

private:
    void mount();
    void inHisColour(MapModel& model);
    void put(const rt::scene::Vec3& place, const rt::scene::Vec3& heading);

    std::optional<Route> route_;
    const std::string id_, lord_;
    double ms_ = 0;
    bool facesWest_ = false, isWhite_ = false;
    const rt::Ref<rt::scene::Container> stand_ = rt::make<rt::scene::Container>();
    MapModel horse_, man_, pennant_;
    MapMarker dust_;
};

class HorseRunManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "HorseRunManager";
    static HorseRunManager& instance() { return rt::singleton<HorseRunManager>(); }

    using Arrived = rt::Handler<void()>; // in any case: at once without a road, and when the ride is cut short
    void run(const rt::Key& from, const rt::Key& to, const Arrived& arrived = {}, bool cameraFollows = false);
    void update(double ms);
    void clear();

    bool isRunning() const { return !runs_.empty(); }
    std::optional<rt::scene::Vec3> place() const; // of the first rider

private:
    friend HorseRunManager& rt::singleton<HorseRunManager>();
    HorseRunManager() = default;

    struct Run
    {
        rt::Ref<Rider> rider;
        std::string line;
        Arrived arrived;
        bool cameraFollows;
    };
    void end(std::list<Run> ended);

    std::list<Run> runs_;
};

class MissionRunManager final : public rt::Counted
{
public:
    static constexpr auto ARRIVED = "missionRunOkEvent"; // notice {tar: the city}
    static MissionRunManager& instance() { return rt::singleton<MissionRunManager>(); }

    void showMissMove(const rt::Key& missId, const rt::Key& from, const rt::Key& to);
    bool isExist(const rt::Key& missId) const { return std::ranges::count(runs_, missId, &Run::missId); }
    bool isRunning() const { return !runs_.empty(); }
    void update(double ms);
    void clear() { runs_.clear(); }

private:
    friend MissionRunManager& rt::singleton<MissionRunManager>();
    MissionRunManager() = default;

    struct Run
    {
        rt::Key missId, to;
        rt::Ref<Rider> rider;
    };
    std::vector<Run> runs_;
};

} // namespace game
