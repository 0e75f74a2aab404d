// The base of every store of data, every table of rules and every view of a record: it starts and stops once, and may
// start again.
//
// A subclass overrides the hooks and calls its base's in each. The base's initFun starts the events, so what a subclass
// does before that call comes before them. What it subscribes to (Subscriptions.h) ends with them.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "utils/Subscriptions.h"
#include "utils/data/KeyPath.h"

namespace game {

class DataBase : public rt::Object, protected Subscriptions
{
public:
    static constexpr std::string_view CONST_DEL_KEY_DATA = "dltKey"; // written at the end of a path, it deletes the key

    void init();
    void clear();
    virtual void dispose() { clear(); } // pooled views refuse it: they go back through disObject() of their class
    void release() { dispose(); }

    bool running() const { return running_; }   // true already in initFun, and false already in disposeFun
    bool evtExist() const { return evtExist_; } // the events are on

    // A value by the keys that lead to it: see KeyPath.h.
    template <std::convertible_to<rt::Key>... Keys>
    static rt::Value getObjectPathData(const rt::Value& root, const Keys&... path)
    {
        return valueAt(root, std::initializer_list<rt::Key>{rt::Key(path)...});
    }
    template <std::convertible_to<rt::Key>... Keys>
    static void setObjectPathData(const rt::Value& root, const rt::Value& value, const Keys&... path)
    {
        setValueAt(root, value, std::initializer_list<rt::Key>{rt::Key(path)...});
    }
    static rt::Value copyObject(const rt::Value& value) { return rt::deepCopy(value); }

    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

protected:
    virtual void initFun();
    virtual void disposeFun();
    virtual void initEvtFun() {}
    virtual void disposeEvtFun() {}

private:
    bool running_ = false, evtExist_ = false;
};

} // namespace game
