/*
 * Keeps the book as one string and cuts it by searching for its tags. setup() has to run first;
 * setupId() then joins the head of the page, one chapter or all, and the tail from the last
 * closing tag.
 */
#include "sections/help/HelpManager.h"

#include "runtime/media/WebPage.h"
#include "runtime/value/Text.h"
#include "utils/resource/Resources.h"

namespace game {

namespace {

constexpr std::string_view chapterBegin = "<section", chapterEnd = "</section>", opensHere = " autofocus";

// Only between the tags. Says whether it has found any.
bool markAll(std::string& html, const std::string& sought)
{
    std::string marked;
    bool isFound = false;
    for (const std::string& piece : rt::split(html, "<")) {
        // Each piece reads "tag>text", and only the text is searched. Without a ">" the sum wraps
        // round to 0 and the piece is dropped, as is the empty one before the first tag.
        const auto textBegin = piece.find('>') + 1;
        std::string text = rt::replaceAll(piece.substr(textBegin), sought, "<mark>" + sought + "</mark>");
        if (!isFound && text.size() != piece.size() - textBegin) {
            isFound = true;
            text = rt::replaceFirst(text, "<mark", rt::textOf("<mark", opensHere));
        }
        if (textBegin) marked += "<" + piece.substr(0, textBegin) + text;
    }
    html = marked;
    return isFound;
}

} // namespace

void HelpManager::setup() { book_ = Resources::readData(NAME, PAGE, DataType::string).text(); }

std::size_t HelpManager::placeOf(std::string_view id) const
{
    return book_.find(rt::textOf(" id=\"", rt::escapeHtml(id), "\""));
}

std::string HelpManager::setupId(std::string_view id, std::string_view searchStr) const
{
    const auto first = book_.find(chapterBegin), last = book_.rfind(chapterEnd);
    if (first == book_.npos || last == book_.npos) return book_;
    const auto entry = id == "worldMap" ? book_.npos : placeOf(id);
    const bool isWhole = entry == book_.npos;
    // The chapter begins at the nearest opening tag before the entry. It is cut just before its
    // closing tag, since the tail brings one.
    const auto begin = isWhole ? first : book_.rfind(chapterBegin, entry);
    const auto end = isWhole ? last : book_.find(chapterEnd, entry);

    std::string chapters = book_.substr(begin, end - begin);
    const bool isFound = !searchStr.empty() && markAll(chapters, rt::escapeHtml(searchStr));
    // The entry's place lies inside its tag, just before the id, so the words become an attribute
    // there. The offset holds only while no marks have been put in.
    if (!isFound && !isWhole) chapters.insert(entry - begin, opensHere);
    return book_.substr(0, first) + chapters + book_.substr(last);
}

} // namespace game
