// Keeps what takes long to make, for every worktree of the machine. Nothing depends on it but the time of a build.
#pragma once

#include "content/make/Feature.h"

#include <filesystem>

namespace content {

// What one state of one feature's code has made. Any thread may use it, and any number of builds at once.
class Cache
{
public:
    Cache() = default; // keeps nothing
    explicit Cache(std::filesystem::path folder);

    std::optional<rt::Bytes> find(std::string_view name) const;
    void keep(std::string_view name, rt::ByteView bytes) const;
    rt::Bytes get(std::string_view name, const std::function<rt::Bytes()>& make) const;
    Files getFiles(Files (*make)()) const;

private:
    std::filesystem::path pathOf(std::string_view name) const;

    std::filesystem::path folder_;
};

template <class Row>
struct Cached
{
    Row row;
    Cache cache; // of the feature that brings it
};

using CacheOf = std::function<Cache(const Feature&)>;
inline Cache noCache(const Feature&) { return {}; }

// The caches in the user's cache folder. A feature's cache is named after all compiled code that the feature can reach,
// among the object files that the list names, one a line. Caches that nobody has used for some days are removed.
CacheOf sharedCaches(const std::string& objectList);

} // namespace content
