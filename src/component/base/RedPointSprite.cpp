#include "component/base/RedPointSprite.h"

#include "basic/component/img/QmImage.h"
#include "component/UiBaseConfig.h"

namespace game {

void RedPointSprite::sclear()
{
    judge_ = nullptr;
    takeOffRedPoint();
    redPointOffset_ = {};
    redPointVisible_ = true;
    Sprite::sclear();
}

void RedPointSprite::judgeRedPoint()
{
    const auto judge = judge_; // which may be replaced or dropped while it is asked
    const bool isNew = judge();
    takeOffRedPoint();
    if (isNew && judge_ && canShowRedPoint()) putRedPoint();
}

// Above everything else, and always equally large.
void RedPointSprite::putRedPoint()
{
    const double width = getShowWidth(), side = UiBaseConfig::px(30);
    redPoint_ = QmImage::getQmImage("red_point", name);
    redPoint_->setWidth(side / std::abs(scaleX_));
    redPoint_->setHeight(side / std::abs(scaleY_));
    redPoint_->moveTo(redPointOffset_.x + width - redPoint_->width(), redPointOffset_.y);
    redPoint_->setVisible(redPointVisible_);
    addChild(redPoint_);
}

void RedPointSprite::takeOffRedPoint()
{
    if (const auto point = std::exchange(redPoint_, nullptr)) point->removeFromParent();
}

// The width that a widget reports is either its own, or measured in its parent and so scaled.
double RedPointSprite::getShowWidth()
{
    const double scale = std::exchange(scaleX_, 1), own = width();
    scaleX_ = scale;
    return own;
}

} // namespace game
