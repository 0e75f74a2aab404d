// A callback that knows who it belongs to. Two handlers are equal when object and member are, however often they are
// written out, so a subscriber is removed by naming it again:
//
//     list.add(rt::handler(this, &Window::onResize));
//     list.remove(rt::handler(this, &Window::onResize));
//
// The object is held weakly: once it is gone, or was given back to its pool, the handler is empty and calls nobody. The
// target may take fewer parameters than the handler has; the rest is dropped.
#pragma once

#include "runtime/value/Counted.h"

namespace rt {

template <class Signature>
class Handler;

namespace detail {

// Calls with as many of the arguments as the target takes.
template <class Result, std::size_t Count, class Target, class... Args>
Result callWithFirst(Target&& target, std::tuple<Args...> args)
{
    auto call = [&]<std::size_t... I>(std::index_sequence<I...>) -> decltype(auto) {
        return std::invoke(target, std::forward<std::tuple_element_t<I, std::tuple<Args...>>>(std::get<I>(args))...);
    };
    using Answer = decltype(call(std::make_index_sequence<Count>{}));
    if constexpr (std::is_void_v<Result>) {
        call(std::make_index_sequence<Count>{});
    } else if constexpr (std::is_void_v<Answer>) {
        call(std::make_index_sequence<Count>{});
        return Result{};
    } else {
        return call(std::make_index_sequence<Count>{});
    }
}

template <class Target, class Tuple, std::size_t Count>
struct Takes;
template <class Target, class... Args, std::size_t Count>
struct Takes<Target, std::tuple<Args...>, Count>
{
    template <std::size_t... I>
    static constexpr bool test(std::index_sequence<I...>)
    {
        return std::is_invocable_v<Target, std::tuple_element_t<I, std::tuple<Args...>>...>;
    }
    static constexpr bool value = test(std::make_index_sequence<Count>{});
};

// The greatest number of leading arguments that the target accepts, or -1.
template <class Target, class... Args>
constexpr int acceptedCount()
{
    int count = -1;
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        ((Takes<Target, std::tuple<Args...>, I>::value ? void(count = int(I)) : void()), ...);
    }(std::make_index_sequence<sizeof...(Args) + 1>{});
    return count;
}

template <class Function>
struct Closure final : Counted
{
    explicit Closure(Function function) : function(std::move(function)) {}
    Function function;
};

template <class T>
concept HasInstance = requires { T::instance(); };
template <class T>
concept Callee = std::derived_from<T, Counted> || HasInstance<T>;

template <class T, class Member>
struct BoundMember
{
    T* object;
    Member member;
};
template <class Function>
struct BoundFunction
{
    Function* function;
};
template <class Function>
struct BoundClosure
{
    Ref<Life> owner;
    Ref<Closure<Function>> closure;
};

template <class T>
Ref<Life> lifeOf(T* object)
{
    if constexpr (std::derived_from<T, Counted>)
        return Ref<Life>(static_cast<const Counted*>(object)->life());
    else
        return {}; // a singleton without a count lives for ever
}

} // namespace detail

// What handler() gives: it becomes a Handler of whatever signature it is passed as.
template <detail::Callee T, class Member>
    requires std::is_member_function_pointer_v<Member>
detail::BoundMember<T, Member> handler(T* object, Member member)
{
    return {object, member};
}

template <class Result, class... Args>
detail::BoundFunction<Result(Args...)> handler(Result (*function)(Args...))
{
    return {function};
}

// For work that is never removed by naming it: such a handler equals only copies of itself. Capture no Ref to the
// object whose list the handler stands in; give that object as the first argument.
template <detail::Callee T, class Function>
    requires std::is_class_v<Function>
detail::BoundClosure<Function> handler(T* object, Function function)
{
    return {detail::lifeOf(object), make<detail::Closure<Function>>(std::move(function))};
}

template <class Result, class... Args>
class Handler<Result(Args...)>
{
public:
    Handler() = default;
    Handler(std::nullptr_t) {}

    template <class T, class ClassResult, class Class, class... Params>
    Handler(const detail::BoundMember<T, ClassResult (Class::*)(Params...)>& bound)
    {
        bind<Class, ClassResult (Class::*)(Params...)>(bound);
    }
    template <class T, class ClassResult, class Class, class... Params>
    Handler(const detail::BoundMember<T, ClassResult (Class::*)(Params...) const>& bound)
    {
        bind<const Class, ClassResult (Class::*)(Params...) const>(bound);
    }

