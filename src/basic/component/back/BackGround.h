// What fills a screen or panel behind everything: a pattern, a painted ground or a plain colour, by its number.
#pragma once

#include "basic/component/base/ImgDisplayBase.h"

namespace game {

class BackGround final : public PooledDisplay<BackGround>
{
public:
    static constexpr auto NAME = "BackGround";

    // Without a size it fills the stage. A number that there is not counts as 0.
    void resetBackGround(int type, double width = -1, double height = -1);

    int type() const { return type_; }
    void setType(int type);
    double width() const override { return width_; }
    void setWidth(double width) override;
    double height() const override { return height_; }
    void setHeight(double height) override;

protected:
    void initUiFun() override;
    void showFun() override;
    void disposeUiFun() override { image_.reset(); }

private:
    void refresh();

    int type_ = 0;
    double width_ = 0, height_ = 0;
    rt::Borrowed<ImgDisplayBase> image_;
};

} // namespace game
