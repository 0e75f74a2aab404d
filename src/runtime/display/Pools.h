// The pools from which widgets take their parts. What is given back leaves the stage with all that its user put there.
#pragma once

#include "runtime/display/Quad.h"
#include "runtime/display/Sprite.h"
#include "runtime/value/Pool.h"

namespace rt {

struct Pools
{
    static Pool<Sprite>& sprites() { return pool<Sprite>("Sprite"); }
    static Pool<Quad>& quads() { return pool<Quad>("Quad"); }

private:
    template <class T>
    static Pool<T>& pool(const char* name)
    {
        static Pool<T> one(name, &T::sclear);
        return one;
    }
};

} // namespace rt
