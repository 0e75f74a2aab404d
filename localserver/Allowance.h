// How often each may do what costs the server or others: so many times at once, and once more whenever so many seconds
// have passed.
#pragma once

#include "runtime/prelude.h"

namespace server {

class Allowance
{
public:
    Allowance(int atOnce, std::int64_t seconds) : seconds_(seconds), longest_(atOnce * seconds) {}

    bool take(const std::string& who, std::int64_t now)
    {
        std::erase_if(restedAt_, [&](const auto& one) { return one.second <= now; });
        const std::int64_t rested = std::max(restedAt_[who], now) + seconds_;
        if (rested > now + longest_) return false;
        restedAt_[who] = rested;
        return true;
    }

private:
    std::int64_t seconds_, longest_;
    std::map<std::string, std::int64_t> restedAt_; // from when on it is as if he had done nothing yet
};

} // namespace server
