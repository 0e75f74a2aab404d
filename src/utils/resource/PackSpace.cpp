/*
 * Keeps the free places of a pack as a sorted map and joins neighbours when one is added. A writer
 * asks placeFor for an offset and then passes that same offset to fill.
 */
#include "utils/resource/PackSpace.h"

#include "runtime/value/Convert.h"

namespace game {

PackSpace::PackSpace(const rt::Value& spaceList)
{
    // Goes through add, so places that touch are joined and invalid pairs dropped.
    for (const rt::Value slot : spaceList.items())
        add(rt::toInt64(slot[0]), rt::toInt64(slot[1]));
}

rt::Value PackSpace::toValue() const
{
    const auto list = rt::array();
    for (const auto& [offset, size] : sizes_)
        list.push(rt::array({offset, size}));
    return list;
}

void PackSpace::add(std::int64_t offset, std::int64_t size)
{
    if (offset < 0 || size <= 0) return;
    std::int64_t end = offset + size;
    // Joins on both sides: with 0+10 and 20+5 free, adding 10+10 leaves the single place 0+25.
    auto next = sizes_.upper_bound(offset);
    if (next != sizes_.begin())
        if (const auto before = std::prev(next); before->first + before->second >= offset) {
            offset = before->first;
            next = before;
        }
    while (next != sizes_.end() && next->first <= end) {
        end = std::max(end, next->first + next->second);
        next = sizes_.erase(next);
    }
    sizes_[offset] = end - offset;
}

std::int64_t PackSpace::placeFor(std::int64_t length, std::int64_t packEnd) const
{
    const auto fitting = std::ranges::find_if(sizes_, [&](const auto& slot) { return slot.second >= length; });
    if (fitting != sizes_.end()) return fitting->first;
    if (!sizes_.empty())
        if (const auto& [offset, size] = *sizes_.rbegin(); offset + size == packEnd) return offset;
    return packEnd;
}

void PackSpace::fill(std::int64_t offset, std::int64_t length)
{
    const auto slot = sizes_.extract(offset);
    // Writing 4 bytes into 20+10 leaves 24+6; a length that reaches the end of the place or passes
    // it leaves nothing.
    if (slot && slot.mapped() > length) sizes_[offset + length] = slot.mapped() - length;
}

} // namespace game
