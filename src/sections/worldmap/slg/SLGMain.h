// The root of the map's engine: it builds an area and takes it down, drives it from frame to frame, says what a touch
// does, and starts the fights that the player's cities name.
#pragma once

#include "runtime/display/Sprite.h"
#include "runtime/scene/View.h"
#include "utils/Subscriptions.h"

#include <unordered_set>

namespace game {

class CitySpr;
struct OneTouch;

class SLGMain final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "SLGMain";
    static constexpr int CAMPAIGN = 0, PVP = 1;
    static SLGMain& getInstance() { return rt::singleton<SLGMain>(); }

    rt::Key nowArea; // written before init; none while no area is loaded
    int areaType = CAMPAIGN;
    bool showsCampaign() const { return nowArea && areaType == CAMPAIGN; }
    rt::Key mainCity() const; // the player's on this map, or none

    void init(const rt::Ref<rt::scene::View>& view, rt::Sprite& bottom, rt::Sprite& top);
    void dispose();

    // --- Fights. One is started once, until the map is entered anew.
    void cheakFight(const rt::Value& cityObj, const rt::Key& cityKey, const rt::Key& area);
    bool isNormalFightExist() const;

private:
    friend SLGMain& rt::singleton<SLGMain>();
    SLGMain() = default;

    void placeCamera();
    void saveLookAt() const;
    void onFrame();
    void onTouch(const rt::Key& type, const OneTouch& touch);
    void onCity(CitySpr& sprite) const;
    void onData(const DataChange& change);
    void cheakAllFights();
    void returnToBattleFight();

    rt::Ref<rt::scene::View> view_;
    std::int64_t lastFrameMs_ = 0;
    bool wasMoving_ = false;
    std::unordered_set<rt::Key> startedFights_, askedFights_;
};

} // namespace game
