// The first page of the ranking: its rules, what the first place may win, and the ways to the lists.
#pragma once

#include "sections/payatv/PayAtvPage.h"

namespace game {

class PayAtvStart final : public PayAtvPage
{
public:
    static constexpr auto NAME = "PayAtvStart";
    void refresh();
};

} // namespace game
