/*
 * Finds a resource by trying its path under a row of directories, reads it from a pack or a file
 * of its own, and keeps the index of what was downloaded. init() must run first, for without
 * directories no lookup finds anything. Reading goes through find(), which picks the copy with the
 * greater revision and may delete an outdated download. For downloads isUpdate() measures the
 * present copy against the master list, and writeData() stores the new one and saves the index.
 * Both ways share the state behind lists().
 */
#include "utils/resource/Resources.h"

#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/gcondt/ConResList.h"
#include "basic/verifying/BanHaoVerifying.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"
#include "utils/Log.h"
#include "utils/Missing.h"
#include "utils/configure/Configures.h"
#include "utils/filesystem/FileEditor.h"
#include "utils/resource/PackSpace.h"
#include "utils/resource/ResourceDigests.h"
#include "utils/resource/ResourceKey.h"
#include "utils/resource/UpdateQueue.h"
#include "utils/resource/UpdateResLoader.h"
#include "utils/server/Servers.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Value;

namespace {

const rt::Key NAME{Resources::NAME}, resListName{"resList"}, modulesName{"modrescheck"}, resourcesKey{"resources"},
    spaceListKey{"spaceList"}, verKey{"ver"};

struct Found
{
    std::string key;
    LocalEntry entry;
    bool isStored() const { return entry.flags & localStore; }
    bool isSingle() const { return entry.flags & resourceSingle; }
    bool isCompressed() const { return entry.flags & resourceCompressed; }
};

// The lists of what is there. Both are empty when their file is missing or damaged.
struct Lists
{
    std::vector<std::string> directories;
    Value saved = rt::record(), shipped = rt::record(); // by key
    PackSpace space;
    bool isUnsaved = false;       // the saved index on the disk may name places that are free by now
    bool isReset = false;         // the master list was put back in this run
    Value modules = rt::record(); // what SetModuleCheckResource has changed in "modrescheck"
};
Lists& lists()
{
    // Made on first use and never destroyed, so it can still be used while the program's other
    // static objects go away.
    static auto& all = *new Lists;
    return all;
}

Value indexIn(const rt::File& root)
{
    const auto file = root.inside(resourceListPath);
    const Value index = file.exists() ? FileEditor::instance().readData(file, DataType::object) : Value();
    // What is not a record becomes an empty one, so init() can look up its fields without a test.
    return index.isRecord() ? index : rt::record();
}

bool saveIndex()
{
    const Value index = rt::record({{resourcesKey, lists().saved}, {spaceListKey, lists().space.toValue()}});
    const auto file = rt::File::storage().inside(resourceListPath);
    const bool isSaved = FileEditor::instance().writeData(file, DataType::object, index);
    // After a failed write the mark stays, and writeIntoPack() goes on refusing to reuse freed
    // places until a save succeeds.
    if (isSaved) lists().isUnsaved = false;
    return isSaved;
}

std::optional<LocalEntry> entryIn(const Value& index, std::string_view key)
{
    const Value entry = index[key];
    return entry.isArray() ? std::optional(localEntry(entry)) : std::nullopt;
}

std::string ownFile(std::string_view key) { return rt::textOf("res/", key); }

std::string_view withoutRes(std::string_view path)
{
    constexpr std::string_view res = "res/";
    return path.starts_with(res) ? path.substr(res.size()) : path;
}

// One that was deleted leaves its entry behind.
std::optional<LocalEntry> savedCopy(std::string_view key)
{
    // A deleted download is known by its size of -1. Its entry is kept because presentCopy() still
    // needs the version and revision.
    const auto saved = entryIn(lists().saved, key);
    return saved && saved->size != LocalEntry::deleted ? saved : std::nullopt;
}

// The copy that is read.
std::optional<LocalEntry> readableEntry(const std::string& key)
{
    const auto saved = savedCopy(key), shipped = entryIn(lists().shipped, key);
    if (!saved) return shipped;
    // The download must be strictly newer. With revision 6 against a shipped 5 it is read; with 5
    // against 5 the shipped copy is read and the download is deleted to free its place. So even a
    // mere lookup can change the index and write it to the disk.
    if (!shipped || saved->revision > shipped->revision) return saved;
    Resources::dltFile(key);
    return shipped;
}

std::optional<Found> find(std::string_view path)
{
    path = withoutRes(path);
    for (const auto& directory : lists().directories) {
        const auto key = resourceKey(directory, path);
        // A key that the master list does not have is passed over even if a copy of it is there,
        // so taking a resource off that list hides it.
        if (!BINresList::isCrcExist(key)) continue;
        if (const auto entry = readableEntry(key)) return Found{key, *entry};
    }
    return {};
}

// --- A path that nobody knows

std::string whereListed(const std::string& key)
{
    if (!BINresList::isCrcExist(key)) return "总表中没有";
    // Compares revisions as readableEntry() does but deletes nothing, and an entry of a deleted
    // download counts here as well.
    const auto saved = entryIn(lists().saved, key), shipped = entryIn(lists().shipped, key);
    if (!saved && !shipped) return "本地没有";
    return saved && (!shipped || saved->revision > shipped->revision) ? "下载目录" : "安装目录";
}

void reportUnknown(std::string_view path)
{
    path = withoutRes(path);
    const Value keys = rt::array();
    std::string existing, places;
    for (const auto& directory : lists().directories) {
        const auto key = resourceKey(directory, path);
        keys.push(key);
        // The first key that the master list knows. When the report shows one, the path is listed
        // and only its copy is missing.
        if (existing.empty() && BINresList::isCrcExist(key)) existing = key;
        places += rt::textOf("\n", directory, path, " crc = ", key, " ", whereListed(key));
    }
    const auto binVer = BINresList::running() ? rt::toText(BINresList::ver()) : "二进制BINresList的ver拿不到";
    Log::pushLogToNet(rt::textOf("总表中没有此资源的信息:", path, ",BinVer=", binVer,
                                 ",Objver=", Configures::getConfigure(resListName, NAME)[verKey],
                                 ",crcs = ", rt::json::write(keys), ",existKey = ", existing, places,
                                 "\nfullCheckList.ver = ", Configures::getConfigure("fullCheckList", NAME)[verKey]),
                      true);
}

// The list may be damaged, so the shipped one takes its place. Once is enough: it may well be older.
void handleUnknown(std::string_view path)
{
    reportUnknown(path);
    // The order matters: the mark is set only when the switch allows a reset, so a call made while
    // it is off does not use up the single attempt.
    if (!BanHaoVerifying::isReousrceDel() || std::exchange(lists().isReset, true)) return;
    Configures::forceResetAppDirConfig(resListName, true);
    ConResList::instance().forceResetBINCon();
}

// --- Reading

Value contentOf(const Found& found, DataType type, bool inflate)
{
    auto& editor = FileEditor::instance();
    // The offset and size of the entry count only for a part of a pack; a file of its own is found
    // by its key and read whole.
    if (!found.isSingle()) {
        const auto group = found.isStored() ? ZipFileType::saved : ZipFileType::local;
        return editor.readZipData(group, std::uint64_t(found.entry.offset), std::uint64_t(found.entry.size), type,
                                  inflate);
    }
    const auto stored = rt::File::storage().inside(ownFile(found.key));
    if (found.isStored()) return editor.readData(stored, type, inflate);
    const Value shipped = editor.readData(rt::File::application().inside(ownFile(found.key)), type, inflate);
    // A shipped file that gives nothing is looked for once more under the same name in the storage
    // directory.
    return shipped.isNull() ? editor.readData(stored, type, inflate) : shipped;
}

Value read(const rt::Key& requester, std::string_view path, DataType type, bool isChecked)
{
    const auto found = find(path);
    if (!found) {
        Missing::note("file", path);
        handleUnknown(path);
        return nullptr;
    }
    // Digests are taken of the bytes as they travel, so a checked resource is fetched raw, neither
    // inflated nor decoded. That happens at the end, after isDelivered() has agreed.
    const Value content =
        isChecked ? contentOf(*found, DataType::binary, false) : contentOf(*found, type, found->isCompressed());
    if (content.isNull()) {
        Missing::note("file", path);
        Log::save(requester.text(), rt::textOf("资源读取失败:", path));
        // Only a downloaded copy leads to the wipe: emptying the storage directory would not mend
        // a shipped one.
        if (found->isStored() && BanHaoVerifying::isReousrceDel()) Resources::wipeAndExit();
        return nullptr;
    }
    if (!isChecked) return content;

    const auto bytes = content.as<rt::ByteBuffer>();
    const Value digests = Configures::getConfigure("resDigests", NAME);
    if (!isDelivered(digests, found->key, bytes->view(), ApplicationConfigure::publicKey)) {
        Log::save(requester.text(), rt::textOf("资源校验失败:", path));
        return nullptr;
    }
    // Listed bytes may still fail to decode as the type that was asked for; the caller then gets
    // null as for other failures.
    return rt::guarded(
        requester.text(), [&] { return decodeData(type, bytes->view(), found->isCompressed()); }, nullptr);
}

Value readPlain(std::string_view path, DataType type)
{
    const auto real = Resources::getRealPath(path);
    return real.empty() ? nullptr : FileEditor::instance().readData(rt::File::application().inside(real), type);
}

// At each login whatever no module asks for itself. The game goes on in any case.
void updateAtLogin(const rt::Handler<void()>& done, const LoginHelp::Progress& progress)
{
    auto& owner = UpdateQueue::instance();
    Resources::updateResource(
        NAME, rt::handler(&owner, [done] { done(); }),
        rt::handler(&owner, [progress](const UpdateItem& request,
                                       const std::string& path) { progress(request.curNum, request.allNum, path); }),
        "UserData");
}

} // namespace

