/*
 * Passes changes of the player's data on to those who subscribed to a store. A store calls
 * initUDtChangedEvt() from its initEvtFun(); from then on onUserData() gets the changes,
 * doUsrChangeIfRelated() picks those that concern the store, and they go to its subscribers. The
 * stop takes the handler away and drops the subscribers, who must register again after a new
 * start.
 */
#include "basic/usrdtsystem/base/UDtBase.h"

#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/value/Text.h"
#include "utils/user/UserData.h"

namespace game {

std::uint32_t UDtBase::rgstUDtChangeEvt(const Subscriber& subscriber)
{
    // Shared by all stores, so an id belongs to one subscription only and finds nothing in another
    // store. The first one given is 101.
    static std::uint32_t lastId = 100;
    if (!running()) return NOT_REGISTERED;
    if (!subscribers_) subscribers_.emplace(rt::typeName(typeid(*this)));
    subscribers_->addAs(++lastId, subscriber);
    return lastId;
}

void UDtBase::dltUDtChangeEvt(std::uint32_t id)
{
    if (subscribers_) subscribers_->removeId(id);
}

void UDtBase::initUDtChangedEvt() { UserData::addDataChangeHandler(rt::handler(this, &UDtBase::onUserData)); }

void UDtBase::disposeUDtChangedEvt()
{
    UserData::dltDataChangeHandler(rt::handler(this, &UDtBase::onUserData));
    subscribers_.reset();
}

void UDtBase::onUserData(const DataChange& change)
{
    if (doUsrChangeIfRelated(change)) dispatchDtChangedEvt(change);
}

bool UDtBase::isOfMainBlock(const DataChange& change, const rt::Key& member)
{
    // An empty child key means that the change is not limited to one member, so then the value
    // alone decides.
    return changesMainBlock(change) && (change.childKey.text().empty() || change.childKey == member) &&
           change.value.has(member);
}

void UDtBase::dispatchDtChangedEvt(const DataChange& change)
{
    if (subscribers_) subscribers_->call(change);
}

void UDtBase::disposeFun()
{
    useCount_ = 0;
    CBaseDt::disposeFun();
}

void UDtBase::disposeEvtFun()
{
    disposeUDtChangedEvt();
    CBaseDt::disposeEvtFun();
}

// Hides the serial number behind the first "f", up to the eighth character; without an "f" the first eight.
std::string UDtBase::getEncodeUid(std::string_view uid)
{
    constexpr std::string_view mask = "****";
    constexpr std::size_t end = 8;
    const std::u16string units = rt::toUnits(uid);
    if (units.size() < 12) return {};
    // In "12f4567890ab" the "f" is at 2, so units 3 to 7 are hidden, which gives "12f****90ab".
    // Without an "f" the start is 0: "123456789012" becomes "****9012".
    const std::size_t begin = units.find(u'f') + 1; // npos + 1 is 0
    if (begin >= end) return std::string(mask) + std::string(uid);
    return rt::replaceFirst(uid, rt::fromUnits(std::u16string_view(units).substr(begin, end - begin)), mask);
}

} // namespace game
