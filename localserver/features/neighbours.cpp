// What the residents say, from "chatLines": {voices: [{world, guild, replies, greetings}], today: [{text, terms}]}.
// Each of them has one voice.
#include "localserver/features/neighbours.h"

#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/rules/Terms.h"
#include "localserver/Feature.h"
#include "localserver/features/chat.h"
#include "localserver/features/friends.h"
#include "localserver/features/guilds.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

using Chat = game::DoChatAction;
using rt::Key;
using rt::Value;

constexpr int shortestPause = 40, longestPause = 80, quickestAnswer = 6, slowestAnswer = 30; // seconds
constexpr int firstLines = 6, welcomers = 2, oneIn = 4; // so often it is the guild's turn, and the day's

Value plansOf(Realm& realm) { return realm.area("neighbours"); }
std::int64_t within(const Realm& realm, int least, int most)
{
    return realm.clock().seconds() + least + rt::randomIndex(most - least);
}

std::vector<Player> residentsOf(Realm& realm, const Key& guildId = {})
{
    auto all = realm.players();
    std::erase_if(all, [&](const Player& player) {
        return !Realm::isResident(player.uid()) || (guildId && guildIdOf(player) != guildId);
    });
    return all;
}

// Each list is gone through in turn, so nothing is heard again before all the rest.
std::string nextLine(const Player& resident, const Key& kind)
{
    Realm& realm = resident.realm();
    const Value voices = realm.content().table("chatLines")["voices"], turns = plansOf(realm).ensure("turns");
    const int voice = rt::toInt(Value(resident.uid().substr(resident.uid().size() - 2))) % voices.size();
    const Key counter = rt::textOf(kind, voice);
    const int turn = rt::toInt(turns[counter]);
    turns.set(counter, turn + 1);
    return voices[voice][kind][turn % voices[voice][kind].size()].text();
}

// Of something that is on now; "" when nothing is.
std::string lineOfToday(const Player& listener)
{
    const auto standing = listener.standing();
    std::vector<std::string> fitting;
    for (const Value line : listener.realm().content().table("chatLines")["today"].items())
        if (game::rules::ruleHolds(standing, line["terms"], game::rules::TermKind::START))
            fitting.push_back(line["text"].text());
    return fitting.empty() ? "" : fitting[std::size_t(rt::randomIndex(int(fitting.size())))];
}

void chatter(const Player& listener)
{
    Realm& realm = listener.realm();
    const Key guild = guildIdOf(listener);
    auto speakers = guild && rt::randomIndex(oneIn) == 0 ? residentsOf(realm, guild) : std::vector<Player>();
    const bool inGuild = !speakers.empty();
    if (!inGuild) speakers = residentsOf(realm);
    if (speakers.empty()) return;
    const Player& speaker = speakers[std::size_t(rt::randomIndex(int(speakers.size())))];
    const std::string news = !inGuild && rt::randomIndex(oneIn) == 0 ? lineOfToday(listener) : "";
    say(speaker, inGuild ? Chat::GANG : Chat::WORLD,
        news.empty() ? nextLine(speaker, inGuild ? "guild" : "world") : news);
}

void answer(Realm& realm, const Value& due)
{
    Player resident = realm.player(due["resident"].text());
    const std::string uid = due["player"].text();
    const bool isRequest = due["kind"] == int(Answer::toRequest);
    try {
        if (isRequest) acceptFriendship(resident, uid);
    } catch (const Refusal&) { // a list is full: the request stays, and he is not asked again
    }
    if (hasBlacklisted(realm.player(uid), resident.uid()) || (isRequest && !areFriends(resident, uid))) return;
    say(resident, Chat::PERSIONAL, nextLine(resident, isRequest ? "greetings" : "replies"), uid);
}

bool hasLines(const Realm& realm) { return realm.content().table("chatLines")["voices"].size(); }

// --- The feature

void begin(Realm& realm)
{
    const auto residents = hasLines(realm) ? residentsOf(realm) : std::vector<Player>();
    for (const Player& resident : std::span(residents).first(std::min<std::size_t>(residents.size(), firstLines)))
        say(resident, Chat::WORLD, nextLine(resident, "world"));
}

// Those who have begun last look for company.
void join(Player& player)
{
    if (Realm::isResident(player.uid())) return;
    auto residents = residentsOf(player.realm());
    int asked = 0;
    for (auto one = residents.rbegin(); one != residents.rend() && asked < welcomers; ++one) {
        try {
            askForFriendship(*one, player.uid());
            ++asked;
        } catch (const Refusal&) { // he has friends enough
        }
    }
}

void second(Player& player)
{
    Realm& realm = player.realm();
    if (!hasLines(realm)) return;
    const std::int64_t now = realm.clock().seconds();
    for (const auto& [key, due] : realm.peek("neighbours")["answers"].entries()) {
        if (now < rt::toInt64(due["at"])) continue;
        plansOf(realm)["answers"].erase(key);
        answer(realm, due);
    }
    const Value next = realm.peek("neighbours")["nextLine"];
    if (now < rt::toInt64(next)) return;
    plansOf(realm).set("nextLine", within(realm, shortestPause, longestPause));
    if (next.truthy()) chatter(player);
}

} // namespace

void answerLater(Realm& realm, Answer kind, const std::string& resident, const std::string& player)
{
    const Value answers = plansOf(realm).ensure("answers");
    const Key key = rt::textOf(int(kind), " ", resident, " ", player); // one answer for all that he is told meanwhile
    if (!answers.has(key))
        answers.set(key, rt::record({{"kind", int(kind)},
                                     {"resident", resident},
                                     {"player", player},
                                     {"at", within(realm, quickestAnswer, slowestAnswer)}}));
}

extern const Feature neighbours;
const Feature neighbours{.name = "neighbours", .begin = &begin, .join = &join, .second = &second};

} // namespace server
