#include "localserver/Realm.h"

#include "localserver/JsonFile.h"
#include "localserver/PlayDays.h"
#include "localserver/Player.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/user/NewWorld.h"

namespace server {

using rt::Value;

namespace {
constexpr int firstSerial = 10'000'001, firstResident = 90'000'001;

std::string residentUid(int server, int index) { return rt::textOf("AA", server, "f", firstResident + index); }

bool isRecordOfRecords(const Value& value)
{
    for (const Value member : value.items())
        if (!member.isRecord()) return false;
    return value.isRecord();
}

Value goneOf(const Area& area) { return area.gone.size() ? area.gone : Value(); } // as it is kept

// At a start nobody is there. Who was when the server was killed has left when his time was counted last. Whoever took
// his place over from another device came in the second in which he left.
void endVisit(const Player& player)
{
    if (const auto play = seenPlayOf(player); play.lastLogin() && play.lastLogin() >= play.lastLogout())
        playOf(player).setLastLogout(std::max(rt::toInt64(play["lastPlayTimeStamp"]), play.lastLogin() + 1));
}

} // namespace

Realm::Realm(std::vector<int> ids, rt::File file, const Clock& clock, const Content& content)
    : ids_(std::move(ids)),
      ledger_(std::move(file)),
      clock_(clock),
      content_(content),
      begun_(clock.seconds())
{
    load();
}

Area& Realm::touch(const std::string& key)
{
    Area& area = areas_[key];
    touched_[key] = &area;
    return area;
}

game::rules::AreaTree Realm::area(const std::string& key) { return touch(key).tree; }

game::rules::AreaTree Realm::peek(const std::string& key) const
{
    const auto found = areas_.find(key);
    return found == areas_.end() ? Value() : found->second.tree;
}

Value Realm::hidden(const std::string& uid) { return area("hidden" + uid); }

// --- Players

// "AA1f10000001": where the player was made stands between the letters and the first "f".
int Realm::serverOf(std::string_view uid)
{
    const auto end = uid.find('f');
    return end == uid.npos || end < 3 ? -1 : rt::plainIndex(uid.substr(2, end - 2));
}

bool Realm::has(std::string_view uid) const
{
    return std::ranges::count(ids_, serverOf(uid)) && areas_.contains("personal" + std::string(uid));
}

Player Realm::addPlayer() { return addPlayerOn(id()); }

Player Realm::addPlayerOn(int serverId)
{
    std::string uid;
    do
        uid = rt::textOf("AA", serverId, "f", firstSerial + players_++);
    while (has(uid));
    return addPlayer(uid, content_.table("genData"));
}

bool Realm::isResident(std::string_view uid) { return residentIndex(uid) >= 0; }

int Realm::residentIndex(std::string_view uid) { return rt::plainIndex(uid.substr(uid.find('f') + 1)) - firstResident; }

Player Realm::addResident(int index) { return addPlayer(residentUid(id(), index), rt::record()); }

Player Realm::resident(int index) { return player(residentUid(id(), index)); }

Player Realm::addPlayer(const std::string& uid, const Value& lordsGenerals)
{
    Player player(*this, uid);
    area(player.personalKey());

    // The client fills its empty world by the same rule, so none of this has to travel.
    Area& world = touch(player.worldKey());
    game::fillNewWorld(world.tree, content_.table("cityData"), lordsGenerals, uid);
    world.published = rt::deepCopy(world.tree);
    return player;
}

Player Realm::player(const std::string& uid)
{
    if (!has(uid)) throw rt::Error("no such player: " + uid);
    return {*this, uid};
}

std::vector<Player> Realm::players()
{
    std::vector<Player> all;
    for (const auto& [key, area] : areas_)
        if (key.starts_with("personal")) all.emplace_back(*this, key.substr(std::strlen("personal")));
    return all;
}

// --- From an earlier day

// A client without stored data fills its world from today's tables. What this realm began otherwise has to travel, and
// so it needs a stamp.
void Realm::bringUpToDate()
{
    renameSharedWorld();
    const Value cities = content_.table("cityData"), generals = content_.table("genData");
    for (const Player& player : players()) {
        if (isResident(player.uid())) continue;
        endVisit(player);
        const Value filled = rt::record();
        game::fillNewWorld(filled, cities, generals, player.uid());
        stampWhatDiffers(touch(player.worldKey()), filled, clock_);
    }
}

// It once had the same name in every realm. Under its own all of it is news, also to clients that have mixed them up.
void Realm::renameSharedWorld()
{
    const auto former = "pvpAllUser1";
    if (!peek(former).size()) return;
    const Value before = area(former), now = area(sharedKey());
    for (const auto& [root, records] : before.entries())
        if (!now.has(root)) now.set(root, records); // the old program may have run again since
    before.clear();
    for (const Value fight : now["fightDataAll"].items()) // or one that was left would hold its city up for good
        if (!fight.has("inputDeadline") && fight["fightType"] != "Story") fight.set("inputDeadline", 0);
    for (const Player& player : players())
        if (const Value standing = player.block(4)["pvpData"]; standing["areaName"] == former)
            standing.set("areaName", sharedKey());
    for (const Value fight : hidden()["fights"].items()) {
        if (fight["area"] == former) fight.set("area", sharedKey());
        for (const int team : {0, 1})
            if (fight["homes"][team] == former) fight["homes"].set(team, sharedKey());
    }
}

// --- Around a handler

void Realm::add(Push push) { added_.push_back(std::move(push)); }

std::vector<Push> Realm::publish()
{
    std::map<std::string, Area*> changed;
    for (const auto& [key, area] : touched_)
        if (!rt::deepEquals(area->tree, ledger_.tree()["areas"][key]) ||
            !rt::deepEquals(goneOf(*area), ledger_.tree()["gone"][key]))
            changed.emplace(key, area);
    auto pushes = server::publish(changed, clock_);
    for (const auto& [key, area] : changed)
        keep(key, *area);
    touched_.clear();
    std::ranges::move(std::exchange(added_, {}), std::back_inserter(pushes));
    return pushes;
}

void Realm::revert()
{
    for (const auto& [key, area] : std::exchange(touched_, {}))
        area->tree = rt::deepCopy(area->published);
    added_.clear();
}

bool Realm::settle(const std::string& area, const rt::Key& root, double asked)
{
    return server::settle(touch(area), root, asked, clock_);
}

std::vector<Push> Realm::everythingStamped(const std::string& area)
{
    return server::everythingStamped(area, touch(area));
}

// --- The file

void Realm::keep(const std::string& key, const Area& area)
{
    ledger_.set({"players"}, players_);
    ledger_.set({"areas", key}, area.tree);
    ledger_.set({"gone", key}, goneOf(area));
}

void Realm::load()
{
    const Value all = ledger_.tree();
    isNew_ = all.isUndefined();
    if (isNew_) {
        ledger_.set({"begun"}, begun_);
        ledger_.set({"players"}, 0);
        ledger_.set({"areas"}, rt::record());
        ledger_.set({"gone"}, rt::record());
        return;
    }
    if (!all["begun"].isNumber() || !all["players"].isInt() || !isRecordOfRecords(all["areas"]) ||
        !isRecordOfRecords(all["gone"]))
        damaged(ledger_.file(), "it holds no realm");
    begun_ = rt::toInt64(all["begun"]);
    players_ = rt::toInt(all["players"]);
    for (const auto& [key, tree] : all["areas"].entries())
        areas_[key.text()] = {.tree = rt::deepCopy(tree), .published = rt::deepCopy(tree)};
    for (const auto& [key, gone] : all["gone"].entries())
        areas_[key.text()].gone = rt::deepCopy(gone);
}

} // namespace server
