// The one set of conversions, for data, properties and scripts.
//
//     value               toNumber                        toText
//     undefined; null     NaN; 0                          "undefined"; "null"
//     false; true         0; 1                            "false"; "true"
//     number              itself                          the shortest text that reads back equal: "5", "0.1", "1e+21"
//     text                decimal, or hexadecimal after   itself
//                         "0x"; "" is 0, all else NaN
//     array               its text, read as a number      elements joined with ","
//     record              NaN                             "[object Object]"
//     object              its text, read as a number      what its class answers
#pragma once

#include "runtime/value/Value.h"

namespace rt {

double toNumber(const Value& value);
double toNumber(std::string_view text);
std::string toText(const Value& value);
std::string toText(double number);

// Cut toward zero and wrapped to 32 bits; NaN and infinities are 0. A plain cast would be undefined there.
std::int32_t toInt(double number);
std::int32_t toInt(const Value& value);
inline std::uint32_t toUint(double number) { return std::uint32_t(toInt(number)); }
inline std::uint32_t toUint(const Value& value) { return std::uint32_t(toInt(value)); }
template <std::integral T>
std::int32_t toInt(T number)
{
    return std::int32_t(number);
}

// Cut and held at the ends; for time stamps and milliseconds.
std::int64_t toInt64(double number);
std::int64_t toInt64(const Value& value);

// For numbers that reach sizes and positions.
inline double finiteOr(double number, double fallback) { return std::isfinite(number) ? number : fallback; }
inline double finiteOr(const Value& value, double fallback) { return finiteOr(toNumber(value), fallback); }

bool looseEquals(const Value& a, const Value& b); // 5 equals "5", true equals 1, null equals only undefined
bool lessThan(const Value& a, const Value& b);    // two texts by their UTF-16 units, all else as numbers

// x times a power of ten, cut on the shortest decimal text: 0.29 gives 29 with two places, where x * 100 gives 28.
double scaledCut(double x, int places);
std::string fixed(double x, int places);            // ties away from zero
std::string padded(std::int64_t number, int width); // with zeros
std::string toHex(std::uint64_t number);

// Joins anything by toText: the only way in which numbers get into texts.
template <class... T>
std::string textOf(const T&... parts)
{
    std::string all;
    const auto add = [&](const auto& part) {
        if constexpr (std::convertible_to<decltype(part), std::string_view>)
            all += std::string_view(part);
        else
            all += toText(Value(part));
    };
    (add(parts), ...);
    return all;
}

} // namespace rt
