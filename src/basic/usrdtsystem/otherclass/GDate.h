// One time stamp on the calendar of the server's time zone, and the texts in which players read times.
//
//     GDate(ts).hours()
//     GDate::getTsDateName(ts, GDate::STYLE_MYuedRi_hhMhmm)      "7月19日 09:05"
//     GDate::getDurName(90'061)                                  "1天1小时"
#pragma once

#include "runtime/value/UtcDate.h"

namespace game {

class GDate
{
public:
    explicit GDate(std::int64_t timeStamp); // seconds

    int fullYear() const { return reading_.year(); }
    int month() const { return reading_.month(); }                    // 0 to 11
    int date() const { return reading_.day() - 1; }                   // 0 is the first
    int weekDayIndex() const { return (reading_.weekday() + 6) % 7; } // 0 is Monday
    int hours() const { return reading_.hour(); }
    int minutes() const { return reading_.minute(); }
    int seconds() const { return reading_.second(); }
    std::int64_t time() const { return reading_.ms; } // of that wall clock, as if it were UTC

    // Month and date count from 0. What is out of range carries over.
    void setFullYear(int year = 0, int month = 0, int date = 0);
    void setHours(int hour = 0, int minute = 0, int second = 0);

    // --- Dates. A style is a picture of the text: yyyy or yy, MM or M, dd or d, hh, mm and ss stand for numbers, two
    // letters for at least two digits, and the units for their words in the player's language.
    static constexpr std::string_view STYLE_yyyyMMdd = "yyyyMMdd", STYLE_yy_MM_dd = "yy-MM-dd", STYLE_MMLdd = "MM/dd",
                                      STYLE_ddLMM = "dd/MM", STYLE_M_d = "M-d", STYLE_yyNianMYuedRi = "yy年M月d日",
                                      STYLE_yyyyLMMLdd_hhMhmmMhss = "yyyy/MM/dd hh:mm:ss",
                                      STYLE_hhMhmmMhss = "hh:mm:ss", STYLE_hhMhmm = "hh:mm",
                                      STYLE_yyNianMYuedRi_hhShimmFenssMiao = "yy年M月d日 hh时mm分ss秒",
                                      STYLE_yyNianMYuedRi_hhShimmFenssMiao1 = "yyyy年M月d日 hh时mm分ss秒",
                                      STYLE_MYuedRi_hhMhmm = "M月d日 hh:mm", STYLE_MYuedRi_hhShi = "M月d日 hh时",
                                      STYLE_yyNianMYuedRi_hhShi = "yy年M月d日 hh时", STYLE_hhShi = "hh时",
                                      STYLE_MYuedRi_hhShimmFenssMiao = "M月d日 hh时mm分ss秒",
                                      STYLE_yyNianMYuedRi_hhShimmFen = "yy年M月d日 hh时mm分";

    // A word for the day takes the place of its date. An unknown style is taken for the long one.
    static std::string getTsDateName(std::int64_t ts, std::string_view style, std::string_view dayWord = {});
    // With "today" and the like for the five days around now.
    static std::string getTsAutoChgDateName(std::int64_t ts, std::string_view style);

    // --- Spans of time, in seconds
    static std::string getDurName(std::int64_t seconds);       // in the two largest units
    static std::string getDurNameMinute(std::int64_t seconds); // the same without seconds
    static std::string getMiaoStr(std::int64_t seconds);       // in all units
    static std::string getTimeOffsetPtName(std::int64_t ts);   // how long ago, or how soon

private:
    rt::UtcDate reading_; // its fields are the server's wall clock
};

} // namespace game
