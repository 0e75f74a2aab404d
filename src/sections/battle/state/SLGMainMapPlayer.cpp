#include "sections/battle/state/SLGMainMapPlayer.h"

#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/Placing.h"
#include "sections/battle/SLGBattle.h"
#include "sections/battle/state/SLGMainMap.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SlgCamera.h"
#include "sections/worldmap/slg/ui/SLG3DMouse.h"
#include "utils/FrameRate.h"
#include "utils/sound/SoundManager.h"
#include "utils/textures/Textures.h"

namespace game {

using rt::Key;
using rt::Value;
using rt::scene::Vec3;
using rules::Board;
using Ui = UiBaseConfig;

namespace {

struct Model
{
    std::string_view kind;
    const char *own, *enemy; // on his half of the map, and on the other
    double scale;
};
constexpr Model models[]{{"camp", "camp", "enemyCamp", 1.15},
                         {"fort", "city5", "enemyCity5", 1.35},
                         {"pass", "guan2", "enemyGuan2", 1},
                         {"grove", "shenxian", "shenxian", 0.8},
                         {"lair", "shanzei", "shanzei", 1.05}}; // a ford has none
constexpr const char* ringOfMove[]{nullptr, "acting", "ride", "join", "attack"};

constexpr MapMarker::Look prize{.name = "qmlz133", .scale = 2.2, .offsetY = 1};
constexpr double ringRadius = 300, tapReach = 380, modelNorth = 110, riderSouth = 120, chargeGap = 330;
constexpr double badgeHeight = 72;    // pixels of the design: what hangs under a rider
const Vec3 fromAbove{0, 6250, -1800}; // on a tall stage, where the field would be a strip
constexpr double wideScale = 1.3, longestFrameMs = 200, ringBeatMs = 260;

SLGBattle& window() { return SLGBattle::instance(); }
SlgCamera& camera() { return SlgCamera::getInstance(); }

Vec3 groundOf(const rules::MapPoint& point) { return {point.east, 0, point.north}; }
Vec3 groundOf(const Key& cityKey) { return groundOf(SLGState::board().pointOf(cityKey)); }
Vec3 standOf(const Key& cityKey) { return groundOf(cityKey) - Vec3(0, 0, riderSouth); }

// Along the painted roads, from stand to stand.
std::vector<Vec3> wayOf(const std::vector<Key>& path)
{
    const Board board = SLGState::board();
    std::vector<Vec3> way;
    for (std::size_t i = 1; i < path.size(); ++i)
        for (const auto& point : rules::wayPoints(board.pointOf(path[i - 1]), board.pointOf(path[i])))
            if (way.empty() || (way.back() - groundOf(point)).length() > 1) way.push_back(groundOf(point));
    for (Vec3& point : way) {
        const double toEnd =
            std::min((point - groundOf(path.front())).length(), (point - groundOf(path.back())).length());
        point.z -= riderSouth * std::max(1 - toEnd / ringRadius, 0.0);
    }
    return way;
}

rt::Ref<rt::Node2D> labelOfPrize(const Key& attribute)
{
    const Value status = rt::record({{"status", ConGenStatusBase::instance().getStatusName(attribute)}});
    const auto words = makeText(QmTFStyle::Mission_TF, say("genStLmt", status) + "+", 3);
    words->setFontSize(Ui::fontSize0());
    const rt::Rect box{-words->width() / 2 - Ui::px(14), 0, words->width() + Ui::px(28), Ui::px(40)};
    centreIn(*words, box);
    const auto label = rt::make<rt::Sprite>();
    label->addChild(makeImage("map_plate", SLGMainMapPlayer::NAME, box));
    label->addChild(words);
    return label;
}

} // namespace

// --- The camera

void SLGCameraCtrl::init(const rt::Rect& places, const Tap& tap)
{
    dispose();
    tap_ = tap;
    scaleBefore_ = camera().realScale();
    const bool isWide = Ui::isHorVersionClient();
    camera().nowCityPianPos = isWide ? SlgCamera::usualOffset : fromAbove;
    camera().nowCityVec = {places.x + places.width / 2, 0, places.y + places.height / 2 - riderSouth / 2};
    camera().init(window().bottomView3D(), places);
    camera().setScale(isWide ? wideScale : SlgCamera::FARTHEST);

    SLG3DMouse& mouse = SLG3DMouse::getInstance();
    mouse.init(window().bottomView3D(), *window().bottomSprite());
    mouse.start();
    mouse.addCallBack(rt::handler(this, &SLGCameraCtrl::onTouch));
}

void SLGCameraCtrl::dispose()
{
    if (!scaleBefore_) return;
    SLG3DMouse::getInstance().dispose();
    camera().setScale(*std::exchange(scaleBefore_, std::nullopt));
    camera().dispose();
}

void SLGCameraCtrl::onTouch(const Key& type, const OneTouch& touch)
{
    SLG3DMouse::steer(camera(), type, touch);
    if (type == SLG3DMouse::CLICK) tap_(camera().groundAt(touch.nowx, touch.nowy));
}

// --- Coming and going

void SLGMainMapPlayer::prepareLoadRes() const
{
    WorldMap::instance().stop(true); // its camera is needed
    world::BaseParticle::preloadParticle({.names = {"qmlz15", "qmlz2", prize.name}, .callBackID = NAME});
}

void SLGMainMapPlayer::resetMap()
{
    dispose();
    land_ = rt::make<MapLand>(MapLand::ofBoard(rules::keyOf(window().batObj()["mapId"])));
    container_->addChild(land_);
    addPlaces();
    enterStage();
    refreshRiders();
}

void SLGMainMapPlayer::addPlaces()
{
    const Board board = SLGState::board();
    for (const auto& [key, row] : board.places.entries()) {
        const bool isOwnHalf = int(places_.size()) < board.places.size() / 2;
        MapModel& model = places_[key].model;
        const auto look = std::ranges::find(models, row["kind"].text(), &Model::kind);
        if (look == std::end(models)) continue;
        model.show(rt::textOf(NAME, key), rt::textOf("fight/map/city/", isOwnHalf ? look->own : look->enemy),
                   container_);
        model->moveTo(groundOf(key) + Vec3(0, 3, modelNorth));
        model->setScale(look->scale, look->scale, look->scale);
        model.drawAsTown();
    }
}

void SLGMainMapPlayer::dispose()
{
    leaveStage();
    showMoves({});
    line_.dispose();
    moving_ = nullptr;
    riders_.clear();
    places_.clear();
    land_ = nullptr;
    container_->removeAll();
    layer_->removeAll();
    isAsleep_ = false;
}

void SLGMainMapPlayer::enterStage()
{
    rt::Extent all;
    for (const auto& [key, place] : places_)
        all.add({}, {groundOf(key).x, groundOf(key).z, 1, 1});
    window().bottomView3D()->scene()->addChild(container_);
    window().bottomSprite()->insertChild(layer_, 0);
    SLGCameraCtrl::instance().init(all.rect(), rt::handler(this, &SLGMainMapPlayer::onTap));
    SoundManager::instance().PlayBgm("map_music");
    lastFrameMs_ = rt::App::instance().now();
    eachFrame(rt::handler(this, &SLGMainMapPlayer::onFrame));
}

void SLGMainMapPlayer::leaveStage()
{
    endSubscriptions();
    SLGCameraCtrl::instance().dispose();
    FrameRate::instance().setFrameRate(NAME, false);
    container_->removeFromParent();
    layer_->removeFromParent();
}

// Whoever has charged stands where the charge began again, or his dust, which has its own place in the scene, would
// blow through the fight.
void SLGMainMapPlayer::sleepToFighting()
{
    isAsleep_ = true;
    for (const auto& [key, rider] : riders_)
        rider->standAt(standOf(key));
    leaveStage();
}

void SLGMainMapPlayer::wakeUpFromFighting()
{
    isAsleep_ = false;
    enterStage();
}

// --- Riders

std::vector<rt::Ref<General>> SLGMainMapPlayer::generalsAt(const Key& cityKey) const
{
    std::vector<rt::Ref<General>> all;
    for (const Key& key : SLGState::board().generalsAt(cityKey))
        all.push_back(window().battle()->genList().getGeneral(key));
    BattleGenList::sortGenArr(all);
    return all;
}

void SLGMainMapPlayer::refreshRiders()
{
    const Board board = SLGState::board();
    auto before = std::exchange(riders_, {});
    for (const auto& [key, place] : board.places.entries()) {
        const auto generals = generalsAt(key);
        if (generals.empty()) continue;
        const auto same = std::ranges::find_if(
            before, [&](const auto& one) { return one.second->general()->genKey() == generals.front()->genKey(); });
        const auto rider = riders_[key] =
            same != before.end() ? same->second : rt::make<SLGRider>(container_, *layer_, board.ownerOf(key));
        const bool hasActed = board.hasActed(key) && board.ownerOf(key) == window().curCtrlMaster();
        rider->show(generals, board.healthAt(key), hasActed,
                    rt::handler(this, [key] { SLGMainMap::instance().touchCity(key); }));
        rider->standAt(standOf(key));
    }
    refreshPrizes();
}

void SLGMainMapPlayer::refreshPrizes()
{
    for (auto& [key, place] : places_) {
        const Key attribute = SLGState::board().bonusAt(key);
        MapMarker::Look look = prize;
        look.offsetX = groundOf(key).x, look.offsetZ = groundOf(key).z;
        place.prize.show(bool(attribute), look, container_);
        if (place.prizeLabel) std::exchange(place.prizeLabel, nullptr)->dispose();
        if (attribute) layer_->insertChild(place.prizeLabel = labelOfPrize(attribute), 0);
    }
}

rt::Ref<SLGRider> SLGMainMapPlayer::getRiderFromStandCityKey(const Key& cityKey) const
{
    const auto found = riders_.find(cityKey);
    return found == riders_.end() ? nullptr : found->second;
}

void SLGMainMapPlayer::ride(const std::vector<Key>& path, bool stopsShort)
{
    if (!(moving_ = getRiderFromStandCityKey(path.front()))) return;
    auto way = wayOf(path);
    while (stopsShort && way.size() > 2 && (way.back() - standOf(path.back())).length() < chargeGap)
        way.pop_back();
    const auto host = getRiderFromStandCityKey(path.back());
    if (host && !stopsShort && host->general()->masterId() != moving_->general()->masterId())
        riders_.erase(path.back()); // whoever stood there has been beaten
    line_.setRoadLine(way.front(), way.back(), way, *container_);
    moving_->setOff(std::move(way));
    SoundManager::instance().PlaySound("map_hooves");
    lookAt(path.back());
}

// --- Pointing out

void SLGMainMapPlayer::showMoves(const Moves& moves)
{
    for (const auto& ring : std::exchange(rings_, {}))
        ring->removeFromParent();
    for (const auto& [key, kind] : moves) {
        if (!ringOfMove[kind]) continue;
        MapCards card;
        card.addLying({groundOf(key).x - ringRadius, groundOf(key).z - ringRadius, 2 * ringRadius, 2 * ringRadius}, 0);
        const auto picture =
            Textures::getTextureByUrl(NAME, rt::textOf("fight/map/land/", ringOfMove[kind], ".atf"), false, false);
        container_->addChild(rings_.emplace_back(card.mesh(picture, MapCards::LINES)));
    }
}

rt::Point SLGMainMapPlayer::getCityXY(const Key& cityKey) const { return camera().project(groundOf(cityKey)); }

void SLGMainMapPlayer::lookAt(const Key& cityKey) const
{
    const rt::Point seen = getCityXY(cityKey);
    const double aside = Ui::px(120), top = Ui::topY3() + Ui::px(130), bottom = Ui::stageH() - Ui::px(190);
    const rt::Point within{std::clamp(seen.x, aside, Ui::stageW() - aside), std::clamp(seen.y, top, bottom)};
    if (within.x != seen.x || within.y != seen.y)
        camera().flyTo(camera().nowCityVec + groundOf(cityKey) - camera().groundAt(within.x, within.y));
}

// --- Each frame. Labels and heads follow once the camera has moved, or they would lag behind the land.

void SLGMainMapPlayer::onFrame()
{
    const auto now = rt::App::instance().now();
    const double ms = std::min(double(now - std::exchange(lastFrameMs_, now)), longestFrameMs);
    camera().update(ms);
    land_->update(ms, *camera().camera3D());
    for (const auto& [key, rider] : riders_)
        if (!rider->update(ms) && rider == moving_) {
            moving_ = nullptr;
            line_.dispose();
        }
    for (const auto& ring : rings_)
        ring->material()->alpha = 0.86 + 0.14 * std::sin(double(now) / ringBeatMs);
    for (const auto& [key, place] : places_) {
        if (!place.prizeLabel || !window().batObj().isRecord()) continue;
        const rt::Point seen = camera().project(standOf(key));
        const double half = place.prizeLabel->width() / 2;
        place.prizeLabel->moveTo(std::round(seen.x), std::round(seen.y + riders_.contains(key) * Ui::px(badgeHeight)));
        place.prizeLabel->setVisible(seen.x > half && seen.x < Ui::stageW() - half);
    }
    FrameRate::instance().setFrameRate(NAME, camera().isMoving() || isRiding(), FrameRate::PLAY_SCROLL_AREA_FRAME_RATE);
}

void SLGMainMapPlayer::onTap(const Vec3& ground) const
{
    Key nearest;
    double least = tapReach;
    for (const auto& [key, place] : places_)
        if (const double away = (groundOf(key) - ground).length(); away < least) nearest = key, least = away;
    SLGMainMap::instance().touchCity(nearest);
}

} // namespace game
