// The kinds of recruiting by their keys.
#pragma once

#include "basic/usrdtsystem/rules/Recruiting.h"

namespace game {

struct RecruitUtils
{
    static constexpr auto TQZ = "tqz", TQCJZ = "tqcjz", YBZ = "ybz", YBCJZ = "ybcjz", ZXQ = "zxq";
    static constexpr int MAX_TIMES = rules::usualRecruits;

    static int getCurTimes(std::string_view type, int vip, const rt::Value& vipConfig) // the most of a day
    {
        for (const auto& kind : rules::recruitKinds)
            if (kind.key == type) return rules::recruitsADay(kind, vip, vipConfig);
        return 0;
    }
};

} // namespace game
