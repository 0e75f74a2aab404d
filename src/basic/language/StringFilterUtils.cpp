#include "basic/language/StringFilterUtils.h"

#include "basic/verifying/BanHaoVerifying.h"
#include "runtime/value/Text.h"
#include "utils/configure/Configures.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

constexpr std::size_t mostStars = 7, fewestStars = 2; // a single character shows two

} // namespace

void StringFilterUtils::setup()
{
    const rt::Value table = BanHaoVerifying::isKeyWordSprcial()
                                ? Resources::readData(NAME, "cfgs/keywords.cfg", DataType::stringObject)
                                : Configures::getConfigure("keywords", NAME);
    if (!table.truthy()) return;
    filterKeys_.clear();
    for (int length = 0; length < table["data"].size(); ++length) {
        Words& words = filterKeys_.emplace_back();
        for (const auto& [word, replacement] : table["data"][length].entries())
            words.emplace(rt::toUnits(word.text()), rt::toUnits(replacement.text()));
    }
}

std::string StringFilterUtils::stringFilter(std::string_view text, int charNum, bool next) const
{
    const int longest = int(filterKeys_.size()) - 1;
    if (charNum < 0 || charNum > longest || text.empty()) return std::string(text);
    std::string filtered(text);
    for (int length = charNum ? charNum : std::min(rt::unitCount(text), longest); length > 0; --length) {
        filtered = rt::fromUnits(replaceWords(rt::toUnits(rt::lowerCase(filtered)), std::size_t(length)));
        if (!next) break;
    }
    return filtered;
}

std::u16string StringFilterUtils::replaceWords(std::u16string_view text, std::size_t length) const
{
    const Words& words = filterKeys_[length];
    std::u16string result;
    for (std::size_t at = 0; at < text.size();) {
        const auto word = words.find(text.substr(at, length));
        if (word == words.end()) {
            result += text[at++];
            continue;
        }
        const std::u16string& replacement = word->second;
        result += replacement.empty() ? std::u16string(std::clamp(length, fewestStars, mostStars), u'*') : replacement;
        at += length;
    }
    return result;
}

} // namespace game
