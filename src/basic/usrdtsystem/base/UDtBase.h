// The base of the stores that watch the player's cached data. A store that calls initUDtChangedEvt() when its events
// start hears of every change, keeps what concerns it and passes that on to its own subscribers: screens, views, other
// stores.
//
//     void UVip::initEvtFun() { UDtBase::initEvtFun(); initUDtChangedEvt(); }
//     bool UVip::doUsrChangeIfRelated(const DataChange& change) { return change.value.has("vipIntegral"); }
//
//     watch(UVip::instance(), rt::handler(this, &TopBar::onVip));
#pragma once

#include "basic/usrdtsystem/base/CBaseDt.h"
#include "runtime/value/Subscribers.h"
#include "utils/user/DataChange.h"

namespace game {

class UDtBase : public CBaseDt
{
public:
    using Subscriber = rt::Handler<void(const DataChange& change)>;

    // Ids are never given twice. Each registration is called, also the second of the same handler, until the store
    // stops. On a stopped store nothing is registered.
    static constexpr std::uint32_t NOT_REGISTERED = 0xFFFF'FFFF;
    std::uint32_t rgstUDtChangeEvt(const Subscriber& subscriber);
    void dltUDtChangeEvt(std::uint32_t id);

    // Views are shared by whoever looks at the record. Giving one back counts up as well, so that no store takes a view
    // away from somebody who still reads it.
    int useCount() const { return useCount_; }
    void useCoundAdd() { ++useCount_; }
    void useCoundReduce() { ++useCount_; }

    static std::string getEncodeUid(std::string_view uid); // for the eyes of other players

protected:
    void disposeFun() override;
    void disposeEvtFun() override;

    void initUDtChangedEvt();
    void disposeUDtChangedEvt();
    virtual bool doUsrChangeIfRelated(const DataChange&) { return false; }      // the tree has the change already
    static bool isOfMainBlock(const DataChange& change, const rt::Key& member); // it brings that member of block 9
    virtual void dispatchDtChangedEvt(const DataChange& change); // stores also announce what they changed themselves

private:
    void onUserData(const DataChange& change);

    std::optional<rt::Subscribers<const DataChange&>> subscribers_; // none until somebody registers
    int useCount_ = 0;
};

} // namespace game
