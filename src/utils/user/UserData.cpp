/*
 * Keeps the player's cached data as one tree per area, and leads the login through its states.
 * setUser() opens the areas from their files, then the refresh of configuration and resources
 * moves the state on through callbacks, each of which first checks that its state still holds.
 * Changes enter through update(), which merges them, marks the area for saving and tells the
 * handlers; changed areas are written when the application is deactivated. All of it lives in one
 * shared Held, and after a logout reads give null and updates are refused.
 */
#include "utils/user/UserData.h"

#include "basic/language/Languages.h"
#include "basic/net/command/DataRequests.h"
#include "runtime/io/File.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Merge.h"
#include "runtime/value/Subscribers.h"
#include "utils/ApplicationState.h"
#include "utils/Cookie.h"
#include "utils/DelayCall.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/comm/ShortConnection.h"
#include "utils/configure/Configures.h"
#include "utils/textures/Textures.h"
#include "utils/user/AreaType.h"
#include "utils/user/NewWorld.h"
#include "utils/user/RootKey.h"

namespace game {

using rt::Key;
using rt::Value;

const Key UserData::USER_DATA_EVT_AREA_CHANGED{"USER_DATA_EVT_AREA_CHANGED"};
const Key UserData::USER_DATA_PVP_AREA_NAME{"USER_DATA_PVP_AREA_NAME"};

namespace {

const Key timeStampKey{"timeStamp"}, lastTimeStampKey{"lastTimeStamp"};
constexpr int patienceMs = 10'000;

struct Stored // an area that is kept between runs
{
    rt::File file;
    bool isChanged = false;
};

// The whole state behind the static methods. The keys name the areas that are open now, and areas
// holds their trees; stored has an entry just for those that have a file.
struct Held
{
    std::string serverId, uid, account, password;
    Key personalKey, pveKey, serverKey, pvpKey, shownKey;
    Value areas = rt::record();
    std::unordered_map<Key, Stored> stored;

    UserDataState state = UserDataState::LOGOUT;
    // Counts the calls of report(), by which an outer call notices that a handler has reported in
    // the meantime.
    int reports = 0;
    bool isWorldNew = false, isAtlasNew = false;
    std::vector<DataChange> goneFromNewWorld; // what the server deleted before the tables had filled the new world
    DelayCall::Key nextRequest = 0;           // for his blocks of data

