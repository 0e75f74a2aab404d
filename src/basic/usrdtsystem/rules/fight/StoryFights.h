// The fights of "activefight". Each is a list of steps under "action", of which the first "fight" lays down its rules.
#pragma once

#include "runtime/value/Value.h"

namespace game::rules {

inline rt::Value storyRule(const rt::Value& entry, const rt::Key& name, const rt::Value& otherwise = true)
{
    for (const rt::Value step : entry["action"].items())
        if (step["aType"] == "fight") return step["param"].has(name) ? step["param"][name] : otherwise;
    return otherwise;
}

} // namespace game::rules
