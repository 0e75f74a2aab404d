// Free speed-ups of what takes time: so many a day, by the VIP level. The server counts them.
#pragma once

#include "basic/usrdtsystem/base/CBaseDt.h"

namespace game {

class UCdTime final : public CBaseDt
{
public:
    static constexpr auto NAME = "UCdTime";
    static UCdTime& instance() { return rt::singleton<UCdTime>(); }

    int getCurCdTime() const; // used today
    int getMaxCdTime() const;

    // What has no more seconds left than these is finished for nothing, without using one.
    int cdMinTime() const;
    bool isCdMinTimeOpen() const { return true; }

private:
    friend UCdTime& rt::singleton<UCdTime>();
    UCdTime() = default;
};

} // namespace game
