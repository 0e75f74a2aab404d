// Stores of many records: what each kind of field keeps, which run may build one, and which files are trusted.
#include "basic/usrdtsystem/BINOBJ/BINresList.h"
#include "basic/usrdtsystem/BINOBJ/kivObj.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"

using namespace game;
using rt::Value;
using rt::json::parse;
using rt::json::write;

namespace {

// One field of each kind, in the order in which fieldsOf lists them; a change here also needs new
// texts in full and empty. The numbers at id and pair limit their room: "g100" just fits into 4.
constexpr BinField everyKind[] = {
    {"byte", BinType::Byte},
    {"ubyte", BinType::UByte},
    {"short", BinType::Short},
    {"ushort", BinType::UShort},
    {"int", BinType::Int},
    {"uint", BinType::UInt},
    {"mini", BinType::MiniFloat},
    {"float", BinType::Float},
    {"double", BinType::Double},
    {"id", BinType::String, 4},
    {"pair", BinType::Array, 8},
    {"keep", BinType::Keep},
    {"text", BinType::RanString},
    {"long", BinType::RanBigString},
    {"bytes", BinType::RanByteArray},
    {"ubytes", BinType::RanUbyteArray},
    {"list", BinType::RanArray},
    {"tree", BinType::RanObjectZlib},
};

// Each field is followed by a space, the last one too, which is why the expected texts end with
// one.
std::string fieldsOf(const kivObj& store, const char* node)
{
    std::string all;
    for (const auto& field : everyKind)
        all += write(store.getKey(node, field.name)) + " ";
    return all;
}

// Parsed anew on each call, so a test may change what it gets and compare it with an untouched set
// later.
Value records()
{
    return parse(R"({"ver":3,
        "full":{"byte":-1,"ubyte":255,"short":-2,"ushort":65535,"int":-3,"uint":4000000000,"mini":0.57,"float":0.5,
                "double":0.1,"id":"g100","pair":[1,2],"keep":{"a":[1]},"text":"曹操","long":"字孟德","bytes":[-1,2],
                "ubytes":[],"list":[1,"two"],"tree":{"a":{"b":1}}},
        "empty":{"text":null}})");
}
// The mini field returns 0.5699 for 0.57. A store that still serves from its records has to give
// the same, so that a caller cannot tell the two forms apart.
constexpr auto full =
    R"(-1 255 -2 65535 -3 4000000000 0.5699 0.5 0.1 "g100" [1,2] {"a":[1]} "曹操" "字孟德" [-1,2] [] )"
    R"([1,"two"] {"a":{"b":1}} )";
// A field missing from a record reads as the zero of its kind: 0 for the nine numbers, "" for the
// three texts, null for the rest. A text that is null in the record reads as "" as well.
constexpr auto empty = R"(0 0 0 0 0 0 0 0 0 "" null null "" "" null null null null )";

} // namespace

TEST(BinaryStore, GivesBackEveryKindOfField)
{
    const Folders folders;
    kivObj store(everyKind);
    for (const bool mayBuild : {false, true, false}) { // from the records, built, from the file
        // The bool adds 0 or 1, so this filling may build either no store or exactly one. Despite
        // the names the two values count stores, not bytes.
        kivObj::maxCreatByte = kivObj::nowCreatByte + mayBuild;
        store.setBasicObj(records(), 3, {.name = "test"});
        EXPECT_EQ(fieldsOf(store, "full"), full);
        EXPECT_EQ(fieldsOf(store, "empty"), empty);
        EXPECT_TRUE(store.getKey("gone", "id").isNull() && store.getKey("full", "unknown").isNull());
        // Two and not three: ver stands beside the records but is not one of them.
        EXPECT_EQ(store.getKeysObj().size(), 2);
        EXPECT_EQ(store.ver(), 3);
    }
    EXPECT_FALSE(store.isPlain()) << "the file of the second filling serves the third";
    // The file holds version 3 and building is still forbidden from the last round, so only the
    // records are left to serve from.
    store.setBasicObj(records(), 4, {.name = "test"});
    EXPECT_TRUE(store.isPlain()) << "another version";
}

TEST(BinaryStore, ChangesRecordsAndNotTheirSource)
{
    // Once with a store that serves from its records and once with a built one: changes must
    // behave alike in both.
    for (const bool mayBuild : {false, true}) {
        kivObj::maxCreatByte = kivObj::nowCreatByte + mayBuild;
        const Value source = records();
        kivObj store(everyKind);
        store.setBasicObj(source, 3);
        EXPECT_TRUE(store.setKey("full", "ubyte", 7) && store.setKey("full", "keep", 8));
        EXPECT_EQ(write(store.getKey("full", "ubyte")) + write(store.getKey("full", "keep")), "78");
        EXPECT_FALSE(store.setKey("gone", "ubyte", 7) || store.delNode("gone"));
        EXPECT_TRUE(store.delNode("full"));
        EXPECT_FALSE(store.isKeyExist("full"));
        // Puts in a whole new record. Nothing of the deleted one may shine through, so keep, which
        // was 8, is null afterwards.
        store.setNode("full", rt::record({{"text", "new"}}));
        EXPECT_EQ(store.getKey("full", "text"), "new");
        EXPECT_TRUE(store.getKey("full", "keep").isNull());
        // Changing, deleting and replacing must all have happened in the store's own data, never
        // in the value it was filled from.
        EXPECT_TRUE(rt::deepEquals(source, records()));
    }

    constexpr BinField member[] = {{"cell", BinType::UShort}, {"hp", BinType::Int}};
    kivObj pool(member); // whose records are known by their place alone
    const auto one = pool.addNode({}, parse(R"({"cell":1,"hp":10})")), other = pool.addNode({}, parse("{}"));
    // Copies the first into the second, which had no hp of its own. It is a true copy: when one
    // goes to -5 afterwards, other keeps its 10.
    pool.clone(one, other);
    EXPECT_TRUE(pool.setKey_byPos(one, "hp", -5));
    EXPECT_EQ(pool.getKey_byPos(one, "hp"), -5);
    EXPECT_EQ(pool.getKey_byPos(other, "hp"), 10);
}

