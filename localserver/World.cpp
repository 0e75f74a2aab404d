#include "localserver/World.h"

#include "basic/net/NetCCmdType.h"
#include "localserver/Fights.h"
#include "localserver/JsonFile.h"
#include "localserver/PlayDays.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"
#include "stream/message/AreaMessages.h"

namespace server {

using rt::File;
using rt::Value;

namespace {

// A new alphabet and suffix for signed requests, so that none stands in any source.
game::Signing drawSigning()
{
    std::string signs = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.", suffix;
    for (int i = 0; i < 8; ++i)
        suffix += signs[std::size_t(rt::secureIndex(62))];
    for (std::size_t i = signs.size(); i > 1; --i)
        std::swap(signs[i - 1], signs[std::size_t(rt::secureIndex(int(i)))]);
    return {signs, suffix};
}

game::Signing keptSigning()
{
    const File file = File::beside("signing.json");
    const Value kept = rt::attempt([&] { return readJson(file); }, {}); // clients learn a new one at their start
    auto signing = drawSigning();
    if (std::ranges::is_permutation(kept["alphabet"].text(), signing.alphabet) && kept["suffix"].isText())
        return {rt::toText(kept["alphabet"]), rt::toText(kept["suffix"])};
    writeJson(file, rt::record({{"alphabet", signing.alphabet}, {"suffix", signing.suffix}}));
    return signing;
}

// Its time passes only while somebody is there.
std::int64_t lastPlayedIn(Realm& realm)
{
    std::int64_t latest = realm.begun();
    for (const Player& player : realm.players())
        latest = std::max(latest, rt::toInt64(seenPlayOf(player)["lastPlayTimeStamp"]));
    return latest;
}

bool isPayment(const Push& push)
{
    const auto isInIt = [&](const char* field) { return push.values[0].has(field); };
    return push.area.starts_with("personal") && push.number != game::NetCCmdType::GET_USR_DATA &&
           std::ranges::any_of(std::array{"gameMoney", "food", "userMoney", "props", "genPieces"}, isInIt);
}

} // namespace

const std::vector<GameServer>& gameServers()
{
    static const std::vector<GameServer> all = {
        {"龙兴", {1}, 1, 2, 0},
        {"虎踞", {2, 3}, 0, 0, 30},
        {"凤鸣", {4}, 1, 3, -1, false},
        {"麟台", {5}, 999, 3, 60, false},
    };
    return all;
}

std::int64_t openingOf(const Realm& realm)
{
    const auto row = std::ranges::find(gameServers(), realm.ids(), &GameServer::ids);
    return realm.begun() - (row == gameServers().end() ? 0 : row->daysOpen) * game::rules::Calendar::day;
}

World::World(const std::vector<const Feature*>& features, bool isControlled, std::int64_t secondsAhead)
    : clock(secondsAhead), // first: a new realm begins at that time
      content(File::application()),
      accounts(File::beside("accounts.json")),
      signing(keptSigning()),
      journal(isControlled),
      features(features)
{
    for (const auto& row : gameServers()) {
        if (!row.isOpen) continue;
        const File file = File::beside(rt::textOf("server", row.ids.front(), ".json"));
        clock.goOnFrom(lastPlayedIn(*realms.emplace_back(std::make_unique<Realm>(row.ids, file, clock, content))));
    }
    for (const auto& held : realms) {
        Realm& realm = *held;
        act(realm, "fights", [&] {
            if (!realm.hidden().has("fightSeed")) seedFights(realm, std::floor(rt::random() * 0x1p53));
        });
        if (!realm.isNew()) {
            act(realm, "opening", [&] { realm.bringUpToDate(); });
            continue;
        }
        realm.isForTests = isControlled;
        for (const auto* feature : features)
            if (feature->begin) act(realm, feature->name, [&] { feature->begin(realm); });
    }
    for (const auto& uid : accounts.allPlayers()) // his uid would go to the next newcomer, who then had two owners
        if (!realmOf(uid)) throw rt::Error("an account plays " + uid + ", whose realm is missing or damaged");
}

Realm* World::realmOf(std::string_view uid) const
{
    const auto found = std::ranges::find_if(realms, [&](const auto& realm) { return realm->has(uid); });
    return found == realms.end() ? nullptr : found->get();
}

std::string World::addPlayer(Realm& realm, const std::string& account, int serverId)
{
    std::string uid;
    const bool isDone = act(realm, "a new player", [&] {
        Player player = realm.addPlayerOn(serverId);
        uid = player.uid();
        for (const auto* feature : features)
            if (feature->join) feature->join(player);
    });
    if (!isDone) return "";
    accounts.addPlayer(account, uid);
    return uid;
}

Realm& World::realmFor(const Value& ask) const
{
    if (Realm* realm = realmOf(rt::toText(ask["uid"]))) return *realm;
    const int id = rt::toInt(ask["server"]);
    const auto found = std::ranges::find(realms, id, [](const auto& realm) { return realm->id(); });
    if (found == realms.end()) throw rt::Error("there is no such player or server");
    return **found;
}

Session* World::sessionOf(std::string_view uid)
{
    const auto found = std::ranges::find_if(
        sessions, [&](const Session& session) { return session.who && session.who->uid() == uid; });
    return found == sessions.end() ? nullptr : &*found;
}

bool World::act(Realm& realm, std::string_view what, const std::function<void()>& handler, Fault fault)
{
    std::vector<Push> pushes;
    try {
        handler();
        pushes = realm.publish();
    } catch (const Refusal& refusal) {
        realm.revert();
        journal.add("refusal", rt::record({{"of", what}, {"why", refusal.why}, {"told", bool(refusal.textKey)}}));
        if (refusal.answer) act(realm, what, refusal.answer, fault);
        return false;
    } catch (const std::exception& error) {
        realm.revert();
        journal.add("error", rt::record({{"of", what}, {"why", error.what()}}));
        if (const auto* ours = dynamic_cast<const rt::Error*>(&error))
            rt::report(what, *ours);
        else
            rt::note(what, error.what());
        return false;
    }
    if (journal.isKept() && std::ranges::any_of(pushes, isPayment)) {
        if (fault == Fault::none) fault = faults.ofPayment();
        journal.add("payment", rt::record({{"of", what}, {"isSpoiled", fault != Fault::none}}));
    }
    for (const Push& push : pushes)
        send(realm, push, std::exchange(fault, Fault::none));
    return true;
}

void World::send(const Realm& realm, const Push& push, Fault fault)
{
    const int times = fault == Fault::lose ? 0 : fault == Fault::twice ? 2 : 1;
    const Value message = rt::record({{"dataType", push.number},
                                      {"timeStamp", clock.seconds()},
                                      {"area", push.area},
                                      {"key", push.keys},
                                      {"value", push.values},
                                      {"cver", "1.3.4"}});
    for (Session& session : sessions) {
        if (&session.realm() != &realm || !session.who) continue;
        const bool isMeant = push.uid.empty() ? session.who->sees(push.area) : session.who->uid() == push.uid;
        if (isMeant && fault == Fault::unheard) session.hangUp();
        for (int i = 0; isMeant && i < times; ++i)
            session.send(game::GCArea, message);
    }
}

void World::everySecond()
{
    for (Session& session : sessions)
        for (const auto* feature : features)
            if (feature->second && session.who)
                act(session.realm(), feature->name, [&] { feature->second(*session.who); });
}

// The realms come first, and to the disk itself: a player without an account is only a waste, an account without its
// player is broken.
void World::save()
{
    for (const auto& realm : realms)
        accounts.isChanged() ? realm->tidy() : realm->save();
    if (accounts.isChanged()) accounts.save();
}

} // namespace server
