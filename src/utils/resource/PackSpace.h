// The free places in the pack of downloaded resources.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class PackSpace
{
public:
    PackSpace() = default;
    explicit PackSpace(const rt::Value& spaceList); // pairs of offset and size, as the saved index holds them
    rt::Value toValue() const;

    void add(std::int64_t offset, std::int64_t size);

    // Where so many bytes go: into the first place that is large enough, else into the one at the end of the pack,
    // which then grows, else behind the end.
    std::int64_t placeFor(std::int64_t length, std::int64_t packEnd) const;
    void fill(std::int64_t offset, std::int64_t length); // what was written at such a place

private:
    std::map<std::int64_t, std::int64_t> sizes_; // by offset; two places never touch
};

} // namespace game
