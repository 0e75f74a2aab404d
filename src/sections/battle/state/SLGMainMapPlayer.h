// What is seen of a battle: its painted land with camps and forts, the riders on it, and the rings that show where one
// of them may go. It keeps its picture until it is told to refresh, so that an action is seen before its outcome.
#pragma once

#include "basic/usrdtsystem/rules/Board.h"
#include "sections/battle/state/SLGRider.h"
#include "sections/worldmap/slg/MapLand.h"
#include "utils/Subscriptions.h"

namespace game {

struct OneTouch;

// The world map's camera and its touches, lent to the battle.
class SLGCameraCtrl final : public rt::Counted
{
public:
    static SLGCameraCtrl& instance() { return rt::singleton<SLGCameraCtrl>(); }
    using Tap = rt::Handler<void(const rt::scene::Vec3& ground)>;

    void init(const rt::Rect& places, const Tap& tap); // shows all of them
    void dispose();

private:
    void onTouch(const rt::Key& type, const OneTouch& touch);

    Tap tap_;
    std::optional<double> scaleBefore_; // while it has the camera
};

class SLGMainMapPlayer final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "SLGMainMapPlayer";
    static SLGMainMapPlayer& instance() { return rt::singleton<SLGMainMapPlayer>(); }

    void prepareLoadRes() const;
    void resetMap();
    void dispose();
    void sleepToFighting();
    void wakeUpFromFighting();
    bool isAsleep() const { return isAsleep_; }

    // --- Riders
    void refreshRiders();
    rt::Ref<SLGRider> getRiderFromStandCityKey(const rt::Key& cityKey) const; // or none
    std::vector<rt::Ref<General>> generalsAt(const rt::Key& cityKey) const;   // in the record; the leader first
    void ride(const std::vector<rt::Key>& path, bool stopsShort);
    bool isRiding() const { return bool(moving_); }

    // --- Pointing out
    using Moves = std::vector<std::pair<rt::Key, rules::Board::Move::Kind>>;
    void showMoves(const Moves& moves);
    void lookAt(const rt::Key& cityKey) const; // moves no further than to show it well
    rt::Point getCityXY(const rt::Key& cityKey) const;

private:
    friend SLGMainMapPlayer& rt::singleton<SLGMainMapPlayer>();
    SLGMainMapPlayer() = default;

    struct Place
    {
        MapModel model;
        MapMarker prize;
        rt::Ref<rt::Node2D> prizeLabel;
    };

    void addPlaces();
    void refreshPrizes();
    void enterStage();
    void leaveStage();
    void onFrame();
    void onTap(const rt::scene::Vec3& ground) const;

    const rt::Ref<rt::scene::Container> container_ = rt::make<rt::scene::Container>();
    const rt::Ref<rt::Sprite> layer_ = rt::make<rt::Sprite>();
    rt::Ref<MapLand> land_;
    std::unordered_map<rt::Key, Place> places_;
    std::unordered_map<rt::Key, rt::Ref<SLGRider>> riders_; // by where they stand
    std::vector<rt::Ref<rt::scene::Mesh>> rings_;
    rt::Ref<SLGRider> moving_;
    RoadLine line_;
    std::int64_t lastFrameMs_ = 0;
    bool isAsleep_ = false;
};

} // namespace game
