// Sorting by a key that each element has: a number or a text. Stable; each key is worked out once; missing elements and
// keys that are NaN go last. Texts compare by their UTF-16 units.
#pragma once

#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"

namespace rt {

enum class Order
{
    rising,
    falling
};

template <class Item, class KeyOf>
void sortBy(std::vector<Item>& list, KeyOf keyOf, Order order = Order::rising)
{
    using SortKey = std::remove_cvref_t<std::invoke_result_t<KeyOf&, const Item&>>;
    constexpr bool isText = std::convertible_to<SortKey, std::string_view>;
    struct Row
    {
        std::conditional_t<isText, std::string, double> key;
        bool last;
        std::size_t place;
    };

    std::vector<Row> rows;
    rows.reserve(list.size());
    for (std::size_t i = 0; i < list.size(); ++i) {
        bool missing = false;
        if constexpr (requires { list[i].isNothing(); }) missing = list[i].isNothing();
        // To what is made from a text, nullptr would be one to read.
        if constexpr (requires { list[i] == nullptr; } && !std::convertible_to<const char*, Item>)
            missing = list[i] == nullptr;
        Row row{{}, missing, i};
        if (!missing) row.key = keyOf(std::as_const(list[i]));
        if constexpr (!isText) row.last = row.last || std::isnan(row.key);
        rows.push_back(std::move(row));
    }
    std::ranges::stable_sort(rows, [order](const Row& a, const Row& b) {
        if (a.last || b.last) return !a.last && b.last;
        const Row& low = order == Order::rising ? a : b;
        const Row& high = order == Order::rising ? b : a;
        if constexpr (isText)
            return compareText(low.key, high.key) < 0;
        else
            return low.key < high.key;
    });

    std::vector<Item> sorted;
    sorted.reserve(list.size());
    for (const Row& row : rows)
        sorted.push_back(std::move(list[row.place]));
    list = std::move(sorted);
}

// The same for a shared array, which every holder sees sorted.
template <class KeyOf>
void sortBy(const Value& array, KeyOf keyOf, Order order = Order::rising)
{
    std::vector<Value> list;
    for (const auto& item : array.items())
        list.push_back(item);
    sortBy(list, keyOf, order);
    array.setItems(std::move(list));
}

} // namespace rt
