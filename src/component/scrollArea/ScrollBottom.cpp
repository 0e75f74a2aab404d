/*
 * Shows how far content is pulled beyond an end by stretching one image there. resetScrollBottom
 * works out where the image stands at either end, and refresh picks the end from the position and
 * sets the height from the pull. The reset has to come first, as both places are zero until then.
 */
#include "component/scrollArea/ScrollBottom.h"

#include "utils/textures/Textures.h"

#include <numbers>

namespace game {

namespace {

constexpr double widthShare = 0.8, halfTurn = std::numbers::pi;

} // namespace

ScrollBottom::ScrollBottom()
    : image_(rt::make<rt::Image>(Textures::getTextureByColor("ScrollBottom", 0))),
      fullHeight_(2 * image_->height())
{
    addChild(image_);
    setVisible(false);
}

void ScrollBottom::resetScrollBottom(int showWidth, int showHeight, int itemWidth, int itemHeight, int type, int limit)
{
    const bool isVertical = type == ScrollType::VERTICAL;
    if (!showWidth || !showHeight || !itemWidth || !itemHeight) return;
    if (!isVertical && type != ScrollType::HORIZONTAL) return;
    const double width = showWidth, height = showHeight, across = isVertical ? width : height;
    image_->setWidth(widthShare * across);
    // Half of what the image leaves free, in whole pixels: across 500 it is 400 wide, with 50 on
    // either side.
    const double margin = rt::toInt(across - widthShare * across) >> 1;
    start_ = isVertical ? Side{0, margin, 0} : Side{halfTurn / 2, width, margin};
    // The image turns about the point it is moved to, so after half a turn it extends left and up
    // from there. That is why the far end starts at width - margin.
    end_ = isVertical ? Side{halfTurn, width - margin, height} : Side{1.5 * halfTurn, 0, height - margin};
    minPos_ = isVertical ? showHeight - itemHeight : showWidth - itemWidth;
    limit_ = limit;
}

void ScrollBottom::refresh(double position)
{
    if (std::exchange(shown_, position) == position) return;
    setVisible(true);
    // Positive only beyond an end: with minPos_ -600, a position of 30 gives 30, -620 gives 20 and
    // -100 gives -100.
    const double pull = std::max(position, minPos_ - position);
    if (pull <= 0) return;
    const Side& side = position > 0 ? start_ : end_;
    image_->setHeight(fullHeight_ * std::min(pull / limit_, 1.0));
    setRotation(side.rotation);
    moveTo(side.x, side.y);
}

} // namespace game
