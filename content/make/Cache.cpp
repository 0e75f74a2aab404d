#include "content/make/Cache.h"

#include "content/art/Lettering.h"
#include "content/make/Atlas.h"
#include "content/make/CodeSums.h"
#include "content/make/Disk.h"
#include "content/make/Sounds.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/ByteBuffer.h"

#include <dlfcn.h>
#include <sstream>

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr auto keptFor = std::chrono::days(4);
constexpr std::size_t sumSize = 10; // the digits of the checksum that stands before the bytes

std::string sumOf(rt::ByteView bytes)
{
    auto sum = std::to_string(rt::digest::crc32(bytes));
    sum.resize(sumSize, ' ');
    return sum;
}

// The name under which the linker knows a function or a constant of this program.
std::string symbolAt(auto* address)
{
    Dl_info found{};
    if (!dladdr(reinterpret_cast<const void*>(address), &found) || !found.dli_sname)
        throw rt::Error("a feature is not declared extern");
    return found.dli_sname;
}

fs::path cacheFolder()
{
    if (const char* named = std::getenv("XDG_CACHE_HOME"); named && *named) return fs::path(named) / "vermilion";
    const char* home = std::getenv("HOME");
    return home ? fs::path(home) / ".cache/vermilion" : fs::path();
}

void removeUnused(const fs::path& folder)
{
    std::error_code ignored; // another build may be doing the same
    for (const auto& cache : fs::directory_iterator(folder, ignored))
        if (const auto used = cache.last_write_time(ignored); used < fs::file_time_type::clock::now() - keptFor)
            fs::remove_all(cache, ignored);
}

} // namespace

Cache::Cache(fs::path folder) : folder_(std::move(folder))
{
    std::error_code failed;
    fs::create_directories(folder_, failed);
    fs::last_write_time(folder_, fs::file_time_type::clock::now(), failed);
    if (failed) folder_.clear();
}

std::optional<rt::Bytes> Cache::find(std::string_view name) const
{
    const auto held = folder_.empty() ? std::nullopt : readFile(pathOf(name));
    if (!held || held->size() < sumSize) return {};
    const auto bytes = rt::bytesOf(*held).subspan(sumSize);
    if (!held->starts_with(sumOf(bytes))) return {}; // half written, by this build's neighbour or before a crash
    return rt::Bytes(bytes.begin(), bytes.end());
}

void Cache::keep(std::string_view name, rt::ByteView bytes) const
{
    if (folder_.empty()) return;
    try {
        writeFile(pathOf(name), rt::bytesOf(sumOf(bytes).append(bytes.begin(), bytes.end())));
    } catch (const std::exception&) { // a full cache only costs time
    }
}

rt::Bytes Cache::get(std::string_view name, const std::function<rt::Bytes()>& make) const
{
    if (auto held = find(name)) return std::move(*held);
    auto made = make();
    keep(name, made);
    return made;
}

Files Cache::getFiles(Files (*make)()) const
{
    const auto rows = rt::amf3::decode(get("the files", [&] {
        const auto made = rt::array();
        for (auto& [path, file] : make())
            made.push(rt::array({path, rt::Value(rt::make<rt::ByteBuffer>(file.bytes)), file.compressed, file.single}));
        return rt::amf3::encode(made);
    }));
    Files files;
    for (const auto& row : rows.items()) {
        const auto bytes = row[1].as<rt::ByteBuffer>()->view();
        files.emplace(row[0].text(), File{{bytes.begin(), bytes.end()}, row[2].truthy(), row[3].truthy()});
    }
    return files;
}

fs::path Cache::pathOf(std::string_view name) const { return folder_ / rt::digest::md5(rt::bytesOf(name)); }

CacheOf sharedCaches(const std::string& objectList)
{
    const auto folder = cacheFolder();
    if (folder.empty()) return noCache;
    removeUnused(folder);

    std::vector<std::string> objects;
    std::istringstream lines(readFile(objectList).value_or(""));
    for (std::string line; std::getline(lines, line);)
        if (line.ends_with(".o")) objects.push_back(line);
    const auto code = std::make_shared<CodeSums>(objects);
    const auto tools = rt::textOf(cairo_version_string(), fs::file_size(art::typefaceFile()));
    return [=](const Feature& feature) {
        const auto sum = code->reachedFrom({symbolAt(&feature), symbolAt(&addAtlases), symbolAt(&addSounds)});
        return Cache(folder / rt::textOf(feature.name, "-", rt::digest::md5(rt::bytesOf(sum + tools))));
    };
}

} // namespace content
