// The small signs on icons. Each is drawn about its own origin, in a size that cannot be set.
//
//     const auto badge = keep(IconLvSign::borrow());
//     badge->resetIconLvSign(gang->lv() + 1);
#pragma once

#include "component/base/PooledDisplay.h"

namespace game {

class IconSign : public DisplayBase
{
public:
    void setWidth(double) final {}
    void setHeight(double) final {}
    void setScaleX(double) final {}
    void setScaleY(double) final {}
    double height() const override { return width(); }
};

// A level on a diamond, or on a flame once its owner has been transformed.
class IconLvSign final : public PooledDisplay<IconLvSign, IconSign>
{
public:
    static constexpr auto NAME = "IconLvSign";

    void resetIconLvSign(int lv, int dmdColorStyle = 0); // 0 to 2
    void setLvBkColorType(int type);                     // 1 for secretaries. Both count only after a reset
    void setMhTimes(int times);
    double width() const override;

private:
    std::string diamond() const;
    void refreshUi();

    int lv_ = 0, dmdColorStyle_ = 0, lvBkColorType_ = 0, mhTimes_ = 0;
};

// Says that this is only a piece of a general.
class IconPieceSign final : public PooledDisplay<IconPieceSign, IconSign>
{
public:
    static constexpr auto NAME = "PieceSign";

    void resetPieceSign(int qltIndex, int sizeType = 0); // for icons of the types 0 to 3
    double width() const override;

private:
    int sizeType_ = 0;
};

// Says that a good will be sold soon.
class IconPreViewSign final : public PooledDisplay<IconPreViewSign, IconSign>
{
public:
    static constexpr auto NAME = "IconPreViewSign";
    static constexpr double NEW_SIGN_WH_SCALE = 0.75;

    void resetIconPreViewSign();
    double width() const override;
};

// A general's grade, as a column of at most five stars below its origin. The sixth turns the first into a richer one.
class StarList final : public PooledDisplay<StarList>
{
public:
    static constexpr auto NAME = "StarList";

    void resetStartList(int count); // up to 20
};

} // namespace game
