// The chat. Its area holds the last lines as they were pushed:
//
//     world    a list
//     guilds   a list by guild
//     talks    a list by the two uids of a conversation
//     unread   by player: who has written to him since he looked
//     said     by player: the second of his last line
#include "localserver/features/chat.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "localserver/Feature.h"
#include "localserver/features/friends.h"
#include "localserver/features/guilds.h"
#include "localserver/features/neighbours.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

using Chat = game::DoChatAction;
using rt::Key;
using rt::Value;

constexpr int longestLine = 1000;

Value chatOf(Realm& realm) { return realm.area("chat"); }
Key talkOf(const std::string& one, const std::string& other)
{
    return std::min(one, other) + " " + std::max(one, other);
}
std::string speakerOf(const Value& line) { return rt::split(line["text"].text(), Chat::SEPARATOR).at(0); }

void keep(const Value& lists, const Key& name, const Value& line)
{
    if (!lists.has(name)) lists.set(name, rt::array());
    lists[name].push(line);
    if (lists[name].size() > int(Chat::KEPT_LINES)) lists[name].shift();
}

bool wantsToHear(const Player& listener, const Value& line)
{
    return !line.has("text") || !hasBlacklisted(listener, speakerOf(line));
}

void deliver(Realm& realm, const Value& line, const std::function<bool(const Player&)>& isMeant)
{
    for (Player& player : realm.players())
        if (!Realm::isResident(player.uid()) && isMeant(player) && wantsToHear(player, line))
            player.signal(game::NetCCmdType::CHATTING, line);
}

// Its sender and its second are the id of a line, so no two of his bear the same.
std::string wireText(const Player& speaker, const std::string& text)
{
    Realm& realm = speaker.realm();
    const Value said = chatOf(realm).ensure("said");
    said.set(speaker.uid(), std::max(realm.clock().seconds(), rt::toInt64(said[speaker.uid()]) + 1));
    const game::rules::GuildRecord guild = realm.peek(realm.serverKey())["gang"][guildIdOf(speaker)];
    const Value fields = rt::array({speaker.uid(), said[speaker.uid()], 0});
    for (const std::string& field : {text, speaker.name(), std::string(), guild.name()})
        fields.push(rt::replaceAll(field, Chat::SEPARATOR, Chat::SEPARATOR_IN_FIELD));
    return fields.join(Chat::SEPARATOR);
}

// --- Requests

// {channel, uid, text}
void write(Player& player, const Value& ask)
{
    Realm& realm = player.realm();
    const int channel = wholeNumber(ask["channel"]);
    const std::string text = ask["text"].text(), receiver = channel == Chat::PERSIONAL ? ask["uid"].text() : "";
    if (channel < Chat::WORLD || channel > Chat::GANG || rt::trim(text).empty()) refuse("no line for any channel");
    if (std::ssize(rt::toCodePoints(text)) > longestLine)
        refuseAloud("chat_tooLong", rt::record({{"num", longestLine}}));
    // The client has kept the pause by its own clock, whose seconds begin at other moments.
    if (realm.clock().seconds() - rt::toInt64(chatOf(realm)["said"][player.uid()]) < Chat::PAUSE - 1)
        refuseAloud("chatroom_msgTimeLimit");
    if (channel == Chat::GANG && !guildIdOf(player)) refuse("he has no guild", "refusal_noGuild");
    if (channel == Chat::PERSIONAL) {
        if (!realm.has(receiver) || receiver == player.uid()) refuse("nobody else is called " + receiver);
        if (hasBlacklisted(realm.player(receiver), player.uid())) refuseAloud("refusal_blacklisted");
    }
    say(player, channel, text, receiver);
    const bool isAnswered =
        (channel != Chat::PERSIONAL || Realm::isResident(receiver)) && answerQuestion(player, channel, text, receiver);
    if (Realm::isResident(receiver) && !isAnswered) answerLater(realm, Answer::toLine, receiver, player.uid());
}

// {uid}: that conversation. Without one the world, his guild and the last line of each conversation.
void fetch(Player& player, const Value& ask)
{
    const Value chat = player.realm().peek("chat"), lines = rt::array(), unread = rt::array();
    const auto add = [&](const Value& list) {
        for (const Value line : list.items())
            if (wantsToHear(player, line)) lines.push(line);
    };
    if (ask["uid"].truthy()) {
        add(chat["talks"][talkOf(player.uid(), rt::toText(ask["uid"]))]);
    } else {
        add(chat["world"]);
        add(chat["guilds"][guildIdOf(player)]);
        for (const auto& [pair, talk] : chat["talks"].entries())
            if (std::ranges::count(rt::split(pair.text(), " "), player.uid())) add(talk.slice(-1));
        for (const auto& [uid, one] : chat["unread"][player.uid()].entries())
            unread.push(uid);
    }
    player.signal(game::NetCCmdType::CHATTING, rt::record({{"lines", lines}, {"unread", unread}}));
}

void markSeen(Player& player)
{
    player.main().ensure("chat").set("chatPerson", 0);
    chatOf(player.realm()).ensure("unread").erase(player.uid());
}

void act(Player& player, const Value& ask)
{
    switch (wholeNumber(ask["type"].orElse(int(Chat::SAY)))) {
    case Chat::SAY: return write(player, ask);
    case Chat::FETCH: return fetch(player, ask);
    case Chat::SEEN: return markSeen(player);
    }
    refuse(rt::textOf("no such request about the chat: ", ask["type"]));
}

// {uid, from, channel, text, times}: somebody else speaks; a private line goes to the uid.
void speak(Realm& realm, const Value& ask)
{
    for (int i = 0; i < rt::toInt(ask["times"].orElse(1)); ++i)
        say(realm.player(rt::toText(ask["from"])), rt::toInt(ask["channel"]), rt::toText(ask["text"]),
            rt::toText(ask["uid"]));
}

} // namespace

void say(const Player& speaker, int channel, const std::string& text, const std::string& receiver)
{
    Realm& realm = speaker.realm();
    const Value chat = chatOf(realm), line = rt::record({{"channel", channel}, {"text", wireText(speaker, text)}});
    const Key guild = guildIdOf(speaker);
    if (channel == Chat::WORLD) {
        keep(chat, "world", line);
        deliver(realm, line, [](const Player&) { return true; });
    } else if (channel == Chat::GANG) {
        line.set("gangId", guild);
        keep(chat.ensure("guilds"), guild, line);
        deliver(realm, line, [&](const Player& player) { return guildIdOf(player) == guild; });
    } else {
        line.set("to", receiver);
        keep(chat.ensure("talks"), talkOf(speaker.uid(), receiver), line);
        chat.ensure("unread", receiver).set(speaker.uid(), 1);
        realm.player(receiver).main().ensure("chat").set("chatPerson", 1);
        deliver(realm, line,
                [&](const Player& player) { return player.uid() == receiver || player.uid() == speaker.uid(); });
    }
}

// --- The system

void announce(Realm& realm, const std::string& text)
{
    if (text.empty()) return;
    const Value line = rt::record({{"notice", text}, {"ts", realm.clock().seconds()}});
    keep(chatOf(realm), "world", line);
    deliver(realm, line, [](const Player&) { return true; });
}

extern const Feature chat;
const Feature chat{.name = "chat", .commands = {{game::NetCCmdType::CHATTING, &act}}, .verbs = {{"say", &speak}}};

} // namespace server
