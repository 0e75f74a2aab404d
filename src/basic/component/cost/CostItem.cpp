/*
 * Adds to the sign and number an optional stock figure and a name bubble that opens on a click.
 * Every refresh rewrites the number and registers the touch area again with the current width. The
 * bubble and its delayed call belong together: dropBubble ends both, whether the delay has run out
 * or the item is being cleared.
 */
#include "basic/component/cost/CostItem.h"

#include "basic/TextureID.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int bubbleFrames = 50;

} // namespace

const char* CostItem::textStyle() const { return showStyle_ == 1 ? QmTFStyle::renwu_jangli_TF : QmTFStyle::Proper_TF2; }

double CostItem::gap() const { return showStyle_ == 1 ? 0 : Ui::standardGap0(); }

void CostItem::setShowLeft(bool isShown)
{
    if (std::exchange(showLeft_, isShown) != isShown) refresh();
}

void CostItem::setShowNum(bool isShown)
{
    // Visibility is set before the refresh because width() leaves out a hidden number, and the
    // touch area is measured with it.
    if (number_) number_->setVisible(isShown);
    refresh();
}

std::string CostItem::numberText() const
{
    const std::string needed = IconItemBase::numberText();
    if (!showLeft_ || type_ == GRwdCost::TYPE_WEALTH) return needed;
    const bool isCounted = type_ == GRwdCost::TYPE_PROP || type_ == GRwdCost::TYPE_GEN_PIECE;
    const int stock = isCounted ? GRwdCost::getStockNum(type_, id_) : 0;
    // A need of 3 with a stock of 1 gives "3/1" with the 1 in red; with a stock of 5 it gives a
    // plain "3/5". Types other than props and general pieces are compared with 0.
    return num_ > stock ? rt::textOf(needed, "/<#ff0000>", stock, "</#>") : rt::textOf(needed, "/", stock);
}

void CostItem::refresh()
{
    IconItemBase::refresh();
    TouchObjects::add(icon_.ref().get(), NAME, "costItem", {0, 0, width(), height()},
                      rt::handler(this, &CostItem::onTouch));
}

// --- Its name

void CostItem::onTouch(const rt::Key&, const rt::Key& type)
{
    // While a bubble is open further clicks are ignored, so there is one bubble and one delayed
    // call at a time.
    if (type != TouchType::CLICK || bubble_) return;
    const auto name =
        makeText(QmTFStyle::Proper_TF2, type_ == GRwdCost::TYPE_GEN_PIECE ? ConGenBase::instance().getGenName(id_)
                                                                          : GRwdCost::getTypeIdName(type_, id_));
    const double width = name->width() + 2 * Ui::textGap(), height = name->height() + Ui::textGap();
    // The box is centred over the icon, and its negative y puts it above the item's top edge.
    const rt::Rect box{(icon_->width() - width) / 2, -Ui::textVerSpace1() - height, width, height};
    centreIn(*name, box);
    bubble_ = rt::make<rt::Sprite>();
    bubble_->addChild(makeImage(TextureID::textBubbleBk(), NAME, box));
    bubble_->addChild(name);
    addChild(bubble_);
    delayKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, &CostItem::dropBubble), 1, bubbleFrames + 1);
}

void CostItem::dropBubble()
{
    DelayCall::dlt(std::exchange(delayKey_, 0));
    if (bubble_) std::exchange(bubble_, nullptr)->removeFromParent();
}

void CostItem::sclear()
{
    // The bubble goes first, so that its delayed call is cancelled before the item is cleared.
    dropBubble();
    IconItemBase::sclear();
}

} // namespace game
