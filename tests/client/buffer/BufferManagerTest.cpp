// The store of values and blocks, and the borrowed buffers.
#include "utils/buffer/BufferManager.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"

using namespace game;
using rt::Value;

namespace {

// The byte order matters to the store: AddBuffNew puts little-endian buffers among the blocks,
// while a big-endian one is kept as a value.
Value buffer(std::string_view content, bool littleEndian)
{
    const auto bytes = rt::bytesOf(content);
    const auto made = rt::make<rt::ByteBuffer>(rt::Bytes(bytes.begin(), bytes.end()));
    made->littleEndian = littleEndian;
    return made;
}

// Reads a block into a buffer that already has content, from position 3 on. The three dots before
// the result show that the bytes ahead of the position stay, and the lack of dots after it that
// the buffer is cut to the end of the block.
std::string block(const char* key)
{
    rt::ByteBuffer target(rt::Bytes(20, '.'));
    target.setPosition(3);
    if (!BufferManager::instance().GetBuffBytesNoCreat("type", key, target)) return "none";
    return std::string(rt::textIn(target.view()));
}

} // namespace

TEST(BufferManager, KeepsValuesAndBlocks)
{
    const Folders folders;
    rt::Driver driver;
    auto& store = BufferManager::instance();
    store.init();
    store.AddBuffNew("type", "a", buffer("0123456789", true));
    store.AddBuffNew("type", "b", buffer("abcd", true));
    // A block is not overwritten. The new one goes behind the others, at 10 + 4 = 14, and only the
    // place of a changes; its old ten bytes stay in the file.
    store.AddBuffNew("type", "a", buffer("again", true));
    store.AddBuffNew("type", "big", buffer("big", false));
    store.AddBuff("type", "little", buffer("little", true));
    store.AddBuff("", "lost", 1);
    store.saveBuff();
    driver.step();

    const auto blocks = rt::File::storage().inside("bytesBuff.bytes"), values = rt::File::storage().inside("buff.obj");
    EXPECT_EQ(textIn(blocks), "0123456789abcdagain");
    // A place is the start of a block and its length. Neither the big-endian buffer nor the one
    // from AddBuff has one, since both lie among the values.
    EXPECT_EQ(rt::json::write(rt::amf3::decode(*values.read())["totalByteArray"]),
              R"({"type":{"a":[14,5],"isByteArray":true,"b":[10,4]}})");
    // With the file gone, a save that wrote the blocks again would bring it back.
    blocks.remove();
    store.saveBuff(); // nothing is new
    driver.step();
    EXPECT_FALSE(blocks.exists());

    store.dispose();
    EXPECT_EQ(block("a"), "none");
    // The values are still in the storage but the blocks only among the app's files, so init has
    // to find each of them where it lies.
    folders.put("app/bytesBuff.bytes", "0123456789abcdagain");
    store.init();
    EXPECT_EQ(block("a"), "...again");
    EXPECT_EQ(block("b"), "...abcd");
    EXPECT_EQ(block("c"), "none");
    // Both orders have to survive the way through buff.obj.
    EXPECT_TRUE(store.GetBuffObj("type")["little"].as<rt::ByteBuffer>()->littleEndian);
    EXPECT_FALSE(store.GetBuffObj("type")["big"].as<rt::ByteBuffer>()->littleEndian);
}

TEST(BufferManager, TakesTheOlderFormApart)
{
    const Folders folders;
    rt::Driver driver;
    const Value places = rt::record({{"a", rt::array({1, 2})}, {"far", rt::array({2, 9})}, {"isByteArray", true}});
    // In the older form the blocks are a single buffer inside the table of places, under the same
    // name as the table itself.
    const Value old =
        rt::record({{"totalByteArray", rt::record({{"type", places}, {"totalByteArray", buffer("xyz", false)}})}});
    folders.put("app/buff.obj", rt::textIn(rt::amf3::encode(old)));
    auto& store = BufferManager::instance();
    store.init();
    // Start 1 and length 2 of xyz give yz.
    EXPECT_EQ(block("a"), "...yz");
    EXPECT_EQ(block("far"), "none"); // it would end behind all blocks
    // Saving moves the blocks to a file of their own and takes them out of the values.
    store.saveBuff();
    driver.step();
    EXPECT_EQ(textIn(rt::File::storage().inside("bytesBuff.bytes")), "xyz");
    const auto values = rt::File::storage().inside("buff.obj").read();
    EXPECT_FALSE(rt::amf3::decode(*values)["totalByteArray"].has("totalByteArray"));
}

TEST(BufferManager, BorrowedBuffers)
{
    // Hands out offsets into one buffer shared by borrowers of that size. The 0 holds only if
    // nobody in this process has borrowed 16 before.
    EXPECT_EQ(BufferManager::getCacheByte(16), 0);
    EXPECT_EQ(BufferManager::getCacheByte(16), 16);
    EXPECT_EQ(BufferManager::getCacheByte(16), 32);
    BufferManager::clCacheByte(16, 16);
    // A returned part is handed out again before the buffer grows. Afterwards four parts of 16 are
    // out, which makes 64 bytes.
    EXPECT_EQ(BufferManager::getCacheByte(16), 16);
    EXPECT_EQ(BufferManager::getCacheByte(16), 48);
    EXPECT_EQ(BufferManager::byteCache(16)->length(), 64u);

    const int one = BufferManager::getCacheByteSingle();
    // The same buffer comes back on the next call. Its 100 bytes are still there, so a borrower
    // must not expect it to be empty, but at 5000 it has been cleared.
    for (const std::size_t length : {100u, 5000u}) {
        BufferManager::byteCacheS(one)->setLength(length);
        BufferManager::clCacheByteSingle(one);
        ASSERT_EQ(BufferManager::getCacheByteSingle(), one);
        EXPECT_EQ(BufferManager::byteCacheS(one)->length(), length > 4096 ? 0u : length);
    }

    BufferManager::writeObj(rt::record({{"a", "x\"y"}, {"b", -2.5}}));
    // Both calls append their JSON to the same buffer with nothing in between. The expected text
    // also needs the buffer to be empty at the start.
    BufferManager::writeArr(rt::array({0.29, nullptr}));
    EXPECT_EQ(rt::textIn(BufferManager::_byte->view()), R"({"a":"x\"y","b":-2.5}[0.29,null])");
}
