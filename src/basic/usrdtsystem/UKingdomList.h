// The realms of all owners in every area: one shared view of each. Its subscribers hear of every change of one.
#pragma once

#include "basic/usrdtsystem/kingdom/Kingdom.h"

namespace game {

class UKingdomList final : public UDtBase
{
public:
    static constexpr auto NAME = "UKingdomList";
    static UKingdomList& instance() { return rt::singleton<UKingdomList>(); }

    // None without a record, and while the store does not run. Asking opens no area.
    rt::Ref<Kingdom> getKingdom(const rt::Key& area, const std::string& masterId, bool createIfNull = true);
    rt::Ref<Kingdom> usrPveKingdom();
    rt::Ref<Kingdom> getPvpUserKingdom();
    std::vector<rt::Ref<Kingdom>> getKingdomVecMatchTerm(const KingdomSltTerm& term);
    static rt::Value getKingdomObj(const rt::Key& area, const std::string& masterId); // null when there is none

protected:
    void initEvtFun() override;
    void disposeFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UKingdomList& rt::singleton<UKingdomList>();
    UKingdomList() = default;

    // By area and owner. One whose record is gone waits here for the next.
    std::unordered_map<rt::Key, std::unordered_map<std::string, rt::Ref<Kingdom>>> views_;
};

} // namespace game
