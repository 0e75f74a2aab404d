// What the list of activities asks the screen of an event, also while that is closed. Screens that are no AtvModWinBase
// derive from it themselves.
#pragma once

#include "runtime/value/Key.h"

namespace game {

class AtvEntry
{
public:
    // 1 when something can be taken
    virtual int getHuodongState(const rt::Key& /*genId*/ = {}, const rt::Key& /*missId*/ = {}) const { return 0; }
    // The line under its title
    virtual std::string getTimeOpenStr(const rt::Key& /*genId*/ = {}, const rt::Key& /*missId*/ = {}) const
    {
        return {};
    }

protected:
    ~AtvEntry() = default;
};

} // namespace game