void Resources::init()
{
    auto& all = lists();
    // The directories double as the mark that init() has run, since lookupDirectories() gives at
    // least the platform's and the public one.
    if (!all.directories.empty()) return;
    using Configure = ApplicationConfigure;
    all.directories = lookupDirectories(Configure::GAME_TYPE, Configure::PLANT_FORM, Configure::LANGUAGE);
    ConResList::instance().init(); // runs already when the tables were started

    const Value saved = indexIn(rt::File::storage()), shipped = indexIn(rt::File::application());
    FileEditor::instance().init(shipped);
    const auto recordIn = [](const Value& index) {
        return index[resourcesKey].isRecord() ? index[resourcesKey] : rt::record();
    };
    all.shipped = recordIn(shipped);
    all.saved = recordIn(saved);
    all.space = PackSpace(saved[spaceListKey]);
    // Without an index nothing in the pack of downloads can be found again, so all of it is free.
    if (!saved[resourcesKey].isRecord()) all.space.add(0, std::int64_t(FileEditor::instance().savedZipSize()));

    RefreshResourceServers();
    Servers::addServerChangeHandler(rt::handler(&RefreshResourceServers), 2);
    LoginHelp::updateResources = rt::handler(&updateAtLogin);
}

Value Resources::readData(const rt::Key& requester, std::string_view path, DataType type)
{
    // This test comes before outList, so such a path is never looked up in the lists or reported
    // as unknown.
    if (path.starts_with('/') || path.find(':') != path.npos)
        return FileEditor::instance().readData(rt::File::storage().resolve(path), type);
    return outList ? readPlain(path, type) : read(requester, path, type, false);
}

