/*
 * Looks texts up by key and fills in the bracketed names they hold.
 */
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"

#include "runtime/value/Text.h"
#include "utils/Missing.h"

namespace game {

std::string ConLanguageBase::getLanguage(const rt::Key& key, const rt::Value& replaceObj)
{
    const rt::Value text = BINlanguage::getKeyByNode(key);
    if (text.truthy()) return getReplaceStr(text.text(), replaceObj);
    // Some callers pass either a key or finished words.
    const auto isOfAKey = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
    // The first letter is tested so that an empty key or a plain number such as "120" is not noted
    // as missing.
    if (std::ranges::all_of(key.text(), isOfAKey) && std::isalpha(key.text()[0])) Missing::note("text", key.text());
    return key.text();
}

bool ConLanguageBase::isLanguageExist(const rt::Key& key) { return BINlanguage::getKeyByNode(key).truthy(); }

std::string ConLanguageBase::getReplaceStr(std::string_view text, const rt::Value& replaceObj)
{
    constexpr int times = 5;
    std::string filled(text);
    // Members are filled in turn, so a value that holds a later member's bracketed name has that
    // filled too.
    for (const auto& [key, value] : replaceObj.entries())
        for (int i = 0; i < times; ++i)
            filled = rt::replaceFirst(filled, "[" + key.text() + "]", rt::toText(value));
    return filled;
}

} // namespace game
