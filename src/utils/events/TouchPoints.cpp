#include "utils/events/TouchPoints.h"

#include "basic/ApplicationConfigure.h"
#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Input.h"
#include "runtime/value/Convert.h"
#include "utils/events/KeptPlace.h"

namespace game {

namespace {

class Source : public rt::Counted
{
public:
    static Source& instance() { return rt::singleton<Source>(); }

    struct Dot
    {
        int id = 0, downX = 0, downY = 0;
        bool isDown = false, moved = false;
    };

    void start()
    {
        if (std::exchange(isStarted_, true)) return;
        rt::App::instance().addEventListener(rt::App::frame, rt::handler(&KeptPlace::onFrame));
        if (rt::Facts::instance().touch && ApplicationConfigure::PLANT_TYPE == ApplicationConfigure::MOBILE) {
            listen(rt::Input::touchBegin, &Source::press);
            listen(rt::Input::touchMove, &Source::move);
            listen(rt::Input::touchEnd, &Source::release);
        } else {
            listen(rt::Input::mouseDown, &Source::press);
            listen(rt::Input::mouseMove, &Source::move);
            listen(rt::Input::mouseUp, &Source::release);
            listen(rt::Input::leave, &Source::leave);
        }
    }

    Dot* find(int id)
    {
        const auto dot = std::ranges::find_if(dots_, [id](const Dot& each) { return each.isDown && each.id == id; });
        return dot == dots_.end() ? nullptr : &*dot;
    }

    rt::Subscribers<const Touch&> listeners{"TouchPoints"};
    int firstPlaces = 0; // given to listeners that want to be first
    double tolerancePow2 = 0;
    bool isOn = true;

private:
    void listen(const rt::Key& type, void (Source::*heard)(rt::Event&))
    {
        rt::Input::instance().addEventListener(type, rt::handler(this, heard));
    }

    static Touch touchOf(Touch::Phase phase, const rt::Event& event)
    {
        const auto& pointer = static_cast<const rt::PointerEvent&>(event);
        return {phase, pointer.finger, rt::toInt(pointer.x), rt::toInt(pointer.y), false};
    }

    void press(rt::Event& event)
    {
        const Touch touch = touchOf(Touch::down, event);
        const auto free = std::ranges::find(dots_, false, &Dot::isDown);
        if (find(touch.id) || free == dots_.end()) return;
        const bool isTooMany = KeptPlace::takes({double(touch.x), double(touch.y)});
        if (!isOn) return;
        if (isTooMany) return TouchPoints::ignored(touch.x, touch.y);
        *free = {touch.id, touch.x, touch.y, true, false};
        listeners.call(touch);
    }

    void move(rt::Event& event)
    {
        Touch touch = touchOf(Touch::move, event);
        Dot* dot = find(touch.id);
        if (!isOn || !dot) return;
        const double dx = double(touch.x) - dot->downX, dy = double(touch.y) - dot->downY;
        dot->moved = dot->moved || dx * dx + dy * dy > tolerancePow2;
        touch.moved = dot->moved;
        listeners.call(touch);
    }

    void release(rt::Event& event) { release(touchOf(Touch::up, event)); }
    void leave(rt::Event&) { release({Touch::up, 0, Touch::outside, Touch::outside, false}); }
    void release(Touch touch)
    {
        Dot* dot = find(touch.id);
        if (!isOn || !dot) return;
        touch.moved = dot->moved;
        listeners.call(touch);
        dot->isDown = false;
    }

    std::array<Dot, 2> dots_;
    bool isStarted_ = false;
};

} // namespace

void TouchPoints::init() { Source::instance().start(); }

void TouchPoints::addHandler(const Listener& listener, bool isFirst)
{
    auto& source = Source::instance();
    if (!source.listeners.has(listener)) source.listeners.add(listener, isFirst ? ++source.firstPlaces : 0);
}

void TouchPoints::dltHandler(const Listener& listener) { Source::instance().listeners.remove(listener); }

bool TouchPoints::isActiveDot(int id) { return Source::instance().isOn && Source::instance().find(id); }

void TouchPoints::setTolerance(double pixels) { Source::instance().tolerancePow2 = pixels * pixels; }

double TouchPoints::tolerancePow2() { return Source::instance().tolerancePow2; }

void TouchPoints::setTouchable(bool isOn) { Source::instance().isOn = isOn; }

bool TouchPoints::isTouchable() { return Source::instance().isOn; }

} // namespace game
