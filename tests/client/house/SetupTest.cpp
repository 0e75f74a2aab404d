// What ./play and ./test do on other machines, whose compilers are of all ages, and in folders of all names.
#include "tests/Print.h"
#include "tests/runtime/io/Folders.h"

#include <gtest/gtest.h>

namespace {

std::string printedBy(const std::string& command)
{
    FILE* const output = ::popen(command.c_str(), "r");
    char text[256] = "";
    const auto length = std::fread(text, 1, sizeof text, output);
    EXPECT_EQ(::pclose(output), 0) << command;
    return {text, length};
}

// Both lists hold names of packages, one a line.
std::string askedFor(const std::string& installed, const std::string& known, const std::string& CXX = "")
{
    return printedBy("CXX='" + CXX +
                     "' bash -ec '. setup/common.sh; installed=$1 known=$2; lacking <(echo compiler)' - '" + installed +
                     "' '" + known + "' | tr '\\n' ' '");
}

} // namespace

TEST(Setup, AsksForACompilerThatIsNewEnough)
{
    constexpr auto bookworm = "g++-12\nclang-13\nclang-14\nclang-16\nclang-19\nclang-22";
    constexpr auto clang19 = "clang-19 libclang-rt-19-dev ";
    const struct
    {
        const char *installed, *known, *asked;
    } rows[] = {
        {"bash", bookworm, clang19},
        {"g++\ng++-12", bookworm, clang19},
        {"clang\nclang-14\nlibclang-rt-14-dev\ng++-12", bookworm, clang19},
        {"clang-16\nlibclang-rt-16-dev", bookworm, ""},
        {"clang-17\nlibclang-rt-14-dev", bookworm, "libclang-rt-17-dev "},
        {"g++-15", "g++-15\nclang-21\nclang-23", "clang-23 libclang-rt-23-dev "}, // a system newer than this list
        {"g++-11", "g++-11\ng++-12\nclang-15", "g++-12 "},                        // an older one
        {"g++-12", "g++-11\ng++-12\nclang-15", ""},
    };
    for (const auto& [installed, known, asked] : rows)
        EXPECT_EQ(askedFor(installed, known), asked) << installed;
    EXPECT_EQ(askedFor("bash", bookworm, "g++"), "") << "whoever names a compiler has one";
}

// Compiler, cache and ninja tell each other of headers, and each writes such names in a way of its own.
TEST(Setup, BuildsFoldersWithSpecialSignsInTheirNamesThroughALink)
{
    const Folders folders;
    ::setenv("XDG_CACHE_HOME", (folders.path / "cache").c_str(), 1);
    for (const auto* name : {"Vermilion (1)", "Tom's games", "Spiele & Co", "a$b"}) {
        const auto folder = folders.path / name;
        std::filesystem::create_directories(folder);
        ::setenv("FOLDER", folder.c_str(), 1);
        const auto place =
            printedBy(R"(bash -ec 'top=$PWD; cd "$FOLDER"; . "$top/setup/common.sh"; printf %s "$PWD"')");
        EXPECT_EQ(place.find_first_of(" '&$"), std::string::npos) << place;
        EXPECT_TRUE(std::filesystem::equivalent(place, folder)) << place;
    }
}

TEST(Setup, BuildsWhereTheFolderKnowsNoLocks)
{
    const Folders folders;
    ::setenv("FOLDER", folders.path.c_str(), 1);
    EXPECT_EQ(printedBy("bash -ec '. setup/common.sh; cd \"$FOLDER\"; flock() { return 71; }; configure() { true; }; "
                        "ninja() { true; }; build release; echo built' 2>&1"),
              "built\n");
}
