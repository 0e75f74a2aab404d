// The monthly rating of the richest players. The first days of a month show the last one's results; on the others they
// are rated. Days of the month count from 0.
//
//     record: {judgeTime, judgeMonthTimes, hasPrizeTime, prizeTime, chengHaoPrizeTime, chengHaoTime, chengHao0 to 2}
//     entry of a list: {name: his uid, pay, judgeData: {virtue: [count, count]}, chengHaoPrize, chengHao0 to 2}
#pragma once

#include "basic/usrdtsystem/rules/EventRecord.h"

namespace game::rules {

struct Rating : EventRecord
{
    static constexpr auto EVENT = "yuedanping";
    enum Action
    {
        LISTS,
        JUDGE,
        PRIZE
    };
    enum PrizeType
    {
        FOR_PLACE,
        FOR_TITLE
    };

    // --- The statements: two about each virtue
    static constexpr const char* virtues[]{"ren", "yi", "li", "zhi", "xin"};
    static constexpr int statements = 2 * std::size(virtues);
    static int timesSaid(const rt::Value& judgeData, int index)
    {
        return rt::toInt(judgeData[virtues[index / 2]][index % 2]);
    }
    static int saidMost(const rt::Value& judgeData) // the first among equals
    {
        int most = 0;
        for (int index = 1; index < statements; ++index)
            if (timesSaid(judgeData, index) > timesSaid(judgeData, most)) most = index;
        return most;
    }

    Rating(const Standing& player) : EventRecord(player, EVENT) {}

    bool canStart() const
    {
        const int day = player.calendar.daysBetween(player.now, player.calendar.startOf(Calendar::MONTH, player.now));
        return day < rt::toInt(settings()["openStart"]) || day > rt::toInt(settings()["openEnd"]);
    }
    bool isTodayCanJudge() const
    {
        return canStart() && player.calendar.isSame(Calendar::MONTH, player.now, player.now + Calendar::day);
    }
    bool isJudgeToday() const { return isToday("judgeTime"); }
    int judgeTimes() const { return isIn(Calendar::MONTH, "judgeTime") ? rt::toInt(record()["judgeMonthTimes"]) : 0; }

    // --- Rewards
    bool isMouthPrize() const { return isIn(Calendar::MONTH, "prizeTime"); }
    bool isChengHaoPrize() const { return isIn(Calendar::MONTH, "chengHaoPrizeTime"); }
    int placeIn(const rt::Value& list) const // -1 when he is not on it
    {
        for (int place = 0; place < list.size(); ++place)
            if (list[place]["name"] == player.uid) return place;
        return -1;
    }
    bool hasUnclaimed(const rt::Value& lastRank) const
    {
        const rt::Value own = lastRank[placeIn(lastRank)];
        return own.isRecord() && (!isMouthPrize() || (own["chengHaoPrize"].truthy() && !isChengHaoPrize()));
    }
};

} // namespace game::rules
