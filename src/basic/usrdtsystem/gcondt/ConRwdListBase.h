// What every reward, price and cost of the game consists of, by the id of its package.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINconsumeCon.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConRwdListBase final : public ConTable<ConRwdListBase>
{
public:
    static constexpr ConAbout about{"GRwdCostCfgSystem", {"consumeCon", &BINconsumeCon::reset}};

    rt::Value getRwdCfg(const rt::Key& rwdId) const { return BINconsumeCon::getKeyByNode(rwdId); }
    bool isRwdIdLegal(const rt::Key& rwdId) const { return BINconsumeCon::isNode(rwdId); }

    // Null for an id without a package.
    rt::Value getRealRwdList(const rt::Key& rwdId) const;    // what it gives this time: a list of GRwdCost
    rt::Value getPreViewRwdList(const rt::Key& rwdId) const; // all that it may give, with chances

    // "▽100粮草2": wealth and some items by the signs that the game's font has for them.
    std::string getStrByArr(const rt::Value& list) const;
    std::string getStrById(const rt::Key& rwdId) const { return getStrByArr(getPreViewRwdList(rwdId)); }
    static std::string_view SpecialObj(std::string_view id); // the sign; "" without one
};

} // namespace game
