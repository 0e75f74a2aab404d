#include "runtime/display/TextMarkup.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

#include <charconv>

namespace rt {

namespace {

constexpr std::string_view endOfColor = "</#>";

// Six digits, behind "0x" or not.
std::optional<std::uint32_t> readColor(std::string_view text)
{
    if (text.starts_with("0x") || text.starts_with("0X")) text.remove_prefix(2);
    std::uint32_t color = 0;
    const auto end = std::from_chars(text.data(), text.data() + text.size(), color, 16).ptr;
    if (text.size() != 6 || end != text.data() + 6) return {};
    return color;
}

void add(TextRuns& runs, std::string_view text, const TextLook& look)
{
    if (text.empty()) return;
    if (!runs.empty() && runs.back().look == look)
        runs.back().text += text;
    else
        runs.push_back({std::string(text), look});
}

// --- Colours: first all tags are found and paired, then the text is cut at those that have a partner.
struct ColorTag
{
    std::size_t begin, end;
    std::optional<std::uint32_t> color; // none: an end
    bool paired = false;
};

std::vector<ColorTag> findColorTags(std::string_view text)
{
    std::vector<ColorTag> tags;
    std::vector<std::size_t> open;
    for (auto at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
        if (text.substr(at).starts_with(endOfColor)) {
            if (open.empty()) continue;
            tags[open.back()].paired = true;
            open.pop_back();
            tags.push_back({at, at + endOfColor.size(), {}, true});
        } else if (text.substr(at).starts_with("<#")) {
            const auto end = text.substr(0, at + 11).find('>', at); // no tag is longer than "<#0x123456>"
            if (end == text.npos) continue;
            const auto color = readColor(text.substr(at + 2, end - at - 2));
            if (!color) continue;
            open.push_back(tags.size());
            tags.push_back({at, end + 1, color});
        }
    }
    return tags;
}

// --- Font tags
struct FontTag
{
    std::string name; // in small letters, "/" included
    std::vector<std::pair<std::string, std::string>> attributes;
};

// What stands between "<" and ">": a name, then attributes whose values may be quoted.
FontTag readTag(std::string_view text)
{
    const auto isBlank = [](char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; };
    const auto takeWhile = [&](auto accepts) {
        const auto end = std::ranges::find_if_not(text, accepts);
        const auto word = text.substr(0, std::size_t(end - text.begin()));
        text.remove_prefix(word.size());
        return word;
    };
    const auto isName = [&](char c) { return !isBlank(c) && c != '='; };

    FontTag tag{lowerCase(takeWhile(isName)), {}};
    while (true) {
        takeWhile([&](char c) { return !isName(c); });
        if (text.empty()) return tag;
        const auto name = lowerCase(takeWhile(isName));
        takeWhile([&](char c) { return isBlank(c) || c == '='; });
        const char quote = text.empty() ? '\0' : text[0];
        if (quote == '"' || quote == '\'') {
            text.remove_prefix(1);
            tag.attributes.emplace_back(name, takeWhile([&](char c) { return c != quote; }));
            if (!text.empty()) text.remove_prefix(1);
        } else {
            tag.attributes.emplace_back(name, takeWhile([&](char c) { return !isBlank(c); }));
        }
    }
}

TextLook changed(TextLook look, const FontTag& tag)
{
    for (const auto& [name, value] : tag.attributes) {
        if (name == "color")
            look.color = readColor(value.starts_with('#') ? value.substr(1) : value).value_or(look.color);
        if (name == "face") look.font = value;
        if (name == "size") look.size = finiteOr(Value(value), look.size);
    }
    return look;
}

std::string readSigns(std::string_view text) { return replaceAll(replaceAll(text, "&lt;", "<"), "&amp;", "&"); }

} // namespace

TextRuns readColors(std::string_view text, const TextLook& look)
{
    TextRuns runs;
    std::vector<std::uint32_t> colors{look.color};
    std::size_t done = 0;
    const auto addUntil = [&](std::size_t end) {
        auto colored = look;
        colored.color = colors.back();
        add(runs, text.substr(done, end - done), colored);
    };
    for (const auto& tag : findColorTags(text)) {
        if (!tag.paired) continue;
        addUntil(tag.begin);
        done = tag.end;
        if (tag.color)
            colors.push_back(*tag.color);
        else
            colors.pop_back();
    }
    addUntil(text.size());
    if (runs.empty()) runs.push_back({"", look});
    return runs;
}

std::string plainText(std::string_view text) { return replaceAll(text, "<", "<\u200B"); }

TextRuns readFontTags(std::string_view text, const TextLook& look)
{
    TextRuns runs;
    std::vector<TextLook> looks{look};
    while (!text.empty()) {
        const auto begin = std::min(text.find('<'), text.size()), end = text.find('>', begin);
        if (end == text.npos) break;
        add(runs, readSigns(text.substr(0, begin)), looks.back());
        const auto tag = readTag(text.substr(begin + 1, end - begin - 1));
        text.remove_prefix(end + 1);
        if (tag.name == "font")
            looks.push_back(changed(looks.back(), tag));
        else if (tag.name == "/font" && looks.size() > 1)
            looks.pop_back();
    }
    add(runs, readSigns(text), looks.back());
    if (runs.empty()) runs.push_back({"", look});
    return runs;
}

std::string escapeMarkup(std::string_view text) { return replaceAll(replaceAll(text, "&", "&amp;"), "<", "&lt;"); }

} // namespace rt
