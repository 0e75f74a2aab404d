// The conversions that data, properties and scripts share, as tables.
#include "runtime/value/Convert.h"
#include "runtime/value/Sort.h"
#include "runtime/value/UtcDate.h"

using namespace rt;

namespace {
const double notANumber = std::nan(""), infinity = std::numeric_limits<double>::infinity();
}

TEST(Convert, OneTable)
{
    struct Row
    {
        Value value;
        int whole;
        double number;
        const char* text;
        bool truthy;
    };
    const Row rows[] = {
        {{}, 0, notANumber, "undefined", false},
        {nullptr, 0, 0, "null", false},
        {true, 1, 1, "true", true},
        {false, 0, 0, "false", false},
        {-0.0, 0, 0, "0", false},
        {notANumber, 0, notANumber, "NaN", false},
        {-infinity, 0, -infinity, "-Infinity", true},
        {1.5, 1, 1.5, "1.5", true},
        {-1.5, -1, -1.5, "-1.5", true},
        {0.1, 0, 0.1, "0.1", true},
        {1e-6, 0, 1e-6, "0.000001", true},
        {1.5e-7, 0, 1.5e-7, "1.5e-7", true},
        {1e20, 1661992960, 1e20, "100000000000000000000", true},
        {1e21, -559939584, 1e21, "1e+21", true},
        {4294967295.0, -1, 4294967295.0, "4294967295", true},
        {2147483648.0, -2147483647 - 1, 2147483648.0, "2147483648", true},
        {-3000000000.0, 1294967296, -3000000000.0, "-3000000000", true},
        {"", 0, 0, "", false},
        {"0", 0, 0, "0", true},
        {"false", 0, notANumber, "false", true},
        {" \u3000+12.50\n", 12, 12.5, " \u3000+12.50\n", true},
        {"-1e3", -1000, -1000, "-1e3", true},
        {"0xFFcc00", 0xFFCC00, 0xFFCC00, "0xFFcc00", true},
        {"12px", 0, notANumber, "12px", true},
        {"inf", 0, notANumber, "inf", true},
        {".5", 0, 0.5, ".5", true},
        {"1e999", 0, infinity, "1e999", true},
        {array(), 0, 0, "", true},
        {array({7}), 7, 7, "7", true},
        {array({1, nullptr, Value(), "a"}), 0, notANumber, "1,,,a", true},
        {record(), 0, notANumber, "[object Object]", true},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.text);
        EXPECT_EQ(toInt(row.value), row.whole);
        EXPECT_TRUE(toNumber(row.value) == row.number || (std::isnan(toNumber(row.value)) && std::isnan(row.number)));
        EXPECT_EQ(toText(row.value), row.text);
        EXPECT_EQ(row.value.truthy(), row.truthy);
    }
}

TEST(Convert, Comparisons)
{
    struct Row
    {
        Value a, b;
        bool equal, below;
    };
    const Row rows[] = {
        {{}, nullptr, true, false},
        {nullptr, 0, false, false},
        {nullptr, 1, false, true},
        {{}, 1, false, false},
        {true, "1", true, false},
        {"5", 5, true, false},
        {"10", "9", false, true},
        {"10", 9, false, false},
        {"", 0, true, false},
        {notANumber, notANumber, false, false},
        {array({5}), 5, true, false},
        {array(), array(), false, false},
        {"\uFF01", "\U00020000", false, false},
        {"\uD7FF", "\U00020000", false, true},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(toText(row.a) + " and " + toText(row.b));
        EXPECT_EQ(looseEquals(row.a, row.b), row.equal);
        EXPECT_EQ(looseEquals(row.b, row.a), row.equal);
        EXPECT_EQ(lessThan(row.a, row.b), row.below);
    }
}

TEST(Convert, ShownNumbers)
{
    EXPECT_EQ(scaledCut(0.29, 2), 29);
    EXPECT_EQ(scaledCut(-1.239, 2), -123);
    EXPECT_EQ(scaledCut(0.004, 2), 0);
    EXPECT_EQ(scaledCut(12, 1), 120);
    EXPECT_EQ(fixed(2.5, 0), "3");
    EXPECT_EQ(fixed(-9.5, 0), "-10");
    EXPECT_EQ(fixed(1.005, 2), "1.00"); // stored a little below
    EXPECT_EQ(fixed(9.875, 2), "9.88");
    EXPECT_EQ(fixed(-0.01, 1), "0.0");
    EXPECT_EQ(padded(7, 2) + padded(-7, 3) + padded(123, 2), "07-07123");
    EXPECT_EQ(toHex(0xFFFFFFFFFFu), "ffffffffff");
    EXPECT_EQ(textOf("icon_", 5, Value(), 0.5), "icon_5undefined0.5");
}

TEST(Convert, DatesCarryAndReachBefore1970)
{
    struct Row
    {
        UtcDate date;
        int year, month, day, weekday, hour;
    };
    const Row rows[] = {
        {{0}, 1970, 0, 1, 4, 0},
        {{-1}, 1969, 11, 31, 3, 23},
        {UtcDate::of(2016, 11, 20), 2016, 11, 20, 2, 0},
        {UtcDate::of(2015, 12, 0), 2015, 11, 31, 4, 0},
        {UtcDate::of(2016, 1, 30, -1), 2016, 1, 29, 1, 23},
        {UtcDate::of(2000, -1, 31), 1999, 11, 31, 5, 0},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(row.date.ms);
        EXPECT_EQ(row.date.year(), row.year);
        EXPECT_EQ(row.date.month(), row.month);
        EXPECT_EQ(row.date.day(), row.day);
        EXPECT_EQ(row.date.weekday(), row.weekday);
        EXPECT_EQ(row.date.hour(), row.hour);
    }
    EXPECT_EQ(UtcDate::of(2016, 11, 20).ms, 1482192000000);
    EXPECT_EQ(UtcDate::of(1970, 0, 1, 0, 0, 0, -5).millisecond(), 995);
}

TEST(Convert, SortingKeepsOrderAndPutsTheMissingLast)
{
    const Value list = array({record({{"id", 1}, {"lv", 3}}), nullptr, record({{"id", 2}}),
                              record({{"id", 3}, {"lv", 1}}), record({{"id", 4}, {"lv", 3}})});
    const auto order = [&] {
        std::string ids;
        for (const Value item : list.items())
            ids += item.isNull() ? "-" : toText(item["id"]);
        return ids;
    };
    sortBy(list, [](const Value& item) { return toNumber(item["lv"]); });
    EXPECT_EQ(order(), "314-2");
    sortBy(list, [](const Value& item) { return toNumber(item["lv"]); }, Order::falling);
    EXPECT_EQ(order(), "143-2");

    std::vector<std::string> names{"b", "10", "9", "B"};
    sortBy(names, [](const std::string& name) { return name; });
    EXPECT_EQ(names, (std::vector<std::string>{"10", "9", "B", "b"}));
}
