#include "content/make/Publish.h"

#include "content/art/Lettering.h"
#include "content/make/Disk.h"
#include "content/make/Parallel.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "runtime/value/Merge.h"
#include "utils/resource/ResourceKey.h"

#include <fcntl.h>
#include <filesystem>
#include <numeric>
#include <sys/file.h>
#include <unistd.h>

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr std::uint64_t packSize = 32 << 20;

// ninja deletes the mark when a build is interrupted, even at its very end. What has been made is known all the same.
constexpr const char *mark = "made-by-content", *alwaysMade = "plain/config.obj";
constexpr std::array<std::string_view, 3> parts = {"app", "web", "plain"};

constexpr struct
{
    const char *name, *onServers;
    Tables Edition::* tables;
} languages[]{{"simplified", "cfgs/", &Edition::tables}, {"traditional", "cfgs/traditional/", &Edition::traditional}};

using Written = std::map<std::string, rt::Bytes>; // below the output folder

// A program that plays from a folder holds a lock on it.
bool isPlayed(const fs::path& folder)
{
    const int descriptor = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    const bool isHeld = descriptor >= 0 && ::flock(descriptor, LOCK_EX | LOCK_NB) != 0;
    ::close(descriptor);
    return isHeld;
}

// The new game takes the folder's name. Who plays keeps the old folder, and ./play removes it when he ends.
void replace(const fs::path& folder, const fs::path& next)
{
    for (const auto& entry : fs::directory_iterator(folder)) { // the keys, and whatever else lies there
        const auto name = entry.path().filename().string();
        if (name != mark && std::ranges::find(parts, name) == parts.end())
            fs::copy(entry, next / name, fs::copy_options::recursive);
    }
    const fs::path old = folder.string() + ".old" + std::to_string(::getpid());
    std::error_code error;
    fs::rename(folder, old, error);
    if (error) fs::remove_all(folder); // a folder of a container's image cannot be renamed
    fs::rename(next, folder);
    if (!error && !isPlayed(old)) fs::remove_all(old);
}

rt::Bytes channel(std::string_view source)
{
    const auto ink = 0x3B2A22; // the splash is paper
    const auto texts = rt::array({"研墨", "铺纸", "展卷"});
    const auto json = rt::json::write(rt::record({{"source", source},
                                                  {"loginType", "normal"},
                                                  {"languagesSupported", rt::array({"simplified", "traditional"})},
                                                  {"language", "zh"},
                                                  {"aspectRatio", "landscape"},
                                                  {"loginQuit", true},
                                                  {"quickSelf", true},
                                                  {"hwx", true},
                                                  {"qudao", "kiv"},
                                                  {"suffix", "@wx.kiv"},
                                                  {"progressColor", ink},
                                                  {"loadingTextArr", texts}}));
    const auto view = rt::bytesOf(json);
    return {view.begin(), view.end()};
}

// Tables that are the same for all servers; the others come with each login.
void addTables(Written& written, const std::string& folder, const Edition& edition)
{
    for (const auto& language : languages)
        for (const auto& [name, table] : edition.*language.tables)
            if (edition.tables.at("allcfginfo")[name]["cfgType"] == rt::Value(0))
                written.emplace(rt::textOf(folder, "cfgs/", language.name, "/allSrv/", name), rt::amf3::encode(table));
}

void addPacks(Written& written, const Game& game, const Edition& edition)
{
    const auto listed = rt::record();
    rt::Bytes all;
    for (const auto& [path, resource] : edition.resources) {
        if (isLater(game, path)) continue;
        const auto key = keyOf(path);
        const int flags = resource.entry.flags & (game::resourceSingle | game::resourceCompressed);
        const auto size = std::int64_t(resource.delivered.size());
        game::LocalEntry entry{resource.entry.version, resource.entry.revision, flags, 0, size};
        if (flags & game::resourceSingle) {
            written.emplace("app/res/" + key, resource.delivered);
        } else {
            entry.offset = std::int64_t(all.size());
            all.insert(all.end(), resource.delivered.begin(), resource.delivered.end());
        }
        listed.set(key, game::toValue(entry));
    }

    const auto packs = rt::array();
    for (std::uint64_t from = 0; from < all.size(); from += packSize) {
        const auto length = std::min<std::uint64_t>(packSize, all.size() - from);
        const auto begin = all.begin() + std::ptrdiff_t(from);
        written.emplace("app/" + game::packPath(std::size_t(packs.size())),
                        rt::Bytes(begin, begin + std::ptrdiff_t(length)));
        packs.push(rt::record({{"size", length}}));
    }
    written.emplace("app/" + std::string(game::resourceListPath),
                    rt::amf3::encode(rt::record({{"resources", listed},
                                                 {"packages", packs},
                                                 {"localZipSize", all.size()},
                                                 {"newerZipNum", 0},
                                                 {"newerZipSize", 0}})));
}

