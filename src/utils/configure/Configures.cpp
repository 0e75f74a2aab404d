/*
 * Keeps configurations in memory by language and name, and fills gaps from the storage directory
 * or else from the shipped files. getConfigure looks in memory first, then for a list of parts to
 * put together, then in the files. The index has to be loaded before the others, because paths,
 * versions and merges are decided by it. refresh sends the known versions to the server, applies
 * what comes back and ends in finish, which runs the preparation functions and tells the caller.
 * All of this shares the one Held object.
 */
#include "utils/configure/Configures.h"

#include "BaseFun.h"
#include "basic/ApplicationConfigure.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "basic/verifying/Verifying.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Merge.h"
#include "utils/Cookie.h"
#include "utils/Log.h"
#include "utils/Notice.h"
#include "utils/Session.h"
#include "utils/comm/ShortConnection.h"
#include "utils/configure/ConPreFun.h"
#include "utils/filesystem/FileEditor.h"

namespace game {

using rt::Key;
using rt::Value;

const Key Configures::CONFIG_REFRESH{"CONFIG_REFRESH"};

namespace {

const Key NAME{Configures::NAME}, indexName{"allcfginfo"}, mergeName{"mergeConfig"};
const Key verKey{"ver"}, cfgTypeKey{"cfgType"}, toLocalKey{"toLocal"}, lastClientVer{"lastClientVer"};
constexpr int refreshCommand = 9999;

struct Held
{
    Value byLanguage = rt::record(); // language, name, configuration
    Value versions = rt::record();   // of those that the server asks about
    // The name of a whole with the names of its parts, in the order in which they are laid over
    // each other.
    std::unordered_map<Key, std::vector<Key>> merges;
    Value mergeVersion = nullptr; // of the description from which these come
    bool isRefreshing = false;
    std::string refreshedFor; // the server
    std::uint32_t request = 0;
    Configures::Refreshed whenRefreshed;
};
Held& held()
{
    static auto& all = *new Held;
    return all;
}

Value group() { return held().byLanguage.ensure(ApplicationConfigure::LANGUAGE); }

bool isOne(const Value& number) { return rt::looseEquals(number, 1); }
// An entry that lacks the field does not count as zero.
bool isZero(const Value& number) { return number == Value(0); }

// --- Files

// Names come from the server, and become a part of a path.
bool isPlain(std::string_view name) { return !name.empty() && name != "." && name.find('/') == name.npos; }

// "" for a name that the index does not know. Then what was prepared at the first start is not complete, and the next
// start begins anew.
std::string pathOf(const Key& name)
{
    if (!isPlain(name.text())) return {};
    const auto folder = rt::textOf("cfgs/", ApplicationConfigure::LANGUAGE, "/");
    if (name == indexName) return folder + "allSrv/" + name.text();
    const Value description = group()[indexName][name];
    if (description.isRecord()) {
        if (!isOne(description[cfgTypeKey])) return folder + "allSrv/" + name.text();
        // Before a server is chosen, a configuration with cfgType 1 is looked for under
        // "singleSrv/syncSrv/".
        const std::string server = Session::serverId.empty() ? "syncSrv" : Session::serverId;
        return isPlain(server) ? folder + "singleSrv/" + server + "/" + name.text() : "";
    }
    // The test keeps the forced flush from being repeated for each further unknown name.
    if (Cookie::basic()[lastClientVer].truthy()) {
        Cookie::basic().set(lastClientVer, "");
        Cookie::forceFlush();
    }
    Log::pushLogToNet(
        rt::textOf("配置总表中缺少对应的配置说明 cfgName = ", name.text(), " srvId = ", Session::serverId));
    return {};
}

Value readFrom(const rt::File& root, const std::string& path)
{
    const auto file = root.inside(path);
    const Value configuration = file.exists() ? FileEditor::instance().readData(file, DataType::object) : Value();
    // Whatever is not a record counts as absent, so callers need to test only isRecord.
    return configuration.isRecord() ? configuration : Value();
}

Value readShipped(const Key& name) { return readFrom(rt::File::application(), pathOf(name)); }

Value readNewest(const Key& name)
{
    const auto path = pathOf(name);
    // A stored record wins here whatever its version; only holdNewer compares the two.
    return readFrom(rt::File::storage(), path).orElse(readFrom(rt::File::application(), path));
}

void write(const Key& name, const Value& configuration)
{
    FileEditor::instance().writeData(rt::File::storage().inside(pathOf(name)), DataType::object, configuration);
}

// --- Memory

void hold(const Key& name, const Value& configuration)
{
    group().set(name, configuration);
    // Read after the set, so that a new index already answers when it is the index itself that is
    // being held.
    const Value description = group()[indexName][name];
    // The versions noted here are what refresh sends to the server; other configurations are not
    // mentioned to it.
    if (isZero(description[cfgTypeKey]) && isOne(description[toLocalKey]))
        held().versions.set(name, configuration[verKey]);
}

// For the first start of a client version: what was stored by an older one may be older than what came with this one.
void holdNewer(const Key& name)
{
    const auto path = pathOf(name);
    const Value shipped = readFrom(rt::File::application(), path), stored = readFrom(rt::File::storage(), path);
    if (!shipped.isRecord()) return;
    // At equal versions the stored copy stays: 12 against a shipped 12 is kept, 11 is replaced in
    // memory and on disk. If either version is not a number the comparison fails and the shipped
    // copy is taken.
    const bool isStored = stored.isRecord() && rt::toNumber(stored[verKey]) >= rt::toNumber(shipped[verKey]);
    hold(name, isStored ? stored : shipped);
    if (stored.isRecord() && !isStored) write(name, shipped);
}

void holdPresent(const Key& name)
{
    if (const Value configuration = readNewest(name); configuration.isRecord()) hold(name, configuration);
}

// --- Configurations that are put together from others

bool appliesHere(const Value& entry)
{
    const int server = rt::toInt(Value(Session::serverId));
    const Value supported = entry["supportServer"];
    // Exclusion comes first. A missing or empty "supportServer" admits each server that is not
    // excluded.
    return BaseFun::indexOf(entry["excludeServer"], server) < 0 &&
           (!supported.size() || BaseFun::indexOf(supported, server) >= 0);
}

const std::unordered_map<Key, std::vector<Key>>& merges()
{
    auto& all = held();
    // When the description is neither held nor listed in the index, the lists known so far stay in
    // use, and no failed read is logged.
    if (!group()[mergeName].isRecord() && !group()[indexName].has(mergeName)) return all.merges;
    const Value description = Configures::getConfigure(mergeName, NAME);
    // An unchanged version means that the lists are still right and need not be built again.
    if (!description.isRecord() || description[verKey] == all.mergeVersion) return all.merges;
    all.mergeVersion = description[verKey];
    all.merges.clear();
    for (const auto& [key, entry] : description.entries()) {
        if (key == verKey || !appliesHere(entry)) continue;
        // Without a "mergeName" the entry's own key names the whole. If two entries that apply
        // here name the same whole, the later one replaces the parts of the earlier.
        auto& parts = all.merges[rt::toText(entry["mergeName"].orElse(key))];
        parts.clear();
        for (const Value part : entry["mergeList"].items())
            parts.emplace_back(rt::toText(part));
    }
    return all.merges;
}

const std::vector<Key>* partsOf(const Key& name)
{
    // merges() itself asks getConfigure for its description, which comes back here. Without this
    // line the two would call each other without end.
    if (name == mergeName || name == indexName) return nullptr;
    const auto found = merges().find(name);
    // The pointer leads into the held lists and is good only until merges() builds them anew or
    // forgetMerges() clears them.
    return found == merges().end() ? nullptr : &found->second;
}

Value merged(const Key& name, const std::vector<Key>& parts)
{
    const Value whole = rt::record();
    group().set(name, whole); // now, so that one that names itself comes to an end
    double version = 0;
    for (const Key& part : parts) {
        // A part that the index does not know is left out, so it neither fails the whole nor adds
        // to its version.
        if (!group()[indexName].has(part)) continue;
        const Value configuration = Configures::getConfigure(part, NAME);
        for (const auto& [key, value] : configuration.entries())
            whole.set(key, value);
        version += rt::finiteOr(configuration[verKey], 0);
    }
    // Set last, since copying the parts has also copied their "ver". Parts with versions 3 and 5
    // give a whole with version 8. For other keys the later part wins.
    whole.set(verKey, version);
    return whole;
}

void forgetMerges()
{
    // The lists depend on the server through appliesHere, and an equal mergeVersion would hide a
    // change of server. So a logout drops the lists together with the wholes made from them; the
    // parts stay.
    for (const auto& [name, parts] : held().merges)
        group().erase(name);
    held().merges.clear();
    held().mergeVersion = nullptr;
}

// --- Refresh

// What only the last server had does not count on this one.
void forgetServer()
{
    // Only memory is cleared. The files lie in a folder for each server and can be read again when
    // the player returns to it.
    for (const auto& [name, description] : group()[indexName].entries())
        if (isOne(description[cfgTypeKey])) group().erase(name);
}

// Those that were put together from parts which have changed since.
void forgetMergesOf(const Value& changed)
{
    // The erased wholes are put together again when somebody next asks for them. A new merge
    // description may alter any of them, so it drops them all.
    for (const auto& [name, parts] : held().merges)
        if (changed.has(mergeName) || std::ranges::any_of(parts, [&](const Key& part) { return changed.has(part); }))
            group().erase(name);
}

// Tells whether both sides permit an update, not whether one has taken place.
bool isRefreshed() { return Verifying::isCfgUpdateEnable() && BanHaoVerifying::isCfgUpdateEnable(); }

void finish(const std::string& msg)
{
    // Guarded, so that an exception in a preparation function does not keep the caller from being
    // told.
    rt::guarded(Configures::NAME, &ConPreFun::doCfgListPre);
    held().isRefreshing = false;
    // The handler is taken out and the flag cleared before the call, so that the handler may
    // itself start another refresh without losing its new handler.
    const auto handler = std::exchange(held().whenRefreshed, {});
    rt::guarded(Configures::NAME, [&] { handler(true, msg); });
}

// The index first, since it decides where the others belong.
std::vector<Key> namesIn(const Value& changes, const Value& replacements)
{
    std::vector<Key> names;
    for (const Value& list : {changes, replacements})
        for (const auto& [name, ignored] : list.entries())
            if (std::ranges::find(names, name) == names.end()) names.push_back(name);
    // The index changes places with the first name: a, b, allcfginfo becomes allcfginfo, b, a. The
    // order of the others does not matter here.
    const auto index = std::ranges::find(names, indexName);
    if (index != names.end()) std::iter_swap(names.begin(), index);
    return names;
}

void keep(const Key& name, const Value& configuration)
{
    hold(name, configuration);
    write(name, configuration);
}

bool apply(const Key& name, const Value& replacement, const Value& update)
{
    // The replacement goes in first, so that an update for the same name is laid over the new copy
    // and not over the old one.
    if (replacement.isRecord()) keep(name, replacement);
    if (!update.isRecord()) return replacement.isRecord();
    // This is the shared record and it is changed in place, so whoever holds it already sees the
    // new values.
    const Value configuration = Configures::getConfigure(name, NAME);
    if (!configuration.isRecord()) return false;
    for (const Value change : update["changeArr"].items())
        if (change.isRecord()) rt::merge(configuration, change);
    // Set after the changes, so that a "ver" among them does not win. hold then notes this number
    // for the next refresh.
    configuration.set(verKey, update[verKey]);
    keep(name, configuration);
    return true;
}

void applyReply(const Value& reply)
{
    const Value changes = reply["updateListCfgs"], replacements = reply["overrideCfgs"], changed = rt::record();
    // Each name is guarded by itself: one that throws is left out of changed and the others are
    // still applied.
    for (const Key& name : namesIn(changes, replacements))
        if (rt::guarded(Configures::NAME, [&] { return apply(name, replacements[name], changes[name]); }))
            changed.set(name, 1);
    // Must come before the notice, or a listener that asks for a whole would get the one made from
    // the old parts.
    forgetMergesOf(changed);
    Notice::dispatchEvent(Configures::CONFIG_REFRESH, changed);
}

void onReply(bool success, const Value& reply)
{
    constexpr auto failure = "刷新配置失败";
    // Must come before the reply is applied, since it would otherwise erase what the reply has
    // just brought for this server.
    forgetServer();
    if (success && reply["msg"] == "ok" && reply["returndata"].isRecord()) {
        applyReply(reply["returndata"]);
        return finish("刷新配置完成");
    }
    // An answer that arrived but was refused carries its reason under "error"; a failed request is
    // itself the reason. With neither, the general text is used.
    const auto reason = rt::toText((success ? reply["error"] : reply).orFalsy(failure));
    // Nothing was updated, but the listeners are still told, as the last server's configurations
    // have just been dropped.
    Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record());
    Log::pushLogToNet(reason + "，继续进入游戏");
    finish(reason);
}

} // namespace

