#include "localserver/Publisher.h"

#include "basic/net/NetCCmdType.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Merge.h"

namespace server {

namespace {

using rt::Key;
using rt::Value;

const Key timeStamp{"timeStamp"}, lastTimeStamp{"lastTimeStamp"};
constexpr double highestStamp = 1e15; // that a client is believed: far above it, adding 1 changes a number no more

enum class Holds
{
    record,   // the root is one record
    records,  // by key
    generals, // by owner, then by key
    guilds,   // by id, and all that have changed travel in one value
};

struct Root
{
    std::string_view name;
    Holds holds;
    int created, changed, removed; // push numbers
    int renewed; // brings a record whole, for the one change that cannot be merged: a list loses an entry but not its
                 // place
    bool whole = false;    // a change carries the whole record, not only what differs
    bool inSteps = false;  // a client that missed a version must ask: each names the one before
    bool prefixed = false; // pushed keys begin with the root's name and a point
    bool isBlock = false;  // of the personal area
};

namespace table { // with short names for the numbers
using enum game::NetCCmdType::Number;
constexpr int fight = DISPATCH_AREA_FIGHTDATA, fightChange = DISPATCH_AREA_FIGHTDATA_CHANGE,
              grid = DISPATCH_AREA_SLG_FIGHT_CHANGE, gridEnd = DISPATCH_AREA_SLG_FIGHT_DELETE,
              areaRoot = GET_AREA_PUB_DTS, missions = DISPATCH_AREA_MISSION_INDEX_DT, basic = DISPATCH_AREA_BASIC,
              user = DISPATCH_AREA_USERS, general = DISPATCH_AREA_GENERAL_CHANGE, city = AREA_CITYS,
              block = GET_USR_DATA, in3 = DIAPATCH_DT3_CHANGE, in4 = DIAPATCH_DT4_CHANGE, in7 = DIAPATCH_DT7_CHANGE,
              in9 = DIAPATCH_DT9_CHANGE, in11 = DIAPATCH_DT11_CHANGE, guild = DISPATCH_GANG_ACTION;

constexpr Root roots[] = {
    {"fightDataAll", Holds::records, fight, fightChange, fightChange, fight},
    {"qmSLGFights", Holds::records, grid, grid, gridEnd, grid, false, true, true},
    {"missionsDtIndex", Holds::record, areaRoot, missions, missions, areaRoot},
    {"basic", Holds::record, basic, basic, basic, areaRoot},
    {"users", Holds::records, user, user, user, user, true},
    {"roles", Holds::generals, general, general, general, general, true},
    {"citys", Holds::records, city, city, city, city, true},
    {"gang", Holds::guilds, guild, guild, guild, guild, true},
    {"3", Holds::record, in3, in3, in3, block, false, false, false, true},
    {"4", Holds::record, in4, in4, in4, block, false, false, false, true},
    {"7", Holds::record, in7, in7, in7, block, false, false, false, true},
    {"9", Holds::record, in9, in9, in9, block, false, false, false, true},
    {"11", Holds::record, in11, in11, in11, block, false, false, false, true},
};
} // namespace table
using table::roots;

const Root* rootNamed(const Key& name)
{
    const auto* found = std::ranges::find(roots, std::string_view(name.text()), &Root::name);
    return found == std::end(roots) ? nullptr : found;
}

double newStamp(const Root& root, const Clock& clock, double old, double asked = -1)
{
    const double now = double(root.isBlock ? clock.blockStamp() : clock.seconds());
    return std::max({now, old + 1, asked + 1});
}

// A client sets the day's counters back by itself. So on a new day they all travel, also one that is as high again as
// it was yesterday.
Value changeOf(const Value& before, const Value& now)
{
    const Value change = rt::difference(before, now);
    if (change["any"].has("dayLastTime"))
        for (const auto& [deed, count] : now["any"]["day"].entries())
            change["any"].ensure("day").set(deed, count);
    return change;
}

// Collects the changes of one root into a push for each number.
class Collector
{
public:
    Collector(const Root& root, const std::string& area, const Clock& clock) : root_(root), area_(area), clock_(clock)
    {}

