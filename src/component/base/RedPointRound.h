// The widgets whose red points are judged in turn. Judging reads the player's data, so only one is judged at a time,
// however many there are.
#pragma once

#include "component/base/DisplayBase.h"
#include "utils/DelayCall.h"

namespace game {

class RedPointRound
{
public:
    static RedPointRound& instance() { return rt::singleton<RedPointRound>(); }

    void join(DisplayBase& widget); // and judges the next
    void leave(const DisplayBase& widget);

private:
    void judgeNext();
    void endIfEmpty();

    std::vector<rt::Weak<DisplayBase>> places_; // one that was left is free for the next who comes
    std::size_t next_ = 0;
    DelayCall::Key clock_ = 0; // runs while somebody is in the round
};

} // namespace game
