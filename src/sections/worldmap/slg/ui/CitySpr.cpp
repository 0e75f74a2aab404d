#include "sections/worldmap/slg/ui/CitySpr.h"
#include "sections/gameSetting/MapSwitches.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "basic/verifying/Verifying.h"
#include "sections/worldmap/deitianxia/TopDeiTianXia.h"
#include "sections/worldmap/slg/MapTextures.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "utils/math/MathEx.h"

namespace game {

namespace {

using Look = MapMarker::Look;
using Ui = UiBaseConfig;

const std::string folder = "fight/map/city/";
constexpr const char* specialModels[] = {"shanzei", "shenxian", "yanwutai1"}; // of the types from 1 on
constexpr const char* flagActions[] = {"ready", "ready2", "ready3"};

constexpr Look tax{"qmlz7", 8, 200}, soulTax{"qmlz155", 2, 200};
constexpr Look spoils{"qmlz133", 3, 1}, prize{"qmlz226", 6, 250};
constexpr Look fight{"qmlz3", 3, 130}, truce{"qmlz154", 4, 60};
constexpr Look atWar{"qmlz201", 5, 0, 50, 150}, wayIn{"qmlz201", 5, 250};
constexpr Look chosen{.name = "qmlz40", .scale = 3, .zOffset = 0};
constexpr const char* missionMarks[] = {"qmlz5",   "qmlz147", "qmlz148", "qmlz130", "qmlz95", "qmlz149",
                                        "qmlz150", "qmlz151", "qmlz152", "qmlz5",   "qmlz182"}; // by colour
constexpr int unmarkedColor = 9;

constexpr int checkFrames = 450;
constexpr double keptSeconds = 10'000'000;

std::vector<int> noShowTypeArr;

rt::Ref<City> recordOf(const rt::Key& cityKey, const rt::Key& area)
{
    const auto city = UCityList::instance().getCity(area, cityKey);
    if (!city) throw rt::Error("城池数据没有拿到" + cityKey.text());
    return city;
}

int ownCities() { return UCityList::instance().getUsrCityNum(); }
SLGDraw& draw() { return SLGDraw::getInstance(); }

} // namespace

void CitySpr::refreshNoShowTypeArr()
{
    const int cities = ownCities();
    noShowTypeArr = cities < 8 ? std::vector{0, 2, 3, 7, 8} : cities < 12 ? std::vector{0, 2, 7} : std::vector<int>();
}

// --- Coming and going

CitySpr::CitySpr(const rt::Key& cityKey, const rt::Key& area, int style)
    : cityObj_(recordOf(cityKey, area)),
      style_(style),
      missUpdateFrame_(800 + MathEx::getrandom(100)),
      city_(keptSeconds),
      lastMatserId_(cityObj_->masterId()),
      lastLv_(cityObj_->lv()),
      isHide_(cityObj_->isHide()),
      hideMissios_(isHide_)
{
    refreshCityMesh();
    watch(*cityObj_, rt::handler(this, &CitySpr::onCity));
    watch(UKingdomList::instance(), rt::handler(this, &CitySpr::onKingdoms));
    listen(MissionRunManager::ARRIVED, rt::handler(this, &CitySpr::onMissionArrived));
    showLittleName();
    updateMissTag();
}

CitySpr::~CitySpr() { dispose(); }

void CitySpr::dispose()
{
    endSubscriptions();
    missTag_.reset();
    for (MapMarker* marker : {&taxParticle_, &missParticle_, &ziYuanParticle_, &fightParticle_, &mianZhanParticle_,
                              &canFightParticle_, &choseParticle_, &smoke_})
        marker->remove();
    hideZYCdTxt();
    disposeDetail();
    disposeLittleName();
    qizi_.release();
    city_.release();
    visible_ = true;
}

// --- Model and flag

std::string CitySpr::modelUrl() const
{
    if (type() != rules::CITY_ORDINARY)
        return type() > 0 && type() <= std::ssize(specialModels) ? folder + specialModels[type() - 1] : "";
    if (cityObj_->isHide()) return folder + "hide";

    const int level = cityObj_->lv();
    const bool isFort = style_ == 1 && cityObj_->isPvpCity() && cityObj_->extType();
    if (isFort && !Verifying::isWorldMapVerifying())
        return rt::textOf(folder, isSelfCity() ? "guan" : "enemyGuan", std::min(level, 7) / 2 + 1);
    return rt::textOf(folder, isSelfCity() ? "city" : "enemyCity", level + 1);
}

void CitySpr::refreshCityMesh()
{
    qizi_.release();
    const std::string url = modelUrl();
    if (url.empty()) return;

    city_.show(cityId().text() + "_city", url, draw().container());
    city_->moveTo(rt::scene::Vec3(cityObj_->ptX(), cityObj_->ptZ() + 3, cityObj_->ptY()));
    refreshScale();
    city_.drawAsTown();
    if (type() == rules::CITY_ORDINARY && !cityObj_->isHide()) makeFlag();
}

double CitySpr::growth() const { return cityObj_->isPveCity() && isMainCity() && ownCities() <= 1 ? mainCityScale : 1; }

void CitySpr::refreshScale()
{
    if (!city_) return;
    double scale = cityScale;
    if (cityObj_->isPvpCity())
        scale *= type() == rules::CITY_ORDINARY ? 1.1 : 0.8;
    else if (type() == rules::CITY_ARENA)
        scale = 2;
    else if (cityObj_->isDropOutCity())
        scale *= 0.78;
    scale *= growth();
    city_->setScale(scale, scale, scale);
}

void CitySpr::makeFlag()
{
    const bool isPvp = cityObj_->isPvpCity();
    if (isPvp && !(flag_ = cityObj_->flag())) return;

    qizi_.show(cityId().text() + "_qizi", folder + (isPvp ? "flag1" : "flag"), city_->pointer());
    const auto dress = [this, isPvp] {
        if (!isPvp)
            qizi_->skin.SetOneTextureByName(
                textOrEmpty(FlagTextureManager::rowOfOwner(cityObj_->masterId())["texture"]), "body", 0);
        else if (const auto silk = FlagTextureManager::getFlagTexture(flag_))
            qizi_->skin.SetTexture(silk, "body", 0);
    };
    if (qizi_->body()) dress();
    qizi_->addEventListener("complete", rt::handler(this, dress));
    qizi_->SetCastShadows(false);
    qizi_->shadowIgnoreSkeleton = true;

    const double scale = isPvp && isSelfCity() ? 2.3 : 1.53;
    const rt::Value place = ConFightBase::instance().atStart().flagHeightCfg[rt::textOf("lv", cityObj_->lv() + 1)];
    qizi_->setScale(scale, scale, scale);
    qizi_->moveTo({place["x"].number(), place["y"].number() - 155, place["z"].number()});
    qizi_->PlayAction(flagActions[MathEx::getrandom(std::size(flagActions))], {.angle = 90});
    qizi_->setRotationX(70);
}

bool CitySpr::isMainCity() const { return cityId() == SLGMain::getInstance().mainCity(); }

void CitySpr::setVisible(bool isVisible)
{
    visible_ = isVisible;
    setVisible3d(isVisible);
    missParticle_.setVisible(isVisible);
    for (const auto& label : {detail_, littleName_})
        if (label) label->setVisible(isVisible);
}

void CitySpr::setVisible3d(bool isVisible)
{
    if (city_) city_->setVisible(isVisible);
    if (qizi_) qizi_->setVisible(isVisible);
}

void CitySpr::setColorMaxtir()
{
    if (!city_) return;
    const auto grey = rt::make<rt::scene::ColorMatrixMethod>();
    grey->matrix = {0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0};
    city_->AddMethod(grey);
}

// --- Each frame

void CitySpr::update(double ms)
{
    qizi_.advance(ms);
    if (std::exchange(dataChange_, false)) {
        updateTax();
        upDateMiss();
        updateZiYuan();
        updateFight();
        updateMianZhan();
        updateCanFight(true);
        if (isMainCity()) draw().refreshMainCity();
    } else {
        if (frame % checkFrames == 0) {
            updateTax();
            updateMianZhan();
            updateCanFight(true);
        }
        if (frame % missUpdateFrame_ == 0) upDateMiss();
    }
    placeCompanions();
}

void CitySpr::placeCompanions() const
{
    if (!city_ || !(detail_ || littleName_ || cdTxt_ || missTag_)) return;
    const SlgCamera& camera = SlgCamera::getInstance();
    const rt::Point seen = camera.project(a3d());

    for (const auto& label : {detail_, littleName_}) {
        if (!label || !label->parent()) continue;
        label->moveTo(std::round(seen.x), std::round(seen.y + Ui::verSpace3())); // between pixels it would blur
        label->refreshNum(*cityObj_);
    }
    if (cdTxt_) {
        const rt::Point below = camera.project(a3d() - rt::scene::Vec3(0, 0, 50 * cityScale));
        cdTxt_->moveTo(below.x - cdTxt_->width() / 2, below.y - cdTxt_->height() / 2);
    }
    if (missTag_) missTag_->moveTo(seen.x - missTag_->width() / 2, seen.y - Ui::verSpace5() - missTag_->height());
}

// --- Markers

void CitySpr::updateTax()
{
    const bool isDue = isSelfCity() && cityObj_->cityTax().canCollectTaxes();
    if (isDue && !taxParticle_ && cityObj_->isPveCity() && isMainCity() && ownCities() == 1) return;
    taxParticle_.show(isDue, cityObj_->isPvpCity() ? soulTax : tax, city_);
    taxParticle_.setVisible(Verifying::isTaxShow());
}

rt::Ref<Mission> CitySpr::foremostMission() const
{
    if (!cityObj_->cityMissList().isMissExist()) return {};
    const rt::Value powers = ConFightBase::instance().getShowGthPower();
    const auto powerOf = [&](const Mission& mission) { return rt::toInt(powers[mission.tipColor()]); };

    rt::Ref<Mission> best;
    for (const auto& mission : cityObj_->cityMissList().getMissList()) {
        if (MissionRunManager::instance().isExist(mission->id())) continue;
        if (std::ranges::count(noShowTypeArr, mission->tipColor())) continue;
        if (!best || powerOf(*mission) > powerOf(*best)) best = mission;
    }
    return best;
}

void CitySpr::upDateMiss()
{
    if (Verifying::isWorldMapVerifying()) return;
    updateMissTag();
    const auto mission = hideMissios_ ? nullptr : foremostMission();
    const int color = mission ? mission->tipColor() : -1;
    if (missParticleType() == color) return;

    missParticle_.remove();
    if (color < 0 || color == unmarkedColor) return;
    missParticleType_ = color < std::ssize(missionMarks) ? color : 0;
    missParticle_.show(true, {missionMarks[missParticleType_], 5, 1}, city_);
}

std::optional<int> CitySpr::missParticleType() const
{
    return missParticle_ ? std::optional(missParticleType_) : std::nullopt;
}

void CitySpr::showMissiosPar()
{
    hideMissios_ = isHide_;
    upDateMiss();
}

void CitySpr::hideMissiosPar()
{
    hideMissios_ = true;
    upDateMiss();
}

void CitySpr::showParticle()
{
    hideMissios_ = isHide_;
    smoke_.show(MapSwitches::showsEffects() && isSelfCity(), {"map_smoke"}, city_);
    missParticle_ ? missParticle_.setVisible(true) : upDateMiss();
}

void CitySpr::hideParticle()
{
    hideMissios_ = true;
    missParticle_.setVisible(false);
}

void CitySpr::updateZiYuan()
{
    if (!cityObj_->isDropOutCity()) return;
    if (cityObj_->isPvpCity()) return updatePrizeIcon();
    ziYuanParticle_.show(cityObj_->dropOut().getRemainScale() > 0 && UCityList::getCanFightState(*cityObj_), spoils,
                         city_);
}

void CitySpr::updatePrizeIcon()
{
    const rt::Value first = cityObj_->dropOut().getRwdArr()[0];
    const rt::Key item = first["type"] == int(GRwdCost::TYPE_PROP) ? keyOf(first["id"]) : rt::Key();
    if (ziYuanParticle_ && item == pvpZiYuanId_) return;

    pvpZiYuanId_ = item;
    ziYuanParticle_.remove(); // a new one has its own picture again
    ziYuanParticle_.show(true, prize, city_);
    if (!item || !ziYuanParticle_) return;
    const auto dress = [this, icon = PropTextureManager::getPropTexture(ConPropBase::instance().getPropIconUrl(item))] {
        if (icon) ziYuanParticle_->ResetTextureByName("juzi", icon);
    };
    dress();
    ziYuanParticle_->addEventListener("complete", rt::handler(this, dress));
}

void CitySpr::updateFight()
{
    if (cityObj_->isPvpCity())
        fightParticle_.show(cityObj_->cityFightList().fightState() == CityFightList::INFIGHT, fight, city_);
}

void CitySpr::updateMianZhan()
{
    if (cityObj_->isPvpCity()) mianZhanParticle_.show(cityObj_->mianZhan(), truce, city_);
}

void CitySpr::updateCanFight(bool inpvp)
{
    if (!cityObj_->isPvpCity()) return;
    if (fightParticle_ || mianZhanParticle_) return canFightParticle_.remove();
    if (!inpvp) return canFightParticle_.show(pvpCanFightIn, wayIn, city_);
    if (UPvpArea::instance().isHasPvpNow()) canFightParticle_.show(cityObj_->declaredWar(), atWar, city_);
}

void CitySpr::showChose() { choseParticle_.show(true, chosen, city_); }

// --- Flat things

void CitySpr::updateMissTag()
{
    const bool hasTag = city_ && cityObj_->isPveCity() && !isHide_ && !Verifying::isWorldMapVerifying();
    missTag_ = MissionTagManager::getShowObj(hasTag ? foremostMission() : nullptr, std::move(missTag_));
    if (!missTag_) return;
    draw().layer()->insertChild(missTag_.ref(), 0);
    missTag_->setVisible(missTagVisible_);
    placeCompanions();
}

void CitySpr::setMissTagVisible(bool isVisible)
{
    missTagVisible_ = isVisible;
    if (missTag_) missTag_->setVisible(isVisible);
}

void CitySpr::showZYCdTxt()
{
    const int seconds = cityObj_->lianjiCdTime();
    if (!seconds || !city_) return;
    if (cdTxt_) return refreshZYCdTxt();

    cdTxt_ = KivCDText::borrow();
    cdTxt_->init(QmTFStyle::CD_TF2, seconds, true, rt::handler(this, &CitySpr::hideZYCdTxt));
    draw().layer()->insertChild(cdTxt_.ref(), 0);
    placeCompanions();
}

void CitySpr::refreshZYCdTxt() const
{
    if (cdTxt_) cdTxt_->setTime(cityObj_->lianjiCdTime());
}

void CitySpr::showLabel(rt::Ref<CityLabel>& label)
{
    if (!label) label = rt::make<CityLabel>();
    draw().layer()->insertChild(label, 0);
    label->refreshCity(*cityObj_);
    placeCompanions();
}

void CitySpr::showDetail(int state)
{
    if (!visible_ || !city_) return;
    hideLittleName();
    showLabel(detail_);
    detail_->setAlpha(state == DETAILSTATE0 ? 1 : 0.85);
}

void CitySpr::hideDetail()
{
    if (detail_) detail_->removeFromParent();
    showLittleName();
}

void CitySpr::disposeDetail()
{
    if (detail_) std::exchange(detail_, nullptr)->dispose();
}

void CitySpr::showLittleName()
{
    if (visible_ && city_ && cityObj_->isPvpCity() && isSelfCity()) showLabel(littleName_);
}

void CitySpr::hideLittleName() const
{
    if (littleName_) littleName_->removeFromParent();
}

void CitySpr::disposeLittleName()
{
    if (littleName_) std::exchange(littleName_, nullptr)->dispose();
}

// --- Changes

void CitySpr::onCity()
{
    dataChange_ = true;
    refreshZYCdTxt();
    for (const auto& label : {detail_, littleName_})
        if (label) label->refreshCity(*cityObj_);

    const bool hasNewOwner = cityObj_->masterId() != lastMatserId_;
    if (type() != rules::CITY_ORDINARY) return showZYCdTxt();
    if (!hasNewOwner && cityObj_->lv() == lastLv_ && cityObj_->isHide() == isHide_) return;

    if (hasNewOwner) {
        refreshNoShowTypeArr();
        TopDeiTianXia::instance().refreshCityNum();
    }
    refreshCityMesh();
    draw().refreshRealms();
    if (!isSelfCity()) {
        hideDetail();
        hideLittleName();
    } else {
        if (!showsDetail()) showLittleName();
        for (const auto& near : cityObj_->cityPathTo().getPathToCityVec())
            if (const auto sprite = draw().getCitySpr(near->cityKey())) sprite->updateZiYuan();
    }

    lastLv_ = cityObj_->lv();
    lastMatserId_ = cityObj_->masterId();
    if (isHide_ && !cityObj_->isHide()) hideMissios_ = false;
    isHide_ = cityObj_->isHide();
}

void CitySpr::onKingdoms(const DataChange& change)
{
    const std::string owner = cityObj_->masterId();
    if (owner.empty() || change.area != cityObj_->area()) return;

    // The player's own record tells on whom he has declared war.
    const bool isOwners = change.childKey == ConKingdomKey::getUsrUUKey(owner);
    dataChange_ |= isOwners || change.childKey == ConKingdomKey::getUsrUUKey(UserData::uid());
    if (!isOwners || cityObj_->flag() == flag_) return;
    refreshCityMesh();
    draw().refreshRealms();
}

void CitySpr::onMissionArrived(const rt::Key&, const rt::Value& data)
{
    if (keyOf(data["tar"]) == cityId()) upDateMiss();
}

} // namespace game
