#include "utils/text/SensitiveWords.h"

#include "runtime/value/Sort.h"

namespace game {

namespace {

using Table = std::unordered_map<char16_t, std::vector<std::u16string>>;

Table& table()
{
    static auto& one = *new Table;
    return one;
}

std::size_t lengthOfWordAt(std::u16string_view text)
{
    const auto words = table().find(text.front());
    if (words == table().end()) return 0;
    for (const auto& word : words->second)
        if (text.starts_with(word)) return word.size();
    return 0;
}

} // namespace

rt::Value SensitiveWords::wordsToDictionary(const rt::Value& words)
{
    const rt::Value dictionary = rt::record(), known = rt::record();
    for (const auto& word : words.items()) {
        const std::u16string codes = rt::toUnits(rt::toText(word));
        if (codes.empty() || known.has(rt::toText(word))) continue;
        known.set(rt::toText(word), true);
        const rt::Key first = rt::toText(int(codes.front()));
        if (!dictionary.has(first)) dictionary.set(first, rt::array());
        dictionary[first].push(rt::array({codes.begin(), codes.end()}));
    }
    for (const auto& [first, list] : dictionary.entries())
        rt::sortBy(list, [](const rt::Value& word) { return word.size(); }, rt::Order::falling);
    return dictionary;
}

void SensitiveWords::setDictionary(const rt::Value& dictionary)
{
    table().clear();
    for (const auto& [first, list] : dictionary.entries())
        for (const auto& codes : list.items()) {
            std::u16string word;
            for (const auto& code : codes.items())
                word += char16_t(rt::toInt(code));
            if (!word.empty()) table()[char16_t(rt::toInt(rt::Value(first)))].push_back(std::move(word));
        }
}

std::string SensitiveWords::filter(std::string_view sentence)
{
    if (table().empty()) return std::string(sentence);
    std::u16string text = rt::toUnits(sentence);
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t length = lengthOfWordAt(std::u16string_view(text).substr(at));
        std::fill_n(text.begin() + std::ptrdiff_t(at), length, u'*');
        at += std::max<std::size_t>(length, 1);
    }
    return rt::fromUnits(text);
}

} // namespace game
