/*
 * Turns index entries into short arrays and back, field by field in a fixed order that each pair
 * of functions shares, and finds which packs hold a given stretch of bytes.
 */
#include "utils/resource/ResourceEntry.h"

#include "runtime/value/Convert.h"

namespace game {

namespace {

std::uint32_t wide(const rt::Value& value) { return std::uint32_t(rt::toInt64(value)); }

} // namespace

rt::Value toValue(const MasterEntry& entry)
{
    return rt::array(
        {entry.version, entry.unread, entry.clients, entry.flags, entry.downloadSize, entry.size, entry.revision});
}

MasterEntry masterEntry(const rt::Value& array)
{
    return {wide(array[0]), wide(array[1]), wide(array[2]),     rt::toInt(array[3]),
            wide(array[4]), wide(array[5]), rt::toInt(array[6])};
}

rt::Value toValue(const LocalEntry& entry)
{
    return rt::array({entry.version, entry.revision, entry.flags, entry.offset, entry.size});
}

LocalEntry localEntry(const rt::Value& array)
{
    return {wide(array[0]), rt::toInt(array[1]), rt::toInt(array[2]), rt::toInt64(array[3]), rt::toInt64(array[4])};
}

std::string packPath(std::size_t pack) { return rt::textOf("res/pack", pack); }

std::vector<PackSlice> packSlices(std::span<const std::uint64_t> packSizes, std::uint64_t offset, std::uint64_t length)
{
    std::vector<PackSlice> slices;
    // With packs of 100 and 50 bytes, offset 90 and length 20 give {0, 90, 10} and {1, 0, 10}.
    for (std::size_t pack = 0; pack < packSizes.size() && length > 0; ++pack) {
        if (offset >= packSizes[pack]) {
            offset -= packSizes[pack];
            continue;
        }
        const auto part = std::min(length, packSizes[pack] - offset);
        slices.push_back({pack, offset, part});
        length -= part;
        offset = 0;
    }
    // Bytes left over lie behind the last pack; the pieces found so far are dropped, so a caller
    // never gets half a resource.
    if (length > 0) slices.clear();
    return slices;
}

} // namespace game
