// Chinese texts, characters beyond 16 bits, and the doors through which texts come in.
#include "runtime/value/Text.h"
#include "runtime/value/Charset.h"
#include "runtime/value/Json.h"

using namespace rt;

TEST(Text, SurvivesCharacterSetsCutsAndJson)
{
    const std::string text = "金≱\U00020BB7币";
    EXPECT_EQ(encode("金币", Charset::gbk), (Bytes{0xBD, 0xF0, 0xB1, 0xD2}));
    // The two outer characters take two bytes each, the two inner ones four each: 12.
    EXPECT_EQ(encode(text, Charset::gbk).size(), 12u);
    EXPECT_EQ(decode(encode(text, Charset::gbk), Charset::gbk), text);
    EXPECT_EQ(decode(Bytes{0xBD, 0xF0, 0xFF, 'a'}, Charset::gbk), "金\uFFFDa");
    EXPECT_EQ(json::parse(json::write(text)), text);

    // Units are 16 bits wide, and U+20BB7 needs two: 1 + 1 + 2 + 1.
    EXPECT_EQ(unitCount(text), 5);
    // The third unit is only half a character, so the cut falls back to two.
    EXPECT_EQ(cutToUnits(text, 3), "金≱");
    EXPECT_EQ(cutToUnits(text, 4), "金≱\U00020BB7");
    EXPECT_EQ(toUnits(text).size(), 5u);
    EXPECT_EQ(fromUnits(toUnits(text)), text);
    // Cutting the units directly does leave half a pair, which becomes U+FFFD.
    EXPECT_EQ(fromUnits(toUnits(text).substr(0, 3)), "金≱\uFFFD");
    EXPECT_EQ(toCodePoints(text).size(), 4u);
}

TEST(Text, MalformedBytesBecomeValid)
{
    // Halves of a pair join if they follow each other; a lone half gives one U+FFFD, while other
    // malformed bytes give one each. A zero byte is ordinary text, hence the explicit length.
    const std::pair<std::string, std::string> rows[] = {
        {"a\xFF"
         "b",
         "a\uFFFDb"},
        {"\xED\xA1\x82\xED\xBE\xB7", "\U00020BB7"}, // two halves written separately
        {"\xED\xA1\x82x", "\uFFFDx"},
        {"\xC0\x80", "\uFFFD\uFFFD"},
        {"\xE4\xB8", "\uFFFD\uFFFD"},
        {std::string("a\0b", 3), std::string("a\0b", 3)},
    };
    for (const auto& [bytes, text] : rows)
        EXPECT_EQ(toUtf8(std::string_view(bytes)), text);
}

TEST(Text, SearchAndCase)
{
    // Inserted text is not searched again, or this would never end.
    EXPECT_EQ(replaceAll("a.a.a", "a", "aa"), "aa.aa.aa");
    EXPECT_EQ(replaceAll("abc", "", "x"), "abc");
    // "$&" is inserted literally, not as a pattern.
    EXPECT_EQ(replaceFirst("a$a", "a", "$&"), "$&$a");
    EXPECT_EQ(split("a,,b,", ","), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(split("a,b", ""), (std::vector<std::string>{"a,b"}));
    EXPECT_EQ(trim("\u3000 中 文\u00A0\n"), "中 文");
    EXPECT_EQ(trim(" \u3000 "), "");
    EXPECT_EQ(lowerCase("ÄBC中Ω"), "äbc中ω");
}
