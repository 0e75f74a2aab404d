// The numbers in a command. Each of these refuses what is missing, of another type or not whole: read as 0, it would
// ask for something that nobody has asked for.
#pragma once

#include "localserver/Refusal.h"
#include "runtime/value/Convert.h"

namespace server {

inline int wholeNumber(const rt::Value& asked)
{
    if (!asked.isInt()) refuse(rt::textOf("no whole number: ", asked));
    return rt::toInt(asked);
}

inline int choiceAmong(const rt::Value& asked, int count) // from 0
{
    if (wholeNumber(asked) < 0 || wholeNumber(asked) >= count) refuse(rt::textOf("there is no choice ", asked));
    return wholeNumber(asked);
}

inline int countUpTo(const rt::Value& asked, int most) // from 1
{
    if (!asked.isInt() || asked.number() < 1 || asked.number() > most) refuse(rt::textOf("no such count: ", asked));
    return wholeNumber(asked);
}

} // namespace server
