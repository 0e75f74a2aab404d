#include "sections/gang/ui/cmpt/GangRow.h"

#include "basic/component/splitComponent/SplitComponent.h"
#include "component/Placing.h"
#include "sections/gang/GangWindow.h"

namespace game {

namespace {
using Ui = UiBaseConfig;
constexpr auto NAME = "GangRow";
} // namespace

GangRow::GangRow() : back_(makeImage("rw_di_2", NAME, folded())) { addChild(back_); }

rt::Rect GangRow::folded() { return {0, 0, Ui::gangListWidth(), QmImage::getPlanH("Gang_ListFrame")}; }

rt::Rect GangRow::contentBounds() const { return boxOf(*back_); }

void GangRow::setOwn(bool isOwn)
{
    if (std::exchange(isOwn_, isOwn) == isOwn) return;
    const double height = back_->height();
    back_->resetImgPlan(isOwn ? "rw_di_3" : "rw_di_2");
    fitBack(height);
}

void GangRow::setStyle(int style, const rt::Value&)
{
    if ((style >= 0) == bool(unfolded_)) return;
    const rt::Rect top = folded();
    if (unfolded_) {
        std::exchange(unfolded_, nullptr)->removeFromParent();
        return fitBack(top.height);
    }

    unfolded_ = rt::make<rt::Sprite>();
    const auto line = SplitComponent::getSplitComponent(SplitStyle::LINE_H2);
    centreIn(*line, {0, top.height, top.width, 0});
    unfolded_->addChild(line);
    const rt::Rect buttons{0, top.height + Ui::verSpace2(), top.width, Ui::ButtonE_H()};
    const auto offered = actions();
    addButtons(*unfolded_, offered, buttons.y);
    if (offered.empty()) {
        const auto nothing = makeText(QmTFStyle::Gang_ListTF, say("Gang_NoAction"), 1);
        centreIn(*nothing, buttons);
        unfolded_->addChild(nothing);
    }
    addChild(unfolded_);
    fitBack(buttons.bottom() + Ui::verSpace2());
}

void GangRow::addButtons(rt::Sprite& parent, const std::vector<Action>& actions, double y) const
{
    double right = folded().width - Ui::leftGap3();
    for (const auto& [label, text, run, variant] : actions) {
        const auto button = gang::makeButton(QmButtonStyle::BtnE_V2, NAME, label, text, run, variant);
        button->moveTo(right - button->width(), y);
        right = button->x() - Ui::ButtonD_VerGap();
        parent.addChild(button);
    }
}

void GangRow::fitBack(double height) const
{
    back_->setWidth(folded().width);
    back_->setHeight(height);
}

} // namespace game
