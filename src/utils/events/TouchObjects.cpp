#include "utils/events/TouchObjects.h"

#include "runtime/display/Sprite.h"

#include <numbers>

namespace game {

namespace {

constexpr auto NAME = "TouchObjects";
constexpr std::array tapPlaces{0.5, 0.25, 0.75, 0.1, 0.9, 0.02, 0.98}; // across an area and down, the best first

class Registry : public rt::Counted
{
public:
    static Registry& instance() { return rt::singleton<Registry>(); }

    void start()
    {
        if (std::exchange(isStarted_, true)) return;
        TouchPoints::init();
        TouchPoints::addHandler(rt::handler(this, &Registry::onTouch));
    }

    // --- Nodes. Each is held by its display object and goes with it.
    rt::Ref<TouchObject> find(const rt::Node2D* instance) const
    {
        const auto row = nodes_.find(instance);
        return row == nodes_.end() ? nullptr : row->second.lock();
    }

    rt::Ref<TouchObject> take(rt::Node2D& instance)
    {
        if (const auto known = find(&instance)) return known;
        const auto node = rt::make<TouchObject>(&instance, ++taken_);
        nodes_[&instance] = node;
        instance.setOnShownChange(rt::handler(this, [this, node](rt::Node2D&, bool isShown) {
            if (isShown)
                appear(*node);
            else
                vanish(*node);
        }));
        return node;
    }

    void addRoot(rt::Node2D& layer, const rt::Key& module)
    {
        const auto node = take(layer);
        node->isRoot = true;
        node->module = module;
        top_->addChild(*node, false);
        isChanged_ = true;
    }

    void appear(TouchObject& node)
    {
        if (!node.instance->isShown()) return;
        if (!node.parent) link(node);
        refreshView(node);
        node.forgetTouches();
    }

    bool remove(const rt::Node2D* instance)
    {
        {
            const auto node = find(instance);
            if (!node) return false;
            if (now_ && node->isDue(now_->id)) node->deliver(*now_);
        }
        if (const auto node = find(instance)) { // its handler may have ended it, and the object as well
            node->cleanTouch();
            prune(node);
        }
        return true;
    }

    // --- Looking for areas that are shown and switched on, the oldest first
    std::vector<rt::Ref<TouchObject>> areasOf(const rt::Key& module) const
    {
        std::vector<rt::Ref<TouchObject>> found;
        for (const auto& [instance, weak] : nodes_) {
            const auto node = weak.lock();
            if (node && node->parent && node->options.touchable && node->key && node->module == module)
                found.push_back(node);
        }
        std::ranges::sort(found, {}, [](const auto& node) { return node->age; });
        return found;
    }

    std::vector<rt::Ref<TouchObject>> frontToBack() const
    {
        std::vector<rt::Ref<TouchObject>> all;
        const auto visit = [&](const auto& visit, TouchObject& node) -> void {
            for (auto child = node.children.rbegin(); child != node.children.rend(); ++child)
                visit(visit, **child);
            if (node.hasArea()) all.emplace_back(&node);
        };
        visit(visit, *top_);
        return all;
    }

    enum class Reach
    {
        none,
        behindOthers,
        first
    };
    Reach reach(const TouchObject& area, rt::Point place) const
    {
        Reach reach = Reach::none;
        bool isAnyHit = false;
        top_->search(place, place, [&](const TouchObject& node, bool isHit) {
            if (isHit && &node == &area) reach = isAnyHit ? Reach::behindOthers : Reach::first;
            isAnyHit = isAnyHit || (isHit && !node.isRoot); // a layer hears of everything
        });
        return reach;
    }

    TouchObjects::Reached reachedAt(rt::Point place) const
    {
        TouchObjects::Reached all;
        top_->search(place, place, [&](const TouchObject& area, bool isHit) {
            if (!isHit) return;
            all.names += area.name();
            all.youngest = std::max(all.youngest, area.age);
        });
        return all;
    }

    void setDebug(bool isOn)
    {
        isDebug_ = isOn;
        for (const auto& [instance, weak] : std::unordered_map(nodes_))
            if (const auto node = weak.lock()) refreshView(*node);
    }

    void refreshView(TouchObject& node) const
    {
        const bool isSeen = isDebug_ && node.parent && node.hasArea() && node.instance->isShown();
        if (isSeen && node.instance->parent())
            node.showView();
        else
            node.hideView();
    }

    rt::Subscribers<const rt::Key&, const rt::Key&, int, int> globalListeners{NAME};
    std::vector<std::pair<TouchObjects::GlobalListener, rt::Key>> globalModules; // who has asked for each
    int globalCount = 0;

private:
    friend Registry& rt::singleton<Registry>();
    Registry() { top_->isRoot = true; }

    // --- The tree
    void link(TouchObject& area)
    {
        rt::Ref<TouchObject> node(&area);
        while (!node->isRoot && node->instance->parent()) {
            const auto above = take(*node->instance->parent());
            if (node->parent == above.get()) break;
            above->addChild(*node);
            node = above;
        }
        isChanged_ = true;
    }

