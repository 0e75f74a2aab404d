// A player's name and head, and the number to which his reminders go.
#include "basic/usrdtsystem/rules/Identity.h"
#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "localserver/Feature.h"
#include "localserver/Missions.h"
#include "localserver/Names.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "utils/data/Base64.h"

namespace server {

namespace {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

constexpr std::size_t longestPictureText = 96 * 1024; // everybody who sees him is sent it

Value settingsFor(const Player& player) { return player.tables().settings("user"); }

// What he chooses while he makes his king is free. It is the client that says so: with a king he is believed once.
bool isPartOfKing(Player& player, const Value& ask, const Key& what)
{
    if (!ask["createKing"].truthy()) return false;
    const Value used = player.hidden().ensure("freeWithKing");
    const bool isFree = !used.has(what) || !player.main()["masterGen"]["genKey"].truthy();
    used.set(what, 1);
    return isFree;
}

void charge(Player& player, const Key& cost) { player.pay(rolledPackage(player.realm(), settingsFor(player)[cost])); }

// --- His name

std::vector<std::string> namesIn(Realm& realm)
{
    std::vector<std::string> names;
    for (const Player& one : realm.players())
        names.push_back(game::Base64::decodeString(one.seenMain()["nickName"].text()));
    return names;
}

// {nickName}
void rename(Player& player, const Value& ask)
{
    const std::string name =
        freeName(player, ask["nickName"], rules::longestNickName(player.tables()), namesIn(player.realm()));
    if (!isPartOfKing(player, ask, "name")) {
        if (player.deeds().total(rules::renameCounter) > 0) charge(player, "changeNickCost");
        player.count(rules::renameCounter);
    }
    // His king bears it too, unless he has been given a name of his own.
    if (const Value king = player.generals()[player.main().king()]; king["cfg"]["xing"] == player.name())
        king["cfg"].set("xing", name);
    player.main().set("nickName", game::Base64::encodeString(name));
}

// → {data}: a name that nobody has.
void propose(Player& player, const Value&)
{
    constexpr int tries = 50;
    for (int i = 0; i < tries; ++i) {
        std::string name;
        for (const Value syllables : player.realm().content().table("nameSyllables").items())
            name += syllables[rt::randomIndex(syllables.size())].text();
        if (!isAmongNames(name, namesIn(player.realm())))
            return player.signal(game::NetCCmdType::DO_USR_ACTION, rt::record({{"data", name}}));
    }
    refuse("no name is left");
}

// --- His head

void payForHead(Player& player, const Value& ask)
{
    if (!isPartOfKing(player, ask, "head")) charge(player, "changeHeadCost");
}

// {iconId}
void takeListedHead(Player& player, const Value& ask)
{
    const Value main = player.main();
    const std::string id = rt::toText(ask["iconId"]);
    bool isListed = false;
    for (const char* list : rules::headLists)
        for (const Value head : settingsFor(player)[list].items())
            isListed |= rt::toText(head) == id;
    if (!isListed) refuse("no head of the lists");
    if (main["iconId"] == id && !main["iconData"].truthy()) refuse("that is his head", "refusal_asItIs");
    payForHead(player, ask);
    main.set("iconId", id);
    main.erase("iconData");
}

// {iconData}: a JPEG file in Base64.
void takeOwnPicture(Player& player, const Value& ask)
{
    if (ask["iconData"].text().size() > longestPictureText) refuse("the picture is too large", "refusal_picture");
    const rt::Bytes file = game::Base64::decodeToByteArray(ask["iconData"].text());
    const auto picture = rt::textIn(file).starts_with("\xFF\xD8") ? rt::decodeNow(file, rules::ownHeadSide) : nullptr;
    if (!picture || picture->width() != rules::ownHeadSide || picture->height() != rules::ownHeadSide)
        refuse("no JPEG of the size of a head", "refusal_picture");
    const std::string text = game::Base64::encodeByteArray(file);
    if (player.main()["iconData"] == text) refuse("that is his head", "refusal_asItIs");
    payForHead(player, ask);
    player.main().set("iconData", text);
}

// {type}. The message also repeats the members of earlier ones.
void act(Player& player, const Value& ask)
{
    constexpr Feature::Command byType[]{&rename, &takeListedHead, &propose, &takeOwnPicture};
    byType[choiceAmong(ask["type"], std::size(byType))](player, ask);
}

// --- Reminders

// {type 2, value, msgPhone}. The other types tell of a share, of which the log of commands is all the record.
void setReminders(Player& player, const Value& ask)
{
    constexpr int byTextMessage = 2;
    if (ask["type"] != byTextMessage) return;
    const bool isOn = ask["value"].truthy();
    if (isOn && !rules::isPhoneNumber(ask["msgPhone"].text())) refuse("no telephone number");
    player.main().set("sendMsgTipOpt", int(isOn));
    player.main().set("msgPhone", isOn ? ask["msgPhone"] : Value(""));
}

void join(Player& player) { player.main().set("showVip", true); }

} // namespace

extern const Feature identity;
const Feature identity{
    .name = "identity",
    .join = &join,
    .commands = {{game::NetCCmdType::DO_USR_ACTION, &act}, {game::NetCCmdType::DO_TONGJI_ACTION, &setReminders}}};

} // namespace server
