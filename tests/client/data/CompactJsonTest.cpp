// The client's own JSON, Base64 and the signed body of web commands.
#include "utils/data/CompactJson.h"
#include "runtime/value/Json.h"
#include "utils/data/Base64.h"
#include "utils/data/SignedBody.h"

using namespace game;
using rt::Value;

TEST(CompactJson, Writes)
{
    const struct
    {
        Value value;
        const char *web, *local;
    } cases[] = {
        {0.29, "0.290", "0.29"},
        {1.5, "1.50", "1.5"},
        {-0.5, "-0.50", "-0.5"},
        {2.0, "2", "2"},
        {3.14159265358979, "3.141592653", "3.141592653"},
        {1.0000000001, "1.0", "1.0"},
        {1e13, "10000000000000", "10000000000000"},
        {2.3, "2.30", "2.3"},
        {-1e-12, "-0.0", "-0.0"},
        {-0.0, "0", "0"},
        {-INFINITY, "-0.0", "null"},
        {NAN, "0.0", "null"},
        {"a\"b\\c\n\x1F曹", R"("a\"b\\c\n\u001f曹")", R"("a\"b\\c\n\u001f曹")"},
        {rt::array({true, nullptr, {}, rt::record()}), "[true,null,null,{}]", "[true,null,null,{}]"},
        {rt::record({{"a\"b", 1}, {"c", rt::array()}}), R"({"a\"b":1,"c":[]})", R"({"a\"b":1,"c":[]})"},
    };
    for (const auto& [value, web, local] : cases) {
        EXPECT_EQ(writeCompactJson(value, JsonStyle::web), web);
        EXPECT_EQ(writeCompactJson(value, JsonStyle::local), local);
    }
    EXPECT_EQ(writeCompactRecord(rt::array({7, 8}), JsonStyle::web), R"({"0":7,"1":8})");
    EXPECT_EQ(writeCompactRecord("text", JsonStyle::web), "{}");
    const Value loop = rt::array();
    loop.push(loop);
    EXPECT_THROW(writeCompactJson(loop, JsonStyle::web), rt::Error);
    loop.clear();
}

TEST(CompactJson, Reads)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"({"a":TRUE,"b":False,"c":nULl})", R"({"a":1,"b":0,"c":null})"},
        {R"( [1 , -12,3.25  ,0.5e1,5E1,] )", "[1,-12,3.25,5,50]"},
        {R"({"a":1,"b":[],"c":{},})", R"({"a":1,"b":[],"c":{}})"},
        {R"({"k}":"x\\","n":"\u0041\u4E2d\/\q"})", R"({"k}":"x\\","n":"A中/q"})"},
        {R"(["\ud83d\ude00","\n\t"])", R"(["😀","\n\t"])"},
        {R"([1] and more)", "[1]"},
        {R"({"a":1,"a":2})", R"({"a":2})"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(rt::json::write(readCompactJson(text, JsonStyle::web)), expected) << text;
    EXPECT_EQ(readCompactJson(R"(["\b"])", JsonStyle::web)[0], "b");
    EXPECT_EQ(readCompactJson(R"(["\b"])", JsonStyle::local)[0], "\b");

    for (const char* text : {"", " ", "5", "\"a\""})
        EXPECT_TRUE(readCompactJson(text, JsonStyle::web).isUndefined()) << text;
    for (const std::string& text :
         {std::string("{\"a\":}"), std::string("{\"a\":1"), std::string("[\"a"), std::string("[\"\\"),
          std::string("[\"\\u12"), std::string("[1,2x]"), std::string(2000, '[')})
        EXPECT_THROW(readCompactJson(text, JsonStyle::web), rt::Error) << text;
}

TEST(Base64, MeetsItsStandard)
{
    const std::pair<const char*, const char*> cases[] = {{"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
                                                         {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"fooba", "Zm9vYmE="}};
    for (const auto& [plain, text] : cases) {
        EXPECT_EQ(Base64::encodeString(plain), text);
        EXPECT_EQ(Base64::decodeString(text), plain);
    }
    EXPECT_EQ(Base64::decodeString("Zm\n9v Yg"), "foob"); // blanks inside, no filling
    EXPECT_EQ(Base64::decodeString("Zg==Zm9v"), "f");     // ends at the filling
    EXPECT_THROW(Base64::encodeByteArray({}, "too short"), rt::Error);
}

// The digest was made by another program: printf '%s' 'eyJ0eXBlIjoxLjUwfQ..abcd1234' | md5sum
TEST(SignedBody, IsSigned)
{
    const Signing signing{"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.", "abcd1234"};
    const std::string body = writeSignedBody(rt::record({{"type", 1.5}}), signing);
    EXPECT_EQ(body.substr(32), "eyJ0eXBlIjoxLjUwfQ..");
    EXPECT_EQ(body.substr(0, 32), "4cebe94123ef9b29f130b5a4baa92c8f");
    EXPECT_EQ(readSignedBody(body, signing)["type"], 1.5);

    auto changed = body;
    changed[40] = changed[40] == 'A' ? 'B' : 'A';
    EXPECT_TRUE(readSignedBody(changed, signing).isUndefined());
    EXPECT_TRUE(readSignedBody("short", signing).isUndefined());
    EXPECT_TRUE(readSignedBody(body, {signing.alphabet, "abcd1235"}).isUndefined());
}
