// Demon power: the generals whom he offers up raise it, and it unlocks slots in which he trades generals for pieces.
//
//     record: {yaoLi, showGenArr, showNumArr, getGenList, refreshGenTime, refreshNum, refreshTime, prizeTime}
#pragma once

#include "basic/usrdtsystem/rules/EventRecord.h"

namespace game::rules {

struct DemonPower : EventRecord
{
    static constexpr auto EVENT = "taipingyaoshu";
    enum Action
    {
        STATE,
        REFRESH,
        EXCHANGE,
        PRIZE
    };
    struct Qualities // of the general whom an action takes
    {
        int least, most;
    };
    static constexpr Qualities forRefresh{0, 1}, forExchange{3, 3};

    DemonPower(const Standing& player) : EventRecord(player, EVENT) {}

    bool hasSlotsOfToday() const { return record()["showGenArr"].isArray() && isToday("refreshGenTime"); }
    bool isExchanged(int index) const { return record()["getGenList"][index].truthy(); }
    int refreshTimes() const { return countOfToday("refreshNum", "refreshTime"); }
    bool canRefreshShowList() const { return refreshTimes() < rt::toInt(settings()["refreshNum"]); }
    bool isPrize() const { return record()["prizeTime"].truthy(); }

    int getYaoLi() const { return rt::toInt(record()["yaoLi"]); }
    double getYaoLiBi() const // of the last threshold, 0 to 1
    {
        const int goal = rt::toInt(thresholds()[thresholds().size() - 1]);
        return goal > 0 ? std::min(double(getYaoLi()) / goal, 1.0) : 0;
    }
    int getMaxIndex() const // of the last slot that is unlocked
    {
        int count = 0;
        while (count < thresholds().size() && getCurIndexCha(count) == 0)
            ++count;
        return count - 1;
    }
    int getCurIndexCha(int index) const // what it lacks
    {
        return std::max(rt::toInt(thresholds()[index]) - getYaoLi(), 0);
    }

private:
    rt::Value thresholds() const { return settings()["yaoLiArr"]; }
};

} // namespace game::rules
