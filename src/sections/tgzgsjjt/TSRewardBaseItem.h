// A good of the two daily shops: a box or a piece of a general, above a button that tells its price. Until it is drawn
// it has no price and cannot be bought.
#pragma once

#include "basic/component/button/QmBoxButton.h"
#include "basic/component/genpiece/GenPieceIcon.h"

namespace game {

class TSRewardBaseItem final : public rt::Sprite
{
public:
    static constexpr auto NAME = "TSRewardBaseItem";

    TSRewardBaseItem(int row, const ButtonBase::Handler& buy); // the button's label is the row

    void refreshForGood(const rt::Key& costId, bool isCanSale = true, int goodIndex = 0);
    void refreshForGid(const rt::Key& genId, const rt::Key& costId, bool isCanSale = true, int curSaleNum = 0);
    static std::string refreshText(const rt::Value& cost);

    const std::string& price() const { return buyBtn_->text(); }
    int goodIndex = 0, curSaleNum = 0;

    double width() const override;
    double height() const override { return buyBtn_->y() + buyBtn_->height(); }

private:
    void showPrice(const rt::Key& costId, bool isCanSale, bool isBox);
    void showPiece() const;

    const std::string key_;
    const rt::Borrowed<QmBoxButton> box_ = QmBoxButton::borrow(key_ + "_box");
    const rt::Borrowed<GenPieceIcon> piece_ = GenPieceIcon::borrow();
    const rt::Borrowed<QmButton> buyBtn_ = QmButton::borrow(QmButtonStyle::BtnF_V2, key_);
};

} // namespace game
