// What stands on the wire, written out byte by byte: client and local server share their codecs, so a mistake in them
// would cancel itself out anywhere else.
#include "runtime/value/ByteBuffer.h"
#include "runtime/value/Json.h"
#include "stream/Frame.h"
#include "stream/message/AreaMessages.h"
#include "stream/message/FrameMessages.h"
#include "stream/message/SessionMessages.h"

using namespace game;
using rt::Bytes;
using rt::Value;

namespace {

// A login of the player "u", message 258. The zlib stream keeps its eight bytes as they are.
const Bytes frame = {7,    0,    0,    0,    24,                  // flag, length
                     0x78, 0x01, 0x01, 0x08, 0x00, 0xF7, 0xFF,    // as they are: 8 bytes
                     0,    0,    0x01, 0x02, 0x00, 119,  'u',  0, // the block
                     0x02, 0x67, 0x00, 0xF0};                     // its Adler-32
const Bytes key = {0x10, 0x20, 0x30};

// The cipher written out a second time, apart from the code under test. The flag stays in clear
// and the key begins at byte 1 and repeats: byte 4, the length 24, meets key[0] and becomes 0x18 ^
// 0x10 = 0x08. Doing it twice gives back the original.
Bytes enciphered(Bytes bytes)
{
    for (std::size_t i = 1; i < bytes.size(); ++i)
        bytes[i] ^= key[(i - 1) % 3];
    return bytes;
}

std::string hex(rt::ByteView bytes)
{
    std::string text;
    // Widened to int, so that a byte is shifted as a number and both halves can index the digits.
    for (const int byte : bytes)
        for (const int half : {byte >> 4, byte & 15})
            text += "0123456789ABCDEF"[half];
    return text;
}

} // namespace

TEST(Wire, FrameIsRead)
{
    for (const Bytes& used : {Bytes(), key}) {
        auto bytes = used.empty() ? frame : enciphered(frame);
        // The length reported below must be 24, the size of the frame, and not 25, all that has
        // arrived.
        bytes.push_back(PROTOCOL_FLAG); // the next frame begins
        const auto untouched = bytes;
        // Every beginning of the frame, from nothing to 23 bytes, must give length 0, which means
        // wait for more.
        for (std::size_t length = 0; length < frame.size(); ++length)
            ASSERT_EQ(readFrame(std::span(bytes).first(length), used).length, 0);
        // readFrame deciphers in place. Had it touched an incomplete frame, the next try with more
        // bytes would apply the key a second time and spoil it.
        EXPECT_EQ(bytes, untouched); // an incomplete frame is not deciphered

        const auto read = readFrame(bytes, used);
        ASSERT_TRUE(read.block);
        EXPECT_EQ(read.length, std::ptrdiff_t(frame.size()));
        // The bytes 01 02 with the high one first: 1 * 256 + 2.
        EXPECT_EQ(read.block->id, 258);
        EXPECT_EQ(read.block->type, CGLoginPlayer.type);
        EXPECT_EQ((*readBody(CGLoginPlayer, read.block->body))["uid"], "u");
    }
}

TEST(Wire, FrameIsWritten)
{
    const Block block{.version = 1, .id = 0xABCD, .type = 1601, .body = {9, 8}};
    const auto clear = writeFrame(block), secret = writeFrame(block, key);
    // The length takes four bytes with the high one first and counts the whole frame, its five
    // bytes of head included. A frame this small fills only the last of them.
    EXPECT_EQ(hex(rt::ByteView(clear).first(5)), "07000000" + hex(Bytes{std::uint8_t(clear.size())}));
    // In the order of the bytes: version 01, a zero, id ABCD, type 0641, which is 1601, and the
    // body 0908.
    EXPECT_EQ(hex(rt::inflate(rt::ByteView(clear).subspan(5))), "0100ABCD06410908");
    EXPECT_EQ(secret, enciphered(clear));
}

TEST(Wire, DamagedFrames)
{
    auto damaged = frame;
    // The block begins at byte 12, so this alters its id. Flag and length stay right, and only the
    // Adler-32 at the end can tell.
    damaged[14] ^= 1; // fails its checksum
    damaged.insert(damaged.end(), frame.begin(), frame.end());
    const auto first = readFrame(damaged);
    // No block but a positive length: this frame is lost, while the reader knows where the next
    // one starts.
    EXPECT_FALSE(first.block);
    ASSERT_EQ(first.length, std::ptrdiff_t(frame.size())); // and the next one is read
    EXPECT_TRUE(readFrame(std::span(damaged).subspan(frame.size())).block);

    // A wrong flag, a length of 10 that is too small, and two that are too large; 02 00 00 00 is
    // 33554432. These must give -1 and not 0, or the client would wait for bytes that never come.
    for (const Bytes& head : {Bytes{8}, Bytes{7, 0, 0, 0, 10}, Bytes{7, 0xFF, 0xFF, 0xFF, 0xFF}, Bytes{7, 2, 0, 0, 0}})
    {
        auto bytes = frame;
        // Overwrites only as many bytes as the head has, so with {8} the length stays right and
        // the flag alone is at fault.
        std::ranges::copy(head, bytes.begin());
        EXPECT_EQ(readFrame(bytes).length, -1) << hex(head);
    }
    // The body alone reaches the limit, and the six bytes before it push the block over. Zeros
    // pack very small, so the length of the frame gives no warning and the limit has to hold while
    // unpacking.
    auto bomb = writeFrame({.body = Bytes(blockLimit)});
    const auto read = readFrame(bomb);
    EXPECT_GT(read.length, 0);
    EXPECT_FALSE(read.block);
}

