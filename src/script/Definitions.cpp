/*
 * Supplies the names that scripts can use without defining them: basic types, Math, JSON, the
 * number parsers and classes of the program. findDefinition looks in a cache that starts with the
 * language's own definitions, then asks the program's class registry and keeps what it finds. Both
 * sorts of class are ClassValue objects: BasicClass answers from a constant table, NativeClass
 * passes everything on to a ClassInfo. The tables hold plain function pointers, which BasicClass
 * copies into a map for lookup by name.
 */
#include "script/Definitions.h"

#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "script/Builtins.h"
#include "script/ClassValue.h"
#include "script/Members.h"
#include "script/Operators.h"

namespace game::script {

namespace {

using rt::Value;

constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();

// --- Classes of the program

class NativeClass final : public ClassValue
{
public:
    explicit NativeClass(const rt::ClassInfo& type) : type_(type) {}

    bool covers(const Value& value) const override
    {
        // Subclasses count as well, since isA is asked of the object's own info. A value that
        // holds no object is not covered.
        const auto object = value.as<rt::Object>();
        return object && object->info().isA(type_);
    }
    Value make(Values arguments) const override { return type_.create({arguments.begin(), arguments.end()}); }
    bool hasStatic(const rt::Key& method) const override { return type_.hasStatic(method); }
    Value callStatic(const rt::Key& method, Values arguments) const override
    {
        return type_.callStatic(method, {arguments.begin(), arguments.end()});
    }
    std::string toText() const override { return "[class " + type_.name() + "]"; }

private:
    // Only referred to, so the description must outlive this object.
    const rt::ClassInfo& type_;
};

// --- Classes of the language

struct Row
{
    std::string_view name;
    Builtin call;
};

// What one basic type can do: the test for its values, the way to make one, and its static
// functions and constants, which may be left out.
struct Type
{
    std::string_view name;
    bool (*covers)(const Value& value);
    Value (*make)(Values arguments);
    std::span<const Row> functions = {};
    std::span<const std::pair<std::string_view, double>> constants = {};
};

// The function is a template argument, so each use becomes a plain function without state that
// fits into a row.
template <double (*function)(double)>
Value ofOne(const Value&, Values arguments)
{
    return function(rt::toNumber(valueAt(arguments, 0)));
}

template <double (*function)(double, double)>
Value ofTwo(const Value&, Values arguments)
{
    return function(rt::toNumber(valueAt(arguments, 0)), rt::toNumber(valueAt(arguments, 1)));
}

template <Op isBetter>
Value best(const Value&, Values arguments)
{
    // Starts at the worst value, so the first number can replace it. Without arguments the maximum
    // is minus infinity and the minimum plus infinity.
    double found = isBetter == Op::greater ? -HUGE_VAL : HUGE_VAL;
    for (const Value& value : arguments) {
        const double number = rt::toNumber(value);
        // One argument that is not a number decides the result, whatever the others are.
        if (std::isnan(number)) return notANumber;
        if (compareNumbers(isBetter, number, found)) found = number;
    }
    return found;
}

// Rounding adds a half and goes down, so halves go up: 2.5 gives 3 and -2.5 gives -2.
constexpr Row mathFunctions[] = {
    {"abs", ofOne<std::fabs>},
    {"acos", ofOne<std::acos>},
    {"asin", ofOne<std::asin>},
    {"atan", ofOne<std::atan>},
    {"atan2", ofTwo<std::atan2>},
    {"ceil", ofOne<std::ceil>},
    {"cos", ofOne<std::cos>},
    {"exp", ofOne<std::exp>},
    {"floor", ofOne<std::floor>},
    {"log", ofOne<std::log>},
    {"max", best<Op::greater>},
    {"min", best<Op::less>},
    {"pow", ofTwo<std::pow>},
    {"random", [](const Value&, Values) -> Value { return rt::random(); }},
    {"round", ofOne<[](double x) { return std::floor(x + 0.5); }>},
    {"sin", ofOne<std::sin>},
    {"sqrt", ofOne<std::sqrt>},
    {"tan", ofOne<std::tan>},
};

constexpr std::pair<std::string_view, double> mathConstants[] = {
    {"PI", 3.141592653589793},
    {"E", 2.718281828459045},
};

constexpr Row jsonFunctions[] = {
    {"parse", [](const Value&, Values arguments) { return rt::json::parse(asText(valueAt(arguments, 0))); }},
    {"stringify", [](const Value&, Values arguments) -> Value { return rt::json::write(valueAt(arguments, 0)); }},
};

constexpr Row textFunctions[] = {
    {"fromCharCode",
     [](const Value&, Values codes) -> Value {
         std::u16string units;
         // Each code keeps its lowest 16 bits, so 65601 gives the same "A" as 65. A character
         // outside the basic plane needs two codes.
         for (const Value& code : codes)
             units += char16_t(rt::toUint(code));
         return rt::fromUnits(units);
     }},
};

// Math and JSON only group functions: no value belongs to them and making one is an error.
bool never(const Value&) { return false; }
Value cannotBeMade(Values) { throw rt::Error("this class has no instances"); }

Value newArray(Values arguments)
{
    const Value made = rt::array();
    // A single number is a length, not an item: 3 alone sets the length to 3, while 3 and 4 make
    // [3, 4]. A single text is an item.
    if (arguments.size() == 1 && arguments[0].isNumber())
        writeMember(made, rt::Key("length"), arguments[0]);
    else
        made.setItems({arguments.begin(), arguments.end()});
    return made;
}

// Object covers everything but null and undefined, so numbers and texts count as well. The
// fallback to 0 gives int and Number a value when they are called without an argument.
constexpr Type types[] = {
    {"int", [](const Value& value) { return value.isInt(); },
     [](Values arguments) -> Value { return rt::toInt(valueAt(arguments, 0).orElse(0)); }},
    {"Number", [](const Value& value) { return value.isNumber(); },
     [](Values arguments) -> Value { return rt::toNumber(valueAt(arguments, 0).orElse(0)); }},
    {"String", [](const Value& value) { return value.isText(); },
     [](Values arguments) -> Value { return arguments.empty() ? "" : asText(arguments[0]); }, textFunctions},
    {"Boolean", [](const Value& value) { return value.isBoolean(); },
     [](Values arguments) -> Value { return valueAt(arguments, 0).truthy(); }},
    {"Array", [](const Value& value) { return value.isArray(); }, newArray},
    {"Object", [](const Value& value) { return !value.isNothing(); }, [](Values) { return rt::record(); }},
    {"Math", never, cannotBeMade, mathFunctions, mathConstants},
    {"JSON", never, cannotBeMade, jsonFunctions},
};

class BasicClass final : public ClassValue
{
public:
    explicit BasicClass(const Type& type) : type_(type)
    {
        // The tables are turned into a map and a record once, so later lookups need no walk
        // through the rows.
        for (const auto& [name, call] : type.functions)
            functions_.emplace(name, call);
        for (const auto& [name, value] : type.constants)
            constants_.set(rt::Key(name), value);
    }

