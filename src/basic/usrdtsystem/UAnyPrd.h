// What the server has counted of the player in the present and in the last day, week and month.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UAnyPrd final : public UDtBase
{
public:
    static constexpr auto NAME = "UAnyPrd";
    static constexpr std::string_view PRD_DAY = "day", PRD_WEEK = "week", PRD_MONTH = "month";
    static UAnyPrd& instance() { return rt::singleton<UAnyPrd>(); }

    // In the present period, or with any offset in the one before.
    double getAny(std::string_view prdKey, const rt::Key& anyKey, int preDayOffset = 0) const;

private:
    friend UAnyPrd& rt::singleton<UAnyPrd>();
    UAnyPrd() = default;
};

} // namespace game
