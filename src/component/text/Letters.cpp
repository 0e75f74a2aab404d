/*
 * Finds the upright rectangle on the stage that a part of a node covers. onStage() rebuilds the
 * node's transform from three points, and lettersOf() gives it the area of a field's letters.
 */
#include "component/text/Letters.h"

namespace game {

rt::Rect onStage(const rt::Node2D& node, const rt::Rect& own)
{
    rt::Extent extent;
    // The images of (1, 0) and (0, 1), less that of (0, 0), are the matrix's columns. Turned by 90
    // degrees they are (0, 1) and (-1, 0).
    const rt::Point origin = node.localToStage(0, 0), right = node.localToStage(1, 0), down = node.localToStage(0, 1);
    extent.add({right.x - origin.x, right.y - origin.y, down.x - origin.x, down.y - origin.y, origin.x, origin.y}, own);
    return extent.rect();
}

rt::Rect lettersOf(const rt::TextField& field)
{
    // The room beside the letters: 200 of content with 80 of text leaves 120, so centred text
    // starts at 60, right-aligned text at 120 and other text at 0.
    const double free = field.contentBounds().width - field.textWidth();
    const double x = field.hAlign() == "center" ? free / 2 : field.hAlign() == "right" ? free : 0;
    return onStage(field, {x, field.charRect(0).y, double(field.textWidth()), double(field.textHeight())});
}

} // namespace game
