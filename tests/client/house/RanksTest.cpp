// Code stands in ranks, and nothing includes a higher one. Upwards it speaks through a notice or a handler.
#include "tests/client/house/Sources.h"

#include <set>

namespace {

constexpr int framework = 6; // of screens, which server and content never see

// The longest beginning that fits a path decides. A folder whose work really stands higher is moved or split here.
// clang-format off
const std::map<std::string_view, int> ranks = {
    {"runtime/", 1},

    {"utils/", 2},
    {"BaseFun.", 2},
    {"basic/ApplicationConfigure.", 2},
    {"basic/LocalResPath.", 2},
    {"basic/TextureID.", 2},
    {"basic/verifying/", 2},

    {"ane/", 2}, // downloads and sound ask the phone
    {"camera/", 2},
    {"deviceInformation/", 2},
    {"manager/", 2},

    {"particle/", 3},
    {"script/", 3},
    {"slg/", 3},
    {"stream/", 3},

    {"ane/WnLoginAne.", 4}, // a share is counted by the server
    {"basic/language/", 4},
    {"basic/net/", 4},
    {"basic/uextatvsystem/", 4},
    {"basic/usrdtsystem/", 4},
    {"utils/user/UserAreaData.cpp", 4}, // it asks the server for the areas

    {"ani2d/", 5},
    {"ani3d/", 5},
    {"basic/component/", 5},
    {"basic/fight/", 5},
    {"component/", 5},
    {"finiteStateMachine/", 5},
    {"video/", 5},
    {"world/", 5},

    {"core/", framework},

    {"basic/", 7},
    {"google/", 7},
    {"pushnotifications/", 7},
    {"basic/language/SetLanguage.", 7},

    {"loginAndPay/", 8},
    {"qmSlg/", 8},
    {"sections/", 8},
    {"basic/SectionRegister.cpp", 8},
    {"basic/fight/Fight.cpp", 8}, // it opens and closes screens
    {"basic/play/PlayVerbs.cpp", 8},
    {"main.cpp", 8},
};

// They are older than the rule. This list only shrinks.
const std::set<std::string> exceptions = {
    "utils/font/Fonts.cpp -> component/UiBaseConfig.h",
    "utils/resource/Resources.cpp -> basic/usrdtsystem/gcondt/ConResList.h",
    "utils/resource/UpdateQueue.cpp -> basic/usrdtsystem/BINOBJ/BINresList.h",
    "utils/user/UserData.cpp -> basic/language/Languages.h",
    "utils/user/UserData.cpp -> basic/net/command/DataRequests.h",
};
// clang-format on

int rankOf(std::string_view path) // 0: it has none
{
    if (path.starts_with("basic/") && path.ends_with("Shell.h")) return 2; // tables of seams
    int rank = 0;
    for (const auto& [begin, given] : ranks) // of two that fit, the longer one comes later
        if (path.starts_with(begin)) rank = given;
    return rank;
}

std::vector<std::string_view> includesOf(const std::string& text) { return allBetween(text, "\n#include \"", '"'); }

} // namespace

TEST(House, NothingIncludesAHigherRank)
{
    auto unused = exceptions;
    for (const auto& [path, text] : sourcesIn("src")) {
        const int own = rankOf(path);
        EXPECT_NE(own, 0) << path << " has no rank";
        const std::string lines = "\n" + text;
        for (const auto included : includesOf(lines)) {
            const std::string step = rt::textOf(path, " -> ", included);
            if (rankOf(included) > own && !unused.erase(step)) ADD_FAILURE() << step;
        }
    }
    for (const auto& step : unused)
        ADD_FAILURE() << step << " is no exception any more: take it off the list";
}

TEST(House, ServerAndContentKnowNoScreen)
{
    for (const char* folder : {"localserver", "content"})
        for (const auto& [path, text] : sourcesIn(folder))
            for (const auto included : includesOf(text))
                EXPECT_LT(rankOf(included), framework) << path << " -> " << included;
}