Value Resources::readChecked(const rt::Key& requester, std::string_view path, DataType type)
{
    // Plain files came with the program and are as good as the program itself.
    return outList ? readPlain(path, type) : read(requester, path, type, true);
}

bool Resources::hasData(std::string_view path)
{
    if (outList) return !getRealPath(path).empty();
    const auto found = find(path);
    // A part of a pack counts as present by its entry alone; a file of its own must also exist on
    // the disk.
    if (!found || !found->isSingle()) return found.has_value();
    return (found->isStored() ? rt::File::storage() : rt::File::application()).inside(ownFile(found->key)).exists();
}

// --- Where it is

std::string Resources::getPathCRC32(std::string_view path, std::string_view pathBack)
{
    // With the default second part a whole path such as "res/public/a.png" gives the same key as
    // "res/public/" and "a.png" apart.
    return resourceKey(path, pathBack);
}

std::vector<std::string> Resources::getPathCrcs(std::string_view path)
{
    std::vector<std::string> keys;
    // The path is taken as it stands; it must come without "res/" to give the keys that find()
    // tries.
    for (const auto& directory : lists().directories)
        keys.push_back(resourceKey(directory, path));
    return keys;
}

// A copy that is there counts before one that is only listed.
std::string Resources::getRealDir(std::string_view path)
{
    path = withoutRes(path);
    const auto& directories = lists().directories;
    const auto firstWhere = [&](const std::function<bool(const std::string&)>& isThere) {
        const auto found = std::ranges::find_if(directories, isThere);
        return found == directories.end() ? std::string() : *found;
    };
    if (outList)
        return firstWhere([&](const auto& directory) {
            return rt::File::application().inside(rt::textOf(directory, path)).exists();
        });
    // With a shipped copy under "res/public/" and no more than a listing under "res/ios/" this
    // gives "res/public/", although "res/ios/" is tried first. Unlike find() it does not ask the
    // master list about local copies.
    const auto local = firstWhere([&](const auto& directory) {
        const auto key = resourceKey(directory, path);
        return savedCopy(key) || entryIn(lists().shipped, key);
    });
    if (!local.empty()) return local;
    return firstWhere([&](const auto& directory) { return BINresList::isCrcExist(resourceKey(directory, path)); });
}

