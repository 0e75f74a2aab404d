// What has to be entered in a list does nothing, in silence, when it is forgotten there.
#include "localserver/Feature.h"
#include "tests/client/house/Sources.h"

#include <set>

namespace {

std::string nameAt(std::string_view text)
{
    return {text.begin(), std::ranges::find_if_not(text, [](unsigned char c) { return std::isalnum(c) || c == '_'; })};
}

} // namespace

TEST(House, EveryStoreAndTableIsStartedByItsRoot)
{
    // These keep nothing and hear nothing, so they answer without a start.
    std::set<std::string> unlisted{"GFightStatus", "ConAtiveFightBase", "ConGenStarBase", "ConSynBase"};
    const auto sources = sourcesIn("src/basic/usrdtsystem");
    const std::string roots = sources.at("UsrDtSystem.cpp") + sources.at("GConDtSystem.cpp");
    int started = 0;
    for (const auto& [path, text] : sources)
        for (const auto head : allBetween(text, "\nclass ", '\n')) {
            const std::string name = nameAt(head);
            const bool isTable = head.find("public ConTable<") != head.npos;
            const bool isStore = head.find(" final : ") != head.npos && text.find(name + "& instance()") != text.npos &&
                                 head.find("public UDtBase") != head.npos && name != "UsrDtSystem";
            if ((!isTable && !isStore) || unlisted.erase(name)) continue;
            EXPECT_NE(roots.find("<" + name + ">"), roots.npos) << name << " is never started";
            ++started;
        }
    EXPECT_TRUE(unlisted.empty());
    EXPECT_GT(started, 90) << "they are written in a way that this test cannot read";
}

TEST(House, EveryFeatureIsInTheListOfItsFolder)
{
    for (const std::string folder : {"content/features/", "localserver/features/"}) {
        const std::string list = textOfFile(folder + "features.inc");
        const auto names = allBetween(list, "\nFEATURE(", ')');
        std::set<std::string_view> listed(names.begin(), names.end());
        for (const auto& [path, text] : sourcesIn(folder))
            for (const auto name : allBetween(text, "\nconst Feature ", '{'))
                EXPECT_TRUE(listed.erase(name)) << folder << path << " does nothing until features.inc has " << name;
        EXPECT_TRUE(listed.empty()) << "they are written in a way that this test cannot read";
    }
}

TEST(House, EveryCommandThatTheClientSendsHasItsFeatureInTheServer)
{
    std::set<int> taken{115}; // the check of the version, which the reception answers itself
    for (const auto* feature : server::allFeatures())
        for (const auto& [number, handler] : feature->commands)
            EXPECT_TRUE(taken.insert(number).second)
                << feature->name << " never gets " << number << ", which another feature has";

    const std::string table = textOfFile("src/basic/net/NetCCmdType.h");
    std::set<int> sent;
    for (const auto& [path, text] : sourcesIn("src")) {
        if (path.starts_with("basic/net/logic/")) continue; // which takes pushes
        for (const auto use : allBetween(text, "NetCCmdType::", '\n')) {
            const std::string name = nameAt(use);
            if (name.starts_with("DISPATCH_") || name == "Number") continue;
            const int number = std::stoi(std::string(allBetween(table, " " + name + " = ", '\n').at(0)));
            EXPECT_TRUE(taken.contains(number))
                << path << " sends " << name << ", which no feature of localserver/ lists";
            sent.insert(number);
        }
    }
    EXPECT_GT(sent.size(), 70u) << "they are sent in a way that this test cannot read";
}
