// The two sisters: each task that he has done adds to the affection of one, and at 100 her own mission makes her his.
#pragma once

#include "basic/usrdtsystem/rules/EventRecord.h"
#include "basic/usrdtsystem/rules/Missions.h"

namespace game::rules {

struct Sisters : EventRecord
{
    static constexpr auto EVENT = "jiemeiguiyuan";
    static constexpr int WON = 100;
    enum Sister
    {
        ELDER,
        YOUNGER
    };

    // A sub-channel has missions and tasks of its own, or none.
    Sisters(const Standing& player, const std::string& subChannel)
        : EventRecord(player, EVENT),
          suffix(subChannel.empty() ? "" : "_" + subChannel)
    {}

    rt::Value tasks() const { return settings()[rt::Key("taskList" + suffix)]; } // [{taskId, gid, val}]
    bool isDone(const rt::Value& task) const { return Missions(player).isComplete(keyOf(task["taskId"])); }
    bool isReady(const rt::Value& task) const
    {
        return !isDone(task) && Missions(player).can(TermKind::FINISH, keyOf(task["taskId"]));
    }

    rt::Key generalOf(Sister sister) const { return keyOf(settings()[sister == ELDER ? "daqiaoGid" : "xiaoqiaoGid"]); }
    rt::Key missionOf(Sister sister) const
    {
        return keyOf(settings()[rt::Key((sister == ELDER ? "missionDQ" : "missionXQ") + suffix)]);
    }
    bool isClaimed(Sister sister) const { return Missions(player).isComplete(missionOf(sister)); }
    int affectionOf(Sister sister) const
    {
        int sum = 0;
        for (const rt::Value task : tasks().items())
            if (keyOf(task["gid"]) == generalOf(sister) && isDone(task)) sum += rt::toInt(task["val"]);
        return sum;
    }

    const std::string suffix;
};

} // namespace game::rules
