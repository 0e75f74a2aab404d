// Holds the player where he is until the server's answer has changed his data: no touch counts, and no screen opens.
//
//     DoMissionAction::dispatchMissCompleteCmd(missId);
//     WaitingSrvCmd::doSrvCmdUsrDtChgWaiting(9, {"mission"});
//
// What is asked for meanwhile opens at its end. Everybody hears of the current screen once more then, so that the next
// mission can run. Without a connection it does nothing, since no answer would come.
#pragma once

#include "core/InputBlock.h"
#include "utils/Subscriptions.h"

namespace game {

class WaitingSrvCmd final : public rt::Counted, Subscriptions
{
public:
    static constexpr auto NAME = "WaitingSrvCmd";
    static constexpr int DELAY_SECONDS = 5;
    static WaitingSrvCmd& instance() { return rt::singleton<WaitingSrvCmd>(); }

    // For a change of that personal block in which the path leads somewhere. While one waits, another is dropped.
    static void doSrvCmdUsrDtChgWaiting(int dataIndex, std::vector<rt::Key> stpKeys);
    bool running() const { return block_.has_value(); }

    // At once, unless it waits: then when all that was asked for meanwhile has been read. What has waited is forgotten
    // when the player or his connection is gone.
    void afterwards(std::function<void()> work);
    bool isMoreToCome() const { return running() || next_; }

private:
    friend WaitingSrvCmd& rt::singleton<WaitingSrvCmd>();
    WaitingSrvCmd() = default;

    void start();
    void onData(const DataChange& change);
    void finish();
    void goOn();
    void giveUp();

    int dataIndex_ = 0;
    std::vector<rt::Key> stpKeys_;
    std::optional<InputBlock> block_;
    std::function<void()> next_;
};

} // namespace game
