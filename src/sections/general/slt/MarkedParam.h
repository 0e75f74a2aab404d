// The parameter of a window that stays as it is while another screen covers it. The window marks the parameter when it
// is covered; started again with that very mark, it builds nothing anew.
#pragma once

#include "basic/usrdtsystem/GTimer.h"
#include "runtime/value/ClassInfo.h"

namespace game {

template <class Fields>
struct MarkedParam final : rt::Object, Fields
{
    explicit MarkedParam(Fields fields) : Fields(std::move(fields)) {}
    const rt::ClassInfo& info() const override { return classInfo(); }

    std::int64_t mark() { return *(paramLastTime = GTimer::instance().getTimeStamp()); }
    std::optional<std::int64_t> paramLastTime;
};

} // namespace game
