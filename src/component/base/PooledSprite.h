// A sprite that modules borrow, for widgets that need none of the steps of a PooledDisplay:
//
//     class KivCheckBox final : public PooledSprite<KivCheckBox>
//     ...
//     const auto remember = keep(KivCheckBox::borrow());        in a window, which gives it back by itself
//
// Its class has a NAME, and takes its parts down in sclear. What borrow is given goes to the constructor.
#pragma once

#include "runtime/display/Sprite.h"
#include "runtime/value/Pool.h"

namespace game {

template <class T, class Base = rt::Sprite>
class PooledSprite : public Base
{
public:
    using Base::Base;

    template <class... Args>
    static rt::Borrowed<T> borrow(Args&&... args)
    {
        return {pool(), take(std::forward<Args>(args)...)};
    }

protected:
    // For the pair that bears the name of the class.
    template <class... Args>
    static rt::Ref<T> take(Args&&... args)
    {
        return pool().take(std::forward<Args>(args)...);
    }
    static void giveBack(const rt::Ref<T>& widget)
    {
        pool().giveBack(widget, std::string("有东西重复还给缓存，") + T::NAME);
    }

private:
    static rt::Pool<T>& pool()
    {
        static rt::Pool<T> one(T::NAME, &T::sclear);
        return one;
    }
};

} // namespace game
