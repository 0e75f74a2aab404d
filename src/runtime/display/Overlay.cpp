#include "runtime/display/Overlay.h"

namespace rt {

namespace {

bool isOn(const Node2D& node, double x, double y)
{
    const Rect bounds = node.contentBounds();
    const Point place = node.stageToLocal(x, y);
    return bounds.width > 0 && bounds.height > 0 && bounds.contains(place.x, place.y);
}

// The topmost of those that want clicks. Children stand above their parent.
Ref<Node2D> clickableAt(const Ref<Node2D>& node, double x, double y)
{
    if (!node->visible()) return {};
    if (const auto* sprite = dynamic_cast<const Sprite*>(node.get())) {
        const auto& children = sprite->children();
        for (auto child = children.rbegin(); child != children.rend(); ++child)
            if (const auto found = clickableAt(*child, x, y)) return found;
    }
    return node->hasEventListener(Input::click) && isOn(*node, x, y) ? node : Ref<Node2D>();
}

} // namespace

Overlay& Overlay::instance() { return singleton<Overlay>(); }

Overlay::Overlay()
{
    GpuStage::instance().overlayRoot().insertChild(root_, 0);
    Input::instance().addTaker(Input::Above::overlay, *this);
}

bool Overlay::takes(double x, double y) { return bool(clickableAt(root_, x, y)); }

void Overlay::pointer(PointerEvent& event)
{
    if (event.type == Input::mouseDown) pressed_ = clickableAt(root_, event.x, event.y);
    if (event.type != Input::mouseUp) return;
    const auto node = std::exchange(pressed_, {}).lock();
    if (!node || !node->isShown() || !isOn(*node, event.x, event.y)) return;
    PointerEvent click(Input::click, event.x, event.y, false);
    node->dispatchEvent(click);
}

} // namespace rt
