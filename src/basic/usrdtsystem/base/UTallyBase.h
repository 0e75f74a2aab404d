// What buying and selling have in common: tables of counts in block 9, main[section][table][id], each for the day and
// for good.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/rules/Goods.h"

namespace game {

class UTallyBase : public UDtBase
{
public:
    static constexpr std::string_view NUM_TYPE_TODAY = "num", NUM_TYPE_TOTAL = "numTotal";

    static rules::Day today();

protected:
    explicit UTallyBase(rt::Key section) : section_(std::move(section)) {}

    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

    rt::Value tallies(const rt::Key& table) const; // made where it is missing
    int tally(const rt::Key& table, const rt::Key& id, std::string_view numType) const;
    void raise(const rt::Key& table, const rt::Key& id, std::string_view numType, int plusNum);
    void recordChange(const rt::Key& table, const rt::Key& id) const;

private:
    rt::Key section_;
};

} // namespace game
