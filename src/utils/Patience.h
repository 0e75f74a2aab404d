// For whoever waits for the server: when it takes too long, his request or its answer counts as lost.
#pragma once

#include "runtime/app/App.h"

namespace game {

class Patience
{
public:
    void begin() { sinceMs_ = rt::App::instance().now(); }

    bool hasRunOut() // and then it begins anew
    {
        if (rt::App::instance().now() - sinceMs_ < patienceMs) return false;
        begin();
        return true;
    }

private:
    static constexpr int patienceMs = 4000;
    std::int64_t sinceMs_ = 0;
};

} // namespace game