TEST(BinaryStore, WhatDoesNotFitIsServedFromItsRecords)
{
    const Folders folders;
    const std::string tooLong(256, 'x');
    // Each value is just beyond its field: five characters for 4, a text of 256, fractions in the
    // pair, and numbers on either side of 0 to 65535.
    for (const auto& [field, value] :
         {std::pair("id", Value("12345")), std::pair("text", Value(tooLong)), std::pair("pair", rt::array({1.5, 2.5})),
          std::pair("ushort", Value(70000)), std::pair("ushort", Value(-1))})
    {
        kivObj::maxCreatByte = kivObj::nowCreatByte + 1;
        const Value source = records();
        source.set("long", rt::record({{field, value}}));
        kivObj store(everyKind);
        store.setBasicObj(source, 3, {.name = "test"});
        // One value that does not fit keeps the whole store from being built, although building
        // was allowed. Cutting it short would give back something other than what was put in.
        EXPECT_TRUE(store.isPlain()) << field;
        EXPECT_EQ(write(store.getKey("long", field)), write(value));
        EXPECT_EQ(fieldsOf(store, "full"), full);
        EXPECT_LT(kivObj::nowCreatByte, kivObj::maxCreatByte) << "another store may still be built";
        // The attempt must leave no file behind, or a later filling of the same version might read
        // from it.
        EXPECT_FALSE(kivObj::getLocalKivObjFile("test").exists());
    }
}

TEST(BinaryStore, DamagedFilesAreNotTrusted)
{
    const Folders folders;
    kivObj store(everyKind);
    // This filling must be able to build, since its file is read back below. The later ones must
    // not, or a refused file would be replaced by a fresh build and the store would not be plain.
    store.setBasicObj(records(), 3, {.name = "test"});
    const auto file = kivObj::getLocalKivObjFile("test");
    const rt::Bytes sound = *file.read();
    // Cut off at every seventh byte, the empty file included.
    for (std::size_t length = 0; length < sound.size(); length += 7) {
        ASSERT_TRUE(file.write(rt::ByteView(sound).first(length)));
        store.setBasicObj(records(), 3, {.name = "test"});
        EXPECT_TRUE(store.isPlain()) << length;
        EXPECT_EQ(fieldsOf(store, "full"), full);
    }
    for (std::size_t place = 0; place < sound.size(); ++place) {
        rt::Bytes bytes = sound;
        // Flips one bit in a fresh copy, a different one from byte to byte: % binds before <<, so
        // place 10 flips bit 2, which is 0x04. No byte of the file may go unchecked.
        bytes[place] ^= std::uint8_t(1 << place % 8);
        ASSERT_TRUE(file.write(bytes));
        store.setBasicObj(records(), 3, {.name = "test"});
        EXPECT_TRUE(store.isPlain()) << place;
    }
    // With its old bytes the file serves again, so it was the damage that had it refused, and the
    // refusals have not spoiled its digest.
    ASSERT_TRUE(file.write(sound));
    store.setBasicObj(records(), 3, {.name = "test"});
    EXPECT_FALSE(store.isPlain());
    // The digest lies in a file of its own. Without it even an undamaged store is refused.
    EXPECT_TRUE(kivObj::getLocalKivObjFile("test.digest").remove());
    store.setBasicObj(records(), 3, {.name = "test"});
    EXPECT_TRUE(store.isPlain());
}

TEST(BinaryStore, TheListOfResourcesIsAlwaysBuilt)
{
    const Folders folders;
    // Leaves no room for any build, yet the list is built all the same: the limit does not hold
    // for it.
    kivObj::maxCreatByte = 0;
    // The first number is beyond a signed 32-bit integer and others are negative, so a field with
    // the wrong sign or width would show at once.
    const Value source = parse(R"({"ver":5,"resources":{"a1":[4000000000,1,8912896,-1,5,6,-7],"b2":[1,2,3,4,5,6,7]}})");
    for (int run = 0; run < 2; ++run) {
        BINresList::reset(source, "resList");
        EXPECT_EQ(BINresList::resources("a1"), (MasterEntry{4'000'000'000, 1, 8912896, -1, 5, 6, -7}));
        EXPECT_EQ(BINresList::resources("b2")->revision, 7);
        // ver stands outside resources and must not be found as the name of one.
        EXPECT_FALSE(BINresList::resources("c3") || BINresList::isCrcExist("ver"));
        EXPECT_EQ(BINresList::ver(), 5);
        EXPECT_EQ(kivObj::nowCreatByte, 1) << "built once, then read";
    }
    // Filling it with null empties the list, which is static and would otherwise keep its entries
    // after this test.
    BINresList::reset(nullptr, "resList");
    EXPECT_FALSE(BINresList::isCrcExist("a1"));
}
