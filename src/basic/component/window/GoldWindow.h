// A window's ground in a rich frame of gold, for what is festive or dear. Its owner puts it behind his content:
//
//     const auto frame = keep(rt::make<GoldWindow>(width, height));
//     bottomSprite()->addChild(frame);
#pragma once

#include "basic/component/back/WinBack.h"

namespace game {

class GoldWindow final : public rt::Sprite
{
public:
    explicit GoldWindow(double width = 0, double height = 0)
    {
        back_->setType(WinBack::GOLDEN);
        back_->resetWinBack(width, height);
        addChild(back_.ref());
    }

    double width() const override { return back_->width(); }
    void setWidth(double width) override { back_->setWidth(width); }
    double height() const override { return back_->height(); }
    void setHeight(double height) override { back_->setHeight(height); }

private:
    const rt::Borrowed<WinBack> back_ = WinBack::borrow();
};

} // namespace game