    template <class Function>
    Handler(const detail::BoundFunction<Function>& bound)
    {
        static_assert(accepts<Function*>() >= 0, "the function does not take the first arguments of this handler");
        if (!bound.function) return;
        invoke_ = [](const Handler& self, Args... args) -> Result {
            return detail::callWithFirst<Result, accepts<Function*>()>(
                self.member<Function*>(), std::tuple<Args&&...>(std::forward<Args>(args)...));
        };
        setMember(bound.function);
    }

    template <class Function>
    Handler(const detail::BoundClosure<Function>& bound) : life_(bound.owner),
                                                           closure_(bound.closure)
    {
        static_assert(accepts<Function&>() >= 0, "the lambda does not take the first arguments of this handler");
        invoke_ = [](const Handler& self, Args... args) -> Result {
            auto& function = static_cast<detail::Closure<Function>&>(*self.closure_).function;
            return detail::callWithFirst<Result, accepts<Function&>()>(
                function, std::tuple<Args&&...>(std::forward<Args>(args)...));
        };
    }

    using Invoke = Result (*)(const Handler&, Args...);

    // For other ways to call a member: the function finds object and member in the handler that it is given.
    template <class T, class Member>
    static Handler custom(T* object, Member member, Invoke invoke)
    {
        Handler handler;
        handler.life_ = detail::lifeOf(object);
        handler.object_ = object;
        handler.invoke_ = invoke;
        handler.setMember(member);
        return handler;
    }
    void* target() const { return object_; }
    template <class Member>
    Member member() const
    {
        Member member;
        std::memcpy(&member, member_.data(), sizeof(Member));
        return member;
    }

    // Calls the target and keeps its object alive meanwhile. Empty: does nothing.
    Result operator()(Args... args) const
    {
        if (!*this) return Result();
        const Ref<Counted> object(life_ ? life_->object() : nullptr);
        const auto closure = closure_;
        return invoke_(*this, std::forward<Args>(args)...);
    }

    // The same for a list that holds its handlers while it calls them, and takes no empty ones. Gives whether the
    // object still lives.
    bool callHeld(Args... args) const
    {
        if (!life_) {
            invoke_(*this, std::forward<Args>(args)...);
            return true;
        }
        if (!life_->object()) return false;
        const Ref<Counted> object(life_->object());
        invoke_(*this, std::forward<Args>(args)...);
        return true;
    }

    explicit operator bool() const { return invoke_ && (!life_ || life_->object()); }

    bool operator==(const Handler& other) const
    {
        return invoke_ == other.invoke_ && object_ == other.object_ && life_ == other.life_ &&
               closure_ == other.closure_ && member_ == other.member_;
    }

private:
    template <class Target>
    static constexpr int accepts()
    {
        return detail::acceptedCount<Target, Args...>();
    }

    template <class Class, class Member, class T>
    void bind(const detail::BoundMember<T, Member>& bound)
    {
        constexpr int count = detail::acceptedCount<Member, Class*, Args...>() - 1;
        static_assert(count >= 0, "the member does not take the first arguments of this handler");
        if (!bound.object) return;
        Class* object = bound.object;
        life_ = detail::lifeOf(bound.object);
        object_ = const_cast<std::remove_const_t<Class>*>(object);
        invoke_ = &callMember<Class, Member, count + 1>;
        setMember(bound.member);
    }

    // No template of the object's own type: a member of the base is the same one from every class.
    template <class Class, class Member, int Count>
    static Result callMember(const Handler& self, Args... args)
    {
        return detail::callWithFirst<Result, Count>(
            self.member<Member>(),
            std::tuple<Class*, Args&&...>(static_cast<Class*>(self.object_), std::forward<Args>(args)...));
    }

    template <class Member>
    void setMember(Member member)
    {
        static_assert(sizeof(Member) <= sizeof(member_));
        std::memcpy(member_.data(), &member, sizeof(Member));
    }

    Invoke invoke_ = nullptr;
    void* object_ = nullptr;
    Ref<Life> life_;
    Ref<Counted> closure_;
    std::array<std::uintptr_t, 2> member_{}; // the member or function pointer, compared as bytes
};

} // namespace rt
