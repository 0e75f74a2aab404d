// Makes any node take taps, for as long as it lives. Scripts tap it as "MODULE::key". The call may end the node.
//
//     onTap(*banner, NAME, "banner", [this] { close(); });
#pragma once

#include "runtime/display/Sprite.h"

#include <functional>

namespace game {

// On the node as it stands now, or within the margin around it.
void onTap(rt::Node2D& node, const rt::Key& module, const rt::Key& key, std::function<void()> tapped,
           double margin = 0);
// In an area of its parent.
void onTap(rt::Node2D& node, const rt::Key& module, const rt::Key& key, const rt::Rect& area,
           std::function<void()> tapped);

} // namespace game
