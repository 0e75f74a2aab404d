// How one mission stands, by its id below "mission": of the main block, or of all players who share an area.
#pragma once

#include "basic/usrdtsystem/rules/records/Record.h"

namespace game::rules {

class MissionRecord : public Record
{
public:
    using Record::Record;

    bool isRunning() const { return its()[RUNNING] == 1; }
    bool wasEverFinished() const { return !its()[FINISHED].isNothing(); } // also at the time 0
    bool hasEverEnded() const { return wasEverFinished() || !its()[CLOSED].isNothing(); }
    bool isAborted() const { return its()[ABORT] == 1; }
    rt::Value city() const { return its()[CITY]; } // its key, unless the mission stays where its row puts it

    // --- The last time that each happened
    std::int64_t started() const { return time(STARTED); }
    std::int64_t finished() const { return time(FINISHED); }
    std::int64_t closed() const { return time(CLOSED); } // without being finished
    std::int64_t moved() const { return time(MOVED); }   // into another city
    int timesFinished() const { return number(TIMES); }

    // --- What happens to it
    void start(std::int64_t now) const
    {
        run(true);
        set(STARTED, now);
        erase(ABORT);
    }
    void run(bool isRunning) const { set(RUNNING, int(isRunning)); }
    void finish(std::int64_t now) const
    {
        if (!isRunning()) set(STARTED, now); // some need no start
        run(false);
        set(FINISHED, now);
        set(TIMES, timesFinished() + 1);
    }
    void close(std::int64_t now) const
    {
        run(false);
        set(CLOSED, now);
    }
    void abort(std::int64_t now) const
    {
        close(now);
        set(ABORT, 1);
    }
    void place(const rt::Value& city) const { set(CITY, city); }
    void move(const rt::Value& city, std::int64_t now) const
    {
        place(city);
        set(MOVED, now);
    }

private:
    static inline const rt::Key RUNNING{"running"}, STARTED{"startLastTime"}, FINISHED{"finishLastTime"},
        CLOSED{"closeLastTime"}, TIMES{"finishTimes"}, ABORT{"abort"}, CITY{"cityKey"}, MOVED{"cityLastTime"};
};

} // namespace game::rules