    rt::Subscribers<UserDataState, const std::string&, const std::string&> stateHandlers{UserData::NAME};
    rt::Subscribers<const DataChange&> changeHandlers{UserData::NAME};
};
// Made at the first call and not destroyed, so code that runs while the program ends can still
// reach it.
Held& held()
{
    static auto& all = *new Held;
    return all;
}

// --- Files

rt::File folder() { return rt::File::storage().inside("userData"); }

// Names come from the server. One that would lead elsewhere gives no file, and its area lives in memory only.
rt::File fileOf(const std::string& name)
{
    const bool isPlain = name.find('/') == name.npos;
    return isPlain ? folder().inside(name) : rt::File();
}

// A file that is missing, cannot be decoded or holds no record gives an empty Value, and the
// caller starts with a fresh tree.
Value read(const rt::File& file)
{
    const auto bytes = file.read();
    const Value tree = bytes ? rt::attempt([&] { return rt::amf3::decode(*bytes); }, {}) : Value();
    return tree.isRecord() ? tree : Value();
}

void onWritten(bool isWritten)
{
    if (isWritten) return;
    Log::save(UserData::NAME, "the player's data cannot be written");
    for (auto& [area, stored] : held().stored)
        stored.isChanged = true; // nobody knows which file failed, so all are written the next time
}

void onApplicationState(const Key& state)
{
    if (state != ApplicationState::DEACTIVATE) return;
    for (auto& [area, stored] : held().stored) {
        if (area == held().pveKey && held().isWorldNew) continue; // half a world would pass for a whole one
        // The mark is cleared before the writing ends, so a change that comes meanwhile sets it
        // again and is saved the next time.
        if (std::exchange(stored.isChanged, false))
            stored.file.writeLater(rt::amf3::encode(held().areas[area]), rt::handler(&onWritten));
    }
}

// --- Areas

// Closes the area `present` and opens another in its place. Unsaved changes of the old one are lost, and the server
// will send them again. Nothing happens when that area is open already.
void open(Key& present, const Key& area, const std::string& fileName, const std::vector<Key>& roots)
{
    Held& all = held();
    if (present == area) return;
    all.areas.erase(present);
    all.stored.erase(present);
    present = area;
    const rt::File file = fileOf(fileName);
    if (file) all.stored[area] = {file};
    const Value tree = read(file).orElse(rt::record());
    if (area == all.pveKey) {
        // Asked before the roots are ensured below, since after that no tree would be empty. A
        // missing or unreadable file thus counts as a new world too.
        all.isWorldNew = !tree.size();
        all.goneFromNewWorld.clear();
    }
    tree.erase(RootKey::FIGHTDATAALL); // the server sends those that go on, and says nothing of those that have ended
    for (const Key& root : roots)
        tree.ensure(root);
    all.areas.set(area, tree);
}

void openPvpArea(const Key& area)
{
    open(held().pvpKey, area, rt::textOf(AreaType::PVP, area.text()), RootKey::AREAROOTKEYS);
}

void movePvpArea(const Key& area)
{
    // A copy, because opening the other area overwrites pvpKey, and the event still has to name
    // the old one.
    const Key before = held().pvpKey;
    // If the player was looking at the old shared world, the view goes along to the new one.
    if (held().shownKey == before) UserData::changeUserArea(area);
    if (held().pvpKey == area) return; // a listener of that change has opened it meanwhile
    openPvpArea(area);
    Notice::dispatchEvent(UserData::USER_DATA_PVP_AREA_NAME, rt::record({{"oldKey", before}, {"newKey", area}}));
}

// Gives the tree of an area and makes it when there is none. One shared world is open at a time,
// so asking for another, even just to read it, closes the present one and moves there.
Value treeOf(const Key& area)
{
    const Value tree = held().areas[area];
    if (tree.truthy()) return tree;
    if (!AreaType::isPvpArea(area)) return held().areas.ensure(area); // in memory only
    movePvpArea(area);
    return held().areas[area];
}

bool isNamed(const Key& key) { return !key.text().empty(); }

// --- The login

void report(UserDataState state, const std::string& message = {}, const std::string& progress = {})
{
    // The state is set after the handlers have run, so during the call state() still gives the
    // previous one. If a handler calls cleanUser() in report 5, that makes report 6 and sets
    // LOGOUT; back in the outer call 5 is not 6, and LOGOUT stays.
    const int number = ++held().reports;
    held().stateHandlers.call(state, message, progress);
    if (number == held().reports) held().state = state; // else a handler has led on, or out
}

std::string refreshText() { return Languages::getLanguage("app_resourceRefresh"); }

// Fills a world that came from no file. The tables would bring back generals that the server has
// deleted in the meantime, so those deletions are repeated afterwards. Until both tables are there
// the world stays new, and so is not saved.
void seedWorld()
{
    if (!held().isWorldNew) return;
    const Value cities = Configures::getConfigure("cityData", UserData::NAME);
    const Value generals = Configures::getConfigure("genData", UserData::NAME);
    fillNewWorld(held().areas[held().pveKey], cities, generals, held().uid);
    for (const DataChange& gone : held().goneFromNewWorld)
        held().areas[gone.area][gone.rootKey][gone.childKey].erase(gone.subKey);
    held().isWorldNew = !cities.isRecord() || !generals.isRecord();
}

// Compares by the order of the enumerators, so first must not stand after last.
bool isIn(UserDataState first, UserDataState last) { return held().state >= first && held().state <= last; }

// A refresh may come to its end after the player has left again.
void onResourcesReady()
{
    if (!isIn(UserDataState::REFRESH_RESOURCES, UserDataState::REFRESH_RESOURCES_ING)) return;
    seedWorld();
    // Comes before LOGINING is reported, so handlers of that state already find the atlases read
    // anew.
    if (held().isAtlasNew) Textures::ResetTextureAtlas();
    report(UserDataState::LOGINING);
    // A handler of LOGINING may have logged out, and then LOGINED must not follow.
    if (isIn(UserDataState::LOGINING, UserDataState::LOGINING)) report(UserDataState::LOGINED);
}

void onResourceProgress(int done, int all, const std::string& path)
{
    if (!isIn(UserDataState::REFRESH_RESOURCES, UserDataState::REFRESH_RESOURCES_ING)) return;
    if (path.find("textureAtlas") != path.npos) held().isAtlasNew = true;
    // Multiplied in 64 bits, so a large count cannot overflow: 3 of 8 gives 300 / 8 = 37. Without
    // a total it counts as complete.
    const int percent = all > 0 ? int(done * std::int64_t(100) / all) : 100;
    report(UserDataState::REFRESH_RESOURCES_ING, {},
           rt::textOf(refreshText(), path, "(", done, "/", all, ")", percent, "%"));
}

void onConfigured(bool success, const std::string& message)
{
    if (!isIn(UserDataState::REFRESH_CONFIG, UserDataState::REFRESH_CONFIG)) return;
    // A failed configuration ends the login, and the message goes to the state handlers.
    if (!success) return report(UserDataState::LOGOUT, message);
    // Reset before the resources start, so that only paths of this refresh can set it.
    held().isAtlasNew = false;
    report(UserDataState::REFRESH_RESOURCES, {}, refreshText());
    if (LoginHelp::updateResources)
        LoginHelp::updateResources(rt::handler(&onResourcesReady), rt::handler(&onResourceProgress));
    else
        onResourcesReady();
}

// The first request for the player's blocks or its answer may be lost. Without the main block he would have no purse,
// so this asks again until it has come.
void askUntilKnown()
{
    // A truthy stamp in the main block shows that it has come; then the timer is removed and its
    // key set to 0.
    if (UserData::getPersonalData(RootKey::DATA_INDEX9)[timeStampKey].truthy())
        DelayCall::dlt(std::exchange(held().nextRequest, 0));
    else
        GetUsrData::dispatchCommand();
}

// What a player and his last server left on this device is of no use on another server.
void forgetOtherServer(const std::string& serverId, const std::string& uid)
{
    const Value last = Cookie::getCookieUidSerId(uid);
    if (!last.truthy() || rt::toText(last) == serverId) return;
    fileOf(rt::textOf(AreaType::PERSONAL, uid)).remove();
    fileOf(rt::textOf(AreaType::SERVER, serverId)).remove();
}

// The order matters: the name of the shared world stands in block "4" of the personal area, which
// must be open before it can be read. If no name is known, the bare prefix serves as the key.
void openAreas(const std::string& serverId, const std::string& uid)
{
    Held& all = held();
    const auto openOwn = [](Key& present, std::string_view type, const std::string& name, const auto& roots) {
        const std::string whole = rt::textOf(type, name);
        open(present, whole, whole, roots);
    };
    openOwn(all.pveKey, AreaType::PVE, uid, RootKey::AREAROOTKEYS);
    // Cleared so that getCurAreaKey() falls back to the own world of this player, not to an area
    // of the last one.
    all.shownKey = {};
    openOwn(all.personalKey, AreaType::PERSONAL, uid, RootKey::PERSONALROOTKEYS);
    openOwn(all.serverKey, AreaType::SERVER, serverId, RootKey::SERVERROOTKEYS);
    const Value shared = all.areas[all.personalKey][RootKey::DATA_INDEX4]["pvpData"]["areaName"];
    openPvpArea(shared.truthy() ? Key(rt::toText(shared)) : Key(AreaType::PVP));
}

// --- Writing

// A stamp that is missing refuses nothing, and an older version that never came does.
bool isNews(const Value& old, const Value& value)
{
    const Value before = old[timeStampKey], now = value[timeStampKey], follows = value[lastTimeStampKey];
    // An equal stamp is refused as well: with 50 held, 50 is turned away and 51 goes on to the
    // next check.
    if (!before.isUndefined() && !now.isUndefined() && rt::toNumber(before) >= rt::toNumber(now)) return false;
    // The change must build on the version held. With 50 held, a change that follows 50 passes,
    // while one that follows 60 is refused, as 60 is not here.
    return follows.isNothing() || rt::toNumber(follows) == rt::toNumber(before);
}

struct Place
{
    Value container;
    Key name;
};

// Finds the record that holds the changed value, and its name there. Root "roles", child "uR7" and
// sub "g1" give the record roles/uR7 and the name "g1"; without a sub it is roles and "uR7".
// Missing records on the way are made, even if the change is refused later.
Place placeOf(const DataChange& change)
{
    const Value tree = treeOf(change.area);
    if (!isNamed(change.childKey)) return {tree, change.rootKey};
    if (!isNamed(change.subKey)) return {tree.ensure(change.rootKey), change.childKey};
    return {tree.ensure(change.rootKey, change.childKey), change.subKey};
}

void tell(const DataChange& change)
{
    // An area without a file has no entry here, yet its handlers are told all the same.
    const auto stored = held().stored.find(change.area);
    if (stored != held().stored.end()) stored->second.isChanged = true;
    held().changeHandlers.call(change);
}

// Brings a held record to the state of a whole one that was sent. The record is changed in place,
// so the caller need not set it in its container.
bool level(const Value& old, DataChange change)
{
    const Value whole = change.value;
    // Taken before the merge, after which nothing would differ. Handlers get this difference, not
    // the whole record.
    change.value = rt::difference(old, whole);
    bool isChanged = false;
    rt::merge(old, change.value, &isChanged);
    // The operator does not short-circuit, so emptyPlaces() runs even when the merge has changed
    // something already.
    isChanged |= rt::emptyPlaces(old, whole);
    if (isChanged) tell(change);
    return isChanged;
}

} // namespace

// Writes one change and returns whether anything came of it; handlers are told before it returns.
// The checks run from deletion over stamps to the kind of writing, and the first that applies
// decides.
bool UserData::update(const DataChange& change, How how)
{
    if (state() == UserDataState::LOGOUT || !isNamed(change.area) || !isNamed(change.rootKey)) return false;
    const auto [container, name] = placeOf(change);
    const Value old = container[name];
    const bool isGoneGeneral = isNamed(change.subKey) && change.value.isNothing();
    // Noted even when no such general is held yet, because the tables may still put him there in
    // seedWorld().
    if (isGoneGeneral && change.area == pveKey() && held().isWorldNew) held().goneFromNewWorld.push_back(change);
    // Stands before the check of stamps, so a deletion is not refused for being old. Handlers get
    // null as its value.
    if (old.truthy() && !change.value.truthy()) {
        container.erase(name);
        DataChange gone = change;
        gone.value = nullptr;
        tell(gone);
        return true;
    }
    if (how.timeStamp && old.truthy() && !isNews(old, change.value)) return false;
    if (how.whole && old.isRecord() && change.value.isRecord()) return level(old, change);
    bool isChanged = true;
    // A rewrite leaves isChanged at true, so handlers are told even if the same value is written
    // again.
    const Value now = how.rewrite ? change.value : rt::merge(old, change.value, &isChanged);
    if (!isChanged) return false;
    // A rewrite drops the name for any value that is not truthy; a merge drops it only for
    // nothing, and so can keep a zero.
    if (how.rewrite ? !now.truthy() : now.isNothing())
        container.erase(name);
    else
        container.set(name, now);
    tell(change);
    return true;
}

Value UserData::getAreaData(const Key& area, const Key& rootKey, const Key& key)
{
    // The trees stay in memory after a logout, but from here on they read as null.
    if (state() == UserDataState::LOGOUT || !isNamed(area) || !isNamed(rootKey)) return nullptr;
    const Value root = treeOf(area)[rootKey];
    if (!root.truthy()) return nullptr;
    return isNamed(key) ? root[key].orElse(nullptr) : root;
}

const Value& UserData::allData() { return held().areas; }

void UserData::addDataChangeHandler(const ChangeHandler& handler) { held().changeHandlers.add(handler); }

void UserData::dltDataChangeHandler(const ChangeHandler& handler) { held().changeHandlers.remove(handler); }

// --- The login

bool UserData::setUser(const std::string& serverId, const std::string& uid, const std::string& account,
                       const std::string& password)
{
    if (serverId.empty() || uid.empty()) return false;
    ApplicationState::addHandler(rt::handler(&onApplicationState));
    // Must come before the two calls below: openAreas() would read the files that are to be
    // deleted, and refreshUser() overwrites the cookie that tells the last server.
    forgetOtherServer(serverId, uid);
    openAreas(serverId, uid);
    refreshUser(serverId, uid, account, password);
    ShortConnection::setNetParam("uid", uid);
    ShortConnection::setNetParam("mark", nullptr);
    // Reported before the refresh starts, since onConfigured() ignores an answer that arrives in
    // any other state.
    report(UserDataState::REFRESH_CONFIG);
    Configures::refresh(rt::handler(&onConfigured));
    GetUsrData::dispatchCommand();
    // A second login without a logout would otherwise leave the former timer running beside the
    // new one.
    DelayCall::dlt(held().nextRequest);
    held().nextRequest =
        DelayCall::addTimeEvtFun(NAME, rt::handler(&askUntilKnown), 0, patienceMs, patienceMs, {}, false);
    return true;
}

// Replaces the identity alone; areas, state and timer stay as they are. An empty uid leaves the
// cookie untouched.
void UserData::refreshUser(const std::string& serverId, const std::string& uid, const std::string& account,
                           const std::string& password)
{
    Held& all = held();
    std::tie(all.serverId, all.uid, all.account, all.password) = std::tie(serverId, uid, account, password);
    Session::serverId = serverId;
    if (!uid.empty()) Cookie::setCookieUidSerId(uid, serverId);
}

// Stops the repeated request and reports LOGOUT. Uid, areas and their marks remain, so unsaved
// changes are still written at the next deactivation.
void UserData::cleanUser()
{
    DelayCall::dlt(std::exchange(held().nextRequest, 0));
    report(UserDataState::LOGOUT);
}

UserDataState UserData::state() { return held().state; }

void UserData::addStateChangeHandler(const StateHandler& handler) { held().stateHandlers.add(handler); }

void UserData::dltStateChangeHandler(const StateHandler& handler) { held().stateHandlers.remove(handler); }

const std::string& UserData::uid() { return held().uid; }
const std::string& UserData::serverId() { return held().serverId; }
const std::string& UserData::account() { return held().account; }
const std::string& UserData::password() { return held().password; }
bool UserData::isNewPlayer() { return state() != UserDataState::LOGOUT && Session::isNewPlayer; }

// The files of shared areas are of the old world too. So all files are deleted, and the server fills the areas again.
void UserData::forgetFormerOwnerOf(const std::string& uid)
{
    Held& all = held();
    // The keys are emptied together with the trees. If one stayed, open() would take the area for
    // open already and make no new tree.
    for (Key* present : {&all.personalKey, &all.pveKey, &all.serverKey, &all.pvpKey})
        all.areas.erase(std::exchange(*present, {})); // of one who has played in this run
    // Without these entries a later deactivation has nothing to write, and the deleted files do
    // not come back.
    all.stored.clear();
    folder().removeTree();
    Cookie::clearUser(uid);
}

// --- Areas

const Key& UserData::personalKey() { return held().personalKey; }
const Key& UserData::pveKey() { return held().pveKey; }
const Key& UserData::serverKey() { return held().serverKey; }
const Key& UserData::pvpKey() { return held().pvpKey; }

// While no area has been chosen, the player's own world is taken and remembered as the one shown.
const Key& UserData::getCurAreaKey()
{
    Key& shown = held().shownKey;
    if (!isNamed(shown)) shown = pveKey();
    return shown;
}

void UserData::changeUserArea(const Key& areaKey)
{
    // The new key is in place before the event goes out, so listeners read it at once. Choosing
    // the same area again sends nothing.
    if (std::exchange(held().shownKey, areaKey) != areaKey) Notice::dispatchEvent(USER_DATA_EVT_AREA_CHANGED);
}

} // namespace game
