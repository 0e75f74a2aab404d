// Pools for things with one borrower at a time: widgets and their like. They keep the pairs of taking and giving back,
// but reuse nothing: making an object costs less than finding the field that still showed its last user's data.
#pragma once

#include "runtime/value/Counted.h"

namespace rt {

template <class T>
class Pool
{
public:
    explicit Pool(std::string name, void (T::*clear)() = nullptr) : name_(std::move(name)), clear_(clear) {}

    template <class... Args>
    Ref<T> take(Args&&... args)
    {
        return make<T>(std::forward<Args>(args)...);
    }

    // Clears the object and ends its life: handlers and weak references to it are silent from now on.
    void giveBack(const Ref<T>& object, std::string_view secondTime = {})
    {
        if (!object) return;
        Counted& counted = *object;
        if (counted.givenBack_)
            throw Error(secondTime.empty() ? name_ + " was given back twice" : std::string(secondTime));
        counted.givenBack_ = true;
        if (clear_) ((*object).*clear_)();
        counted.endLife();
    }

    bool isGivenBack(const Ref<T>& object) const { return object && static_cast<const Counted&>(*object).givenBack_; }

private:
    std::string name_;
    void (T::*clear_)();
};

// Holds something borrowed and gives it back by itself.
template <class T>
class Borrowed
{
public:
    Borrowed() = default;
    Borrowed(Pool<T>& pool, Ref<T> object) : pool_(&pool), object_(std::move(object)) {}
    Borrowed(Borrowed&& other) noexcept : pool_(other.pool_), object_(std::move(other.object_)) {}
    Borrowed& operator=(Borrowed&& other) noexcept
    {
        reset();
        pool_ = other.pool_;
        object_ = std::move(other.object_);
        return *this;
    }
    ~Borrowed() { reset(); }

    void reset()
    {
        const auto object = std::move(object_);
        if (object && !pool_->isGivenBack(object)) guarded("Borrowed", [&] { pool_->giveBack(object); });
    }

    T* operator->() const { return &*object_; }
    T& operator*() const { return *object_; }
    const Ref<T>& ref() const { return object_; }
    explicit operator bool() const { return bool(object_); }

private:
    Pool<T>* pool_ = nullptr;
    Ref<T> object_;
};

} // namespace rt
