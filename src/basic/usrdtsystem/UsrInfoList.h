// The players whom screens show. A look-up answers at once, with defaults until the server has told more; all who are
// looked up within ten frames are asked for in one request.
//
//     info_ = UsrInfoList::instance().getUsrInfo(NAME, uid);
//     UsrInfoList::instance().registUsrInfoChanged(uid, rt::handler(this, &Row::refresh));
#pragma once

#include "basic/usrdtsystem/otherclass/UsrInfo.h"

namespace game {

class UsrInfoList final : public UDtBase
{
public:
    static constexpr auto NAME = "UsrInfoList";
    static UsrInfoList& instance() { return rt::singleton<UsrInfoList>(); }

    // Views last until the logout, and giving one back ends no callback.
    rt::Ref<UsrInfo> getUsrInfo(const rt::Key& module, const std::string& uid, bool createIfNull = true);
    void disposeUsrInfo(const rt::Key& module, const rt::Ref<UsrInfo>& view);
    rt::Value getUsrInfoObj(const std::string& uid) const; // null when none is held

    // --- Who wants to hear of a new record; the last one first
    using Callback = rt::Handler<void(const std::string& uid)>;
    void registUsrInfoChanged(const std::string& uid, const Callback& callback);
    void deleteUsrInfoChanged(const std::string& uid, const Callback& callback);
    void callUsrInfoChangedFun(const std::string& uid);

    void pushNewUidToWaitingVec(const std::string& uid);
    void resetUsrInfoList(const rt::Value& records); // the server's answer

protected:
    void initFun() override;
    void disposeFun() override;

private:
    friend UsrInfoList& rt::singleton<UsrInfoList>();
    UsrInfoList() = default;

    struct Known
    {
        rt::Value record = nullptr;
        rt::Ref<UsrInfo> view;
        std::vector<Callback> callbacks;
    };
    void onFrame();

    std::unordered_map<std::string, Known> players_;
    std::vector<std::string> waiting_;
    int frame_ = 0;
};

} // namespace game
