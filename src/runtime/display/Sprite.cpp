#include "runtime/display/Sprite.h"

#include "runtime/display/Image.h"
#include "runtime/display/Renderer2D.h"

namespace rt {

const ClassInfo& Sprite::classInfo()
{
    static const auto info = describe<Sprite>("Sprite", Node2D::classInfo()).create().forScripts();
    return info;
}

Sprite::Sprite() = default;

Sprite::~Sprite()
{
    for (const auto& child : children_)
        child->parent_ = nullptr;
}

// --- Children

void Sprite::addChild(const Ref<Node2D>& child) { insertChild(child, -1); }

void Sprite::insertChild(const Ref<Node2D>& child, int index)
{
    const Ref<Node2D> node(&*child); // the caller's may stand in the list that changes here
    if (isWithin(*node)) return note("Sprite", "a node cannot be put below itself");
    if (node->parent_ == this) {
        std::erase(children_, node);
        return enter(node, index);
    }
    node->removeFromParent();
    if (node->parent_ || isWithin(*node)) return; // somebody who heard of it has put it elsewhere
    enter(node, index);
    node->parent_ = this;
    countShownHandlers(node->shownHandlers());
    if (!onStage()) return;
    Nodes changed;
    node->changeStage(true, changed);
    for (const auto& each : changed)
        each->tell();
}

void Sprite::enter(const Ref<Node2D>& child, int index)
{
    const bool onTop = index < 0 || index > childCount();
    children_.insert(onTop ? children_.end() : children_.begin() + index, child);
}

void Sprite::insertBelow(const Ref<Node2D>& child, const Node2D& sibling)
{
    const int place = indexOf(sibling), own = indexOf(*child);
    if (own < 0 || place != own) insertChild(child, own >= 0 && own < place ? place - 1 : place);
}

void Sprite::removeChild(const Ref<Node2D>& child)
{
    if (!child || child->parent_ != this) return;
    const Ref<Node2D> node = child;
    children_.erase(std::ranges::find(children_, node));
    node->parent_ = nullptr;
    countShownHandlers(-node->shownHandlers());
    Nodes changed;
    node->changeStage(false, changed);
    for (const auto& each : changed)
        each->tell();
}

void Sprite::removeAll()
{
    const Ref<Sprite> alive(this);
    const auto all = children_;
    for (auto child = all.rbegin(); child != all.rend(); ++child)
        removeChild(*child);
}

int Sprite::indexOf(const Node2D& child) const
{
    if (child.parent_ != this) return -1;
    return int(std::ranges::find(children_, &child, &Ref<Node2D>::get) - children_.begin());
}

Ref<Node2D> Sprite::childAt(int index) const
{
    return index >= 0 && index < childCount() ? children_[std::size_t(index)] : Ref<Node2D>();
}

bool Sprite::isWithin(const Node2D& node) const
{
    for (const Node2D* above = this; above; above = above->parent())
        if (above == &node) return true;
    return false;
}

// --- Clip, mask, bounds

void Sprite::setClipRect(const std::optional<Rect>& clip)
{
    const auto isFinite = [](const Rect& rect) {
        return std::isfinite(rect.x) && std::isfinite(rect.y) && std::isfinite(rect.width) &&
               std::isfinite(rect.height);
    };
    if (!clip || isFinite(*clip)) clip_ = clip;
}

void Sprite::setMask(const Image* image)
{
    mask_.reset();
    if (!image || !image->texture()) return;
    const Rect size = image->contentBounds();
    const Transform2D place = image->transform() * Transform2D{size.width, 0, 0, size.height, size.x, size.y};
    mask_ = Mask{image->texture(), place.inverse()};
}

Rect Sprite::contentBounds() const
{
    Extent extent;
    for (const auto& child : children_)
        child->addBounds(extent, child->transform());
    return extent.rect();
}

Rect Sprite::clippedBounds() const
{
    const Rect content = contentBounds();
    if (!clip_) return content;
    const double left = std::max(content.x, clip_->x), top = std::max(content.y, clip_->y);
    const double width = std::min(content.right(), clip_->right()) - left;
    const double height = std::min(content.bottom(), clip_->bottom()) - top;
    return width > 0 && height > 0 ? Rect{left, top, width, height} : Rect{};
}

void Sprite::addBounds(Extent& extent, const Transform2D& place) const
{
    if (clip_) return extent.add(place, clippedBounds());
    for (const auto& child : children_)
        child->addBounds(extent, place * child->transform());
}

void Sprite::draw(Renderer2D& renderer)
{
    if (clip_ && !renderer.clip(*clip_)) return;
    if (mask_) renderer.mask(*mask_->texture, mask_->toPicture);
    drawContent(renderer);
    for (const auto& child : children_)
        renderer.draw(*child);
}

void Sprite::sclear()
{
    Node2D::sclear();
    removeAll();
    clip_.reset();
    mask_.reset();
}

// --- Notices

void Sprite::setStageRoot(bool isRoot)
{
    const Ref<Sprite> alive(this);
    Nodes changed;
    changeStage(isRoot, changed);
    for (const auto& node : changed)
        node->tell();
}

void Sprite::changeStage(bool onStage, Nodes& changed)
{
    if (this->onStage() == onStage) return;
    Node2D::changeStage(onStage, changed);
    for (const auto& child : children_)
        child->changeStage(onStage, changed);
}

void Sprite::collectShownHandlers(Nodes& nodes)
{
    Node2D::collectShownHandlers(nodes);
    if (!shownHandlersBelow_) return;
    for (const auto& child : children_)
        if (child->visible_) child->collectShownHandlers(nodes);
}

void Sprite::countShownHandlers(int change)
{
    for (Sprite* sprite = this; sprite && change; sprite = sprite->parent())
        sprite->shownHandlersBelow_ += change;
}

void Sprite::sendFrame()
{
    Nodes listeners;
    collectFrameListeners(listeners);
    for (const auto& node : listeners)
        if (node->onStage()) node->dispatchEvent(frame);
}

void Sprite::collectFrameListeners(Nodes& nodes)
{
    Node2D::collectFrameListeners(nodes);
    for (const auto& child : children_)
        child->collectFrameListeners(nodes);
}

} // namespace rt
