/*
 * Finds the class inside a script value with dynamic_cast, because its subclasses all share one
 * class info.
 */
#include "script/ClassValue.h"

namespace game::script {

const rt::ClassInfo& ClassValue::classInfo()
{
    static const auto info = rt::describe<ClassValue>("Class").forScripts();
    return info;
}

ClassValue* ClassValue::in(const rt::Value& value)
{
    return value.isObject() ? dynamic_cast<ClassValue*>(rt::detail::countedInside(value)) : nullptr;
}

} // namespace game::script
