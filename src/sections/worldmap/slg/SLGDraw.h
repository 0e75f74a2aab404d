// What the map shows: the land and its cities, and what others may point out on it. While no area is loaded there are
// no cities, and so all of it does nothing.
#pragma once

#include "runtime/scene/View.h"
#include "sections/worldmap/slg/ui/CitySpr.h"

namespace game {

class MapLand;

class SLGDraw final : public rt::Counted
{
public:
    using Sprites = std::unordered_map<rt::Key, rt::Ref<CitySpr>>;
    using Arrived = rt::Handler<void()>;
    static constexpr auto NAME = "SLGDraw";
    static SLGDraw& getInstance() { return rt::singleton<SLGDraw>(); }
    ~SLGDraw() override;

    // --- For SLGMain
    void init(rt::scene::View& view, rt::Sprite& bottom);
    void update(double ms);
    void dispose();

    const rt::Ref<rt::scene::Container>& container() const { return container_; }
    const rt::Ref<rt::Sprite>& layer() const { return layer_; } // of labels and tags

    // --- Cities
    rt::Ref<CitySpr> getCitySpr(const rt::Key& cityKey) const;
    const Sprites& getAllCitySpr() const { return sprites_; }
    std::optional<rt::Point> getCitySprXY(const rt::Key& cityKey) const; // on the stage
    rt::Key getTouchCityId(double x, double y) const;
    void updateCitySpr(); // all of them anew
    void refreshMainCity() const;
    void refreshRealms() { areRealmsStale_ = true; }
    void missChange(const rt::Key& cityKey) const { with(cityKey, &CitySpr::upDateMiss); }
    void enterCitiMini(const rt::Key& cityKey, const rt::Key& missId = {}) const;

    static bool isHideAllParSection(const rt::Key& screen);
    void showAllCityParticle() const { withAll(&CitySpr::showParticle); }
    void hideAllCityParticle() const { withAll(&CitySpr::hideParticle); }
    void showAllCityMissTag() const { withAll(&CitySpr::showMissTag); }
    void hideAllCityMissTag() const { withAll(&CitySpr::hideMissTag); }

    // --- The camera. A city is brought to the middle of what a panel on the right side leaves free.
    void setCameraCity(const rt::Key& cityKey, bool atOnce = false) const;
    void setCameraMainCity(const rt::Key& cityKey) const { setCameraCity(cityKey); }
    void resetAotuCityXY(const rt::Key& cityKey, bool force = false) const; // unforced it does not fight a finger
    void cameraMoveToCity(const rt::Key& cityKey, const Arrived& arrived) const;

    // --- Pointing out
    void showArrChose(const std::vector<rt::Key>& cityKeys) const;
    void hideArrChose(const std::vector<rt::Key>& cityKeys) const;
    void showChoseCityPar(const rt::Key& cityKey); // one at a time; none takes the mark away
    void showChoseCityWithName(const rt::Key& cityKey);
    void showOneCityName(const rt::Key& cityKey) const;
    void hideOneCityName(const rt::Key& cityKey) const { with(cityKey, &CitySpr::hideDetail); }

    void showHorseEffect(const rt::Key& from, const rt::Key& to, const Arrived& arrived = {}) const;
    std::optional<rt::Point> getCameraHorseV3d() const; // the rider on the stage

private:
    friend SLGDraw& rt::singleton<SLGDraw>();
    SLGDraw();

    void addCities();
    void removeCities();
    void showRealms() const;
    void showWaysIn() const;
    rt::scene::Vec3 lookingAt(const CitySpr& sprite) const;
    void with(const rt::Key& cityKey, void (CitySpr::*work)()) const;
    void withAll(void (CitySpr::*work)()) const;

    const rt::Ref<rt::scene::Container> container_ = rt::make<rt::scene::Container>();
    const rt::Ref<rt::Sprite> layer_ = rt::make<rt::Sprite>();
    rt::Ref<MapLand> land_;
    Sprites sprites_;
    rt::Key chosen_;
    bool areRealmsStale_ = false;
};

} // namespace game
