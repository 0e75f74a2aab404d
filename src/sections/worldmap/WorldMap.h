// Where the player is when no window is open: over his own land, or over the world that all players share. The screen
// enters an area, plays what a fight has left for it, leads a new player's first steps, and tells the engine (slg/) how
// much of the map other screens leave.
#pragma once

#include "core/StagePlan.h"
#include "utils/Subscriptions.h"

namespace game {

class WorldMap final : public Section, Subscriptions
{
public:
    static const rt::Key NAME;
    static WorldMap& instance() { return rt::singleton<WorldMap>(); }

    // What he comes for begins when the area shows: {type "mission", missId, cityKey}. What a fight has left for him is
    // in Fight::backMapDo.
    static const rt::Key& currentArea();
    static void goArea(const rt::Key& area, const rt::Value& doArr = {});
    static void backCurrentArea(const rt::Value& doArr = {}) { goArea(currentArea(), doArr); }
    static rt::Value createParam(int areaType, const rt::Key& area, const rt::Value& doArr = {});

    void forceToCity(const rt::Key& cityKey); // from whatever screen
    void dispatchMissMove(const rt::Key& missId, const rt::Key& from, const rt::Key& to) const;
    void dispatchCityKeyMissChange(const rt::Key& cityKey);
    void startPlayCityMov(const rt::Key& area, const rt::Key& cityKey);
    void refreshGuideMiss();
    bool hasBanner() const;             // of a conquest: it is due, or shows
    void follow(const StagePlan& plan); // what other screens leave of it

    bool reset(const rt::Value& actPar) override;
    void initComplete() override;
    bool dormant(const rt::Key& nextSecName) override;
    void stop(bool dispose) override;
    bool tryDoEscapeEvtFun() override; // opens the settings, where the ways out are
    TopBarType::Word getTopBarValue() const override;
    BotBarType::Word getBottomBarValue() const override { return BotBarType::TIANXIA; }

    // A step names its city by "cityKey", or with "gid" there, by the id of one of the player's generals. One with
    // "tax" is passed over while that city has none to give.
    rt::Value getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y) override;
    std::optional<rt::Rect> getGuideRect(const rt::Value& step) override;
    bool isGuideTouch(int x, int y, const rt::Value& step) override;
    void resetGuideObj(const rt::Value& step) override;

private:
    friend WorldMap& rt::singleton<WorldMap>();
    WorldMap();

    bool isOnTop() const;
    bool isCurrent() const;
    void askFor(const rt::Key& area);
    void enterMap(const rt::Key& area);
    void after(int frames, void (*work)());
    void runActions();
    bool mayRun(const rt::Value& action) const;
    void runAction(const rt::Value& action);
    void offerChapterPrize();
    void checkPlayCityMov();
    void stopPlayCityMov();
    void checkGuideTime();
    void guideMission(const rt::Key& missId) const;

    void doUsrChangeIfRelated(const DataChange& change);
    void standBehindPanel();
    void onGuideHidden();

    bool isDisposed_ = true;
    rt::Key wantedArea_; // a download that ends late may be for another
    rt::Key playCityMovCityKey_;
    int checkTimes_ = 0;
    bool hasGetCityMov_ = false, checkMissGuide_ = true, canCheck_ = true;
};

} // namespace game
