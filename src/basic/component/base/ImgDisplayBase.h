// A picture by any name that QmImage knows, for widgets that are taken down in steps. A negative scale mirrors it.
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledDisplay.h"

namespace game {

class ImgDisplayBase final : public PooledDisplay<ImgDisplayBase>
{
public:
    static constexpr auto NAME = "ImgDisplayBase";

    void resetImgDisplay(const rt::Key& name); // in the size that belongs to the name
    double width() const override { return image_ ? image_->width() : 0; }
    void setWidth(double width) override;
    double height() const override { return image_ ? image_->height() : 0; }
    void setHeight(double height) override;

protected:
    void disposeUiFun() override { image_.reset(); }

private:
    rt::Borrowed<QmImage> image_;
};

} // namespace game
