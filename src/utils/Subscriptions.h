// What a window or a store listens to while its events are on. It says so in initEvtFun, and all of it ends by itself
// with the events, so nobody writes the list a second time to undo it:
//
//     void Shop::initEvtFun()
//     {
//         ModWinBase::initEvtFun();
//         listen("buyResult", rt::handler(this, &Shop::onBought));
//         watch(UVip::instance(), rt::handler(this, &Shop::onVip));
//         refreshOn(UPropList::instance(), rt::handler(this, &Shop::refresh));
//         eachSecond(rt::handler(this, &Shop::refreshCountdown));
//     }
#pragma once

#include "utils/DelayCall.h"
#include "utils/Notice.h"
#include "utils/user/DataChange.h"

namespace game {

template <class T>
concept Watchable = requires(T& store) { store.dltUDtChangeEvt(0); };

class Subscriptions
{
public:
    using Work = rt::Handler<void()>;
    using Watcher = rt::Handler<void(const DataChange& change)>;

    Subscriptions() = default;
    Subscriptions(const Subscriptions&) = delete;
    Subscriptions& operator=(const Subscriptions&) = delete;
    virtual ~Subscriptions() { endSubscriptions(); }

protected:
    void listen(const rt::Key& notice, const Notice::Listener& listener, int pow = 0);

    template <Watchable Store>
    void watch(Store& store, const Watcher& watcher) // a store that runs, or the view of a record
    {
        const auto id = store.rgstUDtChangeEvt(watcher);
        const Work end = rt::handler(&store, [&store, id] { store.dltUDtChangeEvt(id); });
        atEnd(end);
    }
    void watchUserData(const Watcher& watcher); // every change of the cached data

    // --- Time. The first call comes with the next frame; work that is under way already is not started again.
    void eachFrame(const Work& work);
    void eachSecond(const Work& work);
    void endEach(const Work& work); // before the others end

    // --- One call with the next frame, however often it is asked for until then
    void refreshSoon(const Work& refresh);
    void refreshOn(const rt::Key& notice, const Work& refresh)
    {
        listen(notice, rt::handler(&soon(refresh), &Timer::ask));
    }
    template <Watchable Store>
    void refreshOn(Store& store, const Work& refresh)
    {
        watch(store, rt::handler(&soon(refresh), &Timer::ask));
    }

    void atEnd(std::function<void()> end) { ends_.push_back(std::move(end)); } // for any other kind of subscription
    void endSubscriptions();

private:
    struct Timer final : rt::Counted
    {
        enum Kind
        {
            FRAMES,
            SECONDS,
            ON_REQUEST
        };
        Timer(const rt::Key& module, Kind kind, Work work);
        void ask() const { DelayCall::start(key); }
        void run() const;

        const Kind kind;
        const Work work;
        DelayCall::Key key = 0;
    };
    Timer& timer(Timer::Kind kind, const Work& work);
    Timer& soon(const Work& refresh) { return timer(Timer::ON_REQUEST, refresh); }
    rt::Key module() const;

    std::vector<rt::Ref<Timer>> timers_;
    std::vector<std::function<void()>> ends_;
};

} // namespace game