std::string Resources::getRealPath(std::string_view path)
{
    const auto directory = getRealDir(path);
    return directory.empty() ? "" : rt::textOf(directory, withoutRes(path));
}

std::string Resources::getCRCPath(std::string_view path)
{
    if (!outList)
        if (const auto found = find(path)) return ownFile(found->key);
    // No copy can be read, so the name comes from the best place known, which may be one that is
    // only in the master list. The checksum of the whole path is its key.
    const auto real = getRealPath(path);
    return outList || real.empty() ? real : ownFile(getPathCRC32(real));
}

std::string Resources::getPackagePath(std::string_view path)
{
    const auto file = getCRCPath(path);
    return outList || file.empty() ? file : rt::File::application().inside(file).address();
}

std::optional<LocalEntry> Resources::getPathInfo(std::string_view path)
{
    const auto found = find(path);
    return found ? std::optional(found->entry) : std::nullopt;
}

// --- Downloads

namespace {

bool isKey(std::string_view key)
{
    // The key becomes a file name in ownFile(), and members of archives bring their own names
    // here. Admitting nothing but these digits keeps slashes and dots out of the path. Capitals
    // are refused because resourceKey() writes small letters.
    return !key.empty() && key.size() <= 8 && key.find_first_not_of("0123456789abcdef") == key.npos;
}

// The copy that a newer one is measured by. Of equal revisions it is the downloaded one, even when that was deleted:
// the shipped one is read then, and fetching it once more would change nothing.
std::optional<LocalEntry> presentCopy(const std::string& key)
{
    const auto saved = savedCopy(key), shipped = entryIn(lists().shipped, key);
    if (!shipped) return saved;
    // Say a download of version 8 and revision 5 was deleted in favour of a shipped copy of
    // version 7 and revision 5. Version 8 is returned, and as long as the master list says 8,
    // isUpdate() asks for nothing.
    if (const auto last = entryIn(lists().saved, key); last && last->revision == shipped->revision) return last;
    if (!saved) return shipped;
    if (shipped->revision < saved->revision) return saved;
    // Equal revisions were dealt with above, so the download is older than the shipped copy here
    // and only takes up room.
    Resources::dltFile(key);
    return shipped;
}

bool isForThisClient(std::uint32_t clients)
{
    const int number = clientNumber(ApplicationConfigure::CLIENT_VER);
    // Both ends belong to the range: 0x00960064 means 100 to 150, so client "1.3.4" with number
    // 134 is in it.
    return !clients || (number >= int(clients & 0xFFFF) && number <= int(clients >> 16));
}

// The archive in which a path travels with its neighbours: "ui.zip" below "res/public/" is "ui_public.zip".
std::string archiveOf(std::string_view path, std::string_view directory)
{
    const Value archives = Configures::getConfigure("resourceZip", NAME);
    // Tries the path itself and then its parents, as in "ui/icons/a.png", "ui/icons", "ui". The
    // nearest one that is listed wins, and without any there is no archive.
    while (!archives.has(rt::Key(path))) {
        const auto end = path.rfind('/');
        if (end == path.npos) return {};
        path = path.substr(0, end);
    }
    const auto name = rt::toText(archives[path]);
    directory = withoutRes(directory);
    // Takes off the closing slash, so "public/" becomes "public". The directory must not be empty,
    // which isUpdate() makes sure of before it calls.
    directory.remove_suffix(1);
    // The last four characters are the ".zip" of the listed name. Raising the size to at least 4
    // keeps the subtraction from wrapping round for a shorter name.
    return rt::textOf(name.substr(0, std::max<std::size_t>(name.size(), 4) - 4), "_", directory, ".zip");
}

bool lieInPack(const LocalEntry& entry)
{
    // A downloaded file of its own has offset 0 too. Without the first test release() would
    // declare the start of the pack free.
    return !(entry.flags & resourceSingle) && entry.offset != LocalEntry::nowhere && entry.size != LocalEntry::deleted;
}

// The place of a downloaded copy is free from now on.
void release(const std::string& key, LocalEntry entry)
{
    if (lieInPack(entry)) {
        lists().space.add(entry.offset, entry.size);
        // Only the index in memory knows of the free place so far. Callers save it later, or
        // writeIntoPack() does before it reuses such a place.
        lists().isUnsaved = true;
    }
    entry.size = LocalEntry::deleted;
    lists().saved.set(key, toValue(entry));
}

// Where the bytes are now, or nowhere. The program may end in the middle of the writing, so nothing goes to a place
// that the index on the disk still names.
std::int64_t writeIntoPack(rt::ByteView bytes)
{
    auto& space = lists().space;
    auto& editor = FileEditor::instance();
    const auto length = std::int64_t(bytes.size()), end = std::int64_t(editor.savedZipSize());
    const auto place = space.placeFor(length, end);
    // Bytes put at the end of the pack overwrite nothing, so only a place before the end needs an
    // index on the disk that has given it up. If that cannot be saved, nothing is written.
    if (place < end && lists().isUnsaved && !saveIndex()) return LocalEntry::nowhere;
    if (editor.writeZipData(bytes, place) == LocalEntry::nowhere) return LocalEntry::nowhere;
    // Taken only after the write has succeeded; after a failure the place remains free.
    space.fill(place, length);
    return place;
}

} // namespace

