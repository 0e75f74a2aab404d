// A widget that modules borrow:
//
//     class BackGround final : public PooledDisplay<BackGround>
//     ...
//     const auto ground = keep(BackGround::borrow());        in a window, which gives it back by itself
//
// Its class has a NAME. One that builds on another widget names that as well: PooledDisplay<Shop, ScrollMltUiDisplay>.
#pragma once

#include "component/base/DisplayBase.h"
#include "runtime/value/Pool.h"

namespace game {

template <class T, class Base = DisplayBase>
class PooledDisplay : public Base
{
public:
    static rt::Ref<T> getObject() { return pool().take(); }
    static void disObject(const rt::Ref<T>& widget) { pool().giveBack(widget); }
    static rt::Borrowed<T> borrow() { return {pool(), getObject()}; }

private:
    static rt::Pool<T>& pool()
    {
        static rt::Pool<T> one(T::NAME, &T::clear);
        return one;
    }
};

} // namespace game
