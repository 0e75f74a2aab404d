// One node of the touch tree: the touch area of a display object, or a container on the way from such an area up to its
// layer. What it does with presses and releases makes the events that its handler hears.
#pragma once

#include "runtime/display/Node2D.h"
#include "utils/events/TouchPoints.h"

namespace game {

class TouchAreaView;

// What a handler hears, in this order when one release brings several.
struct TouchType
{
    static const rt::Key DOWN;   // "began": pressed inside
    static const rt::Key UP;     // "ended": and released inside
    static const rt::Key UP_OUT; // "upOut": or released anywhere else
    static const rt::Key CLICK;  // "click": after "ended", when it never moved too far
    static const rt::Key MOVED;  // "moved": anywhere between press and release
};

// Called with the area's key, the event and the place on the stage; the finger matters to areas with several.
using TouchHandler = rt::Handler<void(const rt::Key& key, const rt::Key& type, int x, int y, int touchId)>;

struct TouchOptions
{
    double rotation = 0;     // degrees, clockwise about the corner
    bool stopEvt = true;     // what lies behind does not get the touch
    bool touchable = true;   // else neither this area nor any below it is found
    bool negation = false;   // waits for clicks outside of the rectangle, and hears nothing else
    bool multitouch = false; // follows every finger for itself
};

class TouchObject final : public rt::Counted
{
public:
    TouchObject(rt::Node2D* instance, int age);
    ~TouchObject() override;

    static inline bool moved = false; // whether the touch that was released last had moved too far for a click

    // --- The area, in the coordinates of the display object's parent. Without a key it is a mere container.
    rt::Node2D* const instance; // holds this one, so it is alive; none at the top of the tree
    const int age;              // a number that grows with each node made
    rt::Key module, key;
    int x = 0, y = 0, w = 0, h = 0;
    TouchHandler handler;
    TouchOptions options{.stopEvt = false};
    void setSize(const rt::Rect& area); // fractions are cut
    bool hasArea() const { return key && w && h; }
    void cleanTouch(); // a container from now on
    std::string name() const;

    // --- The tree
    bool isRoot = false; // a layer, or the top of all
    TouchObject* parent = nullptr;
    std::vector<TouchObject*> children; // back to front, in the order they had when the last one came
    void addChild(TouchObject& child, bool sorts = true);
    void removeChild(TouchObject& child);

    // Goes through everything at this place, the front first and children before their parents, and tells of each area
    // whether it is hit. True when something there stops the touch.
    using Visit = std::function<void(TouchObject& area, bool isHit)>;
    bool search(rt::Point onStage, rt::Point inParent, const Visit& visit);

    // --- Touches
    void feel(const Touch& touch, bool isHit); // a press or release that reached this area
    void deliver(const Touch& touch);          // calls the handler with what is due
    bool isDue(int touchId) const;
    void forgetTouches();

    // --- For developers
    int displayIndex = 0; // the place in the order of delivery
    void showView();
    void hideView();

private:
    struct State
    {
        int touchId;
        bool isDown = false;
        unsigned due = 0; // a bit for each event
    };
    static constexpr int nobody = -1;

    bool contains(rt::Point place) const;
    void sortChildren();
    State& stateOf(int touchId);

    int followed_ = nobody; // the one finger, unless it is multitouch
    std::vector<State> states_;
    int registrations_ = 0; // that ended
    rt::Ref<TouchAreaView> view_;
};

} // namespace game
