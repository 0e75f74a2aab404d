// The keys under which an area holds what belongs to one player, his "master id" being the uid.
#pragma once

#include "runtime/value/Key.h"
#include "utils/user/UserAreaData.h"

namespace game {

struct ConKingdomKey
{
    static rt::Key getGenURKey(const std::string& masterId) { return UserAreaData::ROLEPRE + masterId; } // his generals
    static rt::Key getUsrUUKey(const std::string& masterId) { return UserAreaData::USERPRE + masterId; } // his record
    static std::string getMasterId(const rt::Key& key)
    {
        return key.text().substr(std::min<std::size_t>(2, key.text().size()));
    }
};

} // namespace game
