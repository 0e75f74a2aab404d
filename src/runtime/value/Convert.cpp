#include "runtime/value/Convert.h"

#include "runtime/value/ClassInfo.h"
#include "runtime/value/Text.h"

#include <charconv>

namespace rt {

namespace {

constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();

// A positive finite number as its shortest digits and the place of the point: 0.05 is {"5", -1}, 120 is {"12", 3}.
struct Digits
{
    std::string digits;
    int point;
};

Digits shortestDigits(double number)
{
    std::array<char, 40> buffer;
    const auto end =
        std::to_chars(buffer.data(), buffer.data() + buffer.size(), number, std::chars_format::scientific).ptr;
    const std::string_view text(buffer.data(), std::size_t(end - buffer.data()));
    const auto e = text.find('e');
    int exponent = 0;
    std::from_chars(text.data() + e + (text[e + 1] == '+' ? 2 : 1), end, exponent);
    Digits result{std::string(text.substr(0, 1)), exponent + 1};
    if (e > 2) result.digits += text.substr(2, e - 2);
    return result;
}

std::string zeros(int count) { return std::string(std::size_t(std::max(count, 0)), '0'); }

} // namespace

std::string toText(double number)
{
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    if (number == std::trunc(number) && std::fabs(number) < 1e15) {
        std::array<char, 24> buffer;
        const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), std::int64_t(number)).ptr;
        return {buffer.data(), end};
    }
    const auto [digits, point] = shortestDigits(std::fabs(number));
    const int count = int(digits.size());
    std::string text = number < 0 ? "-" : "";
    if (point > 21 || point < -5) {
        text += digits[0];
        if (count > 1) text += "." + digits.substr(1);
        return text + (point > 0 ? "e+" : "e-") + std::to_string(std::abs(point - 1));
    }
    if (point <= 0) return text + "0." + zeros(-point) + digits;
    if (point >= count) return text + digits + zeros(point - count);
    return text + digits.substr(0, std::size_t(point)) + "." + digits.substr(std::size_t(point));
}

std::string toText(const Value& value)
{
    switch (value.kind()) {
    case Kind::Undefined: return "undefined";
    case Kind::Null: return "null";
    case Kind::Boolean: return value == true ? "true" : "false";
    case Kind::Number: return toText(value.number());
    case Kind::Text: return std::string(value.text());
    case Kind::Array: return value.join(",");
    case Kind::Record: return "[object Object]";
    case Kind::Function: return "function";
    case Kind::Bytes: return "[object Bytes]";
    case Kind::Object: return value.as<Object>()->toText();
    }
    return {};
}

double toNumber(std::string_view text)
{
    text = trim(text);
    if (text.empty()) return 0;
    if (text.size() > 2 && text[0] == '0' && (text[1] | 0x20) == 'x') {
        double number = 0;
        for (const char c : text.substr(2)) {
            if (!std::isxdigit(static_cast<unsigned char>(c))) return notANumber;
            number = number * 16 + (c <= '9' ? c - '0' : (c | 0x20) - 'a' + 10);
        }
        return number;
    }
    const bool negative = text[0] == '-';
    if (negative || text[0] == '+') text.remove_prefix(1);
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const bool begins = !text.empty() && (isDigit(text[0]) || (text[0] == '.' && text.size() > 1 && isDigit(text[1])));
    if (!begins) return notANumber; // from_chars would take "inf" and "nan"
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (end != text.data() + text.size()) return notANumber;
    if (error == std::errc::result_out_of_range) {
        // Either too large or too small for a double; strtod tells them apart, and a plain number has no locale's signs
        // once the point is excluded by scaling it away.
        const auto e = text.find_first_of("eE");
        const bool tiny = e != std::string_view::npos ? text[e + 1] == '-' : text[0] == '0' || text[0] == '.';
        number = tiny ? 0 : std::numeric_limits<double>::infinity();
    }
    return negative ? -number : number;
}

