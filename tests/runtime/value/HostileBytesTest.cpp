// Data from outside, cut at every length and with every byte changed: a value or an error, never more.
#include "runtime/value/Amf3.h"
#include "runtime/value/Handler.h"
#include "runtime/value/Json.h"

using namespace rt;

namespace {

// One value of every AMF3 kind, written out by hand.
const Bytes everyKind = {
    0x09, 0x1D, 0x01,                                                             // an array of 14 elements, object 0
    0x00, 0x01, 0x02, 0x03,                                                       // undefined, null, false, true
    0x04, 0xFF, 0xFF, 0xFF, 0xFF,                                                 // -1
    0x05, 0x3F, 0xF8, 0,    0,    0,    0,    0,    0,                            // 1.5
    0x06, 0x05, 'h',  'i',                                                        // "hi", text 0
    0x08, 0x01, 0x42, 0x70, 0,    0,    0,    0,    0,    0,                      // a date, object 1
    0x0C, 0x05, 0xAA, 0xBB,                                                       // two bytes, object 2
    0x0A, 0x1B, 0x05, 'P',  't',  0x03, 'x',  0x04, 0x07, 0x00, 0x06, 0x00, 0x01, // Pt {x: 7, hi: "hi"}, object 3
    0x0A, 0x01, 0x04, 0x08, 0x01,                                     // the same traits again: {x: 8}, object 4
    0x0D, 0x05, 0x00, 0,    0,    0,    1,    0xFF, 0xFF, 0xFF, 0xFF, // int vector [1, -1], object 5
    0x09, 0x03, 0x03, 'k',  0x03, 0x01, 0x06, 0x00, // an array with a name: {k: true, 0: "hi"}, object 6
    0x0A, 0x00,                                     // the whole array once more: a cycle
};

// Feeds the reader every shorter piece of the good bytes and nine altered copies per byte, so n
// bytes give 10n runs. The undamaged bytes themselves are never passed; a caller has to test those
// on its own.
template <class Read>
void damage(const Bytes& good, Read read)
{
    // Only Error counts as a proper refusal. Anything else that is thrown leaves the lambda and
    // fails the test, and what a run returns is not judged.
    const auto tryIt = [&](const Bytes& bytes) {
        try {
            read(bytes);
        } catch (const Error&) {
        }
    };
    for (std::size_t length = 0; length < good.size(); ++length)
        tryIt(Bytes(good.begin(), good.begin() + std::ptrdiff_t(length)));
    for (std::size_t i = 0; i < good.size(); ++i) {
        // Eight masks flip one bit each and 0xFF flips the whole byte: 0x09 becomes 0x08 with the
        // first and 0xF6 with the last. As no mask is zero, each copy really differs from the good
        // bytes.
        for (const int change : {0x01, 0x02, 0x04, 0x08, 0x10, 0x20, 0x40, 0x80, 0xFF}) {
            // A fresh copy for each mask keeps the damage to a single byte.
            auto bytes = good;
            bytes[i] ^= std::uint8_t(change);
            tryIt(bytes);
        }
    }
}

} // namespace

