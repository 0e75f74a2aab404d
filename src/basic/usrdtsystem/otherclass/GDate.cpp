/*
 * Converts time stamps to calendar fields and to texts in the player's language. A GDate shifts
 * its stamp by the server's offset once and reads all fields from the result. getTsDateName()
 * consumes a style from left to right through writePart(), while the duration texts split their
 * seconds with Span and then choose which units to name.
 */
#include "basic/usrdtsystem/otherclass/GDate.h"

#include "basic/language/Languages.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/Now.h"
#include "runtime/value/Convert.h"
#include "utils/SystemTime.h"

namespace game {

namespace {

// Styles are compared by content with this list; a new STYLE_ constant must be added here, or
// getTsDateName() replaces it with the long style.
constexpr std::string_view styles[] = {
    GDate::STYLE_yyyyMMdd,
    GDate::STYLE_yy_MM_dd,
    GDate::STYLE_MMLdd,
    GDate::STYLE_ddLMM,
    GDate::STYLE_M_d,
    GDate::STYLE_yyNianMYuedRi,
    GDate::STYLE_yyyyLMMLdd_hhMhmmMhss,
    GDate::STYLE_hhMhmmMhss,
    GDate::STYLE_hhMhmm,
    GDate::STYLE_yyNianMYuedRi_hhShimmFenssMiao,
    GDate::STYLE_yyNianMYuedRi_hhShimmFenssMiao1,
    GDate::STYLE_MYuedRi_hhMhmm,
    GDate::STYLE_MYuedRi_hhShi,
    GDate::STYLE_yyNianMYuedRi_hhShi,
    GDate::STYLE_hhShi,
    GDate::STYLE_MYuedRi_hhShimmFenssMiao,
    GDate::STYLE_yyNianMYuedRi_hhShimmFen,
};

constexpr struct
{
    std::string_view sign;
    const char* word; // its key in the table of texts
} units[] = {{"年", "time_year"}, {"月", "time_month"},  {"日", "time_date"},
             {"时", "time_hour"}, {"分", "time_minute"}, {"秒", "time_second"}};

std::string text(const char* key) { return Languages::getLanguage(key); }

// GDate counts months and days from 0, so 1 is added for display. The default serves 's', as
// writePart() passes only the six letters.
int fieldOf(const GDate& date, char sign)
{
    switch (sign) {
    case 'y': return date.fullYear();
    case 'M': return date.month() + 1;
    case 'd': return date.date() + 1;
    case 'h': return date.hours();
    case 'm': return date.minutes();
    default: return date.seconds();
    }
}

// Gives what follows the part that was written.
std::string_view writePart(std::string& result, std::string_view style, const GDate& date)
{
    if (std::string_view("yMdhms").find(style.front()) != std::string_view::npos) {
        // A run of one letter is one number: in July "MM" gives "07" and "M" gives "7". For a run
        // that ends the style the search yields npos, which min() cuts to the length left.
        const auto length = std::min(style.find_first_not_of(style.front()), style.size());
        const auto number = rt::padded(fieldOf(date, style.front()), int(length));
        const bool isShortYear = style.front() == 'y' && length == 2;
        // Padding to 2 leaves all four digits of 2024, so the first two are dropped to get "24".
        result += isShortYear ? number.substr(2) : number;
        return style.substr(length);
    }
    // These signs take several bytes in UTF-8, so they are matched whole before the fallback
    // below, which copies a single byte.
    for (const auto& [sign, word] : units)
        if (style.starts_with(sign)) {
            result += text(word);
            return style.substr(sign.size());
        }
    result += style.front();
    return style.substr(1);
}

// --- Spans

struct Span
{
    enum Unit : std::size_t
    {
        DAYS,
        HOURS,
        MINUTES,
        SECONDS
    };

