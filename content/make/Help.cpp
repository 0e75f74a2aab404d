/*
 * Turns the help entries among the language texts into one HTML book and stores it in simplified
 * and traditional form. Each entry is taken out of the texts, its braces are filled from the
 * tables, and it is appended to its chapter. The chapters are then put together in their declared
 * order. It has to run on a finished game, whose style sheet it reads, and before makeEdition,
 * which lists the files and copies the tables.
 */
#include "content/make/Help.h"

#include "content/make/Traditional.h"
#include "runtime/media/WebPage.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

constexpr std::string_view prefix = "help_";

// Follows the path one key at a time: "basicPub.shop.most" takes the table basicPub, then shop,
// then most. An array is entered by index. A path must end at a number, which is set in bold, or
// at a text; an unknown table or a whole record throws.
std::string valueInHtml(const Tables& tables, const std::string& path)
{
    const auto keys = rt::split(path, ".");
    rt::Value value = tables.contains(keys[0]) ? tables.at(keys[0]) : rt::Value();
    for (const std::string& key : std::span(keys).subspan(1))
        value = value.isArray() ? value[rt::plainIndex(key)] : value[key];
    if (!value.isNumber() && !value.isText()) throw rt::Error("the help names " + path + ", which no table has");
    return value.isNumber() ? "<b>" + rt::toText(value) + "</b>" : rt::escapeHtml(value.text());
}

std::string paragraphsOf(const std::string& text, const Tables& tables)
{
    std::string html;
    // Escaping comes first, so that the bold marks around inserted numbers survive. After the
    // split, a piece such as "basicPub.shop.most}个" holds a path up to the brace and plain text
    // behind it.
    for (const std::string& piece : rt::split(rt::escapeHtml(text), "{")) {
        const auto end = piece.find('}');
        html += end == piece.npos ? piece : valueInHtml(tables, piece.substr(0, end)) + piece.substr(end + 1);
    }
    return "<p>" + rt::replaceAll(html, "\n", "</p><p>") + "</p>";
}

std::string entryOf(std::string_view screens, const std::string& title, const std::string& paragraphs)
{
    std::string html = "<h3>" + rt::escapeHtml(title) + "</h3>" + paragraphs;
    // Each screen wraps what is there so far, so one entry can be found under several ids: for
    // "Shop ShopMini" the outer one is ShopMini.
    for (const std::string& screen : rt::split(screens, " "))
        html = rt::textOf("<div id=\"", screen, "\">", html, "</div>");
    return html + "\n";
}

} // namespace

void addHelp(Game& game)
{
    // Refers to the game's own table, so erasing from it below also removes the entry from the
    // game.
    const rt::Value texts = game.tables.at("language");
    std::map<std::string, std::string, std::less<>> entries; // by chapter
    for (const auto& [key, line] : texts.entries()) {
        if (!key.text().starts_with(prefix)) continue;
        const auto fields = rt::split(line.text(), "|");
        // The text itself cannot contain "|", since that would make a fourth field.
        if (fields.size() != 3 || !std::ranges::count(helpChapters, fields[0], &HelpChapter::key))
            throw rt::Error(key.text() + " is no \"chapter|title|text\" of content/make/Help.h");
        entries[fields[0]] +=
            entryOf(key.text().substr(prefix.size()), fields[1], paragraphsOf(fields[2], game.tables));
        texts.erase(key);
    }

    std::string book =
        rt::textOf("<html><head><meta charset=\"utf-8\"><style>", rt::textIn(game.files.at("pages/page.css").bytes),
                   "</style></head><body><div class=\"sheet book\"><h1>", texts["helpView_title"], "</h1>\n");
    // The map is sorted by key, so the order of reading comes from helpChapters. A chapter without
    // entries is left out.
    for (const auto& [key, title] : helpChapters)
        if (const auto found = entries.find(key); found != entries.end())
            book += rt::textOf("<section><h2><img src=\"pages/help/", key, ".png\"> ", title, "</h2>\n", found->second,
                               "</section>");
    book += "</div></body></html>";
    for (const auto& [path, text] :
         {std::pair{"help222.htm", book}, {"res/traditional/help222.htm", inTraditional(book)}})
        game.files.emplace(path, File{.bytes = {text.begin(), text.end()}, .single = true});
}

} // namespace content
