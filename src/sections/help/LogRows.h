// The rows of a log on a page: the newest first, each day under its date.
//
//     lines.push_back({time, fillHoles(text, rt::record({{"name", marked("name", nickName)}}))});
//     showText(pageOf(title, logRows(std::move(lines))));
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct LogLine
{
    std::int64_t time; // seconds
    std::string html;
};
std::string logRows(std::vector<LogLine> lines); // of at most 200, as a table; of equal times the last one first

std::string marked(std::string_view styleClass, std::string_view foreignText); // escaped
// Escapes the text and puts each piece of HTML into the holes "[key]" that bear its key. What was put in is not
// searched again.
std::string fillHoles(std::string_view text, const rt::Value& pieces);

// Puts each piece in place of the first of its marker. What was put in is not searched again.
std::string fillMarkers(std::string page, const std::vector<std::pair<std::string_view, std::string>>& pieces);
std::string jsonForPage(const rt::Value& value); // which can neither open nor end an element

} // namespace game
