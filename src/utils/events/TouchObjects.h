// The touch areas of the 2D layers. An area is a rectangle in the coordinates of its display object's PARENT, known by
// a module and a key, and follows the object on and off the stage.
//
//     TouchObjects::add(quad_.get(), NAME, "ok", {x, y, 200, 80}, rt::handler(this, &Window::onTouch));
//     TouchObjects::remove(quad_.get());
//
// A press goes to the front area at its place and, unless that one stops it, to those behind. The containers of an area
// get the touch all the same when they have areas of their own; outside of its own area a container hides what is in
// it.
//
// The order of siblings is the one they had when the last area came to their container. An area ends with its display
// object, whose onShownChange belongs to this registry.
#pragma once

#include "utils/events/TouchObject.h"

namespace game {

class TouchObjects
{
public:
    // --- The start
    static void init();
    static void addRoot(rt::Node2D* layer, const rt::Key& module, bool isTopSpr = false); // a later one lies in front
    static void setClickTolerance(double pixels) { TouchPoints::setTolerance(pixels); }

    // --- Areas: one for each display object. Adding it again replaces all settings. Nothing happens without an object,
    // a module or a key.
    static void add(rt::Node2D* instance, const rt::Key& module, const rt::Key& key, const rt::Rect& area,
                    const TouchHandler& handler = {}, const TouchOptions& options = {});
    // False when there was none. What is due to the area in the event under way is delivered first.
    static bool remove(rt::Node2D* instance);
    static bool has(const rt::Node2D* instance); // also as a container of areas
    static void setTouchSize(const rt::Node2D* instance, const rt::Rect& area);

    // Switches an area, or a container with all that is in it.
    static void setTouchable(rt::Node2D* instance, bool isOn);
    static bool getTouchable(const rt::Node2D* instance);

    static void setTouchable(bool isOn) { TouchPoints::setTouchable(isOn); } // all input

    // --- Listeners that hear of every touch on the stage, whatever lies there; the newest first
    using GlobalListener = rt::Handler<void(const rt::Key& key, const rt::Key& type, int x, int y)>;
    static void registGlobalTouch(const GlobalListener& listener, const rt::Key& module);
    static void deleteGlobalTouch(const GlobalListener& listener, const rt::Key& module);

    // --- Finding areas that are shown and switched on, by their names. The place is on the stage, the size as it was
    // registered. "tongPei" takes the first key that begins so.
    static std::optional<rt::Rect> getTouchRectObj(const rt::Key& key, const rt::Key& module, bool tongPei = false);
    static bool isKeyTongPei(std::string_view key, std::string_view begin) { return key.starts_with(begin); }

    // Where a tap reaches the area of these names; where nothing lies in front of it, if there is such a place. None
    // when a player could not tap it either.
    static std::optional<rt::Point> whereToTap(const rt::Key& module, const rt::Key& key);

    struct Reached // by a press: all that lies there
    {
        std::string names;
        int youngest = 0; // grows when something of it is made anew
    };
    static Reached reachedAt(rt::Point place);

    // --- For whoever plays without eyes: the areas that are shown, the front first
    static std::vector<rt::Ref<TouchObject>> areas();
    static rt::Ref<TouchObject> areaOf(const rt::Node2D* instance); // none when it has none
    static std::optional<rt::Point> whereToTap(const rt::Ref<TouchObject>& area);
    static rt::Rect boxOf(const TouchObject& area); // on the stage, as if it were not turned

    static void setDebug(bool isOn); // draws every area
};

} // namespace game
