// A class as scripts hold it: for "new", "is", "as", and for its static members.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "script/Slots.h"

namespace game::script {

class ClassValue : public rt::Object
{
public:
    static const rt::ClassInfo& classInfo();
    static ClassValue* in(const rt::Value& value); // none when it is something else

    const rt::ClassInfo& info() const override { return classInfo(); }
    bool set(const rt::Key&, const rt::Value&) override { return false; }
    rt::Value call(const rt::Key& method, const rt::Arguments& arguments) override
    {
        return callStatic(method, arguments);
    }

    virtual bool covers(const rt::Value& value) const = 0;
    virtual rt::Value make(Values arguments) const = 0;
    virtual bool hasStatic(const rt::Key& method) const = 0;
    virtual rt::Value callStatic(const rt::Key& method, Values arguments) const = 0;
};

} // namespace game::script
