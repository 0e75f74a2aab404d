// How resources are listed, and how their bytes lie in the pack files.
//
// The master list, the configuration "resList", names the present version of everything; one local index stands in the
// application directory and one in the storage directory, both as "res/resList.obj". Each maps keys to short arrays.
#pragma once

#include "runtime/value/Value.h"

namespace game {

inline constexpr std::string_view resourceListPath = "res/resList.obj";

// Single and compressed mean the same in the master list and in a local index; the first bit does not.
enum ResourceFlag
{
    masterForce = 1,    // fetch it whenever the local version differs
    localStore = 1,     // the copy lies in the storage directory
    resourceSingle = 2, // a file of its own, "res/" and its key, not a part of a pack
    resourceCompressed = 4,
    masterWhenMissing = 8, // fetch it only when there is no copy at all
};

struct MasterEntry
{
    std::uint32_t version = 0;
    std::uint32_t unread = 0;  // carried along
    std::uint32_t clients = 0; // lowest client number in the low half, highest in the high half; 0 is every client
    int flags = masterForce;
    std::uint32_t downloadSize = 0, size = 0;
    std::int32_t revision = 0; // of two local copies the one with the greater revision is read

    bool operator==(const MasterEntry&) const = default;
};
rt::Value toValue(const MasterEntry& entry);
MasterEntry masterEntry(const rt::Value& array);

struct LocalEntry
{
    static constexpr std::int64_t nowhere = -1, deleted = -1;

    std::uint32_t version = 0;
    std::int32_t revision = 0;
    int flags = 0;
    std::int64_t offset = nowhere; // over all packs laid end to end
    std::int64_t size = deleted;

    bool operator==(const LocalEntry&) const = default;
};
rt::Value toValue(const LocalEntry& entry);
LocalEntry localEntry(const rt::Value& array);

// The shipped packs are "res/pack0", "res/pack1" and so on. A resource may end in the next one.
std::string packPath(std::size_t pack);
struct PackSlice
{
    std::size_t pack = 0;
    std::uint64_t offset = 0, length = 0; // inside that pack

    bool operator==(const PackSlice&) const = default;
};
std::vector<PackSlice> packSlices(std::span<const std::uint64_t> packSizes, std::uint64_t offset,
                                  std::uint64_t length); // none when a part of it lies behind the last pack

} // namespace game
