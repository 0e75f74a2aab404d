// Run: expressions, names and calls.
#include "script/ClassValue.h"
#include "script/Definitions.h"
#include "script/Members.h"
#include "script/Operators.h"
#include "script/ProxyFunc.h"
#include "script/Run.h"
#include "script/Script.h"

namespace game::script {

namespace {

// Made once, because the lookups below compare names with them again and again.
const rt::Key thisKey("this"), superKey("_super"), traceKey("trace"), outputKey("output");

// Out of line, like all that is rare: what calls itself for each level of a script needs a small frame.
[[noreturn, gnu::noinline]] void fail(std::string_view what, std::string_view more = {})
{
    throw rt::Error(rt::textOf(what, more));
}

// Anything but a number is converted by the operator "-" itself, by taking 0 from it, so "++" and
// unary minus follow the same rules as a written subtraction.
rt::Value numberOf(const rt::Value& value)
{
    return value.isNumber() ? value : arithmeticOfAny(Op::subtract, value, 0);
}

} // namespace

// What stands for itself without any work: a constant, or a variable that has a value.
const rt::Value* Run::atHand(const Node& node) const
{
    if (node.kind == NodeKind::constant) return &node.constant;
    return node.kind == NodeKind::name ? variableOf(node) : nullptr;
}

// Hands both sides of an operator to its work. What is at hand is not copied, unless the right side could change it.
template <class Work>
auto Run::withSides(const Node& node, Work work)
{
    const Node &left = node.children[0], &right = node.children[1];
    const rt::Value* first = atHand(left);
    // Both sides are at hand, so nothing runs between reading them and the work, and plain
    // pointers are enough.
    if (const rt::Value* second = first ? atHand(right) : nullptr) return work(*first, *second);
    // The left value is copied before the right side runs, which may assign to that very variable.
    // With i = 3, "i + i++" keeps 3 here and adds the 3 that i++ gives, so 6; through the pointer
    // it would read the new 4.
    const rt::Value before = first ? *first : value(left);
    // The right side is looked up only after the left one has run, so it shows what the left one
    // changed: with i = 3, "i++ + i" is 3 + 4. If the left side was at hand, the right one is
    // already known not to be.
    const rt::Value* second = first ? nullptr : atHand(right);
    return second ? work(before, *second) : work(before, value(right));
}

rt::Value Run::value(const Node& node)
{
    const auto& parts = node.children;
    switch (node.kind) {
    case NodeKind::constant: return node.constant;
    case NodeKind::name: return nameValue(node);
    case NodeKind::path: return pathValue(node);
    case NodeKind::arithmetic:
        return withSides(node, [&](const auto& left, const auto& right) { return arithmetic(node.op, left, right); });
    case NodeKind::logical: // the left side decides as true or false, the right side gives its own value
        // For "or" a true left side ends it with true, for "and" a false one with false, and the
        // right side is then never run. In the second case both halves of the test are false,
        // hence equal, and false is returned.
        if (isTrue(parts[0]) == (node.op == Op::either)) return node.op == Op::either;
        return value(parts[1]);
    case NodeKind::comparison: return compared(node);
    case NodeKind::negation: return !isTrue(parts[0]);
    case NodeKind::minus: return -numberOf(value(parts[0])).number();
    case NodeKind::call: return called(node);
    case NodeKind::make: return made(node);
    case NodeKind::list: return listed(node);
    case NodeKind::record: return recorded(node);
    case NodeKind::after:
    case NodeKind::before: return increased(node);
    default: return {};
    }
}

bool Run::isTrue(const Node& node)
{
    // Relies on the order of Op: the comparisons that give plain true or false stand before "is",
    // and they are answered here without making a value. The rest need value(), whose result may
    // be an object, as with "as".
    if (node.kind != NodeKind::comparison || node.op >= Op::is) return value(node).truthy();
    return withSides(node, [&](const auto& left, const auto& right) { return compare(node.op, left, right); });
}

rt::Value Run::compared(const Node& node)
{
    // Splits at the same operator as isTrue(), which sends "is", "as" and "in" back here through
    // value(). If the two limits differed, the methods could call each other without end.
    if (node.op < Op::is) return isTrue(node);
    const rt::Value left = value(node.children[0]), right = value(node.children[1]);
    // The sides change places: the left one is the key, the right one the owner that is searched.
    if (node.op == Op::in) return hasMember(right, left);
    const ClassValue* type = ClassValue::in(right);
    if (!type) fail("a type test needs a class");
    if (node.op == Op::is) return type->covers(left);
    // What is left is "as", which gives the value itself, or null if the class does not cover it.
    return type->covers(left) ? left : rt::Value(nullptr);
}

// An operand that has no place counts as 0, and nothing is stored.
rt::Value Run::increased(const Node& node)
{
    const Node& operand = node.children[0];
    if (operand.kind != NodeKind::name && operand.kind != NodeKind::path) return 0;
    // The short way for a variable that already holds a number: it is changed in place, without a
    // search for its owner. All others take the way through placeOf().
    if (rt::Value* variable = operand.kind == NodeKind::name ? variableOf(operand) : nullptr;
        variable && variable->isNumber())
    {
        const double before = variable->number(), now = node.op == Op::add ? before + 1 : before - 1;
        *variable = now;
        return node.kind == NodeKind::after ? before : now;
    }
    // The place is worked out once for both reading and writing, so in "a[f()]++" the function f
    // runs a single time.
    const Place place = placeOf(operand);
    if (!place) return 0;
    const rt::Value before = place.read(), now = arithmetic(node.op, before, 1);
    place.write(now);
    // The place keeps what the arithmetic gave, while the expression itself yields a number. With
    // 3 stored, "x++" yields 3 and "++x" yields 4.
    return numberOf(node.kind == NodeKind::after ? before : now);
}

rt::Value Run::listed(const Node& node)
{
    std::vector<rt::Value> items;
    items.reserve(node.children.size());
    for (const Node& item : node.children)
        items.push_back(value(item));
    return rt::array(std::move(items));
}

rt::Value Run::recorded(const Node& node)
{
    const rt::Value made = rt::record();
    // Children come in pairs, a key and then its value. The key is taken by its name and not
    // evaluated, so "{a: 1, b: 2}" has four children and i is 0 and 2.
    for (std::size_t i = 0; i + 1 < node.children.size(); i += 2)
        made.set(node.children[i].name, value(node.children[i + 1]));
    return made;
}

rt::Value Run::made(const Node& node)
{
    constexpr int mostArguments = 9; // of a class of the program
    const int count = int(node.children.size()) - 1;
    // An import goes before a definition of the program, and a definition before a class written
    // in script. An import that holds something other than a class is an error and is not passed
    // over.
    rt::Value type = self_.tree().api[node.children[0].name];
    if (type.truthy() && !ClassValue::in(type)) fail(node.name.text(), " is no class");
    if (!type.truthy()) type = findDefinition(node.name);
    const ClassValue* native = ClassValue::in(type);
    // Both refusals come before the arguments are evaluated, so a refused "new" gives null without
    // having run any of them.
    if (native && count > mostArguments) return refused(866);
    // This may load and parse the file of the class, whose errors then end the expression. Once it
    // says true, the class is in the register for the find() below.
    if (!native && !GenTree::hasScript(node.name)) return refused(879);
    Slots arguments(count);
    evaluate(node, 1, arguments.data());
    if (native) return native->make(arguments);
    return DY::make(GenTree::find(node.name), arguments);
}

// Reports and gives null instead of throwing, so the script goes on.
rt::Value Run::refused(int number) const
{
    Script::debug(missing(number, "null"));
    return nullptr;
}

// --- Names and paths

// A variable, a field or an import that holds nothing hides nobody: the search goes on.
rt::Value Run::nameValue(const Node& path)
{
    if (const rt::Value* variable = variableOf(path)) return *variable;
    const rt::Key& name = path.name;
    if (name == thisKey) return rt::Ref<DY>(&self_);
    if (rt::Value field = self_.get(name); !field.isNothing()) return field;
    // A method that is named but not called becomes a function tied to this instance.
    if (self_.tree().method(name)) return ProxyFunc::getAFunc(self_, name);
    if (rt::Value imported = self_.tree().api[name]; !imported.isNothing()) return imported;
    const DY* global = Script::global();
    return global ? global->field(name) : rt::Value();
}

rt::Value Run::startOfPath(const Node& path)
{
    if (const rt::Value* variable = variableOf(path)) return *variable;
    const rt::Key& name = path.name;
    if (name == thisKey) return rt::Ref<DY>(&self_);
    if (name == superKey) return self_.get(name);
    if (rt::Value field = self_.field(name); !field.isNothing()) return field;
    // An own field or method ends the search even when there is no value to start from, so an
    // import or a global field of that name does not step in. nameValue() goes on in the case of
    // an empty field.
    if (self_.hasField(name) || self_.tree().method(name)) return {};
    return startOfCall(path);
}

rt::Value Run::startOfCall(const Node& path)
{
    if (const rt::Value* variable = variableOf(path)) return *variable;
    const rt::Key& name = path.name;
    if (name == thisKey) return rt::Ref<DY>(&self_);
    if (rt::Value field = self_.get(name); !field.isNothing()) return field;
    // Here an import has to be true to count; one that holds null leaves the name to the
    // definitions.
    if (rt::Value imported = self_.tree().api[name]; imported.truthy()) return imported;
    if (rt::Value definition = findDefinition(name); !definition.isNothing()) return definition;
    const DY* global = Script::global();
    const rt::Value shared = global ? global->field(name) : rt::Value();
    // Whatever is not true becomes nothing, which is what called() tests before it reports a
    // missing receiver.
    return shared.truthy() ? shared : rt::Value();
}

// All indexes of a path are worked out before anything is looked up.
void Run::evaluateIndexes(const Node& path, rt::Value* indexes)
{
    // Named steps leave no gap: "a[i].b[j]" fills two slots, i and j. The caller provides
    // indexCount slots, and whoever walks the path moves on by one slot at each index.
    for (const Node& step : path.children)
        if (step.kind != NodeKind::step) *indexes++ = value(step);
}

// Starts at a given child because the first one of a call or a "new" is what is called or made.
// The caller provides a slot for each child from there on.
void Run::evaluate(const Node& node, std::size_t from, rt::Value* values)
{
    for (std::size_t i = from; i < node.children.size(); ++i)
        *values++ = value(node.children[i]);
}

// The walk ends early at whatever is not true.
rt::Value Run::ownerOf(const Node& path, const rt::Value* indexes)
{
    rt::Value owner = startOfPath(path);
    // Stops before the last step, which is left to the caller: for "a.b.c" this gives the value of
    // a.b.
    for (std::size_t i = 0; i + 1 < path.children.size() && owner.truthy(); ++i) {
        const Node& step = path.children[i];
        owner = step.kind == NodeKind::step ? readMember(owner, step.name) : readMember(owner, *indexes++);
    }
    return owner;
}

rt::Value Run::pathValue(const Node& path)
{
    Slots indexes(path.indexCount);
    evaluateIndexes(path, indexes.data());
    const rt::Value owner = ownerOf(path, indexes.data());
    if (owner.isNothing()) return {};
    const Node& last = path.children.back();
    const bool isNamed = last.kind == NodeKind::step;
    // If the last step is an index, its value is also the last of the packed ones.
    rt::Value found = isNamed ? readMember(owner, last.name) : readMember(owner, indexes[path.indexCount - 1]);
    if (!found.isNothing()) return found;
    // A member without a value may still be a method of a script instance. It is given as a
    // function tied to that instance, not to the one whose code is running.
    DY* instance = DY::in(owner);
    if (!instance) return {};
    // An index serves as a method name through its text, so a["run"] finds the same method as
    // a.run.
    const rt::Key name = isNamed ? last.name : rt::Key(asText(indexes[path.indexCount - 1]));
    return instance->tree().method(name) ? ProxyFunc::getAFunc(*instance, name) : rt::Value();
}

Run::Place Run::placeOf(const Node& path)
{
    if (path.kind == NodeKind::name) return placeOfName(path);
    Slots indexes(path.indexCount);
    evaluateIndexes(path, indexes.data());
    Place place;
    place.owner = ownerOf(path, indexes.data());
    // The name is only pointed to and belongs to the node, so a Place must not outlive the tree.
    // The index is stored in the Place, since the slots end with this method.
    if (path.children.back().kind == NodeKind::step)
        place.name = &path.children.back().name;
    else
        place.index = indexes[path.indexCount - 1];
    return place;
}

Run::Place Run::placeOfName(const Node& path)
{
    Place place;
    place.name = &path.name;
    const rt::Key& name = path.name;
    if ((place.variable = variableOf(path))) return place;
    // Own names are taken even when they hold nothing, so that a first write reaches the field of
    // the instance.
    const bool isOwn = name == thisKey || name == superKey || self_.hasField(name) || self_.tree().method(name);
    if (isOwn)
        place.owner = rt::Ref<DY>(&self_);
    else if (self_.tree().api[name].truthy())
        place.owner = self_.tree().api;
    else if (const rt::Value definition = findDefinition(name); !definition.isNothing())
        place.owner = definition;
    else if (DY* global = Script::global(); global && global->field(name).truthy())
        place.owner = rt::Ref<DY>(global);
    else if (path.slot >= 0)
        place.variable = variables_ + path.slot;
    return place;
}

rt::Value Run::Place::read() const
{
    if (variable) return *variable;
    return name ? readMember(owner, *name) : readMember(owner, index);
}

void Run::Place::write(const rt::Value& value) const
{
    if (variable)
        *variable = value;
    else if (name)
        writeMember(owner, *name, value);
    else
        writeMember(owner, index, value);
}

// --- Calls

rt::Value Run::called(const Node& node)
{
    const Node& path = node.children[0];
    Slots indexes(path.indexCount), arguments(int(node.children.size()) - 1);
    // Indexes and then arguments are evaluated before the receiver is looked up. With i = 1,
    // "list[i++].run(i)" uses index 1 and passes 2.
    evaluateIndexes(path, indexes.data());
    evaluate(node, 1, arguments.data());
    if (path.kind == NodeKind::name) return calledByName(path.name, arguments);

    rt::Value receiver = startOfCall(path);
    if (receiver.isNothing()) failReceiver(path);
    const rt::Value* index = indexes.data();
    // Unlike ownerOf(), this walk does not stop at a value that is not true; readMember() and
    // callMember() have to deal with it.
    for (std::size_t i = 0; i + 1 < path.children.size(); ++i) {
        const Node& step = path.children[i];
        receiver = step.kind == NodeKind::step ? readMember(receiver, step.name) : readMember(receiver, *index++);
    }
    const Node& last = path.children.back();
    // The loop has used up the indexes before the last step, so the pointer now stands at the
    // index of the last one.
    return last.kind == NodeKind::step ? callMember(receiver, last.name, arguments)
                                       : callMember(receiver, *index, arguments);
}

// Variables are not searched: a function in one is called through its own "call".
rt::Value Run::calledByName(const rt::Key& name, Values arguments)
{
    // Tested first, so no field, method or import of these names can take their place.
    if (name == traceKey || name == outputKey) {
        Script::trace(arguments);
        return {};
    }
    rt::Value result;
    // The result counts only if this returns true; otherwise the search goes on with the imports.
    if (self_.callField(name, arguments, result)) return result;
    const rt::Value& api = self_.tree().api;
    if (const rt::Value function = api[name]; function.isFunction()) return callFunction(function, arguments);
    DY* global = Script::global();
    // Own methods go before those of the global instance. Without a global instance, run() gets
    // even a name that the class does not declare.
    if (self_.tree().method(name) || !global) return self_.run(name, arguments);
    if (global->tree().method(name)) return global->run(name, arguments);
    // The last resort is a static function of an imported class, called without the class name in
    // front.
    for (const rt::Value type : api.items())
        if (const ClassValue* native = ClassValue::in(type); native && native->hasStatic(name))
            return native->callStatic(name, arguments);
    Script::debug(missing(937, name.text()));
    return {};
}

void Run::failReceiver(const Node& path) const { fail(missing(979, path.name.text())); }

// The number tells which check reported: 866 too many arguments, 879 no such class, 937 no such
// function, 979 no receiver.
std::string Run::missing(int number, std::string_view name) const
{
    return rt::textOf("_classname:", self_.toText(), "行号", number, " vname:", name, " end");
}

} // namespace game::script
