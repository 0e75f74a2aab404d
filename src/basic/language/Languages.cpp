#include "basic/language/Languages.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/configure/Configures.h"

namespace game {

namespace {

rt::Value texts()
{
    static const rt::Key language{"language"};
    return Configures::getConfigure(language, Languages::NAME);
}

std::string find(const rt::Key& key) { return rt::toText(texts()[key].orElse("")); }

} // namespace

std::string Languages::getLanguage(const rt::Key& key, const rt::Value& replaceObj)
{
    const auto text = find(key);
    return text.empty() ? key.text() : getReplaceStr(text, replaceObj);
}

bool Languages::isLanguageExist(const rt::Key& key) { return !find(key).empty(); }

int Languages::ver() { return rt::toInt(texts()["ver"]); }

std::string Languages::getReplaceStr(std::string_view text, const rt::Value& replaceObj)
{
    constexpr int times = 5;
    std::string filled(text);
    for (const auto& [key, value] : replaceObj.entries())
        for (int i = 0; i < times; ++i)
            filled = rt::replaceFirst(filled, "[" + key.text() + "]", rt::toText(value));
    return filled;
}

} // namespace game
