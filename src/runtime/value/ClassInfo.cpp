#include "runtime/value/ClassInfo.h"

#include <set>

namespace rt {

const ClassInfo::Member* ClassInfo::find(const Key& name) const
{
    const auto place = places_.find(name);
    return place == places_.end() ? nullptr : &members_[place->second].second;
}

bool ClassInfo::isA(const ClassInfo& other) const { return this == &other || (base_ && base_->isA(other)); }

Value ClassInfo::get(const Object& object, const Key& property) const
{
    if (const auto* member = find(property); member && member->get) return member->get(object);
    return base_ ? base_->get(object, property) : Value();
}

bool ClassInfo::set(Object& object, const Key& property, const Value& value) const
{
    if (const auto* member = find(property); member && member->get) {
        if (!member->set) return false;
        member->set(object, value);
        return true;
    }
    return base_ && base_->set(object, property, value);
}

bool ClassInfo::has(const Key& property) const
{
    const auto* member = find(property);
    return (member && member->get) || (base_ && base_->has(property));
}

Value ClassInfo::call(Object& object, const Key& method, const Arguments& arguments) const
{
    if (const auto* member = find(method); member && member->call) return member->call(object, arguments);
    if (base_) return base_->call(object, method, arguments);
    throw Error("no method \"" + method.text() + "\" is open to callers by name");
}

bool ClassInfo::hasMethod(const Key& method) const
{
    const auto* member = find(method);
    return (member && member->call) || (base_ && base_->hasMethod(method));
}

Value ClassInfo::callStatic(const Key& method, const Arguments& arguments) const
{
    if (const auto* member = find(method); member && member->callStatic) return member->callStatic(arguments);
    throw Error(name_ + " has no static method \"" + method.text() + "\"");
}

bool ClassInfo::hasStatic(const Key& method) const
{
    const auto* member = find(method);
    return member && member->callStatic;
}

Ref<Object> ClassInfo::create(const Arguments& arguments) const
{
    if (!factory_) throw Error(name_ + " cannot be made by name");
    return factory_(arguments);
}

const ClassInfo& Object::classInfo()
{
    struct Root : ClassInfo
    {
        Root() { name_ = "Object"; }
    };
    static const Root info;
    return info;
}

bool Object::set(const Key& property, const Value& value)
{
    if (info().set(*this, property, value)) return true;
    static std::set<std::string> noted; // style and timeline data name many things, every time they are applied
    const auto name = info().name() + "." + property.text();
    if (noted.insert(name).second) note(info().name(), "nothing to write under the name " + name);
    return false;
}

namespace {
std::map<std::string, const ClassInfo*, std::less<>>& classes()
{
    static auto& all = *new std::map<std::string, const ClassInfo*, std::less<>>;
    return all;
}
} // namespace

void Classes::add(const ClassInfo& info) { classes()[info.name()] = &info; }

const ClassInfo* Classes::find(std::string_view name)
{
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : found->second;
}

const ClassInfo* Classes::findForScripts(std::string_view name)
{
    const ClassInfo* found = find(name);
    return found && found->isForScripts() ? found : nullptr;
}

} // namespace rt
