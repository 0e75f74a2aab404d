// The half-length portrait of a general by the name of his icon: an animation if there is one, or else the still
// picture. It is as high as the free room over a window's canvas, until it is given another size.
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/img/QmImage.h"
#include "component/base/PooledDisplay.h"

namespace game {

class AnimHalfIcon final : public PooledDisplay<AnimHalfIcon>
{
public:
    static constexpr auto NAME = "AnimHalfIcon";

    static constexpr double TYPE1SCALE = 0.9; // of the stage's width: type 1 is no higher

    // By the icon's name, "gh1001", or by a general's id with his row of the table. Without a picture it shows nothing.
    void resetAnimId(const rt::Key& id, int type = 0, const rt::Value& genCfg = {});
    bool isAnimated() const { return bool(ani_); }
    void start();
    void stop();

    // --- The size of the picture, without the scale of the whole
    double width() const override { return size_.x; }
    double height() const override { return size_.y; }
    void setWidth(double width) override { resetWH(width, size_.y); }
    void setHeight(double height) override { resetWH(size_.x, height); }
    void resetWH(double width, double height);
    double ratio() const { return own_.y > 0 ? own_.x / own_.y : 1; } // width for one of height

protected:
    void disposeUiFun() override;

private:
    void drop();

    rt::Ref<Ani> ani_;
    rt::Borrowed<QmImage> still_;
    rt::Point own_, size_;
};

} // namespace game
