// What windows stand on: patterned lacquer within a border of gold.
#pragma once

#include "basic/component/back/BackGround.h"

namespace game {

class WinBack final : public PooledDisplay<WinBack>
{
public:
    static constexpr auto NAME = "WinBack";

    enum Type
    {
        PLAIN,  // a double line
        HEADED, // with a band for a title
        GOLDEN
    };
    static rt::Ref<WinBack> getWinBack(int type = PLAIN);
    static void disWinBack(const rt::Ref<WinBack>& back) { disObject(back); }

    void setType(int type) { type_ = type; } // before it is shown
    void resetWinBack(double width, double height);
    double width() const override { return width_; }
    void setWidth(double width) override { resetWinBack(width, height_); }
    double height() const override { return height_; }
    void setHeight(double height) override { resetWinBack(width_, height); }

protected:
    void initUiFun() override;
    void disposeUiFun() override;

private:
    int type_ = PLAIN;
    double width_ = 0, height_ = 0;
    rt::Borrowed<BackGround> pattern_;
    rt::Borrowed<QmImage> border_;
    rt::Ref<rt::Sprite> hills_;
};

} // namespace game
