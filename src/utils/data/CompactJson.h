// The client's own JSON, as its web endpoint and some socket messages speak it. Reading is lenient: true and false are
// 1 and 0, words come in any case, and trailing commas or stray bytes between values are passed over. Two styles differ
// in details that peers and stored texts rely on.
//
//                                    web         local
//     one and a half is written      1.50        1.5
//     what is not finite is written  0.0         null
//     an escaped b or f is read as   the letter  backspace, form feed
#pragma once

#include "runtime/value/Value.h"

namespace game {

enum class JsonStyle
{
    web,
    local
};

// Numbers have at most nine decimals, cut off. Errors: a tree that is nested too deeply or holds itself.
std::string writeCompactJson(const rt::Value& value, JsonStyle style);
// The same with the value as a record whatever it is: an array becomes one keyed by its positions, all else is {}.
std::string writeCompactRecord(const rt::Value& value, JsonStyle style);

// Undefined when the text begins with neither { nor [. Errors: a value that is missing or no value at all, or the end
// of the text inside one.
rt::Value readCompactJson(std::string_view text, JsonStyle style);

// For texts that come from a server: an error is noted in the log, and the value undefined.
rt::Value parseCompactJson(std::string_view text);

} // namespace game
