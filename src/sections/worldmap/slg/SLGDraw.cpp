#include "sections/worldmap/slg/SLGDraw.h"

#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "core/Sections.h"
#include "sections/worldmap/CityMiniDetail.h"
#include "sections/worldmap/slg/MapLand.h"
#include "sections/worldmap/slg/MapTextures.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/state/CityDetailState.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/user/RootKey.h"

namespace game {

using rt::Key;
using rt::scene::Vec3;
using Ui = UiBaseConfig;

namespace {

constexpr double townScale = 1.35;
constexpr double tapReach = 410, tapNorth = 110; // roofs and markers rise to the north of a city's foot

SlgCamera& camera() { return SlgCamera::getInstance(); }

} // namespace

SLGDraw::SLGDraw() { CitySpr::cityScale = townScale; }
SLGDraw::~SLGDraw() = default;

// --- Coming and going

void SLGDraw::init(rt::scene::View& view, rt::Sprite& bottom)
{
    view.scene()->addChild(container_);
    bottom.addChild(layer_);
    layer_->setVisible(true);
    land_ = rt::make<MapLand>(MapLand::ofArea(SLGMain::getInstance().areaType));
    container_->addChild(land_);
    addCities();
}

void SLGDraw::dispose()
{
    removeCities();
    land_ = nullptr;
    container_->removeAll();
    container_->removeFromParent();
    layer_->removeFromParent();
}

void SLGDraw::addCities()
{
    const SLGMain& main = SLGMain::getInstance();
    const Key ofActivities = ConMissionBase::instance().getMissAtvDefCityKey();
    CitySpr::refreshNoShowTypeArr();
    for (const auto& [key, record] : UserData::allData()[main.nowArea][RootKey::CITYS].entries()) {
        if (key == ofActivities && main.showsCampaign()) continue;
        if (record.isRecord())
            sprites_[key] = rt::make<CitySpr>(key, main.nowArea, main.areaType);
        else
            Log::print(NAME, "城池数据没有拿到" + key.text());
    }
    withAll(&CitySpr::showZYCdTxt);
    refreshRealms();
}

void SLGDraw::removeCities()
{
    withAll(&CitySpr::dispose);
    sprites_.clear();
    chosen_ = {};
}

void SLGDraw::updateCitySpr()
{
    if (!land_) return;
    CityMiniDetail::instance().hide();
    removeCities();
    addCities();
    CityDetailState::instance().start();
}

void SLGDraw::update(double ms)
{
    ++CitySpr::frame;
    land_->update(ms, *camera().camera3D());
    for (const auto& [key, sprite] : sprites_)
        sprite->update(ms);
    if (!std::exchange(areRealmsStale_, false)) return;

    showRealms();
    showWaysIn();
    refreshMainCity();
    with(SLGMain::getInstance().mainCity(), &CitySpr::updateTax); // a seat gives tax only beside a second city
    CityDetailState::instance().start(); // after the markers, since labels are placed around them
}

void SLGDraw::showRealms() const
{
    std::vector<MapLand::Claim> claims;
    for (const auto& [key, sprite] : sprites_) {
        const City& city = *sprite->cityObj();
        claims.push_back({sprite->a3d().x, sprite->a3d().z, city.isHide() ? 0 : FlagTextureManager::colorOf(city)});
    }
    land_->showRealms(claims);
}

// The cities for which a newcomer to the shared world may fight.
void SLGDraw::showWaysIn() const
{
    const bool canFightIn = UCityList::instance().pvpCanFightIn();
    if (std::exchange(CitySpr::pvpCanFightIn, canFightIn) != canFightIn) Notice::dispatchEvent("kongchengbianhua");
    for (const auto& [key, sprite] : sprites_) {
        if (!sprite->cityObj()->isWarning()) continue;
        sprite->updateCanFight();
        sprite->updateCanFight(true);
    }
}

// --- Cities

rt::Ref<CitySpr> SLGDraw::getCitySpr(const Key& cityKey) const
{
    const auto found = sprites_.find(cityKey);
    return found == sprites_.end() ? nullptr : found->second;
}

std::optional<rt::Point> SLGDraw::getCitySprXY(const Key& cityKey) const
{
    const auto sprite = getCitySpr(cityKey);
    return sprite ? std::optional(camera().project(sprite->a3d())) : std::nullopt;
}

Key SLGDraw::getTouchCityId(double x, double y) const
{
    if (!land_) return {};
    const Vec3 tapped = camera().groundAt(x, y);
    Key nearest;
    double least = tapReach;
    for (const auto& [key, sprite] : sprites_) {
        const double growth = sprite->growth();
        const double away = (sprite->a3d() + Vec3(0, 0, tapNorth * growth) - tapped).length() / growth;
        if (away < least) nearest = key, least = away;
    }
    return nearest;
}

void SLGDraw::refreshMainCity() const { with(SLGMain::getInstance().mainCity(), &CitySpr::refreshScale); }

void SLGDraw::enterCitiMini(const Key& cityKey, const Key& missId) const
{
    if (const auto sprite = getCitySpr(cityKey)) CityMiniDetail::instance().show(sprite->cityObj(), missId);
}

bool SLGDraw::isHideAllParSection(const Key& screen)
{
    const auto* row = SectionRow::find(screen.text());
    return row && row->screenType == ScreenType::NONE; // such a screen plays on the map itself
}

void SLGDraw::with(const Key& cityKey, void (CitySpr::*work)()) const
{
    if (const auto sprite = getCitySpr(cityKey)) (*sprite.*work)();
}

void SLGDraw::withAll(void (CitySpr::*work)()) const
{
    for (const auto& [key, sprite] : sprites_)
        (*sprite.*work)();
}

// --- The camera

Vec3 SLGDraw::lookingAt(const CitySpr& sprite) const
{
    const auto top = Sections::nearActSection();
    if (!top || !top->modRightSide() || !Ui::isHorVersionClient()) return sprite.a3d();
    return sprite.a3d() + camera().groundAt(Ui::centerX(), Ui::centerY()) -
           camera().groundAt(top->modStageStartX() / 2, Ui::centerY());
}

void SLGDraw::setCameraCity(const Key& cityKey, bool atOnce) const
{
    const auto sprite = getCitySpr(cityKey);
    if (!sprite) return;
    camera().stopCameraFrame();
    atOnce ? camera().lookAt(lookingAt(*sprite)) : camera().flyTo(lookingAt(*sprite));
}

void SLGDraw::resetAotuCityXY(const Key& cityKey, bool force) const
{
    if (force || !camera().isHeld()) setCameraCity(cityKey);
}

void SLGDraw::cameraMoveToCity(const Key& cityKey, const Arrived& arrived) const
{
    const auto sprite = getCitySpr(cityKey);
    sprite ? camera().flyTo(lookingAt(*sprite), arrived) : arrived();
}

// --- Pointing out

void SLGDraw::showArrChose(const std::vector<Key>& cityKeys) const
{
    for (const Key& key : cityKeys) {
        with(key, &CitySpr::showChose);
        showOneCityName(key);
    }
}

void SLGDraw::hideArrChose(const std::vector<Key>& cityKeys) const
{
    for (const Key& key : cityKeys) {
        with(key, &CitySpr::hideChose);
        hideOneCityName(key);
    }
    CityDetailState::instance().start();
}

void SLGDraw::showChoseCityPar(const Key& cityKey)
{
    with(std::exchange(chosen_, cityKey), &CitySpr::hideChose);
    with(chosen_, &CitySpr::showChose);
}

void SLGDraw::showChoseCityWithName(const Key& cityKey)
{
    showChoseCityPar(cityKey);
    showOneCityName(cityKey);
}

void SLGDraw::showOneCityName(const Key& cityKey) const
{
    if (const auto sprite = getCitySpr(cityKey)) sprite->showDetail();
}

void SLGDraw::showHorseEffect(const Key& from, const Key& to, const Arrived& arrived) const
{
    HorseRunManager::instance().run(from, to, arrived, true);
}

std::optional<rt::Point> SLGDraw::getCameraHorseV3d() const
{
    const auto place = HorseRunManager::instance().place();
    return place ? std::optional(camera().project(*place)) : std::nullopt;
}

} // namespace game
