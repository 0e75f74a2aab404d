/*
 * Works out the operators when the two sides are not both numbers. Objects and arrays are reduced
 * to their text by plain, then texts are joined or compared as texts, and the rest goes to numeric
 * and compareNumbers. Joined text is reported to Limits as it grows.
 */
#include "script/Operators.h"

#include "runtime/value/ClassInfo.h"
#include "runtime/value/Text.h"
#include "script/Limits.h"

namespace game::script {

namespace {

constexpr int maxDepth = 64; // arrays inside each other

void append(std::string& text, const rt::Value& value, int depth)
{
    if (!value.isArray()) {
        text += value.isText() ? value.text() : std::string_view(rt::toText(value));
        return;
    }
    // The outermost array has depth 0, so 64 levels pass and the 65th throws. This also ends an
    // array that holds itself.
    if (depth == maxDepth) throw rt::Error("an array is nested too deeply for a text");
    for (int i = 0; i < value.size(); ++i) {
        const rt::Value item = value[i];
        const std::size_t before = text.size();
        if (i > 0) text += ',';
        // Nothing leaves an empty place: [1, null, 2] gives "1,,2".
        if (!item.isNothing()) append(text, item, depth + 1);
        Limits::spendOnText(text.size(), text.size() - before);
    }
}

bool isCompound(const rt::Value& value) { return value.kind() > rt::Kind::Text; }

// What an object is in sums and comparisons.
rt::Value plain(const rt::Value& value) { return isCompound(value) ? rt::Value(asText(value)) : value; }

} // namespace

std::string asText(const rt::Value& value)
{
    std::string text;
    append(text, value, 0);
    return text;
}

rt::Value arithmeticOfAny(Op op, const rt::Value& left, const rt::Value& right)
{
    const rt::Value a = plain(left), b = plain(right);
    // One text is enough to join: "1" + 2 is "12", but "3" - 2 is 1.
    if (op != Op::add || (!a.isText() && !b.isText())) return numeric(op, rt::toNumber(a), rt::toNumber(b));
    std::string text = a.isText() ? std::string(a.text()) : rt::toText(a);
    text += b.isText() ? b.text() : std::string_view(rt::toText(b));
    Limits::spendOnText(text.size(), text.size());
    return text;
}

bool compareAny(Op op, const rt::Value& left, const rt::Value& right)
{
    if (op == Op::equal || op == Op::notEqual) {
        // Two compound values are compared as they are, and so is null with an array. An array
        // against a number is compared by its text.
        const bool areAlike = isCompound(left) == isCompound(right) || left.isNothing() || right.isNothing();
        const bool isEqual = areAlike ? rt::looseEquals(left, right) : rt::looseEquals(plain(left), plain(right));
        return isEqual == (op == Op::equal);
    }
    const rt::Value a = plain(left), b = plain(right);
    // A result below 0 means that the left text comes first, so "less" holds.
    if (a.isText() && b.isText()) return compareNumbers(op, rt::compareText(a.text(), b.text()), 0);
    return compareNumbers(op, rt::toNumber(a), rt::toNumber(b));
}

} // namespace game::script
