// A seam is a static handler through which lower code calls what stands above it. An empty one does nothing, in
// silence.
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

TEST(House, EverySeamIsFilled)
{
    Names seams, filled;
    for (const auto& [path, text] : sourcesIn("src")) {
        if (path.ends_with(".cpp")) addFilled(filled, text);
        if (!path.ends_with(".h")) continue;
        for (const auto declaration : allBetween(text, "static inline ", ';'))
            addSeams(seams, tableBefore(std::string_view(text).substr(0, declaration.data() - text.data())),
                     declaration);
    }

    ASSERT_TRUE(seams.contains("ApplicationShell::tell")) << "seams are written in a way that this test cannot read";
    for (const auto& seam : seams)
        EXPECT_TRUE(filled.contains(seam)) << seam << " is empty";

    const std::string declared = textOfFile("src/sections/Screens.h"), called = textOfFile("src/sections/Screens.cpp");
    for (const auto family : allBetween(declared, "void fill", ';'))
        EXPECT_NE(called.find(rt::textOf("    fill", family, ";")), called.npos) << "nobody calls fill" << family;
}
