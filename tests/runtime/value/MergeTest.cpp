// The deep update of pushed data and its inverse.
#include "runtime/value/Merge.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"

using namespace rt;

TEST(Merge, Cases)
{
    struct Row
    {
        const char *old, *change, *merged;
        bool changed;
    };
    // In a record, null removes the member. In an array, null keeps the old element at that index,
    // the change sets the new length, and a null behind the old end is stored as such. Turning 5
    // into "5" is carried out but not reported as a change.
    const Row rows[] = {
        {"null", R"({"a":1})", R"({"a":1})", true},
        {R"({"a":1,"b":2})", R"({"a":1,"b":null})", R"({"a":1})", true},
        {R"({"a":1})", R"({"a":1})", R"({"a":1})", false},
        {R"({"a":5})", R"({"a":"5"})", R"({"a":"5"})", false},
        {"[1,2,3]", "[null,5]", "[1,5]", true},
        {"[1,2]", "[1,2,null]", "[1,2,null]", true},
        {R"({"a":{"x":1}})", R"({"a":[1]})", R"({"a":[1]})", true},
        {R"({"a":{"x":1},"k":0})", R"({"a":{"y":{}}})", R"({"a":{"x":1,"y":{}},"k":0})", true},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.change);
        const Value old = json::parse(row.old);
        // Starts as the opposite of what is expected, so a merge that never sets it fails.
        bool changed = !row.changed;
        const Value merged = merge(old, json::parse(row.change), &changed);
        EXPECT_EQ(json::write(merged), row.merged);
        EXPECT_EQ(changed, row.changed);
        EXPECT_TRUE(merged == old || old.isNull()) << "the tree that others hold has to change";
    }
}

namespace {
// Kinds 0 to 2 are leaves, 3 is a record and 4 an array; at depth 0 only leaves can be drawn,
// which ends the recursion. The few different values make equal parts likely.
Value randomTree(int depth)
{
    const int kind = randomIndex(depth > 0 ? 5 : 3);
    if (kind < 3)
        return kind == 0   ? Value(randomIndex(3))
               : kind == 1 ? Value("t" + std::to_string(randomIndex(3)))
                           : Value(true);
    const Value tree = kind == 3 ? record() : array();
    // Runs one to four times, so no container is empty, though a repeated letter overwrites its
    // member.
    for (int i = randomIndex(4); i >= 0; --i) {
        const Value member = randomTree(depth - 1);
        kind == 3 ? tree.set(Key(std::string(1, char('a' + randomIndex(4)))), member) : tree.push(member);
    }
    return tree;
}
} // namespace

TEST(Merge, DifferenceLeadsFromAnyTreeToAnyOther)
{
    seedRandom(1);
    for (int round = 0; round < 2000; ++round) {
        // "a" is in both trees, "b" has to vanish and "c" has to appear.
        const Value from = record({{"a", randomTree(4)}, {"b", randomTree(3)}}),
                    to = record({{"a", randomTree(4)}, {"c", randomTree(3)}});
        // Taken now, because merge changes the tree in place.
        const auto before = json::write(from);
        // The change goes through JSON text, so it must not depend on anything that JSON cannot
        // carry.
        const Value change = json::parse(json::write(difference(from, to)));
        ASSERT_TRUE(deepEquals(merge(from, change), to))
            << before << " to " << json::write(to) << " by " << json::write(change);
        bool changed = true;
        // By now both trees are equal, so their difference must merge without reporting a change.
        merge(from, difference(from, to), &changed);
        ASSERT_FALSE(changed);
    }
}
