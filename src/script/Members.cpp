/*
 * Answers reads, writes, calls and "in" tests of members by sending them to the code for the
 * value's kind. An object is tried as a DY instance first; otherwise OpenObject decides what a
 * script may see, and ClassValue adds the statics of a class. The forms that take an index answer
 * arrays directly where they can, then turn the index into a key with asText.
 */
#include "script/Members.h"

#include "runtime/value/Text.h"
#include "script/Builtins.h"
#include "script/ClassValue.h"
#include "script/DY.h"
#include "script/Limits.h"
#include "script/OpenObject.h"
#include "script/Operators.h"

#include <unordered_set>

namespace game::script {

namespace {

const rt::Key& lengthKey()
{
    static const rt::Key key("length");
    return key;
}

[[noreturn]] void failAbsent(const rt::Value& of, std::string_view name)
{
    throw rt::Error(rt::textOf(asText(of), " has no member \"", name, "\""));
}

// A method as a value. The same method of the same object is an equal function, so a listener can be taken off again.
rt::Value methodOf(rt::Object& object, const rt::Key& name)
{
    // A set keeps its elements in place when it grows, and this one is never destroyed, so the
    // pointers stay good. Equal names share one pointer, which makes two reads of one method
    // alike.
    static auto& names = *new std::unordered_set<rt::Key>; // functions point to them
    const rt::Key* kept = &*names.insert(name).first;
    return rt::Function::custom(&object, kept, [](const rt::Function& self, const rt::Arguments& arguments) {
        return static_cast<rt::Object*>(self.target())->call(*self.member<const rt::Key*>(), arguments);
    });
}

// A property goes before a method of the same name. For a class value, its statics are asked for
// in place of methods.
rt::Value readObject(const rt::Value& of, const rt::Key& name)
{
    if (const DY* instance = DY::in(of)) return instance->get(name);
    const OpenObject object(of);
    if (object.has(name)) return object.get(name);
    const ClassValue* type = ClassValue::in(of);
    if (type ? type->hasStatic(name) : object.hasMethod(name)) return methodOf(object.object(), name);
    failAbsent(of, name.text());
}

int checkedLength(const rt::Value& length)
{
    // NaN fails the first test and throws too. The range is checked before the cast, which has no
    // defined result for a double outside int. A fraction is cut off: 2.7 becomes 2.
    const double wanted = rt::toNumber(length);
    if (wanted >= 0 && wanted <= Limits::longestArray) return int(wanted);
    throw rt::Error("no array can have this length");
}

} // namespace

rt::Value readMember(const rt::Value& of, const rt::Key& name)
{
    switch (of.kind()) {
    case rt::Kind::Undefined:
    case rt::Kind::Null: failAbsent(of, name.text());
    case rt::Kind::Text: return name == lengthKey() ? rt::Value(rt::unitCount(of.text())) : rt::Value();
    case rt::Kind::Array: return name == lengthKey() ? rt::Value(of.size()) : of[name];
    case rt::Kind::Object: return readObject(of, name);
    default: return of[name];
    }
}

rt::Value readMember(const rt::Value& of, const rt::Value& index)
{
    // Comes first, so even null[undefined] is undefined, while null["a"] throws.
    if (index.isNothing()) return {};
    if (of.isArray() && index.isNumber()) return of[index];
    if (of.isRecord()) return of[std::string_view(asText(index))];
    return readMember(of, rt::Key(asText(index)));
}

void writeMember(const rt::Value& of, const rt::Key& name, const rt::Value& value)
{
    if (of.isArray() && name == lengthKey()) return of.resize(checkedLength(value));
    if (!of.isObject() || DY::in(of)) return of.set(name, value);
    if (!OpenObject(of).set(name, value)) failAbsent(of, name.text());
}

void writeMember(const rt::Value& of, const rt::Value& index, const rt::Value& value)
{
    if (index.isNothing()) failAbsent(of, asText(index));
    // An int index on an array needs no key; -1 ends in checkedLength's error.
    if (!of.isArray() || !index.isInt()) return writeMember(of, rt::Key(asText(index)), value);
    of.set(checkedLength(index), value);
}

rt::Value callMember(const rt::Value& of, const rt::Key& name, Values arguments)
{
    if (of.isNothing()) failAbsent(of, name.text());
    if (of.isObject()) {
        if (DY* instance = DY::in(of)) return instance->run(name, arguments);
        // Looked for before OpenObject is made, whose constructor throws when no class of the
        // object is open.
        if (const ClassValue* type = ClassValue::in(of); type && type->hasStatic(name))
            return type->callStatic(name, arguments);
        const OpenObject object(of);
        // Here a method goes before a property, the other way round than in readObject.
        if (object.hasMethod(name)) return object.call(name, {arguments.begin(), arguments.end()});
        return object.has(name) ? callFunction(object.get(name), arguments) : rt::Value();
    }
    rt::Value result;
    // A function kept in the record hides the built-in of that name.
    if (of.isRecord() && of.has(name)) return callFunction(of[name], arguments);
    callBuiltin(of, name, arguments, result);
    return result;
}

rt::Value callMember(const rt::Value& of, const rt::Value& index, Values arguments)
{
    if (of.isArray() && index.isNumber()) return callFunction(of[index], arguments);
    return callMember(of, rt::Key(asText(index)), arguments);
}

bool hasMember(const rt::Value& of, const rt::Value& index)
{
    // Relies on the order of rt::Kind: the kinds before Array are refused.
    if (of.kind() < rt::Kind::Array) throw rt::Error("\"in\" asks for the members of an object");
    const rt::Key name(asText(index));
    if (!of.isObject()) return of.has(name);
    if (DY::in(of)) throw rt::Error("the members of a script's instance cannot be listed");
    const OpenObject object(of);
    return object.has(name) || object.hasMethod(name);
}

rt::Value callFunction(const rt::Value& function, Values arguments)
{
    return function.isFunction() ? function.function()({arguments.begin(), arguments.end()}) : rt::Value();
}

} // namespace game::script
