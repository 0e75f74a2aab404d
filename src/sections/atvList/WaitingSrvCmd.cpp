#include "sections/atvList/WaitingSrvCmd.h"

#include "basic/Application.h"
#include "runtime/display/GpuStage.h"
#include "sections/message/Turns.h"
#include "stream/StreamManager.h"

namespace game {

void WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(int dataIndex, std::vector<rt::Key> stpKeys)
{
    WaitingSrvCmd& wait = instance();
    if (wait.running() || !StreamManager::instance().connected()) return;
    wait.dataIndex_ = dataIndex;
    wait.stpKeys_ = std::move(stpKeys);
    wait.start();
}

void WaitingSrvCmd::afterwards(std::function<void()> work)
{
    if (running())
        next_ = std::move(work);
    else if (StreamManager::instance().connected())
        work();
}

void WaitingSrvCmd::start()
{
    constexpr int quickMs = 500; // most answers come sooner, and with them the next story
    block_.emplace();
    rt::GpuStage::instance().keepFrame(quickMs);
    Sections::isHeld = true;
    watchUserData(rt::handler(this, &WaitingSrvCmd::onData));
    const auto timer =
        DelayCall::addTimeEvtFun(NAME, rt::handler(this, &WaitingSrvCmd::finish), 1, DELAY_SECONDS * 1000);
    atEnd([timer] { DelayCall::dlt(timer); });

    const rt::EventHandler onClose = rt::handler(this, &WaitingSrvCmd::giveUp);
    listen(Application::LOG_OUT, rt::handler(this, &WaitingSrvCmd::giveUp));
    StreamManager::instance().addEventListener("close", onClose);
    atEnd([onClose] { StreamManager::instance().removeEventListener("close", onClose); });
}

void WaitingSrvCmd::onData(const DataChange& change)
{
    if (change.rootKey.index() != dataIndex_ || stpKeys_.empty()) return;
    rt::Value value = change.value;
    for (const rt::Key& key : stpKeys_)
        value = value[key];
    if (!value.isUndefined()) finish();
}

void WaitingSrvCmd::finish()
{
    endSubscriptions();
    Sections::isHeld = false;
    rt::GpuStage::instance().keepFrame(0);
    block_.reset();
    goOn();
    Sections::tryDispatchEvt(true);
}

// Whoever was to be heard meanwhile comes first.
void WaitingSrvCmd::goOn()
{
    if (!StreamManager::instance().connected()) next_ = {};
    if (next_ && (running() || Sections::isWaitingListExist() || isTalkOpen()))
        return eachFrame(rt::handler(this, &WaitingSrvCmd::goOn));
    endEach(rt::handler(this, &WaitingSrvCmd::goOn));
    if (const auto next = std::exchange(next_, {})) rt::guarded(NAME, next);
}

void WaitingSrvCmd::giveUp()
{
    next_ = {};
    finish();
}

} // namespace game
