// What the player has sold, whether he may sell an item, and what he gets for it.
#pragma once

#include "basic/usrdtsystem/base/UTallyBase.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class USelling final : public UTallyBase
{
public:
    static constexpr auto NAME = "USelling";
    static USelling& instance() { return rt::singleton<USelling>(); }
    static constexpr auto RD_SAVEKEY_PROP = "propSellRd";
    using enum rules::SellState;

    // --- Of a record in the bag. Rewards are lists of GRwdCost.
    rules::SellState getUsrSellPropState(const rt::Value& propObj, int num) const
    {
        return rules::sellState(clientTables(), propObj, num, today().now);
    }
    rt::Value getPropObjSellRwd(const rt::Value& propObj, int num) const
    {
        return rules::sellReward(clientTables(), propObj, num);
    }
    rt::Value getPropObjExtDataSellRwd(const rt::Value& propObj) const // all that was spent on it, or null
    {
        return rt::deepCopy(propObj["data"]["totalCost"]).orElse(nullptr);
    }

    rt::Value getUsrSellRecord(const rt::Key& valKey) const { return tallies(valKey); }
    int getUsrSellRecordNum(const rt::Key& rdSaveKey, const rt::Key& sellObjId, std::string_view numTypeKey) const
    {
        return tally(rdSaveKey, sellObjId, numTypeKey);
    }

    // --- Changing the client's copy
    void recordUsrSellPropHistory(const rt::Key& propId, int num)
    {
        for (const auto numType : {NUM_TYPE_TOTAL, NUM_TYPE_TODAY})
            raise(RD_SAVEKEY_PROP, propId, numType, num);
    }
    void addToUsrSellRecordNum(const rt::Key& rdSaveKey, const rt::Key& sellObjId, std::string_view numTypeKey,
                               int plusNum)
    {
        raise(rdSaveKey, sellObjId, numTypeKey, plusNum);
    }

private:
    friend USelling& rt::singleton<USelling>();
    USelling() : UTallyBase("sell") {}
};

} // namespace game