    // One record, which stands under the same key on both sides.
    void compare(const Value& tree, const Value& published, const Key& key, const std::string& pushedKey)
    {
        const Value now = tree[key], before = published[key];
        if (rt::deepEquals(now, before)) return;
        if (now.isNothing()) {
            add(root_.removed, pushedKey, nullptr);
            published.erase(key);
            return;
        }
        if (now.isRecord()) stamp(now, before);
        const bool inPart = !root_.whole && before.isRecord() && now.isRecord();
        if (inPart && root_.renewed != root_.changed && rt::emptyPlaces(before, now))
            add(root_.renewed, pushedKey, now);
        else
            add(before.isNothing() ? root_.created : root_.changed, pushedKey, inPart ? changeOf(before, now) : now);
        published.set(key, rt::deepCopy(now));
    }

    // A client ends a guild when it is sent the bare stamp that it holds of it.
    void compareGuilds(const Value& tree, const Value& published)
    {
        const Value news = rt::record();
        for (const auto& [id, before] : published.entries())
            if (!tree.has(id)) news.set(id, before[timeStamp]);
        for (const auto& [id, now] : tree.entries()) {
            if (rt::deepEquals(now, published[id])) continue;
            stamp(now, published[id]);
            news.set(id, guildEntry(now));
        }
        if (news.size()) add(root_.changed, std::string(root_.name), rt::record({{"data", news}}));
    }

    void take(std::vector<Push>& pushes)
    {
        for (auto& [number, push] : pushes_)
            pushes.push_back(std::move(push));
    }

private:
    void stamp(const Value& now, const Value& before) const
    {
        const double old = rt::finiteOr(before[timeStamp], 0);
        if (root_.inSteps) now.set(lastTimeStamp, old);
        now.set(timeStamp, newStamp(root_, clock_, old));
    }

    void add(int number, const std::string& key, const Value& value)
    {
        Push& push = pushes_.try_emplace(number, Push{.number = number, .area = area_}).first->second;
        push.add(root_.prefixed ? rt::textOf(root_.name, ".", key) : key, value);
    }

