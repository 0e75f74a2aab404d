#include "sections/worldmap/slg/SlgCamera.h"

#include "sections/worldmap/slg/MapLand.h"
#include "sections/worldmap/slg/state/CityDetailState.h"
#include "utils/math/MathEx.h"

namespace game {

namespace {

constexpr double shortSideDegrees = 23; // so a tall screen shows as much as a wide one
constexpr double flightMs = 420, glideMs = 260, springMs = 110, slowest = 0.03;
constexpr double edgeSlack = 450; // how far a finger may pull it beyond the land

} // namespace

// --- Coming and going

void SlgCamera::init(const rt::Ref<rt::scene::View>& view, const rt::Rect& range)
{
    view_ = view;
    range_ = range;
    restoreView_ = [this, before = view->camera(), layered = std::exchange(view->layeredView, false),
                    color = std::exchange(view->backgroundColor, MapLand::cloudColor),
                    alpha = std::exchange(view->backgroundAlpha, 1)] {
        if (view_->camera() == camera3D_) view_->setCamera(before);
        view_->layeredView = layered;
        view_->backgroundColor = color;
        view_->backgroundAlpha = alpha;
    };
    view->setCamera(camera3D_);

    const double half = std::tan(shortSideDegrees / 2 * MathEx::ANGLE_TO_RADIAN);
    const double tall = std::max(view->height() / view->width(), 1.0);
    camera3D_->lens()->setFieldOfView(2 * std::atan(half * tall) * MathEx::RADIAN_TO_ANGLE);
    camera3D_->lens()->setNear(1000);
    camera3D_->lens()->setFar(30000);
    lookAt(nowCityVec);
}

void SlgCamera::dispose()
{
    stopCameraFrame();
    if (view_) std::exchange(restoreView_, nullptr)();
    view_ = nullptr;
}

void SlgCamera::update(double ms)
{
    if (ms <= 0) return;
    if (flight_)
        advanceFlight(ms);
    else if (grip_)
        speed_ = speed_ * 0.4 + (nowCityVec - lastFrame_) * (0.6 / ms);
    else
        glide(ms);
    lastFrame_ = nowCityVec;
}

// --- Places

rt::Point SlgCamera::project(const Vec3& place) const
{
    const Vec3 seen = MathEx::CameraProject(place, *camera3D_, view_->width(), view_->height());
    return {seen.x, seen.y};
}

SlgCamera::Vec3 SlgCamera::groundAt(double x, double y) const
{
    return MathEx::GetMousePoint(x, y, 0, nowCityVec, 0, view_.get());
}

SlgCamera::Vec3 SlgCamera::within(const Vec3& place, double slack) const
{
    return {std::clamp(place.x, range_.x - slack, range_.x + range_.width + slack), 0,
            std::clamp(place.z, range_.y - slack, range_.y + range_.height + slack)};
}

void SlgCamera::lookAt(const Vec3& place)
{
    nowCityVec = within(place, edgeSlack);
    camera3D_->setPosition(nowCityVec + nowCityPianPos * realScale_);
    camera3D_->lookAt(nowCityVec);
}

void SlgCamera::setScale(double scale)
{
    const double before = std::exchange(realScale_, std::clamp(scale, NEAREST, FARTHEST));
    lookAt(nowCityVec);
    if (before != realScale_) CityDetailState::instance().refreshCamreaState();
}

// --- The player

void SlgCamera::grab(double x, double y)
{
    stopCameraFrame();
    grip_ = groundAt(x, y);
    lastFrame_ = nowCityVec;
}

void SlgCamera::drag(double x, double y)
{
    if (!grip_) return grab(x, y); // the finger that is left of a pinch
    lookAt(nowCityVec + *grip_ - groundAt(x, y));
}

void SlgCamera::letGo() { grip_.reset(); }

void SlgCamera::zoomAbout(double x, double y, double change)
{
    stopCameraFrame();
    const Vec3 held = groundAt(x, y);
    setScale(realScale_ + change);
    lookAt(nowCityVec + held - groundAt(x, y));
}

void SlgCamera::glide(double ms)
{
    const Vec3 beyond = nowCityVec - within(nowCityVec, 0);
    const bool isOutside = beyond.length() > 1;
    if (!isOutside && speed_.length() < slowest) return speed_.set(0, 0, 0);

    speed_ *= std::exp(-ms / (isOutside ? springMs / 2 : glideMs));
    lookAt(nowCityVec + speed_ * ms - beyond * (1 - std::exp(-ms / springMs)));
}

// --- Flights

void SlgCamera::flyTo(const Vec3& place, const Arrived& arrived)
{
    fly(place, flight_ ? flight_->toScale : realScale_, arrived);
}

void SlgCamera::fly(const Vec3& place, double scale, const Arrived& arrived)
{
    stopCameraFrame();
    if (!view_) return arrived();
    flight_ = {nowCityVec, within(place, 0), realScale_, scale, arrived};
}

void SlgCamera::advanceFlight(double ms)
{
    const double share = std::min((flight_->ms += ms) / flightMs, 1.0), eased = share * share * (3 - 2 * share);
    lookAt(flight_->from + (flight_->to - flight_->from) * eased);
    setScale(std::lerp(flight_->fromScale, flight_->toScale, eased));
    if (share == 1) stopCameraFrame();
}

void SlgCamera::stopCameraFrame()
{
    speed_ = {};
    grip_.reset();
    if (const auto ended = std::exchange(flight_, std::nullopt)) ended->arrived();
}

void SlgCamera::stopAllButZoom()
{
    const double wanted = flight_ ? flight_->toScale : realScale_;
    stopCameraFrame();
    if (!flight_ && wanted != realScale_) refreshScaleCamera(wanted);
}

} // namespace game
