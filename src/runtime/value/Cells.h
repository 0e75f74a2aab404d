// What stands behind a Value: for the codecs that build trees at full speed. Everybody else uses Value.
#pragma once

#include "runtime/value/Value.h"

namespace rt::detail {

struct TextCell : Cell
{
    std::uint32_t length;
    char* bytes() { return reinterpret_cast<char*>(this + 1); }
    const char* bytes() const { return reinterpret_cast<const char*>(this + 1); }
};

struct ArrayCell : Cell
{
    Walk* walks = nullptr;
    std::vector<Value> items;

    void inserted(std::uint32_t index);
    void removed(std::uint32_t index);
};

// Members stand in the order in which they were added. An erased one leaves a gap (an empty key) that is closed later,
// so that walks keep their place. Records of more than a few members find theirs through a table of positions.
struct RecordCell : Cell
{
    static constexpr std::uint32_t scanned = 8;

    std::uint32_t live = 0;
    Walk* walks = nullptr;
    std::vector<Entry> members;
    std::unique_ptr<std::vector<std::uint32_t>> table; // positions plus one, by the keys' hashes
    Key className;

    Entry* find(const Key& key)
    {
        if (table) return findInTable(key);
        for (Entry& member : members)
            if (member.key == key) return key ? &member : nullptr;
        return nullptr;
    }
    void set(const Key& key, Value value);
    void erase(const Key& key);
    void clear();
    void buildTable(); // after members were filled directly; needs live to be right

private:
    Entry* findInTable(const Key& key);
    void enter(std::uint32_t position);
    void closeGaps();
};

struct FunctionCell;

// The door to the private side of Value.
struct Access
{
    static Value take(Kind kind, const void* cell) { return Value(kind, cell); } // takes over the count of a new cell
    static const void* pointer(const Value& value) { return value.payload_.pointer; }
    static ArrayCell* array(const Value& value)
    {
        return value.isArray() ? static_cast<ArrayCell*>(const_cast<void*>(pointer(value))) : nullptr;
    }
    static RecordCell* record(const Value& value)
    {
        return value.isRecord() ? static_cast<RecordCell*>(const_cast<void*>(pointer(value))) : nullptr;
    }
};

} // namespace rt::detail
