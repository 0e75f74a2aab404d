// One city on the map: its model, its owner's flag, the markers that tell what waits there, and its labels. It follows
// its record by itself; the map only calls update in each frame.
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "component/text/KivCDText.h"
#include "sections/worldmap/slg/ui/CityLabels.h"
#include "sections/worldmap/slg/ui/MapParts.h"
#include "utils/Subscriptions.h"

namespace game {

class CitySpr final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "CitySpr";
    static constexpr int DETAILSTATE0 = 0, DETAILSTATE1 = 1; // a label is clear, or a little faint

    static inline int frame = 0;
    static inline bool pvpCanFightIn = false;
    static inline double cityScale = 1, mainCityScale = 1.5;
    static void refreshNoShowTypeArr(); // a young realm is spared the marks of lesser missions

    // Throws for a city without a record. Style 1, of the shared world, has passes.
    CitySpr(const rt::Key& cityKey, const rt::Key& area, int style = 0);
    ~CitySpr() override;
    void dispose();

    void update(double ms = 0);
    void refreshCityMesh();
    void refreshScale();
    void setVisible(bool isVisible);
    void setVisible3d(bool isVisible);
    void setColorMaxtir(); // grey

    // --- What it is
    const rt::Ref<City>& cityObj() const { return cityObj_; }
    const rt::Key& cityId() const { return cityObj_->cityKey(); }
    int type() const { return cityObj_->type(); }
    bool isSelfCity() const { return cityObj_->isUsrMaster(); }
    const rt::Ref<world::DisplayObject>& clickObj() const { return city_.ref(); }
    const rt::Ref<world::DisplayObject>& qizi() const { return qizi_.ref(); }
    rt::scene::Vec3 a3d() const { return city_ ? city_->position() : rt::scene::Vec3(); }
    double growth() const; // an only city is shown larger, and all that hangs on it farther away

    // --- Markers
    bool isSmoking() const { return bool(smoke_); }
    bool canTax() const { return bool(taxParticle_); }
    bool isCanZiYuan() const { return bool(ziYuanParticle_); }
    std::optional<int> missParticleType() const; // the colour that is shown
    void updateTax();
    void upDateMiss();
    void showMissiosPar();
    void hideMissiosPar();
    void showParticle();
    void hideParticle();
    void updateZiYuan();
    void showZiYuanParticle() const { ziYuanParticle_.setVisible(true); }
    void hideZiYuanParticle() const { ziYuanParticle_.setVisible(false); }
    void updateFight();
    void updateCanFight(bool inpvp = false);
    void showChose();
    void hideChose() { choseParticle_.remove(); }

    // --- Flat things
    void updateMissTag();
    void showMissTag() { setMissTagVisible(true); }
    void hideMissTag() { setMissTagVisible(false); }
    void showZYCdTxt();
    void refreshZYCdTxt() const;
    void hideZYCdTxt() { cdTxt_.reset(); }
    bool showsDetail() const { return detail_ && detail_->parent(); }
    void showDetail(int state = DETAILSTATE0);
    void hideDetail();
    void disposeDetail();
    void showLittleName();
    void hideLittleName() const;
    void disposeLittleName();

private:
    std::string modelUrl() const;
    void makeFlag();
    bool isMainCity() const;
    void updateMianZhan();
    void updatePrizeIcon();
    rt::Ref<Mission> foremostMission() const;
    void setMissTagVisible(bool isVisible);
    void showLabel(rt::Ref<CityLabel>& label);
    void placeCompanions() const;

    void onCity();
    void onKingdoms(const DataChange& change);
    void onMissionArrived(const rt::Key& notice, const rt::Value& data);

    const rt::Ref<City> cityObj_;
    const int style_, missUpdateFrame_; // each has its own, so that they do not all work in one frame
    MapModel city_, qizi_;
    MapMarker taxParticle_, missParticle_, ziYuanParticle_, fightParticle_, mianZhanParticle_, canFightParticle_,
        choseParticle_, smoke_;
    rt::Ref<CityLabel> detail_, littleName_;
    rt::Borrowed<KivCDText> cdTxt_;
    rt::Borrowed<MissTag> missTag_;

    std::string lastMatserId_;
    int lastLv_, flag_ = 0, missParticleType_ = 0;
    rt::Key pvpZiYuanId_; // the item that the resource marker shows
    bool isHide_, hideMissios_, dataChange_ = true, visible_ = true, missTagVisible_ = true;
};

} // namespace game
