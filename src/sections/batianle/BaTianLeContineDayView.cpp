/*
 * Draws the row of days anew at each refreshDay. Its size follows from the number of days and
 * fixed measures, not from the children, so the glow does not widen it.
 */
#include "sections/batianle/BaTianLeContineDayView.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

constexpr double paleness = 0.55;
constexpr int onGold = 2; // a variant of the buttons' style

double pitch() { return UiBaseConfig::px(70); }

} // namespace

double BaTianLeContineDayView::width() const { return days_ * pitch(); }

double BaTianLeContineDayView::height() const { return UiBaseConfig::px(56); }

void BaTianLeContineDayView::refreshDay(int index)
{
    removeAll();
    for (int day = 0; day < days_; ++day) {
        // A square in the middle of its pitch: with 70 and 56 the margin is 7, so the third mark
        // begins at 147.
        const rt::Rect box{day * pitch() + (pitch() - height()) / 2, 0, height(), height()};
        if (day == index) {
            glow_->resetAniMovie("btl_day_glow");
            setScale(*glow_, UiBaseConfig::standardScale());
            // It begins half a mark further left and up, which centres it on the mark. Being added
            // first, it lies behind.
            glow_->moveTo(box.x - box.width / 2, -box.height / 2); // twice as large
            addChild(glow_.ref());
        }
        const auto mark = rt::make<rt::Sprite>();
        mark->addChild(makeImage(day == index ? "btl_day_today" : "btl_day", NAME, box));
        const auto number = day == index ? makeText(QmTFStyle::BtnD_TF, rt::textOf(day + 1), onGold)
                                         : makeText(QmTFStyle::btl_day_TF, rt::textOf(day + 1));
        centreIn(*number, box);
        mark->addChild(number);
        if (day < index) mark->addChild(makeImage("btl_day_past", NAME, box));
        if (day > index) mark->setAlpha(paleness);
        addChild(mark);
    }
}

} // namespace game
