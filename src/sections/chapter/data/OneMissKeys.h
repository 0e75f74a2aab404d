// One row of a chapter: missions that follow each other, {missKeys, missName, missInfo}.
#pragma once

#include "runtime/prelude.h"

namespace game {

class OneMissKeys
{
public:
    explicit OneMissKeys(const rt::Value& record = {});

    const rt::Key& curMiss() const { return curMiss_; } // the first that was left to do and to see, or else the last
    bool isComplete() const { return openMissions().empty(); }
    std::vector<rt::Key> openMissions() const; // that hold it back

    std::string name() const;
    std::string missInfo() const; // its second line
    std::string genIconUrl() const;

private:
    rt::Value record_;
    std::vector<rt::Key> ids_;
    rt::Key curMiss_;
};

} // namespace game
