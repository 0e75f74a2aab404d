// An object of the program as scripts may use it: by the members of its class, or of the nearest base class, that is
// described as being for scripts. Any other object is refused.
#pragma once

#include "runtime/value/ClassInfo.h"

namespace game::script {

class OpenObject
{
public:
    explicit OpenObject(const rt::Value& value);

    bool has(const rt::Key& property) const { return isWhole_ ? object_.has(property) : part_->has(property); }
    rt::Value get(const rt::Key& property) const
    {
        return isWhole_ ? object_.get(property) : part_->get(object_, property);
    }
    bool set(const rt::Key& property, const rt::Value& value) const
    {
        return isWhole_ ? object_.set(property, value) : part_->set(object_, property, value);
    }
    bool hasMethod(const rt::Key& method) const { return part_->hasMethod(method); }
    rt::Value call(const rt::Key& method, const rt::Arguments& arguments) const
    {
        return isWhole_ ? object_.call(method, arguments) : part_->call(object_, method, arguments);
    }
    rt::Object& object() const { return object_; }

private:
    rt::Object& object_;
    const rt::ClassInfo* part_;
    bool isWhole_; // the class itself is open, so it may answer in its own way
};

} // namespace game::script
