// The goods of the shops: what each sells, for how much, when and to whom. In their rows 0 and "" are as good as
// missing; of a good that does not exist all numbers are 0.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Goods.h"

namespace game {

class ConGoodBase final : public ConTable<ConGoodBase>
{
    static constexpr ConPart goods{"goodCon"}, settings{"basicPub", "good"};

public:
    static constexpr ConAbout about{"ConGoodBase"};

    enum PrizeType
    {
        prizeTypeGameMoney,
        prizeTypeUserMoney,
        prizeTypeSoulMoney,
        prizeTypeGangMoney,
        prizeTypeLiuBoMoney
    };
    static constexpr std::array SHOPPING_MOD_OPEN{"shoppingGameMoney", "shoppingUserMoney", "shoppingSoulMoney",
                                                  "shoppingGangMoney", "shoppingLiuBoMoney"}; // their shops, as modules
    static constexpr int SELL_LMT_TYPE_NO_LMT = 0, SELL_LMT_TYPE_DAY_LMT = 1, SELL_LMT_TYPE_TOTAL_LMT = 2;
    static constexpr int LMT_BY_TYPE_GOOD = 0, LMT_BY_TYPE_PROP = 1;

    rt::Value getTotalGoodCfg() const { return goods(); }
    rt::Value getGoodConfig(const rt::Key& goodId) const { return clientTables().good(goodId); }
    bool isGoodIdLegal(const rt::Key& goodId) const { return !getGoodConfig(goodId).isNull(); }
    rt::Value getGoodCfgKeyVal(const rt::Key& goodId, const rt::Key& field, const rt::Value& otherwise = nullptr) const
    {
        const rt::Value good = getGoodConfig(goodId);
        return good.isNull() ? good : good[field].orFalsy(otherwise);
    }
    rules::Offer getOffer(const rt::Key& goodId) const { return rules::Offer(clientTables(), goodId); }

    // --- What it sells
    int getGoodType(const rt::Key& goodId) const { return getOffer(goodId).type; } // as in GRwdCost
    std::string getGoodObjectId(const rt::Key& goodId) const { return getOffer(goodId).thing; }
    int getGoodPortionNum(const rt::Key& goodId) const { return getOffer(goodId).portion; }
    std::string getGoodName(const rt::Key& goodId) const;
    std::string getGoodIconUrl(const rt::Key& goodId) const;

    // --- Price and purchase: lists of GRwdCost, null for what cannot be bought
    int getGoodPrizeType(const rt::Key& goodId) const { return goods.integer(goodId, "prizeType"); }
    int getGoodShopType(const rt::Key& goodId) const { return goods.integer(goodId, "shopType"); }
    double getGoodDisCountScale(const rt::Key& goodId) const
    {
        return rt::toNumber(getGoodCfgKeyVal(goodId, "discountScale", 1));
    }
    rt::Value getGoodCost(const rt::Key& goodId) const { return getOffer(goodId).cost(); }
    rt::Value getGoodRwd(const rt::Key& goodId) const { return getOffer(goodId).reward(); }
    rt::Value getBuyMultiGoodCost(const rt::Key& goodId, int times) const { return getOffer(goodId).cost(times); }
    rt::Value getBuyMultiGoodRwd(const rt::Key& goodId, int times) const { return getOffer(goodId).reward(times); }

    // --- When, to whom and how often. Days are those of the server's life, -1 for any.
    int getGoodSellStDayIndex(const rt::Key& goodId) const { return getOffer(goodId).firstDay; }
    int getGoodSellEdDayIndex(const rt::Key& goodId) const { return getOffer(goodId).lastDay; }
    int getGoodSellVipLmt(const rt::Key& goodId) const { return getOffer(goodId).vipNeeded; }
    int getGoodSellCityNumLmt(const rt::Key& goodId) const { return getOffer(goodId).citiesNeeded; }
    int getGoodSellLmtType(const rt::Key& goodId) const { return getOffer(goodId).limitType; }
    int getGoodSellLmtBy(const rt::Key& goodId) const { return getOffer(goodId).limitBy; }
    int getGoodSellLmtNum(const rt::Key& goodId) const { return getOffer(goodId).limit; }

    // --- The shop's titles
    rt::Value goodBasicCfg() const { return settings(); }
    rt::Value getGoodPrizeTypeArr() const { return settings("prizeTypeArr"); }
    std::string getAtvScoreTitle() const { return settings.text("atvScoreTitle"); }
};

} // namespace game
