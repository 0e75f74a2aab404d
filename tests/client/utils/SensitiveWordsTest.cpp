// The filter of forbidden words that the text field has.
#include "utils/text/SensitiveWords.h"

using namespace game;

TEST(SensitiveWords, EachCharacterOfAListedWordBecomesAStar)
{
    EXPECT_EQ(SensitiveWords::filter("abc"), "abc") << "without a table";
    const auto table = SensitiveWords::wordsToDictionary(rt::array({"ab", "", "abc", "坏蛋", "ab", "𠀀"}));
    EXPECT_TRUE(rt::deepEquals(table["97"], rt::array({rt::array({97, 98, 99}), rt::array({97, 98})})));
    SensitiveWords::setDictionary(table);
    for (const auto& [sentence, filtered] : {std::pair{"xabcx", "x***x"},
                                             {"abd abab", "**d ****"},
                                             {"a aB b a", "a aB b a"},
                                             {"你坏蛋坏", "你**坏"},
                                             {"𠀁𠀀", "𠀁**"},
                                             {"", ""}})
        EXPECT_EQ(SensitiveWords::filter(sentence), filtered);
    SensitiveWords::setDictionary(nullptr);
    EXPECT_EQ(SensitiveWords::filter("abc"), "abc");
}