    bool has(const rt::Key& property) const override { return constants_.has(property); }
    Value get(const rt::Key& property) const override { return constants_[property]; }
    bool covers(const Value& value) const override { return type_.covers(value); }
    Value make(Values arguments) const override { return type_.make(arguments); }
    bool hasStatic(const rt::Key& method) const override { return functions_.contains(method); }
    Value callStatic(const rt::Key& method, Values arguments) const override
    {
        // Throws for an unknown name, so hasStatic must be asked first. Static functions have no
        // receiver and get an empty value for it.
        return functions_.at(method)({}, arguments);
    }
    std::string toText() const override { return "[class " + std::string(type_.name) + "]"; }

private:
    // Refers to an entry of the constant table, which lasts as long as the program.
    const Type& type_;
    std::unordered_map<rt::Key, Builtin> functions_;
    Value constants_ = rt::record();
};

// --- Functions

// The whole number that a text begins with.
Value parseInt(const rt::Arguments& arguments)
{
    const std::string text = asText(valueAt(arguments, 0));
    std::string_view rest = rt::trim(text);
    const bool isNegative = rest.starts_with('-');
    if (isNegative || rest.starts_with('+')) rest.remove_prefix(1);
    double base = rt::finiteOr(valueAt(arguments, 1).orElse(0), 0);
    // The prefix is accepted when no base is given or the base is 16. It comes after the sign, so
    // "-0x1F" gives -31.
    if ((base == 0 || base == 16) && (rest.starts_with("0x") || rest.starts_with("0X"))) {
        rest.remove_prefix(2);
        base = 16;
    }
    if (base == 0) base = 10;
    double number = 0;
    std::size_t count = 0;
    for (; count < rest.size(); ++count) {
        const char c = rest[count];
        // Setting bit 0x20 makes capitals small, so "f" and "F" are both 15. Anything that is
        // neither digit nor letter becomes 99.
        const int digit = c >= '0' && c <= '9'                     ? c - '0'
                          : (c | 0x20) >= 'a' && (c | 0x20) <= 'z' ? (c | 0x20) - 'a' + 10
                                                                   : 99;
        if (digit >= base) break;
        // Adds up in a double, so long texts lose precision but do not overflow an integer. "1F"
        // in base 16 goes from 1 to 1 * 16 + 15 = 31.
        number = number * base + digit;
    }
    // Nothing usable was read, as in "px" or a bare "0x". In "12px" the two digits count and the
    // rest is ignored.
    if (count == 0) return notANumber;
    return isNegative ? -number : number;
}

// The number that a text begins with.
Value parseFloat(const rt::Arguments& arguments)
{
    const std::string text = asText(valueAt(arguments, 0));
    const std::string_view number = rt::trim(text);
    std::size_t end = 0;
    // Steps over one character if it is among the given ones, and tells whether it did.
    const auto skip = [&](std::string_view signs) {
        const bool isThere = end < number.size() && signs.find(number[end]) != std::string_view::npos;
        end += isThere;
        return isThere;
    };
    const auto digits = [&] {
        const std::size_t start = end;
        while (skip("0123456789"))
            ;
        return end > start;
    };
    skip("+-");
    bool isNumber = digits();
    // The |= always runs digits, which moves the end forward; a short-circuiting "or" would leave
    // out the decimals of "3.5". One side of the point is enough: ".5" and "5." are numbers, "."
    // is not.
    if (skip(".")) isNumber |= digits();
    if (!isNumber) return notANumber;
    const std::size_t whole = end;
    if (skip("eE")) {
        skip("+-");
        // An exponent without digits does not belong to the number, so "3.5e+" goes back to "3.5".
        if (!digits()) end = whole;
    }
    return rt::toNumber(number.substr(0, end));
}

const std::unordered_map<rt::Key, Value>& ownDefinitions()
{
    // Allocated and not deleted, so the definitions stay usable while other static objects are
    // destroyed at exit.
    static const auto& all = *new auto([] {
        std::unordered_map<rt::Key, Value> made;
        for (const Type& type : types)
            made.emplace(type.name, rt::make<BasicClass>(type));
        made.emplace("parseInt", rt::Function(rt::handler(&parseInt)));
        made.emplace("parseFloat", rt::Function(rt::handler(&parseFloat)));
        return made;
    }());
    return all;
}

} // namespace

Value findDefinition(const rt::Key& name)
{
    // Starts as a copy of the language's own definitions, so these win over classes of the program
    // with the same name.
    static auto& found = *new std::unordered_map<rt::Key, Value>(ownDefinitions());
    if (const auto known = found.find(name); known != found.end()) return known->second;
    const std::string& path = name.text();
    // Only the part after the last dot counts, so "a.b.Sprite" looks for "Sprite". Without a dot,
    // rfind gives npos, and adding 1 wraps to 0, which keeps the whole name.
    const auto* type = rt::Classes::findForScripts(path.substr(path.rfind('.') + 1));
    // Kept under the full name as asked, so later lookups get the same class object. A miss is not
    // kept, and a class that is registered later can still be found.
    return type ? found.emplace(name, rt::make<NativeClass>(*type)).first->second : Value();
}

const Value& defaultDefinitions()
{
    // One record is built on the first call and shared by all callers. It holds the same values as
    // ownDefinitions, and at would throw if a listed name were not defined there.
    static const Value& defaults = *new Value([] {
        const Value made = rt::record();
        for (const char* name : {"Number", "int", "String", "parseInt", "parseFloat"})
            made.set(name, ownDefinitions().at(name));
        return made;
    }());
    return defaults;
}

} // namespace game::script
