// Trees that many hold at once: sharing, order, and walks during which everything changes.
#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Json.h"

using namespace rt;

namespace {

std::string keysOf(const Value& record)
{
    std::string keys;
    for (const auto& [key, value] : record.entries())
        keys += key.text() + " ";
    return keys;
}

} // namespace

TEST(Value, HoldersSeeEveryChangeAndWalksStayExact)
{
    const Value push =
        json::parse(R"({"users":{"9":{"lv":1},"b":{"lv":2},"10":{"lv":3},"a":{"lv":4}},"list":[1,2,3,4]})");
    const Value held = push["users"]["b"];
    EXPECT_TRUE(held.isShared());

    std::string seen;
    // The walk skips the erased "b", shows the new value of "a" and does not reach "new", which
    // was added after it began.
    for (const auto& [key, user] : push["users"].entries()) {
        seen += key.text() + toText(user["lv"]) + " ";
        if (key.text() == "9") {
            push["users"].erase("b");
            push["users"]["a"].set("lv", 40);
            push["users"].set("new", record());
        }
    }
    EXPECT_EQ(seen, "91 103 a40 ");
    held.set("lv", 20); // no longer in the tree, still alive
    EXPECT_EQ(held["lv"], 20);

    // Members keep the order in which they were added, even when names look like numbers: "9"
    // stays before "10", also after a trip through JSON or AMF3.
    const std::string order = "9 10 a new ";
    EXPECT_EQ(keysOf(push["users"]), order);
    EXPECT_EQ(keysOf(json::parse(json::write(push))["users"]), order);
    EXPECT_EQ(keysOf(amf3::copy(push)["users"]), order);

    const Value list = push["list"];
    std::string items;
    // At the 2 the list goes from 1,2,3,4 to 2,3,4, then 2,99,3,4, then 2,99,4 and at last
    // 2,99,4,5. The walk goes on with the 4: nothing is visited twice, and neither newcomer is
    // seen.
    for (const Value item : list.items()) {
        items += toText(item);
        if (item == 2) {
            list.removeAt(0);
            list.insert(1, 99); // right behind the 2, inside the range that is still to come
            list.removeAt(2);
            list.push(5);
        }
    }
    EXPECT_EQ(items, "124");
    EXPECT_EQ(list.join(","), "2,99,4,5");
}

TEST(Value, LargeRecordsFindChangeAndForgetMembers)
{
    const Value large = record();
    // Counted before the first key is made, to show at the end that no name outlives its members,
    // those merely looked up included.
    const auto textsBefore = Key::count();
    for (int i = 0; i < 1000; ++i)
        large.set(Key("member" + std::to_string(i)), i);
    for (int i = 0; i < 1000; i += 2)
        large.erase(Key("member" + std::to_string(i)));
    for (int i = 0; i < 1000; ++i)
        EXPECT_EQ(large["member" + std::to_string(i)], i % 2 ? Value(i) : Value());
    EXPECT_EQ(large.size(), 500);
    large.set("member0", "back");
    EXPECT_EQ(large["member0"], "back");
    // A member that was erased and set again goes to the end, not to its old place.
    EXPECT_TRUE(keysOf(large).ends_with("member999 member0 "));
    large.clear();
    EXPECT_EQ(Key::count(), textsBefore);
}

TEST(Value, ReadingNeverFailsAndWritingSaysSo)
{
    const Value tree = record({{"list", array({1, "two"})}, {"none", nullptr}, {"flag", false}});
    EXPECT_TRUE(tree["a"]["b"][3]["c"].isUndefined());
    // Text works as an index only in its plain form: "1" finds the element, "01" does not.
    EXPECT_EQ(tree["list"]["1"], "two");
    EXPECT_TRUE(tree["list"]["01"].isUndefined());
    EXPECT_TRUE(tree["list"][-1].isUndefined());
    EXPECT_TRUE(tree["none"].isNull());
    EXPECT_TRUE(tree["none"] == nullptr);
    EXPECT_FALSE(tree["none"] == 0);
    EXPECT_EQ(tree["none"].orElse(7), 7);
    // orElse replaces a null but keeps false; orFalsy replaces false as well.
    EXPECT_EQ(tree["flag"].orElse(7), false);
    EXPECT_EQ(tree["flag"].orFalsy(7), 7);
    EXPECT_THROW(tree["flag"].set("x", 1), Error);
    // Element "1" is the text "two", which cannot hold a member and is not overwritten to make
    // room.
    EXPECT_THROW(tree.ensure("list", "1", "x"), Error);
    // The index is 2^24 + 1; one so far out is refused instead of filling the gap before it.
    EXPECT_THROW(tree["list"].set(16'777'217, 1), Error);

    // The null gives way to a record, and "deep" is created inside it.
    tree.ensure("none", "deep").set("x", 1);
    EXPECT_EQ(tree["none"]["deep"]["x"], 1);
    tree["list"].set(4, true);
    // The list had two elements, so setting index 4 leaves 2 and 3 empty, written as null.
    EXPECT_EQ(json::write(tree["list"]), R"([1,"two",null,null,true])");
    // Setting an undefined value removes the member.
    tree.set("flag", Value());
    EXPECT_FALSE(tree.has("flag"));

    const Value copy = deepCopy(tree);
    EXPECT_TRUE(deepEquals(copy, tree));
    copy["none"]["deep"].set("x", 2);
    EXPECT_EQ(tree["none"]["deep"]["x"], 1);
    EXPECT_FALSE(deepEquals(copy, tree));
    // A tree that contains itself has no finite copy or text, so both must throw. The cycle is
    // undone afterwards, since it would keep the tree alive.
    tree.set("self", tree);
    EXPECT_THROW(deepCopy(tree), Error);
    EXPECT_THROW(json::write(tree), Error);
    tree.erase("self");
    tree["list"].push(tree["list"]);
    EXPECT_THROW(toText(tree["list"]), Error);
    tree["list"].clear();
}

TEST(Value, LongChainsEndWithoutUsingUpTheStack)
{
    Value chain;
    // Each round wraps the chain so far in one more container, in turn a record and an array, so
    // both kinds take part in the release.
    for (int i = 0; i < 1'000'000; ++i)
        chain = i % 2 ? array({chain}) : record({{"next", chain}});
    // Drops the last holder of a million nested containers; freeing them by one nested call per
    // level would exhaust the stack.
    chain = {};
}