    void vanish(TouchObject& node)
    {
        node.hideView();
        node.forgetTouches();
        if (!node.parent) return;
        if (node.isRoot) {
            if (!node.instance->onStage()) rt::report(NAME, rt::Error("根容器从父对象上移除"));
            return;
        }
        const rt::Ref<TouchObject> above(node.parent);
        above->removeChild(node);
        prune(above);
        scatter(node);
        isChanged_ = true;
    }

    // Areas below stay registered: each comes back when its own object is shown again. So do containers that are
    // switched off, or they would come back switched on.
    void scatter(TouchObject& node)
    {
        for (TouchObject* child : std::exchange(node.children, {})) {
            child->parent = nullptr;
            scatter(*child);
        }
        if (!node.key && node.options.touchable) letGo(node);
    }

    // Takes away what is neither an area nor a way to one, from here upwards.
    void prune(rt::Ref<TouchObject> node)
    {
        while (node && !node->isRoot && !node->key && node->children.empty() && node->options.touchable) {
            const rt::Ref<TouchObject> above(node->parent);
            if (above) above->removeChild(*node);
            letGo(*node);
            node = above;
            isChanged_ = true;
        }
    }

    // Its object gets a new node when it is registered again, even while this one's handler still runs.
    void letGo(const TouchObject& node)
    {
        nodes_.erase(node.instance);
        node.instance->setOnShownChange({});
    }

    // --- Events
    void onTouch(const Touch& touch)
    {
        if (now_)
            rt::report(NAME, rt::Error(rt::textOf("touchHandler 正在处理点击的时候又收到了事件,curTouchType:",
                                                  now_->phase, " type:", touch.phase)));
        const auto outer = std::exchange(now_, touch);
        if (touch.phase == Touch::up) TouchObject::moved = touch.moved;
        if (touch.phase == Touch::down && std::exchange(isChanged_, false)) putInOrder();
        if (touch.phase != Touch::move) {
            const rt::Point place{double(touch.x), double(touch.y)};
            top_->search(place, place, [&](TouchObject& area, bool isHit) { area.feel(touch, isHit); });
        }
        const auto order = order_; // a handler may cause another press
        for (const auto& weak : *order)
            if (const auto node = weak.lock()) node->deliver(touch);
        now_ = outer;
    }

    // The order of delivery, front to back and children before their parents, stays as it is until the next press.
    void putInOrder()
    {
        std::erase_if(nodes_, [](const auto& row) { return !row.second.lock(); });
        const auto order = std::make_shared<Order>();
        collect(*top_, *order);
        order_ = order;
        if (isDebug_) setDebug(true); // the numbers follow
    }

    using Order = std::vector<rt::Weak<TouchObject>>;
    static void collect(TouchObject& node, Order& order)
    {
        for (auto child = node.children.rbegin(); child != node.children.rend(); ++child)
            collect(**child, order);
        node.displayIndex = int(order.size());
        order.emplace_back(&node);
    }

