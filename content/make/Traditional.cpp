#include "content/make/Traditional.h"

#include "runtime/value/Text.h"

#include <opencc/SimpleConverter.hpp>

namespace content {

namespace {

using rt::Value;

// All that stands under such a key, however deep in the table, is no text for the player alone.
using Place = std::pair<std::string_view, std::string_view>;
constexpr Place kept[]{
    {"fightSkill", "type"},        // of an action, for the rules
    {"fightSkill", "motion"},      // likewise
    {"language", "fight_yishang"}, // these two choose a picture
    {"language", "fight_qusan"},
    {"basicPub", "iconFace"}, // the names of emoticons travel in chat lines, to players of either language
};

// Where one simplified sign stands for several, and the dictionary takes the wrong one.
constexpr std::pair<const char*, const char*> corrections[]{{"嶽", "岳"},       {"罈", "壇"},     {"出徵", "出征"},
                                                            {"]天后", "]天後"}, {"勤于", "勤於"}, {"發魔", "髮魔"},
                                                            {"書檯", "書臺"},   {"複命", "覆命"}, {"一隻差", "一只差"}};
constexpr std::string_view surnames[]{"范", "于", "余"}; // alone they are never the words that look alike

bool isPlain(std::string_view text)
{
    return std::ranges::all_of(text, [](unsigned char sign) { return sign < 0x80; });
}

Value converted(std::string_view table, const Value& value)
{
    if (value.isText()) return inTraditional(std::string(value.text()));
    if (!value.isArray() && !value.isRecord()) return value;
    const Value copy = value.isArray() ? rt::array() : rt::record();
    if (value.isArray())
        for (const Value member : value.items())
            copy.push(converted(table, member));
    else
        for (const auto& [key, member] : value.entries())
            copy.set(key, std::ranges::count(kept, Place(table, key.text())) ? rt::deepCopy(member)
                                                                             : converted(table, member));
    return copy;
}

} // namespace

std::string inTraditional(const std::string& text)
{
    static const opencc::SimpleConverter converter("s2tw.json"); // Taiwan's forms, but not its other words
    if (isPlain(text) || std::ranges::count(surnames, text)) return text;
    std::string result = converter.Convert(text);
    for (const auto& [wrong, right] : corrections)
        result = rt::replaceAll(result, wrong, right);
    return result;
}

Value inTraditional(std::string_view name, const Value& table) { return converted(name, table); }

} // namespace content
