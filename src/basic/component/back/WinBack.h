// What windows stand on: patterned lacquer within a double line of gold.
#pragma once

#include "basic/component/back/BackGround.h"

namespace game {

class WinBack final : public PooledDisplay<WinBack>
{
public:
    static constexpr auto NAME = "WinBack";

    void resetWinBack(double width, double height);
    double width() const override { return width_; }
    double height() const override { return height_; }

protected:
    void initUiFun() override;
    void disposeUiFun() override;

private:
    double width_ = 0, height_ = 0;
    rt::Borrowed<BackGround> pattern_;
    rt::Borrowed<QmImage> border_;
};

} // namespace game
