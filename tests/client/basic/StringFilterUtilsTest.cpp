// The chat's filter of forbidden words.
#include "basic/language/StringFilterUtils.h"
#include "runtime/value/Text.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Channel.h"
#include "utils/configure/Configures.h"
#include "utils/resource/Resources.h"

using namespace game;

TEST(StringFilterUtils, ReplacesLongerWordsFirst)
{
    auto& filter = StringFilterUtils::instance();
    EXPECT_EQ(filter.stringFilter("ABCD"), "ABCD") << "not loaded yet";

    const rt::Value buckets = rt::array({nullptr});
    for (const char* word : {"x", "bc", "aa", "abcd", "坏蛋", "ninechars", "loud"}) {
        const int length = rt::unitCount(word);
        while (buckets.size() <= length)
            buckets.push(rt::record());
        buckets[length].set(word, word == std::string_view("loud") ? "QuieT" : "");
    }
    Configures::forceWriteConfig("keywords", rt::record({{"data", buckets}}));
    filter.setup();

    const struct
    {
        const char *text, *filtered;
        int charNum = 0;
        bool next = true;
    } cases[] = {
        {"abcdbc", "******"},        // the longest goes first
        {"aaa", "**a"},              // found from the left, without overlap
        {"an x", "an **"},           // one character shows two stars
        {"NineChars!", "*******!"},  // and none more than seven
        {"so loud", "so quiet"},     // later passes read what earlier ones wrote
        {"loud", "QuieT", 4, false}, // and here is none
        {"Hello", "hello"},          // also without such a word
        {"你坏蛋", "你**"},          // characters, not bytes
        {"abcdbc", "a**d**", 2},     // from this length down
        {"Abcd", "Abcd", 99},        // no word is so long
        {"Abcd", "Abcd", -1},        // nor so short
        {"", ""},
    };
    for (const auto& row : cases)
        EXPECT_EQ(filter.stringFilter(row.text, row.charNum, row.next), row.filtered) << row.text;

    // A build for review has a table of its own. Without one the words stay.
    const Folders folders;
    Resources::outList = true;
    Resources::init();
    Channel::setSourceObj(rt::record({{"isbanhao", 1}}));
    filter.setup();
    EXPECT_EQ(filter.stringFilter("x"), "**");
    folders.put("app/res/public/cfgs/keywords.cfg", R"({"data": [null, {"y": "-"}]})");
    filter.setup();
    EXPECT_EQ(filter.stringFilter("x y"), "x -");
}
