/*
 * Keeps one entry for each player looked up, with his record, the view bound to it and the
 * callbacks that wait for news. getUsrInfo() answers from the entry and queues the uid if the view
 * wants an update; onFrame() sends the queue as one request. The answer comes in through
 * resetUsrInfoList(), which replaces the record, binds the view to it and then calls the
 * callbacks.
 */
#include "basic/usrdtsystem/UsrInfoList.h"

#include "basic/net/command/DataRequests.h"
#include "basic/usrdtsystem/UIdentity.h"

namespace game {

using rt::Value;

void UsrInfoList::initFun()
{
    UDtBase::initFun();
    eachFrame(rt::handler(this, &UsrInfoList::onFrame));
}

void UsrInfoList::disposeFun()
{
    // The table is emptied before the views go back, so nothing that runs meanwhile can find a
    // view that is already in the pool.
    for (const auto& [uid, known] : std::exchange(players_, {}))
        UsrInfo::disObject(NAME, known.view);
    waiting_.clear();
    UDtBase::disposeFun();
}

// --- Views

rt::Ref<UsrInfo> UsrInfoList::getUsrInfo(const rt::Key&, const std::string& uid, bool createIfNull)
{
    Known& known = players_[uid];
    // An entry may exist without a record, since registUsrInfoChanged() creates one too. Until the
    // server answers, the record holds the uid alone.
    if (known.record.isNothing()) known.record = rt::record({{"uid", uid}});
    if (!known.view) {
        if (!createIfNull) return nullptr;
        known.view = UsrInfo::getObject(NAME);
        known.view->resetUsrInfo(uid, known.record);
    }
    if (known.view->isUpdateNeeded()) pushNewUidToWaitingVec(uid);
    known.view->useCoundAdd();
    return known.view;
}

void UsrInfoList::disposeUsrInfo(const rt::Key&, const rt::Ref<UsrInfo>& view)
{
    if (view) view->useCoundReduce();
}

Value UsrInfoList::getUsrInfoObj(const std::string& uid) const
{
    const auto found = players_.find(uid);
    return found == players_.end() ? nullptr : found->second.record;
}

// --- Callbacks

void UsrInfoList::registUsrInfoChanged(const std::string& uid, const Callback& callback)
{
    auto& callbacks = players_[uid].callbacks;
    std::erase_if(callbacks, [](const Callback& known) { return !known; }); // of widgets that are gone
    if (callback && !std::ranges::count(callbacks, callback)) callbacks.push_back(callback);
}

void UsrInfoList::deleteUsrInfoChanged(const std::string& uid, const Callback& callback)
{
    if (const auto found = players_.find(uid); found != players_.end()) std::erase(found->second.callbacks, callback);
}

void UsrInfoList::callUsrInfoChangedFun(const std::string& uid)
{
    const auto listed = [&] {
        const auto found = players_.find(uid);
        return found == players_.end() ? std::span<const Callback>() : found->second.callbacks;
    };
    // A copy, because a callback may register or delete others while the walk goes on. Registered
    // as A, B, C, they are called as C, B, A.
    const std::vector<Callback> due(listed().rbegin(), listed().rend());
    // The list is looked up again before each call: if C deletes A, only B still follows, and
    // after a logout none does.
    for (const Callback& callback : due)
        if (std::ranges::count(listed(), callback)) rt::guarded(NAME, [&] { callback(uid); });
}

// --- The server

void UsrInfoList::pushNewUidToWaitingVec(const std::string& uid)
{
    if (UIdentity::isUsrUidLegal(uid) && !std::ranges::count(waiting_, uid)) waiting_.push_back(uid);
}

void UsrInfoList::onFrame()
{
    constexpr int framesBetweenRequests = 10;
    // Frames are counted even while nobody waits, so a uid is sent at the next multiple of ten:
    // one queued after frame 13 goes out at frame 20.
    if (++frame_ % framesBetweenRequests != 0 || waiting_.empty()) return;
    std::ranges::reverse(waiting_);
    // The queue is emptied before the request is made, so a uid that is queued meanwhile waits for
    // the next one.
    GetUsrInfo::dispatchGetUsrInfo(std::exchange(waiting_, {}));
}

void UsrInfoList::resetUsrInfoList(const Value& records)
{
    // A callback may cause a logout. Without the test of running(), the remaining records would
    // fill the table again after disposeFun() has emptied it.
    for (int i = records.size() - 1; i >= 0 && running(); --i) {
        const std::string uid = rt::toText(records[i]["uid"].orElse(""));
        if (uid.empty()) continue;
        Known& known = players_[uid];
        known.record = rt::deepCopy(records[i]);
        // Bound to the new record before the callbacks run, so that they read the new data from
        // the view.
        if (known.view) known.view->resetUsrInfo(uid, known.record);
        callUsrInfoChangedFun(uid);
    }
}

} // namespace game
