// Languages::getLanguage in short, for screens that have much to say.
#pragma once

#include "basic/language/Languages.h"

namespace game {

inline std::string say(const rt::Key& key, const rt::Value& filling = {})
{
    return Languages::getLanguage(key, filling);
}

// For the many texts whose only gap is "[num]".
inline std::string sayNum(const rt::Key& key, const rt::Value& num) { return say(key, rt::record({{"num", num}})); }

} // namespace game
