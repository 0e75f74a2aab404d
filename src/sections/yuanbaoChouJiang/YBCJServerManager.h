// Sends the requests of the gold-ingot draw, and passes on the signals that follow them. What has happened comes as an
// act in the record "ybcjData".
#pragma once

#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/rules/IngotDraw.h"
#include "runtime/value/Subscribers.h"

namespace game {

class YBCJServerManager final : public rt::Counted
{
public:
    static constexpr auto NAME = "YBCJServerManager";
    static YBCJServerManager& instance() { return rt::singleton<YBCJServerManager>(); }

    static void getInitState() { send(rules::INGOT_STATE); }
    static void getRefreshState() { send(rules::INGOT_REFRESH); }
    static void draw() { send(rules::INGOT_DRAW); }
    static void hold(int index) { send(rules::INGOT_HOLD, index); }

    enum Type
    {
        YBCJ_INIT,
        YBCJ_LOCK_REFRESH,
        YBCJ_REWARD_REFRESH
    };
    using Listener = rt::Handler<void(int type)>;
    void registFun(const Listener& listener) { listeners_.add(listener); }
    void removeFun(const Listener& listener) { listeners_.remove(listener); }

    void ybcjInit() { listeners_.call(YBCJ_INIT); }
    void ybcjLockRefresh() { listeners_.call(YBCJ_LOCK_REFRESH); }
    void ybcjRewardRefresh(const rt::Value&) { listeners_.call(YBCJ_REWARD_REFRESH); }

private:
    friend YBCJServerManager& rt::singleton<YBCJServerManager>();
    YBCJServerManager() = default;

    static void send(rules::IngotRequest type, const rt::Value& index = {})
    {
        sendHome(NetCCmdType::YUAN_BAO_CHOU_JIANG_ACTION, {{"type", type}, {"index", index}});
    }

    rt::Subscribers<int> listeners_{NAME};
};

} // namespace game
