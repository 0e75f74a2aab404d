// What the player has bought, and whether he may buy a good now. Subscribers hear when the server counts a purchase.
#pragma once

#include "basic/usrdtsystem/base/UTallyBase.h"

namespace game {

class UShopping final : public UTallyBase
{
public:
    static constexpr auto NAME = "UShopping";
    static UShopping& instance() { return rt::singleton<UShopping>(); }
    static constexpr auto RD_SAVEKEY_GOOD = "goodBuyRd", RD_SAVEKEY_PROP = "propBuyRd";
    using enum rules::BuyState;

    rules::BuyState getUsrBuyGoodState(const rt::Key& goodId, int times) const; // whatever it costs
    rules::BuyState getGoodSellLmtState(const rt::Key& goodId, int times = 1) const;
    int getGoodBuyRecordNum(const rt::Key& goodId) const; // what its limit is held against

    rt::Value getUsrBuyRecord(const rt::Key& valKey) const { return tallies(valKey); }
    int getUsrBuyRecordNum(const rt::Key& rdSaveKey, const rt::Key& recordId, std::string_view numTypeKey) const
    {
        return tally(rdSaveKey, recordId, numTypeKey);
    }

    // --- Changing the client's copy
    void recordUsrPurchaseHistory(const rt::Key& goodId, int times);
    void addToUsrBuyRecordNum(const rt::Key& rdSaveKey, const rt::Key& recordId, std::string_view numTypeKey,
                              int plusNum)
    {
        raise(rdSaveKey, recordId, numTypeKey, plusNum);
    }

private:
    friend UShopping& rt::singleton<UShopping>();
    UShopping() : UTallyBase("shop") {}
};

} // namespace game
