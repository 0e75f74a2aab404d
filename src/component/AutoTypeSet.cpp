/*
 * Keeps the edges of the last thing as a cursor and works out the next position from them. For
 * each thing placeAcross runs first, because it decides whether a new line begins, and placeDown
 * reads that decision from switchLine_.
 */
#include "component/AutoTypeSet.h"

namespace game {

void AutoTypeSet::resetAutoSet(const rt::Ref<rt::Sprite>& canvas, const rt::Rect& area, int hAlign, int vAlign)
{
    *this = {};
    canvas_ = canvas;
    area_ = area;
    setHAlignType(hAlign);
    setVAlignType(vAlign);
}

void AutoTypeSet::setHAlignType(int align)
{
    hAlign_ = align;
    leftX = rightX = align == START ? area_.x : area_.right();
}

void AutoTypeSet::setVAlignType(int align)
{
    vAlign_ = align;
    topY = botY = align == START ? area_.y : area_.bottom();
}

void AutoTypeSet::add(const rt::Ref<rt::Node2D>& item, double width, double height, double tx, double ty)
{
    if (width == 0) width = item->width();
    if (height == 0) height = item->height();
    leftX = placeAcross(width, tx);
    rightX = leftX + width;
    const double y = placeDown(height, ty);
    // The line request is used up here. topY moves only with a new line, so later things in the
    // line share its top whatever their heights.
    if (std::exchange(switchLine_, false)) topY = y;
    botY = y + height;
    item->moveTo(leftX, y);
    canvas_->addChild(item);
}

// Also finds out whether a new line begins. A pixel too much still fits, since widths are seldom whole.
double AutoTypeSet::placeAcross(double width, double tx)
{
    const double left = area_.x, right = area_.right();
    if (hAlign_ == MIDDLE) {
        switchLine_ = lineFeedType == ALWAYS;
        return left + area_.width * 0.5 - width * 0.5 + tx;
    }
    const bool mayStay = lineFeedType == NEVER, asks = lineFeedType == WHEN_FULL && !switchLine_;
    if (hAlign_ == START) {
        // In an area from 0 to 100 with horSpace 10 and gap 0, things 40 wide go to 0 and 50 under
        // WHEN_FULL. The third would end at 140, beyond 101, and starts a new line at 0.
        const double x = rightX + tx + (rightX == left ? gap : horSpace);
        if (mayStay || (asks && left < x && x + width <= right + 1)) return x;
        switchLine_ = true;
        return left + gap + tx;
    }
    const double end = leftX + tx - (leftX == right ? gap : horSpace), x = end - width;
    if (mayStay || (asks && left - 1 < x && end <= right)) return x;
    switchLine_ = true;
    return right - gap + tx - width;
}

double AutoTypeSet::placeDown(double height, double ty) const
{
    if (vAlign_ == MIDDLE) return area_.y + area_.height * 0.5 - height * 0.5 + ty;
    if (!switchLine_) return topY + ty;
    // The new line is measured from the last thing alone, so a taller one earlier in the line can
    // reach into it unless botY is raised first.
    if (vAlign_ == START) return botY + (botY == area_.y ? topGap : verSpace) + ty;
    return topY - (topY == area_.bottom() ? topGap : verSpace) - height + ty;
}

} // namespace game