    std::unordered_map<const rt::Node2D*, rt::Weak<TouchObject>> nodes_;
    const rt::Ref<TouchObject> top_ = rt::make<TouchObject>(nullptr, 0);
    std::shared_ptr<const Order> order_ = std::make_shared<Order>();
    bool isChanged_ = true; // the tree, since the last press
    std::optional<Touch> now_;
    int taken_ = 0;
    bool isStarted_ = false, isDebug_ = false;
};

void tellGlobalListeners(const rt::Key& key, const rt::Key& type, int x, int y)
{
    Registry::instance().globalListeners.call(key, type, x, y);
}

// Places spread over an area, or over the stage for one that waits for clicks outside of it.
std::vector<rt::Point> placesIn(const TouchObject& area)
{
    const auto& stage = rt::Stage::instance();
    const rt::Node2D* space = area.options.negation ? nullptr : area.parent->instance;
    const double turn = area.options.rotation * std::numbers::pi / 180;
    std::vector<rt::Point> places;
    for (const double down : tapPlaces)
        for (const double along : tapPlaces) {
            rt::Point place{along * stage.width(), down * stage.height()};
            if (!area.options.negation) {
                const double right = along * area.w, below = down * area.h;
                place = {area.x + right * std::cos(turn) - below * std::sin(turn),
                         area.y + right * std::sin(turn) + below * std::cos(turn)};
                if (space) place = space->localToStage(place.x, place.y);
            }
            place = {std::trunc(place.x), std::trunc(place.y)};
            if (place.x >= 0 && place.y >= 0 && place.x < stage.width() && place.y < stage.height())
                places.push_back(place);
        }
    return places;
}

std::optional<rt::Point> bestPlaceIn(const std::vector<rt::Ref<TouchObject>>& areas)
{
    std::optional<rt::Point> behindOthers;
    for (const auto& area : areas)
        for (const rt::Point place : placesIn(*area)) {
            const auto reach = Registry::instance().reach(*area, place);
            if (reach == Registry::Reach::first) return place;
            if (reach == Registry::Reach::behindOthers && !behindOthers) behindOthers = place;
        }
    return behindOthers;
}

} // namespace

// --- The start

void TouchObjects::init() { Registry::instance().start(); }

void TouchObjects::addRoot(rt::Node2D* layer, const rt::Key& module, bool isTopSpr)
{
    if (!layer) return;
    Registry::instance().addRoot(*layer, module);
    const auto& stage = rt::Stage::instance();
    const rt::Rect whole{0, 0, double(stage.width()), double(stage.height())};
    if (isTopSpr) add(layer, NAME, "gameTopSpr", whole, rt::handler(tellGlobalListeners), {.stopEvt = false});
}

void TouchObjects::setDebug(bool isOn) { Registry::instance().setDebug(isOn); }

// --- Areas

void TouchObjects::add(rt::Node2D* instance, const rt::Key& module, const rt::Key& key, const rt::Rect& area,
                       const TouchHandler& handler, const TouchOptions& options)
{
    if (!instance || module.text().empty() || key.text().empty()) return;
    const auto node = Registry::instance().take(*instance);
    node->module = module;
    node->key = key;
    node->handler = handler;
    node->options = options;
    node->setSize(area);
    Registry::instance().appear(*node);
}

bool TouchObjects::remove(rt::Node2D* instance) { return Registry::instance().remove(instance); }

bool TouchObjects::has(const rt::Node2D* instance) { return bool(Registry::instance().find(instance)); }

void TouchObjects::setTouchSize(const rt::Node2D* instance, const rt::Rect& area)
{
    if (const auto node = Registry::instance().find(instance)) node->setSize(area);
}

void TouchObjects::setTouchable(rt::Node2D* instance, bool isOn)
{
    if (!instance || getTouchable(instance) == isOn) return;
    Registry::instance().take(*instance)->options.touchable = isOn;
}

bool TouchObjects::getTouchable(const rt::Node2D* instance)
{
    const auto node = Registry::instance().find(instance);
    return instance && (!node || node->options.touchable);
}

// --- Global listeners

void TouchObjects::registGlobalTouch(const GlobalListener& listener, const rt::Key& module)
{
    auto& registry = Registry::instance();
    if (module.text().empty() || std::ranges::count(registry.globalModules, std::pair(listener, module))) return;
    registry.globalModules.emplace_back(listener, module);
    if (!registry.globalListeners.has(listener)) registry.globalListeners.add(listener, ++registry.globalCount);
}

void TouchObjects::deleteGlobalTouch(const GlobalListener& listener, const rt::Key& module)
{
    auto& registry = Registry::instance();
    std::erase_if(registry.globalModules,
                  [&](const auto& row) { return !row.first || row == std::pair(listener, module); });
    const auto isOfIt = [&](const auto& row) { return row.first == listener; };
    if (std::ranges::none_of(registry.globalModules, isOfIt)) registry.globalListeners.remove(listener);
}

// --- Finding areas

std::optional<rt::Rect> TouchObjects::getTouchRectObj(const rt::Key& key, const rt::Key& module, bool tongPei)
{
    for (const auto& area : Registry::instance().areasOf(module)) {
        if (tongPei ? !isKeyTongPei(area->key.text(), key.text()) : area->key != key) continue;
        const rt::Node2D* space = area->parent->instance;
        const rt::Point corner =
            space ? space->localToStage(area->x, area->y) : rt::Point{double(area->x), double(area->y)};
        return rt::Rect{corner.x, corner.y, double(area->w), double(area->h)};
    }
    return {};
}

TouchObjects::Reached TouchObjects::reachedAt(rt::Point place) { return Registry::instance().reachedAt(place); }

std::optional<rt::Point> TouchObjects::whereToTap(const rt::Key& module, const rt::Key& key)
{
    auto areas = Registry::instance().areasOf(module);
    std::erase_if(areas, [&](const auto& area) { return area->key != key; });
    return bestPlaceIn(areas);
}

std::vector<rt::Ref<TouchObject>> TouchObjects::areas() { return Registry::instance().frontToBack(); }

rt::Ref<TouchObject> TouchObjects::areaOf(const rt::Node2D* instance)
{
    const auto node = Registry::instance().find(instance);
    return node && node->hasArea() ? node : nullptr;
}

std::optional<rt::Point> TouchObjects::whereToTap(const rt::Ref<TouchObject>& area) { return bestPlaceIn({area}); }

rt::Rect TouchObjects::boxOf(const TouchObject& area)
{
    const rt::Node2D* space = area.instance->parent();
    const auto onStage = [&](double x, double y) { return space ? space->localToStage(x, y) : rt::Point{x, y}; };
    const rt::Point a = onStage(area.x, area.y), b = onStage(area.x + area.w, area.y + area.h);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

} // namespace game
