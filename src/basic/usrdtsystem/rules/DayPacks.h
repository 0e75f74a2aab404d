// The packs that can be claimed day by day. A pack's key names its settings, its counter of the day and its claim.
#pragma once

#include "runtime/value/Convert.h"

namespace game::rules::packs {

inline constexpr auto SETTINGS = "batianle";
inline constexpr std::string_view DAILY = "meirilibao", PIECES = "zixuansuipian", SKILLS = "skilllibao",
                                  GEAR = "gongnufangju", ARMS = "wuqimapi";
inline constexpr int days = 8; // after which the last one's pack is repeated

inline int shownDay(int playDays) { return std::clamp(playDays, 1, days); }
inline std::string rewardOfDay(int playDays) { return rt::textOf("batianle_meiri_", shownDay(playDays)); }

// A sub-channel's variant stands for the whole entry.
inline rt::Value entry(const rt::Value& settings, std::string_view key, std::string_view subChannel)
{
    return settings[rt::Key(rt::textOf(key, "_", subChannel))].orElse(settings[rt::Key(key)]);
}

inline int claimsADay(std::string_view key, const rt::Value& entry)
{
    return key == PIECES ? rt::toInt(entry["maxLQNum"].orFalsy(5)) : 1;
}

// Of the two packs in which he chooses two things: where each is listed in the entry, and named in the claim.
struct Choice
{
    const char *list, *field;
};
inline std::array<Choice, 2> choicesOf(std::string_view key, bool isCivil)
{
    if (key == ARMS) return {{{"wuqi", "wuqiId"}, {"mapi", "mapiId"}}};
    return {{{isCivil ? "nu" : "gong", "gongnuId"}, {isCivil ? "wenfang" : "wufang", "fangjuId"}}};
}

} // namespace game::rules::packs
