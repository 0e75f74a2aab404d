// What guilds allow and cost, for client and server alike. `settings` are the general settings "gang", and levels count
// from 0.
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"

namespace game::rules::guilds {

// --- Rights. Each is a list of the positions that have it; without a list everybody has.
bool allows(const rt::Value& settings, const rt::Key& right, int position);
int foundingVipLevel(const rt::Value& settings, const rt::Value& allowedByVipLevel);

// A deputy may take the place of a master who has left the game so long ago.
inline constexpr int daysUntilRetake = 7;
bool hasStayedAway(std::int64_t login, std::int64_t logout, std::int64_t now);

// --- Levels
int memberLimit(const rt::Value& settings, int level);
int expelLimit(const rt::Value& settings, int level); // in a day
std::int64_t scoreToRise(const rt::Value& settings, int level);
bool isReadyToRise(const rt::Value& settings, int level, std::int64_t score); // never at the top

// --- Prices, in gold
inline constexpr int foundingPrice = 498;
int renamingPrice(const rt::Value& settings);
int risingPrice(const rt::Value& settings);
int mailPrice(const rt::Value& settings);

// --- Donations: so many a day, counted under this name among the day's counters
inline constexpr std::string_view donationCounter = "gang_donateDayTimes";
int donationsADay(const Tables& tables, int vipLevel);

// --- What players write and choose
bool isNameWidthRight(const rt::Value& settings, std::string_view trimmedName); // a Chinese character counts twice
inline constexpr int longestWelfareMessage = 30;

struct Emblem // "4_17" lays the device 4 on the banner 17
{
    static constexpr int kinds = 31;
    int device = 2, banner = 2;

    static std::optional<Emblem> read(std::string_view id);
    static Emblem draw();
    std::string id() const { return rt::textOf(device, "_", banner); }
};

} // namespace game::rules::guilds
