/*
 * Sends the guild requests, all under GANG_ACTION with an "act" and a "data" record, and keeps the
 * client informed about the guild list. getGangList() either asks the server or, while the last
 * request is recent, calls the handlers at once. The server's answer enters through dataChange(),
 * which hands it to GGangList and then calls the same handlers. The time of the last request and
 * the handlers live in kept(); a logout clears the time.
 */
#include "basic/net/command/DoGangAction.h"

#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "runtime/value/Subscribers.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr ConPart settings{"basicPub", "gang"};

struct Kept
{
    std::int64_t askedAt = 0; // for the list; 0: not yet in this login
    rt::Subscribers<> handlers{DoGangAction::NAME};
    std::unordered_map<Key, std::uint32_t> ids; // of the handlers, by name
};
Kept& kept()
{
    // Never deleted, so it can still be used while other static objects are being destroyed.
    static auto& one = *new Kept;
    return one;
}

void send(DoGangAction::Act act, CommandMembers data = {})
{
    sendHome(NetCCmdType::GANG_ACTION, {{"act", act}, {"data", rt::record(data)}});
}

void onState(UserDataState state)
{
    if (state != UserDataState::LOGOUT) return;
    kept().askedAt = 0;
    // Takes itself out after the logout; the next getGangList() registers it again.
    UserData::dltStateChangeHandler(rt::handler(&onState));
}

bool isListFresh(std::int64_t now)
{
    // Without a number in the settings no list counts as fresh, and each call sends. The limit
    // itself still counts: asked at 1000 with an interval of 60, the list is fresh at 1060 and
    // stale at 1061.
    const Value interval = settings("getGangDtTimeInterval");
    return kept().askedAt && interval.isNumber() && double(now - kept().askedAt) <= interval.number();
}

} // namespace

// --- The list

void DoGangAction::getGangList(bool force)
{
    UserData::addStateChangeHandler(rt::handler(&onState));
    const auto now = game::now();
    // A handler that calls getGangList() unforced would land here again while the list is fresh.
    if (!force && isListFresh(now)) return kept().handlers.call();
    // The interval runs from the request, not from its answer.
    kept().askedAt = now;
    send(GET_LIST, {{"gangList", GGangList::instance().gangStamps()}});
}

void DoGangAction::addGangDataChangeHandler(const rt::Handler<void()>& handler, const Key& name)
{
    dltGangDataChangeHandler(name);
    // Entries are never erased from ids, so size + 1 is always a new id. The first name gets 1,
    // the second 2, and a name added again after its removal keeps its old one. Erasing entries
    // could give two names the same id.
    const auto id = kept().ids.try_emplace(name, std::uint32_t(kept().ids.size() + 1)).first->second;
    kept().handlers.addAs(id, handler);
}

void DoGangAction::dltGangDataChangeHandler(const Key& name)
{
    const auto found = kept().ids.find(name);
    if (found != kept().ids.end()) kept().handlers.removeId(found->second);
}

void DoGangAction::dataChange(const Value& value)
{
    if (value["reReqRef"].truthy()) return getGangList();
    if (value["isLog"].truthy())
        GGangList::instance().refreshLog(value);
    else
        GGangList::instance().refreshList(value);
    // The handlers take no argument, so they cannot tell a new log from a new list.
    kept().handlers.call();
}

// --- Joining and leaving

void DoGangAction::createGang(const std::string& gangName, const std::string& icon)
{
    send(CREATE, {{"name", gangName}, {"icon", icon}});
}
void DoGangAction::applyGang(const std::string& gangId) { send(APPLY, {{"gangId", gangId}}); }
void DoGangAction::sendJoinMail(const std::string& gangId) { send(SEND_JOIN_MAIL, {{"gangId", gangId}}); }
void DoGangAction::cancleJoinMail() { send(CANCEL_JOIN_MAIL); }
void DoGangAction::inviteGang(const std::string& uid, const std::string& gangId)
{
    send(INVITE, {{"uid", uid}, {"gangId", gangId}});
}
void DoGangAction::agreeInvite(const std::string& EmailId) { send(AGREE_INVITE, {{"EmailId", EmailId}}); }
void DoGangAction::dealApply(const std::string& uid, int type) { send(DEAL_APPLY, {{"uid", uid}, {"type", type}}); }
void DoGangAction::dealMultiApply(const std::vector<std::string>& uidArr, int type)
{
    // Shares its act with dealApply(); only "uidArr" in place of "uid" marks the request for
    // several.
    send(DEAL_APPLY, {{"uidArr", listOfTexts(uidArr)}, {"type", type}});
}
void DoGangAction::kickOrExitGang(const std::string& uid) { send(KICK_OR_EXIT, {{"uid", uid}}); }
void DoGangAction::dissolveGang() { send(DISSOLVE); }

// --- Leading

void DoGangAction::changeName(const std::string& gangName) { send(CHANGE_NAME, {{"name", gangName}}); }
void DoGangAction::changeIcon(const std::string& icon) { send(CHANGE_ICON, {{"icon", icon}}); }
void DoGangAction::changeNotice(const std::string& notice) { send(CHANGE_NOTICE, {{"notice", notice}}); }
void DoGangAction::appointDeputyMaster(const std::string& uid, int targetPov)
{
    send(APPOINT, {{"uid", uid}, {"targetPov", targetPov}});
}
void DoGangAction::tranMaster(const std::string& uid) { send(TRAN_MASTER, {{"uid", uid}}); }
void DoGangAction::retakeMaster(const std::string& uid)
{
    // An empty uid sends nothing here, whereas tranMaster() passes on whatever it gets.
    if (!uid.empty()) send(RETAKE_MASTER, {{"uid", uid}});
}
void DoGangAction::sendMailToAllMem(const std::string& mailMsg) { send(MAIL_TO_ALL, {{"mailMsg", mailMsg}}); }
void DoGangAction::upGangLevel() { send(UP_LEVEL); }
void DoGangAction::sendWelfare(int type, bool needCheck, const std::string& msg)
{
    send(WELFARE, {{"type", type}, {"needCheck", needCheck}, {"msg", msg}});
}

// --- As a member

void DoGangAction::donate() { send(DONATE); }
void DoGangAction::getGangLog(const std::string& gangId)
{
    if (!gangId.empty()) send(GET_LOG, {{"gangId", gangId}});
}

} // namespace game