TEST(HostileBytes, Amf3)
{
    const Value all = amf3::decode(everyKind);
    // Lengths carry a flag in their lowest bit: 0x1D is 29, and 29 >> 1 gives the 14 elements.
    EXPECT_EQ(all.size(), 14);
    EXPECT_EQ(all[4], -1);
    EXPECT_EQ(all[5], 1.5);
    EXPECT_EQ(all[6], "hi");
    // The date arrives as a double with the exponent bits 0x427, which is 1063 - 1023 = 40, and
    // compares like a plain number.
    EXPECT_EQ(all[7], 0x1p40);
    EXPECT_EQ(all[8].as<ByteBuffer>()->at(1), 0xBB);
    EXPECT_EQ(all[9].className(), "Pt");
    EXPECT_EQ(json::write(all[9]), R"({"x":7,"hi":"hi"})");
    // This object names its traits only by a reference, so the name "x" has to come from the
    // traits read with the object before it.
    EXPECT_EQ(all[10]["x"], 8);
    EXPECT_FALSE(all[10].isPlainRecord());
    EXPECT_EQ(json::write(all[11]), "[1,-1]");
    // Named members are written ahead of the numbered ones, whose index turns into a name.
    EXPECT_EQ(json::write(all[12]), R"({"k":true,"0":"hi"})");
    // The last element is the array itself, so this comparison must not descend into the members,
    // or it would never end.
    EXPECT_EQ(all[13], all);

    // The cycle has to be rebuilt inside the copy: its last element is the copy and not the
    // original.
    const Value again = amf3::copy(all);
    EXPECT_EQ(again[13], again);
    EXPECT_EQ(again[9].className(), "Pt");
    // Each tree holds itself through element 13; emptying it breaks the cycle, so that it can be
    // freed.
    all.clear();
    again.clear();

    damage(everyKind, [](const Bytes& bytes) {
        const Value value = amf3::decode(bytes);
        // One of the items can be the very array being walked, so clear() may empty it in the
        // middle of the loop.
        for (const Value item : value.items()) // they may hold themselves
            if (item.isArray() || item.isRecord()) item.clear();
    });

    // AMF3 integers have 29 bits with sign, from -268435456 to 268435455. "n" lies one above and
    // must survive in another form, "edge" and "low" are the limits themselves, and the function
    // is left out of the copy.
    const Value mixed = record({{"handler", Function()}, {"n", 1 << 28}, {"edge", (1 << 28) - 1}, {"low", -(1 << 28)}});
    EXPECT_EQ(json::write(amf3::copy(mixed)), R"({"n":268435456,"edge":268435455,"low":-268435456})");
    // The first byte after the marker holds the top seven bits, 0111111, behind a continuation
    // bit: 0xBF. With the sign bit set it would be 0xFF, as in the -1 above.
    EXPECT_EQ(amf3::encode((1 << 28) - 1), (Bytes{4, 0xBF, 0xFF, 0xFF, 0xFF}));
}

TEST(HostileBytes, Json)
{
    const std::string good = R"( {"a":[1,-2.5e3,true,null,{"b":"\u4e2d\ud842\udfb7\n\"x"}],"a2":{},"":"中\\"} )";
    const Value value = json::parse(good);
    EXPECT_EQ(value["a"][1], -2500);
    EXPECT_EQ(value["a"][4]["b"], "中\U00020BB7\n\"x");
    EXPECT_EQ(json::write(value), R"({"a":[1,-2500,true,null,{"b":"中𠮷\n\"x"}],"a2":{},"":"中\\"})");
    // Whatever parses is written again, so the writer too meets every value that damaged text can
    // produce.
    damage(Bytes(good.begin(), good.end()), [](const Bytes& bytes) { json::write(json::parse(textIn(bytes))); });

    // A repeated name keeps its first place and takes the last value, so "a" stays before "c" but
    // becomes 3. Half a surrogate pair becomes U+FFFD.
    EXPECT_EQ(json::write(json::parse(R"([{"a":1,"b":2},{"a":1,"c":2,"a":3},{"a":"\ud800","b\"":0}])")),
              "[{\"a\":1,\"b\":2},{\"a\":3,\"c\":2},{\"a\":\"\uFFFD\",\"b\\\"\":0}]");
    // In each pair the second record has a name easily mistaken for the first one's: in the middle
    // pair, a backslash and an "n" stand against a real newline. Each must come back exactly as it
    // was.
    for (const char* likeTheNameBefore :
         {R"([{"a\":1,\"b":0},{"a":1,"b":2}])", R"([{"a\\nb":0},{"a\nb":1}])", R"([{"a\"":0},{"":1}])"})
        EXPECT_EQ(json::write(json::parse(likeTheNameBefore)), likeTheNameBefore);
    for (const char* bad :
         {"", "{", "[1,]", "{\"a\" 1}", "01", "1.", "+1", "nul", "'a'", "\"a\nb\"", "[1] 2", "\"\\x\""})
        EXPECT_THROW(json::parse(bad), Error) << bad;
    // Deep nesting has to end in an Error and not in an exhausted stack.
    EXPECT_THROW(json::parse(std::string(5000, '[')), Error);
    try {
        json::parse(R"({"token":"secret" "x":1})");
    } catch (const Error& error) {
        // Positions count from 0, so the quote of "x" is at 18. Comparing the whole message also
        // proves that no part of the input, such as the token's value, is repeated in it.
        EXPECT_EQ(error.text(), "JSON: missing \"}\" at position 18");
    }
}