void Configures::doLoginPrepareConfig()
{
    Notice::addEventListener(NAME, "Application_Log_Out", rt::handler(&forgetMerges));
    const bool isFirst = Cookie::basic()[lastClientVer] != ApplicationConfigure::CLIENT_VER;
    if (isFirst) {
        // Set before anything is loaded, because pathOf empties it again when a name is unknown.
        // The other order would overwrite that mark and the next start would not begin anew.
        Cookie::basic().set(lastClientVer, ApplicationConfigure::CLIENT_VER);
        Cookie::flush();
    }
    const auto load = isFirst ? &holdNewer : &holdPresent;
    // pathOf finds the folder of the others through the index, so it has to be there first.
    load(indexName);
    for (const auto& [name, description] : group()[indexName].entries()) {
        // Those with toLocal 0 wait until somebody asks for them, and those with cfgType 1 until
        // the server is known.
        if (name == verKey || isZero(description[toLocalKey]) || isOne(description[cfgTypeKey])) continue;
        if (isFirst || !group().has(name)) load(name);
    }
}

Value Configures::getConfigure(const Key& cfgName, const Key& modKeyName)
{
    // modKeyName only has to be there; it does not influence which configuration is found.
    if (cfgName.text().empty() || modKeyName.text().empty()) return nullptr;
    if (const Value configuration = group()[cfgName]; configuration.isRecord()) return configuration;
    // Asked before the files, so a name that is listed as a whole is not read from a file of its
    // own.
    if (const auto* parts = partsOf(cfgName)) return merged(cfgName, *parts);
    const Value configuration = readNewest(cfgName);
    if (configuration.isRecord()) {
        hold(cfgName, configuration);
        return configuration;
    }
    if (!isRefreshed() && isOne(group()[indexName][cfgName][cfgTypeKey])) return nullptr; // only a server has it
    Log::save(NAME, rt::textOf("获取配置 ", cfgName.text(), " 失败:", rt::Error("").stack()));
    return nullptr;
}

