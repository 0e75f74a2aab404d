// The base of the views of records: a general, an item, a good. A view copies nothing; it reads its record at each
// call.
//
// Views of what the player's data hold come from the stores, which keep them pointed at the right record. Whoever
// shows something else takes a free one and binds it himself:
//
//     preview_ = General::borrow(NAME);       // goes back by itself
//     preview_->resetGeneral("g1340");
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "runtime/value/Pool.h"

namespace game {

template <class View>
class PooledView : public UDtBase
{
public:
    static rt::Ref<View> getObject(const rt::Key& /*module*/) { return pool().take(); }
    static void disObject(const rt::Key& /*module*/, const rt::Ref<View>& view) { pool().giveBack(view); }
    static rt::Borrowed<View> borrow(const rt::Key& module) { return {pool(), getObject(module)}; }

    void dispose() final { throw rt::Error("请使用 类名.disObject() 释放对象"); }

private:
    static rt::Pool<View>& pool()
    {
        static rt::Pool<View> one(View::NAME, &View::clear);
        return one;
    }
};

} // namespace game
