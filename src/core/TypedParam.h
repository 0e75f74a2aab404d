// The parameter of a screen that only C++ code opens: a plain struct, made fit to travel as a Value.
#pragma once

#include "runtime/value/ClassInfo.h"

namespace game {

template <class Fields>
struct TypedParam final : rt::Object, Fields
{
    explicit TypedParam(Fields fields) : Fields(std::move(fields)) {}
    const rt::ClassInfo& info() const override { return classInfo(); }
};

} // namespace game
