// A small card of any size that something stands on.
//
//     const auto card = keep(BackCard::borrow());
//     card->resetBackCard(BackCard::FRAMED, width, height);
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledDisplay.h"

namespace game {

class BackCard final : public PooledDisplay<BackCard>
{
public:
    static constexpr auto NAME = "BackCard";
    static constexpr int FRAMED = 13, NAME_PLATE = 16; // any other style is drawn as the first

    void resetBackCard(int style, double width = 0, double height = 0); // without a size it has its picture's
    void setCard13CentreEmpty();                                        // only its frame is left

    double width() const override { return image_ ? image_->width() : 0; }
    void setWidth(double width) override;
    double height() const override { return image_ ? image_->height() : 0; }
    void setHeight(double height) override;

protected:
    void disposeUiFun() override { image_.reset(); }

private:
    int style_ = FRAMED;
    rt::Borrowed<QmImage> image_;
};

} // namespace game
