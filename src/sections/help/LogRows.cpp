/*
 * Builds the HTML of log pages. Foreign text is escaped on its way through marked(), fillHoles()
 * or jsonForPage(), while logRows() and fillMarkers() put in what they get as it stands, so their
 * callers must escape it first.
 */
#include "sections/help/LogRows.h"

#include "basic/usrdtsystem/GTimer.h"
#include "runtime/media/WebPage.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"

namespace game {

std::string logRows(std::vector<LogLine> lines)
{
    constexpr std::size_t most = 200;
    // Turning the list round before a stable sort puts the later of two equal times first: A, B
    // becomes B, A.
    std::ranges::reverse(lines);
    std::ranges::stable_sort(lines, std::greater(), &LogLine::time);
    // Cut after sorting, so that the oldest are lost. The minimum keeps a short list from being
    // filled up with empty lines.
    lines.resize(std::min(lines.size(), most));

    std::string rows = "<table>";
    for (std::optional<std::int64_t> before; const auto& [time, html] : lines) {
        if (!before || !GTimer::instance().isTmsSameDay(*before, time))
            rows += rt::textOf("<tr><th colspan=\"2\">", GDate::getTsAutoChgDateName(time, GDate::STYLE_yyNianMYuedRi),
                               "</th></tr>");
        rows += rt::textOf("<tr><td class=\"time\">", GDate::getTsDateName(time, GDate::STYLE_hhMhmm), "</td><td>",
                           html, "</td></tr>\n");
        before = time;
    }
    return rows + "</table>";
}

std::string marked(std::string_view styleClass, std::string_view foreignText)
{
    return rt::textOf("<span class=\"", styleClass, "\">", rt::escapeHtml(foreignText), "</span>");
}

std::string fillHoles(std::string_view text, const rt::Value& pieces)
{
    // "[name] won [x" splits into "", "name] won " and "x". With a piece for name alone, the
    // second part is filled and the third gets its bracket back. The first part never had one.
    const auto parts = rt::split(rt::escapeHtml(text), "[");
    std::string html;
    for (const std::string& part : parts) {
        const auto end = part.find(']');
        if (&part == &parts.front())
            html += part;
        else if (end != part.npos && pieces.has(part.substr(0, end)))
            html += rt::textOf(pieces[part.substr(0, end)], part.substr(end + 1));
        else
            html += "[" + part;
    }
    return html;
}

// All markers are found before anything is put in, and the later ones are filled first.
std::string fillMarkers(std::string page, const std::vector<std::pair<std::string_view, std::string>>& pieces)
{
    std::map<std::size_t, const std::pair<std::string_view, std::string>*, std::greater<>> places;
    for (const auto& piece : pieces)
        if (const auto at = page.find(piece.first); at != page.npos) places.emplace(at, &piece);
    // A replacement shifts only what stands behind it, so the places still to be filled remain
    // right. Markers that were not found have no place here.
    for (const auto& [at, piece] : places)
        page.replace(at, piece->first.size(), piece->second);
    return page;
}

std::string jsonForPage(const rt::Value& value)
{
    std::string json = rt::json::write(value);
    // In JSON these signs occur only inside strings, where the escapes mean the same, so the value
    // read back is unchanged.
    for (const auto& [sign, escape] : {std::pair{"<", "\\u003c"}, {">", "\\u003e"}, {"&", "\\u0026"}})
        json = rt::replaceAll(json, sign, escape);
    return json;
}

} // namespace game
