/*
 * Fits an animation over an area, centred and clipped, and translates places inside the animation
 * into the backdrop's own coordinates.
 */
#include "component/Backdrop.h"
#include "component/Placing.h"

namespace game {

Backdrop::Backdrop(const rt::Key& aniKey, const rt::Rect& area, const AniParam& param)
    : ani_(AniManager::playAni(aniKey, param, false))
{
    // The larger ratio wins, so no edge stays bare: ratios of 2 across and 1 down give scale 2,
    // and the surplus height is clipped.
    game::setScale(*ani_, std::max(area.width / ani_->realWidth(), area.height / ani_->realHeight()));
    ani_->moveTo(area.x + (area.width - ani_->realWidth()) / 2, area.y + (area.height - ani_->realHeight()) / 2);
    addChild(ani_);
    setClipRect(area);
}

rt::Rect Backdrop::placeOf(const rt::Key& layer, const rt::Point& size) const
{
    const auto part = ani_->getDisplayObject(layer);
    const double scale = ani_->scaleX();
    return {ani_->x() + (part->x() - size.x / 2) * scale, ani_->y() + (part->y() - size.y / 2) * scale, size.x * scale,
            size.y * scale};
}

rt::Ref<rt::Quad> touchPatch(rt::Sprite& parent, const rt::Rect& area)
{
    const auto patch = rt::make<rt::Quad>(area.width, area.height, 0);
    patch->setAlpha(0);
    patch->moveTo(area.x, area.y);
    parent.addChild(patch);
    return patch;
}

} // namespace game
