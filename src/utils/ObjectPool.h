// Short-lived records and arrays that the whole client borrows for a moment. What is given back is emptied and handed
// out again, unless somebody still holds it: then it is left as it is, since it may by now stand in the player's data.
//
// Rectangles, vectors and byte buffers have no pool: whoever needs one makes it.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class ObjectPool
{
public:
    static rt::Value getObject(const rt::Key& module); // a plain record
    static void disObject(const rt::Key& module, rt::Value&& record);
    static rt::Value getItem() { return getObject({}); }
    static void returnItem(rt::Value&& record) { disObject({}, std::move(record)); }
    static int objCreateNum(); // records made because none was there
};

class ArrayPool
{
public:
    static rt::Value getObject(const rt::Key& module);
    static void disObject(const rt::Key& module, rt::Value&& array);
    static rt::Value getItem() { return getObject({}); }
    static void returnItem(rt::Value&& array) { disObject({}, std::move(array)); }
    static int objCreateNum();
};

} // namespace game
