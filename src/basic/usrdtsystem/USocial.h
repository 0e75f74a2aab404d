// The player's friends, the requests that he has received, his recent contacts and his blacklist. The server keeps the
// lists and decides: nothing is tested or changed here.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class USocial final : public UDtBase
{
public:
    static constexpr auto NAME = "USocial";
    static USocial& instance() { return rt::singleton<USocial>(); }

    static constexpr auto FRIEND = "friend", ASK = "ask", RECENT = "recent", BLACK = "black";
    static bool isScKeyLegal(std::string_view key)
    {
        return key == FRIEND || key == ASK || key == RECENT || key == BLACK;
    }

    // --- A list that is older than its duration counts as empty
    rt::Value getSocialObj() const;
    rt::Value getScKeyUidArr(const rt::Key& list) const; // the stored array, or null
    int getScKeyUidArrLen(const rt::Key& list) const { return getScKeyUidArr(list).size(); }
    bool isScKeyUidExist(const rt::Key& list, const std::string& uid) const;
    bool isInFriend(const std::string& uid) const { return isScKeyUidExist(FRIEND, uid); }
    bool isInAsk(const std::string& uid) const { return isScKeyUidExist(ASK, uid); }
    bool isInBlack(const std::string& uid) const { return isScKeyUidExist(BLACK, uid); }
    int getScKeyNumLmt(const rt::Key& list) const; // 0: any number
    bool isScKeyUidArrFull(const rt::Key& list) const;

    // --- Each says whether it was sent. Those that can be forced ask the player first when they are not.
    using Uids = std::vector<std::string>;
    bool tryAddToAsk(const std::string& uid);
    bool tryAddToFriend(const std::string& uid);
    bool tryBatchAddToFriend(const Uids& uids, bool force = false);
    bool tryRemoveFromFriend(const std::string& uid, bool force = false);
    bool tryAddToBlack(const std::string& uid, bool force = false);
    bool tryRemoveFromBlack(const std::string& uid);
    bool tryRemoveFromAsk(const std::string& uid);
    bool tryBatchRemoveFromAsk(const Uids& uids, bool force = false);

    bool tryStartPrivateChat(const std::string& uid);

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override { return isOfMainBlock(change, "social"); }

private:
    friend USocial& rt::singleton<USocial>();
    USocial() = default;

    bool ask(const rt::Key& question, std::function<void()> confirmed);
};

} // namespace game
