/*
 * Builds a pair of wings from one picture and flips one of them with a negative scale. Each reset
 * makes both anew and then places them through setDisOffset(), which can also be called alone to
 * move the second.
 */
#include "basic/component/base/MirrorDisplay.h"

namespace game {

void MirrorDisplay::resetMirrorDisplay(const rt::Key& textureKey, int type, double disOffset, double wingWidth,
                                       double wingHeight, bool rollOverAgain)
{
    show();
    isUpDown_ = type == TYPE_UP_DOWN;
    removeAll();
    for (auto& wing : wings_) {
        wing = QmImage::getQmImage(textureKey, NAME);
        if (wingWidth != 0) wing->setWidth(wingWidth);
        if (wingHeight != 0) wing->setHeight(wingHeight);
        addChild(wing);
    }
    QmImage& mirrored = *wings_[rollOverAgain ? 0 : 1];
    isUpDown_ ? mirrored.setScaleY(-1) : mirrored.setScaleX(-1);
    setDisOffset(disOffset);
}

void MirrorDisplay::setDisOffset(double disOffset)
{
    disOffset_ = disOffset;
    if (!showing()) return;
    const auto& [first, second] = wings_;
    // With a first wing 40 wide and an offset of 100, the second one's corner goes to 140.
    first->moveCornerTo(0, 0);
    if (isUpDown_)
        second->moveCornerTo(0, first->height() + disOffset);
    else
        second->moveCornerTo(first->width() + disOffset, 0);
}

} // namespace game
