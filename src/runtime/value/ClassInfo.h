// What data may name: classes, their properties and their methods. Each is listed once, beside its class, and nothing
// unlisted can be reached:
//
//     const rt::ClassInfo& Bar::classInfo()
//     {
//         static const auto info = rt::describe<Bar>("Bar", Base::classInfo())
//             .property("length", &Bar::length, &Bar::setLength)
//             .method("flash", &Bar::flash);
//         return info;
//     }
#pragma once

#include "runtime/value/Convert.h"
#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace rt {

using Arguments = std::vector<Value>; // missing ones are undefined

class ClassInfo
{
public:
    using Getter = std::function<Value(const Object&)>;
    using Setter = std::function<void(Object&, const Value&)>;
    using Method = std::function<Value(Object&, const Arguments&)>;
    using StaticMethod = std::function<Value(const Arguments&)>;
    using Factory = std::function<Ref<Object>(const Arguments&)>;

    const std::string& name() const { return name_; }
    const ClassInfo* base() const { return base_; }
    bool isA(const ClassInfo& other) const;

    Value get(const Object& object, const Key& property) const;              // undefined when there is none
    bool set(Object& object, const Key& property, const Value& value) const; // false for what is unknown or read-only
    bool has(const Key& property) const;
    Value call(Object& object, const Key& method, const Arguments& arguments) const; // throws when there is none
    bool hasMethod(const Key& method) const;
    Value callStatic(const Key& method, const Arguments& arguments) const;
    bool hasStatic(const Key& method) const;
    Ref<Object> create(const Arguments& arguments = {}) const; // throws when the class cannot be made by name
    bool isForScripts() const { return forScripts_; }

protected:
    struct Member
    {
        Getter get;
        Setter set;
        Method call;
        StaticMethod callStatic;
    };
    const Member* find(const Key& name) const;

    std::string name_;
    const ClassInfo* base_ = nullptr;
    std::vector<std::pair<Key, Member>> members_; // in the order of the table
    std::unordered_map<Key, std::size_t> places_;
    Factory factory_;
    bool forScripts_ = false;
};

// The base of what data and scripts can handle by name. A class may answer for itself by overriding get and set.
class Object : public Counted
{
public:
    static const ClassInfo& classInfo();
    virtual const ClassInfo& info() const = 0;

    virtual Value get(const Key& property) const { return info().get(*this, property); }
    virtual bool set(const Key& property, const Value& value); // an unknown name is noted once and answers false
    virtual bool has(const Key& property) const { return info().has(property); }
    virtual Value call(const Key& method, const Arguments& arguments) { return info().call(*this, method, arguments); }
    virtual std::string toText() const { return "[object " + info().name() + "]"; }
};

// Classes that can be found by name. Each area enters its own from one start-up table.
struct Classes
{
    static void add(const ClassInfo& info);
    static const ClassInfo* find(std::string_view name);
    static const ClassInfo* findForScripts(std::string_view name); // none unless its description says forScripts()
};

// A value as the type that a setter or method takes.
template <class T>
T fromValue(const Value& value)
{
    if constexpr (std::same_as<T, Value>)
        return value;
    else if constexpr (std::same_as<T, bool>)
        return value.truthy();
    else if constexpr (std::floating_point<T>)
        return T(toNumber(value));
    else if constexpr (std::unsigned_integral<T>)
        return T(toUint(value));
    else if constexpr (std::integral<T> || std::is_enum_v<T>)
        return T(toInt(value));
    else if constexpr (std::same_as<T, std::string>)
        return toText(value.orElse("")); // a class that must tell null from "" takes a Value
    else
        return value.as<std::remove_reference_t<decltype(*std::declval<T>())>>(); // a Ref, empty when it does not fit
}

