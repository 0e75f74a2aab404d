/*
 * Keeps one counted entry for each distinct text, so that keys of equal text share a pointer.
 * Interning hashes the text, walks the slots from its home and either adds a holder to the entry
 * found or puts a new one in the empty slot reached. When the last holder goes, the entry is taken
 * out and deleted. A search ends at the first empty slot, so the table must keep some free and no
 * removal may leave a hole within a run.
 */
#include "runtime/value/Key.h"

#include "runtime/value/Text.h"

namespace rt {

// Open addressing over the entries' own hashes. Never destroyed: keys live in static objects of many files.
struct KeyTable
{
    using Entry = Key::Entry;

    static KeyTable& instance()
    {
        static auto& table = *new KeyTable;
        return table;
    }

    static std::uint32_t hashOf(std::string_view text)
    {
        // The length goes in because the last bytes are padded with zeros: without it, a text and
        // the same text with a zero byte behind it could hash alike.
        std::uint64_t hash = 0x9E3779B97F4A7C15u ^ text.size();
        for (; text.size() >= 8; text.remove_prefix(8)) {
            std::uint64_t word;
            std::memcpy(&word, text.data(), 8);
            hash = (hash ^ word) * 0x9FB21C651E98DF25u;
            hash ^= hash >> 32;
        }
        std::uint64_t rest = 0;
        if (!text.empty()) std::memcpy(&rest, text.data(), text.size()); // an empty view may have no address
        hash = (hash ^ rest) * 0x9FB21C651E98DF25u;
        return std::uint32_t(hash >> 32) ^ std::uint32_t(hash);
    }

    // The slot that holds the text, or the empty one where it belongs.
    std::size_t slotOf(std::string_view text, std::uint32_t hash) const
    {
        std::size_t slot = hash & mask();
        while (slots[slot] && (slots[slot]->hash != hash || slots[slot]->text != text))
            slot = (slot + 1) & mask();
        return slot;
    }

    void grow()
    {
        // From here on mask() goes by the doubled size. The entries are known to differ, so any
        // free slot behind the home will do.
        auto old = std::exchange(slots, std::vector<Entry*>(slots.size() * 2));
        for (Entry* entry : old) {
            if (!entry) continue;
            std::size_t slot = entry->hash & mask();
            while (slots[slot])
                slot = (slot + 1) & mask();
            slots[slot] = entry;
        }
    }

    void erase(Entry* entry)
    {
        // The entry must stand in the table, or this walk finds no end.
        std::size_t gap = entry->hash & mask();
        while (slots[gap] != entry)
            gap = (gap + 1) & mask();
        // Close the gap with later entries that may stand there, so that every search still finds its way.
        for (std::size_t next = (gap + 1) & mask(); slots[next]; next = (next + 1) & mask()) {
            const std::size_t home = slots[next]->hash & mask();
            // An entry may move only if the gap is not before its home. With the gap at 5 and the
            // next at 6, one whose home is 5 moves, one whose home is 6 stays. Masked distances
            // hold across the table's end too.
            if (((next - home) & mask()) >= ((next - gap) & mask())) slots[std::exchange(gap, next)] = slots[next];
        }
        slots[gap] = nullptr;
        --used;
    }

    // Stands in for a remainder only while the size is a power of two: 4096 at first, then
    // doubled.
    std::size_t mask() const { return slots.size() - 1; }

    std::vector<Entry*> slots = std::vector<Entry*>(4096);
    std::size_t used = 0;
};

Key::Entry* Key::intern(std::string_view text)
{
    auto& table = KeyTable::instance();
    const auto hash = KeyTable::hashOf(text);
    auto slot = table.slotOf(text, hash);
    if (auto* known = table.slots[slot]) {
        ++known->holders;
        return known;
    }
    if (table.used * 2 >= table.slots.size()) {
        table.grow();
        // Growing has moved the entries, so the slot found before means nothing now.
        slot = table.slotOf(text, hash);
    }
    ++table.used;
    return table.slots[slot] = new Entry{hash, 1, plainIndex(text), std::string(text)};
}

Key Key::find(std::string_view text)
{
    const auto& table = KeyTable::instance();
    Key key;
    key.entry_ = table.slots[table.slotOf(text, KeyTable::hashOf(text))];
    if (key.entry_) ++key.entry_->holders;
    return key;
}

void Key::forget(Entry* entry)
{
    // Erasing reads the entry's hash, so it comes before the delete.
    KeyTable::instance().erase(entry);
    delete entry;
}

const std::string& Key::text() const
{
    static const auto& none = *new std::string;
    return entry_ ? entry_->text : none;
}

std::size_t Key::count() { return KeyTable::instance().used; }

} // namespace rt
