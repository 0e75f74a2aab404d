// Shared objects: Counted is their base, Ref holds one, Weak only knows one.
#pragma once

#include "runtime/value/Error.h"

namespace rt {

class Counted;

// One life of an object: what weak references and handlers hold. An object that is given back to its pool ends its
// life and begins another, so whoever knew it as what it was before no longer finds it.
class Life
{
public:
    Counted* object() const { return object_; } // none once the life is over

    void addHolder() { ++holders_; }
    void dropHolder()
    {
        if (--holders_ == 0) delete this;
    }

private:
    friend class Counted;
    explicit Life(Counted* object) : object_(object) {}

    int holders_ = 1;
    Counted* object_;
};

class Counted
{
public:
    Counted() = default;
    Counted(const Counted&) = delete;
    Counted& operator=(const Counted&) = delete;

    // Empties every Weak and Handler made so far to this object; later ones work again. Whatever is disposed while
    // others still hold it calls this in its dispose().
    void endLife();

    void addHolder() const { ++count_; }
    void dropHolder() const
    {
        if (--count_ == 0) destroy();
    }
    int holders() const { return count_; }
    Life* life() const;

protected:
    virtual ~Counted();

private:
    template <class T>
    friend class Pool;
    void destroy() const;

    mutable int count_ = 1; // held by make() until the constructor is done, so a constructor may hand out references
    mutable bool dying_ = false;
    bool givenBack_ = false;
    mutable Life* life_ = nullptr;
};

std::string typeName(const std::type_info& type);

namespace detail {
[[noreturn]] void throwEmptyRef(const std::type_info& type);
}

// A holder of a shared object. Using an empty one throws, so a missing thing is an error that can be caught.
template <class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* object) : object_(object) { hold(); }
    Ref(const Ref& other) : object_(other.object_) { hold(); }
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class Other>
        requires std::convertible_to<Other*, T*>
    Ref(const Ref<Other>& other) : object_(other.get())
    {
        hold();
    }
    ~Ref() { drop(); }

    Ref& operator=(Ref other) noexcept
    {
        std::swap(object_, other.object_);
        return *this;
    }

    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!object_) detail::throwEmptyRef(typeid(T));
        return *object_;
    }
    T* get() const { return object_; }
    explicit operator bool() const { return object_; }

    template <class Other>
    bool operator==(const Ref<Other>& other) const
    {
        return object_ == other.get();
    }
    bool operator==(const T* other) const { return object_ == other; }
    bool operator==(std::nullptr_t) const { return !object_; }

    // Takes over the count that the caller already has.
    static Ref adopt(T* object)
    {
        Ref ref;
        ref.object_ = object;
        return ref;
    }

private:
    void hold() const
    {
        if (object_) object_->addHolder();
    }
    void drop() const
    {
        if (object_) object_->dropHolder();
    }

    T* object_ = nullptr;
};

template <class T, class... Args>
Ref<T> make(Args&&... args)
{
    return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

template <class T, class Other>
Ref<T> refCast(const Ref<Other>& other)
{
    return Ref<T>(dynamic_cast<T*>(other.get()));
}

template <class T>
class Weak
{
public:
    Weak() = default;
    Weak(T* object) : object_(object)
    {
        if (object) life_ = Ref<Life>(static_cast<const Counted*>(object)->life());
    }
    Weak(const Ref<T>& object) : Weak(object.get()) {}

    Ref<T> lock() const { return life_ && life_->object() ? Ref<T>(object_) : Ref<T>(); }
    bool operator==(const Weak&) const = default;

private:
    Ref<Life> life_;
    T* object_ = nullptr;
};

// The one instance behind every T::instance(): made at first use and never destroyed, since others may hold it at exit.
template <class T>
T& singleton()
{
    static T& one = *new T;
    return one;
}

} // namespace rt
