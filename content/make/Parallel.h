// Work on all cores. Jobs hold plain data only: no Value, Key or Ref exists in them.
#pragma once

#include "runtime/prelude.h"

namespace content {

// Calls job(0) to job(count - 1), in any order, and rethrows the first error.
void inParallel(std::size_t count, const std::function<void(std::size_t)>& job);

} // namespace content
