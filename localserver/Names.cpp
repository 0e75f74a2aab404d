#include "localserver/Names.h"

#include "basic/usrdtsystem/rules/Training.h"
#include "runtime/value/Text.h"

namespace server {

using rt::Value;

std::string decentText(const Player& player, const Value& typed, int longest)
{
    const std::string text(typed.text()), lower = rt::lowerCase(text);
    if (rt::unitCount(text) > longest) refuse("the text is too long", "refusal_tooLong");
    for (const Value words : player.tables().table("keywords")["data"].items())
        for (const auto& [word, replacement] : words.entries())
            if (lower.find(word.text()) != lower.npos)
                refuse("the text holds a forbidden word", "refusal_forbiddenWord");
    return text;
}

std::string freeName(const Player& player, const Value& typed, int longest, const std::vector<std::string>& taken)
{
    const std::string name = decentText(player, typed, longest);
    if (name.empty() || !game::rules::isPlainName(name) || rt::trim(name) != name)
        refuse("that is no name", "refusal_noName");
    if (isAmongNames(name, taken)) refuse("the name is taken", "refusal_nameTaken", rt::record({{"name", name}}));
    return name;
}

bool isAmongNames(std::string_view name, const std::vector<std::string>& names)
{
    return std::ranges::count(names, rt::lowerCase(name), [](const std::string& one) { return rt::lowerCase(one); });
}

} // namespace server
