#include "localserver/Notices.h"

#include "basic/net/NetCCmdType.h"
#include "runtime/display/TextMarkup.h"
#include "runtime/value/Text.h"

namespace server {

using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

std::string coloured(std::string_view name) { return "<font color=\"#d9601a\">" + rt::escapeMarkup(name) + "</font>"; }

std::string filledLine(const Value& text, const Value& names, std::string (*shown)(std::string_view) = &coloured)
{
    std::string line(text.text());
    for (const auto& [hole, name] : names.entries())
        line = rt::replaceAll(line, "[" + hole.text() + "]", shown(rt::toText(name)));
    return line;
}

} // namespace

std::string systemLine(const Realm& realm, const Key& textKey, const Value& names)
{
    return filledLine(realm.content().table("language")[textKey], names);
}

std::string systemLine(const Player& reader, const Key& textKey, const Value& names)
{
    return filledLine(reader.texts("language")[textKey], names);
}

std::string plainLine(const Player& reader, const Key& textKey, const Value& names)
{
    return filledLine(reader.texts("language")[textKey], names, &rt::plainText);
}

std::string filled(std::string text, const Value& names)
{
    for (const auto& [hole, name] : names.entries())
        text = rt::replaceAll(text, "[" + hole.text() + "]", rt::toText(name));
    return text;
}

void tellInChat(Player player, const std::string& line)
{
    if (!line.empty()) player.signal(NetCCmdType::CHATTING, rt::record({{"sys", line}, {"ts", player.now()}}));
}

void notify(Player player, const Key& textKey, const Value& names, bool afterFight)
{
    tellInChat(player, systemLine(player, textKey, names));
    const std::string line = plainLine(player, textKey, names); // no tags fly
    if (!line.empty())
        player.signal(NetCCmdType::WORLD_NOTICE, rt::record({{"msg", line}, {afterFight ? "afterFight" : "fly", 1}}));
}

} // namespace server
