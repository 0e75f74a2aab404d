#include "basic/usrdtsystem/UKingdomList.h"

#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "utils/user/RootKey.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

rt::Ref<Kingdom> UKingdomList::getKingdom(const Key& area, const std::string& masterId, bool createIfNull)
{
    const Value record = getKingdomObj(area, masterId);
    if (!running() || record.isNull()) return {};
    auto& view = views_[area][masterId];
    if (!view && createIfNull) view = rt::make<Kingdom>();
    if (view) view->resetKingdom(record, masterId, area);
    return view;
}

rt::Ref<Kingdom> UKingdomList::usrPveKingdom() { return getKingdom(UserData::pveKey(), UserData::uid()); }
rt::Ref<Kingdom> UKingdomList::getPvpUserKingdom() { return getKingdom(UserData::pvpKey(), UserData::uid()); }

std::vector<rt::Ref<Kingdom>> UKingdomList::getKingdomVecMatchTerm(const KingdomSltTerm& term)
{
    std::vector<rt::Ref<Kingdom>> found;
    for (const auto& [area, tree] : UserData::allData().entries()) {
        if (term.area && term.area != area) continue;
        for (const auto& [key, record] : tree[RootKey::USERS].entries()) {
            const std::string owner = ConKingdomKey::getMasterId(key);
            if (!term.masterId.empty() && term.masterId != owner) continue;
            if (auto kingdom = getKingdom(area, owner)) found.push_back(std::move(kingdom));
        }
    }
    return found;
}

Value UKingdomList::getKingdomObj(const Key& area, const std::string& masterId)
{
    return UserData::allData()[area][RootKey::USERS][ConKingdomKey::getUsrUUKey(masterId)].orFalsy(nullptr);
}

void UKingdomList::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

void UKingdomList::disposeFun()
{
    views_.clear();
    UDtBase::disposeFun();
}

bool UKingdomList::doUsrChangeIfRelated(const DataChange& change)
{
    if (change.rootKey != RootKey::USERS) return false;
    getKingdom(change.area, ConKingdomKey::getMasterId(change.childKey), false); // points its view at the new record
    return true;
}

} // namespace game
