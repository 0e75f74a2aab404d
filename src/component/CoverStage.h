// Backgrounds that fill the stage, whatever its shape.
#pragma once

#include "component/UiBaseConfig.h"
#include "runtime/display/Node2D.h"

namespace game {

inline rt::Rect stageRect() { return {0, 0, double(UiBaseConfig::stageW()), double(UiBaseConfig::stageH())}; }

// Scales a node of this size evenly until nothing is left free, and puts it in the middle. Gives the scale.
inline double coverStage(rt::Node2D& node, double width, double height)
{
    const rt::Rect stage = stageRect();
    const double scale = std::max(stage.width / width, stage.height / height);
    node.setScaleX(node.scaleX() * scale);
    node.setScaleY(node.scaleY() * scale);
    node.moveTo(std::floor((stage.width - width * scale) / 2), std::floor((stage.height - height * scale) / 2));
    return scale;
}

} // namespace game