void Configures::dltConfigure(const Key& cfgName, const Key& modKeyName)
{
    if (cfgName.text().empty() || modKeyName.text().empty()) return;
    const Value present = group();
    // Every language but the present one is dropped here, even if cfgName is not held.
    held().byLanguage = rt::record({{ApplicationConfigure::LANGUAGE, present}});
    // This also ends the recursion below: a name is erased before its parts are visited, so a
    // whole that names itself is not visited twice.
    if (!present.has(cfgName)) return;
    present.erase(cfgName);
    const auto found = held().merges.find(cfgName);
    if (found == held().merges.end()) return;
    for (const Key& part : std::vector(found->second.rbegin(), found->second.rend()))
        dltConfigure(part, modKeyName);
}

bool Configures::isMergeCfgRelated(const Key& mergeCfgName, const Key& branchCfgName)
{
    if (branchCfgName == mergeName) return true;
    const auto* parts = partsOf(mergeCfgName);
    return parts && std::ranges::find(*parts, branchCfgName) != parts->end();
}

void Configures::refresh(const Refreshed& handler)
{
    // A second call for the same server is turned away and its handler is not kept. A call for
    // another server goes on and takes the place of the first.
    if (held().isRefreshing && held().refreshedFor == Session::serverId) {
        Log::save(NAME, "请求刷新配置时 Configures 类还未初始或已经在执行更新了");
        return;
    }
    ShortConnection::dltRequest(held().request); // the last server's reply would be filed under this one
    held().isRefreshing = true;
    held().refreshedFor = Session::serverId;
    held().whenRefreshed = handler;
    if (!isRefreshed()) {
        forgetServer();
        Notice::dispatchEvent(CONFIG_REFRESH, rt::record());
        return finish("配置不更新");
    }
    const Value info = rt::record({{"language", ApplicationConfigure::LANGUAGE}, {"vers", held().versions}});
    held().request = ShortConnection::addRequest(refreshCommand, info, rt::handler(&onReply), {}, 20000);
    // Without a request no reply will come, so the failure is played through here. Otherwise
    // isRefreshing would stay set and later calls for this server would be turned away.
    if (!held().request) onReply(false, {});
}

void Configures::forceWriteConfig(const Key& cfgName, const Value& cfgObj) { hold(cfgName, cfgObj); }

void Configures::forceResetAppDirConfig(const Key& cfgName, bool writeToStoreDir)
{
    const Value shipped = readShipped(cfgName);
    // Without a shipped copy the present configuration stays as it is.
    if (!shipped.isRecord()) return;
    hold(cfgName, shipped);
    if (writeToStoreDir) write(cfgName, shipped);
}

} // namespace game
