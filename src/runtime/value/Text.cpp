/*
 * Converts between UTF-8, UTF-16 units and code points, and offers searching, trimming, lower case
 * and comparison on UTF-8 texts. Decoding loops hand a view to takePoint, which shortens it by at
 * least one byte, until nothing is left. toUtf8 mends bytes of unknown origin, while the other
 * functions expect valid text and read a malformed byte as a replacement character at best.
 * Encoding goes through appendCodePoint, which lets no surrogate through.
 */
#include "runtime/value/Text.h"

#include <clocale>
#include <cwctype>

namespace rt {

namespace {

constexpr char32_t replacement = 0xFFFD;

bool isSurrogate(char32_t point) { return point >= 0xD800 && point < 0xE000; }

// One character at the front of the text, which then begins behind it. Malformed bytes give -1 and are skipped one by
// one; a surrogate written as three bytes is given as it is, for the caller to join or refuse.
std::int32_t takePoint(std::string_view& text)
{
    // The text must not be empty. A length of 0 marks bytes that can begin no character:
    // continuation bytes, C0 and C1, which would only begin overlong forms, and F5 and above,
    // which lie beyond 10FFFF.
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const auto first = byte(0);
    std::size_t length = first < 0x80   ? 1
                         : first < 0xC2 ? 0
                         : first < 0xE0 ? 2
                         : first < 0xF0 ? 3
                         : first < 0xF5 ? 4
                                        : 0;
    if (length == 1) {
        text.remove_prefix(1);
        return first;
    }
    // The mask keeps the payload of the first byte. E2 82 AC starts with 2, grows to 82 and ends
    // as 20AC.
    std::int32_t point = length ? first & (0x7F >> length) : -1;
    // Must come before the loop, which would otherwise read behind the end of the text.
    if (length > text.size()) point = -1;
    for (std::size_t i = 1; point >= 0 && i < length; ++i)
        point = (byte(i) & 0xC0) == 0x80 ? point << 6 | (byte(i) & 0x3F) : -1;
    // Refuses overlong forms and points beyond Unicode. Two bytes need no check, as C2 is the
    // lowest first byte let through.
    if ((length == 3 && point < 0x800) || (length == 4 && (point < 0x10000 || point > 0x10FFFF))) point = -1;
    // After a fault only one byte goes, so a good character right behind it is still found: E2 41
    // gives -1 and then A.
    text.remove_prefix(point < 0 ? 1 : length);
    return point;
}

// For texts that are known to be valid.
char32_t validPoint(std::string_view& text)
{
    const auto point = takePoint(text);
    return point < 0 ? replacement : char32_t(point);
}

bool isBlank(char32_t c)
{
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) ||
           c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000 || c == 0xFEFF;
}

} // namespace

void appendCodePoint(std::string& text, char32_t point)
{
    if (point > 0x10FFFF || isSurrogate(point)) point = replacement;
    if (point < 0x80) {
        text += char(point);
        return;
    }
    const int more = point < 0x800 ? 1 : point < 0x10000 ? 2 : 3;
    // The shift makes the leading ones of the first byte: for two more bytes, FF00 >> 3 leaves E0,
    // and 20AC adds its top 2 to make E2.
    text += char((0xFF00 >> (more + 1) & 0xFF) | (point >> 6 * more));
    for (int i = more - 1; i >= 0; --i)
        text += char(0x80 | (point >> 6 * i & 0x3F));
}

bool isUtf8(std::string_view bytes)
{
    while (!bytes.empty()) {
        if (static_cast<unsigned char>(bytes[0]) < 0x80) {
            bytes.remove_prefix(1);
            continue;
        }
        const auto point = takePoint(bytes);
        if (point < 0 || isSurrogate(char32_t(point))) return false;
    }
    return true;
}

std::string toUtf8(std::string_view bytes)
{
    if (isUtf8(bytes)) return std::string(bytes);
    std::string text;
    char32_t high = 0; // the first half of a pair that may follow
    const auto flush = [&] {
        // Half a pair that found no partner becomes one replacement character; with none waiting,
        // nothing is written.
        if (std::exchange(high, 0)) appendCodePoint(text, replacement);
    };
    while (!bytes.empty()) {
        const auto point = takePoint(bytes);
        if (high && point >= 0xDC00 && point < 0xE000) {
            // Joins a pair that was written as two characters of three bytes: D83D and DE00 become
            // 10000 + F400 + 200 = 1F600.
            appendCodePoint(text, 0x10000 + ((high - 0xD800) << 10) + (char32_t(point) - 0xDC00));
            high = 0;
            continue;
        }
        flush();
        if (point >= 0xD800 && point < 0xDC00)
            high = char32_t(point);
        else
            appendCodePoint(text, point < 0 ? replacement : char32_t(point));
    }
    // The text may end on a first half that still waits.
    flush();
    return text;
}

