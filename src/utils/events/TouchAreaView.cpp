#include "utils/events/TouchAreaView.h"

#include <numbers>

namespace game {

TouchAreaView::TouchAreaView()
{
    back_->setAlpha(0.3);
    addChild(back_);
    for (auto& line : lines_) {
        line = rt::make<rt::Quad>(1, 1);
        addChild(line);
    }
    label_->setHAlign("center");
    addChild(label_);
}

void TouchAreaView::setArea(int x, int y, int w, int h, double degrees)
{
    w_ = w;
    h_ = h;
    moveTo(x, y);
    setRotation(degrees / 180 * std::numbers::pi);
    back_->resize(w, h);
    const auto& [top, bottom, left, right] = lines_;
    top->resize(w, 1);
    bottom->resize(w, 1);
    bottom->setY(h - 1);
    left->resize(1, h);
    right->resize(1, h);
    right->setX(w - 1);
    centre();
}

void TouchAreaView::setText(std::string_view text)
{
    label_->setText(text);
    centre();
}

void TouchAreaView::centre() { label_->moveTo((w_ - int(label_->width())) >> 1, (h_ - int(label_->height())) >> 1); }

} // namespace game
