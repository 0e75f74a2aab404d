// The forms that content, servers and client share, written out by hand: a slip in a shared codec would cancel itself
// out everywhere else.
#include "runtime/io/Digest.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Text.h"
#include "utils/resource/ResourceData.h"
#include "utils/resource/ResourceDigests.h"
#include "utils/resource/ResourceEntry.h"
#include "utils/resource/ResourceKey.h"

using namespace game;

TEST(ResourceFormat, KeysAndDirectories)
{
    EXPECT_EQ(resourceKey(publicDirectory, "ganglog/ganglog.htm"), "1f2b3c4") << "no leading zeros";
    EXPECT_EQ(resourceKey(publicDirectory, "t857"), "9f5e9");

    using List = std::vector<std::string>;
    EXPECT_EQ(lookupDirectories("qmr", "windows", "simplified"), (List{"res/windows/", "res/public/"}));
    EXPECT_EQ(lookupDirectories("qmr", "ios", "traditional"),
              (List{"res/ios_traditional/", "res/ios/", "res/traditional/", "res/public/"}));
    EXPECT_EQ(lookupDirectories("gcqmr", "mac", "simplified"),
              (List{"res/gcqmr_mac_simplified/", "res/gcqmr_mac/", "res/gcqmr_simplified/", "res/gcqmr/", "res/mac/",
                    "res/public/"}));
    EXPECT_EQ(clientNumber("1.3.4"), 134);
}

TEST(ResourceFormat, EntriesAsTheyAreStored)
{
    const MasterEntry master{0xFFFFFFFE, 7, 134u << 16 | 100, masterForce | resourceCompressed, 1000, 990, -3};
    const auto array = toValue(master);
    EXPECT_TRUE(rt::deepEquals(array, rt::array({4294967294.0, 7, 8781924, 5, 1000, 990, -3})));
    EXPECT_EQ(masterEntry(array), master);

    const LocalEntry local{0xFFFFFFFE, 2, resourceCompressed, 33554430, 5};
    EXPECT_TRUE(rt::deepEquals(toValue(local), rt::array({4294967294.0, 2, 4, 33554430, 5})));
    EXPECT_EQ(localEntry(toValue(local)), local);

    const rt::Bytes bytes{0x0A, 0x0B, 0x01, 0x05, 'a',  'b',  0x09, 0x0B, 0x01, 0x04, 0x02,
                          0x04, 0x81, 0x00, 0x04, 0x1E, 0x04, 0x1E, 0x04, 0x00, 0x01};
    const auto regions = rt::record({{"ab", rt::array({2, 128, 30, 30, 0})}});
    EXPECT_EQ(rt::amf3::encode(regions), bytes);
    EXPECT_TRUE(rt::deepEquals(rt::amf3::decode(bytes), regions));
}

TEST(ResourceFormat, SlicesCrossPacks)
{
    const std::array<std::uint64_t, 3> packs{100, 50, 10};
    using Slices = std::vector<PackSlice>;
    EXPECT_EQ(packSlices(packs, 90, 20), (Slices{{0, 90, 10}, {1, 0, 10}}));
    EXPECT_EQ(packSlices(packs, 100, 5), (Slices{{1, 0, 5}}));
    EXPECT_EQ(packSlices(packs, 99, 61), (Slices{{0, 99, 1}, {1, 0, 50}, {2, 0, 10}}));
    EXPECT_EQ(packSlices(packs, 155, 6), Slices{}) << "ends behind the last pack";
}

TEST(ResourceFormat, FourFormsOfContent)
{
    const auto tree = rt::record({{"name", "吕"}, {"list", rt::array({1, "2", true})}});
    const rt::Value bytes = rt::make<rt::ByteBuffer>(rt::Bytes{0, 255, 7});
    for (const auto& [type, value] : {std::pair<DataType, rt::Value>{DataType::binary, bytes},
                                      {DataType::object, tree},
                                      {DataType::string, "朱印\n"},
                                      {DataType::stringObject, tree}})
    {
        const auto stored = encodeData(type, value);
        EXPECT_TRUE(rt::deepEquals(decodeData(type, stored), value));
        EXPECT_TRUE(rt::deepEquals(decodeData(type, rt::deflate(stored), true), value));
    }
    EXPECT_EQ(rt::textIn(encodeData(DataType::string, "朱")), "\xE6\x9C\xB1") << "no prefix";
    EXPECT_THROW(decodeData(DataType::stringObject, rt::bytesOf("{")), rt::Error);
    EXPECT_THROW(decodeData(DataType::object, rt::bytesOf("no stream"), true), rt::Error);
}

TEST(ResourceFormat, OnlyDeliveredBytesAreTrusted)
{
    const auto keys = rt::digest::makeKeys(), others = rt::digest::makeKeys();
    const auto script = rt::bytesOf("init"), changed = rt::bytesOf("inix");
    const auto digests = signedDigests({{"a1", rt::digest::sha256(script)}, {"b2", "00"}}, keys.secretKey);

    EXPECT_TRUE(isDelivered(digests, "a1", script, keys.publicKey));
    EXPECT_FALSE(isDelivered(digests, "a1", changed, keys.publicKey));
    EXPECT_FALSE(isDelivered(digests, "b2", script, keys.publicKey));
    EXPECT_FALSE(isDelivered(digests, "c3", script, keys.publicKey));
    EXPECT_FALSE(isDelivered(digests, "a1", script, others.publicKey));
    EXPECT_FALSE(isDelivered({}, "a1", script, keys.publicKey));

    digests["list"].set("a1", rt::digest::sha256(changed)); // whoever changes the script also changes the list
    EXPECT_FALSE(isDelivered(digests, "a1", changed, keys.publicKey));
}
