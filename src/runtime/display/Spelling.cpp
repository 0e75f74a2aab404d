#include "runtime/display/Spelling.h"

#include "runtime/value/Text.h"

namespace rt {

namespace {

using Pair = std::array<char32_t, 2>; // a single sign has 0 as its second

std::map<Pair, Pair>& words()
{
    static std::map<Pair, Pair> all;
    return all;
}

std::u32string& shared()
{
    static std::u32string signs;
    return signs;
}

bool tellsItsScript(char32_t sign) { return words().contains({sign, 0}) && shared().find(sign) == shared().npos; }

} // namespace

void setSpelling(std::string_view from, std::string_view to, std::string_view ofBothScripts)
{
    words().clear();
    shared() = toCodePoints(ofBothScripts);
    const std::u32string written = toCodePoints(from), shown = toCodePoints(to);
    if (written.size() != shown.size()) return;
    for (std::size_t i = 0; i < written.size(); i += 2) {
        const bool isPair = i + 1 < written.size() && written[i + 1] != ' ';
        words().emplace(Pair{written[i], isPair ? written[i + 1] : 0}, Pair{shown[i], isPair ? shown[i + 1] : 0});
        i += isPair;
    }
}

std::u32string respelled(std::u32string text)
{
    const bool isToChange = std::ranges::any_of(text, &tellsItsScript);
    for (std::size_t i = 0; !words().empty() && i < text.size(); ++i) {
        auto word = i + 1 < text.size() ? words().find({text[i], text[i + 1]}) : words().end();
        if (word == words().end() && isToChange) word = words().find({text[i], 0});
        if (word == words().end()) continue;
        text[i] = word->second[0];
        if (word->second[1]) text[++i] = word->second[1];
    }
    return text;
}

std::string respelled(std::string_view text) { return fromCodePoints(respelled(toCodePoints(text))); }

} // namespace rt
