/*
 * Registers a node's tap area with TouchObjects and passes on clicks alone; the version with a
 * margin first turns the node's box into such an area.
 */
#include "component/Taps.h"

#include "component/Placing.h"
#include "utils/events/TouchObjects.h"

namespace game {

void onTap(rt::Node2D& node, const rt::Key& module, const rt::Key& key, std::function<void()> tapped, double margin)
{
    const rt::Rect box = boxOf(node);
    onTap(node, module, key, {box.x - margin, box.y - margin, box.width + 2 * margin, box.height + 2 * margin},
          std::move(tapped));
}

void onTap(rt::Node2D& node, const rt::Key& module, const rt::Key& key, const rt::Rect& area,
           std::function<void()> tapped)
{
    const auto onTouch = [tapped = std::move(tapped)](const rt::Key&, const rt::Key& type) {
        if (type != TouchType::CLICK) return;
        // The call may end the node and this closure with it, so a copy on the stack holds the
        // function until it returns.
        const auto outlastingTheNode = tapped;
        outlastingTheNode();
    };
    TouchObjects::add(&node, module, key, area, rt::handler(&node, onTouch));
}

} // namespace game
