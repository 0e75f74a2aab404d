// The card of one level of a privilege: its price, or that it is in effect.
#pragma once

#include "basic/component/card/IconCard.h"
#include "basic/component/icon/PayPropIcon.h"

namespace game {

class TequanItem final : public PooledDisplay<TequanItem, IconCard>
{
public:
    static constexpr auto NAME = "TequanItem";

    // {name, des, iconUrl, price, propId, key, level, levels, isOpen}. Where there are several, each card is numbered.
    void resetTequanItem(const rt::Value& record, int sizeType = SIZE_TYPE0);
    rt::Handler<void(const rt::Value& record)> callBackFun; // for a tap

    void setPrize(int priceType, std::int64_t price); // type 0 is what being active earns
    void unsetPrize() { drop("price"); }

protected:
    void disposeUiFun() override;

private:
    rt::Value record_;
    rt::Borrowed<PayPropIcon> icon_;
};

} // namespace game
