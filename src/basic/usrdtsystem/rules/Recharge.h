// Recharging, as catalogue and server both judge it: what is offered to whom, and what a recharge counts for.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules::recharge {

inline constexpr auto ITEMS = "payitemlist", BAGS = "paybaglist";
inline constexpr auto PRETENDED = "mockPay"; // of "srvdiff": this server grants recharges, and takes nothing for them

enum Request // the type of command 84
{
    VIP_GIFT, // {level}
    SHOW_VIP, // {showVip}
    RECHARGE, // {key}
    TIER      // {lingquType, zhouType}
};

// --- The player's counters
inline constexpr auto TOTAL = "payTotal";
inline rt::Key timesOf(const rt::Value& itemKey) { return rt::textOf("payTimes_", itemKey); }
inline rt::Key giftOf(int vipLevel) { return rt::textOf("vipgift", vipLevel); }

// --- Conditions are triples [key, operator, value], or ["function", name, argument]. None holds.
struct Buyer
{
    rt::Value facts;    // by key: "game", "source", "ver", "language", "server", "payType", "plantform"
    rt::Value counters; // his lasting ones

    // A text that is no key stands for itself.
    rt::Value valueOf(std::string_view key, std::string_view function = {}, const rt::Value& argument = {}) const;
    bool holds(const rt::Value& triple) const; // texts are ordered as texts, versions too
    bool isOffered(const rt::Value& item) const;
};

// --- What an item gives
int amountOf(const Tables& tables, const rt::Value& item);
int bonusOf(const rt::Value& item, std::int64_t timesBefore);

} // namespace game::rules::recharge
