#include "utils/events/TouchObject.h"

#include "runtime/display/Sprite.h"
#include "utils/events/TouchAreaView.h"
#include "utils/events/TouchGuideManager.h"

#include <numbers>

namespace game {

const rt::Key TouchType::DOWN{"began"};
const rt::Key TouchType::UP{"ended"};
const rt::Key TouchType::UP_OUT{"upOut"};
const rt::Key TouchType::CLICK{"click"};
const rt::Key TouchType::MOVED{"moved"};

namespace {

enum Due : unsigned
{
    down = 1,
    up = 2,
    upOut = 4,
    click = 8,
    moves = 16
};

constexpr std::array<std::pair<Due, const rt::Key*>, 5> events{{{down, &TouchType::DOWN},
                                                                {up, &TouchType::UP},
                                                                {upOut, &TouchType::UP_OUT},
                                                                {click, &TouchType::CLICK},
                                                                {moves, &TouchType::MOVED}}};

rt::Point wholePixels(rt::Point place) { return {std::trunc(place.x), std::trunc(place.y)}; }

// --- The tutorial

constexpr std::array<std::string_view, 3> alwaysOpen{"gameTopSpr", "tabTFOptionsDragSpr", "iconOptionsDragSpr"};

bool isScrollArea(const rt::Node2D& node)
{
    for (const rt::ClassInfo* info = &node.info(); info; info = info->base())
        if (info->name() == "ScrollArea") return true;
    return false;
}

bool mayClick(const TouchObject& area, const Touch& touch)
{
    using Guide = TouchGuideManager;
    if (!Guide::isGuide || isScrollArea(*area.instance)) return true;
    if (std::ranges::find(alwaysOpen, area.key.text()) != alwaysOpen.end()) return true;
    const bool isExpected =
        rt::guarded("TouchGuideManager", [&] { return Guide::touchInfo(area.key, area.module, touch.x, touch.y); });
    return isExpected || !(Guide::isForce || Guide::isSpecial);
}

} // namespace

TouchObject::TouchObject(rt::Node2D* instance, int age) : instance(instance), age(age) {}

TouchObject::~TouchObject()
{
    hideView();
    if (parent) parent->removeChild(*this);
    for (TouchObject* child : children)
        child->parent = nullptr;
}

// --- The area

void TouchObject::setSize(const rt::Rect& area)
{
    x = rt::toInt(area.x);
    y = rt::toInt(area.y);
    w = rt::toInt(area.width);
    h = rt::toInt(area.height);
}

void TouchObject::cleanTouch()
{
    hideView();
    module = key = {};
    x = y = w = h = 0;
    handler = {};
    options = {.stopEvt = false};
    forgetTouches();
    ++registrations_;
}

std::string TouchObject::name() const
{
    if (module && key) return module.text() + "::" + key.text() + " ";
    if (module || key) return (module ? module : key).text() + " ";
    return (instance && !instance->name.empty() ? instance->name : "root") + " ";
}

bool TouchObject::contains(rt::Point place) const
{
    double right = place.x - x, down = place.y - y;
    if (options.rotation != 0) {
        const double turn = options.rotation * std::numbers::pi / 180, sine = std::sin(turn), cosine = std::cos(turn);
        std::tie(right, down) = std::pair(right * cosine + down * sine, down * cosine - right * sine);
    }
    constexpr double rounding = 1e-6; // the edges belong to the area after a turn as well
    return right >= -rounding && right <= w + rounding && down >= -rounding && down <= h + rounding;
}

// --- The tree

void TouchObject::addChild(TouchObject& child, bool sorts)
{
    if (child.parent && child.parent != this) {
        rt::note("TouchObject", "addChild 添加对象时发现对象还有其他父容器:" + child.name() +
                                    " oldParent:" + child.parent->name() + " newParent:" + name());
        child.parent->removeChild(child);
    }
    if (child.parent == this) return;
    children.push_back(&child);
    child.parent = this;
    if (sorts) sortChildren();
}

void TouchObject::removeChild(TouchObject& child)
{
    std::erase(children, &child);
    child.parent = nullptr;
}

void TouchObject::sortChildren()
{
    // Mostly the new one is the last: then a walk along the display's own list is enough.
    const rt::Sprite* display = children.back()->instance->parent();
    auto next = children.begin();
    for (const auto& sibling : display->children())
        if (next != children.end() && sibling == (*next)->instance) ++next;
    if (next == children.end()) return;

    std::vector<std::pair<int, TouchObject*>> places;
    for (TouchObject* child : children)
        places.emplace_back(display->indexOf(*child->instance), child);
    std::ranges::stable_sort(places, {}, &std::pair<int, TouchObject*>::first);
    std::ranges::transform(places, children.begin(), &std::pair<int, TouchObject*>::second);
}

bool TouchObject::search(rt::Point onStage, rt::Point inParent, const Visit& visit)
{
    if (!options.touchable || (!hasArea() && children.empty())) return false;
    const bool isInside = !hasArea() || contains(inParent);
    bool isStopped = false;
    if (isInside && !children.empty()) {
        const rt::Point inside = instance ? wholePixels(instance->stageToLocal(onStage.x, onStage.y)) : onStage;
        for (auto child = children.rbegin(); child != children.rend() && !isStopped; ++child)
            isStopped = (*child)->search(onStage, inside, visit);
    }
    if (key) visit(*this, hasArea() && isInside != options.negation); // also when a child has stopped the touch
    return isStopped || (options.stopEvt && (isInside || options.negation));
}

// --- Touches

TouchObject::State& TouchObject::stateOf(int touchId)
{
    const auto state = std::ranges::find(states_, touchId, &State::touchId);
    return state == states_.end() ? states_.emplace_back(State{touchId}) : *state;
}

bool TouchObject::isDue(int touchId) const
{
    return std::ranges::any_of(states_, [&](const State& state) { return state.touchId == touchId && state.due; });
}

void TouchObject::forgetTouches()
{
    states_.clear();
    followed_ = nobody;
}

void TouchObject::feel(const Touch& touch, bool isHit)
{
    const bool isPress = touch.phase == Touch::down;
    if (followed_ != touch.id && followed_ != nobody && !options.multitouch) {
        if (!isPress || TouchPoints::isActiveDot(followed_)) return;
        forgetTouches();
    }
    followed_ = touch.id;
    State& state = stateOf(touch.id);
    state.due = 0;
    if (isPress) {
        if (!isHit || state.isDown) return;
        state.isDown = true;
        state.due = down;
    } else if (std::exchange(state.isDown, false)) {
        state.due = !isHit ? upOut : touch.moved ? up : up | click;
    }
    if (options.negation) state.due &= click;
}

void TouchObject::deliver(const Touch& touch)
{
    const auto state = std::ranges::find(states_, touch.id, &State::touchId);
    if (state == states_.end()) return;
    const rt::Ref<rt::Node2D> alive(instance); // whatever the handler does with it
    unsigned due = std::exchange(state->due, 0);
    if (state->isDown && !options.negation && touch.phase != Touch::down)
        due |= touch.phase == Touch::up ? upOut : moves; // the release did not reach this area
    if (touch.phase == Touch::up) {
        states_.erase(state);
        if (followed_ == touch.id) followed_ = nobody;
    }

    const int registration = registrations_;
    for (const auto& [event, type] : events) {
        if (!(due & event)) continue;
        if (!handler || registrations_ != registration) return; // a handler may end its own registration
        if (event == click && !mayClick(*this, touch)) continue;
        const TouchHandler called = handler;
        const rt::Key ownModule = module, ownKey = key;
        rt::guarded(ownModule.text(), [&] { called(ownKey, *type, touch.x, touch.y, touch.id); });
    }
}

// --- For developers

void TouchObject::showView()
{
    if (!view_) view_ = rt::make<TouchAreaView>();
    view_->setArea(x, y, w, h, options.rotation);
    view_->setColor(options.negation ? TouchAreaView::COLOR_NEGATION : TouchAreaView::COLOR_NOMAL);
    view_->setText(rt::toText(displayIndex));
    instance->parent()->addChild(view_);
}

void TouchObject::hideView()
{
    if (const auto view = std::exchange(view_, nullptr)) view->removeFromParent();
}

} // namespace game
