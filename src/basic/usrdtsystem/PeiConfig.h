// Conditions on this build, its channel and its server, as offers and mails state them:
//
//     PeiConfig::compare(rt::array({"plantform", "==", "ios"}))
#pragma once

#include "runtime/value/Value.h"

namespace game {

class PeiConfig
{
public:
    // [key, operator, value]; none holds. Texts are ordered as texts, versions too.
    static bool compare(const rt::Value& triple);
    // "game", "source", "ver", "language", "server", "payType" or "plantform"; any other text stands for itself.
    static rt::Value getValue(std::string_view key);
};

} // namespace game
