// Requests about the player himself: his name and face, his friends, his mail, his stores and his settings.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoUsrAction
{
    enum Type
    {
        SET_NICK_NAME,
        SET_HEAD_ICON,
        GET_NICK_NAME,
        SET_HEAD_URL
    };

    // Each repeats what the ones before it have set, so the server reads only what belongs to the type.
    static void dispatchSetNickNameCommand(const std::string& nickName, int createKing = 0,
                                           const rt::Value& price = {});
    static void dispatchSetHeadIconCommand(int iconId, int createKing = 0);
    static void dispatchSetHeadUrlCommand(const std::string& iconData, int createKing = 0); // a picture of his own
    static void dispatchGetNickNameCommand();                                               // asks for a proposal
};

struct DoSocialing
{
    enum Type
    {
        TYPE_ADD_TO_ASK,
        TYPE_ADD_TO_FRIEND,
        TYPE_ADD_TO_BLACK,
        TYPE_REMOVE_FROM_FRIEND,
        TYPE_REMOVE_FROM_ASK,
        TYPE_REMOVE_FROM_BLACK,
        TYPE_SEARCH_UIDLIST_FROM_NICKNAME = 10
    };

    static void addToAsk(const std::string& otherUid); // asks him for his friendship
    static void addToFriend(const std::string& otherUid) { batchAddToFriend({otherUid}); }
    static void batchAddToFriend(const std::vector<std::string>& otherUidArr);
    static void removeFromAsk(const std::string& otherUid) { batchRemoveFromAsk({otherUid}); } // refuses his request
    static void batchRemoveFromAsk(const std::vector<std::string>& otherUidArr);
    static void removeFromFriend(const std::string& otherUid);
    static void addToBlack(const std::string& otherUid);
    static void removeFromBlack(const std::string& otherUid);
    static void searchUidListFromKeyWord(const std::string& keyWord);
};

struct DoMailAction
{
    enum Type
    {
        REFRESH,
        READ,
        BUTTON
    };

    // Each tells what is held already: {mailList: {id: 1}, timeStamp}.
    static void dispatchRfMailListCmd(const rt::Value& server, const rt::Value& personal);
    static void dispatchSetMailReadCmd(const std::vector<std::string>& ids, bool all = false);
    static void dispatchDoMailAction(const rt::Key& mailId, int index);
};

struct DoChatAction
{
    enum Type
    {
        SAY,
        FETCH,
        SEEN
    };
    enum Channel
    {
        WORLD,
        PERSIONAL,
        GANG
    };
    static constexpr int PAUSE = 3;               // seconds between two lines of one player
    static constexpr std::size_t KEPT_LINES = 50; // of the world, of a guild, of a conversation

    // Between the fields of a line. Within a field the server parts the two signs by one that has no width.
    static constexpr std::string_view SEPARATOR = "#$", SEPARATOR_IN_FIELD = "#\u200B$";

    static void say(const std::string& text, int channel, const std::string& uid = {});
    static void fetch(const std::string& uid = {}); // a conversation; without one, the last lines of all channels
    static void markSeen();                         // the private lines
};

struct DoCofferBarnAction
{
    enum Type
    {
        COFFERLVUP,
        BARNLVUP
    };

    // They name the present level, so that a second tap does not buy a second one.
    static void dispatchCofferUpLv();
    static void dispatchBarnUpLv();
};

struct DoTongjiAction
{
    enum Type
    {
        TYPE_SHAREFRIEND,
        TYPE_SHAREFRIENDCIR,
        TYPE_SENDMSG // reminders by text message: 1 with a number turns them on, 0 off
    };

    static void activateTongji(int id, int value = 0, const std::string& msgPhone = {});
};

struct DoNewPlayerActAny // how far a newcomer gets
{
    static void newPlayerActAny(const std::string& mark);
    static void sendCreateMasterTime(std::int64_t milliseconds);
};

struct DoPlayerCustom
{
    static void setPlayerCustom(const rt::Key& name, const rt::Value& value);
};

} // namespace game