    explicit Span(std::int64_t seconds)
    {
        seconds = std::max<std::int64_t>(seconds, 0);
        // 90061 seconds become 1, 1, 1 and 1; a negative span has been raised to 0.
        numbers = {seconds / 86'400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60};
    }
    std::size_t largest() const // with something in it, at least the seconds
    {
        // The search stops before the seconds, so a span of 0 yields SECONDS and not an index past
        // the end.
        return std::size_t(std::find_if(numbers.begin(), numbers.end() - 1, [](auto n) { return n > 0; }) -
                           numbers.begin());
    }
    std::string part(std::size_t unit) const
    {
        constexpr const char* words[] = {"tian", "xiaoshi", "fen", "time_second"};
        return rt::textOf(numbers[unit], text(words[unit]));
    }
    std::string partIfAny(std::size_t unit) const { return numbers[unit] ? part(unit) : ""; }

    std::array<std::int64_t, 4> numbers; // days, hours, minutes, seconds
};

} // namespace

// The offset is added in milliseconds, so that the UTC fields read as the server's wall clock.
GDate::GDate(std::int64_t timeStamp) : reading_{timeStamp * 1000 + SystemTime::timeZoneOffset()} {}

void GDate::setFullYear(int year, int month, int date)
{
    reading_ = rt::UtcDate::of(year, month, date + 1, hours(), minutes(), seconds(), reading_.millisecond());
}

void GDate::setHours(int hour, int minute, int second)
{
    reading_ = rt::UtcDate::of(fullYear(), month(), date() + 1, hour, minute, second, reading_.millisecond());
}

std::string GDate::getTsDateName(std::int64_t ts, std::string_view style, std::string_view dayWord)
{
    if (std::ranges::find(styles, style) == std::end(styles)) style = STYLE_yyNianMYuedRi_hhShimmFenssMiao;
    std::string result;
    const bool hasDate = !style.starts_with('h');
    if (hasDate && !dayWord.empty()) {
        result = dayWord;
        // The space stays, so "M月d日 hh:mm" leaves " hh:mm" to follow the day word; a style without
        // a space is used up entirely.
        style.remove_prefix(std::min(style.find(' '), style.size()));
    }
    const GDate date(ts);
    while (!style.empty())
        style = writePart(result, style, date);
    return result;
}

std::string GDate::getTsAutoChgDateName(std::int64_t ts, std::string_view style)
{
    constexpr const char* words[] = {"date_aftertomorrow", "date_tomorrow", "date_today", "date_yesterday",
                                     "date_beforeyesterday"};
    const auto& timer = GTimer::instance();
    const int daysAgo = timer.getDaysBetweenTimeStamps(timer.getTimeStamp(), ts);
    // -2 to 2 become index 0 to 4, so yesterday, at 1, picks words[3]. Days farther off pass no
    // word and show their date.
    return getTsDateName(ts, style, std::abs(daysAgo) <= 2 ? text(words[daysAgo + 2]) : "");
}

std::string GDate::getDurName(std::int64_t duration)
{
    const Span span(duration);
    const auto unit = span.largest();
    // Only the very next unit is considered: 86460 seconds name the day alone, since the hours are
    // 0 and the minute is passed over.
    return span.part(unit) + (unit < Span::SECONDS ? span.partIfAny(unit + 1) : "");
}

std::string GDate::getDurNameMinute(std::int64_t duration)
{
    const Span span(duration);
    // From an hour up the second unit is at most minutes, so no seconds can appear; 59 seconds
    // give 0 minutes.
    return span.largest() <= Span::HOURS ? getDurName(duration) : span.part(Span::MINUTES);
}

std::string GDate::getMiaoStr(std::int64_t duration)
{
    const Span span(duration);
    // Empty units are left out, but the seconds stay, so 3600 names 1 hour and 0 seconds and the
    // text is never empty.
    return span.partIfAny(Span::DAYS) + span.partIfAny(Span::HOURS) + span.partIfAny(Span::MINUTES) +
           span.part(Span::SECONDS);
}

std::string GDate::getTimeOffsetPtName(std::int64_t ts)
{
    constexpr std::int64_t hour = 3600, day = 24 * hour, week = 7 * day,
                           always = std::numeric_limits<std::int64_t>::max();
    constexpr struct
    {
        std::int64_t below;
        const char* word;
    } past[] = {{hour, "time_offset_justNow"},
                {day, "time_offset_halfDayAgo"},
                {week, "time_offset_daysAgo"},
                {2 * week, "time_offset_oneWeekAgo"},
                {always, "time_offset_longAgo"}},
      future[] = {{hour, "time_offset_rightNow"}, {day, "time_offset_inThisDay"}, {always, "time_offset_daysLater"}};

    const std::int64_t ahead = ts - now(), distance = std::abs(ahead);
    const auto wordIn = [&](const auto& rows) {
        // Bounds rise and the last one takes everything, so a row is always found. Three days ago
        // is 259200, which falls below a week and gives dayNum 3.
        return std::ranges::find_if(rows, [&](const auto& row) { return distance < row.below; })->word;
    };
    return Languages::getLanguage(ahead > 0 ? wordIn(future) : wordIn(past), rt::record({{"dayNum", distance / day}}));
}

} // namespace game
