/*
 * Lays a front picture over a back one and clips the front to the share of life, redrawing only
 * when that share changes.
 */
#include "basic/component/processbar/Blood.h"

#include "component/Placing.h"

namespace game {

Blood::Blood(const rt::Key& back, const rt::Key& front)
    : back_(QmImage::borrow(back, NAME)),
      front_(QmImage::borrow(front, NAME))
{
    centreIn(*front_, boxOf(*back_));
    addChild(back_.ref());
    addChild(front_.ref());
    setPercent(1, 1);
}

void Blood::dispose()
{
    front_.reset();
    back_.reset();
    Sprite::dispose();
}

void Blood::setPercent(double hp, double maxHp)
{
    const double percent = maxHp > 0 ? std::clamp(rt::finiteOr(hp / maxHp, 0), 0.0, 1.0) : 0;
    // percent_ starts at -1, outside the clamped range, so the constructor's call always draws.
    if (!front_ || percent == percent_) return;
    percent_ = percent;
    front_->setVisible(percent > 0);
    // With 30 of 120 left, the clip keeps the left quarter.
    front_->setClipRect(rt::Rect{0, 0, front_->width() * percent, front_->height()});
}

} // namespace game
