// A seam is a static handler through which lower code calls what stands above it. An empty one does nothing, in
// silence, so each that nobody fills yet has to be named in emptySeams.txt. Whoever builds its owner takes it off.
#include "tests/client/house/Sources.h"

#include <set>

namespace {

using Names = std::set<std::string>; // "Table::seam"

bool isOfAName(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

std::string lastWordOf(std::string_view text)
{
    return {std::find_if_not(text.rbegin(), text.rend(), isOfAName).base(), text.end()};
}

// "Call<int, bool> one, two" gives both names.
void addSeams(Names& seams, const std::string& table, std::string_view declaration)
{
    if (!declaration.starts_with("Call<") && !declaration.starts_with("rt::Handler<")) return;
    for (const auto& name : rt::split(declaration.substr(declaration.rfind('>')), ","))
        seams.insert(table + "::" + lastWordOf(name));
}

// The outermost struct or class that has been begun last.
std::string tableBefore(std::string_view text)
{
    const auto start = std::max(text.rfind("\nstruct ") + 1, text.rfind("\nclass ") + 1);
    const std::string_view rest = text.substr(text.find(' ', start) + 1);
    return {rest.begin(), std::ranges::find_if_not(rest, isOfAName)};
}

// "Table::seam = ", also through another name that the file gives the table.
void addFilled(Names& filled, std::string_view text)
{
    for (auto at = text.find(" ="); at != text.npos; at = text.find(" =", at + 1)) {
        const std::string seam = lastWordOf(text.substr(0, at));
        const std::string_view before = text.substr(0, at - seam.size());
        if (!before.ends_with("::") || text[at + 2] == '=') continue;
        const std::string table = lastWordOf(before.substr(0, before.size() - 2));
        const auto meant = allBetween(text, "using " + table + " = ", ';');
        filled.insert((meant.empty() ? table : lastWordOf(meant.front())) + "::" + seam);
    }
}

} // namespace

TEST(House, EverySeamIsFilledOrKnownToBeEmpty)
{
    Names seams, filled, listed;
    for (const auto& [path, text] : sourcesIn("src")) {
        if (path.ends_with(".cpp")) addFilled(filled, text);
        if (!path.ends_with(".h")) continue;
        for (const auto declaration : allBetween(text, "static inline ", ';'))
            addSeams(seams, tableBefore(std::string_view(text).substr(0, declaration.data() - text.data())),
                     declaration);
    }
    for (const auto& line : rt::split(textOfFile("tests/client/house/emptySeams.txt"), "\n"))
        if (!line.empty() && !line.starts_with('#')) listed.insert(line);

    ASSERT_TRUE(seams.contains("ApplicationShell::tell")) << "seams are written in a way that this test cannot read";
    for (const auto& seam : seams)
        if (!filled.contains(seam) && !listed.erase(seam)) ADD_FAILURE() << seam << " is empty, and not on the list";
    for (const auto& seam : listed)
        ADD_FAILURE() << seam << " is filled or gone: take it off the list";
}
