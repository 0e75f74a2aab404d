// The draw of ingots takes its pushes itself.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct IngotDrawShell : AnyShell
{
    static inline Call<> ybcjInit, ybcjLockRefresh;
    static inline Call<const rt::Value&> ybcjRewardRefresh;
};

} // namespace game
