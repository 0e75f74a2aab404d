// The small sign of something that is paid or won, or of a property of a general.
//
//     const auto sign = keep(QmCostIcon::borrow());
//     sign->resetIcon(GRwdCost::ID_FOOD, GRwdCost::TYPE_WEALTH);
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledSprite.h"

namespace game {

class QmCostIcon final : public PooledSprite<QmCostIcon>
{
public:
    static constexpr auto NAME = "QmCostIcon";
    static constexpr int PROPERTYPE = 1000; // beside the types of GRwdCost, with these ids:
    static constexpr auto ZHANLI = "zhanli", XINGDONGLI = "xingdongli", SHIQI = "shiqi";

    static rt::Ref<QmCostIcon> getQmCostIcon() { return take(); }
    static void disQmCostIcon(const rt::Ref<QmCostIcon>& icon) { giveBack(icon); }

    void resetIcon(const std::string& id, int type);
    void setIconPercent(double share); // so much of it is bright, from below; until the next reset

    double width() const override;
    double height() const override { return width(); }

private:
    std::string picture_;
};

} // namespace game
