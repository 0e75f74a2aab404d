/*
 * Draws a winged bar whose fill is clipped to a share between two limits. The setters store their
 * values and call refresh, which writes fill, title and value together, but only while the bar is
 * showing. The art is built once in its own units and scaled as a whole; the texts stay outside it
 * and keep their size.
 */
#include "basic/component/processbar/CompPrcBar.h"

#include "basic/component/base/MirrorDisplay.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// In units of the art, which is scaled as a whole to the height of the bar.
struct Winged
{
    const char *wing, *middle;
    double side; // of a wing
};
constexpr Winged back{"liezhuang_processbk_left", "liezhuang_processbk_center", 41};
constexpr Winged fill{"liezhuang_process_left", "liezhuang_process_center", 23};
constexpr double fillStart = 27;

// The middle reaches under both wings, so that no seam shows.
rt::Ref<rt::Sprite> build(const Winged& kind, double length)
{
    // For the back at length 500, 500 - 2 * 41 leaves 418 between the wings; the middle is wider
    // by one overlap at each end.
    const double between = length - 2 * kind.side, overlap = Ui::verSpace0() * 1.5;
    const auto middle = QmImage::getQmImage(kind.middle, CompPrcBar::NAME);
    middle->setX(kind.side - overlap);
    middle->setWidth(between + 2 * overlap);
    middle->setHeight(kind.side);
    const auto wings = MirrorDisplay::getObject();
    wings->resetMirrorDisplay(kind.wing, MirrorDisplay::TYPE_LEFT_RIGHT, between, kind.side, kind.side);
    const auto whole = rt::make<rt::Sprite>();
    whole->addChild(middle);
    // The wings come after the middle and cover its ends.
    whole->addChild(wings);
    return whole;
}

} // namespace

// --- What it shows

void CompPrcBar::resetYellowPrcBar(double prcVal, std::string_view title)
{
    // Dropping the pair switches the text back to a percentage.
    numbers_.reset();
    value_ = prcVal;
    // The bar must be showing before the title is set, since that call also does the drawing.
    show();
    setTitle(title);
}

void CompPrcBar::resetYellowPrcBarNumProportion(int curNum, int totalNum, std::string_view title)
{
    numbers_ = {curNum, totalNum};
    // A total of 0 or less gives an empty share instead of a division by zero.
    value_ = totalNum > 0 ? double(curNum) / totalNum : 0;
    show();
    setTitle(title);
}

void CompPrcBar::setTitle(std::string_view title)
{
    title_ = title;
    refresh();
}

void CompPrcBar::setProcessVal(double value)
{
    value_ = value;
    refresh();
}

void CompPrcBar::setLmt(double minVal, double maxVal)
{
    // Exactly -1 leaves a limit as it was; other values are clamped, so 1.5 becomes 1 and -0.2
    // becomes 0.
    if (minVal != -1) minVal_ = std::clamp(minVal, 0.0, 1.0);
    if (maxVal != -1) maxVal_ = std::clamp(maxVal, 0.0, 1.0);
    refresh();
}

// The lower limit is applied last and wins if the two cross: limits of 0.6 and 0.4 give 0.6. A
// value that is not finite counts as 0 first.
double CompPrcBar::shownValue() const { return std::max(std::min(rt::finiteOr(value_, 0), maxVal_), minVal_); }

std::string CompPrcBar::valueText() const
{
    // A proportion is written as given, so 3/4 stays 3/4 even when a limit holds the fill at a
    // half.
    return numbers_ ? rt::textOf(numbers_->first, "/", numbers_->second)
                    : rt::textOf(rt::toInt(shownValue() * 100), "%");
}

// --- Its parts

double CompPrcBar::width() const { return Ui::bottomBarWid() - 2 * Ui::leftGap2(); }

double CompPrcBar::height() const { return Ui::topH2() * 0.75; }

void CompPrcBar::initUiFun()
{
    // Dividing by the scale turns the width into art units: a bar 1000 by 82 has scale 2 and
    // length 500.
    const double scale = height() / back.side, length = width() / scale;
    const auto art = build(back, length);
    // The fill is inset by 27 at both ends, which leaves 446 of those 500.
    fillLength_ = length - 2 * fillStart;
    fill_ = build(fill, fillLength_);
    fill_->moveTo(fillStart, (back.side - fill.side) / 2);
    art->addChild(fill_);
    art->setScaleX(scale);
    art->setScaleY(scale);
    addChild(art);
    titleText_ = QmTextfield::borrow(QmTFStyle::CompPrc_TF);
    valueText_ = QmTextfield::borrow(QmTFStyle::CompPrc_TF);
    valueText_->setType(1);
    addChild(titleText_.ref());
    addChild(valueText_.ref());
}

void CompPrcBar::refresh()
{
    if (!showing()) return;
    const double margin = Ui::leftGap2() * 1.5;
    // The clip is in art units like the fill itself; a share of 0.5 shows 223 of 446.
    fill_->setClipRect(rt::Rect{0, 0, fillLength_ * shownValue(), fill.side});
    titleText_->setText(title_);
    titleText_->moveTo(margin, (height() - titleText_->height()) / 2);
    valueText_->setText(valueText());
    // Placed from the right by its own width, so the text has to be set first.
    valueText_->moveTo(width() - margin - valueText_->width(), (height() - valueText_->height()) / 2);
}

void CompPrcBar::disposeUiFun()
{
    titleText_.reset();
    valueText_.reset();
    fill_ = nullptr;
    removeAll();
    // The resets overwrite value, numbers and title but not the limits, which would otherwise
    // carry over to the next use.
    minVal_ = 0;
    maxVal_ = 1;
}

} // namespace game
