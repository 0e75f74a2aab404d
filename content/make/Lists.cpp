/*
 * Makes a deliverable edition out of a finished game. Files become resources with checksums, and
 * from these come the archives, the resource lists and an index of the tables. The traditional
 * tables start as a copy of the result, and versions are set last. Given the edition before,
 * whatever is unchanged keeps its old revision or version, so clients need not fetch it again.
 */
#include "content/make/Lists.h"

#include "content/make/Checks.h"
#include "content/make/Parallel.h"
#include "content/make/Traditional.h"
#include "runtime/io/Digest.h"
#include "runtime/io/Zip.h"
#include "runtime/value/Amf3.h"
#include "utils/resource/ResourceDigests.h"
#include "utils/resource/ResourceKey.h"

namespace content {

namespace {

const rt::Key ver{"ver"};

// The first module whose folder begins the path wins, so the order of modules matters if one
// folder lies within another. Null means that the file belongs to no module.
const Module* moduleOf(const Game& game, std::string_view path)
{
    for (const auto& module : game.modules)
        if (path.starts_with(module.folder)) return &module;
    return nullptr;
}

void addResources(Edition& edition, const Game& game, const Edition* before)
{
    std::vector<std::pair<const std::string, File> const*> rows;
    for (const auto& row : game.files)
        rows.push_back(&row);
    // Compressing is the slow part and runs in parallel, each worker filling its own slot. The
    // maps are filled afterwards on one thread.
    std::vector<rt::Bytes> delivered(rows.size());
    inParallel(rows.size(), [&](std::size_t i) {
        const auto& file = rows[i]->second;
        delivered[i] = file.compressed ? rt::deflate(file.bytes) : file.bytes;
    });

    std::map<std::string, std::string> pathOfKey;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const auto& [path, file] = *rows[i];
        // The client's lists go by key and not by path, so two files with one key would hide each
        // other.
        if (const auto other = pathOfKey.emplace(keyOf(path), path); !other.second)
            throw rt::Error(path + " has the key of " + other.first->second);
        game::MasterEntry entry;
        // Checksum and size are those of the bytes as delivered, after any compression.
        entry.version = rt::digest::crc32(delivered[i]);
        entry.flags |= (file.single ? game::resourceSingle : 0) | (file.compressed ? game::resourceCompressed : 0);
        entry.size = entry.downloadSize = std::uint32_t(delivered[i].size());
        entry.revision = edition.number;
        if (before) {
            const auto old = before->resources.find(path);
            // The old entry already carries the revision of its last change: a file unchanged
            // since edition 1 still has 1 in edition 3. The comparison must come before the bytes
            // are moved away below.
            if (old != before->resources.end() && old->second.delivered == delivered[i])
                entry.revision = old->second.entry.revision;
        }
        edition.resources.emplace(path, Edition::Resource{std::move(delivered[i]), entry});
    }
}

void addArchives(Edition& edition, const Game& game)
{
    const auto zips = rt::record();
    for (const auto& module : game.modules) {
        if (!module.zipped) continue;
        // The client asks for the name with its lookup directory, and finds each member by its key.
        const auto folder = module.folder.substr(0, module.folder.find_last_not_of('/') + 1);
        // The name is made from the folder without its closing slash, and the table uses the same
        // form as its key. The members are matched by the folder as the module gives it.
        const auto name = rt::digest::hex(rt::bytesOf(folder));
        std::vector<rt::Zip::Member> members;
        for (const auto& [path, resource] : edition.resources)
            if (path.starts_with(module.folder)) members.push_back({keyOf(path), resource.delivered});
        edition.archives.emplace(name + "_public.zip", rt::Zip::pack(members));
        zips.set(folder, name + ".zip");
    }
    edition.tables.emplace("resourceZip", zips);
}

void addResourceLists(Edition& edition, const Game& game, std::string_view secretKey)
{
    const auto entries = rt::record(), modules = rt::record(), all = rt::array();
    std::map<std::string, std::string> digests;
    for (const auto& [path, resource] : edition.resources) {
        entries.set(keyOf(path), game::toValue(resource.entry));
        digests.emplace(keyOf(path), rt::digest::sha256(resource.delivered));
        if (!path.starts_with("res/")) all.push(path); // the client looks for its language's form by itself
        if (const auto* module = moduleOf(game, path)) {
            // Modules that open with the same screen share one list.
            if (!modules.has(module->screen)) modules.set(module->screen, rt::array());
            modules[module->screen].push(path);
        }
    }
    edition.tables.emplace("resList", rt::record({{"resources", entries}}));
    edition.tables.emplace("fullCheckList", rt::record({{"list", all}}));
    edition.tables.emplace("modrescheck", modules);
    edition.tables.emplace("resDigests", game::signedDigests(digests, secretKey));
}

// Has to follow the steps that add tables, because it lists those present at this moment.
void addIndex(Edition& edition)
{
    const auto index = rt::record();
    for (const auto& [name, table] : edition.tables)
        index.set(name, rt::record({{"cfgType", name == "srvdiff" ? 1 : 0}, {"toLocal", 1}}));
    // The index is not among the tables yet while the loop runs, so it enters itself by hand.
    index.set("allcfginfo", rt::record({{"cfgType", 0}, {"toLocal", 1}}));
    edition.tables.emplace("allcfginfo", index);
}

void addTraditional(Edition& edition, const Game& game)
{
    // Starting from the whole set keeps the generated lists, which have no traditional form of
    // their own. The game's tables then replace their copies.
    edition.traditional = edition.tables;
    for (const auto& [name, table] : game.tables)
        checkTable(name, edition.traditional[name] = inTraditional(name, table));
    // Added after the loop, which would otherwise replace the table and lose it.
    if (game.tables.contains("basicPub")) edition.traditional["basicPub"].set("spelling", traditionalSpelling());
}

void setVersions(Tables& tables, int edition, const Tables* before)
{
    for (auto& [name, table] : tables) {
        if (!table.isRecord() || table.has(ver)) throw rt::Error(name + " is no table without a version");
        // The low 24 bits mark the content and the bits above hold the edition. Edition 3 with
        // mark 0xABCD gives 0x0300ABCD. An edition number up to 127 keeps the version positive.
        const auto mark = rt::digest::crc32(rt::amf3::encode(table)) & 0xFFFFFF;
        int number = edition;
        if (before) {
            const auto old = before->find(name);
            const int held = old == before->end() ? 0 : int(old->second[ver].number());
            // The same mark means the same content, so the table keeps the edition in which it
            // last changed: with 0x0100ABCD before, edition 3 gives 0x0100ABCD again.
            if ((held & 0xFFFFFF) == int(mark)) number = held >> 24;
        }
        // The records are still shared with the game, and the generated ones also between the two
        // languages. Without the copy, the version would show up in the game, and the second call
        // would throw because the table already has one.
        table = rt::deepCopy(table);
        table.set(ver, number << 24 | int(mark));
    }
}

} // namespace

std::string keyOf(std::string_view path) { return game::resourceKey("", placeOf(path)); }

bool isLater(const Game& game, std::string_view path) { return moduleOf(game, path); }

Edition makeEdition(const Game& game, int number, std::string_view secretKey, const Edition* before)
{
    // Traditional tables, resources and archives start empty and are filled below. Each step reads
    // what earlier ones left in the edition, so their order matters.
    Edition edition{number, game.tables, {}, {}, {}};
    addResources(edition, game, before);
    addArchives(edition, game);
    addResourceLists(edition, game, secretKey);
    addIndex(edition);
    addTraditional(edition, game);
    setVersions(edition.tables, number, before ? &before->tables : nullptr);
    setVersions(edition.traditional, number, before ? &before->traditional : nullptr);
    return edition;
}

} // namespace content
