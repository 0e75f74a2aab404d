// The names of members. A key is an interned text: two of them are compared as pointers. Keep the ones that code uses
// as static const Key num{"num"}.
#pragma once

#include "runtime/prelude.h"

namespace rt {

class Key
{
public:
    Key() = default; // no key at all, unlike Key("")
    Key(std::string_view text) : entry_(intern(text)) {}
    Key(const char* text) : Key(std::string_view(text)) {}
    Key(const std::string& text) : Key(std::string_view(text)) {}
    Key(const Key& other) : entry_(other.entry_)
    {
        if (entry_) ++entry_->holders;
    }
    Key(Key&& other) noexcept : entry_(std::exchange(other.entry_, nullptr)) {}
    ~Key()
    {
        if (entry_ && --entry_->holders == 0) forget(entry_);
    }
    Key& operator=(Key other) noexcept
    {
        std::swap(entry_, other.entry_);
        return *this;
    }

    // The key of a text that somebody uses already, else none: looking things up adds nothing to the table.
    static Key find(std::string_view text);

    const std::string& text() const;
    std::uint32_t hash() const { return entry_ ? entry_->hash : 0; }
    bool operator==(const Key& other) const { return entry_ == other.entry_; }
    explicit operator bool() const { return entry_; }

    // Position in an array when the text is a plain decimal number ("12", not "012"), else -1.
    int index() const { return entry_ ? entry_->index : -1; }

    static std::size_t count(); // texts in the table, for tests

private:
    struct Entry
    {
        std::uint32_t hash;
        int holders;
        int index;
        std::string text;
    };
    friend struct KeyTable;

    static Entry* intern(std::string_view text);
    static void forget(Entry* entry);

    Entry* entry_ = nullptr;
};

} // namespace rt

template <>
struct std::hash<rt::Key>
{
    std::size_t operator()(const rt::Key& key) const { return key.hash(); }
};
