/*
 * Runs instances of script classes and keeps their fields. Making one sets the field values first
 * and then runs the method named like the class. Calls go through reported, which turns a failure
 * into a debug message and null, while runOutside lets errors through. Each field access first
 * asks whether the delegate carries the name and otherwise uses the instance's own record. After
 * dispose the program's access throws, and a run by name is reported.
 */
#include "script/DY.h"

#include "script/Limits.h"
#include "script/Members.h"
#include "script/OpenObject.h"
#include "script/Operators.h"
#include "script/ProxyFunc.h"
#include "script/Run.h"
#include "script/Script.h"

namespace game::script {

namespace {

const rt::Key superKey("_super"), classNameKey("_classname");

std::string listed(Values arguments)
{
    std::string all;
    // An argument that cannot be turned into text shows as "?", so the report does not fail over
    // it.
    for (const rt::Value& argument : arguments)
        all += (all.empty() ? "" : ",") + rt::attempt([&] { return asText(argument); }, "?");
    return all;
}

} // namespace

const rt::ClassInfo& DY::classInfo()
{
    static const auto info = rt::describe<DY>("DY");
    return info;
}

DY* DY::in(const rt::Value& value)
{
    if (!value.isObject()) return nullptr;
    auto* object = static_cast<rt::Object*>(rt::detail::countedInside(value));
    // The class is final, so comparing the address of its info is enough for the static cast.
    return &object->info() == &classInfo() ? static_cast<DY*>(object) : nullptr;
}

rt::Ref<DY> DY::make(const rt::Ref<GenTree>& tree, Values arguments)
{
    auto made = rt::make<DY>(tree);
    Script::addDefaults(*tree);
    try {
        made->runOutside(*rt::Ref<Method>(tree->fields));
    } catch (...) {
        made->dispose(); // its callbacks may be held already
        throw;
    }
    // Runs through reported: an error in the constructor is reported and the instance is still
    // handed out.
    if (tree->method(tree->name)) made->run(tree->name, arguments);
    return made;
}

// --- For the program

rt::Value DY::get(const rt::Key& property) const
{
    needAlive();
    if (property == superKey) return super_;
    if (property == classNameKey) return tree_->name;
    return field(property);
}

bool DY::set(const rt::Key& property, const rt::Value& value)
{
    needAlive();
    if (property == classNameKey) return false;
    if (property == superKey)
        setSuper(value);
    else
        setField(property, value);
    return true;
}

bool DY::has(const rt::Key&) const { throw rt::Error("the members of a script's instance cannot be listed"); }

rt::Value DY::call(const rt::Key& method, const rt::Arguments& arguments)
{
    needAlive();
    rt::Value result;
    // The class's own method goes first, then the delegate's method or a function held in a field.
    // If none is there, the call is reported and gives null.
    if (tree_->method(method)) return run(method, arguments);
    if (callField(method, arguments, result)) return result;
    Script::debug(rt::textOf(tree_->name.text(), asText(super_), method.text()));
    return nullptr;
}

void DY::dispose()
{
    if (std::exchange(isReleased_, true)) return;
    // Holds the instance until the end, as clearing the fields may drop the last other reference
    // to it.
    const rt::Ref<DY> self(this);
    ProxyFunc::disposeInDY(*this);
    fields_ = super_ = {};
    endLife();
}

void DY::needAlive() const
{
    if (isReleased_) throw rt::Error(rt::textOf("DY类", tree_->name.text(), "已经释放，但是还在使用。"));
}

// --- Fields

bool DY::isCarried(const rt::Key& name) const
{
    if (const DY* other = DY::in(super_)) return other->hasField(name);
    // A plain record carries nothing: there the delegate and the own fields are the same record.
    return super_.isObject() && OpenObject(super_).has(name);
}

rt::Value DY::field(const rt::Key& name) const { return isCarried(name) ? readMember(super_, name) : fields_[name]; }

// A declared field is there even while it is undefined, which records do not keep.
bool DY::hasField(const rt::Key& name) const { return fields_.has(name) || tree_->hasField(name) || isCarried(name); }

void DY::setField(const rt::Key& name, const rt::Value& value)
{
    if (isCarried(name))
        writeMember(super_, name, value);
    else
        fields_.set(name, value);
}

bool DY::callField(const rt::Key& name, Values arguments, rt::Value& result)
{
    // Only objects of the program are asked for methods here; another script instance is reached
    // through its fields.
    if (super_.isObject() && !DY::in(super_) && OpenObject(super_).hasMethod(name)) {
        result = callMember(super_, name, arguments);
        return true;
    }
    const rt::Value function = field(name);
    if (!function.isFunction()) return false;
    result = callFunction(function, arguments);
    return true;
}

void DY::setSuper(const rt::Value& delegate)
{
    if (!delegate.isRecord() && !delegate.isObject()) throw rt::Error("_super takes an object only");
    // Follows the chain of script instances. A circle would make field lookups run round without
    // end.
    for (const DY* other = DY::in(delegate); other; other = DY::in(other->super_))
        if (other == this) throw rt::Error("no instance can stand behind itself");
    // Values are read through the old delegate before it is replaced, so a field that it carried
    // keeps its current value.
    std::vector<rt::Entry> present;
    for (const auto& [name, value] : fields_.entries())
        present.push_back({name, field(name)});
    super_ = delegate;
    if (delegate.isRecord()) fields_ = delegate;
    // A record or another script instance takes over all the values. An object of the program gets
    // just those it has itself; the rest stay in the own record.
    for (const auto& [name, value] : present)
        if (delegate.isRecord() || DY::in(delegate) || isCarried(name)) writeMember(delegate, name, value);
}

// --- Running

template <class Call>
rt::Value DY::reported(const rt::Key& method, Values arguments, Call call)
{
    // The method may release or drop this instance, which must last until the report is written.
    const rt::Ref<DY> self(this);
    try {
        return call();
    } catch (const std::exception& error) {
        // Once the limit is spent, only the outermost call reports; inner ones pass the error on.
        if (Limits::isSpent() && !Limits::isOutermost()) throw; // the callers must end as well
        Limits::spendOnReport();
        Script::debug(rt::textOf(tree_->name.text(), method.text(), listed(arguments), error.what()));
    }
    return nullptr;
}

rt::Value DY::run(const rt::Key& name, Values arguments)
{
    if (!isReleased_)
        if (Method* method = tree_->method(name)) return run(*method, arguments);
    // A released instance comes here too, so that its error is reported and the caller gets null.
    return reported(name, arguments, [&]() -> rt::Value {
        needAlive();
        rt::Value result;
        return callField(name, arguments, result) ? result : rt::Value(nullptr);
    });
}

rt::Value DY::run(Method& method, Values arguments)
{
    const rt::Ref<Method> held(&method); // the running text may replace it
    Run run(*this, method);
    return reported(method.name, arguments, [&] {
        // Inside the reported call, so that an error from the limits is handled like one from the
        // script.
        const Limits::Running running(method.body.depth);
        Slots slots(method.slotCount);
        // Surplus arguments are dropped. The slots must number at least as many as the parameters.
        const int given = std::min(int(arguments.size()), method.parameterCount);
        for (int i = 0; i < given; ++i)
            slots[i] = arguments[std::size_t(i)];
        return run.result(slots.data());
    });
}

rt::Value DY::runOutside(const Method& text)
{
    const Limits::Running running(text.body.depth);
    // There are no slots here, so the text must not use any.
    return Run(*this, text).result(nullptr);
}

} // namespace game::script
