// How a handler says no. Nothing that it did remains, and the reason goes into the control log.
//
//     refuse("not his general");                         // no window sends this, or nobody has tapped for it
//     refuse("no more draws today", "refusal_doneToday"); // a player can run into this, so he is told
//     refuseAloud("map_fight_running");                  // the same, where the text's key says enough
#pragma once

#include "runtime/value/Value.h"

namespace server {

struct Refusal
{
    std::string why;
    std::function<void()> answer = {}; // for a client that waits: runs afterwards, as a handler of its own
    rt::Key textKey = {};              // of what the sender of the command reads
    rt::Value names = {};              // for the holes in that text
};

[[noreturn]] inline void refuse(std::string why, const rt::Key& textKey = {}, const rt::Value& names = {})
{
    throw Refusal{.why = std::move(why), .textKey = textKey, .names = names};
}

[[noreturn]] inline void refuseAloud(const rt::Key& textKey, const rt::Value& names = {})
{
    refuse(textKey.text(), textKey, names);
}

// For a window that waits either way.
inline void answeringRefusal(const std::function<void()>& work, const std::function<void()>& answer)
{
    try {
        work();
    } catch (Refusal& refusal) {
        refusal.answer = answer;
        throw;
    }
}

} // namespace server
