// Turns touches and the wheel over the map into a few events, each with its place on the stage and on the ground.
#pragma once

#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "runtime/scene/View.h"
#include "runtime/value/Subscribers.h"

namespace game {

namespace world {
class DisplayObject;
}

class SlgCamera;

struct OneTouch
{
    double x = 0, y = 0, z = 0; // on the ground
    double downx = 0, downy = 0, lastx = 0, lasty = 0, nowx = 0, nowy = 0;
    double wheel = 0; // below 0: nearer
    int touchid = -1;
    bool click = true; // it has not moved far yet
};

class SLG3DMouse final : public rt::Counted
{
public:
    static constexpr auto KEY = "SLG3DMouse";
    static const rt::Key DOWN, MOVE, UP, CLICK, WHEEL;
    static SLG3DMouse& getInstance() { return rt::singleton<SLG3DMouse>(); }

    void init(const rt::Ref<rt::scene::View>& view, rt::Sprite& layer);
    void start();
    void stop();
    void dispose();

    using CallBack = rt::Handler<void(const rt::Key& type, const OneTouch& touch)>;
    void addCallBack(const CallBack& handler) { callBacks_.add(handler); }
    void remCallBack(const CallBack& handler) { callBacks_.remove(handler); }

    static void steer(SlgCamera& camera, const rt::Key& type, const OneTouch& touch); // drags and zooms it

    bool isWheel() const { return touches_.size() > 1; } // moves are read as a pinch
    static bool ClickOneSce(const world::DisplayObject& model, double x, double y);

private:
    friend SLG3DMouse& rt::singleton<SLG3DMouse>();
    SLG3DMouse() = default;

    void onTouch(const rt::Key& key, const rt::Key& phase, int x, int y, int touchId);
    void checkWheelOrMove(const OneTouch& touch);
    double pinchDistance() const;
    void onWheel(rt::Event& event);
    void send(const rt::Key& type, OneTouch touch); // a copy: a handler may end the input

    rt::Ref<rt::scene::View> view_;
    rt::Ref<rt::Quad> area_;
    bool isActive_ = false;
    std::map<int, OneTouch> touches_;
    double wheelVal_ = 0; // the pinch distance that was told last
    rt::Subscribers<const rt::Key&, const OneTouch&> callBacks_{KEY};
};

} // namespace game
