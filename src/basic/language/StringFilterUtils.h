// Forbidden words in what players write to each other and in the names that they choose. What comes back is in lower
// case with each such word replaced, so a screen can send it, or refuse a text that does not come back as it was.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class StringFilterUtils : public rt::Counted
{
public:
    static StringFilterUtils& instance() { return rt::singleton<StringFilterUtils>(); }
    static constexpr auto NAME = "StringFilterUtils";

    void setup(); // after each login; keeps the words it has when there are no others

    // Until the first setup every text comes back as it is. Longer words go first: from charNum UTF-16 units, 0 for the
    // longest that can fit, down to one, or that length only.
    std::string stringFilter(std::string_view text, int charNum = 0, bool next = true) const;

private:
    friend StringFilterUtils& rt::singleton<StringFilterUtils>();
    StringFilterUtils() = default;

    struct Hash : std::hash<std::u16string_view>
    {
        using is_transparent = void;
    };
    using Words = std::unordered_map<std::u16string, std::u16string, Hash, std::equal_to<>>; // and what replaces them
    std::u16string replaceWords(std::u16string_view text, std::size_t length) const;

    std::vector<Words> filterKeys_; // by length
};

} // namespace game
