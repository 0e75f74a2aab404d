/*
 * Reads the player's social lists from his main block and sends his wishes about them to the
 * server. Length and membership are both taken from getScKeyUidArr, so an expired list looks empty
 * to either. A method called without force opens a box and returns false; confirming calls the
 * same method with force, and that second call sends the command.
 */
#include "basic/usrdtsystem/USocial.h"

#include "basic/GameShell.h"
#include "basic/language/Languages.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConSocialBase.h"
#include "utils/Notice.h"

namespace game {

using rt::Key;
using rt::Value;

void USocial::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

// --- The lists

Value USocial::getSocialObj() const { return mainBlock()["social"].orElse(nullptr); }

Value USocial::getScKeyUidArr(const Key& list) const
{
    const Value stored = getSocialObj()[list];
    const std::int64_t written = rt::toInt64(stored["timeStamp"]), lasts = conSocialBase->getScKeyDur(list);
    // A list without a duration or a stamp does not expire. Written at 1000 with a duration of
    // 100, it still holds at 1100 and is over at 1101.
    const bool isOver = lasts > 0 && written != 0 && gTimerBase->getTimeStamp() - written > lasts;
    return isOver ? nullptr : stored["uidArr"].orElse(nullptr);
}

bool USocial::isScKeyUidExist(const Key& list, const std::string& uid) const
{
    const Value uids = getScKeyUidArr(list);
    // The list is null when it is absent or expired, so its type is tested before the search.
    return uids.isArray() && uids.indexOf(uid) >= 0;
}

int USocial::getScKeyNumLmt(const Key& list) const
{
    // Only the friend list grows with the VIP level: a base of 50 and an extra of 10 give 60.
    const int more = list == Key(FRIEND) ? conSocialBase->getVipExtFriendNumLmt(uVipBase->getUsrVipLv()) : 0;
    return conSocialBase->getScKeyNumLmt(list) + more;
}

bool USocial::isScKeyUidArrFull(const Key& list) const
{
    const int most = getScKeyNumLmt(list);
    // A limit of 0 means no limit, so the first test keeps an empty list from counting as full.
    return most > 0 && getScKeyUidArrLen(list) >= most;
}

// --- What he does. The notices close the profile of the player concerned.

bool USocial::tryAddToAsk(const std::string& uid)
{
    DoSocialing::addToAsk(uid);
    return true;
}

// Passes force, so a single request is accepted without a question, unlike a batch.
bool USocial::tryAddToFriend(const std::string& uid) { return tryBatchAddToFriend({uid}, true); }

bool USocial::tryBatchAddToFriend(const Uids& uids, bool force)
{
    if (uids.empty()) return false;
    // The closure holds its own copy of the uids, since the caller's list may be gone when the
    // player answers.
    if (!force) return ask("socail_batchAddFriendAskMsg", [this, uids] { tryBatchAddToFriend(uids, true); });
    DoSocialing::batchAddToFriend(uids);
    return true;
}

bool USocial::tryRemoveFromFriend(const std::string& uid, bool force)
{
    if (!force) return ask("socail_removeFromFriendAskMsg", [this, uid] { tryRemoveFromFriend(uid, true); });
    Notice::dispatchEvent("removeFromFriend", uid);
    DoSocialing::removeFromFriend(uid);
    return true;
}

bool USocial::tryAddToBlack(const std::string& uid, bool force)
{
    if (!force) return ask("socail_addToBlackAskMsg", [this, uid] { tryAddToBlack(uid, true); });
    Notice::dispatchEvent("addToBlack", uid);
    DoSocialing::addToBlack(uid);
    return true;
}

bool USocial::tryRemoveFromBlack(const std::string& uid)
{
    Notice::dispatchEvent("removeFromBlack", uid);
    DoSocialing::removeFromBlack(uid);
    return true;
}

bool USocial::tryRemoveFromAsk(const std::string& uid) { return tryBatchRemoveFromAsk({uid}, true); }

bool USocial::tryBatchRemoveFromAsk(const Uids& uids, bool force)
{
    if (uids.empty()) return false;
    if (!force) return ask("socail_batchRemoveFromAskAskMsg", [this, uids] { tryBatchRemoveFromAsk(uids, true); });
    DoSocialing::batchRemoveFromAsk(uids);
    return true;
}

bool USocial::tryStartPrivateChat(const std::string& uid)
{
    constexpr int privateChannel = 1;
    GameShell::backToCustSection("worldMap");
    GameShell::showSection("ChatRoom", rt::record({{"channel", privateChannel}, {"otherId", uid}}), NAME);
    return true;
}

// Each box carries its own players, so that of two open ones neither acts on the other's.
bool USocial::ask(const Key& question, std::function<void()> confirmed)
{
    GameShell::showConfirmMsg(Languages::getLanguage(question), NAME,
                              {.chosen = rt::handler(this, std::move(confirmed))});
    return false;
}

} // namespace game
