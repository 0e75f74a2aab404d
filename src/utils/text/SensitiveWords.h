// The words that nobody may write into the text field over the game: each of their characters becomes a star. The chat
// has a filter of its own.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class SensitiveWords
{
public:
    // A table has the lists of words by the code of their first character, as a text; a word is the list of its
    // UTF-16 codes. The longest words come first: they win.
    static rt::Value wordsToDictionary(const rt::Value& words);
    static void setDictionary(const rt::Value& table); // in place of the one before; null for none

    static std::string filter(std::string_view sentence); // exact matches only
};

} // namespace game
