#include "runtime/scene/Container.h"

#include "runtime/scene/Mesh.h"

namespace rt::scene {

const ClassInfo& Container::classInfo()
{
    static const auto info = describe<Container>("Container", Node::classInfo());
    return info;
}

Container::~Container() { Container::removeAll(); }

void Container::addChild(const Ref<Node>& child)
{
    if (!child || isDisposed() || child->isDisposed()) return;
    for (const Node* node = this; node; node = node->parent_)
        if (node == child.get()) throw Error("a container cannot be put into itself");
    const auto kept = child; // the reference may stand in the list that it leaves
    kept->removeFromParent();
    kept->parent_ = this;
    children_.push_back(kept);
    kept->invalidate();
}

void Container::removeChild(const Ref<Node>& child)
{
    const auto place = std::ranges::find(children_, child);
    if (!child || place == children_.end()) return;
    const auto kept = *place;
    children_.erase(place);
    kept->parent_ = nullptr;
    kept->invalidate();
}

void Container::removeAll()
{
    for (const auto& child : std::exchange(children_, {})) {
        child->parent_ = nullptr;
        child->invalidate();
    }
}

Ref<Node> Container::childAt(int index) const
{
    return index >= 0 && index < childCount() ? children_[std::size_t(index)] : nullptr;
}

void Container::particleStopAnimator()
{
    for (const auto& child : children_) {
        if (const auto* mesh = dynamic_cast<Mesh*>(child.get()); mesh && mesh->particleAnimator())
            mesh->particleAnimator()->halt();
        if (auto* container = dynamic_cast<Container*>(child.get())) container->particleStopAnimator();
    }
}

// No branch is left out because its top is stale already: an overridden sceneTransform() may have served the children
// without its own being worked out.
void Container::invalidate()
{
    Node::invalidate();
    for (const auto& child : children_)
        child->invalidate();
}

void Container::addBounds(BoundsSum& sum, const Matrix3D& toSum) const
{
    for (const auto& child : children_)
        child->addBounds(sum, toSum * child->transform());
}

// By position, since an overridden sceneTransform() may change the list meanwhile.
void Container::addTo(DrawList& list)
{
    for (std::size_t i = 0; i < children_.size(); ++i)
        if (const auto child = children_[i]; child->visible_) child->addTo(list);
}

void Container::copyChildrenTo(Container& other) const
{
    for (const auto& child : children_)
        other.Container::addChild(child->clone());
}

Ref<Node> Container::clone() const
{
    const auto copy = make<Container>();
    copyTo(*copy);
    copyChildrenTo(*copy);
    return copy;
}

void Container::clear()
{
    removeAll();
    Node::clear();
}

void Container::dispose()
{
    removeAll();
    Node::dispose();
}

} // namespace rt::scene