std::string toUtf8(std::span<const std::uint8_t> bytes)
{
    return toUtf8(std::string_view(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
}

std::u16string toUnits(std::string_view text)
{
    std::u16string units;
    // Enough for any text, since no character has more units than bytes.
    units.reserve(text.size());
    while (!text.empty()) {
        const auto point = validPoint(text);
        if (point < 0x10000) {
            units += char16_t(point);
        } else {
            // 1F600 less 10000 is F600: its upper ten bits give D83D, its lower ten DE00.
            units += char16_t(0xD800 + ((point - 0x10000) >> 10));
            units += char16_t(0xDC00 + ((point - 0x10000) & 0x3FF));
        }
    }
    return units;
}

std::string fromUnits(std::u16string_view units)
{
    std::string text;
    for (std::size_t i = 0; i < units.size(); ++i) {
        const char32_t unit = units[i], next = i + 1 < units.size() ? units[i + 1] : 0;
        const bool isPair = unit >= 0xD800 && unit < 0xDC00 && next >= 0xDC00 && next < 0xE000;
        // A lone surrogate goes on as it is, and appendCodePoint replaces it.
        appendCodePoint(text, isPair ? 0x10000 + ((unit - 0xD800) << 10) + (next - 0xDC00) : unit);
        i += isPair;
    }
    return text;
}

int unitCount(std::string_view text)
{
    int count = 0;
    // Counts the bytes that begin a character, and those from F0 on twice, because four bytes make
    // a pair of units.
    for (const char c : text)
        count += ((c & 0xC0) != 0x80) + (static_cast<unsigned char>(c) >= 0xF0);
    return count;
}

std::string cutToUnits(std::string_view text, int units)
{
    std::string_view rest = text;
    while (!rest.empty()) {
        auto after = rest;
        // Tried on a copy, so that a character that does not fit stays out whole. With one unit
        // left, a character of two is dropped, never split. A negative limit gives an empty text.
        units -= validPoint(after) < 0x10000 ? 1 : 2;
        if (units < 0) break;
        rest = after;
    }
    return std::string(text.substr(0, text.size() - rest.size()));
}

std::u32string toCodePoints(std::string_view text)
{
    std::u32string points;
    while (!text.empty())
        points += validPoint(text);
    return points;
}

std::string fromCodePoints(std::u32string_view points)
{
    std::string text;
    for (const char32_t point : points)
        appendCodePoint(text, point);
    return text;
}

std::string replaceFirst(std::string_view text, std::string_view search, std::string_view replacement)
{
    std::string all(text);
    // An empty search changes nothing, though find would report a match at 0.
    const auto place = search.empty() ? std::string::npos : all.find(search);
    return place == std::string::npos ? all : all.replace(place, search.size(), replacement);
}

std::string replaceAll(std::string_view text, std::string_view search, std::string_view replacement)
{
    if (search.empty()) return std::string(text);
    std::string all;
    for (std::size_t place; (place = text.find(search)) != std::string_view::npos;) {
        all.append(text.substr(0, place)).append(replacement);
        // Goes on behind the match, so what was put in is not searched again: "aaa" with "aa"
        // replaced by "b" gives "ba".
        text.remove_prefix(place + search.size());
    }
    return all.append(text);
}

std::vector<std::string> split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    // Neighbouring separators give empty pieces: "a,,b" makes three. An empty separator leaves the
    // text in one piece, and an empty text still gives one empty piece.
    for (std::size_t place; !separator.empty() && (place = text.find(separator)) != std::string_view::npos;) {
        pieces.emplace_back(text.substr(0, place));
        text.remove_prefix(place + separator.size());
    }
    pieces.emplace_back(text);
    return pieces;
}

std::string_view trim(std::string_view text)
{
    // The view moves on only after the character has proved blank, so the first other one stays.
    for (auto rest = text; !rest.empty() && isBlank(validPoint(rest));)
        text = rest;
    while (!text.empty()) {
        std::size_t last = text.size() - 1;
        // Steps back over continuation bytes to where the last character begins, so that it is
        // judged and removed whole.
        while (last > 0 && (text[last] & 0xC0) == 0x80)
            --last;
        auto character = text.substr(last);
        if (!isBlank(validPoint(character))) break;
        text.remove_suffix(text.size() - last);
    }
    return text;
}

std::string lowerCase(std::string_view text)
{
    // Made once and kept, so that letters beyond ASCII do not depend on the locale the process has
    // set.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    std::string lower;
    lower.reserve(text.size());
    while (!text.empty()) {
        const auto point = validPoint(text);
        appendCodePoint(lower, point < 0x80 ? char32_t(std::tolower(int(point)))
                                            : char32_t(towlower_l(wint_t(point), unicode)));
    }
    return lower;
}

// UTF-8 bytes order texts by code points. UTF-16 differs from that only between characters beyond 16 bits, whose units
// lie at D800, and those from E000 on.
int compareText(std::string_view a, std::string_view b)
{
    const auto [endA, endB] = std::mismatch(a.begin(), a.end(), b.begin(), b.end());
    // If one text begins with the other, the shorter comes first; equal texts give 0.
    if (endA == a.end() || endB == b.end()) return int(endA != a.end()) - int(endB != b.end());
    const auto rank = [](char c) {
        const auto byte = static_cast<unsigned char>(c);
        // First bytes from F0 on drop below EE and EF, as their surrogates do: 1F600 ranks ED and
        // comes before FFFD with F0. Where ranks tie, as ED and F0 do, the plain bytes decide.
        return byte >= 0xF0 ? 0xED : byte >= 0xEE ? byte + 1 : int(byte);
    };
    const int first = rank(*endA), second = rank(*endB);
    return first != second ? (first < second ? -1 : 1)
                           : (static_cast<unsigned char>(*endA) < static_cast<unsigned char>(*endB) ? -1 : 1);
}

int plainIndex(std::string_view text)
{
    // Nine digits at most, so the sum cannot overflow an int. A single "0" is still an index.
    if (text.empty() || text.size() > 9 || (text[0] == '0' && text.size() > 1)) return -1;
    int index = 0;
    for (const char c : text) {
        if (c < '0' || c > '9') return -1;
        index = index * 10 + (c - '0');
    }
    return index;
}

} // namespace rt