std::int64_t Resources::isUpdate(std::string_view path, std::vector<std::string>& list, bool checkZip)
{
    path = withoutRes(path);
    const auto directory = outList ? "" : getRealDir(path);
    // Also the way out for builds with plain files, which have nothing to update.
    if (directory.empty()) return isCurrent;
    const auto key = resourceKey(directory, path);
    const auto master = BINresList::resources(key);
    if (!master) return isCurrent;
    const auto present = presentCopy(key);
    // Any difference counts, not just a greater number, so the master list can also lead back to
    // an earlier version.
    if (present && present->version == master->version) return isCurrent;
    if (!isForThisClient(master->clients)) return isCurrent;
    // Flag 1 fetches at any difference, flag 8 alone only while there is no copy, and with neither
    // of them nothing is fetched.
    if (!(master->flags & masterForce) && (present || !(master->flags & masterWhenMissing))) return isCurrent;

    const auto archive = checkZip ? archiveOf(path, directory) : "";
    // The archive is in the list already and brings this resource along. The answer means that
    // there is nothing to add, not that the copy is up to date.
    if (!archive.empty() && std::ranges::find(list, archive) != list.end()) return isCurrent;
    list.emplace_back(archive.empty() ? path : archive);
    return master->size;
}

bool Resources::writeData(const std::string& key, const Value& data, DataType type)
{
    if (!isKey(key) || !data.truthy()) return false;
    const auto master = BINresList::resources(key);
    // Version, revision and flags of the new entry come from the master list, so a key it does not
    // have cannot be stored.
    if (!master) return false;
    // The old copy is given up first so that the new one may take its very place. Should the
    // program end during that write, the saved index calls the old copy deleted instead of
    // pointing at mixed bytes.
    if (const auto old = savedCopy(key)) release(key, *old);

    LocalEntry entry{master->version, master->revision, localStore, LocalEntry::nowhere, master->size};
    // Only these two bits mean the same in both lists. Master flags 12 (8 and 4) become 5, which
    // is 4 and localStore.
    entry.flags |= master->flags & (resourceSingle | resourceCompressed);
    bool isWritten = false;
    if (entry.flags & resourceSingle) {
        entry.offset = 0;
        isWritten = FileEditor::instance().writeData(rt::File::storage().inside(ownFile(key)), type, data);
    } else if (const auto bytes = rt::attempt([&] { return encodeData(type, data); }, {}); !bytes.empty()) {
        entry.offset = writeIntoPack(bytes);
        // Reading takes exactly this many bytes from the pack, so it must be the length that was
        // written and not the one in the master list.
        entry.size = std::int64_t(bytes.size());
        isWritten = entry.offset != LocalEntry::nowhere;
        if (!isWritten)
            Log::pushLogToNet(rt::textOf("[Resources] writeData 出错了！,路径：", key, "size:", bytes.size()));
    }
    if (!isWritten) {
        lists().saved.erase(key); // neither reading nor the next update takes it for a copy
        return false;
    }
    lists().saved.set(key, toValue(entry));
    saveIndex();
    return true;
}

