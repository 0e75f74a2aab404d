// The view of one good of the shops.
#pragma once

#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"
#include "basic/usrdtsystem/genpiece/GenPiece.h"

namespace game {

class Good final : public PooledView<Good>
{
public:
    static constexpr auto NAME = "Good";

    void resetGood(const rt::Key& goodId);

    const rt::Key& id() const { return id_; }
    rt::Value goodCfg() const { return conGoodBase->getGoodConfig(id_); }
    std::string name() const { return conGoodBase->getGoodName(id_); }
    std::string intro() const; // its own, or that of what it sells
    std::string iconUrl() const { return conGoodBase->getGoodIconUrl(id_); }
    int pow() const { return rt::toInt(goodCfg()["pow"]); } // the higher, the earlier in the shop

    // --- What it sells
    int type() const { return conGoodBase->getGoodType(id_); }
    std::string objectId() const { return conGoodBase->getGoodObjectId(id_); }
    int portionNum() const { return conGoodBase->getGoodPortionNum(id_); }
    bool isProp() const { return type() == GRwdCost::TYPE_PROP; }
    bool isGenPiece() const { return type() == GRwdCost::TYPE_GEN_PIECE; }
    const rt::Ref<Prop>& prop() const { return prop_; } // or none
    const rt::Ref<GenPiece>& genPiece() const { return genPiece_; }

    // --- For how much
    int prizeType() const { return conGoodBase->getGoodPrizeType(id_); }
    int prize() const { return rt::toInt(goodCfg()["prize"]); }                                  // before any discount
    rt::Value singleSalesShare() const { return goodCfg()["singleSalesShare"].orElse(nullptr); } // counts on offer

    // --- How often, and in which days of the server's life
    int sellLmtType() const { return conGoodBase->getGoodSellLmtType(id_); }
    int sellLmtNum() const { return conGoodBase->getGoodSellLmtNum(id_); }
    bool isUnlimited() const { return sellLmtType() == ConGoodBase::SELL_LMT_TYPE_NO_LMT; }
    int stockNum() const; // what is left of the limit
    int stDayIndex() const { return conGoodBase->getGoodSellStDayIndex(id_); }
    int edDayIndex() const { return conGoodBase->getGoodSellEdDayIndex(id_); }
    bool isPreView() const; // its first day is still to come

protected:
    void disposeFun() override;

private:
    rt::Key id_;
    rt::Ref<Prop> prop_;
    rt::Ref<GenPiece> genPiece_;
};

} // namespace game
