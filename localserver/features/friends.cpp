// Friends, requests and the black list: three lists {uidArr, timeStamp} under "social" in block 9.
#include "localserver/features/friends.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Feature.h"
#include "localserver/features/neighbours.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

using game::DoSocialing;
using rt::Key;
using rt::Value;

const Key friendList{"friend"}, askList{"ask"}, blackList{"black"};
constexpr int mostFound = 20;

// --- The lists

Value settingsOf(const Player& player, const Key& list) { return player.tables().settings("social")[list]; }

// A copy. A list that was not written for longer than it lasts is empty.
Value uidsIn(const Player& player, const Key& list)
{
    const Value stored = player.seenMain()["social"][list];
    const std::int64_t lasts = rt::toInt64(settingsOf(player, list)["dur"]);
    const bool isOver = lasts > 0 && player.now() - rt::toInt64(stored["timeStamp"]) > lasts;
    return isOver || !stored["uidArr"].isArray() ? rt::array() : stored["uidArr"].slice(0);
}

bool holds(const Player& player, const Key& list, const std::string& uid)
{
    return uidsIn(player, list).indexOf(uid) >= 0;
}

bool isFull(const Player& player, const Key& list)
{
    int most = rt::toInt(settingsOf(player, list)["numLmt"]);
    if (list == friendList)
        most += rt::toInt(game::rules::vipValue(player.tables(), "friendsLimitAddNum", player.vipLevel()));
    return most > 0 && uidsIn(player, list).size() >= most;
}

void put(const Player& player, const Key& list, const std::string& uid, bool isIn)
{
    const Value uids = uidsIn(player, list);
    const int place = uids.indexOf(uid);
    if (isIn == (place >= 0)) return;
    isIn ? uids.push(uid) : void(uids.removeAt(place));
    player.main().ensure("social").set(list, rt::record({{"uidArr", uids}, {"timeStamp", player.now()}}));
}

void putOnBothSides(const Player& one, const Player& other, const Key& list, bool isIn)
{
    put(one, list, other.uid(), isIn);
    put(other, list, one.uid(), isIn);
}

Player otherThan(const Player& player, const std::string& uid)
{
    if (uid == player.uid() || !player.realm().has(uid)) refuse("nobody else is called " + uid);
    return player.realm().player(uid);
}

Value nameOf(const Player& player) { return rt::record({{"name", player.name()}}); }

// --- Requests

// {otherUidArr}: as many as there is room for.
void accept(Player& player, const Value& ask)
{
    for (const Value uid : ask["otherUidArr"].items()) {
        try {
            acceptFriendship(player, rt::toText(uid));
        } catch (const Refusal& refusal) { // before anything has changed
            if (refusal.textKey) notify(player, refusal.textKey, refusal.names);
            if (isFull(player, friendList)) return;
        }
    }
}

// {otherUid}: whatever was between the two ends.
void block(Player& player, const Value& ask)
{
    const Player other = otherThan(player, rt::toText(ask["otherUid"]));
    if (!holds(player, blackList, other.uid()) && isFull(player, blackList)) refuseAloud("chat_blackFull");
    putOnBothSides(player, other, friendList, false);
    putOnBothSides(player, other, askList, false);
    put(player, blackList, other.uid(), true);
}

// {keyWord}: the uids of those whose name holds it.
void search(Player& player, const Value& ask)
{
    const std::string word = rt::lowerCase(rt::trim(rt::toText(ask["keyWord"].orElse(""))));
    const Value found = rt::array();
    for (const Player& other : player.realm().players())
        if (!word.empty() && found.size() < mostFound && rt::lowerCase(other.name()).find(word) != word.npos)
            found.push(other.uid());
    player.signal(game::NetCCmdType::DISPATCH_UIDLIST_FROM_NICKNAME, found);
}

void act(Player& player, const Value& ask)
{
    const std::string uid = ask["otherUid"].text();
    switch (wholeNumber(ask["type"])) {
    case DoSocialing::TYPE_ADD_TO_ASK: return askForFriendship(player, uid);
    case DoSocialing::TYPE_ADD_TO_FRIEND: return accept(player, ask);
    case DoSocialing::TYPE_ADD_TO_BLACK: return block(player, ask);
    case DoSocialing::TYPE_REMOVE_FROM_FRIEND: return putOnBothSides(player, otherThan(player, uid), friendList, false);
    case DoSocialing::TYPE_REMOVE_FROM_BLACK: return put(player, blackList, uid, false);
    case DoSocialing::TYPE_SEARCH_UIDLIST_FROM_NICKNAME: return search(player, ask);
    case DoSocialing::TYPE_REMOVE_FROM_ASK:
        for (const Value asker : ask["otherUidArr"].items())
            put(player, askList, rt::toText(asker), false);
        return;
    }
    refuse(rt::textOf("no such request about friends: ", ask["type"]));
}

} // namespace

bool hasBlacklisted(const Player& player, const std::string& uid) { return holds(player, blackList, uid); }

bool areFriends(const Player& player, const std::string& uid) { return holds(player, friendList, uid); }

void askForFriendship(Player& asker, const std::string& uid)
{
    const Player asked = otherThan(asker, uid);
    if (hasBlacklisted(asked, asker.uid()) || hasBlacklisted(asker, uid))
        refuse("one has the other on his black list", "refusal_blacklisted");
    if (areFriends(asker, uid) || holds(asked, askList, asker.uid()))
        refuse("he has asked before", "refusal_askedBefore");
    if (holds(asker, askList, uid)) return acceptFriendship(asker, uid);
    if (isFull(asker, friendList)) refuseAloud("chat_friendsFull");
    if (isFull(asked, askList)) refuseAloud("chat_otherAsksFull", nameOf(asked));
    put(asked, askList, asker.uid(), true);
    if (Realm::isResident(uid)) answerLater(asker.realm(), Answer::toRequest, uid, asker.uid());
}

void acceptFriendship(Player& asked, const std::string& uid)
{
    if (!holds(asked, askList, uid)) return;
    Player asker = otherThan(asked, uid);
    if (isFull(asked, friendList)) refuseAloud("chat_friendsFull");
    if (isFull(asker, friendList)) refuseAloud("chat_otherFriendsFull", nameOf(asker));
    putOnBothSides(asked, asker, askList, false);
    putOnBothSides(asked, asker, friendList, true);
    tellInChat(asker, systemLine(asker, "chat_befriended", nameOf(asked)));
}

extern const Feature friends;
const Feature friends{.name = "friends", .commands = {{game::NetCCmdType::SOCIAL_ACTION, &act}}};

} // namespace server
