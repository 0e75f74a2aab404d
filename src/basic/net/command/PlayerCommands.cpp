#include "basic/net/command/PlayerCommands.h"

#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/value/Convert.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

void sendOwn(DoUsrAction::Type type, const Key& member, const Value& value, int createKing, const Value& price = {})
{
    static const Value& ask = *new Value(rt::record());
    ask.set("type", type);
    if (member) ask.set(member, value);
    ask.set("createKing", Value(createKing).orFalsy({}));
    ask.set("price", price);
    NetworkBasic::putCommand(UserData::pveKey(), NetCCmdType::DO_USR_ACTION, ask);
}

void sendSocial(DoSocialing::Type type, const Key& member, const Value& value)
{
    sendHome(NetCCmdType::SOCIAL_ACTION, {{"type", type}, {member, value}});
}

void raiseStore(DoCofferBarnAction::Type type, const Key& level)
{
    sendHome(NetCCmdType::DO_COFFER_BARN_ACTION, {{"type", type}, {"curLv", rt::toInt(mainBlock()[level])}});
}

} // namespace

// --- Name and face

void DoUsrAction::dispatchSetNickNameCommand(const std::string& nickName, int createKing, const Value& price)
{
    sendOwn(SET_NICK_NAME, "nickName", nickName, createKing, price);
}

void DoUsrAction::dispatchSetHeadIconCommand(int iconId, int createKing)
{
    sendOwn(SET_HEAD_ICON, "iconId", iconId, createKing);
}

void DoUsrAction::dispatchSetHeadUrlCommand(const std::string& iconData, int createKing)
{
    sendOwn(SET_HEAD_URL, "iconData", iconData, createKing);
}

void DoUsrAction::dispatchGetNickNameCommand() { sendOwn(GET_NICK_NAME, {}, {}, 0); }

// --- Friends

void DoSocialing::addToAsk(const std::string& otherUid) { sendSocial(TYPE_ADD_TO_ASK, "otherUid", otherUid); }

void DoSocialing::batchAddToFriend(const std::vector<std::string>& otherUidArr)
{
    sendSocial(TYPE_ADD_TO_FRIEND, "otherUidArr", listOfTexts(otherUidArr));
}

void DoSocialing::batchRemoveFromAsk(const std::vector<std::string>& otherUidArr)
{
    sendSocial(TYPE_REMOVE_FROM_ASK, "otherUidArr", listOfTexts(otherUidArr));
}

void DoSocialing::removeFromFriend(const std::string& otherUid)
{
    sendSocial(TYPE_REMOVE_FROM_FRIEND, "otherUid", otherUid);
}

void DoSocialing::addToBlack(const std::string& otherUid) { sendSocial(TYPE_ADD_TO_BLACK, "otherUid", otherUid); }

void DoSocialing::removeFromBlack(const std::string& otherUid)
{
    sendSocial(TYPE_REMOVE_FROM_BLACK, "otherUid", otherUid);
}

void DoSocialing::searchUidListFromKeyWord(const std::string& keyWord)
{
    sendSocial(TYPE_SEARCH_UIDLIST_FROM_NICKNAME, "keyWord", keyWord);
}

// --- Mail

void DoMailAction::dispatchRfMailListCmd(const Value& server, const Value& personal)
{
    sendHome(NetCCmdType::MAIL_ACTION, {{"type", REFRESH}, {"server", server}, {"personal", personal}});
}

void DoMailAction::dispatchSetMailReadCmd(const std::vector<std::string>& ids, bool all)
{
    sendHome(NetCCmdType::MAIL_ACTION, {{"type", READ}, {"ids", listOfTexts(ids)}, {"all", all}});
}

void DoMailAction::dispatchDoMailAction(const Key& mailId, int index)
{
    sendHome(NetCCmdType::MAIL_ACTION, {{"type", BUTTON}, {"mailId", mailId}, {"index", index}});
}

// --- Chat

void DoChatAction::say(const std::string& text, int channel, const std::string& uid)
{
    sendHome(NetCCmdType::CHATTING,
             {{"type", SAY}, {"channel", channel}, {"uid", Value(uid).orFalsy({})}, {"text", text}});
}

void DoChatAction::fetch(const std::string& uid)
{
    sendHome(NetCCmdType::CHATTING, {{"type", FETCH}, {"uid", Value(uid).orFalsy({})}});
}

void DoChatAction::markSeen() { sendHome(NetCCmdType::CHATTING, {{"type", SEEN}}); }

// --- Stores, reports and settings

void DoCofferBarnAction::dispatchCofferUpLv() { raiseStore(COFFERLVUP, "cofferLv"); }
void DoCofferBarnAction::dispatchBarnUpLv() { raiseStore(BARNLVUP, "barnLv"); }

void DoTongjiAction::activateTongji(int id, int value, const std::string& msgPhone)
{
    sendHome(NetCCmdType::DO_TONGJI_ACTION, {{"type", id}, {"value", value}, {"msgPhone", msgPhone}});
}

void DoNewPlayerActAny::newPlayerActAny(const std::string& mark)
{
    sendHome(NetCCmdType::DO_PLAYER_ACTION, {{"mark", mark}});
}

void DoNewPlayerActAny::sendCreateMasterTime(std::int64_t milliseconds)
{
    sendHome(NetCCmdType::DO_PLAYER_ACTION, {{"time", milliseconds}});
}

void DoPlayerCustom::setPlayerCustom(const Key& name, const Value& value)
{
    sendHome(NetCCmdType::DO_PLAYER_CUSTOM, {{"name", name}, {"value", value}});
}

} // namespace game