namespace detail {

template <class... T>
struct Types
{};

// The parameters of a member, or those behind the object that a function or lambda takes first.
template <class R, class C, class... A>
Types<A...> paramsOf(R (C::*)(A...));
template <class R, class C, class... A>
Types<A...> paramsOf(R (C::*)(A...) const);
template <class R, class First, class... A>
Types<A...> paramsOf(R (*)(First, A...));
template <class Callable>
auto paramsOf(Callable callable) -> decltype(paramsOf(+callable));
template <class Callable>
using ParamsOf = decltype(paramsOf(std::declval<Callable>()));

template <class T>
using Stored =
    std::conditional_t<std::same_as<std::remove_cvref_t<T>, std::string_view>, std::string, std::remove_cvref_t<T>>;

// Calls with the arguments converted to what the target takes.
template <class Call, class... Params>
Value callWithValues(Types<Params...>, const Arguments& arguments, Call call)
{
    return [&]<std::size_t... I>(std::index_sequence<I...>) -> Value {
        std::tuple<Stored<Params>...> values{
            fromValue<Stored<Params>>(I < arguments.size() ? arguments[I] : Value())...};
        if constexpr (std::is_void_v<decltype(call(std::get<I>(values)...))>) {
            call(std::get<I>(values)...);
            return {};
        } else {
            return call(std::get<I>(values)...);
        }
    }(std::index_sequence_for<Params...>{});
}

} // namespace detail

// What describe() gives: the table of class T while it is written down. Getters, setters and methods are members, or
// functions that take the object first.
template <class T>
class Description : public ClassInfo
{
public:
    Description(std::string name, const ClassInfo* base)
    {
        name_ = std::move(name);
        base_ = base;
    }

    template <class Get>
    Description& property(const Key& name, Get get)
    {
        member(name).get = [get](const Object& object) -> Value { return std::invoke(get, self(object)); };
        return *this;
    }
    template <class Get, class Set>
    Description& property(const Key& name, Get get, Set set)
    {
        member(name).set = [set](Object& object, const Value& value) {
            detail::callWithValues(detail::ParamsOf<Set>{}, {value}, std::bind_front(set, std::ref(self(object))));
        };
        return property(name, get);
    }
    template <class Call>
    Description& method(const Key& name, Call call)
    {
        member(name).call = [call](Object& object, const Arguments& arguments) {
            return detail::callWithValues(detail::ParamsOf<Call>{}, arguments,
                                          std::bind_front(call, std::ref(self(object))));
        };
        return *this;
    }
    template <class Result, class... Params>
    Description& staticMethod(const Key& name, Result (*call)(Params...))
    {
        member(name).callStatic = [call](const Arguments& arguments) {
            return detail::callWithValues(detail::Types<Params...>{}, arguments, call);
        };
        return *this;
    }
    // Without a factory: made with its default constructor.
    Description& create(Factory factory = [](const Arguments&) -> Ref<Object> { return make<T>(); })
    {
        factory_ = std::move(factory);
        return *this;
    }
    // Scripts may make and use objects of this class, and use what its subclasses inherit. Nothing that reaches files,
    // processes or secrets ever says this.
    Description& forScripts()
    {
        forScripts_ = true;
        return *this;
    }

private:
    static T& self(const Object& object) { return const_cast<T&>(static_cast<const T&>(object)); }
    Member& member(const Key& name)
    {
        const auto [place, isNew] = places_.try_emplace(name, members_.size());
        if (isNew) members_.emplace_back(name, Member{});
        return members_[place->second].second;
    }
};

template <class T>
Description<T> describe(std::string name)
{
    return {std::move(name), &Object::classInfo()};
}
template <class T>
Description<T> describe(std::string name, const ClassInfo& base)
{
    return {std::move(name), &base};
}

// A member as a value that can be called with any arguments. Naming the same member again gives an equal function.
template <detail::Callee T, class Member>
Function function(T* object, Member member)
{
    return Function::custom(object, member, [](const Function& self, const Arguments& arguments) -> Value {
        return detail::callWithValues(detail::ParamsOf<Member>{}, arguments,
                                      std::bind_front(self.template member<Member>(), static_cast<T*>(self.target())));
    });
}

} // namespace rt
