// The tree of an area: a player's own world, or one that he shares with others.
#pragma once

#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "basic/usrdtsystem/rules/records/CityRecord.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"
#include "basic/usrdtsystem/rules/records/KingdomRecord.h"
#include "utils/user/RootKey.h"

namespace game::rules {

class AreaTree : public Record
{
public:
    using Record::Record;

    rt::Value cities() const { return its()[RootKey::CITYS]; } // by key
    CityRecord city(const rt::Key& key) const { return cities()[key]; }

    // --- Of one player: his generals by key, and what the area knows of himself, as his main city and his flag
    rt::Value generalsOf(const std::string& uid) const
    {
        return its()[RootKey::ROLES][ConKingdomKey::getGenURKey(uid)];
    }
    GeneralRecord general(const std::string& uid, const rt::Key& key) const { return generalsOf(uid)[key]; }
    KingdomRecord kingdomOf(const std::string& uid) const
    {
        return its()[RootKey::USERS][ConKingdomKey::getUsrUUKey(uid)];
    }

    // --- The same, made when missing
    rt::Value ensureGeneralsOf(const std::string& uid) const
    {
        return ensure(RootKey::ROLES, ConKingdomKey::getGenURKey(uid));
    }
    KingdomRecord ensureKingdomOf(const std::string& uid) const
    {
        return ensure(RootKey::USERS, ConKingdomKey::getUsrUUKey(uid));
    }
};

} // namespace game::rules
