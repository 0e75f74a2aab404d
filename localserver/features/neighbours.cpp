// What the residents say, from "chatLines":
//
//     voices   by features/people.h: {world, atFirst, guild, replies, greetings, won, lost, toLoser, toPayer}
//     today    [{text, terms, mission}]: while the terms hold, and that mission of the shared world runs
//     asking   the words that make a question
//     advice   [{about, text}]: to a question that holds one of those words
//     attacked the words with which somebody asks who has attacked him
//     cities, events   the answers about these, with holes
#include "localserver/features/neighbours.h"

#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Arena.h"
#include "localserver/Feature.h"
#include "localserver/features/chat.h"
#include "localserver/features/friends.h"
#include "localserver/features/guilds.h"
#include "localserver/features/people.h"
#include "localserver/features/warNews.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"

namespace server {

namespace {

namespace rules = game::rules;
using Chat = game::DoChatAction;
using rt::Key;
using rt::Value;

constexpr int shortestPause = 40, longestPause = 80, quickestAnswer = 6, slowestAnswer = 30; // seconds
constexpr int firstLines = 6, welcomers = 2, oneIn = 4; // so often it is the guild's turn, and the day's
constexpr std::int64_t untilToldAgain = 3 * rules::Calendar::hour, firstDays = 3 * rules::Calendar::day;

Value linesOf(const Realm& realm) { return realm.content().table("chatLines"); }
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

std::optional<Player> speakerIn(Realm& realm, const Key& guildId = {})
{
    auto speakers = residentsOf(realm, guildId);
    std::erase_if(speakers, std::not_fn(&isThere));
    if (speakers.empty()) return {};
    return speakers[std::size_t(rt::randomIndex(int(speakers.size())))];
}

// Of something that is on now: what was told longest ago. "" when all of it was told lately.
std::string lineOfToday(const Player& listener)
{
    Realm& realm = listener.realm();
    const auto standing = listener.standing();
    const rules::Missions shared(standing, standing.pvp["missionsDtIndex"]["mission"]);
    const Value told = plansOf(realm).ensure("told");
    std::int64_t earliest = standing.now - untilToldAgain;
    std::string found;
    for (const Value line : linesOf(realm)["today"].items()) {
        const std::int64_t last = rt::toInt64(told[rules::keyOf(line["text"])]);
        const bool isOn = !line["mission"].isText() || shared.isStarted(rules::keyOf(line["mission"]));
        if (last >= earliest || !isOn || !rules::ruleHolds(standing, line["terms"], rules::TermKind::START)) continue;
        found = line["text"].text();
        earliest = last;
    }
    if (!found.empty()) told.set(found, standing.now);
    return found;
}

void chatter(const Player& listener)
{
    Realm& realm = listener.realm();
    const Key guild = guildIdOf(listener);
    auto speaker = guild && rt::randomIndex(oneIn) == 0 ? speakerIn(realm, guild) : std::nullopt;
    const bool inGuild = speaker.has_value();
    if (!speaker) speaker = speakerIn(realm);
    if (!speaker) return;
    const std::string news = !inGuild && rt::randomIndex(oneIn) == 0 ? lineOfToday(listener) : "";
    say(*speaker, inGuild ? Chat::GANG : Chat::WORLD,
        news.empty() ? nextLine(*speaker, inGuild ? "guild" : "world") : news);
}

void answer(Realm& realm, const Value& due)
{
    Player resident = realm.player(due["resident"].text());
    const std::string uid = due["player"].text();
    if (due.has("text")) {
        if (uid.empty() || !hasBlacklisted(realm.player(uid), resident.uid()))
            say(resident, rt::toInt(due["channel"]), due["text"].text(), uid);
        return;
    }
    const bool isRequest = due["kind"] == int(Answer::toRequest);
    try {
        if (isRequest) acceptFriendship(resident, uid);
    } catch (const Refusal&) { // a list is full: the request stays, and he is not asked again
    }
    if (hasBlacklisted(realm.player(uid), resident.uid()) || (isRequest && !areFriends(resident, uid))) return;
    say(resident, Chat::PERSIONAL, nextLine(resident, isRequest ? "greetings" : "replies"), uid);
}

bool hasLines(const Realm& realm) { return linesOf(realm)["voices"].size(); }

// --- What is known

bool holdsOneOf(std::string_view text, const Value& words)
{
    for (const Value word : words.items())
        if (text.find(word.text()) != text.npos) return true;
    return false;
}

// Followed by the same in simplified signs, as the tables are written. Both lists of a spelling go sign by sign.
std::string inBothScripts(const Realm& realm, const std::string& text)
{
    const Value spelling = realm.content().tableFor("traditional", "basicPub")["spelling"];
    const auto simplified = rt::toCodePoints(rules::textOrEmpty(spelling["from"])),
               traditional = rt::toCodePoints(rules::textOrEmpty(spelling["to"]));
    auto signs = rt::toCodePoints(text);
    for (char32_t& sign : signs)
        if (const auto at = traditional.find(sign); at < simplified.size()) sign = simplified[at];
    return rt::textOf(text, " ", rt::fromCodePoints(signs));
}

struct Known
{
    std::string text;
    std::string doer = {}, doersText = {}; // who did it himself, and how he puts it
};

// A fight for a city, as in the war log.
Known aboutFight(const Player& asker, const std::string& city, const Value& entry)
{
    const Value texts = linesOf(asker.realm())["cities"],
                names = rt::record({{"city", city},
                                    {"attacker", entry["attackerName"].orFalsy("")},
                                    {"defender", entry["defenderName"].orFalsy("")},
                                    {"time", dayAndTime(asker, rt::toInt64(entry["ts"]))}});
    const std::string what = entry["defender"].isText() ? rt::textOf(entry["outcome"]) : "Settled";
    return {filled(rt::toText(texts[Key("fought" + what)]), names), rules::textOrEmpty(entry["attacker"]),
            filled(rt::toText(texts[Key("own" + what)]), names)};
}

// A fight for it that is going on.
std::optional<Known> aboutSiege(const Player& asker, const Key& cityKey, const std::string& name)
{
    const auto area = asker.realm().peek(asker.pvpKey());
    for (const auto& [id, seen] : area.city(cityKey)["addObj"]["fightIds"].entries()) {
        const Value fight = area["fightDataAll"][id];
        const std::string attacker = rules::textOrEmpty(fight["startTeam"][0]["id"]);
        if (!asker.realm().has(attacker) || fight["fightType"] == "Story") continue; // against a boss
        const Value texts = linesOf(asker.realm())["cities"],
                    names = rt::record({{"city", name}, {"attacker", asker.realm().player(attacker).name()}});
        return Known{filled(rt::toText(texts["foughtNow"]), names), attacker,
                     filled(rt::toText(texts["ownNow"]), names)};
    }
    return {};
}

// Who has attacked him last.
std::optional<Known> aboutHimself(const Player& asker, std::string_view question)
{
    if (!holdsOneOf(question, linesOf(asker.realm())["attacked"])) return {};
    for (const Value entry : warLogOf(asker).items())
        if (entry["defender"] == asker.uid() && entry["cityKey"].isText())
            return aboutFight(asker, rt::toText(entry["cityName"]), entry);
    return {};
}

// Who has fought for it last, or whose it is.
std::optional<Known> aboutCity(const Player& asker, std::string_view question)
{
    Realm& realm = asker.realm();
    const auto area = realm.peek(asker.pvpKey());
    const Value rows = realm.content().table("pvpCityCon"), texts = linesOf(realm)["cities"];
    for (const auto& [key, city] : area.cities().entries()) {
        const std::string name = rt::toText(city["name"].orFalsy(rows[city["id"]]["name"]).orFalsy(""));
        if (name.empty() || question.find(name) == question.npos) continue;
        if (auto siege = aboutSiege(asker, key, name)) return siege;

        const std::string holder = rules::CityRecord(city).owner();
        const Value fights = fightsFor(realm, key), taken = fights["taken"], held = fights["held"];
        const bool isSince = held["ts"].number() > taken["ts"].number() && holder == asker.uid();
        const Value last = taken["attacker"] == holder && !isSince ? taken : held; // he may have left it since
        if (last.isRecord()) return aboutFight(asker, name, last);
        const bool isHeld = realm.has(holder);
        return Known{
            filled(rt::toText(texts[isHeld ? "held" : "free"]),
                   rt::record({{"city", name}, {"holder", isHeld ? realm.player(holder).name() : std::string()}}))};
    }
    return {};
}

// When it is on. A name like "封侯战·报名" is asked for by its beginning.
std::optional<Known> aboutEvent(const Player& asker, std::string_view question)
{
    Realm& realm = asker.realm();
    const auto& tables = asker.tables();
    const std::string home = game::ConMissionBase::atvDefCityKey(tables.settings("mission"));
    std::string name, times;
    for (const Value row : tables.table("storyConfigMerge").items()) {
        const std::string whole = rules::textOrEmpty(row["name"]), first = rt::split(whole, "·")[0];
        if (first.empty() || row["city"] != home || !row["durIntro"].isText() || question.find(first) == question.npos)
            continue;
        name = first;
        const std::string part = whole.substr(std::min(whole.size(), first.size() + std::strlen("·")));
        times += (times.empty() ? "" : "，") + part + std::string(row["durIntro"].text());
    }
    if (name.empty()) return {};
    return Known{filled(rt::toText(linesOf(realm)["events"]), rt::record({{"event", name}, {"times", times}}))};
}

std::optional<Known> advice(const Player& asker, std::string_view question)
{
    for (const Value row : linesOf(asker.realm())["advice"].items())
        if (holdsOneOf(question, row["about"])) return Known{rt::toText(row["text"])};
    return {};
}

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

std::string nextLine(const Player& resident, const Key& kind)
{
    Realm& realm = resident.realm();
    const int number = int(voiceOf(resident));
    const Value voice = linesOf(realm)["voices"][number], turns = plansOf(realm).ensure("turns");
    const bool isNew = realm.clock().seconds() < realm.begun() + firstDays && voice["atFirst"].size();
    const Key from = isNew && kind == Key("world") ? Key("atFirst") : kind, counter = rt::textOf(from, number);
    const int turn = rt::toInt(turns[counter]);
    turns.set(counter, turn + 1);
    return voice[from][turn % std::max(voice[from].size(), 1)].text();
}

void sayLater(const Player& resident, int channel, const std::string& text, const std::string& receiver)
{
    if (text.empty()) return;
    Realm& realm = resident.realm();
    plansOf(realm).ensure("answers").set(rt::textOf("says ", resident.uid(), " ", channel, " ", receiver),
                                         rt::record({{"resident", resident.uid()},
                                                     {"player", receiver},
                                                     {"channel", channel},
                                                     {"text", text},
                                                     {"at", within(realm, quickestAnswer, slowestAnswer)}}));
}

bool answerQuestion(const Player& asker, int channel, const std::string& text, const std::string& receiver)
{
    Realm& realm = asker.realm();
    const std::string question = inBothScripts(realm, text);
    if (!holdsOneOf(question, linesOf(realm)["asking"])) return false;
    std::optional<Known> known;
    for (const auto& look : {&aboutCity, &aboutHimself, &aboutEvent, &advice})
        if (!known) known = look(asker, question);
    if (!known) return false;

    auto speaker = speakerIn(realm, channel == Chat::GANG ? guildIdOf(asker) : Key());
    if (channel == Chat::PERSIONAL)
        speaker = realm.player(receiver);
    else if (channel == Chat::WORLD && Realm::isResident(known->doer))
        speaker = realm.player(known->doer);
    if (!speaker) return false;
    sayLater(*speaker, channel, speaker->uid() == known->doer ? known->doersText : known->text,
             channel == Chat::PERSIONAL ? asker.uid() : "");
    return true;
}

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