TEST(HostileBytes, Zlib)
{
    Bytes plain;
    for (int i = 0; i < 5000; ++i)
        plain.push_back(std::uint8_t(i * i >> 5));
    auto packed = deflate(plain);
    EXPECT_EQ(inflate(packed), plain);
    // The second argument limits the unpacked size and is inclusive: 4999 refuses these 5000
    // bytes, 5000 lets them pass.
    EXPECT_THROW(inflate(packed, 4999), Error);
    EXPECT_EQ(inflate(packed, 5000), plain);
    EXPECT_THROW(inflate(ByteView(packed).first(packed.size() - 1)), Error);
    // A missing last byte is an error, but bytes behind the end of the stream are ignored.
    packed.push_back(7);
    EXPECT_EQ(inflate(packed), plain);
    packed[packed.size() / 2] ^= 0x55;
    EXPECT_THROW(inflate(packed), Error);
}

TEST(HostileBytes, InANoteDoNotSteerTheTerminal)
{
    testing::internal::CaptureStderr();
    note("here", "a\x1b[2J\b\u009b1m b\n\tc\x7f曹");
    // Line breaks and tabs stay, other control characters become "?". U+009B takes two bytes in
    // UTF-8 yet gives one "?", so whole characters are replaced, not bytes.
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "note [here] a?[2J??1m b\n\tc?曹\n");
}

TEST(ByteBuffer, ReadsWritesAndRefuses)
{
    const auto buffer = make<ByteBuffer>();
    // Only the low 16 bits are kept, and the high byte goes first until littleEndian is set: 02
    // 03, then 05 04 from the next write. Read back as one little-endian number, they give
    // 0x04050302.
    buffer->writeU16(0x10203);
    buffer->littleEndian = true;
    buffer->writeU16(0x0405);
    buffer->writeFloat(1.5);
    buffer->writeShortText("中文", Charset::gbk);
    // 2 + 2 + 4 bytes, then a two-byte length and four bytes of GBK text.
    EXPECT_EQ(buffer->length(), 14u);
    buffer->setPosition(0);
    EXPECT_EQ(buffer->readU32(), 0x04050302u);
    EXPECT_EQ(buffer->readFloat(), 1.5);
    EXPECT_EQ(buffer->readShortText(Charset::gbk), "中文");
    EXPECT_THROW(buffer->readU8(), Error);

    buffer->setPosition(8);
    buffer->writeU16(100); // a text longer than the data
    buffer->setPosition(8);
    EXPECT_THROW(buffer->readShortText(), Error);
    // A failed read puts the position back before the length it had already read.
    EXPECT_EQ(buffer->position(), 8u);

    buffer->setPosition(2);
    // The bytes 02 03 05 04 move up by two while source and target overlap. Copying one by one
    // from the front would read bytes already overwritten and leave 2 instead of 5 at index 4.
    buffer->writeBytes(buffer->view().first(6)); // overlapping itself
    EXPECT_EQ(buffer->at(2), 2);
    EXPECT_EQ(buffer->at(3), 3);
    EXPECT_EQ(buffer->at(4), 5);
    // The position may lie behind the end, here 20 with a length of 14; the next write fills the
    // gap with zeros.
    buffer->setPosition(20);
    buffer->writeBool(true);
    EXPECT_EQ(buffer->at(19), 0);
    EXPECT_EQ(buffer->at(20), 1);
    EXPECT_THROW(buffer->inflate(), Error);
    // The failed inflate leaves the buffer as long as it was.
    EXPECT_EQ(buffer->length(), 21u);
    // The length in front has 16 bits, so a text of 70000 bytes cannot be described.
    EXPECT_THROW(buffer->writeShortText(std::string(70000, 'x')), Error);
}
