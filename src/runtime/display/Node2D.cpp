#include "runtime/display/Node2D.h"

#include "runtime/display/Sprite.h"

namespace rt {

namespace {

constexpr double nowhere = -1e9; // far from everything, and still itself after a cut to int

// Sizes go through a scale and back. Callers that cut them to int must not lose a pixel on the way.
double tidy(double size)
{
    const double whole = std::round(size);
    return std::abs(size - whole) < 1e-6 ? whole : size;
}

Rect tidy(const Rect& rect) { return {tidy(rect.x), tidy(rect.y), tidy(rect.width), tidy(rect.height)}; }

} // namespace

Transform2D Transform2D::inverse() const
{
    const double area = a * d - b * c;
    if (!(std::abs(area) > 1e-12)) return {0, 0, 0, 0, nowhere, nowhere};
    return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
}

Rect Transform2D::boundsOf(const Rect& rect) const
{
    Extent extent;
    extent.add(*this, rect);
    return extent.rect();
}

void Extent::add(const Transform2D& place, const Rect& rect)
{
    const Point start = place(rect.x, rect.y);
    const double alongX = place.a * rect.width, alongY = place.c * rect.height;
    const double downX = place.b * rect.width, downY = place.d * rect.height;
    const double left = start.x + std::min(alongX, 0.0) + std::min(alongY, 0.0);
    const double top = start.y + std::min(downX, 0.0) + std::min(downY, 0.0);
    const double width = std::abs(alongX) + std::abs(alongY), height = std::abs(downX) + std::abs(downY);
    if (width == 0 && height == 0) return;
    left_ = std::min(left_, left);
    top_ = std::min(top_, top);
    right_ = std::max(right_, left + width);
    bottom_ = std::max(bottom_, top + height);
}

const Key Node2D::added{"added"}, Node2D::removed{"removed"}, Node2D::frame{"frame"};

const ClassInfo& Node2D::classInfo()
{
    static const auto info =
        describe<Node2D>("Node2D")
            .property("x", &Node2D::x, &Node2D::setX)
            .property("y", &Node2D::y, &Node2D::setY)
            .property("width", &Node2D::width, &Node2D::setWidth)
            .property("height", &Node2D::height, &Node2D::setHeight)
            .property("scaleX", &Node2D::scaleX, &Node2D::setScaleX)
            .property("scaleY", &Node2D::scaleY, &Node2D::setScaleY)
            .property("rotation", &Node2D::rotation, &Node2D::setRotation)
            .property("alpha", &Node2D::alpha, &Node2D::setAlpha)
            .property("visible", &Node2D::visible, &Node2D::setVisible)
            .property("color", &Node2D::color, &Node2D::setColor)
            .property("tint", &Node2D::tint, &Node2D::setTint)
            .property("name", &Node2D::name, [](Node2D& node, const std::string& name) { node.name = name; });
    return info;
}

void Node2D::dispatchEvent(Event& event)
{
    const Ref<Node2D> alive(this);
    EventDispatcher::dispatchEvent(event);
}

void Node2D::dispatchEvent(const Key& type, const Value& data)
{
    Event event(type, data);
    dispatchEvent(event);
}

// --- Place

Transform2D Node2D::transform() const
{
    if (rotation_ == 0) return {scaleX_, 0, 0, scaleY_, x_, y_};
    double sine = std::sin(rotation_), cosine = std::cos(rotation_);
    if (std::abs(cosine) < 1e-9) cosine = 0, sine = std::copysign(1, sine);
    if (std::abs(sine) < 1e-9) sine = 0, cosine = std::copysign(1, cosine);
    return {cosine * scaleX_, sine * scaleX_, -sine * scaleY_, cosine * scaleY_, x_, y_};
}

Transform2D Node2D::transformTo(const Node2D* ancestor) const
{
    Transform2D whole;
    for (const Node2D* node = this; node && node != ancestor; node = node->parent_)
        whole = node->transform() * whole;
    return whole;
}

bool Node2D::isQuarterTurned() const { return rotation_ != 0 && std::abs(std::cos(rotation_)) < 1e-6; }

double Node2D::width() const
{
    Extent extent;
    addBounds(extent, transform());
    return tidy(extent.rect().width);
}

double Node2D::height() const
{
    Extent extent;
    addBounds(extent, transform());
    return tidy(extent.rect().height);
}

void Node2D::setWidth(double width)
{
    if (std::isfinite(width)) setExtent(isQuarterTurned() ? Axis::y : Axis::x, width);
}

void Node2D::setHeight(double height)
{
    if (std::isfinite(height)) setExtent(isQuarterTurned() ? Axis::x : Axis::y, height);
}

void Node2D::setExtent(Axis axis, double extent)
{
    const Rect own = clippedBounds();
    const double unscaled = axis == Axis::x ? own.width : own.height;
    if (unscaled > 0) write(axis == Axis::x ? scaleX_ : scaleY_, extent / unscaled);
}

double Node2D::boxSize(Axis axis, double extent)
{
    double& scale = axis == Axis::x ? scaleX_ : scaleY_;
    const double size = scale == 0 ? 1 : std::abs(scale);
    scale = extent < 0 ? -size : size;
    return std::abs(extent) / size;
}

Rect Node2D::boundsIn(const Node2D& node) const
{
    bool isInside = false;
    for (const Node2D* above = this; above && !isInside; above = above->parent_)
        isInside = above == &node;
    Extent extent;
    addBounds(extent, isInside ? transformTo(&node) : node.transformTo(nullptr).inverse() * transformTo(nullptr));
    return tidy(extent.rect());
}

// --- Tree

void Node2D::removeFromParent()
{
    if (parent_) parent_->removeChild(Ref<Node2D>(this));
}

bool Node2D::isShown() const
{
    if (!onStage_) return false;
    for (const Node2D* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

void Node2D::setVisible(bool visible)
{
    if (visible_ == visible) return;
    visible_ = visible;
    if (!onStage_) return;
    Nodes nodes;
    collectShownHandlers(nodes);
    for (const auto& node : nodes)
        node->tell();
}

void Node2D::setOnShownChange(const ShownHandler& handler)
{
    onShownChange_ = handler;
    toldShown_ = isShown();
    const bool isSet(handler);
    if (isSet == hasShownHandler_) return;
    hasShownHandler_ = isSet;
    if (parent_) parent_->countShownHandlers(isSet ? 1 : -1);
}

void Node2D::changeStage(bool onStage, Nodes& changed)
{
    if (onStage_ == onStage) return;
    onStage_ = onStage;
    changed.emplace_back(this);
}

void Node2D::collectShownHandlers(Nodes& nodes)
{
    if (hasShownHandler_) nodes.emplace_back(this);
}

void Node2D::collectFrameListeners(Nodes& nodes)
{
    if (hasEventListener(frame)) nodes.emplace_back(this);
}

void Node2D::tell()
{
    if (toldOnStage_ != onStage_) {
        toldOnStage_ = onStage_;
        dispatchEvent(onStage_ ? added : removed);
    }
    if (!hasShownHandler_ || toldShown_ == isShown()) return;
    toldShown_ = !toldShown_;
    const ShownHandler handler = onShownChange_; // which may put another in its place
    guarded("Node2D", [&] { handler(*this, toldShown_); });
}

void Node2D::sclear()
{
    removeFromParent();
    removeEventListeners();
    setOnShownChange({});
}

void Node2D::resetPlaceAndLook()
{
    x_ = y_ = rotation_ = 0;
    scaleX_ = scaleY_ = alpha_ = 1;
    color_ = tint_ = 0xFFFFFF;
    name.clear();
    Node2D::setVisible(true);
}

} // namespace rt
