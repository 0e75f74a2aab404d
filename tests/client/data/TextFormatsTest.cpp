// The texts and bytes in which trees travel: web replies, signed requests, AMF3 files.
#include "BaseFun.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/data/ObjectUtils.h"

using namespace game;
using rt::Value;

namespace {

rt::Ref<rt::ByteBuffer> buffer(std::string_view content)
{
    const auto bytes = rt::bytesOf(content);
    return rt::make<rt::ByteBuffer>(rt::Bytes(bytes.begin(), bytes.end()));
}

rt::Ref<rt::ByteBuffer> reply(std::string_view json)
{
    return rt::make<rt::ByteBuffer>(rt::deflate(rt::bytesOf(json)));
}

struct Reader : rt::Counted
{
    void hear(const Value& value) { heard.push_back(rt::json::write(value)); }
    std::vector<std::string> heard;
};

} // namespace

TEST(TextFormats, FromAReplyToAFileAndBack)
{
    const Folders folders;
    const Value tree = FunLib::PhpParse(reply(R"({"name":"\u5415\u5e03","lv":3,"bag":[1,2,3,],"old":True})"));
    const Value changed = ObjectUtils::update(tree, FunLib::PhpParse(reply(R"({"lv":4,"bag":[null,5],"old":null})")));
    EXPECT_EQ(changed, tree);
    EXPECT_TRUE(ObjectUtils::changed);
    EXPECT_EQ(FunLib::JsonStringify(tree), R"({"name":"吕布","lv":4,"bag":[1,5]})");

    const auto file = rt::File::storage().inside("tree.obj");
    FunLib::writeFileObject(file, tree);
    EXPECT_TRUE(rt::deepEquals(FunLib::getFileObject(file), tree));
    const auto reader = rt::make<Reader>();
    for (const char* path : {"tree.obj", "missing", "../settings", ""})
        FunLib::readObjFromLocalFile(path, rt::handler(reader.get(), &Reader::hear));
    EXPECT_EQ(reader->heard, (std::vector<std::string>{rt::json::write(tree), "null", "null"}));
}

TEST(TextFormats, WhatCannotBeReadIsNull)
{
    for (const char* text : {"", "5", "\"a\"", "\xEF\xBB\xBF{}", "{\"a\":}", "{\"a\":1", "[\"a"})
        EXPECT_TRUE(FunLib::JsonParse(text).isNull()) << text;
    EXPECT_THROW(FunLib::parse("{\"a\":}"), rt::Error);
    EXPECT_EQ(FunLib::JsonStringify(5), "{}");
    EXPECT_EQ(FunLib::JsonStringify(rt::array({1, 2})), "[1,2]");

    const auto noReply = buffer("no stream");
    EXPECT_TRUE(FunLib::PhpParse(noReply).isNull());
    EXPECT_EQ(noReply->length(), 9u);
    EXPECT_TRUE(FunLib::PhpParse({}).isNull());

    const auto text = buffer({"\0\2[]rest", 8}), cut = buffer({"\0\5[]", 4}), object = rt::make<rt::ByteBuffer>();
    EXPECT_TRUE(FunLib::stringBytesToObj(text).isArray());
    EXPECT_TRUE(FunLib::stringBytesToObj(cut).isNull());
    object->writeValue("x");
    object->setPosition(0);
    EXPECT_EQ(FunLib::bytesToObj(object), "x");
    EXPECT_TRUE(FunLib::bytesToObj(object).isNull());
    for (const auto& used : {text, cut, object})
        EXPECT_EQ(used->length(), 0u);
}

// The digests were made by another program: printf '%s' TEXT | md5sum
TEST(TextFormats, EncodingsHaveTwoAlphabets)
{
    ApplicationConfigure::BASE64_CHARS_Encode = "ZYXWVUTSRQPONMLKJIHGFEDCBAzyxwvutsrqponmlkjihgfedcba9876543210-_.";
    ApplicationConfigure::MD5_CHARS_Encode = "abcd1234";
    const Value own = FunLib::Base64Encode("曹操");
    EXPECT_EQ(FunLib::Base64Encode("曹操", Base64::BASE64_CHARS), "5pu55pON");
    EXPECT_NE(FunLib::Base64Decode(own.text()), "曹操");
    EXPECT_EQ(FunLib::Base64Decode(own.text(), ApplicationConfigure::BASE64_CHARS_Encode), "曹操");
    EXPECT_TRUE(FunLib::Base64Encode("").isNull());

    EXPECT_EQ(FunLib::MD5Encode("message", " digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(FunLib::MD5Encode("\u0161"), FunLib::MD5Encode("a")); // U+0161 ends in the byte of "a"
    EXPECT_EQ(BaseFun::PhpStringify(rt::record()), "1b1d3632591b5dc696a7aefd3f995bdcv69.");
    const std::string body = BaseFun::PhpStringify(rt::record({{"type", 1.5}})).text();
    EXPECT_EQ(FunLib::Base64Decode(body.substr(32), ApplicationConfigure::BASE64_CHARS_Encode), R"({"type":1.5})");
}
