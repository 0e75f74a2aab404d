// Members of any value, as scripts read, write and call them. An absent member of a record or an array is undefined; an
// absent member of an object of the program is an error.
#pragma once

#include "runtime/value/ClassInfo.h"
#include "script/Slots.h"

namespace game::script {

rt::Value readMember(const rt::Value& of, const rt::Key& name);
rt::Value readMember(const rt::Value& of, const rt::Value& index);
void writeMember(const rt::Value& of, const rt::Key& name, const rt::Value& value);
void writeMember(const rt::Value& of, const rt::Value& index, const rt::Value& value);
rt::Value callMember(const rt::Value& of, const rt::Key& name, Values arguments); // undefined when it is no function
rt::Value callMember(const rt::Value& of, const rt::Value& index, Values arguments);
bool hasMember(const rt::Value& of, const rt::Value& index); // the operator "in"

rt::Value callFunction(const rt::Value& function, Values arguments);

} // namespace game::script
