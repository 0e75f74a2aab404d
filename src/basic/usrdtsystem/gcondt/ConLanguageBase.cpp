#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"

#include "runtime/value/Text.h"

namespace game {

std::string ConLanguageBase::getLanguage(const rt::Key& key, const rt::Value& replaceObj)
{
    const rt::Value text = BINlanguage::getKeyByNode(key);
    return text.truthy() ? getReplaceStr(text.text(), replaceObj) : key.text();
}

bool ConLanguageBase::isLanguageExist(const rt::Key& key) { return BINlanguage::getKeyByNode(key).truthy(); }

std::string ConLanguageBase::getReplaceStr(std::string_view text, const rt::Value& replaceObj)
{
    constexpr int times = 5;
    std::string filled(text);
    for (const auto& [key, value] : replaceObj.entries())
        for (int i = 0; i < times; ++i)
            filled = rt::replaceFirst(filled, "[" + key.text() + "]", rt::toText(value));
    return filled;
}

} // namespace game
