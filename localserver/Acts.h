// Writes what a window with states plays (core/StateMod.h). Each change of its record has to be one act.
#pragma once

#include "localserver/Player.h"

namespace server {

inline rt::Value actStep(int type, const rt::Value& fields = rt::record())
{
    fields.set("actType", type);
    return fields;
}

// In place of the last one. Its stamp follows the one that the window has seen.
inline void writeAct(const Player& player, const rt::Value& record, const std::vector<rt::Value>& steps)
{
    const rt::Value act = rt::record({{"stepNum", steps.size()}});
    for (int i = 0; const rt::Value& step : steps)
        act.set(rt::textOf("step", i++), step);
    record.set("acts", rt::record({{"actNum", 1}, {"act0", act}}));

    const std::int64_t before = rt::toInt64(record["timeStamp"]);
    record.set("lastTimeStamp", before);
    record.set("timeStamp", std::max(player.now(), before + 1));
}

} // namespace server