bool Resources::dltFile(const std::string& key)
{
    const auto copy = savedCopy(key);
    if (!copy) return false;
    release(key, *copy);
    // The index goes first. If the program ends between the two steps, a stray file is left and
    // not an entry whose file is gone.
    saveIndex();
    if (copy->flags & resourceSingle) rt::File::storage().inside(ownFile(key)).remove();
    return true;
}

// --- Whole modules

std::uint32_t Resources::updateResource(const rt::Key& moduleName, const UpdateHandler& comHandler,
                                        const UpdateProgress& proHandler, const std::string& key, bool autoStart)
{
    return UpdateQueue::instance().add(moduleName, comHandler, proHandler, key, autoStart);
}

void Resources::setUpdateResRequestPause(std::uint32_t id, bool pause) { UpdateQueue::instance().pause(id, pause); }

void Resources::dltUpdateResRequest(std::uint32_t id) { UpdateQueue::instance().cancel(id); }

const UpdateItem* Resources::getItemByKey(std::uint32_t id) { return UpdateQueue::instance().find(id); }

Value Resources::GetModuleCheckResource(const rt::Key& moduleName)
{
    // Undefined means that nothing was set in this run; a null that was set hides the configured
    // list.
    const Value ofThisRun = lists().modules[moduleName];
    const Value paths = ofThisRun.isUndefined() ? Configures::getConfigure(modulesName, NAME)[moduleName] : ofThisRun;
    return paths.isArray() ? paths : nullptr;
}

void Resources::SetModuleCheckResource(const rt::Key& moduleName, const Value& resources)
{
    // Undefined is stored as null, or GetModuleCheckResource() would fall back to the
    // configuration.
    lists().modules.set(moduleName, resources.orElse(nullptr));
}

void Resources::RefreshResourceServers()
{
    const auto& server = Servers::curServer();
    // A copy, so the suffix does not pile up from one change of server to the next.
    auto addresses = ApplicationConfigure::RESOURCE_SERVERS;
    // The first id is read without a test, so a server must have at least one.
    if (server && server->ids.front() == 0)
        for (auto& address : addresses)
            address += "_debug";
    UpdateResLoader::setHeadList(std::move(addresses));
}

} // namespace game