double toNumber(const Value& value)
{
    switch (value.kind()) {
    case Kind::Null: return 0;
    case Kind::Boolean: return value == true;
    case Kind::Number: return value.number();
    case Kind::Text: return toNumber(static_cast<const Value&>(value).text());
    case Kind::Array:
    case Kind::Object: return toNumber(std::string_view(toText(value)));
    default: return notANumber;
    }
}

std::int32_t toInt(double number)
{
    if (number >= -2147483648.0 && number <= 2147483647.0) return std::int32_t(number);
    if (!std::isfinite(number)) return 0;
    constexpr double range = 4294967296.0;
    const double low = std::fmod(std::trunc(number), range);
    return std::int32_t(std::uint32_t(std::int64_t(low)));
}

std::int32_t toInt(const Value& value) { return toInt(toNumber(value)); }

std::int64_t toInt64(double number)
{
    if (std::isnan(number)) return 0;
    if (number >= 9223372036854775808.0) return std::numeric_limits<std::int64_t>::max();
    if (number < -9223372036854775808.0) return std::numeric_limits<std::int64_t>::min();
    return std::int64_t(number);
}

std::int64_t toInt64(const Value& value) { return toInt64(toNumber(value)); }

bool looseEquals(const Value& a, const Value& b)
{
    if (a.isNothing() || b.isNothing()) return a.isNothing() && b.isNothing();
    if (a.kind() == b.kind()) return a == b;
    if (a.isBoolean()) return looseEquals(toNumber(a), b);
    if (b.isBoolean()) return looseEquals(a, toNumber(b));
    const auto isLeaf = [](const Value& value) { return value.isNumber() || value.isText(); };
    if (isLeaf(a) && isLeaf(b)) return toNumber(a) == toNumber(b);
    if (isLeaf(a)) return looseEquals(a, toText(b));
    return isLeaf(b) && looseEquals(toText(a), b);
}

bool lessThan(const Value& a, const Value& b)
{
    if (a.isText() && b.isText()) return compareText(a.text(), b.text()) < 0;
    return toNumber(a) < toNumber(b);
}

double scaledCut(double x, int places)
{
    if (!std::isfinite(x) || x == 0) return 0;
    const auto [digits, point] = shortestDigits(std::fabs(x));
    const int kept = point + places;
    if (kept <= 0) return 0;
    const auto whole = digits.substr(0, std::size_t(kept)) + zeros(kept - int(digits.size()));
    return std::copysign(toNumber(std::string_view(whole)), x);
}

std::string fixed(double x, int places)
{
    if (!std::isfinite(x)) return toText(x);
    places = std::clamp(places, 0, 100);
    std::array<char, 512> buffer;
    const auto print = [&](int digits) {
        const auto end =
            std::to_chars(buffer.data(), buffer.data() + buffer.size(), std::fabs(x), std::chars_format::fixed, digits)
                .ptr;
        return std::string(buffer.data(), end);
    };
    std::string text = print(places);
    // Only a number that ends exactly with a 5 one digit further lies in the middle, and to_chars would go to the even
    // side.
    if (const std::string longer = print(places + 1);
        longer.back() == '5' && std::ldexp(x, places + 1) == std::trunc(std::ldexp(x, places + 1)))
    {
        text = longer.substr(0, longer.size() - (places ? 1 : 2));
        auto digit = text.end();
        while (digit != text.begin()) {
            if (*--digit == '.') continue;
            if (*digit != '9') {
                ++*digit;
                break;
            }
            *digit = '0';
            if (digit == text.begin()) {
                text.insert(text.begin(), '1');
                break;
            }
        }
    }
    const bool isZero = text.find_first_not_of("0.") == std::string::npos;
    return x < 0 && !isZero ? "-" + text : text;
}

std::string padded(std::int64_t number, int width)
{
    const auto digits = std::to_string(number < 0 ? 0 - std::uint64_t(number) : std::uint64_t(number));
    return (number < 0 ? "-" : "") + zeros(width - int(digits.size()) - (number < 0)) + digits;
}

std::string toHex(std::uint64_t number)
{
    std::array<char, 16> buffer;
    return {buffer.data(), std::to_chars(buffer.data(), buffer.data() + buffer.size(), number, 16).ptr};
}

} // namespace rt
