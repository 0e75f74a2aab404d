#include "basic/usrdtsystem/CalendarUtils.h"

#include "runtime/value/UtcDate.h"

#include <charconv>

namespace game {

namespace {

constexpr int firstYear = 1899, entryLength = 8;
constexpr std::int64_t chinaOffset = 28'800, daySeconds = 86'400;

// A year each, seven hexadecimal digits: twelve bits, from the first month on, for months of 30 days, not 29; 1 for a
// leap month of 30 days; the month that it follows, 0 for none; and the Gregorian date of the new year, month * 100 +
// day.
constexpr std::string_view years =
    "AB500D2 4BD0883 4AE00DB A5700D0 54D0581 D2600D8 D9500CC 655147D 56A00D5 9AD00CA 55D027A 4AE00D2 A5B0682 "
    "A4D00DA D2500CE D25157E B5400D6 D6A00CB ADA027B 95B00D3 49717C9 49700DC A4B00D0 B4B0580 6A500D8 6D400CD "
    "AB5147C 2B600D5 95700CA 52F027B 49700D2 6560682 D4A00D9 EA500CE 6A9157E 5AD00D6 2B600CC 86E137C 92E00D3 "
    "C8D1783 C9500DB D4A00D0 D8A167F B5500D7 56A00CD A5B147D 25D00D5 92D00CA D2B027A A9500D2 B550781 6CA00D9 "
    "B5500CE 535157F 4DA00D6 A5B00CB 457137C 52B00D4 A9A0883 E9500DA 6AA00D0 AEA0680 AB500D7 4B600CD AAE047D "
    "A5700D5 52600CA F260379 D9500D1 5B50782 56A00D9 96D00CE 4DD057F 4AD00D7 A4D00CB D4D047B D2500D3 D550883 "
    "B5400DA B6A00CF 95A1680 95B00D8 49B00CD A97047D A4B00D5 B270ACA 6A500DC 6D400D1 AF40681 AB600D9 95700CE "
    "4AF057F 49700D7 64B00CC 74A037B EA500D2 6B50883 5AC00DB AB600CF 96D0580 92E00D8 C9600CD D95047C D4A00D4 "
    "DA500C9 755027A 56A00D1 ABB0781 25D00DA 92D00CF CAB057E A9500D6 B4A00CB BAA047B AD500D2 55D0983 4BA00DB "
    "A5B00D0 5171680 52B00D8 A9300CD 795047D 6AA00D4 AD500C9 5B5027A 4B600D2 A6E0681 A4E00D9 D2600CE EA6057E "
    "D5300D5 5AA00CB 76A037B 96D00D3 4AF0B83 4AD00DB A4D00D0 D0B1680 D2500D7 D5200CC DD4057C B5A00D4 56D00C9 "
    "55B027A 49B00D2 A570782 A4B00D9 AA500CE B25157E 6D200D6 ADA00CA 4B6137B 93700D3 49F08C9 49700DB 64B00D0 "
    "68A1680 EA500D7 6B200CC A6C147C AAE00D4 92E00CA D2E0379 C9600D1 D550781 D4A00D9 DA500CD 5D5057E 56A00D6 "
    "A6D00CB 55D047B 52D00D3 A9B0883 A9500DB B4A00CF B6A067F AD500D7 55A00CD ABA047C A5B00D4 52B00CA B27037A "
    "69300D1 7330781 6AA00D9 AD500CE 4B5157E 4B600D6 A5700CB 54E047C D1600D2 E960882 D5200DA DAA00CF 6AA167F "
    "56D00D7 4AE00CD A9D047D A2D00D4 D1500C9 F250279 D5200D1 ";
static_assert(years.size() == 202 * entryLength);

struct LunarYear
{
    explicit LunarYear(int year)
    {
        std::uint32_t entry = 0;
        const char* const digits = &years[std::size_t(year - firstYear) * entryLength];
        std::from_chars(digits, digits + entryLength - 1, entry, 16);
        const int date = int(entry & 0xFF);
        begin = rt::UtcDate::of(year, date / 100 - 1, date % 100).ms / 1000;
        leapMonth = int(entry >> 8 & 0xF);
        for (int month = 1; month <= 12; ++month) {
            lengths.push_back(29 + int(entry >> (28 - month) & 1));
            if (month == leapMonth) lengths.push_back(29 + int(entry >> 12 & 1));
        }
    }

    std::int64_t begin;
    int leapMonth;
    std::vector<int> lengths;
};

} // namespace

LunarDate CalendarUtils::GetYLDate(std::int64_t timeStamp)
{
    const std::int64_t moment = timeStamp + chinaOffset;
    int year = rt::UtcDate{moment * 1000}.year();
    if (year <= firstYear || year > firstYear + int(years.size()) / entryLength - 1) return {};
    if (moment < LunarYear(year).begin) --year;

    const LunarYear lunar(year);
    int day = int((moment - lunar.begin) / daySeconds), month = 0;
    while (day >= lunar.lengths[std::size_t(month)])
        day -= lunar.lengths[std::size_t(month++)];
    if (!lunar.leapMonth || month < lunar.leapMonth) return {year, month + 1, day + 1};
    return {year, month == lunar.leapMonth ? -month : month, day + 1};
}

} // namespace game