void addWeb(Written& written, const Edition& edition, const Edition* before)
{
    const auto folder = "web/" + std::to_string(edition.number) + "/";
    for (const auto& language : languages)
        for (const auto& [name, table] : edition.*language.tables)
            if (!before || (before->*language.tables).at(name)["ver"] != table["ver"])
                written.emplace(folder + language.onServers + name, rt::amf3::encode(table));
    for (const auto& [path, resource] : edition.resources)
        if (!before || before->resources.at(path).delivered != resource.delivered)
            written.emplace(folder + "res/" + keyOf(path), resource.delivered);
    for (const auto& [name, archive] : edition.archives)
        if (!before || before->archives.at(name) != archive) written.emplace(folder + "res/" + name, archive);
}

} // namespace

Keys keysIn(const std::string& folder)
{
    const auto secret = fs::path(folder) / "keys/secret", open = fs::path(folder) / "keys/public";
    fs::create_directories(secret.parent_path());
    const auto held = readFile(secret), shown = readFile(open);
    const auto [secretKey, publicKey] = held && shown ? rt::digest::KeyPair{*held, *shown} : rt::digest::makeKeys();
    if (!held) writeFile(secret, {});
    fs::permissions(secret, fs::perms::owner_read | fs::perms::owner_write); // before anything stands in it
    fs::permissions(secret.parent_path(), fs::perms(0755));                  // whoever plays needs the public one
    if (!held || !shown) {
        writeFile(secret, rt::bytesOf(secretKey));
        writeFile(open, rt::bytesOf(publicKey));
    }
    return {secretKey, publicKey};
}

void publish(const Game& game, const std::vector<Edition>& editions, const std::string& folder)
{
    const auto& first = editions.at(0);
    Written written;
    written.emplace("app/config.obj", channel("vermilion"));
    written.emplace("plain/config.obj", channel("kiv_self_all"));
    for (const auto* kind : {"app/", "plain/"}) {
        for (const auto& [path, bytes] : game.shipped)
            written.emplace(kind + path, bytes);
        addTables(written, kind, first);
    }
    for (const auto& [path, file] : game.files)
        written.emplace("plain/" + placeOf(path), file.bytes);
    addPacks(written, game, first);
    for (std::size_t i = 0; i < editions.size(); ++i)
        addWeb(written, editions[i], i ? &editions[i - 1] : nullptr);

    const fs::path out = (fs::absolute(folder) / "").lexically_normal().parent_path(), next = out.string() + ".next";
    for (const auto part : parts)
        if (fs::exists(out / part) && !fs::exists(out / mark) && !fs::exists(out / alwaysMade))
            throw rt::Error((out / part).string() + " is not from this program; name another folder");
    fs::remove_all(next); // left by one who was interrupted
    std::vector<const Written::value_type*> rows;
    for (const auto& row : written)
        rows.push_back(&row);
    inParallel(rows.size(), [&](std::size_t i) { writeFile(next / rows[i]->first, rows[i]->second); });
    for (const auto* kind : {"app", "plain"}) {
        fs::create_directories(next / kind / "fonts");
        fs::copy_file(art::typefaceFile(), next / kind / "fonts/LXGWWenKai-Regular.ttf");
    }
    writeFile(next / mark, {}); // last, since the build system goes by the second
    replace(out, next);
}

void publishPlain(const Game& part, const std::string& folder)
{
    const auto plain = fs::path(folder) / "plain";
    if (!fs::exists(fs::path(folder) / mark)) throw rt::Error(folder + " holds no game yet: make all of it first");
    for (const auto& [path, bytes] : part.shipped)
        writeFile(plain / path, bytes);
    for (const auto& [path, file] : part.files) {
        const auto target = plain / placeOf(path);
        const bool shared = path == scaleGridPath || path == imagePlanPath;
        const auto held = shared ? readFile(target) : std::nullopt;
        if (!held) {
            writeFile(target, file.bytes);
            continue;
        }
        const auto joined = rt::merge(rt::amf3::decode(rt::bytesOf(*held)), rt::amf3::decode(file.bytes));
        writeFile(target, rt::amf3::encode(joined));
    }
}

} // namespace content
