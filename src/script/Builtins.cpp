/*
 * Gives script values their built-in methods, picked by the kind of the value and the name.
 * callBuiltin is the way in: it answers toString itself, looks up other names in tables filled
 * once from the constant rows, charges the script's limits and then calls the function. Text
 * methods turn the text into UTF-16 units, cut there and build a new text. Array methods such as
 * push, splice and sort change the array behind the const reference, so every holder sees the
 * result, and those that add items end in a check of the length.
 */
#include "script/Builtins.h"

#include "runtime/value/Text.h"
#include "script/Limits.h"
#include "script/Members.h"
#include "script/Operators.h"

#include <charconv>
#include <cwctype>

namespace game::script {

namespace {

using rt::Value;

// One method of a kind. The flag makes callBuiltin charge for the array's length before the call.
struct Row
{
    std::string_view name;
    Builtin call;
    bool isWhole = false; // goes through the whole array
};

// A position counted from the start, or with a minus from the end, held inside.
int placeIn(int size, const Value& position, int missing)
{
    if (position.isUndefined()) return missing;
    const double place = rt::finiteOr(position, 0);
    // With size 5, -2 becomes 3, 9 becomes 5 and -8 becomes 0. The clamp has to come before the
    // cast, because casting a double outside the range of int is undefined.
    return int(std::clamp(place < 0 ? place + size : std::trunc(place), 0.0, double(size)));
}

// Hands the array back so that a result can pass through it. It looks after the change, so an
// error does not take the added items out again.
Value checked(const Value& array)
{
    if (array.size() > Limits::longestArray) throw rt::Error("a script made an array that is too long");
    return array;
}

// --- Texts

Value part(const std::u16string& units, int from, int to)
{
    // Ends in the wrong order give an empty text, so callers need not compare them. Both must
    // already lie within 0 and the size, since substr throws for a start behind the end.
    return to > from ? rt::fromUnits(std::u16string_view(units).substr(std::size_t(from), std::size_t(to - from))) : "";
}

Value charAt(const Value& self, Values arguments)
{
    const auto units = rt::toUnits(self.text());
    const double place = rt::finiteOr(valueAt(arguments, 0).orElse(0), 0);
    // The place is compared as a double before any cast, so huge numbers are harmless here. A
    // negative one gives the empty text and does not count from the end.
    return place >= 0 && place < double(units.size()) ? part(units, int(place), int(place) + 1) : "";
}

Value charCodeAt(const Value& self, Values arguments)
{
    const auto units = rt::toUnits(self.text());
    const double place = rt::finiteOr(valueAt(arguments, 0).orElse(0), 0);
    // Outside the text there is no unit, and the answer is not-a-number, where charAt gives an
    // empty text.
    return place >= 0 && place < double(units.size()) ? double(units[std::size_t(place)])
                                                      : std::numeric_limits<double>::quiet_NaN();
}

Value textIndexOf(const Value& self, Values arguments)
{
    const auto units = rt::toUnits(self.text()), wanted = rt::toUnits(asText(valueAt(arguments, 0)));
    // The search starts at the second argument, but the answer still counts from the start of the
    // text: "abcabc" searched for "a" from 1 gives 3.
    const auto found = units.find(wanted, std::size_t(placeIn(int(units.size()), valueAt(arguments, 1), 0)));
    return found == std::u16string::npos ? -1 : double(found);
}

Value textLastIndexOf(const Value& self, Values arguments)
{
    const auto found = rt::toUnits(self.text()).rfind(rt::toUnits(asText(valueAt(arguments, 0))));
    return found == std::u16string::npos ? -1 : double(found);
}

Value textSlice(const Value& self, Values arguments)
{
    const auto units = rt::toUnits(self.text());
    const int size = int(units.size());
    // For "abcdef", 1 and -1 become 1 and 5 and give "bcde"; 4 and 2 give an empty text, as the
    // ends are not swapped.
    return part(units, placeIn(size, valueAt(arguments, 0), 0), placeIn(size, valueAt(arguments, 1), size));
}

Value substr(const Value& self, Values arguments)
{
    const auto units = rt::toUnits(self.text());
    const int size = int(units.size()), from = placeIn(size, valueAt(arguments, 0), 0);
    const double count = valueAt(arguments, 1).isUndefined() ? size : rt::finiteOr(arguments[1], 0);
    // The second argument is a count, not a place. "abcdef" with -3 and 2 starts at 3, ends at 5
    // and gives "de"; a negative count ends where it starts and gives nothing.
    return part(units, from, int(std::clamp(from + count, double(from), double(size))));
}

Value substring(const Value& self, Values arguments)
{
    const auto units = rt::toUnits(self.text());
    const int size = int(units.size());
    const auto place = [&](std::size_t i, int missing) {
        const Value position = valueAt(arguments, i);
        // Unlike in slice, a negative place becomes 0 and does not count from the end.
        return position.isUndefined() ? missing : int(std::clamp(rt::finiteOr(position, 0), 0.0, double(size)));
    };
    const int from = place(0, 0), to = place(1, size);
    // The smaller place comes first, so "abcdef" with 4 and 1 gives "bcd", the same as with 1 and
    // 4.
    return part(units, std::min(from, to), std::max(from, to));
}

Value split(const Value& self, Values arguments)
{
    const Value separator = valueAt(arguments, 0), parts = rt::array();
    if (separator.isUndefined()) {
        parts.push(self);
    } else if (separator == "") {
        // An empty separator cuts between all units, so a character outside the basic plane falls
        // into its two halves. An empty text gives an empty array here.
        const auto units = rt::toUnits(self.text());
        for (int i = 0; i < int(units.size()); ++i)
            parts.push(part(units, i, i + 1));
    } else {
        for (const auto& piece : rt::split(self.text(), asText(separator)))
            parts.push(piece);
    }
    return checked(parts);
}

Value toUpperCase(const Value& self, Values)
{
    // The locale is made once and handed to each call, so the result does not hang on the locale
    // that the program has set.
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    auto units = rt::toUnits(self.text());
    // Each unit becomes exactly one unit, so the length stays the same and letters whose capital
    // form takes two characters are not expanded.
    for (auto& unit : units)
        unit = char16_t(towupper_l(unit, unicode));
    return rt::fromUnits(units);
}

constexpr Row textMembers[] = {
    {"charAt", charAt},
    {"charCodeAt", charCodeAt},
    {"indexOf", textIndexOf},
    {"lastIndexOf", textLastIndexOf},
    {"slice", textSlice},
    {"substr", substr},
    {"substring", substring},
    {"split", split},
    {"replace",
     [](const Value& self, Values arguments) -> Value {
         return rt::replaceFirst(self.text(), asText(valueAt(arguments, 0)), asText(valueAt(arguments, 1)));
     }},
    {"toLowerCase", [](const Value& self, Values) -> Value { return rt::lowerCase(self.text()); }},
    {"toUpperCase", toUpperCase},
};

// --- Arrays

Value push(const Value& self, Values arguments)
{
    for (const Value& item : arguments)
        self.push(item);
    return checked(self).size();
}

Value unshift(const Value& self, Values arguments)
{
    // The place moves along with the argument to keep their order: adding a and b to [c] gives [a,
    // b, c].
    for (std::size_t i = 0; i < arguments.size(); ++i)
        self.insert(int(i), arguments[i]);
    return checked(self).size();
}

Value arraySlice(const Value& self, Values arguments)
{
    const int size = self.size();
    return self.slice(placeIn(size, valueAt(arguments, 0), 0), placeIn(size, valueAt(arguments, 1), size));
}

// Takes out so many from a place on and puts the further arguments there; gives what was taken out.
Value splice(const Value& self, Values arguments)
{
    const int size = self.size(), from = placeIn(size, valueAt(arguments, 0), 0);
    const Value count = valueAt(arguments, 1);
    const int to =
        count.isUndefined() ? size : int(std::clamp(from + rt::finiteOr(count, 0), double(from), double(size)));
    // The copy must be taken before the removal. For [1, 2, 3, 4] with 1, 2 and 9 it holds [2, 3],
    // and the array ends as [1, 9, 4].
    const Value gone = self.slice(from, to);
    // Later items move down after each removal, so the next one to go is again at the same place.
    for (int i = from; i < to; ++i)
        self.removeAt(from);
    for (std::size_t i = 2; i < arguments.size(); ++i)
        self.insert(from + int(i) - 2, arguments[i]);
    checked(self);
    return gone;
}

Value concat(const Value& self, Values arguments)
{
    // Works on a copy, so the receiver stays as it is. Arrays among the arguments are opened one
    // level deep.
    const Value all = self.slice(0);
    for (const Value& more : arguments) {
        if (more.isArray())
            all.append(more);
        else
            all.push(more);
        // Checked after each argument, so a long list of big arrays ends at the first one that
        // goes over the limit.
        checked(all);
    }
    return all;
}

Value join(const Value& self, Values arguments)
{
    const std::string separator = valueAt(arguments, 0).isUndefined() ? "," : asText(arguments[0]);
    std::string all;
    for (int i = 0; i < self.size(); ++i) {
        const Value item = self[i];
        const std::size_t before = all.size();
        if (i > 0) all += separator;
        // Null and undefined add no text but keep their separator: [1, null, 2] gives "1,,2".
        if (!item.isNothing()) all += asText(item);
        // Charged for each item with the new length and the growth, so that a huge text is noticed
        // while it is being built.
        Limits::spendOnText(all.size(), all.size() - before);
    }
    return all;
}

// By the given function of two items, else by their texts. The function may answer anything: merging stays inside the
// list whatever it hears.
Value sort(const Value& self, Values arguments)
{
    const Value order = valueAt(arguments, 0);
    const auto isBefore = [&](const Value& one, const Value& other) {
        // Each comparison is charged, since their number grows faster than the length of the
        // array.
        Limits::spend();
        if (!order.isFunction()) return rt::compareText(asText(one), asText(other)) < 0;
        const std::array pair{one, other};
        return rt::toNumber(callFunction(order, pair)) < 0;
    };
    // Sorting works on a copy. The function may change the array meanwhile without harm to the
    // places used here, and an error leaves the array unsorted.
    std::vector<Value> list;
    for (const Value item : self.items())
        list.push_back(item);
    const std::size_t size = list.size();
    // Merges neighbouring runs of 1, 2, 4 and so on: [3, 1, 2] becomes [1, 3, 2] and then [1, 2,
    // 3]. Equal items keep their order, because std::merge takes from the first run on a tie.
    for (std::size_t run = 1; run < size; run *= 2) {
        std::vector<Value> merged;
        for (std::size_t from = 0; from < size; from += 2 * run) {
            // Holds the ends of the last runs inside the list when its size is no power of two.
            const auto at = [&](std::size_t place) { return list.begin() + std::ptrdiff_t(std::min(place, size)); };
            std::merge(at(from), at(from + run), at(from + run), at(from + 2 * run), std::back_inserter(merged),
                       isBefore);
        }
        list.swap(merged);
    }
    // Replaces all the items at once, so changes that the function made to the array are lost.
    self.setItems(std::move(list));
    return self;
}

constexpr Row arrayMembers[] = {
    {"push", push},
    {"pop", [](const Value& self, Values) { return self.pop(); }},
    {"shift", [](const Value& self, Values) { return self.shift(); }, true},
    {"unshift", unshift, true},
    {"slice", arraySlice, true},
    {"splice", splice, true},
    {"concat", concat, true},
    {"join", join, true},
    {"reverse",
     [](const Value& self, Values) {
         self.reverse();
         return self;
     },
     true},
    {"sort", sort, true},
    {"indexOf", [](const Value& self, Values arguments) -> Value { return self.indexOf(valueAt(arguments, 0)); }, true},
};

// --- The rest

constexpr Row recordMembers[] = {
    {"hasOwnProperty",
     [](const Value& self, Values arguments) -> Value { return self.has(rt::Key(asText(valueAt(arguments, 0)))); }},
};

// In any base but ten only the whole part counts.
std::string inBase(const Value& number, int base)
{
    if (base < 2 || base > 36) throw rt::Error("a base lies between 2 and 36");
    // Not-a-number, infinities and anything beyond 64 bits go this way too, because casting them
    // to an integer is undefined. The negated comparison is what catches not-a-number.
    if (base == 10 || !(std::abs(number.number()) < 0x1p63)) return asText(number);
    // Base 2 is the longest case: 64 digits and a minus. In base 16, 255 gives "ff"; in base 2,
    // -10.7 gives "-1010".
    std::array<char, 65> digits;
    return {digits.data(),
            std::to_chars(digits.data(), digits.data() + digits.size(), std::int64_t(number.number()), base).ptr};
}

constexpr Row numberMembers[] = {
    {"toFixed",
     [](const Value& self, Values arguments) -> Value {
         return rt::fixed(self.number(), rt::toInt(valueAt(arguments, 0)));
     }},
};

constexpr Row functionMembers[] = {
    // The first argument would be the receiver; functions know theirs.
    {"call",
     [](const Value& self, Values arguments) {
         // The smaller of size and 1 keeps subspan in range when there are no arguments at all.
         return callFunction(self, arguments.subspan(std::min<std::size_t>(arguments.size(), 1)));
     }},
    {"apply",
     [](const Value& self, Values arguments) {
         // The arguments are copied, so they stay put even if the function changes the array they
         // came from.
         std::vector<Value> list;
         for (const Value item : valueAt(arguments, 1).items())
             list.push_back(item);
         return callFunction(self, list);
     }},
};

std::span<const Row> membersOf(rt::Kind kind)
{
    switch (kind) {
    case rt::Kind::Text: return textMembers;
    case rt::Kind::Array: return arrayMembers;
    case rt::Kind::Record: return recordMembers;
    case rt::Kind::Number: return numberMembers;
    case rt::Kind::Function: return functionMembers;
    default: return {};
    }
}

const Row* find(rt::Kind kind, const rt::Key& name)
{
    using Rows = std::unordered_map<rt::Key, const Row*>;
    // Built on the first call and indexed by the kind, so Object must stay the last kind or the
    // index would run past the end. The rows are constants, which keeps the pointers valid.
    static const auto tables = [] {
        std::array<Rows, int(rt::Kind::Object) + 1> all;
        for (int i = 0; i < int(all.size()); ++i)
            for (const Row& row : membersOf(rt::Kind(i)))
                all[std::size_t(i)].emplace(row.name, &row);
        return all;
    }();
    const Rows& rows = tables[std::size_t(kind)];
    const auto found = rows.find(name);
    return found == rows.end() ? nullptr : found->second;
}

} // namespace

bool callBuiltin(const Value& self, const rt::Key& name, Values arguments, Value& result)
{
    static const rt::Key toTextKey("toString");
    // Comes before the tables, so toString works for every kind, and only numbers look at the
    // argument as a base.
    if (name == toTextKey) {
        result = self.isNumber() ? inBase(self, rt::toInt(valueAt(arguments, 0).orElse(10))) : asText(self);
        return true;
    }
    const Row* row = find(self.kind(), name);
    if (!row) return false;
    // Charged by length, as most text methods convert the whole text even to read one unit.
    if (self.isText()) Limits::spendOnText(self.text().size(), self.text().size());
    // Paid before the call, while the array is still untouched.
    if (row->isWhole) Limits::spend(self.size() / 4);
    result = row->call(self, arguments);
    return true;
}

} // namespace game::script