TEST(Wire, Messages)
{
    const auto bytes = [](const char* text) {
        return Value(rt::make<rt::ByteBuffer>(Bytes(text, text + strlen(text))));
    };
    // The expected bytes show how each kind is written. Byte arrays carry a length of four bytes,
    // texts end with a zero, and a loginType of -1 is the single byte FF. Fields left out become
    // zeros or empty texts. In the client's description 1.5 goes out as 1.50, and the time 1.7e9
    // is 6553F100.
    const struct
    {
        const MessageType& type;
        Value fields;
        const char* body;
    } cases[] = {
        {CGHeartBeat, rt::record(), ""},
        {GCCryptKey, rt::record({{"algorithm", 0}, {"encryptKey", bytes("AB")}, {"decryptKey", bytes("")}}),
         "00000000000000024142"
         "00000000"},
        {CGLoginAccount, rt::record({{"account", "a"}, {"password", "曹"}, {"loginType", -1}}),
         "6100"
         "E69BB900"
         "FF"
         "00"
         "00"},
        {GCLoginAccount, rt::record({{"result", "OK"}, {"newPlayer", 1}, {"isCheck", true}}),
         "4F4B00"
         "00"
         "00"
         "00"
         "01"
         "00"
         "00"
         "00"
         "01"},
        {CGVersion, rt::record({{"client", rt::record({{"ver", "1.3.4"}, {"n", 1.5}})}}),
         "7B22766572223A22312E332E34222C226E223A312E35307D00"},
        {CGArea, rt::record({{"dataType", 1000}, {"area", "x"}, {"cver", "1"}}),
         "000003E8"
         "7800"
         "00"
         "3100"},
        {GCArea,
         rt::record({{"dataType", 91}, {"timeStamp", 1.7e9}, {"key", rt::array()}, {"value", rt::array({nullptr})}}),
         "0000005B"
         "6553F100"
         "00"
         "5B5D00"
         "5B6E756C6C5D00"
         "00"},
    };
    for (const auto& [type, fields, body] : cases) {
        const auto written = writeBody(type, fields);
        EXPECT_EQ(hex(written), body) << type.event;
        const auto read = readBody(type, written);
        ASSERT_TRUE(read) << type.event;
        // Only the fields that were given are compared, because reading also yields those that
        // were filled in on writing.
        for (const auto& [name, value] : fields.entries())
            EXPECT_TRUE(rt::deepEquals((*read)[name], value)) << type.event << " " << name.text();
    }
    // A zero inside a text would end it early and shift everything behind it, so it is left out:
    // "a", zero, "b" goes out as "ab" with one end.
    EXPECT_EQ(hex(writeBody(CGLoginPlayer, rt::record({{"uid", std::string("a\0b", 3)}}))),
              "616200"); // one text stays one
}

TEST(Wire, WhatDropsAMessage)
{
    const struct
    {
        const MessageType& type;
        // Given with its length, since these bodies contain zeros and a plain C string would stop
        // at the first. The length has to be counted by hand: {"\0\0\0\1{}\0", 7} is a number of
        // four bytes, two characters and the end.
        std::string body;
        const char* read; // as JSON; none: dropped
    } cases[] = {
        {GCRegister, {"\0", 1}, R"({"result":""})"},
        {GCRegister, "OK", nullptr},                 // its end is missing
        {GCSecurityCodeRespond, {"\0", 1}, nullptr}, // empty
        {GCVersion, {"\0\0\0\1{}\0", 7}, R"({"result":1,"data":{}})"},
        {GCVersion, {"\0\0\0\1\0", 5}, nullptr},
        {GCVersion, {"\0\0\0\1{\0", 6}, nullptr},
        {GCVersion, {"\0\0\1", 3}, nullptr}, // ends inside a number
        {GCLoginAccount, {"OK\0\0\0u\0\2", 8}, R"({"result":"OK","lastUid":"u","newPlayer":2})"},
        {GCLoginAccount, {"OK\0\0\0u\0\2s\0", 10}, R"({"result":"OK","lastUid":"u","newPlayer":2,"slaveAccount":"s"})"},
        {GCLoginAccount, {"OK\0x\0\0u\0\2", 9}, nullptr}, // no JSON
        {GCPlayerOnline, {"[tRuE]\0 behind", 14}, R"({"info":[1]})"},
        {GCPlayerOnline, {"x\0", 2}, R"({})"},
        {GCPlayerOnline, {"\0", 1}, nullptr},
        {GCArea, {"\0\0\0\1\0\0\0\2a\0[]\0{}\0\0", 17}, nullptr}, // values that are no array
    };
    // The same bytes may be judged differently by type: a lone zero is an empty result for
    // GCRegister but drops GCSecurityCodeRespond. Text that is no JSON leaves GCPlayerOnline
    // without its info, yet drops GCLoginAccount.
    for (const auto& [type, body, expected] : cases) {
        const auto read = readBody(type, rt::bytesOf(body));
        EXPECT_EQ(read ? rt::json::write(*read) : "dropped", expected ? expected : "dropped") << type.event;
    }
}