    const Root& root_;
    const std::string& area_;
    const Clock& clock_;
    std::map<int, Push> pushes_;
};

// The keys of both sides, each once.
std::vector<Key> keysOf(const Value& tree, const Value& published)
{
    std::vector<Key> keys;
    for (const auto& [key, value] : tree.entries())
        keys.push_back(key);
    for (const auto& [key, value] : published.entries())
        if (!tree.has(key)) keys.push_back(key);
    return keys;
}

void compareGenerals(Collector& changes, Area& area, const Value& tree, const Value& published)
{
    for (const Key& owner : keysOf(tree, published)) {
        const Value known = published.ensure(owner);
        for (const Key& key : keysOf(tree[owner], known)) {
            const auto pushedKey = owner.text() + "." + key.text();
            changes.compare(tree[owner], known, key, pushedKey);
            if (tree[owner].has(key))
                area.gone.erase(pushedKey);
            else
                area.gone.set(pushedKey, 1);
        }
    }
}

void compareRoot(const Root& root, const std::string& areaKey, Area& area, const Clock& clock,
                 std::vector<Push>& pushes)
{
    const Key name{root.name};
    if (rt::deepEquals(area.tree[name], area.published[name])) return;
    Collector changes(root, areaKey, clock);
    if (root.holds == Holds::record) {
        changes.compare(area.tree, area.published, name, std::string(root.name));
    } else {
        const Value tree = area.tree[name], published = area.published.ensure(name);
        if (root.holds == Holds::generals) {
            compareGenerals(changes, area, tree, published);
        } else if (root.holds == Holds::guilds) {
            changes.compareGuilds(tree, published);
        } else {
            for (const Key& key : keysOf(tree, published))
                changes.compare(tree, published, key, key.text());
        }
    }
    changes.take(pushes);
}

} // namespace

std::vector<Push> publish(const std::map<std::string, Area*>& areas, const Clock& clock)
{
    std::vector<Push> pushes;
    for (const Root& root : roots)
        for (const auto& [key, area] : areas)
            compareRoot(root, key, *area, clock, pushes);
    for (const auto& [key, area] : areas) // what no client sees has no push, but is in force now as well
        if (!rt::deepEquals(area->tree, area->published)) area->published = rt::deepCopy(area->tree);
    return pushes;
}

bool settle(Area& area, const Key& name, double asked, const Clock& clock)
{
    const Root* root = rootNamed(name);
    const Value now = area.tree[name], before = area.published[name];
    if (!root || root->holds == Holds::guilds || !now.isRecord()) return false;
    const double stamp = rt::finiteOr(now[timeStamp], 0);
    const bool changed = !rt::deepEquals(now, before);
    if (!changed && stamp == asked) return false;
    if (asked > highestStamp) asked = 0;
    if (changed || asked > stamp) now.set(timeStamp, newStamp(*root, clock, stamp, asked));
    area.published.set(name, rt::deepCopy(now));
    return true;
}

void stampWhatDiffers(Area& area, const Value& filled, const Clock& clock)
{
    const auto look = [&](const Root& root, const Value& record, const Value& begun) {
        if (record.isRecord() && !record[timeStamp].truthy() && !rt::deepEquals(record, begun))
            record.set(timeStamp, newStamp(root, clock, 0));
    };
    for (const Root& root : roots) {
        const Value records = area.tree[root.name], begun = filled[root.name];
        if (root.isBlock || root.holds == Holds::guilds || !records.isRecord()) continue;
        if (root.holds == Holds::record) look(root, records, begun);
        if (root.holds == Holds::records)
            for (const auto& [key, value] : records.entries())
                look(root, value, begun[key]);
        if (root.holds != Holds::generals) continue;
        for (const auto& [owner, generals] : records.entries())
            for (const auto& [key, value] : generals.entries())
                look(root, value, begun[owner][key]);
        for (const auto& [owner, generals] : begun.entries())
            for (const auto& [key, value] : generals.entries())
                if (!records[owner].has(key)) area.gone.set(owner.text() + "." + key.text(), 1);
    }
}

std::vector<Push> everythingStamped(const std::string& areaKey, const Area& area)
{
    std::vector<Push> pushes;
    for (const Root& root : roots) {
        const Value records = area.published[root.name];
        Push push{.number = root.created, .area = areaKey};
        const auto addIfStamped = [&](const std::string& key, const Value& value) {
            if (!value[timeStamp].truthy()) return;
            const Value sent = root.inSteps ? rt::deepCopy(value) : value;
            if (root.inSteps) sent.erase(lastTimeStamp); // it comes whole, so it follows whatever the client holds
            push.add(root.prefixed ? rt::textOf(root.name, ".", key) : key, sent);
        };
        if (root.holds == Holds::record) addIfStamped(std::string(root.name), records);
        if (root.holds == Holds::records)
            for (const auto& [key, value] : records.entries())
                addIfStamped(key.text(), value);
        if (root.holds == Holds::generals) {
            for (const auto& [owner, generals] : records.entries())
                for (const auto& [key, value] : generals.entries())
                    addIfStamped(owner.text() + "." + key.text(), value);
            for (const auto& [key, mark] : area.gone.entries())
                push.add(key.text(), nullptr);
        }
        if (push.keys.size()) pushes.push_back(std::move(push));
    }
    return pushes;
}

Value guildEntry(const Value& guild)
{
    const Value entry = rt::deepCopy(guild);
    for (const Key passing : {"bossOpen", "joinGang"})
        if (!entry.has(passing)) entry.set(passing, nullptr);
    return entry;
}

} // namespace server
