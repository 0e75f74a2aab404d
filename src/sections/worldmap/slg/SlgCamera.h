// The eye over the map. It always looks from the same side; it is dragged, thrown, zoomed and sent to cities. Its
// motion runs by time, since the frame rate changes under it.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/scene/View.h"

namespace game {

class SlgCamera final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    using Arrived = rt::Handler<void()>;
    static constexpr double NEAREST = 0.6, MIDDLE = 1.2, FARTHEST = 1.8;
    static inline const Vec3 usualOffset{0, 5000, -2658};
    static SlgCamera& getInstance() { return rt::singleton<SlgCamera>(); }

    // Points that it looks at, and where it stands from them at a scale of 1: at first, and now.
    Vec3 mainCityVec, mainCityPianPos, nowCityVec, nowCityPianPos;

    void init(const rt::Ref<rt::scene::View>& view, const rt::Rect& range); // of the points it may look at: x and z
    void dispose();
    void update(double ms);

    const rt::Ref<rt::scene::Camera>& camera3D() const { return camera3D_; }
    double realScale() const { return realScale_; } // small is near
    bool isHeld() const { return bool(grip_); }
    bool isMoving() const { return grip_ || flight_ || speed_.length() > 0; }
    rt::Point project(const Vec3& place) const;
    Vec3 groundAt(double x, double y) const;

    // --- The player
    void grab(double x, double y);
    void drag(double x, double y);
    void letGo();
    void zoomAbout(double x, double y, double change);

    // --- The game. Whoever waits for a flight hears of its end, also when it was cut short.
    void lookAt(const Vec3& place);
    void setScale(double scale);
    void flyTo(const Vec3& place, const Arrived& arrived = {});
    void refreshScaleCamera(double scale) { fly(nowCityVec, scale, {}); }
    void autoMove(bool toMiddle = true) { refreshScaleCamera(toMiddle ? MIDDLE : realScale_); }
    void stopCameraFrame();
    void stopAllButZoom();

private:
    friend SlgCamera& rt::singleton<SlgCamera>();
    SlgCamera() = default;

    struct Flight
    {
        Vec3 from, to;
        double fromScale, toScale;
        Arrived arrived;
        double ms = 0;
    };

    void fly(const Vec3& place, double scale, const Arrived& arrived);
    void advanceFlight(double ms);
    void glide(double ms);
    Vec3 within(const Vec3& place, double slack) const;

    rt::Ref<rt::scene::View> view_;
    rt::Ref<rt::scene::Camera> camera3D_ = rt::make<rt::scene::Camera>();
    std::function<void()> restoreView_;
    rt::Rect range_;
    double realScale_ = MIDDLE;
    std::optional<Vec3> grip_; // the point of the ground under the finger
    Vec3 lastFrame_, speed_;   // for each ms
    std::optional<Flight> flight_;
};

} // namespace game
